#include "engine/scene/Object.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/scene/Builder.h"
#include "engine/scene/Child.h"
#include "engine/scene/Loop.h"
#include "engine/scene/World.h"

namespace vorlix {

// ---- Making and copying

/// Puts trees together and wakes them.
struct Assembly {
  static Object* New(std::string name) { return new Object(std::move(name)); }
  static void Attach(Object& object, Object* parent) { object.Attach(parent); }

  static Component& New(Object& object, const ClassInfo& type) {
    for (auto* needed : type.needs)
      if (!Has(object, *needed())) New(object, *needed());
    if (!type.makeLive) throw std::runtime_error(type.name + " can't be made by itself");
    auto* component = dynamic_cast<Component*>(type.makeLive());
    if (!component) throw std::runtime_error(type.name + " is no component");
    component->m_object = &object;
    component->m_class = &type;
    object.m_components.push_back(component);
    return *component;
  }
  static bool Has(const Object& object, const ClassInfo& type) {
    return std::any_of(object.m_components.begin(), object.m_components.end(),
                       [&](auto* one) { return one->m_class->Is(type); });
  }

  static void Bind(Component& component) {
    for (auto* child = component.m_children; child; child = child->m_next) child->Bind(*component.m_object);
  }
  static void BindAll(Object& object) {
    for (auto* component : object.m_components) Bind(*component);
    for (auto* child : object.m_children) BindAll(*child);
  }
  static void Create(Component& component) {
    if (component.m_isCreated) return;  // one that was just created has added this one
    Guard(component.m_class->name, [&] { component.OnCreated(); });
    component.m_isCreated = true;  // only now can it be enabled
  }
  static void CreateAll(Object& object) {
    for (size_t i = 0; i < object.m_components.size(); ++i) Create(*object.m_components[i]);
    for (size_t i = 0; i < object.m_children.size(); ++i) CreateAll(*object.m_children[i]);
  }
  /// A complete tree comes to life, if it stands in a scene.
  static void Wake(Object& root) {
    if (!root.GetScene()) return;
    root.UpdateShown();
    BindAll(root);
    CreateAll(root);
    root.UpdateHooks();
  }
  static void Wake(Component& component) {
    Bind(component);
    if (!component.m_object->GetScene()) return;
    Create(component);
    component.m_object->UpdateHooks();
  }

