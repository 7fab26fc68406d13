// What a member owns to wear and ride, and the season that rewards distance with more.
#include "server/Members.h"

namespace vorlix {
namespace {

Answer Add(Call& call) {
  for (const Value& item : call.Body().Items())
    if (int64_t id = item.ToInteger(); id > 0)
      call.data.Run("INSERT OR IGNORE INTO equipments VALUES (?, ?)", {call.member, id});
  return {201, ""};
}

constexpr Endpoint endpoints[] = {
    {"GET", "/memberequipment", Endpoint::Member,
     [](Call& call) {
       return Answer{200, EquipmentsOf(call, call.member)};
     }},
    {"POST", "/memberequipment", Endpoint::Member, Add},
    // Files for the update of a trainer: there are none here.
    {"GET", "/equipment/{model}/{version}", Endpoint::Member,
     [](Call&) {
       return Answer{404, ""};
     }},
};

}  // namespace

Endpoints EquipmentEndpoints() { return endpoints; }

Value EquipmentsOf(Call& call, int64_t member) {
  return Column(
      call.data.Rows("SELECT equipment_id FROM equipments WHERE member_id = ? ORDER BY equipment_id", {member}));
}

}  // namespace vorlix
