#include "app/ui/pictures/PathImage.h"

namespace vorlix {

void PathImage::CreatePathTexture() {
  samplingRate = std::max(samplingRate, 1);
  const Vec2 size = GetRectangle().GetSize();
  if (targetWidth < 1) targetWidth = std::max(int(size.x), 0);
  if (targetHeight < 1) targetHeight = std::max(int(size.y), 0);
  m_samplingRate = samplingRate;
  m_pixels = Bitmap(targetWidth * samplingRate, targetHeight * samplingRate);
  SetTexture(std::make_shared<Texture>(m_pixels));
}

void PathImage::CreatePathTexture(int width, int height, int sampling) {
  targetWidth = width, targetHeight = height, samplingRate = sampling;
  CreatePathTexture();
}

void PathImage::ClearPixels() {
  if (m_pixels.Rgba.empty())
    CreatePathTexture();
  else
    std::fill(m_pixels.Rgba.begin(), m_pixels.Rgba.end(), uint8_t(0));
}

void PathImage::ClearTexture() {
  ClearPixels();
  Upload();
}

void PathImage::DrawPathOnTexture() {
  ClearPixels();
  for (size_t i = 0; i + 1 < pathPoints.size(); ++i)
    DrawLine(pathPoints[i] * float(m_samplingRate), pathPoints[i + 1] * float(m_samplingRate));
  Upload();
}

void PathImage::DrawPathOnTexture(std::vector<Vec2> points) {
  pathPoints = std::move(points);
  DrawPathOnTexture();
}

void PathImage::DrawPathOnTexture(std::vector<Vec2> points, Colour colour, int thickness) {
  lineColor = colour, lineThickness = thickness;
  DrawPathOnTexture(std::move(points));
}

void PathImage::ResetPath() { DrawPathOnTexture(std::vector<Vec2>()); }

void PathImage::Upload() {
  if (GetTexture()) GetTexture()->SetPixels(m_pixels);
}

void PathImage::DrawLine(Vec2 from, Vec2 to) {
  // Far outside there's nothing to see, and no number of steps that would lead there.
  static constexpr float Far = 100000;
  auto whole = [](float value) { return int(std::nearbyint(std::clamp(value, -Far, Far))); };
  if (std::isnan(from.x + from.y + to.x + to.y)) return;
  int x = whole(from.x), y = whole(from.y);
  const int endX = whole(to.x), endY = whole(to.y);
  const int dx = std::abs(endX - x), dy = std::abs(endY - y), stepX = x < endX ? 1 : -1, stepY = y < endY ? 1 : -1;
  for (int error = dx - dy; x != endX || y != endY;) {
    DrawWidePoint(x, y);
    const int twice = 2 * error;
    if (twice > -dy) error -= dy, x += stepX;
    if (twice < dx) error += dx, y += stepY;
  }
  DrawWidePoint(x, y);
}

void PathImage::DrawWidePoint(int x, int y) {
  const int width = lineThickness * m_samplingRate, half = width / 2, rest = width % 2;
  auto part = [](float value) { return uint8_t(std::clamp(value, 0.f, 1.f) * 255); };
  const uint8_t colour[] = {part(lineColor.r), part(lineColor.g), part(lineColor.b), part(lineColor.a)};
  for (int row = std::max(y - half - rest, 0); row <= std::min(y + half, m_pixels.Height - 1); ++row)
    for (int column = std::max(x - half - rest, 0); column <= std::min(x + half, m_pixels.Width - 1); ++column)
      std::copy_n(colour, 4, m_pixels.Rgba.begin() + 4 * ((m_pixels.Height - 1 - row) * m_pixels.Width + column));
}

// ---- Corners out of place

void UISkewImage::SetOffsets(Vec3 leftBottom, Vec3 leftTop, Vec3 rightTop, Vec3 rightBottom) {
  offsetLeftButtom = leftBottom, offsetLeftTop = leftTop, offsetRightTop = rightTop, offsetRightButtom = rightBottom;
}

Vec3 UISkewImage::GetOffsetVector(int corner) const {
  return corner == 0   ? offsetLeftButtom
         : corner == 1 ? offsetLeftTop
         : corner == 2 ? offsetRightTop
                       : offsetRightButtom;
}

void UISkewImage::Sign(Signature& signature) const {
  Image::Sign(signature);
  signature.look.Add(offsetLeftButtom, offsetLeftTop, offsetRightTop, offsetRightButtom);
}

void UISkewImage::Draw(Canvas2D& canvas, const Rect& area) {
  Rect part{0, 0, 1, 1};
  if (m_sprite) {
    const Vec2 size = m_sprite.Picture->Size();
    part = {m_sprite.Area.X / size.x, m_sprite.Area.Y / size.y, m_sprite.Area.Width / size.x,
            m_sprite.Area.Height / size.y};
  }
  const Vec2 corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  Canvas2D::Vertex vertices[4];
  for (size_t i = 0; i < 4; ++i)
    vertices[i] = {area.Min() + area.Size() * corners[i] + Vec2(GetOffsetVector(int(i))),
                   part.Min() + part.Size() * corners[i], GetShownColour()};
  const uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
  canvas.Mesh(vertices, triangles, m_sprite.Picture, m_material);
}

void PathImage::Describe(Description<PathImage>& type) {
  type.Base<RawImage>()
      .Offers<&PathImage::samplingRate, &PathImage::targetWidth, &PathImage::targetHeight, &PathImage::lineColor,
              &PathImage::lineThickness, &PathImage::pathPoints>()
      .Operation("DrawPathOnTexture", static_cast<void (PathImage::*)()>(&PathImage::DrawPathOnTexture))
      .Offers<&PathImage::ResetPath, &PathImage::ClearTexture>();
}
void UISkewImage::Describe(Description<UISkewImage>& type) {
  type.Base<Image>()
      .Offers<&UISkewImage::offsetLeftButtom, &UISkewImage::offsetRightButtom, &UISkewImage::offsetLeftTop,
              &UISkewImage::offsetRightTop, &UISkewImage::GetOffsetVector>();
}
static const Registered<PathImage, UISkewImage> registered;

}  // namespace vorlix
