#pragma once
#include <string>

#include "engine/scene/Object.h"

namespace vorlix {

/// The one light that avatars stand in on pages: "light_lobby", "light_rider", "light_style", "light_login".
class VorlixUILightSystem : public Referable {
 public:
  void CreateSingleLight(const std::string& name);
  void DeleteSingleLight();
  void SetSingleLightPosition(float x, float y, float z);
  static void Describe(Description<VorlixUILightSystem>& type);

 private:
  Ref<Object> m_singleLight;
};

}  // namespace vorlix
