// Over a ride for developers: which route it is, a button that holds the rider where there's something
// to look at, and one for other cameras than the keys 1 to 9 have.
#pragma once
#include "app/hud/RideOSDBase.h"
#include "app/world/cameras/CameraSet.h"
#include "engine/platform/Window.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class RideHolder : public RideOSDBase {
 public:
  void Init() override;
  static void Describe(Description<RideHolder>&) {}

 private:
  void Switch();
  void ShowNextCamera();
  void SwitchGraphics();
  void OnKey(const InputEvent& key);
  bool m_isHeld = false;
  Child<Text> m_title{this, "Title"}, m_caption{this, "Hold/Text"}, m_cameraName{this, "Camera/Text"};
  Child<Button> m_hold{this, "Hold"}, m_camera{this, "Camera"}, m_graphics{this, "Graphics"};
  Ref<Object> m_panel;  // switches parts of the picture
  Ref<CameraSet> m_eyes;
};

}  // namespace vorlix
