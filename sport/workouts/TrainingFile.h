// What workout and plan files have in common.
#pragma once
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "engine/base/Action.h"
#include "engine/base/Step.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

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
  /// Fills in what workouts and plans begin with. An author who's named here counts instead of the file's.
  template <class T>
  static T ReadHead(pugi::xml_node root, std::string_view xml, std::string_view dataName,
                    const std::string& setAuthor) {
    T read;
    read.Author = setAuthor.empty() ? root.child_value("author") : setAuthor;
    if (*root.child_value("name")) read.Name = root.child_value("name");
    read.Description = root.child_value("description");
    read.Data = xml, read.DataName = dataName;
    read.Sport = EnumOf<SportType>(root.child_value("sportType"));
    return read;
  }

 private:
  pugi::xml_document m_document;
  pugi::xml_node m_root;
};

}  // namespace vorlix
