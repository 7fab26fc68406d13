// Who a member is: their card, all that can be changed about them, what they have ridden, and their accounts elsewhere.
// The library "PersonalProfile" fills these pages. Heights come in centimetres, weights in kilograms; unit 0 shows them
// so, any other in feet and pounds. A pace is in seconds for a kilometre.
#pragma once
#include <map>

#include "app/profile/person/RiderPage.h"
#include "app/ui/controls/SecureInputField.h"
#include "app/ui/texts/ScaledText.h"
#include "app/ui/texts/SlidingName.h"
#include "engine/ui/Controls.h"
#include "sport/service/Members.h"

namespace vorlix {

/// The member's card.
class UI_Profile : public RiderPage {
 public:
  UI_Profile() : RiderPage("area_Player/img_Player") {}
  void InitBtnProfileEdit(Action<> action) { btn_ProfileEdit->Clicked.Add(std::move(action)); }
  void InitBtnAvatar(Action<> action) { btn_Avatar->Clicked.Add(std::move(action)); }
  void InitBtnMorph(Action<> action) { btn_Morph->Clicked.Add(std::move(action)); }
  void InitBtnFtpIcon(Action<> action) { btn_FtpIcon->Clicked.Add(std::move(action)); }
  void SetCoin(const std::string& coins) { text_Coin->SetText(coins); }
  void SetName(const std::string& name) { text_Name.Set(name); }
  /// Without a flag the name takes its place.
  void SetCountry(bool isSet, Sprite flag);
  void SetLevel(int level) { text_Level->SetText(std::to_string(level)); }
  void SetExp(int current, int total);
  void SetExpBar(float share) { img_ExpValue->SetFill(share); }
  void SetFTP(int watts) { text_FTP->SetText(std::to_string(watts)); }
  void SetRunningFTP(int pace);
  void SetAge2(const std::string& age) { text_Age->SetText(age); }
  void ShowAge(bool isShown) { m_age->SetActive(isShown); }
  void SetHeight(int unit, float height);
  void SetWeight(int unit, float weight);
  void SetPROFILE_HEAD_ABILITY_6S(const std::string& watts) { m_abilities[0]->SetText(watts); }
  void SetPROFILE_HEAD_ABILITY_30S(const std::string& watts) { m_abilities[1]->SetText(watts); }
  void SetPROFILE_HEAD_ABILITY_4M(const std::string& watts) { m_abilities[2]->SetText(watts); }
  /// The service's grade of such a power, by its place on the card; 0 for none.
  void SetAbilityLevel(int number, int level);
  void OnCreated() override;
  void OnDisabled() override { RiderPage::OnDisabled(), text_Name.Stop(); }
  static void Describe(Description<UI_Profile>& type);

