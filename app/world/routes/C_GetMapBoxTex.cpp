#include "app/world/routes/C_GetMapBoxTex.h"

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Config.h"
#include "engine/base/values/Text.h"
#include "engine/render/Texture.h"

namespace vorlix {
namespace {

std::string Marker(const std::string& name, const Value& place) {
  const std::string icon = Config::Get("map.icons") + "/mapbox-resource/mapbox_icon_" + name + ".png";
  return fmt::format("url-{}({:.6f},{:.6f})", EscapeUrl(icon), place["x"].ToNumber(), place["y"].ToNumber());
}

/// The line of the route, drawn on top of the map.
std::string Line(const Value& view) {
  return ToJson(
      Value::Object({{"id", "route"},
                     {"type", "line"},
                     {"source", Value::Object({{"type", "vector"}, {"url", "mapbox://" + view["source"].ToText()}})},
                     {"source-layer", view["source_layer"].ToText()},
                     {"paint", Value::Object({{"line-color", "#00fcff"}, {"line-width", 5}})}}));
}

/// The service draws no larger ones.
int Pixels(float size) { return int(std::max(1.f, std::min(1280.f, size))); }

}  // namespace

std::string C_GetMapBoxTex::GetMapURL(const std::string& route, float width, float height) const {
  const std::string token = Config::Get("map.token");
  auto known = mapURLInfoList.find(route);
  if (known == mapURLInfoList.end() || token.empty()) return "";
  const Value view = FromJson(known->second);
  const Value& centre = view["center"];
  return Config::Get("map.service") + "/styles/v1/vorlix/" + LanguageManager::Instance().GetValue("MAPBOX_STYLE_ID") +
         "/static/" + Marker("start", view["start"]) + "," + Marker("end", view["end"]) + "/" +
         fmt::format("{:.5f},{:.5f},{:.1f},{:.1f},{:.1f}/{}x{}", centre["x"].ToNumber(), centre["y"].ToNumber(),
                     view["zoom"].ToNumber(), view["bearing"].ToNumber(), view["pitch"].ToNumber(), Pixels(width),
                     Pixels(height)) +
         "?access_token=" + token + "&addlayer=" + EscapeUrl(Line(view));
}

void C_GetMapBoxTex::GetTexture(const std::string& routeId, float width, float height) {
  // It also shows that the app is waiting.
  VorlixSystem::Resource->GetNetTexture(GetMapURL(routeId, width, height), {this, &C_GetMapBoxTex::OnTexture, routeId});
}

void C_GetMapBoxTex::OnTexture(const std::string& routeId, TexturePtr texture) {
  const bool isOwnDrawing = !texture;
  if (isOwnDrawing) texture = VorlixSystem::Resource->GetTexture("RouteTex_" + routeId);
  GetTextureFinishedEven(texture, isOwnDrawing);
}

}  // namespace vorlix
