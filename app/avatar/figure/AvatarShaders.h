// How people and what they ride are painted: each shader by its name, with a finer version for good computers, a plain
// one, and one that looks the same in any light.
#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// Of dressed figures; shared by all.
const MaterialPtr& FigurePaint();

/// On a figure or a machine: from High quality on, it and all below it are painted with the finer version.
class HighShaderProcess : public Component {
 public:
  void OnCreated() override;
  /// The same at any quality, for those who make scenes.
  void SetEditorHighShader();
  /// A material as figures wear it at the chosen quality.
  static MaterialPtr AsWorn(const MaterialPtr& material);
  /// The other way round.
  static void ChangeLowShader(Material& material, const std::string& shaderName);
  static void Describe(Description<HighShaderProcess>& type);
};

/// What its object and all below it show looks the same in any light: screens, and figures on a stage.
class NoAmbientProcess : public Component {
 public:
  static void Apply(const Object& object);
  void OnStarted() override { Apply(GetObject()); }
  static void Describe(Description<NoAmbientProcess>&) {}
};

}  // namespace vorlix
