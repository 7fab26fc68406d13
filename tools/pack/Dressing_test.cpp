// People and bicycles as they're packed: dressed, moved and shown.
#include <gmock/gmock.h>

#include "app/avatar/bicycle/EqptBikeInfo.h"
#include "app/avatar/bicycle/IKManager.h"
#include "app/avatar/figure/AvatarAssets.h"
#include "app/avatar/files/ccFile.h"
#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "app/avatar/stages/VorlixUILightSystem.h"
#include "app/core/MemberInfo.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "tools/pack/Wardrobe_test.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using Part = GameEM::EM_RolePart;

struct Dressing : testing::Test {
  Wardrobe wardrobe;
  std::string log;
  Dressing() {
    Log::SetListener([this](Log::Level level, const std::string& text) {
      log += (level == Log::Level::Error ? "ERROR " : "") + text + "\n";
    });
  }
  ~Dressing() override { Log::SetListener({}); }

  static DressBikeRider& Make(int gender = 1, int morph = 2, const MemberAppearance& wear = {}, int race = 1) {
    return *EquipmentManager::CreateRiderModel(race, gender, morph, wear, false, nullptr, true);
  }
  static DressedFigure& FigureOf(DressBikeRider& rider) { return *rider.Get<DressedFigure>(); }
  static Object* MeshOf(DressBikeRider& rider, const char* slot) {
    return rider.Find(std::string("oModel/Mesh/") + slot);
  }
};

TEST_F(Dressing, HandsAndFeetStayWhereTheyBelong) {
  constexpr float Most = 0.01f;
  for (int gender : {1, 2})
    for (int morph : {1, 3})
      for (float outOfSaddle : {0.f, 1.f}) {
        auto& figure = FigureOf(Make(gender, morph));
        float worst = 0;
        for (int step = 0; step < 72; ++step) {
          const Movement now{.crank = float(step) * 0.0873f,
                             .steer = step % 2 ? 8.f : -8.f,
                             .outOfSaddle = outOfSaddle,
                             .effort = 1.2f,
                             .speed = 12};
          figure.SetMovement(now);
          const Pose& pose = figure.GetPose();
          const FigureRig& rig = figure.GetRig();
          const auto apart = [&](size_t a, Vec3 onA, size_t b, Vec3 onB) {
            worst = std::max(worst, glm::distance(pose[a] * onA, pose[b] * onB));
          };
          for (int side : {0, 1}) {
            const size_t arm = +(side ? HumanBone::RightLowerArm : HumanBone::LeftLowerArm), hand = arm + 1;
            const size_t leg = +(side ? HumanBone::RightLowerLeg : HumanBone::LeftLowerLeg), foot = leg + 1;
            const Vec3 pedal = rig.pedals[size_t(side)], sole = rig.Cleat(side), wrist = rig.joints[hand];
            apart(hand, rig.Palm(side), +Piece::Steering, rig.handles[size_t(side)]);
            apart(arm, wrist, hand, wrist);  // and the arm reaches its hand
            apart(leg, rig.joints[foot], foot, rig.joints[foot]);
            const Vec3 axle = pose[+Piece::Crank] * pedal;
            worst =
                std::max(worst, std::abs(glm::distance(pose[foot] * sole, axle) - 0.012f));  // half a pedal's height
          }
        }
        EXPECT_LT(worst, Most) << "gender " << gender << ", build " << morph << ", out of the saddle " << outOfSaddle;
      }
}

