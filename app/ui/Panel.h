// A page, or a part of one, that opens and closes as a whole. Its class says `type.Base<Panel>()`.
#pragma once
#include "engine/scene/Component.h"

namespace vorlix {

class Panel : public Component {
 public:
  /// Its parts are found when it's made; most have no more to begin with.
  void Init() {}
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }
  static void Describe(Description<Panel>& type) { type.Offers<&Panel::Init, &Panel::Open, &Panel::Close>(); }
};

}  // namespace vorlix
