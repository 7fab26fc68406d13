// Through this the app reaches its data: bundles that were downloaded, what comes packaged with the app, and the
// folders of what riders keep.
//
// A thing is asked for by its name and opens its own bundle, with those it depends on. What was loaded stays good for
// as long as somebody holds it, also when its bundle is released.
#pragma once
#include <any>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "app/core/resources/Folders.h"
#include "engine/assets/Bundle.h"
#include "engine/reflect/Json.h"
#include "engine/scene/Component.h"

namespace vorlix {

class AudioClip;
class Material;
class Template;
class Texture;
using AudioClipPtr = std::shared_ptr<AudioClip>;
using MaterialPtr = std::shared_ptr<Material>;
using TemplatePtr = std::shared_ptr<Template>;
using TexturePtr = std::shared_ptr<Texture>;

/// A template as it lies in a bundle, together with its parts.
TemplatePtr MakeTemplate(const Asset& asset, const Bundle& bundle);

class VorlixResource : public Component {
 public:
  bool IsGetLocalResource = false;
  /// Starts the script libraries; it's handed a function that gives a library's bytes by file name.
  using LibraryData = std::function<std::optional<std::string>(const std::string& fileName)>;
  Action<LibraryData> OnLibraries;

  Event<> OnPathNotExist;                // a scene can't be loaded
  Event<> OnFileBroken;                  // a downloaded file can't be used, or has gone
  Event<float> OnLoadingProgressChange;  // 0 to 1
  Event<bool> OnWaitingForPicture;       // true while one is fetched: the light loading overlay

  // ---- Folders
  void SetEnvironment(bool isFromPackaged, std::string buildKind);
  void CheckPathExist();
  fs::path ResourceRootPath() const { return m_root / "System/Resource"; }
  fs::path LanguageResourcePath() const { return m_root / "System/Language"; }
  fs::path BuildinLessonPath() const { return m_root / "System/Lesson/BuildinLesson"; }
  fs::path FetchedLessonPath() const { return m_root / "System/Lesson/Fetched"; }
  fs::path CustomLessonPath(int memberId) const { return m_root / "System/Lesson" / std::to_string(memberId); }
  fs::path BuildinPlanPath() const { return m_root / "System/Plan/BuildinPlan"; }
  static fs::path BasicLessonPath() { return PackagedFolder() / "Basic_Workout_Template.xml"; }
  fs::path RouteResourcePath() const { return m_root / "RouteV3"; }
  fs::path VideoResourcePath() const { return m_root / "VideoResource"; }
  fs::path VideoPath() const { return m_root / "Video"; }
  std::string GetActivityPath(const std::string& name) const;

  // ---- Loading
  /// Once the bundles are up to date. Without any manifest nothing has dependencies.
  void Initialize(bool hasManifest, int offset, const fs::path& manifest);

  /// With `isTemporary` the bundle is one of those that `ReleaseTempAssetList` drops.
  TemplatePtr GetPrefab(const std::string& name, std::string_view source = "Prefab", bool isTemporary = true);
  /// Templates of a kind whose names begin so: "roadside_" for all that can stand beside a road.
  std::vector<std::string> FindNames(std::string_view kind, std::string_view beginning);
  MaterialPtr GetMaterial(const std::string& name, std::string_view source, bool isTemporary);
  TexturePtr GetTexture(const std::string& name, std::string_view source = "Texture", bool isTemporary = true);
  TexturePtr GetCubeMap(const std::string& name) { return GetTexture(name, "Texture", false); }
  AudioClipPtr GetAudioClip(const std::string& name);
  std::string GetConfig(const std::string& name) { return GetText("Config", name); }
  std::string GetLanguage(const std::string& name) { return GetText("Language", name); }
  std::string GetRoute3DData(const std::string& routeId);
  /// A settings asset: one object for all who ask, and what one of them changes the others see.
  template <class T>
  std::shared_ptr<T> GetScriptObject(const std::string& name, std::string_view source = "ScriptObject") {
    return Load<T>(source, name, [](const Asset& asset, const Bundle&) {
      auto settings = std::make_shared<T>();
      FromJson(asset.Text(), TypeOf<T>(), settings.get());
      return settings;
    });
  }
  TemplatePtr GetUI(const std::string& name);
  /// For scripts: a page or a row of their own below an object.
  Object& MakeUI(const std::string& name, Object& parent);
  void ReleaseUI();
  void ReleaseTempAssetList() { m_temporary.clear(); }

