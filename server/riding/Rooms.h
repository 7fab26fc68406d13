// The rooms in which riders see each other. They run beside everything else that the service does, in a loop of their
// own, and read the store by a way of their own: nobody who saves a ride holds up a race.
#pragma once
#include <filesystem>
#include <memory>

namespace vorlix {

class Faults;

class Rooms {
 public:
  struct Settings {
    int port = 0;  // taken when it's free, otherwise another one
    std::filesystem::path data;
    bool isTest = false;
  };
  /// The port on which `VorlixGaming::Watch` looks, whatever the service says.
  static constexpr int WatchPort = 4534;

  /// Raises std::runtime_error when there's no port. The store must exist.
  Rooms(const Settings& settings, Faults& faults);
  ~Rooms();
  Rooms(const Rooms&) = delete;

  int GetPort() const;

 private:
  struct Inner;
  std::unique_ptr<Inner> m_inner;
};

}  // namespace vorlix
