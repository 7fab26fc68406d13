#pragma once
#include "engine/reflect/Description.h"
#include "engine/render/Texture.h"

namespace vorlix {

class Object;
struct MemberAppearance;

/// Riders as the account pages show them.
struct AvatarPreview {
  /// On a page's stage, instead of whoever stood there. All that a stage shows wear the same.
  static void Show(Object& stage, int race, int gender, int morph, const MemberAppearance& wear);
  /// From head to knee, 5 to 6; none without a screen.
  static TexturePtr TakePicture(Object& stage);
  static void Describe(Description<AvatarPreview>& type);
};

}  // namespace vorlix
