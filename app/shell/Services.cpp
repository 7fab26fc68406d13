// What the services of the app's rooms have to know of each other.
#include "app/core/C_SoundManager.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/Catalogues.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/BleManager.h"
#include "app/hotupdate/VorlixLogic.h"
#include "app/records/C_PlayerRecord.h"
#include "app/ride/RideSystem.h"
#include "app/shell/Recorder.h"
#include "engine/base/Log.h"
#include "engine/scene/Object.h"
#include "sport/roads/RoadSurfaceConfig.h"
#include "sport/service/Routes.h"

namespace vorlix {

static std::vector<float> GradesOf(const std::string& trainer) {
  std::vector<float> grades;
  if (auto known = SlopeInfo::Data().GetTrainerData(trainer))
    for (auto& one : known->grade_data) grades.push_back(one.calibration_grade);
  return grades;
}

void VorlixSystem::BindServices() {
  Resource->IsGetLocalResource = ResourcePath == ResourceSource::Local;
  Resource->OnLibraries = {Logic.Get(), &VorlixLogic::Init};
  Resource->OnFileBroken.Add({this, &VorlixSystem::OnFileBroken});
  Resource->OnPathNotExist.Add({this, [this] {
                                  CloseLoading();
                                  OnResourcesBroken();
                                }});
  Resource->OnLoadingProgressChange.Add({this, &VorlixSystem::SetNormalLoadingInfo});
  Resource->OnWaitingForPicture.Add(
      {this, [this](bool isWaiting) { isWaiting ? OpenLightLoading() : CloseLightLoading(); }});
  RoadSurfaceConfig::SetSource([] { return Resource ? Resource->GetConfig("RoadSurfaceCrr") : ""; });

  if (auto* sounds = GetObject().GetBelow<C_SoundManager>(true))
    sounds->FindClip = [](const std::string& name) { return Resource ? Resource->GetAudioClip(name) : nullptr; };

  static Recorder recorder;
  C_PlayerRecord::Host = &recorder;
}

/// They stand below the central object, so they're there a moment later.
void VorlixSystem::BindDevices() {
  auto& devices = *BleManager::Instance;
  devices.GetRiderWeight = [] { return MemberInfo::IsSetMyInfo() ? MemberInfo::Profile().Weight : 75.f; };
  devices.GetTrainerGrades = &GradesOf;
  devices.FitnessCompany = {this, &VorlixSystem::OnDeviceChange};
  devices.SmartTrainerInfo = {this, [](std::string maker, bool isConnected) {
                                if (maker.empty()) return Log::Error("連線裝置權限標籤為空值");
                                Log::Info("{} {}", maker, isConnected);
                              }};
  devices.GetRideSport = &RideSystem::GetCurrentSport;
}

}  // namespace vorlix
