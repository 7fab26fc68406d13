// After a ride: shows how it went, and takes it to Strava or, as a FIT file, to an e-mail address.
#pragma once
#include "app/lobby/result/UI_RiderResult.h"
#include "sport/records/ZurovActivityData.h"

namespace vorlix {

/// What `C_PlayerRecord` keeps of the last ride decides what there is to show.
class RideResult : public Component {
 public:
  /// False when no ride was saved; the action runs when the rider has seen enough. While the page is still on its
  /// way, the last action given counts.
  static bool Open(Action<> onClosed);
  /// One from the list of rides.
  static void OpenPast(int64_t id, Action<> onClosed);
  static void OpenPastRun(int64_t id, Action<> onClosed);
  void OnCreated() override;
  static void Describe(Description<RideResult>& type);

 private:
  UI_RiderResult& Page() const { return *Get<UI_RiderResult>(); }
  Step Load();
  void SetResultPage(const PersonalActivityWithInfo& ride);
  void ShowNames(const ZurovActivityData& data);
  void ShowCharts(const ZurovActivityData& data, bool isRun);
  void LookForFtpTest(bool isFirst);
  void ShowDevices(const ActivityEquipDevice& devices);
  void Close();

  void OnRiderResultMoreClick();
  void OnMoreChosen(int index);
  void OpenShareStravaWindow();
  Step ShareToStrava(std::string title, std::string words);
  void OpenExportFitWindow();
  void SendFit(std::string address);

  int64_t m_id = 0;
  Step m_loading;
  Action<> m_onClosed;
};

/// A route, event or race by its name in the rider's language; other rides as they were called.
std::string GetRideTitle(const BaseActivity& ride, bool isForStrava);

}  // namespace vorlix
