#include "app/training/Ftp.h"

#include "app/core/MemberInfo.h"
#include "app/records/C_PlayerRecord.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace vorlix {

constexpr int FtpOfNewMembers = 130, LowestFtp = 75;

int TrainingFtp() {
  const int ftp = MemberInfo::IsSetMyInfo() ? int(MemberInfo::Profile().FTP) : 0;
  return ftp < 1 ? FtpOfNewMembers : ftp;
}

int FtpOfTwentyMinutes(float averageWatts) { return int(averageWatts * 0.95f); }
int UsableFtp(int watts) { return std::max(watts, LowestFtp); }

void SaveFtp(int watts) {
  MemberProfile profile = MemberInfo::Profile();
  profile.FTP = watts;
  MemberInfo::UpdateProfile(profile);
  ProfileFTPRequest wish;
  wish.MemberID = MemberInfo::ID();
  wish.FTP = watts;
  VorlixDomain::UpdateProfileFTP(
      wish, [] { Log::Info("FTP 更新成功"); }, [](int code) { Log::Warning("{} FTP 更新失敗", code); });
}

void KeepFtpResult(int watts) {
  const auto& ride = C_PlayerRecord::RecordFile;
  const AddAbilityInfo result{CyclingAbilityType::FTP, float(watts), Clock::UtcNow(), ride ? ride->ActivityID() : 0};
  VorlixDomain::AddCyclingAbility(result, {}, {}, [](int code) { Log::Warning("{} FTP 紀錄失敗", code); });
}

}  // namespace vorlix
