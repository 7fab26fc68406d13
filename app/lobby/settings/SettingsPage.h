// What each setting does: it acts at once and is stored at once.
#pragma once
#include "app/lobby/settings/UI_Settings.h"

namespace vorlix {

class SettingsPage : public Component {
 public:
  /// In front of the lobby; the action runs on the way back there.
  static void Open(Action<> onClosed);
  void OnDisabled() override;
  static void Describe(Description<SettingsPage>& type);

 private:
  using Keys = std::vector<std::string>;
  UI_Settings& Page() const { return *Get<UI_Settings>(); }
  void Fill();
  void ShowValues();
  /// A list of texts by their keys; the action hears which was picked.
  void Pick(const std::vector<std::string>& titles, int chosen, Action<int> onPicked);
  void OnGraphicsClick();
  void OnLanguageClick();
  void OnLanguagePicked(int index);
  void OnUnitsPicked(int index);
  void OnDisplayPicked(int index);
  /// A setting that's only stored, with the texts of its values.
  void BindStored(SettingChoice& row, std::string key, Keys values, std::string_view recommended = "");
  void OnTotalSizeChanged();
  void OpenTrademarks();
  void Close();

  Action<> m_onClosed;
};

/// "SettingDisPlayValue": a window, the whole screen, or a window as large as that.
void ApplyWindowMode();
/// What a member who has just signed in chose on this computer. A language that was picked before he did counts more.
void ApplyDisplayUnits();
void ApplyLanguage();

}  // namespace vorlix
