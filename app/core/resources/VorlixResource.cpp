#include "app/core/resources/VorlixResource.h"

#include <pugixml.hpp>

#include "app/core/VorlixSystem.h"
#include "app/core/resources/ResourceDownload.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/net/Http.h"
#include "engine/render/Material.h"
#include "engine/scene/World.h"
#include "engine/ui/Style.h"

namespace vorlix {
namespace {

constexpr std::string_view Missing = " 不存在";

TexturePtr MakeTexture(const Asset& asset, const Bundle&) {
  auto texture = Texture::Decode(asset.bytes, {.Mipmaps = true});
  if (!texture) throw std::runtime_error("this picture is broken");
  texture->Name = asset.name;
  return texture;
}

BundlePtr Packaged() {
  static BundlePtr bundle;  // stays open: pages find their pictures in it
  const fs::path file = PackagedFolder() / "packaged.vorlixbundle";
  if (!bundle || bundle->GetFile() != file) bundle = Bundle::Open(file);
  return bundle;
}

}  // namespace

/// Pages name their pictures. Whatever bundle is open may have them.
static Sprite FindSprite(std::string_view name) {
  static std::map<std::string, std::weak_ptr<Texture>, std::less<>> known;
  auto& place = known[std::string(name)];
  auto texture = place.lock();
  if (!texture)
    if (auto asset = Bundle::FindAsset(name, "picture"))
      Guard(name, [&] { place = texture = MakeTexture(*asset, {}); });
  return texture ? Sprite(texture) : Sprite();
}

TemplatePtr MakeTemplate(const Asset& asset, const Bundle& bundle) {
  static const bool isSet = [] {
    Sprites::SetLookup(&FindSprite);
    Materials::SetLookup([](const std::string& material) {
      return VorlixSystem::Resource ? VorlixSystem::Resource->GetMaterial(material, "Material", false) : nullptr;
    });
    return true;
  }();
  (void)isSet;
  auto made = Template::Parse(std::string(asset.name), asset.Text(), [&](const std::string& name) {
    auto part = bundle.Find(fs::path(name).filename().string(), "part");
    return part ? std::optional<std::string>(part->Text()) : std::nullopt;
  });
  if (!VorlixSystem::Tool) made->ForgetSamples();  // riders see their own or nothing
  return made;
}

// ---- Folders

void VorlixResource::SetEnvironment(bool isFromPackaged, std::string buildKind) {
  m_root = isFromPackaged ? PackagedFolder() : DataFolder();
  m_buildKind = std::move(buildKind);
}

void VorlixResource::CheckPathExist() {
  std::error_code error;  // the first download tells of it
  fs::create_directories(ResourceRootPath(), error);
  fs::create_directories(LanguageResourcePath(), error);
}

std::string VorlixResource::GetActivityPath(const std::string& name) const {
  return (m_root / m_buildKind / "Activity" / m_buildKind / name).string();
}

// ---- Bundles

/// Null without a word when it isn't there; a broken one is logged.
BundlePtr VorlixResource::OpenFile(const std::string& fileName) {
  if (!IsPlainName(fileName)) throw std::runtime_error("no name for a bundle: " + fileName);
  const fs::path file = ResourceRootPath() / fileName;
  std::error_code none;
  if (!fs::exists(file, none)) return nullptr;
  BundlePtr bundle;
  if (!Guard("resources", [&] { bundle = Bundle::Open(file, m_offset); })) OnFileBroken.Raise();
  return bundle;
}

BundlePtr VorlixResource::Open(AssetList& list, const std::string& fileName, bool isError) {
  auto open = [&](const std::string& name) {
    auto& bundle = list[name];
    if (!bundle) bundle = OpenFile(name);
    return bundle;
  };
  auto bundle = open(fileName);
  if (!bundle) {
    list.erase(fileName);
    std::string text = (ResourceRootPath() / fileName).string() + std::string(Missing);
    isError ? Log::Error("{}", text) : Log::Info("{}", text);
    return nullptr;
  }
  for (auto& name : m_manifest.DependenciesOf(fileName))
    if (!open(name)) {
      list.erase(name);
      Log::Error("{}{}", (ResourceRootPath() / name).string(), Missing);
      return nullptr;
    }
  return bundle;
}

AssetPtr VorlixResource::FindObject(AssetList& list, std::string_view kind, const std::string& name,
                                    BundlePtr& bundle) {
  bundle = Open(list, Bundle::FileName(kind, name), false);
  return bundle ? bundle->Find(name) : nullptr;
}

void VorlixResource::FindGoneFiles() {
  const auto build = GetScriptObject<HotFixRecord>("HotFixRecord");
  if (!build) return;
  for (auto& file : build->InfoList) {
    std::error_code none;
    if (fs::exists(ResourceRootPath() / file.FileName, none)) continue;
    Log::Warning("{} has gone", file.FileName);
    return OnFileBroken.Raise();
  }
}

void VorlixResource::Initialize(bool hasManifest, int offset, const fs::path& manifest) {
  m_objects.clear();
  m_pages.clear();
  m_netTextures.clear();
  m_assets.clear();
  m_pageAssets.clear();
  m_offset = offset;
  m_manifestBundle = nullptr;
  m_manifest = {};
  const fs::path own = ResourceRootPath() / "AssetBundle";  // files that were put here by hand may have one
  std::error_code none;
  if (hasManifest || fs::exists(own, none))
    Guard("resources", [&] {
      m_manifestBundle = Bundle::Open(hasManifest ? manifest : own, offset);
      m_manifest = BundleManifest(*m_manifestBundle);
    });
  if (hasManifest) FindGoneFiles();
  Log::Info("更新Lesson");  // without room for them the app starts all the same
  Guard("workouts", [&] { CopyTexts("lesson_", BuildinLessonPath()); });
  Log::Info("[MyPlans - Plans] 把Plan搬去系統");
  Guard("plans", [&] { CopyTexts("plan_", BuildinPlanPath()); });
  OnLibraries([this](const std::string& file) { return GetLibraryData(file); });
}

// ---- Things by name

TemplatePtr VorlixResource::GetPrefab(const std::string& name, std::string_view source, bool isTemporary) {
  return Load<Template>(source, name, MakeTemplate, isTemporary);
}

std::vector<std::string> VorlixResource::FindNames(std::string_view kind, std::string_view beginning) {
  std::vector<std::string> names;
  const std::string start = ToLower(fmt::format("{}_{}", kind, beginning));
  for (auto& file : ListFiles(ResourceRootPath(), ".vorlixbundle"))
    if (file.filename().string().starts_with(start))
      if (auto bundle = OpenFile(file.filename()))
        for (auto& asset : bundle->GetAll())
          if (asset->type == "template") names.emplace_back(asset->name);
  return names;
}

TexturePtr VorlixResource::GetTexture(const std::string& name, std::string_view source, bool isTemporary) {
  if (!isTemporary) return Load<Texture>(source, name, MakeTexture);
  BundlePtr bundle;
  auto asset = FindObject(m_temporary, source, name, bundle);
  TexturePtr texture;
  if (asset) Guard(name, [&] { texture = MakeTexture(*asset, *bundle); });
  return texture;
}

/// {"shader": "Cloth", "_Color": "#2686df", "_Brightness": 0.2, "_MainTex": "tex_white", "keywords": "TWO_SIDED_ON"}
MaterialPtr VorlixResource::GetMaterial(const std::string& name, std::string_view source, bool isTemporary) {
  return Load<Material>(
      source, name,
      [](const Asset& asset, const Bundle&) {
        Value values = FromJson(asset.Text());
        auto material = std::make_shared<Material>(values["shader"].ToText("Default"));
        for (auto& [field, value] : values.Members()) {
          Colour colour;
          if (field == "shader") continue;
          if (field == "keywords") {
            for (auto& keyword : Split(value.ToText(), " ")) material->SetKeyword(keyword);
            continue;
          }
          if (value.GetKind() != Value::Kind::Text)
            material->SetFloat(field, float(value.ToNumber()));
          else if (value.ToText().starts_with('#') && ParseColour(value.ToText(), colour))
            material->SetColour(field, colour);
          else
            material->SetTexture(field, Sprites::Find(value.ToText()).Picture);
        }
        return material;
      },
      isTemporary);
}

AudioClipPtr VorlixResource::GetAudioClip(const std::string& name) {
  return Load<AudioClip>("Sound", name, [](const Asset& asset, const Bundle& bundle) {
    return std::make_shared<AudioClip>(bundle.Find(asset.name, asset.type));
  });
}

std::string VorlixResource::GetText(std::string_view kind, const std::string& name) {
  auto text = Load<std::string>(
      kind, name, [](const Asset& asset, const Bundle&) { return std::make_shared<std::string>(asset.Text()); });
  return text ? *text : "";
}

std::string VorlixResource::GetRoute3DData(const std::string& routeId) {
  return GetText("Path", "RoadData_3D_" + Replace(routeId, "route_", ""));
}

TemplatePtr VorlixResource::GetUI(const std::string& name) {
  if (auto known = m_pages.find(name); known != m_pages.end()) return known->second;
  auto bundle = Open(m_pageAssets, Bundle::FileName("UI", name), true);
  if (!bundle) return nullptr;
  TemplatePtr page;
  auto asset = bundle->Find(name);
  if (!asset || !Guard(name, [&] { page = MakeTemplate(*asset, *bundle); })) OnFileBroken.Raise();
  return m_pages[name] = page;
}

Object& VorlixResource::MakeUI(const std::string& name, Object& parent) {
  auto page = GetUI(name);
  if (!page) throw std::runtime_error("there's no page " + name);
  return page->Make(&parent);
}

void VorlixResource::ReleaseUI() {
  m_pages.clear();
  m_pageAssets.clear();
}

TemplatePtr VorlixResource::GetPackagedUI(const std::string& name) {
  auto bundle = Packaged();
  auto asset = bundle->Find(name, "template");
  if (!asset) throw std::runtime_error("the app comes without " + name);
  return MakeTemplate(*asset, *bundle);
}

std::string VorlixResource::GetPackagedText(const std::string& name) {
  auto asset = Packaged()->Find(name, "text");
  return asset ? std::string(asset->Text()) : "";
}

// ---- Scenes

bool VorlixResource::SetTargetScene(std::string_view location) {
  std::string file = Bundle::FileName("Scene", location);
  std::error_code none;
  if (!IsPlainName(file) || !fs::exists(ResourceRootPath() / file, none)) return false;
  m_targetScene = location;
  m_targetFile = std::move(file);
  return true;
}

Step VorlixResource::ReleaseBundles(float share) {
  co_await NextFrame();
  m_objects.clear();
  size_t released = 0;
  for (auto place = m_assets.begin(); place != m_assets.end();) {
    const std::string name = place->first;
    place->second = nullptr;
    OnLoadingProgressChange.Raise(share * float(++released) / float(m_assets.size()));
    if (released % 10 == 0) co_await NextFrame();
    place = m_assets.upper_bound(name);  // the list may have changed meanwhile
  }
}

Step VorlixResource::LoadScene(Action<> onLoaded) {
  const bool isFirst = m_currentScene.empty();
  const float share = isFirst ? 1 / 2.f : 1 / 3.f;
  float done = 0;
  if (!isFirst) {
    co_await ReleaseBundles(share);
    done += share;
  }
  const std::string scene = m_targetScene;
  auto bundle = Open(m_assets, m_targetFile, true);
  auto asset = bundle ? bundle->Find(scene, "template") : nullptr;
  TemplatePtr content;
  if (asset) Guard(scene, [&] { content = MakeTemplate(*asset, *bundle); });
  if (!content) {
    OnPathNotExist.Raise();
    co_return;
  }
  if (!IsGetLocalResource) done += share;

  Log::Info("LoadSceneAsync = {}", scene);
  OnLoadingProgressChange.Raise(done + share * 0.99f);  // it's all there by now, so nobody has to wait for the bar
  co_await NextFrame();
  Log::Info("開啟{}", scene);
  std::vector<std::string> old;
  for (auto& one : World::GetScenes()) old.push_back(one->name);
  for (size_t i = 1; i < old.size(); ++i) World::CloseScene(old[i]);  // the first is of those that stay
  World::OpenScene(scene);
  content->Make(nullptr);
  Log::Info("開啟{}結束", scene);
  m_currentScene = scene;
  onLoaded();
}

// ---- Pictures from the network

void VorlixResource::GetNetTexture(const std::string& address, Action<TexturePtr> action) {
  if (auto known = m_netTextures.find(address); known != m_netTextures.end())
    action(known->second);
  else if (Http::IsWebAddress(address))
    Fetch(address, std::move(action));
  else
    action(nullptr);
}

Step VorlixResource::Fetch(std::string address, Action<TexturePtr> action) {
  struct Waiting {
    VorlixResource& resource;
    explicit Waiting(VorlixResource& r) : resource(r) { resource.OnWaitingForPicture.Raise(true); }
    ~Waiting() { resource.OnWaitingForPicture.Raise(false); }
  } waiting(*this);
  auto request = Http::Get(address);
  co_await request->Send();
  auto& texture = m_netTextures[address];  // another download of it may have been faster
  if (!texture && request->IsSuccess()) texture = Texture::Decode(AsBytes(request->Reply));
  TexturePtr result = texture;
  if (!result) m_netTextures.erase(address);
  action(result);
}

// ---- Bytes and texts

std::optional<std::string> VorlixResource::ReadOnce(const std::string& fileName, const std::string& objectName) {
  auto bundle = OpenFile(fileName);
  auto asset = bundle ? bundle->Find(objectName) : nullptr;
  return asset ? std::optional<std::string>(asset->Text()) : std::nullopt;
}

std::optional<std::string> VorlixResource::GetRemoteBinaryData(std::string_view kind, const std::string& file) {
  std::string name;
  if (file.ends_with(".mdb"))
    name = Replace(file, ".dll.mdb", "_mdb");
  else if (file.ends_with(".pdb"))
    name = Replace(file, ".pdb", "_pdb");
  else
    name = fs::path(file).stem().string();
  name = ToLower(name);
  std::string bundle = Bundle::FileName(kind, name);
  auto data = ReadOnce(bundle, name);
  if (!data) Log::Warning("{} does not exist", (ResourceRootPath() / bundle).string());
  return data;
}

std::optional<std::string> VorlixResource::GetLocalBinaryData(const std::string& folder, const std::string& file) {
  if (!IsPlainName(folder) || !IsPlainName(file))
    throw std::runtime_error("no file of the app: " + folder + "/" + file);
  const fs::path path = PackagedFolder() / "DataPool" / folder / file;
  auto data = ReadFile(path);
  if (!data) Log::Error("{} does not exist", path.string());
  return data;
}

std::optional<std::string> VorlixResource::GetGoCache(const std::string& name) {
  std::string bundle = Bundle::FileName("GoCache", name);
  auto data = ReadOnce(bundle, name);
  if (!data) Log::Error("{}{}", (ResourceRootPath() / bundle).string(), Missing);
  return data;
}

void VorlixResource::UpdateLanguageData() {
  Log::Info("更新語言");
  auto bundle = OpenFile("language.vorlixbundle");
  if (!bundle) return;
  for (auto& text : bundle->GetAll())
    WriteFile(LanguageResourcePath() / (std::string(text->name) + ".cfg"), text->bytes);
}

/// Workouts and plans lie as files of their own, beside those that riders write.
void VorlixResource::CopyTexts(std::string_view beginning, const fs::path& folder) {
  fs::create_directories(folder);
  std::set<std::string> current;
  for (auto& file : ListFiles(ResourceRootPath())) {
    const std::string name = file.filename();
    if (!name.starts_with(beginning) || name.find(".manifest") != name.npos || name.find(".meta") != name.npos)
      continue;
    auto bundle = OpenFile(name);
    if (!bundle) continue;
    for (auto& text : bundle->GetAll()) {
      pugi::xml_document document;
      if (document.load_buffer(text->bytes.data(), text->bytes.size())) {
        const fs::path target = folder / (std::string(text->name) + ".xml");
        current.insert(target.filename());
        if (ReadFile(target) != text->Text()) WriteFile(target, text->bytes);
      } else {
        Log::Error("{}不是課程", file.string());
      }
    }
  }
  for (auto& file : ListFiles(folder, ".xml"))
    if (!current.count(file.filename())) Delete(file);
}

void VorlixResource::Describe(Description<VorlixResource>& type) {
  type.Offers<&VorlixResource::GetConfig, &VorlixResource::GetLanguage, &VorlixResource::GetRoute3DData,
              &VorlixResource::GetActivityPath, &VorlixResource::GetTexture, &VorlixResource::MakeUI,
              &VorlixResource::GetGoCache, &VorlixResource::GetLocalBinaryData, &VorlixResource::UpdateLanguageData,
              &VorlixResource::GetNetTexture, &VorlixResource::ReleaseUI, &VorlixResource::ReleaseTempAssetList>();
}
static const Registered<VorlixResource> registered;

}  // namespace vorlix
