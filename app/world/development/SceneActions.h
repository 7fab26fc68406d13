// Small things that happen in a scene: drops that splash, a rider who takes what lies on his way.
#pragma once
#include "app/core/helpers/M_Thread.h"
#include "app/ui/TouchBall.h"
#include "engine/scene/Child.h"
#include "engine/stage/Animator.h"
#include "engine/stage/Particles.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// Beside particles: where one of them meets the ground there's a splash of its colour.
class ParticleCollider : public Component {
 public:
  Ref<Object> WavePos;  // what comes of it stands there
  Ref<Particles> Wave, Dead;
  Ref<Object> WavePrefab;  // is copied for each of them
  Ref<Object> ThisWave;    // the newest copy

  void OnStarted() override;
  static void Describe(Description<ParticleCollider>& type);

 private:
  void OnCollision(Vec3 place);
};

/// What he touches is gone, and the effect shows where it was.
class PlayerAction : public Component {
 public:
  Ref<Object> EatEffect;
  void OnCreated() override;
  static void Describe(Description<PlayerAction>& type);

 private:
  void Eat(Object* other);
};

/// A figure rides as fast as `GameData::SpeedKM` says, on level ground and with an even effort.
class C_RiderContror : public Component {
 public:
  Ref<Animator> _Ani;
  void OnFrame() override;
  static void Describe(Description<C_RiderContror>& type) { type.Offers<&C_RiderContror::_Ani>(); }
};

/// A rider goes round and round, over a ring of coins. When he has them all, there are new ones.
class CoinRound : public Component {
 public:
  Ref<Object> Rider;
  float Radius = 3, Speed = 14;  // metres, km/h
  int Coins = 12;

  int CountCoins() const { return int(m_coins->GetChildren().size()); }
  void OnCreated() override { m_coins = Object::Make("Coins", &GetObject()); }
  void OnStarted() override;
  void OnFixedStep() override;
  void OnDisabled() override;
  static void Describe(Description<CoinRound>& type);

 private:
  void LayCoins();
  Ref<Object> m_coins;
  float m_way = 0;  // radians
};

/// Counts on a thread of its own how often it could do something, and says so on its page.
class WorkCounter : public Component {
 public:
  void Switch();
  int GetPasses() const { return m_passes; }
  void OnFrame() override;
  static void Describe(Description<WorkCounter>& type);

 private:
  Child<Text> m_text{this, "Passes"};
  std::atomic<int> m_passes = 0;
  M_Thread m_worker;
};

/// Somebody comes and waves. What his animator does at the end of that takes him away.
class ShortVisit : public Component {
 public:
  float Length = 4;  // seconds
  void Come();
  void OnStarted() override { Come(); }
  static void Describe(Description<ShortVisit>& type);

 private:
  Step Wave();
  Ref<Object> m_guest;
  Step m_visit;
};

/// For figures that need no clip of their own.
class PlayAnimationClip : public Component {
 public:
  static void Describe(Description<PlayAnimationClip>&) {}
};

}  // namespace vorlix
