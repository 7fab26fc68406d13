// Hosts the logic that arrives with the app's resources: its libraries run in one interpreter, and the rest of the app
// reaches them through the modules in Modules.h.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/scene/Component.h"
#include "engine/script/DebugService.h"
#include "engine/script/Interpreter.h"

namespace vorlix {

class VorlixLogic : public Component {
 public:
  static constexpr double LongestScript = 5;  // seconds: the app stands still meanwhile
  /// The bytes of a resource file by name; none when it's missing.
  using LibraryData = std::function<std::optional<std::string>(const std::string& name)>;

  /// Makes the interpreter and all modules. Once, at the end of the resource initialisation.
  void Init(LibraryData getLibraryData);
  bool IsLogicInit() const { return m_isInit; }
  Interpreter* GetDomain() const { return m_domain.get(); }

  /// Loads a library whose symbols and signature are in order. Any other counts as missing, with a warning.
  void ImportLibrary(const std::string& libName, const std::string& symName);

  // Steps by name and dates, for scripts: DoCoroutine("search", start(function() … end)).
  Step DoCoroutine(const std::string& name, Step step);
  void StopDesignedCoroutine(const std::string& name, Step step);
  void StopAllCoroutine(const std::string& name);
  static DateTime GetNowTime() { return Clock::Now(); }
  static int GetYear(DateTime date) { return date.Split().year; }
  static int GetMonth(DateTime date) { return date.Split().month; }
  static int GetDay(DateTime date) { return date.Split().day; }
  static DateTime GetDate(DateTime date) { return {date.ticks - date.ticks % (86'400 * DateTime::TicksPerSecond)}; }

  void OnFrame() override;
  void OnAppQuitting() override { Dispose(); }
  void OnDestroyed() override { Dispose(); }
  static void Describe(Description<VorlixLogic>& type);

 private:
  void InitializeHotfixModule();
  void Dispose();
  std::unique_ptr<Interpreter> m_domain;
  std::unique_ptr<DebugService> m_debug;
  LibraryData m_getLibraryData;
  std::map<std::string, std::vector<Step>> m_steps;
  bool m_isInit = false;
};

}  // namespace vorlix
