#include "server/base/Texts.h"

#include <gtest/gtest.h>

#include "engine/base/values/Text.h"

namespace vorlix {

extern const char ServiceTexts[];

namespace {

TEST(Texts, SaysAllInEachLanguageWithTheSameValues) {
  int keys = 0;
  for (const std::string& key : Split(ServiceTexts, "\n")) {
    if (key.empty() || key[0] == '#' || key[0] == ' ') continue;
    ++keys;
    const std::string english = ServiceText("en-US", key);
    for (const char* language : ServiceLanguages) {
      const std::string text = ServiceText(language, key);
      for (const char* value : {"{0}", "{1}"})
        EXPECT_EQ(text.find(value) == text.npos, english.find(value) == english.npos) << key << " " << language;
      EXPECT_NO_THROW(Say(language, key, "one", "two")) << key << " " << language;
    }
  }
  EXPECT_GT(keys, 20);
}

TEST(Texts, FindsTheLanguageThatSomebodyReads) {
  for (auto [asked, language] : {std::pair("de-DE", "de-DE"),
                                 {"fr;q=0.9,en", "fr-FR"},
                                 {"zh-TW,zh;q=0.9", "zh-TW"},
                                 {"zh-Hans-CN", "zh-CN"},
                                 {"zh", "zh-TW"},
                                 {"sv-SE", "en-US"},
                                 {"", "en-US"}})
    EXPECT_STREQ(NearestLanguage(asked), language) << asked;
}

}  // namespace
}  // namespace vorlix
