#include "app/shell/Recorder.h"

#include "app/core/ThisComputer.h"
#include "app/core/Folders.h"
#include "app/core/GraphicsQuality.h"
#include "app/core/LanguageManager.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/devices/BleManager.h"
#include "app/service/VorlixDomain.h"

namespace vorlix {

RecordingContext Recorder::GetContext() {
  RecordingContext now;
  now.dataFolder = DataFolder();
  now.memberId = MemberInfo::ID();
  now.member = MemberInfo::Profile();
  now.language = LanguageManager::Instance().GetNowLangKey();
  now.appVersion = GetAppVersion();
  if (VorlixSystem::System) now.minRecordTime = VorlixSystem::System->MinRecordTime;
  now.machine = GetRunningDevice();
  now.quality = VorlixQualitySetProcess::Quality;
  if (auto* manager = BleManager::Instance.Get()) {
    now.speedMode = manager->GetSpeedMode();
    auto chosen = manager->GetBleTypeRecord();
    for (size_t i = 0; i < std::min(chosen.size(), now.devices.size()); ++i)
      if (auto& device = chosen[i])
        now.devices[i] = {device->Manufacturer_name, device->Model_number, device->Peripheral_ID, device->Ble_source};
  }
  return now;
}

void Recorder::RetryUploadSportRecord(const LocalRecordData& record, Action<PersonalActivityResponse> onSuccess,
                                      Action<int> onFailed) {
  VorlixDomain::Instance()->RetryUploadSportRecord(
      record, [onSuccess](const PersonalActivityResponse& saved) { onSuccess(saved); }, onFailed);
}

}  // namespace vorlix
