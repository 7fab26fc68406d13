#include "app/training/Ftp.h"

#include "app/core/MemberInfo.h"
#include "app/records/C_PlayerRecord.h"
#include "app/service/KeptNews.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"

namespace vorlix {

constexpr int FtpOfNewMembers = 130, LowestFtp = 75;

int TrainingFtp() {
  const int ftp = MemberInfo::IsSetMyInfo() ? int(MemberInfo::Profile().FTP) : 0;
  return ftp < 1 ? FtpOfNewMembers : ftp;
}

int FtpOfTwentyMinutes(float averageWatts) { return int(averageWatts * 0.95f); }
int UsableFtp(int watts) { return std::max(watts, LowestFtp); }

// ---- What the service hears

/// To a value that the service has yet to hear of.
struct FtpChange {
  int Before = 0, After = 0;
  static void Describe(Description<FtpChange>& type) { type.Offers<&FtpChange::Before, &FtpChange::After>(); }
};

/// An older version of the app may have written something else: that's nothing then.
template <class T>
static T Read(const std::string& news) {
  T kept;
  if (!news.empty()) Guard("kept FTP", [&] { kept = FromJson<T>(news); });
  return kept;
}

static void SetFtp(int watts) {
  MemberProfile profile = MemberInfo::Profile();
  profile.FTP = watts;
  MemberInfo::UpdateProfile(profile);
}

/// Unless it was changed once more, here or on another computer.
static Step SendChange(std::string news, Action<> onHeard, Action<int> onFailed) {
  const auto change = Read<FtpChange>(news);
  const int now = int(MemberInfo::Profile().FTP);
  if (change.After == 0 || (now != change.Before && now != change.After)) co_return onHeard();
  SetFtp(change.After);
  ProfileFTPRequest wish;
  wish.MemberID = MemberInfo::ID();
  wish.FTP = change.After;
  const Action<> hear = [onHeard] {
    Log::Info("FTP 更新成功");
    onHeard();
  };
  co_await VorlixDomain::UpdateProfileFTP(wish, hear, onFailed);
}

/// The service takes each result once. One that it refuses holds up none of the others.
static Step SendResults(std::string news, Action<> onHeard, Action<int> onFailed) {
  for (const AddAbilityInfo& result : Read<std::vector<AddAbilityInfo>>(news)) {
    const auto isDone = std::make_shared<bool>(false);
    const Action<> hear = [isDone] { *isDone = true; };
    const Action<int> fail = [isDone, onFailed](int code) {
      *isDone = KeptNews::IsRefused(code);
      *isDone ? Log::Warning("{} FTP 紀錄失敗", code) : onFailed(code);
    };
    co_await VorlixDomain::AddCyclingAbility(result, hear, hear, fail);
    if (!*isDone) co_return;
  }
  onHeard();
}

static KeptNews& Change() {
  static KeptNews news("ftp", &SendChange);
  return news;
}
static KeptNews& Results() {
  static KeptNews news("ftp_results", &SendResults);
  return news;
}

void SaveFtp(int watts) {
  auto change = Read<FtpChange>(Change().Get());
  if (change.Before == 0) change.Before = int(MemberInfo::Profile().FTP);
  change.After = watts;
  SetFtp(watts);
  Change().Tell(ToJson(change));
}

void KeepFtpResult(int watts) {
  const auto& ride = C_PlayerRecord::RecordFile;
  auto results = Read<std::vector<AddAbilityInfo>>(Results().Get());
  results.push_back({CyclingAbilityType::FTP, float(watts), Clock::UtcNow(), ride ? ride->ActivityID() : 0});
  Results().Tell(ToJson(results));
}

void ResumeFtp() {
  const auto change = Read<FtpChange>(Change().Get());
  if (change.After > 0 && int(MemberInfo::Profile().FTP) == change.Before) SetFtp(change.After);
  Change().GoOn(), Results().GoOn();
}

}  // namespace vorlix
