#pragma once
// The macros that generate the reflection tables of a class (see type.h).
//
//   struct Price { RECORD(Price)  int64_t amount = 0; };      header
//   FIELDS(Price, amount)                                     source file
//
//   class Shop : public Component { COMPONENT(Shop, Component) ... };
//   FIELDS(Shop, buyButton, items)      the fields that content sets and clones copy
//   METHODS(Shop, OnClickBuy, Close)    the methods that can be called by name
#include "engine/core/type.h"

#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(__VA_ARGS__)))
#define ENGINE_EXPAND4(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__)))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__)))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__)))
#define ENGINE_EXPAND1(...) __VA_ARGS__
// Expands to `macro(self, item),` for each item. ENGINE_EXPAND rescans about 120 times and each
// rescan handles eight items, so a list may have more than 900.
#define ENGINE_EACH(macro, self, ...) \
  __VA_OPT__(ENGINE_EXPAND(ENGINE_EACH1(macro, self, __VA_ARGS__)))
#define ENGINE_EACH1(macro, self, item, ...) \
  macro(self, item), __VA_OPT__(ENGINE_EACH2(macro, self, __VA_ARGS__))
#define ENGINE_EACH2(macro, self, item, ...) \
  macro(self, item), __VA_OPT__(ENGINE_EACH3(macro, self, __VA_ARGS__))
#define ENGINE_EACH3(macro, self, item, ...) \
  macro(self, item), __VA_OPT__(ENGINE_EACH4(macro, self, __VA_ARGS__))
#define ENGINE_EACH4(macro, self, item, ...) \
  macro(self, item), __VA_OPT__(ENGINE_EACH5(macro, self, __VA_ARGS__))
#define ENGINE_EACH5(macro, self, item, ...) \
  macro(self, item), __VA_OPT__(ENGINE_EACH6(macro, self, __VA_ARGS__))
#define ENGINE_EACH6(macro, self, item, ...) \
  macro(self, item), __VA_OPT__(ENGINE_EACH7(macro, self, __VA_ARGS__))
#define ENGINE_EACH7(macro, self, item, ...) \
  macro(self, item), __VA_OPT__(ENGINE_EACH8(macro, self, __VA_ARGS__))
#define ENGINE_EACH8(macro, self, item, ...) \
  macro(self, item), __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(macro, self, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH1
#define ENGINE_JOIN2(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN2(a, b)

// Inside a struct that is read from JSON or dumped: RECORD(Name) or RECORD(Name, Base).
#define RECORD(Self, ...)                                                 \
  using ThisClass = Self;                                                 \
  using BaseClass = typename ::engine::detail::BaseOf<__VA_ARGS__>::Type; \
  static const ::engine::Class& StaticClass();

// First line of every component class.
#define COMPONENT(Self, Super)                                               \
 public:                                                                     \
  using ThisClass = Self;                                                    \
  using BaseClass = Super;                                                   \
  using Base = Super;                                                        \
  static const ::engine::Class& StaticClass();                               \
  const ::engine::Class& GetClass() const override { return StaticClass(); } \
  struct MethodTable;                                                        \
  friend struct ::engine::detail::ClassMaker;                                \
                                                                             \
 private:

#define ENGINE_FIELD(Self, member)                                                                \
  ::engine::Field {                                                                               \
    #member, __builtin_offsetof(Self, member), &::engine::TypeOf<decltype(Self::member)>(), false \
  }

// All StaticClass functions run before main. In a section of their own they lie side by side, and
// don't bring the code around each of them into memory.
#define FIELDS(Self, ...)                                                                   \
  [[gnu::section(".text.startup")]] const ::engine::Class& Self::StaticClass() {            \
    _Pragma("clang diagnostic push") _Pragma(                                               \
        "clang diagnostic ignored \"-Winvalid-offsetof\"") static constexpr ::engine::Field \
        fields[] = {ENGINE_EACH(ENGINE_FIELD, Self, __VA_ARGS__)::engine::Field{}};         \
    _Pragma("clang diagnostic pop") static const ::engine::Class made =                     \
        ::engine::detail::ClassMaker::Make<Self>({fields, std::size(fields) - 1});          \
    return made;                                                                            \
  }                                                                                         \
  [[maybe_unused]] static const bool ENGINE_JOIN(classRegistered, __COUNTER__) =            \
      ::engine::detail::Register(Self::StaticClass());

#define ENGINE_METHOD(Self, member) \
  ::engine::detail::MakeMethod<::engine::detail::NamedOverload(&Self::member, 0)>(#member)

#define METHODS(Self, ...)                                                                        \
  struct Self::MethodTable {                                                                      \
    static std::span<const ::engine::Method> List() {                                             \
      static constexpr ::engine::Method list[] = {ENGINE_EACH(ENGINE_METHOD, Self, __VA_ARGS__)}; \
      return list;                                                                                \
    }                                                                                             \
  };                                                                                              \
  [[maybe_unused]] static const bool ENGINE_JOIN(methodsRegistered, __COUNTER__) =                \
      (Self::StaticClass().methods = Self::MethodTable::List(), true);

// Next to the enumeration, in its namespace: ENUM_NAMES(WinGrade, None, Normal, Mini)
#define ENGINE_ENUM_ENTRY(Self, member) \
  ::engine::EnumEntry { #member, static_cast<int64_t>(Self::member) }
#define ENUM_NAMES(Self, ...)                                 \
  constexpr auto EnumEntriesOf(Self*) {                       \
    return std::to_array<::engine::EnumEntry>(                \
        {ENGINE_EACH(ENGINE_ENUM_ENTRY, Self, __VA_ARGS__)}); \
  }
