// A tile's ground from above: its colour, and how much of the sun gets through what stands on it.
#pragma once
#include <memory>
#include <span>

#include "engine/render/RenderTarget.h"
#include "engine/render/World3D.h"

namespace vorlix {

/// Shadows of trees and houses are drawn into it once; afterwards they cost nothing. All places count from the tile's
/// south-west corner.
///
///   GroundPicture picture(250);                                   // metres
///   picture.PaintGround(ground, patches, absoluteCorner);         // a material that tells colours, not light
///   picture.CastShadows(things, TheDay().ToSun());                // again when the sun has moved on
///   material->SetTexture("_MainTex", picture.GetTexture());
///
/// and in that material, with `uv` as the place divided by the size:
///
///   vec4 Paint() { vec4 own = texture(_MainTex, uv); return LitGround(vec4(own.rgb, 1), own.a); }
class GroundPicture {
 public:
  explicit GroundPicture(float size, int texels = 512);
  ~GroundPicture();

  /// The material's `Paint` says the colour of each place. For its noise it may use `position` + `origin`, which is the
  /// place in the whole world when `corner` says where the tile lies in that.
  void PaintGround(const MeshPtr& ground, const MaterialPtr& material, Vec3 corner);

  /// What stands on this tile or beside it, as seen from this tile's corner. 40 m around suffice.
  struct Thing {
    std::shared_ptr<const MeshField> Field;
    Vec3 Offset{0, 0, 0};
  };
  void CastShadows(std::span<const Thing> things, Vec3 toSun);

  const TexturePtr& GetTexture() const { return m_texture; }
  /// The ground's colour, and as its alpha the sun that arrives, 0.1 to 1. Grass takes the one, riders the other.
  Colour At(float x, float z) const;

 private:
  void ReadBack();

  float m_size;
  int m_texels;
  TexturePtr m_texture;
  unsigned m_framebuffer = 0;
  std::vector<uint8_t> m_pixels;  // from the south-west corner, blue first
};

}  // namespace vorlix
