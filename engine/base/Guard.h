// An error stays where it happens: it's logged with its cause, that one callback ends, the app goes on.
#pragma once
#include <string_view>

namespace vorlix {

/// Logs the error being handled. Only inside a catch.
void ReportError(std::string_view what) noexcept;

/// Runs a callback; false when it raised an error.
template <class F>
bool Guard(std::string_view what, F&& callback) {
  try {
    callback();
    return true;
  } catch (...) {
    ReportError(what);
    return false;
  }
}

}  // namespace vorlix
