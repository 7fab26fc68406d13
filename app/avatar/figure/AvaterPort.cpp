#include "app/avatar/figure/AvaterPort.h"

#include "app/avatar/figure/DressedFigure.h"
#include "app/avatar/files/GameEM.h"
#include "app/avatar/files/ccMath.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {

std::optional<Colour> ParseHue(std::string_view text) {
  const auto parts = ccMath::f_String2ArrayInt(text, "-");
  if (parts.size() != 3 && parts.size() != 4) return {};
  const auto channel = [&](size_t i) { return i < parts.size() ? float(parts[i]) / 255 : 1; };
  return Colour{channel(0), channel(1), channel(2), channel(3)};
}

void SetHue(Material& material, Colour colour) {
  material.SetColour("_Color", colour);
  material.SetColour("_Color0", colour);
}

std::optional<RowPaint> RowPaint::Of(const AvaterPartDT& row) {
  if (StaticValue::iMesh == 1)
    return RowPaint{row.szHightMaterials, row.szHightTexture, row.szHightHue, row.szHightMidOffset, row.szHightBright};
  if (StaticValue::iMesh == 0)
    return RowPaint{row.szLowMaterials, row.szLowTexture, row.szLowHue, row.szLowMidOffset, row.szLowBright};
  return {};
}

AvaterPort::AvaterPort(Object* role, Object* hips, Object* part, BoneTablePtr bones)
    : m_role(role), _oRoleHips(hips), _oPartModel(part), _dirHips(std::move(bones)) {
  if (part) _PartRender = part->Get<PartRenderer>();
}

Object* AvaterPort::FindBone(std::string_view name) const {
  if (auto found = _dirHips->find(name); found != _dirHips->end() && found->second) return found->second.Get();
  if (auto found = _aChangeHips.find(name); found != _aChangeHips.end()) return found->second.Get();
  return nullptr;
}

void AvaterPort::TellFigure() const {
  if (auto* figure = m_role ? m_role->Get<DressedFigure>() : nullptr) figure->Renew();
}

// ---- Wearing

void AvaterPort::f_ChangeAvatar(int slot, Object& newObject, int id) {
  if (!m_role) {
    Log::Error("換裝模型還未載入");
    return newObject.Destroy();
  }
  newObject.SetParent(m_role.Get(), true);
  newObject.SetPosition(Vec3(0)), newObject.SetRotation(Quat(1, 0, 0, 0)), newObject.SetScale(Vec3(1));
  newObject.layer = m_role->layer;
  if (auto* plain = newObject.GetBelow<PlainPart>(true)) return f_ChangeMesh(slot, *plain, newObject, id);
  auto* source = newObject.GetBelow<SkinnedPart>(true);
  if (!source) {
    Log::Error("未找到Render設定 : {}", newObject.GetName());
    return newObject.Destroy();
  }
  if (!_oPartModel) f_AddPart(slot, newObject);
  HangOnSkeleton(*source);
  auto* worn = _oPartModel->GetBelow<SkinnedPart>(true);
  if (!worn) {  // something rigid was worn here
    _oPartModel->Destroy();
    f_AddPart(slot, newObject);
    worn = source;
  }
  if (worn != source) {
    worn->Bones = source->Bones, worn->RootBone = source->RootBone;
    worn->Shape = source->Shape, worn->Materials = source->Materials, worn->CoveredBy = source->CoveredBy;
  }
  if (!worn->Materials.empty()) _oMaterial = worn->Materials.front();
  _PartRender = worn;
  iAvatarClass = id;
  newObject.Destroy();
  TellFigure();
}

/// From the bones that it came with to the figure's own; those that the figure lacks move in.
void AvaterPort::HangOnSkeleton(SkinnedPart& part) {
  if (part.RootBone)
    if (auto* root = FindBone(part.RootBone->GetName())) part.RootBone = root;
  Object* unknown = nullptr;
  for (auto& bone : part.Bones) {
    if (auto* own = bone ? FindBone(bone->GetName()) : nullptr)
      bone = own;
    else if (bone && !unknown)
      unknown = bone.Get();
  }
  if (unknown) ChangeHipsChild(*unknown);
}

