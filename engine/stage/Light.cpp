#include "engine/stage/Light.h"

namespace vorlix {

static std::vector<Light*> shown;

Light::Light() { Above = Below = Colour{0, 0, 0, 1}; }
const std::vector<Light*>& Light::GetShown() { return shown; }
void Light::OnEnabled() { shown.push_back(this); }
void Light::OnDisabled() { std::erase(shown, this); }

PointLight Light::GetLamp() const {
  constexpr float Far = 1e5f;
  const Vec3 place = GetObject().GetShownPosition(), way = Normalized(GetObject().GetShownRotation() * Direction);
  if (Range <= 0) return {.Position = place - way * Far, .Tint = Tint, .Intensity = Intensity, .Range = Far * 1000};
  return {.Position = place,
          .Tint = Tint,
          .Intensity = Intensity,
          .Range = Range,
          .Direction = Angle > 0 ? way : Vec3(0),
          .Angle = Angle};
}

Daylight& TheDay() {
  static Daylight day;
  return day;
}

Daylight LightFor(const Camera3D& camera) {
  const bool isStage = camera.Background.has_value();  // its air is clear
  Daylight light = isStage ? Daylight() : TheDay();
  bool hasSun = !isStage;
  for (auto* one : shown) {
    if (!(one->Layers & camera.Layers)) continue;
    if (one->Range > 0 || (hasSun && isStage)) {
      light.Lights.push_back(one->GetLamp());
    } else if (!hasSun) {
      const auto times = [&](Colour c) {
        return Colour{c.r * one->Intensity, c.g * one->Intensity, c.b * one->Intensity, 1};
      };
      light.SunDirection = one->GetObject().GetShownRotation() * one->Direction;
      light.Sun = times(one->Tint), light.SkyLight = times(one->Above), light.GroundLight = times(one->Below);
      hasSun = true;
    }
  }
  return light;
}

void Light::Describe(Description<Light>& type) {
  type.Field("colour", &Light::Tint)
      .Field("intensity", &Light::Intensity)
      .Field("range", &Light::Range)
      .Field("angle", &Light::Angle)
      .Field("direction", &Light::Direction)
      .Field("above", &Light::Above)
      .Field("below", &Light::Below);
}
static const Registered<Light> registered;

}  // namespace vorlix
