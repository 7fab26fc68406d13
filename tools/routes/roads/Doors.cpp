#include "tools/routes/roads/Doors.h"

#include "engine/base/Files.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Value.h"
#include "engine/scene/World.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

static Value ToMembers(Vec3 vector) { return Value::Object({{"X", vector.x}, {"Y", vector.y}, {"Z", vector.z}}); }

void M_DoorSettingProcess::WriteDoorSetting() {
  Doors.clear();
  FindDoor();
  SaveDoorSeting();
}

void M_DoorSettingProcess::FindDoor() {
  for (int i = 0; auto* door = World::Find("door_" + std::to_string(i)); ++i) AddOneDoor(*door);
}

void M_DoorSettingProcess::SaveDoorSeting() {
  std::vector<std::string> texts;
  for (auto& door : Doors)
    if (door)
      texts.push_back(ToJson(Value::Object({{"Lane", 2},
                                            {"Position", ToMembers(door->GetWorldPosition())},
                                            {"Euler", ToMembers(ToEuler(door->GetWorldRotation()))},
                                            {"Scale", ToMembers(door->GetScale())}})));
  const auto file = M_RouteBase::CreateDataPath("DoorSetting_.json");
  fs::create_directories(file.parent_path());
  WriteFile(file, "[" + Join(texts, ",\r") + "]");
}

}  // namespace vorlix
