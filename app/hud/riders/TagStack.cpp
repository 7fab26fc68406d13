#include "app/hud/riders/TagStack.h"

#include <algorithm>

#include "engine/stage/Camera.h"

namespace vorlix {
namespace {

constexpr Vec2 HalfTag{0.47f, 0.125f};  // metres; those of riders a metre apart fit beside each other

/// A tag as it's seen from a metre away.
struct SeenTag {
  RideUI_PlayerInfo* tag;
  float away, rank;  // metres from the eye; the lowest rank chooses its place first
  Vec2 middle, half;

  bool Covers(const SeenTag& other) const {
    const Vec2 apart = glm::abs(middle - other.middle), room = half + other.half;
    return apart.x < room.x && apart.y < room.y;
  }
};

}  // namespace

void StackTags(RideUI_PlayerInfo* own, const std::vector<RideUI_PlayerInfo*>& others) {
  constexpr float Faint = 0.1f, Nearest = 1;  // opacity; metres
  constexpr float Stays = 0.5f;               // metres: two riders side by side don't change places all the time
  auto* camera = Camera::GetMain();
  if (!camera) return;
  const Mat4 toEye = glm::inverse(camera->GetObject().GetWorld());
  std::vector<SeenTag> seen;
  auto look = [&](RideUI_PlayerInfo* tag) {
    const Vec3 at(toEye * Vec4(tag->GetObject().GetWorldPosition() - Up * tag->GetLift(), 1));
    if (!tag->IsActiveInHierarchy() || tag->GetAlpha() < Faint || at.z < Nearest) return tag->SetLift(0);
    const float rank = tag == own ? 0 : at.z + (tag->GetLift() > 0 ? Stays : 0);
    seen.push_back({tag, at.z, rank, Vec2(at) / at.z, HalfTag / at.z});
  };
  if (own) look(own);
  for (auto* tag : others) look(tag);
  std::ranges::sort(seen, {}, &SeenTag::rank);

  for (auto one = seen.begin(); one != seen.end(); ++one) {
    const float beginning = one->middle.y;
    auto below = [&] { return std::find_if(seen.begin(), one, [&](auto& other) { return one->Covers(other); }); };
    for (auto other = below(); other != one; other = below())
      one->middle.y = other->middle.y + (one->half.y + other->half.y) * 1.01f;
    one->tag->SetLift((one->middle.y - beginning) * one->away);
  }
}

}  // namespace vorlix
