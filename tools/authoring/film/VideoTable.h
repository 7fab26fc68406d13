// From the few points that an author ties to their pictures to the table that a filmed ride plays by, and back.
#pragma once
#include "app/world/film/C_Video.h"
#include "engine/reflect/Value.h"

namespace vorlix {

/// A point of the road and the picture of the film that shows it.
struct VideoPointData {
  int Index = 0;  // its row in the list
  int PointNumber = 0, Frame = 0;
  bool operator==(const VideoPointData&) const = default;
};

/// Each point with its camera, in two lists of one length.
struct VideoPoints {
  std::vector<VideoPointData> points;
  std::vector<VideoPointCameraData> cameras;
  bool haveCameraSetting = false;  // whether the cameras came with the points

  /// A row that was added and hasn't been filled in yet; the first one is the start, so it always counts.
  bool IsEmpty(size_t row) const { return row > 0 && (points[row].Frame == 0 || points[row].PointNumber == 0); }
};

/// What the road and its film are like.
struct FilmedRoad {
  std::vector<float> distances;  // of each point from the first one, in metres
  int lastFrame = 0;
};

/// One row of the table.
struct DuzVideoDataEditor {
  float accKilometers = 0;  // metres, whatever its name says
  int gps_index = 0, frame = 0, isKey = 0;
  std::string timer;
  VideoPointCameraData camera;
};

/// A row for each point of the road: between two given points the film goes at an even pace, and the camera moves
/// evenly. Raises std::runtime_error, which names the rows, when a point doesn't lie behind the one before it, on the
/// road or in the film.
std::vector<DuzVideoDataEditor> BuildVideoTable(const VideoPoints& given, const FilmedRoad& road);

/// As the file has it. `camera` and `angles` are those of the author's view.
Value WriteVideoTable(const std::vector<DuzVideoDataEditor>& rows, bool withCameras, Vec3 camera, Vec3 angles,
                      float frameRate);
Value WriteVideoCameras(const VideoPoints& given);

/// The points alone, also those of which no table can be made yet.
Value WriteVideoPoints(const VideoPoints& given);

// They raise std::runtime_error for a file that isn't whole. A point without a camera keeps the last one, as in a ride.
/// The points made by hand, with cameras when the table has them. Others get the usual one.
VideoPoints ReadVideoPoints(std::string_view table, const VideoPointCameraData& usual);
/// The same from two files; without a file of cameras all get the usual one.
VideoPoints ReadVideoPoints(std::string_view table, const std::optional<std::string>& cameras,
                            const VideoPointCameraData& usual);
/// From the points alone.
VideoPoints ReadVideoPoints(std::string_view points);

}  // namespace vorlix
