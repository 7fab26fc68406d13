#include "app/world/development/SceneActions.h"

#include "app/avatar/EquipmentManager.h"
#include "app/core/GameData.h"
#include "app/ui/SceneHelpers.h"
#include "app/world/crowd/PersonFigure.h"
#include "engine/base/Clock.h"
#include "engine/stage/GroundShadow.h"

namespace vorlix {

// ---- Drops

void ParticleCollider::OnStarted() { Get<Particles>()->MetGround.Add({this, &ParticleCollider::OnCollision}); }

static bool IsSame(const Colour& a, const Colour& b) {
  const Vec4 apart = Vec4(a.r, a.g, a.b, a.a) - Vec4(b.r, b.g, b.b, b.a);
  return glm::dot(apart, apart) < 1e-10f;
}

static void Restart(Object& effect) { effect.SetActive(false), effect.SetActive(true); }

void ParticleCollider::OnCollision(Vec3 place) {
  const StyleColour own = Get<Particles>()->StartColour;
  if (WavePos) WavePos->SetWorldPosition(place);
  if (Dead && !IsSame(Dead->StartColour, own)) {
    Dead->StartColour = own;
    if (Wave) Wave->StartColour = own, Restart(Wave->GetObject());
  }
  if (!WavePrefab || !WavePos) return;
  ThisWave = WavePrefab->Copy(WavePos.Get());
  ThisWave->SetPosition(Vec3(0));
  for (auto* particles : ThisWave->GetAllBelow<Particles>(true)) particles->StartColour = own;
  ThisWave->SetActive(true);
}

// ---- Taking things

void PlayerAction::OnCreated() { Get<TouchBall>()->Entered.Add({this, &PlayerAction::Eat}); }

void PlayerAction::Eat(Object* other) {
  if (EatEffect) EatEffect->SetWorldPosition(other->GetWorldPosition()), Restart(*EatEffect);
  other->Destroy();
}

void C_RiderContror::OnFrame() {
  if (!_Ani) _Ani = GetObject().GetBelow<Animator>();
  if (!_Ani) return;
  _Ani->SetFloat("speed", GameData::SpeedKM);
  _Ani->SetFloat("slope", 0), _Ani->SetFloat("power", 100);
}

void CoinRound::OnStarted() {
  constexpr float Cadence = 80;
  if (!Rider) return;
  Rider->Add<GroundShadow>();
  auto* figure = EquipmentManager::CreateRiderModel(1, 1, 1, {}, true, Rider.Get(), true);
  figure->Get<Animator>()->SetFloat("freq", Cadence);
}

void CoinRound::LayCoins() {
  constexpr float FullTurn = 6.2831853f, Size = 0.16f, Thick = 0.04f, High = 0.45f;
  static const MeshPtr shape = MeshBuilder()
                                   .Paint({0.96f, 0.74f, 0.18f})
                                   .At({-Thick / 2, 0, 0}, {0, 0, -90})
                                   .Cone(Size, Size, Thick, 16)
                                   .Finish();
  for (int i = 0; i < Coins; ++i) {
    const float angle = m_way + FullTurn * (float(i) + 0.5f) / float(Coins);
    Object& coin = Object::Make("Coin", m_coins.Get());
    coin.SetPosition({std::sin(angle) * Radius, High, std::cos(angle) * Radius});
    coin.SetAngles({0, glm::degrees(angle), 0});
    coin.Add<Model>().Body = shape;
    coin.Add<TouchBall>().Radius = Size;
  }
}

void CoinRound::OnFixedStep() {
  if (!Rider) return;
  GameData::SpeedKM = Speed;
  m_way += Speed / 3.6f / Radius * Clock::FixedStep;
  Rider->SetPosition({std::sin(m_way) * Radius, 0, std::cos(m_way) * Radius});
  Rider->SetAngles({0, glm::degrees(m_way) + 90, 0});
  if (m_coins->GetChildren().empty()) LayCoins();
}

void CoinRound::OnDisabled() { GameData::SpeedKM = 0; }

// ---- A guest

void ShortVisit::Come() {
  if (!m_guest) {
    m_guest = PersonFigure::Make("Man_summer", GetObject(), Vec3(0));
    auto& animator = *m_guest->Get<Animator>();
    animator.AddState("Stand", {std::make_shared<ExitAnimInit>(), std::make_shared<ExitAnimIdle>()});
    animator.AddState("Wave", {std::make_shared<ExitAnimClose>()});
  }
  m_visit.Stop();  // who is still there waves on
  m_visit = Wave();
}

Step ShortVisit::Wave() {
  m_guest->SetActive(true);
  m_guest->Get<Animator>()->Play("Wave");
  co_await Seconds(Length);
  m_guest->Get<Animator>()->Play("Stand");
}

// ---- Work

void WorkCounter::Switch() {
  if (m_worker.RunFlag) return m_worker.StopThread();
  M_Thread::Func_Arguments(int(m_passes));
  m_worker.ThreadAction = [this] {
    ++m_passes;
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  };
  m_worker.StartThread();
}

void WorkCounter::OnFrame() { m_text->SetText(fmt::format("{} passes", int(m_passes))); }

// ---- For templates

void ParticleCollider::Describe(Description<ParticleCollider>& type) {
  using T = ParticleCollider;
  type.Needs<Particles>().Offers<&T::WavePos, &T::Wave, &T::Dead, &T::WavePrefab, &T::ThisWave>();
}
void PlayerAction::Describe(Description<PlayerAction>& type) {
  type.Needs<TouchBall>().Offers<&PlayerAction::EatEffect>();
}
void CoinRound::Describe(Description<CoinRound>& type) {
  using T = CoinRound;
  type.Offers<&T::Rider, &T::Radius, &T::Speed, &T::Coins, &T::CountCoins>();
}
void WorkCounter::Describe(Description<WorkCounter>& type) {
  type.Offers<&WorkCounter::Switch, &WorkCounter::GetPasses>();
}
void ShortVisit::Describe(Description<ShortVisit>& type) { type.Offers<&ShortVisit::Length, &ShortVisit::Come>(); }
static const Registered<ParticleCollider, PlayerAction, C_RiderContror, CoinRound, WorkCounter, PlayAnimationClip,
                        ShortVisit>
    registered;

}  // namespace vorlix
