#pragma once
// Secrets that outlast the run: texts by name, encrypted under a key that only the owner of the
// data folder can read. Every change is on the disk before the call returns.
#include <string>
#include <string_view>

namespace engine {

struct ProtectedStore {
  static std::string Get(std::string_view name);  // empty if absent
  static bool Has(std::string_view name);
  static void Set(std::string_view name, std::string_view value);
  static void Delete(std::string_view name);
};

}  // namespace engine
