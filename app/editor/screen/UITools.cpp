#include "app/editor/screen/UITools.h"

namespace vorlix {

Vec3 UITools::f_ChangeUIPos2ScenePos(const Rectangle& picture, const Camera& scene, Vec2 place, float depth) {
  return scene.ToWorld(Vec3(place / picture.GetSize() + 0.5f, depth));
}

Vec2 UITools::f_ChangeScenePos2UIPos(const Rectangle& picture, const Camera& scene, Vec3 place) {
  return (Vec2(scene.ToView(place)) - 0.5f) * picture.GetSize();
}

Vec2 UITools::WorldToUIPosition(const Rectangle& canvas, const Camera& camera, Vec3 place) {
  return Vec2(camera.ToView(place)) * canvas.GetSize();
}

static void getRect(const Rectangle& content, Vec2& min, Vec2& max) {
  const Rect area = content.GetBounds();
  min = glm::min(min, area.Min()), max = glm::max(max, area.Max());
  for (auto* child : content.GetObject().GetChildren())
    if (auto* rectangle = Rectangle::On(*child)) getRect(*rectangle, min, max);
}

Rect UITools::calculateWorldBounds(const Rectangle& content) {
  Vec2 min = content.GetBounds().Min(), max = min;
  getRect(content, min, max);
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Rect UITools::calculateRelativeBounds(const Rectangle& relativeTo, const Rectangle& content) {
  const Rect whole = calculateWorldBounds(content);
  const Vec2 min = relativeTo.FromCanvas(whole.Min()), max = relativeTo.FromCanvas(whole.Max());
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

}  // namespace vorlix
