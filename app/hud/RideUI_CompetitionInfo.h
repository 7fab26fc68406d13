// The upper middle before and during a race: how long until the start, the laps, how long until the end.
#pragma once
#include "app/core/C_SoundManager.h"
#include "app/core/helpers/LazyComponent.h"
#include "app/hud/panel/RidePanel.h"
#include "app/hud/road/LapRows.h"
#include "engine/audio/Audio.h"

namespace vorlix {

/// The count-down to the start, how many are there, and what lies ahead.
class RideSubUI_Info : public Component {
 public:
  using String = const std::string&;
  void Init();
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }
  /// Laps, distance, climb and grade of the route.
  void ShowInfo(bool isShown) { m_info->SetActive(isShown); }
  void SetStartIn(String value, float scale);
  void SetRiders(String value) { text_Riders->SetText(value); }
  void SetLap(String value) { text_Lap->SetText(value); }
  void SetDistance(String value) { text_Distance->SetText(value); }
  void SetEleGain(String value) { text_EleGain->SetText(value); }
  void SetAvgGrade(String value) { text_AvgGrade->SetText(value); }
  /// Red for half a second.
  void SetChangeBG();

  // A sound for each of the last seconds: all at once as the app has them, or one by one.
  void LoadCountSounds();
  void SetCountDownAudioClip(int second, AudioClipPtr clip) { map_audioClip.emplace(second, std::move(clip)); }
  void PlayCountHint(int second);
  bool IsCountHintPlaying() const { return audio_CountHint.IsPlaying(); }
  static void Describe(Description<RideSubUI_Info>& type);

 private:
  Step Flash();
  void ChangeBG(bool isRed);

  Child<Image> img_BG_StartIn{this, "img_StartIn"};
  Child<Text> text_T_StartIn{this, "img_StartIn/RIDE_HEAD_STARTIN"};
  Child<Text> text_StartIn{this, "img_StartIn/text_StartIn_Value"};
  Child<Text> text_Riders{this, "img_Riders/text_Riders_Value"};
  Child<> m_info{this, "img_Info"};
  Child<Text> text_Lap{this, "img_Info/text_Lap_Value"}, text_Distance{this, "img_Info/group_distance/value"};
  Child<Text> text_EleGain{this, "img_Info/group_eleGain/value"};
  Child<Text> text_AvgGrade{this, "img_Info/group_avgGrade/value"};
  LazyComponent<C_SoundManager> m_sounds{this, MODE_IN_SCENE, false};
  AudioPlayer audio_CountHint;
  std::map<int, AudioClipPtr> map_audioClip;
  float fontsize_text_StartIn = 0;
  Colour col_temp_TStartIn;
  Step op_ChangeBG;
};

/// The laps of a race.
class RideSubUI_LapRecord : public Component {
 public:
  using String = const std::string&;
  void Init() { m_laps.Init(*obj_Record, *m_list, false); }
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }
  void SetLapRecord(String id, String lap, String duration, String avgSpeed) {
    m_laps.Set(id, lap, duration, avgSpeed);
  }
  void SetLapRecord(String saved) { m_laps.Restore(saved); }
  std::optional<std::string> TryGetTempLapRecord() const { return m_laps.Save(); }
  static void Describe(Description<RideSubUI_LapRecord>& type);

 private:
  Child<> m_list{this, "list_LapRecord"}, obj_Record{this, "Row"};
  LapRows m_laps;
};

/// How long the race stays open for those who are still riding.
class RideSubUI_CloseCountDown : public Component {
 public:
  void Init() {}
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }
  void SetTime(const std::string& value) { m_time->SetText(value); }
  static void Describe(Description<RideSubUI_CloseCountDown>& type);

 private:
  Child<Text> m_time{this, "img_Value/text_TimeLimit"};
};

class RideUI_CompetitionInfo : public RidePanel {
 public:
  Ref<RideSubUI_Info> Info;
  Ref<RideSubUI_LapRecord> LapRecord;
  Ref<RideSubUI_CloseCountDown> CloseCountDown;
  void Init();
  static void Describe(Description<RideUI_CompetitionInfo>& type);
};

}  // namespace vorlix
