// Where the gates of a route stand, as a file.
#pragma once
#include <vector>

#include "engine/scene/Object.h"

namespace vorlix {

struct M_DoorSettingProcess {
  static inline std::vector<Ref<Object>> Doors;

  /// Objects called "door_0", "door_1" and so on, up to the first that's missing, into
  /// "DataPool/Path/DoorSetting_.json" of the route's folder.
  static void WriteDoorSetting();
  static void FindDoor();
  static void AddOneDoor(Object& door) { Doors.emplace_back(&door); }
  static void SaveDoorSeting();
};

}  // namespace vorlix
