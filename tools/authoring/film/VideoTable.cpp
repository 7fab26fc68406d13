#include "tools/authoring/film/VideoTable.h"

#include <map>

#include "engine/base/values/Numbers.h"

namespace vorlix {

// ---- The table

namespace {

void CheckOrder(const VideoPoints& given, const FilmedRoad& road) {
  const VideoPointData* before = nullptr;
  for (size_t row = 0; row < given.points.size(); ++row) {
    if (given.IsEmpty(row)) continue;
    const VideoPointData& now = given.points[row];
    const int lastPoint = int(road.distances.size()) - 1;
    if (now.PointNumber < 0 || now.PointNumber > lastPoint)
      throw std::runtime_error(fmt::format("Row {}: the road ends at point {}.", row, lastPoint));
    if (now.Frame < 0 || now.Frame > road.lastFrame)
      throw std::runtime_error(fmt::format("Row {}: the film ends at frame {}.", row, road.lastFrame));
    if (before && now.PointNumber <= before->PointNumber)
      throw std::runtime_error(fmt::format("Rows {} and {}: road point {} comes after {}.", before->Index, row,
                                           now.PointNumber, before->PointNumber));
    if (before && now.Frame < before->Frame)
      throw std::runtime_error(fmt::format("Rows {} and {}: the film would go back from frame {} to {}.", before->Index,
                                           row, before->Frame, now.Frame));
    before = &now;
  }
}

VideoPointCameraData Between(const VideoPointCameraData& a, const VideoPointCameraData& b, float share) {
  auto mix = [share](float from, float to) { return from + share * (to - from); };
  return {0,
          mix(a.CamDistance, b.CamDistance),
          mix(a.CamHeight, b.CamHeight),
          mix(a.CamLookAtHeight, b.CamLookAtHeight),
          mix(a.CamOffsetAngle, b.CamOffsetAngle),
          int(mix(float(a.CamFOV), float(b.CamFOV)))};
}

/// Grows point by point.
struct Table {
  const std::vector<float>& distances;
  std::vector<DuzVideoDataEditor> rows;

  void Add(int frame, bool isKey, const VideoPointCameraData& camera) {
    const int point = int(rows.size());
    rows.push_back({.accKilometers = distances[size_t(point)],
                    .gps_index = point,
                    .frame = frame,
                    .isKey = isKey,
                    .timer = std::to_string(point),
                    .camera = camera});
  }

