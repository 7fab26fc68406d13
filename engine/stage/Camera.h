// Cameras on objects: the one behind the pages, and others that draw into pictures.
#pragma once
#include "engine/render/World3D.h"
#include "engine/scene/Object.h"

namespace vorlix {

/// Looks along its object's z.
///
///   auto& camera = Object::Make("Main Camera").Add<Camera>();
///   camera.IsMain = true;                                   // its picture lies behind the pages
class Camera : public Component {
 public:
  float FieldOfView = 60;      // degrees from the lower to the upper edge
  float OrthographicSize = 0;  // above 0: half the height in metres, without perspective
  float Aspect = 0;            // above 0: width by height, whatever its picture is like
  float NearPlane = 0.1f, FarPlane = 3000;
  uint32_t Layers = ~0u;             // a bit for each layer that it sees
  std::optional<Colour> Background;  // instead of the sky; may be transparent
  bool IsMain = false;
  std::shared_ptr<RenderTarget> Picture;  // drawn into it with every picture of the screen, and nowhere else

  /// The newest active one that is main; null when there's none.
  static Camera* GetMain();
  static const std::vector<Camera*>& GetShown();

  Camera3D GetLens() const;
  float GetAspect() const;  // of its picture: width by height
  /// Where a point of the world is on the screen: x and y from 0 at the lower left to 1 at the upper right corner, z
  /// the distance ahead; negative is behind.
  Vec3 ToView(Vec3 world) const;
  Vec3 ToWorld(Vec3 view) const;
  /// What it sees now, with the pages that stand in the world.
  void Draw(const RenderTarget& target) const;

  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<Camera>& type);
};

/// The field of view, in degrees, of a picture that many times as high in which everything is as large as before.
float WidenView(float fieldOfView, float times);

/// All that can be seen, gathered once for all pictures of a frame.
class SeenWorld {
 public:
  /// While one exists, cameras share what was gathered. The screen has one while it draws.
  SeenWorld();
  ~SeenWorld();
  SeenWorld(const SeenWorld&) = delete;
  static World3D& Get();
  /// While a scene is loading: makes ready what its first pictures need, and what comes `later`, some of it on figures.
  static void WarmUp(std::span<const MaterialPtr> later = {}, std::span<const MaterialPtr> laterFigures = {});
};

}  // namespace vorlix
