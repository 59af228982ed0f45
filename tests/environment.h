#pragma once
#include <cstdlib>

// For the length and the seed of a soak.
inline std::optional<unsigned> EnvironmentNumber(const char* name) {
  const char* value = std::getenv(name);
  if (!value) return std::nullopt;
  return static_cast<unsigned>(std::strtoul(value, nullptr, 10));
}
