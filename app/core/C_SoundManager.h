// Plays all that the app lets hear: music that fades from track to track, effects, effects one after another, and the
// steady sounds of riders. It lives on the object "SoundManager".
#pragma once
#include <array>
#include <deque>
#include <string>

#include "engine/audio/Audio.h"
#include "engine/scene/Component.h"

namespace vorlix {

class C_SoundManager : public Component {
 public:
  /// Where clips come from, by name.
  std::function<AudioClipPtr(const std::string& name)> FindClip;

  void LoadConfig();
  void SaveConfig();
  float GetMusicVolume() const { return m_fMusicVolume; }
  float GetSoundVolume() const { return m_fSoundVolume; }

  /// Dropped when all ten players are busy.
  void PlaySound(const std::string& name);
  void StopSound(const std::string& name);
  /// "a,b,c" replaces what's still waiting. A single name starts nothing new.
  void PlaySoundList(const std::string& names);
  bool IsSoundListPlaying() const { return !m_queue.empty() || m_list.IsPlaying(); }
  void PlayStateSound(int index, const std::string& name);
  void StopStateSound(int index) { m_states.at(size_t(index)).Stop(); }
  void StopAllStateSound();

  /// Fades over from the track that plays; the one that plays already isn't started again.
  void PlayMusic(const std::string& name);
  void StopNowMusic();
  void ChangeMusicVolume();
  void ChangeMusic(float value) { m_fMusicVolume = value; }
  void ChangeSound(float value) { m_fSoundVolume = value; }
  void StopAllAudios();
  void StopAllSound();
  void DeleteManager();
  AudioClipPtr GetSoundClip(const std::string& name) const { return FindClip ? FindClip(name) : nullptr; }

  void OnCreated() override { LoadConfig(); }
  void OnFrame() override;
  static void Describe(Description<C_SoundManager>& type);

 private:
  struct Looping : AudioPlayer {
    Looping() : AudioPlayer(true) {}
  };
  void Fade();
  void TurnFadeRound();

  float m_fSoundVolume = 1, m_fMusicVolume = 0.5f;
  std::array<AudioPlayer, 10> m_effects;
  std::array<Looping, 2> m_music;
  std::array<Looping, 4> m_states;
  AudioPlayer m_list;
  std::deque<AudioClipPtr> m_queue;
  std::string m_szNowMusicName, m_szSetMusicName;
  size_t m_iNowMusicIndex = 0;
  float m_iNowMusicVolume = 0, m_fGradualChange = 0;
};

}  // namespace vorlix
