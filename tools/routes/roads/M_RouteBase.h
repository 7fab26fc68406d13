// What route authors do again and again: positions and vectors from texts, distances, grades and the tiles of web maps,
// the markers and junctions of the road network that's being worked on, and the files of its route.
#pragma once
#include <array>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <span>
#include <string_view>

#include "engine/base/Ref.h"
#include "sport/roads/Geography.h"
#include "tools/routes/roads/EditorOnly.h"
#include "tools/routes/roads/RoadMarks.h"
#include "tools/routes/roads/RoadNetwork.h"

namespace vorlix {

class Model;
class NewErSmoothRoad;
class Object;
class Rectangle;
class Value;
struct Tile;

/// A column and a row of the usual web maps, counted from the upper left corner; the fraction is a place in the tile.
struct MapTile {
  double Column = 0, Row = 0;
  bool operator==(const MapTile&) const = default;
};

/// Positions are texts like "25.03,121.5", latitude first; vectors like "(1.00, 2.00, 3.00)", also without parentheses.
/// Any other text raises std::invalid_argument. An empty one is zero, where nothing else is said.
struct M_RouteBase : EditorOnly {
  static Vec3 LatLngToVectr3(GeoPoint point);
  static Vec3 LatLngToVectr3(std::string_view position);
  static Vec3 LatLngToVectr3ByOtheOrigin(std::string_view position, std::string_view origin);
  static Vec3 GPST0UCS(std::string_view position);  // an empty text is refused too

  static Vec3 StringToVector3(std::string_view vector);
  static Vec3 StringToVector2(std::string_view vector);

  /// Metres, good for neighbouring points.
  static float GetLatLonDis(float lat01, float lon01, float lat02, float lon02);
  static double ConvertDegreeToRadians(double degrees) { return degrees * 0.017453292519943295; }

  // Zoom 0 is the whole earth in one tile; each step up to 30 halves their sides.
  static MapTile WorldToTilePos(double longitude, double latitude, int zoom);  // whole numbers
  static MapTile WorldToTilePos_Double(double longitude, double latitude, int zoom);
  // The same under the names that map makers use.
  static MapTile tileCoordinates(double longitude, double latitude, int zoom) {
    return WorldToTilePos(longitude, latitude, zoom);
  }
  static MapTile tileCoordinates_Double(double longitude, double latitude, int zoom) {
    return WorldToTilePos_Double(longitude, latitude, zoom);
  }
  static GeoPoint TileToWorldPos(double column, double row, int zoom);
  /// Latitude and longitude of the middle of the tile that holds the shared map centre.
  static Vec3 tileCenter();

  // Roads and their markers.
  static inline RoadNetwork Network;
  static inline std::map<std::string, RoadMarks> SameMainRoadMarks, SameOtherRoadMarks;  // by road, as found last
  /// "MainRoad_0" and so on, up to the first number that's missing.
  static std::vector<const RoadNetwork::Road*> FindMainRoadList();
  static RoadMarks FindMainRoad();
  /// Where the markers of all other roads are.
  static std::vector<Vec3> FindOtherRoad();
  /// Distance and grade from each marker to the next, also for those that `FindMainRoad` has kept.
  static void HandleGrade(RoadMarks& marks);
  /// The same along the main road, piece after piece; the next call goes on where this one ends.
  void HandleMainRoadGrade(RoadMarks& marks);
  /// Points of a later piece of the main road in the direction in which the road goes on from `LastRoadPos`.
  static std::vector<Vec3> CheckRoadIsNeedReverse(std::string_view road, std::vector<Vec3> points);
  static inline Vec3 LastRoadPos{0};
  float TotalMainRoadDistance = 0;
  Vec3 PrePos{0};
  /// A marker as high as the middle of its road. The search goes on where the last one ended.
  static Vec3 MergeSplitAndMark(Vec3 marker);
  static inline std::vector<Vec3> SplitPosDatas;
  static inline size_t CheckSplitStartIndex = 0;
  /// Where a road lies in a world that several routes share: offset east, up and north, and the angle. The road is
  /// called "duz_<name>".
  static std::optional<std::array<float, 4>> GetRoadOffsetAndAngle(std::string_view name);

  // What an author notes down while he works.
  int PathType = 0, GameStartIndex = -1, GameEndIndex = -1;
  double Lat = 0, Lng = 0;  // a place to look up
  RoadMarks MainRoadDatas;
  std::vector<Ref<Object>> DebugCubeBoxs;
  static inline std::map<std::string, Ref<Object>> ObjectPool;

