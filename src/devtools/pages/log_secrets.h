#pragma once

namespace slots::devtools {

// The text with "***" in place of password digests, bearer tokens, and the values of whatever is
// named like a token, password or receipt: in JSON, in JSON within a string, or as name=value.
std::string WithoutSecrets(std::string_view message);

}  // namespace slots::devtools
