#pragma once
#include <string>

#include "engine/ui/Graphics.h"

namespace vorlix {

/// Where the progress of an update is shown.
struct HotFix {
  Ref<Object> HotFixPage;
  Ref<Rectangle> Progress;
  Ref<Text> Description, Size;
  static void Describe(vorlix::Description<HotFix>& type);
};

/// Shows how far a running update is, and tells when a scene is being loaded.
class VorlixUIManager : public Component {
 public:
  HotFix m_hotFix;
  void OnCreated() override;  // takes the template's page
  Event<> OnSceneLoading;     // starts the animation and closes what's in its way

  void StartHotFix();
  void SetHotFixInfo(const std::string& description, float progress, const std::string& current,
                     const std::string& total, const std::string& unit);
  void EndHotFix();
  void StartSceneLoading(const std::string& /*page*/) { OnSceneLoading.Raise(); }
  static void Describe(Description<VorlixUIManager>& type);
};

}  // namespace vorlix
