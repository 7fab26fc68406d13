// The in-box that members read in the app. Which mails were read, the app remembers.
#include "server/members/Members.h"

namespace vorlix {
namespace {

Answer Inbox(Call& call) {
  VerifyAbilities(call);
  Value mails =
      call.data.Rows("SELECT * FROM mails WHERE Receiver = ? ORDER BY SentDateTime DESC, ID DESC LIMIT ? OFFSET ?",
                     {call.member, RowsFromOffset, call.Number(0)});
  return mails.Size() ? Answer{200, mails} : Answer{404, ""};
}

/// Whether there's a mail that isn't among the read ones: "[3,7]".
Answer HasUnread(Call& call) {
  VerifyAbilities(call);
  Value read;
  try {
    read = FromJson(call.parts[0]);
  } catch (std::exception&) {
    return {400, ""};
  }
  Value mail = call.data.Cell("SELECT 1 FROM mails WHERE Receiver = ? AND ID NOT IN (SELECT value FROM json_each(?))",
                              {call.member, read.GetKind() == Value::Kind::List ? read : Value::Array()});
  return {200, !mail.IsNull()};
}

constexpr Endpoint endpoints[] = {
    {"GET", "/inboxs/{offset}", Endpoint::Member, Inbox},
    {"GET", "/checkinfo/inbox/{read}", Endpoint::Member, HasUnread},
};

}  // namespace

Endpoints MailAnswers() { return endpoints; }

void SendMail(Database& data, DateTime now, int64_t receiver, const char* type, const Value& topic, const Value& body,
              const MailSender& from) {
  data.Insert("mails", "Type Topic Body Sender SenderName Receiver SentDateTime",
              Value::Object({{"Type", type},
                             {"Topic", topic},
                             {"Body", body},
                             {"Sender", from.member},
                             {"SenderName", from.name},
                             {"Receiver", receiver},
                             {"SentDateTime", WireDate(now)}}));
}

}  // namespace vorlix
