/*
 * Reads training plans from XML and writes them back, with TrainingFile doing the parts around the
 * list of workouts. GetPlan checks the needed elements and figures and gives nothing at all if one
 * is unfit, so a plan is never half read. GetPlanDataString writes names that GetPlan accepts.
 */
#include "sport/workouts/PlanInfo.h"

#include <pugixml.hpp>

#include "engine/base/values/Numbers.h"
#include "sport/workouts/TrainingFile.h"

namespace vorlix {

// That's how the files spell it. Some were written with the other one.
constexpr const char *WeeksName = "traningLengthInWeeks", *OtherWeeksName = "trainingLengthInWeeks";

// Each workout takes a day of its own besides its rest: two with 2 and 0 rest days make 4.
// LengthInWeeks plays no part.
int PlanInfo::GetTotalNumberOfDays() const {
  int days = 0;
  for (auto& workout : Workouts) days += 1 + workout.RestDays;
  return days;
}

std::optional<PlanInfo> PlanSystem::GetPlan(std::string_view xml, std::string_view dataName,
                                            const std::string& setAuthor) {
  pugi::xml_document document;
  if (!document.load_buffer(xml.data(), xml.size())) return {};
  auto root = document.child("plan_file");
  // The elements have to be there but may be empty. With another root, root is a null node without
  // children, so this refuses it too.
  for (const char* needed : {"author", "name", "description", "sportType"})
    if (!root.child(needed)) return {};
  const auto weeks = ParseInteger(root.child_value(root.child(WeeksName) ? WeeksName : OtherWeeksName));
  if (!weeks || *weeks < 0) return {};
  auto plan = TrainingFile::ReadHead<PlanInfo>(root, xml, dataName, setAuthor);
  plan.LengthInWeeks = int(*weeks);
  for (auto tag : root.child("tags").children()) plan.Tags.push_back(tag.attribute("name").value());
  // The children's own names aren't looked at, so any spelling of them is read.
  for (auto workout : root.child("workouts").children()) {
    // A missing attribute means no rest, but one that's no number or negative refuses the whole
    // plan.
    const auto rest = ParseInteger(workout.attribute("numOfRestDays").as_string("0"));
    if (!workout.attribute("name") || !rest || *rest < 0) return {};
    plan.Workouts.push_back({workout.attribute("name").value(), int(*rest)});
  }
  return plan;
}

Step PlanSystem::GetPlan(std::string address, std::string dataName, Action<const PlanInfo&> complete,
                         std::string setAuthor) {
  // The parameters are captured by value, so they outlive this call. If the text is no plan,
  // complete isn't called.
  return TrainingFile::Load(address, [=](const std::string& text) {
    if (const auto plan = GetPlan(text, dataName, setAuthor)) complete(*plan);
  });
}

std::string PlanSystem::GetPlanDataString(const PlanInfo& plan) {
  TrainingFile file("plan_file", plan.Author, plan.Name, plan.Description, plan.Sport);
  file.Put(WeeksName, std::to_string(plan.LengthInWeeks));
  file.PutTags(plan.Tags);
  auto workouts = file.Add("workouts");
  for (auto& one : plan.Workouts) {
    auto workout = workouts.append_child("worout");  // as in all such files
    workout.append_attribute("name").set_value(one.Workout.c_str());
    // Zero is left out, which GetPlan reads as 0 again.
    if (one.RestDays > 0) workout.append_attribute("numOfRestDays").set_value(one.RestDays);
  }
  return file.Text();
}

void PlanInfo::Day::Describe(vorlix::Description<Day>& type) {
  type.Field("name", &Day::Workout).Field("numOfRestDays", &Day::RestDays);
}
void PlanInfo::Describe(vorlix::Description<PlanInfo>& type) {
  using T = PlanInfo;
  // The name given here differs from the member's, so it can't come from Offers.
  type.Field("TraningLengthInWeeks", &T::LengthInWeeks)
      .Offers<&T::Author, &T::Name, &T::Description, &T::Data, &T::DataName, &T::Sport, &T::Tags, &T::Workouts,
              &T::GetTotalNumberOfDays>();
}
/// Scripts get plans and their text, but no files.
void PlanSystem::Describe(Description<PlanSystem>& type) {
  using Read = std::optional<PlanInfo> (*)(std::string_view, std::string_view, const std::string&);
  // GetPlan is overloaded, and the cast picks the one that takes the text itself.
  type.Operation("GetPlan", static_cast<Read>(&PlanSystem::GetPlan)).Offers<&PlanSystem::GetPlanDataString>();
}
static const Registered<PlanInfo, PlanSystem> registered;

}  // namespace vorlix
