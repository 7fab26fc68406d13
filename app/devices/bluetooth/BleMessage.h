// The texts in which a platform's Bluetooth reports: tokens one behind the other, each "length:value". A length counts
// 16-bit units, and a value may hold colons and digits itself.
#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace vorlix::BleMessage {

std::string Of(std::initializer_list<std::string_view> tokens);

/// The first tokens of a message; none when it doesn't hold so many. What follows them doesn't matter.
std::vector<std::string> Read(std::string_view message, int count);
/// Two tokens, where the second one runs to the end whatever its length says: some platforms count a name's bytes.
std::vector<std::string> ReadPair(std::string_view message);

}  // namespace vorlix::BleMessage
