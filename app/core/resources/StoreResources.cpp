#include "app/core/resources/StoreResources.h"

#include "app/core/resources/VorlixResource.h"
#include "engine/assets/Template.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/journey/NewApp.h"
#include "engine/net/Settings.h"

namespace vorlix {

BundlePtr StoreResources::LoadBundle(const std::string& fileName) {
  if (auto open = Bundle::FindOpen(fileName)) return open;
  const fs::path file = DataFolder() / "System/Resource" / fileName;
  std::error_code none;
  BundlePtr bundle;
  if (IsPlainName(fileName) && fs::exists(file, none))
    Guard("shop", [&] { bundle = Bundle::Open(file, Settings::GetInt("resOffset")); });
  if (bundle) s_bundles[fileName] = bundle;
  return bundle;
}

BundleManifest StoreResources::LoadManifest() {
  if (auto bundle = LoadBundle(std::string(BundleManifest::FileName))) return BundleManifest(*bundle);
  Log::Error("Failed to load the root AssetBundle for manifest.");
  return {};
}

void StoreResources::PreloadDependent(const std::vector<std::string>& fileNames) {
  for (auto& name : fileNames)
    if (!LoadBundle(name)) Log::Warning("Failed to preload dependent bundle: {}", name);
}

AssetPtr StoreResources::Load(const std::string& path, std::string_view type) {
  const std::string name = fs::path(path).stem(), file = Bundle::FileName("store", name);
  PreloadDependent(LoadManifest().DependenciesOf(file));
  auto bundle = LoadBundle(file);
  if (!bundle) Log::Error("Failed to load the asset bundle: {}", file);
  return bundle ? bundle->Find(name, type) : nullptr;
}

std::shared_ptr<Template> StoreResources::LoadPrefab(const std::string& path) {
  auto asset = Load(path, "template");
  return asset ? MakeTemplate(*asset, *Bundle::FindOpen(Bundle::FileName("store", asset->name))) : nullptr;
}

/// Scripts get the object itself, below its parent; none when it isn't there.
void StoreResources::Describe(Description<StoreResources>& type) {
  type.Operation("UnLoad", &UnLoad)
      .Operation(
          "LoadPrefab", +[](const std::string& path, Object& parent) {
            auto prefab = LoadPrefab(path);
            return prefab ? Ref<Object>(prefab->Make(&parent)) : Ref<Object>();
          });
}
static const Registered<StoreResources> registered;
static const ResetByNewApp reset(&StoreResources::UnLoad);

}  // namespace vorlix
