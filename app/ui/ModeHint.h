#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// The kinds of rides that a route is made for, as rows of tags on its card.
class ModeHint : public Component {
 public:
  void EnableFreerideTag() { EnableTag("FREERIDE"); }
  void EnableERGTag() { EnableTag("ERG"); }
  void EnableEventTag() { EnableTag("EVENT"); }
  /// Places the tags once this frame is over; until then nothing shows.
  Step Draw();
  static void Describe(Description<ModeHint>& type);

 private:
  void EnableTag(std::string_view name);
  void Arrange();
  std::vector<Ref<Rectangle>> modes;
};

}  // namespace vorlix
