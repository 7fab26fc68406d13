// Bundles: files of named objects that the packer makes and the app downloads. Some bytes that don't belong to the
// bundle may stand before it; how many is the same for all bundles of one build.
//
// A bundle holds "VBUNDLE1", the MD5 digest of all that follows, the count of objects, for each its name, its type and
// its size, and then their bytes one behind the other. Texts begin with their length; numbers are LEB128.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/values/Bytes.h"

namespace vorlix {

/// An object as it lies in its bundle. The type says what the bytes are: "text", "picture" (PNG), "sound" (OGG),
/// "template" (XML), "settings" (JSON), "mesh" …
struct Asset {
  std::string_view name, type;
  ByteView bytes;
  std::string_view Text() const { return AsText(bytes); }
};
/// Stays good after its bundle is released.
using AssetPtr = std::shared_ptr<const Asset>;

class Bundle {
 public:
  /// A bundle that's already open is given again. Raises std::runtime_error for a missing or broken file.
  static std::shared_ptr<Bundle> Open(const fs::path& file, int offset = 0);
  /// By file name without folder; null when nobody holds it.
  static std::shared_ptr<Bundle> FindOpen(std::string_view fileName);
  /// Looks through all open bundles: how a template finds the pictures that it names.
  static AssetPtr FindAsset(std::string_view name, std::string_view type);

  const fs::path& GetFile() const { return m_file; }
  std::string GetName() const { return m_file.filename().string(); }
  /// Null when there is none of that name and type; "" stands for any type.
  AssetPtr Find(std::string_view name, std::string_view type = "") const;
  std::vector<AssetPtr> GetAll() const;

  /// "UI", "Page_SignIn" → "ui_page_signin.vorlixbundle": the bundle that holds this one object.
  static std::string FileName(std::string_view kind, std::string_view objectName);

 private:
  struct Content;
  fs::path m_file;
  fs::file_time_type m_time;
  std::shared_ptr<const Content> m_content;
};
using BundlePtr = std::shared_ptr<Bundle>;

/// Makes a bundle's bytes. Objects keep their order, so that the same content gives the same file.
class BundleWriter {
 public:
  /// Raises std::runtime_error for a second object of that name and type, or a name that could lead out of a folder.
  void Add(std::string name, std::string type, Bytes bytes);
  void Add(std::string name, std::string type, std::string_view text);
  bool IsEmpty() const { return m_objects.empty(); }
  Bytes Write(int offset) const;

 private:
  struct Object {
    std::string name, type;
    Bytes bytes;
  };
  std::vector<Object> m_objects;
};

/// Which bundles a bundle needs, directly or not: the object "AssetBundleManifest" of the bundle "AssetBundle".
class BundleManifest {
 public:
  static constexpr std::string_view FileName = "AssetBundle", ObjectName = "AssetBundleManifest";

  /// An empty one, without dependencies.
  BundleManifest() = default;
  /// Raises std::runtime_error when the bundle holds none.
  explicit BundleManifest(const Bundle& bundle);
  const std::vector<std::string>& DependenciesOf(std::string_view fileName) const;

 private:
  std::map<std::string, std::vector<std::string>, std::less<>> m_dependencies;
};

}  // namespace vorlix
