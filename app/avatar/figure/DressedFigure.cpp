#include "app/avatar/figure/DressedFigure.h"

#include "app/avatar/figure/AvatarShaders.h"
#include "app/avatar/files/GameEM.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Text.h"
#include "engine/stage/Camera.h"
#include "engine/ui/Signature.h"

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
                                                                {"LArmpit", Piece::LeftArmpit},
                                                                {"RArmpit", Piece::RightArmpit},
                                                                {"LeftFootBoard2", Piece::LeftPedal},
                                                                {"RightFootBoard2", Piece::RightPedal}};
  auto found = PIECES_BY_NAME.find(bone);
  return found == PIECES_BY_NAME.end() ? std::nullopt : std::optional(+found->second);
}

/// The picture on somebody's clothes; shared by all who wear them.
MaterialPtr PaintWith(const TexturePtr& print, const MaterialPtr& plain) {
  static std::map<std::pair<const Texture*, const Material*>, std::weak_ptr<Material>> known;
  auto& place = known[{print.get(), plain.get()}];
  auto paint = place.lock();
  if (!paint) {
    place = paint = plain->Copy();
    paint->SetTexture("_MainTex", print);
  }
  return paint;
}

/// Another version of a paint, shared by all who have that.
MaterialPtr With(const MaterialPtr& plain, std::initializer_list<std::string_view> keywords) {
  using Key = std::pair<const Material*, std::string_view>;
  static std::map<Key, std::pair<std::weak_ptr<Material>, MaterialPtr>> known;
  std::erase_if(known, [](auto& one) { return one.second.first.expired(); });
  auto& [from, made] = known[{plain.get(), *keywords.begin()}];
  if (!made) {
    from = plain, made = plain->Copy();
    for (auto keyword : keywords) made->SetKeyword(keyword);
  }
  return made;
}

/// From close by one could look in where cloth folds under an arm: there its inside is drawn too.
MaterialPtr WithInside(const MaterialPtr& plain) { return With(plain, {"TWO_SIDED_ON"}); }

TexturePtr PrintOn(const PartRenderer& part) {
  return part.Shape->hasPrint && part.GetMaterial() ? part.GetMaterial()->GetTexture("_MainTex") : nullptr;
}

constexpr const char* AREA_COLOURS[] = {"_Color", "_Color1", "_Color2", "_Color3"};

Colour Painted(const PartShape::Corner& corner, const PartRenderer& part) {
  const auto* material = part.GetMaterial();
  const char* own = AREA_COLOURS[corner.area & 3];
  const char* area = material && material->Has(own) ? own : AREA_COLOURS[0];
  const Colour hue = material && material->Has(area) ? material->GetColour(area) : part.Hue;
  const float brightness = material ? 1 + material->GetFloat("_Brightness") : 1;
  const float offset = material ? material->GetFloat("_ColorMidValueOffset") : 0, share = float(corner.colour[3]) / 255;
  const auto channel = [&](int i, float own) {
    return std::clamp(float(corner.colour[i]) / 255 * (1 + share * (own - 1)) * brightness + offset * share, 0.f, 1.f);
  };
  return {channel(0, hue.r), channel(1, hue.g), channel(2, hue.b), 1};
}

struct Versions {
  std::array<std::vector<Mesh::Vertex>, PartShape::VERSIONS> corners;
  std::array<std::array<std::vector<uint32_t>, 2>, PartShape::VERSIONS> indices;  // plain ones, and what's printed
};

/// Bodies that somebody still shows, by what they're made of.
std::map<std::string, std::weak_ptr<Mesh>>& KnownBodies() {
  static std::map<std::string, std::weak_ptr<Mesh>> known;
  return known;
}

template <class T>
void Note(std::string& key, const T& value) {
  key.append(reinterpret_cast<const char*>(&value), sizeof value);
}

/// What can be seen of all that a figure has on: the foot in a shoe stays away.
std::vector<const PartRenderer*> FindShownParts(Object& figure) {
  std::set<std::string> filled;
  std::vector<const PartRenderer*> parts;
  for (auto* part : figure.GetAllBelow<PartRenderer>(true)) {
    bool isShown = part->Shape && part->IsEnabled();
    for (auto* one = &part->GetObject(); one != &figure; one = one->GetParent()) isShown &= one->IsActive();
    if (isShown) parts.push_back(part), filled.insert(part->GetName());
  }
  std::erase_if(parts, [&](auto* part) {
    return !part->CoveredBy.empty() &&
           std::ranges::any_of(Split(part->CoveredBy, " "), [&](auto& slot) { return filled.contains(slot); });
  });
  return parts;
}

