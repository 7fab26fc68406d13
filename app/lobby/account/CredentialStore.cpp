#include "app/lobby/account/CredentialStore.h"

#include <openssl/evp.h>
#include <sys/stat.h>

#include "app/core/resources/Folders.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

constexpr size_t KeySize = 32, NonceSize = 12, TagSize = 16;

fs::path SealedFile() { return DataFolder() / "credentials"; }
fs::path KeyFile() { return DataFolder() / "credentials.key"; }

/// Files made while it lives are the user's alone.
struct PrivateFiles {
  mode_t before = umask(077);
  ~PrivateFiles() { umask(before); }
};

/// AES-256-GCM: what was changed doesn't open.
struct Cipher {
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context{EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free};

  /// Text in, text out; the tag is written when sealing and compared when opening.
  std::optional<Bytes> Run(bool seals, ByteView key, const uint8_t* nonce, ByteView text, uint8_t* tag) {
    Bytes result(text.size());
    int count = 0, rest = 0;
    auto* c = context.get();
    bool isDone = EVP_CipherInit_ex(c, EVP_aes_256_gcm(), nullptr, key.data(), nonce, seals) == 1 &&
                  EVP_CipherUpdate(c, result.data(), &count, text.data(), int(text.size())) == 1 &&
                  (seals || EVP_CIPHER_CTX_ctrl(c, EVP_CTRL_GCM_SET_TAG, int(TagSize), tag) == 1) &&
                  EVP_CipherFinal_ex(c, result.data() + count, &rest) == 1 &&
                  (!seals || EVP_CIPHER_CTX_ctrl(c, EVP_CTRL_GCM_GET_TAG, int(TagSize), tag) == 1);
    return isDone ? std::optional(std::move(result)) : std::nullopt;
  }
};

Value Open() {
  auto sealed = ReadFile(SealedFile()), key = ReadFile(KeyFile());
  if (!sealed) return Value::Object();
  if (key && key->size() == KeySize && sealed->size() >= NonceSize + TagSize) {
    auto* bytes = reinterpret_cast<uint8_t*>(sealed->data());
    const ByteView text(bytes + NonceSize + TagSize, sealed->size() - NonceSize - TagSize);
    if (auto opened = Cipher().Run(false, AsBytes(*key), bytes, text, bytes + NonceSize))
      return FromJson(AsText(*opened));
  }
  Log::Warning("the stored passwords can't be opened; members sign in anew");
  return Value::Object();
}

void Seal(const Value& secrets) {
  const PrivateFiles areOurs;
  auto known = ReadFile(KeyFile());
  Bytes key = known && known->size() == KeySize ? Bytes(known->begin(), known->end()) : RandomBytes(KeySize);
  if (!known || known->size() != KeySize) WriteFile(KeyFile(), key);
  Bytes sealed = RandomBytes(NonceSize);
  uint8_t tag[TagSize];
  const std::string text = ToJson(secrets);
  auto cipher = Cipher().Run(true, key, sealed.data(), AsBytes(text), tag);
  if (!cipher) throw std::runtime_error("can't seal the stored passwords");
  sealed.insert(sealed.end(), tag, tag + TagSize);
  sealed.insert(sealed.end(), cipher->begin(), cipher->end());
  WriteFile(SealedFile(), sealed);
}

/// False on a full disk: whoever signs in does so all the same.
bool TrySeal(const Value& secrets) {
  return Guard("keeping the passwords", [&] { Seal(secrets); });
}

}  // namespace

std::string CredentialStore::Get(std::string_view name) { return Open()[name].ToText(); }

void CredentialStore::Set(std::string_view name, std::string_view secret) {
  Value secrets = Open();
  if (secrets[name].ToText() == secret) return;
  secrets.Set(std::string(name), secret);
  if (!TrySeal(secrets)) Delete(name);  // what stands there may be another member's
}

void CredentialStore::Delete(std::string_view name) {
  Value secrets = Open(), others = Value::Object();
  for (auto& [key, secret] : secrets.Members())
    if (key != name) others.Set(key, secret);
  if (others.Size() == secrets.Size() && secrets.Size() > 0) return;
  if (others.Size() == 0 || !TrySeal(others)) vorlix::Delete(SealedFile());
}

}  // namespace vorlix
