#include "app/avatar/DressedFigure.h"

#include "app/avatar/GameEM.h"
#include "engine/base/Clock.h"

namespace vorlix {
namespace {

/// Whatever hangs below such a bone moves with that piece.
std::optional<size_t> PieceOf(std::string_view bone) {
  static const std::map<std::string_view, Piece> PIECES_BY_NAME{{"bike", Piece::Bike},
                                                                {"dummy_stem", Piece::Steering},
                                                                {"dummy_brakeL", Piece::Steering},
                                                                {"dummy_brakeR", Piece::Steering},
                                                                {"dummy_front_Light", Piece::Steering},
                                                                {"dummy_wheel_front", Piece::FrontWheel},
                                                                {"dummy_wheel_back", Piece::BackWheel},
                                                                {"dummy_crank", Piece::Crank},
                                                                {"LeftFootBoard2", Piece::LeftPedal},
                                                                {"RightFootBoard2", Piece::RightPedal}};
  auto found = PIECES_BY_NAME.find(bone);
  return found == PIECES_BY_NAME.end() ? std::nullopt : std::optional(+found->second);
}

Colour Painted(const PartShape::Corner& corner, const PartRenderer& part) {
  const auto* material = part.GetMaterial();
  const Colour hue = material && material->Has("_Color") ? material->GetColour("_Color") : part.Hue;
  const float brightness = material ? 1 + material->GetFloat("_Brightness") : 1;
  const float offset = material ? material->GetFloat("_ColorMidValueOffset") : 0, share = float(corner.colour[3]) / 255;
  const auto channel = [&](int i, float own) {
    return std::clamp(float(corner.colour[i]) / 255 * (1 + share * (own - 1)) * brightness + offset * share, 0.f, 1.f);
  };
  return {channel(0, hue.r), channel(1, hue.g), channel(2, hue.b), 1};
}

template <class T>
void Note(std::string& key, const T& value) {
  key.append(reinterpret_cast<const char*>(&value), sizeof value);
}

}  // namespace

/// A part with the places of its bones and the pieces that they move with.
struct DressedFigure::Look {
  struct Worn {
    const PartRenderer* part;
    std::vector<Mat4> places;
    std::vector<uint8_t> pieces;
  };
  std::vector<Worn> all;
  std::string key;

  void Add(const Object& figure, const PartRenderer& part, const std::function<uint8_t(const Object*)>& pieceOf) {
    Worn worn{&part, {}, {}};
    const auto add = [&](const Object* bone, const Mat4& fromMesh) {
      worn.places.push_back(bone ? PlaceWithin(*bone, figure) * fromMesh : Mat4(1));
      worn.pieces.push_back(pieceOf(bone));
    };
    auto* skinned = dynamic_cast<const SkinnedPart*>(&part);
    if (skinned)
      for (size_t i = 0; i < part.Shape->bones.size(); ++i)
        add(i < skinned->Bones.size() ? skinned->Bones[i].Get() : nullptr, part.Shape->bones[i].fromMesh);
    if (worn.places.empty()) add(&part.GetObject(), Mat4(1));
    key += part.Shape->name + '|';
    for (auto& place : worn.places) {
      for (int i = 0; i < 12; ++i) Note(key, std::lround(place[i / 3][i % 3] * 10000));
    }
    for (uint8_t piece : worn.pieces) Note(key, piece);
    for (int i = 0; skinned && i < part.Shape->blendCount; ++i) Note(key, skinned->GetBlendShapeWeight(i));
    Note(key, part.Hue);
    if (auto* material = part.GetMaterial())
      Note(key, material->GetColour("_Color")), Note(key, material->GetFloat("_Brightness")),
          Note(key, material->GetFloat("_ColorMidValueOffset"));
    all.push_back(std::move(worn));
  }

