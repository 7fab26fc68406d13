// What the service has to hear from a member stays on this computer until it has.
#pragma once
#include <string>

#include "engine/base/Action.h"
#include "engine/base/Step.h"

namespace vorlix {

class KeptNews : public StepOwner {
 public:
  /// Sends it. The first action follows once there's no need to send it again, the other one with a failure's code.
  using Sender = Step (*)(std::string news, Action<> onHeard, Action<int> onFailed);
  KeptNews(std::string_view name, Sender send) : m_name(name), m_send(send) {}

  // Of the signed-in member.
  /// In place of what still waits. What fails is sent again, unless the service has refused it for good.
  void Tell(const std::string& news);
  /// Empty when nothing waits.
  std::string Get() const;
  void Forget();
  /// After signing in. The last member's news waits until he's back.
  void GoOn();
  /// However often it's sent, the answer to this code stays the same.
  static bool IsRefused(int code);

 private:
  std::string Key() const;
  Step SendUntilHeard();

  const std::string m_name;
  const Sender m_send;
  Step m_sending;
  int m_sender = 0;  // whose news it is
};

}  // namespace vorlix
