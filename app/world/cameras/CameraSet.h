// The cameras that one can look through when a scene or a ride is tried out.
#pragma once
#include "engine/scene/Object.h"

namespace vorlix {

/// Each child of its object is a camera, by its name. One of them is on, or none: then the scene's own is.
class CameraSet : public Component {
 public:
  /// False when there's none of that name; "" turns all off.
  bool Show(const std::string& name, Object& rider);
  /// The next one, and behind the last one the scene's own.
  void ShowNext(Object& rider);
  const std::string& GetShown() const { return m_shown; }
  static void Describe(Description<CameraSet>& type) { type.Offers<&CameraSet::GetShown>(); }

 private:
  std::string m_shown;
};

}  // namespace vorlix
