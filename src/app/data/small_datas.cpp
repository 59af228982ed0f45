/*
 * Works out how full the two level gauges are, from the account record in MyInfo at each call, so
 * nothing here needs refreshing.
 */
#include "app/data/small_datas.h"

#include "app/hub/my_info.h"
#include "protocol/Kavrin/Lobby/ChangeEquipItem_Ntf.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"

namespace client {

FIELDS(LevelDatas)
FIELDS(GiftDatas)
FIELDS(ChangeEquipItemDatas)
FIELDS(MoneyInsuranceDatas)
FIELDS(ExchangeDatas)
FIELDS(SecureDatas)

namespace LevelHelper {

namespace {
// Gives 0 while no maximum is known. Both sides become float first: 150 of 200 is 0.75, where an
// integer division would give 0.
float Rate(int64_t current, int64_t max) {
  return max == 0 ? 0 : static_cast<float>(current) / static_cast<float>(max);
}
}  // namespace

float GetFyxCoinExpRate() {
  const Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  return Rate(account.fyxCoinCurExp, account.fyxCoinMaxExp);
}
float GetPokerChipExpRate() {
  const Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  return Rate(account.pokerChipCurExp, account.pokerChipMaxExp);
}

}  // namespace LevelHelper
}  // namespace client
