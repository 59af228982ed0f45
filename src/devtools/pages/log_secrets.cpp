#include "devtools/pages/log_secrets.h"

#include "app/screen.h"

namespace slots::devtools {

using namespace engine;

namespace {

// A string ends at a quotation mark that is escaped as deeply as the one that opens it. Where there
// is none, all the rest counts.
size_t QuotedLength(std::string_view value, size_t escapes) {
  for (size_t at = escapes + 1; (at = value.find('"', at)) != value.npos; ++at) {
    size_t backslashes = at - value.find_last_not_of('\\', at - 1) - 1;
    if (backslashes % (2 * escapes + 2) == escapes) return at + 1;
  }
  return value.size();
}

// The length of the string, object, list or word at the beginning of the text.
size_t ValueLength(std::string_view value) {
  int depth = 0;
  for (size_t at = 0; at < value.size();) {
    size_t next = value.find_first_not_of('\\', at);
    if (next == value.npos) break;
    char c = value[next];
    if (c == '"')
      at += QuotedLength(value.substr(at), next - at);
    else if (depth == 0 && c != '{' && c != '[')
      return std::min(value.find_first_of(" \t\r\n,&}]\""), value.size());
    else
      at = next + 1, depth += (c == '{' || c == '[') - (c == '}' || c == ']');
    if (depth == 0) return at;
  }
  return value.size();
}

}  // namespace

std::string WithoutSecrets(std::string_view message) {
  static const text::Pattern kSecretName(
      R"((token|password|passwd|pwd|digest|receipt|secret|signature|sessid|api_?key|authorization|)"
      R"(device_?(id|key)))"
      R"(\w*\\*"?\s*[:=]\s*((bearer|basic) +)?|bearer +)",
      true);
  // Base64 of 32 hexadecimal digits.
  static const text::Pattern kPasswordDigest(R"(\b[MNOYZ][A-Za-z0-9]{42}=)");

  std::string masked;
  while (auto name = kSecretName.Find(message)) {
    size_t value = name->position + name->text.size();
    masked.append(message.substr(0, value));
    message.remove_prefix(value);
    masked += message.starts_with('"') ? "\"***\"" : "***";
    message.remove_prefix(ValueLength(message));
  }
  return kPasswordDigest.Replace(masked.append(message), "***");
}

}  // namespace slots::devtools
