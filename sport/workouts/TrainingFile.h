// What workout and plan files have in common.
#pragma once
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "engine/base/Action.h"
#include "engine/base/Step.h"

namespace vorlix {

enum class SportType;

class TrainingFile {
 public:
  TrainingFile(const char* kind, const std::string& author, const std::string& name, const std::string& description,
               SportType sport);
  void Put(const char* name, const std::string& text);
  void PutTags(const std::vector<std::string>& tags);
  pugi::xml_node Add(const char* name) { return m_root.append_child(name); }
  std::string Text() const;
  /// From the web, or "file:///" and a path. The action doesn't hear of one that isn't there.
  static Step Load(std::string address, Action<const std::string&> use);

 private:
  pugi::xml_document m_document;
  pugi::xml_node m_root;
};

}  // namespace vorlix
