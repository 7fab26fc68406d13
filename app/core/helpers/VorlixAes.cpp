#include "app/core/helpers/VorlixAes.h"

#include "engine/base/Config.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

std::string Configured(std::string_view name) {
  std::string value = Config::Get(name);
  if (value.empty()) throw std::runtime_error(fmt::format("the configuration has no {}", name));
  return value;
}
Bytes Key() { return Sha256(AsBytes(Configured("cipher.key"))); }

}  // namespace

std::string VorlixAes::EncryptString(std::string_view text) {
  std::string ascii;
  for (char16_t unit : ToUtf16(text)) ascii += unit < 128 ? char(unit) : '?';
  return ToBase64(EncryptAes(AsBytes(ascii), Key(), AsBytes(Configured("cipher.iv"))));
}

std::string VorlixAes::DecryptString(std::string_view base64) {
  Bytes cipher;
  if (!FromBase64(base64, cipher)) throw std::runtime_error("the enciphered text isn't Base64");
  std::string text(AsText(DecryptAes(cipher, Key(), AsBytes(Configured("cipher.iv")))));
  std::replace_if(
      text.begin(), text.end(), [](char c) { return uint8_t(c) > 127; }, '?');
  return text;
}

void VorlixAes::Describe(Description<VorlixAes>& type) {
  type.Offers<&VorlixAes::EncryptString, &VorlixAes::DecryptString>();
}
static const Registered<VorlixAes> registered;

}  // namespace vorlix
