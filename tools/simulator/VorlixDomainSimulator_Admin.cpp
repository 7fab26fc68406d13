#include "tools/simulator/VorlixDomainSimulator_Admin.h"

#include "app/core/ThisComputer.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"

namespace vorlix::VorlixSimulatorSpace {
namespace {

constexpr const char* MEMBER_ID = "42";
constexpr double LongTimeOut = 30, RetryGap = 3;  // seconds

}  // namespace

Step VorlixDomainSimulator_Admin::SendRequest(RequestPointer request, double timeOut,
                                              Action<const RequestData::Response&> onResponse) {
  auto http = request->GetHttp();
  http->SetHeader("Vorlix-ID", MEMBER_ID);
  http->SetHeader("Authorization", "Vorlix-World " + Config::Get("service.admin"));
  http->SetHeader("X-App-Platform", "Linux");
  http->SetHeader("X-App-Version", GetAppVersion());
  http->SetHeader("Cache-Control", "no-cache, no-store");
  http->SetHeader("Pragma", "no-cache");
  http->TimeOut = timeOut;
  co_await http->Send();
  if (request->IsStop()) co_return;
  const auto response = request->DeserializeObject();
  if (response.Code == 401) {
    Log::Error("未認證狀態 {}", Http::WithoutQuery(http->Address));
  } else if (response.Code == 408) {
    Log::Error("回應超過時間");
  } else if (response.Code != 426 && response.Code != 501) {
    onResponse(response);
  }
}

Step VorlixDomainSimulator_Admin::GetMemberPrecise(std::string keyword, std::string condition,
                                                   Action<const QueryMember&> onFound, Action<> onNotFound,
                                                   Action<int> onFailed) {
  const Value wish = Value::Object({{"filter", keyword}, {"condition", condition}});
  auto request = RequestData::Post(m_requestAddress + "/member/filter/", ToJson(wish));
  request->SetRequestHeader("Content-Type", "application/x-www-form-urlencoded");
  return SendRequest(request, TIME_OUT, [=](const RequestData::Response& response) {
    if (response.Code == 404) return onNotFound();
    response.Code == 200 ? onFound(FromValue<QueryMember>(response.Data)) : onFailed(response.Code);
  });
}

Step VorlixDomainSimulator_Admin::GetCompetitions(Action<const std::vector<Competition>&> onList, Action<> onNone,
                                                  Action<int> onFailed) {
  return SendRequest(
      RequestData::Get(m_requestAddress + "/competitions/"), TIME_OUT, [=](const RequestData::Response& response) {
        if (response.Code == 404) return onNone();
        response.Code == 200 ? onList(FromValue<std::vector<Competition>>(response.Data)) : onFailed(response.Code);
      });
}

/// For answers whose record may be unreadable: that's a failure with 500.
template <class T>
static void Decode(const RequestData::Response& response, int success, const Action<const T&>& onSuccess,
                   const Action<int>& onFailed) {
  if (response.Code != success) {
    Log::Error("{}", ToJson(response.Data));
    return onFailed(response.Code);
  }
  bool isDone = false;
  Guard("answer of the service", [&] { onSuccess(FromValue<T>(response.Data)), isDone = true; });
  if (!isDone) onFailed(500);
}

Step VorlixDomainSimulator_Admin::GetChallengeGroupRide(int id, Action<const ChallengeGroupRideInfo&> onSuccess,
                                                        Action<int> onFailed) {
  return SendRequest(RequestData::Get(fmt::format("{}/groupride/challenge/{}", m_requestAddress, id),
                                      RequestData::DataFormat::MessagePack),
                     LongTimeOut, [=](const RequestData::Response& response) {
                       Decode<ChallengeGroupRideInfo>(response, 200, onSuccess, onFailed);
                     });
}

Step VorlixDomainSimulator_Admin::UploadSportRecord(LocalRecordData record,
                                                    Action<const PersonalActivityResponse&> onSuccess,
                                                    Action<int> onFailed) {
  auto request = RequestData::Put(m_requestAddress + "/sportrecord/", ToMessagePack(record),
                                  RequestData::DataFormat::MessagePack, RequestData::DataFormat::MessagePack);
  return SendRequest(request, LongTimeOut, [=](const RequestData::Response& response) {
    Log::Info("上傳機器人紀錄完畢 {}", response.Code);
    Decode<PersonalActivityResponse>(response, 201, onSuccess, onFailed);
  });
}

Step VorlixDomainSimulator_Admin::RetryUploadSportRecord(LocalRecordData record,
                                                         Action<const PersonalActivityResponse&> onSuccess,
                                                         Action<int> onFailed) {
  return UploadSportRecord(record, onSuccess, [=, this](int code) {
    RetryUpload(record);
    onFailed(code);
  });
}

Step VorlixDomainSimulator_Admin::RetryUpload(LocalRecordData record) {
  auto isDone = std::make_shared<bool>(false);
  Action<const PersonalActivityResponse&> onSuccess = [isDone](const PersonalActivityResponse&) { *isDone = true; };
  for (int i = 0; i < MAX_RETRY_COUNT && !*isDone; ++i) {
    co_await RealSeconds(RetryGap);
    Step upload = UploadSportRecord(record, onSuccess, {});
    co_await upload.Outcome();
  }
}

void VorlixDomainSimulator_Admin::Describe(Description<VorlixDomainSimulator_Admin>&) {}
static const Registered<VorlixDomainSimulator_Admin> registered;

}  // namespace vorlix::VorlixSimulatorSpace
