#include "engine/journey/Journey.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>

#include "engine/base/Config.h"
#include "engine/base/Guard.h"
#include "engine/base/values/Text.h"
#include "engine/journey/Wire.h"
#include "engine/net/Http.h"
#include "engine/script/Interpreter.h"

namespace vorlix {
namespace {

constexpr double LongestOperation = 600, LongestStart = 120, LongestEnd = 10;  // real seconds

/// The date on which all journeys begin.
int64_t StartTime() {
  return ParseDate(Config::Get("journey.time", "2025-06-11 08:00:00")).value_or(DateTime{}).UnixMilliseconds();
}

/// As scripts see it: all but nil and false.
bool IsTrue(const Value& value) { return value.GetKind() == Value::Kind::Bool ? value.ToBool() : !value.IsNull(); }

/// The app in its own process.
class App {
 public:
  App(const JourneySetup& setup, int64_t time, const Value& company);
  ~App();
  Wire& GetWire() { return *m_wire; }
  /// Ends it at once, whatever it does.
  void Kill();
  /// Waits until it has ended; what was wrong with its end, or nothing.
  std::string Join(double seconds);

 private:
  std::unique_ptr<Wire> m_wire;
  pid_t m_process = 0;
};

App::App(const JourneySetup& setup, int64_t time, const Value& company) {
  int sockets[2];
  if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, sockets) != 0) throw std::runtime_error("no more sockets");
  fflush(nullptr);  // else both would write what waits
  m_process = fork();
  if (m_process < 0) throw std::runtime_error("no more processes");
  if (m_process == 0) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);  // nobody else would end it
    close(sockets[0]);
    int log = open((setup.Out / "app.log").c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    dup2(log, STDOUT_FILENO);
    dup2(log, STDERR_FILENO);
    Http::Reset();
    int code = 1;
    if (!Guard("app", [&] { code = setup.App(sockets[1]); })) code = 1;
    exit(code);
  }
  close(sockets[1]);
  m_wire = std::make_unique<Wire>(sockets[0]);
  m_wire->Write(Value::Object({{"time", time}, {"company", company}}));
}

App::~App() {
  if (m_process) Kill();
}

void App::Kill() {
  kill(m_process, SIGKILL);
  waitpid(m_process, nullptr, 0);
  m_process = 0;
}

std::string App::Join(double seconds) {
  int status = 0;
  for (; waitpid(m_process, &status, WNOHANG) == 0; seconds -= 0.01) {
    if (seconds < 0) return Kill(), "the app doesn't end, and was killed";
    usleep(10000);
  }
  m_process = 0;
  if (WIFSIGNALED(status)) return fmt::format("the app crashed: {}", strsignal(WTERMSIG(status)));
  return WEXITSTATUS(status) == 0 ? "" : fmt::format("the app ended with code {}", WEXITSTATUS(status));
}

/// The script's side: its operations, and what the app said meanwhile.
class Runner {
 public:
  explicit Runner(const JourneySetup& setup) : m_setup(setup), m_start(StartTime()), m_time(m_start) { DefineOwn(); }
  bool Run();
  void LoadWithSteps(const std::string& script);

 private:
  void DefineOwn();
  void StartApp();
  /// Waits for the app's next word and notes errors on the way.
  Value Listen(double seconds);
  Value Ask(const std::string& operation, Value::List arguments);
  Value Do(const std::string& operation, Value::List arguments);
  void AddParts(const std::string& xml, Value& parts);
  void End();
  void Restart(bool isKill, const std::string& place);
  void ChangeDevice();
  void TakeError(const std::string& error);
  void RaiseErrors();
  void Fail(const std::string& fault);
  void TakeLastPicture();
  void Tell(const std::string& line) const;

  fs::path InFolder(const Value& name) const;
  Value ListFolder(const fs::path& folder) const;
  Value TalkToService(const Value& wish) const;

  const JourneySetup& m_setup;
  Interpreter m_script;
  std::unique_ptr<App> m_app;
  int64_t m_start, m_time;           // Unix milliseconds of the journey
  Value m_company = Value::Array();  // sockets to programs that go on when the app ends: each new one has them too
  struct Expected {
    std::string text;
    bool hasCome = false;  // or needn't
  };
  std::vector<Expected> m_expected;
  std::vector<std::string> m_errors;  // that nobody expected
  int m_failures = 0;
};

void Runner::Tell(const std::string& line) const {
  fmt::print("{:9.1f} s  {}\n", double(m_time - m_start) / 1000, line);
  fflush(stdout);
}

void Runner::Fail(const std::string& fault) {
  ++m_failures;
  fmt::print("FAILED: {}\n", fault);
}

// ---- The app

void Runner::StartApp() {
  m_app = std::make_unique<App>(m_setup, m_time, m_company);
  Value hello = Listen(LongestStart);
  for (auto& name : hello["operations"].Items())
    m_script.Define(name.ToText(), [this, operation = name.ToText()](Arguments given) {
      return Do(operation, {given.begin(), given.end()});
    });
  RaiseErrors();
}

