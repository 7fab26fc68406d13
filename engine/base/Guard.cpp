#include "engine/base/Guard.h"

#include <exception>

#include "engine/base/Log.h"

namespace vorlix {

void ReportError(std::string_view what) noexcept {
  try {
    throw;
  } catch (const std::exception& error) {
    Log::Error("{}: {}", what, error.what());
  } catch (...) {
    Log::Error("{}: an error without a text", what);
  }
}

}  // namespace vorlix
