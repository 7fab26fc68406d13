// A device on a serial line, read without waiting.
#pragma once
#include <string>
#include <utility>

#include "engine/base/values/Bytes.h"

namespace vorlix {

class SerialLine {
 public:
  SerialLine() = default;
  /// 57600 baud, and nothing is done to the bytes.
  explicit SerialLine(const std::string& port);
  ~SerialLine() { Close(); }
  SerialLine(SerialLine&& other) noexcept { *this = std::move(other); }
  SerialLine& operator=(SerialLine&& other) noexcept {
    std::swap(m_line, other.m_line);
    std::swap(m_problem, other.m_problem);
    return *this;
  }

  /// False once the device is pulled out, or when the line could never be opened.
  bool IsOpen() const { return m_line >= 0; }
  /// Why it couldn't be opened.
  const std::string& GetProblem() const { return m_problem; }
  void Close();
  /// All that has come since, behind what's there already.
  void Read(Bytes& buffer);
  void Write(ByteView bytes);

 private:
  int m_line = -1;
  std::string m_problem;
};

/// Tells a line's problem once, however often it's tried again.
class LineProblem {
 public:
  void Tell(const std::string& problem);

 private:
  std::string m_told;
};

}  // namespace vorlix
