#include "sport/rooms/RoomLine.h"

#include <openssl/evp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <utility>

#include "engine/base/values/Digest.h"

namespace vorlix {
namespace {

constexpr size_t KeySize = 32, SealSize = 16, HeadSize = sizeof(uint32_t);

struct Free {
  void operator()(EVP_PKEY* key) const { EVP_PKEY_free(key); }
  void operator()(EVP_PKEY_CTX* context) const { EVP_PKEY_CTX_free(context); }
  void operator()(EVP_CIPHER_CTX* context) const { EVP_CIPHER_CTX_free(context); }
};
void Check(bool isDone) {
  if (!isDone) throw std::runtime_error("a message can't be sealed");
}

/// One direction. Each message has a number of its own, so none can be left out, repeated or sent back.
struct Direction {
  std::unique_ptr<EVP_CIPHER_CTX, Free> context{EVP_CIPHER_CTX_new()};
  uint64_t number = 0;

  void Begin(const Bytes& key, bool isSealing) {
    Check(EVP_CipherInit_ex(context.get(), EVP_chacha20_poly1305(), nullptr, key.data(), nullptr, isSealing) == 1);
  }
  void NextNumber() {
    uint8_t nonce[12] = {};
    std::memcpy(nonce, &number, sizeof number);
    ++number;
    Check(EVP_CipherInit_ex(context.get(), nullptr, nullptr, nullptr, nonce, -1) == 1);
  }
};

}  // namespace

struct RoomLine::Cipher {
  std::unique_ptr<EVP_PKEY, Free> own{EVP_PKEY_Q_keygen(nullptr, nullptr, "X25519")};
  Direction out, in;

  Bytes GetPublicKey() const {
    Bytes key(KeySize);
    size_t size = KeySize;
    Check(own && EVP_PKEY_get_raw_public_key(own.get(), key.data(), &size) == 1);
    return key;
  }

  /// False for a key that gives no secret.
  bool Agree(ByteView otherKey, End end) {
    std::unique_ptr<EVP_PKEY, Free> other(
        EVP_PKEY_new_raw_public_key(EVP_PKEY_X25519, nullptr, otherKey.data(), KeySize));
    std::unique_ptr<EVP_PKEY_CTX, Free> context(EVP_PKEY_CTX_new(own.get(), nullptr));
    Bytes secret(KeySize);
    size_t size = KeySize;
    if (!other || EVP_PKEY_derive_init(context.get()) != 1 ||
        EVP_PKEY_derive_set_peer(context.get(), other.get()) != 1 ||
        EVP_PKEY_derive(context.get(), secret.data(), &size) != 1)
      return false;
    const Bytes ownKey = GetPublicKey();
    auto keyOf = [&](End sender) {
      Bytes all = secret;
      const ByteView client = end == End::Client ? ByteView(ownKey) : otherKey;
      const ByteView server = end == End::Client ? otherKey : ByteView(ownKey);
      all.insert(all.end(), client.begin(), client.end());
      all.insert(all.end(), server.begin(), server.end());
      all.push_back(uint8_t(sender));
      return Sha256(all);
    };
    out.Begin(keyOf(end), true);
    in.Begin(keyOf(end == End::Client ? End::Server : End::Client), false);
    return true;
  }

  void Seal(ByteView text, uint8_t* target) {
    int size = 0, rest = 0;
    out.NextNumber();
    Check(EVP_EncryptUpdate(out.context.get(), target, &size, text.data(), int(text.size())) == 1 &&
          EVP_EncryptFinal_ex(out.context.get(), target + size, &rest) == 1 &&
          EVP_CIPHER_CTX_ctrl(out.context.get(), EVP_CTRL_AEAD_GET_TAG, SealSize, target + text.size()) == 1);
  }

  std::optional<Bytes> Open(ByteView sealed) {
    Bytes text(sealed.size() - SealSize);
    int size = 0, rest = 0;
    in.NextNumber();
    auto* seal = const_cast<uint8_t*>(sealed.data() + text.size());
    const bool isWhole =
        EVP_CIPHER_CTX_ctrl(in.context.get(), EVP_CTRL_AEAD_SET_TAG, SealSize, seal) == 1 &&
        EVP_DecryptUpdate(in.context.get(), text.data(), &size, sealed.data(), int(text.size())) == 1 &&
        EVP_DecryptFinal_ex(in.context.get(), text.data() + size, &rest) == 1;
    return isWhole ? std::optional(std::move(text)) : std::nullopt;
  }
};

RoomLine::RoomLine(int socket, End end, size_t longest)
    : m_socket(socket), m_end(end), m_longest(longest), m_cipher(std::make_unique<Cipher>()) {}
RoomLine::~RoomLine() {
  if (!m_isBroken) Flush();
  close(m_socket);
}

void RoomLine::SendKey() {
  const Bytes key = m_cipher->GetPublicKey();
  m_out.insert(m_out.end(), key.begin(), key.end());
}

bool RoomLine::TakeKey() {
  if (m_in.size() - m_taken < KeySize) return true;
  m_isSealed = m_cipher->Agree(ByteView(m_in).subspan(m_taken, KeySize), m_end);
  m_taken += KeySize;
  return m_isSealed;
}

bool RoomLine::Flush() {
  while (m_sent < m_out.size()) {
    const ssize_t count = send(m_socket, m_out.data() + m_sent, m_out.size() - m_sent, MSG_NOSIGNAL);
    if (count < 0) return errno == EAGAIN || errno == EWOULDBLOCK || errno == EINTR;
    m_sent += size_t(count);
  }
  m_out.clear();
  m_sent = 0;
  return true;
}

bool RoomLine::Service() {
  if (m_isBroken || !Flush()) return false;
  m_in.erase(m_in.begin(), m_in.begin() + std::ptrdiff_t(std::exchange(m_taken, 0)));
  uint8_t buffer[16384];
  // One that sends faster than this is asked again later: others have their turn too.
  while (m_in.size() <= m_longest + HeadSize) {
    const ssize_t count = recv(m_socket, buffer, sizeof buffer, 0);
    if (count > 0) m_in.insert(m_in.end(), buffer, buffer + count);
    if (count == 0) m_isBroken = true;  // what came before still counts
    if (count < 0 && errno != EAGAIN && errno != EWOULDBLOCK && errno != EINTR) m_isBroken = true;
    if (count < ssize_t(sizeof buffer)) break;
  }
  if (!m_isSealed && !TakeKey()) m_isBroken = true;
  return !m_isBroken || m_in.size() - m_taken >= HeadSize;
}

std::optional<Bytes> RoomLine::Next() {
  const size_t left = m_in.size() - m_taken;
  if (!m_isSealed || left < HeadSize) return {};
  uint32_t size = 0;
  std::memcpy(&size, m_in.data() + m_taken, HeadSize);
  if (size < SealSize || size > m_longest) m_isBroken = true, m_taken = m_in.size();
  if (m_taken == m_in.size() || left < HeadSize + size) return {};
  auto text = m_cipher->Open(ByteView(m_in).subspan(m_taken + HeadSize, size));
  m_taken += HeadSize + size;
  if (!text) m_isBroken = true, m_taken = m_in.size();
  return text;
}

void RoomLine::Send(ByteView message) {
  const auto size = uint32_t(message.size() + SealSize);
  const size_t start = m_out.size();
  m_out.resize(start + HeadSize + size);
  std::memcpy(m_out.data() + start, &size, HeadSize);
  m_cipher->Seal(message, m_out.data() + start + HeadSize);
}

}  // namespace vorlix
