#include "sport/ride/RideSetting.h"

#include <gtest/gtest.h>

#include "engine/reflect/Json.h"
#include "sport/roads/TerrainScenes.h"

namespace vorlix {

TEST(RideSettingTest, ValuesTravelByName) {
  RideSetting setting;
  setting.RankType = RecordType::GROUPRIDE;
  setting.SceneData = std::make_shared<TerrainSceneStorage>();
  setting.SceneData->Scenes.push_back({"routes/Terrain_3_5.scene", {1, 2, 3}, {4, 5, 6}});
  auto copy = FromJson<RideSetting>(ToJson(setting));
  EXPECT_EQ(copy.RankType, RecordType::GROUPRIDE);
  EXPECT_EQ(copy.SceneData->Scenes.at(0).Name(), "Terrain_3_5");
  EXPECT_EQ(copy.SceneData->Scenes.at(0).Extents, DVec3(4, 5, 6));
}

}  // namespace vorlix
