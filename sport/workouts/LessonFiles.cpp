#include "sport/workouts/LessonFiles.h"

#include <algorithm>
#include <pugixml.hpp>

#include "engine/base/values/Numbers.h"
#include "sport/workouts/TrainingFile.h"

namespace vorlix {
namespace {

// What a rider could want. Files from elsewhere may ask for anything.
constexpr int LongestPart = 24 * 3600, LongestLesson = 7 * LongestPart, MostRepeats = 1000, MostBeats = 1000;
constexpr float HighestPower = 50, SteepestRoad = 25;

/// The figures of an element. One that's missing is 0; one that isn't a number spoils the file.
struct Figures {
  pugi::xml_node node;
  bool areSound = true;

  float Number(const char* name, float most) {
    const auto attribute = node.attribute(name);
    if (!attribute) return 0;
    const auto value = ParseNumber(attribute.value());
    areSound = areSound && value;
    return float(std::clamp(value.value_or(0), -double(most), double(most)));
  }
  float Power(const char* name) { return Number(name, HighestPower); }
  int Count(const char* name, int most) { return std::max(0, RoundToInt(Number(name, float(most)))); }
  int Seconds(const char* name) { return Count(name, LongestPart); }
};

std::optional<IntervalInfo> ReadInterval(pugi::xml_node node, IntervalType type) {
  Figures figures{node};
  IntervalInfo interval;
  interval.Type = type;
  interval.IsContinuous = type != IntervalType::IntervalsT && type != IntervalType::Null;
  interval.Repeat = interval.IsContinuous ? 1 : figures.Count("Repeat", MostRepeats);
  interval.Length = figures.Seconds("Duration");
  interval.OnDuration = figures.Seconds("OnDuration");
  interval.OffDuration = figures.Seconds("OffDuration");
  const bool isRamp = type == IntervalType::Warmup || type == IntervalType::Ramp || type == IntervalType::Cooldown;
  const bool isSteady = type == IntervalType::SteadyState;
  interval.OnPower = figures.Power(isRamp ? "PowerLow" : isSteady ? "Power" : "OnPower");
  interval.OffPower = figures.Power(isRamp ? "PowerHigh" : isSteady ? "Power" : "OffPower");
  interval.OnRPM = figures.Count("Cadence", MostBeats);
  interval.OffRPM = interval.IsContinuous ? interval.OnRPM : figures.Count("CadenceResting", MostBeats);
  interval.OnBPM = figures.Count("HeartRate", MostBeats);
  interval.OffBPM = interval.IsContinuous ? interval.OnBPM : figures.Count("HeartRateResting", MostBeats);
  interval.FlatRoad = figures.Number("FlatRoad", SteepestRoad);
  interval.Test = node.attribute("Test").value();
  if (!figures.areSound || (type == IntervalType::IntervalsT && !node.attribute("Repeat"))) return {};
  for (auto event : node.children()) {
    if (event.type() != pugi::node_element) continue;
    Figures place{event};
    interval.TextEvents.push_back({place.Count("timeoffset", LongestLesson), event.attribute("message").value()});
    if (!place.areSound || !event.attribute("timeoffset") || !event.attribute("message")) return {};
  }
  return interval;
}

void WriteInterval(pugi::xml_node node, const IntervalInfo& interval) {
  auto put = [&](const char* name, auto value) { node.append_attribute(name).set_value(value); };
  auto putPower = [&](const char* name, float value) { put(name, Shortest(value).c_str()); };
  auto putAim = [&](const char* name, int value) {
    if (value > 0) put(name, value);
  };
  bool isRepeated = interval.Type == IntervalType::IntervalsT;
  if (isRepeated) {
    put("Repeat", interval.Repeat);
    put("OnDuration", interval.OnDuration), put("OffDuration", interval.OffDuration);
    putPower("OnPower", interval.OnPower), putPower("OffPower", interval.OffPower);
  } else if (interval.Type != IntervalType::Null) {
    put("Duration", interval.TotalDuration());
    if (interval.Type == IntervalType::SteadyState)
      putPower("Power", interval.OnPower);
    else if (interval.Type == IntervalType::FreeRide)
      put("FlatRoad", 1);
    else
      putPower("PowerLow", interval.OnPower), putPower("PowerHigh", interval.OffPower);
  }
  putAim("Cadence", interval.OnRPM);
  if (isRepeated) putAim("CadenceResting", interval.OffRPM);
  putAim("HeartRate", interval.OnBPM);
  if (isRepeated) putAim("HeartRateResting", interval.OffBPM);
  if (!interval.Test.empty()) put("Test", interval.Test.c_str());
  for (auto& event : interval.TextEvents) {
    auto text = node.append_child("textevent");
    text.append_attribute("timeoffset").set_value(event.TimeOffset);
    text.append_attribute("message").set_value(event.Message.c_str());
  }
}

}  // namespace

std::optional<LessonInfo> LessonFiles::GetLesson(std::string_view xml, std::string_view dataName, bool isCustom,
                                                 const std::string& setAuthor) {
  pugi::xml_document document;
  if (!document.load_buffer(xml.data(), xml.size())) return {};
  return CreateLessonInfo(document, xml, dataName, isCustom, setAuthor);
}

std::optional<LessonInfo> LessonFiles::CreateLessonInfo(const pugi::xml_document& document, std::string_view xml,
                                                        std::string_view dataName, bool isCustom,
                                                        const std::string& setAuthor) {
  auto root = document.document_element();
  for (const char* needed : {"author", "name", "description", "sportType", "workout"})
    if (!root.child(needed)) return {};
  auto lesson = TrainingFile::ReadHead<LessonInfo>(root, xml, dataName, setAuthor);
  lesson.ChartName = root.child_value("chart");
  auto tag = [&](const char* name) {
    if (std::find(lesson.Tags.begin(), lesson.Tags.end(), name) == lesson.Tags.end()) lesson.Tags.push_back(name);
  };
  for (auto child : root.child("tags").children()) tag(child.attribute("name").value());
  if (isCustom) tag("custom");
  for (auto child : root.child("workout").children())
    for (auto& kind : EnumNames<IntervalType>()) {
      if (kind.name != child.name()) continue;
      auto interval = ReadInterval(child, IntervalType(kind.value));
      if (!interval) return {};
      lesson.Duration += interval->TotalDuration();
      if (lesson.Duration > LongestLesson) return {};
      lesson.Intervals.push_back(std::move(*interval));
    }
  return lesson;
}

Step LessonFiles::GetLesson(std::string address, std::string dataName, Action<const LessonInfo&> complete,
                            bool isCustom, std::string setAuthor) {
  return TrainingFile::Load(address, [=](const std::string& text) {
    if (const auto lesson = GetLesson(text, dataName, isCustom, setAuthor)) complete(*lesson);
  });
}

std::string LessonFiles::GetLessonDataString(const LessonInfo& lesson) {
  TrainingFile file("workout_file", lesson.Author, lesson.Name, lesson.Description, lesson.Sport);
  file.PutTags(lesson.Tags);
  file.Put("chart", lesson.ChartName);
  auto workout = file.Add("workout");
  for (auto& interval : lesson.Intervals) WriteInterval(workout.append_child(NameOf(interval.Type).c_str()), interval);
  return file.Text();
}

}  // namespace vorlix
