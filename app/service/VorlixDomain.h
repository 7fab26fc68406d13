// The client of the app's own service: where it is, who is signed in, how far away it is, and every operation of it.
#pragma once
#include <string>
#include <string_view>

#include "app/service/Endpoints.h"
#include "engine/scene/Component.h"
#include "sport/service/Mails.h"

namespace vorlix {

enum class AppLocation { global, cn };
enum class AppBuildVersion { Local, Dev, Test, Official };

class VorlixDomain : public Component, public MemberEndpoints, public RideEndpoints, public TrainingEndpoints {
 public:
  static constexpr int MAX_PING_COUNT = 5, MAX_RETRY_COUNT = 10;

  // Set by the boot scene.
  AppLocation Location = AppLocation::global;
  vorlix::AppBuildVersion AppBuildVersion = vorlix::AppBuildVersion::Local;
  int TimeOut = 10;  // seconds

  static VorlixDomain* Instance() { return s_instance.Get(); }
  static std::string GetToken() { return Instance() ? Instance()->VorlixToken : ""; }
  /// Writes into a request who sends it.
  static void Identify(HttpRequest& http);

  std::string VorlixToken;
  VersionInfo AppInfo;
  VorlixConfig Config;
  std::optional<ServerInfo> CurrentServerInfo;

  // What the whole app has to react to; the shell binds these.
  Event<> OnGetInvalidResponse;  // the sign-in has ended
  Event<> OnServerTimeOut;
  Event<std::string> OnVersionOutdated;  // with the newest version
  Event<> OnVersionNotFound;

  // ---- Servers
  void SetServerLocation(int serverId);
  void SetMinServerLocation();
  ServerInfo GetServerByID(int serverId) const;
  /// None when no server is open.
  std::optional<ServerInfo> GetMinPingOpenServer() const;
  bool IsSelectLocation() const { return CurrentServerInfo.has_value(); }
  Step CheckAllPing();
  void Ping(Action<> onFinish);
  Step GetPingCheck(Action<> onFinish);
  static int GetPingLevel(int ping) { return ping <= 100 ? 0 : ping <= 300 ? 1 : 2; }
  static Colour GetPingColor(int ping);

  // ---- Version and sign-in
  RequestPointer GetVersion(int branch, Action<const VersionInfo&> onSuccess, Action<DateTime> onMaintenanced,
                            Action<> onMovedPermanently, Action<int> onFailed);
  RequestPointer GetLatestVersion(Action<const VersionInfo&> onSuccess, Action<DateTime> inMaintenance,
                                  Action<int> onFailed);
  /// What addresses and headers call the platform of this build.
  static std::string_view GetPlatform() { return "Linux"; }
  std::string GetVersion() const;
  RequestPointer Login(GeneralLoginRequest request, Action<const AccountResponse&> onResponse);
  RequestPointer SNSLogin(SNSLoginRequest request, Action<const AccountResponse&> onResponse);
  RequestPointer Register(GeneralRegisterRequest request, Action<const PersonalMemberInfo&> onResponse,
                          Action<AccountFailReason, const std::string&> onFailed);
  RequestPointer SNSRegister(SNSRegisterRequest request, Action<const PersonalMemberInfo&> onResponse,
                             Action<AccountFailReason, const std::string&> onFailed);
  /// None when nobody is signed in.
  RequestPointer Logout(Action<int> onFailed = {});
  void ForgetPassword(const std::string& address, const std::string& lang, Action<> onSuccess, Action<int> onFailed);
  void ResendMail(const std::string& address, const std::string& lang, Action<> onSuccess, Action<int> onFailed);
  // Each opens the page that links an account of that service.
  void BindingApple(int memberID) { OpenBindingPage("apple", memberID); }
  void BindingGoogle(int memberID) { OpenBindingPage("google", memberID); }
  void BindingStrava(int memberID) { OpenBindingPage("strava", memberID); }
  /// A page for the browser, by the text that has its address: "[SERVICE]" stands for that of the service.
  void OpenPage(const std::string& textKey);
  /// Opens the page on which an account of another service signs in. What it finds out goes to the address `redirect`,
  /// together with `state`.
  void OpenSignInPage(const std::string& provider, const std::string& redirect, const std::string& state);

