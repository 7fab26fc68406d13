#include "server/base/Faults.h"

#include <algorithm>
#include <chrono>

namespace vorlix {

std::optional<Value> Faults::Control(const std::string& path, const std::string& body) {
  std::lock_guard lock(m_lock);
  if (path == "/test/requests") {
    Value counts = Value::Object();
    for (auto& [request, count] : m_counts) counts.Set(request, count);
    return counts;
  }
  if (path == "/test/reset") {
    m_faults.clear();
    m_counts.clear();
    return Value();
  }
  if (path == "/test/clock") {
    auto time = ParseDate(FromJson(body)["time"].ToText());
    m_clock = time ? time->UnixMilliseconds() : 0;
    return Value();
  }
  if (path == "/test/fault") {
    Value wish = FromJson(body);
    Fault fault;
    fault.path = wish["path"].ToText();
    fault.method = wish["method"].ToText();
    fault.code = int(wish["code"].ToInteger());
    fault.data = wish["data"];
    fault.body = wish["body"].ToText();
    fault.delay = wish["delay"].ToNumber();
    fault.speed = size_t(std::max<int64_t>(0, wish["speed"].ToInteger()));
    fault.isAbsent = wish["absent"].ToBool();
    fault.times = int(wish["times"].ToInteger());
    m_faults.push_back(fault);
    return Value();
  }
  return std::nullopt;
}

Faults::Fault Faults::Take(const std::string& method, const std::string& path) {
  std::lock_guard lock(m_lock);
  ++m_counts[method + " " + path];
  for (auto fault = m_faults.begin(); fault != m_faults.end(); ++fault) {
    if (!path.starts_with(fault->path) || (!fault->method.empty() && fault->method != method)) continue;
    Fault taken = *fault;
    if (fault->times > 0 && --fault->times == 0) m_faults.erase(fault);
    return taken;
  }
  return {};
}

bool Faults::IsAbsent(const std::string& path) {
  std::lock_guard lock(m_lock);
  return std::any_of(m_faults.begin(), m_faults.end(),
                     [&](const Fault& fault) { return fault.isAbsent && path.starts_with(fault.path); });
}

DateTime Faults::Now() const {
  using namespace std::chrono;
  int64_t now = m_clock;
  if (now == 0) now = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
  return DateTime::FromUnixMilliseconds(now);
}

}  // namespace vorlix
