/*
 * Finds rows by a linear search in which the first match wins. The pointers lead into the tables'
 * own vectors, so they hold only while `datas` is left unchanged.
 */
#include "app/texts/localize_tables.h"

namespace client {

FIELDS(LocalizeMoneyUnit::Unit, value, text)
FIELDS(LocalizeMoneyUnit::Data, language, units, displayLength)
FIELDS(LocalizeMoneyUnit, defaultLanguage, datas)
FIELDS(LocalizeVIPTier::Data, tier, usd, krw, twd, php)
FIELDS(LocalizeVIPTier, datas)

const LocalizeMoneyUnit::Data* LocalizeMoneyUnit::GetMoneyUnit(std::string_view cultureName) const {
  // The culture that was asked for comes first: "fr-FR" without a row gets that of "ko-KR".
  for (std::string_view language : {cultureName, std::string_view(defaultLanguage)})
    if (auto row = std::ranges::find(datas, language, &Data::language); row != datas.end())
      return &*row;
  return nullptr;
}

const LocalizeVIPTier::Data* LocalizeVIPTier::GetVIPTier(int tier) const {
  auto row = std::ranges::find(datas, tier, &Data::tier);
  return row == datas.end() ? nullptr : &*row;
}

}  // namespace client
