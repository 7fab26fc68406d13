// The rankings of routes: a season of one, all of it or one of its stretches, an event on it or a race.
#pragma once
#include "app/profile/ranking/RankingDriver.h"
#include "app/profile/ranking/UI_Rank.h"
#include "sport/service/Rankings.h"

namespace vorlix {

class RankingPage : public RankingDriver {
 public:
  /// In front of the page that leads here, which is still there when the rider goes back.
  static RankingPage& Open(Action<> onBack = {});
  void SetRankingUI(const std::string& route, int season);
  void SetRankingUI(const ScheduledEvent& event);
  void SetComRankingUI(const Competition& race);
  void OnCreated() override;
  static void Describe(Description<RankingPage>& type);

 private:
  RankRow& AddRow(int key) override;
  void Choose(int key) override { Page().SetRankSelect(key); }
  void ShowOnStage(const SegmentRankInfo& rank) override;

  UI_Rank& Page() const { return *Get<UI_Rank>(); }
  void Show(Ranked ranked, const std::string& title, const std::string& routeTitle);
  void ShowFlags(const RouteV2& route);
  void ShowStretch(int from, int to, float km);

  void OnMoreClick();
  void OpenChooser();
  void OnClickSelectRank();
  void ListEvents();
  void ShowSeasons(const std::vector<SectionRankInfo>& seasons);
  void ShowEvents(const std::vector<ScheduledEventRank>& events);
  void OnListFailed(int code);
};

}  // namespace vorlix
