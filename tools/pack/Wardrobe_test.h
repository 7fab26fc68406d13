// For tests: an app that has nothing but people, bicycles and what they wear.
#pragma once
#include "app/avatar/EquipmentManager.h"
#include "app/core/VorlixResource.h"
#include "app/core/VorlixSystem.h"
#include "engine/base/Config.h"
#include "engine/base/Digest.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "tools/art/Riders.h"
#include "tools/pack/Tables.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {

struct Wardrobe {
  fs::path data = fs::temp_directory_path() / ("wardrobe" + ToHex(RandomBytes(6)));

  Wardrobe() {
    NewApp();
    Config::Set("data.folder", data.string()), Config::Set("packaged.folder", (data / "packaged").string());
    auto& object = Object::Make("VorlixSystem");
    World::KeepAcrossScenes(object);
    auto& resource = object.Add<VorlixResource>();
    resource.SetEnvironment(false, "Official"), resource.CheckPathExist();
    const fs::path configs = fs::path(SOURCE_FOLDER) / "content/configs";
    for (auto* name : {"EquipDefault", "RaceData", "BikeGroup", "DeformData"})
      Put("Config", name, "text", *ReadFile(configs / (std::string(name) + ".json")));
    Put("Config", "EquipData", "text", ToJson(ReadEquipment(*ReadFile(configs / "equipment.txt"), "equipment.txt")));
    for (auto* name : {"mat_skin", "mat_cloth", "mat_bike"}) Put("AvatarDesign", name, "settings", R"({"shader": "Rider"})");
    std::vector<ModelPiece> pieces = AllFigures();
    for (auto& piece : AllBicycles()) pieces.push_back(piece);
    for (auto& piece : pieces) {
      BundleWriter bundle;
      bundle.Add(piece.name, "template", piece.xml);
      for (auto& shape : piece.shapes) bundle.Add(shape.name, "shape", shape.make().Write());
      WriteFile(data / "System/Resource" / Bundle::FileName("AvatarDesign", piece.name), bundle.Write(0));
    }
    VorlixSystem::Resource = resource;
    resource.Initialize(false, 0, "");
    LoadEquipment();
  }
  ~Wardrobe() {
    NewApp();
    Delete(data);
  }
  void Put(std::string_view kind, const std::string& name, std::string type, std::string_view text) {
    BundleWriter bundle;
    bundle.Add(name, std::move(type), text);
    WriteFile(data / "System/Resource" / Bundle::FileName(kind, name), bundle.Write(0));
  }
};

}  // namespace vorlix
