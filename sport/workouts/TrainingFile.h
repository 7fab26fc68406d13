// What workout and plan files have in common when they're written.
#pragma once
#include <pugixml.hpp>
#include <string>
#include <vector>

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

 private:
  pugi::xml_document m_document;
  pugi::xml_node m_root;
};

}  // namespace vorlix
