// Digests, ciphers and signatures over OpenSSL.
#pragma once
#include <filesystem>
#include <string>

#include "engine/base/values/Bytes.h"

namespace vorlix {

std::string Md5(ByteView bytes);                            // lower-case hexadecimal
std::string GetFileMd5(const std::filesystem::path& file);  // empty when it can't be read
Bytes Sha256(ByteView bytes);
/// With PKCS#7 padding; key 32 bytes, iv 16 bytes. Decrypt raises std::runtime_error on a broken text.
Bytes EncryptAes(ByteView text, ByteView key, ByteView iv);
Bytes DecryptAes(ByteView cipher, ByteView key, ByteView iv);
/// Ed25519 with raw keys of 32 bytes.
Bytes Sign(ByteView text, ByteView privateKey);
bool IsSignedBy(ByteView text, ByteView signature, ByteView publicKey);
Bytes RandomBytes(size_t count);

}  // namespace vorlix
