// Passwords, tokens and codes: the store keeps none of them in a form that opens anything.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/reflect/Value.h"

namespace vorlix {

struct Call;
class Database;

/// Salted and slow (scrypt).
std::string HashPassword(std::string_view password);
bool IsPassword(std::string_view password, std::string_view hash);
/// The same inside an operation, where nobody else is held up by it: the first time it's asked it raises a
/// `Computation`, and the operation begins anew with what came out.
std::string HashPassword(Call& call, const std::string& password);
bool IsPassword(Call& call, const std::string& password, const std::string& hash);

/// Random, safe in an address.
std::string NewToken();
/// What the store keeps in a token's place.
std::string TokenDigest(std::string_view token);
/// Who signed in with it, or 0.
int64_t MemberOfToken(Database& data, std::string_view token);
/// The same, and notes that the member's app is alive.
int64_t MemberOfToken(Call& call, std::string_view token);

/// Whether it's the code in "service.admin" of the configuration. Without one there are no administrators.
bool IsAdministrator(std::string_view token);

/// A code that works once, for an hour, and for that purpose only. `detail` comes back with it.
std::string NewCode(Call& call, std::string_view purpose, int64_t member, Value detail = {});
/// {"member_id", "detail"} of a code that is good, or Null. `use`: it's worthless afterwards.
Value CheckCode(Call& call, std::string_view purpose, std::string_view code, bool use = true);

/// Enciphers what must be handed out again, such as tokens of other services. The key is a file that only this user
/// can read.
std::string Lock(const std::filesystem::path& folder, std::string_view secret);
std::string Unlock(const std::filesystem::path& folder, std::string_view locked);

}  // namespace vorlix
