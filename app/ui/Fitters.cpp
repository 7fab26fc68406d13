#include "app/ui/Fitters.h"

#include "engine/base/values/Text.h"

namespace vorlix {

// ---- Like another one

A_ContentSizeFitter* A_ContentSizeFitter::GetReferenceFitter() const {
  auto* reference = m_reference_Rect.Get();
  return reference && reference != &GetRectangle() ? reference->Get<A_ContentSizeFitter>() : nullptr;
}

void A_ContentSizeFitter::OnCreated() {
  if (auto* other = GetReferenceFitter())
    other->OnConentSizeChanged.Add({this, &A_ContentSizeFitter::HandleSelfFittingAlongAxis});
}

void A_ContentSizeFitter::OnDestroyed() {
  if (auto* other = GetReferenceFitter())
    other->OnConentSizeChanged.Remove({this, &A_ContentSizeFitter::HandleSelfFittingAlongAxis});
}

void A_ContentSizeFitter::HandleSelfFittingAlongAxis(int axis) {
  const A_FitMode mode = axis == 0 ? m_HorizontalFit : m_VerticalFit;
  if (mode == A_FitMode::Unconstrained) return;
  auto& own = GetRectangle();
  auto& measured = m_reference_Rect ? *m_reference_Rect : own;
  const float limit = limitSize[axis];
  float size = 0;
  if (mode == A_FitMode::MinSize) {
    size = measured.GetMinLength(axis);
  } else if (mode == A_FitMode::PreferredSize) {
    size = measured.GetPreferredLength(axis) + outSize[axis];
    if (limit > 0) size = std::clamp(size, 0.f, limit);
  } else {
    size = (&measured == &own ? own.GetPreferredLength(axis) : measured.GetSize()[axis]) + outSize[axis];
    if (limit > 0) size = std::max(size, 0.f);
  }
  own.SetLength(axis, size);
  OnConentSizeChanged.Raise(axis);
}

void A_ContentSizeFitter::Sign(Signature& signature) const {
  signature.layout.Add(m_HorizontalFit, m_VerticalFit, outSize, limitSize);
}

// ---- In a ring

void RingCommand::Arrange() {
  auto& children = GetObject().GetChildren();
  if (children.empty()) return;
  const int step = 360 / int(children.size());
  for (size_t i = 0; i < children.size(); ++i) {
    const float angle = glm::radians(float(step) * float(i) + offsetAngle);
    Rectangle::AddTo(*children[i]).SetPosition(radius * Vec2(std::cos(angle), std::sin(angle)));
  }
}

// ---- On any screen

void autoScaler::OnCreated() {
  auto& scaler = *Get<CanvasScaler>();
  const Vec2 share = Canvas::GetScreenSize() / scaler.GetReference();
  scaler.SetMatch(share.x > share.y ? 1 : 0);
}

void AutoVideoScale::OnCreated() {
  auto& scaler = *Get<CanvasScaler>();
  const Vec2 screen = Canvas::GetScreenSize(), reference = scaler.GetReference();
  const int wholeTimes = screen.y < 1 ? 0 : int(screen.x) / int(screen.y);
  scaler.SetMatch(Ratio(reference.x, reference.y) < float(wholeTimes) ? 0 : 1);
}

void CanvasScreenAdapter::UpdateScalerSettings() {
  auto& scaler = *Get<CanvasScaler>();
  m_screen = Canvas::GetScreenSize();
  scaler.SetReference(referenceResolution);
  const float aspect = Ratio(m_screen.x, m_screen.y);
  scaler.SetMatch(aspect > upperAspectRatioThreshold ? 1 : aspect < lowerAspectRatioThreshold ? 0 : 0.5f);
}

void CanvasScreenAdapter::OnLateFrame() {
  if (m_screen != Canvas::GetScreenSize()) UpdateScalerSettings();
}

// ---- Behind a number

void TextFollow::OnStarted() { thisPosX = Get<Rectangle>()->GetPosition().x; }

void TextFollow::Follow() {
  if (!TargetText) return;
  auto& place = *Get<Rectangle>();
  if (isBool) return place.SetX(thisPosX + TargetText->GetPreferredWidth() + UnitSpace);
  const std::string text = TargetText->GetText();
  const int length = LengthUtf16(text);
  if (length == TextLength) return;
  TextLength = length;
  const float widths = text.find('.') == text.npos ? float(length) - 1 : float(length) - 1.5f;  // a point is narrow
  place.SetX(thisPosX + Spacing * widths);
}

// ---- Descriptions

void A_ContentSizeFitter::Describe(Description<A_ContentSizeFitter>& type) {
  type.Base<Widget>()
      .Offers<&A_ContentSizeFitter::m_HorizontalFit, &A_ContentSizeFitter::m_VerticalFit,
              &A_ContentSizeFitter::m_reference_Rect, &A_ContentSizeFitter::outSize, &A_ContentSizeFitter::limitSize>();
}
void RingCommand::Describe(Description<RingCommand>& type) {
  type.Base<Widget>().Offers<&RingCommand::radius, &RingCommand::offsetAngle>();
}
void autoScaler::Describe(Description<autoScaler>& type) { type.Needs<CanvasScaler>(); }
void AutoVideoScale::Describe(Description<AutoVideoScale>& type) { type.Needs<CanvasScaler>(); }
void CanvasScreenAdapter::Describe(Description<CanvasScreenAdapter>& type) {
  type.Needs<CanvasScaler>()
      .Offers<&CanvasScreenAdapter::referenceResolution, &CanvasScreenAdapter::upperAspectRatioThreshold,
              &CanvasScreenAdapter::lowerAspectRatioThreshold>();
}
void TextFollow::Describe(Description<TextFollow>& type) {
  type.Needs<Rectangle>()
      .Offers<&TextFollow::TargetText, &TextFollow::isBool, &TextFollow::UnitSpace, &TextFollow::Spacing>();
}
static const Registered<A_ContentSizeFitter, RingCommand, autoScaler, AutoVideoScale, CanvasScreenAdapter, TextFollow>
    registered;

}  // namespace vorlix
