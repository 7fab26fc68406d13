/*
 * Wraps OpenSSL for digests, AES-256 in CBC mode, Ed25519 signatures and random bytes. The public
 * functions mostly hand over to DigestOf and Cipher, and smart pointers free OpenSSL's objects on
 * every way out, exceptions included. Failures raise std::runtime_error, except that GetFileMd5
 * returns an empty text and IsSignedBy returns false.
 */
#include "engine/base/values/Digest.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <cstdio>
#include <memory>

namespace vorlix {
namespace {

// Makes a deleter type out of a C function, so that a unique_ptr needs no function pointer of its
// own.
template <auto Free>
struct Freer {
  template <class T>
  void operator()(T* thing) const {
    Free(thing);
  }
};
using DigestContext = std::unique_ptr<EVP_MD_CTX, Freer<EVP_MD_CTX_free>>;
using CipherContext = std::unique_ptr<EVP_CIPHER_CTX, Freer<EVP_CIPHER_CTX_free>>;
using Key = std::unique_ptr<EVP_PKEY, Freer<EVP_PKEY_free>>;

Bytes DigestOf(ByteView bytes, const EVP_MD* kind) {
  // Room for the longest digest; the size that OpenSSL reports then cuts it.
  Bytes digest(EVP_MAX_MD_SIZE);
  unsigned size = 0;
  if (!EVP_Digest(bytes.data(), bytes.size(), digest.data(), &size, kind, nullptr))
    throw std::runtime_error("no digest");
  digest.resize(size);
  return digest;
}

Bytes Cipher(ByteView input, ByteView key, ByteView iv, bool encrypt) {
  // OpenSSL gets bare pointers and reads 32 and 16 bytes from them, so shorter views must not get
  // through.
  if (key.size() != 32 || iv.size() != 16)
    throw std::runtime_error("the cipher needs a key of 32 bytes and a start of 16");
  CipherContext context(EVP_CIPHER_CTX_new());
  // Padding adds 1 to 16 bytes, a whole block when the input already fills its blocks: 16 bytes
  // become 32.
  Bytes output(input.size() + 32);
  int length = 0, rest = 0;
  // The order matters: the last call writes behind what the update wrote. When deciphering, it
  // fails if the padding doesn't fit, as it mostly does with a wrong key.
  bool done = EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, key.data(), iv.data(), encrypt) &&
              EVP_CipherUpdate(context.get(), output.data(), &length, input.data(), int(input.size())) &&
              EVP_CipherFinal_ex(context.get(), output.data() + length, &rest);
  if (!done) throw std::runtime_error("the text can't be deciphered");
  output.resize(size_t(length + rest));
  return output;
}

}  // namespace

std::string Md5(ByteView bytes) { return ToHex(DigestOf(bytes, EVP_md5())); }

std::string GetFileMd5(const std::filesystem::path& file) {
  std::unique_ptr<FILE, Freer<fclose>> input(fopen(file.c_str(), "rb"));
  if (!input) return {};
  DigestContext context(EVP_MD_CTX_new());
  EVP_DigestInit_ex(context.get(), EVP_md5(), nullptr);
  Bytes buffer(1 << 18);
  while (size_t count = fread(buffer.data(), 1, buffer.size(), input.get()))
    EVP_DigestUpdate(context.get(), buffer.data(), count);
  // fread gives 0 at the end and on an error alike; without this check a file read in part would
  // get a digest.
  if (ferror(input.get())) return {};
  Bytes digest(16);
  EVP_DigestFinal_ex(context.get(), digest.data(), nullptr);
  return ToHex(digest);
}

Bytes Sha256(ByteView bytes) { return DigestOf(bytes, EVP_sha256()); }
Bytes EncryptAes(ByteView text, ByteView key, ByteView iv) { return Cipher(text, key, iv, true); }
Bytes DecryptAes(ByteView cipher, ByteView key, ByteView iv) { return Cipher(cipher, key, iv, false); }

Bytes Sign(ByteView text, ByteView privateKey) {
  Key key(EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, privateKey.data(), privateKey.size()));
  DigestContext context(EVP_MD_CTX_new());
  // An Ed25519 signature has 64 bytes. It hashes the text itself, so no digest is named below, and
  // the whole text goes in with one call.
  Bytes signature(64);
  size_t size = signature.size();
  if (!key || !EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get()) ||
      !EVP_DigestSign(context.get(), signature.data(), &size, text.data(), text.size()))
    throw std::runtime_error("the text can't be signed with this key");
  return signature;
}

bool IsSignedBy(ByteView text, ByteView signature, ByteView publicKey) {
  Key key(EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, publicKey.data(), publicKey.size()));
  DigestContext context(EVP_MD_CTX_new());
  // Compared with 1 because OpenSSL may report an error as a negative number, which would count as
  // true. A key of the wrong length gives no key and thus false.
  return key && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
         EVP_DigestVerify(context.get(), signature.data(), signature.size(), text.data(), text.size()) == 1;
}

Bytes RandomBytes(size_t count) {
  Bytes bytes(count);
  if (RAND_bytes(bytes.data(), int(count)) != 1) throw std::runtime_error("no random bytes");
  return bytes;
}

}  // namespace vorlix
