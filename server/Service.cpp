#include "server/Service.h"

#include <fmt/chrono.h>
#include <httplib.h>
#include <snappy.h>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/Config.h"
#include "engine/base/Files.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "server/Sample.h"
#include "server/base/Call.h"
#include "server/base/Faults.h"
#include "server/base/Secrets.h"
#include "server/riding/GroupRides.h"
#include "server/riding/Races.h"
#include "server/riding/Rooms.h"

namespace vorlix {
namespace {

constexpr std::string_view TokenKind = "Vorlix-World ";

/// The parts of a path, their percent escapes undone one by one, so that an escaped slash stays inside its part.
std::vector<std::string> PathParts(std::string_view address) {
  std::vector<std::string> parts;
  for (auto& part : Split(address.substr(0, address.find('?')), "/"))
    if (!part.empty()) parts.push_back(UnescapeUrl(part));
  return parts;
}

/// Whether the path fits the row, with what stands at its braces.
bool Fits(const Endpoint& row, const std::vector<std::string>& path, std::vector<std::string>& open) {
  open.clear();
  size_t place = 0;
  for (auto& part : Split(row.path, "/")) {
    if (part.empty()) continue;
    if (place == path.size()) return false;
    if (part[0] == '{')
      open.push_back(path[place]);
    else if (part != path[place])
      return false;
    ++place;
  }
  return place == path.size();
}

std::vector<Endpoint> AllAnswers() {
  std::vector<Endpoint> all;
  for (Endpoints field : {AccountAnswers(),   MemberAnswers(), VersionAnswers(), RankingAnswers(), ActivityAnswers(),
                          MailAnswers(),      FriendAnswers(), RewardAnswers(),  WorkoutAnswers(), RaceAnswers(),
                          GroupRideAnswers(), PlanAnswers(),   ShopAnswers(),    OutsideAnswers(), StandInAnswers(),
                          GlucoseAnswers(),   PacingAnswers(), StoreAnswers(),   PageAnswers(),    MakerAnswers()})
    all.insert(all.end(), field.begin(), field.end());
  return all;
}

/// The open connections of a port of this process, or the one with that caller.
void ForEachConnection(int ownPort, int callerPort, auto use) {
  auto port = [](auto read, int file) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    return read(file, reinterpret_cast<sockaddr*>(&address), &size) == 0 && address.sin_family == AF_INET
               ? ntohs(address.sin_port)
               : 0;
  };
  for (int file = 3; file < 4096; ++file)
    if (int caller = port(getpeername, file); caller && port(getsockname, file) == ownPort)
      if (callerPort == 0 || callerPort == caller) use(file);
}

/// A kept connection holds a thread, and each app may have several: there's always one more for who comes next.
class GrowingPool : public httplib::TaskQueue {
 public:
  void enqueue(std::function<void()> task) override {
    std::lock_guard lock(m_lock);
    m_tasks.push_back(std::move(task));
    if (m_idle < m_tasks.size() && m_threads.size() < MostThreads) m_threads.emplace_back([this] { Work(); });
    m_wake.notify_one();
  }
  void shutdown() override {
    {
      std::lock_guard lock(m_lock);
      m_isEnding = true;
    }
    m_wake.notify_all();
    for (std::thread& thread : m_threads) thread.join();
  }

 private:
  static constexpr size_t MostThreads = 1000;
  void Work() {
    std::unique_lock lock(m_lock);
    while (true) {
      ++m_idle;
      m_wake.wait(lock, [this] { return m_isEnding || !m_tasks.empty(); });
      --m_idle;
      if (m_tasks.empty()) return;
      auto task = std::move(m_tasks.front());
      m_tasks.pop_front();
      lock.unlock();
      task();
      lock.lock();
    }
  }

  std::mutex m_lock;
  std::condition_variable m_wake;
  std::deque<std::function<void()>> m_tasks;
  std::vector<std::thread> m_threads;
  size_t m_idle = 0;
  bool m_isEnding = false;
};

}  // namespace

