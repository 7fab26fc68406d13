#include "app/ui/ModeHint.h"

namespace vorlix {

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

void ModeHint::Describe(Description<ModeHint>& type) {
  type.Needs<Rectangle>()
      .Offers<&ModeHint::EnableFreerideTag, &ModeHint::EnableERGTag, &ModeHint::EnableEventTag, &ModeHint::Draw>();
}
static const Registered<ModeHint> registered;

}  // namespace vorlix
