// The first draft of a template: every child that a view declares, each of the kind that the view wants.
#pragma once
#include <string>

namespace vorlix {

/// XML to start from. Raises std::runtime_error for a class that isn't a component.
std::string DrawSkeleton(const std::string& viewClass);

}  // namespace vorlix
