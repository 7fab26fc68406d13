// Objects found by name, wherever they hang.
#pragma once
#include <span>

#include "engine/scene/Object.h"

namespace vorlix {

class Animator;

struct GameTools {
  // Null and a line in the log when there's none; null also without a node.
  /// Below a node, itself included: the first active one, depth first.
  static Object* f_GetGameObject(Object* node, std::string_view name);
  static Object* f_GetGameObject(std::span<Object* const> list, std::string_view name);
  static Object* f_GetTransform(Object* node, std::string_view name) { return f_GetGameObject(node, name); }
  /// Above a node, itself excluded.
  static Object* f_GetGameObjectParent(Object* node, std::string_view name);
  static Object* f_GetTransformParent(Object* node, std::string_view name) { return f_GetGameObjectParent(node, name); }

  /// Whether there is such an object.
  static bool f_SetGameObject(Object* object, bool isActive);
  static std::string f_GetPlayerName(int number) { return "P" + std::to_string(number); }

  /// From its beginning, or gliding over as the figure does; false without an animator or such a state.
  static bool f_PlayAnimator(Animator* animator, std::string_view state, float fade, bool isAnew);
};

struct ccMathEx {
  /// A child by path, else the first found in the trees of the children; hidden ones too.
  static Object* f_FindChild(Object* node, std::string_view path);
  /// Makes it so many children: copies of the first where some are missing; too many go from the end or the beginning.
  static void f_CreateChild(Object& object, int count, bool fromTail);
};

}  // namespace vorlix
