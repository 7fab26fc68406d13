// Coloured paper that falls over a page for as long as the object is there.
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

class Confetti : public Graphic {
 public:
  Confetti() { m_catches = false; }
  void OnEnabled() override { m_seconds = 0; }
  void OnFrame() override { m_seconds += Clock::FrameTime(); }
  void Sign(Signature& signature) const override {
    signature.look.Add(m_seconds);
    Graphic::Sign(signature);
  }
  void Draw(Canvas2D& canvas, const Rect& area) override;
  static void Describe(Description<Confetti>& type) { type.Base<Graphic>(); }

 private:
  float m_seconds = 0;
};

void Confetti::Draw(Canvas2D& canvas, const Rect& area) {
  constexpr int Pieces = 90;
  constexpr float Fastest = 420, Slowest = 240;  // units a second
  const Colour colours[] = {Style::GetColour("accent"), Style::GetColour("warning"), Style::GetColour("good"),
                            Style::GetColour("zone7"), Style::GetColour("white")};
  const Vec2 size = area.Size();
  for (int i = 0; i < Pieces; ++i) {
    // Numbers that look like chance and stay with their piece.
    auto chance = [i](float seed) { return std::fmod(std::abs(std::sin(float(i + 1) * seed)) * 437.58f, 1.f); };
    const float speed = Slowest + (Fastest - Slowest) * chance(12.9f), fallen = m_seconds * speed - chance(78.2f) * 900;
    if (fallen < 0) continue;
    const float sway = 36 * std::sin(m_seconds * 2 + float(i)),
                turn = std::cos(m_seconds * (3 + 4 * chance(4.1f)) + float(i));
    const Vec2 at{area.Min().x + chance(37.7f) * size.x + sway, area.Max().y - std::fmod(fallen, size.y + 40)};
    const Vec2 half{9, 14 * std::max(std::abs(turn), 0.15f)};
    canvas.Box({at.x - half.x, at.y - half.y, 2 * half.x, 2 * half.y},
               {.Fill = colours[size_t(i) % std::size(colours)], .Radius = 3});
  }
}

static const Registered<Confetti> registered;

}  // namespace vorlix
