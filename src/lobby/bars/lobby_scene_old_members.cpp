/*
 * Shows how long a gold or diamond membership still runs, and a tooltip with its benefits. At the
 * start the grade in the player's account picks the badge and the text, which RefreshRemainTime
 * then rewrites each second until the time is up. The tooltip reads the same account whenever it
 * is shown.
 */
#include "lobby/bars/lobby_scene_old_members.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "features/shop/vip_datas.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"

namespace client {

FIELDS(LobbySceneOldMembers, _goDiamondMembers, _txtDiamondRemainTime, _goGoldMembers,
       _txtGoldRemainTime)
METHODS(LobbySceneOldMembers, RefreshRemainTime)
FIELDS(LobbySceneOldMembersTooltip, _goDiscountMoney, _txtFreeChargeCount, _txtFreeChargeMoney,
       _txtLimitMoney, _txtLimitGold, _txtLimitGoldBank, _txtDiscountMoney)

using Utils::Money::GetMoneyMarkString;

void LobbySceneOldMembers::Show(bool gold, bool diamond) {
  SetShown(_goGoldMembers, gold);
  SetShown(_goDiamondMembers, diamond);
}

void LobbySceneOldMembers::OnStarted() {
  using enum Kavrin::MEMBERS_GRADE;
  int grade = MyInfo::Instance().userInfo_client.members_grade;
  bool gold = grade == static_cast<int>(MEMBERS_GRADE_GOLD);
  bool diamond = grade == static_cast<int>(MEMBERS_GRADE_DIAMOND);
  Show(gold, diamond);
  // For any other grade no timer starts and _remainTime stays unset.
  if (!gold && !diamond) return;
  _remainTime = gold ? _txtGoldRemainTime : _txtDiamondRemainTime;
  // Called by its name, which METHODS above lists, so a rename has to change both.
  InvokeRepeating("RefreshRemainTime", 1, 1);
  // The first repeat comes only after a second; this fills the text at once.
  RefreshRemainTime();
}

void LobbySceneOldMembers::RefreshRemainTime() {
  using namespace Utils::Time;
  // The time left is worked out from the expiry time on each call, so skipped ticks do no harm.
  if (!_remainTime || !_remainTime->object->IsActive()) return;
  int64_t left = GetRemainTimeByServerTime(MyInfo::Instance().userInfo_client.members_expireTime);
  if (left < 1)
    Show(false, false);
  else
    _remainTime->text =
        Format("{0} {1}", GetRemainTimeInColon(left, TIME_DAY | TIME_HOUR | TIME_MIN | TIME_SEC),
               LocalizeWapper::GetString("SHOP_UI_REMAIN"));
}

void LobbySceneOldMembersTooltip::Show() {
  Base::Show();
  const Kavrin::UserInfo_VPClient& me = MyInfo::Instance().userInfo_client;
  std::string freeMoney = GetMoneyMarkString(me.members_freeChargeMoney);
  _txtFreeChargeCount->text = LocalizeWapper::Format(
      "LOBBY_UI_OLD_MEMBERS_FREE_CHARGE_TITLE_FORMAT", freeMoney, me.members_freeChargeCount);
  _txtFreeChargeMoney->text =
      LocalizeWapper::Format("LOBBY_UI_OLD_MEMBERS_FREE_CHARGE_VALUE_FORMAT", freeMoney);
  _txtLimitMoney->text = GetMoneyMarkString(me.members_limitMoney);
  _txtLimitGold->text = GetMoneyMarkString(me.members_limitGold);
  _txtLimitGoldBank->text = GetMoneyMarkString(me.members_limitGoldBank);

  // Of the two discounts, that of the VIP grade and this one, the player gets the higher.
  const auto* benefit = Managers::Data().VIP().GetVIPGradeBenefit(me.vipGrade);
  // Missing benefits count as 0. A membership discount of 5 against a grade rate of 3 is shown as
  // 5%; at 5 against 5 the line is hidden.
  bool isHigher = me.members_discountMoney > (benefit ? benefit->feeDiscountRate : 0);
  SetShown(_goDiscountMoney, isHigher);
  if (isHigher) _txtDiscountMoney->text = Format("{0}%", me.members_discountMoney);
}

}  // namespace client
