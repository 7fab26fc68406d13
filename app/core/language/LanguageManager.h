// Every text that the app shows, in the language that the rider picked.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Action.h"
#include "engine/reflect/Description.h"

namespace vorlix {

/// One entry of the list of languages.
struct LangPicker {
  std::string Key, Display;  // "zh-TW", "繁體中文"
  float Scale = 1;           // of all font sizes
  static void Describe(Description<LangPicker>& type);
};

class LanguageManager : public Referable {
 public:
  static LanguageManager& Instance();

  bool InitOK = false;
  bool IsJustPicked = false;  // nobody has signed in since
  Event<> SetLanguageFinished;

  /// Begins anew with a list of languages: the stored one, else that of the computer. A language that isn't in the list
  /// has no texts, so one that's written otherwise takes its place, or English.
  void Init(std::string_view languages);
  /// A table to be read at every `Reload`.
  void SetData(std::string table);
  /// Raises std::runtime_error for a broken table or a key that two tables have; then there are no texts.
  void Reload();
  void LoadConfig(std::string_view languages);

  std::string GetValue(std::string_view key) const;
  bool ContainKey(std::string_view key) const { return m_texts.contains(key); }

  int GetNowIndex() const;  // -1 when it isn't in the list
  float GetNowTextScale() const;
  std::string GetNowTitle() const;
  const std::string& GetNowLangKey() const { return m_key; }
  static std::string GetDefaultLangKey() { return "en-US"; }
  std::vector<std::string> GetLangTitles() const;
  std::vector<float> GetLangScales() const;
  void SetLangType(int index);
  void SetLangKey(std::string_view key);  // one that isn't in the list changes nothing
  bool IsChinese() const { return m_key == "zh-TW" || m_key == "zh-CN"; }
  bool IsCJ() const { return IsChinese() || m_key == "ja-JP"; }

  // Texts whose keys are made of an id.
  std::string GetEquipTitle(std::string_view id) const { return GetValue(KeyOf("EQPT_TITLE_", id)); }
  std::string GetEquipDesc(std::string_view id) const { return GetValue(KeyOf("EQPT_DESC_", id)); }
  std::string GetRouteTitle(const std::string& id) const { return GetRouteText(id, "ROUTE_TITLE"); }
  std::string GetRouteSubtitle(const std::string& id) const { return GetRouteText(id, "ROUTE_SUBTITLE"); }
  std::string GetRouteDescription(const std::string& id, float avgGrade, float avgPositiveGrade, float elevationGain,
                                  float distance) const;
  std::string GetSegmentTitle(const std::string& routeId, int index) const;
  std::string GetEventTitle(const std::string& id) const;
  std::string GetEventSubtitle(const std::string& id) const;
  std::string GetEventDescription(const std::string& id, float avgGrade, float avgPositiveGrade, float elevationGain,
                                  float distance) const;
  std::string GetCompetitionTitle(const std::string& id) const { return GetRaceText("COMP_TITLE_", id); }
  std::string GetCompetitionSubtitle(const std::string& id) const { return GetRaceText("COMP_SUBTITLE_", id); }
  std::string GetCompetitionDescription(const std::string& id, float avgGrade, float avgPositiveGrade,
                                        float elevationGain, float distance, float laps) const;

  /// "de_DE.UTF-8" → "de-DE": the app's language for one of the computer.
  static std::string LanguageOf(std::string_view locale);
  static void Reset();
  static void Describe(Description<LanguageManager>& type);

 private:
  struct Entry {
    std::string text;
    std::vector<std::string> titles;  // of a route's segments
  };
  static std::string KeyOf(std::string_view beginning, std::string_view id);
  const Entry* Find(std::string_view key) const;
  /// The entry, or none after a warning that this id has no text.
  const Entry* FindFor(const std::string& key, const std::string& id) const;
  std::string GetRouteText(const std::string& id, std::string_view beginning) const;
  std::string GetRaceText(std::string_view beginning, const std::string& id) const;
  void ReadTable(const std::string& table);

  std::string m_key = "en-US";
  std::vector<LangPicker> m_languages;
  std::map<std::string, Entry, std::less<>> m_texts;
  std::vector<std::string> m_tables;
};

// What nearly every page needs of it.
inline std::string TextOf(std::string_view key) { return LanguageManager::Instance().GetValue(key); }
inline float TextScale() { return LanguageManager::Instance().GetNowTextScale(); }

}  // namespace vorlix
