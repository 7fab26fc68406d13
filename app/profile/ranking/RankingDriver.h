// Fills a ranking: it asks the service, makes rows for the riders around what's seen, knows the member's own place and
// goes on asking while others may still come in.
#pragma once
#include "app/profile/ranking/RankingView.h"
#include "sport/service/Routes.h"

namespace vorlix {

class RankingDriver : public Component {
 public:
  /// Back to the member's own place, if there is one.
  void CheckMyRank();
  void OnCreated() override;
  static void Describe(Description<RankingDriver>& type);

 protected:
  /// What is ranked.
  struct Ranked {
    std::string Route, Ride;
    int Season = 0, Start = 0, End = -1, Laps = 1;
    bool IsEvent = false, IsRace = false;  // a group ride is a race, too
    DateTime Until = {};                   // results may still come
  };

  // ---- What rankings differ in. Riders have keys, counted from 1.
  /// A new row. Pressed, it's the chosen one.
  virtual RankRow& AddRow(int key) = 0;
  virtual void Choose(int key) = 0;
  virtual void ShowOnStage(const SegmentRankInfo& rank) = 0;
  virtual void SetRankingInfo(RankRow& row, const SegmentRankInfo& rank);
  virtual Step GetAllRanks();

  RankingView& View() const { return *Get<RankingView>(); }
  const SegmentRankInfo& RankOf(int key) const { return m_ranks.at(size_t(key) - 1); }
  SegmentRankListRequest GetWanted() const;
  void ShowRoad();
  /// All that is ranked, not only a stretch of it.
  void ShowFullRoute();
  void ShowRouteInfo(const std::string& name, float km);
  void Load();
  void OnChosen(int key);
  /// Another order, or what else there is.
  void OpenMenu(Action<> onOthers);
  void Close(const Action<>& onBack);

  Ranked m_ranked;
  std::string currentSegmentText = "ExFull";
  std::optional<SegmentRankListInfo> AllRankDatas;  // the last answer, if it was one
  bool SortRankByMaxPower = false;

 private:
  float GetFullDistance() const;
  std::string GetFullName() const;
  void AskSlope();
  Step SetRankingList();
  void OfferRetry();
  void ShowRanks();
  int GetKeyOf(int member) const;
  /// True when he wasn't there before.
  bool GetMyIndexAndMyRank();
  void AddRank(int key);
  void ShowNext();
  void ShowPrevious();
  void ShowRank(int key);
  void OnOrder(RankOrder order);

  std::vector<SegmentRankInfo> m_ranks;  // that are shown
  int MyIndex = 0, MyRank = 0;           // the member's key and place; 0 for none
  int m_onStage = 0;                     // key of the chosen one
  Step m_loading;
  ErSmoothRoad m_road;
};

}  // namespace vorlix
