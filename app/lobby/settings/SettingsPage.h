// What each setting does: it acts at once and is stored at once.
#pragma once
#include "app/lobby/settings/UI_Settings.h"

namespace vorlix {

class SettingsPage : public Component {
 public:
  /// In front of the lobby; the action runs on the way back there.
  static void Open(Action<> onClosed);
  void OnCreated() override;
  void OnDisabled() override { OnClose_RouteResourceStorage(); }
  static void Describe(Description<SettingsPage>& type);

 private:
  UI_Settings& Page() const { return *Get<UI_Settings>(); }
  void ShowValues();
  /// The action hears which was picked.
  void Pick(const std::vector<std::string>& titles, int chosen, Action<int> onPicked);

  void OnOpenSettingsGraphicsClick();
  void OnOpenSettingsLangClick();
  void OnLanguagePicked(int index);
  void OnOpenSettingsDisplayUnitsClick();
  void OnOpenSettingsDisplayClick();
  void OnOpenSettingsLightClick();
  void OnOpenSettingsAvatarVisibleClick();
  void OnSettingsMusicValueChanged(float percent);
  void OnSettingsSoundValueChanged(float percent);
  void OnSettingsAutoPairChanged(bool isOn);
  void OnOpenTrademarkNoticesClick();
  void OnSettingsHomeClick();
  void OnRouteResourceStorageSectionInit();
  void OnTotalSizeChanged();
  void OnClose_RouteResourceStorage();

  Action<> m_onClosed;
};

/// What a member who has just signed in chose on this computer. A language that was picked before he did counts more.
void ApplyDisplayUnits();
void ApplyLanguage();

}  // namespace vorlix
