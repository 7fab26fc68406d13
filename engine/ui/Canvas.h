// The root of pages: keeps them laid out and drawn.
#pragma once
#include "engine/render/Canvas2D.h"
#include "engine/ui/Rectangle.h"

namespace vorlix {

/// How many pixels make a unit: as if every screen were 1920 × 1080.
class CanvasScaler : public Component {
 public:
  /// 0 keeps to the width, 1 to the height, a half to what has less room: pages never get too few units.
  float GetMatch() const { return m_match; }
  void SetMatch(float match) { m_match = match; }
  void SetReference(Vec2 size) { m_reference = size; }
  Vec2 GetReference() const { return m_reference; }
  float GetScale(Vec2 screen) const;
  static void Describe(Description<CanvasScaler>& type);

 private:
  Vec2 m_reference{1920, 1080};
  float m_match = 0.5f;
};

/// Everything below it is a page. It looks for changes once a frame; without any it does nothing. One that stands below
/// another is a part of that.
class Canvas : public Component {
 public:
  ~Canvas() override;
  Vec2 GetSize() const;                          // in units
  float GetPixelsPerUnit() const;                // of the screen
  void SetOrder(int order) { m_order = order; }  // higher ones are on top

  /// The size of the screen in pixels, for all canvases.
  static void SetScreenSize(Vec2 pixels);
  static Vec2 GetScreenSize();
  /// Those on the screen, from back to front.
  static std::vector<Canvas*> GetAll();
  /// Lays out whatever changed, at once. The frame loop does it by itself.
  static void UpdateAll();
  /// Another number when the screen's pages look different from before.
  static uint64_t GetLook();
  /// Draws all over what the target already shows. The target stands for the whole screen.
  static void DrawAll(const RenderTarget& target);

  /// Draws those that stand in the world (`world="true"`): their object says where, with one metre a unit times its
  /// scale; they are read by who looks along its z. To be called after the world and before `target.Finish()`.
  static void DrawInWorld(const RenderTarget& target, const Mat4& worldToClip, uint32_t layers = ~0u);
  void SetInWorld(bool inWorld) { m_world = inWorld; }

  /// Records its picture anew when something changed; drawing does it by itself.
  void Refresh();

  struct Counts {
    int Layouts = 0, Recordings = 0;
  };
  /// How often it was laid out and drawn anew, for tests.
  Counts GetCounts() const { return m_counts; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<Canvas>& type);

 private:
  void Resize();
  void Update();

  bool IsPart() const;
  static std::vector<Canvas*> Choose(bool inWorld);
  void SuitDistance(float pixelsPerUnit);

  int m_order = 0;
  bool m_world = false;
  float m_fineness = 1;  // in the world: pixels a unit that its picture is made for
  Signature m_signature;
  Fingerprint m_laidOut, m_drawn;
  std::unique_ptr<Canvas2D> m_picture;
  Counts m_counts;
};

}  // namespace vorlix
