/*
 * Writes and reads integers of variable length, and turns bytes into hex or Base64 text and back.
 * Both varint methods use seven bits a byte, lowest first, with the top bit set while more follow.
 * Bad hex raises, whereas bad Base64 returns false, so callers handle the two differently.
 */
#include "engine/base/values/Bytes.h"

#include <openssl/evp.h>

namespace vorlix {

void ByteWriter::PutVarint(uint64_t value) {
  for (; value >= 0x80; value >>= 7) data.push_back(uint8_t(value | 0x80));
  data.push_back(uint8_t(value));
}

uint64_t ByteReader::GetVarint() {
  uint64_t value = 0;
  size_t start = position;
  // Ten bytes at most, with shifts from 0 to 63; if the tenth still announces another, the read
  // fails like one cut short, and the position goes back.
  for (int shift = 0; shift < 64; shift += 7) {
    if (position >= data.size()) break;
    uint8_t byte = data[position++];
    value |= uint64_t(byte & 0x7F) << shift;
    if (byte < 0x80) return value;
  }
  position = start;
  throw EndOfData();
}

std::string ToHex(ByteView bytes) {
  std::string text;
  for (uint8_t byte : bytes)
    for (int half : {byte >> 4, byte & 15}) text += "0123456789abcdef"[half];
  return text;
}

Bytes FromHex(std::string_view text) {
  Bytes bytes;
  int high = -1;
  for (char c : text) {
    if (c == ' ' || c == '\n') continue;
    size_t digit = std::string_view("0123456789abcdef").find(char(c >= 'A' && c <= 'F' ? c + 32 : c));
    if (digit == std::string_view::npos) throw std::invalid_argument("no hexadecimal digit: " + std::string(1, c));
    if (high < 0)
      high = int(digit);
    else
      bytes.push_back(uint8_t(high << 4 | int(digit))), high = -1;
  }
  if (high >= 0) throw std::invalid_argument("half a byte at the end");
  return bytes;
}

std::string ToBase64(ByteView bytes) {
  // One more than the text needs, because EVP_EncodeBlock also writes a closing zero; the resize
  // cuts it off.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(), int(bytes.size()))));
  return text;
}

bool FromBase64(std::string_view text, Bytes& bytes) {
  bytes.clear();
  if (text.size() % 4) return false;
  size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  for (char c : text.substr(0, text.size() - padding))
    if (!isalnum(uint8_t(c)) && c != '+' && c != '/') return false;
  bytes.resize(text.size() / 4 * 3);
  if (!text.empty() &&
      EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(text.data()), int(text.size())) < 0)
    return bytes.clear(), false;
  // The decoder counts padding as zero bytes: "Zg==" gives three, of which one remains.
  bytes.resize(bytes.size() - padding);
  return true;
}

}  // namespace vorlix
