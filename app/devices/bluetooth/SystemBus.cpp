#include "app/devices/bluetooth/SystemBus.h"

#include <systemd/sd-bus.h>

#include <cstring>

#include "engine/base/Log.h"

namespace vorlix {
namespace {

constexpr uint64_t CallTimeout = 60'000'000;  // µs; those who call have their own, shorter patience

Value ReadOne(sd_bus_message* message, char type, const char* contents);

/// What is left at this level.
Value ReadAll(sd_bus_message* message) {
  Value values = Value::Array();
  char type;
  const char* contents;
  while (sd_bus_message_peek_type(message, &type, &contents) > 0) values.Add(ReadOne(message, type, contents));
  return values;
}

Value ReadArray(sd_bus_message* message, const char* contents) {
  if (!strcmp(contents, "y")) {
    const void* data;
    size_t size;
    if (sd_bus_message_read_array(message, 'y', &data, &size) < 0) return {};
    return std::string(static_cast<const char*>(data), size);
  }
  sd_bus_message_enter_container(message, SD_BUS_TYPE_ARRAY, contents);
  Value items = ReadAll(message);
  sd_bus_message_exit_container(message);
  if (contents[0] != '{') return items;
  Value map = Value::Object();
  for (auto& entry : items.Items()) map.Set(entry.At(0).ToText(), entry.At(1));
  return map;
}

Value ReadOne(sd_bus_message* message, char type, const char* contents) {
  if (type == SD_BUS_TYPE_ARRAY) return ReadArray(message, contents);
  if (contents) {  // variant, structure or dictionary entry
    sd_bus_message_enter_container(message, type, contents);
    Value inside = ReadAll(message);
    sd_bus_message_exit_container(message);
    return type == SD_BUS_TYPE_VARIANT ? inside.At(0) : inside;
  }
  union {
    uint8_t y;
    int b;
    int16_t n;
    uint16_t q;
    int32_t i;
    uint32_t u;
    int64_t x;
    uint64_t t;
    double d;
    const char* s;
  } basic{};
  if (sd_bus_message_read_basic(message, type, &basic) < 0) return {};
  switch (type) {
    case 'y':
      return basic.y;
    case 'b':
      return basic.b != 0;
    case 'n':
      return basic.n;
    case 'q':
      return basic.q;
    case 'i':
      return basic.i;
    case 'u':
      return basic.u;
    case 'x':
      return basic.x;
    case 't':
      return basic.t;
    case 'd':
      return basic.d;
    case 's':
    case 'o':
    case 'g':
      return basic.s;
    default:
      return {};
  }
}

void AppendMap(sd_bus_message* message, const Value& map) {
  sd_bus_message_open_container(message, 'a', "{sv}");
  for (auto& [name, value] : map.Members()) {
    bool isSwitch = value.GetKind() == Value::Kind::Bool, isNumber = value.GetKind() == Value::Kind::Integer;
    if (isSwitch)
      sd_bus_message_append(message, "{sv}", name.c_str(), "b", int(value.ToBool()));
    else if (isNumber)
      sd_bus_message_append(message, "{sv}", name.c_str(), "q", int(value.ToInteger()));
    else
      sd_bus_message_append(message, "{sv}", name.c_str(), "s", value.ToText().c_str());
  }
  sd_bus_message_close_container(message);
}

void Append(sd_bus_message* message, std::string_view signature, const Value& arguments) {
  for (size_t i = 0; !signature.empty(); ++i) {
    std::string argument = arguments.At(i).ToText();
    if (signature.starts_with("ay")) {
      sd_bus_message_append_array(message, 'y', argument.data(), argument.size());
      signature.remove_prefix(2);
    } else if (signature.starts_with("a{sv}")) {
      AppendMap(message, arguments.At(i));
      signature.remove_prefix(5);
    } else {
      sd_bus_message_append(message, "s", argument.c_str());
      signature.remove_prefix(1);
    }
  }
}

/// The callback is freed together with its slot.
template <class F>
void Give(sd_bus_slot* slot, F*) {
  sd_bus_slot_set_destroy_callback(slot, [](void* callback) { delete static_cast<F*>(callback); });
}

int OnReply(sd_bus_message* message, void* callback, sd_bus_error*) {
  Guard("an answer from the system bus", [&] {
    auto* error = sd_bus_message_get_error(message);
    std::string text = error ? fmt::format("{}: {}", error->name, error->message ? error->message : "") : "";
    (*static_cast<SystemBus::Reply*>(callback))(error ? Value() : ReadAll(message), text);
  });
  return 1;
}

using Listener = std::function<void(const SystemBus::Signal&)>;
int OnSignal(sd_bus_message* message, void* callback, sd_bus_error*) {
  auto text = [](const char* given) { return std::string(given ? given : ""); };
  Guard("a signal from the system bus", [&] {
    (*static_cast<Listener*>(callback))({text(sd_bus_message_get_path(message)),
                                         text(sd_bus_message_get_interface(message)),
                                         text(sd_bus_message_get_member(message)), ReadAll(message)});
  });
  return 0;
}

}  // namespace

std::unique_ptr<SystemBus> SystemBus::Open() {
  sd_bus* bus = nullptr;
  if (int result = sd_bus_open_system(&bus); result < 0) {
    Log::Info("No system bus: {}", strerror(-result));
    return nullptr;
  }
  return std::unique_ptr<SystemBus>(new SystemBus(bus));
}

SystemBus::~SystemBus() {
  for (auto* slot : m_listeners) sd_bus_slot_unref(slot);
  sd_bus_close(m_bus);
  sd_bus_unref(m_bus);
}

void SystemBus::Call(const Address& to, const char* method, const char* signature, const Value& arguments,
                     Reply reply) {
  sd_bus_message* message = nullptr;
  int result = sd_bus_message_new_method_call(m_bus, &message, to.service.c_str(), to.path.c_str(),
                                              to.interface.c_str(), method);
  auto* callback = new Reply(std::move(reply));
  sd_bus_slot* slot = nullptr;
  if (result >= 0) {
    Append(message, signature, arguments);
    result = sd_bus_call_async(m_bus, &slot, message, &OnReply, callback, CallTimeout);
    sd_bus_message_unref(message);
  }
  if (result >= 0) {
    Give(slot, callback);
    sd_bus_slot_set_floating(slot, 1);  // it ends with the answer
    sd_bus_slot_unref(slot);
    return;
  }
  std::unique_ptr<Reply> own(callback);
  (*own)({}, strerror(-result));
}

void SystemBus::Listen(const std::string& rule, std::function<void(const Signal&)> listener) {
  auto* callback = new Listener(std::move(listener));
  sd_bus_slot* slot = nullptr;
  if (sd_bus_add_match_async(m_bus, &slot, rule.c_str(), &OnSignal, nullptr, callback) < 0) return delete callback;
  Give(slot, callback);
  m_listeners.push_back(slot);
}

bool SystemBus::Poll() {
  constexpr int Most = 200;  // a frame: a flood mustn't stop the ride
  int result = 1;
  for (int i = 0; i < Most && result > 0; ++i) result = sd_bus_process(m_bus, nullptr);
  return result >= 0;
}

}  // namespace vorlix
