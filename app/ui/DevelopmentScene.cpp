#include "app/ui/DevelopmentScene.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/assets/Template.h"
#include "engine/base/Config.h"
#include "engine/base/Guard.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

void PagesAside::OnCreated() {
  for (auto* canvas : World::FindAll<Canvas>())
    if (canvas->GetObject().GetScene() != GetObject().GetScene()) {
      m_hidden.emplace_back(canvas->GetObject());
      canvas->SetActive(false);
    }
}

void PagesAside::OnDestroyed() {
  for (auto& page : m_hidden)
    if (page) page->SetActive(true);
}

static constexpr const char* SceneName = "Development";

void DevelopmentScene::Open(const std::string& name) {
  Close();
  const auto content = VorlixSystem::Resource->GetUI(name.substr(name.rfind('/') + 1));
  if (!content) throw std::runtime_error("there's no scene " + name);
  World::OpenScene(SceneName);
  Object::Make("Aside").Add<PagesAside>();
  Object* page = nullptr;
  if (Rectangle::On(content->GetRoot())) page = &Object::Make("Page").Add<Canvas>().GetObject();
  content->Make(page);
}

void DevelopmentScene::Close() { World::CloseScene(SceneName); }

bool DevelopmentScene::OpenWanted() {
  const std::string name = Config::Get("development.scene");
  return !name.empty() && Guard("scene", [&] { Open(name); });
}

void DevelopmentScene::Describe(Description<DevelopmentScene>& type) {
  type.Offers<&DevelopmentScene::Open, &DevelopmentScene::Close>();
}
static const Registered<PagesAside, DevelopmentScene> registered;

}  // namespace vorlix
