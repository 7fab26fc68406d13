// The one source of time: frames, game time, real time and the calendar all come from here.
#pragma once
#include <cstdint>

#include "engine/base/values/DateTime.h"

namespace vorlix {

class Clock {
 public:
  static constexpr float FixedStep = 0.02f;

  /// Seconds that this frame covers; inside a fixed step its length.
  static float FrameTime();
  /// Seconds of play since the start; `Scale` makes it run slower, 0 stops it.
  static double GameTime();
  /// Seconds since the start as a rider's watch counts them. For the main thread.
  static double RealTime();
  static int64_t FrameNumber();
  static DateTime UtcNow();
  static DateTime Now() { return ToLocal(UtcNow()); }
  static double Scale;
  /// Frames a second, as far as no display sets the pace.
  static double TargetRate;

  /// Real time then moves by `Advance` alone, so that the same input gives the same ride. `utc` is its start.
  static void Drive(DateTime utc);
  static bool IsDriven();
  /// Begins a frame of so many real seconds.
  static void Advance(double seconds);
  static void BeginFixedStep(bool inside);
  static void Reset();

  /// While one exists, a driven clock stands still: an answer or a worker is due.
  class Hold {
   public:
    Hold();
    Hold(const Hold&) : Hold() {}
    Hold& operator=(const Hold&) { return *this; }
    ~Hold();
  };
  static bool IsHeld();
};

/// Measures real time from its making on.
struct Stopwatch {
  double start = Clock::RealTime();
  double Seconds() const { return Clock::RealTime() - start; }
};

}  // namespace vorlix
