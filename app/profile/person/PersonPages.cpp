#include "app/profile/person/PersonPages.h"

#include "app/profile/Units.h"

namespace vorlix {

static std::string PaceText(int pace) { return fmt::format("{}:{:02}", pace / 60, pace % 60); }

// ---- The card

void UI_Profile::OnCreated() {
  m_nameLeft = img_MaskName->GetPosition().x, m_nameWidth = img_MaskName->GetWidth();
  for (auto& ability : m_abilities) ability->SetText("");
}

void UI_Profile::SetCountry(bool isSet, Sprite flag) {
  const bool isShown = isSet && flag;
  img_Country_Flag->SetActive(isShown);
  img_Country_Flag->SetSprite(std::move(flag));
  img_MaskName->SetX(isShown ? m_nameLeft : 0);
  img_MaskName->SetWidth(isShown ? m_nameWidth : m_nameWidth + m_nameLeft);
}

void UI_Profile::SetExp(int current, int total) {
  text_CurrentExp->SetText(Format(current, "#,##0"));
  text_TotalExp->SetText(Format(total, "#,##0"));
}

void UI_Profile::SetRunningFTP(int pace) { text_RunningFTP->SetText(PaceText(pace)); }

void UI_Profile::SetHeight(int unit, float height) {
  const auto [feet, inches] = FeetAndInches(height);
  obj_Height_Metric->SetActive(unit == 0);
  obj_Height_Imperial->SetActive(unit != 0);
  text_Metric_Height->SetText(Format(height, "0.0"));
  text_Imperial_Height_ft->SetText(std::to_string(feet));
  text_Imperial_Height_in->SetText(Format(inches, "0.00"));
}

void UI_Profile::SetWeight(int unit, float weight) {
  obj_Weight_Metric->SetActive(unit == 0);
  obj_Weight_Imperial->SetActive(unit != 0);
  text_Metric_Weight->SetText(Format(weight, "0.0"));
  text_Imperial_Weight_lb->SetText(Format(weight * PoundsPerKilo, "0.00"));
}

void UI_Profile::SetAbilityLevel(int number, int level) {
  if (number < 0 || number >= int(std::size(m_abilityUnits))) return;
  m_abilityUnits[number]->SetText(level > 0 ? fmt::format("w   {} {}", TextOf("PROFILE_HEAD_LV"), level) : "w");
}

// ---- What can be changed

/// Linked accounts have their own colour. Where Apple's icon is a disc, the mark on it stands out from that.
static void TintProvider(Image& icon, Colour own, bool isLinked) {
  constexpr Colour Unlinked{180 / 255.f, 180 / 255.f, 180 / 255.f, 1};
  icon.SetColour(isLinked ? own : Unlinked);
  const float ink = isLinked ? 0 : 1;
  if (auto* apple = FindChild<Image>(icon.GetObject(), "icon_apple")) apple->SetColour({ink, ink, ink, 1});
}

void UI_PersonalInfo::OnCreated() {
  for (int i = 0; i <= int(SocialProvider::EXLINK); ++i)
    if (auto* icon = FindChild<Image>(*obj_SNS, NameOf(SocialProvider(i))))
      SNSIconList[SocialProvider(i)] = {icon, icon->GetColour()};
}

void UI_PersonalInfo::SetFlag(Sprite flag, const std::string& country) {
  constexpr float Gap = 20;
  img_Flag->SetActive(bool(flag));
  img_Flag->SetSprite(std::move(flag));
  text_Flag->SetText(country);
  img_Flag->GetRectangle().SetX(text_Flag->GetRectangle().GetOffsetMax().x - text_Flag->GetPreferredWidth() - Gap);
}

void UI_PersonalInfo::SetRunningFTP(int pace) { text_RunningFTP->SetText(PaceText(pace) + "/km"); }

void UI_PersonalInfo::SetHeight(int unit, float height) {
  const auto [feet, inches] = FeetAndInches(height);
  text_Height->SetText(unit == 0 ? Format(height, "0.0") + "cm"
                                 : fmt::format("{} ft {} in", feet, Format(inches, "0.00")));
}

void UI_PersonalInfo::SetWeight(int unit, float weight) { text_Weight->SetText(WeightText(unit, weight)); }

void UI_PersonalInfo::TintSNS(SocialProvider provider, bool isLinked) {
  if (auto found = SNSIconList.find(provider); found != SNSIconList.end())
    TintProvider(*found->second.icon_sns, found->second.color_icon_sns, isLinked);
}
void UI_PersonalInfo::ShowSNS(SocialProvider provider, bool isShown) {
  if (auto found = SNSIconList.find(provider); found != SNSIconList.end()) found->second.icon_sns->SetActive(isShown);
}

// ---- Accounts

void UI_AccountEdit::SetFlagActive(bool isShown) {
  img_flag->SetActive(isShown);
  text_Name->GetRectangle().SetX(isShown ? m_nameLeft : img_flag->GetRectangle().GetPosition().x);
}

void LinkItem::SetService(const std::string& service) {
  SetActive(true);
  text_Unlinked_sns->SetText(service);
  text_Unlinked_sns->SetColour(Style::GetColour("text"));
  text_Linked_sns->SetText(service);
}
void LinkItem::SetLinked(const std::string& name, const std::string& label, float scale, Action<> unlink) {
  Set(true, !name.empty(), label, scale, std::move(unlink));
  text_Linked_Name->SetText(name);
}
void LinkItem::SetUnlinked(const std::string& label, float scale, Action<> link) {
  Set(false, false, label, scale, std::move(link));
}
void LinkItem::Set(bool isLinked, bool hasName, const std::string& label, float scale, Action<> action) {
  TintProvider(*icon_sns, color_sns, isLinked);
  text_Unlinked_sns->SetActive(!hasName);
  text_Linked_sns->SetActive(hasName);
  text_Linked_Name->SetActive(isLinked);
  text_btn_Linked_Behaviour.Set(label, scale);
  btn_Linked_Behaviour->Clicked.Set(std::move(action));
}

LinkItem* UI_LinkedAccount::RowOf(SocialProvider provider) const {
  return FindChild<LinkItem>(*m_content, NameOf(provider));
}
void UI_LinkedAccount::SetSNSLinked(SocialProvider provider, const std::string& name, const std::string& label,
                                    float scale) {
  if (auto* row = RowOf(provider)) row->SetLinked(name, label, scale, Callback_Unlinked[provider]);
}
void UI_LinkedAccount::SetSNSUnlinked(SocialProvider provider, const std::string& label, float scale) {
  if (auto* row = RowOf(provider)) row->SetUnlinked(label, scale, Callback_Linked[provider]);
}
void UI_LinkedAccount::SetSNSOpen(SocialProvider provider, const std::string& service) {
  if (auto* row = RowOf(provider)) row->SetService(service);
}
void UI_LinkedAccount::SetSNSClose(SocialProvider provider) {
  if (auto* row = RowOf(provider)) row->SetActive(false);
}

// ---- Descriptions

void UI_Profile::Describe(Description<UI_Profile>& type) {
  using T = UI_Profile;
  type.Base<RiderPage>()
      .Offers<&T::InitBtnProfileEdit, &T::InitBtnAvatar, &T::InitBtnMorph, &T::InitBtnFtpIcon, &T::SetCoin, &T::SetName,
              &T::SetCountry, &T::SetLevel, &T::SetExp, &T::SetExpBar, &T::SetFTP, &T::SetRunningFTP, &T::SetAge2,
              &T::ShowAge, &T::SetHeight, &T::SetWeight, &T::SetPROFILE_HEAD_ABILITY_6S,
              &T::SetPROFILE_HEAD_ABILITY_30S, &T::SetPROFILE_HEAD_ABILITY_4M, &T::SetAbilityLevel>();
}
void UI_PersonalInfo::Describe(Description<UI_PersonalInfo>& type) {
  using T = UI_PersonalInfo;
  type.Base<Panel>()
      .Offers<&T::btn_Back, &T::btn_signOut, &T::btn_info_Account, &T::btn_info_DisplayName, &T::btn_info_Flag,
              &T::btn_info_CyclingFTP, &T::btn_info_CunningFTP, &T::btn_info_Email, &T::btn_info_Birthday,
              &T::btn_info_Height, &T::btn_info_Weight, &T::btn_info_Gender, &T::btn_info_AccountLink,
              &T::btn_info_Password>()
      .Offers<&T::SetAccount, &T::SetEmail, &T::GetPartialMaskText, &T::SetName, &T::SetFlagActive, &T::SetFlag,
              &T::SetCyclingFTP, &T::SetRunningFTP, &T::SetEmailVerified, &T::SetBirthday, &T::SetHeight, &T::SetWeight,
              &T::SetGender, &T::SetPassword, &T::SetSNSLink, &T::SetSNSUnlink, &T::SetSNSOpen, &T::SetSNSClose>();
}
void UI_AccountEdit::Describe(Description<UI_AccountEdit>& type) {
  using T = UI_AccountEdit;
  type.Base<Panel>()
      .Offers<&T::btn_back, &T::btn_more, &T::img_flag, &T::SetTotalTime, &T::SetDistance, &T::SetElevationGain,
              &T::SetCalories, &T::SetStartDate, &T::SetName, &T::SetFlagActive>();
}
void UI_LinkedAccount::Describe(Description<UI_LinkedAccount>& type) {
  using T = UI_LinkedAccount;
  type.Base<Panel>()
      .Offers<&T::btn_Back, &T::Callback_Linked, &T::Callback_Unlinked, &T::SetSNSLinked, &T::SetSNSUnlinked,
              &T::SetSNSOpen, &T::SetSNSClose>();
}
static const Registered<UI_Profile, UI_PersonalInfo, UI_AccountEdit, LinkItem, UI_LinkedAccount> registered;

}  // namespace vorlix
