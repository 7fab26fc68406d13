// A door for developers: evaluates the lines that arrive over a loopback connection and answers with the value or a
// traceback. Closed unless the configuration opens it.
#pragma once
#include <string>
#include <vector>

#include "engine/script/Interpreter.h"

namespace vorlix {

class DebugService {
 public:
  /// Raises std::runtime_error when the port is taken. Port 0 takes a free one.
  DebugService(Interpreter& interpreter, int port);
  ~DebugService();
  DebugService(const DebugService&) = delete;
  int GetPort() const { return m_port; }
  /// Once a frame; never waits.
  void Poll();

 private:
  struct Client {
    int socket;
    std::string received = {}, answers = {};  // lines that aren't complete yet, and what is still to be sent
  };
  std::string Answer(const std::string& line);

  Interpreter& m_interpreter;
  int m_listener = -1, m_port = 0;
  std::vector<Client> m_clients;
};

}  // namespace vorlix