/// Whoever looks down at himself sees his arms and his bicycle. The rest would be around his eyes.
bool IsInOwnSight(uint8_t piece) {
  switch (HumanBone(piece)) {
    case HumanBone::LeftUpperArm:
    case HumanBone::LeftLowerArm:
    case HumanBone::LeftHand:
    case HumanBone::RightUpperArm:
    case HumanBone::RightLowerArm:
    case HumanBone::RightHand:
      return true;
    default:
      return piece >= +Piece::Bike;
  }
}

}  // namespace

/// A part with the places of its bones and the pieces that they move with.
struct DressedFigure::Look {
  struct Worn {
    const PartRenderer* part;
    std::vector<Mat4> places;
    std::vector<uint8_t> pieces;
  };
  bool isOwnSight = false;
  Vec3 saddleWay{0};  // from where the bicycle has it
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
    if (part.GetName() == "mesh_bike_sadle") worn.places[0] = PlaceAt(saddleWay) * worn.places[0];
    key += part.Shape->name + '|';
    for (auto& place : worn.places) {
      for (int i = 0; i < 12; ++i) Note(key, std::lround(place[i / 3][i % 3] * 10000));
    }
    for (uint8_t piece : worn.pieces) Note(key, piece);
    for (int i = 0; skinned && i < part.Shape->blendCount; ++i) Note(key, skinned->GetBlendShapeWeight(i));
    Note(key, part.Hue), Note(key, bool(PrintOn(part)));
    for (auto* colour : AREA_COLOURS)
      if (auto* material = part.GetMaterial(); material && material->Has(colour))
        Note(key, material->GetColour(colour));
    if (auto* material = part.GetMaterial())
      Note(key, material->GetColour("_Color")), Note(key, material->GetFloat("_Brightness")),
          Note(key, material->GetFloat("_ColorMidValueOffset"));
    all.push_back(std::move(worn));
  }

  MeshPtr MakeBody(bool isFine) const {
    // How small it has to look for the next version: 11 m and 28 m away with the ride's camera.
    constexpr float SIZES[] = {0, 0.5f, 0.145f, 0.057f};
    Versions made;
    for (auto& worn : all) Append(made, worn);
    const bool hasPrint = std::ranges::any_of(all, [](auto& worn) { return bool(PrintOn(*worn.part)); });
    const auto meshOf = [&](size_t v) {
      auto& [all, printed] = made.indices[v];
      const int plain = int(all.size());
      all.insert(all.end(), printed.begin(), printed.end());
      std::vector<Mesh::Part> parts{{0, plain}};
      if (hasPrint) parts.push_back({plain, int(printed.size())});
      return std::make_shared<Mesh>(std::move(made.corners[v]), std::move(all), std::move(parts));
    };
    const size_t best = isFine ? PartShape::FINE : PartShape::NEAR;
    const auto body = meshOf(best);
    for (size_t v = best + 1; v < PartShape::VERSIONS; ++v) body->Simpler.push_back({SIZES[v], meshOf(v)});
    return body;
  }

  void Append(Versions& to, const Worn& worn) const {
    auto* skinned = dynamic_cast<const SkinnedPart*>(worn.part);
    const bool isPrinted = bool(PrintOn(*worn.part));
    for (size_t v = 0; v < to.corners.size(); ++v) {
      auto& version = worn.part->Shape->versions[v];
      const auto first = uint32_t(to.corners[v].size());
      for (auto& corner : version.corners) {
        const Vec3 up = corner.GetNormal();
        Vec3 place = corner.position;
        for (int i = 0; skinned && i < worn.part->Shape->blendCount; ++i)
          place += up * (float(corner.blends[i]) * 0.00025f * skinned->GetBlendShapeWeight(i) / 100);
        const float second = float(corner.secondBone) / 255;
        const Mat4 own = worn.places[corner.bones[0]] * (1 - second) + worn.places[corner.bones[1]] * second;
        Mesh::Vertex made;
        made.Position = Vec3(own * Vec4(place, 1));
        made.Normal = Normalized(glm::mat3(own) * up);
        made.Uv = {float(corner.gloss) / 255, 0};
        if (isPrinted) made.Uv = Vec2(corner.print[0], corner.print[1]) / 65535.f + Vec2(0, 1);
        made.Tint = Painted(corner, *worn.part);
        made.Bones[0] = worn.pieces[corner.bones[0]], made.Bones[1] = worn.pieces[corner.bones[1]];
        made.SecondBone = second;
        to.corners[v].push_back(made);
      }
      auto& indices = to.indices[v][isPrinted];
      const auto isSeen = [&](uint16_t index) {
        const Mesh::Vertex& corner = to.corners[v][first + index];
        return !isOwnSight || IsInOwnSight(uint8_t(corner.Bones[corner.SecondBone > 0.5f]));
      };
      for (size_t i = 0; i + 2 < version.indices.size(); i += 3) {
        const std::span triangle(&version.indices[i], 3);
        if (!std::ranges::all_of(triangle, isSeen)) continue;
        for (uint16_t index : triangle) indices.push_back(first + index);
      }
      if (isPrinted) CloseRound(to.corners[v], indices);
    }
  }

  /// Where the picture's ends meet, its corners are doubled: it goes on there, instead of back.
  static void CloseRound(std::vector<Mesh::Vertex>& corners, std::vector<uint32_t>& indices) {
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
      float most = 0;
      for (size_t k = i; k < i + 3; ++k) most = std::max(most, corners[indices[k]].Uv.x);
      for (size_t k = i; k < i + 3; ++k)
        if (most - corners[indices[k]].Uv.x > 0.5f) {
          Mesh::Vertex again = corners[indices[k]];
          again.Uv.x += 1;
          indices[k] = uint32_t(corners.size());
          corners.push_back(again);
        }
    }
  }
};

