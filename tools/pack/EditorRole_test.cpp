// The figure that designers dress, with all that the app has to wear.
#include <gmock/gmock.h>

#include "app/avatar/files/DesignFiles.h"
#include "app/editor/role/GameMain.h"
#include "app/editor/tables/glo_Main.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "tools/pack/EditorTables.h"
#include "tools/pack/Wardrobe_test.h"

namespace vorlix {
namespace {

using Slot = GameEM::EM_RolePart;

struct EditorRole : testing::Test {
  Wardrobe wardrobe;
  fs::path folder = fs::temp_directory_path() / ("designs" + ToHex(RandomBytes(6)));
  std::string errors;
  GameMain* game = nullptr;

  EditorRole() {
    Log::SetListener([this](Log::Level level, const std::string& text) {
      if (level == Log::Level::Error) errors += text + "\n";
    });
    Config::Set("designs.folder", folder.string());
    for (auto& [name, text] : MakeEditorTables(fs::path(SOURCE_FOLDER) / "content/configs"))
      WriteFile(PackagedFolder() / "AvatarDesign" / name, text);
    Object::Make("Editor").Add<glo_Main>();
    game = Template::Parse("game", R"(<Object name="Game" component="GameMain">
        <with component="GameMain" m_CameraObj="Camera" m_GameTable="Table" _oLightObj="Light"/>
        <Object name="Camera"/><Object name="Table"/><Object name="Light"/>
      </Object>)")
               ->Make(nullptr)
               .Get<GameMain>();
    World::RunFrame(0.02);
  }
  ~EditorRole() override {
    Log::SetListener({});
    Config::Set("designs.folder", "");
    Delete(folder);
  }
  static void Wait(double seconds) {
    for (double waited = 0; waited < seconds; waited += 0.02) World::RunFrame(0.02);
  }
  static AvatarClassDT* Thing(int id) { return SC_Pool::Ins()->m_AvatarClassSC.f_GetSC(id); }
  /// How far the palms are from the bar, at most.
  static float FarFromBar(const DressRoleControlV3& role) {
    const auto& figure = *role.Get<DressedFigure>();
    const Pose& pose = figure.GetPose();
    float most = 0;
    for (int side : {0, 1}) {
      const size_t hand = +(side ? HumanBone::RightHand : HumanBone::LeftHand);
      const Vec3 palm = pose[hand] * figure.GetRig().Palm(side);
      most = std::max(most, glm::distance(palm, pose[+Piece::Steering] * figure.GetRig().handles[size_t(side)]));
    }
    return most;
  }
  DressRoleControlV3& Make(int gender, int race) {
    auto* role = game->f_CreateRole("Role", gender, race);
    if (!role) throw std::runtime_error("nobody to dress: " + errors);
    return *role;
  }
};

TEST_F(EditorRole, IsSavedAndLoadedWithAllThatItWears) {
  for (int gender : {1, 2}) {
    auto& role = Make(gender, 2);
    EXPECT_EQ(role.f_GetAvatarID(int(Slot::jersey)), 1201);
    // The last thing of each slot.
    std::map<int, int> last;
    for (auto* thing : SC_Pool::Ins()->m_AvatarClassSC.f_GetAll())
      if (!PlayerDataTools::f_CheckPartIsOther(thing->iRolePart)) last[thing->iRolePart] = thing->iId;
    for (auto [slot, id] : last) {
      role.f_LoadAvater(id, slot);
      EXPECT_EQ(role.f_GetAvatarID(slot), id);
    }
    role.f_ChangeSkin(2);
    role.f_Deformer("Waist", 80.7f), role.f_Deformer("BodyHeight", 70);
    role.f_SetAnimRider();
    EXPECT_LT(FarFromBar(role), 0.01f) << "a hand has left the bar";
    const Bytes saved = role.f_CreateBuf();
    ASSERT_EQ(saved.size(), 173u);
    EXPECT_EQ(saved.back(), 27);
    auto& fresh = Make(gender, 2);
    EXPECT_NE(fresh.f_CreateBuf(), saved);
    fresh.f_LoadRoleBuf(saved, false);
    EXPECT_EQ(fresh.f_CreateBuf(), saved);
    EXPECT_EQ(fresh.f_GetDeformerValue("Waist"), 80);
    EXPECT_EQ(fresh.GetSize(), 3);
    EXPECT_EQ(fresh.f_CreateAvatarBuf().size(), 105u);
  }
  EXPECT_EQ(errors, "");
  auto& role = Make(1, 1);
  const Bytes before = role.f_CreateBuf();
  role.f_LoadRoleBuf(Bytes(50), false);
  EXPECT_EQ(role.f_CreateBuf(), before) << "a torn file undresses nobody";
  EXPECT_THAT(errors, testing::HasSubstr("換裝出現錯誤"));
}

TEST_F(EditorRole, WhatIsTakenOffMakesRoomForTheUsualThing) {
  auto& role = Make(1, 1);
  const auto wornIn = [&](Slot slot) { return role.Find("oModel/Mesh/" + NameOfSlot(int(slot))); };
  role.f_LoadAvater(1204, int(Slot::jersey)), role.f_LoadAvater(901, int(Slot::headband));
  EXPECT_NE(wornIn(Slot::headband), nullptr);
  for (auto slot : {Slot::jersey, Slot::headband, Slot::hair, Slot::head}) role.f_TakeOff(int(slot));
  EXPECT_EQ(role.f_GetAvatarID(int(Slot::jersey)), 1201);
  EXPECT_EQ(wornIn(Slot::headband), nullptr);
  EXPECT_NE(wornIn(Slot::hair), nullptr) << "nobody gets bald";
  EXPECT_NE(wornIn(Slot::head), nullptr);
}

TEST_F(EditorRole, AWholeBicycleASuitAndAPetAreWornByTheirOwnRules) {
  auto& role = Make(1, 1);
  const auto wornIn = [&](Slot slot) { return role.f_GetAvatarID(int(slot)); };
  const auto colourOf = [&](const char* bone) {
    const auto* part = role.Find("oModel/Hips")->FindByName(bone)->Get<PartRenderer>();
    return part->GetMaterial() ? part->GetMaterial()->GetColour("_Color") : part->Hue;
  };
  role.f_LoadAvater(5202, int(Slot::wheel)), role.f_LoadAvater(5002, int(Slot::bike));
  EXPECT_EQ(colourOf("mesh_bike_frame"), (*ParseHue("31-90-70"))) << "it brings its own colours";
  game->f_CreateIKBuf();
  EXPECT_EQ(fs::file_size(folder / "50021_Classic bicycle_IK.Avat"), 180u);
  role.f_LoadAvater(5102, int(Slot::frame));
  EXPECT_EQ(wornIn(Slot::bike), 0);
  EXPECT_EQ(wornIn(Slot::frame), 5102);
  EXPECT_EQ(wornIn(Slot::wheel), 5201) << "the usual ones come back";

  const auto isShown = [&](const char* part) {
    return role.Find(std::string("oModel/Mesh/") + part)->Get<PartRenderer>()->IsEnabled();
  };
  role.f_LoadAvater(2201, int(Slot::cosplay));
  role.f_LoadAvater(1204, int(Slot::jersey));
  EXPECT_TRUE(isShown("cosplay") && !isShown("jersey") && !isShown("head"));
  role.f_TakeOff(int(Slot::cosplay));
  EXPECT_TRUE(!isShown("cosplay") && isShown("jersey") && isShown("head"));
  EXPECT_EQ(wornIn(Slot::cosplay), 0);
  role.f_LoadAvater(1701, int(Slot::accessory)), role.f_TakeOff(int(Slot::accessory));
  EXPECT_EQ(wornIn(Slot::accessory), -99);

  role.f_LoadAvater(2101, int(Slot::pet)), role.f_LoadAvater(2101, int(Slot::pet));
  EXPECT_EQ(World::FindAll<PetControl>().size(), 1u);
  role.f_InitPos({4, 0, 2});
  Wait(0.1);
  EXPECT_LT(glm::distance(World::FindFirst<PetControl>()->f_GetPosttion(), Vec3(4, 0, 2)), 1);
  role.GetObject().SetLayerOfAll(7);
  Wait(0.1);
  EXPECT_EQ(World::FindFirst<PetControl>()->GetObject().layer, 7) << "who sees its owner sees it too";
  game->f_DelRole();
  EXPECT_EQ(World::FindFirst<PetControl>(), nullptr);
  EXPECT_EQ(errors, "");
}

TEST_F(EditorRole, StandsRidesAndCheers) {
  auto& role = Make(1, 1);
  const auto& figure = *role.Get<DressedFigure>();
  int begun = 0, ended = 0;
  role.OnPlayDressAnimStart.Add([&] { ++begun; }), role.OnPlayDressAnimEnd.Add([&] { ++ended; });
  const auto lowest = [&] {
    const Pose& pose = figure.GetPose();
    return std::min((pose[+HumanBone::LeftFoot] * figure.GetRig().Cleat(0)).y,
                    (pose[+HumanBone::RightFoot] * figure.GetRig().Cleat(1)).y);
  };
  const auto handHeight = [&] { return (figure.GetPose()[+HumanBone::RightHand] * figure.GetRig().Palm(1)).y; };
  role.f_Deformer("LowLegHeight", 95);
  Wait(1);
  EXPECT_FALSE(figure.GetRig().hasBike);
  EXPECT_NEAR(lowest(), 0, 0.01f) << "longer legs stand on the ground too";
  EXPECT_LT(handHeight(), 1);

  role.f_SetAnimRider();
  for (int i = 0; i < 20; ++i) {
    Wait(0.1);
    EXPECT_LT(FarFromBar(role), 0.01f);
    role.f_LoadAvater(1201 + i % 8, int(Slot::jersey)), role.f_LoadAvater(5101 + i % 3, int(Slot::frame));
  }
  const float crank = figure.GetMovement().crank;
  Wait(0.1);
  const float held = figure.GetMovement().crank;
  EXPECT_NE(held, crank);
  role.f_SetAnimPause(true);
  Wait(0.3);
  EXPECT_EQ(figure.GetMovement().crank, held);
  role.f_SetAnimPause(false);

  begun = ended = 0;
  role.f_SetPlayAnim(Thing(9903));
  Wait(1.4);
  EXPECT_GT(begun, 0);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(role.f_GetRoleAnimClipName(), "Cheer");
  EXPECT_FALSE(figure.GetRig().hasBike);
  EXPECT_GT(handHeight(), 1.6f);

  role.f_SetAnimLoop(false);
  Wait(3);
  const float stopped = handHeight();
  Wait(0.5);
  EXPECT_EQ(handHeight(), stopped) << "once means once";
  role.f_SetAnimPause(false);
  Wait(0.5);
  EXPECT_NE(handHeight(), stopped);
  EXPECT_EQ(errors, "");
}

TEST_F(EditorRole, IsAsTallAsItsMarksTellAndHasHairOfAnyColour) {
  for (auto [gender, height] : {std::pair(1, 177.f), {2, 166.f}}) {
    auto& role = Make(gender, 1);
    EXPECT_NEAR(role.f_GetModleHeight(), height, 1);
    const float before = role.f_GetModleHeight();
    role.f_Deformer("BodyHeight", 80);
    EXPECT_GT(role.f_GetModleHeight(), before + 2);
    const MeshPtr brown = role.Get<DressedFigure>()->GetBody();
    role.f_LoadAvater(2004, int(Slot::hair_color));
    EXPECT_NE(role.Get<DressedFigure>()->GetBody(), brown);
    for (auto* part : {"hair", "ponytail"})
      if (auto* hair = role.Find(std::string("oModel/Mesh/") + part))
        EXPECT_EQ(hair->Get<PartRenderer>()->GetMaterial()->GetColour("_Color"), *ParseHue("214-168-96")) << part;
  }
}

TEST_F(EditorRole, AColourOfSkinIsOnAllOfIt) {
  auto& tables = *SC_Pool::Ins();
  tables.m_AvaterPartSC.f_SetData("\r\n-\r\n-\r\n9,Sunburnt,0,0,0,,mat_skin,,200-90-70,,,,,,,,,");
  tables.m_AvatarClassSC.f_SetData("\r\n-\r\n-\r\n9,Sunburnt,,1,25,9,,0,1,,,,,,");
  auto& role = Make(1, 1);
  role.f_LoadAvater(9, int(Slot::skin));
  for (auto* part : {"head", "arm", "leg"})
    if (auto* renderer = role.Find(std::string("oModel/Mesh/") + part))
      EXPECT_EQ(renderer->Get<PartRenderer>()->GetMaterial()->GetColour("_Color"), *ParseHue("200-90-70")) << part;
  EXPECT_EQ(role.f_GetAvatarID(int(Slot::skin)), 9);
}

TEST_F(EditorRole, BeginsAsItWasSaved) {
  auto& role = Make(1, 3);
  role.f_LoadAvater(1204, int(Slot::jersey)), role.f_Deformer("Waist", 80);
  role.f_SaveAvatar(), role.f_SaveRace();
  EXPECT_EQ(fs::file_size(folder / "Male_Dark_Avatar.Avat"), 105u);
  EXPECT_EQ(fs::file_size(folder / "Male_Dark_Race.Avat"), 68u);
  EXPECT_THAT(ReadFile(folder / "Config/Male_Dark_Race.json").value(), testing::HasSubstr("\"Waist\":80"));
  for (auto [race, jersey, waist] : {std::tuple(3, 1204, 80.f), {1, 1201, 50.f}}) {
    auto& next = Make(1, race);
    EXPECT_EQ(next.f_GetAvatarID(int(Slot::jersey)), jersey);
    EXPECT_EQ(next.f_GetDeformerValue("Waist"), waist);
  }

  role.f_LoadAvater(1202, int(Slot::jersey)), role.f_Deformer("Waist", 70);
  fs::create_directories(folder / "Male_Dark_Race.Avat.new/full");  // nothing can be written there
  EXPECT_THROW(role.SaveLook(), std::runtime_error);
  Delete(folder / "Male_Dark_Race.Avat.new");
  auto& again = Make(1, 3);
  EXPECT_EQ(again.f_GetAvatarID(int(Slot::jersey)), 1204) << "neither of both";
  EXPECT_EQ(again.f_GetDeformerValue("Waist"), 80);

  role._useAutoSave = true;
  const fs::path file = folder / "Male_Dark_Role.Avat";
  World::RunFrame(0.02);
  EXPECT_TRUE(Delete(file));
  World::RunFrame(0.02);
  EXPECT_FALSE(fs::exists(file)) << "nothing has changed";
  role.f_Deformer("Waist", 20);
  World::RunFrame(0.02);
  EXPECT_TRUE(fs::exists(file));
}

TEST_F(EditorRole, RidersWearWhatWasSavedForThem) {
  const auto ride = [](int race, const MemberAppearance& wear = {}) {
    return EquipmentManager::CreateRiderModel(race, 1, 2, wear, false, nullptr, true);
  };
  const MeshPtr usual = ride(3)->Get<DressedFigure>()->GetBody(), others = ride(1)->Get<DressedFigure>()->GetBody();
  auto& role = Make(1, 3);
  role.f_LoadAvater(1204, int(Slot::jersey)), role.f_Deformer("Waist", 90), role.f_Deformer("BodyHeight", 70);
  role.f_LoadAvater(2004, int(Slot::hair_color)), role.f_ChangeSkin(1);
  role.f_SaveAvatar(), role.f_SaveRace();
  const auto colourOf = [](DressBikeRider* rider, const char* part) {
    const auto* material = rider->Find(std::string("oModel/Mesh/") + part)->Get<PartRenderer>()->GetMaterial();
    return material ? material->GetColour("_Color") : Colour();
  };
  EXPECT_EQ(colourOf(ride(3), "hair"), *ParseHue("214-168-96"));
  EXPECT_EQ(colourOf(ride(3), "head"), *ParseHue("160-112-84"));
  EXPECT_EQ(colourOf(ride(1), "hair"), Colour()) << "another race";
  const auto* runner = EquipmentManager::CreateRunnerModel(3, 1, 2, {}, false, nullptr);
  EXPECT_EQ(runner->Find("hair_1")->Get<PartRenderer>()->GetMaterial()->GetColour("_Color"), *ParseHue("214-168-96"));
  EXPECT_EQ(ride(3)->GetWorn(int(Slot::jersey)), 1204);
  EXPECT_EQ(ride(3, {.JerseyId = 1202})->GetWorn(int(Slot::jersey)), 1202) << "who has chosen keeps it";
  EXPECT_NE(ride(3, {.JerseyId = 1201})->Get<DressedFigure>()->GetBody(), usual) << "another build";
  EXPECT_EQ(ride(1)->Get<DressedFigure>()->GetBody(), others) << "another race";

  role.f_LoadAvater(2201, int(Slot::cosplay)), role.f_LoadAvater(1701, int(Slot::accessory));
  role.f_SaveAvatar();
  const auto isShown = [](DressBikeRider* rider, const char* part) {
    return rider->Find(std::string("oModel/Mesh/") + part)->Get<PartRenderer>()->IsEnabled();
  };
  auto *bear = ride(3), *own = ride(3, {.JerseyId = 1202});
  EXPECT_TRUE(isShown(bear, "cosplay") && !isShown(bear, "jersey") && bear->GetObject().FindByName("acc_1701"));
  EXPECT_TRUE(!isShown(own, "cosplay") && isShown(own, "jersey")) << "who has chosen clothes is seen in them";

  role.f_LoadAvater(5002, int(Slot::bike)), role.f_LoadAvater(2101, int(Slot::pet));
  role.f_SaveAvatar();
  const auto bikeOf = [](DressBikeRider& rider) { return rider.GetWorn(int(Slot::bike)); };
  EXPECT_EQ(bikeOf(*ride(3)), 5002);
  auto& rider = *ride(3, {.BikeId = 10002});
  EXPECT_TRUE(bikeOf(rider) == 0 && rider.GetWorn(int(Slot::frame)) == 5102) << "who has chosen a bicycle rides it";
  rider.LoadDefaultBike();
  EXPECT_EQ(bikeOf(rider), 5002);
  EXPECT_TRUE(EquipmentManager::CreatePet(3, 1, rider.GetObject()));
  EXPECT_FALSE(EquipmentManager::CreatePet(1, 1, rider.GetObject()));
  EXPECT_EQ(errors, "");
}

TEST_F(EditorRole, LooksAsRidersDo) {
  auto& role = Make(1, 1);
  role.f_LoadAvater(1211, int(Slot::jersey)), role.f_LoadAvater(5102, int(Slot::frame));
  role.f_SaveAvatar();
  auto* rider = EquipmentManager::CreateRiderModel(1, 1, 2, {}, true, nullptr, true);
  for (auto* part : {"jersey", "mesh_bike_frame", "mesh_bike_forks"}) {
    const auto paintOf = [&](const Component& figure) {
      return figure.GetObject().FindByName(part)->Get<PartRenderer>()->GetMaterial();
    };
    const auto &mine = *paintOf(role), &worn = *paintOf(*rider);
    EXPECT_EQ(bool(mine.GetTexture("_MainTex")), bool(worn.GetTexture("_MainTex"))) << part;
    for (auto* colour : {"_Color", "_Color1", "_Color2"})
      EXPECT_EQ(mine.GetColour(colour), worn.GetColour(colour)) << part << colour;
  }
}

TEST_F(EditorRole, WhatComesWithTheAppIsWornUntilSomebodySavesAnother) {
  auto& role = Make(1, 2);
  role.f_LoadAvater(1204, int(Slot::jersey));
  BundleWriter bundle;
  bundle.Add("AvatarDesigns", "text",
             ToJson(Value::Object({{"Male_Tan_Avatar.Avat", ToBase64(role.f_CreateAvatarBuf())}})));
  const fs::path file = VorlixSystem::Resource->ResourceRootPath() / Bundle::FileName("Config", "AvatarDesigns");
  WriteFile(file, bundle.Write(0));
  VorlixSystem::Resource->Initialize(false, 0, "");
  EXPECT_EQ(Make(1, 2).f_GetAvatarID(int(Slot::jersey)), 1204);
  role.f_LoadAvater(1202, int(Slot::jersey)), role.f_SaveAvatar();
  EXPECT_EQ(Make(1, 2).f_GetAvatarID(int(Slot::jersey)), 1202);
  DesignFiles::Remove("Male_Tan_Avatar.Avat");
  EXPECT_EQ(Make(1, 2).f_GetAvatarID(int(Slot::jersey)), 1201) << "taken back, it doesn't return with the app";
  Delete(file);
}

TEST_F(EditorRole, StandsInAnotherLightForAWhile) {
  const auto shown = [&] {
    std::string names;
    for (auto* child : game->GetObject().GetChildren())
      if (child->IsActive()) names += child->GetName()[0];
    return names;
  };
  const auto& lobby = *SC_Pool::Ins()->m_AvatarClassSC.f_GetSC(9951);
  for (int i = 0; i < 2; ++i) game->f_ChangeSceneLight(lobby);
  EXPECT_EQ(shown(), "T");
  EXPECT_NE(World::Find("light_lobby"), nullptr);
  game->f_CloseLen();
  EXPECT_EQ(shown(), "CTL");
  EXPECT_EQ(World::Find("light_lobby"), nullptr);
  game->f_ApplyLen(&lobby);
  EXPECT_EQ(shown(), "CTl") << "it's kept";
  game->f_ApplyLen(nullptr);
  EXPECT_EQ(shown(), "CTL") << "until the first one is wanted again";

  game->InitMessage();
  for (bool isShown : {false, true}) {
    glo_Main::GetInstance()->m_UIMessagePool.f_ForceBroadcast(UIMessageDef::UI_GameMap, isShown);
    EXPECT_EQ(shown(), isShown ? "CTL" : "L");
  }
  EXPECT_EQ(errors, "");
}

TEST_F(EditorRole, KeepsThePlacesOfItsBicycle) {
  auto& role = Make(2, 1);
  const auto pedalOf = [](DressRoleControlV3& one) { return one.GetBicycle().f_GetIK("LeftFootBoard2"); };
  const Vec3 made = pedalOf(role)->GetPosition(), moved = made + Vec3(0.01f, 0.02f, 0.03f);
  pedalOf(role)->SetPosition(moved);
  game->f_CreateIKBuf();
  std::map<std::string, size_t> sizes;
  for (auto& file : ListFiles(folder)) sizes[file.filename()] = fs::file_size(file);
  EXPECT_EQ(sizes, (std::map<std::string, size_t>{{"51012_allround frame blue_IK.Avat", 72},
                                                  {"54012_bar tape black_IK.Avat", 72},
                                                  {"55012_saddle_IK.Avat", 36}}));
  EXPECT_EQ(pedalOf(Make(2, 1))->GetPosition(), moved);
  auto* rider = EquipmentManager::CreateRiderModel(1, 2, 2, {}, false, nullptr, true);
  EXPECT_EQ(rider->_BicycleAvater.f_GetIK("LeftFootBoard2")->GetPosition(), moved) << "the app has them too";
  game->f_DeleteIKBuf();
  EXPECT_TRUE(ListFiles(folder).empty());
  EXPECT_EQ(pedalOf(*game->m_CurUseRole)->GetPosition(), made);
  game->f_DelRole();
  game->f_CreateIKBuf();
  EXPECT_TRUE(ListFiles(folder).empty());
}

TEST_F(EditorRole, KnowsWhichPlacesAreOnlyItsOwn) {
  auto& role = Make(1, 1);
  const auto seat = [](DressRoleControlV3& one) { return one.GetBicycle().f_GetIK("Seat")->GetPosition(); };
  const auto lower = [&] { role.f_SetIKPoint("Seat", seat(role) - Vec3(0, 0.05f, 0), Vec3(0)); };
  role.f_SetAnimRider();
  lower();
  EXPECT_TRUE(role.HasMovedPoints());
  game->f_CreateIKBuf();
  EXPECT_FALSE(role.HasMovedPoints());
  const Vec3 saved = seat(role);
  const auto asSaved = role.GetDesign();

  lower();
  role.Wear(asSaved);
  EXPECT_TRUE(seat(role) == saved && !role.HasMovedPoints());
  lower();
  const Vec3 lowest = seat(role);
  role.f_LoadAvater(5102, int(Slot::frame));
  role.f_SetDisplayBike(false), role.f_SetDisplayBike(true), role.f_ResetAvatar(false);
  EXPECT_EQ(seat(role), lowest) << "neither another frame nor a moment beside it puts the saddle back";
  auto& next = Make(1, 1);
  next.Wear(role.GetDesign());
  EXPECT_EQ(seat(next), lowest);
  role.f_LoadAvater(5501, int(Slot::saddle));
  EXPECT_FALSE(role.HasMovedPoints());
  EXPECT_EQ(seat(role), saved);
}

}  // namespace
}  // namespace vorlix
