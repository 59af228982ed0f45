#pragma once
// Reflection: the fields, methods and enumerator names of a type. Cloning, content, JSON records,
// calls by name and dumps all work from these tables.
#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/core/ref.h"

namespace engine {

class Component;
class Value;
struct Class;
struct Type;
template <class T>
class Task;

enum class Kind : uint8_t {
  Bool,
  Int,
  Float,
  String,
  Enum,
  Record,    // a struct with RECORD and FIELDS
  Ref,       // a reference to an engine object
  List,      // std::vector
  Array,     // std::array or T[N]
  Map,       // std::map or std::unordered_map with text keys
  Optional,  // std::optional; distinguishes an absent value from an empty one
  Event,     // an Event with listeners bound by content
};

struct EnumEntry {
  std::string_view name;
  int64_t value;
};

struct Field {
  std::string_view name;
  uint32_t offset = 0;
  const Type* type = nullptr;
  bool secret = false;  // shown as "***" in every dump
  bool exact = false;   // a number that stands for a room, a user or the like: no amount to limit
};

struct Type {
  Kind kind;
  bool isSigned = false;
  uint32_t size = 0;
  const Type* element = nullptr;       // List, Array, Map, Optional
  const Class& (*record)() = nullptr;  // Record; Ref to a class with FIELDS
  std::span<const EnumEntry> names{};  // Enum
  // Null for records and lists. AssignValue copies those member by member, which saves generated
  // code.
  void (*assign)(void* to, const void* from) = nullptr;
  // List, Array, Map and Optional: count, and the element at a position.
  size_t (*count)(const void*) = nullptr;
  void* (*at)(void*, size_t) = nullptr;
  void (*resize)(void*, size_t) = nullptr;                 // List, Optional
  void* (*insert)(void*, std::string_view) = nullptr;      // Map
  std::string_view (*key)(const void*, size_t) = nullptr;  // Map
  void (*point)(void*, Object*) = nullptr;   // Ref: set; to none if the target has another type
  Object* (*target)(const void*) = nullptr;  // Ref: get
  void (*redirect)(void*) = nullptr;         // Ref: to the copy of its target, if there is one
};

template <class T>
constexpr const Type& TypeOf();

// Copies a value as cloning does: of a record, only the members listed in FIELDS.
void AssignValue(const Type& type, void* to, const void* from);
void CopyFields(const Class& type, const void* from, void* to);

// What an object's field offsets count from: the most derived object, which may begin with an
// interface.
template <class T>
char* FieldMemory(T& object) {
  return static_cast<char*>(const_cast<void*>(dynamic_cast<const void*>(&object)));
}

// Of integers and enumerators.
bool Fits(const Type& type, int64_t value);
void StoreInteger(const Type& type, void* to, int64_t value);  // cuts off what doesn't fit

// A method that content, SendMessage and Invoke can call by name. It has at most one parameter.
struct Method {
  std::string_view name;
  void (*call)(Component& self, const Value& argument) = nullptr;
  Task<void> (*start)(Component& self, const Value& argument) = nullptr;  // when it is a routine
};

// The steps of a frame. A component class takes part in those whose method it overrides.
enum Phase : uint8_t { kFrame, kLateFrame, kFixedFrame, kAnimate, kPhaseCount };

struct Class {
  std::string_view name;      // without namespaces
  std::string_view fullName;  // with them
  const Class* base = nullptr;
  std::span<const Field> fields{};  // its own, without those of its base
  Object* (*create)() = nullptr;    // null for records and abstract classes
  std::array<bool, kPhaseCount> phases{};
  mutable std::span<const Method> methods{};

  bool Is(const Class& other) const {
    for (const Class* c = this; c; c = c->base)
      if (c == &other) return true;
    return false;
  }
  const Field* FindField(std::string_view name) const;
  // The most derived method of that name.
  const Method* FindMethod(std::string_view name) const;
  // Visits the fields of the base classes first.
  template <class F>
  void EachField(F&& visit) const {
    if (base) base->EachField(visit);
    for (const Field& field : fields) visit(field);
  }

