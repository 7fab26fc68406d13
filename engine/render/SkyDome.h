// The sky with its clouds, sun, moon and stars: a picture on a dome. For engine/render only.
#pragma once
#include "engine/render/Daylight.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTarget.h"

namespace vorlix {

/// Painting all of it takes as long as a frame or two, so it's renewed a strip at a time while the sun wanders.
class SkyDome {
 public:
  /// Paints what's due. The view's block must be in use; afterwards another target is.
  void Paint(const Daylight& light);
  void Draw() const;

 private:
  void PaintRows(int first, int count);

  struct Look {
    Vec3 toSun{0}, sun{0}, zenith{0};
    float clouds = 0;
  };
  std::unique_ptr<RenderTarget> m_shown, m_next;
  Look m_look;
  int m_row = 0;
  double m_nextStrip = 0;
};

}  // namespace vorlix
