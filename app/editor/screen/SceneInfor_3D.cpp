#include "app/editor/screen/SceneInfor_3D.h"

#include "app/avatar/files/GameTools.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/editor/role/GameMain.h"
#include "engine/assets/Template.h"

namespace vorlix {

Object* SceneInfor_Item::f_GetGameObj(std::string_view name) const {
  std::vector<Object*> list;
  for (auto& object : _MapObjectList) list.push_back(object.Get());
  return GameTools::f_GetGameObject(list, name);
}

static void Remove(Ref<Object>& object) {
  if (object) object->Destroy();
  object = nullptr;
}

void SceneInfor_3D::f_CloseMap() {
  Remove(_oCurMap);
  _oCurItem = nullptr;
}
void SceneInfor_3D::f_CloseMainObj() { Remove(_oCurMapObj); }

void SceneInfor_3D::f_OpenMap() {
  f_CloseMap();
  const auto map = VorlixSystem::Resource->GetPrefab(_MapObject);
  if (!map) throw std::runtime_error("there's no map " + _MapObject);
  auto* main = GameMain::GetInstance();  // it stands on the editor's ground
  Object& made = map->Make(main ? &main->GetObject() : nullptr);
  made.SetName(_MapName);
  if (_UseInitPos) made.SetWorldPosition(_InitPos);
  if (_UseInitRot) made.SetWorldRotation(FromEuler(_InitRot));
  if (_UseInitScale) made.SetScale(_InitScale);
  _oCurMap = made;
  _oCurItem = made.GetBelow<SceneInfor_Item>();
}

void SceneInfor_3D::Take(Object& object, Object* parent) {
  if (_oCurMapObj.Get() != &object) f_CloseMainObj();
  _oCurMapObj = object;
  if (parent) object.SetParent(parent, true);
}

static void Reset(Object& object) {
  object.SetPosition(Vec3(0)), object.SetRotation({1, 0, 0, 0}), object.SetScale(Vec3(1));
}

void SceneInfor_3D::f_OpenMainObj(Object& object, Object& parent, bool isReset) {
  Take(object, &parent);
  if (isReset) Reset(object);
}

void SceneInfor_3D::f_OpenMainObj(Object& object, bool isReset) {
  Object* start = f_GetSceneInitPos();
  Take(object, start ? start : _oCurMap.Get());
  if (isReset) Reset(object);
}

void SceneInfor_3D::f_OpenMainObj(Object& object, const Placing& place, Object* parent) {
  Take(object, parent ? parent : _oCurMap.Get());
  if (place.position) object.SetWorldPosition(*place.position);
  if (place.rotation) object.SetWorldRotation(*place.rotation);
  if (place.scale) object.SetScale(*place.scale);
}

void SceneInfor_3D::TTT() {
  constexpr int Copies = 21, Columns = 5;
  constexpr float Small = 0.2f;
  if (!_oCurMapObj) return;
  const Vec3 start = _oCurMapObj->GetPosition();
  _oCurMapObj->SetScale(Vec3(Small));
  for (int next = 1; next <= Copies; ++next) {
    _oCurMapObj->Copy(_oCurMapObj->GetParent());
    const int column = next % Columns, row = next / Columns;
    _oCurMapObj->SetPosition(start + Vec3(float(column), float(row), 0) * Small);
  }
}

void SceneInfor_Item::Describe(Description<SceneInfor_Item>& type) {
  type.Offers<&SceneInfor_Item::_InitPos, &SceneInfor_Item::_MapObjectList>();
}
void SceneInfor_3D::Describe(Description<SceneInfor_3D>& type) {
  using T = SceneInfor_3D;
  type.Offers<&T::_MapName, &T::_MapObject, &T::_InitPos, &T::_InitRot, &T::_InitScale, &T::_UseInitPos,
              &T::_UseInitRot, &T::_UseInitScale, &T::TTT>();
}
static const Registered<SceneInfor_Item, SceneInfor_3D> registered;

}  // namespace vorlix