TEST_F(Dressing, AllOfTheCatalogueCanBeWornAndTakenOff) {
  for (int gender : {1, 2}) {
    auto& rider = Make(gender);
    const MeshPtr first = FigureOf(rider).GetBody();
    for (auto& [slot, rows] : EquipInfos::Data().m_datas)
      for (auto& row : rows) {
        if (slot >= int(Part::RoleEnd)) {
          rider.ChangeBikeAvater(slot, row.ID);
          EXPECT_EQ(rider._BicycleAvater.f_GetAvaterBuf(slot), row.ID) << row.Dese;
          continue;
        }
        const std::string name = NameOfSlot(slot);
        rider.TakeOff(slot);
        EXPECT_EQ(MeshOf(rider, name.c_str()), nullptr) << row.Dese;
        const MeshPtr without = FigureOf(rider).GetBody();
        rider.ChangeRoleAvater(slot, row.ID);
        ASSERT_NE(MeshOf(rider, name.c_str()), nullptr) << row.Dese;
        EXPECT_EQ(rider._RoleAvater.f_GetAvaterBuf(slot), row.ID);
        EXPECT_NE(FigureOf(rider).GetBody(), without) << row.Dese;
      }
    EXPECT_NE(FigureOf(rider).GetBody(), first);
  }
  EXPECT_THAT(log, Not(HasSubstr("ERROR")));
}

TEST_F(Dressing, RidersInTheSameClothesShareASmallBody) {
  const auto trianglesOf = [](const Mesh& mesh) { return mesh.Indices().size() / 3; };
  const MeshPtr blue = FigureOf(Make()).GetBody();
  EXPECT_EQ(FigureOf(Make()).GetBody(), blue);
  EXPECT_NE(FigureOf(Make(1, 2, {.JerseyId = 1202})).GetBody(), blue);
  EXPECT_NE(FigureOf(Make(1, 3)).GetBody(), blue) << "another build";
  for (int gender : {1, 2}) {
    const MeshPtr body = FigureOf(Make(gender)).GetBody();
    ASSERT_EQ(body->Simpler.size(), 2u);
    EXPECT_LE(trianglesOf(*body), 2200u);
    EXPECT_LE(trianglesOf(*body->Simpler[0].Shape), 1050u);
    EXPECT_LE(trianglesOf(*body->Simpler[1].Shape), 370u);
  }
  // Colours are the catalogue's and the race's.
  const auto has = [](const Mesh& mesh, Colour wanted) {
    return std::any_of(mesh.Vertices().begin(), mesh.Vertices().end(), [&](auto& corner) {
      return glm::distance(Vec3(corner.Tint.r, corner.Tint.g, corner.Tint.b), Vec3(wanted.r, wanted.g, wanted.b)) <
             0.01f;
    });
  };
  EXPECT_TRUE(has(*blue, {38 / 255.f, 134 / 255.f, 223 / 255.f}));
  EXPECT_TRUE(has(*blue, {232 / 255.f, 174 / 255.f, 138 / 255.f}));
  EXPECT_TRUE(has(*FigureOf(Make(2, 2, {}, 3)).GetBody(), {134 / 255.f, 90 / 255.f, 66 / 255.f}));
}

