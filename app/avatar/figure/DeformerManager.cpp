/*
 * Turns the values of body sliders into a changed figure, on two separate paths. One keeps each
 * slider's value together with the blend shapes it drives, and writes the values out as bytes or
 * JSON. The other works on bones: the constructor records them and puts slide objects in between,
 * and f_Deformer then scales or moves those that belong to a slider. Scaling a bone also scales
 * what hangs below it, so parts that should keep their size are hung elsewhere meanwhile and then
 * return to their recorded place. Scales and offsets are set from the slider's value, not added to
 * the last ones.
 */
#include "app/avatar/figure/DeformerManager.h"

#include "app/avatar/files/ByteBuffers.h"
#include "app/avatar/files/GameTools.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"
#include "engine/reflect/Value.h"

namespace vorlix {

// ---- The sliders

void BoneDeformerItem::f_AddList(int slot, int index) {
  // An index that's listed already is skipped, so running f_InitBoneData again doesn't double the
  // lists.
  auto& indices = BoneList[slot];
  if (std::find(indices.begin(), indices.end(), index) == indices.end()) indices.push_back(index);
}

void BoneDeformer::f_InitBoneData() {
  using Part = GameEM::EM_RolePart;
  using Slider = GameEM::EM_Deformer;
  // Gives each slider an entry, also those that drive no blend shape, because Find treats a
  // missing entry as an error.
  for (auto slider : GameEM::Sliders()) _BoneDictionary[NameOf(slider)];
  const auto add = [&](Slider slider, Part slot, int index) {
    _BoneDictionary[NameOf(slider)].f_AddList(int(slot), index);
  };
  // The numbers are blend shape indices within the slot's mesh. One slider may drive several
  // slots: LegWidth sets shape 1 on the shorts and shape 0 on leg, socks and ankles, so that they
  // widen together.
  add(Slider::Waist, Part::jersey, 3), add(Slider::Chest, Part::jersey, 2), add(Slider::Trapezius, Part::jersey, 0);
  add(Slider::Hand, Part::jersey, 1), add(Slider::Hand, Part::arm, 0);
  add(Slider::LegWidth, Part::shorts, 1), add(Slider::LegWidth, Part::leg, 0), add(Slider::LegWidth, Part::socks, 0);
  add(Slider::LegWidth, Part::ankles, 0), add(Slider::Buttocks, Part::shorts, 0), add(Slider::Head, Part::head, 0);
}

const BoneDeformerItem* BoneDeformer::Find(std::string_view slider) const {
  auto found = _BoneDictionary.find(slider);
  if (found != _BoneDictionary.end()) return &found->second;
  Log::Error("未設置相關變形資料 : {}", slider);
  return nullptr;
}

void BoneDeformer::SetBoneValue(std::string_view slider, float value) {
  // Find logs an unknown slider and gives a const item, hence the second lookup for one that can
  // be changed.
  if (Find(slider)) _BoneDictionary.find(slider)->second.SetValue(value);
}
float BoneDeformer::f_GetValue(std::string_view slider) const {
  auto* item = Find(slider);
  return item ? item->f_GetCurValue() : 0;
}
BlendShapes BoneDeformer::GetBoneList(std::string_view slider) const {
  auto* item = Find(slider);
  return item ? item->BoneList : BlendShapes();
}

// Values go out by position, in the order of Sliders(), and lose their fraction: 49.9 is written
// as 49. The JSON below keeps the fraction and goes by name.
Bytes BoneDeformer::f_GetDeformerBuf() const {
  CreateSocketBuf values;
  for (auto slider : GameEM::Sliders()) values.f_Add(int(f_GetValue(NameOf(slider))));
  return values.f_GetBuf();
}
std::string BoneDeformer::GetDeformerJson() const {
  Value values = Value::Object();
  for (auto slider : GameEM::Sliders()) values.Set(NameOf(slider), f_GetValue(NameOf(slider)));
  return ToJson(values);
}

// ---- The skeleton

void DeformerManager::OriginTransform::f_InitPos() {
  // Notes the parent and the place below it, but no scale. f_RePos gives back only position and
  // rotation, so the parent has to be set before it.
  tParent = tBone->GetParent(), vOriginPos = tBone->GetPosition(), vOriginRot = tBone->GetRotation();
}
void DeformerManager::OriginTransform::f_RePos() { tBone->SetPosition(vOriginPos), tBone->SetRotation(vOriginRot); }

// Hangs bones elsewhere for as long as it lives, so that their old ancestors can be scaled without
// them. On return a bone gets its old position and rotation under its old parent: it moves along
// with the stretched ancestor but keeps its size.
class DeformerManager::Detached {
 public:
  /// `levels` above the bone's present parent.
  Detached(DeformerManager& manager, std::initializer_list<const char*> names, std::initializer_list<Object*> places) {
    // Names and places go in pairs, and the last place serves all names that are left: five names
    // with one place all go there. There must be at least one place.
    auto place = places.begin();
    for (auto* name : names) {
      auto found = manager._dicOriginTransform.find(name);
      // Taken before the checks below, so a missing bone uses up its place too and left and right
      // stay paired.
      Object* to = *place++;
      if (place == places.end()) --place;  // the last one is for all others
      if (found == manager._dicOriginTransform.end() || !found->second.tBone || !to) continue;
      // Noted afresh, as the constructor's notes can be out of date: LeftUpArm was recorded before
      // LUpArmParent was put above it, and would otherwise be hung back past that object. Offsets
      // of earlier sliders are kept this way, too.
      found->second.f_InitPos();
      found->second.tBone->SetParent(to, true);
      m_bones.push_back(&found->second);
    }
  }
  ~Detached() {
    // Backwards, so that each bone returns to the hierarchy as it was when it left. In HandHeight
    // the lower arms are back in place before the hands.
    for (size_t i = m_bones.size(); i-- > 0;) {
      auto& bone = *m_bones[i];
      bone.tBone->SetParent(bone.tParent.Get(), true);
      bone.f_RePos();
    }
  }

