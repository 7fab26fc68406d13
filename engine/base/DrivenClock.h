// What a journey and the main loop do to the clock beyond driving it. Everybody else asks Clock.h.
#pragma once
#include "engine/base/values/DateTime.h"

namespace vorlix {

/// As if somebody set this computer's clock forward or, below 0, back. Real time goes on as before.
void SetDrivenClock(double seconds);
/// As if this computer slept for so long: later for everybody, and nothing ran meanwhile.
void SleepDriven(double seconds);
/// Seconds since it was driven, with those in which it slept.
double DrivenUpTime();
/// The journey's own time, whatever the clock was set to: its service and its other riders live by that.
DateTime DrivenTime();

/// True when the process was stopped since the last call: then nobody looked at real time for longer than that. Such a
/// break is left out of it from the first look on, as if the computer had slept, so that nobody waits for its length.
bool HasStoodStill(double longest);

}  // namespace vorlix
