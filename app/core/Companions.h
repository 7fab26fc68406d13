// Small helpers of the central object: permissions, the light of avatars, and the page that shows a running update.
#pragma once
#include <functional>
#include <string>

#include "engine/ui/Graphics.h"

namespace vorlix {

struct PermissionGate {
  int ApiLevel = 0;
  std::function<bool(std::string_view permission)> IsGranted = [](auto) { return true; };
  std::function<void(std::string_view permission)> Request = [](auto) {};
};

/// Asks for what a phone's rider has to allow, again and again until it's granted. A computer grants everything.
class MobilePermission : public Component {
 public:
  static inline PermissionGate System;

  bool startPermission = true;
  int AndroidAPINnm = 0;
  void OnStarted() override;
  static void Describe(Description<MobilePermission>& type);

 private:
  Step AskUntilGranted();
  bool Ask(std::string_view permission, std::string_view note = "");
};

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

/// Where the progress of an update is shown.
struct HotFix {
  Ref<Object> HotFixPage;
  Ref<Rectangle> Progress;
  Ref<Text> Description, Size;
  static void Describe(vorlix::Description<HotFix>& type);
};

class VorlixUIManager : public Component {
 public:
  HotFix m_hotFix;
  Event<> OnSceneLoading;  // starts the animation and closes what's in its way

  void StartHotFix();
  void SetHotFixInfo(const std::string& description, float progress, const std::string& current,
                     const std::string& total, const std::string& unit);
  void EndHotFix();
  void StartSceneLoading(const std::string& /*page*/) { OnSceneLoading.Raise(); }
  static void Describe(Description<VorlixUIManager>& type);
};

}  // namespace vorlix
