/*
 * Fills the bonus data with a made-up server answer and opens the popup and the games with made-up
 * rewards. OnStarted passes the answer to LuckyBonusDatas::Set, the route that real answers take,
 * and the buttons build on what it stored. A game button opens the bonus popup hidden, with
 * teatValue as the day's bets, and then hands a sample reward to its game. All this overwrites the
 * client's live bonus data and coin balance.
 */
#include "features/missions/lucky/lucky_bonus_test_script.h"

#include "app/popups/open_popup.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "features/missions/lucky/lucky_bonus_datas.h"
#include "features/missions/lucky/lucky_bonus_widgets.h"
#include "features/missions/lucky/lucky_games.h"
#include "features/missions/lucky/popup_lucky_bonus.h"
#include "protocol/Kavrin/LUCKY_BONUS_ACTIVE_TYPE.h"
#include "protocol/Kavrin/Lobby/LuckyBonusInfo_Ans.h"

namespace client {

FIELDS(LuckyBonusTestScript, _multiple, teatValue)
METHODS(LuckyBonusTestScript, OnClickBox, OnClickDice, OnClickPangPang, OnClickEmptyGauge,
        OnClickFillGauge, OnClickPopup)

namespace {

// Sets the balance to the one before the prize, as LuckyBonusRewardData::Apply writes resultCoin
// only while the balance equals prevCoin. The multiple is 1, so both prizes are the same.
LuckyBonusRewardData SampleReward(int bonus, int rewardID, int64_t prize, int64_t before,
                                  int64_t after) {
  LuckyBonusRewardData reward;
  reward.bonusID = bonus;
  reward.bettingMultiple = 1;
  reward.rewardID = rewardID;
  reward.rewardCoin = reward.totalRewardCoin = prize;
  reward.prevCoin = before;
  reward.resultCoin = after;
  MyInfo::Instance().SetCoin(before);
  return reward;
}

}  // namespace

void LuckyBonusTestScript::OnStarted() {
  using enum Kavrin::LUCKY_BONUS_ACTIVE_TYPE;
  Kavrin::Lobby::LuckyBonusInfo_Ans table;
  // Ids follow the order of the calls: 1, 2 and 3. The returned reference holds only until the
  // next call, which may move the rows.
  auto add = [&](std::string name, auto rule, int target, int basePrize,
                 std::vector<int> prizes) -> auto& {
    auto& row = table.luckyBonusInfos.emplace_back();
    row.id = static_cast<int>(table.luckyBonusInfos.size());
    row.name = std::move(name);
    row.activeType = rule;
    row.activeValue = target;
    row.basePrize = basePrize;
    for (int amount : prizes) {
      auto& prize = row.luckyBonusRewardInfos.emplace_back();
      prize.rewardId = static_cast<int>(row.luckyBonusRewardInfos.size());
      prize.rewardMoney = amount;
    }
    auto& state = table.userLuckyBonusInfos.emplace_back();
    state.luckyBonusId = row.id;
    return state;
  };
  add("LUCKY BOX", LUCKY_BONUS_TIME_WAIT, 15, 1, {1000, 500, 400, 300}).nextCollectDate = 900;
  add("LUCKY DICE", LUCKY_BONUS_TIME_WAIT, 180, 100, {18, 17, 16, 15}).nextCollectDate = 10800;
  add("LUCKY PANGPANG", LUCKY_BONUS_COLLECT_LUCKY_DICE, 5, 1,
      {30000, 20000, 10000, 8000, 6000, 5000, 3000, 2000, 1000, 2000, 700, 500})
      .activeValue = 3;
  // The position becomes the multiple: 0 bets give 1 and 20000000 give 5, so the 500028 below
  // reaches 2.
  for (int amount : {0, 100'000, 1'000'000, 10'000'000, 20'000'000}) {
    auto& step = table.luckyBonusBettingMultipleInfos.emplace_back();
    step.bettingAmount = amount;
    step.multiple = static_cast<int>(table.luckyBonusBettingMultipleInfos.size());
  }
  table.dailyCasinoBettingAmount = 500028;
  table.bettingAmountResetTime = 1687813200;
  Managers::Data().LuckyBonus().Set(table);
}

Routine LuckyBonusTestScript::OpenPopupWithTestBets(bool isShown) {
  // Stored before the popup opens, so a multiple computed while it opens already counts these
  // bets.
  Managers::Data().LuckyBonus().DailyCasinoBettingAmount = teatValue;
  return isShown ? OpenPopup<PopupLuckyBonus>(POPUP_DEPTH::STAGE_00, nullptr)
                 : PopupLuckyBonus::HiddenOpenTask();
}

Routine LuckyBonusTestScript::OnClickBox() {
  co_await OpenPopupWithTestBets(false);
  PopupLuckyBox::Open(SampleReward(1, 7, 100, 140325, 140425), POPUP_DEPTH::NONE);
}

Routine LuckyBonusTestScript::OnClickDice() {
  co_await OpenPopupWithTestBets(false);
  PopupLuckyDice::Open(SampleReward(2, 16, 300, 140025, 140325));
}

Routine LuckyBonusTestScript::OnClickPangPang() {
  co_await OpenPopupWithTestBets(false);
  PopupLuckyPangPang::Open(SampleReward(3, 3, 10000, 15000, 140000), POPUP_DEPTH::NONE);
}

// Zero bets make SetMultiple empty the gauge, whatever multiple is stored.
void LuckyBonusTestScript::OnClickEmptyGauge() { _multiple->SetMultiple(0, false); }

void LuckyBonusTestScript::OnClickFillGauge() {
  // SetMultiple takes the multiple from the stored bets, not from its argument, so both need the
  // same value. With the sample steps, the default 100000 just reaches multiple 2, which fills the
  // gauge to its first mark.
  Managers::Data().LuckyBonus().DailyCasinoBettingAmount = teatValue;
  _multiple->SetMultiple(teatValue, true);
}

Routine LuckyBonusTestScript::OnClickPopup() { return OpenPopupWithTestBets(true); }

}  // namespace client
