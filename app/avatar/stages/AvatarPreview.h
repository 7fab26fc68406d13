#pragma once
#include "app/avatar/DressBikeRider.h"
#include "sport/service/Appearance.h"

namespace vorlix {

/// On the stage of an account page: makes riders and takes pictures of them, from head to knee.
class AvatarPreview : public Component {
 public:
  /// Without a screen there are no pictures.
  static void Show(Object& stage, int race, int gender, int morph, const MemberAppearance& wear,
                   Action<TexturePtr> onPicture);
  static void Describe(Description<AvatarPreview>& type);

 private:
  TexturePtr TakePicture();
  Ref<DressBikeRider> m_rider;
};

}  // namespace vorlix
