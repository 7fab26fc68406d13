// The cloud of the glucose monitor's maker without the app's own service in between. "glucose.cloud" of the
// configuration is its address, "glucose.key" what it knows this app by.
#pragma once
#include "engine/base/Step.h"
#include "engine/base/values/Bytes.h"
#include "engine/reflect/Value.h"

namespace vorlix {

/// Requests end with their owner. Tokens go out as they're given. A failure is told with the HTTP status, 0 without an
/// answer.
class RightestApi {
 public:
  using Text = std::string;
  using Failed = Action<int>;

  /// An empty token when it's refused.
  static Step RefreshToken(StepOwner& owner, Text id, Text refreshToken, Action<Text> onToken);
  /// The first session with readings between two times.
  static Step GetCgmData(StepOwner& owner, Text token, Text start, Text end, Action<Value> onSession, Failed onFailed);
  /// `info` says whether sport has begun.
  static Step UpdateDevice(StepOwner& owner, Text token, Value info, Action<int> onAnswer);
  /// Where a FIT file may be put, and the form that goes with it.
  static Step GetPresignedData(StepOwner& owner, Text token, Text file, Action<Text, Value> onPlace, Failed onFailed);
  static Step UploadFitFile(StepOwner& owner, Text address, Value form, Bytes fit, Action<int> onAnswer);
};

}  // namespace vorlix
