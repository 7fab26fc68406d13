#include "app/world/routes/RouteMapArea.h"

#include "engine/render/Texture.h"

namespace vorlix {

void RouteMapArea::SetMapView(TexturePtr picture, bool isMatch) {
  if (isMatch && picture) {
    auto& view = img_MapView->GetRectangle();
    const Vec2 size = view.GetSize();
    view.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    view.SetPivot({0.5f, 0.5f});
    view.SetPosition({0, 0});
    view.SetSize({size.y * Ratio(float(picture->Width()), float(picture->Height())), size.y});
  }
  img_MapView->SetTexture(std::move(picture));
  m_showing.Stop();
  m_showing = mapShowUp();
}

Step RouteMapArea::mapShowUp() {
  constexpr float Frames = 15;
  for (float alpha = img_MapView->GetColour().a; alpha < 1; co_await NextFrame()) {
    alpha = std::min(alpha + 1 / Frames, 1.f);
    img_MapView->SetColour({1, 1, 1, alpha});
  }
}

void RouteMapArea::SetResourceBtnMain(bool isMain) {
  btn_Resource->Get<Image>()->SetColour(Style::GetColour(isMain ? "accent" : "raised"));
  text_BtnResourceMessage->SetColour(Style::GetColour(isMain ? "on-accent" : "text"));
}

void RouteMapArea::Describe(Description<RouteMapArea>&) {}
static const Registered<RouteMapArea> registered;

}  // namespace vorlix
