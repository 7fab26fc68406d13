// The line between a journey and the app: values as JSON, one a line.
#pragma once
#include <mutex>
#include <optional>
#include <string>

#include "engine/reflect/Value.h"

namespace vorlix {

class Wire {
 public:
  /// Takes over one end of a socket pair.
  explicit Wire(int socket) : m_socket(socket) {}
  ~Wire();
  Wire(const Wire&) = delete;

  /// Any thread may call it. What the other end no longer hears is dropped. With it may go a socket, which stays open
  /// here too.
  void Write(const Value& value, int socket = -1);
  /// Waits for the next one; none when the other end is gone, or silent for so many seconds. Below 0 it waits for ever.
  std::optional<Value> Read(double seconds = -1);
  /// The last socket that came, or -1.
  int TakeSocket() { return std::exchange(m_taken, -1); }

 private:
  int m_socket, m_taken = -1;
  std::mutex m_writing;
  std::string m_received;
};

}  // namespace vorlix
