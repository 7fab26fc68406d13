// Accounts at other services that members have linked to theirs.
#pragma once
#include "server/base/Call.h"

namespace vorlix {

Value OutsideAccountsOf(Call& call, int64_t member);
/// Whether its token proves it: one that this service's pages or stand-ins gave for that account. The id alone is no
/// secret.
bool IsOwnerOfOutsideAccount(Call& call, const Value& account);
std::string FullIdOf(const Value& account);
/// Who has linked that account of another service, or 0.
int64_t MemberBehind(Call& call, const Value& account);
/// False when it belongs to another member.
bool LinkOutsideAccount(Call& call, int64_t member, const Value& account);

/// What the stand-ins give out: "access" opens something, "refresh" gives a new one of these.
std::string GiveToken(Call& call, const char* purpose, const Value& account);
/// Whose it is, or Null.
Value AccountOfToken(Call& call, const char* purpose, std::string_view token);
/// The same for an access token that stands in a header behind "Bearer".
Value AccountOfBearer(Call& call, const char* header);

}  // namespace vorlix
