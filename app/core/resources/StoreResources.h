// The shop's own pages and models, for the library that runs the shop. Its bundles are released on their own.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/assets/Bundle.h"
#include "engine/reflect/Description.h"

namespace vorlix {

class Template;

class StoreResources {
 public:
  /// By the file name in a path: "UI/StoreCard.prefab" is the object "StoreCard". Null when it isn't there.
  static std::shared_ptr<Template> LoadPrefab(const std::string& path);
  static AssetPtr Load(const std::string& path, std::string_view type);
  static BundleManifest LoadManifest();
  /// One that's already open elsewhere is given as it is, and not released by `UnLoad`.
  static BundlePtr LoadBundle(const std::string& fileName);
  static void PreloadDependent(const std::vector<std::string>& fileNames);
  static void UnLoad() { s_bundles.clear(); }
  static void Describe(Description<StoreResources>& type);

 private:
  static inline std::map<std::string, BundlePtr> s_bundles;
};

}  // namespace vorlix
