// A ride on a filmed road: the film takes the place of the land, and the rider is drawn over it.
#pragma once
#include "engine/scene/Component.h"

namespace vorlix {

class RideSystem;
class VideoMove;

/// It stands beside its ride and keeps the film where the rider is.
class RideFilm : public Component {
 public:
  /// The ride's files are there.
  static RideFilm& Begin(RideSystem& ride, Object& main);
  void StartScenery();
  Step Open();
  /// The film jumps to where the rider is.
  void ShowPlace();
  /// Once there's a rider to look at.
  void SetCamera();
  void Pause();
  void Play();
  float GetFilmLead() const;  // s that it's ahead of the rider

  void OnFixedStep() override;
  void OnLateFrame() override;
  static void Describe(Description<RideFilm>& type);

 private:
  void PlaceCamera();
  Ref<RideSystem> m_ride;
  Ref<Object> m_main;
  Ref<VideoMove> m_film;
};

}  // namespace vorlix
