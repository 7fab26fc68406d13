#include "tools/pack/TextTables.h"

#include <set>

#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

std::string PlaceOf(const fs::path& file, size_t line) { return fmt::format("{}:{}", file.string(), line); }

bool IsKeyLetter(char c) { return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_'; }

/// What is filled in later: "{0}", "[DISTANCE]". All languages must have the same.
std::set<std::string> Blanks(const std::string& text) {
  std::set<std::string> found;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '{' && text[i] != '[') continue;
    size_t end = text.find(text[i] == '{' ? '}' : ']', i);
    if (end == text.npos) break;
    std::string inside = text.substr(i + 1, end - i - 1);
    if (!inside.empty() && std::all_of(inside.begin(), inside.end(), IsKeyLetter))
      found.insert(text.substr(i, end - i + 1));
  }
  return found;
}

}  // namespace

TextTables::TextTables(const fs::path& folder, std::vector<std::string>& problems) : m_problems(problems) {
  ReadLanguages(folder / "languages.txt");
  m_translations.resize(m_languages.size());
  for (size_t i = 0; i < m_languages.size(); ++i)
    ReadTranslation(i, folder.parent_path() / "translations" / (m_languages[i].key + ".txt"));
  for (auto& file : ListFiles(folder, ".txt"))
    if (file.filename() != "languages.txt") ReadTable(file);
}

void TextTables::ReadLanguages(const fs::path& file) {
  size_t number = 0;
  for (auto& line : Split(ReadFile(file).value_or(""), "\n")) {
    ++number;
    std::vector<std::string> words;
    for (auto& word : Split(line, " "))
      if (!word.empty()) words.push_back(word);
    if (words.empty() || words[0][0] == '#') continue;
    auto scale = words.size() < 3 ? std::nullopt : ParseNumber(words[1]);
    if (!scale) {
      m_problems.push_back(PlaceOf(file, number) + ": a language has a key, a text scale and a name");
      continue;
    }
    m_languages.push_back({words[0], Join({words.begin() + 2, words.end()}, " "), *scale});
  }
  if (m_languages.empty()) m_problems.push_back(file.string() + ":1: there are no languages");
}

void TextTables::ReadTable(const fs::path& file) {
  const std::string table = file.stem().string();
  std::vector<Entry> entries;
  size_t number = 0;
  for (auto& line : Split(ReadFile(file).value_or(""), "\n")) {
    ++number;
    std::string_view rest = Trim(line);
    if (rest.empty() || rest[0] == '#') continue;
    const bool isContinued = line[0] == ' ' && !entries.empty();
    if (!isContinued) {
      size_t end = size_t(std::find_if_not(rest.begin(), rest.end(), IsKeyLetter) - rest.begin());
      if (end == 0 || end == rest.size() || rest[end] != ' ') {
        m_problems.push_back(PlaceOf(file, number) + ": a line is KEY, blanks and the texts, with | between languages");
        continue;
      }
      entries.push_back({std::string(rest.substr(0, end)), table, PlaceOf(file, number), {}});
      entries.back().texts.resize(m_languages.size());
      rest = Trim(rest.substr(end));
    }
    auto columns = Split(rest, "|");
    if (columns.size() > m_languages.size())
      m_problems.push_back(PlaceOf(file, number) + ": there are more texts than languages");
    for (size_t i = 0; i < std::min(columns.size(), m_languages.size()); ++i) {
      std::string text = Replace(std::string(Trim(columns[i])), "~", "\u00a0");
      auto& value = entries.back().texts[i];
      if (isContinued && !value.IsNull()) text = value.ToText() + "\n" + text;
      if (!text.empty()) value = text;
    }
  }
  for (auto& entry : entries) Insert(std::move(entry));
}

void TextTables::ReadTranslation(size_t language, const fs::path& file) {
  auto& texts = m_translations[language];
  std::string key;
  size_t number = 0;
  for (auto& line : Split(ReadFile(file).value_or(""), "\n")) {
    ++number;
    const std::string_view rest = Trim(line);
    if (rest.empty() || rest[0] == '#') continue;
    const bool isContinued = line[0] == ' ' && !key.empty();
    const size_t end = isContinued ? 0 : size_t(std::ranges::find_if_not(rest, IsKeyLetter) - rest.begin());
    if (!isContinued) key = rest.substr(0, end);
    const std::string text = Replace(std::string(Trim(rest.substr(end))), "~", "\u00a0");
    if (key.empty() || text.empty() || (!isContinued && texts.contains(key)))
      m_problems.push_back(PlaceOf(file, number) + ": a line is KEY, blanks and the text, and each key stands once");
    else
      texts[key] = isContinued ? texts[key] + "\n" + text : text;
  }
}

/// What the table itself doesn't say.
void TextTables::Translate(Entry& entry) {
  for (size_t i = 0; i < entry.texts.size(); ++i) {
    auto translation =
        entry.texts[i].IsNull() ? m_translations[i].extract(entry.key) : decltype(m_translations[i].extract(""))();
    if (!translation) continue;
    const std::string& text = translation.mapped();
    if (entry.texts[0].GetKind() != Value::Kind::List) {
      entry.texts[i] = text;
      continue;
    }
    Value list = Value::Array();
    for (auto& title : Split(text, "\n")) list.Add(Value::Object({{"title", title}}));
    if (list.Size() == entry.texts[0].Size())
      entry.texts[i] = list;
    else
      m_problems.push_back(fmt::format("{}: {} has {} lines in {}, not {}", entry.place, entry.key, list.Size(),
                                       m_languages[i].key, entry.texts[0].Size()));
  }
}

