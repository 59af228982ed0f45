#pragma once
#include <map>

#include "app/data/data_table.h"

namespace client {

// Which bundle has an asset.
class BundleBindTable : public BaseDataTable<BundleBindTable> {
  ASSET(BundleBindTable, BaseDataTable<BundleBindTable>)
 public:
  enum class Type : int { Atlas, Prefab, Sound };
  using Bindings = std::map<std::string, std::string, std::less<>>;  // bundles by asset
  Bindings _atlasTable, _prefabTable, _soundTable;

  std::string GetBundleName(Type type, std::string_view assetName) const;  // empty: bound to none
};

}  // namespace client
