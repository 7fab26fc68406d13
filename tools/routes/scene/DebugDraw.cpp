#include "tools/routes/scene/DebugDraw.h"

namespace vorlix {

Object& MakeCube(const std::string& name, Vec3 place, Colour colour, Object* parent) {
  static const MeshPtr shape = MeshBuilder().Box(Vec3(1)).Finish();
  static const MaterialPtr paint = std::make_shared<Material>("Lit");
  Object& cube = Object::Make(name, parent);
  cube.SetWorldPosition(place);
  auto& model = cube.Add<Model>();
  model.Body = shape, model.Materials = {paint}, model.Tint = colour;
  return cube;
}

void M_DrawCube::SetIsShowInGame(bool isShown) {
  _isShowInGame = isShown;
  if (!isShown && cube) cube->Destroy();
  if (!isShown || cube) return;  // it's there already
  cube = MakeCube("Cube", GetObject().GetWorldPosition(), {0, 1, 0, 1}, &GetObject());
  cube->layer = RoadsPoint;
}

void M_DrawMesh::AddTo(World3D& world) const {
  static const MaterialPtr paint = std::make_shared<Material>("Lit");
  Mat4 ground;
  if (_Mesh) world.Add(_Mesh, paint, GetObject().GetShownWorld(), GetParticulars({}, ground));
}

void M_DrawCube::Describe(Description<M_DrawCube>& type) {
  using T = M_DrawCube;
  type.Offers<&T::IsShow, &T::CubeColor, &T::Forward, &T::GetIsShowInGame, &T::SetIsShowInGame>();
}
void M_DrawLine::Describe(Description<M_DrawLine>& type) {
  using T = M_DrawLine;
  type.Offers<&T::Start, &T::End, &T::LineColor, &T::IsLookAtEnd, &T::Isshow>();
}
static const Registered<M_DrawCube, M_DrawLine, M_DrawMesh, M_DrawText, M_SelectEven> registered;

}  // namespace vorlix
