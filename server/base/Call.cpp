#include "server/base/Call.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "server/base/Texts.h"

namespace vorlix {
namespace {

/// Records name their owner under one of these. 0 means that the app had nobody to name.
void CheckOwner(const Value& record, int64_t member) {
  for (const char* name : {"member_id", "Owner", "member_friend_inviter", "workout_owner", "gr_founder"})
    if (int64_t owner = record[name].ToInteger(); owner != 0 && owner != member) throw Refusal{403};
}

/// What one member writes reaches others, so it's text and has an end. A whole file may stand in one of these.
void CheckTexts(const Value& value, std::string_view name = {}) {
  constexpr size_t Longest = 4000;
  constexpr std::string_view Files[] = {"activity_rawdata", "activity_equip",    "File", "HTMLBody", "Data",
                                        "Description",      "point_byte_rawdata"};
  for (const Value& item : value.Items()) CheckTexts(item, name);
  for (auto& member : value.Members()) CheckTexts(member.value, member.name);
  if (value.GetKind() != Value::Kind::Text) return;
  const std::string text = value.ToText();
  if ((text.size() > Longest && std::ranges::count(Files, name) == 0) || !IsUtf8(text)) throw Refusal{400};
}

}  // namespace

std::string WireDate(DateTime date) { return Format(date, "yyyy-MM-dd HH:mm:ss.ffff"); }

bool IsName(const Value& value) {
  constexpr int Longest = 80;
  const std::string text = value.ToText();
  return !Trim(text).empty() && LengthUtf16(text) <= Longest && IsUtf8(text) &&
         std::none_of(text.begin(), text.end(), [](char c) { return uint8_t(c) < ' ' || c == 0x7f; });
}

ListPage::ListPage(const Value& wish, size_t rows) {
  constexpr int64_t Most = 1'000'000;  // of either, whatever is asked for
  const auto all = int64_t(rows), asked = wish["page_size"].ToInteger();
  number = std::clamp<int64_t>(wish["page_number"].ToInteger(), 1, Most);
  size = asked > 0 ? std::min(asked, Most) : std::max<int64_t>(1, all);
  first = std::min(all, (number - 1) * size);
  end = std::min(all, first + size);
  count = (all + size - 1) / size;
}

std::string PageLanguage(const Call& call) {
  const std::string asked = call.parameter("lang");
  return NearestLanguage(asked.empty() ? call.header("Accept-Language") : asked);
}

Answer ShowPage(const Call& call, const std::string& head, const std::string& text, int code) {
  return Answer::Raw(
      "text/html; charset=utf-8",
      fmt::format("<!doctype html><html lang={2}><meta name=viewport content='width=device-width'><title>{0}</title>"
                  "<body style='font:18px sans-serif;max-width:26em;margin:4em auto'><h1>{0}</h1>{1}",
                  head, text, PageLanguage(call)),
      code);
}

Answer Tell(const Call& call, const char* head, const char* text, int code) {
  const std::string language = PageLanguage(call);
  return ShowPage(call, Say(language, head), "<p>" + Say(language, text) + "</p>", code);
}

void Call::Read(std::string body, bool isPacked) {
  text = std::move(body);
  if (!isPacked && !IsUtf8(text)) throw Refusal{400};
  if (!isPacked && !text.starts_with('{') && !text.starts_with('[')) return;
  try {
    record = isPacked ? FromMessagePack<Value>(AsBytes(text)) : FromJson(text);
  } catch (std::exception& fault) {
    Log::Info("unreadable body: {}", fault.what());
  }
  if (record) CheckTexts(*record);
}

Value Call::Body() const {
  if (!record) throw Refusal{400};
  if (member) CheckOwner(*record, member);
  return *record;
}

Value Call::Query(const char* name) const {
  std::string json = header(name);
  if (json.empty()) return {};
  Value record;
  try {
    record = FromJson(json);
  } catch (std::exception&) {
    throw Refusal{400};
  }
  CheckOwner(record, member);
  return record;
}

int64_t Call::Number(size_t part) const {
  if (auto number = part < parts.size() ? ParseInteger(parts[part]) : std::nullopt) return *number;
  throw Refusal{404};
}

std::string Call::KeepFile(const char* where, const char* ending, std::string_view content) const {
  const std::string name = Format(now, "yyyyMMddHHmmss") + "-" + ToHex(RandomBytes(3)) + ending;
  WriteFile(folder / where / name, content);
  return name;
}

}  // namespace vorlix
