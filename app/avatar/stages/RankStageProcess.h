// Somebody of a ranking as a picture of a page: they stand on a podium that carries their place. Dragging turns them.
#pragma once
#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "sport/service/Appearance.h"

namespace vorlix {

/// A round stand with a ring of light. Its top is at the parent's place, with a soft shadow of that many metres across
/// and ahead.
Object& MakePodium(Object& parent, float radius, Vec2 shadow, Colour body = {0.14f, 0.185f, 0.25f, 1},
                   Colour ring = {0.12f, 0.83f, 0.9f, 1});

class RankStageProcess : public Component {
 public:
  static constexpr int LAYER = 18;

  /// The first three have a golden podium. Place 0 is none.
  void SetPlayerStage(int index, int rank);
  void SetAvatar(int race, int gender, int morph, const MemberAppearance& wear, int index, int rank);
  void SetRunnerAvatar(int race, int gender, int morph, const MemberAppearance& wear, int index, int rank);
  void Close();
  void OnLateFrame() override { _RenderTexture.Refresh(); }
  void OnDestroyed() override { Close(); }
  static void Describe(Description<RankStageProcess>& type);

 private:
  void Show();

  Ref<Object> PlayerStage, m_place;  // where they stand
  PreviewPicture _RenderTexture;
};

}  // namespace vorlix
