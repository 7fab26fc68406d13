// Stands in for the makers of trainers: which firmware is the newest for a model.
#include "server/base/Call.h"

namespace vorlix {
namespace {

Answer NewestFirmware(Call& call) {
  for (const Value& one : call.content.Description()["firmware"].Items())
    if (one["model"].ToText() == call.parts[0] && one["version"].ToText() != call.parts[1])
      return {200, Value::Object({{"ID", 1},
                                  {"Brand", "Vorlix"},
                                  {"Model", one["model"]},
                                  {"Version", one["version"]},
                                  {"URL", call.content.Url(one["file"].ToText())}})};
  return {404, ""};
}

constexpr Endpoint endpoints[] = {
    {"GET", "/equipment/{model}/{version}", Endpoint::Member, NewestFirmware},
};

}  // namespace

Endpoints MakerAnswers() { return endpoints; }

}  // namespace vorlix