TEST_F(Dressing, MeasuresOfABodyReachItsSkeletonAndClothes) {
  auto& rider = Make(1, 2);
  const auto jointsOf = [&] { return FigureOf(rider).GetRig().joints; };
  const auto thighOf = [](auto& joints) {
    return glm::distance(joints[+HumanBone::LeftUpperLeg], joints[+HumanBone::LeftLowerLeg]);
  };
  const auto middle = jointsOf();
  for (auto slider : GameEM::Sliders()) rider.f_Deformer(NameOf(slider), 50);
  auto joints = jointsOf();
  for (size_t i = 0; i < joints.size(); ++i) EXPECT_LT(glm::distance(joints[i], middle[i]), 1e-4f) << i;
  rider.f_Deformer("UpLegHeight", 100);
  joints = jointsOf();
  EXPECT_NEAR(thighOf(joints), thighOf(middle) + 0.12f, 1e-3f);
  EXPECT_NEAR(glm::distance(joints[+HumanBone::LeftLowerLeg], joints[+HumanBone::LeftFoot]),
              glm::distance(middle[+HumanBone::LeftLowerLeg], middle[+HumanBone::LeftFoot]), 1e-3f)
      << "the shin keeps its length";
  EXPECT_EQ(FigureOf(rider).GetRig().GetSaddleWay().y, 0);
  rider.f_Deformer("UpLegHeight", 0);
  EXPECT_LT(FigureOf(rider).GetRig().GetSaddleWay().y, -0.04f) << "the saddle is lowered for short legs";

  auto& manager = *rider._DeformerManager;
  manager.SetBoneValue("BodyHeight", 10.9f);
  EXPECT_EQ(ToHex(manager.f_GetDeformerBuf()).substr(0, 8), "0a000000");
  EXPECT_EQ(manager.f_GetDeformerBuf().size(), 68u);
  EXPECT_THAT(manager.GetBoneList("Hand"), ElementsAre(std::pair(2, std::vector{0}), std::pair(12, std::vector{1})));
  manager.f_InitBoneDeformer(25);
  EXPECT_FLOAT_EQ(manager.f_GetDeformerScale(1.1f, 0.9f, 50), 1 + 0.1f * 25 / 75);

  // A blend shape that a jersey lacks is remembered for the next one that has it.
  rider._RoleAvater.f_BoneDeformer(int(Part::shorts), 2, 70);
  rider._RoleAvater.f_BoneDeformer(int(Part::jersey), 2, 80);
  rider.ChangeRoleAvater(Part::jersey, 1204);
  EXPECT_EQ(MeshOf(rider, "jersey")->Get<SkinnedPart>()->GetBlendShapeWeight(2), 80);
  EXPECT_EQ(MeshOf(rider, "shorts")->Get<SkinnedPart>()->GetBlendShapeWeight(2), 50);
}

TEST_F(Dressing, AVestPutOnLaterLiesOverTheJersey) {
  auto& rider = Make(1, 3);
  rider.ChangeRoleAvater(Part::costume, 801);
  auto *vest = MeshOf(rider, "costume")->Get<SkinnedPart>(), *jersey = MeshOf(rider, "jersey")->Get<SkinnedPart>();
  EXPECT_GT(jersey->GetBlendShapeWeight(3), 60) << "a broad build";
  for (int i = 0; i < vest->GetBlendShapeCount(); ++i)
    EXPECT_EQ(vest->GetBlendShapeWeight(i), jersey->GetBlendShapeWeight(i)) << i;
}

TEST_F(Dressing, WhatWasOnlyTriedOnGoesAgain) {
  PersonalMemberInfo member;
  member.Appearance.JerseyId = 1203;
  MemberInfo::SetMemberInfo(member);
  auto& rider = Make(1, 2, member.Appearance);
  for (auto [slot, tried, before] : {std::tuple(Part::headband, 901, 0),
                                     {Part::mask, 1001, 0},
                                     {Part::costume, 801, 0},
                                     {Part::jersey, 1201, 1203},
                                     {Part::helmet, 702, 701}}) {
    rider.ChangeRoleAvater(slot, tried);
    ASSERT_EQ(rider.GetWorn(int(slot)), tried);
    EquipmentManager::PutBack(rider, int(slot));
    EXPECT_EQ(MeshOf(rider, NameOf(slot).c_str()) != nullptr, before != 0) << NameOf(slot);
    if (before != 0) {
      EXPECT_EQ(rider.GetWorn(int(slot)), before);
    }
  }
}

