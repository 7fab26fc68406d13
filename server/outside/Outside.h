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

}  // namespace vorlix
