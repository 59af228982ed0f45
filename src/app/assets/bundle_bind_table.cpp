/*
 * Looks up which bundle holds an asset, with a separate map for each kind of asset. Reading and
 * changing both go through BindingsOf, which picks the map, so a new kind has to be added there
 * and in ClearAll.
 */
#include "app/assets/bundle_bind_table.h"

namespace client {

FIELDS(BundleBindTable, _atlasTable, _prefabTable, _soundTable)

namespace {
// Null for an unknown type.
auto* BindingsOf(auto& table, BundleBindTable::Type type) {
  using enum BundleBindTable::Type;
  // The table's type is deduced, so a const table gives a pointer to const and one function serves
  // readers and writers.
  return type == Atlas    ? &table._atlasTable
         : type == Prefab ? &table._prefabTable
         : type == Sound  ? &table._soundTable
                          : nullptr;
}
}  // namespace

std::string BundleBindTable::GetBundleName(Type type, std::string_view assetName) const {
  const Bindings* bindings = BindingsOf(*this, type);
  if (!bindings) return {};
  auto bound = bindings->find(assetName);
  return bound == bindings->end() ? std::string() : bound->second;
}

int BundleBindTable::GetAssetCount(Type type) const {
  const Bindings* bindings = BindingsOf(*this, type);
  return bindings ? static_cast<int>(bindings->size()) : 0;
}

void BundleBindTable::Add(Type type, std::string key, std::string value) {
  Bindings* bindings = BindingsOf(*this, type);
  // The key is copied, not moved, because the message still needs it. A refused insertion leaves
  // the earlier binding unchanged.
  if (bindings && !bindings->try_emplace(key, std::move(value)).second)
    throw std::invalid_argument("The asset " + key + " is bound to a bundle already");
}
void BundleBindTable::Remove(Type type, const std::string& key) {
  if (Bindings* bindings = BindingsOf(*this, type)) bindings->erase(key);
}
void BundleBindTable::Clear(Type type) {
  if (Bindings* bindings = BindingsOf(*this, type)) bindings->clear();
}
void BundleBindTable::ClearAll() {
  for (Type type : {Type::Atlas, Type::Prefab, Type::Sound}) Clear(type);
}

}  // namespace client
