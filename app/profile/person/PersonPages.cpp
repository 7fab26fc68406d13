#include "app/profile/person/PersonPages.h"

#include "app/profile/Pictures.h"
#include "app/profile/Units.h"
#include "engine/base/Clock.h"

namespace vorlix {

static std::string Pace(int secondsPerKm) { return fmt::format("{}:{:02}", secondsPerKm / 60, secondsPerKm % 60); }

// ---- The card

void UI_Profile::OnCreated() {
  m_nameLeft = img_MaskName->GetPosition().x, m_nameWidth = img_MaskName->GetWidth();
  for (auto& ability : m_abilities) ability->SetText("");
}

/// Without a flag the name takes its place.
void UI_Profile::SetCountry(const std::string& country) {
  ShowFlag(*img_Country_Flag, country);
  const bool isSet = img_Country_Flag->GetObject().IsActive();
  img_MaskName->SetX(isSet ? m_nameLeft : 0);
  img_MaskName->SetWidth(isSet ? m_nameWidth : m_nameWidth + m_nameLeft);
}

void UI_Profile::SetExp(int current, int total) {
  text_CurrentExp->SetText(Format(current, "#,##0"));
  text_TotalExp->SetText(Format(total, "#,##0"));
}

void UI_Profile::SetRunningFTP(int secondsPerKm) { text_RunningFTP->SetText(Pace(secondsPerKm)); }

void UI_Profile::SetBirthday(const std::string& day) {
  if (day.empty()) return text_Age->SetText("-");
  const std::string today = Format(Clock::Now(), "yyyy-MM-dd");
  const int years = int(ParseInteger(today.substr(0, 4)).value_or(0) - ParseInteger(day.substr(0, 4)).value_or(0));
  text_Age->SetText(std::to_string(years - (today.substr(5) < day.substr(5))));
}

void UI_Profile::SetHeight(int unit, float height) {
  const auto [feet, inches] = FeetAndInches(height);
  obj_Height_Metric->SetActive(unit == 0);
  obj_Height_Imperial->SetActive(unit != 0);
  text_Metric_Height->SetText(Format(height, "0.0"));
  text_Imperial_Height_ft->SetText(std::to_string(feet));
  text_Imperial_Height_in->SetText(Format(inches, "0.00"));
}

void UI_Profile::SetAbility(int number, const std::string& watts, int level) {
  m_abilities[number]->SetText(watts);
  m_abilityUnits[number]->SetText(level > 0 ? fmt::format("w   {} {}", TextOf("PROFILE_HEAD_LV"), level) : "w");
}

void UI_Profile::SetWeight(int unit, float weight) {
  obj_Weight_Metric->SetActive(unit == 0);
  obj_Weight_Imperial->SetActive(unit != 0);
  text_Metric_Weight->SetText(Format(weight, "0.0"));
  text_Imperial_Weight_lb->SetText(Format(weight * PoundsPerKilo, "0.00"));
}

// ---- What can be changed

Object& UI_PersonalInfo::RowOf(const std::string& name) const {
  if (auto* row = m_content->Find("info_" + name)) return *row;
  throw std::runtime_error("there's no line for " + name);
}

void UI_PersonalInfo::SetValue(const std::string& row, const std::string& value) {
  RowOf(row).Find("value")->Get<Text>()->SetText(value);
}

void UI_PersonalInfo::SetCountry(const std::string& id, const std::string& name) {
  RowOf("Flag").SetActive(AreCountriesShown());
  ShowFlag(*img_Flag, id);
  SetValue("Flag", name);
  constexpr float Gap = 20;
  const auto& shown = *RowOf("Flag").Find("value")->Get<Text>();
  img_Flag->GetRectangle().SetX(shown.GetRectangle().GetOffsetMax().x - shown.GetPreferredWidth() - Gap);
}

void UI_PersonalInfo::SetRunningFTP(int secondsPerKm) { SetValue("RunFTP", Pace(secondsPerKm) + "/km"); }

void UI_PersonalInfo::SetHeight(int unit, float height) {
  const auto [feet, inches] = FeetAndInches(height);
  SetValue("Height",
           unit == 0 ? Format(height, "0.0") + "cm" : fmt::format("{} ft {} in", feet, Format(inches, "0.00")));
}

void UI_PersonalInfo::SetWeight(int unit, float weight) { SetValue("Weight", WeightText(unit, weight)); }

constexpr Colour Unlinked{180 / 255.f, 180 / 255.f, 180 / 255.f, 1};

void UI_PersonalInfo::SetSNS(const std::string& provider, bool isShown, bool isLinked) {
  auto* icon = FindChild<Image>(RowOf("AccountLink"), "obj_SNS/" + provider);
  if (!icon) return;
  const Colour own = m_colours.emplace(provider, icon->GetColour()).first->second;
  icon->SetActive(isShown);
  icon->SetColour(isLinked ? own : Unlinked);
}

// ---- Accounts

void UI_AccountEdit::SetCountry(const std::string& country) {
  ShowFlag(*img_flag, country);
  if (!img_flag->GetObject().IsActive()) text_Name->GetRectangle().SetX(img_flag->GetRectangle().GetPosition().x);
}

void UI_LinkedAccount::Show(const std::string& provider, bool isLinked, const std::string& name,
                            const std::string& label, Action<> action) {
  auto* row = m_content->Find(provider);
  if (!row) return;
  auto text = [&](const char* path) { return row->Find(path)->Get<Text>(); };
  auto& icon = *row->Find("icon_bg_SNS")->Get<Image>();
  const Colour own = m_colours.emplace(provider, icon.GetColour()).first->second;
  icon.SetColour(isLinked ? own : Unlinked);
  const bool hasName = isLinked && !name.empty();
  text("text_UnLink_SNS")->SetActive(!hasName);
  text("text_Linked_SNS")->SetActive(hasName);
  text("text_Linked_Name")->SetActive(hasName);
  text("text_Linked_Name")->SetText(name);
  text("btn_LinkedBehaviour/text_link")->SetText(label);
  row->Find("btn_LinkedBehaviour")->Get<Button>()->Clicked.Set(std::move(action));
}

void UI_LinkedAccount::SetSNSLinked(const std::string& provider, const std::string& name, const std::string& label,
                                    Action<> unlink) {
  Show(provider, true, name, label, std::move(unlink));
}
void UI_LinkedAccount::SetSNSUnlinked(const std::string& provider, const std::string& label, Action<> link) {
  Show(provider, false, "", label, std::move(link));
}
void UI_LinkedAccount::SetSNSClose(const std::string& provider) {
  if (auto* row = m_content->Find(provider)) row->SetActive(false);
}

// ---- Descriptions

void UI_Profile::Describe(Description<UI_Profile>& type) {
  using T = UI_Profile;
  type.Offers<&T::InitBtnProfileEdit, &T::InitBtnAvatar, &T::InitBtnMorph, &T::InitBtnFtpIcon, &T::SetCoin, &T::SetName,
              &T::SetCountry, &T::img_Player, &T::SetLevel, &T::SetExp, &T::SetExpBar, &T::SetFTP, &T::SetRunningFTP,
              &T::SetBirthday, &T::SetHeight, &T::SetWeight, &T::SetAbility>();
}
void UI_PersonalInfo::Describe(Description<UI_PersonalInfo>& type) {
  using T = UI_PersonalInfo;
  type.Offers<&T::btn_Back, &T::btn_signOut, &T::InitBtnInfo, &T::SetValue, &T::SetAccount, &T::SetEmail,
              &T::SetCountry, &T::SetCyclingFTP, &T::SetRunningFTP, &T::SetEmailVerified, &T::SetHeight, &T::SetWeight,
              &T::SetPassword, &T::SetSNSLink, &T::SetSNSUnlink, &T::SetSNSClose>();
}
void UI_AccountEdit::Describe(Description<UI_AccountEdit>& type) {
  using T = UI_AccountEdit;
  type.Offers<&T::btn_back, &T::btn_more, &T::SetTotalTime, &T::SetDistance, &T::SetElevationGain, &T::SetCalories,
              &T::SetStartDate, &T::SetName, &T::SetCountry>();
}
void UI_LinkedAccount::Describe(Description<UI_LinkedAccount>& type) {
  using T = UI_LinkedAccount;
  type.Offers<&T::btn_Back, &T::SetSNSLinked, &T::SetSNSUnlinked, &T::SetSNSClose>();
}
static const Registered<UI_Profile, UI_PersonalInfo, UI_AccountEdit, UI_LinkedAccount> registered;

}  // namespace vorlix