void Runner::TakeError(const std::string& error) {
  for (auto& expected : m_expected)
    if (error.find(expected.text) != error.npos) return void(expected.hasCome = true);
  m_errors.push_back(error);
}

void Runner::RaiseErrors() {
  if (m_errors.empty()) return;
  auto errors = std::exchange(m_errors, {});
  for (auto& error : errors) Fail("an error in the log: " + error);
  throw std::runtime_error("the app's log has an error that the journey didn't expect");
}

Value Runner::Listen(double seconds) {
  while (auto said = m_app->GetWire().Read(seconds)) {
    if (auto& error = (*said)["error"]; !error.IsNull()) {
      TakeError(error.ToText());
      continue;
    }
    if (auto& name = (*said)["keep"]; !name.IsNull()) {
      m_company.Add(Value::Object({{"name", name}, {"socket", m_app->GetWire().TakeSocket()}}));
      continue;
    }
    m_time = std::max(m_time, (*said)["time"].ToInteger());
    return *said;
  }
  std::string end = m_app->Join(LongestEnd);
  m_app.reset();
  auto log = Split(Trim(ReadFile(m_setup.Out / "app.log").value_or("")), "\n");
  throw std::runtime_error(fmt::format("{}; its last words: {}", end.empty() ? "the app has ended" : end, log.back()));
}

Value Runner::Ask(const std::string& operation, Value::List arguments) {
  if (!m_app) throw std::runtime_error("the app has ended; restart() starts it again");
  m_app->GetWire().Write(Value::Object({{"do", operation}, {"with", std::move(arguments)}}));
  Value answer = Listen(LongestOperation);
  RaiseErrors();
  if (!answer["fault"].IsNull()) throw std::runtime_error(answer["fault"].ToText());
  return answer["value"];
}

/// The fragments that a page includes, from beside the script or from those of the app, since ./run starts
/// in the project's folder.
void Runner::AddParts(const std::string& xml, Value& parts) {
  for (size_t at = xml.find("<include src=\""); at != xml.npos; at = xml.find("<include src=\"", at + 1)) {
    const std::string name = xml.substr(at + 14, xml.find('"', at + 14) - at - 14);
    const fs::path folder = m_setup.Script.parent_path();
    auto text = ReadFile(folder / name);
    if (!text) text = ReadFile(fs::path("content/templates") / name);
    if (!text || !parts[name].IsNull()) continue;
    parts.Set(name, *text);
    AddParts(*text, parts);
  }
}

/// What the app does is told; where somebody only looks, no time passes and there's a result.
Value Runner::Do(const std::string& operation, Value::List arguments) {
  std::string line = operation;
  for (auto& argument : arguments) line += " " + (argument.Size() ? ToJson(argument) : argument.ToText());
  if (operation == "picture" && !arguments.empty()) {
    arguments[0] = InFolder(arguments[0]).string();
  } else if (operation == "open" && !arguments.empty()) {
    auto file = m_setup.Script.parent_path() / arguments[0].ToText();
    auto text = ReadFile(file);
    if (!text) throw std::runtime_error("there's no " + file.string());
    Value parts = Value::Object();
    AddParts(*text, parts);
    arguments.resize(1);
    arguments.emplace_back(*text);
    arguments.emplace_back(parts);
  }
  const int64_t before = m_time;
  Value result = Ask(operation, std::move(arguments));
  if (m_time > before || result.IsNull()) Tell(line);
  return result;
}

/// As when a person closes the window.
void Runner::End() {
  if (!m_app) return;
  m_app->GetWire().Write(Value::Object({{"do", "quit"}}));
  while (auto said = m_app->GetWire().Read(LongestEnd))
    if (auto& error = (*said)["error"]; !error.IsNull()) TakeError(error.ToText());
  std::string fault = m_app->Join(LongestEnd);
  m_app.reset();
  if (!fault.empty()) throw std::runtime_error(fault);
  RaiseErrors();
}

/// The configuration says where the app begins: in the place that was asked for, else as usual.
void Runner::Restart(bool isKill, const std::string& place) {
  Tell(isKill ? "kill" : "restart");
  if (isKill && m_app)
    m_app->Kill();
  else
    End();
  m_app.reset();
  m_time += 1000;
  place.empty() ? unsetenv("VORLIX_START_PLACE") : setenv("VORLIX_START_PLACE", place.c_str(), 1);
  StartApp();
}

/// What an app knows is what lies in its folder.
void Runner::ChangeDevice() {
  End();
  const fs::path app = m_setup.Out / "app", other = m_setup.Out / "other device", aside = m_setup.Out / "aside";
  fs::rename(app, aside);
  if (fs::exists(other)) fs::rename(other, app);
  fs::rename(aside, other);
  m_time += 1000;
  StartApp();
}

// ---- What needs no app

fs::path Runner::InFolder(const Value& name) const {
  fs::path path = fs::path(name.ToText()).lexically_normal();
  if (path.is_absolute() || path.string().starts_with("..")) throw std::runtime_error("a journey stays in its folder");
  return m_setup.Out / path;
}