 private:
  std::vector<OriginTransform*> m_bones;
};

DeformerManager::DeformerManager(Object& role) : m_role(role) {
  auto* animator = role.Get<Animator>();
  if (!animator || !animator->GetSkeleton(HumanBone::Hips))
    throw std::runtime_error(role.GetName() + " has no skeleton");
  _oModel = animator->GetSkeleton(HumanBone::Hips)->GetParent();
  const auto add = [&](const std::string& name, Object* bone) {
    // A bone that the skeleton lacks gets no entry; Bone() then gives null and the sliders pass
    // over it.
    if (!bone) return;
    auto& origin = _dicOriginTransform[name];
    origin.tBone = bone;
    origin.f_InitPos();
  };
  constexpr std::pair<const char*, HumanBone> BONES[] = {{"Head", HumanBone::Head},
                                                         {"Spine", HumanBone::Spine},
                                                         {"LeftHand", HumanBone::LeftHand},
                                                         {"RightHand", HumanBone::RightHand},
                                                         {"LeftUpArm", HumanBone::LeftUpperArm},
                                                         {"RightUpArm", HumanBone::RightUpperArm},
                                                         {"LeftLowArm", HumanBone::LeftLowerArm},
                                                         {"RightLowArm", HumanBone::RightLowerArm},
                                                         {"LeftShoulder", HumanBone::LeftShoulder},
                                                         {"RightShoulder", HumanBone::RightShoulder},
                                                         {"LeftFoot", HumanBone::LeftFoot},
                                                         {"RightFoot", HumanBone::RightFoot},
                                                         {"LeftUpLeg", HumanBone::LeftUpperLeg},
                                                         {"RightUpLeg", HumanBone::RightUpperLeg},
                                                         {"LeftLowLeg", HumanBone::LeftLowerLeg},
                                                         {"RightLowLeg", HumanBone::RightLowerLeg}};
  for (auto& [name, bone] : BONES) add(name, animator->GetSkeleton(bone));
  for (auto& [name, value] : EnumNames<GameEM::EM_DeformerBone>())
    add(std::string(name), GameTools::f_GetGameObject(&role, name));

  // These come after the bones above have been recorded, and change the parents of the bones
  // they're put over.
  AddSlideParent("RUpArmParent", HumanBone::RightUpperArm), AddSlideParent("LUpArmParent", HumanBone::LeftUpperArm);
  AddSlideParent("LLowArmParent", HumanBone::LeftLowerArm), AddSlideParent("RLowArmParent", HumanBone::RightLowerArm);
  AddSlideParent("LHandParent", HumanBone::LeftHand), AddSlideParent("RHandParent", HumanBone::RightHand);
  AddSlideParent("LLowLegParent", HumanBone::LeftLowerLeg), AddSlideParent("RLowLegParent", HumanBone::RightLowerLeg);
  AddSlideParent("LFootParent", HumanBone::LeftFoot), AddSlideParent("RFootParent", HumanBone::RightFoot);
  AddSlideParent("SpineParent", HumanBone::UpperChest);
  if ((tCurBike = GameTools::f_GetGameObject(&role, "bike"))) add("Bike", tCurBike.Get());
}

/// An empty object between a bone and its parent: moved along the parent's own x, it slides the bone along the parent.
void DeformerManager::AddSlideParent(const std::string& name, HumanBone role) {
  Object* bone = m_role->Get<Animator>()->GetSkeleton(role);
  if (!bone) return;
  Object& slide = Object::Make(name, bone->GetParent());
  slide.layer = bone->layer;
  // The slide takes over the bone's scale, so the bone can hang below it without changing its
  // size.
  slide.SetScale(bone->GetScale());
  const Vec3 position = bone->GetPosition();
  const Quat rotation = bone->GetRotation();
  bone->SetParent(&slide, true);
  // Only at scale 1 are the old numbers still right below the slide. At scale 2, a bone at x = 0.4
  // has to be at 0.2 there, so the values that SetParent worked out are kept.
  if (slide.GetScale() == Vec3(1)) bone->SetPosition(position), bone->SetRotation(rotation);  // to the last digit
  auto& origin = _dicOriginTransform[name];
  origin.tBone = slide;
  origin.f_InitPos();
}

Object* DeformerManager::Bone(std::string_view name) const {
  auto found = _dicOriginTransform.find(name);
  return found == _dicOriginTransform.end() ? nullptr : found->second.tBone.Get();
}

// Two straight lines that meet at 1 in the middle: 0 gives least, 100 gives most. With most 1.1,
// least 0.9 and a middle of 50, 75 gives 1 + 0.1 * 25 / 50 = 1.05 and 25 gives 0.95. The middle
// must be below 100, and values beyond 0 to 100 aren't held back.
float DeformerManager::f_GetDeformerScale(float most, float least, float value) const {
  const float middle = _fInitBoneDeformer;
  return value < middle ? least + (1 - least) * value / middle : 1 + (most - 1) * (value - middle) / (100 - middle);
}
// The same two lines, but meeting at 0. With most -0.05, least 0.02 and a middle of 50, 25 gives
// 0.02 * 25 / 50 = 0.01 and 100 gives -0.05.
float DeformerManager::f_GetDeformerPos(float most, float least, float value) const {
  const float middle = _fInitBoneDeformer;
  return value < middle ? least * (middle - value) / middle : most * (value - middle) / (100 - middle);
}

// Changes only x, the axis along the bone; Thicken is its counterpart and changes only y and z.
void DeformerManager::Stretch(std::initializer_list<const char*> bones, float scale) {
  for (auto* name : bones)
    if (auto* bone = Bone(name)) bone->SetScale({scale, bone->GetScale().y, bone->GetScale().z});
}
// Sets x outright, so calling it again with the same offset changes nothing.
void DeformerManager::Slide(std::initializer_list<const char*> parents, float offset) {
  for (auto* name : parents)
    if (auto* slide = Bone(name)) slide->SetPosition({offset, slide->GetPosition().y, slide->GetPosition().z});
}
void DeformerManager::Thicken(std::initializer_list<const char*> bones, float scale) {
  for (auto* name : bones)
    if (auto* bone = Bone(name)) bone->SetScale({bone->GetScale().x, scale, scale});
}

void DeformerManager::f_Deformer(std::string_view slider, float value) {
  using enum GameEM::EM_Deformer;
  // Climbs the hierarchy as it is at the time of the call, so the answer changes once a Detached
  // has moved the bone. Null when the chain ends early.
  const auto above = [&](const char* name, int levels = 1) {
    Object* bone = Bone(name);
    for (; bone && levels > 0; --levels) bone = bone->GetParent();
    return bone;
  };
  const auto scale = [&](float most, float least) { return f_GetDeformerScale(most, least, value); };
  const auto offset = [&](float most, float least) { return f_GetDeformerPos(most, least, value); };
  switch (EnumOf<GameEM::EM_Deformer>(slider)) {
    case BodyHeight: {
      Object* outside = _oModel->GetParent();
      // Head, hands and feet leave the model while it's scaled, and come back at the end of this
      // case with their old size.
      Detached bones(*this, {"Head", "LeftHand", "RightHand", "LeftFoot", "RightFoot"}, {outside});
      _oModel->SetScale(Vec3(scale(1.1f, 0.9f)));
      break;
    }
    case UpLegHeight: {
      {
        // The inner block matters: bones return at its end, where f_RePos restores the old x. A
        // Slide inside it would be undone.
        Detached bones(*this, {"LLowLegParent", "RLowLegParent"}, {above("LeftUpLeg"), above("RightUpLeg")});
        Stretch({"LeftUpLeg", "RightUpLeg"}, scale(1.2f, 0.8f));
      }
      // A longer leg goes with a negative offset: at 100 the scale is 1.2 and x is -0.1, at 0 they
      // are 0.8 and 0.1.
      Slide({"LLowLegParent", "RLowLegParent"}, offset(-0.1f, 0.1f));
      break;
    }
    case LowLegHeight: {
      {
        Detached legs(*this, {"LLowLegParent", "RLowLegParent"}, {above("LeftUpLeg"), above("RightUpLeg")});
        // Looked up after the lower legs have moved, so the feet go to the same place as those,
        // the parent of the upper leg. Being declared last, they are also the first to return.
        Detached feet(*this, {"LFootParent", "RFootParent"}, {above("LLowLegParent"), above("RLowLegParent")});
        Stretch({"LeftLowLeg", "RightLowLeg"}, scale(1.2f, 0.8f));
      }
      Slide({"LFootParent", "RFootParent"}, offset(-0.1f, 0.1f));
      break;
    }
    case HandHeight: {
      {
        Object *left = above("LUpArmParent"), *right = above("RUpArmParent");
        // The hands leave before the lower arms, while they still hang on them, so that is the
        // parent noted for their return.
        Detached hands(*this, {"LHandParent", "RHandParent", "LLowArmParent", "RLowArmParent"},
                       {left, right, left, right});
        // The upper arms go one level higher than the rest, to the parent of what LUpArmParent and
        // RUpArmParent hang on.
        Detached arms(*this, {"LeftUpArm", "RightUpArm"}, {above("LUpArmParent", 2), above("RUpArmParent", 2)});
        Stretch({"LeftUpArm", "LeftLowArm", "RightUpArm", "RightLowArm"}, scale(1.15f, 0.95f));
      }
      Slide({"LLowArmParent", "RLowArmParent", "LHandParent", "RHandParent"}, offset(-0.05f, 0.02f));
      break;
    }
    // From here on nothing is detached: a slide moves all that hangs below it, and that is the
    // wanted effect.
    case Spine:
      Slide({"SpineParent"}, offset(-0.05f, 0.05f));
      break;
    case Shoulder:
      Slide({"LUpArmParent", "RUpArmParent"}, offset(-0.05f, 0.05f));
      break;
    case UpHandBoneWidth:
      Thicken({"LUpperArm_fat", "RUpperArm_fat"}, scale(1.4f, 0.8f));
      break;
    case LowHandBoneWidth:
      Thicken({"LForearm_fat", "RForearm_fat"}, scale(1.4f, 0.8f));
      break;
    case UpLegBoneWidth:
      Thicken({"LThigh_fat", "RThigh_fat"}, scale(1.4f, 0.8f));
      break;
    case LowLegBoneWidth:
      Thicken({"LCalf_fat", "RCalf_fat"}, scale(1.4f, 0.8f));
      break;
    // Sliders that work by blend shapes, such as Waist or Chest, end here without touching a bone.
    default:
      break;
  }
}

}  // namespace vorlix
