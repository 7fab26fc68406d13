/*
 * Dresses a figure by passing each request for a slot on to the port that looks after it. f_Init
 * has to run first: it files the skeleton's objects by name and then makes the ports, which share
 * that one bone table. On the body, a new object goes to its port, gets its paint and then has the
 * remembered blend shapes set again; an accessory is hung straight on a bone instead. Requests
 * that come with a design row only log a slot without a port, while the body's own dressing
 * throws. The worn ids are read back from the ports in a fixed order.
 */
#include "app/avatar/figure/BaseAvater.h"

#include "app/avatar/files/ByteBuffers.h"
#include "app/avatar/files/GameTools.h"
#include "app/avatar/files/ccMath.h"
#include "engine/base/Log.h"
#include "engine/stage/Animator.h"

namespace vorlix {

// ---- What all have

AvaterPort* BaseAvater::GetPort(int slot) const {
  auto found = _dirData.find(slot);
  return found == _dirData.end() ? nullptr : found->second.get();
}

// With isBone the part comes from the bone table, so getBone must have filled it before. The port
// is made even when nothing bears the slot's name, with a null part, so a figure needn't have a
// mesh for each slot.
void BaseAvater::f_AddPart(int slot, Object& hips, Object* objects, bool isBone) {
  const std::string name = NameOfSlot(slot);
  Object* part = nullptr;
  if (auto found = _dirHips->find(name); isBone && found != _dirHips->end()) part = found->second.Get();
  if (!isBone && objects) part = objects->Find(name);
  // emplace leaves an existing port alone, so a second f_Init of the body ends here with the
  // exception.
  if (!_dirData.emplace(slot, std::make_unique<AvaterPort>(m_role.Get(), &hips, part, _dirHips)).second)
    throw std::runtime_error("the slot " + name + " is there already");
}

void BaseAvater::f_Chanage(const AvaterPartDT& row, Object& newObject, int id) {
  if (auto* port = GetPort(row.iRolePart)) return port->f_Change(row, newObject, id);
  Log::Error("換裝失敗，對應的身體部件未找到：{}", row.iRolePart);
  // The caller has given newObject away, so it goes on failure too, or it would be left over in
  // the scene.
  newObject.Destroy();
}

void BaseAvater::f_TakeOff(int slot) {
  if (auto* port = GetPort(slot)) return port->f_TakeOff();
  Log::Error("卸裝失敗，對應的身體部位未找到:{}", slot);
}

static void ReportNoPaint(int slot) { Log::Info("未設置相關部位，無法修改材質 : {}", slot); }

void BaseAvater::f_ChangeMaterial(const AvaterPartDT& row, int slot) {
  auto* port = GetPort(slot);
  port ? port->f_ChangeMaterial(row) : ReportNoPaint(slot);
}
void BaseAvater::f_ChangeMaterial(const AvaterPartDT& row, int slot, int index) {
  auto* port = GetPort(slot);
  port ? port->f_ChangeMaterial(row, index) : ReportNoPaint(slot);
}
void BaseAvater::f_ChangeMaterial(int slot, const MaterialPtr& material, const TexturePtr& texture,
                                  std::string_view hue, float offset, float brightness) {
  auto* port = GetPort(slot);
  port ? port->f_ChangeMaterial(material, texture, hue, offset, brightness) : ReportNoPaint(slot);
}

// 0 means that the slot has no port; a port that was never dressed gives NOTHING, which is -99.
int BaseAvater::f_GetAvaterBuf(int slot) const {
  auto* port = GetPort(slot);
  return port ? port->f_GetAvater() : 0;
}

void BaseAvater::f_SetAvatar(int id, int slot) {
  if (auto* port = GetPort(slot)) port->f_SetAvatar(id);
}

// The order of the slots is the layout of the bytes. A slot without a port still takes its place,
// as 0.
Bytes BaseAvater::IdsOf(std::initializer_list<GameEM::EM_RolePart> slots) const {
  CreateSocketBuf ids;
  for (auto slot : slots) ids.f_Add(f_GetAvaterBuf(int(slot)));
  return ids.f_GetBuf();
}

Object* BaseAvater::f_GetBone(std::string_view name) const {
  auto found = _dirHips->find(name);
  // A name can outlive its object in the table, so an unknown bone and a lost one are logged
  // apart.
  if (found == _dirHips->end())
    Log::Error("未找到對應骨架 : {}", name);
  else if (!found->second)
    Log::Error("對應骨架已遺失 : {}", name);
  else
    return found->second.Get();
  return nullptr;
}

// ---- The body

using enum GameEM::EM_RolePart;

// Files the tree parents first. Of two objects with one name, the later one stays in the table.
void RoleAvater::getBone(Object& bone) {
  // Leaves before the children are visited, so nothing below the bike gets in either, where its
  // names could replace the body's.
  if (bone.GetName() == "bike") return;  // it has a table of its own
  (*_dirHips)[bone.GetName()] = bone;
  for (auto* child : bone.GetChildren()) getBone(*child);
}

void RoleAvater::f_Init(Object& role) {
  m_role = role;
  Object *hips = role.Find("oModel/Hips"), *objects = role.Find("oModel/Mesh");
  if (!hips || !objects) throw std::runtime_error(role.GetName() + " has no skeleton to dress");
  getBone(*hips);
  for (auto slot :
       {hair, hair_color, beard,     jersey,  shorts, shoes, socks, gloves, goggles, helmet, costume, headband,
        mask, waistband,  accessory, cosplay, skin,   head,  arm,   leg,    palm,    ankles, foot})
    f_AddPart(int(slot), *hips, objects, false);
  // Has to come before _bInit is set: _bDisPlay starts as true, so the call would otherwise return
  // at once and the cosplay port would not be switched off.
  f_DisPlayAvatar(true);
  Log::Info("骨架初始化完成");
  _bInit = true;
}

AvaterPort& RoleAvater::PortOf(int slot) const {
  if (auto* port = GetPort(slot)) return *port;
  throw std::runtime_error(fmt::format("nothing is worn in slot {}", slot));
}

// The object comes first, so that paint and blend shapes reach the new thing and not the old one.
// The port remembers the weights, and f_BoneDeformer() sets them again on what was just put on.
void RoleAvater::Chanage(int slot, const MaterialPtr& material, Object& newObject, int id) {
  auto& port = PortOf(slot);
  port.f_ChangeAvatar(slot, newObject, id);
  port.ChangeMaterial(material);
  port.f_BoneDeformer();
  port.CheckPartModel(slot);
}

void RoleAvater::ChangeMaterial(int slot, const MaterialPtr& material) { PortOf(slot).ChangeMaterial(material); }

// A ponytail is a plain object under the mesh and no slot, so its renderer is painted directly. It
// may be missing, whereas a missing hair or beard port throws in PortOf.
void RoleAvater::DyeHair(const MaterialPtr& material) {
  for (auto slot : {hair, beard}) ChangeMaterial(int(slot), material);
  auto* tail = m_role->Find("oModel/Mesh/ponytail");
  if (auto* part = tail ? tail->Get<PartRenderer>() : nullptr) part->SetMaterial(material);
}

void RoleAvater::f_BoneDeformer(int slot, int index, float weight) {
  if (auto* port = GetPort(slot)) port->f_BoneDeformer(index, weight);
}

// A list of {jersey: [3]} with weight 40 sets shape 3 to 40 on the jersey and on the costume.
// Slots without a port are passed over.
void RoleAvater::f_BoneDeformer(const std::map<int, std::vector<int>>& shapes, float weight) {
  for (auto& [slot, indices] : shapes)
    for (int index : indices) {
      f_BoneDeformer(slot, index, weight);
      if (slot == int(jersey)) f_BoneDeformer(int(costume), index, weight);  // or the jersey cuts through it
    }
}

void RoleAvater::f_DisPlayAvatar(bool isShown) {
  if (isShown == _bDisPlay && _bInit) return;
  _bDisPlay = isShown;
  // The cosplay port is the opposite of the others: false hides the body and shows the cosplay,
  // true does the reverse.
  for (auto& [slot, port] : _dirData) port->f_DisPlayAvatar(slot == int(cosplay) ? !isShown : isShown);
}

// Seventeen ids, which a reader has to take in this same order. The cosplay id has the buffer
// below to itself; arm, leg, palm, ankles and foot are in neither.
Bytes RoleAvater::f_GetAvaterBuf() const {
  return IdsOf({hair, hair_color, jersey, shorts, head, shoes, socks, gloves, goggles, helmet, beard, accessory,
                costume, headband, mask, waistband, skin});
}
Bytes RoleAvater::f_GetSpecialAvaterBuf() const { return IdsOf({cosplay}); }

// ---- Accessories

void AccessoriesAvater::getBone(Object& bone) {
  ForEachObject(bone, true, [&](Object& one) { (*_dirHips)[one.GetName()] = one; });
}

void AccessoriesAvater::f_Init(Object& role) {
  m_role = role;
  Object* hips = role.Find("oModel/Hips");
  if (!hips) throw std::runtime_error(role.GetName() + " has no skeleton to dress");
  getBone(*hips);
  f_AddPart(int(accessory), *hips, role.Find("oModel/Mesh"), false);
  Log::Info("骨架初始化完成");
  _bInit = true;
}

// Replaces a port that's there already, where the base would throw. The anchor may be null.
void AccessoriesAvater::f_AddPart(int slot, Object& hips, Object* objects, bool) {
  Object* anchor = objects ? objects->Find(NameOfSlot(slot)) : nullptr;
  _dirData[slot] = std::make_unique<AccessoriesAvaterPart>(m_role.Get(), &hips, anchor, _dirHips);
}

void AccessoriesAvater::f_SetAccessoriesAnimClip(std::string_view state, int slot) {
  // The cast gives null for an absent port as well as for one of another kind, so both are passed
  // over.
  if (auto* port = dynamic_cast<AccessoriesAvaterPart*>(GetPort(slot))) port->f_SetAccessoriesAnimClip(state);
}

std::vector<PartRenderer*> AccessoriesAvaterPart::Renderers() const {
  return _oPartModel ? _oPartModel->GetAllBelow<PartRenderer>(true) : std::vector<PartRenderer*>();
}

// The thing brings a small skeleton along: the first child of its Hips has the name of the
// figure's bone to hang on. The old thing is destroyed before that is checked, so a failure leaves
// nothing hanging here.
void AccessoriesAvaterPart::f_ChangeAvatar(int, Object& newObject, int id) {
  if (_oPartModel) _oPartModel->Destroy();
  _oPartModel = nullptr;
  Object* hips = newObject.FindByName("Hips");
  Object* anchor = hips ? hips->GetChild(0) : nullptr;
  Object* bone = anchor ? FindBone(anchor->GetName()) : nullptr;
  if (!bone) {
    Log::Error("角色未包含配件定位點，換裝失敗：");
    return newObject.Destroy();
  }
  // The anchor comes to lie on the bone, and the thing keeps its place beside it.
  const Mat4 fromAnchor = glm::inverse(PlaceWithin(*anchor, newObject));
  // A child takes on its parent's scale, so a bone at another scale would resize the thing.
  bone->SetScale(Vec3(1));
  newObject.SetParent(bone);
  // Column 3 holds the translation, the upper 3x3 the rotation. An unrotated anchor at (0, 0.2, 0)
  // within the thing gives the position (0, -0.2, 0), which puts the anchor on the bone's origin.
  newObject.SetPosition(Vec3(fromAnchor[3])), newObject.SetRotation(glm::quat_cast(glm::mat3(fromAnchor)));
  _oPartModel = newObject;
  _oPartModel->SetName(fmt::format("acc_{}", id));
  iAvatarClass = id;
  TellFigure();
}

void AccessoriesAvaterPart::f_ChangeMaterial(const AvaterPartDT& row) {
  if (!_oPartModel) return Log::Info("顏色資料為空");
  const auto paint = RowPaint::Of(row);
  if (!paint) return;
  if (paint->materials.empty()) return Log::Info("沒有材質球資料：{}_{}", row.iId, row.szName);
  f_ChangeMaterial(std::make_shared<Material>(), paint->hue, ccMath::atof(paint->offset),
                   ccMath::atof(paint->brightness));
  if (paint->texture.empty()) return Log::Info("沒有材質貼圖資料：{}_{}", row.iId, row.szName);
  f_ChangeTexture(nullptr);
}

void AccessoriesAvaterPart::f_ChangeMaterial(const MaterialPtr& material, std::string_view hue, float offset,
                                             float brightness) {
  // The base paints one renderer, _PartRender, so that is pointed at each in turn and stays on the
  // last. The base must be named in the call: a plain one is virtual and would land here again
  // without end.
  for (auto* renderer : Renderers()) {
    _PartRender = renderer;
    AvaterPort::f_ChangeMaterial(material, hue, offset, brightness);
  }
}

void AccessoriesAvaterPart::f_ChangeMaterial(const MaterialPtr& material, const TexturePtr& texture,
                                             std::string_view hue, float offset, float brightness) {
  if (!_oPartModel) return;
  f_ChangeMaterial(material, hue, offset, brightness);
  f_ChangeTexture(texture);
}

void AccessoriesAvaterPart::f_ChangeTexture(const TexturePtr& texture) {
  for (auto* renderer : Renderers()) {
    _PartRender = renderer;
    AvaterPort::f_ChangeTexture(texture);
  }
}

void AccessoriesAvaterPart::f_SetAccessoriesAnimClip(std::string_view state) {
  constexpr float Fade = 0.001f;
  if (_oPartModel) GameTools::f_PlayAnimator(_oPartModel->GetBelow<Animator>(true), state, Fade, false);
}

}  // namespace vorlix
