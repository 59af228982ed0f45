/*
 * Declares three designer tables: item restrictions, country codes and room titles. Each is
 * fetched through the inherited Get(), which may return none, and is then read through its public
 * rows or its lookup method.
 */
#pragma once
#include "app/data/data_table.h"

namespace client {

class TB_ItemUseRestrictionList : public BaseDataTable<TB_ItemUseRestrictionList> {
  ASSET(TB_ItemUseRestrictionList, BaseDataTable<TB_ItemUseRestrictionList>)
 public:
  struct TB_ItemUseRestriction {
    RECORD(TB_ItemUseRestriction)
    int ItemID = 0;
    int RestrictionID = 0;
    int64_t Param1 = 0, Param2 = 0, Param3 = 0;
    std::string Description;
  };
  std::vector<TB_ItemUseRestriction> Datas;

  // The first call copies Datas into a map that later calls return, so rows changed afterwards do
  // not appear in it. Two rows with one ItemID make it throw std::runtime_error.
  const auto& Dict() { return dict_.Of(Datas); }  // by item

 private:
  RowsByItem<TB_ItemUseRestriction> dict_;
};

class CountryCodeTable : public BaseDataTable<CountryCodeTable> {
  ASSET(CountryCodeTable, BaseDataTable<CountryCodeTable>)
 public:
  struct CountryCodeData {
    RECORD(CountryCodeData)
    std::string countrycode;  // "KR"
    std::string img;          // the sprite of its flag
    std::string countrynumber;
  };
  std::vector<CountryCodeData> datas;

  std::string GetFlagFileName(std::string_view code) const;  // empty: none
};

class RoomTitleDataTable : public BaseDataTable<RoomTitleDataTable> {
  ASSET(RoomTitleDataTable, BaseDataTable<RoomTitleDataTable>)
 public:
  struct RoomtTitle {
    RECORD(RoomtTitle)
    std::string key, desc;
  };
  std::vector<RoomtTitle> RoomTitleList;
  std::vector<RoomtTitle> BadugiTitleList;

  std::string GetRoomTitle(int gameCode) const;  // any of them
};

}  // namespace client
