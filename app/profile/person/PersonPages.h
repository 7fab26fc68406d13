// Who a member is: their card, all that can be changed about them, what they have ridden, and their accounts elsewhere.
// The library "PersonalProfile" fills these pages.
#pragma once
#include <map>

#include "app/profile/person/RiderPicture.h"
#include "app/ui/controls/SecureInputField.h"
#include "app/ui/texts/ScaledText.h"
#include "app/ui/texts/SlidingName.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// The member's card. Heights come in centimetres, weights in kilograms; unit 0 shows them so, any other in feet and
/// pounds.
class UI_Profile : public Component {
 public:
  Child<RiderPicture> img_Player{this, "area_Player/img_Player"};
  void InitBtnProfileEdit(Action<> action) { btn_ProfileEdit->Clicked.Add(std::move(action)); }
  void InitBtnAvatar(Action<> action) { btn_Avatar->Clicked.Add(std::move(action)); }
  void InitBtnMorph(Action<> action) { btn_Morph->Clicked.Add(std::move(action)); }
  void InitBtnFtpIcon(Action<> action) { btn_FtpIcon->Clicked.Add(std::move(action)); }
  void SetCoin(const std::string& coins) { text_Coin->SetText(coins); }
  void SetName(const std::string& name) { text_Name.Set(name); }
  void SetCountry(const std::string& country);
  void SetLevel(int level) { text_Level->SetText(std::to_string(level)); }
  void SetExp(int current, int total);
  void SetExpBar(float share) { img_ExpValue->SetFill(share); }
  void SetFTP(int watts) { text_FTP->SetText(std::to_string(watts)); }
  void SetRunningFTP(int secondsPerKm);
  /// "1991-04-02", shown as an age. Without one it's a dash.
  void SetBirthday(const std::string& day);
  void SetHeight(int unit, float height);
  void SetWeight(int unit, float weight);
  /// The service's grade stands beside it; 0 for none.
  void SetAbility(int number, const std::string& watts, int level);
  void OnCreated() override;
  void OnDisabled() override { text_Name.Stop(); }
  static void Describe(Description<UI_Profile>& type);

 private:
  Child<Button> btn_ProfileEdit{this, "btn_ProfileEdit"}, btn_Avatar{this, "btnGroup/BTN_LABEL_STYLE"},
      btn_Morph{this, "btnGroup/PROFILE_HEAD_APPEARANCE"},
      btn_FtpIcon{this, "img_Exp/DATA_HEAD_FTP_CYCLING/group_ftp/value/unit/btn_ftpHistory"};
  Child<Image> img_ExpValue{this, "img_Exp/img_ExpValue"}, img_Country_Flag{this, "img_Exp/img_flag"};
  Child<Rectangle> img_MaskName{this, "img_Exp/mask_Name"};
  SlidingName text_Name{this, "img_Exp/mask_Name/text_Name", "img_Exp/mask_Name"};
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
class UI_PersonalInfo : public Component {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_signOut{this, "btn_signOut"};
  /// A row by its name: "DisplayName", "Flag", "FTP", "Email"…
  void InitBtnInfo(const std::string& row, Action<> action) {
    RowOf(row).Get<Button>()->Clicked.Set(std::move(action));
  }
  void SetValue(const std::string& row, const std::string& value);
  void SetAccount(const std::string& account) { SetValue("Account", GetPartialMaskText(account)); }
  void SetEmail(const std::string& email) { SetValue("Email", GetPartialMaskText(email)); }
  static std::string GetPartialMaskText(const std::string& text) { return HideMiddle(text, "●"); }
  void SetCountry(const std::string& id, const std::string& name);
  void SetCyclingFTP(int watts) { SetValue("FTP", std::to_string(watts) + "w"); }
  void SetRunningFTP(int secondsPerKm);
  void SetEmailVerified(bool isVerified) { icon_email_verified->SetActive(!isVerified); }
  void SetHeight(int unit, float height);
  void SetWeight(int unit, float weight);
  void SetPassword(bool isSet) { SetValue("Password", isSet ? "●●●●●●●●" : "-"); }
  // Each service by its name, "STRAVA": a linked one has its own colour, one that isn't offered has no icon.
  void SetSNSLink(const std::string& provider) { SetSNS(provider, true, true); }
  void SetSNSUnlink(const std::string& provider) { SetSNS(provider, true, false); }
  void SetSNSClose(const std::string& provider) { SetSNS(provider, false, false); }
  static void Describe(Description<UI_PersonalInfo>& type);

 private:
  Object& RowOf(const std::string& name) const;
  void SetSNS(const std::string& provider, bool isShown, bool isLinked);
  std::map<std::string, Colour> m_colours;  // of the icons as drawn
  Child<> m_content{this, "ScrollInfoList/Viewport/Content"};
  Child<Image> img_Flag{this, "ScrollInfoList/Viewport/Content/info_Flag/img_flag"};
  Child<> icon_email_verified{this, "ScrollInfoList/Viewport/Content/info_Email/icon_verified"};
};

/// What a member has ridden since the first day.
class UI_AccountEdit : public Component {
 public:
  Child<Button> btn_back{this, "BTN_LABEL_BACK"}, btn_more{this, "btn_more"};
  void SetTotalTime(const std::string& value) { text_TotalTime->SetText(value); }
  void SetDistance(const std::string& value) { text_Distance->SetText(value); }
  void SetElevationGain(const std::string& value) { text_ElevationGain->SetText(value); }
  void SetCalories(const std::string& value) { text_Calories->SetText(value); }
  void SetStartDate(const std::string& value) { text_StartDate->SetText(value); }
  void SetName(const std::string& value) { text_Name->SetText(value); }
  void SetCountry(const std::string& country);
  static void Describe(Description<UI_AccountEdit>& type);

 private:
  Child<Text> text_TotalTime{this, "DATA_HEAD_TTIME/value"}, text_Distance{this, "DATA_HEAD_TDISTANCE/value"},
      text_ElevationGain{this, "DATA_HEAD_ELEGAIN/value"}, text_Calories{this, "DATA_HEAD_CALORIES/value"},
      text_StartDate{this, "DATA_HEAD_STARTDATE/value"}, text_Name{this, "text_displayName"};
  Child<Image> img_flag{this, "img_flag"};
};

/// Accounts of other services, each a row that's called after the service.
class UI_LinkedAccount : public Component {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"};
  void SetSNSLinked(const std::string& provider, const std::string& name, const std::string& label, Action<> unlink);
  void SetSNSUnlinked(const std::string& provider, const std::string& label, Action<> link);
  void SetSNSClose(const std::string& provider);
  static void Describe(Description<UI_LinkedAccount>& type);

 private:
  void Show(const std::string& provider, bool isLinked, const std::string& name, const std::string& label,
            Action<> action);
  Child<> m_content{this, "ScrollInfoList/Viewport/Content"};
  std::map<std::string, Colour> m_colours;  // of the icons as drawn
};

}  // namespace vorlix
