// What a rider has chosen in the settings, for those who act on it later.
#pragma once
#include "engine/net/Settings.h"

namespace vorlix::Options {

constexpr std::string_view Light = "SettingLightValue", Avatar = "SettingAvatarVisibleValue",
                           Window = "SettingDisPlayValue";

/// 0 as the clock says, 1 day, 2 night.
inline int GetLightValue() { return Settings::GetInt(Light); }
/// 0 shown, 1 hidden.
inline int GetAvatarVisibleValue() { return Settings::GetInt(Avatar); }
inline bool IsAvatarVisible() { return GetAvatarVisibleValue() == 0; }
/// 0 a window, 1 the whole screen, 2 a window as large as that.
inline int GetDisPlayValue() { return Settings::GetInt(Window); }

}  // namespace vorlix::Options
