// Objects found by name, wherever they hang, and figures' states played to their end.
#pragma once
#include <optional>
#include <span>

#include "app/avatar/files/ccCallback.h"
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
  static bool f_PlayAnimator(Animator* animator, std::string_view state, float fade, bool isAnew, int layer = 0);
  static bool f_SetAnimatorBool(Animator* animator, std::string_view name, bool value);

  // None without an animator.
  static std::optional<std::string> f_GetCurPlayAnimClipName(const Animator* animator, int layer = 0);
  /// None too when the layer has no such state.
  static std::optional<std::string> f_GetAnimClip(const Animator* animator, std::string_view name, int layer = 0);
  /// Any but the one that's on; none when there's no other.
  static std::optional<std::string> f_GetRamonAnimClip(const Animator* animator, int layer = 0);

  // Ends of states (AnimationEnd.cpp)
  /// Once for each time that the state of the first layer was seen through, which `told` remembers between two calls.
  static bool HasEnded(const Animator* animator, float& told);
  /// True, and the callback after the delay, once for each time that the state was seen through. Asked again and again.
  static bool OnAnimComplete(const Animator* animator, ccCallback callback, ccData data = {}, float delay = 0);
  /// The state that's on counts anew.
  static void f_ReAnimEventTime();
  /// Plays a state from its beginning and calls back at its end. One at a time: the next one takes its place.
  static void f_AnimPlayCallBack(Animator* animator, std::string state, ccCallback callback, ccData data = {},
                                 int layer = 0);
};

struct ccMathEx {
  /// A child by path, else the first found in the trees of the children; hidden ones too.
  static Object* f_FindChild(Object* node, std::string_view path);
  /// Makes it so many children: copies of the first where some are missing; too many go from the end or the beginning.
  static void f_CreateChild(Object& object, int count, bool fromTail);
};

}  // namespace vorlix
