#include "app/ride/RouteOffer.h"

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

struct Offer {
  RouteDataPtr route;
  DisplayMode display;
  Action<> action;
  uint64_t missing = 0;
  std::string told;  // how far the download is
  Step download;
};
using OfferPointer = std::shared_ptr<Offer>;

UI_Popup& Popup() { return *VorlixSystem::System->PopupUI; }

void Retry(const OfferPointer& offer) {
  Popup().ShowDialog(TextOf("ALERT_MSG_INTERNET_UNSTABLE"), TextOf("BTN_LABEL_CANCEL"), TextOf("BTN_LABEL_RETRY"),
                     TextScale(), [offer](int button) {
                       if (button == 1) WithRoute(offer->route, offer->display, offer->action);
                     });
}

/// A message that came in between isn't ours.
bool IsTelling(const OfferPointer& offer) {
  const auto shown = Popup().GetShown();
  return shown && shown->message == offer->told;
}

void Tell(const OfferPointer& offer, uint64_t received) {
  const std::string message = TextOf("ROUTE_STATE_DOWNLOADING") + "\n" + VorlixRoute::FormatFileSize(received) + "/" +
                              VorlixRoute::FormatFileSize(offer->missing);
  if (IsTelling(offer)) Popup().ChangeMessage(message);
  offer->told = message;
}

void Download(const OfferPointer& offer, const VorlixRoute::Files& files, const VorlixRoute::Names& old) {
  Tell(offer, 0);
  Popup().ShowPopup(offer->told, TextOf("BTN_LABEL_CANCEL"), TextScale(), [offer](int) {
    offer->download.Stop();
    VorlixSystem::Route->StopDownload();
  });
  auto onProgress = [offer](float, uint64_t received) { Tell(offer, received); };
  auto onFailed = [offer] { Retry(offer); };
  auto onComplete = [offer] {
    if (IsTelling(offer)) Popup().ClosePopup();
    offer->action();
  };
  offer->download = StartOn(*VorlixSystem::Route, VorlixSystem::Route->Download(offer->route, files, old, onProgress,
                                                                                onFailed, onComplete, offer->display));
}

}  // namespace

void WithRoute(const RouteDataPtr& route, DisplayMode display, Action<> action) {
  if (route->ResourceStatus == RouteStatus::Latest || route->ResourceStatus == RouteStatus::NeedUpdate) return action();
  auto& system = *VorlixSystem::System;
  const OfferPointer offer(new Offer{route, display, std::move(action)});
  auto onSize = [&system, offer](uint64_t, uint64_t missing, const VorlixRoute::Files& files,
                                 const VorlixRoute::Names& old) {
    system.CloseLightLoading();
    if (files.empty()) return offer->action();
    offer->missing = missing;
    const std::string question = Replace(Replace(TextOf("ALERT_MSG_RIDE_NEEDS_ROUTE"), "[ROUTE]",
                                                 LanguageManager::Instance().GetRouteTitle(offer->route->ID)),
                                         "[SIZE]", VorlixRoute::FormatFileSize(missing));
    Popup().ShowDialog(question, TextOf("BTN_LABEL_CANCEL"), TextOf("BTN_LABEL_DOWNLOAD"), TextScale(),
                       [offer, files, old](int button) {
                         if (button == 1) Download(offer, files, old);
                       });
  };
  auto onFailed = [&system, offer] {
    system.CloseLightLoading();
    const bool isHere = offer->route->Branch >= 0;  // maybe not the latest, but good enough without a network
    isHere ? offer->action() : Retry(offer);
  };
  system.OpenLightLoading(TextOf("ROUTE_STATE_RES_CALCULATING"));
  StartOn(*VorlixSystem::Route, VorlixSystem::Route->GetDownloadSize(route, onSize, onFailed, display));
}

}  // namespace vorlix
