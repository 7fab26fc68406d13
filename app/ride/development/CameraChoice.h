// The scene "Cameras": a group on the road, watched by the camera that one picks.
#pragma once
#include "app/avatar/stages/SR_Camera.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// On the scene's page. Each object in `Eyes` is a camera; a button below the page's title is called like it.
class CameraChoice : public Component {
 public:
  Ref<Object> Eyes;

  void Choose(const std::string& name);
  /// Another one of the group; one presses him.
  void Follow(Object* rider);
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

  void Fix(bool isFixed);
  void GoAnywhere();
  void SetXRotation(float angle);
  void Focus();
  /// Remembers where it is and goes to the front of the group, and back.
  void GoAhead();
  void GoBack();

  void OnEnabled() override;
  void OnFrame() override;
  static void Describe(Description<DemoScene>& type);

 private:
  void Tell(const std::string& what, const Object* object = nullptr);
  RoamingCamera* FindCamera() const;

  Child<Text> ShowText{this, "ShowText"};
  Ref<RoamingCamera> m_listened;
  float timer = 0;
  Vec3 originPos{0}, originRotate{0};
};

}  // namespace vorlix
