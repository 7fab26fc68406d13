// What a journey may ask of the service: to be slow, to fail, to be absent, to count, and to take the journey's time.
#pragma once
#include <atomic>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/values/DateTime.h"
#include "engine/reflect/Value.h"

namespace vorlix {

/// Asked by POST with JSON, when the service was started with `--test`:
///
/// - `/test/fault` {"path": "/sportrecord", "method": "PUT", "code": 500, "data": …, "body": "no JSON", "delay": 2.5,
///   "speed": 100000, "absent": true, "times": 3}: what begins with that path is answered with that code and payload or
///   with that bare body, after so many seconds, at so many bytes a second, or not at all. All but the path may be
///   missing; without `times` it lasts until `/test/reset`.
/// - `/test/clock` {"time": "2025-03-01 08:00:00"}: it's that time until told otherwise. Every request may carry it
///   too, as Unix milliseconds in the header "X-Test-Time".
/// - GET `/test/requests`: how often each method and path was asked since the start or the last reset.
class Faults {
 public:
  struct Fault {
    std::string path, method;
    int code = 0;
    Value data;
    std::string body;
    double delay = 0;
    size_t speed = 0;
    bool isAbsent = false;
    int times = 0;  // left; 0 for always
  };

  /// The answer to a path under "/test/", or none when there's no such one.
  std::optional<Value> Control(const std::string& path, const std::string& body);
  /// Counts the request and gives what shall go wrong with it.
  Fault Take(const std::string& method, const std::string& path);

  /// Whether all that begins with this path is unreachable. The rooms have the path "/rooms".
  bool IsAbsent(const std::string& path);

  DateTime Now() const;
  void SetClock(int64_t unixMilliseconds) { m_clock = unixMilliseconds; }
  /// Several apps share a journey's time: whose news are old doesn't turn it back.
  void AdvanceClock(int64_t unixMilliseconds) { m_clock = std::max<int64_t>(m_clock, unixMilliseconds); }

 private:
  std::mutex m_lock;
  std::vector<Fault> m_faults;
  std::map<std::string, int> m_counts;
  std::atomic<int64_t> m_clock = 0;  // 0: the machine's
};

}  // namespace vorlix
