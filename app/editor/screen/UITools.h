// Between the editor's page and the stage that it shows.
#pragma once
#include "engine/stage/Camera.h"
#include "engine/ui/Rectangle.h"

namespace vorlix {

struct UITools {
  /// From the middle of the picture that a camera films for, in its units, to the world, and back. The depth is how far
  /// ahead of the camera the place is.
  static Vec3 f_ChangeUIPos2ScenePos(const Rectangle& picture, const Camera& scene, Vec2 place, float depth);
  static Vec2 f_ChangeScenePos2UIPos(const Rectangle& picture, const Camera& scene, Vec3 place);
  /// From the lower left corner of a canvas that the camera fills.
  static Vec2 WorldToUIPosition(const Rectangle& canvas, const Camera& camera, Vec3 place);

  // The box around a part of a page and all that's in it, on the canvas or as another part sees it.
  static Rect calculateWorldBounds(const Rectangle& content);
  static Rect calculateRelativeBounds(const Rectangle& relativeTo, const Rectangle& content);
};

}  // namespace vorlix
