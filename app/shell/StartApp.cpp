#include "app/shell/AppLoop.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

void StartApp() {
  World::OpenScene("Start");
  Object::Make("Pages").Add<Canvas>();
}

}  // namespace vorlix
