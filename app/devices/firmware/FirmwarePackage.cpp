#include "app/devices/firmware/FirmwarePackage.h"

#include <zip.h>

#include <algorithm>
#include <functional>
#include <memory>

#include "engine/base/Files.h"
#include "engine/base/values/Digest.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

constexpr uint64_t Largest = 4 << 20;  // far more than a trainer holds
constexpr std::string_view Manifest =
    R"({"manifest":{"application":{"bin_file":"application.bin","dat_file":"application.dat"}}})";

[[noreturn]] void Refuse(const std::string& why) { throw std::runtime_error("the firmware " + why); }

struct Archive {
  zip_t* zip = nullptr;
  ~Archive() {
    if (zip) zip_discard(zip);
  }
};

Bytes ReadFile(zip_t* zip, const std::string& name) {
  zip_stat_t about;
  if (!IsPlainName(name) || zip_stat(zip, name.c_str(), 0, &about) != 0) Refuse("lacks a file");
  if (!(about.valid & ZIP_STAT_SIZE) || about.size == 0 || about.size > Largest) Refuse("has a file of an odd size");
  const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen(zip, name.c_str(), 0), &zip_fclose);
  Bytes content(about.size);
  if (!file || zip_fread(file.get(), content.data(), content.size()) != zip_int64_t(content.size()))
    Refuse("can't be unpacked");
  return content;
}

FirmwarePackage Assemble(const std::function<Bytes(const std::string& name)>& read) {
  const Value manifest = FromJson<Value>(AsText(read("manifest.json")));
  const Value& files = manifest["manifest"]["application"];
  const FirmwarePackage package{read(files["dat_file"].ToText()), read(files["bin_file"].ToText())};
  if (!package.IsAnnounced()) Refuse("isn't the one that was announced");
  return package;
}

}  // namespace

uint16_t FirmwarePackage::Checksum(ByteView image) {
  uint16_t sum = 0xffff;
  for (uint8_t byte : image) {
    sum ^= uint16_t(byte << 8);
    for (int bit = 0; bit < 8; ++bit) sum = uint16_t(sum & 0x8000 ? sum << 1 ^ 0x1021 : sum << 1);
  }
  return sum;
}

FirmwarePackage FirmwarePackage::Read(ByteView bytes) {
  zip_error_t error;
  zip_error_init(&error);
  Archive archive;
  auto* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
  archive.zip = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
  if (!archive.zip) {
    if (source) zip_source_free(source);
    Refuse("is no archive");
  }
  return Assemble([&](const std::string& name) { return ReadFile(archive.zip, name); });
}

void FirmwarePackage::Keep(const fs::path& folder) const {
  WriteFile(folder / "application.dat", initPacket);
  WriteFile(folder / "application.bin", image);
  WriteFile(folder / "manifest.json", Manifest);
}

FirmwarePackage FirmwarePackage::ReadKept(const fs::path& folder) {
  return Assemble([&](const std::string& name) {
    const auto content = IsPlainName(name) ? vorlix::ReadFile(folder / name) : std::nullopt;
    if (!content) Refuse("lacks a file");
    return Bytes(content->begin(), content->end());
  });
}

/// By its checksum at the end, or by its SHA-256, which a signature may follow.
bool FirmwarePackage::IsAnnounced() const {
  const size_t size = initPacket.size();
  if (size >= 2 && ByteReader{initPacket, size - 2}.Get<uint16_t>() == Checksum(image)) return true;
  return !std::ranges::search(initPacket, Sha256(image)).empty();
}

/// For any device and version, and any radio stack.
Bytes FirmwarePackage::Write(ByteView image) {
  ByteWriter init;
  for (uint16_t any : {0xffff, 0xffff, 0xffff, 0xffff, 1, 0xfffe}) init.Put(any);
  init.Put(Checksum(image));

  zip_error_t error;
  zip_error_init(&error);
  auto* target = zip_source_buffer_create(nullptr, 0, 0, &error);
  auto* zip = target ? zip_open_from_source(target, ZIP_TRUNCATE, &error) : nullptr;
  if (!zip) Refuse("can't be packed");
  zip_source_keep(target);
  auto add = [&](const char* name, ByteView content) {
    const auto place = zip_file_add(zip, name, zip_source_buffer(zip, content.data(), content.size(), 0), 0);
    zip_file_set_mtime(zip, zip_uint64_t(place), 1700000000, 0);  // the same input gives the same bytes
  };
  add("manifest.json", AsBytes(Manifest));
  add("application.dat", init.data);
  add("application.bin", image);
  if (zip_close(zip) != 0) Refuse("can't be packed");
  zip_stat_t about;
  zip_source_stat(target, &about);
  Bytes packed(about.size);
  zip_source_open(target);
  zip_source_read(target, packed.data(), packed.size());
  zip_source_close(target);
  zip_source_free(target);
  return packed;
}

}  // namespace vorlix
