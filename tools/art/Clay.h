// Models for figures and bicycles: soft bodies that flow into each other, and the skin that is drawn around them in
// four versions, from fine to simple.
#pragma once
#include <functional>

#include "app/avatar/figure/PartShape.h"

namespace vorlix {

/// A solid by its distances: balls and limbs with soft joints.
class Clay {
 public:
  /// How far the next ones flow into what's there, in metres.
  Clay& Soft(float distance) { return m_soft = distance, *this; }
  Clay& Ball(Vec3 centre, Vec3 radii);
  Clay& Limb(Vec3 from, Vec3 to, float fromRadius, float toRadius);
  /// All of it thicker, as cloth over a body.
  Clay& Thicker(float by) { return m_thicker += by, *this; }

  float DistanceTo(Vec3 point) const;
  Vec3 NormalAt(Vec3 point) const;
  /// Onto the surface, when it's no further away than that.
  Vec3 Settle(Vec3 point, float nearness) const;
  /// From a point inside to the surface; 0 for one outside.
  float ReachFrom(Vec3 point, Vec3 way) const;

 private:
  struct Piece {
    bool isBall;
    Vec3 a, b;  // centre and radii, or the two ends
    float from, to, soft;
  };
  std::vector<Piece> m_pieces;
  float m_soft = 0.02f, m_thicker = 0;
};

struct Paint {
  float r, g, b;
  float hue = 0;     // how much of it takes the thing's own colour
  float gloss = 0;   // 1 mirrors the sky
  uint8_t area = 0;  // 1 to 3: where a thing of several colours has another one
  bool operator==(const Paint&) const = default;
};
constexpr Paint HUE{1, 1, 1, 1}, DARK_HUE{0.62f, 0.62f, 0.64f, 1}, WHITE{0.93f, 0.93f, 0.92f},
    BLACK{0.09f, 0.095f, 0.11f};

/// Where something is bound to a skeleton: two bones, and how much the second one counts.
struct Hold {
  int first = 0, second = 0;
  float share = 0;
};

class Modeller {
 public:
  static constexpr int ALL = PartShape::VERSIONS - 1;
  using Sides = std::array<int, PartShape::VERSIONS>;
  using Painter = std::function<Paint(Vec3)>;

  /// A point on the way along which a skin is drawn; simpler versions than `last` do without it.
  struct Station {
    Vec3 at;
    Hold hold;
    int last = ALL;
    Vec3 along{0};  // where the way leads there, if not from one neighbour to the other
  };
  struct Wrapping {
    Vec3 side = {1, 0, 0};        // where its first corner lies
    bool isClosed = false;        // a lid at the end, where a limb comes out
    float floor = -1;             // nothing goes below that height
    const Clay* whole = nullptr;  // what it's a part of, so that its skin meets that of the next part
    float meetsAbove = 1.34f;     // not below that height: an armpit opens when the arm lifts
    float over = 0;               // how far it lies over the skin that it meets
    int last = ALL;               // the simplest version that has it at all
  };
  /// A skin around clay. Ends that lie outside are tips.
  void Wrap(const Clay& clay, std::vector<Station> way, Sides sides, const Painter& paint, const Wrapping& how);
  void Wrap(const Clay& clay, std::vector<Station> way, Sides sides, const Painter& paint) {
    Wrap(clay, std::move(way), sides, paint, Wrapping());
  }
  void Tube(Vec3 from, Vec3 to, float fromRadius, float toRadius, Sides sides, Paint paint, Hold hold = {});
  /// A bent tube through places, each with its radius; in the finest version the bends are round.
  void Hose(const std::vector<Vec4>& way, Sides sides, Paint paint, Hold hold = {});
  /// A ring around x with a section: distances from its plane and from its middle.
  void Ring(Vec3 middle, const std::vector<Vec2>& section, int sides, const Painter& paint, int version,
            Hold hold = {});
  /// A sheet of columns and rows: its corners from two numbers between 0 and 1.
  void Sheet(int columns, int rows, const std::function<Vec3(float, float)>& at,
             const std::function<Paint(float, float)>& paint, int version, Vec3 inside, Hold hold = {});
  /// A spot on clay as seen from the front; later ones lie over those before them.
  void Spot(const Clay& clay, Vec3 middle, float wide, float high, Paint paint, int version, Hold hold = {});
  void Triangle(Vec3 a, Vec3 b, Vec3 c, Paint paint, int version, Hold hold = {});

  /// How much a part of the body grows from the thinnest to the strongest build: one number for each blend shape. It
  /// holds for what's added from then on.
  std::function<std::array<float, PartShape::BLENDS>(Vec3)> Swell;
  int BlendCount = 0;
  /// Where a point lies in the picture that the cloth carries, 0 to 1 from its lower left corner; zero for nowhere.
  /// Like `Swell` it holds from then on.
  std::function<Vec2(Vec3)> Print;

  /// With only those bones that hold something. `bones` are the skeleton's, as they stand.
  PartShape Finish(const std::vector<std::pair<std::string, Mat4>>& bones, float scale = 1) const;

 private:
  struct Corner {
    Vec3 position, normal;
    Paint paint;
    Hold hold;
    std::array<float, PartShape::BLENDS> swell{};
    Vec2 print{0};
  };
  uint32_t Add(int version, const Corner& corner);
  void AddLid(int version, const std::vector<uint32_t>& ring, Vec3 out);
  void AddFace(int version, uint32_t a, uint32_t b, uint32_t c);
  struct Version {
    std::vector<Corner> corners;
    std::vector<uint32_t> indices;
  };
  std::array<Version, PartShape::VERSIONS> m_versions;
  float m_spotHeight = 0.0008f;
};

}  // namespace vorlix
