#pragma once
// Digests, text forms of bytes, random bytes and ciphers.
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine::crypto {

using Bytes = std::vector<uint8_t>;

// A text's UTF-8 bytes or any bytes, as an argument.
class BytesView : public std::span<const uint8_t> {
 public:
  BytesView(std::string_view text)
      : span(reinterpret_cast<const uint8_t*>(text.data()), text.size()) {}
  BytesView(const std::string& text) : BytesView(std::string_view(text)) {}
  BytesView(const char* text) : BytesView(std::string_view(text)) {}
  BytesView(std::span<const uint8_t> bytes) : span(bytes) {}
  BytesView(const Bytes& bytes) : span(bytes) {}
  template <size_t N>
  BytesView(const std::array<uint8_t, N>& bytes) : span(bytes) {}
};
inline std::string ToString(BytesView bytes) { return {bytes.begin(), bytes.end()}; }

// --- digests:   crypto::Hex(crypto::Md5(text))
std::array<uint8_t, 16> Md5(BytesView data);
std::array<uint8_t, 32> Sha256(BytesView data);

// --- text forms. Reading gives none for a text that is not of the form.
std::string Hex(BytesView data);  // lower case
std::optional<Bytes> FromHex(std::string_view text);
std::string Base64(BytesView data);
std::optional<Bytes> FromBase64(std::string_view text);  // line breaks and blanks allowed
std::string Base64Url(BytesView data);                   // "-" and "_", without "=" at the end

// --- chance that nobody can foresee; not for play, which has RandomInt
Bytes RandomBytes(size_t count);
std::string NewGuid();  // 8-4-4-4-12 lower-case hexadecimal digits

// --- AES-256-GCM with a random nonce in front. Open fails if the key, the context or any bit of
// the data differs from what Seal had.
using Key = std::array<uint8_t, 32>;
Bytes Seal(const Key& key, BytesView data, BytesView context = "");
std::optional<Bytes> Open(const Key& key, BytesView sealed, BytesView context = "");

// --- AES-CBC with PKCS#7 padding, for formats that others define. A key has 16, 24 or 32 bytes and
// the vector 16; other lengths throw std::invalid_argument.
Bytes EncryptCbc(BytesView data, BytesView key, BytesView vector);
std::optional<Bytes> DecryptCbc(BytesView data, BytesView key, BytesView vector);

}  // namespace engine::crypto
