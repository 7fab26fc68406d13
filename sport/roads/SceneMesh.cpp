#include "sport/roads/SceneMesh.h"

namespace vorlix {

void MeshVertex::SetNormal(Vec3 value) {
  for (int i = 0; i < 3; ++i) normal[i] = int8_t(std::lround(std::clamp(value[i], -1.f, 1.f) * 127));
}

void MeshVertex::SetColour(Colour value) {
  float parts[] = {value.r, value.g, value.b, value.a};
  for (int i = 0; i < 4; ++i) colour[i] = uint8_t(std::lround(std::clamp(parts[i], 0.f, 1.f) * 255));
}

void SceneMesh::Begin(std::string material) { parts.push_back({std::move(material), uint32_t(indexes.size()), 0}); }

uint32_t SceneMesh::Add(const MeshVertex& vertex) {
  low = vertices.empty() ? vertex.position : glm::min(low, vertex.position);
  high = vertices.empty() ? vertex.position : glm::max(high, vertex.position);
  vertices.push_back(vertex);
  return uint32_t(vertices.size() - 1);
}

void SceneMesh::AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
  indexes.insert(indexes.end(), {a, b, c});
  parts.back().indexCount += 3;
}

Bytes SceneMesh::Write() const {
  ByteWriter file;
  file.PutBytes(AsBytes("VMSH"));
  for (size_t count : {parts.size(), vertices.size(), indexes.size()}) file.Put(uint32_t(count));
  for (Vec3 corner : {low, high})
    for (int i = 0; i < 3; ++i) file.Put(corner[i]);
  for (auto& part : parts) {
    file.Put(part.firstIndex);
    file.Put(part.indexCount);
    file.PutVarint(part.material.size());
    file.PutBytes(AsBytes(part.material));
  }
  file.PutBytes({reinterpret_cast<const uint8_t*>(vertices.data()), vertices.size() * sizeof(MeshVertex)});
  file.PutBytes({reinterpret_cast<const uint8_t*>(indexes.data()), indexes.size() * sizeof(uint32_t)});
  return std::move(file.data);
}

SceneMesh SceneMesh::Read(ByteView data) {
  ByteReader file{data};
  if (AsText(file.Take(4)) != "VMSH") throw std::runtime_error("this is no mesh");
  SceneMesh mesh;
  auto partCount = file.Get<uint32_t>(), vertexCount = file.Get<uint32_t>(), indexCount = file.Get<uint32_t>();
  for (Vec3* corner : {&mesh.low, &mesh.high})
    for (int i = 0; i < 3; ++i) (*corner)[i] = file.Get<float>();
  for (uint32_t i = 0; i < partCount; ++i) {
    Part part;
    part.firstIndex = file.Get<uint32_t>();
    part.indexCount = file.Get<uint32_t>();
    part.material = AsText(file.Take(size_t(file.GetVarint())));
    if (uint64_t(part.firstIndex) + part.indexCount > indexCount) throw std::runtime_error("a mesh part has no end");
    mesh.parts.push_back(std::move(part));
  }
  auto copy = [&](auto& list, size_t count) {
    auto bytes = file.Take(count * sizeof list[0]);
    list.resize(count);
    if (count) std::memcpy(static_cast<void*>(list.data()), bytes.data(), bytes.size());
  };
  copy(mesh.vertices, vertexCount);
  copy(mesh.indexes, indexCount);
  for (uint32_t index : mesh.indexes)
    if (index >= vertexCount) throw std::runtime_error("a mesh points at a vertex that it doesn't have");
  return mesh;
}

}  // namespace vorlix
