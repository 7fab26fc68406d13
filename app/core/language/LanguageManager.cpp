/*
 * Holds the texts of one language at a time and answers lookups by key. Init settles the language
 * and forgets the old tables, SetData collects new ones as raw JSON, and Reload reads them all for
 * the current language and then raises SetLanguageFinished. Picking another language stores the
 * choice and goes through Reload again. Lookups with an id first build an upper-case key and
 * mostly fall back to another text or the id itself, so a gap in the tables shows on the page
 * instead of stopping it.
 */
#include "app/core/language/LanguageManager.h"

#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/journey/NewApp.h"
#include "engine/net/Settings.h"
#include "engine/reflect/Json.h"
#include "engine/render/Font.h"

namespace vorlix {
namespace {

// Init reads the picked language under this name and SetLangType writes it, so another name would
// lose the choices already stored.
constexpr std::string_view PickedLanguage = "Vorlix2_Lang_Picker";

std::unique_ptr<LanguageManager>& TheManager() {
  static std::unique_ptr<LanguageManager> manager;
  return manager;
}

// The usual order of precedence: LC_ALL outranks LC_MESSAGES, which outranks LANG. A variable
// that's set but empty counts as not set.
std::string ComputerLocale() {
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
    if (const char* value = getenv(name); value && *value) return value;
  return "";
}

std::string Filled(std::string text, std::initializer_list<std::pair<std::string_view, std::string>> values) {
  // Each value goes into the result of the one before, so the order of the list is the order of
  // replacement.
  for (auto& [name, value] : values) text = Replace(std::move(text), name, value);
  return text;
}

/// Event and race texts are written with "_" where a line mustn't break.
std::string WithFirmBlanks(std::string text) { return Replace(std::move(text), "_", "\u00a0"); }

}  // namespace

// Made at the first call. After Reset the next call makes a new one, so a reference mustn't be
// kept across a Reset.
LanguageManager& LanguageManager::Instance() {
  auto& manager = TheManager();
  if (!manager) manager = std::make_unique<LanguageManager>();
  return *manager;
}

void LanguageManager::Reset() { TheManager() = nullptr; }

std::string LanguageManager::LanguageOf(std::string_view locale) {
  // The first match wins, so the two longer Chinese beginnings must stand before "zh".
  // "zh_SG.UTF-8" gives zh-CN, while "zh_TW.UTF-8" passes both and gives zh-TW.
  static constexpr std::pair<std::string_view, std::string_view> languages[] = {
      {"zh_CN", "zh-CN"}, {"zh_SG", "zh-CN"}, {"zh", "zh-TW"}, {"ja", "ja-JP"},
      {"de", "de-DE"},    {"it", "it-IT"},    {"fr", "fr-FR"}, {"es", "es-ES"}};
  for (auto& [beginning, key] : languages)
    if (locale.starts_with(beginning)) return std::string(key);
  return GetDefaultLangKey();
}

void LanguageManager::Init(std::string_view languages) {
  // A stored choice outranks the computer's locale, even when the list doesn't offer it; the steps
  // below then look for a replacement.
  m_key = Settings::Has(PickedLanguage) ? Settings::GetText(PickedLanguage) : LanguageOf(ComputerLocale());
  m_tables.clear();
  m_texts.clear();
  LoadConfig(languages);
  if (GetNowIndex() >= 0) return;
  // Other characters are easier to read than a foreign language.
  const std::string language = m_key.substr(0, m_key.find('-') + 1);
  // The beginning keeps its hyphen: zh-CN becomes "zh-" and finds zh-TW. For de-DE, a list of
  // en-US and zh-TW has nothing, so the default is taken.
  auto isSame = [&](auto& one) { return one.Key.starts_with(language); };
  auto nearest = std::ranges::find_if(m_languages, isSame);
  // The default is taken without a look at the list. With an empty list GetNowIndex stays -1, and
  // the scale is then 1 and the title the key itself.
  m_key = nearest == m_languages.end() ? GetDefaultLangKey() : nearest->Key;
}

void LanguageManager::LoadConfig(std::string_view languages) {
  m_languages = FromJson<std::vector<LangPicker>>(languages);
}

// Nothing is read here, so a broken table is noticed only at the next Reload.
void LanguageManager::SetData(std::string table) { m_tables.push_back(std::move(table)); }

void LanguageManager::Reload() {
  // ReadTable takes a key that's already there for a duplicate, so without this the second Reload
  // would fail at its first text.
  m_texts.clear();
  for (auto& table : m_tables) {
    // When ReadTable throws, this stays false, and GetValue then answers with its failure text for
    // every key.
    InitOK = false;
    ReadTable(table);
    InitOK = true;
  }
  // Must come before the event: ChangeLanguage measures its text in the handler, and the font has
  // to know the language by then.
  Font::SetLanguage(m_key);
  SetLanguageFinished.Raise();
}

void LanguageManager::ReadTable(const std::string& table) {
  Value texts = FromJson(table);
  if (texts.GetKind() != Value::Kind::Map) throw std::runtime_error("this is no table of texts");
  for (auto& [key, languages] : texts.Members()) {
    // Only the current language is kept, which is why the raw tables stay in memory and are read
    // again at each change.
    const Value& text = languages[m_key];
    // A key without this language is left out, with no English in its place. It doesn't count as a
    // duplicate either, so two tables may share a key if just one of them has the current
    // language.
    if (text.IsNull()) continue;
    Entry entry;
    // An entry is either one plain text or a list of parts, of which the titles are kept in order.
    if (text.GetKind() == Value::Kind::Text) entry.text = text.ToText();
    for (auto& item : text.Items()) {
      if (item["title"].IsNull()) throw std::runtime_error("a part of the text " + key + " has no title");
      entry.titles.push_back(item["title"].ToText());
    }
    if (!m_texts.emplace(key, std::move(entry)).second) throw std::runtime_error("two tables have the text " + key);
  }
}

// ---- Texts

const LanguageManager::Entry* LanguageManager::Find(std::string_view key) const {
  // The map compares with std::less<>, so a string_view is looked up without making a string of
  // it.
  auto found = m_texts.find(key);
  return found == m_texts.end() ? nullptr : &found->second;
}

std::string LanguageManager::GetValue(std::string_view key) const {
  if (!InitOK) {
    Log::Info("GetValue Fail,檔案未讀完");
    return "GetValue Fail,檔案未讀完";
  }
  auto* entry = Find(key);
  // The key is put into the answer, so that a missing text can be recognised on the page.
  return entry ? entry->text : "Error Key=" + std::string(key);
}

std::string LanguageManager::KeyOf(std::string_view beginning, std::string_view id) {
  // Keys in the tables must be in capitals to be found here; the id may come in either case.
  return ToUpper(std::string(beginning) + std::string(id));
}

const LanguageManager::Entry* LanguageManager::FindFor(const std::string& key, const std::string& id) const {
  auto* entry = Find(key);
  if (!entry) Log::Warning("未找到對應{}的多國語言", id);
  return entry;
}

std::string LanguageManager::GetRouteText(const std::string& id, std::string_view beginning) const {
  // The beginning takes the place of the word in the id: "route_0012" with ROUTE_TITLE becomes
  // ROUTE_TITLE_0012. "Route_7" has no lower-case "route", becomes ROUTE_7, and comes back
  // unchanged if there's no such key.
  auto* entry = FindFor(ToUpper(Replace(id, "route", beginning)), id);
  return entry ? entry->text : id;
}

std::string LanguageManager::GetRouteDescription(const std::string& id, float avgGrade, float avgPositiveGrade,
                                                 float elevationGain, float distance) const {
  // Unlike event and race texts, route texts keep their underscores.
  return Filled(GetRouteText(id, "ROUTE_DESC"), {{"[AVG_GRADE]", Format(avgGrade, "0.0")},
                                                 {"[AVG_POSITIVE_GRADE]", Format(avgPositiveGrade, "0.0")},
                                                 {"[ELE_GAIN]", Format(elevationGain, "0")},
                                                 {"[DISTANCE]", Format(distance, "0.0")}});
}

std::string LanguageManager::GetSegmentTitle(const std::string& routeId, int index) const {
  std::string key = ToUpper(Replace(routeId, "route", "ROUTE_SEGMENTS"));
  auto* entry = Find(key);
  if (!entry) return "Error Key=" + key;
  // The index counts from 0: with two titles, 1 gives the second, and 2 gets the warning and the
  // failure text.
  if (index >= 0 && size_t(index) < entry->titles.size()) return entry->titles[size_t(index)];
  Log::Warning("{} has no part {}", key, index);
  return "GetValue Fail";
}

std::string LanguageManager::GetRaceText(std::string_view beginning, const std::string& id) const {
  auto* entry = FindFor(KeyOf(beginning, id), id);
  return entry ? WithFirmBlanks(entry->text) : id;
}

std::string LanguageManager::GetEventTitle(const std::string& id) const {
  auto* entry = FindFor(KeyOf("EVENT_TITLE_", id), id);
  // An event without a title borrows that of the competition with the same id, and without that
  // one the id is shown. Each miss logs its own warning.
  return entry ? WithFirmBlanks(entry->text) : GetCompetitionTitle(id);
}

std::string LanguageManager::GetEventSubtitle(const std::string& id) const {
  auto* entry = FindFor(KeyOf("EVENT_SUBTITLE_", id), id);
  return entry ? WithFirmBlanks(entry->text) : GetCompetitionSubtitle(id);
}

std::string LanguageManager::GetEventDescription(const std::string& id, float avgGrade, float avgPositiveGrade,
                                                 float elevationGain, float distance) const {
  auto* entry = FindFor(KeyOf("EVENT_DESC_", id), id);
  // The borrowed competition text gets 0 laps, so its totals come out as 0.0.
  if (!entry) return GetCompetitionDescription(id, avgGrade, avgPositiveGrade, elevationGain, distance, 0);
  // The values must go in before the underscores are replaced, because the names of the
  // placeholders contain underscores and wouldn't be found afterwards.
  return WithFirmBlanks(Filled(entry->text, {{"[AVG_GRADE]", Format(avgGrade, "0.0")},
                                             {"[AVG_POSITIVE_GRADE]", Format(avgPositiveGrade, "0.0")},
                                             {"[ELE_GAIN]", Format(elevationGain, "0")},
                                             {"[DISTANCE]", Shortest(distance)}}));
}

std::string LanguageManager::GetCompetitionDescription(const std::string& id, float avgGrade, float avgPositiveGrade,
                                                       float elevationGain, float distance, float laps) const {
  auto* entry = FindFor(KeyOf("COMP_DESC_", id), id);
  if (!entry) return id;
  // Totals are multiplied before rounding: 12.34 km in 3 laps is 37.02 and shows as 37.0, where
  // the rounded 12.3 would give 36.9.
  return WithFirmBlanks(Filled(entry->text, {{"[AVG_GRADE]", Format(avgGrade, "0.0")},
                                             {"[AVG_POSITIVE_GRADE]", Format(avgPositiveGrade, "0.0")},
                                             {"[ELE_GAIN]", Format(elevationGain, "0.0")},
                                             {"[DISTANCE]", Format(distance, "0.0")},
                                             {"[LAPS]", Shortest(laps)},
                                             {"[TOTAL_DISTANCE]", Format(distance * laps, "0.0")},
                                             {"[TOTAL_ELE_GAIN]", Format(elevationGain * laps, "0.0")}}));
}

// ---- The picker

int LanguageManager::GetNowIndex() const {
  for (size_t i = 0; i < m_languages.size(); ++i)
    if (m_languages[i].Key == m_key) return int(i);
  return -1;
}

float LanguageManager::GetNowTextScale() const {
  int index = GetNowIndex();
  return index < 0 ? 1 : m_languages[size_t(index)].Scale;
}

std::string LanguageManager::GetNowTitle() const {
  int index = GetNowIndex();
  return index < 0 ? m_key : m_languages[size_t(index)].Display;
}

std::vector<std::string> LanguageManager::GetLangTitles() const {
  // In the order of the list, so a position in here is an index for SetLangType.
  std::vector<std::string> titles;
  for (auto& language : m_languages) titles.push_back(language.Display);
  return titles;
}

std::vector<float> LanguageManager::GetLangScales() const {
  std::vector<float> scales;
  for (auto& language : m_languages) scales.push_back(language.Scale);
  return scales;
}

void LanguageManager::SetLangType(int index) {
  // at() throws std::out_of_range for an index outside the list, a negative one included, before
  // anything is stored or changed.
  m_key = m_languages.at(size_t(index)).Key;
  Settings::SetText(PickedLanguage, m_key);
  IsJustPicked = true;
  Reload();
}

void LanguageManager::SetLangKey(std::string_view key) {
  const auto wanted = std::ranges::find(m_languages, key, &LangPicker::Key);
  // The current language is passed over too, which spares a reload and leaves the stored choice
  // and IsJustPicked as they are.
  if (key != m_key && wanted != m_languages.end()) SetLangType(int(wanted - m_languages.begin()));
}

void LangPicker::Describe(Description<LangPicker>& type) {
  type.Offers<&LangPicker::Key, &LangPicker::Display, &LangPicker::Scale>();
}

void LanguageManager::Describe(Description<LanguageManager>& type) {
  type.Offers<&LanguageManager::SetLanguageFinished, &LanguageManager::Instance, &LanguageManager::GetValue,
              &LanguageManager::ContainKey, &LanguageManager::GetNowIndex, &LanguageManager::GetNowTextScale,
              &LanguageManager::GetNowTitle, &LanguageManager::GetNowLangKey, &LanguageManager::GetLangTitles,
              &LanguageManager::GetLangScales, &LanguageManager::SetLangType, &LanguageManager::IsChinese,
              &LanguageManager::IsCJ, &LanguageManager::GetEquipTitle, &LanguageManager::GetEquipDesc,
              &LanguageManager::GetRouteTitle, &LanguageManager::GetRouteSubtitle,
              &LanguageManager::GetRouteDescription, &LanguageManager::GetSegmentTitle, &LanguageManager::GetEventTitle,
              &LanguageManager::GetEventSubtitle, &LanguageManager::GetEventDescription,
              &LanguageManager::GetCompetitionTitle, &LanguageManager::GetCompetitionSubtitle,
              &LanguageManager::GetCompetitionDescription>();
}
static const Registered<LangPicker, LanguageManager> registered;
static const ResetByNewApp reset(&LanguageManager::Reset);

}  // namespace vorlix
