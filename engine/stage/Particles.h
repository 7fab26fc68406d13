// Many small things that come and go: dust, spray, sparks, smoke.
#pragma once
#include <functional>
#include <random>

#include "engine/base/Action.h"
#include "engine/stage/Model.h"
#include "engine/ui/Style.h"

namespace vorlix {

/// They leave its object along its z and then keep their places in the world, whatever the object does. All of them are
/// drawn in one call.
///
///   <Object name="Dust" component="Particles" Rate="0" RateOverDistance="3" Life="1.2" Size="0.1" Growth="5"/>
class Particles : public Visible {
 public:
  static constexpr size_t Most = 512;  // that live at a time
  struct Particle {
    Vec3 Position{0}, Velocity{0};  // as they're drawn, metres and metres a second
    float Age = 0, Life = 1;        // seconds
    float Size = 0.1f;              // metres from its middle to its edge, when it was new
    Colour Tint;
  };

  // What comes
  float Rate = 10;             // new ones a second
  float RateOverDistance = 0;  // and for each metre that the object moves
  int Burst = 0;               // at once when it begins to play
  float Radius = 0;            // metres around the object within which they begin
  StyleColour StartColour;
  std::vector<StyleColour> Colours;  // one of them for each burst, in place of that
  Ref<Particles> Then;               // it bursts where one of these ends
  // How long and which way they go
  float Life = 1;
  float Speed = 1;    // metres a second, give or take a quarter
  float Angle = 30;   // degrees of the cone that they fill; from 360 on they go everywhere
  float Gravity = 0;  // metres a second more downwards each second; less than 0 lets them rise
  float Carried = 0;  // share of the object's own speed that they take along
  float Drag = 0;     // share of its speed that each loses in a second, 0 to 1
  // How they look
  float Size = 0.1f;
  float Growth = 1;    // times its size at the end of its life
  float Trail = 0;     // seconds of its way over which one is drawn
  bool Glows = false;  // light of its own, in place of the daylight on it
  bool StartsPlaying = true;
  /// One that meets the ground is gone.
  Event<Vec3> MetGround;
  bool EndsOnGround = false;  // so it's with listeners anyway

  /// How high the ground is below a place, as it's drawn. The landscape knows; without it there's none.
  static inline std::function<std::optional<float>(Vec3 place)> GroundBelow;

  Particles();
  void Play();
  /// All stand still.
  void Pause() { m_state = Paused; }
  /// No more come; those that are there live on.
  void Stop() { m_state = Stopped; }
  void Clear() { m_live.clear(); }
  bool IsPlaying() const { return m_state == Playing; }
  int Count() const { return int(m_live.size()); }
  const std::vector<Particle>& GetParticles() const { return m_live; }
  /// In place of those that are there; what's more than fits is left out.
  void SetParticles(std::vector<Particle> particles);
  /// Some now, besides those that come by themselves.
  void Emit(int count);
  void BurstAt(Vec3 place);

  /// One that isn't seen: what draws them is made ready by it.
  static void AddSample(World3D& world);

  void OnEnabled() override;
  void OnFrame() override;
  void AddTo(World3D& world) const override;
  void Sign(Fingerprint& look) const override;
  static void Describe(Description<Particles>& type);

 private:
  void Move(float seconds);
  void EmitOverTime(float seconds);
  void EmitAt(Vec3 place, float age);

  enum { Stopped, Playing, Paused } m_state = Stopped;
  std::vector<Particle> m_live;
  std::minstd_rand m_dice;
  Vec3 m_lastPlace{0};
  Vec3 m_push{0};   // what new ones take along
  float m_due = 0;  // parts of the next one
  int m_edition = 0;
};

}  // namespace vorlix