TEST_F(Dressing, ThingsBringTheirOwnBones) {
  auto& rider = Make();
  auto& spine = *rider.Get<Animator>()->GetSkeleton(HumanBone::Spine);
  const auto makeCape = [&] {
    auto& thing = Object::Make("cape");
    auto& hips = Object::Make("Hips", &Object::Make("oModel", &thing));
    auto& back = Object::Make(spine.GetName(), &hips);
    auto& cape = Object::Make("cape_1", &back);
    Object::Make("cape_2", &cape).SetPosition({0, -0.2f, 0});
    auto& body = Object::Make("waistband", &Object::Make("Mesh", &thing)).Add<SkinnedPart>();
    body.Bones = {back, cape, *cape.GetChild(0)};
    return Ref<Object>(thing);
  };
  const int slot = int(Part::waistband), before = rider._RoleAvater.f_GetBoneCount();
  for (int visit : {1, 2}) {
    auto cape = makeCape();
    rider._RoleAvater.Chanage(slot, std::make_shared<Material>(), *cape, visit);
    EXPECT_FALSE(cape) << "what's worn is used up";
    auto* worn = MeshOf(rider, "waistband")->Get<SkinnedPart>();
    ASSERT_NE(spine.Find("cape_1/cape_2"), nullptr);
    EXPECT_EQ(worn->Bones[0], &spine);
    EXPECT_EQ(worn->Bones[2], spine.Find("cape_1/cape_2"));
  }
  EXPECT_EQ(rider._RoleAvater.f_GetBoneCount(), before);
  EXPECT_EQ(rider._RoleAvater.f_GetAvaterBuf().size(), 68u);
  rider._RoleAvater.f_DisPlayAvatar(false);
  EXPECT_FALSE(rider._RoleAvater.GetPort(int(Part::jersey))->IsDisplayed());
  EXPECT_TRUE(rider._RoleAvater.GetPort(int(Part::cosplay))->IsDisplayed());

  // Without a shape to show it stays away.
  rider._RoleAvater.Chanage(slot, nullptr, Object::Make("nothing"), 3);
  EXPECT_THAT(log, HasSubstr("ERROR 未找到Render設定 : nothing"));
}

TEST_F(Dressing, ABicycleIsMadeOfParts) {
  auto& rider = Make(1, 2, {.BikeId = 10002});
  auto& bike = rider._BicycleAvater;
  const auto shapeOf = [&](const char* bone) { return bike.f_GetBone(bone)->Get<PlainPart>()->Shape->name; };
  EXPECT_EQ(bike.f_GetAvaterBuf(int(Part::wheel)), 5202);
  EXPECT_EQ(shapeOf("dummy_wheel_front"), "eqpt_wheel_aero_dummy_wheel_front");
  rider.ChangeBikeGroup(4711);  // unknown: it stays as it is
  rider.ChangeBikeGroup(10001);
  EXPECT_EQ(shapeOf("dummy_wheel_back"), "eqpt_wheel_dummy_wheel_back");
  EXPECT_EQ(bike.f_GetAvaterBuf().size(), 28u);
  EXPECT_EQ(BikeGroupInfo::Data().GetBikeWeight(10001), 8.2f);
  EXPECT_EQ(BikeGroupInfo::Data().GetBikeWeight(4711), 9);

  // Another wheel brings a bone of its own; the next one takes it away again.
  const auto wheelWith = [](const char* more) {
    auto& thing = GetAvatarTemplate("eqpt_wheel", true)->Make(nullptr);
    if (more) Object::Make(more, thing.FindByName("dummy_wheel_front"));
    return &thing;
  };
  const EqPartData part;
  bike.Chanage(int(Part::wheel), part, *wheelWith("motor"), nullptr, 1);
  EXPECT_NE(rider.GetCurBike()->Find("dummy_stem/dummy_wheel_front/motor"), nullptr);
  bike.Chanage(int(Part::wheel), part, *wheelWith(nullptr), nullptr, 2);
  EXPECT_EQ(rider.GetCurBike()->Find("dummy_stem/dummy_wheel_front/motor"), nullptr);

  bike.f_TakeOff(int(Part::chain));
  EXPECT_FALSE(rider.GetCurBike()->IsActive());
  bike.f_DisPlayAvatar(true);
  Ref<Object> own = rider.GetCurBike();
  rider.SetStandAni();
  ASSERT_TRUE(own) << "it can be copied until the frame ends";
  World::RunFrame(0.02);
  EXPECT_FALSE(own);
  EXPECT_EQ(rider.Get<Animator>()->GetState(), "Stand");
}

