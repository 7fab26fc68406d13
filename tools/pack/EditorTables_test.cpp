#include "tools/pack/EditorTables.h"

#include <gmock/gmock.h>

#include "app/avatar/files/DesignTables.h"
#include "app/avatar/files/EquipInfos.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/reflect/Json.h"
#include "tools/pack/Tables.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {
namespace {

using Slot = GameEM::EM_RolePart;

const fs::path Configs = fs::path(SOURCE_FOLDER) / "content/configs";

struct EditorTables : testing::Test {
  std::string log;
  EditorTables() {
    Log::SetListener([this](Log::Level level, const std::string& text) {
      if (level == Log::Level::Error || text.find("错误") != text.npos) log += text + "\n";
    });
    const fs::path folder = fs::temp_directory_path() / ("tables" + ToHex(RandomBytes(6)));
    for (auto& [name, text] : MakeEditorTables(Configs)) WriteFile(folder / name, text);
    SC_Pool::Create();
    auto& pool = *SC_Pool::Ins();
    pool.f_LoadEnumTypeSC(folder / "EnumType.txt"), pool.f_LoadBikePartSC(folder / "BikePart.txt");
    pool.f_LoadAvatarClassSC(folder / "AvatarClass.txt"), pool.f_LoadAvaterPartSC(folder / "AvaterPart.txt");
    pool.f_LoadAvatarDefaultSC(folder / "AvatarDefault.txt"), pool.f_LoadAvatarRaceSC(folder / "AvatarRace.txt");
    Delete(folder);
  }
  ~EditorTables() override {
    Log::SetListener({});
    SC_Pool::Delete();
  }
};

TEST_F(EditorTables, EverybodyFindsSomethingOfEachThing) {
  auto& pool = *SC_Pool::Ins();
  int things = 0;
  for (auto* gender : SCTools::f_GetGenderListAll())
    for (auto* size : SCTools::f_GetSizeListAll())
      for (auto* race : SCTools::f_GetRaceListAll()) {
        for (auto* thing : pool.m_AvatarClassSC.f_GetAll())
          if (!PlayerDataTools::f_CheckPartIsOther(thing->iRolePart)) {
            ++things;
            EXPECT_TRUE(thing->f_ChechGenderAndSizeAndRace(gender->iData, size->iData, race->iData)) << thing->szName;
          }
        const auto* skins = pool.f_GetAvatarRace(gender->iData, race->iData);
        ASSERT_TRUE(skins);
        EXPECT_EQ(skins->szSkinNameArray.size(), 3u);
        EXPECT_NE(skins->GetSkin(1, 1).hue, skins->GetSkin(2, 1).hue);
        EXPECT_EQ(skins->GetSkin(2, 0).material, "mat_skin");
      }
  EXPECT_GT(things, 2 * 3 * 3 * 50);
  for (auto* row : pool.m_AvatarDefaultSC.f_GetAll()) EXPECT_TRUE(pool.m_AvatarClassSC.f_GetSC(row->iAvatar));
  EXPECT_EQ(SCTools::f_GetBikePartListForType(int(Slot::frame)).size(), 3u);
  EXPECT_EQ(SCTools::f_GetGenderNameForEnum(2) + SCTools::f_GetRaceNameForEnum(3), "FemaleDark");
  EXPECT_EQ(log, "");
}

TEST_F(EditorTables, AVariantIsTheSameInTheAppsCatalogue) {
  EquipInfos catalogue;
  catalogue.LoadJson(ToJson(ReadEquipment(*ReadFile(Configs / "equipment.txt"), "equipment.txt")));
  auto& frame = *SC_Pool::Ins()->m_AvatarClassSC.f_GetSC(5101);
  for (int gender : {1, 2}) {
    const auto* mine = frame.f_GetCurDT(gender, 2, 1);
    const auto* apps = catalogue.GetEquipData(int(Slot::frame), 5101)->GetPartData(0, gender == 1 ? 1 : 2, 1);
    ASSERT_TRUE(mine && apps);
    EXPECT_EQ(mine->iId, apps->eqpt_id);
    EXPECT_EQ(mine->szName, apps->Desc);
    EXPECT_EQ(mine->szResHightObj, gender == 1 ? "eqpt_frame" : "eqpt_frame_s");
  }
}

}  // namespace
}  // namespace vorlix
