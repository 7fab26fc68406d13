// For tests of pages: the app's templates on a canvas, with the app's texts, without a window.
//
//   struct SignIn : TestPage {};
//   TEST_F(SignIn, NeedsBoth) {
//     auto& view = MakeView<Page_SignIn>("account/Page_SignIn.xml");
//     Click("BtnOk");
//     SavePicture("sign-in.png");
//   }
#pragma once
#include <gtest/gtest.h>

#include "app/core/language/LanguageManager.h"
#include "engine/assets/Template.h"
#include "engine/base/Files.h"
#include "engine/base/values/Text.h"
#include "engine/journey/NewApp.h"
#include "engine/platform/Window.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace vorlix {

struct TestPage : testing::Test {
  TestPage() {
    NewApp();
    SetLanguage("en-US");
    Canvas::SetScreenSize({1920, 1080});
    canvas = &Object::Make("MainUI");
    canvas->Add<Canvas>();
  }
  ~TestPage() override { NewApp(); }

  /// From XML, or from a file below content/templates. Seen after a first frame.
  Object& Make(std::string_view source) {
    const bool isFile = source.find('<') == source.npos;
    auto xml = isFile ? ReadTemplate(std::string(source)) : std::string(source);
    auto made = Template::Parse(isFile ? std::string(source) : "page", xml.value_or(""), &ReadTemplate);
    EXPECT_EQ(Join(made->MissingChildren(), "\n"), "");
    page = &made->Make(canvas);
    Run(0.02f);
    return *page;
  }
  template <class View>
  View& MakeView(std::string_view source) {
    return *Make(source).Get<View>();
  }

  void Run(float seconds, float frameTime = 0.02f) {
    for (float time = 0; time < seconds - frameTime / 2; time += frameTime) World::RunFrame(frameTime);
  }
  void Click(std::string_view path) { EventSystem::Click(*page->Find(path)), Run(0.02f); }

  /// A scale other than that of content/texts shows whether texts still fit.
  void SetLanguage(std::string_view key, float scale = 1) {
    auto& texts = LanguageManager::Instance();
    const fs::path folder = fs::path(SOURCE_FOLDER) / "content/texts";
    setenv("LC_ALL", key == "en-US" ? "C" : Replace(std::string(key), "-", "_").c_str(), 1);
    auto one = [&](std::string_view name) {
      return Value::Object({{"Key", std::string(name)}, {"Display", std::string(name)}, {"Scale", scale}});
    };
    texts.Init(ToJson(Value::Array({one(key), one("en-US"), one("zh-TW")})));
    if (auto own = ReadFile(folder.parent_path() / "translations" / (std::string(key) + ".txt"))) {
      texts.SetData(ReadTranslation(*own, std::string(key)));
      return texts.Reload();
    }
    for (auto& file : ListFiles(folder, ".txt"))
      if (file.stem() == "languages_basic" || file.stem() == "languages_ride_data") texts.SetData(ReadTable(file));
    texts.Reload();
  }

  static std::string ReadTranslation(const std::string& lines, const std::string& language) {
    Value table = Value::Object();
    std::string key, text;
    for (auto& line : Split(lines, "\n")) {
      if (Trim(line).empty() || line[0] == '#') continue;
      if (line[0] != ' ') key = line.substr(0, line.find(' ')), text.clear();
      if (!text.empty()) text += "\n";
      text += Replace(std::string(Trim(line[0] == ' ' ? line : line.substr(key.size()))), "~", "\u00a0");
      table.Set(key, Value::Object({{language, text}}));
    }
    return ToJson(table);
  }

  std::string TextOf(std::string_view path) const { return page->Find(path)->Get<Text>()->GetText(); }
  bool IsShown(std::string_view path) const { return page->Find(path)->IsActiveInHierarchy(); }

  /// Only when VORLIX_PICTURES names a folder for it.
  void SavePicture(const std::string& file) const {
    const char* folder = std::getenv("VORLIX_PICTURES");
    if (!folder) return;
    static Window window({.OffScreen = true});
    const RenderTarget target(int(Canvas::GetScreenSize().x), int(Canvas::GetScreenSize().y));
    target.Clear({0, 0, 0, 1});
    Canvas::DrawAll(target);
    target.SavePng(fs::path(folder) / file);
  }

  Object* canvas = nullptr;
  Object* page = nullptr;  // the last one that was made

 private:
  static std::optional<std::string> ReadTemplate(const std::string& name) {
    return ReadFile(fs::path(SOURCE_FOLDER) / "content/templates" / name);
  }
  /// "KEY   Ride | 騎乘". Texts of several lines are read by their first.
  static std::string ReadTable(const fs::path& file) {
    Value table = Value::Object();
    for (auto& line : Split(ReadFile(file).value_or(""), "\n")) {
      const size_t blank = line.find(' ');
      if (blank == line.npos || blank == 0 || line[0] == '#') continue;
      auto texts = Split(line.substr(blank), "|");
      table.Set(line.substr(0, blank),
                Value::Object({{"en-US", Trim(texts[0])}, {"zh-TW", Trim(texts.size() > 1 ? texts[1] : texts[0])}}));
    }
    return ToJson(table);
  }
};

}  // namespace vorlix
