// Draws pages. What was recorded stays on the device: an unchanged page is shown again without any work.
#pragma once
#include <glm/mat3x2.hpp>
#include <memory>
#include <span>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/Sprite.h"
#include "engine/render/TextLayout.h"

namespace vorlix {

/// Moves, turns and stretches within the plane of a page: two axes and the origin.
using Affine = glm::mat3x2;
Affine MoveBy(Vec2 offset);
Affine TurnBy(float degrees);  // against the clock, as seen
Affine ScaleBy(Vec2 factor);
/// First `inner`, then `outer`.
Affine Combine(const Affine& outer, const Affine& inner);
Vec2 Apply(const Affine& transform, Vec2 point);
/// The upright box around an area that was moved and turned.
Rect BoundsOf(const Affine& transform, const Rect& area);

/// Records what a page shows, from back to front, and draws it. Coordinates are canvas units with y upwards.
///
///   canvas.Begin({1920, 1080}, pixelsPerUnit);        // only when something changed
///   canvas.Box({40, 40, 400, 120}, {.Fill = card, .Radius = 16, .ShadowSize = 24});
///   canvas.Text(layout, {60, 60});
///   canvas.Draw(target);                              // every frame
class Canvas2D {
 public:
  /// A rectangle with round corners, an edge inside it and a soft shadow below.
  struct BoxStyle {
    Colour Fill;
    float Radius = 0;  // half the height or more makes a pill
    float Edge = 0;    // width
    Colour EdgeColour;
    float ShadowSize = 0;
    Vec2 ShadowOffset{0, -4};
    Colour ShadowColour{0, 0, 0, 0.25f};
  };
  enum class FillFrom { Left, BottomClockwise };
  struct Vertex {
    Vec2 Position;
    Vec2 Uv{0, 0};  // 0 to 1 in the texture, from its lower left corner
    Colour Tint;
  };

  Canvas2D();
  ~Canvas2D();

  /// Forgets the recording. Texts and edges are made as fine as `pixelsPerUnit` says.
  void Begin(Vec2 size, float pixelsPerUnit = 1);

  // What holds for everything up to the matching Pop.
  void Push();
  void Pop();
  void Transform(const Affine& inner);
  void Fade(float alpha);
  /// Nothing outside is drawn; towards the edges it fades over `softness` units.
  void Clip(const Rect& area, Vec2 softness = {0, 0});
  /// Another softness for the clip that holds already.
  void Soften(Vec2 softness);

  // What is drawn. A material replaces the usual way of painting; its values may change later without a new recording.
  void Fill(const Rect& area, Colour colour, const MaterialPtr& material = nullptr);
  void Box(const Rect& area, const BoxStyle& style);
  /// With its border kept in size when it has one and `sliced` is on.
  void Picture(const Rect& area, const Sprite& sprite, Colour tint = {}, const MaterialPtr& material = nullptr,
               bool sliced = true);
  void Picture(const Rect& area, const TexturePtr& texture, Colour tint = {}, const MaterialPtr& material = nullptr);
  /// Only a part of the sprite, 0 to 1: a bar that fills up, a ring that closes.
  void PartOfPicture(const Rect& area, const Sprite& sprite, float amount, FillFrom from, Colour tint = {},
                     const MaterialPtr& material = nullptr);
  void Line(std::span<const Vec2> points, float width, Colour colour, bool closed = false);
  /// The box of the layout gets its lower left corner at `place`.
  void Text(const TextLayout& layout, Vec2 place, const MaterialPtr& material = nullptr);
  /// Free shapes: three indices a triangle.
  void Mesh(std::span<const Vertex> vertices, std::span<const uint16_t> indices, const TexturePtr& texture = nullptr,
            const MaterialPtr& material = nullptr);

  /// Over what the target already shows, as large as it is.
  void Draw(const RenderTarget& target);
  /// Somewhere in the world and behind what is nearer, by a matrix from canvas units to the device's clip space.
  void Draw(const RenderTarget& target, const Mat4& toClip);

  struct Counts {
    int Batches, Triangles, Uploads;  // uploads since the canvas was made
  };
  Counts Count() const;

 private:
  struct Body;
  std::unique_ptr<Body> m_body;
};

}  // namespace vorlix