void TextTables::Insert(Entry entry) {
  if (auto [place, isNew] = m_byKey.emplace(entry.key, m_entries.size()); !isNew) {
    m_problems.push_back(entry.place + ": " + entry.key + " also stands in " + m_entries[place->second].place);
    return;
  }
  Translate(entry);
  CheckBlanks(entry);
  ++m_families[entry.key.substr(0, entry.key.find('_'))];
  m_entries.push_back(std::move(entry));
}

void TextTables::CheckBlanks(const Entry& entry) {
  if (entry.texts.empty()) return;
  if (entry.texts[0].IsNull()) m_problems.push_back(entry.place + ": " + entry.key + " has no text");
  for (size_t i = 1; i < entry.texts.size(); ++i)
    if (!entry.texts[i].IsNull() && Blanks(entry.texts[i].ToText()) != Blanks(entry.texts[0].ToText()))
      m_problems.push_back(fmt::format("{}: {} doesn't have the same blanks to fill in {} as in {}", entry.place,
                                       entry.key, m_languages[i].key, m_languages[0].key));
}

void TextTables::Add(const std::string& table, const Value& texts, const std::string& place) {
  if (m_languages.empty()) return;
  for (auto& [key, first] : texts[m_languages[0].key].Members()) {
    Entry entry{key, table, place, {}};
    for (auto& language : m_languages) {
      Value text = texts[language.key][key];
      if (text.IsNull()) text = texts["others"][key];
      if (text.GetKind() == Value::Kind::List) {
        Value list = Value::Array();
        for (auto& item : text.Items()) list.Add(Value::Object({{"title", item}}));
        text = list;
      }
      entry.texts.push_back(text);
    }
    Insert(std::move(entry));
  }
}

std::vector<std::string> TextTables::TableNames() const {
  std::set<std::string> names;
  for (auto& entry : m_entries)
    if (entry.table != "badges") names.insert(entry.table);
  return {names.begin(), names.end()};
}

std::string TextTables::TableJson(const std::string& name) const {
  Value table = Value::Object();
  for (auto& entry : m_entries) {
    if (entry.table != name) continue;
    Value texts = Value::Object();
    for (size_t i = 0; i < m_languages.size(); ++i)
      if (!entry.texts[i].IsNull()) texts.Set(m_languages[i].key, entry.texts[i]);
    table.Set(entry.key, texts);
  }
  return ToJson(table);
}

std::string TextTables::LanguagesJson(std::vector<std::string>* unfinished) const {
  Value list = Value::Array();
  for (size_t i = 0; i < m_languages.size(); ++i) {
    auto& language = m_languages[i];
    auto missing = std::count_if(m_entries.begin(), m_entries.end(), [&](auto& e) { return e.texts[i].IsNull(); });
    if (missing && unfinished)
      unfinished->push_back(fmt::format("{} isn't offered yet: {} texts are missing", language.display, missing));
    if (unfinished)
      for (auto& [key, text] : m_translations[i])
        unfinished->push_back(fmt::format("{} translates {}, which is gone", language.display, key));
    if (!missing)
      list.Add(Value::Object({{"Key", language.key}, {"Display", language.display}, {"Scale", language.scale}}));
  }
  return ToJson(list);
}

Value TextTables::BadgeTexts(const Value& badges, const std::string& place) const {
  Value result = Value::Object();
  for (auto& [id, levels] : badges.Members()) {
    auto title = m_byKey.find(id + "_TITLE"), condition = m_byKey.find(id + "_CONDITION");
    if (title == m_byKey.end() || condition == m_byKey.end())
      throw std::runtime_error(place + ":1: the badge " + id + " needs a _TITLE and a _CONDITION in texts/badges.txt");
    for (size_t i = 0; i < m_languages.size(); ++i)
      if (!m_entries[title->second].texts[i].IsNull())
        result.Set(id + "_" + m_languages[i].key,
                   Value::Object({{"title", m_entries[title->second].texts[i]},
                                  {"condition", m_entries[condition->second].texts[i]}}));
  }
  return result;
}

bool TextTables::IsKnown(std::string_view word) const {
  // Some keys are put together: "ROUTE_TITLE" + "_" + what follows.
  auto place = m_byKey.lower_bound(word);
  for (; place != m_byKey.end() && place->first.starts_with(word); ++place)
    if (place->first.size() == word.size() || place->first[word.size()] == '_') return true;
  return false;
}

void TextTables::CheckUse(const std::string& file, std::string_view source) {
  size_t line = 1, seen = 0;
  for (size_t open = source.find('"'); open != source.npos; open = source.find('"', open)) {
    size_t end = ++open;
    while (end < source.size() && IsKeyLetter(source[end])) ++end;
    if (end >= source.size()) break;
    std::string_view word = source.substr(open, end - open);
    const size_t first = word.find('_');
    if (source[end] != '"' || first == 0 || first == word.npos || word.back() == '_') continue;
    // Other constants are written like keys too. A key's first word is one that several keys begin with.
    auto family = m_families.find(word.substr(0, first));
    if (family == m_families.end() || family->second < 2 || IsKnown(word)) continue;
    line += size_t(std::count(source.begin() + ptrdiff_t(seen), source.begin() + ptrdiff_t(open), '\n'));
    seen = open;
    m_problems.push_back(fmt::format("{}:{}: there's no text {} in content/texts", file, line, word));
  }
}

}  // namespace vorlix
