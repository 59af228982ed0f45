#pragma once
// Tables that the designers edit, loaded at their first use and kept for the run.
//
//   class CountryCodeTable : public BaseDataTable<CountryCodeTable> {
//     ASSET(CountryCodeTable, BaseDataTable<CountryCodeTable>) ... };
//   if (Ref<CountryCodeTable> table = CountryCodeTable::Get()) ...

#include "app/assets/assets.h"
#include "app/assets/resources.h"
#include "app/hub/managers.h"

namespace client {

class DataTableManager : public MonoSingleton<DataTableManager> {
  COMPONENT(DataTableManager, MonoSingleton<DataTableManager>)
 public:
  // From the bundle, else from the built-in resources; none where neither has it yet.
  template <class T>
  Ref<T> GetTable(std::string_view bundleName) {
    std::string_view name = T::StaticClass().name;
    Ref<Asset>& table = dicDataTable[&T::StaticClass()];
    if (!table) table = Managers::AssetBundle().GetAssetFromBundle<T>(bundleName, name);
    return table ? Ref<T>(static_cast<T*>(table.Get())) : GetTable<T>();
  }
  template <class T>
  Ref<T> GetTable() {
    Ref<Asset>& table = dicDataTable[&T::StaticClass()];
    if (!table) table = Managers::Resource().GetAssetFromResources<T>(T::StaticClass().name);
    return static_cast<T*>(table.Get());
  }

 private:
  std::unordered_map<const Class*, Ref<Asset>> dicDataTable;
};

// The rows of a table by their ItemID, put together at the first use.
template <class Row>
class RowsByItem {
 public:
  const std::unordered_map<int, Row>& Of(const std::vector<Row>& rows) {
    if (!rows_) {
      std::unordered_map<int, Row> made;
      for (const Row& row : rows)
        if (!made.emplace(row.ItemID, row).second)
          throw std::runtime_error("two rows for the item " + std::to_string(row.ItemID));
      rows_ = std::move(made);
    }
    return *rows_;
  }

 private:
  std::optional<std::unordered_map<int, Row>> rows_;
};

// Marks an asset as a data table.
class IDataTable {};

template <class T>
class BaseDataTable : public Asset, public IDataTable {
 public:
  static constexpr std::string_view kBundle = "zuzadudorur/localdata";
  // None if no loaded bundle has the table.
  static Ref<T> Get() { return DataTableManager::Instance().GetTable<T>(T::kBundle); }
};

}  // namespace client
