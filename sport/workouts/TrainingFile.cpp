#include "sport/workouts/TrainingFile.h"

#include <sstream>

#include "engine/base/Files.h"
#include "engine/net/Http.h"

namespace vorlix {

TrainingFile::TrainingFile(const char* kind, const std::string& author, const std::string& name,
                           const std::string& description, SportType sport) {
  auto declaration = m_document.append_child(pugi::node_declaration);
  declaration.append_attribute("version").set_value("1.0");
  declaration.append_attribute("encoding").set_value("utf-8");
  m_root = m_document.append_child(kind);
  Put("author", author);
  Put("name", name.empty() ? "TITLE_UNTITLED" : name);
  Put("description", description);
  Put("sportType", NameOf(sport));
}

void TrainingFile::Put(const char* name, const std::string& text) {
  Add(name).append_child(pugi::node_pcdata).set_value(text.c_str());
}

void TrainingFile::PutTags(const std::vector<std::string>& tags) {
  auto all = Add("tags");
  for (auto& tag : tags) all.append_child("tag").append_attribute("name").set_value(tag.c_str());
}

std::string TrainingFile::Text() const {
  std::ostringstream text;
  m_document.save(text, "  ", pugi::format_default, pugi::encoding_utf8);
  return text.str();
}

Step TrainingFile::Load(std::string address, Action<const std::string&> use) {
  constexpr std::string_view Local = "file://";
  if (address.starts_with(Local)) {
    if (const auto text = ReadFile(address.substr(Local.size()))) use(*text);
    co_return;
  }
  const auto request = Http::Get(address);
  co_await request->Send();
  if (request->IsSuccess()) use(request->Reply);
}

}  // namespace vorlix
