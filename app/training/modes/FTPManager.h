// The page of the FTP test: which one, from which power on, and then, over the road, what counts from second to second.
#pragma once
#include <span>

#include "app/training/modes/FTPUIManager.h"
#include "app/training/modes/PowerLamps.h"
#include "engine/ui/Controls.h"
#include "engine/ui/InputField.h"
#include "sport/workouts/LessonRide.h"

namespace vorlix {

class WorkoutMode;

class FTPManager : public Component {
 public:
  enum class TimeMode { Shorter, Standard };
  struct Part {
    int seconds;
    float power;  // of the power to begin with
  };
  static constexpr int LowestBase = 10, HighestBase = 500, OwnLevel = 5;

  static std::span<const Part> PartsOf(TimeMode mode);
  static size_t TestPartOf(TimeMode mode) { return PartsOf(mode).size() - 2; }  // the cool-down is the last one
  /// For a rider whose workouts are measured by `ftp`.
  static LessonRideInfo MakeRide(TimeMode mode, int baseWatts, int ftp);

  // ---- Before the start
  void Init();
  void OpenPage();
  void ClosePage() { GetObject().Destroy(); }
  void InitBtnBack(Action<> action) { m_exit->Clicked.Add(std::move(action)); }
  /// 1 is the shorter one, 2 the standard.
  void FTPSetTimer(int mode);
  /// Takes the power from its field. 1 to 4 are known levels, 5 is a rider's own, which has its limits.
  void FTPSetWatt(int mode);
  void PressStart();

  // ---- On the way. Times are seconds, powers watts.
  Ref<PowerLamps> Effect;
  void OpenRunning(WorkoutMode& ride);
  void ShowCountDown(int seconds);
  void NextWattLevel(size_t part);
  void ShowTime(float left, float length);
  void DisplayWatt(int watts, int target);
  void SetWattEffect(int watts);
  void Say(const std::string& textKey, double seconds);
  /// The result. Without one the old value stays.
  void SetFTPEffect(std::optional<int> ftp);

  // ---- What the ride does besides by itself
  void StartSport();
  void PauseSport();
  void ContinueSport();
  /// As after the cool-down.
  void EndSport();
  /// Home, whatever is still to come.
  void Close();

  // ---- For whoever tries the test out
  bool isOpenCheatCode = false;  // the buttons of the parts lead there
  void OpenTestAids() { isOpenCheatCode = true; }
  /// From now on the slider says how hard the rider pedals.
  void OpenWattSlider(bool isOpen);
  std::optional<int> GetSliderWatts() const;

  static void Describe(Description<FTPManager>& type);

 private:
  Step GuideText(std::string text, double seconds);
  void WattInit();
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

  Child<FTPUIManager> FTPUI{this, "FTP Setting/Running/FTPUI"};
  Child<Slider> wattSlider{this, "FTP Setting/Running/wattSlider"};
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
  Ref<WorkoutMode> m_ride;
  Step m_guiding;
};

}  // namespace vorlix
