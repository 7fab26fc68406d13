// Asks an address and shows the answer: how pages of journeys try out the network.
#pragma once
#include "engine/base/Step.h"
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Its child "Text" is hidden until the answer is there.
class ShownAnswer : public Component {
 public:
  /// An address, or a path of the service.
  Step Ask(std::string address);
  void OnCreated() override { m_text->SetActive(false); }
  static void Describe(Description<ShownAnswer>& type);

 private:
  Child<Text> m_text{this, "Text"};
};

}  // namespace vorlix
