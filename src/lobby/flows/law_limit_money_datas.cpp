/*
 * Takes both legal loss limits from one server notice, so each notice replaces the list and the
 * daily limit together.
 */
#include "lobby/flows/law_limit_money_datas.h"

#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Ntf.h"

namespace client {

FIELDS(LawLimitMoneyDatas)

void LawLimitMoneyDatas::SetLawLimitMoneyInfoNtf(
    const Kavrin::Lobby::LawLimitMoneyInfo_Ntf& notice) {
  SetLawLimitMoneyInfo(notice.lawLimitMoneyList);
  SetdailyLoseMoneyLimit(notice.dailyLoseMoneyLimit);
}

}  // namespace client
