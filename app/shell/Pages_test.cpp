// Every page of the app in every language: what stands on it has to fit.
#include <gmock/gmock.h>

#include "app/core/language/ChangeLanguage.h"
#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct Pages : TestPage {
  static bool Fits(const Text& text) {
    const std::string shown = text.GetText();
    const Vec2 box = text.GetRectangle().GetSize();
    const TextLayout layout = text.LayOut(shown);
    return layout.VisibleCharacters() >= LengthUtf16(shown) && layout.Bounds().Width <= box.x + 1;
  }
};

TEST_F(Pages, TextsFitInEveryLanguage) {
  // Two of them at larger scales too: whoever writes a page leaves some room.
  constexpr std::pair<const char*, float> Languages[] = {
      {"en-US", 1.f}, {"en-US", 1.125f}, {"en-US", 1.25f}, {"zh-TW", 1.f},  {"zh-TW", 1.25f}, {"zh-CN", 1.f},
      {"ja-JP", 1.f}, {"de-DE", 0.9f},   {"fr-FR", 0.9f},  {"es-ES", 0.9f}, {"it-IT", 0.9f}};
  std::set<std::string> tooLong;
  for (auto& folder : fs::directory_iterator(fs::path(SOURCE_FOLDER) / "content/templates")) {
    const std::string topic = folder.path().filename();
    static const std::set<std::string> others{"parts", "Prefab", "Scene", "tools"};  // their classes are built later
    if (!folder.is_directory() || others.count(topic)) continue;
    for (auto& file : ListFiles(folder, ".xml")) {
      const std::string name = topic + "/" + file.filename().string();
      if (name == "packaged/MainScene.xml") continue;  // the whole app would begin
      Make(name).SetActive(true);
      for (auto [language, scale] : Languages) {
        SetLanguage(language, scale);
        Run(0.04f);
        for (auto* text : page->GetAllBelow<Text>())
          if (text->Get<ChangeLanguage>() && !Fits(*text))
            tooLong.insert(fmt::format("{} {}: \"{}\" at {} x {}", name, text->GetObject().GetPath(), text->GetText(),
                                       text->GetFontSize(), scale));
      }
      page->Destroy();
      Run(0.02f);
    }
  }
  EXPECT_THAT(tooLong, testing::IsEmpty()) << Join({tooLong.begin(), tooLong.end()}, "\n");
}

}  // namespace
}  // namespace vorlix
