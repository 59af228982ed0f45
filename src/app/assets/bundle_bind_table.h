#pragma once

#include "app/data/data_table.h"

namespace client {

// Maps the names of assets to the bundles that hold them.
class BundleBindTable : public BaseDataTable<BundleBindTable> {
  ASSET(BundleBindTable, BaseDataTable<BundleBindTable>)
 public:
  enum class Type : int { Atlas, Prefab, Sound };
  using Bindings = std::map<std::string, std::string, std::less<>>;  // bundles by asset
  Bindings _atlasTable, _prefabTable, _soundTable;

  std::string GetBundleName(Type type, std::string_view assetName) const;  // empty if it is unbound
  int GetAssetCount(Type type) const;

  // These ignore an unknown type.
  void Add(Type type, std::string key, std::string value);  // throws if the key is bound already
  void Remove(Type type, const std::string& key);
  void Clear(Type type);
  void ClearAll();
};

}  // namespace client
