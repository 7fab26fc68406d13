#include "app/core/resources/VorlixResource.h"
#include "app/shell/AppLoop.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/scene/World.h"

namespace vorlix {

void StartApp() {
  World::OpenScene("Start");
  Audio::Open();
  VorlixResource::GetPackagedUI("MainScene")->Make(nullptr);
}

}  // namespace vorlix
