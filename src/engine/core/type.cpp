#include "engine/core/type.h"

namespace engine {

void AssignValue(const Type& type, void* to, const void* from) {
  if (type.assign) return type.assign(to, from);
  if (type.kind == Kind::Record) {
    type.record().EachField([&](const Field& field) {
      AssignValue(*field.type, static_cast<char*>(to) + field.offset,
                  static_cast<const char*>(from) + field.offset);
    });
    return;
  }
  size_t count = type.count(from);
  if (type.resize) type.resize(to, 0), type.resize(to, count);
  for (size_t i = 0; i < count; ++i)
    AssignValue(*type.element, type.at(to, i), type.at(const_cast<void*>(from), i));
}

const Field* Class::FindField(std::string_view wanted) const {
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
  std::unordered_map<std::string_view, const Class*> byName;  // none: ambiguous
};
Registry& Classes() {
  static Registry registry;
  return registry;
}

}  // namespace

bool detail::Register(const Class& added) {
  Registry& registry = Classes();
  registry.all.push_back(&added);
  registry.byName[added.fullName] = &added;
  if (added.create && added.name != added.fullName) {
    auto [at, isNew] = registry.byName.emplace(added.name, &added);
    if (!isNew && at->second != &added) at->second = nullptr;
  }
  return true;
}

const Class* Class::Find(std::string_view name) {
  auto found = Classes().byName.find(name);
  return found == Classes().byName.end() ? nullptr : found->second;
}

std::span<const Class* const> Class::All() { return Classes().all; }

}  // namespace engine