struct Service::Inner {
  explicit Inner(const Settings& wanted) : settings(wanted) {
    http.set_tcp_nodelay(true);
    http.set_keep_alive_max_count(100000);
    http.set_payload_max_length(Endpoint::Recording);
    http.new_task_queue = [] { return new GrowingPool; };
    auto serve = [this](const httplib::Request& request, httplib::Response& response) { Serve(request, response); };
    auto serveBody = [this](const httplib::Request& request, httplib::Response& response, const auto& content) {
      httplib::Request whole = request;
      TakeBody(content, whole) ? Serve(whole, response) : Send({413, ""}, request, response);
    };
    http.set_post_routing_handler([this](const httplib::Request&, httplib::Response& response) {
      const std::time_t now = faults.Now().UnixMilliseconds() / 1000;
      response.set_header("Date", fmt::format("{:%a, %d %b %Y %H:%M:%S} GMT", fmt::gmtime(now)));
    });
    http.Get(".*", serve).Post(".*", serveBody).Put(".*", serveBody).Delete(".*", serve);
    http.set_socket_options([this](socket_t socket) {
      listener = socket;
      int yes = 1;  // not SO_REUSEPORT: a second service on the same port would take half of the requests
      setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    port = settings.port;
    if (port == 0)
      port = http.bind_to_any_port("127.0.0.1");
    else if (!http.bind_to_port("127.0.0.1", port))
      port = -1;
    if (port <= 0) throw std::runtime_error(fmt::format("port {} is taken", settings.port));
    listen(listener, 128);  // the library lets five wait, but an app comes with six at once
    address = fmt::format("http://127.0.0.1:{}", port);
    if (auto time = ParseDate(Config::Get("journey.time")); time && settings.isTest)
      faults.SetClock(time->UnixMilliseconds());  // so that the sample riders live at the journey's time
    content = std::make_unique<Content>(settings.files, address);
    OpenStore();
    rooms = std::make_unique<Rooms>(
        Rooms::Settings{settings.port ? Rooms::WatchPort : 0, settings.data, settings.isTest}, faults);
    thread = std::thread([this] { http.listen_after_bind(); });
    while (!http.is_running()) std::this_thread::yield();
  }
  ~Inner() {
    http.stop();
    // Idle connections would be waited for. A running request can still be answered.
    ForEachConnection(port, 0, [](int file) { shutdown(file, SHUT_RD); });
    thread.join();
  }

  /// False for one that's too long: nobody keeps more than he may send, and without a sign-in that isn't much.
  bool TakeBody(const httplib::ContentReader& content, httplib::Request& request) {
    const size_t longest = LongestBody(request);
    size_t size = 0;
    std::string* into = &request.body;
    // What is too much is still read: the connection's next request lies behind it.
    auto take = [&](const char* data, size_t length) {
      if ((size += length) <= longest) into->append(data, length);
      return true;
    };
    if (request.is_multipart_form_data()) {
      content(
          [&](const httplib::MultipartFormData& part) {
            into = &request.files.emplace(part.name, part)->second.content;
            return (size += part.name.size() + 100) < Endpoint::Recording;
          },
          take);
    } else {
      content(take);
    }
    if (size > longest) return false;
    if (request.get_header_value("Content-Type").starts_with("application/x-www-form-urlencoded"))
      for (const std::string& field : Split(request.body, "&"))
        if (const size_t end = field.find('='); end != field.npos)
          request.params.emplace(UnescapeUrl(field.substr(0, end)),
                                 UnescapeUrl(Replace(field.substr(end + 1), "+", " ")));
    return true;
  }

  size_t LongestBody(const httplib::Request& request) {
    Call call = MakeCall();
    const Endpoint* row = FindRow(request, PathParts(request.target), call);
    if (!row || row->longest <= Endpoint::Small || row->who == Endpoint::Anyone)
      return row ? row->longest : Endpoint::Small;
    try {
      std::lock_guard lock(one);
      FindMember(row->who, call);
      return row->longest;
    } catch (const Refusal&) {
      return Endpoint::Small;
    }
  }

  const Endpoint* FindRow(const httplib::Request& request, const std::vector<std::string>& path, Call& call) const {
    call.method = request.method;
    call.header = [&](const char* name) { return request.get_header_value(name); };
    call.parameter = [&](const char* name) { return request.get_param_value(name); };
    call.part = [&](const char* name) { return request.get_file_value(name).content; };
    for (const Endpoint& row : endpoints)
      if (request.method == row.method && Fits(row, path, call.parts)) return &row;
    return nullptr;
  }

  void Serve(const httplib::Request& request, httplib::Response& response) {
    // The library would put a copy of the file together for each of a thousand ranges.
    if (request.ranges.size() > 1) return Send(Answer::Raw("text/plain", "", 416), request, response);
    if (settings.isTest && request.path.starts_with("/test/")) return Control(request, response);
    Faults::Fault fault;
    if (settings.isTest) {
      if (auto time = ParseInteger(request.get_header_value("X-Test-Time"))) faults.SetClock(*time);
      fault = faults.Take(request.method, request.path);
      std::this_thread::sleep_for(std::chrono::duration<double>(fault.delay));
      if (fault.isAbsent)  // no answer at all, as from a service that has gone
        return ForEachConnection(request.local_port, request.remote_port, [](int file) { shutdown(file, SHUT_RDWR); });
    }
    Answer answer = fault.code ? Answer{fault.code, fault.data} : Operate(request);
    if (!fault.body.empty()) answer = Answer::Raw("application/octet-stream", fault.body);
    Log::Trace("{} {} {}", request.method, request.path, answer.code);
    Send(answer, request, response, fault.speed);
  }

  Answer Operate(const httplib::Request& request) {
    try {
      return FindAndOperate(request);
    } catch (const Refusal& refusal) {
      return {refusal.code, ""};
    } catch (const std::bad_variant_access&) {  // a list or a number where a record belongs
      return {400, ""};
    } catch (const Database::Full& fault) {
      Log::Error("{} {}: {}", request.method, request.path, fault.what());
      return {500, "The service's disk is full."};
    } catch (const std::exception& fault) {
      Log::Error("{} {}: {}", request.method, request.path, fault.what());
      return {500, ""};
    }
  }

  Answer FindAndOperate(const httplib::Request& request) {
    std::vector<std::string> path = PathParts(request.target);
    if (request.method == "GET" && path.size() > 1 && path[0] == "files")
      return SendFile({path.begin() + 1, path.end()});
    if (request.method == "GET" && path.size() > 1 && path[0] == "films") return SendFile(path);
    Call call = MakeCall();
    const Endpoint* row = FindRow(request, path, call);
    if (!row) return {404, ""};
    ReadBody(request, *row, call);
    while (true) {
      try {
        return Run(*row, call);
      } catch (const Computation& due) {
        call.computed[due.key] = due.compute();
      }
    }
  }

  Answer Run(const Endpoint& row, Call& call) {
    std::lock_guard lock(one);
    ReadNewContent();
    PlanAhead(call);
    FindMember(row.who, call);
    Database::Change change(*data);
    Answer answer = row.answer(call);
    change.Keep();
    return answer;
  }

  /// What takes place again and again. On a full disk it isn't planned, and all else can still be looked at.
  void PlanAhead(Call& call) {
    const int64_t minute = call.now.ticks / (60 * DateTime::TicksPerSecond);
    if (std::exchange(plannedMinute, minute) == minute) return;
    Guard("planning ahead", [&] {
      if (lacksContent) AddSamples();
      Database::Change change(*data);
      PlanRaces(*data, *content, call.now);
      RepeatGroupRides(call);
      change.Keep();
    });
  }

  Call MakeCall() { return {*data, *content, settings.data, address, rooms ? rooms->GetPort() : 0, faults.Now()}; }
  /// A damaged store would keep the service from ever starting again, or its members from signing in.
  void OpenStore() {
    const fs::path file = settings.data / "service.db";
    auto begin = [&] {
      data = std::make_unique<Database>(file);
      try {
        AddSamples();
      } catch (const Database::Full& fault) {
        if (data->Cell("SELECT 1 FROM members").IsNull()) throw;  // there's nothing to look at either
        Log::Error("The disk is full. All can be looked at, but nothing is kept until there's room. {}", fault.what());
      }
    };
    try {
      begin();
    } catch (const Database::Damaged& fault) {
      data.reset();
      const fs::path aside = Database::Rescue(file);
      Log::Error("{} is damaged ({}). It's kept as {}, and a new one has what could be read of it.", file.string(),
                 fault.what(), aside.string());
      begin();
    }
  }
  void AddSamples() {
    lacksContent = true;
    Call call = MakeCall();
    AddSampleData(call);
    lacksContent = false;
  }
  void ReadNewContent() {
    if (content->Refresh()) Guard("new content", [&] { AddSamples(); });
  }

  /// A POST comes with percent escapes, a PUT packed or as it is.
  static void ReadBody(const httplib::Request& request, const Endpoint& row, Call& call) {
    const bool isPacked = request.get_header_value("Content-Type") == "application/msgpack";
    std::string body = request.body;
    if (request.method == "POST") {
      // The web pages' calls come as plain JSON. An escaped body has no brace.
      if (!body.starts_with('{')) body = UnescapeUrl(body);
    } else if (request.get_header_value("X-Content-Encoding") == "snappy") {
      size_t size = 0;
      if (!snappy::GetUncompressedLength(request.body.data(), request.body.size(), &size) || size > row.longest ||
          !snappy::Uncompress(request.body.data(), request.body.size(), &body))
        throw Refusal{400};
    }
    call.Read(std::move(body), isPacked);
  }

  /// 401 tells the app that its sign-in has ended, so only a token that once was one gets it.
  static void FindMember(Endpoint::Who who, Call& call) {
    std::string token = call.header("Authorization");
    token = token.starts_with(TokenKind) ? token.substr(TokenKind.size()) : "";
    call.isAdministrator = IsAdministrator(token);
    if (who >= Endpoint::MemberOrAdministrator && call.isAdministrator) return;
    if (who == Endpoint::Administrator) throw Refusal{403};
    call.member = token.empty() ? 0 : MemberOfToken(call, token);
    if (who == Endpoint::Anyone) return;
    if (token.empty()) throw Refusal{403};
    if (call.member == 0) throw Refusal{401};
    int64_t named = ParseInteger(call.header("Vorlix-ID")).value_or(0);
    if (named != 0 && named != call.member) throw Refusal{403};
  }

  Answer SendFile(const std::vector<std::string>& path) {
    std::optional<fs::path> file;
    {
      std::lock_guard lock(one);
      ReadNewContent();
      file = content->File(Join(path, "/"));
    }
    auto bytes = file ? ReadFile(*file) : std::nullopt;
    if (!bytes) return Answer::Raw("text/plain", "not found", 404);
    return Answer::Raw(file->extension() == ".json" ? "application/json" : "application/octet-stream",
                       std::move(*bytes));
  }

  void Control(const httplib::Request& request, httplib::Response& response) {
    try {
      auto result = faults.Control(request.path, request.body);
      Send({result ? 200 : 404, result.value_or("")}, request, response);
    } catch (std::exception& fault) {
      Send({400, fault.what()}, request, response);
    }
  }

  static void Send(const Answer& answer, const httplib::Request& request, httplib::Response& response,
                   size_t bytesPerSecond = 0) {
    response.status = answer.code;
    // An HTTP client would look for the new address of a 301; the app reads it in the envelope.
    if (answer.code == 301) response.status = 200;
    if (answer.code == 303) response.set_header("Location", answer.content);
    if (answer.code == 200 && !request.ranges.empty()) response.status = 206;
    std::string type = answer.type, content = answer.content;
    if (type.empty()) {
      type = "application/json";
      content = ToJson(Value::Object({{"response_code", answer.code}, {"response_data", answer.data}}));
    }
    if (bytesPerSecond == 0) return response.set_content(content, type);
    size_t size = content.size();
    response.set_content_provider(size, type, [=](size_t offset, size_t left, httplib::DataSink& out) {
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
      return out.write(content.data() + offset, std::min(left, std::max<size_t>(1, bytesPerSecond / 50)));
    });
  }

  Settings settings;
  int port = 0;
  std::unique_ptr<Database> data;
  std::mutex one;  // one operation at a time: there's one store and few riders
  int64_t plannedMinute = 0;
  bool lacksContent = false;  // the disk was full when it should have gone into the store
  std::string address;
  std::unique_ptr<Content> content;
  Faults faults;
  const std::vector<Endpoint> endpoints = AllAnswers();
  httplib::Server http;
  socket_t listener = INVALID_SOCKET;
  std::unique_ptr<Rooms> rooms;
  std::thread thread;
};

Service::Service(const Settings& settings) : m_inner(std::make_unique<Inner>(settings)) {}
Service::~Service() = default;
const std::string& Service::Address() const { return m_inner->address; }

}  // namespace vorlix
