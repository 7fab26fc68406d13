// A service for tests of those who join its rooms.
#pragma once
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/reflect/Json.h"
#include "sport/rooms/RoomLine.h"
#include "sport/rooms/RoomProtocol.h"
#include "sport/service/Riders.h"

namespace vorlix {

// A service with one room, which says what a test wants.
struct OneRoom {
  OneRoom() {
    sockaddr_in place{};
    place.sin_family = AF_INET, place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    bind(listener, reinterpret_cast<sockaddr*>(&place), sizeof place);
    listen(listener, 4);
    getsockname(listener, reinterpret_cast<sockaddr*>(&place), &size);
    port = ntohs(place.sin_port);
  }
  ~OneRoom() { close(listener); }

  void Serve() {
    usleep(100);  // a busy machine delivers a little later, and frames of a test take no time
    if (const int socket = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK); socket >= 0) {
      const int yes = 1;  // else small messages wait for one another
      setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
      line = std::make_unique<RoomLine>(socket, RoomLine::End::Server, 1 << 16);
      line->SendKey();
      ++joins;
    }
    if (isAway) line.reset();
    if (!line || !line->Service()) return;
    while (auto bytes = line->Next()) {
      const auto message = RoomMessage::Unpack(*bytes);
      if (message.Kind == RoomMessageKind::Join) Say(RoomMessageKind::Joined, 0, Value::Object());
      if (message.Kind == RoomMessageKind::Operation) Answer(message);
    }
    line->Flush();
  }
  void Answer(const RoomMessage& asked) {
    operations.push_back(asked);
    if (asked.Code != uint8_t(VorlixOperationCode::NewGetAllRiders)) return;
    const int64_t start = asked["0"]["Start"].ToInteger(), end = std::min<int64_t>(riders, start + 10);
    std::vector<RideSyncData> page;
    for (int64_t i = start; i < end; ++i) page.push_back({.MemberID = int(i + 1)});
    Say(RoomMessageKind::Reply, asked.Code,
        Value::Object({{"0", end == riders}, {"1", ToJson(page, JsonStyle::Plain)}}));
  }
  void Say(RoomMessageKind kind, uint8_t code, Value parameters) {
    line->Send(RoomMessage{kind, code, std::move(parameters)}.Pack());
    line->Flush();
  }
  int64_t Count(VorlixOperationCode code) const {
    return std::count_if(operations.begin(), operations.end(), [=](auto& one) { return one.Code == uint8_t(code); });
  }

  const int listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
  int port = 0, joins = 0, riders = 23;
  bool isAway = false;  // nobody gets in
  std::unique_ptr<RoomLine> line;
  std::vector<RoomMessage> operations;
};

}  // namespace vorlix
