#include "sport/roads/RotatePos.h"

#include "engine/base/Log.h"

namespace vorlix {

DVec3 M_RotatePos::PosRotate(DVec3 position, float angle) {
  float azimuth = Get2DAngle({position.x, 0, position.z}, {0, 0, 1});
  if (position.x < 0) azimuth = 360 - azimuth;
  return PosRotateModel(position, CheckAngle(azimuth + angle));
}

DVec3 M_RotatePos::PosRotateModel(DVec3 position, float azimuth) {
  double radians = glm::radians(double(azimuth)), distance = std::hypot(position.x, position.z);
  return {std::sin(radians) * distance, position.y, std::cos(radians) * distance};
}

float M_RotatePos::Get2DAngle(DVec3 a, DVec3 b) {
  double lengths = glm::length(a) * glm::length(b);
  return lengths < 1e-15 ? 0 : float(glm::degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0, 1.0))));
}

std::vector<ErRoadPoint>& C_RotateDUZ::RotateDUZ(std::vector<ErRoadPoint>& data, float angle) {
  Log::Info("13,RotateDUZ");
  for (auto& point : data)
    for (auto* position : {&point.Center, &point.Right, &point.Left})
      *position = M_RotatePos::PosRotate(*position, angle);
  return data;
}

}  // namespace vorlix
