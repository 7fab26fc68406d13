// Who sees what: which thing a ray meets, and whether anybody looks at a place.
#pragma once
#include <optional>

#include "engine/stage/Camera.h"

namespace vorlix::Sight {

struct Hit {
  Object* Thing = nullptr;
  Vec3 Place{0}, Normal{0};
  float Distance = 0;
};
/// The nearest thing that's shown on one of these layers (a bit for each), triangle by triangle. One looks through what
/// is transparent. Places are as they're drawn. Made for clicks and for looking round once, not for every frame.
std::optional<Hit> Meet(Vec3 from, Vec3 way, uint32_t layers = ~0u, float farthest = 1e5f);
/// What's below a point of a camera's picture: x and y from 0 at the lower left to 1 at the upper right corner.
std::optional<Hit> MeetAt(const Camera& camera, Vec2 view, uint32_t layers = ~0u);

/// The box around an object's place and all that's shown at or below it.
std::pair<Vec3, Vec3> BoundsOf(const Object& object);

/// Whether a camera sees any of a ball. That may be asked for hundreds of things a frame.
bool IsSeenBy(const Camera& camera, Vec3 centre, float radius);
/// Whether any camera does that is on and sees that layer.
bool IsSeen(Vec3 centre, float radius, int layer = 0);

}  // namespace vorlix::Sight