 private:
  Child<Button> btn_ProfileEdit{this, "btn_ProfileEdit"}, btn_Avatar{this, "btnGroup/BTN_LABEL_STYLE"},
      btn_Morph{this, "btnGroup/PROFILE_HEAD_APPEARANCE"},
      btn_FtpIcon{this, "img_Exp/DATA_HEAD_FTP_CYCLING/group_ftp/value/unit/btn_ftpHistory"};
  Child<Image> img_ExpValue{this, "img_Exp/img_ExpValue"}, img_Country_Flag{this, "img_Exp/img_flag"};
  Child<Rectangle> img_MaskName{this, "img_Exp/mask_Name"};
  SlidingName text_Name{this, "img_Exp/mask_Name/text_Name", "img_Exp/mask_Name"};
  Child<> m_age{this, "img_Exp/PROFILE_HEAD_AGE"};
  Child<Text> text_Coin{this, "img_coin/text_value"}, text_Level{this, "img_Exp/PROFILE_HEAD_LV/value"},
      text_TotalExp{this, "img_Exp/text_TotalExp"},
      text_CurrentExp{this, "img_Exp/text_TotalExp/text_DividLine/text_CurrentExp"},
      text_FTP{this, "img_Exp/DATA_HEAD_FTP_CYCLING/group_ftp/value"},
      text_RunningFTP{this, "img_Exp/DATA_HEAD_FTP_RUNNING/Metric/value"},
      text_Age{this, "img_Exp/PROFILE_HEAD_AGE/value"};
  Child<> obj_Height_Metric{this, "img_Exp/PROFILE_HEAD_HEIGHT/Metric"},
      obj_Height_Imperial{this, "img_Exp/PROFILE_HEAD_HEIGHT/Imperial"},
      obj_Weight_Metric{this, "img_Exp/PROFILE_HEAD_WEIGHT/Metric"},
      obj_Weight_Imperial{this, "img_Exp/PROFILE_HEAD_WEIGHT/Imperial"};
  Child<Text> text_Metric_Height{this, "img_Exp/PROFILE_HEAD_HEIGHT/Metric/value"},
      text_Metric_Weight{this, "img_Exp/PROFILE_HEAD_WEIGHT/Metric/value"},
      text_Imperial_Height_ft{this, "img_Exp/PROFILE_HEAD_HEIGHT/Imperial/value_ft"},
      text_Imperial_Height_in{this, "img_Exp/PROFILE_HEAD_HEIGHT/Imperial/value_ft/value_in"},
      text_Imperial_Weight_lb{this, "img_Exp/PROFILE_HEAD_WEIGHT/Imperial/value"};
  Child<Text> m_abilities[3]{{this, "img_Exp/PROFILE_HEAD_ABILITY_6S/Metric/value"},
                             {this, "img_Exp/PROFILE_HEAD_ABILITY_30S/Metric/value"},
                             {this, "img_Exp/PROFILE_HEAD_ABILITY_4M/Metric/value"}};
  Child<Text> m_abilityUnits[3]{{this, "img_Exp/PROFILE_HEAD_ABILITY_6S/Metric/value/unit"},
                                {this, "img_Exp/PROFILE_HEAD_ABILITY_30S/Metric/value/unit"},
                                {this, "img_Exp/PROFILE_HEAD_ABILITY_4M/Metric/value/unit"}};
  float m_nameLeft = 0, m_nameWidth = 0;
};

/// A line for each thing that can be changed; a press on it opens its dialog.
class UI_PersonalInfo : public Panel {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_signOut{this, "btn_signOut"};
  Child<Button> btn_info_Account{this, "ScrollInfoList/Viewport/Content/info_Account"},
      btn_info_DisplayName{this, "ScrollInfoList/Viewport/Content/info_DisplayName"},
      btn_info_Flag{this, "ScrollInfoList/Viewport/Content/info_Flag"},
      btn_info_CyclingFTP{this, "ScrollInfoList/Viewport/Content/info_FTP"},
      btn_info_CunningFTP{this, "ScrollInfoList/Viewport/Content/info_RunFTP"},
      btn_info_Email{this, "ScrollInfoList/Viewport/Content/info_Email"},
      btn_info_Birthday{this, "ScrollInfoList/Viewport/Content/info_Birthday"},
      btn_info_Height{this, "ScrollInfoList/Viewport/Content/info_Height"},
      btn_info_Weight{this, "ScrollInfoList/Viewport/Content/info_Weight"},
      btn_info_Gender{this, "ScrollInfoList/Viewport/Content/info_Gender"},
      btn_info_AccountLink{this, "ScrollInfoList/Viewport/Content/info_AccountLink"},
      btn_info_Password{this, "ScrollInfoList/Viewport/Content/info_Password"};

  void SetAccount(const std::string& account) { text_Account->SetText(GetPartialMaskText(account)); }
  void SetEmail(const std::string& email) { text_Email->SetText(GetPartialMaskText(email)); }
  static std::string GetPartialMaskText(const std::string& text) { return HideMiddle(text, "●"); }
  void SetName(const std::string& name) { text_Name->SetText(name); }
  void SetFlagActive(bool isShown) { btn_info_Flag->SetActive(isShown); }
  void SetFlag(Sprite flag, const std::string& country);
  void SetCyclingFTP(int watts) { text_CyclingFTP->SetText(std::to_string(watts) + "w"); }
  void SetRunningFTP(int pace);
  void SetEmailVerified(bool isVerified) { icon_email_verified->SetActive(!isVerified); }
  void SetBirthday(const std::string& birthday) { text_Birthday->SetText(birthday); }
  void SetHeight(int unit, float height);
  void SetWeight(int unit, float weight);
  void SetGender(const std::string& gender, float scale) { text_Gender.Set(gender, scale); }
  void SetPassword(bool isSet) { text_Password->SetText(isSet ? "●●●●●●●●" : "-"); }
  // Accounts elsewhere: a linked one has its own colour.
  void SetSNSLink(SocialProvider provider) { TintSNS(provider, true); }
  void SetSNSUnlink(SocialProvider provider) { TintSNS(provider, false); }
  void SetSNSOpen(SocialProvider provider) { ShowSNS(provider, true); }
  void SetSNSClose(SocialProvider provider) { ShowSNS(provider, false); }
  void OnCreated() override;
  static void Describe(Description<UI_PersonalInfo>& type);

 private:
  struct SNS_Icon {
    Ref<Image> icon_sns;
    Colour color_icon_sns;  // as it's drawn
  };
  void TintSNS(SocialProvider provider, bool isLinked);
  void ShowSNS(SocialProvider provider, bool isShown);