TEST_F(Dressing, PlacesForHandsAndFeetComeFromFiles) {
  auto& bike = Make()._BicycleAvater;
  const std::string folder = (DataFolder() / "").string();
  const Bytes whole = bike.f_GetIKBuf();
  ASSERT_EQ(whole.size(), 180u);
  const auto save = [&](const std::string& name, size_t length, float first) {
    Bytes bytes(whole.begin(), whole.begin() + ptrdiff_t(length));
    std::memcpy(bytes.data(), &first, 4);
    ccFile::f_SaveFileForByte(folder, name, bytes);
  };
  const auto pedal = [&] { return bike.f_GetIK("LeftFootBoard2")->GetPosition().x; };
  const float before = pedal();
  save("7_frame_IK.Avat", 60, -0.3f);
  bike.f_LoadIK(int(Part::frame), "7", "frame");
  EXPECT_EQ(pedal(), before) << "too short to hold both pedals";
  EXPECT_THAT(log, HasSubstr("IK資料有誤，讀取中斷"));
  save("7_frame_IK.Avat", 72, -0.3f);
  bike.f_LoadIK(int(Part::wheel), "7", "frame");
  EXPECT_EQ(pedal(), before) << "wheels move no pedals";
  bike.f_LoadIK(int(Part::frame), "7", "frame");
  EXPECT_EQ(pedal(), -0.3f);
  // A name from a catalogue leads nowhere else.
  save("x_IK.Avat", 72, -0.5f);
  bike.f_LoadIK(int(Part::frame), "../" + DataFolder().filename().string() + "/x", "");
  EXPECT_EQ(pedal(), -0.3f);
}

TEST_F(Dressing, ARunnerKeepsWhatTheOutfitNames) {
  auto& runner = *EquipmentManager::CreateRunnerModel(2, 1, 0, {.GogglesId = -1, .JerseyId = 1204}, true, nullptr);
  std::vector<std::string> names;
  for (auto* child : runner.GetChildren()) {
    const std::string name = child->GetName();
    if (child->IsActive() && (name.starts_with("head") || name.starts_with("jersey") || name.starts_with("gogg")))
      names.push_back(name);
  }
  EXPECT_THAT(names, ElementsAre("head_2", "jersey_hoops"));
  EXPECT_EQ(runner.Find("body_1")->Get<PartRenderer>()->Hue, runner.Find("head_2")->Get<PartRenderer>()->Hue);

  // On the ground a foot goes back as fast as the runner comes forward, and it never sinks in.
  auto* animator = runner.Get<Animator>();
  animator->SetFloat("speed", 12), animator->SetFloat("freq", 170);
  auto& figure = *runner.Get<DressedFigure>();
  for (int i = 0; i < 100; ++i) World::RunFrame(0.02);
  float lowest = 1, back = 0;
  Vec3 last(0);
  for (int i = 0; i < 60; ++i) {
    World::RunFrame(0.01);
    const Vec3 sole = figure.GetPose()[+HumanBone::LeftFoot] * figure.GetRig().Cleat(0);
    if (i > 0 && sole.y < 0.004f && last.y < 0.004f) back = (last.z - sole.z) / 0.01f;
    lowest = std::min(lowest, sole.y), last = sole;
  }
  EXPECT_GT(lowest, -0.02f);
  EXPECT_NEAR(back, 12 / 3.6f, 0.6f);
}

