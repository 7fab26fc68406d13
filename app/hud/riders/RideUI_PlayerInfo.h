// The tag over a rider's head, in the world: who it is, how hard he rides, and whether somebody shelters him.
#pragma once
#include "app/hud/riders/RideIcons.h"
#include "app/ui/SceneHelpers.h"
#include "app/ui/UITweens.h"
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

class RideUI_PlayerInfo : public Component {
 public:
  using String = const std::string&;
  /// What the rider is doing, as far as the tag follows the head.
  enum class AniState { None_, OnBike, OffBike, ClimbDance, Dance, Ride, Other };

  /// The tag is a child of the rider's model. A gender of 1 is male.
  void Init(PlayerInfoType type, Object& model, int gender);
  void SetName(String value) { text_Name->SetText(value); }
  void SetWKG(String value) { text_WKG->SetText(value); }
  void SetUnit(String value) { text_Unit->SetText(value); }
  /// The ring of effort, 0 to 1: at 1 it's one and a half times what the rider holds for an hour.
  void SetWKGRatio(float ratio);
  void AddFlag(const Sprite& sprite);
  void RemoveFlag();
  void SetWind(bool isActive, String value);
  void SetAlpha(float alpha) { canvasGroup->SetAlpha(std::clamp(alpha, 0.f, 1.f)); }
  float GetAlpha() const { return canvasGroup->GetAlpha(); }
  // In a race the ring holds the rank and the team's colour, otherwise the kind of ride.
  void SetType(const Sprite& sprite);
  void ShowRunner() { m_icons->ShowRunners(); }
  void SetType(ControllerType type) { SetType(m_icons->Of(type)); }
  void SetRank(String value);
  void SetTeam(Colour colour);
  void RemoveTeam();
  void IsShowOrNot(bool isShown);
  /// Metres over the head.
  void SetHeight(float metres) { m_height = metres; }
  /// Metres to the right of the head.
  void SetAside(float metres) { m_aside = metres; }
  /// Turns to the camera and follows the head. For each frame in which the rider moves.
  void UpdateTransform();
  /// Leaves room for a tag below, in metres. It rises and sinks softly.
  void SetLift(float metres) { m_wantedLift = metres; }
  float GetLift() const { return m_lift; }
  static void Describe(Description<RideUI_PlayerInfo>& type);

 private:
  void UpdateForward(float part);
  void SuitDistance(float metres);
  AniState GetAniState() const;
  Vec3 GetCurrentTargetPos() const;
  void TryUpdatePosition();
  Step Transition();
  void ShiftForFlag(float by);
  void Place(Vec3 place);
  Material& Look() { return image->GetOwnMaterial(); }

  Child<Image> image{this, "Image"};
  Child<CanvasGroup> canvasGroup{this, ""};
  Child<UICanvasFadeTween> m_fade{this, ""};
  Child<Rectangle> textGroup{this, "TextGroup"};
  Child<Text> text_Name{this, "TextGroup/text_Name"}, text_WKG{this, "TextGroup/text_WKG_Value"};
  Child<Text> text_Unit{this, "TextGroup/text_WKG_Unit"}, text_Wind{this, "TextGroup/text_Wind_Value"};
  Child<> text_DATA_HEAD_WIND{this, "TextGroup/DATA_HEAD_WIND"};
  Child<> text_Wind_Percentage{this, "TextGroup/text_Wind_Percentage"};
  Child<Text> text_Rank{this, "text_Rank_Value"};
  Child<RideIcons> m_icons{this, "Icons"};
  Child<BoneTransformBinder> m_bones{this, ""};  // knows what the tag hangs over

  static constexpr float flagOffset_x = 86;
  static constexpr float Nearest = 3.2f;           // metres to the camera, at which it has its full size
  bool m_isCompetition = false, m_hasFlag = true;  // the template has room for a flag
  Vec3 m_place{0};                                 // over the head, without its lift
  float m_height = 0.5f, m_aside = 0, m_lift = 0, m_wantedLift = 0;
  Ref<Object> m_model, m_head;
  Ref<Animator> m_animator;
  std::string m_gender;
  AniState m_animationState_prev = AniState::None_;
  Step m_moving;
};

}  // namespace vorlix