  std::map<SocialProvider, SNS_Icon> SNSIconList;
  Child<> obj_SNS{this, "ScrollInfoList/Viewport/Content/info_AccountLink/obj_SNS"};
  Child<Text> text_Account{this, "ScrollInfoList/Viewport/Content/info_Account/value"},
      text_Name{this, "ScrollInfoList/Viewport/Content/info_DisplayName/value"},
      text_Flag{this, "ScrollInfoList/Viewport/Content/info_Flag/value"},
      text_CyclingFTP{this, "ScrollInfoList/Viewport/Content/info_FTP/value"},
      text_RunningFTP{this, "ScrollInfoList/Viewport/Content/info_RunFTP/value"},
      text_Email{this, "ScrollInfoList/Viewport/Content/info_Email/value"},
      text_Birthday{this, "ScrollInfoList/Viewport/Content/info_Birthday/value"},
      text_Height{this, "ScrollInfoList/Viewport/Content/info_Height/value"},
      text_Weight{this, "ScrollInfoList/Viewport/Content/info_Weight/value"},
      text_Password{this, "ScrollInfoList/Viewport/Content/info_Password/value"};
  ScaledText text_Gender{this, "ScrollInfoList/Viewport/Content/info_Gender/value"};
  Child<Image> img_Flag{this, "ScrollInfoList/Viewport/Content/info_Flag/img_flag"};
  Child<> icon_email_verified{this, "ScrollInfoList/Viewport/Content/info_Email/icon_verified"};
};

/// What a member has ridden since the first day.
class UI_AccountEdit : public Panel {
 public:
  Child<Button> btn_back{this, "BTN_LABEL_BACK"}, btn_more{this, "btn_more"};
  Child<Image> img_flag{this, "img_flag"};
  void SetTotalTime(const std::string& value) { text_TotalTime->SetText(value); }
  void SetDistance(const std::string& value) { text_Distance->SetText(value); }
  void SetElevationGain(const std::string& value) { text_ElevationGain->SetText(value); }
  void SetCalories(const std::string& value) { text_Calories->SetText(value); }
  void SetStartDate(const std::string& value) { text_StartDate->SetText(value); }
  void SetName(const std::string& value) { text_Name->SetText(value); }
  /// Without it the name takes its place.
  void SetFlagActive(bool isShown);
  void OnCreated() override { m_nameLeft = text_Name->GetRectangle().GetPosition().x; }
  static void Describe(Description<UI_AccountEdit>& type);

 private:
  float m_nameLeft = 0;
  Child<Text> text_TotalTime{this, "DATA_HEAD_TTIME/value"}, text_Distance{this, "DATA_HEAD_TDISTANCE/value"},
      text_ElevationGain{this, "DATA_HEAD_ELEGAIN/value"}, text_Calories{this, "DATA_HEAD_CALORIES/value"},
      text_StartDate{this, "DATA_HEAD_STARTDATE/value"}, text_Name{this, "text_displayName"};
};

/// A service that can sign the member in, and whose account it is.
class LinkItem : public Component {
 public:
  void SetLinked(const std::string& name, const std::string& label, float scale, Action<> unlink);
  void SetUnlinked(const std::string& label, float scale, Action<> link);
  void SetService(const std::string& service);
  void OnCreated() override { color_sns = icon_sns->GetColour(); }
  static void Describe(Description<LinkItem>&) {}

 private:
  void Set(bool isLinked, bool hasName, const std::string& label, float scale, Action<> action);
  Child<Image> icon_sns{this, "icon_bg_SNS"};
  Colour color_sns;  // as it's drawn
  Child<Text> text_Unlinked_sns{this, "text_UnLink_SNS"}, text_Linked_Name{this, "text_Linked_Name"},
      text_Linked_sns{this, "text_Linked_SNS"};
  Child<Button> btn_Linked_Behaviour{this, "btn_LinkedBehaviour"};
  ScaledText text_btn_Linked_Behaviour{this, "btn_LinkedBehaviour/text_link"};
};

/// Accounts of other services, each a row that's called after the service.
class UI_LinkedAccount : public Panel {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"};
  /// What a row's button does: the first while that service isn't linked, the second while it is.
  std::map<SocialProvider, Action<>> Callback_Linked, Callback_Unlinked;
  void SetSNSLinked(SocialProvider provider, const std::string& name, const std::string& label, float scale);
  void SetSNSUnlinked(SocialProvider provider, const std::string& label, float scale);
  void SetSNSOpen(SocialProvider provider, const std::string& service);
  void SetSNSClose(SocialProvider provider);
  static void Describe(Description<UI_LinkedAccount>& type);

 private:
  LinkItem* RowOf(SocialProvider provider) const;
  Child<> m_content{this, "ScrollInfoList/Viewport/Content"};
};

}  // namespace vorlix
