#include "tools/authoring/route/MeshExport.h"

#include <fmt/format.h>

#include <set>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Value.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

std::string M_MeshToObjProcess::ToObj(const std::string& name, const SceneMesh& mesh, Vec3 scale,
                                      const TextureTiling& tiling) {
  std::string text = "mtllib design.mtl\ng " + name + "\n";
  for (auto& vertex : mesh.vertices) {
    const Vec3 place = vertex.position * scale;
    text += fmt::format("v {} {} {}\n", Shortest(place.x), Shortest(place.y), Shortest(place.z));
  }
  text += "\n";
  std::set<uint32_t> logo;
  if (mesh.parts.size() > 1) {
    const auto first = mesh.indexes.begin() + mesh.parts[1].firstIndex;
    logo.insert(first, first + mesh.parts[1].indexCount);
  }
  for (uint32_t i = 0; i < mesh.vertices.size(); ++i) {
    const Vec2 own = mesh.vertices[i].uv, uv = logo.count(i) ? own : tiling.offset + tiling.scale * own;
    text += fmt::format("vt {} {}\n", Shortest(uv.x), Shortest(uv.y));
  }
  for (size_t s = 0; s < mesh.parts.size(); ++s) {
    text += s == 0 ? "\nusemtl Material_design\n" : s == 1 ? "\nusemtl Material_logo\n" : "\n";
    const auto& part = mesh.parts[s];
    for (uint32_t i = part.firstIndex; i + 2 < part.firstIndex + part.indexCount; i += 3)  // seen from the other side
      text += fmt::format("f {0}/{0} {1}/{1} {2}/{2}\n", mesh.indexes[i] + 1, mesh.indexes[i + 2] + 1,
                          mesh.indexes[i + 1] + 1);
  }
  return text;
}

fs::path M_MeshToObjProcess::MeshToString(const fs::path& folder, const std::string& name, const SceneMesh& mesh,
                                          Vec3 scale, const TextureTiling& tiling) {
  if (!IsPlainName(name)) throw std::invalid_argument("\"" + name + "\" is no plain name");
  const fs::path file = folder / (name + ".obj");
  fs::create_directories(folder);
  WriteFile(file, ToObj(name, mesh, scale, tiling));
  Log::Info("OBJ 建立成功={}", name);
  return file;
}

SceneMesh M_MeshToObjProcess::ToSceneMesh(const Mesh& mesh) {
  SceneMesh made;
  for (auto& vertex : mesh.Vertices()) made.vertices.push_back({.position = vertex.Position, .uv = vertex.Uv});
  made.indexes = mesh.Indices();
  for (auto& part : mesh.Parts()) made.parts.push_back({"", uint32_t(part.First), uint32_t(part.Count)});
  if (made.parts.empty()) made.parts.push_back({"", 0, uint32_t(made.indexes.size())});
  return made;
}

std::vector<fs::path> M_MeshToObjProcess::Save() {
  std::vector<fs::path> files;
  std::set<std::string> names;
  for (auto* model : GetObject().GetAllBelow<Model>()) {
    if (!model->Body) continue;
    TextureTiling tiling;
    const auto* paint = model->Materials.empty() ? nullptr : model->Materials[0].get();
    if (paint && paint->Has("_MainTex_ST")) {
      const Colour moved = paint->GetColour("_MainTex_ST");
      tiling = {{moved.r, moved.g}, {moved.b, moved.a}};
    }
    std::string name = model->GetName();
    for (int number = 2; !names.insert(name).second; ++number) name = fmt::format("{} {}", model->GetName(), number);
    files.push_back(
        MeshToString(M_RouteBase::Folder / "Objects", name, ToSceneMesh(*model->Body), GetObject().GetScale(), tiling));
  }
  return files;
}

// ---- Shapes as numbers

void M_SerializeMesh::Init() {
  if (auto* model = Get<Model>(); model && serialized) model->Body = Rebuild();
}

