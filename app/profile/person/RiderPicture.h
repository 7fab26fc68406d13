// Somebody as a picture of a page. Dragging over it turns them.
#pragma once
#include "engine/reflect/Description.h"
#include "engine/scene/Object.h"

namespace vorlix {

struct MemberAppearance;

class RiderPicture : public Component {
 public:
  void Show(int memberId, int race, int gender, int morph, const MemberAppearance& wear);
  void OnDisabled() override;
  static void Describe(Description<RiderPicture>& type);
};

}  // namespace vorlix
