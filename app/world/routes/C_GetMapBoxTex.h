// The picture of a route on a map, from a service that draws such pictures.
//
// "map.service" of the configuration is its address and "map.token" what it knows this app by; it fetches the markers
// of start and end from "map.icons". Without a token it isn't asked.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/base/Action.h"

namespace vorlix {

class Texture;

class C_GetMapBoxTex : public Referable {
 public:
  /// How each route lies on the map, as the config "MapURL" has it: a text of JSON by route.
  using Views = std::map<std::string, std::string>;
  explicit C_GetMapBoxTex(Views iMapURLInfoList) : mapURLInfoList(std::move(iMapURLInfoList)) {}

  /// True when it's the app's own drawing, because there's no map of that route.
  Action<std::shared_ptr<Texture>, bool> GetTextureFinishedEven;

  /// Empty for a route without a map.
  std::string GetMapURL(const std::string& route, float width, float height) const;
  void GetTexture(const std::string& routeId, float width, float height);

 private:
  void OnTexture(const std::string& routeId, std::shared_ptr<Texture> texture);

  Views mapURLInfoList;
};

}  // namespace vorlix
