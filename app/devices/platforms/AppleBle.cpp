#include "app/devices/platforms/AppleBle.h"

#include <mutex>

namespace vorlix {

/// The library's callback knows no owner, and may come at any time.
static std::mutex lock;
static std::vector<std::pair<std::string, std::string>> messages;

void ApplePlugin::Startup(Receiver receiver, bool asCentral) {
  m_receiver = std::move(receiver);
  {
    std::lock_guard guard(lock);
    messages.clear();
  }
  m_library.RegisterMessageCallback([](const char*, const char* handler, const char* message) {
    std::lock_guard guard(lock);
    messages.emplace_back(handler, message);
  });
  m_library.iOSBleBridgeStartup("BleBridge", asCentral);
}

void ApplePlugin::Poll(double) {
  std::vector<std::pair<std::string, std::string>> due;
  {
    std::lock_guard guard(lock);
    due.swap(messages);
  }
  for (auto& [handler, message] : due) TellText(handler, message);
}

}  // namespace vorlix
