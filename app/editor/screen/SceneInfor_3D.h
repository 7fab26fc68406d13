// The stage behind the editor's page: a map out of a template, and whoever stands on it.
#pragma once
#include "engine/scene/Object.h"

namespace vorlix {

/// On a map: where its main object begins, and what it's asked for by name.
class SceneInfor_Item : public Component {
 public:
  Ref<Object> _InitPos;
  std::vector<Ref<Object>> _MapObjectList;

  Object* f_GetGameObj(std::string_view name) const;  // null and a line in the log when there's none
  static void Describe(Description<SceneInfor_Item>& type);
};

/// Owns the map and its main object: another one takes the place of the old one.
class SceneInfor_3D : public Component {
 public:
  /// Where something is put. What isn't said stays as it is.
  struct Placing {
    std::optional<Vec3> position;  // in the world, like the rotation
    std::optional<Quat> rotation;
    std::optional<Vec3> scale;
  };
  std::string _MapName = "GameMap", _MapObject = "GameMap";  // what it's called, and its template
  Vec3 _InitPos{0}, _InitRot{0}, _InitScale{0};              // of a new map, each when it's to be used
  bool _UseInitPos = false, _UseInitRot = false, _UseInitScale = false;

  void f_OpenMap();
  void f_CloseMap();
  /// At the map's start; `isReset` makes that its origin. The one that's there already stays.
  void f_OpenMainObj(Object& object, bool isReset);
  void f_OpenMainObj(Object& object, Object& parent, bool isReset);
  /// Anywhere on the map, or below another parent.
  void f_OpenMainObj(Object& object, const Placing& place, Object* parent = nullptr);
  void f_CloseMainObj();
  Object* f_GetGameObj(std::string_view name) const { return _oCurItem ? _oCurItem->f_GetGameObj(name) : nullptr; }
  Object* f_GetSceneInitPos() const { return _oCurItem ? _oCurItem->_InitPos.Get() : nullptr; }
  /// Twenty-one small copies of the main object in rows of five, to see how they go together.
  void TTT();

  void OnDestroyed() override { f_CloseMap(); }
  static void Describe(Description<SceneInfor_3D>& type);

 private:
  void Take(Object& object, Object* parent);
  Ref<Object> _oCurMap, _oCurMapObj;
  Ref<SceneInfor_Item> _oCurItem;
};

}  // namespace vorlix
