#include "engine/script/DebugService.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/reflect/Value.h"

namespace vorlix {

DebugService::DebugService(Interpreter& interpreter, int port) : m_interpreter(interpreter) {
  m_listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  int on = 1;
  setsockopt(m_listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(uint16_t(port));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  if (bind(m_listener, reinterpret_cast<sockaddr*>(&address), size) || listen(m_listener, 4)) {
    close(m_listener);
    throw std::runtime_error("the debug service can't use port " + std::to_string(port));
  }
  getsockname(m_listener, reinterpret_cast<sockaddr*>(&address), &size);
  m_port = ntohs(address.sin_port);
}

DebugService::~DebugService() {
  for (auto& client : m_clients) close(client.socket);
  close(m_listener);
}

void DebugService::Poll() {
  for (int socket; (socket = accept4(m_listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;)
    m_clients.push_back({socket});
  std::erase_if(m_clients, [&](Client& client) {
    char buffer[4096];
    ssize_t count;
    while ((count = recv(client.socket, buffer, sizeof buffer, 0)) > 0) client.received.append(buffer, size_t(count));
    bool isOpen = count < 0 && (errno == EAGAIN || errno == EWOULDBLOCK) && client.received.size() < (1 << 20);
    for (size_t end; (end = client.received.find('\n')) != client.received.npos;) {
      client.answers += Answer(client.received.substr(0, end)) + "\n";
      client.received.erase(0, end + 1);
    }
    const ssize_t sent = send(client.socket, client.answers.data(), client.answers.size(), MSG_NOSIGNAL);
    if (sent > 0) client.answers.erase(0, size_t(sent));
    if (!isOpen) close(client.socket);
    return !isOpen;
  });
}

std::string DebugService::Answer(const std::string& line) {
  try {
    return ToJson(m_interpreter.Evaluate(line));
  } catch (const std::exception& error) {
    return error.what();
  }
}

}  // namespace vorlix
