#pragma once
#include <functional>
#include <string_view>

#include "engine/scene/Component.h"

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

}  // namespace vorlix
