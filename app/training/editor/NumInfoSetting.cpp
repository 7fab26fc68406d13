#include "app/training/editor/NumInfoSetting.h"

#include "app/core/language/LanguageManager.h"

namespace vorlix {

void NumInfoSetting::SettingInfo(int number, const std::string& levelName, int effort) {
  static constexpr const char* names[] = {"Warm up",   "Seated climb", "Recover",        "Standing climb",
                                          "Cool down", "Sprint",       "Standing sprint"};
  const struct {
    int effort;
    const char* key;
    Colour colour;
  } levels[] = {{120, "PROG_WORKOUT_INT_POWER_H", {236 / 255.f, 27 / 255.f, 93 / 255.f, 1}},
                {60, "PROG_WORKOUT_INT_POWER_M", {3 / 255.f, 109 / 255.f, 249 / 255.f, 1}},
                {30, "PROG_WORKOUT_INT_POWER_L", {3 / 255.f, 191 / 255.f, 252 / 255.f, 1}}};
  m_number->SetText(std::to_string(number));
  m_levelName->SetText("");
  for (size_t i = 0; i < std::size(names); ++i)
    if (levelName == names[i]) m_levelName->SetText(TextOf(fmt::format("PROG_WORKOUT_INT_TITLE{:02}", i + 1)));
  m_level->SetText("");
  for (auto& level : levels)
    if (level.effort == effort) m_level->SetText(TextOf(level.key)), im_Numball->SetColour(level.colour);
}

void NumInfoSetting::Describe(Description<NumInfoSetting>& type) {
  type.Offers<&NumInfoSetting::c_Glow, &NumInfoSetting::SettingInfo, &NumInfoSetting::EndLevel>();
}
static const Registered<NumInfoSetting> registered;

}  // namespace vorlix