// ---- Putting it together

void DressedFigure::OnCreated() {
  m_animator = GetObject().Get<Animator>(), m_ik = GetObject().Get<FullBodyIK>();
  Materials = {FigurePaint()};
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
  const auto parts = FindShownParts(GetObject());
  m_body = MakeBody(parts);
  m_seenByItself = m_hasOwnEyes ? MakeBody(parts, true) : nullptr;
  m_print = nullptr, m_paints.clear();
  for (auto* part : parts)
    if (!m_print) m_print = PrintOn(*part);
}

/// A picture on the clothes is painted like the rest.
const std::vector<MaterialPtr>& DressedFigure::GetPaints() const {
  const MaterialPtr paint = IsFine ? WithInside(Materials[0]) : Materials[0];
  if (m_paints.empty() || m_paints[0] != paint) {
    m_paints = {paint};
    if (m_print) m_paints.push_back(PaintWith(m_print, paint));
  }
  return m_paints;
}

MeshPtr DressedFigure::MakeBody(std::span<const PartRenderer* const> parts, bool isOwnSight) const {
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

  Look look{.isOwnSight = isOwnSight, .saddleWay = m_rig.GetSaddleWay(), .all = {}, .key = {}};
  Note(look.key, IsFine), Note(look.key, isOwnSight);
  for (auto* part : parts) look.Add(GetObject(), *part, pieceOf);

  auto& known = KnownBodies()[look.key];
  if (auto body = known.lock()) return body;
  std::erase_if(KnownBodies(), [&](auto& one) { return one.first != look.key && one.second.expired(); });
  const auto body = look.MakeBody(IsFine);
  KnownBodies()[look.key] = body;
  return body;
}

