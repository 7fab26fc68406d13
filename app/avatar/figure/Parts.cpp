#include "app/avatar/figure/Parts.h"

#include "engine/render/World3D.h"

namespace vorlix {

void PartRenderer::SetMaterial(MaterialPtr material) {
  if (Materials.empty()) Materials.emplace_back();
  Materials.front() = std::move(material);
}

void SkinnedPart::SetBlendShapeWeight(int index, float weight) {
  if (index >= 0 && index < PartShape::BLENDS) m_blendWeights[size_t(index)] = weight;
}
float SkinnedPart::GetBlendShapeWeight(int index) const {
  return index >= 0 && index < PartShape::BLENDS ? m_blendWeights[size_t(index)] : 0;
}

void SkinnedPart::OnCreated() {
  if (!Shape || !Bones.empty()) return;
  Object* hips = nullptr;
  for (auto* above = &GetObject(); above && !hips; above = above->GetParent()) hips = above->Find("oModel/Hips");
  std::map<std::string_view, Object*> found;
  if (hips) ForEachObject(*hips, true, [&](Object& bone) { found.emplace(bone.GetName(), &bone); });
  for (auto& bone : Shape->bones) Bones.emplace_back(found[bone.name]);
  if (!RootBone && !Bones.empty()) RootBone = Bones.front();
}

Mat4 PlaceWithin(const Object& object, const Object& above) {
  Mat4 place(1);
  for (auto* one = &object; one && one != &above; one = one->GetParent())
    place = PlaceAt(one->GetPosition(), one->GetRotation(), one->GetScale()) * place;
  return place;
}

void PartRenderer::Describe(Description<PartRenderer>& type) {
  type.Field("shape", &PartRenderer::Shape)
      .Field("materials", &PartRenderer::Materials)
      .Field("hue", &PartRenderer::Hue)
      .Field("coveredBy", &PartRenderer::CoveredBy);
}
void PlainPart::Describe(Description<PlainPart>& type) { type.Base<PartRenderer>(); }
void SkinnedPart::Describe(Description<SkinnedPart>& type) { type.Base<PartRenderer>(); }
static const Registered<PlainPart, SkinnedPart> registered;

}  // namespace vorlix
