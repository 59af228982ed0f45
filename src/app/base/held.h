#pragma once
// A record or message that may be absent. Copies share it; using an absent one throws NoneError,
// which ends the routine or handler with one log line. Made from a received message as it is, or
// from a value.
#include <concepts>

namespace client {

template <class T>
class Held {
 public:
  Held() = default;
  Held(std::nullptr_t) {}
  template <class U>
    requires std::convertible_to<U*, T*>
  Held(std::shared_ptr<U> value) : value_(std::move(value)) {}
  template <std::same_as<T> U>
  Held(U value) : value_(std::make_shared<T>(std::move(value))) {}

  explicit operator bool() const { return value_ != nullptr; }
  T* Get() const { return value_.get(); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!value_) [[unlikely]]
      engine::detail::ThrowNone(engine::TypeName<T>());
    return *value_;
  }
  const std::shared_ptr<T>& Share() const { return value_; }
  bool operator==(std::nullptr_t) const { return !value_; }

 private:
  std::shared_ptr<T> value_;
};

}  // namespace client
