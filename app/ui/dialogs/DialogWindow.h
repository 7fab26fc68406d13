// What dialogs share: a window that grows into place while it fades in.
#pragma once
#include "engine/base/values/Curve.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// Fades its own object and scales the window in it.
class DialogWindow : public Component {
 public:
  Step RunShowOpen();
  static void Describe(Description<DialogWindow>& type);

 protected:
  virtual Object& GetWindow() const = 0;
  virtual void OnOpening() {}  // before each step of the animation

  static constexpr float c_show_time = 0.17f;

 private:
  Curve m_aniScale, m_aniAlpha;  // over 0 to 1
};

/// With the font size that the template gave it, times the language's text scale. A text that still doesn't fit its box
/// gets smaller.
void SetScaled(Text& text, std::string value, float size, float scale);

}  // namespace vorlix
