// Simulated twins of real devices: they speak the same bytes, and one simulated rider sits on all of them.
#pragma once
#include <string>
#include <vector>

#include "app/devices/TrainerFrames.h"

namespace vorlix {

/// Pedals on, unless told what to do. A trainer that holds a power takes him along; uphill he works harder.
class SimRider {
 public:
  // What was asked for; none leaves it to him.
  std::optional<float> power, cadence, heartRate;

  float Watts() const { return m_watts; }
  float Rpm() const { return m_rpm; }
  float Bpm() const { return m_bpm; }
  /// km/h on a road of the trainer's grade.
  float Speed() const;
  float Grade() const { return m_load.kind == TrainerTarget::Kind::Grade ? m_load.value : 0; }
  void SetLoad(TrainerTarget load) { m_load = load; }
  TrainerTarget GetLoad() const { return m_load; }
  void Advance(float seconds);

 private:
  TrainerTarget m_load;
  float m_watts = 200, m_rpm = 90, m_bpm = 72;
};

/// Turns of a wheel or crank as sensors count them: whole ones, with the time of the last.
class SimTurns {
 public:
  explicit SimTurns(double count) : m_turns(count) {}
  void Advance(double seconds, double turnsPerMinute);
  uint32_t Count() const { return uint32_t(m_turns); }
  uint16_t LastAt(int ticksPerSecond) const { return uint16_t(int64_t(m_lastAt * ticksPerSecond)); }

 private:
  double m_turns, m_now = 1, m_lastAt = 1;
};

struct SimCharacteristic {
  std::string_view service, uuid;  // short forms where there are some
  Bytes value;                     // what a read gives
  bool isSubscribed = false;
};

/// One simulated device. It tells its values once every `interval` seconds to whoever subscribed.
class SimPeripheral {
 public:
  struct Report {
    std::string_view characteristic;
    Bytes value;
  };

  std::string id, name;
  std::vector<std::string_view> advertised;
  Bytes machine;  // what a fitness machine advertises beside its service: flags, and its kinds
  std::vector<SimCharacteristic> characteristics;  // those of one service stand together
  double interval = 1;

  SimPeripheral(std::string ownId, std::string ownName, std::vector<std::string_view> services)
      : id(std::move(ownId)), name(std::move(ownName)), advertised(std::move(services)) {}
  virtual ~SimPeripheral() = default;
  SimCharacteristic* Find(std::string_view uuid);

  virtual void Advance(float, SimRider&) {}
  virtual std::vector<Report> Measure(const SimRider& rider) = 0;
  /// What the device answers to a command.
  virtual std::vector<Report> OnWrite(std::string_view, ByteView, SimRider&) { return {}; }
  virtual void OnDisconnected(SimRider&) {}
  double restartsFor = 0;  // it goes away for so many seconds, as after this answer
};

/// Holds a power, simulates a grade or brakes at a level, once the app has asked for control.
class SimTrainer : public SimPeripheral {
 public:
  SimTrainer();
  std::vector<Report> Measure(const SimRider& rider) override;
  std::vector<Report> OnWrite(std::string_view characteristic, ByteView command, SimRider& rider) override;
  void OnDisconnected(SimRider& rider) override;
  const std::vector<Bytes>& Commands() const { return m_commands; }  // all that it was told

  /// What it does with new firmware.
  struct Loader {
    bool isNextAddress = false, refuses = false;
    int losesPacket = -1;  // this one, and all that follow in its group
    int breaksAt = -1;     // the link is lost there, once
    Bytes image;           // as it arrived
    Bytes init;
    uint32_t size = 0;
    int packets = 0, group = 0;
    bool isOn = false, isStarted = false, isReceiving = false;
  } loader;

 private:
  std::vector<Report> Load(std::string_view characteristic, ByteView data);
  void Restart(bool inLoader);
  std::vector<SimCharacteristic> m_own;
  bool m_isControlled = false;
  std::vector<Bytes> m_commands;
};

class SimPowerMeter : public SimPeripheral {
 public:
  SimPowerMeter();
  void Advance(float seconds, SimRider& rider) override { m_crank.Advance(seconds, rider.Rpm()); }
  std::vector<Report> Measure(const SimRider& rider) override;

 private:
  SimTurns m_crank{100};
};

class SimHeartRateStrap : public SimPeripheral {
 public:
  SimHeartRateStrap();
  std::vector<Report> Measure(const SimRider& rider) override;
};

class SimSpeedSensor : public SimPeripheral {
 public:
  SimSpeedSensor();
  void Advance(float seconds, SimRider& rider) override;
  std::vector<Report> Measure(const SimRider& rider) override;

 private:
  SimTurns m_wheel{100}, m_crank{100};
};

/// A belt that somebody runs on. It lets itself be inclined, up to 12 %.
class SimTreadmill : public SimPeripheral {
 public:
  SimTreadmill();
  std::vector<Report> Measure(const SimRider& rider) override;
  std::vector<Report> OnWrite(std::string_view characteristic, ByteView command, SimRider& rider) override;
  float GetIncline() const { return float(m_incline) / 10; }  // percent

 private:
  int16_t m_incline = 0;
};

class SimFootPod : public SimPeripheral {
 public:
  SimFootPod();
  std::vector<Report> Measure(const SimRider& rider) override;
};

}  // namespace vorlix
