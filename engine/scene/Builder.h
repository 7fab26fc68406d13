// Builds trees without waking them, for templates and copies: no hook runs until the tree stands complete.
#pragma once
#include "engine/scene/Object.h"

namespace vorlix::Builder {

/// An object that belongs to no scene yet.
Object& NewObject(std::string name, Object* parent);
/// With the components that its class needs; the first of its kind that's already there is taken.
Component& NewComponent(Object& object, const ClassInfo& type);
/// Frees a tree that never woke.
void Free(Object& root);

}  // namespace vorlix::Builder
