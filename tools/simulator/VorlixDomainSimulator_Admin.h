// The service as an administrator sees it: members by their account, races, group rides, and rides sent for others.
#pragma once
#include "app/service/RequestData.h"
#include "engine/scene/Component.h"
#include "sport/service/Friends.h"
#include "sport/service/GroupRides.h"
#include "sport/service/Routes.h"
#include "sport/service/Uploads.h"

namespace vorlix::VorlixSimulatorSpace {

class VorlixDomainSimulator_Admin : public Component {
 public:
  static constexpr int TIME_OUT = 10, MAX_RETRY_COUNT = 10;
  static VorlixDomainSimulator_Admin* instance() { return s_instance.Get(); }

  /// Of the service, without a slash at its end.
  std::string m_requestAddress;

  // What isn't answered for good (401, 408, 426, 501) calls nobody; whoever waits, waits for the step.
  Step GetMemberPrecise(std::string keyword, std::string condition, Action<const QueryMember&> onFound,
                        Action<> onNotFound, Action<int> onFailed);
  Step GetCompetitions(Action<const std::vector<Competition>&> onList, Action<> onNone, Action<int> onFailed);
  Step GetChallengeGroupRide(int id, Action<const ChallengeGroupRideInfo&> onSuccess, Action<int> onFailed);
  Step UploadSportRecord(LocalRecordData record, Action<const PersonalActivityResponse&> onSuccess,
                         Action<int> onFailed);
  /// Goes on ten times more, 3 s apart; the callbacks hear of the first attempt only.
  Step RetryUploadSportRecord(LocalRecordData record, Action<const PersonalActivityResponse&> onSuccess,
                              Action<int> onFailed);

  void OnCreated() override { s_instance = this; }
  static void Describe(Description<VorlixDomainSimulator_Admin>& type);

 private:
  /// Gives what came, or nothing when nobody shall be called.
  Step SendRequest(RequestPointer request, double timeOut, Action<const RequestData::Response&> onResponse);
  Step RetryUpload(LocalRecordData record);

  static inline Ref<VorlixDomainSimulator_Admin> s_instance;
};

}  // namespace vorlix::VorlixSimulatorSpace
