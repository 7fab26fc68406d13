#include "engine/ui/Canvas.h"

#include "engine/render/RenderTarget.h"
#include "engine/scene/Watched.h"
#include "engine/scene/World.h"
#include "engine/ui/Layout.h"

namespace vorlix {
namespace {

std::vector<Canvas*> shown;
Vec2 screen{1920, 1080};

Signature SignTree(const Object& root) {
  Signature signature;
  auto visit = [&](auto& self, const Object& object) -> void {
    signature.layout.Add(&object);
    if (auto* rectangle = Rectangle::On(object)) {
      rectangle->Sign(signature);
      for (auto* widget : rectangle->GetWidgets()) {
        signature.layout.Add(widget->IsEnabled());
        if (widget->IsEnabled()) widget->Sign(signature);
      }
    } else {
      signature.look.Add(object.GetScale(), object.GetPosition(), object.GetRotation());
    }
    for (auto* child : object.GetChildren())
      if (child->IsActive()) self(self, *child);
    signature.layout.Add(nullptr);  // so that a child and a sibling aren't the same
  };
  visit(visit, root);
  return signature;
}

/// Draws an object whose rectangle's pivot is the canvas's origin.
void RecordTree(Canvas2D& canvas, const Object& object, const Standing& standing, const Affine& current) {
  auto* rectangle = Rectangle::On(object);
  const Rect area = standing.Area();
  static const std::vector<Widget*> none;
  auto& widgets = rectangle ? rectangle->GetWidgets() : none;
  canvas.Push();
  canvas.Transform(current);
  for (auto* widget : widgets)
    if (widget->IsEnabled() && widget->Surrounds()) widget->Surround(canvas, area);
  for (auto* widget : widgets)
    if (widget->IsEnabled()) Guard("drawing", [&] { widget->Draw(canvas, area); });
  Standing here = standing;
  here.toCanvas = MoveBy({0, 0});
  for (auto* child : object.GetChildren()) {
    if (!child->IsActive()) continue;
    const Standing inner = here.Inner(*child, Rectangle::On(*child));
    RecordTree(canvas, *child, inner, inner.toCanvas);
  }
  canvas.Pop();
}

}  // namespace

// ---- Units

float CanvasScaler::GetScale(Vec2 pixels) const {
  const Vec2 each = glm::max(pixels, Vec2(1)) / glm::max(m_reference, Vec2(1));
  if (m_match == 0.5f) return std::min(each.x, each.y);
  return std::pow(each.x, 1 - m_match) * std::pow(each.y, m_match);
}

Vec2 Canvas::GetSize() const {
  return m_world ? Rectangle::On(GetObject())->GetSizeDelta() : screen / GetPixelsPerUnit();
}
float Canvas::GetPixelsPerUnit() const { return m_world ? 1 : Get<CanvasScaler>()->GetScale(screen); }

void Canvas::SetScreenSize(Vec2 pixels) {
  screen = glm::max(pixels, Vec2(1));
  for (auto* canvas : shown) canvas->Resize();
}
Vec2 Canvas::GetScreenSize() { return screen; }

/// Whether there's another canvas above it.
bool Canvas::IsPart() const {
  auto* parent = GetObject().GetParent();
  return parent && parent->GetAbove<Canvas>();
}

void Canvas::Resize() {
  if (IsPart()) return;
  auto& rectangle = Rectangle::AddTo(GetObject());
  rectangle.SetAnchors({0, 0}, {0, 0});
  if (!m_world) rectangle.SetSizeDelta(GetSize());
}

// ---- Life

Canvas::~Canvas() { std::erase(shown, this); }

void Canvas::OnCreated() {
  static const bool joined = (World::Join(World::Phase::Layout, &Canvas::UpdateAll), true);
  (void)joined;
  Resize();
}
void Canvas::OnEnabled() {
  Resize();
  shown.push_back(this);
}
void Canvas::OnDisabled() { std::erase(shown, this); }

std::vector<Canvas*> Canvas::GetAll() { return Choose(false); }

std::vector<Canvas*> Canvas::Choose(bool inWorld) {
  std::vector<Canvas*> all;
  for (auto* canvas : shown)
    if (canvas->m_world == inWorld && !canvas->IsPart()) all.push_back(canvas);
  std::stable_sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->m_order < b->m_order; });
  return all;
}