void AvaterPort::f_AddPart(int slot, Object& newObject) {
  auto* renderer = newObject.GetBelow<PartRenderer>(true);
  auto* meshes = m_role ? m_role->Find("oModel/Mesh") : nullptr;
  if (!renderer || !meshes) return;
  _oPartModel = renderer->GetObject();
  _oPartModel->SetParent(meshes, true);
  _oPartModel->SetName(NameOfSlot(slot));
  _oPartModel->layer = meshes->layer;
  _PartRender = _oPartModel->GetBelow<SkinnedPart>(true);
}

/// The bone called like the slot. Else the thing itself names where it hangs: the first bone of its own skeleton.
Object* AvaterPort::FindAnchor(int slot, const Object& newObject) {
  const std::string name = NameOfSlot(slot);
  if (Object* bone = FindBone(name)) return bone;
  auto* hips = newObject.Find("oModel/Hips");
  auto* first = hips ? hips->GetChild(0) : nullptr;
  Object* found = nullptr;
  if (first)
    ForEachObject(*_oRoleHips, false, [&](Object& one) {
      if (!found && one.GetName() == first->GetName()) found = &one;
    });
  if (found) (*_dirHips)[name] = found;
  return found;
}

void AvaterPort::f_ChangeMesh(int slot, PlainPart& source, Object& newObject, int id) {
  const bool hadPart = bool(_oPartModel);
  if (!hadPart) _oPartModel = newObject, _PartRender = source;
  Object* bone = FindAnchor(slot, newObject);
  if (!bone) {
    Log::Error("未找到指定骨架 : {}", NameOfSlot(slot));
    _oPartModel->Destroy();
    if (hadPart) newObject.Destroy();
    _oPartModel = nullptr;
    return TellFigure();
  }
  auto* worn = _oPartModel->GetBelow<PlainPart>(true);
  if (!worn) {  // something that bends was worn here
    _oPartModel->Destroy();
    _oPartModel = newObject, worn = &source;
  }
  const MaterialPtr before = worn->Materials.empty() ? nullptr : worn->Materials.front();
  worn->Shape = source.Shape, worn->Materials = source.Materials;
  if (before) worn->SetMaterial(before->Copy());
  _PartRender = worn;
  iAvatarClass = id;
  if (_oPartModel == &newObject) {
    Object& body = worn->GetObject();
    const Vec3 scale = body.GetScale();
    body.SetParent(bone, true);
    body.SetPosition(Vec3(0)), body.SetRotation(Quat(1, 0, 0, 0)), body.SetScale(scale);
    _oPartModel = body;
  }
  newObject.Destroy();
  TellFigure();
}

void AvaterPort::ChangeHipsChild(Object& target) {
  Object* above = target.GetParent();
  while (above && !FindBone(above->GetName())) above = above->GetParent();
  if (!above) return;
  Object* place = FindBone(above->GetName());
  while (above != place && above->GetChild(0) && above->GetChild(0) != place) {
    Object& child = *above->GetChild(0);
    ForEachObject(child, false, [&](Object& bone) {
      if (_aChangeHips.emplace(bone.GetName(), bone).second) Log::Info("增加Bone：{}", bone.GetName());
    });
    child.SetParent(place);  // its own placement stays
  }
}

void AvaterPort::f_Change(const AvaterPartDT& row, Object& newObject, int id) {
  f_ChangeAvatar(row.iRolePart, newObject, id);
  f_ChangeMaterial(row);
  f_BoneDeformer();
  f_DisPlayAvatar(_bDisPlayer);
  CheckPartModel(row.iRolePart);
}

void AvaterPort::CheckPartModel(int slot) {
  if (!_oPartModel && m_role) _oPartModel = m_role->Find("oModel/Mesh/" + NameOfSlot(slot));
}

void AvaterPort::f_TakeOff() {
  if (!_oPartModel) return;
  _oPartModel->Destroy();
  _oPartModel = nullptr;
  iAvatarClass = NOTHING;
  TellFigure();
}

