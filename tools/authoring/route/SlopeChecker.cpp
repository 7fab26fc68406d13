#include "tools/authoring/route/SlopeChecker.h"

#include "engine/base/Files.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Description.h"
#include "sport/roads/ErRoadInfo.h"

namespace vorlix {

static const Registered<SlopeChecker> registered;

void SlopeChecker::Describe(Description<SlopeChecker>&) {}

void SlopeChecker::OnCreated() {
  loadJsonButton->Clicked.Add({this, &SlopeChecker::LoadJson});
  checkSlopeButton2->Clicked.Add({this, &SlopeChecker::CheckSlopes});
  checkSlopeButton->Clicked.Add({this, &SlopeChecker::DetectSlopeChanges});
  saveTxtButton->Clicked.Add({this, &SlopeChecker::SaveTxt});
  jsonFileNameText->SetText(""), resultText->SetText("");
}

void SlopeChecker::LoadJson() {
  const fs::path file = ChooseFile ? ChooseFile(".json") : fs::path();
  if (file.empty()) return;
  const auto text = ReadFile(file);
  if (!text) throw std::runtime_error("can't read " + file.string());
  Load(*text, file.filename().string());
}

void SlopeChecker::Load(std::string_view json, const std::string& fileName) {
  const auto road = ErRoadInfo::Parse(json);
  const double anchor = road->MainProperties.SubProperties.RideAnchor;
  positions.clear(), slopes.clear(), problemPoints.clear();
  for (auto& point : road->Datas)
    positions.emplace_back(point.Center + ((anchor > 0 ? point.Right : point.Left) - point.Center) * std::abs(anchor));
  for (size_t i = 1; i < positions.size(); ++i) slopes.push_back(CalculateSlope(positions[i - 1], positions[i]));
  jsonFileNameText->SetText("Loaded File: " + fileName);
}

float SlopeChecker::CalculateSlope(Vec3 from, Vec3 to) {
  return (to.y - from.y) / std::hypot(to.x - from.x, to.z - from.z) * 100;
}

void SlopeChecker::CheckSlopes() {
  const auto typed = ParseNumber(Trim(slopeThresholdField->GetText()));
  if (!typed) return resultText->SetText("Invalid threshold value");
  const float threshold = float(*typed);
  problemPoints.clear();
  std::string lines;
  for (size_t i = 0; i < slopes.size(); ++i) {
    if (threshold > 0 ? !(slopes[i] >= threshold) : threshold < 0 && !(slopes[i] <= threshold)) continue;
    problemPoints.push_back(int(i));
    lines += fmt::format("Path index = {}, Slope = {}%\n", i, Shortest(slopes[i]));
  }
  Report(lines);
}

void SlopeChecker::DetectSlopeChanges() {
  const float threshold = float(ParseNumber(Trim(slopeThresholdField->GetText())).value_or(0));
  problemPoints.clear();
  std::string lines;
  for (size_t i = 1; i < slopes.size(); ++i) {
    const float change = std::abs(slopes[i] - slopes[i - 1]);
    if (!(change > threshold)) continue;
    problemPoints.push_back(int(i));
    lines += fmt::format("Path index = {}, Slope Difference = {}%\n", i, Shortest(change));
  }
  Report(lines);
}

void SlopeChecker::Report(const std::string& lines) {
  constexpr size_t CharLimit = 5000;
  const std::string head = fmt::format("Detected Points: {}", problemPoints.size());
  lastResult = head + "\n" + lines;
  resultText->SetText(lastResult.size() < CharLimit ? lastResult : head);
}

void SlopeChecker::SaveTxt() {
  if (const fs::path file = ChooseTarget ? ChooseTarget(".txt") : fs::path(); !file.empty())
    WriteFile(file, lastResult);
}

}  // namespace vorlix