void Canvas::UpdateAll() {
  if (!isWatched) return;
  for (bool inWorld : {false, true})
    for (auto* canvas : Choose(inWorld)) canvas->Update();
}

void Canvas::Update() {
  Resize();
  m_signature = SignTree(GetObject());
  if (m_signature.layout == m_laidOut) return;
  Layout::Rebuild(GetObject());
  m_signature = SignTree(GetObject());
  m_laidOut = m_signature.layout;
  ++m_counts.Layouts;
}

// ---- Drawing

void Canvas::Refresh() {
  Fingerprint now = m_signature.look;
  now.Add(m_signature.layout.Get(), screen, m_fineness);
  if (m_picture && now == m_drawn) return;
  m_drawn = now;
  if (!m_picture) m_picture = std::make_unique<Canvas2D>();
  m_picture->Begin(GetSize(), m_world ? m_fineness : GetPixelsPerUnit());
  const Standing root = Standing::Of(GetObject());
  RecordTree(*m_picture, GetObject(), root, root.toCanvas);
  ++m_counts.Recordings;
  ++LookEdition();
}

uint64_t Canvas::GetLook() {
  Fingerprint look;
  for (auto* canvas : GetAll()) {
    canvas->Refresh();
    look.Add(canvas);
  }
  look.Add(LookEdition());
  return look.Get();
}

void Canvas::DrawAll(const RenderTarget& target) {
  for (auto* canvas : GetAll()) {
    canvas->Refresh();
    canvas->m_picture->Draw(target);
  }
}

/// Letters are made about as large as they're seen: shrunk ones would lose their thin strokes. In few steps, so that a
/// canvas that comes nearer isn't recorded anew all the time.
void Canvas::SuitDistance(float pixelsPerUnit) {
  if (pixelsPerUnit <= m_fineness && pixelsPerUnit > m_fineness * 0.6f) return;
  m_fineness = std::clamp(std::exp2(std::ceil(std::log2(pixelsPerUnit) * 2) / 2), 0.125f, 4.f);
}

void Canvas::DrawInWorld(const RenderTarget& target, const Mat4& worldToClip, uint32_t layers) {
  std::vector<std::pair<float, Canvas*>> byDistance;
  for (auto* canvas : Choose(true)) {
    if (!(layers >> (canvas->GetObject().layer & 31) & 1)) continue;
    const float distance = (worldToClip * Vec4(canvas->GetObject().GetShownPosition(), 1)).w;
    if (distance > 0) byDistance.emplace_back(-distance, canvas);
  }
  std::sort(byDistance.begin(), byDistance.end());
  const Vec3 upwards(worldToClip[0][1], worldToClip[1][1], worldToClip[2][1]);
  const float pixelsAtOne = glm::length(upwards) * float(target.Height()) / 2;  // of a metre, a metre away
  for (auto& [distance, canvas] : byDistance) {
    const Mat4 place = canvas->GetObject().GetShownWorld();
    canvas->SuitDistance(pixelsAtOne / -distance * glm::length(Vec3(place[1])));
    canvas->Refresh();
    auto& rectangle = *Rectangle::On(canvas->GetObject());
    Mat4 fromCorner(1);
    fromCorner[3] = Vec4(-rectangle.GetPivot() * canvas->GetSize(), 0, 1);
    canvas->m_picture->Draw(target, worldToClip * place * fromCorner);
  }
}

// ---- Descriptions

void CanvasScaler::Describe(Description<CanvasScaler>& type) {
  type.Field("reference", &CanvasScaler::m_reference).Field("match", &CanvasScaler::m_match);
}
void Canvas::Describe(Description<Canvas>& type) {
  type.Needs<Rectangle>().Needs<CanvasScaler>().Field("order", &Canvas::m_order).Field("world", &Canvas::m_world);
}
static const Registered<CanvasScaler, Canvas> registered;

}  // namespace vorlix
