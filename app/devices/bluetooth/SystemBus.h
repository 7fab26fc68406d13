// The computer's message bus, where its services are reached. Polled; nothing here ever waits.
#pragma once
#include <functional>
#include <memory>

#include "engine/reflect/Value.h"

struct sd_bus;
struct sd_bus_slot;

namespace vorlix {

/// Arguments and results are lists of values. Bytes are texts, dictionaries maps, and variants simply what is in them.
class SystemBus {
 public:
  struct Signal {
    std::string path, interface, name;
    Value arguments;
  };
  struct Address {
    std::string service, path, interface;
  };
  /// The error is empty when the call went well.
  using Reply = std::function<void(const Value& results, const std::string& error)>;

  /// Null when the computer has none.
  static std::unique_ptr<SystemBus> Open();
  ~SystemBus();

  /// The signature names the arguments' types: "ay" bytes, "a{sv}" a map of texts, numbers and switches, "s" a text.
  void Call(const Address& to, const char* method, const char* signature, const Value& arguments, Reply reply);
  /// By a rule of the bus: "type='signal',sender='…'".
  void Listen(const std::string& rule, std::function<void(const Signal&)> listener);
  /// Sends, receives and calls back. False once the bus is gone.
  bool Poll();

 private:
  explicit SystemBus(sd_bus* bus) : m_bus(bus) {}
  sd_bus* m_bus;
  std::vector<sd_bus_slot*> m_listeners;
};

}  // namespace vorlix
