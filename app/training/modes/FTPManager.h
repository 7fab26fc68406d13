// The page of the FTP test: which one, from which power on, and then, over the road, what counts from second to second.
#pragma once
#include <span>

#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"
#include "engine/ui/InputField.h"
#include "sport/workouts/LessonRide.h"

namespace vorlix {

class FTPManager : public Component {
 public:
  enum class TimeMode { Shorter, Standard };
  struct Part {
    int seconds;
    float power;  // of the power to begin with
  };
  static constexpr int LowestBase = 10, HighestBase = 500;

  /// From the lobby.
  static void Open();
  static std::span<const Part> PartsOf(TimeMode mode);
  static size_t TestPartOf(TimeMode mode) { return PartsOf(mode).size() - 2; }  // the cool-down is the last one
  /// For a rider whose workouts are measured by `ftp`.
  static LessonRideInfo MakeRide(TimeMode mode, int baseWatts, int ftp);

  // ---- Before the start
  void Init();
  void FTPSetTimer(TimeMode mode);
  void FTPSetWatt(int watts);
  void PressStart();
  void ClosePage();

  // ---- On the way. Times are seconds, powers watts.
  void OpenRunning(Action<> onExit);
  void ShowCountDown(int seconds);
  void ShowPart(size_t part);
  void ShowTime(float left, float length);
  void ShowPower(int watts, int target);
  void Say(const std::string& textKey, double seconds);
  /// Without one the old value stays.
  void ShowResult(std::optional<int> ftp);

  // ---- For whoever tries the test out
  bool isOpenCheatCode = false;  // the buttons of the parts lead there
  Action<size_t> OnJump;
  void OpenTestAids() { isOpenCheatCode = true; }
  /// From now on the slider says how hard the rider pedals.
  void OpenWattSlider(bool isOpen);
  std::optional<int> GetSliderWatts() const;

  void OnFrame() override;
  static void Describe(Description<FTPManager>& type);

 private:
  Step GuideText(std::string text, double seconds);
  void PowerWarn(int watts, int target);
  void ToNextLevel(size_t part);
  Object& StepObject(size_t part) const;

  Child<> m_setup{this, "FTP Setting/Setup"}, m_running{this, "FTP Setting/Running"};
  Child<Button> m_exit{this, "FTP Setting/Exit"};
  Child<Button> m_shorter{this, "FTP Setting/Setup/Schedules/Shorter"};
  Child<Button> m_standard{this, "FTP Setting/Setup/Schedules/Standard"};
  Child<> m_shorterMark{this, "FTP Setting/Setup/Schedules/Shorter/Chosen"};
  Child<> m_standardMark{this, "FTP Setting/Setup/Schedules/Standard/Chosen"};
  Child<InputField> WattCustom{this, "FTP Setting/Setup/Levels/WattCustom"};
  Child<Button> m_recreational{this, "FTP Setting/Setup/Levels/Recreational"};
  Child<Button> m_regular{this, "FTP Setting/Setup/Levels/Regular"};
  Child<Button> m_dedicated{this, "FTP Setting/Setup/Levels/Dedicated"};
  Child<Button> m_worldClass{this, "FTP Setting/Setup/Levels/WorldClass"};
  Child<Button> StartButton{this, "FTP Setting/Setup/StartButton"};

  Child<Image> wattBar{this, "FTP Setting/Running/FTPUI/wattBar"};
  Child<> wattBarO{this, "FTP Setting/Running/FTPUI/wattBarO"};  // where it ends
  Child<> effectGameobject{this, "FTP Setting/Running/FTPUI/effectGameobject"};
  Child<Slider> wattSlider{this, "FTP Setting/Running/wattSlider"};
  Child<Text> wattText{this, "FTP Setting/Running/FTPUI/wattText"};
  Child<Text> wattinfoText{this, "FTP Setting/Running/FTPUI/wattinfoText"};
  Child<Text> timeText{this, "FTP Setting/Running/FTPUI/timeText"};
  Child<Text> timeinfoText{this, "FTP Setting/Running/FTPUI/timeinfoText"};
  Child<Image> Power{this, "FTP Setting/Running/FTPUI/Power"};
  Child<Text> m_powerText{this, "FTP Setting/Running/FTPUI/Power/Text"};
  Child<> m_tip{this, "FTP Setting/Running/Tip"};
  Child<Text> warnText{this, "FTP Setting/Running/Tip/warnText"};
  Child<> g_SportStatus{this, "FTP Setting/Running/g_SportStatus"};
  Child<> G_Shorter{this, "FTP Setting/Running/g_SportStatus/G_Shorter"};
  Child<> G_Standard{this, "FTP Setting/Running/g_SportStatus/G_Standard"};
  Child<> g_Finish{this, "FTP Setting/Running/g_Finish"};
  Child<Text> resultText{this, "FTP Setting/Running/g_Finish/resultText"};

  TimeMode timeMode = TimeMode::Shorter;
  int FTPwatt = 100;
  size_t m_part = 0;
  float targetBar = 0;
  Step m_guiding;
};

}  // namespace vorlix
