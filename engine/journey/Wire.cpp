#include "engine/journey/Wire.h"

#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>

namespace vorlix {

Wire::~Wire() { close(m_socket); }

namespace {

/// Room for one socket beside a message.
struct Luggage {
  alignas(cmsghdr) char room[CMSG_SPACE(sizeof(int))] = {};
  iovec text{};
  msghdr message{};

  Luggage(void* data, size_t size) : text{data, size} {
    message.msg_iov = &text, message.msg_iovlen = 1;
    message.msg_control = room, message.msg_controllen = sizeof room;
  }
  Luggage(const Luggage&) = delete;
};

}  // namespace

void Wire::Write(const Value& value, int socket) {
  std::string line = ToJson(value) + "\n";
  std::lock_guard lock(m_writing);
  if (socket >= 0) {
    char first = ' ';
    Luggage luggage(&first, 1);
    cmsghdr* head = CMSG_FIRSTHDR(&luggage.message);
    head->cmsg_level = SOL_SOCKET, head->cmsg_type = SCM_RIGHTS, head->cmsg_len = CMSG_LEN(sizeof socket);
    std::memcpy(CMSG_DATA(head), &socket, sizeof socket);
    if (sendmsg(m_socket, &luggage.message, MSG_NOSIGNAL) != 1) return;
  }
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
    Luggage luggage(buffer, sizeof buffer);
    ssize_t count = isReady > 0 ? recvmsg(m_socket, &luggage.message, MSG_CMSG_CLOEXEC) : 0;
    if (count <= 0) return std::nullopt;
    if (const cmsghdr* head = CMSG_FIRSTHDR(&luggage.message); head && head->cmsg_type == SCM_RIGHTS)
      std::memcpy(&m_taken, CMSG_DATA(head), sizeof m_taken);
    m_received.append(buffer, size_t(count));
  }
  Value value = FromJson(std::string_view(m_received).substr(0, end));
  m_received.erase(0, end + 1);
  return value;
}

}  // namespace vorlix
