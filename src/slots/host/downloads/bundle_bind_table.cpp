/*
 * Looks up the bundle that an asset is bound to, in one of three maps picked by the asset's type.
 */
#include "slots/host/downloads/bundle_bind_table.h"

namespace client {

FIELDS(BundleBindTable, _atlasTable, _prefabTable, _soundTable)

std::string BundleBindTable::GetBundleName(Type type, std::string_view assetName) const {
  const Bindings* bindings = type == Type::Atlas    ? &_atlasTable
                             : type == Type::Prefab ? &_prefabTable
                             : type == Type::Sound  ? &_soundTable
                                                    : nullptr;
  if (!bindings) return {};
  // The maps compare with std::less<>, so the view is looked up without building a std::string.
  auto bound = bindings->find(assetName);
  return bound == bindings->end() ? std::string() : bound->second;
}

}  // namespace client
