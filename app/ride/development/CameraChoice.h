// The scene "Cameras": a group on the road, watched by the camera that one picks.
#pragma once
#include "app/avatar/stages/SR_Camera.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class CameraSet;
class UI_Follow;

/// On the scene's page. A button below its title is called like each camera.
class CameraChoice : public Component {
 public:
  Ref<CameraSet> Eyes;
  Ref<UI_Follow> m_label;          // goes beside the one whom they watch
  Ref<Object> m_mouse, m_fingers;  // buttons for the cameras that these move

  void Choose(const std::string& name);
  /// Another one of the group; one presses him.
  void Follow(Object* rider);
  void FollowNumber(int rider);  // from 1 on
  const std::string& GetChosen() const { return m_chosen; }
  /// Whether the one that's chosen sees somebody of the group.
  bool SeesGroup() const;
  void SetHour(float hour);

  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<CameraChoice>& type);

 private:
  Step Gather();
  Child<Text> m_name{this, "Name"};
  std::string m_chosen;
  Ref<Object> m_rider;
};

/// Buttons that try out a camera which roams, and a word about what it does.
class DemoScene : public Component {
 public:
  float showTime = 3;  // seconds

  /// Whether it always looks down at the same angle. Only then that can be chosen.
  void SwitchFixed();
  void GoAnywhere();
  void SetXRotation(float angle);
  void Focus();
  /// Remembers where it is and goes to the front of the group, and back.
  void GoAhead();
  void GoBack();
  void GoAside();

  void OnEnabled() override;
  void OnFrame() override;
  static void Describe(Description<DemoScene>& type);

 protected:
  virtual void OnChosen(bool /*isSomething*/) {}
  RoamingCamera* FindCamera() const;
  std::string m_focusBegins = "StartFocus:", m_focusEnds = "EndForcus:";

 private:
  void Tell(const std::string& what, const Object* object = nullptr);
  void GoTo(Vec3 place, const Object& rider);

  Child<Text> ShowText{this, "ShowText"};
  Child<> btn45{this, "btn45"}, btn90{this, "btn90"};
  Ref<RoamingCamera> m_listened;
  float timer = 0;
  Vec3 originPos{0}, originRotate{0};
};

/// The same for the camera that fingers move.
class DemoMobile : public DemoScene {
 public:
  DemoMobile() { m_focusBegins = "Start Focus Target:", m_focusEnds = "Focus End:"; }
  void Up() { SetZoomDirection(1); }
  void Down() { SetZoomDirection(-1); }
  void Reset() { SetZoomDirection(0); }
  static void Describe(Description<DemoMobile>& type);

 protected:
  void OnChosen(bool isSomething) override { focusButton->SetInteractable(isSomething); }

 private:
  void SetZoomDirection(int direction);
  Child<Button> focusButton{this, "focusButton"};
};

}  // namespace vorlix
