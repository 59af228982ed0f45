#pragma once
// Texts enciphered with AES in CBC mode. Keys and vectors are the caller's, as bytes or in
// hexadecimal digits. Whatever is empty, malformed or does not decipher throws
// std::invalid_argument.
#include "engine/io/crypto.h"

namespace client::zq::zqLudraNetwork::CryptAES {

using Bytes = engine::crypto::Bytes;

Bytes Encrypt(std::string_view plainText, const Bytes& Key, const Bytes& IV);
Bytes Encrypt(std::string_view plainText, std::string_view keyHex, std::string_view ivHex);
std::string Decrypt(engine::crypto::BytesView cipherText, const Bytes& Key, const Bytes& IV);
std::string Decrypt(engine::crypto::BytesView cipherText, std::string_view keyHex,
                    std::string_view ivHex);
Bytes HexaStringToByteArray(std::string_view hex);

}  // namespace client::zq::zqLudraNetwork::CryptAES
