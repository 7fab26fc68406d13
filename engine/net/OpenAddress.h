// Shows an address outside the app: a web page in the browser, a mail in the mail program.
#pragma once
#include <string>
#include <string_view>

#include "engine/base/Action.h"

namespace vorlix {

/// Takes web and mail addresses only; false for others. Without a screen it's logged and remembered, no more.
bool OpenAddress(std::string_view address);
/// The last one that was taken, as it was handed on.
const std::string& LastOpenedAddress();
/// For addresses that no program took.
void WhenNothingOpens(Action<> action);
/// Whoever opens the app's window says so. Until then nothing is opened.
void SetHasScreen(bool hasScreen);

}  // namespace vorlix
