/*
 * Checks its arguments, hands the work to the engine's CBC functions and turns their empty results
 * into exceptions. The hexadecimal overloads decode key and vector first and then call the byte
 * overloads, so the checks sit in one place.
 */
#include "zqlibs/crypt_aes.h"

namespace client::zq::zqLudraNetwork::CryptAES {

namespace {

void RequireArguments(const char* dataName, crypto::BytesView data, const Bytes& Key,
                      const Bytes& IV) {
  // The first empty argument is the one named, in the order data, key, vector. An empty text is
  // therefore refused as well.
  if (const char* missing = data.empty()  ? dataName
                            : Key.empty() ? "Key"
                            : IV.empty()  ? "IV"
                                          : nullptr)
    throw std::invalid_argument(std::string("missing argument: ") + missing);
}

}  // namespace

Bytes Encrypt(std::string_view plainText, const Bytes& Key, const Bytes& IV) {
  RequireArguments("plainText", plainText, Key, IV);
  return crypto::EncryptCbc(plainText, Key, IV);
}

Bytes Encrypt(std::string_view plainText, std::string_view keyHex, std::string_view ivHex) {
  // Both strings are decoded before the text is checked, so a malformed key is reported ahead of
  // an empty text.
  return Encrypt(plainText, HexaStringToByteArray(keyHex), HexaStringToByteArray(ivHex));
}

std::string Decrypt(crypto::BytesView cipherText, const Bytes& Key, const Bytes& IV) {
  RequireArguments("cipherText", cipherText, Key, IV);
  std::optional<Bytes> plain = crypto::DecryptCbc(cipherText, Key, IV);
  if (!plain) throw std::invalid_argument("the cipher text does not decipher with this key");
  return crypto::ToString(*plain);
}

std::string Decrypt(crypto::BytesView cipherText, std::string_view keyHex, std::string_view ivHex) {
  return Decrypt(cipherText, HexaStringToByteArray(keyHex), HexaStringToByteArray(ivHex));
}

Bytes HexaStringToByteArray(std::string_view hex) {
  // Two digits make one byte: "0aff" gives 10 and 255.
  std::optional<Bytes> bytes = crypto::FromHex(hex);
  if (!bytes) throw std::invalid_argument("not pairs of hexadecimal digits");
  return *bytes;
}

}  // namespace client::zq::zqLudraNetwork::CryptAES
