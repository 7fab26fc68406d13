// A text that's longer than its place slides by, so that all of it can be read. The step belongs to the text.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// One pass: a second's wait, back to the start, another second, then to the left until its end shows. The
/// speed is units a second.
Step Marquee_Once(Text& text, Vec2 start, float width, float speed = 60);
/// From where the text stands now, again and again.
Step Marquee(Text& text, float width, float speed = 60);

}  // namespace vorlix
