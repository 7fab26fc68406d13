#include "app/core/Companions.h"

#include "app/core/VorlixResource.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/World.h"

namespace vorlix {

// ---- Permissions

void MobilePermission::OnStarted() {
  AndroidAPINnm = System.ApiLevel;
  Log::Info("權限: API {}", AndroidAPINnm);
  constexpr std::string_view location = "android.permission.ACCESS_FINE_LOCATION";
  System.Request(location);
  if (!System.IsGranted(location)) System.Request(location);
  AskUntilGranted();
}

/// False when it has to be asked for.
bool MobilePermission::Ask(std::string_view permission, std::string_view note) {
  if (System.IsGranted(permission)) return true;
  System.Request(permission);
  if (!note.empty()) Log::Info("{}", note);
  return false;
}

Step MobilePermission::AskUntilGranted() {
  constexpr int FirstWithBluetooth = 31;
  while (startPermission) {
    co_await Seconds(0.1);
    bool isGranted = Ask("android.permission.RECORD_AUDIO");
    if (AndroidAPINnm >= FirstWithBluetooth) {
      isGranted &= Ask("android.permission.BLUETOOTH_SCAN", "權限:搜尋");
      isGranted &= Ask("android.permission.BLUETOOTH_CONNECT", "權限:連線");
    }
    if (isGranted) startPermission = false;
  }
}

void MobilePermission::Describe(Description<MobilePermission>& type) {
  type.Field("startPermission", &MobilePermission::startPermission);
}

// ---- The avatars' light

void VorlixUILightSystem::CreateSingleLight(const std::string& name) {
  Log::Info("設定人物光源={}", name);
  if (m_singleLight && m_singleLight->GetName() == name) return;
  DeleteSingleLight();
  auto* resource = World::FindFirst<VorlixResource>();
  auto light = resource ? resource->GetPrefab(name) : nullptr;
  if (!light) return;
  Object& made = light->Make(nullptr);
  made.SetName(name);
  made.SetWorldPosition(Vec3(0));
  m_singleLight = made;
}

void VorlixUILightSystem::DeleteSingleLight() {
  if (m_singleLight) m_singleLight->Destroy();
  m_singleLight = nullptr;
}

void VorlixUILightSystem::SetSingleLightPosition(float x, float y, float z) {
  if (m_singleLight) m_singleLight->SetWorldPosition({x, y, z});
}

void VorlixUILightSystem::Describe(Description<VorlixUILightSystem>& type) {
  type.Offers<&VorlixUILightSystem::CreateSingleLight, &VorlixUILightSystem::DeleteSingleLight,
              &VorlixUILightSystem::SetSingleLightPosition>();
}

// ---- A running update

static void ShowText(Text& text, const std::string& value) {
  text.SetActive(!value.empty());
  text.SetText(value);
}

void VorlixUIManager::StartHotFix() {
  m_hotFix.HotFixPage->SetActive(true);
  m_hotFix.Progress->SetPosition({0, 0});
  m_hotFix.Description->SetText("");
  m_hotFix.Size->SetText("");
}

void VorlixUIManager::SetHotFixInfo(const std::string& description, float progress, const std::string& current,
                                    const std::string& total, const std::string& unit) {
  ShowText(*m_hotFix.Description, description);
  // The bar slides in from the left of a mask.
  m_hotFix.Progress->SetPosition({std::clamp(progress, 0.f, 1.f) * m_hotFix.Progress->GetWidth(), 0});
  bool isKnown = !current.empty() && !total.empty();
  ShowText(*m_hotFix.Size,
           isKnown ? Fill("<color=#ff00a0>{0} {2}</color> / {1} {2}", {current, total, unit}) : std::string());
}

void VorlixUIManager::EndHotFix() { m_hotFix.HotFixPage->SetActive(false); }

void HotFix::Describe(vorlix::Description<HotFix>& type) {
  type.Offers<&HotFix::HotFixPage, &HotFix::Progress, &HotFix::Description, &HotFix::Size>();
}

void VorlixUIManager::Describe(Description<VorlixUIManager>& type) {
  type.Field("HotFix", &VorlixUIManager::m_hotFix)
      .Operation("StartHotFix", &VorlixUIManager::StartHotFix)
      .Operation("SetHotFixInfo", &VorlixUIManager::SetHotFixInfo)
      .Operation("EndHotFix", &VorlixUIManager::EndHotFix)
      .Operation("StartSceneLoading", &VorlixUIManager::StartSceneLoading);
}
static const Registered<MobilePermission, VorlixUILightSystem, VorlixUIManager> registered;

}  // namespace vorlix
