// Sounds: clips in memory and players for them. What plays, and for how long, follows the engine's clock; the sound
// device only makes it heard. So an app without one, or one that runs faster than real time, behaves the same.
#pragma once
#include <future>
#include <memory>
#include <string>

#include "engine/assets/Bundle.h"

struct Mix_Chunk;

namespace vorlix {

class AudioClip {
 public:
  /// From an OGG file in a bundle. Raises std::runtime_error for anything else.
  explicit AudioClip(AssetPtr file);
  ~AudioClip();
  AudioClip(const AudioClip&) = delete;

  const std::string& GetName() const { return m_name; }
  double GetLength() const { return m_length; }  // seconds

 private:
  friend class AudioPlayer;
  /// False until it's decoded, which another thread does. Then there may still be no samples: a broken file.
  bool IsDecoded();

  std::string m_name;
  AssetPtr m_file;
  double m_length;
  std::future<Mix_Chunk*> m_decoding;
  Mix_Chunk* m_samples = nullptr;
  bool m_isDecoded = false;
};
using AudioClipPtr = std::shared_ptr<AudioClip>;

/// Plays one clip at a time.
class AudioPlayer {
 public:
  explicit AudioPlayer(bool loops = false);
  ~AudioPlayer();
  AudioPlayer(const AudioPlayer&) = delete;

  void Play(AudioClipPtr clip);
  void Stop();
  void SetVolume(float volume);  // 0 to 1
  float GetVolume() const { return m_volume; }
  const AudioClipPtr& GetClip() const { return m_clip; }
  bool IsPlaying() const;

 private:
  friend struct AudioDevice;
  void TryToStart();

  bool m_loops;
  float m_volume = 1;
  AudioClipPtr m_clip;
  double m_startedAt = 0;
  int m_channel;  // its own one of the device; -1 when all were taken, then nobody hears it
};

namespace Audio {

/// Opens the sound device. False when there's none: everything else works all the same, in silence.
bool Open();
void Close();
/// What people say plays on the same device, see Speech.h.
void OpenVoices();
void CloseVoices();

}  // namespace Audio
}  // namespace vorlix
