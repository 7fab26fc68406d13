#include "sport/workouts/PlanInfo.h"

#include <pugixml.hpp>
#include <sstream>

#include "engine/base/values/Numbers.h"

namespace vorlix {

// That's how the files spell it. Some were written with the other one.
constexpr const char *WeeksName = "traningLengthInWeeks", *OtherWeeksName = "trainingLengthInWeeks";

int PlanInfo::GetTotalNumberOfDays() const {
  int days = 0;
  for (auto& workout : Workouts) days += 1 + workout.RestDays;
  return days;
}

std::optional<PlanInfo> PlanInfo::Read(std::string_view xml, std::string_view dataName) {
  pugi::xml_document document;
  if (!document.load_buffer(xml.data(), xml.size())) return {};
  auto root = document.child("plan_file");
  for (const char* needed : {"author", "name", "description", "sportType"})
    if (!root.child(needed)) return {};
  const auto weeks = ParseInteger(root.child_value(root.child(WeeksName) ? WeeksName : OtherWeeksName));
  if (!weeks || *weeks < 0) return {};
  PlanInfo plan;
  plan.Author = root.child_value("author");
  if (*root.child_value("name")) plan.Name = root.child_value("name");
  plan.Description = root.child_value("description");
  plan.Data = xml;
  plan.DataName = dataName;
  plan.Sport = EnumOf<SportType>(root.child_value("sportType"));
  plan.LengthInWeeks = int(*weeks);
  for (auto tag : root.child("tags").children()) plan.Tags.push_back(tag.attribute("name").value());
  for (auto workout : root.child("workouts").children()) {
    const auto rest = ParseInteger(workout.attribute("numOfRestDays").as_string("0"));
    if (!workout.attribute("name") || !rest || *rest < 0) return {};
    plan.Workouts.push_back({workout.attribute("name").value(), int(*rest)});
  }
  return plan;
}

std::string PlanInfo::Write() const {
  pugi::xml_document document;
  auto declaration = document.append_child(pugi::node_declaration);
  declaration.append_attribute("version").set_value("1.0");
  declaration.append_attribute("encoding").set_value("utf-8");
  auto root = document.append_child("plan_file");
  auto put = [&](const char* name, const std::string& text) {
    root.append_child(name).append_child(pugi::node_pcdata).set_value(text.c_str());
  };
  put("author", Author);
  put("name", Name.empty() ? "TITLE_UNTITLED" : Name);
  put("description", Description);
  put("sportType", NameOf(Sport));
  put(WeeksName, std::to_string(LengthInWeeks));
  auto tags = root.append_child("tags");
  for (auto& tag : Tags) tags.append_child("tag").append_attribute("name").set_value(tag.c_str());
  auto workouts = root.append_child("workouts");
  for (auto& one : Workouts) {
    auto workout = workouts.append_child("worout");  // as in all such files
    workout.append_attribute("name").set_value(one.Workout.c_str());
    if (one.RestDays > 0) workout.append_attribute("numOfRestDays").set_value(one.RestDays);
  }
  std::ostringstream text;
  document.save(text, "  ", pugi::format_default, pugi::encoding_utf8);
  return text.str();
}

}  // namespace vorlix
