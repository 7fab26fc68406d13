// What marks a place in the scenes of authors' tools.
#pragma once
#include "engine/stage/Model.h"

namespace vorlix {

/// A green cube at its object, as long as it's switched on.
class M_DrawCube : public Component {
 public:
  bool IsShow = false;
  Colour CubeColor{0, 1, 0, 1};
  Vec3 Forward{0};
  Ref<Object> cube;

  bool GetIsShowInGame() const { return _isShowInGame; }
  void SetIsShowInGame(bool isShown);
  /// On its layer cameras can leave all of them out.
  static constexpr int RoadsPoint = 13;
  static void Describe(Description<M_DrawCube>& type);

 private:
  bool _isShowInGame = false;
};

struct M_DrawLine : Component {
  Ref<Object> Start, End;
  Colour LineColor{0, 1, 0, 1};
  bool IsLookAtEnd = true, Isshow = false;
  static void Describe(Description<M_DrawLine>& type);
};

/// Any shape at its object, in the pictures of all cameras.
class M_DrawMesh : public Visible {
 public:
  MeshPtr _Mesh;
  void AddTo(World3D& world) const override;
  static void Describe(Description<M_DrawMesh>&) {}
};

/// A remark for whoever reads the scene; no picture shows it.
struct M_DrawText : Component {
  std::string Content;
  static void Describe(Description<M_DrawText>& type) { type.Offers<&M_DrawText::Content>(); }
};

/// Remembers what is to be called when somebody picks it.
struct M_SelectEven : Component {
  Ref<Object> Target;
  std::string Function;
  void Init(Object* target, std::string function) { Target = target, Function = std::move(function); }
  static void Describe(Description<M_SelectEven>&) {}
};

/// A cube of a metre that lies in the sun like anything else.
Object& MakeCube(const std::string& name, Vec3 place, Colour colour, Object* parent = nullptr);

}  // namespace vorlix
