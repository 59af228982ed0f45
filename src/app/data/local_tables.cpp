/*
 * Lists the fields of the table rows and answers two lookups: a country's flag and a random room
 * title.
 */
#include "app/data/local_tables.h"

#include "app/data/game_code.h"
#include "engine/text/text.h"

namespace client {

FIELDS(TB_ItemUseRestrictionList::TB_ItemUseRestriction, ItemID, RestrictionID, Param1, Param2,
       Param3, Description)
FIELDS(TB_ItemUseRestrictionList, Datas)
FIELDS(CountryCodeTable::CountryCodeData, countrycode, img, countrynumber)
FIELDS(CountryCodeTable, datas)
FIELDS(RoomTitleDataTable::RoomtTitle, key, desc)
FIELDS(RoomTitleDataTable, RoomTitleList, BadugiTitleList)

std::string CountryCodeTable::GetFlagFileName(std::string_view code) const {
  // Only the searched code is upper-cased: "kr" finds a row "KR", but no row written "kr".
  auto row = std::ranges::find(datas, text::ToUpper(code), &CountryCodeData::countrycode);
  return row == datas.end() ? std::string() : row->img;
}

std::string RoomTitleDataTable::GetRoomTitle(int gameCode) const {
  const auto& titles = gameCode == GAME_CODE_BADUKI ? BadugiTitleList : RoomTitleList;
  // With no titles there is no index to draw.
  if (titles.empty()) return {};
  return titles[RandomInt(0, static_cast<int>(titles.size()))].key;
}

}  // namespace client
