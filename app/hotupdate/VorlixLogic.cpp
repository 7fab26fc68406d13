#include "app/hotupdate/VorlixLogic.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/hotupdate/Modules.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/script/Library.h"

namespace vorlix {

void VorlixLogic::Init(LibraryData getLibraryData) {
  m_domain = std::make_unique<Interpreter>(LongestScript);
  m_getLibraryData = std::move(getLibraryData);
  InitializeHotfixModule();
  if (Config::GetBool("debug.service"))
    Guard("debug service", [&] {  // another app may have its port
      m_debug = std::make_unique<DebugService>(*m_domain, int(Config::GetNumber("debug.port", 56000)));
    });
  m_isInit = true;
}

void VorlixLogic::InitializeHotfixModule() {
  for (auto* module : AllModules())
    // One that fails leaves the others as they are.
    Guard(module->LibraryName(), [&] {
      ImportLibrary(module->LibraryName(), module->SymbolName());
      module->Init(m_domain.get());
    });
}

void VorlixLogic::ImportLibrary(const std::string& libName, const std::string& symName) {
  auto data = m_getLibraryData ? m_getLibraryData(libName) : std::nullopt;
  auto symbols = m_getLibraryData ? m_getLibraryData(symName) : std::nullopt;
  Bytes key;
  FromBase64(Config::Get("scripts.publicKey"), key);
  const std::string name = libName.substr(0, libName.find('.'));
  auto lines = data && symbols ? OpenSeal(name, *data, *symbols, key) : std::nullopt;
  if (data && !lines && VorlixSystem::Resource) VorlixSystem::Resource->OnFileBroken.Raise();
  if (!lines) return Log::Warning("Hofix library '{}' is missing.", libName);
  Guard(libName, [&] { m_domain->Load(name, *data, *lines); });
}

Step VorlixLogic::DoCoroutine(const std::string& name, Step step) {
  m_steps[name].push_back(step);
  return StartOn(*this, step);
}

void VorlixLogic::StopDesignedCoroutine(const std::string& name, Step step) {
  auto& steps = m_steps[name];
  auto found = std::find(steps.begin(), steps.end(), step);
  if (found == steps.end()) return;
  steps.erase(found);
  step.Stop();
}

void VorlixLogic::StopAllCoroutine(const std::string& name) {
  for (auto& step : std::exchange(m_steps[name], {})) step.Stop();
}

void VorlixLogic::OnFrame() {
  if (m_debug) m_debug->Poll();
}

void VorlixLogic::Dispose() {
  m_debug.reset();
  for (auto* module : AllModules()) module->Init(nullptr);
  m_domain.reset();
}

void VorlixLogic::Describe(Description<VorlixLogic>& type) {
  type.Function("Instance", std::function<VorlixLogic*()>([] { return VorlixSystem::Logic.Get(); }))
      .Offers<&VorlixLogic::DoCoroutine, &VorlixLogic::StopDesignedCoroutine, &VorlixLogic::StopAllCoroutine,
              &VorlixLogic::GetNowTime, &VorlixLogic::GetYear, &VorlixLogic::GetMonth, &VorlixLogic::GetDay,
              &VorlixLogic::GetDate>();
}
static const Registered<VorlixLogic> registered;

}  // namespace vorlix
