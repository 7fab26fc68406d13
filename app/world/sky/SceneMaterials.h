// Small components with which scenes set up their materials and lights once, when they're made.
#pragma once
#include <optional>

#include "app/world/sky/DayNight.h"
#include "engine/render/CommandBuffer.h"

namespace vorlix {

/// Picks one of several materials for its object: what an advertising board shows.
class M_ShaderChoiseMaterial : public Component {
 public:
  std::vector<MaterialPtr> _Materials;
  /// A number that isn't in the list changes nothing.
  void SetIndex(int index);
  /// Boards count from 1 and begin anew after the last.
  void SetSortIndex(int index);
  static void Describe(Description<M_ShaderChoiseMaterial>& type);
};

/// On the print of a board: shows one picture or the other, by its number.
class ChangePrefabFromDatapoolProcess : public Component {
 public:
  int SortIndex = 0;
  /// Boards stand below an object of that name.
  bool CheckParentIsAD() const;
  void ChoiseMat();
  static void Describe(Description<ChangePrefabFromDatapoolProcess>& type);
};

class M_ShaderSetRandomMaterial : public M_ShaderChoiseMaterial {
 public:
  int RandomIndex = 0;
  void OnStarted() override;
  static void Describe(Description<M_ShaderSetRandomMaterial>& type) { type.Base<M_ShaderChoiseMaterial>(); }
};

/// On "Main" of a ride's scene. From High quality on roads, leaves and water are finer, and open shapes show their
/// insides. A pass before any camera draws says so to all shaders.
class QualityShaderControl : public Component {
 public:
  class Pass {
   public:
    void Execute(CommandBuffer& cmd, int quality) const;
  };
  void Create() { m_pass.emplace(); }
  /// Nothing to do unless the quality has changed.
  void AddRenderPasses();

  void OnCreated() override { Create(), AddRenderPasses(); }
  void OnFrame() override { AddRenderPasses(); }
  static void Describe(Description<QualityShaderControl>&) {}

 private:
  std::optional<Pass> m_pass;
  int m_quality = -1;
};

/// On "Main" of a ride's scene. Names what a ride may show for the first time when it's long under way. It's drawn once
/// while the ride is loading: a new shader takes a third of a second.
class ShaderIncludes : public Component {
 public:
  std::vector<MaterialPtr> shaders, figures;  // figures have limbs
  /// Those, and all that's there now.
  static void WarmUp(const Object& main);
  static void Describe(Description<ShaderIncludes>& type);
};

/// Fireworks: a while of them, then a while of dark. Beside the `Particles` of its rockets.
class FireworkController : public Component {
 public:
  float activationInterval = 10, deactivationInterval = 15;  // seconds
  void OnStarted() override { m_timer = activationInterval; }
  void OnFrame() override;
  static void Describe(Description<FireworkController>& type);

 private:
  float m_timer = 0;
};

/// A bright colour as an editor shows it: one of eight bits, and how many stops brighter it is.
struct HdrColour {
  uint8_t Red = 0, Green = 0, Blue = 0;
  float Alpha = 1, Exposure = 0;
};
HdrColour DecomposeHdrColor(Colour linear);

/// Sets one number of its object's material, which may differ from one kind of device to the other.
class M_Shader_Playform_Setfloat : public Component {
 public:
  std::string Key = "_Metallic";
  float WinValue = 0, IOSValue = 0, AndValue = 0;
  void OnStarted() override;
  static void Describe(Description<M_Shader_Playform_Setfloat>& type);
};

/// Makes its object's material glow.
class M_ShaderSetHDREmissionColor : public Component {
 public:
  std::string PropertyName = "_EmissionColor";
  StyleColour HDRColor;
  float HDRIntensity = 0;  // stops
  void Set();
  static void Describe(Description<M_ShaderSetHDREmissionColor>& type);
};

/// The same as soon as it's made.
class C_SetHDREmissionColor : public Component {
 public:
  StyleColour _Color;
  float WinIntensity = 0, MobileIntensity = 0;  // stops; a computer takes the first
  void OnStarted() override;
  static void Describe(Description<C_SetHDREmissionColor>& type);
};

/// The three lights of a podium.
class Leaderboard_stage_general : public Component {
 public:
  Ref<Light> HeadSpot, FrontDirectional, LeftDirectional;
  void OnStarted() override;
  static void Describe(Description<Leaderboard_stage_general>& type);
};
class Leaderboard_stage_topTthree : public Leaderboard_stage_general {
 public:
  static void Describe(Description<Leaderboard_stage_topTthree>& type) { type.Base<Leaderboard_stage_general>(); }
};

/// The third light of the stage in the lobby and behind the sign-in.
class Light_lobby_control : public Component {
 public:
  Ref<Light> Light_3;
  void OnStarted() override;
  static void Describe(Description<Light_lobby_control>& type);
};
class Light_login_control : public Light_lobby_control {
 public:
  static void Describe(Description<Light_login_control>& type) { type.Base<Light_lobby_control>(); }
};

}  // namespace vorlix
