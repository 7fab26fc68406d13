#include "app/avatar/figure/PartShape.h"

#include "engine/assets/Bundle.h"
#include "engine/base/Log.h"

namespace vorlix {

Bytes PartShape::Write() const {
  ByteWriter file;
  file.PutBytes(AsBytes("VPRT"));
  file.Put(uint8_t(blendCount)), file.Put(uint8_t(bones.size()));
  for (auto& bone : bones) {
    file.Put(uint8_t(bone.name.size())), file.PutBytes(AsBytes(bone.name));
    for (int row = 0; row < 3; ++row)
      for (int column = 0; column < 4; ++column) file.Put(bone.fromMesh[column][row]);
  }
  for (auto& version : versions) {
    file.Put(uint32_t(version.corners.size())), file.Put(uint32_t(version.indices.size()));
    file.PutBytes({reinterpret_cast<const uint8_t*>(version.corners.data()), version.corners.size() * sizeof(Corner)});
    file.PutBytes({reinterpret_cast<const uint8_t*>(version.indices.data()), version.indices.size() * 2});
  }
  return std::move(file.data);
}

PartShapePtr PartShape::Read(std::string name, ByteView data) {
  ByteReader file{data};
  if (AsText(file.Take(4)) != "VPRT") throw std::runtime_error("this is no shape of a part");
  auto shape = std::make_shared<PartShape>();
  shape->name = std::move(name);
  shape->blendCount = std::min<int>(file.Get<uint8_t>(), BLENDS);
  shape->bones.resize(file.Get<uint8_t>());
  for (auto& bone : shape->bones) {
    bone.name = AsText(file.Take(file.Get<uint8_t>()));
    for (int row = 0; row < 3; ++row)
      for (int column = 0; column < 4; ++column) bone.fromMesh[column][row] = file.Get<float>();
  }
  const auto copy = [&](auto& list, size_t count) {
    const ByteView bytes = file.Take(count * sizeof list[0]);
    list.resize(count);
    if (count) std::memcpy(static_cast<void*>(list.data()), bytes.data(), bytes.size());
  };
  for (auto& version : shape->versions) {
    const auto cornerCount = file.Get<uint32_t>(), indexCount = file.Get<uint32_t>();
    copy(version.corners, cornerCount), copy(version.indices, indexCount);
    for (auto& corner : version.corners) shape->hasPrint |= corner.print[1] != 0;
    for (auto& corner : version.corners)
      if (std::max(corner.bones[0], corner.bones[1]) >= std::max<size_t>(shape->bones.size(), 1))
        throw std::runtime_error("a corner follows a bone that isn't there");
    for (uint16_t index : version.indices)
      if (index >= cornerCount) throw std::runtime_error("a triangle has a corner that isn't there");
  }
  return shape;
}

PartShapePtr PartShape::Find(const std::string& name) {
  if (name.empty()) return nullptr;
  static std::map<std::string, std::weak_ptr<const PartShape>, std::less<>> known;
  auto& place = known[name];
  auto shape = place.lock();
  if (!shape)
    if (auto asset = Bundle::FindAsset(name, "shape")) place = shape = Read(name, asset->bytes);
  if (!shape) Log::Error("there's no shape {}", name);
  return shape;
}

}  // namespace vorlix
