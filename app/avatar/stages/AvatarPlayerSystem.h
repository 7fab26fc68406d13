// Pictures of people on pages: a dressed figure far away from everything else, and a camera of its own.
#pragma once
#include "app/avatar/DressBikeRider.h"
#include "engine/stage/Camera.h"
#include "engine/ui/Events.h"

namespace vorlix {

struct MemberAppearance;

/// How the figure stands and is lit.
enum class AvatarPlayerType { Stand, Bike, Priofile_Bike, Login, Lobby, Avatar, RouteRanking, Mileage };

/// What a camera sees, as a texture that is drawn anew only when something there has changed.
class PreviewPicture {
 public:
  void Aim(Camera& camera, int width, int height, int samples);
  /// Null without a camera or a screen.
  TexturePtr Get();
  void Refresh();
  void Release() { m_target.reset(), m_shown = 0; }

 private:
  uint64_t GetLook() const;
  Ref<Camera> m_camera;
  int m_width = 0, m_height = 0, m_samples = 0;
  std::unique_ptr<RenderTarget> m_target;
  uint64_t m_shown = 0;
};

/// Somebody's head and shoulders.
class UI_AvatarHeadPlayer : public Component {
 public:
  static constexpr int LAYER = 13;
  Ref<Camera> HeadCamera;
  Ref<DressBikeRider> m_Role;
  bool UsedAmbient = false;
  static inline Ref<Object> m_singleLight;  // all heads share one

  void Init(bool usedAmbient);
  void SetCharacter(int race, int gender, int morph, AvatarPlayerType type, const MemberAppearance& wear);
  static void SetLight(const std::string& name);
  TexturePtr HeadTexture();
  void DeletePlayer();
  void Clear() { m_picture.Release(); }
  static void Describe(Description<UI_AvatarHeadPlayer>& type);

 private:
  PreviewPicture m_picture;
};

/// All of somebody, usually on the bicycle.
class UI_AvatarPlayer : public Component {
 public:
  static constexpr int LAYER = 16;
  Ref<Camera> AvatarCamera;
  Ref<Object> spotLight;
  Ref<DressBikeRider> m_Role;

  void Init();
  void SetCharacter(int race, int gender, int morph, AvatarPlayerType type, const MemberAppearance& wear);
  TexturePtr AvatarTexture();
  void DeletePlayer();
  void Clear() { m_picture.Release(); }
  void OnLateFrame() override { m_picture.Refresh(); }
  static void Describe(Description<UI_AvatarPlayer>& type);

 private:
  PreviewPicture m_picture;
};

class AvatarPlayerSystem {
 public:
  std::vector<Ref<UI_AvatarHeadPlayer>> HeadPlayerList;  // since the last `Init`
  Ref<UI_AvatarPlayer> m_UI_AvatarPlayer;
  /// Pages that let somebody turn the figure hear which one it is.
  Event<AvatarPlayerType, Object*> ModelMade;

  static AvatarPlayerSystem& Instance();
  /// Every page begins with it: whoever was shown before goes.
  void Init();
  UI_AvatarHeadPlayer* GetAvatarHeadPlayer(int id, int race, int gender, int morph, const MemberAppearance& wear,
                                           AvatarPlayerType type, bool usedAmbient);
  /// For lists of people: the figure goes once its picture is taken.
  TexturePtr GetHeadPicture(int id, int race, int gender, int morph, const MemberAppearance& wear,
                            AvatarPlayerType type, bool usedAmbient);
  UI_AvatarPlayer* GetAvatarPlayer(int id, int race, int gender, int morph, const MemberAppearance& wear,
                                   AvatarPlayerType type);
};

/// On a picture: dragging over it turns the figure.
class UIScroll_AvatarTurn : public Component, public DragHandler {
 public:
  bool IsDragging = false, IsStatic = false;
  float Sensitivity = 1.5f;  // degrees a unit of the page
  Ref<Object> Avatar;

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent&) override { IsDragging = false; }
  static void Describe(Description<UIScroll_AvatarTurn>& type);

 private:
  Vec2 previousPosition{0}, beginPosition{0};
  int m_pointer = 0;
  double recordTime = 0;
};

}  // namespace vorlix
