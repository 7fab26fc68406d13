// Events and competitions. None are scheduled on this machine.
#include "server/Call.h"

namespace vorlix {
namespace {

Answer None(Call&) { return {404, ""}; }

constexpr Endpoint endpoints[] = {
    {"GET", "/event/pushing", Endpoint::Member, None},
    {"GET", "/events/routes/{route}", Endpoint::Member, None},
    {"GET", "/competitions", Endpoint::Member, None},
    {"GET", "/competitions/ended", Endpoint::Member, None},
};

}  // namespace

Endpoints EventEndpoints() { return endpoints; }

}  // namespace vorlix
