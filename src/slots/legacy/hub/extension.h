#pragma once
// A component of the hub may have an extension, whose hooks replace its own behaviour: but only
// those hooks that the extension's class redefines. The compiler works out which these are.
//
//   class CoinSound : public SlotGameMoneyExtension {
//     EXTENSION(CoinSound, SlotGameMoneyExtension)        // in place of COMPONENT
//    public:
//     Routine PlaySound(int64_t score) override;          // hooks are public and not overloaded
//   };
#include "slots/legacy/hub/common.h"

namespace client::legacy {

class Extension : public Component {
 public:
  template <class Hook>
  bool IsOverride(Hook hook) const {
    Redefined redefined = RedefinedHooks();
    if (redefined.by != &GetClass())
      throw std::logic_error(std::string(GetClass().name) + " needs EXTENSION for COMPONENT");
    return redefined.hooks & Bit(hook);
  }

 protected:
  struct Redefined {
    const Class* by;
    uint32_t hooks;
  };
  virtual Redefined RedefinedHooks() const = 0;

  template <class Hook>
  static constexpr uint32_t Bit(Hook hook) {
    return 1u << static_cast<int>(hook);
  }
  static constexpr uint32_t AllOf(std::initializer_list<uint32_t> bits) {
    uint32_t all = 0;
    for (uint32_t bit : bits) all |= bit;
    return all;
  }
};

// Whether there is an extension, and its class redefines the hook.
template <class T>
bool TakesOver(const Ref<T>& extension, typename T::Hook hook) {
  return extension && extension->IsOverride(hook);
}

}  // namespace client::legacy

// First line of every extension class.
#define EXTENSION(Self, Super)                                                            \
  COMPONENT(Self, Super)                                                                  \
 protected:                                                                               \
  Redefined RedefinedHooks() const override { return {&StaticClass(), HooksOf<Self>()}; } \
                                                                                          \
 private:

// In the class that introduces the hooks. A redefinition has another class in its type.
#define HOOKS(Self, ...)                                             \
  enum class Hook { __VA_ARGS__ };                                   \
  template <class T>                                                 \
  static constexpr uint32_t HooksOf() {                              \
    return AllOf({ENGINE_EACH(LEGACY_HOOK_BIT, Self, __VA_ARGS__)}); \
  }
#define LEGACY_HOOK_BIT(Self, hook) \
  (std::is_same_v<decltype(&T::hook), decltype(&Self::hook)> ? 0u : Bit(Hook::hook))
