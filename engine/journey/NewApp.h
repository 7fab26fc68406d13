// Begins anew, as after a start: tests start clean, whatever ran before them.
#pragma once

namespace vorlix {

/// Ends the app's world and resets every global below the app's own rooms, then those that registered.
void NewApp();

/// A global of the app registers its reset in the file that defines it:
///
///   static const ResetByNewApp reset(&MemberInfo::Reset);
struct ResetByNewApp {
  explicit ResetByNewApp(void (*reset)());
};

}  // namespace vorlix
