#include "sport/rooms/RoomProtocol.h"

#include "engine/reflect/Json.h"

namespace vorlix {

Bytes RoomMessage::Pack() const { return ToMessagePack(Value::Array({int(Kind), int(Code), Parameters})); }

RoomMessage RoomMessage::Unpack(ByteView bytes) {
  const Value message = FromMessagePack<Value>(bytes);
  const int64_t kind = message.At(0).ToInteger(-1), code = message.At(1).ToInteger(-1);
  if (message.Size() != 3 || kind < 0 || kind > int64_t(RoomMessageKind::Event) || code < 0 || code > 255)
    throw std::runtime_error("that's no message");
  return {RoomMessageKind(kind), uint8_t(code), message.At(2)};
}

void Announce::Describe(Description<Announce>& type) {
  type.Offers<&Announce::Type, &Announce::IsTypeLast, &Announce::DisplayName, &Announce::Data>();
}
static const Registered<Announce> registered;

}  // namespace vorlix
