// The lobby's stage: the rider beside their bike, seen by a camera of its own.
#pragma once
#include "engine/scene/Child.h"
#include "engine/stage/Stage.h"

namespace vorlix {

struct MemberAppearance;

class UI_NewLobby : public Component {
 public:
  Event<> OnEnterLobby, OnLeaveLobby;

  void Init();
  /// A moving background, where the graphics level allows it.
  void VideoOpen(bool isOpen);

  void Enter();
  void Exit();

  /// Instead of the one who stood there.
  void CreateLobbyPlayer(int race, int gender, int morph, const MemberAppearance& wear, const std::string& name,
                         bool isHigh);

  void OnFrame() override;
  void OnDestroyed() override { DeleLobbyPlayerAndBike(); }
  static void Describe(Description<UI_NewLobby>& type);

 private:
  void CreateLobbyCamera();
  void CreateVideo();
  void DeleteVideo();
  void CreateLight();
  void DeleLobbyPlayerAndBike();

  Child<Image> m_bg{this, "BG"};
  Child<StageView> m_view{this, "Stage"};
  Ref<Camera> camera_Lobby;
  Ref<Object> m_video, avatar, bike;
};

}  // namespace vorlix
