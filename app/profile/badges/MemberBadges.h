// Fills the pages of badges with what the member has earned.
#pragma once
#include "app/profile/badges/BadgeWall.h"

namespace vorlix::MemberBadges {

/// What it's called and asks for, in the rider's language.
BadgeLang TextsOf(const std::string& badge);
std::vector<BadgeLevelData> LevelsOf(const std::string& badge);

/// All of them. A press on one opens the dialog.
void ShowAll(UI_Achievement& page, UI_BadgeDetail& detail);
/// On the level that's being worked on; one that was reached exactly is still looked at.
void ShowOne(UI_BadgeDetail& detail, const std::string& badge);

}  // namespace vorlix::MemberBadges