  // ---- Lists that come page by page, and other operations with a memory
  RequestPointer GetMails(bool isReset, Action<const std::vector<Mail>&> onGetMails, Action<> onNoMoreMail,
                          Action<int> onFailed);
  RequestPointer CheckNotReadMail(const std::vector<int>& mailIDs, Action<bool> onResponse, Action<int> onFailed);
  /// True when the keyword begins a new search.
  bool GetMemberFilter(const std::string& keyword, Action<const std::vector<QueryMember>&> onResponse,
                       Action<> onNoMember, Action<int> onFailed);
  void ResetFilter() { m_lastKey.clear(); }
  void GetActivities(bool isReset, Action<const std::vector<BaseActivity>&> onSuccess, Action<> onNotFound,
                     Action<int> onFailed);
  void GetRunningActList(bool isReset, Action<const std::vector<BaseRunningAct>&> onSuccess, Action<> onNotFound,
                         Action<int> onFailed);
  RequestPointer GetCyclingAbility(bool isReset, Action<const std::vector<CyclingAbilityData>&> onGetDatas,
                                   Action<> onNoData, Action<int> onFailed);
  RequestPointer RemoveFriendRequest(const std::string& key, Action<> onSuccess, Action<int> onFailed);
  RequestPointer JoinGroupRide(int id, Action<> onSuccess, Action<> onNotFound, Action<> onJoinFail,
                               Action<int> onFailed);
  RequestPointer UpdateChallengeGroupRide(const ChallengeGroupRideRequest& request,
                                          Action<const ChallengeGroupRideInfo&> onSuccess, Action<int> onFailed);
  RequestPointer UpdateWorkoutGroupRide(const WorkoutGroupRideRequest& request,
                                        Action<const WorkoutGroupRideInfo&> onSuccess, Action<int> onFailed);
  RequestPointer GetTrainingWorkoutList(const TrainingWorkoutListRequest& request,
                                        Action<const TrainingWorkoutListInfo&> onSuccess, Action<int> onFailed);
  RequestPointer ClaimMemberReward(Action<> onSuccess, Action<int> onFailed);
  RequestPointer GetRoutes(const std::string& useModel, Action<const std::vector<RouteResponse>&> onSuccess,
                           Action<int> onFailed);
  /// Sends a finished ride and, when that fails, up to ten times more, 3 s apart, unless the answer won't change. The
  /// first failure is told, whatever it is, and success whenever it comes.
  Step RetryUploadSportRecord(LocalRecordData record, Action<const PersonalActivityResponse&> onSuccess,
                              Action<int> onFailed);

  // ---- Texts
  static bool IsValidEmail(const std::string& email);
  static bool IsValidPassword(const std::string& password) { return vorlix::IsValidPassword(password); }
  static std::string ConvertUrlText(std::string text);

  // ---- What all operations go through
  using OnResponse = std::function<void(const RequestData::Response&)>;
  RequestPointer SendRequest(RequestPointer request, OnResponse onResponse);
  std::string Address(Server server) const;

  void OnCreated() override;
  void OnAppQuitting() override;
  static void Describe(Description<VorlixDomain>& type);

 private:
  void OpenBindingPage(std::string provider, int memberID);
  Step RunRequest(RequestPointer request, OnResponse onResponse);
  Step RunWebApi(HttpPointer http, Action<> onSuccess, Action<int> onFailed);
  void EndSignIn();
  void Choose(const std::optional<ServerInfo>& server);
  /// How far a list has come that is fetched page by page. Only the newest request for a list is answered: an older one
  /// asked for the same page, or for a list that has begun anew since.
  struct PagedList {
    int count = 0;
    RequestPointer underWay = nullptr;
  };
  RequestPointer SendForPage(PagedList& list, RequestPointer request, Action<> onNone, OnResponse onPage);
  template <class T>
  RequestPointer GetPage(const std::string& path, PagedList& list, bool isReset, bool emptyEnds,
                         RequestData::DataFormat accept, Action<const std::vector<T>&> onSuccess, Action<> onNone,
                         Action<int> onFailed);
  template <class T>
  RequestPointer SendPacked(const std::string& path, const T& request, OnResponse onResponse);

  std::string m_domainAddress, m_webApiAddress, m_requestAddress, m_lastKey;
  PagedList m_mails, m_foundMembers, m_activities, m_runs, m_abilities;
  static inline Ref<VorlixDomain> s_instance;
};

}  // namespace vorlix
