// What other fields need to know of a member, and may do with one.
#pragma once
#include "server/base/Call.h"

namespace vorlix {

struct Letter;

/// The columns that a row about another rider shows; `m` is the members' table.
#define RIDER_COLUMNS                                                                              \
  "m.member_appearance, m.member_display_name, m.member_country, m.member_gender, m.avatar_race, " \
  "m.avatar_gender, m.avatar_morph, m.member_level, m.member_FTP, m.member_weight, m.member_ride_last_time"

/// The day on which a ride began for its rider.
#define RIDE_DAY "date(activity_create_time, activity_timezone || ' hours')"

/// A new member with what the profile says; what is missing or makes no sense gets a usual value. Without a password's
/// hash the member signs in through another service only.
int64_t AddMember(Database& data, DateTime now, const std::string& name, const std::string& mail,
                  const std::string& passwordHash, const Value& profile);

Value AccountOf(Call& call, int64_t member);
Value ProfileOf(Call& call, int64_t member);
/// All that the app wants to know at sign-in.
Value PersonalInfoOf(Call& call, int64_t member);

/// Totals of a member's activities, under the names that profiles and friend rows use.
Value TotalsOf(Database& data, int64_t member);
Value FriendsOf(Call& call, int64_t member);
Value EquipmentsOf(Call& call, int64_t member);
Value RecordOf(Call& call, int64_t member);

/// Pays each level of a badge once, when the member has got there, and tells them in a mail.
void PayBadges(Call& call, int64_t member);
struct MailSender {  // the service itself, unless it's a member
  int64_t member = 0;
  std::string name = "Vorlix";
};
/// Topic and body hold a text for each language.
void SendMail(Database& data, DateTime now, int64_t receiver, const char* type, const Value& topic, const Value& body,
              const MailSender& from = {});

/// What a partner shop does with a letter that asks it to verify a test.
void ReadInStore(Call& call, const Letter& letter);
/// Shops have answered: before the member looks at results or mails.
void VerifyAbilities(Call& call);

/// Adds experience and coins, and raises the level when it's time.
void Reward(Database& data, int64_t member, double experience, int64_t coins);

/// The numbers of a list, from a query with one column.
Value Column(const Value& rows);

}  // namespace vorlix
