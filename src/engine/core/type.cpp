/*
 * Copies reflected values by walking their type tables, and keeps the registry through which
 * classes are found by name. AssignValue and CopyFields call each other, so nested records and
 * lists are copied to their full depth. Register fills two name indexes that Class::Find reads:
 * one by full name for exact matches, one by short name for creatable classes, where namespaces
 * settle which of several is meant.
 */
#include "engine/core/type.h"

namespace engine {

void AssignValue(const Type& type, void* to, const void* from) {
  if (type.assign) return type.assign(to, from);
  if (type.kind == Kind::Record) return CopyFields(type.record(), from, to);
  size_t count = type.count(from);
  // Emptying the list first makes every element new, so record members that aren't listed in
  // FIELDS don't keep values from the old elements.
  if (type.resize) type.resize(to, 0), type.resize(to, count);
  for (size_t i = 0; i < count; ++i)
    AssignValue(*type.element, type.at(to, i), type.at(const_cast<void*>(from), i));
}

void CopyFields(const Class& type, const void* from, void* to) {
  type.EachField([&](const Field& field) {
    AssignValue(*field.type, static_cast<char*>(to) + field.offset,
                static_cast<const char*>(from) + field.offset);
  });
}

bool Fits(const Type& type, int64_t value) {
  if (type.size == sizeof(value)) return type.isSigned || value >= 0;
  // A signed type gives one bit to the sign: one byte yields 1 << 7, so -128 to 127, and unsigned
  // 1 << 8, so 0 to 255. Eight-byte types returned above, as this shift would overflow for them.
  int64_t limit = int64_t{1} << (type.size * 8 - type.isSigned);
  return value < limit && value >= (type.isSigned ? -limit : 0);
}

void StoreInteger(const Type& type, void* to, int64_t value) {
  std::memcpy(to, &value, type.size);  // little-endian, as all our machines are
}

const Field* Class::FindField(std::string_view wanted) const {
  // Starts at the class itself, so its field hides one of the same name in a base.
  for (const Class* c = this; c; c = c->base)
    for (const Field& field : c->fields)
      if (field.name == wanted) return &field;
  return nullptr;
}

const Method* Class::FindMethod(std::string_view wanted) const {
  for (const Class* c = this; c; c = c->base)
    for (const Method& method : c->methods)
      if (method.name == wanted) return &method;
  return nullptr;
}

std::string_view FindEnumName(std::span<const EnumEntry> entries, int64_t value) {
  for (const EnumEntry& entry : entries)
    if (entry.value == value) return entry.name;
  return {};
}

std::optional<int64_t> FindEnumValue(std::span<const EnumEntry> entries, std::string_view name) {
  for (const EnumEntry& entry : entries)
    if (entry.name == name) return entry.value;
  return std::nullopt;
}

namespace {

// Filled before main and only read afterwards.
struct Registry {
  std::vector<const Class*> all;
  std::unordered_map<std::string_view, const Class*> byFullName;
  std::unordered_multimap<std::string_view, const Class*> creatableByName;
};
Registry& Classes() {
  // Built on first use, so registration during static initialization works in whatever order the
  // source files are initialized.
  static Registry registry;
  return registry;
}

// The namespace that encloses `scope`: "a::b" for "a::b::c", and empty for "a".
std::string_view EnclosingScope(std::string_view scope) {
  size_t last = scope.rfind("::");
  return last == scope.npos ? std::string_view() : scope.substr(0, last);
}

}  // namespace

bool detail::Register(const Class& added) {
  Registry& registry = Classes();
  registry.all.push_back(&added);
  registry.byFullName[added.fullName] = &added;
  if (added.create) registry.creatableByName.emplace(added.name, &added);
  return true;
}

std::string Class::Namespace() const {
  constexpr std::string_view kAnonymous = "(anonymous namespace)";
  std::string_view scope = EnclosingScope(fullName);
  while (scope.ends_with(kAnonymous)) scope = EnclosingScope(scope);
  return std::string(scope);
}

const Class* Class::Find(std::string_view name, std::string_view scope) {
  const Registry& registry = Classes();
  if (auto exact = registry.byFullName.find(name); exact != registry.byFullName.end())
    return exact->second;
  std::string_view qualifier = EnclosingScope(name);
  // Without a colon, rfind gives npos, and npos + 1 wraps to 0, which keeps the whole name.
  auto [first, end] = registry.creatableByName.equal_range(name.substr(name.rfind(':') + 1));
  if (first == end) return nullptr;
  // A qualified name doesn't take this shortcut: its namespace must match even if there is one
  // candidate.
  if (qualifier.empty() && std::next(first) == end) return first->second;

  auto findIn = [&](std::string_view outer) -> const Class* {
    std::string wanted(outer);
    if (!qualifier.empty()) wanted.append("::").append(qualifier);
    for (auto at = first; at != end; ++at)
      if (at->second->Namespace() == wanted) return at->second;
    return nullptr;
  };
  // Goes from the innermost namespace outwards: for "b::X" in scope "a::c" it tries "a::c::b",
  // then "a::b".
  for (; !scope.empty(); scope = EnclosingScope(scope))
    if (const Class* found = findIn(scope)) return found;
  const Class* found = findIn("client");
  return found ? found : findIn("engine");
}

std::span<const Class* const> Class::All() { return Classes().all; }

}  // namespace engine
