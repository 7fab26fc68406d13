// Pages that a browser shows: what members agree to, what's kept of them, and a letter to those who make the app.
#include "engine/base/values/Text.h"
#include "server/base/Call.h"
#include "server/base/Texts.h"
#include "server/outside/Outbox.h"

namespace vorlix {
namespace {

std::string Paragraphs(const Value& text) {
  std::string html;
  for (const Value& one : text.Items()) html += "<p>" + EscapeHtml(one.ToText());
  return html;
}

template <const char* Name>
Answer ShowArticle(Call& call) {
  const Value& page = call.content.Description()["pages"][Name];
  if (page.IsNull()) return {404, ""};
  const Value& words = InLanguage(page, PageLanguage(call));
  return ShowPage(call, EscapeHtml(words["head"].ToText()), Paragraphs(words["text"]));
}
constexpr char Terms[] = "terms", Privacy[] = "privacy";

constexpr size_t LongestLetter = 4000;  // characters, of up to four bytes

Answer AskLetter(Call& call) {
  const std::string language = PageLanguage(call);
  return ShowPage(
      call, Say(language, "LETTER_HEAD"),
      fmt::format("<form method=post><input type=hidden name=lang value=\"{}\">"
                  "<p><textarea name=text rows=10 maxlength={} required autofocus style='width:100%;font:inherit'>"
                  "</textarea><p><input type=email name=from style='width:100%;font:inherit' placeholder=\"{}\">"
                  "<p><button>{}</button></form>",
                  language, LongestLetter, EscapeHtml(Say(language, "LETTER_ADDRESS")), Say(language, "SEND")));
}

Answer TakeLetter(Call& call) {
  const std::string text = call.parameter("text"), from = call.parameter("from");
  if (Trim(text).empty() || text.size() > 4 * LongestLetter || (!from.empty() && !IsMailAddress(from)))
    return {400, ""};
  SendLetter(call, {{"support@localhost"},
                    "A letter from " + (from.empty() ? "somebody" : from),
                    "<p>" + Replace(EscapeHtml(text), "\n", "<br>"),
                    "",
                    {}});
  return Tell(call, "THANKS_HEAD", "LETTER_IS_HERE");
}

constexpr Endpoint endpoints[] = {
    {"GET", "/api/web/terms", Endpoint::Anyone, ShowArticle<Terms>},
    {"GET", "/api/web/privacy", Endpoint::Anyone, ShowArticle<Privacy>},
    {"GET", "/api/web/letter", Endpoint::Anyone, AskLetter},
    {"POST", "/api/web/letter", Endpoint::Anyone, TakeLetter},
};

}  // namespace

Endpoints PageAnswers() { return endpoints; }

}  // namespace vorlix
