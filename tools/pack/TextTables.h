// The app's texts as people write them: a file a table, a line a text, all languages side by side.
//
//   BTN_LABEL_OK        OK | 好
//   FTP_TIPS01          Warm up well. | 先好好熱身。
//                       Then go. | 然後出發。          a second line of the same text
//   TIME_UNIT_MIN       ~min | ~分鐘                     "~" is a blank that stays
//   # a remark
//
// Further languages have a file each in "translations" beside the tables' folder, with one text a line; a route's parts
// stand in lines below each other. A language is offered once it has every text.
// "languages.txt" names the languages in the order of the columns: key, text scale, name in its own words.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/Files.h"
#include "engine/reflect/Value.h"

namespace vorlix {

class TextTables {
 public:
  /// Faults are collected, one line each: "file:line: what".
  TextTables(const fs::path& folder, std::vector<std::string>& problems);

  /// Further texts from {"en-US": {key: text or list}, …}; "others" is for all languages that don't have theirs.
  void Add(const std::string& table, const Value& texts, const std::string& place);
  std::vector<std::string> TableNames() const;
  std::string TableJson(const std::string& name) const;
  /// Only languages that have every text. `unfinished` gets a line about each of the others.
  std::string LanguagesJson(std::vector<std::string>* unfinished = nullptr) const;

  /// What the table "badges" says of each badge, in the form that the app's badge catalogue reads.
  Value BadgeTexts(const Value& badges, const std::string& place) const;

  /// Finds the keys that a source names between quotes and that no table has.
  void CheckUse(const std::string& file, std::string_view source);

 private:
  struct Language {
    std::string key, display;
    double scale;
  };
  struct Entry {
    std::string key, table, place;
    std::vector<Value> texts;  // one a language; Null when it's missing
  };
  void ReadLanguages(const fs::path& file);
  void ReadTable(const fs::path& file);
  void ReadTranslation(size_t language, const fs::path& file);
  void Translate(Entry& entry);
  void Insert(Entry entry);
  void CheckBlanks(const Entry& entry);
  bool IsKnown(std::string_view word) const;

  std::vector<std::string>& m_problems;
  std::vector<Language> m_languages;
  std::vector<std::map<std::string, std::string>> m_translations;  // by key; what's used is taken out
  std::vector<Entry> m_entries;
  std::map<std::string, size_t, std::less<>> m_byKey;
  std::map<std::string, int, std::less<>> m_families;  // how many keys begin with a word
};

}  // namespace vorlix
