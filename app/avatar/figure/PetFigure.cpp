#include "app/avatar/figure/PetFigure.h"

#include "engine/ui/Signature.h"

namespace vorlix {

void PetFigure::OnCreated() {
  DressedFigure::OnCreated();
  auto* animator = Get<Animator>();
  if (!animator) return;
  for (auto* state : {"Default", "Rider"}) animator->AddState(state);
  animator->Play("Default");
}

void PetFigure::GoAlong(float speed) {
  constexpr float Usual = 7;
  auto* animator = Get<Animator>();
  const bool runs = speed > 0.3f;
  animator->CrossFade(runs ? "Rider" : "Default");
  animator->SetSpeed(runs ? std::clamp(speed / Usual, 0.5f, 1.5f) : 1);
}

void PetFigure::Sign(Fingerprint& look) const {
  DressedFigure::Sign(look);
  if (const auto* animator = Get<Animator>()) look.Add(animator->GetStateTime());
}

Pose PetFigure::MakePose(const FigureRig& rig) const {
  using enum HumanBone;
  constexpr float Turn = 360;
  const auto* animator = Get<Animator>();
  const float time = animator ? animator->GetStateTime() : 0;
  const bool runs = animator && animator->GetState() == "Rider";
  const auto wave = [&](float aSecond, float ahead = 0) {
    return std::sin(glm::radians(Turn * (time * aSecond + ahead)));
  };
  const auto turned = [](Vec3 axis, float degrees) { return glm::mat3_cast(AngleAxis(degrees, axis)); };

  constexpr float Leaps = 2.6f;  // a second
  const Vec3 middle = rig.joints[+Hips];
  const Motion body = runs ? Motion::About(middle, middle + Up * (0.03f + 0.03f * wave(Leaps)),
                                           turned({1, 0, 0}, 7 * wave(Leaps, 0.25f)))
                           : Motion();
  Pose pose;
  pose.fill(body);
  const auto bend = [&](HumanBone bone, const glm::mat3& turn) {
    pose[+bone] = Motion::About(rig.joints[+bone], body * rig.joints[+bone], body.turn * turn);
  };
  bend(Spine, turned(Up, (runs ? 12 : 28) * wave(runs ? Leaps : 2.2f)));
  bend(Head, runs ? turned({1, 0, 0}, -6 * wave(Leaps, 0.25f))
                  : turned(Up, 16 * wave(0.17f)) * turned({0, 0, 1}, 7 * wave(0.11f, 0.3f)));
  if (!runs) return pose;
  // Front legs together, hind legs half a leap later, and one of each a little ahead.
  for (auto [leg, ahead] :
       {std::pair(LeftUpperArm, 0.f), {RightUpperArm, 0.08f}, {LeftUpperLeg, 0.5f}, {RightUpperLeg, 0.58f}})
    bend(leg, turned({1, 0, 0}, 38 * wave(Leaps, ahead)));
  return pose;
}

static const Registered<PetFigure> registered;

}  // namespace vorlix
