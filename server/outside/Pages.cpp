// Pages that a browser shows: what members agree to, what's kept of them, and a letter to those who make the app.
#include "engine/base/values/Text.h"
#include "server/Call.h"
#include "server/outside/Outbox.h"

namespace vorlix {
namespace {

std::string Paragraphs(const Value& text) {
  std::string html;
  for (const Value& one : text.Items()) html += "<p>" + EscapeHtml(one.ToText());
  return html;
}

template <const char* Name>
Answer ShowPage(Call& call) {
  const Value& page = call.content.Description()["pages"][Name];
  if (page.IsNull()) return {404, ""};
  std::string head[2], text[2];
  for (int i : {0, 1}) {
    const Value& words = page[i ? "zh-TW" : "en-US"];
    head[i] = EscapeHtml(words["head"].ToText()), text[i] = Paragraphs(words["text"]);
  }
  return Tell(call, {{head[0].c_str(), text[0].c_str()}, {head[1].c_str(), text[1].c_str()}});
}
constexpr char Terms[] = "terms", Privacy[] = "privacy";

constexpr size_t LongestLetter = 8000;

Answer AskLetter(Call& call) {
  const std::string form =
      "<form method=post><input type=hidden name=lang value=\"" + EscapeHtml(call.parameter("lang")) +
      "\"><p><textarea name=text rows=10 maxlength=4000 required autofocus style='width:100%;font:inherit'></textarea>"
      "<p><input type=email name=from style='width:100%;font:inherit' placeholder=\"";
  const std::string english = form + "Your e-mail address, if you'd like an answer\"><p><button>Send</button></form>",
                    chinese = form + "若需回覆，請留下電子信箱\"><p><button>寄出</button></form>";
  return Tell(call, {{"Write to us", english.c_str()}, {"意見回饋", chinese.c_str()}});
}

Answer TakeLetter(Call& call) {
  const std::string text = call.parameter("text"), from = call.parameter("from");
  if (Trim(text).empty() || text.size() > LongestLetter || (!from.empty() && !IsMailAddress(from))) return {400, ""};
  SendLetter(call, {{"support@localhost"},
                    "A letter from " + (from.empty() ? "somebody" : from),
                    "<p>" + Replace(EscapeHtml(text), "\n", "<br>"),
                    "",
                    {}});
  return Tell(call, {{"Thank you", "<p>Your letter is here. You may close this page."},
                     {"謝謝您", "<p>已收到您的來信，可以關閉此頁面。"}});
}

constexpr Endpoint endpoints[] = {
    {"GET", "/api/web/terms", Endpoint::Anyone, ShowPage<Terms>},
    {"GET", "/api/web/privacy", Endpoint::Anyone, ShowPage<Privacy>},
    {"GET", "/api/web/letter", Endpoint::Anyone, AskLetter},
    {"POST", "/api/web/letter", Endpoint::Anyone, TakeLetter},
};

}  // namespace

Endpoints PageAnswers() { return endpoints; }

}  // namespace vorlix