void M_SerializeMesh::OnStarted() {
  if (!serialized) Serialize();
}

void M_SerializeMesh::Serialize() {
  const auto* model = Get<Model>();
  if (!model || !model->Body) return;
  uv.clear(), verticies.clear();
  for (auto& vertex : model->Body->Vertices()) uv.push_back(vertex.Uv), verticies.push_back(vertex.Position);
  triangles.assign(model->Body->Indices().begin(), model->Body->Indices().end());
  if (!model->Materials.empty()) _Color = model->Materials[0]->GetColour("_Color");
  serialized = true;
}

MeshPtr M_SerializeMesh::Rebuild() const {
  std::vector<Mesh::Vertex> corners;
  for (size_t i = 0; i < verticies.size(); ++i)
    corners.push_back({.Position = verticies[i], .Uv = i < uv.size() ? uv[i] : Vec2(0)});
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    Mesh::Vertex *a = &corners.at(size_t(triangles[i])), *b = &corners.at(size_t(triangles[i + 1])),
                 *c = &corners.at(size_t(triangles[i + 2]));
    const Vec3 across = glm::cross(b->Position - a->Position, c->Position - a->Position);  // large ones count more
    for (auto* corner : {a, b, c}) corner->Normal += across;
  }
  for (auto& corner : corners) corner.Normal = Normalized(corner.Normal);
  return std::make_shared<Mesh>(std::move(corners), std::vector<uint32_t>(triangles.begin(), triangles.end()));
}

std::string M_SerializeMesh::ToJsonText() const {
  Value mesh = Value::Object();
  const auto add = [&](const char* key, const auto& items, const auto& toText) {
    Value list = Value::Array();
    for (auto& item : items) list.Add(Value::Object({{key, toText(item)}}));
    if (list.Size() > 0) mesh.Set(key, list);
  };
  add("vertices", verticies, [](Vec3 at) { return fmt::format("({:.2f}, {:.2f}, {:.2f})", at.x, at.y, at.z); });
  add("uv", uv, [](Vec2 at) { return fmt::format("({:.2f}, {:.2f})", at.x, at.y); });
  add("triangles", triangles, [](int index) { return std::to_string(index); });
  return "[" + ToJson(mesh) + "]";
}

fs::path M_SerializeMesh::GetDattPoolPath(const std::string& name) {
  return M_RouteBase::CreateDataPath(name + ".json");
}

void M_SerializeMesh::SaveMeshToJson() {
  auto* parent = GetObject().GetParent();
  const std::string name = fmt::format("Mesh_{}_{}", parent ? parent->GetName() : "", GetName());
  const fs::path file = GetDattPoolPath(name);
  fs::create_directories(file.parent_path());
  WriteFile(file, ToJsonText());
  Log::Info("新 Mesh ={}", name);
  if (auto* model = Get<Model>()) model->Body = nullptr;
}

void M_SerializeMesh::SaveChildMeshToJson() {
  for (auto* shape : GetObject().GetAllBelow<M_SerializeMesh>()) shape->SaveMeshToJson();
}

void C_MeshToolManager::OnStarted() {
  if (GetObject().GetBelow<M_SerializeMesh>(true)) return;
  for (auto* model : GetObject().GetAllBelow<Model>()) model->GetObject().Add<M_SerializeMesh>();
}

Step C_MeshToolManager::BuildPrefab() { co_await Seconds(1); }

void M_SerializeMesh::Describe(Description<M_SerializeMesh>& type) {
  using T = M_SerializeMesh;
  type.Offers<&T::uv, &T::verticies, &T::triangles, &T::serialized, &T::_Color, &T::SaveMeshToJson,
              &T::SaveChildMeshToJson>();
}
static const Registered<M_MeshToObjProcess, M_SerializeMesh, C_MeshToolManager> registered;

}  // namespace vorlix
