// A line that code draws point by point, and pictures with corners out of place.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// A polyline in a texture of its own. Points are pixels of the target from its lower left corner.
class PathImage : public RawImage {
 public:
  void CreatePathTexture();
  void CreatePathTexture(int width, int height, int sampling);
  void DrawPathOnTexture();
  void DrawPathOnTexture(std::vector<Vec2> points);
  void DrawPathOnTexture(std::vector<Vec2> points, Colour colour, int thickness);
  void ResetPath();
  /// Only the picture; the points stay.
  void ClearTexture();
  static void Describe(Description<PathImage>& type);

 private:
  void ClearPixels();
  void DrawLine(Vec2 from, Vec2 to);
  void DrawWidePoint(int x, int y);
  void Upload();

  int samplingRate = 2;                   // texture pixels a target pixel
  int targetWidth = 0, targetHeight = 0;  // below 1: as large as the element
  StyleColour lineColor;
  int lineThickness = 3;
  std::vector<Vec2> pathPoints;
  int m_samplingRate = 2;  // of the texture as it is
  Bitmap m_pixels;
};

/// A picture whose corners are moved.
class UISkewImage : public Image {
 public:
  void SetOffsets(Vec3 leftBottom, Vec3 leftTop, Vec3 rightTop, Vec3 rightBottom);
  /// Clockwise from the lower left corner.
  Vec3 GetOffsetVector(int corner) const;
  void Sign(Signature& signature) const override;
  void Draw(Canvas2D& canvas, const Rect& area) override;
  static void Describe(Description<UISkewImage>& type);

 private:
  Vec3 offsetLeftButtom{0}, offsetRightButtom{0}, offsetLeftTop{0}, offsetRightTop{0};
};

}  // namespace vorlix