Value Runner::ListFolder(const fs::path& folder) const {
  std::vector<std::string> names;
  std::error_code error;  // a folder that isn't there has no files
  for (auto& entry : fs::recursive_directory_iterator(folder, error))
    if (entry.is_regular_file()) names.push_back(entry.path().lexically_relative(folder));
  std::sort(names.begin(), names.end());
  Value list = Value::Array();
  for (auto& name : names) list.Add(name);
  return list;
}

Value Runner::TalkToService(const Value& wish) const {
  if (m_setup.Service.empty()) throw std::runtime_error("this journey has no service");
  std::string address = m_setup.Service + "/test/";
  auto request = wish.Size() == 0         ? Http::Get(address + "requests")
                 : wish["reset"].ToBool() ? Http::Post(address + "reset", "{}", "application/json")
                                          : Http::Post(address + "fault", ToJson(wish), "application/json");
  request->TimeOut = 10;
  request->Send();
  while (!request->IsDone()) Http::Poll(0.1);
  if (!request->IsSuccess()) throw std::runtime_error("the service doesn't take this: " + request->Error);
  return wish.Size() == 0 ? FromJson(request->Reply)["response_data"] : Value();
}

void Runner::DefineOwn() {
  auto at = [](Arguments given, size_t index) { return index < given.size() ? given[index] : Value(); };
  m_script.Define("check", [=](Arguments given) {
    if (IsTrue(at(given, 0))) return Value();
    throw std::runtime_error("this doesn't hold: " + at(given, 1).ToText("(nothing was said about it)"));
  });
  m_script.Define("wait_until", [=, this](Arguments given) {
    auto condition = at(given, 0).AsFunction();
    if (!condition) throw std::runtime_error("wait_until takes a function and seconds");
    const int64_t end = m_time + int64_t(at(given, 1).ToNumber(10) * 1000);
    while (!IsTrue(condition->Call({}))) {
      if (m_time >= end) throw std::runtime_error("what was waited for didn't happen");
      Ask("run_for", {0.1});
    }
    return Value();
  });
  m_script.Define("expect_error", [=, this](Arguments given) {
    m_expected.push_back({at(given, 0).ToText(), IsTrue(at(given, 1))});
    return Value();
  });
  m_script.Define("restart", [=, this](Arguments given) { return Restart(false, at(given, 0).ToText()), Value(); });
  m_script.Define("kill", [=, this](Arguments given) { return Restart(true, at(given, 0).ToText()), Value(); });
  m_script.Define("change_device", [this](Arguments) { return ChangeDevice(), Value(); });
  m_script.Define("files", [=, this](Arguments given) { return ListFolder(InFolder(at(given, 0))); });
  m_script.Define("read", [=, this](Arguments given) {
    auto content = ReadFile(InFolder(at(given, 0)));
    if (!content) throw std::runtime_error("there's no file " + at(given, 0).ToText());
    return Value(*content);
  });
  m_script.Define("put", [=, this](Arguments given) {
    auto file = InFolder(at(given, 0));
    fs::create_directories(file.parent_path());
    return WriteFile(file, at(given, 1).ToText()), Value();
  });
  m_script.Define("service", [=, this](Arguments given) { return TalkToService(at(given, 0)); });
}

// ---- The whole

/// What was seen when it failed.
void Runner::TakeLastPicture() {
  if (!m_app) return;
  try {
    Ask("picture", {(m_setup.Out / "failed.png").string()});
    fmt::print("{} shows what was seen then.\n", (m_setup.Out / "failed.png").string());
  } catch (const std::exception&) {
    // the app is past that
  }
}

/// What journeys share lies in the folder "steps" beside them, or beside the folder that they're in.
void Runner::LoadWithSteps(const std::string& script) {
  std::string all;
  LineMap lines;
  int line = 1;
  auto add = [&](const std::string& name, const std::string& text) {
    lines[line] = name;
    all += text + "\n";
    line += int(std::count(text.begin(), text.end(), '\n')) + 1;
  };
  const fs::path folder = m_setup.Script.parent_path();
  const fs::path shared = fs::exists(folder / "steps") ? folder / "steps" : folder / "../steps";
  for (auto& steps : ListFiles(shared, ".lua")) add(steps.filename(), ReadFile(steps).value_or(""));
  add(m_setup.Script.filename(), script);
  m_script.Load("journey", all, lines);  // another name than any of its files: faults name those
}

bool Runner::Run() {
  try {
    auto text = ReadFile(m_setup.Script);
    if (!text) throw std::runtime_error("there's no journey " + m_setup.Script.string());
    StartApp();
    LoadWithSteps(*text);
    End();
    for (auto& expected : m_expected)
      if (!expected.hasCome) throw std::runtime_error("no error came with the text: " + expected.text);
  } catch (const std::exception& fault) {
    Fail(fault.what());
    TakeLastPicture();
  }
  return m_failures == 0;
}

}  // namespace

bool RunJourney(const JourneySetup& setup) {
  fs::create_directories(setup.Out);
  const bool hasHeld = Runner(setup).Run();
  fmt::print("{} {}. What it left is in {}.\n", setup.Script.string(), hasHeld ? "held" : "FAILED", setup.Out.string());
  return hasHeld;
}

}  // namespace vorlix
