#include "app/ui/texts/Marquee.h"

#include "engine/base/Clock.h"

namespace vorlix {

constexpr float Gap = 5;  // behind the end

Step Marquee::RunOnce(Text& text, Vec2 start, float width, float speed) {
  auto& rectangle = text.GetRectangle();
  co_await Seconds(1);
  rectangle.SetPosition(start);
  co_await Seconds(1);
  const float length = text.GetPreferredWidth(), end = width - length - Gap;
  if (width >= length) co_return;
  while (rectangle.GetPosition().x > end) {
    co_await NextFrame();
    rectangle.SetX(MoveTowards(rectangle.GetPosition().x, end, speed * Clock::FrameTime()));
  }
}

Step Marquee::Run(Text& text, float width, float speed) {
  const Vec2 start = text.GetRectangle().GetPosition();
  while (true) co_await RunOnce(text, start, width, speed);
}

}  // namespace vorlix