  /// From what comes with the app, which is there before any download.
  static TemplatePtr GetPackagedUI(const std::string& name);
  static std::string GetPackagedText(const std::string& name);

  // ---- Scenes
  /// False when its bundle isn't there.
  bool SetTargetScene(std::string_view location);
  Step LoadScene(Action<> onLoaded);
  const std::string& GetCurrentScene() const { return m_currentScene; }

  // ---- From elsewhere
  /// The action gets none when there's no such picture.
  void GetNetTexture(const std::string& address, Action<TexturePtr> action);
  std::optional<std::string> GetLibraryData(const std::string& file) { return GetRemoteBinaryData("DLL", file); }
  std::optional<std::string> GetRemoteBinaryData(std::string_view kind, const std::string& file);
  std::optional<std::string> GetLocalBinaryData(const std::string& folder, const std::string& file);
  std::optional<std::string> GetGoCache(const std::string& name);
  void UpdateLanguageData();

  static void Describe(Description<VorlixResource>& type);

 private:
  /// Bundles by file name; none for one that was released.
  using AssetList = std::map<std::string, BundlePtr, std::less<>>;
  template <class T>
  using Make = std::shared_ptr<T> (*)(const Asset& asset, const Bundle& bundle);

  void FindGoneFiles();
  BundlePtr OpenFile(const std::string& fileName);
  /// With all that it needs; null when one of them is missing.
  BundlePtr Open(AssetList& list, const std::string& fileName, bool isError);
  AssetPtr FindObject(AssetList& list, std::string_view kind, const std::string& name, BundlePtr& bundle);
  template <class T>
  std::shared_ptr<T> Load(std::string_view kind, const std::string& name, Make<T> make, bool isTemporary = false);
  std::string GetText(std::string_view kind, const std::string& name);
  std::optional<std::string> ReadOnce(const std::string& fileName, const std::string& objectName);
  void CopyTexts(std::string_view beginning, const fs::path& folder);
  Step Fetch(std::string address, Action<TexturePtr> action);
  Step ReleaseBundles(float share);

  fs::path m_root;
  std::string m_buildKind;
  int m_offset = 0;
  BundlePtr m_manifestBundle;
  BundleManifest m_manifest;
  std::map<std::string, std::any, std::less<>> m_objects;  // an empty one: there was none of that name
  std::map<std::string, TemplatePtr, std::less<>> m_pages;
  AssetList m_assets, m_pageAssets, m_temporary;
  std::map<std::string, TexturePtr, std::less<>> m_netTextures;
  std::string m_targetScene, m_targetFile, m_currentScene;
};

template <class T>
std::shared_ptr<T> VorlixResource::Load(std::string_view kind, const std::string& name, Make<T> make,
                                        bool isTemporary) {
  if (auto known = m_objects.find(name); known != m_objects.end()) {
    if (!known->second.has_value()) return nullptr;
    if (auto* object = std::any_cast<std::shared_ptr<T>>(&known->second)) return *object;
    throw std::runtime_error(name + " is no " + ClassNameOf<T>());
  }
  BundlePtr bundle;
  auto asset = FindObject(isTemporary ? m_temporary : m_assets, kind, name, bundle);
  if (!bundle) return nullptr;
  std::shared_ptr<T> object;
  if (!asset || !Guard(name, [&] { object = make(*asset, *bundle); })) OnFileBroken.Raise();
  if (!isTemporary) m_objects[name] = object ? std::any(object) : std::any();
  return object;
}

}  // namespace vorlix
