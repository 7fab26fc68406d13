#include "app/avatar/DressRunner.h"

#include "app/avatar/SavedDesigns.h"
#include "app/avatar/figure/AvatarAssets.h"
#include "engine/base/Log.h"

namespace vorlix {

void DressRunner::OnCreated() {
  auto* animator = Get<Animator>();
  if (!animator) return;
  animator->AddState("Stand"), animator->AddState("Run");
  animator->Play("Run");
}

void DressRunner::SetUserData(int gender, int race, bool isHigh) {
  m_gender = gender, m_race = race, m_isHightMesh = isHigh;
  if (auto* figure = Get<DressedFigure>()) figure->IsFine = isHigh;
  for (int i = 1; i <= 3; ++i) {
    Object* head = Find(fmt::format("head_{}", i));
    if (!head) continue;
    if (i != race) {
      head->Destroy();
      continue;
    }
    head->SetActive(true);
    auto *face = head->Get<PartRenderer>(), *body = Find("body_1") ? Find("body_1")->Get<PartRenderer>() : nullptr;
    if (face && body) body->Materials = face->Materials, body->Hue = face->Hue;
  }
  const auto saved = SavedDesigns::PaintOf(gender, race);
  for (auto* hair : {"hair_1", "ponytail_1"}) Paint(hair, "mat_cloth", saved.hair);
  for (auto& skin : {fmt::format("head_{}", race), std::string("body_1")}) Paint(skin, "mat_skin", saved.skin);
}

void DressRunner::Paint(const std::string& child, const std::string& material, const std::string& hue) {
  Object* part = hue.empty() ? nullptr : Find(child);
  if (part) part->Get<PartRenderer>()->SetMaterial(MakeClothMaterial(material, "", hue, 0, 0, true));
}

std::string DressRunner::GetMeshHeadText(int slot) {
  const auto part = GameEM::EM_RolePart(slot);
  using enum GameEM::EM_RolePart;
  return part == helmet || part == costume || part == headband || part == mask || part == goggles || part == gloves
             ? NameOf(part)
             : "";
}

MaterialPtr DressRunner::GetNewMaterial(const EqPartData& part, bool isHigh) {
  const auto detail = PartDetail::Of(part, isHigh);
  return MakeClothMaterial(detail.material, detail.texture, detail.hue, detail.offset, detail.brightness, true);
}

static std::string KindOf(const std::string& name) { return name.substr(0, name.find('_')); }

void DressRunner::ChangeAvater(int slot, int id) {
  if (id == 0) return;  // nothing was chosen
  const auto children = GetObject().GetChildren();
  if (id == -1) {
    const std::string kind = GetMeshHeadText(slot);
    for (auto* child : children)
      if (!kind.empty() && KindOf(child->GetName()) == kind) child->Destroy();
    Log::Info("關閉該類外觀 {},{})", slot, id);
  } else {
    auto* row = EquipInfos::Data().GetEquipData(slot, id);
    if (!row) return Log::Info("沒有外觀資料 {},{})", slot, id);
    auto* part = row->GetPartData(m_gender, 0, m_race);
    if (!part) return Log::Info("沒有部位資料 {}({},{})", row->Dese, slot, id);
    if (part->Mesh.empty()) return Log::Info("沒有Mesh資料 {}({},{})", row->Dese, slot, id);
    const auto material = GetNewMaterial(*part, m_isHightMesh);
    for (auto* child : children) {
      if (child->GetName() == part->Mesh) {
        child->SetActive(true);
        if (auto* renderer = child->Get<PartRenderer>()) renderer->SetMaterial(material);
      } else if (KindOf(child->GetName()) == KindOf(part->Mesh)) {
        child->Destroy();
      }
    }
  }
  if (auto* figure = Get<DressedFigure>()) figure->Renew();
}

void DressRunner::Describe(Description<DressRunner>& type) {
  type.Offers<&DressRunner::SetUserData, &DressRunner::ChangeAvater>();
}
static const Registered<DressRunner> registered;

}  // namespace vorlix
