/*
 * Writes and reads messages made of "length:value" tokens. The texts are UTF-8 while the lengths
 * count UTF-16 units, so reading walks over the characters to find where a value ends. Both
 * readers take tokens off the front of their own view, and one bad token empties the whole result.
 */
#include "app/devices/bluetooth/BleMessage.h"

#include <charconv>
#include <optional>

#include "engine/base/values/Text.h"

namespace vorlix::BleMessage {
namespace {

/// Takes "length:" off the front.
std::optional<size_t> TakeLength(std::string_view& message) {
  size_t length = 0, colon = message.find(':');
  if (colon == message.npos) return std::nullopt;
  auto [end, error] = std::from_chars(message.data(), message.data() + colon, length);
  // The digits must reach right up to the colon, so "12a:" and a bare ":" fail.
  if (error != std::errc() || end != message.data() + colon) return std::nullopt;
  message.remove_prefix(colon + 1);
  return length;
}

/// Takes so many 16-bit units; none when the text ends earlier or a character would be cut.
std::optional<std::string> TakeUnits(std::string_view& message, size_t units) {
  size_t place = 0;
  for (; units > 0 && place < message.size(); --units) {
    auto first = static_cast<unsigned char>(message[place]);
    size_t bytes = first < 0x80 ? 1 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : 4;
    // A four-byte character is two units and takes one off here, the other in the loop. Length 3
    // for a letter and such a character covers five bytes.
    if (bytes == 4 && --units == 0) return std::nullopt;
    place += bytes;
  }
  if (units > 0 || place > message.size()) return std::nullopt;
  std::string value(message.substr(0, place));
  message.remove_prefix(place);
  return value;
}

}  // namespace

std::string Of(std::initializer_list<std::string_view> tokens) {
  std::string message;
  for (auto token : tokens) (message += std::to_string(LengthUtf16(token))).append(":").append(token);
  return message;
}

std::vector<std::string> Read(std::string_view message, int count) {
  std::vector<std::string> tokens;
  for (int i = 0; i < count; ++i) {
    auto length = TakeLength(message);
    auto value = length ? TakeUnits(message, *length) : std::nullopt;
    if (!value) return {};
    tokens.push_back(std::move(*value));
  }
  return tokens;
}

std::vector<std::string> ReadPair(std::string_view message) {
  auto length = TakeLength(message);
  auto first = length ? TakeUnits(message, *length) : std::nullopt;
  // The second length must still be a number, though its value isn't used.
  if (!first || !TakeLength(message)) return {};
  return {std::move(*first), std::string(message)};
}

}  // namespace vorlix::BleMessage
