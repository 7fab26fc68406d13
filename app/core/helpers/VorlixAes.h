// Texts that only those who share the configured key can read.
#pragma once
#include "engine/reflect/Description.h"

namespace vorlix {

/// AES-256 over ASCII texts, with "cipher.key" and "cipher.iv" of the configuration. Every party uses the same two, so
/// the same text always looks the same.
class VorlixAes {
 public:
  /// Gives Base64. Whatever isn't ASCII becomes "?".
  static std::string EncryptString(std::string_view text);
  /// Raises std::runtime_error for a text that wasn't made with this key.
  static std::string DecryptString(std::string_view base64);

  static void Describe(Description<VorlixAes>& type);
};

}  // namespace vorlix
