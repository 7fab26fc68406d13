// Where a bicycle wants hands, feet and hips, and the files in which designers keep that.
#include "app/avatar/bicycle/BicycleAvater.h"
#include "app/avatar/figure/DressedFigure.h"
#include "app/avatar/files/ByteBuffers.h"
#include "app/avatar/files/DesignFiles.h"
#include "engine/base/Log.h"

namespace vorlix {
namespace {

using enum BicycleAvater::Slot;

void Add(CreateSocketBuf& to, Vec3 value) {
  for (int i = 0; i < 3; ++i) to.f_Add(value[i]);
}

Vec3 Next(ReadBuf& from) {
  Vec3 value(0);
  for (int i = 0; i < 3; ++i) value[i] = from.f_ReadFloat();
  return value;
}

/// Two targets: places and angles first, sizes behind them.
Bytes PairOf(const BicycleAvater& bike, const char* left, const char* right) {
  CreateSocketBuf block;
  const Object* targets[] = {bike.f_GetIK(left), bike.f_GetIK(right)};
  for (auto* target : targets)
    Add(block, target ? target->GetPosition() : Vec3(0)), Add(block, target ? target->GetAngles() : Vec3(0));
  for (auto* target : targets) Add(block, target ? target->GetScale() : Vec3(1));
  return block.f_GetBuf();
}

void ReadPair(BicycleAvater& bike, ReadBuf& from, const char* left, const char* right) {
  Vec3 values[6];
  for (Vec3& value : values) value = Next(from);
  bike.f_SetIK(left, values[0], values[1], values[4]);
  bike.f_SetIK(right, values[2], values[3], values[5]);
}
void ReadFeet(BicycleAvater& bike, ReadBuf& from) { ReadPair(bike, from, "LeftFootBoard2", "RightFootBoard2"); }
void ReadHands(BicycleAvater& bike, ReadBuf& from) { ReadPair(bike, from, "LeftHandle2", "RightHandle2"); }
void ReadSeat(BicycleAvater& bike, ReadBuf& from) {
  const Vec3 position = Next(from), angles = Next(from), scale = Next(from);
  bike.f_SetIK("Seat", position, angles, scale);
}

/// What was set before the data ends stays.
template <class... Blocks>
void Load(BicycleAvater& bike, ByteView bytes, Blocks... blocks) {
  try {
    ReadBuf from;
    from.f_Save(Bytes(bytes.begin(), bytes.end()), int(bytes.size()));
    (blocks(bike, from), ...);
  } catch (const std::runtime_error&) {
    Log::Error("IK資料有誤，讀取中斷");
  }
}

}  // namespace

void BicycleAvater::f_SetIK(const std::string& name, Vec3 position, Vec3 angles) {
  auto found = _dirHips->find(name);
  if (found == _dirHips->end() || !found->second)
    return Log::Error("當前自行車 : {}  未設置指定IK : {}", _CurBicycle ? _CurBicycle->GetName() : "", name);
  if (name == "Seat") RaiseSaddle(position.y - found->second->GetPosition().y);
  found->second->SetPosition(position), found->second->SetAngles(angles);
  if (auto* figure = m_role->Get<DressedFigure>()) figure->Renew();
}

/// Along its post, with whoever sits on it.
void BicycleAvater::RaiseSaddle(float by) {
  constexpr Vec3 Way{0, 1, -0.29f};
  const auto saddle = _dirHips->find("mesh_bike_sadle");
  if (saddle != _dirHips->end() && saddle->second)
    saddle->second->SetPosition(saddle->second->GetPosition() + Way * by);
}

void BicycleAvater::f_SetIK(const std::string& name, Vec3 position, Vec3 angles, Vec3 scale) {
  f_SetIK(name, position, angles);
  if (auto found = _dirHips->find(name); found != _dirHips->end() && found->second) found->second->SetScale(scale);
}

Bytes BicycleAvater::f_GetFootIKBuf() const { return PairOf(*this, "LeftFootBoard2", "RightFootBoard2"); }
Bytes BicycleAvater::f_GetHandleIKBuf() const { return PairOf(*this, "LeftHandle2", "RightHandle2"); }
Bytes BicycleAvater::f_GetSeatIKBuf() const {
  CreateSocketBuf block;
  const Object* seat = f_GetIK("Seat");
  Add(block, seat ? seat->GetPosition() : Vec3(0)), Add(block, seat ? seat->GetAngles() : Vec3(0));
  Add(block, seat ? seat->GetScale() : Vec3(1));
  return block.f_GetBuf();
}
Bytes BicycleAvater::f_GetIKBuf() const {
  CreateSocketBuf all;
  all.Add(f_GetFootIKBuf()), all.Add(f_GetHandleIKBuf()), all.Add(f_GetSeatIKBuf());
  return all.f_GetBuf();
}

void BicycleAvater::f_LoadBikeIK(ByteView bytes) { Load(*this, bytes, ReadFeet, ReadHands, ReadSeat); }
void BicycleAvater::f_LoadFootIK(ByteView bytes) { Load(*this, bytes, ReadFeet); }
void BicycleAvater::f_LoadHandIK(ByteView bytes) { Load(*this, bytes, ReadHands); }
void BicycleAvater::f_LoadSeatIK(ByteView bytes) { Load(*this, bytes, ReadSeat); }

void BicycleAvater::f_LoadIK(int slot, const std::string& id, const std::string& name) {
  const Bytes bytes = DesignFiles::Read(id + "_" + name + "_IK.Avat");
  if (bytes.empty()) return;
  if (slot == BIKE) f_LoadBikeIK(bytes);
  if (slot == FRAME) f_LoadFootIK(bytes);
  if (slot == BARTAPE) f_LoadHandIK(bytes);
  if (slot == SADDLE) f_LoadSeatIK(bytes);
}

std::vector<int> BicycleAvater::GetDeleteIK() const {
  if (const int whole = f_GetAvaterBuf(BIKE); whole >= 1) return {whole};
  return {f_GetAvaterBuf(FRAME), f_GetAvaterBuf(BARTAPE), f_GetAvaterBuf(SADDLE)};
}

void BicycleAvater::f_ResetIK() {
  auto* tables = SC_Pool::Ins();
  if (!tables) return;
  for (int id : GetDeleteIK())
    if (auto* thing = id > 0 ? tables->m_AvatarClassSC.f_GetSC(id) : nullptr;
        thing && thing->f_ChechGenderAndSizeAndRace(m_gender, m_size, m_race))
      if (auto* part = thing->f_GetCurDT()) f_LoadIK(part->iRolePart, std::to_string(part->iId), part->szName);
}

void BicycleAvater::PutHipsOnSeat(std::string_view carrier, bool isWorld) {
  Object *body = m_role ? m_role->Find(carrier) : nullptr, *seat = body ? f_GetBone("Seat") : nullptr;
  if (!body || !seat || !_CurBicycle || !m_hipsBone) return;
  isWorld ? _CurBicycle->SetWorldPosition(m_role->GetWorldPosition()) : _CurBicycle->SetPosition(Vec3(0));
  body->SetWorldPosition(body->GetWorldPosition() + seat->GetWorldPosition() - m_hipsBone->GetWorldPosition());
}
void BicycleAvater::f_InitBikePos() { PutHipsOnSeat("oModel/Hips/dummy_all/MainBody", true); }
void BicycleAvater::InitRoleHip() { PutHipsOnSeat("oModel/Hips/dummy_all/Bip01", false); }

}  // namespace vorlix
