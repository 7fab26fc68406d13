#include "app/shell/Recorder.h"

#include "app/core/GraphicsQuality.h"
#include "app/core/MemberInfo.h"
#include "app/core/ThisComputer.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/Folders.h"
#include "app/devices/BleManager.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "app/service/GlucoseMonitor.h"
#include "app/service/VorlixDomain.h"

namespace vorlix {

RecordingContext Recorder::GetContext() {
  RecordingContext now;
  now.dataFolder = DataFolder();
  now.memberId = MemberInfo::ID();
  if (MemberInfo::IsSetMyInfo()) now.member = MemberInfo::Profile();
  now.language = LanguageManager::Instance().GetNowLangKey();
  now.appVersion = GetAppVersion();
  if (VorlixSystem::System) now.minRecordTime = VorlixSystem::System->MinRecordTime;
  now.machine = GetRunningDevice();
  now.quality = VorlixQualitySetProcess::Quality;
  if (GlucoseMonitor::IsExist()) now.glucoseUser = GlucoseMonitor::Instance().GetBionimeID();
  if (auto* manager = BleManager::Instance.Get()) {
    now.speedMode = manager->GetSpeedMode();
    auto chosen = manager->GetBleTypeRecord();
    for (size_t i = 0; i < std::min(chosen.size(), now.devices.size()); ++i)
      if (auto& device = chosen[i])
        now.devices[i] = {device->Manufacturer_name, device->Model_number, device->Peripheral_ID,
                          device->Ant_source() ? SourceType::ANT : SourceType::BLE};
  }
  return now;
}

void Recorder::UploadGlucoseFit(const std::string& fileName, const Bytes& fit) {
  GlucoseMonitor::Instance().UploadFitFile(fileName, fit);
}

Step Recorder::RetryUploadSportRecord(LocalRecordData record, Action<PersonalActivityResponse> onSuccess,
                                      Action<int> onFailed) {
  Action<const PersonalActivityResponse&> take = [onSuccess](const PersonalActivityResponse& saved) {
    onSuccess(saved);
    // Who is back long before his ride sees what it has earned.
    if (auto* system = VorlixSystem::System.Get(); system && system->SimpleInfoUI->IsActive()) system->UpdateCoin();
  };
  return VorlixDomain::Instance()->RetryUploadSportRecord(std::move(record), take, onFailed);
}

}  // namespace vorlix
