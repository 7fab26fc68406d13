#include "app/ui/texts/Marquee.h"

#include "engine/base/Clock.h"

namespace vorlix {

constexpr float Gap = 5;  // behind the end

/// One step for all of it, so that who stops it stops the pass that's under way, too.
static Step Slide(Text& text, Vec2 start, float width, float speed, bool isRepeated) {
  auto& rectangle = text.GetRectangle();
  do {
    co_await Seconds(1);
    rectangle.SetPosition(start);
    co_await Seconds(1);
    const float length = text.GetPreferredWidth(), end = width - length - Gap;
    while (length > width && rectangle.GetPosition().x > end) {
      co_await NextFrame();
      rectangle.SetX(MoveTowards(rectangle.GetPosition().x, end, speed * Clock::FrameTime()));
    }
  } while (isRepeated);
}

Step Marquee_Once(Text& text, Vec2 start, float width, float speed) { return Slide(text, start, width, speed, false); }
Step Marquee(Text& text, float width, float speed) {
  return Slide(text, text.GetRectangle().GetPosition(), width, speed, true);
}

}  // namespace vorlix
