#include "server/outside/Outbox.h"

#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "server/base/Call.h"

namespace vorlix {
namespace {

/// Headers are lines: what comes from outside must not begin another one.
std::string Word(std::string_view text) { return "=?utf-8?B?" + ToBase64(AsBytes(text)) + "?="; }

std::string MailDate(DateTime date) {
  static constexpr const char* months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                           "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  return Format(date, "dd ") + months[date.Split().month - 1] + Format(date, " yyyy HH:mm:ss") + " +0000";
}

std::string InLines(ByteView bytes) {
  std::string text = ToBase64(bytes), lines;
  for (size_t at = 0; at < text.size(); at += 76) lines += text.substr(at, 76) + "\r\n";
  return lines;
}

}  // namespace

bool IsMailAddress(std::string_view text) {
  size_t mark = text.find('@');
  bool isPlain =
      std::none_of(text.begin(), text.end(), [](unsigned char c) { return c <= ' ' || c == ',' || c == ';'; });
  constexpr size_t Longest = 254;
  return isPlain && text.size() <= Longest && IsUtf8(text) && mark != 0 && mark != text.npos &&
         mark + 1 < text.size() && text.find('@', mark + 1) == text.npos;
}

void SendLetter(const Call& call, const Letter& letter) {
  for (auto& receiver : letter.receivers)
    if (!IsMailAddress(receiver)) throw Refusal{400};
  std::string edge = "=_" + ToHex(RandomBytes(12));
  std::string text = "From: Vorlix <service@localhost>\r\nTo: " + Join(letter.receivers, ", ") +
                     "\r\nSubject: " + Word(letter.subject) + "\r\nDate: " + MailDate(call.now) +
                     "\r\nMIME-Version: 1.0\r\nContent-Type: multipart/mixed; boundary=\"" + edge + "\"\r\n\r\n--" +
                     edge + "\r\nContent-Type: text/html; charset=utf-8\r\nContent-Transfer-Encoding: 8bit\r\n\r\n" +
                     letter.html + "\r\n";
  if (!letter.file.empty())
    text += "--" + edge + "\r\nContent-Type: application/octet-stream; name=\"" + Word(letter.fileName) +
            "\"\r\nContent-Disposition: attachment; filename=\"" + Word(letter.fileName) +
            "\"\r\nContent-Transfer-Encoding: base64\r\n\r\n" + InLines(letter.file);
  text += "--" + edge + "--\r\n";
  call.KeepFile("outbox", ".eml", text);
}

}  // namespace vorlix