  static Object* CopyTree(const Object& from, Object* parent) {
    auto* copy = New(from.m_name);
    const_cast<Object&>(from).m_copy = copy;
    copy->layer = from.layer;
    copy->m_isActive = from.m_isActive;
    copy->m_position = from.m_position;
    copy->m_rotation = from.m_rotation;
    copy->m_scale = from.m_scale;
    copy->m_parent = parent;
    copy->m_components.reserve(from.m_components.size());
    for (auto* component : from.m_components) {
      auto& twin = New(*copy, *component->m_class);
      twin.m_isEnabled = component->m_isEnabled;
      component->m_copy = &twin;
    }
    copy->m_children.reserve(from.m_children.size());
    for (auto* child : from.m_children) copy->m_children.push_back(CopyTree(*child, copy));
    return copy;
  }
  static void CopyFields(const Object& from) {
    static const Twin twin = [](Referable* one) -> Referable* {
      if (auto* component = dynamic_cast<Component*>(one)) return component->m_copy ? component->m_copy : one;
      if (auto* object = dynamic_cast<Object*>(one)) return object->m_copy ? object->m_copy : one;
      return one;
    };
    for (auto* component : from.m_components) {
      if (component->m_class->fields.empty()) continue;
      void *to = Whole(component->m_copy), *source = Whole(component);
      for (auto& field : component->m_class->fields) field.type->copy(field.In(to), field.In(source), twin);
    }
    for (auto* child : from.m_children) CopyFields(*child);
  }
  static void ForgetCopies(const Object& from) {
    const_cast<Object&>(from).m_copy = nullptr;
    for (auto* component : from.m_components) component->m_copy = nullptr;
    for (auto* child : from.m_children) ForgetCopies(*child);
  }
  static void Free(Object* object) { delete object; }
};

Object& Object::Make(std::string name, Object* parent) {
  auto* object = Assembly::New(std::move(name));
  object->Attach(parent);
  object->UpdateShown();
  return *object;
}

Object& Object::Copy(Object* parent) const {
  auto* copy = Assembly::CopyTree(*this, nullptr);
  Assembly::CopyFields(*this);
  Assembly::ForgetCopies(*this);
  copy->Attach(parent);
  Assembly::Wake(*copy);
  return *copy;
}

Component& Object::Add(const ClassInfo& type) {
  size_t first = m_components.size();
  auto& added = Assembly::New(*this, type);
  for (size_t i = first; i < m_components.size(); ++i) Assembly::Wake(*m_components[i]);
  return added;
}

Object& Builder::NewObject(std::string name, Object* parent) {
  auto* object = Assembly::New(std::move(name));
  if (parent) Assembly::Attach(*object, parent);
  return *object;
}
Component& Builder::NewComponent(Object& object, const ClassInfo& type) {
  for (auto* component : object.GetComponents())
    if (&component->GetClass() == &type) return *component;
  return Assembly::New(object, type);
}
void Builder::Free(Object& root) { Assembly::Free(&root); }

// ---- The end

Object::~Object() {
  for (auto* child : m_children) delete child;
  for (auto* component : m_components) delete component;
}

void Object::Destroy() {
  if (!IsLive() || m_isEnding) return;
  m_isEnding = true;
  Detach();
  Refresh();
  End();
  Loop::FreeLater(*this);
}

/// Tells the components of the tree and lets references test as none.
void Object::End() {
  m_isEnding = true;
  for (size_t i = 0; i < m_children.size(); ++i) m_children[i]->End();
  for (size_t i = 0; i < m_components.size(); ++i) {
    auto* component = m_components[i];
    Guard(component->m_class->name, [&] { component->OnDestroyed(); });
    component->StopSteps();
    component->Retire();
  }
  Retire();
}

void Object::DestroyChildren() {
  while (!m_children.empty()) m_children.back()->Destroy();
}

void Component::Destroy() {
  if (!IsLive()) return;
  SetEnabled(false);
  Guard(m_class->name, [&] { OnDestroyed(); });
  StopSteps();
  Retire();
  std::erase(m_object->m_components, this);
  Loop::FreeLater(*this);
}

// ---- The tree

void Object::Attach(Object* parent) {
  m_parent = parent;
  m_steps.reset();  // its last place was another one's
  if (!parent) m_scene = &World::GetCurrentScene();
  (parent ? parent->m_children : m_scene->roots).push_back(this);
  ForgetWorld();
}

void Object::Detach() {
  if (!m_parent && !m_scene) return;
  std::erase(m_parent ? m_parent->m_children : m_scene->roots, this);
  m_parent = nullptr;
  m_scene = nullptr;
}

void Object::SetParent(Object* parent, bool keepWorldPlace) {
  for (auto* above = parent; above; above = above->m_parent)
    if (above == this) throw std::runtime_error(m_name + " can't stand below itself");
  Mat4 world = GetWorld();
  Quat rotation = GetWorldRotation();
  Detach();
  Attach(parent);
  if (keepWorldPlace) {
    Mat4 local = parent ? glm::inverse(parent->GetWorld()) * world : world;
    m_scale = {glm::length(Vec3(local[0])), glm::length(Vec3(local[1])), glm::length(Vec3(local[2]))};
    m_position = Vec3(local[3]);
    SetWorldRotation(rotation);
  }
  Refresh();
  Visit(true, [](Component* component) { return component->OnParentChanged(), false; });
}

int Object::GetSiblingIndex() const {
  if (!m_parent && !m_scene) return 0;
  auto& siblings = m_parent ? m_parent->m_children : m_scene->roots;
  return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
  if (!m_parent && !m_scene) return;
  auto& siblings = m_parent ? m_parent->m_children : m_scene->roots;
  int now = GetSiblingIndex(), last = int(siblings.size()) - 1;
  index = std::clamp(index, 0, last);
  if (index == now) return;
  std::erase(siblings, this);
  siblings.insert(siblings.begin() + index, this);
}

Scene* Object::GetScene() const {
  auto* root = this;
  while (root->m_parent) root = root->m_parent;
  return root->m_scene;
}

std::string Object::GetPath() const { return m_parent ? m_parent->GetPath() + "/" + m_name : m_name; }

void Object::SetLayerOfAll(int newLayer) {
  layer = newLayer;
  for (auto* child : m_children) child->SetLayerOfAll(newLayer);
}

// ---- Shown and hidden

void Object::SetActive(bool active) {
  if (m_isActive == active) return;
  m_isActive = active;
  Refresh();
}

void Object::Refresh() {
  if (UpdateShown()) UpdateHooks();
}

/// True when anything changed.
bool Object::UpdateShown() {
  bool shown = m_isActive && (m_parent ? m_parent->m_isShown : m_scene != nullptr);
  if (shown == m_isShown) return false;  // then nothing below changed either
  m_isShown = shown;
  for (auto* child : m_children) child->UpdateShown();
  return true;
}

/// Runs the hooks that became due. A hook may change the tree; then the walk begins again, which repeats nothing.
void Object::UpdateHooks() {
  for (size_t i = 0; i < m_components.size(); ++i) {
    auto* component = m_components[i];
    bool on = m_isShown && component->m_isEnabled && component->m_isCreated;
    if (!m_isShown) component->StopSteps();
    if (on == component->m_isOn) continue;
    component->m_isOn = on;
    if (on) Loop::Add(*component);
    Guard(component->m_class->name, [&] { on ? component->OnEnabled() : component->OnDisabled(); });
    if (i >= m_components.size() || m_components[i] != component) i = size_t(-1);
  }
  for (size_t i = 0; i < m_children.size(); ++i) {
    auto* child = m_children[i];
    child->UpdateHooks();
    if (i >= m_children.size() || m_children[i] != child) i = size_t(-1);
  }
}

void Component::SetEnabled(bool enabled) {
  if (m_isEnabled == enabled) return;
  m_isEnabled = enabled;
  if (m_object) m_object->UpdateHooks();
}

const std::string& Component::GetName() const { return m_object->GetName(); }
void Component::SetActive(bool active) const { m_object->SetActive(active); }
bool Component::IsActive() const { return m_object->IsActive(); }
bool Component::IsActiveInHierarchy() const { return m_object->IsActiveInHierarchy(); }
Object* Component::Find(std::string_view path) const { return m_object->Find(path); }

// ---- Searches

Object* Object::Find(std::string_view path) const {
  auto* at = this;
  while (!path.empty()) {
    size_t slash = std::min(path.find('/'), path.size());
    std::string_view name = path.substr(0, slash);
    path.remove_prefix(std::min(slash + 1, path.size()));
    auto found =
        std::find_if(at->m_children.begin(), at->m_children.end(), [&](auto* child) { return child->m_name == name; });
    if (found == at->m_children.end()) return nullptr;
    at = *found;
  }
  return const_cast<Object*>(at);
}

Object* Object::FindByName(std::string_view name) {
  if (!m_isShown) return nullptr;
  if (m_name == name) return this;
  for (auto* child : m_children)
    if (auto* found = child->FindByName(name)) return found;
  return nullptr;
}

// ---- Places

static Mat4 Placed(Vec3 position, const Quat& rotation, Vec3 scale) {
  Mat4 place = glm::mat4_cast(rotation);
  for (int axis = 0; axis < 3; ++axis) place[axis] *= scale[axis];
  place[3] = Vec4(position, 1);
  return place;
}

const Mat4& Object::GetWorld() const {
  if (m_isWorldKnown) return m_world;
  const Mat4 local = Placed(m_position, m_rotation, m_scale);
  m_world = m_parent ? m_parent->GetWorld() * local : local;
  m_isWorldKnown = true;
  return m_world;
}

/// Where a place isn't known, none below it is.
void Object::ForgetWorld() {
  if (!m_isWorldKnown) return;
  m_isWorldKnown = false;
  for (auto* child : m_children) child->ForgetWorld();
}

Quat Object::GetWorldRotation() const { return m_parent ? m_parent->GetWorldRotation() * m_rotation : m_rotation; }

void Object::SetWorldPosition(Vec3 position) {
  SetPosition(m_parent ? Vec3(glm::inverse(m_parent->GetWorld()) * Vec4(position, 1)) : position);
}

void Object::SetWorldRotation(Quat rotation) {
  SetRotation(m_parent ? glm::inverse(m_parent->GetWorldRotation()) * rotation : rotation);
}

// ---- Between two fixed steps

void Object::KeepPosition() {
  if (!Stepping::now || m_madeInStep == Stepping::now) {
    if (m_steps) m_steps->moved = 0;  // put somewhere by hand
    return;
  }
  if (!m_steps) m_steps = std::make_unique<Stepping>();
  if (m_steps->moved == Stepping::now) return;
  m_steps->way = m_steps->moved == Stepping::now - 1 ? m_position - m_steps->position : Vec3(0);
  m_steps->position = m_position;
  m_steps->moved = Stepping::now;
}

void Object::KeepRotation() {
  if (!Stepping::now || m_madeInStep == Stepping::now) {
    if (m_steps) m_steps->turned = 0;
    return;
  }
  if (!m_steps) m_steps = std::make_unique<Stepping>();
  if (m_steps->turned == Stepping::now) return;
  m_steps->rotation = m_rotation;
  m_steps->turned = Stepping::now;
}

bool Object::HasJustStepped() const {
  for (auto* object = this; object; object = object->m_parent)
    if (object->m_steps && std::max(object->m_steps->moved, object->m_steps->turned) == Stepping::last) return true;
  return false;
}

Vec3 Object::ShownLocalPosition() const {
  constexpr float Jump = 3;  // metres in a step; 540 km/h
  if (!m_steps || m_steps->moved != Stepping::last) return m_position;
  Vec3 from = m_steps->position;
  // It rolls on at its pace, so that nobody sees the world's origin move.
  if (glm::distance(from, m_position) > Jump)
    from = m_position - (glm::length(m_steps->way) > Jump ? Vec3(0) : m_steps->way);
  return glm::mix(from, m_position, World::StepShare());
}

Quat Object::ShownLocalRotation() const {
  constexpr float Jump = 0.7f;  // the cosine of half the angle: a quarter turn in a step
  if (!m_steps || m_steps->turned != Stepping::last || std::abs(glm::dot(m_steps->rotation, m_rotation)) < Jump)
    return m_rotation;
  return glm::slerp(m_steps->rotation, m_rotation, World::StepShare());
}

Mat4 Object::GetShownWorld() const {
  if (!HasJustStepped()) return GetWorld();
  const Mat4 local = Placed(ShownLocalPosition(), ShownLocalRotation(), m_scale);
  return m_parent ? m_parent->GetShownWorld() * local : local;
}

Quat Object::GetShownRotation() const {
  return m_parent ? m_parent->GetShownRotation() * ShownLocalRotation() : ShownLocalRotation();
}

// ---- Descriptions

void Object::Describe(Description<Object>& type) {
  type.Offers<&Object::SetActive, &Object::IsActive, &Object::GetName, &Object::Find, &Object::GetChild,
              &Object::Destroy>();
}
static const Registered<Object> registered;

static const bool besideIsSet = [] {
  FindBeside = [](Referable* from, Reader::IsKind isKind) -> Referable* {
    auto* component = dynamic_cast<Component*>(from);
    auto* object = component ? &component->GetObject() : dynamic_cast<Object*>(from);
    if (!object || isKind(object)) return object;
    for (auto* beside : object->GetComponents())
      if (isKind(beside)) return beside;
    return nullptr;
  };
  return true;
}();

std::vector<std::string> Component::MissingChildren() const {
  std::vector<std::string> missing;
  for (auto* child = m_children; child; child = child->m_next) child->AddMissing(*m_object, missing);
  std::reverse(missing.begin(), missing.end());
  return missing;
}

void Component::ForgetSamples() const {
  for (auto* child = m_children; child; child = child->m_next) child->ForgetSample(*m_object);
}

void ChildBase::RaiseMissing() const {
  throw std::runtime_error("the template lacks the child \"" + std::string(m_path) + "\"");
}

}  // namespace vorlix