  // The namespace of the class, without anonymous ones: "slots::s1020".
  std::string Namespace() const;

  // Finds a class by its full name, or a creatable class by a shorter one. A shorter name is looked
  // up in `scope` and its enclosing namespaces, then in `client`, then in `engine`; failing that,
  // it matches the only class of that name. Returns null if the name is unknown or ambiguous.
  static const Class* Find(std::string_view name, std::string_view scope = {});
  static std::span<const Class* const> All();
};

// T has a COMPONENT, ASSET or RECORD line of its own. Without one, T::StaticClass() describes the
// base class, and an object created from it is not a T.
template <class T>
concept DeclaresItsClass = std::same_as<typename T::ThisClass, std::remove_cv_t<T>>;

namespace detail {
template <class E>
inline constexpr auto enumEntries = EnumEntriesOf(static_cast<E*>(nullptr));
}
// The entries of ENUM_NAMES. If several names have the same value, the first one is used for it.
template <class E>
  requires std::is_enum_v<E>
constexpr std::span<const EnumEntry> EnumEntries() {
  if constexpr (requires { EnumEntriesOf(static_cast<E*>(nullptr)); })
    return detail::enumEntries<E>;
  else
    return {};
}
std::string_view FindEnumName(std::span<const EnumEntry> entries, int64_t value);
std::optional<int64_t> FindEnumValue(std::span<const EnumEntry> entries, std::string_view name);

// The enumerator's name, or the number if no enumerator has that value.
template <class E>
std::string EnumName(E value) {
  std::string_view name = FindEnumName(EnumEntries<E>(), static_cast<int64_t>(value));
  return name.empty() ? std::to_string(static_cast<int64_t>(value)) : std::string(name);
}
template <class E>
std::optional<E> EnumParse(std::string_view name) {
  auto value = FindEnumValue(EnumEntries<E>(), name);
  return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}

namespace detail {

template <class T>
void Assign(void* to, const void* from) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}

template <class T>
struct TypeTraits {
  static constexpr Type Make() {
    Type type{.kind = Kind::Int, .size = sizeof(T)};
    if constexpr (std::is_scalar_v<T>) type.assign = Assign<T>;
    if constexpr (std::is_same_v<T, bool>) {
      type.kind = Kind::Bool;
    } else if constexpr (std::is_integral_v<T>) {
      type.isSigned = std::is_signed_v<T>;
    } else if constexpr (std::is_floating_point_v<T>) {
      type.kind = Kind::Float;
    } else if constexpr (std::is_enum_v<T>) {
      type.kind = Kind::Enum;
      type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
      type.names = EnumEntries<T>();
    } else if constexpr (requires { T::StaticClass(); }) {
      type.kind = Kind::Record;
      type.record = &T::StaticClass;
    } else {
      static_assert(requires { T::StaticClass(); }, "a field's type needs RECORD and FIELDS");
    }
    return type;
  }
};

template <>
struct TypeTraits<std::string> {
  static constexpr Type Make() {
    return {.kind = Kind::String, .size = sizeof(std::string), .assign = Assign<std::string>};
  }
};

template <class T>
struct TypeTraits<Ref<T>> {
  static constexpr Type Make() {
    static_assert(sizeof(T), "include the header of the class that this field refers to");
    Type type{.kind = Kind::Ref, .size = sizeof(Ref<T>), .assign = Assign<Ref<T>>};
    if constexpr (requires { T::StaticClass(); }) type.record = &T::StaticClass;
    type.point = [](void* ref, Object* target) {
      T* typed = dynamic_cast<T*>(target);
      *static_cast<Ref<T>*>(ref) = typed ? Ref<T>(typed, target->GetIdentity()) : Ref<T>();
    };
    type.target = [](const void* ref) -> Object* {
      return dynamic_cast<Object*>(static_cast<const Ref<T>*>(ref)->Get());
    };
    type.redirect = [](void* ref) {
      Ref<T>& typed = *static_cast<Ref<T>*>(ref);
      Object* target = dynamic_cast<Object*>(typed.Get());
      Object* copy = target ? target->Copy() : nullptr;
      if (!copy) return;
      if constexpr (std::derived_from<T, Object>)
        typed = Ref<T>(static_cast<T*>(copy));  // a copy is of its original's type
      else
        typed = Ref<T>(dynamic_cast<T*>(copy), copy->GetIdentity());
    };
    return type;
  }
};

template <class T, class A>
struct TypeTraits<std::vector<T, A>> {
  using List = std::vector<T, A>;
  static constexpr Type Make() {
    return {.kind = Kind::List,
            .size = sizeof(List),
            .element = &TypeOf<T>(),
            .count = [](const void* list) { return static_cast<const List*>(list)->size(); },
            .at = [](void* list, size_t i) -> void* { return &(*static_cast<List*>(list))[i]; },
            .resize = [](void* list, size_t n) { static_cast<List*>(list)->resize(n); }};
  }
};
// Lists of bool have no addressable elements: use std::vector<uint8_t> or a list of records.
template <class A>
struct TypeTraits<std::vector<bool, A>>;

template <class Array, class T, size_t N>
constexpr Type MakeArrayType() {
  return {.kind = Kind::Array,
          .size = sizeof(Array),
          .element = &TypeOf<T>(),
          .count = [](const void*) { return N; },
          .at = [](void* list, size_t i) -> void* { return &(*static_cast<Array*>(list))[i]; }};
}
template <class T, size_t N>
struct TypeTraits<std::array<T, N>> {
  static constexpr Type Make() { return MakeArrayType<std::array<T, N>, T, N>(); }
};
template <class T, size_t N>
struct TypeTraits<T[N]> {
  static constexpr Type Make() { return MakeArrayType<T[N], T, N>(); }
};

template <class Map>
constexpr Type MakeMapType() {
  return {
      .kind = Kind::Map,
      .size = sizeof(Map),
      .element = &TypeOf<typename Map::mapped_type>(),
      .assign = Assign<Map>,
      .count = [](const void* map) { return static_cast<const Map*>(map)->size(); },
      .at = [](void* map, size_t i) -> void* {
        return &std::next(static_cast<Map*>(map)->begin(), static_cast<ptrdiff_t>(i))->second;
      },
      .insert = [](void* map, std::string_view key) -> void* {
        return &(*static_cast<Map*>(map))[std::string(key)];
      },
      .key = [](const void* map, size_t i) -> std::string_view {
        return std::next(static_cast<const Map*>(map)->begin(), static_cast<ptrdiff_t>(i))->first;
      }};
}
template <class T, class C>
struct TypeTraits<std::map<std::string, T, C>> {
  static constexpr Type Make() { return MakeMapType<std::map<std::string, T, C>>(); }
};
template <class T>
struct TypeTraits<std::unordered_map<std::string, T>> {
  static constexpr Type Make() { return MakeMapType<std::unordered_map<std::string, T>>(); }
};

template <class T>
struct TypeTraits<std::optional<T>> {
  using Optional = std::optional<T>;
  static constexpr Type Make() {
    return {
        .kind = Kind::Optional,
        .size = sizeof(Optional),
        .element = &TypeOf<T>(),
        .assign = Assign<Optional>,
        .count = [](const void* o) { return size_t{static_cast<const Optional*>(o)->has_value()}; },
        .at = [](void* o, size_t) -> void* { return &**static_cast<Optional*>(o); },
        .resize =
            [](void* o, size_t n) {
              if (n == 0)
                static_cast<Optional*>(o)->reset();
              else if (!*static_cast<Optional*>(o))
                static_cast<Optional*>(o)->emplace();
            }};
  }
};

template <class T>
inline constexpr Type typeOf = TypeTraits<T>::Make();

template <class B = void>
struct BaseOf {
  using Type = B;
};

bool Register(const Class& added);

}  // namespace detail

template <class T>
constexpr const Type& TypeOf() {
  return detail::typeOf<T>;
}

}  // namespace engine
