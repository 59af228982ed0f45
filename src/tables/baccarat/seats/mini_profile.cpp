/*
 * Fills the profile panel of one seated player and destroys it on closing. SetInfo has to come
 * first: it stores the seat and player id that OnClickBanish later hands to the banish popup, and
 * it activates the panel only after the texts are written.
 */
#include "tables/baccarat/seats/mini_profile.h"

#include "app/screen.h"
#include "tables/baccarat/baccarat_common.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/popups/popup_casino_banish.h"

namespace client {

using namespace baccarat;

FIELDS(Bct_MiniProfile, TxtTotalWinRate, TxtCurrentWinRateAndWinningStreak)

void Bct_MiniProfile::SetInfo(const bct::PlayerProfile& profile, const bct::PlayerInfo& player) {
  seatNum = player.seatNum;
  playerId = player.playerId;
  const BaccaratData& room = TableRoot()->Data;
  // The last argument needs both conditions: the viewer owns the room, and the channel's rules
  // allow banishing.
  ShowPlayer(player.nickName, TableRoot()->IsMySeat(seatNum),
             room.BctOwner(MyInfo::Instance().PID()) && room.bctChannelCriterion.controlBanish);
  ShowRecord(profile, player.cntWinning);
  object->SetActive(true);
}

void Bct_MiniProfile::ShowRecord(const bct::PlayerProfile& profile, int winning) {
  using Utils::Localize::GetStringPlayCount;
  using Utils::String::GetStringWinRate;
  ShowResult(profile.gainChips, MoneyText(profile.gainChips));
  TxtTotalPlayCount->text =
      LocalizeWapper::Format("TEXT_BCTMP_TOTALPLAYCOUNT", GetStringPlayCount(profile.totalBet));
  TxtTotalWinRate->text = LocalizeWapper::Format(
      "TEXT_BCTMP_TOTALWINRATE", GetStringWinRate(profile.totalWin, profile.totalBet));
  // From here on the figures come from the current rounds, not from the totals above.
  TxtCurrentPlayCount->text =
      LocalizeWapper::Format("TEXT_BCTMP_CURPLAYCOUNT", GetStringPlayCount(profile.cntRounds));
  TxtCurrentWinRateAndWinningStreak->text =
      LocalizeWapper::Format("TEXT_BCTMP_CURWINRATE_AND_WINNINGSTREAK",
                             GetStringWinRate(profile.cntWins, profile.cntRounds), winning);
}

void Bct_MiniProfile::OnClickClose() {
  object->SetActive(false);
  object->Destroy();
}

// The seat and id are copied into the popup's parameters before OnClickClose destroys this object.
void Bct_MiniProfile::OnClickBanish() {
  auto param = std::make_shared<CasinoBanish_Param>();
  param->banishSeat = seatNum;
  param->playerId = playerId;
  Popup_Bct_Banish::CreatePopup(param);
  OnClickClose();
}

}  // namespace client
