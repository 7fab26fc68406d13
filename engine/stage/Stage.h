// A small place in the world that a page shows: models in their own light, seen by one camera.
#pragma once
#include "engine/render/World3D.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Riders and what belongs to them, apart from the scenes that they stand in.
constexpr int AvatarLayer = 10;

/// A body at its object's place.
class StageModel : public Component {
 public:
  MeshPtr Body;
  std::vector<MaterialPtr> Materials;

  /// Those that can be seen, in no order.
  static const std::vector<StageModel*>& GetShown();
  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<StageModel>& type);
};

/// A lamp with a place beside whoever stands in the light.
struct StageLamp {
  Vec3 place{0, 2, 2};
  StyleColour colour;
  float intensity = 1, range = 6;
  static void Describe(Description<StageLamp>& type);
};

class StageLight : public Component {
 public:
  Daylight GetDaylight() const;
  static void Describe(Description<StageLight>& type);

 private:
  Vec3 m_direction{0.4f, -0.8f, -0.5f};
  StyleColour m_sun, m_above, m_below;
  std::vector<StageLamp> m_lamps;
};

class StageCamera : public Component {
 public:
  float FieldOfView = 35;  // degrees from the lower to the upper edge
  Colour Background{0, 0, 0, 0};
  int Layer = AvatarLayer;

  /// What it sees now, by the light that's there.
  void Draw(const RenderTarget& target) const;
  static void Describe(Description<StageCamera>& type);
};

/// Shows what a camera sees. It's drawn anew only when something there has moved.
class StageView : public Graphic {
 public:
  void SetCamera(StageCamera* camera) { m_camera = camera; }
  void Sign(Signature& signature) const override;
  void Draw(Canvas2D& canvas, const Rect& area) override;
  static void Describe(Description<StageView>& type);

 private:
  Ref<StageCamera> m_camera;
  std::unique_ptr<RenderTarget> m_picture;
};

}  // namespace vorlix
