// Scenes for those who build the app: vorlix --scene development/Models
#pragma once
#include <string>
#include <vector>

#include "engine/scene/Object.h"

namespace vorlix {

/// While it's there, the pages of other scenes are out of the way.
class PagesAside : public Component {
 public:
  void OnCreated() override;
  void OnDestroyed() override;
  static void Describe(Description<PagesAside>&) {}

 private:
  std::vector<Ref<Object>> m_hidden;
};

/// A template in content/templates/development: a page, or a tree with a camera and pages of its own.
class DevelopmentScene : public Component {
 public:
  /// Raises std::runtime_error when there's none of that name.
  static void Open(const std::string& name);
  static void Close();
  /// The one that the command line has asked for; false when it hasn't, or when there's none of that name.
  static bool OpenWanted();
  static void Describe(Description<DevelopmentScene>& type);
};

}  // namespace vorlix
