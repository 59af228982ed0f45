#pragma once
// Weak references to engine objects. Every object has an identity that is released when it is
// destroyed; from then on, each Ref to it is "none" and behaves like a null one.
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string_view>
#include <type_traits>

namespace engine {

// The name of a type as the compiler writes it, with its namespaces.
template <class T>
consteval std::string_view TypeName() {
  std::string_view text = __PRETTY_FUNCTION__;
  text.remove_prefix(text.find("T = ") + 4);
  return text.substr(0, text.find_last_of(']'));
}

// Thrown when a Ref that is none is dereferenced. It ends the current routine or handler.
class NoneError : public std::logic_error {
 public:
  using std::logic_error::logic_error;
};

namespace detail {
// Current generation of every identity index. Untouched pages of this block cost nothing.
inline constexpr uint32_t kMaxIdentities = 1 << 24;
extern uint32_t generations[kMaxIdentities];
uint32_t AcquireIdentity();
void ReleaseIdentity(uint32_t index);
[[noreturn]] void ThrowNone(std::string_view type);
}  // namespace detail

// An index plus the generation in which it was acquired; alive until released. Main thread only.
struct Identity {
  // The default is never alive: index 0 is not handed out, so its generation stays 0.
  uint32_t index = 0;
  uint32_t generation = 1;

  static Identity Acquire() {
    uint32_t index = detail::AcquireIdentity();
    return {index, detail::generations[index]};
  }
  void Release() {
    if (Alive()) detail::ReleaseIdentity(index);
  }
  bool Alive() const { return detail::generations[index] == generation; }
  bool operator==(const Identity&) const = default;
};

// Base of everything a Ref can point to: scene objects, components and assets. The memory of a
// destroyed component is kept while one of its member coroutines exists (see Pin).
class Object {
 public:
  Object() : identity_(Identity::Acquire()) {}
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;
  virtual ~Object() { identity_.Release(); }

  const Identity& GetIdentity() const { return identity_; }
  // Unique among live objects; reused after destruction.
  int InstanceId() const { return static_cast<int>(identity_.index); }
  bool IsDestroyed() const { return !identity_.Alive(); }

  void Pin() const { ++pins_; }
  void Unpin() const { --pins_; }
  bool IsPinned() const { return pins_ != 0; }

  // The object's copy while Instantiate is cloning it, otherwise null.
  Object* Copy() const { return copy_; }

 protected:
  // From here on every reference to this object reads as none.
  void EndIdentity() { identity_.Release(); }

 private:
  friend class Cloner;
  Identity identity_;
  mutable uint32_t pins_ = 0;
  Object* copy_ = nullptr;  // its copy, while it is being cloned
};

// A reference to an engine object. Trivial to copy; none once the object is destroyed.
template <class T>
class Ref {
 public:
  using Target = T;

  constexpr Ref() = default;
  constexpr Ref(std::nullptr_t) {}
  Ref(T* target) : target_(target) {
    if (target) identity_ = target->GetIdentity();
  }
  Ref(T& target) : Ref(&target) {}
  // For a target referred to through an interface that does not derive from Object.
  Ref(T* target, Identity identity) : target_(target), identity_(identity) {}
  template <class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
  Ref(const Ref<U>& other) : target_(other.Unchecked()), identity_(other.GetIdentity()) {}

  T* Get() const { return identity_.Alive() ? target_ : nullptr; }
  T* Unchecked() const { return target_; }
  const Identity& GetIdentity() const { return identity_; }

  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!identity_.Alive()) [[unlikely]]
      detail::ThrowNone(TypeName<T>());
    return *target_;
  }
  explicit operator bool() const { return identity_.Alive(); }
  // For parameters where null has a meaning of its own ("no parent"): returns null for a reference
  // that was never set, and throws NoneError for one whose target has been destroyed.
  T* GetIfSet() const { return target_ ? &**this : nullptr; }

  // References to destroyed objects are none, so they are equal to each other.
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

 private:
  T* target_ = nullptr;
  Identity identity_;
};

}  // namespace engine

// As a key of an unordered container, a Ref is compared by identity: it keeps its hash after its
// target is destroyed, and stays distinct from other such keys.
template <class T>
struct std::hash<engine::Ref<T>> {
  size_t operator()(const engine::Ref<T>& ref) const noexcept { return ref.GetIdentity().index; }
};
template <class T>
struct std::equal_to<engine::Ref<T>> {
  bool operator()(const engine::Ref<T>& a, const engine::Ref<T>& b) const noexcept {
    return a.GetIdentity() == b.GetIdentity();
  }
};
