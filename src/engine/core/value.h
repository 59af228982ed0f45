#pragma once
// One argument of a call by name: a number, a text, a reference, or a value of any other type.
#include <any>
#include <charconv>
#include <cmath>
#include <string>
#include <variant>

#include "engine/core/ref.h"

namespace engine {

class Value {
 public:
  Value() = default;
  template <class T>
    requires(!std::same_as<std::remove_cvref_t<T>, Value>)
  Value(T&& from) {  // NOLINT: implicit on purpose
    using U = std::remove_cvref_t<T>;
    if constexpr (std::is_same_v<U, bool>)
      data_ = from;
    else if constexpr (std::is_enum_v<U> || std::is_integral_v<U>)
      data_ = static_cast<int64_t>(from);
    else if constexpr (std::is_floating_point_v<U>)
      data_ = static_cast<double>(from);
    else if constexpr (std::is_convertible_v<U, std::string_view>)
      data_ = std::string(std::string_view(from));
    else if constexpr (std::is_convertible_v<U, Ref<Object>>)
      data_ = Ref<Object>(from);
    else
      data_ = std::any(std::forward<T>(from));
  }

  bool Empty() const { return data_.index() == 0; }

  // The stored value if its type is exactly T, otherwise null. Numbers, texts and references are
  // stored as bool, int64_t, double, std::string and Ref<Object>.
  template <class T>
  const T* Get() const {
    if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, int64_t> ||
                  std::is_same_v<T, double> || std::is_same_v<T, std::string> ||
                  std::is_same_v<T, Ref<Object>>)
      return std::get_if<T>(&data_);
    else
      return std::any_cast<T>(std::get_if<std::any>(&data_));
  }

  // Converts among number types and between numbers and texts. An empty value gives T{}, and a T
  // with a static FromValue does its own conversion. Throws std::bad_any_cast if no conversion
  // exists.
  template <class T>
  T As() const {
    if constexpr (std::is_same_v<T, Value>) {
      return *this;
    } else if constexpr (requires { T::FromValue(*this); }) {
      return T::FromValue(*this);
    } else if (Empty()) {
      return T{};
    } else if constexpr (std::is_same_v<T, bool>) {
      return Number() != 0;
    } else if constexpr (std::is_enum_v<T>) {
      return static_cast<T>(Integer());
    } else if constexpr (std::is_integral_v<T>) {
      return static_cast<T>(Integer());
    } else if constexpr (std::is_floating_point_v<T>) {
      return static_cast<T>(Number());
    } else if constexpr (std::is_same_v<T, std::string>) {
      return Text();
    } else if constexpr (requires { typename T::Target; } &&
                         std::is_convertible_v<T, Ref<Object>>) {
      auto* ref = std::get_if<Ref<Object>>(&data_);
      if (!ref) throw std::bad_any_cast();
      return T(dynamic_cast<typename T::Target*>(ref->Get()));
    } else {
      auto* any = std::get_if<std::any>(&data_);
      if (!any) throw std::bad_any_cast();
      return std::any_cast<T>(*any);
    }
  }

 private:
  int64_t Integer() const;
  double Number() const;
  std::string Text() const;

  std::variant<std::monostate, bool, int64_t, double, std::string, Ref<Object>, std::any> data_;
};

}  // namespace engine
