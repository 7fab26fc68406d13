#include "app/lobby/hall/Marquee.h"

#include "engine/base/Clock.h"

namespace vorlix {

constexpr float Speed = 60, Gap = 5;  // units a second; units behind the end

Step Marquee::RunOnce(Text& text, Vec2 start, float width) {
  auto& rectangle = text.GetRectangle();
  co_await Seconds(1);
  rectangle.SetPosition(start);
  co_await Seconds(1);
  const float length = text.GetPreferredWidth(), end = width - length - Gap;
  if (width >= length) co_return;
  while (rectangle.GetPosition().x > end) {
    co_await NextFrame();
    rectangle.SetX(MoveTowards(rectangle.GetPosition().x, end, Speed * Clock::FrameTime()));
  }
}

Step Marquee::Run(Text& text, float width) {
  const Vec2 start = text.GetRectangle().GetPosition();
  while (true) co_await RunOnce(text, start, width);
}

}  // namespace vorlix
