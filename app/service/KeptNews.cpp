#include "app/service/KeptNews.h"

#include "app/core/MemberInfo.h"
#include "engine/base/Log.h"
#include "engine/net/Settings.h"

namespace vorlix {

std::string KeptNews::Key() const { return fmt::format("{}_{}", m_name, MemberInfo::ID()); }
std::string KeptNews::Get() const { return Settings::GetText(Key()); }
void KeptNews::Forget() { Settings::Delete(Key()); }

bool KeptNews::IsRefused(int code) {
  constexpr int BadRequest = 400, Conflict = 409;  // "not found" also says whoever stands in for a service that's away
  return code == BadRequest || code == Conflict;
}

void KeptNews::Tell(const std::string& news) {
  Settings::SetText(Key(), news);
  GoOn();
}

void KeptNews::GoOn() {
  if (std::exchange(m_sender, MemberInfo::ID()) != MemberInfo::ID()) m_sending.Stop();
  if (!m_sending.IsRunning()) m_sending = SendUntilHeard();
}

Step KeptNews::SendUntilHeard() {
  constexpr double Pause = 30;
  const std::string key = Key();
  while (MemberInfo::IsSetMyInfo() && Key() == key && Settings::Has(key)) {
    const std::string news = Settings::GetText(key);
    // Unless there was something newer meanwhile.
    const Action<> forget = [key, news] {
      if (Settings::GetText(key) == news) Settings::Delete(key);
    };
    const Action<int> fail = [forget, name = m_name](int code) {
      Log::Warning("{}: {} {}", name, code, IsRefused(code) ? "is refused" : "is sent again");
      if (IsRefused(code)) forget();
    };
    co_await m_send(news, forget, fail).Outcome();
    if (Settings::GetText(key) == news) co_await Seconds(Pause);
  }
}

}  // namespace vorlix
