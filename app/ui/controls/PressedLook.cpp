// On a row without a back of its own: while it's pressed its back shows and what stands on it is black.
#include "engine/ui/Events.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

class PressedLook : public Component, public PressHandler {
 public:
  void OnPointerDown(PointerEvent&) override {
    auto* back = Get<Image>();
    m_colours.clear();
    for (auto* graphic : GetObject().GetAllBelow<Graphic>()) {
      if (dynamic_cast<RawImage*>(graphic)) continue;  // faces stay
      const Colour colour = graphic->GetColour();
      m_colours.emplace_back(*graphic, colour);
      graphic->SetColour(graphic == back ? Colour{colour.r, colour.g, colour.b, 1} : Colour{0, 0, 0, colour.a});
    }
  }
  void OnPointerUp(PointerEvent&) override { Restore(); }
  void OnDisabled() override { Restore(); }
  static void Describe(Description<PressedLook>& type) { type.Needs<Image>(); }

 private:
  void Restore() {
    for (auto& [graphic, colour] : m_colours)
      if (graphic) graphic->SetColour(colour);
    m_colours.clear();
  }
  std::vector<std::pair<Ref<Graphic>, Colour>> m_colours;
};
static const Registered<PressedLook> registered;

}  // namespace vorlix
