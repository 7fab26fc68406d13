// The service client's lists that come page by page, and the operations that don't fit a row of endpoints.
#include "app/core/MemberInfo.h"
#include "app/core/ThisComputer.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/values/Text.h"

namespace vorlix {

using DataFormat = RequestData::DataFormat;

// ---- Lists by page

/// What can't be read, or a page that fails on it, counts as a failure of the service.
template <class T>
static VorlixDomain::OnResponse Reading(Action<T> onSuccess, Action<int> onFailed) {
  return [=](const RequestData::Response& response) {
    if (response.Code != 200) return onFailed(response.Code);
    bool isRead =
        response.IsReadable && Guard("answer", [&] { onSuccess(FromValue<std::remove_cvref_t<T>>(response.Data)); });
    if (!isRead) onFailed(500);
  };
}

RequestPointer VorlixDomain::SendForPage(PagedList& list, RequestPointer request, Action<> onNone, OnResponse onPage) {
  if (list.underWay) list.underWay->StopRequest();
  return list.underWay = SendRequest(request, [=, &list](const RequestData::Response& response) {
           list.underWay = nullptr;  // whoever hears of this page may ask for the next one
           response.Code == 404 ? onNone() : onPage(response);
         });
}

template <class T>
RequestPointer VorlixDomain::GetPage(const std::string& path, PagedList& list, bool isReset, bool emptyEnds,
                                     DataFormat accept, Action<const std::vector<T>&> onSuccess, Action<> onNone,
                                     Action<int> onFailed) {
  if (isReset) list.count = 0;
  const Action<const std::vector<T>&> take = [=, &list](const std::vector<T>& page) {
    list.count += int(page.size());
    const bool isNone = emptyEnds ? page.empty() : list.count == 0;
    isNone ? onNone() : onSuccess(page);
  };
  return SendForPage(list, RequestData::Get(m_requestAddress + path + std::to_string(list.count), accept), onNone,
                     Reading(take, onFailed));
}

RequestPointer VorlixDomain::GetMails(bool isReset, Action<const std::vector<Mail>&> onGetMails, Action<> onNoMoreMail,
                                      Action<int> onFailed) {
  return GetPage("/inboxs/", m_mails, isReset, true, DataFormat::Json, onGetMails, onNoMoreMail, onFailed);
}
void VorlixDomain::GetActivities(bool isReset, Action<const std::vector<BaseActivity>&> onSuccess, Action<> onNotFound,
                                 Action<int> onFailed) {
  GetPage("/activities/cycling/", m_activities, isReset, false, DataFormat::MessagePack, onSuccess, onNotFound,
          onFailed);
}
void VorlixDomain::GetRunningActList(bool isReset, Action<const std::vector<BaseRunningAct>&> onSuccess,
                                     Action<> onNotFound, Action<int> onFailed) {
  GetPage("/activities/running/", m_runs, isReset, false, DataFormat::MessagePack, onSuccess, onNotFound, onFailed);
}
RequestPointer VorlixDomain::GetCyclingAbility(bool isReset, Action<const std::vector<CyclingAbilityData>&> onGetDatas,
                                               Action<> onNoData, Action<int> onFailed) {
  return GetPage("/cyclingability/get/", m_abilities, isReset, true, DataFormat::Json, onGetDatas, onNoData, onFailed);
}

bool VorlixDomain::GetMemberFilter(const std::string& keyword, Action<const std::vector<QueryMember>&> onResponse,
                                   Action<> onNoMember, Action<int> onFailed) {
  const bool isNew = keyword != m_lastKey;
  if (isNew) m_lastKey = keyword, m_foundMembers.count = 0;
  const Action<const std::vector<QueryMember>&> take = [=, this](const std::vector<QueryMember>& members) {
    m_foundMembers.count += int(members.size());
    onResponse(members);
  };
  const std::string uri = fmt::format("{}/member/filter/{}", m_requestAddress, m_foundMembers.count);
  SendForPage(m_foundMembers, RequestData::Post(uri, keyword), onNoMember, Reading(take, onFailed));
  return isNew;
}

// ---- Operations with a form of their own

/// Answers 200 with nothing to read.
static VorlixDomain::OnResponse Plain(Action<> onSuccess, Action<int> onFailed) {
  return [=](const RequestData::Response& response) { response.Code == 200 ? onSuccess() : onFailed(response.Code); };
}

RequestPointer VorlixDomain::CheckNotReadMail(const std::vector<int>& mailIDs, Action<bool> onResponse,
                                              Action<int> onFailed) {
  std::string ids = Replace(Replace(ToJson(mailIDs), "[", "%5B"), "]", "%5D");
  return SendRequest(RequestData::Get(m_requestAddress + "/checkinfo/inbox/" + ids), Reading(onResponse, onFailed));
}

RequestPointer VorlixDomain::RemoveFriendRequest(const std::string& key, Action<> onSuccess, Action<int> onFailed) {
  auto request = RequestData::Delete(m_requestAddress + "/friend/request/" + EscapeUrl(key));
  request->SetRequestHeader("Sender-ID", key);
  return SendRequest(request, Plain(onSuccess, onFailed));
}

RequestPointer VorlixDomain::JoinGroupRide(int id, Action<> onSuccess, Action<> onNotFound, Action<> onJoinFail,
                                           Action<int> onFailed) {
  std::string text = std::to_string(id);
  return SendRequest(RequestData::Put(m_requestAddress + "/groupride/" + text, AsBytes(text), DataFormat::Text),
                     [=](const RequestData::Response& response) {
                       switch (response.Code) {
                         case 200:
                           return onSuccess();
                         case 404:
                           return onNotFound();
                         case 400:
                           return onJoinFail();
                         default:
                           return onFailed(response.Code);
                       }
                     });
}

template <class T>
RequestPointer VorlixDomain::SendPacked(const std::string& path, const T& request, OnResponse onResponse) {
  return SendRequest(RequestData::Put(m_requestAddress + path + std::to_string(request.ID), ToMessagePack(request),
                                      DataFormat::MessagePack, DataFormat::MessagePack),
                     std::move(onResponse));
}
RequestPointer VorlixDomain::UpdateChallengeGroupRide(const ChallengeGroupRideRequest& request,
                                                      Action<const ChallengeGroupRideInfo&> onSuccess,
                                                      Action<int> onFailed) {
  return SendPacked("/groupride/challenge/update/", request, Reading(onSuccess, onFailed));
}
RequestPointer VorlixDomain::UpdateWorkoutGroupRide(const WorkoutGroupRideRequest& request,
                                                    Action<const WorkoutGroupRideInfo&> onSuccess,
                                                    Action<int> onFailed) {
  return SendPacked("/groupride/workout/update/", request, Reading(onSuccess, onFailed));
}

RequestPointer VorlixDomain::GetTrainingWorkoutList(const TrainingWorkoutListRequest& request,
                                                    Action<const TrainingWorkoutListInfo&> onSuccess,
                                                    Action<int> onFailed) {
  auto sent = RequestData::Get(m_requestAddress + "/trainingplan/workouts/" + std::to_string(request.Owner),
                               DataFormat::MessagePack);
  sent->SetRequestHeader("X-TrainingWorkoutListRequest", ToJson(request, JsonStyle::Ascii));
  return SendRequest(sent, Reading(onSuccess, onFailed));
}

RequestPointer VorlixDomain::ClaimMemberReward(Action<> onSuccess, Action<int> onFailed) {
  return SendRequest(RequestData::Put(m_requestAddress + "/mileage/status/", {}), Plain(onSuccess, onFailed));
}

RequestPointer VorlixDomain::GetRoutes(const std::string& useModel, Action<const std::vector<RouteResponse>&> onSuccess,
                                       Action<int> onFailed) {
  auto request = RequestData::Get(Address(m_requestAddress.empty() ? Server::Bootstrap : Server::Game) +
                                  "/routes/v2/on/" + std::string(GetPlatform()));
  request->SetRequestHeader("Use-Model", useModel);
  return SendRequest(request, Reading(onSuccess, onFailed));
}

Step VorlixDomain::RetryUploadSportRecord(LocalRecordData record, Action<const PersonalActivityResponse&> onSuccess,
                                          Action<int> onFailed) {
  constexpr int Created = 201, BadRequest = 400, SignInEnded = 401, Conflict = 409;
  const int member = MemberInfo::ID();
  auto code = std::make_shared<int>(member ? 0 : SignInEnded);
  for (int attempt = 0; attempt <= MAX_RETRY_COUNT; ++attempt) {
    if (attempt > 0) co_await RealSeconds(3);
    if (MemberInfo::ID() != member) co_return;  // the service would take it for somebody else's ride
    if (member) {
      *code = 0;
      Action<const PersonalActivityResponse&> take = [code, onSuccess](const PersonalActivityResponse& saved) {
        *code = Created;
        onSuccess(saved);
      };
      Action<int> note = [code](int answer) {
        if (*code != Created) *code = answer;
      };
      auto request = UploadSportRecord(record, take, note);
      co_await request;
      if (request->GetState() == RequestData::State::Dropped) *code = request->Code;
    }
    if (attempt == 0 && *code != Created) onFailed(*code);
    for (int last : {Created, BadRequest, SignInEnded, Conflict})
      if (*code == last) co_return;
  }
}

}  // namespace vorlix
