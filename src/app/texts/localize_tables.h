/*
 * Describes two data tables, the words for amounts by culture and the amounts of each tier by
 * currency, whose lookups hand out a pointer to a row or null.
 */
#pragma once
#include "app/data/data_table.h"

namespace client {

// The words for large amounts, by culture.
class LocalizeMoneyUnit : public BaseDataTable<LocalizeMoneyUnit> {
  ASSET(LocalizeMoneyUnit, BaseDataTable<LocalizeMoneyUnit>)
 public:
  static constexpr std::string_view kBundle = "zuzadudorur/localizedata";
  struct Unit {
    RECORD(Unit)
    int64_t value = 0;  // 10000
    std::string text;
  };
  struct Data {
    RECORD(Data)
    std::string language;  // "ko-KR"
    std::vector<Unit> units;
    int displayLength = 0;
  };
  // GetMoneyUnit falls back on this culture, so it should have a row in `datas`.
  std::string defaultLanguage = "ko-KR";
  std::vector<Data> datas;

  const Data* GetMoneyUnit(std::string_view cultureName) const;  // null: none, nor a default
};

// One row for each tier, with a whole number per currency. Unlike a culture above, a tier without
// a row has no fallback.
class LocalizeVIPTier : public BaseDataTable<LocalizeVIPTier> {
  ASSET(LocalizeVIPTier, BaseDataTable<LocalizeVIPTier>)
 public:
  static constexpr std::string_view kBundle = "zuzadudorur/localizedata";
  struct Data {
    RECORD(Data)
    int tier = 0;
    int usd = 0, krw = 0, twd = 0, php = 0;
  };
  std::vector<Data> datas;

  const Data* GetVIPTier(int tier) const;  // null: none
};

}  // namespace client
