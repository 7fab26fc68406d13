// What a journey and the main loop do to the clock beyond driving it. Everybody else asks Clock.h.
#pragma once
#include "engine/base/values/DateTime.h"

namespace vorlix {

/// As if somebody set this computer's clock forward or, below 0, back. Real time goes on as before.
void SetDrivenClock(double seconds);
/// As if this computer slept for so long: later for everybody, and nothing ran meanwhile.
void SleepDriven(double seconds);
/// The journey's own time, whatever the clock was set to: its service and its other riders live by that.
DateTime DrivenTime();

/// True when the last frame took longer: then the app stood still. Real time leaves that out, as if the computer had
/// slept, from the first look at it on: who begins to wait in the same frame waits no longer than anybody else.
bool BeginRealFrame(double longest);

}  // namespace vorlix
