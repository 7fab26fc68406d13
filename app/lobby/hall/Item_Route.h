// A route to choose: its picture, what it's called, how long and how steep it is, and how it can be ridden.
#pragma once
#include "app/ui/ModeHint.h"
#include "app/ui/Panel.h"
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

struct RouteV2;

class Item_Route : public Panel {
 public:
  int GetTitleSize() const { return int(m_title->GetFontSize()); }
  int GetDescSize() const { return int(m_desc->GetFontSize()); }
  void SetItemTitle(const std::string& title, int size);
  void SetItemDesc(const std::string& text, int size);
  /// "FREERIDE", "ERG", "EVENT"
  void SetItemMode(const std::vector<std::string>& modes);
  /// What the tag of "FREERIDE" says, by its key.
  void SetFreeRideText(std::string key) { m_freeRide.Show(std::move(key)); }
  /// "3D", "VIDEO", "DASHBOARD"
  void SetDisplayMode(const std::vector<std::string>& displays);
  void SetItemImage(TexturePtr picture);
  /// Length, climb, the steepest part, and the shape of the road.
  void SetRouteFigures(const RouteV2& route, TexturePtr profile);
  void SetSponsorIcon(TexturePtr logo);
  void SetSponsorLock();  // not open yet
  void CloseSponsorIcon() { m_sponsor->SetActive(false); }

  /// The action hears the route's key.
  void InitBtnItems(Action<std::string> action);
  void SetCallbackData(const std::string& key, const std::string& region) { m_keyName = key, m_sortArea = region; }
  const std::string& GetButtonKey() const { return m_keyName; }
  const std::string& GetButtonSort() const { return m_sortArea; }

  /// Cards stand side by side, three a page.
  void SetToPage(int position);
  void OnCreated() override;
  void OnEnabled() override { RunTexts(); }
  static void Describe(Description<Item_Route>& type);

 private:
  Step RunTexts();

  Child<Button> m_button{this, ""};
  Child<Text> m_title{this, "img_Info_Mask/Title"}, m_desc{this, "img_Info_Mask/Desc"};
  Child<ModeHint> m_modes{this, "img_Info_Mask/ModeHint"};
  ScaledText m_freeRide{this, "img_Info_Mask/ModeHint/FREERIDE/BTN_LABEL_RIDE_OR_RUN"};
  Child<> m_displays{this, "DisplayMode"}, m_world{this, "DisplayMode/3DWorld"}, m_video{this, "DisplayMode/Video"},
      m_dashboard{this, "DisplayMode/Dashboard"};
  Child<Image> m_background{this, "RouteBG"};
  Child<> m_sponsor{this, "Spondor"}, m_notOpen{this, "Spondor/ROUTE_STATUS_NOT_OPEN"};
  Child<RawImage> m_logo{this, "Spondor/logo"};
  Child<Text> m_length{this, "Figures/Length/Value"}, m_climb{this, "Figures/Climb/Value"},
      m_grade{this, "Figures/Grade/Value"};
  Child<RawImage> m_profile{this, "Profile"};

  std::string m_keyName, m_sortArea;
  Vec2 m_title_start{0, 0}, m_subTitle_start{0, 0};
};

}  // namespace vorlix
