#pragma once

namespace slots::devtools {

// Lays JSON text out for reading. It does not parse, and both forms lose the white space in
// strings. They throw std::invalid_argument for an unknown escape sequence or a bracket that closes
// nothing.
struct JsonFormatter {
  enum class IndentType { Space, Tab };

  static std::string ToMinifyPrint(std::string_view json);
  static std::string ToPrettyPrint(std::string_view json, IndentType indentType, int indentSize);
};

}  // namespace slots::devtools