void DressedFigure::ReadRig() const {
  m_rig = {};
  const auto placeOf = [&](const Object* object) {
    return object ? Vec3(PlaceWithin(*object, GetObject())[3]) : Vec3(0);
  };
  for (size_t role = 0; m_animator && role < HumanBones; ++role)
    m_rig.joints[role] = placeOf(m_animator->GetSkeleton(HumanBone(role)));
  Object* hips = GetObject().Find("oModel/Hips");
  if (auto* sole = hips ? hips->FindByName("DownPos") : nullptr) m_rig.sole = placeOf(sole).y;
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

const MeshPtr& DressedFigure::GetBody() const {
  if (m_isStale) PutTogether();
  return m_body;
}

// ---- Movement

const Pose& DressedFigure::GetPose() const {
  if (m_isStale) PutTogether();
  if (!std::exchange(m_isPosed, true)) {
    m_pose = MakePose(m_rig);
    FoldArmpits(m_rig, m_pose);
  }
  return m_pose;
}

Vec3 DressedFigure::GetEyes() const {
  constexpr Vec3 FromNeck{0, 0.12f, 0.08f};
  const Vec3 eyes = GetPose()[+HumanBone::Head] * (m_rig.joints[+HumanBone::Head] + FromNeck);
  return Vec3(GetObject().GetShownWorld() * Vec4(eyes, 1));
}

Pose DressedFigure::MakePose(const FigureRig& rig) const {
  if (m_animator && m_animator->GetState() == "Run") return RunningPose(rig, m_movement);
  if (rig.hasBike && m_ik && m_ik->Weight > 0) return RidingPose(rig, m_movement, m_gesture.Now());
  if (!m_animator) return {};
  return IsDirected() ? StandingPose(rig, m_gesture.Now()) : StandingPose(rig);
}

/// On climbs and in sprints riders stand up now and then.
void DressedFigure::ChooseState(float seconds) {
  constexpr float Between = 9;
  m_untilChoice -= seconds;
  const std::string& state = m_animator->GetState();
  const bool isStill = m_movement.speed < 0.3f, wasStill = state.ends_with("_OnBike");
  if (state == "Stand" || state == "Run" || state == "Off Bike") return;
  const bool isSprint = m_cadence > 0.5f && m_movement.effort > (m_movement.slope >= 3 ? 1.2f : 1.5f);
  m_wasSprint = m_wasSprint && isSprint;
  if (isSprint && !m_wasSprint && state == "Ride") {  // at once, and always
    m_wasSprint = true;
    m_untilChoice = Between;
    return void(m_animator->CrossFade("Dance"));
  }
  if (m_untilChoice > 0 && isStill == wasStill) return;
  m_untilChoice = Between;
  const std::string_view still = m_animator->HasState("Male_OnBike") ? "Male_OnBike" : "Female_OnBike";
  if (isStill) return void(m_animator->CrossFade(still));
  if (state != "Ride") return void(m_animator->CrossFade("Ride"));
  m_animator->Play("Ride");  // the dice once more
  const int dice = m_animator->GetInteger("random");
  const float slope = m_movement.slope, effort = m_movement.effort;
  if (m_cadence < 0.5f || effort < 0.5f) return;
  if (effort > 1.5f && dice < 80)
    m_animator->CrossFade("Dance");
  else if (slope >= 10 && dice < 45)
    m_animator->CrossFade("ClimbDance10p");
  else if (slope >= 3 && dice < 25)
    m_animator->CrossFade("ClimbDance3p");
}

static constexpr float TURN = 2 * 3.14159265f, WHEEL = 0.34f;
static void TurnOn(float& angle, float by) { angle = std::fmod(angle + by, TURN); }

/// As far as its states go by, and "BikeSpeed" lets the bicycle roll.
void DressedFigure::FollowStates(float seconds) {
  constexpr float Usual = 8, Cadence = 1.4f;  // m/s, and turns a second that go with it
  m_gesture.Follow(*m_animator, seconds);
  const float pace = m_animator->GetFloat("BikeSpeed") * m_animator->GetSpeed();
  Movement& now = m_movement;
  now.speed = Usual * std::clamp(pace, 0.f, 1.f), now.effort = 0.6f, now.cadence = Cadence * pace;
  TurnOn(now.crank, now.cadence * TURN * seconds);
  TurnOn(now.wheel, Usual * pace / WHEEL * seconds);
  if (!m_ik) return;
  now.hands = m_ik->Hands, now.feet = m_ik->Feet;
  now.outOfSaddle += (1 - m_ik->LeftThigh - now.outOfSaddle) * std::min(seconds / 0.35f, 1.f);
}

void DressedFigure::OnFrame() {
  const float seconds = Clock::FrameTime();
  if (!m_animator || m_isPartOfAnother || seconds <= 0) return;
  if (IsDirected()) {
    FollowStates(seconds);
  } else if (m_animator->GetState() == "Stand") {
    return;
  } else {
    MoveOn(seconds);
  }
  m_isPosed = false;
  if (!m_animator->GetFollowed().empty()) PlaceFollowed();
}

void DressedFigure::MoveOn(float seconds) {
  Movement& now = m_movement;
  const auto follow = [&](float& value, float target, float seconds0) {
    value += (target - value) * std::min(seconds / seconds0, 1.f);
  };
  now.speed = m_animator->GetFloat("speed") / 3.6f;
  follow(now.effort, m_animator->GetFloat("power") / 100, 0.5f);
  follow(now.slope, m_animator->GetFloat("slope"), 0.5f);
  follow(now.steer, std::clamp(m_animator->GetFloat("turn_axis") * 0.4f, -9.f, 9.f), 0.3f);

  const float rate = m_animator->GetFloat("freq") / 60;
  if (m_animator->GetState() == "Run") {
    // Steps a minute, or what people take at that speed when nobody counts.
    const float usual = now.speed > 0.1f ? (1.45f + 0.32f * now.speed) : 0;
    follow(m_cadence, now.speed > 0.1f && rate > 0.5f ? rate : usual, 0.4f);
    now.cadence = m_cadence / 2;
    TurnOn(now.stride, now.cadence * TURN * seconds);
  } else {
    ChooseState(seconds);
    const bool isPushing = now.speed > 0.3f && m_animator->GetFloat("power") > 0;
    follow(m_cadence, rate > 0 ? rate : isPushing ? 1.4f : 0, 0.35f);
    now.cadence = m_cadence;
    TurnOn(now.crank, m_cadence * TURN * seconds);
    TurnOn(now.wheel, now.speed / WHEEL * seconds);
    follow(now.outOfSaddle, m_ik ? 1 - (m_ik->LeftThigh + m_ik->RightThigh) / 2 : 0, 0.35f);
  }
}

void DressedFigure::PlaceFollowed() const {
  const Pose& pose = GetPose();
  for (auto& [bone, place] : m_animator->GetFollowed())
    if (place) place->SetPosition(pose[+bone] * m_rig.joints[+bone]);
}

void DressedFigure::AddTo(World3D& world) const {
  if (m_isPartOfAnother) return;
  const Pose& pose = GetPose();
  std::array<Mat4, PIECES> bones;
  for (size_t i = 0; i < PIECES; ++i) bones[i] = Mat4(pose[i].turn), bones[i][3] = Vec4(pose[i].shift, 1);
  Mat4 ground;
  Particulars own = GetParticulars(Tint, ground);
  own.Bones = bones;
  const bool fades = !m_hasOwnEyes && IsFading();
  own.IsOnlyShadow = m_hasOwnEyes || fades;
  world.Add(m_body, GetPaints(), GetObject().GetShownWorld(), own);
  if (!own.IsOnlyShadow) return;
  own.IsOnlyShadow = false, own.Ground = nullptr;
  std::vector<MaterialPtr> paints = GetPaints();
  if (fades)
    for (auto& paint : paints) paint = With(paint, {"TRANSPARENT_ON", "ONE_BODY_ON"});
  world.Add(fades ? m_body : m_seenByItself, paints, GetObject().GetShownWorld(), own);
}

bool DressedFigure::IsFading() const {
  constexpr float Close = 3;  // metres
  const auto* eye = FadesNearEye ? Camera::GetMain() : nullptr;
  return eye && glm::distance(eye->GetObject().GetShownPosition(), GetObject().GetShownPosition()) < Close;
}

void DressedFigure::Sign(Fingerprint& look) const {
  Model::Sign(look);
  if (m_isStale) PutTogether();
  look.Add(m_body.get(), m_movement.crank, m_movement.wheel, m_movement.stride, m_isPartOfAnother);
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

void DressedFigure::ShowPart(int slot, bool isSeen) {
  auto* part = GetObject().Find("oModel/Mesh/" + NameOfSlot(slot));
  auto* shape = part ? part->Get<PartRenderer>() : nullptr;
  if (!shape || shape->IsEnabled() == isSeen) return;
  shape->SetEnabled(isSeen);
  Renew();
}

void FullBodyIK::Describe(Description<FullBodyIK>&) {}
void DressedFigure::Describe(Description<DressedFigure>& type) {
  type.Base<Model>().Offers<&DressedFigure::IsFine, &DressedFigure::Renew>();
}
static const Registered<FullBodyIK, DressedFigure> registered;

}  // namespace vorlix