  static void Append(std::vector<Bent>& corners, std::vector<uint32_t>& indices, const Worn& worn, size_t v) {
    auto& version = worn.part->Shape->versions[v];
    const auto first = uint32_t(corners.size());
    for (auto& corner : version.corners) {
      const float second = float(corner.secondBone) / 255;
      const Mat4 own = worn.places[corner.bones[0]] * (1 - second) + worn.places[corner.bones[1]] * second;
      Bent made{{}, {worn.pieces[corner.bones[0]], worn.pieces[corner.bones[1]]}, second};
      made.corner.Position = Vec3(own * Vec4(corner.position, 1));
      made.corner.Normal = Normalized(glm::mat3(own) * corner.GetNormal());
      made.corner.Tint = Painted(corner, *worn.part);
      corners.push_back(made);
    }
    for (uint16_t index : version.indices) indices.push_back(first + index);
  }
};

// ---- Putting it together

void DressedFigure::OnCreated() {
  m_animator = GetObject().Get<Animator>(), m_ik = GetObject().Get<FullBodyIK>();
  Materials = {std::make_shared<Material>("Lit")};
  Body = std::make_shared<Mesh>();
}

void DressedFigure::OnEnabled() {
  m_isStale = true;
  OnParentChanged();
  Model::OnEnabled();
}

void DressedFigure::OnParentChanged() {
  auto* parent = GetObject().GetParent();
  m_isPartOfAnother = parent && parent->GetAbove<DressedFigure>();
}

void DressedFigure::PutTogether() const {
  m_isStale = false, m_isPosed = false;
  ReadRig();
  std::map<const Object*, uint8_t> human;
  for (size_t role = 0; m_animator && role < HumanBones; ++role)
    if (auto* bone = m_animator->GetSkeleton(HumanBone(role))) human[bone] = uint8_t(role);
  const std::function<uint8_t(const Object*)> pieceOf = [&](const Object* bone) -> uint8_t {
    for (; bone && bone != &GetObject(); bone = bone->GetParent()) {
      if (auto role = human.find(bone); role != human.end()) return role->second;
      if (auto piece = PieceOf(bone->GetName())) return uint8_t(*piece);
    }
    return uint8_t(+Piece::Bike);
  };

  std::set<std::string> filled;
  std::vector<PartRenderer*> parts;
  for (auto* part : GetObject().GetAllBelow<PartRenderer>(true)) {
    bool isShown = part->Shape && part->IsEnabled();
    for (auto* one = &part->GetObject(); one != &GetObject(); one = one->GetParent()) isShown &= one->IsActive();
    if (isShown) parts.push_back(part), filled.insert(part->GetName());
  }
  Look look;
  Note(look.key, IsFine);
  for (auto* part : parts)
    if (part->CoveredBy.empty() || !filled.contains(part->CoveredBy)) look.Add(GetObject(), *part, pieceOf);

  m_corners.clear(), m_indices.clear();
  for (auto& worn : look.all) Look::Append(m_corners, m_indices, worn, IsFine ? PartShape::FINE : PartShape::NEAR);
}

void DressedFigure::ReadRig() const {
  m_rig = {};
  const auto placeOf = [&](const Object* object) { return object ? Vec3(PlaceWithin(*object, GetObject())[3]) : Vec3(0); };
  for (size_t role = 0; m_animator && role < HumanBones; ++role)
    m_rig.joints[role] = placeOf(m_animator->GetSkeleton(HumanBone(role)));
  Object* hips = GetObject().Find("oModel/Hips");
  Object* bike = hips ? hips->FindByName("bike") : nullptr;
  if (!bike || !m_animator) return;
  m_rig.hasBike = true;
  const auto find = [&](const char* name) { return placeOf(bike->FindByName(name)); };
  m_rig.frontHub = find("dummy_wheel_front"), m_rig.backHub = find("dummy_wheel_back");
  m_rig.crank = find("dummy_crank"), m_rig.steering = find("dummy_stem"), m_rig.seat = find("Seat");
  m_rig.steeringWay = Normalized(m_rig.steering - find("mesh_bike_forks"));
  m_rig.handles = {find("LeftHandle2"), find("RightHandle2")};
  m_rig.pedals = {find("LeftFootBoard2"), find("RightFootBoard2")};
  m_rig.Prepare();
}

const FigureRig& DressedFigure::GetRig() const {
  if (m_isStale) PutTogether();
  return m_rig;
}

// ---- Movement

const Pose& DressedFigure::GetPose() const {
  if (m_isStale) PutTogether();
  if (std::exchange(m_isPosed, true)) return m_pose;
  if (m_animator && m_animator->GetState() == "Run")
    m_pose = RunningPose(m_rig, m_movement);
  else if (m_rig.hasBike && m_ik && m_ik->Weight > 0)
    m_pose = RidingPose(m_rig, m_movement);
  else
    m_pose = StandingPose();
  return m_pose;
}

/// On climbs and in sprints riders stand up now and then.
void DressedFigure::ChooseState(float seconds) {
  constexpr float Between = 9, Glide = 0.6f;
  m_untilChoice -= seconds;
  const std::string& state = m_animator->GetState();
  const bool isStill = m_movement.speed < 0.3f, wasStill = state.ends_with("_OnBike");
  if (state == "Stand" || state == "Run" || state == "Off Bike") return;
  if (m_untilChoice > 0 && isStill == wasStill) return;
  m_untilChoice = Between;
  const std::string_view still = m_animator->HasState("Male_OnBike") ? "Male_OnBike" : "Female_OnBike";
  if (isStill) return void(m_animator->CrossFade(still, Glide));
  if (state != "Ride") return void(m_animator->CrossFade("Ride", Glide));
  m_animator->Play("Ride");  // the dice once more
  const int dice = m_animator->GetInteger("random");
  const float slope = m_movement.slope, effort = m_movement.effort;
  if (m_cadence < 0.5f || effort < 0.5f) return;
  if (effort > 1.5f && dice < 80)
    m_animator->CrossFade("Dance", Glide);
  else if (slope >= 10 && dice < 45)
    m_animator->CrossFade("ClimbDance10p", Glide);
  else if (slope >= 3 && dice < 25)
    m_animator->CrossFade("ClimbDance3p", Glide);
}

void DressedFigure::OnFrame() {
  if (!m_animator || m_isPartOfAnother || m_animator->GetState() == "Stand") return;
  const float seconds = Clock::FrameTime();
  if (seconds <= 0) return;
  constexpr float PI = 3.14159265f, Wheel = 0.34f;
  Movement& now = m_movement;
  const auto follow = [&](float& value, float target, float seconds0) {
    value += (target - value) * std::min(seconds / seconds0, 1.f);
  };
  now.speed = m_animator->GetFloat("speed") / 3.6f;
  follow(now.effort, m_animator->GetFloat("power") / 100, 0.5f);
  follow(now.slope, m_animator->GetFloat("slope"), 0.5f);
  follow(now.steer, std::clamp(m_animator->GetFloat("turn_axis") * 0.4f, -9.f, 9.f), 0.3f);
  const auto turnOn = [](float& angle, float by) { angle = std::fmod(angle + by, 2 * PI); };

  const float rate = m_animator->GetFloat("freq") / 60;
  if (m_animator->GetState() == "Run") {
    // Steps a minute, or what people take at that speed when nobody counts.
    const float usual = now.speed > 0.1f ? (1.45f + 0.32f * now.speed) : 0;
    follow(m_cadence, now.speed > 0.1f && rate > 0.5f ? rate : usual, 0.4f);
    now.cadence = m_cadence / 2;
    turnOn(now.stride, now.cadence * 2 * PI * seconds);
  } else {
    ChooseState(seconds);
    const bool isPushing = now.speed > 0.3f && m_animator->GetFloat("power") > 0;
    follow(m_cadence, rate > 0 ? rate : isPushing ? 1.4f : 0, 0.35f);
    now.cadence = m_cadence;
    turnOn(now.crank, m_cadence * 2 * PI * seconds);
    turnOn(now.wheel, now.speed / Wheel * seconds);
    follow(now.outOfSaddle, m_ik ? 1 - (m_ik->LeftThigh + m_ik->RightThigh) / 2 : 0, 0.35f);
  }
  m_isPosed = false;
  if (!m_animator->GetFollowed().empty()) PlaceFollowed();
}

void DressedFigure::PlaceFollowed() const {
  const Pose& pose = GetPose();
  for (auto& [bone, place] : m_animator->GetFollowed())
    if (place) place->SetPosition(pose[+bone] * m_rig.joints[+bone]);
}

void DressedFigure::OnLateFrame() {
  if (m_isPartOfAnother) return;
  const Pose& pose = GetPose();
  std::vector<Mesh::Vertex> corners;
  for (auto& bent : m_corners) {
    const Motion &a = pose[bent.bones[0]], &b = pose[bent.bones[1]];
    corners.push_back(bent.corner);
    corners.back().Position = glm::mix(a * bent.corner.Position, b * bent.corner.Position, bent.second);
    corners.back().Normal = glm::mix(a.turn * bent.corner.Normal, b.turn * bent.corner.Normal, bent.second);
  }
  Body->Set(std::move(corners), m_indices);
}

// ---- States

void HipsOnSeat::OnStateEnter(Animator& animator) {
  if (auto* ik = animator.Get<FullBodyIK>()) ik->LeftThigh = ik->RightThigh = IsOnSeat;
}

void RandomAniState::OnStateEnter(Animator& animator) {
  static uint32_t dice = 1;  // the same rides look the same
  dice = dice * 1664525 + 1013904223;
  if (OpenRandomAnim) animator.SetInteger("random", int((dice >> 8) % 100));
}

void FullBodyIK::Describe(Description<FullBodyIK>&) {}
void DressedFigure::Describe(Description<DressedFigure>& type) {
  type.Base<Model>().Offers<&DressedFigure::IsFine, &DressedFigure::Renew>();
}
static const Registered<FullBodyIK, DressedFigure> registered;

}  // namespace vorlix
