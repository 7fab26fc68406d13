// Finds where a route is steep, and where its grade changes at once.
#pragma once
#include <filesystem>

#include "engine/scene/Child.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Widgets.h"

namespace vorlix {

class SlopeChecker : public Component {
 public:
  /// Where files come from and go to, by their ending. An empty path is no choice.
  std::function<std::filesystem::path(std::string_view ending)> ChooseFile, ChooseTarget;

  void LoadJson();
  /// Takes a road in the format that the app rides on, each point where cyclists ride. A broken one raises an exception
  /// and changes nothing.
  void Load(std::string_view json, const std::string& fileName);
  void CheckSlopes();         // as steep as the threshold, or down as steeply when that's below 0
  void DetectSlopeChanges();  // from one piece to the next by more than the threshold
  void SaveTxt();

  /// Percent. Endless where both stand at one place: it's what an author has to see.
  static float CalculateSlope(Vec3 from, Vec3 to);
  const std::vector<int>& GetFound() const { return problemPoints; }

  void OnCreated() override;
  static void Describe(Description<SlopeChecker>& type);

 private:
  void Report(const std::string& lines);

  Child<Text> jsonFileNameText{this, "jsonFileNameText"}, resultText{this, "Result/List/Viewport/resultText"};
  Child<InputField> slopeThresholdField{this, "slopeThresholdField"};
  Child<Button> loadJsonButton{this, "loadJsonButton"}, saveTxtButton{this, "saveTxtButton"};
  Child<Button> checkSlopeButton{this, "checkSlopeButton"}, checkSlopeButton2{this, "checkSlopeButton2"};
  std::vector<Vec3> positions;
  std::vector<float> slopes;  // from each point to the next, percent
  std::vector<int> problemPoints;
  std::string lastResult;
};

}  // namespace vorlix
