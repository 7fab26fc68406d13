// What a canvas has recorded, in as few batches as its order allows, and how they're drawn. For engine/render only.
#pragma once
#include <array>
#include <optional>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Rect.h"
#include "engine/render/RenderTarget.h"

namespace vorlix {

/// Which parts of a page something covers, in squares of about four units: so things that don't overlap are known, and
/// may be drawn in any order.
class Cover {
 public:
  static constexpr int COLUMNS = 512, ROWS = 288, WORDS = COLUMNS / 64;
  struct Part {
    int firstRow = 0, endRow = 0, firstWord = 0, endWord = 0;
    std::array<uint64_t, WORDS> columns{};
  };
  static Part PartOf(const Rect& area, Vec2 page);
  void Clear() { m_rows.fill({}); }
  void Add(const Part& part);
  bool Touches(const Part& part) const;

 private:
  std::array<std::array<uint64_t, WORDS>, ROWS> m_rows{};
};

class PageBatches {
 public:
  struct Corner {
    Vec2 position, uv;
    uint8_t tint[4];
    uint16_t place[2];
    uint16_t size[2];
    uint8_t fade[4];
  };
  /// How far a clip fades from its lower and its higher edges.
  struct Edges {
    Vec2 min{0, 0}, max{0, 0};
    bool operator==(const Edges&) const = default;
  };
  struct Clip {
    Rect area;
    Edges softness;
    bool operator==(const Clip&) const = default;
  };
  /// What is drawn in one go.
  struct Batch {
    TexturePtr texture;
    MaterialPtr material;
    std::optional<Clip> clip;
    bool isOpaque = true, isTinted = false;  // by the colour of the widgets, not by their textures
    Cover cover;
    std::vector<uint32_t> indices;
  };

  ~PageBatches();
  /// Forgets all of it.
  void Begin(Vec2 size);
  Vec2 Size() const { return m_size; }
  /// Where something with these bounds on the page is to be added. Without a texture and a material it's an area of
  /// plain colour.
  Batch& Find(const Rect& bounds, const TexturePtr* texture, const MaterialPtr* material,
              const std::optional<Clip>& clip);
  /// Of all batches; their indices point here.
  std::vector<Corner> Corners;

  /// Flat pages lie over all that the target shows, others stand in the world.
  void Draw(const RenderTarget& target, const Mat4& toClip, bool isFlat);
  int CountBatches() const { return int(m_used); }
  int CountTriangles() const { return m_triangles; }
  int CountUploads() const { return m_uploads; }

 private:
  void Upload();
  void CutOff(const Rect& clip, const RenderTarget& target) const;

  Vec2 m_size{1, 1};
  std::vector<std::unique_ptr<Batch>> m_batches;
  size_t m_used = 0;  // the others wait with their memory for the next recording
  bool m_isUploaded = false;
  unsigned m_buffers[2] = {}, m_arrangement = 0;
  int m_triangles = 0, m_uploads = 0;
};

}  // namespace vorlix
