#pragma once
// The bridge to the Android runtime. A missing class is normal, and callers carry on without it.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/value.h"

namespace engine::platform {

// A class (its static members) or an object. An unknown method or field throws.
class AndroidObject {
 public:
  virtual ~AndroidObject() = default;
  // Numbers, texts and flags as themselves, objects as AndroidRef.
  virtual Value Call(std::string_view method, std::vector<Value> arguments = {}) = 0;
  virtual Value Get(std::string_view field) = 0;
};
using AndroidRef = std::shared_ptr<AndroidObject>;

class AndroidBridge {
 public:
  virtual ~AndroidBridge() = default;
  virtual AndroidRef FindClass(std::string_view /*qualifiedName*/) { return {}; }
};

}  // namespace engine::platform