TEST_F(Dressing, LegsFollowTheCadenceAndWheelsTheSpeed) {
  auto& rider = Make(2);
  auto* animator = rider.Get<Animator>();
  EXPECT_EQ(animator->GetState(), "Female_OnBike");
  auto* head = animator->GetBone(HumanBone::Head);
  const float standing = head->GetPosition().y;
  animator->SetFloat("speed", 36), animator->SetFloat("freq", 90), animator->SetFloat("power", 80);
  for (int i = 0; i < 100; ++i) World::RunFrame(0.02);
  EXPECT_EQ(animator->GetState(), "Ride");
  EXPECT_LT(head->GetPosition().y, standing + 0.1f);
  EXPECT_GT(head->GetPosition().z, 0.05f) << "it's over the bar";
  float cranks = 0, wheels = 0;
  Movement last = FigureOf(rider).GetMovement();
  for (int i = 0; i < 100; ++i) {
    World::RunFrame(0.01);
    const Movement now = FigureOf(rider).GetMovement();
    const auto turned = [](float from, float to) { return to - from + (to < from ? 6.2831853f : 0); };
    cranks += turned(last.crank, now.crank), wheels += turned(last.wheel, now.wheel), last = now;
  }
  EXPECT_NEAR(cranks / 6.2831853f * 60, 90, 1);
  EXPECT_NEAR(wheels * 0.34f, 10, 0.1f);
  animator->SetFloat("power", 0), animator->SetFloat("freq", 0);
  for (int i = 0; i < 200; ++i) World::RunFrame(0.02);
  const float still = FigureOf(rider).GetMovement().crank;
  World::RunFrame(0.02);
  EXPECT_NEAR(FigureOf(rider).GetMovement().crank, still, 1e-3f) << "who doesn't push rolls";
}

TEST_F(Dressing, PreviewsStandApartAndCanBeTurned) {
  auto& previews = AvatarPlayerSystem::Instance();
  previews.Init();
  for (int i = 0; i < 3; ++i)
    EXPECT_EQ(previews.GetAvatarHeadPlayer(i, 1, 1, 0, {}, i ? AvatarPlayerType::Lobby : AvatarPlayerType::Stand, true)
                  ->GetObject()
                  .GetPosition(),
              Vec3(5 * i, -1000, 0));
  EXPECT_EQ(World::Find("light_head_Half_body_light"), UI_AvatarHeadPlayer::m_singleLight.Get());
  VorlixSystem::Light = std::make_shared<VorlixUILightSystem>();
  VorlixSystem::Light->CreateSingleLight("light_lobby");
  previews.GetAvatarHeadPlayer(3, 1, 1, 0, {}, AvatarPlayerType::RouteRanking, true);
  EXPECT_NE(World::Find("light_lobby"), nullptr) << "a ranking's heads leave the lobby its light";
  auto* body = previews.GetAvatarPlayer(7, 1, 2, 0, {}, AvatarPlayerType::Avatar);
  EXPECT_NE(body->m_Role->GetCurBike(), nullptr);
  EXPECT_EQ(body->AvatarCamera->GetObject().GetPosition(), Vec3(0, 1.01f, 3.6f));

  auto& turn = Object::Make("Picture").Add<UIScroll_AvatarTurn>();
  turn.Avatar = body->m_Role->GetObject();
  PointerEvent event;
  event.Position = {100, 50}, event.Screen = {200, 100};  // in a window twice as fine
  turn.OnBeginDrag(event);
  event.Position = {120, 50}, event.Screen = {240, 100};
  turn.OnDrag(event);
  EXPECT_NEAR(turn.Avatar->GetAngles().y, 330, 0.01f);
  previews.Init();
  EXPECT_TRUE(previews.HeadPlayerList.empty());
  EXPECT_EQ(World::FindFirst<UI_AvatarPlayer>(), nullptr);
}

TEST_F(Dressing, AnEditorsLimbsReachTheirTargets) {
  auto& rider = Make();
  const auto target = [](Vec3 at) {
    auto& object = Object::Make("Target");
    object.SetPosition(at);
    return &object;
  };
  auto *foot = target({-0.1f, 0.3f, 0.2f}), *hand = target({0.2f, 1.2f, 0.35f});
  IKManager limbs(rider.GetObject(), foot, nullptr, nullptr, hand);
  World::RunFrame(0.02);
  auto* animator = rider.Get<Animator>();
  EXPECT_LT(glm::distance(animator->GetSkeleton(HumanBone::LeftFoot)->GetWorldPosition(), foot->GetPosition()), 1e-3f);
  EXPECT_LT(glm::distance(animator->GetSkeleton(HumanBone::RightHand)->GetWorldPosition(), hand->GetPosition()), 1e-3f);
  limbs.RunFadeHandWeight(0.5f, 0);
  for (int i = 0; i < 13; ++i) World::RunFrame(0.02);
  EXPECT_NEAR(limbs._RightArmIK->PositionWeight, 0.5f, 0.06f);
  for (int i = 0; i < 20; ++i) World::RunFrame(0.02);
  EXPECT_EQ(limbs._RightArmIK->PositionWeight, 0);
}

