#include "app/ui/SceneBits.h"

#include "engine/base/Clock.h"

namespace vorlix {

// ---- Tags

void ModeHint::EnableTag(std::string_view name) {
  auto* tag = Find(name);
  if (!tag) throw std::runtime_error("there's no tag " + std::string(name));
  tag->SetActive(true);
  modes.emplace_back(Rectangle::AddTo(*tag));
}

Step ModeHint::Draw() {
  auto& group = GetObject().GetOrAdd<CanvasGroup>();
  group.SetAlpha(0);
  co_await EndOfFrame();
  Arrange();
  group.SetAlpha(1);
}

void ModeHint::Arrange() {
  constexpr float RowWidth = 340, RowHeight = 42, Gap = 10, RowGap = 7, Indent = 8;
  // Placed by hand: each row a little further in than the one below it.
  std::vector<std::vector<Rectangle*>> rows(1);
  float x = 0;
  for (auto& tag : modes) {
    tag->RebuildLayout();
    x += tag->GetWidth() + Gap;
    if (!rows.back().empty() && x > RowWidth) rows.emplace_back(), x = tag->GetWidth() + Gap;
    rows.back().push_back(tag.Get());
  }
  for (size_t row = 0; row < rows.size(); ++row) {
    x = float(rows.size() - 1 - row) * Indent;
    for (auto* tag : rows[row]) {
      const Vec2 size = tag->GetSize();
      tag->SetAnchors({0, 1}, {0, 1});
      tag->SetPivot({0, 1});
      tag->SetSizeDelta(size);
      tag->SetPosition({x, -float(row) * (RowHeight + RowGap)});
      x += size.x + Gap;
    }
  }
  Rectangle::AddTo(GetObject()).SetHeight((RowHeight + RowGap) * float(rows.size()));
}

// ---- In the world

void RotatingLight::OnFrame() {
  auto& object = GetObject();
  object.SetRotation(object.GetRotation() * AngleAxis(rotationSpeed * Clock::FrameTime(), {0, 1, 0}));
}

void BoneTransformBinder::UpdateBoneTransform() {
  if (!model) return;
  for (auto& map : humanBoneMaps) onUpdated.Raise(map.target, model->FindByName(map.bone));
  for (auto& map : genericBoneMaps) onUpdated.Raise(map.target, model->Find(map.bone));
}

void ModeHint::Describe(Description<ModeHint>& type) {
  type.Needs<Rectangle>()
      .Offers<&ModeHint::EnableFreerideTag, &ModeHint::EnableERGTag, &ModeHint::EnableEventTag, &ModeHint::Draw>();
}
void RotatingLight::Describe(Description<RotatingLight>& type) {
  type.Field("rotationSpeed", &RotatingLight::rotationSpeed);
}
void BoneTransformBinder::BoneMap::Describe(Description<BoneMap>& type) {
  type.Field("target", &BoneMap::target).Field("bone", &BoneMap::bone).Field("path", &BoneMap::bone);
}
void BoneTransformBinder::Describe(Description<BoneTransformBinder>& type) {
  type.Offers<&BoneTransformBinder::model, &BoneTransformBinder::humanBoneMaps, &BoneTransformBinder::genericBoneMaps,
              &BoneTransformBinder::onUpdated, &BoneTransformBinder::UpdateBoneTransform>();
}
static const Registered<ModeHint, RotatingLight, BoneTransformBinder> registered;

}  // namespace vorlix
