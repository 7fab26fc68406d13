// What the pages of a member and of a friend have alike: the rider stands beside the figures, and dragging turns them.
#pragma once
#include "app/ui/Panel.h"
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

struct MemberAppearance;

class RiderPage : public Panel {
 public:
  void SetPlayerImage(TexturePtr picture);
  /// Whom the picture shows.
  void SetAvatarObject(Object& avatar);
  void OnDisabled() override;
  static void Describe(Description<RiderPage>& type);

 protected:
  explicit RiderPage(std::string_view picture) : img_Player(this, picture) {}

 private:
  Child<RawImage> img_Player;
};

/// Puts somebody onto a podium and films them for the page.
void ShowRider(RiderPage& page, int memberId, int race, int gender, int morph, const MemberAppearance& wear);

}  // namespace vorlix
