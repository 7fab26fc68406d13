#include "app/devices/SerialLine.h"

#include <fcntl.h>
#include <termios.h>
#include <unistd.h>

#include "engine/base/Log.h"

namespace vorlix {

SerialLine::SerialLine(const std::string& port) {
  m_line = open(port.c_str(), O_RDWR | O_NOCTTY | O_NONBLOCK | O_CLOEXEC);
  termios settings{};
  if (m_line < 0 || tcgetattr(m_line, &settings) != 0) {
    m_problem = port + " can't be opened: " + std::strerror(errno);
    Close();
    return;
  }
  cfmakeraw(&settings);
  cfsetspeed(&settings, B57600);
  tcsetattr(m_line, TCSANOW, &settings);
  tcflush(m_line, TCIOFLUSH);
}

void SerialLine::Close() {
  if (m_line >= 0) close(m_line);
  m_line = -1;
}

void SerialLine::Read(Bytes& buffer) {
  uint8_t bytes[512];
  while (m_line >= 0) {
    const ssize_t count = read(m_line, bytes, sizeof bytes);
    if (count > 0) {
      buffer.insert(buffer.end(), bytes, bytes + count);
    } else {
      if (count < 0 && errno == EINTR) continue;
      if (count == 0 || errno != EAGAIN) Close();  // it has been pulled out
      return;
    }
  }
}

void SerialLine::Write(ByteView bytes) {
  if (m_line >= 0 && write(m_line, bytes.data(), bytes.size()) != ssize_t(bytes.size()) && errno != EAGAIN) Close();
}

void LineProblem::Tell(const std::string& problem) {
  if (std::exchange(m_told, problem) != problem && !problem.empty()) Log::Info("{}", problem);
}

}  // namespace vorlix
