// The keys 1 to 9 choose how the camera behind a rider looks at him.
#pragma once
#include <set>

#include "app/world/cameras/BikeSmoothFollow.h"
#include "engine/platform/Window.h"

namespace vorlix {

class CameraKeys : public Referable {
 public:
  void Begin();
  /// For the keys that were pressed since the last time.
  void Apply(BikeSmoothFollow* camera);

 private:
  void OnKey(const InputEvent& key);
  std::set<int> m_digits;
};

}  // namespace vorlix
