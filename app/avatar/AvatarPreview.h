#pragma once
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "sport/service/Members.h"

namespace vorlix {

/// On the stage of an account page: makes riders and takes pictures of them, from head to knee.
class AvatarPreview : public Component {
 public:
  /// The picture comes when the rider is ready; a newer wish replaces one that still waits. All wear the same. Without
  /// a screen there are no pictures.
  static void Show(Object& stage, int race, int gender, int morph, const MemberAppearance& wear,
                   Action<TexturePtr> onPicture);
  static void Describe(Description<AvatarPreview>& type);

 private:
  Step Prepare(int race, int gender, int morph, MemberAppearance wear, Action<TexturePtr> onPicture);
  TexturePtr TakePicture();
  Step m_preparing;
};

}  // namespace vorlix
