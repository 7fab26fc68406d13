// What sizes and places things by itself: rows, columns and grids, and rectangles that follow their content.
#pragma once
#include "engine/render/TextLayout.h"
#include "engine/ui/Rectangle.h"

namespace vorlix {

/// "top left", "middle", "bottom centre" …: what isn't named keeps its place.
struct Alignment {
  TextAlign Across = TextAlign::Left;
  TextPlace Down = TextPlace::Top;
  bool operator==(const Alignment&) const = default;
};
template <>
struct Codec<Alignment> {
  static void Read(Reader& from, Alignment& value);
  static void Write(Writer& to, const Alignment& value);
};

/// Space at the four sides. Written as one number for all, two for across and down, or left, top, right and bottom.
struct Padding {
  float Left = 0, Top = 0, Right = 0, Bottom = 0;
  bool operator==(const Padding&) const = default;
};
template <>
struct Codec<Padding> {
  static void Read(Reader& from, Padding& value);
  static void Write(Writer& to, const Padding& value);
};

namespace Layout {

/// Lays out a tree at once.
void Rebuild(Object& root);
float GetMinLength(const Rectangle& rectangle, int axis);
/// A `LayoutElement` decides, else the widgets do; 0 when nobody has a wish.
float GetPreferredLength(const Rectangle& rectangle, int axis);
float GetFlexibleLength(const Rectangle& rectangle, int axis);

}  // namespace Layout

/// Places its shown children in a column, a row or a grid: `layout="vertical"`.
///
/// A child gets its own size where it was given one, else what its content wants; a row's children without a height of
/// their own are as high as the row, a column's as wide as the column. What doesn't fit becomes narrower, but never
/// lower.
class LayoutGroup : public Widget {
 public:
  enum class Kind { Vertical, Horizontal, Grid };

  Kind GetKind() const { return m_kind; }
  void SetKind(Kind kind) { m_kind = kind; }
  void SetSpacing(float spacing) { m_spacing = spacing; }
  void SetPaddingTop(float padding) { m_padding.Top = padding; }
  void SetPaddingBottom(float padding) { m_padding.Bottom = padding; }
  void SetAlign(Alignment align) { m_align = align; }
  void SetCell(Vec2 size) { m_cell = size; }
  Vec2 GetGaps() const { return m_gaps.x < 0 ? Vec2(m_spacing, m_spacing) : m_gaps; }

  void Sign(Signature& signature) const override;
  float GetMinLength(int axis) const override;
  float GetPreferredLength(int axis) const override;
  void PlaceChildren(int axis) override;
  static void Describe(Description<LayoutGroup>& type);

 private:
  struct Item {
    Rectangle* rectangle;
    float min, preferred;
    float grows = 0;     // its share of the room that the others leave, whatever its content wants
    bool fills = false;  // a row's height or a column's width
  };
  std::vector<Item> GetItems(int axis) const;
  std::vector<Rectangle*> GetChildren() const;
  float GetPadding(int axis) const;
  float GetAlignment(int axis) const;  // 0 to 1 from the upper left corner
  float GetTotal(int axis, float Item::*length) const;
  int GetColumnCount() const;
  void PlaceGrid(int axis);
  void Place(int axis, size_t index, Rectangle& child, float start, float length);

  Kind m_kind = Kind::Vertical;
  float m_spacing = 0;
  Padding m_padding;
  Alignment m_align;
  Vec2 m_cell{100, 100}, m_gaps{-1, -1};  // a grid's; gaps below 0 are the spacing
  int m_columns = 0;                      // 0: as many as fit

  /// What each child was last given. Who moves one afterwards isn't corrected before something else changes.
  struct Given {
    Ref<Rectangle> child;  // not a mere address: a new one may lie where one was that has gone
    float start = 0, length = 0;
    bool operator==(const Given&) const = default;
  };
  std::vector<Given> m_given[2];
  struct Total {
    int pass = 0;
    float length = 0;
  };
  mutable Total m_totals[2][2];  // preferred and least, by axis
};

/// What its object wants from a layout, whatever the content says. Below 0: nothing.
class LayoutElement : public Widget {
 public:
  bool IsIgnored() const { return m_ignoreLayout; }
  void SetFlexible(Vec2 shares) { m_flexible = shares; }

  void Sign(Signature& signature) const override {
    signature.layout.Add(m_ignoreLayout, m_min, m_preferred, m_flexible);
  }
  float GetMinLength(int axis) const override { return m_min[axis]; }
  float GetPreferredLength(int axis) const override { return m_preferred[axis]; }
  float GetFlexibleLength(int axis) const override { return m_flexible[axis]; }
  static void Describe(Description<LayoutElement>& type);

 private:
  bool m_ignoreLayout = false;
  Vec2 m_min{-1, -1}, m_preferred{-1, -1}, m_flexible{-1, -1};
};

/// Makes its rectangle as large as the content wants: `fit="height"`, `fit="width"`, `fit="both"`.
class ContentSizeFitter : public Widget {
 public:
  enum class Mode { Unconstrained, MinSize, PreferredSize };
  Mode GetMode(int axis) const { return axis == 0 ? m_horizontalFit : m_verticalFit; }
  void SetMode(int axis, Mode mode) { (axis == 0 ? m_horizontalFit : m_verticalFit) = mode; }

  void Sign(Signature& signature) const override { signature.layout.Add(m_horizontalFit, m_verticalFit); }
  void FitItself(int axis) override;
  static void Describe(Description<ContentSizeFitter>& type);

 protected:
  Mode m_horizontalFit = Mode::Unconstrained, m_verticalFit = Mode::Unconstrained;
};

/// Keeps width and height in proportion: `aspect="1.78 envelope"`.
class AspectFitter : public Widget {
 public:
  enum class Mode { None, WidthDecides, HeightDecides, FitInParent, EnvelopeParent };
  void Set(Mode mode, float widthByHeight) { m_mode = mode, m_ratio = widthByHeight; }

  void Sign(Signature& signature) const override { signature.layout.Add(m_mode, m_ratio); }
  void FitItself(int axis) override;
  static void Describe(Description<AspectFitter>& type);

 private:
  Mode m_mode = Mode::EnvelopeParent;
  float m_ratio = 1;
};

}  // namespace vorlix
