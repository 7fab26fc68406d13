#include "app/core/C_SoundManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/net/Settings.h"
#include "engine/scene/Object.h"

namespace vorlix {

void C_SoundManager::LoadConfig() {
  m_fSoundVolume = Settings::GetFloat("Vorlix2_Sound_Volume", 1);
  m_fMusicVolume = Settings::GetFloat("Vorlix2_Music_Volume", 0.5f);
}

void C_SoundManager::SaveConfig() {
  Settings::SetFloat("Vorlix2_Sound_Volume", m_fSoundVolume);
  Settings::SetFloat("Vorlix2_Music_Volume", m_fMusicVolume);
}

static void PlayOn(AudioPlayer& player, AudioClipPtr clip, float volume) {
  player.SetVolume(volume);
  player.Play(std::move(clip));
}

void C_SoundManager::PlaySound(const std::string& name) {
  auto clip = name.empty() ? nullptr : GetSoundClip(name);
  if (!clip) return;
  for (auto& player : m_effects)
    if (!player.GetClip()) return PlayOn(player, clip, m_fSoundVolume);
}

void C_SoundManager::StopSound(const std::string& name) {
  auto clip = name.empty() ? nullptr : GetSoundClip(name);
  if (!clip) return;
  for (auto& player : m_effects)
    if (player.GetClip() == clip) return player.Stop();
}

void C_SoundManager::PlaySoundList(const std::string& names) {
  if (names.find(',') != names.npos) {
    m_queue.clear();
    for (auto& name : Split(names, ","))
      if (auto clip = name.empty() ? nullptr : GetSoundClip(name)) m_queue.push_back(std::move(clip));
  }
  if (names.empty() || m_queue.empty()) return;
  PlayOn(m_list, m_queue.front(), m_fSoundVolume);
  m_queue.pop_front();
}

void C_SoundManager::PlayStateSound(int index, const std::string& name) {
  if (auto clip = name.empty() ? nullptr : GetSoundClip(name)) PlayOn(m_states.at(size_t(index)), clip, m_fSoundVolume);
}

void C_SoundManager::StopAllStateSound() {
  for (auto& player : m_states) player.Stop();
}

void C_SoundManager::PlayMusic(const std::string& name) {
  if (name.empty()) return;
  if (name == m_szNowMusicName)
    return m_szSetMusicName == name ? Log::Info("177,已經在播了={}", name) : TurnFadeRound();
  Log::Info("189,Play Music ={}", name);
  m_szSetMusicName = name;
  m_fGradualChange = 1;
  m_iNowMusicVolume = m_music[m_iNowMusicIndex].GetVolume();
  PlayOn(m_music[1 - m_iNowMusicIndex], GetSoundClip(name), 0);
}

/// The track that was going away comes back, from as loud as it still is.
void C_SoundManager::TurnFadeRound() {
  std::swap(m_szNowMusicName, m_szSetMusicName);
  m_iNowMusicIndex = 1 - m_iNowMusicIndex;
  m_iNowMusicVolume = m_fMusicVolume;
  m_fGradualChange = 1 - m_fGradualChange;
}

void C_SoundManager::StopNowMusic() {
  for (auto& player : m_music) player.Stop();  // a track that fades in too
  // Both names: otherwise the fade would take the old one back, and it couldn't be played again.
  m_szNowMusicName = m_szSetMusicName = "";
  Log::Info("StopNowMusic = ");
}

void C_SoundManager::ChangeMusicVolume() { m_music[m_iNowMusicIndex].SetVolume(m_fMusicVolume); }

void C_SoundManager::StopAllAudios() {
  for (auto& player : m_effects) player.Stop();
  for (auto& player : m_music) player.Stop();
  StopAllStateSound();
  m_list.Stop();
}

void C_SoundManager::StopAllSound() {
  for (auto& player : m_effects) player.Stop();
  DeleteManager();
}

void C_SoundManager::DeleteManager() { GetObject().Destroy(); }

void C_SoundManager::OnFrame() {
  if (!m_queue.empty() && !m_list.IsPlaying()) {
    PlayOn(m_list, m_queue.front(), m_fSoundVolume);
    m_queue.pop_front();
  }
  for (auto& player : m_effects)
    if (player.GetClip() && !player.IsPlaying()) player.Stop();  // free again
  if (m_szSetMusicName != m_szNowMusicName) Fade();
}

void C_SoundManager::Fade() {
  constexpr float PerSecond = 0.8f;
  auto &outgoing = m_music[m_iNowMusicIndex], &incoming = m_music[1 - m_iNowMusicIndex];
  m_fGradualChange -= PerSecond * Clock::FrameTime();
  if (m_fGradualChange > 0) {
    incoming.SetVolume((1 - m_fGradualChange) * m_fMusicVolume);
    outgoing.SetVolume(m_fGradualChange * m_iNowMusicVolume);
    return;
  }
  incoming.SetVolume(m_fMusicVolume);
  outgoing.SetVolume(0);
  outgoing.Stop();
  m_iNowMusicIndex = 1 - m_iNowMusicIndex;
  m_szNowMusicName = m_szSetMusicName;
}

void C_SoundManager::Describe(Description<C_SoundManager>& type) {
  type.Offers<&C_SoundManager::PlaySound, &C_SoundManager::StopSound, &C_SoundManager::PlaySoundList,
              &C_SoundManager::IsSoundListPlaying, &C_SoundManager::PlayMusic, &C_SoundManager::StopNowMusic,
              &C_SoundManager::PlayStateSound, &C_SoundManager::StopStateSound, &C_SoundManager::StopAllStateSound>();
}
static const Registered<C_SoundManager> registered;

}  // namespace vorlix