void AvaterPort::f_DisPlayAvatar(bool isShown) {
  if (_PartRender) _PartRender->SetEnabled(isShown);
  _bDisPlayer = isShown;
  TellFigure();
}

// ---- Paint

void AvaterPort::ChangeMaterial(const MaterialPtr& material) {
  if (_PartRender) _PartRender->SetMaterial(material);
  TellFigure();
}

void AvaterPort::f_ChangeColorHue(Material* material, std::string_view hue) {
  if (!material) return;
  if (hue.empty())
    material->SetColour("_Color", {});
  else if (auto colour = ParseHue(hue))
    SetHue(*material, *colour);
  TellFigure();
}

void AvaterPort::f_ChangeColorHue(PartRenderer* renderer, Colour colour) {
  if (auto* material = renderer ? renderer->GetMaterial() : nullptr)
    SetHue(*material, colour);
  else
    Log::Error("未找到相關Render");
  TellFigure();
}

void AvaterPort::f_ChangeMaterial(const MaterialPtr& material, std::string_view hue, float offset, float brightness) {
  if (!_PartRender) return;
  if (material) {
    auto copy = material->Copy();
    copy->SetFloat("_ColorMidValueOffset", offset), copy->SetFloat("_Brightness", brightness);
    _PartRender->SetMaterial(copy);
  } else {
    Log::Info("材質球不得為空：{}", _PartRender->GetName());
  }
  f_ChangeColorHue(_PartRender->GetMaterial(), hue);
}

void AvaterPort::f_ChangeTexture(const TexturePtr& texture) {
  if (!_PartRender) return;
  if (auto* material = _PartRender->GetMaterial())
    material->SetTexture("_MainTex", texture), material->SetTexture("_ColorMask", texture);
  else
    Log::Info("材質貼圖不得為空：{}", _PartRender->GetName());
}

void AvaterPort::f_ChangeMaterial(const MaterialPtr& material, const TexturePtr& texture, std::string_view hue,
                                  float offset, float brightness) {
  if (!_PartRender) return;
  f_ChangeMaterial(material, hue, offset, brightness);
  f_ChangeTexture(texture);
}

void AvaterPort::f_ChangeMaterial(const AvaterPartDT& row) {
  const auto paint = RowPaint::Of(row);
  if (!paint || !_PartRender) return;
  if (!paint->materials.empty()) {
    if (row.szData1 == "1") return;  // its colours are chosen by number
    f_ChangeMaterial(std::make_shared<Material>(), paint->hue, ccMath::atof(paint->offset),
                     ccMath::atof(paint->brightness));
  } else {
    f_ChangeColorHue(_PartRender->GetMaterial(), paint->hue);
  }
  if (!paint->texture.empty() && _PartRender->GetMaterial()) f_ChangeTexture(nullptr);
}

void AvaterPort::f_ChangeMaterial(const AvaterPartDT& row, int index) {
  const auto paint = RowPaint::Of(row);
  if (!paint || !_PartRender) return;
  const auto choose = [&](const auto& list) {
    return list[index >= 0 && size_t(index) < list.size() ? size_t(index) : 0];
  };
  if (!paint->materials.empty())
    f_ChangeMaterial(std::make_shared<Material>(), choose(Split(paint->hue, ";")),
                     choose(ccMath::f_String2ArrayFloat(paint->offset, "-")),
                     choose(ccMath::f_String2ArrayFloat(paint->brightness, "-")));
  if (!paint->texture.empty() && _PartRender->GetMaterial()) f_ChangeTexture(nullptr);
}

// ---- Blend shapes

void AvaterPort::f_BoneDeformer(int index, float weight) {
  _dirDeformerData[index] = weight;
  f_BoneDeformer();
  TellFigure();
}

void AvaterPort::f_BoneDeformer() {
  auto* skinned = dynamic_cast<SkinnedPart*>(_PartRender.Get());
  for (auto& [index, weight] : _dirDeformerData)
    if (skinned && index < skinned->GetBlendShapeCount()) skinned->SetBlendShapeWeight(index, weight);
}

}  // namespace vorlix
