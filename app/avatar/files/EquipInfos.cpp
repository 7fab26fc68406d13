/*
 * Keeps three process-wide tables, for equipment, bike groups and body presets, and answers
 * lookups by scanning their rows in the order of the text. LoadEquipment fetches each config text
 * and hands it to the table's LoadJson, which turns it into rows by the field descriptions at the
 * end. Equipment is also grouped by slot, with a separate list that remembers in which order the
 * slots first came. Pointers and references that lookups return lead into the tables, so they must
 * not be kept across a reload; only presets are returned by value.
 */
#include "app/avatar/files/EquipInfos.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Log.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"

namespace vorlix {

EquipInfos& EquipInfos::Data() {
  static EquipInfos one;
  return one;
}
BikeGroupInfo& BikeGroupInfo::Data() {
  static BikeGroupInfo one;
  return one;
}
DeformInfo& DeformInfo::Data() {
  static DeformInfo one;
  return one;
}
// EquipInfos is emptied through LoadJson because its private m_order has to be cleared together
// with m_datas. A slot left behind in m_order would make the at() in GetSkinData throw.
static const ResetByNewApp reset([] {
  EquipInfos::Data().LoadJson("[]");
  BikeGroupInfo::Data().m_datas.clear();
  DeformInfo::Data().m_datas.clear();
});

// VorlixSystem::Resource must be set by now, as it is dereferenced ahead of the first Guard.
void LoadEquipment() {
  auto& resource = *VorlixSystem::Resource;
  Guard("DeformData", [&] { DeformInfo::Data().LoadJson(resource.GetConfig("DeformData")); });
  Guard("EquipData", [&] { EquipInfos::Data().LoadJson(resource.GetConfig("EquipData")); });
  Guard("BikeGroup", [&] { BikeGroupInfo::Data().LoadJson(resource.GetConfig("BikeGroup")); });
}

// Only the variant's side has a wildcard: a wanted 0 fits any given value, but a given 0 fits only
// variants that want 0. The order of Parts decides between several that fit. With genders 0 and
// then 2, gender 2 gets the first one, so special variants must stand before general ones.
const EqPartData* EquipData::GetPartData(int gender, int size, int race) const {
  const auto fits = [](int wanted, int given) { return wanted == 0 || wanted == given; };
  for (auto& part : Parts)
    if (fits(part.Gender, gender) && fits(part.Size, size) && fits(part.Race, race)) return &part;
  return nullptr;
}

// The text is parsed before anything is cleared, so a text that makes FromJson throw leaves the
// old rows as they were.
void EquipInfos::LoadJson(std::string_view text) {
  auto rows = FromJson<std::vector<EquipData>>(text);
  m_datas.clear(), m_order.clear();
  for (auto& row : rows) {
    // This test must come before operator[] below, which creates the slot. Rows of types 12, 51,
    // 12 give the order 12, 51 and two rows under 12.
    if (!m_datas.contains(row.Type)) m_order.push_back(row.Type);
    m_datas[row.Type].push_back(std::move(row));
  }
}

// Asking for an unknown slot creates it, empty, and notes it in m_order so that both keep the same
// slots. From then on GetEquipData returns null for that slot rather than the empty row. The list
// can be changed by the caller, and the changes go straight into the table.
std::vector<EquipData>& EquipInfos::GetTypeList(int slot) {
  if (!m_datas.contains(slot)) m_order.push_back(slot);
  return m_datas[slot];
}

// The two kinds of miss differ: an unknown slot is logged and yields a shared row with ID 0 and no
// parts, while an unknown id in a known slot yields null without a log line. A caller that tests
// only for null takes the empty row for a real one.
const EquipData* EquipInfos::GetEquipData(int slot, int id) const {
  static const EquipData none;
  auto rows = m_datas.find(slot);
  if (rows == m_datas.end()) {
    Log::Info("沒有裝備類別{} {}", slot, id);
    return &none;
  }
  for (auto& row : rows->second)
    if (row.ID == id) return &row;
  return nullptr;
}

const EquipData& EquipInfos::GetSkinData(int id) const {
  static const EquipData none;
  // Goes by m_order and not by the map, which would sort by slot number. If slot 51 came before
  // slot 12 and both have id 7, the row from 51 is returned.
  for (int slot : m_order)
    for (auto& row : m_datas.at(slot))
      if (row.ID == id) return row;
  return none;
}

void BikeGroupInfo::LoadJson(std::string_view text) {
  m_datas = FromJson<std::vector<BikeGroupData>>(text);
  Log::Info("BikeGroupInfo LoadJson Count {}", m_datas.size());
}
// When an id occurs twice, the earlier row wins.
const BikeGroupData* BikeGroupInfo::GetBike(int id) const {
  for (auto& bike : m_datas)
    if (bike.BikeID == id) return &bike;
  return nullptr;
}
// Usual stands in only for a missing row; a known bike's weight is returned as it is, even if it's
// 0.
float BikeGroupInfo::GetBikeWeight(int id) const {
  constexpr float Usual = 9;
  auto* bike = GetBike(id);
  return bike ? bike->weight : Usual;
}

void DeformInfo::LoadJson(std::string_view text) { m_datas = FromJson<std::vector<DeformData>>(text); }
// All three values must match exactly; 0 is no wildcard here as it is for variants.
DeformData DeformInfo::GetDeformData(int race, int gender, int morph) const {
  for (auto& preset : m_datas)
    if (preset.Race == race && preset.Gender == gender && preset.Morph == morph) return preset;
  return {};
}

// ---- As the texts have them

void EqPartData::Describe(Description<EqPartData>& type) {
  // The keys on the left are those of the text and don't always match the members: part_id goes to
  // eqpt_id, while the key eqpt_id belongs to EquipData::ID.
  type.Field("part_id", &EqPartData::eqpt_id)
      .Field("part_gender", &EqPartData::Gender)
      .Field("part_size", &EqPartData::Size)
      .Field("part_race", &EqPartData::Race)
      .Field("part_icon", &EqPartData::Icon)
      .Field("part_desc", &EqPartData::Desc)
      .Field("part_mesh", &EqPartData::Mesh)
      .Field("part_high_prefab", &EqPartData::HighPrefab)
      .Field("part_high_mat", &EqPartData::HighMat)
      .Field("part_high_tex", &EqPartData::HighTex)
      .Field("part_high_hue", &EqPartData::HighHue)
      .Field("part_high_offset", &EqPartData::HighOffset)
      .Field("part_high_bright", &EqPartData::HighBright)
      .Field("part_low_prefab", &EqPartData::LowPrefab)
      .Field("part_low_mat", &EqPartData::LowMat)
      .Field("part_low_tex", &EqPartData::LowTex)
      .Field("part_low_hue", &EqPartData::LowHue)
      .Field("part_low_offset", &EqPartData::LowOffset)
      .Field("part_low_bright", &EqPartData::LowBright);
}
void EquipData::Describe(Description<EquipData>& type) {
  type.Field("eqpt_id", &EquipData::ID)
      .Field("eqpt_type", &EquipData::Type)
      .Field("eqpt_gender_spec", &EquipData::GenderSpec)
      .Field("eqpt_novice", &EquipData::Novice)
      .Field("eqpt_desc", &EquipData::Dese)
      .Field("eqpt_part", &EquipData::Parts)
      .Field("eqpt_skin", &EquipData::Skins);
}
void EquipInfos::Describe(Description<EquipInfos>& type) {
  type.Offers<&EquipInfos::Data, &EquipInfos::LoadJson, &EquipInfos::GetTypeList, &EquipInfos::GetSkinData>();
}
void BikeGroupData::Describe(Description<BikeGroupData>& type) {
  type.Field("bike_id", &BikeGroupData::BikeID)
      .Field("frame", &BikeGroupData::frame)
      .Field("wheel", &BikeGroupData::wheel)
      .Field("chain", &BikeGroupData::chain)
      .Field("bartape", &BikeGroupData::bartape)
      .Field("saddle", &BikeGroupData::saddle)
      .Field("lights", &BikeGroupData::lights)
      .Field("weight", &BikeGroupData::weight)
      .Field("isNoviceGear", &BikeGroupData::novice);
}
void BikeGroupInfo::Describe(Description<BikeGroupInfo>& type) {
  type.Offers<&BikeGroupInfo::Data, &BikeGroupInfo::LoadJson, &BikeGroupInfo::GetBikeWeight,
              &BikeGroupInfo::GetBikeDatas>();
}
void DeformData::Describe(Description<DeformData>& type) {
  // Offers is given the members alone, with no separate text keys as Field has.
  type.Offers<&DeformData::Race, &DeformData::Gender, &DeformData::Morph, &DeformData::BodyHeight,
              &DeformData::UpLegHeight, &DeformData::LowLegHeight, &DeformData::HandHeight, &DeformData::Spine,
              &DeformData::Shoulder, &DeformData::UpHandBoneWidth, &DeformData::LowHandBoneWidth,
              &DeformData::UpLegBoneWidth, &DeformData::LowLegBoneWidth, &DeformData::Chest, &DeformData::Hand,
              &DeformData::Waist, &DeformData::Trapezius, &DeformData::Buttocks, &DeformData::LegWidth,
              &DeformData::Head>();
}
void DeformInfo::Describe(Description<DeformInfo>& type) {
  type.Offers<&DeformInfo::Data, &DeformInfo::LoadJson, &DeformInfo::GetDeformData>();
}
// Every type with a Describe above is listed here; a new one has to be added as well.
static const Registered<EqPartData, EquipData, EquipInfos, BikeGroupData, BikeGroupInfo, DeformData, DeformInfo>
    registered;

}  // namespace vorlix
