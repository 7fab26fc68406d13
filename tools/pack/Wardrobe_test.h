// For tests: an app that has nothing but people, bicycles and what they wear.
#pragma once
#include "app/avatar/EquipmentManager.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Config.h"
#include "engine/base/ForEachOf.h"
#include "engine/base/values/Digest.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "tools/art/Riders.h"
#include "tools/pack/Tables.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {

class Wardrobe {
 public:
  Wardrobe() {
    NewApp();
    const fs::path& data = Packed();
    Config::Set("data.folder", data.string()), Config::Set("packaged.folder", (data / "packaged").string());
    auto& object = Object::Make("VorlixSystem");
    World::KeepAcrossScenes(object);
    auto& resource = object.Add<VorlixResource>();
    resource.SetEnvironment(false, "Official");
    VorlixSystem::Resource = resource;
    resource.Initialize(false, 0, "");
    LoadEquipment();
  }
  ~Wardrobe() { NewApp(); }

 private:
  /// Made once for all tests of a program.
  static const fs::path& Packed() {
    static const struct Folder {
      fs::path path = fs::temp_directory_path() / ("wardrobe" + ToHex(RandomBytes(6)));
      Folder() { Pack(path / "System/Resource"); }
      ~Folder() { Delete(path); }
    } folder;
    return folder.path;
  }
  static void Pack(const fs::path& folder) {
    const auto put = [&](std::string_view kind, const std::string& name, std::string type, std::string_view text) {
      BundleWriter bundle;
      bundle.Add(name, std::move(type), text);
      WriteFile(folder / Bundle::FileName(kind, name), bundle.Write(0));
    };
    const fs::path configs = fs::path(SOURCE_FOLDER) / "content/configs",
                   prefabs = fs::path(SOURCE_FOLDER) / "content/templates/Prefab";
    for (auto* name : {"EquipDefault", "RaceData", "BikeGroup", "DeformData"})
      put("Config", name, "text", *ReadFile(configs / (std::string(name) + ".json")));
    put("Config", "EquipData", "text", ToJson(ReadEquipment(*ReadFile(configs / "equipment.txt"), "equipment.txt")));
    for (auto* name : {"AvatarPlayer", "AvatarHeadPlayer", "light_head", "light_rider", "light_info", "light_lobby"})
      put("Prefab", name, "template", *ReadFile(prefabs / (std::string(name) + ".xml")));
    for (auto* name : {"mat_skin", "mat_cloth", "mat_bike"})
      put("AvatarDesign", name, "settings", R"({"shader": "Rider"})");
    put("AvatarDesign", "print_vorlix", "picture", AsText(AsBytes(Bitmap(2, 2, {1, 1, 1, 1}).ToPng())));
    put("ScriptObject", "BikeColors_5102", "settings",
        *ReadFile(configs.parent_path() / "settings/BikeColorSettings/BikeColors_5102.json"));
    std::vector<ModelPiece> pieces = AllFigures();
    for (auto& piece : AllBicycles()) pieces.push_back(piece);
    ForEachOf(pieces.size(), [&](size_t i) {
      BundleWriter bundle;
      bundle.Add(pieces[i].name, "template", pieces[i].xml);
      for (auto& shape : pieces[i].shapes) bundle.Add(shape.name, "shape", shape.make().Write());
      WriteFile(folder / Bundle::FileName("AvatarDesign", pieces[i].name), bundle.Write(0));
    });
  }
};

}  // namespace vorlix
