/*
 * Converts text in a named encoding to UTF-8 through ICU in one call, with a buffer four times the
 * size of the input.
 */
#include "engine/text/encoding.h"

#include <unicode/ucnv.h>

#include <stdexcept>

namespace engine::text {

std::string Decode(std::string_view bytes, const std::string& encoding) {
  if (bytes.empty()) return {};
  std::string decoded(bytes.size() * 4, '\0');  // no byte decodes to more than one character
  UErrorCode status = U_ZERO_ERROR;
  int32_t length =
      ucnv_convert("UTF-8", encoding.c_str(), decoded.data(), static_cast<int32_t>(decoded.size()),
                   bytes.data(), static_cast<int32_t>(bytes.size()), &status);
  // ICU reports a buffer filled without room for a terminating zero as a warning, which U_FAILURE
  // lets pass.
  if (U_FAILURE(status))
    throw std::invalid_argument("Can't decode " + encoding + ": " + u_errorName(status));
  decoded.resize(static_cast<size_t>(length));
  if (decoded.starts_with("\xEF\xBB\xBF")) decoded.erase(0, 3);
  return decoded;
}

}  // namespace engine::text
