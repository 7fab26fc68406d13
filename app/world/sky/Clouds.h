// Banks of cloud in the valleys, as a rider sees them who is above.
#pragma once
#include "engine/stage/Model.h"

namespace vorlix {

/// On the model of a bank. It has materials of its own, whose "_CloudCover" says how closed it is.
class VorlixCloud_Mesh : public Component {
 public:
  float targetCloudCover = 0;  // as it was made
  Vec3 Low{0}, High{0};        // the box around it, as it stands

  void SetCover(float cover);
  /// What the hour does to it: its light, how closed it is, and the sun's colour on its heads and on its sides.
  void SetInfluence(float brightness, float opacity, Colour top, Colour sides);

  void OnCreated() override;
  void OnDestroyed() override;
  static void Describe(Description<VorlixCloud_Mesh>&) {}
};

/// A part of the weather, on the same object. Shows the banks below the rider and near him.
class VorlixCloud_MeshManager : public Component {
 public:
  /// Null in a scene without weather.
  static VorlixCloud_MeshManager* Instance();
  void AddCloudMeshes(VorlixCloud_Mesh* mesh) { CloudMeshes.emplace_back(mesh); }
  void RemoveCloudMeshes(VorlixCloud_Mesh* mesh);
  void CheckPlayerHeight();
  /// How closed a bank looks from so far above it and away from it; less than 0: it's hidden.
  static float CoverAt(float above, float away, float targetCover);
  void UpdateGaiaInfluence();
  void StartModule() {}
  void EndModule() { CloudMeshes.clear(); }

  // How much of the hour's light and colour they take on, 0 to 1
  float m_cloudOpacity = 0.7f, m_cloudDomeBrightness = 0.7f, m_sunToColorTop = 1, m_sunToColorBottom = 0.5f;

  static void Describe(Description<VorlixCloud_MeshManager>& type);

 private:
  std::vector<Ref<VorlixCloud_Mesh>> CloudMeshes;
};

}  // namespace vorlix
