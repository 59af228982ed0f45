/*
 * Wraps OpenSSL for digests, random bytes and AES, and converts bytes to and from hex and Base64
 * by itself. Seal and Open are a pair that use AES-256-GCM and carry nonce and tag inside the
 * sealed bytes, while the CBC pair leaves key and vector to the caller. Malformed or altered input
 * gives an empty optional, whereas a failure of the library or a wrong CBC key size throws.
 */
#include "engine/io/crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

namespace engine::crypto {

namespace {

[[noreturn]] void Fail() { throw std::runtime_error("the cryptographic library failed"); }

// N must equal the digest size of `kind`: OpenSSL writes that many bytes without knowing the
// array's size.
template <size_t N>
std::array<uint8_t, N> Digest(BytesView data, const EVP_MD* kind) {
  std::array<uint8_t, N> digest;
  if (!EVP_Digest(data.data(), data.size(), digest.data(), nullptr, kind, nullptr)) Fail();
  return digest;
}

struct FreeCipher {
  void operator()(EVP_CIPHER_CTX* cipher) const { EVP_CIPHER_CTX_free(cipher); }
};
using Cipher = std::unique_ptr<EVP_CIPHER_CTX, FreeCipher>;

constexpr size_t kNonce = 12, kTag = 16, kBlock = 16;

constexpr char kBase64[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

int HexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  // Setting this bit turns 'A' to 'F' into 'a' to 'f', so both cases are accepted.
  c |= 0x20;
  return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

const EVP_CIPHER* CbcFor(BytesView key, BytesView vector) {
  if (vector.size() == kBlock) {
    if (key.size() == 16) return EVP_aes_128_cbc();
    if (key.size() == 24) return EVP_aes_192_cbc();
    if (key.size() == 32) return EVP_aes_256_cbc();
  }
  throw std::invalid_argument("an AES key has 16, 24 or 32 bytes and a vector 16");
}

// Empty if the padding is wrong.
std::optional<Bytes> RunCbc(BytesView data, BytesView key, BytesView vector, bool encrypt) {
  const EVP_CIPHER* kind = CbcFor(key, vector);
  // Padding adds 1 to 16 bytes when encrypting: 5 bytes become 16, and 16 become 32.
  Bytes out(data.size() + kBlock);
  Cipher cipher(EVP_CIPHER_CTX_new());
  int length = 0, last = 0;
  if (!cipher ||
      !EVP_CipherInit_ex(cipher.get(), kind, nullptr, key.data(), vector.data(), encrypt) ||
      !EVP_CipherUpdate(cipher.get(), out.data(), &length, data.data(),
                        static_cast<int>(data.size())))
    Fail();
  // When decrypting, this fails if the padding is wrong or the data is not a whole number of
  // blocks.
  if (EVP_CipherFinal_ex(cipher.get(), out.data() + length, &last) != 1) return std::nullopt;
  out.resize(static_cast<size_t>(length + last));
  return out;
}

}  // namespace

std::array<uint8_t, 16> Md5(BytesView data) { return Digest<16>(data, EVP_md5()); }
std::array<uint8_t, 32> Sha256(BytesView data) { return Digest<32>(data, EVP_sha256()); }

std::string Hex(BytesView data) {
  std::string out;
  out.reserve(data.size() * 2);
  for (uint8_t byte : data) {
    out += "0123456789abcdef"[byte >> 4];
    out += "0123456789abcdef"[byte & 15];
  }
  return out;
}

std::optional<Bytes> FromHex(std::string_view text) {
  if (text.size() % 2) return std::nullopt;
  Bytes out;
  out.reserve(text.size() / 2);
  for (size_t i = 0; i < text.size(); i += 2) {
    int high = HexDigit(text[i]), low = HexDigit(text[i + 1]);
    if (high < 0 || low < 0) return std::nullopt;
    out.push_back(static_cast<uint8_t>(high << 4 | low));
  }
  return out;
}

std::string Base64(BytesView data) {
  std::string out;
  out.reserve((data.size() + 2) / 3 * 4);
  for (size_t i = 0; i < data.size(); i += 3) {
    size_t count = std::min<size_t>(3, data.size() - i);
    uint32_t bits = 0;
    // Missing bytes count as 0. The single byte 0x4D gives 0x4D0000, whose first two digits are 19
    // and 16, so the result is "TQ==".
    for (size_t k = 0; k < 3; ++k) bits = bits << 8 | (k < count ? data[i + k] : 0);
    for (size_t k = 0; k < 4; ++k) out += k <= count ? kBase64[bits >> (18 - 6 * k) & 63] : '=';
  }
  return out;
}

// FromBase64 does not read this form: it rejects '-' and '_' and requires the padding.
std::string Base64Url(BytesView data) {
  std::string out = Base64(data);
  while (out.ends_with('=')) out.pop_back();
  for (char& c : out) c = c == '+' ? '-' : c == '/' ? '_' : c;
  return out;
}

std::optional<Bytes> FromBase64(std::string_view text) {
  Bytes out;
  out.reserve(text.size() / 4 * 3);
  uint32_t bits = 0;
  size_t digits = 0, padding = 0;
  for (char c : text) {
    if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
    if (c == '=') {
      ++padding;
      continue;
    }
    size_t digit = std::string_view(kBase64, 64).find(c);
    if (digit == std::string_view::npos || padding) return std::nullopt;
    // Never reset: older digits move out at the top, and only the low 24 bits are read after each
    // fourth digit.
    bits = bits << 6 | static_cast<uint32_t>(digit);
    if (++digits % 4 == 0)
      for (int shift : {16, 8, 0}) out.push_back(static_cast<uint8_t>(bits >> shift));
  }
  if ((digits + padding) % 4 || padding > 2) return std::nullopt;
  if (padding) {
    // Shifts in zeros for the missing digits: "TQ==" has 0x4D0 here, which becomes 0x4D0000 and
    // yields the one byte 0x4D.
    bits <<= 6 * padding;
    out.push_back(static_cast<uint8_t>(bits >> 16));
    if (padding == 1) out.push_back(static_cast<uint8_t>(bits >> 8));
  }
  return out;
}

Bytes RandomBytes(size_t count) {
  Bytes out(count);
  if (RAND_bytes(out.data(), static_cast<int>(count)) != 1) Fail();
  return out;
}

std::string NewGuid() {
  Bytes bytes = RandomBytes(16);
  // These two lines set the version 4 and variant bits that mark a random UUID.
  bytes[6] = (bytes[6] & 0x0F) | 0x40;
  bytes[8] = (bytes[8] & 0x3F) | 0x80;
  std::string text = Hex(bytes);
  // Inserts from the back so that the earlier positions stay valid, giving groups of 8-4-4-4-12.
  for (size_t at : {20, 16, 12, 8}) text.insert(at, 1, '-');
  return text;
}

// The result is the nonce, the encrypted data and the tag, so 5 bytes become 33. The nonce is
// drawn anew for each call. The context is covered by the tag but not stored, so Open must be
// given the same one.
Bytes Seal(const Key& key, BytesView data, BytesView context) {
  Bytes out = RandomBytes(kNonce);
  out.resize(kNonce + data.size() + kTag);
  Cipher cipher(EVP_CIPHER_CTX_new());
  int length = 0;
  // The order matters to GCM: the context goes in first, with a null output, then the data, and
  // the tag exists only after the final call.
  if (!cipher ||
      !EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, key.data(), out.data()) ||
      !EVP_EncryptUpdate(cipher.get(), nullptr, &length, context.data(),
                         static_cast<int>(context.size())) ||
      !EVP_EncryptUpdate(cipher.get(), out.data() + kNonce, &length, data.data(),
                         static_cast<int>(data.size())) ||
      !EVP_EncryptFinal_ex(cipher.get(), out.data() + kNonce + length, &length) ||
      !EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, kTag,
                           out.data() + kNonce + data.size()))
    Fail();
  return out;
}

