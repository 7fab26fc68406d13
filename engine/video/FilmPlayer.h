// Plays films: an HLS stream or the same files on the disk, as fast or slowly as somebody rides.
#pragma once
#include <map>

#include "engine/scene/Component.h"
#include "engine/video/FilmList.h"
#include "engine/video/FilmPiece.h"

namespace vorlix {

enum class FilmEvent {
  ReadyToPlay,  // its first picture is there
  FirstFrame,   // and can be seen; the size is known
  SizeChanged,  // its pictures have another size from now on
  Finished      // the film stays on its last picture
};

/// The app's thread never waits for it: pieces are fetched ahead, and another thread decodes. When a piece is late the
/// last picture stays and the film's time with it; one that can't be had at all is passed over.
///
///   auto& player = object.Add<FilmPlayer>();
///   player.Happened.Add({this, &Page::OnFilm});
///   player.Open("https://films.example/pass/3/master.m3u8");
class FilmPlayer : public Component {
 public:
  FilmPlayer();
  Event<FilmEvent> Happened;

  /// A playlist on the disk or on the web. It's asked for until it comes.
  void Open(std::string place);
  void Play() { m_isPlaying = true; }
  void Pause() { m_isPlaying = false; }
  bool IsPlaying() const { return m_isPlaying; }
  void Rewind() { SetTime(0); }
  /// Seconds of the film.
  void SetTime(double seconds);
  double GetTime() const { return m_time; }
  double GetDuration() const { return m_list.GetDuration(); }
  void SetFrame(int64_t frame) { SetTime(GetFrameRate() > 0 ? double(frame) / GetFrameRate() : 0); }
  int64_t GetFrame() const;
  int64_t GetLastFrame() const;
  double GetFrameRate() const { return m_frameRate; }
  /// 1 is as it was filmed, 0 holds it.
  void SetRate(float rate) { m_rate = rate > 0 ? rate : 0; }
  float GetRate() const { return m_rate; }
  bool IsLooping = false;

  /// Of the film; 0 until it's ready.
  int Width() const { return m_width; }
  int Height() const { return m_height; }
  /// The picture of the film now. It's always the same texture.
  const TexturePtr& GetPicture() const { return m_picture; }
  /// How large that is to be, for screens with fewer pixels than the film.
  void SetPictureSize(int width, int height);

  void OnFrame() override;
  static void Describe(Description<FilmPlayer>& type);

 private:
  using Content = std::shared_ptr<const std::string>;
  struct Showing;
  Step OpenList(std::string place);
  Step ReadAhead();
  Step ShowPictures();
  Step Fetch(std::string place, std::shared_ptr<std::string> content);
  std::optional<size_t> FindDue() const;
  bool IsWanted(size_t piece) const;
  void Forget();

  FilmList m_list;
  std::map<size_t, Content> m_pieces;  // those that are here; an empty one can't be had
  std::map<size_t, int> m_failures;
  std::shared_ptr<Showing> m_showing;
  TexturePtr m_picture;
  Step m_opening, m_reading, m_drawing;
  double m_time = 0, m_frameRate = 0;
  float m_rate = 1;
  int m_width = 0, m_height = 0, m_pictureWidth = 0, m_pictureHeight = 0;
  bool m_isPlaying = false;
};

}  // namespace vorlix
