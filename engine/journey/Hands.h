// What a journey does in the app: it sees and touches what a person could.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/reflect/Class.h"

namespace vorlix {

class Wire;

/// The app's end of a journey. Made before the app starts, so that time and log are the journey's from the beginning.
class JourneyHands {
 public:
  explicit JourneyHands(int socket);
  ~JourneyHands();
  JourneyHands(const JourneyHands&) = delete;

  /// Does what the journey asks until one of both wants the app to end. A frame is computed whenever time has to pass.
  void Serve(const std::function<void()>& runFrame, const std::function<bool()>& hasEnded = {});

 private:
  std::unique_ptr<Wire> m_wire;
};

namespace Journeys {

using Operation = std::function<Value(Arguments)>;

/// Rooms above offer more: `device{power = 250}` is the devices' own. An error that it raises fails the journey.
void AddOperation(std::string name, Operation operation);
/// For operations that take time: computes frames until the condition holds, at least one. False when that didn't
/// happen within so many seconds of app time.
bool RunUntil(double seconds, const std::function<bool()>& condition);

struct Kept {
  std::string name;
  int socket;
};
/// Whoever is at the socket's other end goes on when the app ends, and the app that the journey starts next has it too.
void Keep(const Kept& company);
/// Those that an app before this one kept.
std::vector<Kept> GetKept();

}  // namespace Journeys
}  // namespace vorlix
