/*
 * Finds out which children a view wants by trying. A draft of the tree is built as real objects,
 * the view in it is asked what it misses, and the draft gets an object or a component that
 * shortens the list, until nothing is missing. The finished draft is then written as XML. The
 * trial objects are freed after each question, so only the draft lasts from one round to the next.
 */
#include "tools/pack/Skeleton.h"

#include <fmt/format.h>

#include "engine/base/values/Text.h"
#include "engine/scene/Builder.h"

namespace vorlix {
namespace {

/// A child to be: its components by class name, and what's in it.
struct Draft {
  std::string name;
  std::vector<std::string> kinds;
  std::vector<Draft> children;

  // Finds the child or adds it. The reference holds only until another child is added to the same
  // parent.
  Draft& Child(const std::string& childName) {
    for (auto& child : children)
      if (child.name == childName) return child;
    return children.emplace_back(Draft{childName, {}, {}});
  }
  // Each kind has to be the name of a registered class. With no parent, the caller has to free the
  // tree.
  Object& Build(Object* parent) const {
    Object& object = Builder::NewObject(name, parent);
    for (auto& kind : kinds) Builder::NewComponent(object, *ClassInfo::Find(kind));
    for (auto& child : children) child.Build(&object);
    return object;
  }
};

/// What the view doesn't find in a tree. A path that's wanted as two kinds stands there twice.
std::vector<std::string> MissingIn(const Draft& draft) {
  Object& root = draft.Build(nullptr);
  std::vector<std::string> missing;
  // The first kind of the draft is the view itself, so this works only for the root.
  for (auto* component : root.GetComponents())
    if (component->GetClass().name == draft.kinds.front()) missing = component->MissingChildren();
  Builder::Free(root);
  return missing;
}

bool IsComponent(const ClassInfo& type) {
  if (!type.makeLive) return false;
  // An object is made just to see whether it's a Component; a class that can't be made counts as
  // none.
  std::unique_ptr<Referable> made(type.makeLive());
  return dynamic_cast<Component*>(made.get());
}

/// The common ones first: a child that may be anything with a colour becomes an image.
std::vector<std::string> Candidates() {
  std::vector<std::string> names;
  for (auto* name : {"Button", "Toggle", "Slider", "InputField", "Image", "RawImage", "Text"})
    if (ClassInfo::Find(name)) names.push_back(name);
  for (auto* type : ClassInfo::All())
    if (IsComponent(*type) && std::find(names.begin(), names.end(), type->name) == names.end())
      names.push_back(type->name);
  return names;
}

void Complete(Draft& draft) {
  const auto candidates = Candidates();
  // Each round has to make the list shorter, or it throws, so the loop comes to an end. A path
  // wanted as both Button and Image comes up again until both are satisfied.
  for (auto missing = MissingIn(draft); !missing.empty();) {
    const std::string path = missing.front();
    Draft* target = &draft;
    for (auto& name : Split(path, "/"))
      if (!name.empty()) target = &target->Child(name);  // "" is the view itself
    auto now = MissingIn(draft);                         // an object alone may do
    // The first candidate that helps is kept and ends the search; one that doesn't is taken off
    // again. Nothing is tried when the object alone was enough.
    for (size_t i = 0; i < candidates.size() && now.size() >= missing.size(); ++i) {
      target->kinds.push_back(candidates[i]);
      now = MissingIn(draft);
      if (now.size() >= missing.size()) target->kinds.pop_back();
    }
    if (now.size() >= missing.size()) throw std::runtime_error("no component fits " + path);
    missing = std::move(now);
  }
}

// "DATA_HEAD_POWER" is one; "Row_2" isn't, because of its small letters.
bool IsTextKey(const std::string& name) {
  return name.find('_') != name.npos && std::all_of(name.begin(), name.end(), [](char c) {
           return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
         });
}

std::string Write(const Draft& draft, int depth) {
  auto kinds = draft.kinds;
  const bool isRoot = depth == 0;
  // The root is always an Object with the view as its component, and a child without kinds is a
  // plain Object.
  if (isRoot || kinds.empty()) kinds.insert(kinds.begin(), "Object");
  if (kinds[0] == "Text" && IsTextKey(draft.name)) kinds.push_back("ChangeLanguage");
  const std::string indent(size_t(depth) * 2, ' ');
  std::string xml = fmt::format("{}<{} name=\"{}\"", indent, kinds[0], draft.name);
  // The first kind is the tag, the second this attribute, and the others get a <with> line each
  // below.
  if (kinds.size() > 1) xml += fmt::format(" component=\"{}\"", kinds[1]);
  // A text that no key fills shows its own name, so that it can be seen.
  if (kinds[0] == "Text" && kinds.size() == 1) xml += fmt::format(" text=\"{}\"", draft.name);
  // Nothing has a place yet: one below the other, everything can be seen.
  if (!draft.children.empty()) xml += " layout=\"vertical\" spacing=\"12\"";
  if (draft.children.empty() && kinds.size() < 3) return xml + "/>\n";
  xml += ">\n";
  for (size_t i = 2; i < kinds.size(); ++i) xml += fmt::format("{}  <with component=\"{}\"/>\n", indent, kinds[i]);
  for (auto& child : draft.children) xml += Write(child, depth + 1);
  return xml + indent + fmt::format("</{}>\n", kinds[0]);
}

}  // namespace

std::string DrawSkeleton(const std::string& viewClass) {
  auto* type = ClassInfo::Find(viewClass);
  if (!type || !IsComponent(*type)) throw std::runtime_error("there's no component " + viewClass);
  // The view has to be the first kind: MissingIn() looks for it there.
  Draft draft{viewClass, {viewClass}, {}};
  Complete(draft);
  return Write(draft, 0);
}

}  // namespace vorlix
