#include "server/base/Secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <semaphore>

#include "engine/base/Config.h"
#include "engine/base/Files.h"
#include "engine/base/Guard.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "server/base/Call.h"

namespace vorlix {
namespace {

constexpr size_t HashSize = 32;

Bytes Scrypt(std::string_view password, ByteView salt) {
  Bytes hash(HashSize);
  constexpr uint64_t cost = 1 << 14, blocks = 8, lanes = 1, memory = 64 << 20;
  static std::counting_semaphore<4> places(4);  // each takes 16 MB
  places.acquire();
  const int isDone = EVP_PBE_scrypt(password.data(), password.size(), salt.data(), salt.size(), cost, blocks, lanes,
                                    memory, hash.data(), hash.size());
  places.release();
  if (!isDone) throw std::runtime_error("the password can't be hashed");
  return hash;
}

Bytes KeyOf(const fs::path& folder) {
  fs::path file = folder / "key";
  Bytes key;
  if (auto text = ReadFile(file); text && FromBase64(*text, key) && key.size() == 32) return key;
  key = RandomBytes(32);
  WriteFile(file, ToBase64(key));
  fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write);
  return key;
}

}  // namespace

std::string HashPassword(std::string_view password) {
  Bytes salt = RandomBytes(16);
  return "scrypt " + ToHex(salt) + " " + ToHex(Scrypt(password, salt));
}

bool IsPassword(std::string_view password, std::string_view hash) {
  auto parts = Split(hash, " ");
  if (parts.size() != 3 || parts[0] != "scrypt") return false;
  Bytes kept = FromHex(parts[2]);
  return kept.size() == HashSize &&
         CRYPTO_memcmp(kept.data(), Scrypt(password, FromHex(parts[1])).data(), HashSize) == 0;
}

static std::string Computed(Call& call, const std::string& key, std::function<std::string()> compute) {
  if (auto known = call.computed.find(key); known != call.computed.end()) return known->second;
  throw Computation{key, std::move(compute)};
}

std::string HashPassword(Call& call, const std::string& password) {
  return Computed(call, "hash " + password, [=] { return HashPassword(password); });
}

bool IsPassword(Call& call, const std::string& password, const std::string& hash) {
  return !Computed(call, "is " + hash + " " + password, [=] {
            return IsPassword(password, hash) ? "yes" : "";
          }).empty();
}

std::string NewToken() { return ToHex(RandomBytes(24)); }
std::string TokenDigest(std::string_view token) { return ToHex(Sha256(AsBytes(token))); }

int64_t MemberOfToken(Database& data, std::string_view token) {
  return data.Cell("SELECT member_id FROM sessions WHERE token = ?", {TokenDigest(token)}).ToInteger();
}

int64_t MemberOfToken(Call& call, std::string_view token) {
  Value session = call.data.Row("SELECT member_id, seen FROM sessions WHERE token = ?", {TokenDigest(token)});
  // Not at every request: each write waits for the disk. On a full one everybody can still look at his rides.
  if (!session.IsNull() && session["seen"].ToText() < WireDate(call.now.AddSeconds(-20)))
    Guard("noting who is there", [&] {
      call.data.Run("UPDATE sessions SET seen = ? WHERE member_id = ?", {call.Now(), session["member_id"]});
    });
  return session["member_id"].ToInteger();
}

bool IsAdministrator(std::string_view token) {
  const std::string code = Config::Get("service.admin");
  return !code.empty() && token.size() == code.size() && CRYPTO_memcmp(token.data(), code.data(), code.size()) == 0;
}

std::string NewCode(Call& call, std::string_view purpose, int64_t member, Value detail) {
  std::string code = NewToken();
  call.data.Run("DELETE FROM codes WHERE expires < ?", {call.Now()});
  call.data.Run(
      "INSERT INTO codes VALUES (?, ?, ?, ?, ?)",
      {TokenDigest(code), purpose, member ? Value(member) : Value(), detail, WireDate(call.now.AddSeconds(3600))});
  return code;
}

Value CheckCode(Call& call, std::string_view purpose, std::string_view code, bool use) {
  std::string digest = TokenDigest(code);
  Value found = call.data.Row("SELECT member_id, detail FROM codes WHERE code = ? AND purpose = ? AND expires >= ?",
                              {digest, purpose, call.Now()});
  if (use) call.data.Run("DELETE FROM codes WHERE code = ?", {digest});
  return found;
}

std::string Lock(const fs::path& folder, std::string_view secret) {
  if (secret.empty()) return {};
  Bytes start = RandomBytes(16);
  return ToBase64(start) + " " + ToBase64(EncryptAes(AsBytes(secret), KeyOf(folder), start));
}

std::string Unlock(const fs::path& folder, std::string_view locked) {
  auto parts = Split(locked, " ");
  Bytes start, cipher;
  if (parts.size() != 2 || !FromBase64(parts[0], start) || !FromBase64(parts[1], cipher)) return {};
  return std::string(AsText(DecryptAes(cipher, KeyOf(folder), start)));
}

}  // namespace vorlix
