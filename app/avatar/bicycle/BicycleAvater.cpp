#include "app/avatar/bicycle/BicycleAvater.h"

#include "app/avatar/figure/AvatarAssets.h"
#include "app/avatar/figure/DressedFigure.h"
#include "app/avatar/files/GameTools.h"
#include "app/avatar/files/ccMath.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/stage/Animator.h"

namespace vorlix {
namespace {

using enum BicycleAvater::Slot;

/// Sparks and the like stay on their own layer wherever they hang.
constexpr int PARTICLE_LAYER = 31;

/// "1-NAME" means the bone with all below it, another flag the bone alone.
struct Component {
  int slot;
  std::string_view subBones;
};
constexpr Component COMPONENTS[] = {
    {BIKE, "0-dummy_all"},
    {502, "0-dummy_stem;0-dummy_all;0-bike"},
    {503, "0-dummy_all;0-bike"},
    {504, "1-mesh_bike_forks;1-dummy_wheel_front;0-carlight;0-dummy_all;0-bike"},
    {505, "0-dummy_all;0-bike"},
    {506, "0-dummy_all;0-bike"},
    {507, "1-mesh_bike_sadle;0-dummy_stem;0-dummy_all;0-bike"},
    {508, "0-mesh_bike_frame;0-dummy_all;0-bike;0-dummy_sadle"},
    {509, "0-dummy_all;0-bike"},
    {510, "0-dummy_all;0-bike"},
    {511, "0-dummy_all;0-bike"},
    {512, "0-dummy_all;0-bike"},
    {513, "0-dummy_all;0-bike"},
};

/// Those of the first mesh below, its own included.
PlainPart* RendererOf(Object& bone) { return bone.GetBelow<PlainPart>(true); }

}  // namespace

// ---- A component

BicycleAvaterPart::BicycleAvaterPart(Object* role, Object* hips, Object* part, BoneTablePtr bones,
                                     std::set<std::string> subBones)
    : AvaterPort(role, hips, part, std::move(bones)),
      _strPart(part ? part->GetName() : ""),
      _SubBone(std::move(subBones)) {}

Object* BicycleAvaterPart::GetBone() {
  if (!_oPartModel)
    if (auto found = _dirHips->find(_strPart); found != _dirHips->end()) _oPartModel = found->second;
  return _oPartModel.Get();
}

void BicycleAvaterPart::f_ChangeAvatar(int slot, Object& newObject, int id) {
  Object* hips = newObject.Find("oModel/Hips");
  if (!hips) return;
  std::vector<Object*> bones;
  std::set<std::string> names;
  ForEachObject(*hips, false, [&](Object& bone) { bones.push_back(&bone), names.insert(bone.GetName()); });
  for (Object* bone : bones) {
    const std::string& name = bone->GetName();
    auto& own = (*_dirHips)[name];
    if (!own) f_SetNewBone(*bone);
    if (!own) continue;
    const bool isOthers = _SubBone.contains(name);
    if (auto* source = bone->Get<PlainPart>(); source && own != bone && !isOthers)
      if (auto* worn = RendererOf(*own)) {
        const MaterialPtr before = worn->Materials.empty() ? nullptr : worn->Materials.front();
        worn->Shape = source->Shape, worn->Materials = source->Materials, worn->Hue = source->Hue;
        if (before && slot != BIKE) worn->SetMaterial(before->Copy());  // a whole one brings its colours
      }
    if (isOthers || name == "bike" || name == "dummy_all" || name == "Hips") continue;
    if (const int part = BicycleAvater::PartWithPlace(name); part != 0 && slot != part && slot != BIKE) continue;
    own->SetPosition(bone->GetPosition()), own->SetRotation(bone->GetRotation()), own->SetScale(bone->GetScale());
  }
  f_DeleteBone(names);
  iAvatarClass = id;
  TellFigure();
}

void BicycleAvaterPart::f_SetNewBone(Object& bone) {
  auto parent = bone.GetParent() ? _dirHips->find(bone.GetParent()->GetName()) : _dirHips->end();
  if (parent == _dirHips->end() || !parent->second) return;
  bone.SetParent(parent->second.Get());  // its own placement stays
  if (bone.layer != PARTICLE_LAYER) bone.layer = parent->second->layer;
  (*_dirHips)[bone.GetName()] = bone;
}

/// Bones that the new thing doesn't have.
void BicycleAvaterPart::f_DeleteBone(const std::set<std::string>& kept) {
  if (!GetBone()) return;
  std::vector<Object*> old;
  ForEachObject(*_oPartModel, false, [&](Object& bone) {
    if (!_SubBone.contains(bone.GetName()) && !kept.contains(bone.GetName())) old.push_back(&bone);
  });
  for (Object* bone : old) _dirHips->erase(bone->GetName());
  for (Object* bone : old) bone->Destroy();
}

void BicycleAvaterPart::f_TakeOff() {
  if (!GetBone()) return;
  _oPartModel->SetActive(false);
  iAvatarClass = 0;
  TellFigure();
}

std::vector<PartRenderer*> BicycleAvaterPart::Renderers() {
  std::vector<PartRenderer*> own;
  if (GetBone())
    for (auto* renderer : _oPartModel->GetAllBelow<PlainPart>(true))
      if (!_SubBone.contains(renderer->GetName())) own.push_back(renderer);
  return own;
}

void BicycleAvaterPart::ChangeMaterial(const MaterialPtr& material) {
  for (auto* renderer : Renderers())
    renderer->Materials.assign(std::max<size_t>(renderer->Materials.size(), 1), material);
  TellFigure();
}

Colour BicycleAvaterPart::GenHueColor(std::string_view hue) {
  if (hue.empty()) return {};
  const auto parts = ccMath::f_String2ArrayInt(hue, "-");
  const auto channel = [&](size_t i) { return i < parts.size() ? float(parts[i]) / 255 : 1; };
  return {channel(0), channel(1), channel(2), channel(3)};
}

void BicycleAvaterPart::f_ChangeMaterial(const MaterialPtr& material, std::string_view hue, float offset,
                                         float brightness) {
  auto copy = material ? material->Copy() : std::make_shared<Material>();
  copy->SetFloat("_ColorMidValueOffset", offset), copy->SetFloat("_Brightness", brightness);
  SetHue(*copy, GenHueColor(hue));
  ChangeMaterial(copy);
}

void BicycleAvaterPart::f_ChangeTexture(const TexturePtr& texture) {
  for (auto* renderer : Renderers())
    for (auto& material : renderer->Materials)
      if (material) material->SetTexture("_MainTex", texture), material->SetTexture("_ColorMask", texture);
}

void BicycleAvaterPart::f_ChangeMaterial(const MaterialPtr& material, const TexturePtr& texture, std::string_view hue,
                                         float offset, float brightness) {
  f_ChangeMaterial(material, hue, offset, brightness);
  f_ChangeTexture(texture);
}

void BicycleAvaterPart::f_ChangeMaterial(const AvaterPartDT& row) {
  const auto paint = RowPaint::Of(row);
  if (!paint) return;
  if (!paint->materials.empty())
    f_ChangeMaterial(nullptr, "", ccMath::atof(paint->offset), ccMath::atof(paint->brightness));
  if (!paint->texture.empty()) f_ChangeTexture(nullptr);
  for (auto* renderer : Renderers()) {
    f_ChangeColorHue(renderer->GetMaterial(), paint->hue);
    if (row.iRolePart == FRAME && renderer->GetMaterial()) PaintAreas(*renderer->GetMaterial(), iAvatarClass);
  }
}

// ---- The bicycle

int BicycleAvater::PartWithPlace(std::string_view bone) {
  if (bone.find("FootBoard") != bone.npos) return FRAME;
  if (bone.find("Handle") != bone.npos) return BARTAPE;
  return bone == "Seat" || bone == "mesh_bike_sadle" ? SADDLE : 0;
}

void BicycleAvater::getBone(Object& bone) {
  if (&bone == m_hipsBone.Get()) return;
  auto& own = (*_dirHips)[bone.GetName()];
  if (!own) own = bone;  // the first of a name counts
  for (auto* child : bone.GetChildren()) getBone(*child);
}

void BicycleAvater::Prepare(Object& role) {
  m_role = role;
  Object* hips = role.Find("oModel/Hips");
  if (!hips) throw std::runtime_error(role.GetName() + " has no skeleton to dress");
  if (auto* animator = role.Get<Animator>()) m_hipsBone = animator->GetSkeleton(HumanBone::Hips);
  _CurBicycle = GameTools::f_GetGameObject(hips, "bike");
  m_isDisplay = true;
  getBone(*hips);
}

std::set<std::string> BicycleAvater::ReadSubBones(const std::vector<std::string>& entries) const {
  std::set<std::string> names;
  for (auto& entry : entries) {
    const size_t dash = entry.find('-');
    const std::string name = dash == entry.npos ? "" : entry.substr(dash + 1);
    names.insert(name);
    auto bone = _dirHips->find(name);
    if (!entry.starts_with("1-") || bone == _dirHips->end() || !bone->second) continue;
    ForEachObject(*bone->second, true, [&](Object& below) { names.insert(below.GetName()); });
  }
  return names;
}

void BicycleAvater::AddComponent(int slot, const std::vector<std::string>& subBones, bool isNeeded) {
  auto bone = _dirHips->find(NameOfSlot(slot));
  const bool hasBone = bone != _dirHips->end() && bone->second;
  if (!hasBone && isNeeded) throw std::runtime_error("the bicycle has no " + NameOfSlot(slot));
  _dirData[slot] = std::make_unique<BicycleAvaterPart>(m_role.Get(), m_role->Find("oModel/Hips"),
                                                       hasBone ? bone->second.Get() : nullptr, _dirHips,
                                                       hasBone ? ReadSubBones(subBones) : std::set<std::string>());
}

void BicycleAvater::AddPlainPorts() {
  for (int slot : {FRAME, WHEEL, CHAIN, BARTAPE, LIGHTS, SADDLE}) AddComponent(slot, {}, false);
  _bInit = true;
}

void BicycleAvater::Init(Object& role) {
  Prepare(role);
  for (auto& component : COMPONENTS) AddComponent(component.slot, Split(component.subBones, ";"), true);
  AddPlainPorts();
}

void BicycleAvater::f_Init(Object& role) {
  Prepare(role);
  for (auto& component : COMPONENTS) {
    auto* row = SCTools::f_GetBikePartDtForName(NameOfSlot(component.slot));
    AddComponent(component.slot, row ? row->strSubData : std::vector<std::string>(), false);
  }
  AddPlainPorts();
  Log::Info("骨架初始化完成");
}

std::vector<int> BicycleAvater::GetEMList(int slot) {
  switch (slot) {
    case FRAME:
      return {507, 509, 510};
    case WHEEL:
      return {502, 503};
    case CHAIN:
      return {512};
    case BARTAPE:
      return {504, 505, 506, 511};
    case SADDLE:
      return {508};
    case LIGHTS:
      return {513};
    default:
      return {};
  }
}

std::vector<BikePartDT> BicycleAvater::Components() {
  std::vector<BikePartDT> rows;
  for (auto& component : COMPONENTS) {
    BikePartDT& row = rows.emplace_back();
    row.iId = component.slot, row.szName = row.szEnumName = NameOfSlot(component.slot);
    row.iBikePart = BIKE;
    for (int slot : {FRAME, WHEEL, CHAIN, BARTAPE, SADDLE, LIGHTS})
      for (int one : GetEMList(slot))
        if (one == component.slot) row.iBikePart = slot;
    row.strSubData = Split(component.subBones, ";");
  }
  return rows;
}

std::vector<int> BicycleAvater::f_GetEMList(int slot) {
  std::vector<int> components;
  for (auto* row : SCTools::f_GetBikePartListForType(slot)) components.push_back(row->iId);
  return components;
}

void BicycleAvater::Chanage(int slot, const EqPartData& part, Object& newObject, const MaterialPtr& material, int id) {
  for (int component : GetEMList(slot)) {
    auto* port = GetPort(component);
    if (!port) {
      Log::Error("换装失败，对应的身体部件未找到:{}", component);
      continue;
    }
    port->f_ChangeAvatar(slot, newObject, id);
    port->ChangeMaterial(material);
    port->f_BoneDeformer();
    port->CheckPartModel(slot);
  }
  newObject.Destroy();
  if (slot != BIKE) f_SetAvatar(0, BIKE);  // no whole one any more
  f_SetAvatar(id, slot);
  f_LoadIK(slot, std::to_string(part.eqpt_id), part.Desc);
  f_DisPlayAvatar(true);
}

void BicycleAvater::f_Chanage(const AvaterPartDT& row, Object& newObject, int id) {
  const auto components = row.iRolePart == BIKE ? std::vector<int>{BIKE} : f_GetEMList(row.iRolePart);
  if (components.empty()) return newObject.Destroy();
  Log::Info("腳踏車部件{} ,size={}", row.szName, row.iSize);
  if (row.iRolePart == BIKE)
    if (Object* hips = newObject.Find("oModel/Hips"))
      if (Object* bike = GameTools::f_GetGameObject(hips, "bike")) bike->SetParent(hips, true);
  for (int component : components)
    if (auto* port = GetPort(component))
      port->f_Change(row, newObject, id);
    else
      Log::Error("换装失败，对应的身体部件未找到:{}", component);
  newObject.Destroy();
  f_SetAvatar(id, row.iRolePart);
  f_LoadIK(row.iRolePart, std::to_string(row.iId), row.szName);
  f_DisPlayAvatar(true);
}

std::vector<AvatarDefaultDT> BicycleAvater::CheckDefaultBike(int slot) {
  if (slot == BIKE || f_GetAvaterBuf(BIKE) <= 0) return {};
  f_SetAvatar(0, BIKE);
  std::vector<AvatarDefaultDT> defaults;
  for (int part : {FRAME, WHEEL, CHAIN, LIGHTS, BARTAPE, SADDLE})
    if (auto* row = part == slot ? nullptr : SCTools::f_GetAvatarDefault(part)) defaults.push_back(*row);
  return defaults;
}

// ---- Shown and hidden

void BicycleAvater::f_DisPlayAvatar(bool isShown) {
  if (_CurBicycle) _CurBicycle->SetActive(isShown);
  const bool wasShown = std::exchange(m_isDisplay, isShown);
  if (isShown && !wasShown) f_InitBikePos(), f_ResetIK();
  if (auto* figure = m_role ? m_role->Get<DressedFigure>() : nullptr) figure->Renew();
}

void BicycleAvater::f_TakeOff(int) { f_DisPlayAvatar(false); }

static Step DestroyAfterFrame(Ref<Object> object) {
  co_await EndOfFrame();
  if (object) object->Destroy();
}

void BicycleAvater::DestroyBicycle() {
  if (!_CurBicycle) return;
  _CurBicycle->SetActive(false);
  DestroyAfterFrame(_CurBicycle);
  if (auto* figure = m_role->Get<DressedFigure>()) figure->Renew();
}

void BicycleAvater::ShowBike(bool isShown) {
  if (!_CurBicycle) return;
  DestroyAfterFrame(_CurBicycle);
  _CurBicycle->SetActive(isShown);
}

Object* BicycleAvater::f_GetBone(std::string_view name) const {
  return _CurBicycle && _CurBicycle->IsActive() ? BaseAvater::f_GetBone(name) : nullptr;
}

Bytes BicycleAvater::f_GetAvaterBuf() const {
  using enum GameEM::EM_RolePart;
  return IdsOf({bike, wheel, frame, chain, lights, bartape, saddle});
}

}  // namespace vorlix
