#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/core/LanguageManager.h"
#include "app/core/VorlixResource.h"
#include "app/core/VorlixSystem.h"
#include "app/lobby/hall/UI_FunBtn.h"
#include "app/lobby/hall/UI_Lobby.h"
#include "app/lobby/hall/UI_Menu.h"
#include "app/lobby/hall/UI_MenuList.h"
#include "app/lobby/hall/UI_NetState.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "engine/assets/Template.h"
#include "engine/base/Text.h"
#include "engine/journey/NewApp.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"
#include "sport/service/Members.h"
#include "sport/service/Routes.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {
namespace {

std::optional<std::string> ReadTemplate(const std::string& name) {
  return ReadFile(fs::path(SOURCE_FOLDER) / "content/templates" / name);
}

/// The first scene, as the app finds it after its start.
struct Hall : testing::Test {
  Hall() {
    NewApp();
    Canvas::SetScreenSize({1920, 1080});
    auto scene = Template::Parse("MainScene", ReadTemplate("packaged/MainScene.xml").value(), &ReadTemplate);
    EXPECT_THAT(scene->MissingChildren(), testing::IsEmpty());
    root = &scene->Make(nullptr);
  }
  ~Hall() override { NewApp(); }
  template <class T>
  T& Get() {
    return *root->GetBelow<T>(true);
  }
  void Run(float seconds) {
    for (float time = 0; time < seconds; time += 0.02f) World::RunFrame(0.02f);
  }

  Object* root;
};

TEST_F(Hall, HasAllThatItsViewsLookFor) { Run(0.1f); }

/// Only when VORLIX_PICTURES names a folder for it, and VORLIX_BUNDLES one with the packed app.
TEST_F(Hall, Pictures) {
  const char *folder = std::getenv("VORLIX_PICTURES"), *bundles = std::getenv("VORLIX_BUNDLES");
  if (!folder || !bundles) GTEST_SKIP();
}

}  // namespace
}  // namespace vorlix