std::optional<Bytes> Open(const Key& key, BytesView sealed, BytesView context) {
  if (sealed.size() < kNonce + kTag) return std::nullopt;
  size_t size = sealed.size() - kNonce - kTag;
  Bytes out(size + kTag);  // room for the library's last block
  Bytes tag(sealed.end() - kTag, sealed.end());
  Cipher cipher(EVP_CIPHER_CTX_new());
  int length = 0;
  if (!cipher ||
      !EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, key.data(), sealed.data()) ||
      !EVP_DecryptUpdate(cipher.get(), nullptr, &length, context.data(),
                         static_cast<int>(context.size())) ||
      !EVP_DecryptUpdate(cipher.get(), out.data(), &length, sealed.data() + kNonce,
                         static_cast<int>(size)) ||
      !EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, kTag, tag.data()))
    Fail();
  // The tag is checked only here, though `out` already holds the decrypted bytes. With a wrong
  // key, a different context or a changed byte they are dropped.
  if (EVP_DecryptFinal_ex(cipher.get(), out.data() + size, &length) != 1) return std::nullopt;
  out.resize(size);
  return out;
}

Bytes EncryptCbc(BytesView data, BytesView key, BytesView vector) {
  return *RunCbc(data, key, vector, true);
}
std::optional<Bytes> DecryptCbc(BytesView data, BytesView key, BytesView vector) {
  return RunCbc(data, key, vector, false);
}

}  // namespace engine::crypto
