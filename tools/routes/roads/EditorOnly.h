// What asks the asset database of a game engine's editor. There's none here, so each has one answer.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

namespace vorlix {

struct EditorOnly {
  using Name = std::string_view;
  using Asset = std::shared_ptr<void>;

  static Asset GetDattPoolTypeisMaterial(Name) { return nullptr; }
  static Asset GetDattPoolPath(Name) { return nullptr; }
  static Asset GetGAIATerrainData(Name /*session*/, Name) { return nullptr; }
  static Asset GetDattPoolTypeIsTexture(Name) { return nullptr; }
  static Asset GetSessionMesh(Name) { return nullptr; }
  static Asset GetARTMesh(Name) { return nullptr; }
  static Asset GetDattPoolTexture(Name) { return nullptr; }
  static Asset GetRouteDesignPrefab(Name) { return nullptr; }
  static Asset GetAvatarDesignPrefab(Name) { return nullptr; }
  static Asset GetDataPoolPrefab(Name) { return nullptr; }
  static Asset GetDataPoolConfigJson(Name) { return nullptr; }
  static Asset GetRoutePrefabOnEditor(Name) { return nullptr; }
  static Asset FindARTInfo() { return nullptr; }
  template <class T>
  static std::shared_ptr<T> FindAssetsByType() {
    return nullptr;
  }
  static std::vector<std::string> GetMaterialsPath(Name /*folder*/, Name /*type*/) { return {}; }
  static std::vector<std::string> GetAllMaterialsInAssets() { return {}; }
  static bool SaveDynamicOBJ(Name, const Asset&) { return false; }
  static bool GetImageSize(Name, int& width, int& height) { return width = height = 0, false; }
  static std::string GetSessionID(Name) { return ""; }
  static void BuildPrefab(Object&) {}
  static void GetRouteDesignALLMaterial() {}
  static void SpecialCaseMesh(Object&) {}
  static void CreateScene(Name, Name /*file*/) {}
  static void AddObjectToScene(Name, Object&) {}
  static void ChangeOldStreetLight() {}
  static void ChangeMobileTree() {}
  static void SaveProject() {}
  static void SaveAllScence() {}
  static void SetScenceCenter() {}
  static void AddTerrainScenesToBuildSettings(Name) {}
};

}  // namespace vorlix
