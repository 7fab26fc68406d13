// Draws the 3D world: what it's given each frame, as a camera sees it under a sky.
#pragma once
#include <array>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/render/Daylight.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTarget.h"

namespace vorlix {

/// Looks along its own z with y up.
struct Camera3D {
  Vec3 Position{0, 0, 0};
  Quat Rotation{1, 0, 0, 0};
  float FieldOfView = 60;      // degrees from the lower to the upper edge
  float OrthographicSize = 0;  // above 0: half the height in metres, without perspective
  float Aspect = 0;            // above 0: width by height, whatever the picture is like
  float Near = 0.1f, Far = 1000;
  uint32_t Layers = ~0u;             // a bit for each layer that it sees
  std::optional<Colour> Background;  // instead of the sky; may be transparent

  /// From the world to the device's clip space, for pages that stand in the world.
  Mat4 ToClip(float aspect) const;
  /// x and y from 0 at the lower left to 1 at the upper right corner, z the distance ahead: negative is behind.
  Vec3 ToView(Vec3 world, float aspect) const;
  Vec3 ToWorld(Vec3 view, float aspect) const;
};

/// The sides of what a camera sees, pointing inwards.
struct Frustum {
  std::array<Vec4, 5> Sides;
  explicit Frustum(const Mat4& toClip);
  bool Sees(Vec3 centre, float radius) const;
};

/// Many copies of one mesh that stay where they are: trees, posts, a crowd. Those out of sight cost next to nothing,
/// and fields of the same mesh and materials are drawn together.
class MeshField {
 public:
  struct Copy {
    Mat4 Place{1};
    Colour Tint;
  };
  MeshField(MeshPtr mesh, std::vector<MaterialPtr> materials, const std::vector<Copy>& copies, int layer = 0);
  void SetCopies(const std::vector<Copy>& copies);

 private:
  friend class World3D;
  MeshPtr m_mesh;
  std::vector<MaterialPtr> m_materials;
  int m_layer;
  std::vector<float> m_data;  // as the device takes it
  std::vector<Vec4> m_balls;  // around each copy: centre and radius
  Vec4 m_ball{0, 0, 0, 0};    // around all
};

/// What's particular to one thing, beside its shape, materials and place.
struct Particulars {
  int Layer = 0;
  Colour Tint;
  /// For a mesh whose corners name bones: where each has moved them, seen from the thing's own place.
  std::span<const Mat4> Bones = {};
  float Sun = 1;  // how much of it arrives there: less in the shade of a tree
  /// Where it stands: it throws its shadow flat onto that place's ground, as long as it's near.
  const Mat4* Ground = nullptr;
  bool IsOnlyShadow = false;  // nothing else is seen of it
};

/// Materials name shaders as pages do. Those for things in the world: "Lit" is the usual one; "Figure" for people and
/// machines, "Leaves" for crowns in facets, "Facets" for rocks and far hills, "Water", and "Shadow" for a soft blot.
/// Keywords: TRANSPARENT_ON (drawn last, from back to front), with it ONE_BODY_ON (through a thing one sees what's
/// behind it, but no other side of its own), CUTOUT_ON (holes where alpha is below a half), TWO_SIDED_ON.
///
/// A shader of one's own knows `uv`, `tint`, `position` and `normal` in the world, `eye`, `toSun` and `seconds`.
/// Colours are given as they're seen; light falls on them last:
///
///   Lit(colour)  Lit(colour, n)     sun, sky and lamps, on a surface that looks along n
///   LitLeaves(colour, n)            light also comes through
///   LitGround(colour, arrives)      flat ground, where so much of the sun gets through what stands around
///   LitFigure(colour)               with an edge of sky light
///   LitBy(colour, light)            light of one's own making, from Ambient(up), sun, sunHere and Lamps(n)
///   lamplight = vec3(…)             set before one of these: what lamps add that aren't among the daylight's
///   Facet()                         where the triangle looks: facets on meshes that share corners
///   Grain(metres)                   three kinds of noise, fine, rough and wide, that repeat after so many metres
///
///   Shaders::Register("Rock", "vec4 Paint() { return Lit(tint * (0.8 + 0.4 * Grain(6.0).y), Facet()); }");
///
/// A shader's second text may move corners: its `void Place()` changes `position`, `normal`, `uv` and `tint` and knows
/// `corner`, as it stands in the mesh, and `foot`, where the thing stands:
///
///   Shaders::Register("Reeds", "vec4 Paint() { return Lit(tint); }",
///                     "void Place() { position.x += sin(seconds * 2.0 + foot.x) * 0.1 * corner.y; }");
///
/// Drawing:
///
///   world.Begin();
///   world.Add(mesh, {material}, place);
///   world.Draw(target, camera, daylight);   // once or more: other cameras, other targets
///   target.Finish();                        // then come the pages
class World3D {
 public:
  World3D();
  ~World3D();

  void Begin();
  void Add(const MeshPtr& mesh, std::span<const MaterialPtr> materials, const Mat4& place, const Particulars& own = {});
  void Add(const MeshPtr& mesh, const MaterialPtr& material, const Mat4& place, const Particulars& own = {}) {
    Add(mesh, std::span(&material, 1), place, own);
  }
  /// Moved as a whole, as when the world's origin has.
  void Add(std::shared_ptr<const MeshField> field, Vec3 offset = {0, 0, 0});
  void Draw(const RenderTarget& target, const Camera3D& camera, const Daylight& daylight);

  struct Counts {
    int Calls = 0, Triangles = 0;
  };
  Counts Count() const;  // of the last drawing
  struct Meeting {
    float Distance = 0;
    Vec3 Normal{0};
  };
  /// Where a ray first meets something that one can't see through; none within that distance.
  std::optional<Meeting> Meet(Vec3 from, Vec3 way, float farthest) const;
  /// Widens a box until all of that lies in it.
  void Enclose(Vec3& low, Vec3& high) const;
  /// Draws one of each kind out of sight, by day and by lamplight: the first use of a shader takes up to 0.3 s, and
  /// that belongs into the time while a scene is loading.
  void WarmUp(const RenderTarget& target);
  /// Chooses and sorts what a camera sees, as drawing does first. Needs no graphics device.
  Counts Choose(const Camera3D& camera, int width, int height, Vec3 toSun = {0, 1, 0});

  /// Above 1 things keep their finer versions for longer.
  float Fineness = 1;
  /// How far from the camera things throw a shadow of their own shape, in metres.
  float ShadowDistance = 25;
  /// How many of the largest versions of each texture are left out.
  int SkippedSteps = 0;

 private:
  struct Body;
  std::unique_ptr<Body> m_body;
};

/// Position, turn and size as one matrix.
Mat4 PlaceAt(Vec3 position, const Quat& rotation = {1, 0, 0, 0}, Vec3 scale = {1, 1, 1});

}  // namespace vorlix
