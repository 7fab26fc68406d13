#pragma once
#include <string>

#include "app/ui/UITweens.h"
#include "engine/scene/Child.h"

namespace vorlix {

/// Where the progress of an update is shown.
struct HotFix {
  Ref<Object> HotFixPage;
  Ref<Rectangle> Progress;
  Ref<Text> Description, Size;
  static void Describe(vorlix::Description<HotFix>& type);
};

/// Shows how far a running update is, and that a scene is being loaded.
class VorlixUIManager : public Component {
 public:
  HotFix m_hotFix;
  void OnCreated() override;  // takes the template's page

  void StartHotFix();
  void SetHotFixInfo(const std::string& description, float progress, const std::string& current,
                     const std::string& total, const std::string& unit);
  void EndHotFix();
  /// The page that covers the change comes out of the dark, and nothing stands before it.
  void StartSceneLoading(const std::string& page);
  static void Describe(Description<VorlixUIManager>& type);

 private:
  Child<UICanvasCycleTween> VorlixAni{this, "LoadSceneOn"};
};

}  // namespace vorlix