TEST_F(Dressing, ReadsHues) {
  struct Case {
    const char* text;
    std::optional<Colour> part;  // as a body's port reads it
    Colour rider, bike;
  };
  for (auto& [text, part, rider, bike] :
       std::vector<Case>{{"0-0-255", Colour{0, 0, 1, 1}, {0, 0, 1, 1}, {0, 0, 1, 1}},
                         {"255-0-0-51", Colour{1, 0, 0, 0.2f}, {1, 0, 0, 0.2f}, {1, 0, 0, 0.2f}},
                         {"0-0", {}, {0, 0, 1, 1}, {0, 0, 1, 1}},
                         {"", {}, {1, 1, 1, 1}, {1, 1, 1, 1}}}) {
    EXPECT_EQ(ParseHue(text), part) << text;
    EXPECT_EQ(DressBikeRider::GenHueColor(text), rider) << text;
    EXPECT_EQ(BicycleAvaterPart::GenHueColor(text), bike) << text;
  }
  EXPECT_EQ(AvatarShaderBlendMode::GetShaderName(BlendMode::Skin_CameraFade), "ArtTools/AvatarShader_Skin_CameraFade");
  EXPECT_EQ(AvatarShaderBlendMode::GetShaderName(BlendMode::Cutout), "ArtTools/AvatarShader");
}

TEST_F(Dressing, LooksThingsUp) {
  auto& table = EquipInfos::Data();
  table.LoadJson(R"([
    {"eqpt_id": 5, "eqpt_type": 12, "eqpt_desc": "jersey", "eqpt_part": [{"part_id": 1, "part_gender": 2}, {"part_id": 2}]},
    {"eqpt_id": 5, "eqpt_type": 7, "eqpt_desc": "helmet", "eqpt_part": [{"part_id": 3, "part_size": 2}]}])");
  EXPECT_EQ(table.GetEquipData(7, 5)->Dese, "helmet");
  EXPECT_EQ(table.GetSkinData(5).Dese, "jersey") << "the slot that came first";
  EXPECT_EQ(table.GetEquipData(12, 6), nullptr);
  EXPECT_EQ(table.GetEquipData(17, 5)->ID, 0);
  EXPECT_THAT(log, HasSubstr("沒有裝備類別17 5"));
  EXPECT_EQ(table.GetEquipData(12, 5)->GetPartData(1, 1, 1)->eqpt_id, 2);
  EXPECT_EQ(table.GetEquipData(12, 5)->GetPartData(2, 0, 0)->eqpt_id, 1);
  EXPECT_EQ(table.GetEquipData(7, 5)->GetPartData(1, 0, 1), nullptr);
  EXPECT_EQ(DeformInfo::Data().GetDeformData(9, 1, 1).Chest, 0);

  EqptBikeInfo bikes;
  bikes.LoadDataFromText(R"({
    "bikes": {"one": {"equipment_id": 1, "eqpt_part_frame": "light", "eqpt_part_chain": "gone"},
              "bc_vorlix_202106_frame_001": {"equipment_id": 2, "eqpt_part_frame": "usual"}},
    "frames": {"light": {"equipment_id": 51, "eqpt_parameters": {"weight": 6.8}}, "usual": {"eqpt_parameters": {"weight": 8}}}})");
  EXPECT_EQ(bikes.GetFrameID(1), 51);
  EXPECT_EQ(bikes.GetChainID(1), -1);
  EXPECT_EQ(bikes.GetBikeDefine(1), "one");
  EXPECT_EQ(bikes.GetBikeWeight(1), 6.8f);
  EXPECT_EQ(bikes.GetBikeWeight(3), 8) << "the usual one";
}

}  // namespace
}  // namespace vorlix
