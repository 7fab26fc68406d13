#include "engine/stage/Model.h"

#include "engine/stage/GroundShadow.h"
#include "engine/ui/Signature.h"

namespace vorlix {

static std::vector<Visible*> shown;

const std::vector<Visible*>& Visible::GetShown() { return shown; }
void Visible::OnEnabled() {
  shown.push_back(this);
  FindGround();
}
void Visible::OnDisabled() { std::erase(shown, this); }
void Visible::OnParentChanged() { FindGround(); }

void Visible::FindGround() {
  auto* ground = GetObject().GetAbove<GroundShadow>();
  m_ground = ground && ground->IsEnabled() ? ground : nullptr;
}

Particulars Visible::GetParticulars(Colour tint, Mat4& ground) const {
  Particulars own{.Layer = GetObject().layer, .Tint = tint};
  if (!m_ground) return own;
  ground = m_ground->GetGround();
  own.Sun = m_ground->GetSun(), own.Ground = &ground;
  const Colour lamps = m_ground->GetLamplight();
  own.Tint = {tint.r * lamps.r, tint.g * lamps.g, tint.b * lamps.b, tint.a};
  return own;
}
void Visible::Sign(Fingerprint& look) const { look.Add(this, GetObject().GetShownPosition(), GetObject().layer); }

void Model::AddTo(World3D& world) const {
  Mat4 ground;
  world.Add(Body, Materials, GetObject().GetShownWorld(), GetParticulars(Tint, ground));
}
void Model::Sign(Fingerprint& look) const {
  Visible::Sign(look);
  look.Add(Body.get(), GetObject().GetShownRotation(), GetObject().GetScale(), Tint);
}

void SkinnedModel::Bind() {
  BindPoses.clear();
  for (auto& bone : Bones) BindPoses.push_back(glm::inverse(bone->GetWorld()) * GetObject().GetWorld());
}

void SkinnedModel::AddTo(World3D& world) const {
  static std::vector<Mat4> places;
  const Mat4 own = GetObject().GetShownWorld(), back = glm::inverse(own);
  places.clear();
  for (size_t i = 0; i < std::min(Bones.size(), BindPoses.size()); ++i)
    places.push_back(Bones[i] ? back * Bones[i]->GetShownWorld() * BindPoses[i] : Mat4(1));
  Mat4 ground;
  Particulars particulars = GetParticulars(Tint, ground);
  particulars.Bones = places;
  world.Add(Body, Materials, own, particulars);
}
void SkinnedModel::Sign(Fingerprint& look) const {
  Model::Sign(look);
  for (auto& bone : Bones)
    if (bone) look.Add(bone->GetShownPosition(), bone->GetShownRotation());
}

void ModelField::AddTo(World3D& world) const { world.Add(Copies, GetObject().GetShownPosition()); }

void Model::Describe(Description<Model>&) {}
void SkinnedModel::Describe(Description<SkinnedModel>&) {}
void ModelField::Describe(Description<ModelField>&) {}
static const Registered<Model, SkinnedModel, ModelField> registered;

}  // namespace vorlix
