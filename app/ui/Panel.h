// A page, or a part of one, that opens and closes as a whole. Its class says `type.Base<Panel>()`.
#pragma once
#include "engine/scene/Component.h"

namespace vorlix {

class Panel : public Component {
 public:
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }
  static void Describe(Description<Panel>& type) { type.Offers<&Panel::Open, &Panel::Close>(); }
};

}  // namespace vorlix
