#include "engine/assets/Bundle.h"

#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Value.h"

namespace vorlix {
namespace {

constexpr std::string_view Mark = "VBUNDLE1";
constexpr size_t DigestLength = 16;

std::map<std::string, std::weak_ptr<Bundle>, std::less<>>& OpenBundles() {
  static std::map<std::string, std::weak_ptr<Bundle>, std::less<>> bundles;
  return bundles;
}

std::string_view TakeText(ByteReader& from) {
  uint64_t length = from.GetVarint();
  if (length > from.Left()) throw EndOfData();
  return AsText(from.Take(size_t(length)));
}

}  // namespace

struct Bundle::Content {
  std::string file;
  std::vector<Asset> assets;

  /// Raises an error without the file's name.
  void Read(int offset) {
    ByteReader from{AsBytes(file)};
    if (offset < 0 || offset > 255) throw std::runtime_error("its offset must lie between 0 and 255");
    from.Take(size_t(offset));
    if (AsText(from.Take(Mark.size())) != Mark) throw std::runtime_error("it's no bundle, or begins at another offset");
    auto digest = from.Take(DigestLength);
    if (Md5(from.data.subspan(from.position)) != ToHex(digest)) throw std::runtime_error("its bytes were changed");

    uint64_t count = from.GetVarint();
    if (count > from.Left()) throw EndOfData();
    std::vector<uint64_t> sizes;
    for (uint64_t i = 0; i < count; ++i) {
      std::string_view name = TakeText(from), type = TakeText(from);
      if (!IsPlainName(name))
        throw std::runtime_error(fmt::format("it holds an object with a path as its name: {}", name));
      assets.push_back({name, type, {}});
      sizes.push_back(from.GetVarint());
    }
    for (size_t i = 0; i < assets.size(); ++i) {
      if (sizes[i] > from.Left()) throw EndOfData();
      assets[i].bytes = from.Take(size_t(sizes[i]));
    }
    if (from.Left()) throw std::runtime_error("it's longer than it says");
  }
};

BundlePtr Bundle::Open(const fs::path& file, int offset) {
  std::error_code none;
  const auto time = fs::last_write_time(file, none);  // another one may have taken its place
  if (auto open = FindOpen(file.filename().string()); open && open->m_file == file && open->m_time == time) return open;
  auto text = ReadFile(file);
  if (!text) throw std::runtime_error("there's no bundle " + file.string());
  auto content = std::make_shared<Content>();
  content->file = std::move(*text);
  try {
    content->Read(offset);
  } catch (const std::exception& fault) {
    throw std::runtime_error(fmt::format("the bundle {} can't be used: {}", file.string(), fault.what()));
  }
  auto bundle = std::make_shared<Bundle>();
  bundle->m_file = file, bundle->m_time = time;
  bundle->m_content = std::move(content);
  OpenBundles()[bundle->GetName()] = bundle;
  return bundle;
}

BundlePtr Bundle::FindOpen(std::string_view fileName) {
  auto place = OpenBundles().find(fileName);
  if (place == OpenBundles().end()) return nullptr;
  auto bundle = place->second.lock();
  if (!bundle) OpenBundles().erase(place);
  return bundle;
}

AssetPtr Bundle::FindAsset(std::string_view name, std::string_view type) {
  for (auto& [fileName, weak] : OpenBundles())
    if (auto bundle = weak.lock())
      if (auto asset = bundle->Find(name, type)) return asset;
  return nullptr;
}

AssetPtr Bundle::Find(std::string_view name, std::string_view type) const {
  for (auto& asset : m_content->assets)
    if (asset.name == name && (type.empty() || asset.type == type)) return {m_content, &asset};
  return nullptr;
}

std::vector<AssetPtr> Bundle::GetAll() const {
  std::vector<AssetPtr> all;
  for (auto& asset : m_content->assets) all.emplace_back(m_content, &asset);
  return all;
}

std::string Bundle::FileName(std::string_view kind, std::string_view objectName) {
  return ToLower(fmt::format("{}_{}.vorlixbundle", kind, objectName));
}

void BundleWriter::Add(std::string name, std::string type, Bytes bytes) {
  if (!IsPlainName(name)) throw std::runtime_error("an object can't be called \"" + name + "\"");
  for (auto& object : m_objects)
    if (object.name == name && object.type == type) throw std::runtime_error("there are two objects called " + name);
  m_objects.push_back({std::move(name), std::move(type), std::move(bytes)});
}

void BundleWriter::Add(std::string name, std::string type, std::string_view text) {
  Add(std::move(name), std::move(type), Bytes(text.begin(), text.end()));
}

Bytes BundleWriter::Write(int offset) const {
  ByteWriter body;
  body.PutVarint(m_objects.size());
  for (auto& object : m_objects) {
    for (auto& text : {object.name, object.type}) {
      body.PutVarint(text.size());
      body.PutBytes(AsBytes(text));
    }
    body.PutVarint(object.bytes.size());
  }
  for (auto& object : m_objects) body.PutBytes(object.bytes);

  ByteWriter file;
  for (int i = 0; i < offset; ++i) file.Put(uint8_t(i * 37 + offset));
  file.PutBytes(AsBytes(Mark));
  file.PutBytes(FromHex(Md5(body.data)));
  file.PutBytes(body.data);
  return std::move(file.data);
}

BundleManifest::BundleManifest(const Bundle& bundle) {
  auto manifest = bundle.Find(ObjectName);
  if (!manifest) throw std::runtime_error("the bundle " + bundle.GetName() + " holds no manifest");
  for (auto& [fileName, names] : FromJson(manifest->Text()).Members())
    for (auto& name : names.Items()) m_dependencies[fileName].push_back(name.ToText());
}

const std::vector<std::string>& BundleManifest::DependenciesOf(std::string_view fileName) const {
  static const std::vector<std::string> none;
  auto place = m_dependencies.find(fileName);
  return place == m_dependencies.end() ? none : place->second;
}

}  // namespace vorlix
