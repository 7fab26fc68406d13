// Riding the stretch of a route that an event has chosen, whenever one likes while it lasts.
#include "app/core/language/LanguageManager.h"
#include "app/profile/ranking/RankingPage.h"
#include "app/social/races/ArenaMode.h"
#include "engine/reflect/Json.h"
#include "sport/service/Routes.h"

namespace vorlix {

class EventMode : public ArenaMode {
 public:
  explicit EventMode(const Value& initData)
      : ArenaMode(ControllerType::Event, "freeride-riding-bgm"),
        m_EventData(FromJson<ScheduledEvent>(ToJson(initData))) {}

  void OnClickExitBtn() override {
    PauseRide();
    AskToLeave(IsSaveRecord());
  }

 protected:
  Arena GetArena() const override {
    return {LanguageManager::Instance().GetEventTitle(m_EventData.ID), m_EventData.Route, m_EventData.CoverURL};
  }
  void ShowRanking() override { RankingPage::Open().SetRankingUI(m_EventData); }

 private:
  ScheduledEvent m_EventData;
};

static const RegisteredRide event(ControllerType::Event,
                                  {.Make = [](RideSetting& setting) -> RideModePtr {
                                     setting.Title = LanguageManager::Instance().GetEventTitle(setting.RideID);
                                     return std::make_shared<EventMode>(setting.InitialData);
                                   },
                                   .Activity = ActivityType::Event,
                                   .Devices = RideKind::Locked,
                                   .HasBoards = true,
                                   .SettingOf = [](auto&) { return "Event"; }});

}  // namespace vorlix