  // Junctions.
  /// Names them "Connect_0" and so on, and writes them to a file of the route.
  static void SaveConnectingData(std::span<RoadNetwork::Junction> junctions, std::string_view file);
  /// Puts the junctions of such a file's text into the network, in place of those with the same names. Raises an
  /// exception for a broken one, and then nothing changes.
  static void BuildConnecting(std::string_view json);
  /// Joins one end of a road to a slot; false and a line in the log where one of them isn't there.
  static bool SetConnecting(bool isStart, int slot, std::string_view road, std::string_view junction);
  /// With a cube at each marker, below an object.
  static void BuildOneRoad(Object* parent, std::string name, const RoadMarks& marks);
  /// Empty: the data isn't read yet.
  static std::shared_ptr<NewErSmoothRoad> CreateNewErSmoothRoad(std::string_view data);
  /// "OR_12_5_MR" becomes "OR_12_105_MR".
  static std::string Add100ToID(std::string_view id);
  /// Reads a JSON file and tells both listeners.
  void ReadJsionContent(const std::filesystem::path& file) const;
  std::function<void(const Value&)> _ReadJsionContentEven;
  std::function<void(const std::filesystem::path&)> _ReadJsionContentPathEven;

  // Marks in a scene.
  static inline std::vector<Ref<Object>> _Cubes;
  /// One that's noted down in `_Cubes`; without a colour it isn't.
  static Object& BuildDebugCube(const std::string& name, Vec3 place, Colour colour);
  static Object& BuildDebugCube(const std::string& name, Vec3 place);
  /// Three marks across a road, relative to the parent.
  static Object& BuildOneBlackPointGO(const std::string& name, Object* parent, Vec3 centre, Vec3 left, Vec3 right);

  // Things move below the tile that they stand on. One may ask for a group that leaves them out from afar.
  static void SetMeshRenderToTerrain(Model& shape, bool hasDetailGroup, int nearBlackPoint);
  static void SetPrefabToTerrain(Object& thing, bool hasDetailGroup, bool isCalledAfterParent);
  /// Where a tile keeps what moves by itself, in metres of the whole route.
  static Object& BuildTimeLineCenter(Object& parent);

  // Trees of the tiles that are worked on. An unknown tile raises std::runtime_error; kinds are numbers in `AllModels`,
  // and -1 stands for all of them.
  static inline std::vector<Tile>* Tiles = nullptr;
  static std::vector<Vec3> GetTerrainTreePosAys(const std::string& tile);  // with a cube at each
  static std::vector<Vec3> GetTerrainTreePosAyDatas(const std::string& tile, int kind = -1);
  static std::vector<Quat> GetTerrainTreesRotationDatas(const std::string& tile, int kind = -1);
  static int GetTerrainTreeIndexByTreeName(const std::string& tile, std::string_view tree);
  static void RemoveTerrainTreeByTreeName(const std::string& tile, std::string_view tree);

  // What's in a scene.
  static Object* FindGOInScence(std::string_view name, std::string_view scene);
  static Object* GetNearestGameObject(Vec3 place, const std::vector<Object*>& all);
  /// Counts up to the first thing without a shape.
  static int GetObjectTrisStats(const Object& object);
  static Vec2 WorldToUI(const Rectangle& rectangle, Vec3 place);
  static Vec3 UIToWorld(const Rectangle& rectangle, Vec3 place);
  template <class T>
  static std::vector<T> AyToList(std::span<const T> items) {
    return {items.begin(), items.end()};
  }

  // Files of the route that's worked on. Names with a folder in them raise std::invalid_argument.
  static inline std::filesystem::path Folder = "Assets";
  static std::filesystem::path CreateGAIATerrainDataPath(const std::string& session, const std::string& name);
  static std::filesystem::path CreatePrefabPath(const std::string& name);
  static std::filesystem::path CreateMeshPath(const std::string& name);
  static std::filesystem::path CreateMaterialPath(const std::string& name);
  static std::filesystem::path CreateVideoPrefabPath(const std::string& name);
  static std::filesystem::path CreateHeightMapPath(const std::string& tile);
  static std::filesystem::path CreateDataPath(const std::string& nameAndEnding);
  static std::filesystem::path CreateFilmDataPath(const std::string& nameAndEnding);
  // Each makes its folder when it's missing.
  static void EmptyMeshDirectory();
  static void EmptyMaterialsDirectory();
  static void EmptyPrefabDirectory();  // ".bytes" files and folders stay
  static void EmptyVideoPrefabDirectory();
  static void EmptyVideoSceneDirectory();  // which is never emptied
  /// Templates by name, of all folders that were looked through: "tree" to "Assets\\X\\tree.prefab".
  static inline std::map<std::string, std::string> PrefabPathPool;
  static void GetFiles(const std::string& path, const std::filesystem::path& folder);
  static void DelNormalTexture();
  static std::string FullPathToAssetPath(std::string fullName);
  /// "Lamp (3)" is a copy of "Lamp".
  static std::string FindPrefabName(std::string_view objectName);
  static bool ISPrefabInRouteDesign(std::string_view name);
  static void SaveTxTFile(const std::vector<std::string>& texts, const std::string& name);
  static void CopyFolder(const std::filesystem::path& source, const std::filesystem::path& destination);
};

/// Hidden ones are among them.
struct GetAllObjectsInLayer {
  static std::vector<Object*> GetSceneObjects();
  static std::vector<Object*> GetObjectsInLayer(int layer);
};

struct M_CalculationGrade {
  /// Percent; 0 for a piece without length.
  static float CalculationGrade(float distance, float climb) { return Ratio(climb, distance) * 100; }
};

}  // namespace vorlix
