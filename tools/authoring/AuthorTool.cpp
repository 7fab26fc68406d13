#include "tools/authoring/AuthorTool.h"

namespace vorlix {

std::vector<const AuthorTool*>& AuthorTool::All() {
  static std::vector<const AuthorTool*> all;
  return all;
}

AuthorTool::AuthorTool(std::string_view name, std::string_view about, Opener open)
    : Name(name), About(about), Open(open) {
  All().push_back(this);
}

const AuthorTool* AuthorTool::Find(std::string_view name) {
  for (auto* tool : All())
    if (tool->Name == name) return tool;
  return nullptr;
}

}  // namespace vorlix