  /// Up to the point before `end`, where the film will be at that frame. Two points at one place show one picture.
  void FillTo(int end, int frame, const VideoPointCameraData& from, const VideoPointCameraData& to) {
    const size_t last = rows.empty() ? 0 : rows.size() - 1;
    const float start = distances[last], way = distances[size_t(end)] - start;
    float now = rows.empty() ? 0 : float(rows.back().frame);
    const float rate = Ratio(float(frame) - now, way);
    for (size_t i = last + 1; i < size_t(end); ++i) {
      now += rate * (distances[i] - distances[i - 1]);
      Add(int(now), false, Between(from, to, std::clamp(Ratio(distances[i] - start, way), 0.f, 1.f)));
    }
  }
};

}  // namespace

std::vector<DuzVideoDataEditor> BuildVideoTable(const VideoPoints& given, const FilmedRoad& road) {
  CheckOrder(given, road);
  Table table{road.distances, {}};
  const VideoPointCameraData* camera = nullptr;
  for (size_t i = 0; i < given.points.size(); ++i) {
    if (given.IsEmpty(i)) continue;
    const auto& [row, point, frame] = given.points[i];
    const VideoPointCameraData& own = given.cameras[i];
    if (!camera && point > 0) table.Add(0, false, own);
    table.FillTo(point, frame, camera ? *camera : own, own);
    table.Add(frame, true, own);
    camera = &own;
  }
  const int count = int(road.distances.size());
  if (camera && int(table.rows.size()) < count) {
    table.FillTo(count - 1, road.lastFrame, *camera, *camera);
    table.Add(road.lastFrame, false, *camera);
  }
  return table.rows;
}

// ---- Files

/// Without the digits that only the wider type has.
static Value Exact(float value) { return ParseNumber(Shortest(value)).value_or(0); }

static Value ToList(const VideoPointCameraData& camera) {
  return Value::Array({Exact(camera.CamDistance), Exact(camera.CamHeight), Exact(camera.CamLookAtHeight),
                       Exact(camera.CamOffsetAngle), camera.CamFOV});
}

Value WriteVideoTable(const std::vector<DuzVideoDataEditor>& rows, bool withCameras, Vec3 camera, Vec3 angles,
                      float frameRate) {
  auto list = [](Vec3 value) { return Value::Array({Exact(value.x), Exact(value.y), Exact(value.z)}); };
  Value data = Value::Array();
  for (auto& row : rows) {
    Value item = Value::Array({Exact(row.accKilometers), row.gps_index, row.frame, row.isKey});
    if (withCameras) item.Add(ToList(row.camera));
    data.Add(std::move(item));
  }
  return Value::Object({{"Data", data},
                        {"CameraData", Value::Object({{"CameraPos", list(camera)}, {"CameraRot", list(angles)}})},
                        {"FrameRate", Exact(frameRate)}});
}

static Value WriteRows(const VideoPoints& given, bool withFrames) {
  Value data = Value::Array();
  for (size_t i = 0; i < given.points.size(); ++i) {
    Value row = Value::Array({given.points[i].PointNumber});
    if (withFrames) row.Add(given.points[i].Frame);
    for (auto& value : ToList(given.cameras[i]).Items()) row.Add(value);
    data.Add(std::move(row));
  }
  return Value::Object({{"Data", data}});
}
Value WriteVideoCameras(const VideoPoints& given) { return WriteRows(given, false); }
Value WriteVideoPoints(const VideoPoints& given) { return WriteRows(given, true); }

namespace {

double Number(const Value& list, size_t at, size_t row) {
  const Value& value = list.At(at);
  const bool isNumber = value.GetKind() == Value::Kind::Integer || value.GetKind() == Value::Kind::Number;
  if (!isNumber || std::abs(value.ToNumber()) > 1e9)
    throw std::runtime_error(fmt::format("row {} of the file has no number in place {}", row, at));
  return value.ToNumber();
}

/// Five numbers of a list, from one place on.
VideoPointCameraData ReadCamera(const Value& list, size_t from, size_t row) {
  auto next = [&] { return float(Number(list, from++, row)); };
  VideoPointCameraData camera;
  for (float* value : {&camera.CamDistance, &camera.CamHeight, &camera.CamLookAtHeight, &camera.CamOffsetAngle})
    *value = next();
  camera.CamFOV = int(next());
  return camera;
}

Value ReadRows(std::string_view text) {
  const Value data = FromJson(text)["Data"];
  if (data.Size() == 0) throw std::runtime_error("the file has no points");
  return data;
}

void CheckHasPoints(const VideoPoints& read) {
  if (read.points.empty()) throw std::runtime_error("no point of the file was made by hand");
}

}  // namespace

VideoPoints ReadVideoPoints(std::string_view table, const VideoPointCameraData& usual) {
  VideoPoints read;
  VideoPointCameraData last = usual;
  const Value rows = ReadRows(table);
  for (size_t i = 0; i < rows.Size(); ++i) {
    const Value& row = rows.At(i);
    const int frame = int(Number(row, 2, i));
    if (row.Size() > 4) last = ReadCamera(row.At(4), 0, i), read.haveCameraSetting = true;
    if (row.At(3).ToInteger() != 1) continue;
    read.points.push_back({int(read.points.size()), int(i), frame});
    read.cameras.push_back(last);
  }
  CheckHasPoints(read);
  return read;
}

VideoPoints ReadVideoPoints(std::string_view table, const std::optional<std::string>& cameras,
                            const VideoPointCameraData& usual) {
  VideoPoints read;
  const Value rows = ReadRows(table);
  for (size_t i = 0; i < rows.Size(); ++i) {
    const Value& row = rows.At(i);
    const int frame = int(Number(row, 2, i));
    if (row.Size() > 3 && row.At(3).ToInteger() != 1) continue;
    read.points.push_back({int(read.points.size()), int(i), frame});
  }
  CheckHasPoints(read);
  std::map<int, VideoPointCameraData> given;
  if (cameras) {
    const Value list = ReadRows(*cameras);
    for (size_t i = 0; i < list.Size(); ++i) given[int(Number(list.At(i), 0, i))] = ReadCamera(list.At(i), 1, i);
  }
  VideoPointCameraData last = usual;
  for (auto& point : read.points) {
    if (const auto found = given.find(point.PointNumber); found != given.end()) last = found->second;
    read.cameras.push_back(last);
  }
  read.haveCameraSetting = cameras.has_value();
  return read;
}

VideoPoints ReadVideoPoints(std::string_view points) {
  VideoPoints read{.haveCameraSetting = true};
  const Value rows = ReadRows(points);
  for (size_t i = 0; i < rows.Size(); ++i) {
    const Value& row = rows.At(i);
    read.points.push_back({int(i), int(Number(row, 0, i)), int(Number(row, 1, i))});
    read.cameras.push_back(ReadCamera(row, 2, i));
  }
  return read;
}

}  // namespace vorlix
