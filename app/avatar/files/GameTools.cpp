#include "app/avatar/files/GameTools.h"

#include <random>

#include "engine/base/Log.h"
#include "engine/stage/Animator.h"

namespace vorlix {

static Object* OrLog(Object* found, std::string_view name) {
  if (!found) Log::Info("未找到相應物件：{}", name);
  return found;
}

Object* GameTools::f_GetGameObject(Object* node, std::string_view name) {
  return OrLog(node ? node->FindByName(name) : nullptr, name);
}

Object* GameTools::f_GetGameObject(std::span<Object* const> list, std::string_view name) {
  auto found =
      std::find_if(list.begin(), list.end(), [&](Object* object) { return object && object->GetName() == name; });
  return OrLog(found == list.end() ? nullptr : *found, name);
}

Object* GameTools::f_GetGameObjectParent(Object* node, std::string_view name) {
  Object* above = node ? node->GetParent() : nullptr;
  while (above && above->GetName() != name) above = above->GetParent();
  return OrLog(above, name);
}

bool GameTools::f_SetGameObject(Object* object, bool isActive) {
  if (object) object->SetActive(isActive);
  return object;
}

bool GameTools::f_PlayAnimator(Animator* animator, std::string_view state, float /*fade*/, bool isAnew, int layer) {
  return f_GetAnimClip(animator, state, layer) && (isAnew ? animator->Play(state) : animator->CrossFade(state));
}

bool GameTools::f_SetAnimatorBool(Animator* animator, std::string_view name, bool value) {
  if (!animator || name.empty()) return false;
  animator->SetFloat(name, value);
  return true;
}

std::optional<std::string> GameTools::f_GetCurPlayAnimClipName(const Animator* animator, int layer) {
  if (!animator) return std::nullopt;
  return animator->GetState(layer);
}

static std::vector<std::string> StatesOf(const Animator* animator, int layer) {
  return animator ? animator->GetStates(layer) : std::vector<std::string>();
}

std::optional<std::string> GameTools::f_GetAnimClip(const Animator* animator, std::string_view name, int layer) {
  for (auto& state : StatesOf(animator, layer))
    if (state == name) return state;
  return std::nullopt;
}

std::optional<std::string> GameTools::f_GetRamonAnimClip(const Animator* animator, int layer) {
  auto others = StatesOf(animator, layer);
  std::erase(others, f_GetCurPlayAnimClipName(animator, layer).value_or(""));
  if (others.empty()) return std::nullopt;
  static std::minstd_rand dice;
  return others[dice() % others.size()];
}

Object* ccMathEx::f_FindChild(Object* node, std::string_view path) {
  if (!node) return nullptr;
  Object* found = node->Find(path);
  for (size_t i = 0; !found && i < node->GetChildren().size(); ++i) found = f_FindChild(node->GetChild(i), path);
  return found;
}

void ccMathEx::f_CreateChild(Object& object, int count, bool fromTail) {
  auto& children = object.GetChildren();
  size_t wanted = size_t(std::max(count, 0));
  while (children.size() > wanted) (fromTail ? children.back() : children.front())->Destroy();
  while (children.size() < wanted) {
    Object& child = children.empty() ? Object::Make("Child", &object) : children.front()->Copy(&object);
    child.SetWorldPosition(object.GetWorldPosition());
  }
}

}  // namespace vorlix
