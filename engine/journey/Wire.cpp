#include "engine/journey/Wire.h"

#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace vorlix {

Wire::~Wire() { close(m_socket); }

void Wire::Write(const Value& value) {
  std::string line = ToJson(value) + "\n";
  std::lock_guard lock(m_writing);
  for (size_t sent = 0; sent < line.size();) {
    ssize_t count = send(m_socket, line.data() + sent, line.size() - sent, MSG_NOSIGNAL);
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) return;
    sent += size_t(count);
  }
}

std::optional<Value> Wire::Read(double seconds) {
  size_t end;
  while ((end = m_received.find('\n')) == std::string::npos) {
    pollfd ready{m_socket, POLLIN, 0};
    int isReady = poll(&ready, 1, int(seconds * 1000));
    if (isReady < 0 && errno == EINTR) continue;
    char buffer[65536];
    ssize_t count = isReady > 0 ? recv(m_socket, buffer, sizeof buffer, 0) : 0;
    if (count <= 0) return std::nullopt;
    m_received.append(buffer, size_t(count));
  }
  Value value = FromJson(std::string_view(m_received).substr(0, end));
  m_received.erase(0, end + 1);
  return value;
}

}  // namespace vorlix
