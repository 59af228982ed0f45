// The result of a round on the board.
#include "app/base/proc_script.h"
#include "app/screen.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/board/chip_result.h"
#include "tables/taisai/board/side_bet_manager.h"
#include "tables/taisai/seats/taisai_player.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

// Enters the winning types first, so a spot that won without any bet is still shown as won, with
// nothing to pay. Then it adds up stakes and gains: winners with 100 + 200 and 50 + 100 make 450.
void TaisaiBettingManager::CollectResults(const TaisaiGameResult_Ntf& m,
                                          const TaisaiPlayer& firstSeat) {
  ResultChipDic.clear();
  for (TBET_TYPE type : m.vecWinBetType) ResultChipDic[type].BetType = type;
  for (const GameResultUserInfo& user : m.vecGameResultUserInfo)
    for (const GameResultWinBetInfo& win : user.vecWinBetInfo) {
      BetPointResult& result = ResultChipDic[win.betType];
      result.BetType = win.betType;
      result.GetChip += win.betChips + win.gainChips;
      result.WinBetInfoDic[user.playerId] = win;
      result.isBettingMe |= firstSeat.PlayerInfo && firstSeat.PlayerInfo->playerId == user.playerId;
    }
}

// Plays the result step by step: chips or jackpot banner, the player's own total, his jackpot,
// then the new balances. The winning spots return from the dark cover at the end.
Routine TaisaiBettingManager::CorShowGameResult(Msg<TaisaiGameResult_Ntf> m,
                                                std::vector<Ref<TaisaiPlayer>> playerList) {
  TaisaiSceneRoot& root = TableRoot();
  Ref<TaisaiPlayer> me = root.GetMyPlayer();
  IsMaxWin = false;
  int64_t myGain = 0, myWinningStakes = 0, myJackPot = 0;
  for (const GameResultUserInfo& user : m->vecGameResultUserInfo) {
    Ref<TaisaiPlayer> seat = root.GetPlayer(user.playerId);
    if (seat && user.gainChips >= 1) SetShown(seat->WinEffect, true);
    // Below this only the player's own entry counts; for a spectator the sums stay zero.
    if (!me || seat != me) continue;
    IsMaxWin = user.isMaxWin;
    myJackPot = user.winJackPotChips;
    for (const GameResultWinBetInfo& win : user.vecWinBetInfo) {
      myGain += win.gainChips;
      myWinningStakes += win.betChips;
    }
  }
  // Needs at least one seat in the list, because at(0) throws on an empty one.
  CollectResults(*m, *playerList.at(0));
  root.ChangeBlackOutRoot(false);
  for (const Ref<TaisaiPlayer>& seat : playerList)
    if (seat->PlayerInfo) seat->ShowJackPotResult();

  // The banner of a jackpot takes the place of the moving chips.
  bool hasBanner = SideBet().PrizeType >= TJACKPOT_TYPE_Minor;
  co_await ShowResultChip(ResultChipDic, !hasBanner);
  if (hasBanner) co_await WaitForAnimatorEnd(SideBet().ShowResultAni(myJackPot));

  TxtMyTotalBetTitle->text = LocalizeWapper::GetString("TEXT_TAIBMGR_FINALRESULT");
  // The gain decides, but the stakes are shown with it: a gain of 1000 on 100 appears as 1100.
  if (me && myGain > 0) {
    co_await ChipResult->CorShowResult(myGain + myWinningStakes);
  } else if (me) {
    TxtMyTotalBetChip->color = kRed;
    SetMyTotalBettingChip(0);
  }
  if (myJackPot > 0) co_await SideBet().CorMoveResultChip(myJackPot);
  // Balances wait until the chips have landed, so they do not give the result away.
  for (const GameResultUserInfo& user : m->vecGameResultUserInfo)
    if (Ref<TaisaiPlayer> seat = root.GetPlayer(user.playerId)) {
      seat->ShowChip(user.chips);
      seat->ShowGetChip(user.gainChips);
    }

  co_await Seconds(0.5);
  for (const Ref<TaisaiBettingPoint>& spot : BetPointList) spot->RecoveryTransform();
  // From here on the spots no longer describe themselves as winning.
  ResultChipDic.clear();
  root.ChangeBlackOutRoot(true);
  co_await NextFrame();
}

// Takes its own copy of the results, which stays valid while the routine is suspended.
Routine TaisaiBettingManager::ShowResultChip(Results winResultDic, bool isChipShow) {
  for (const Ref<TaisaiBettingPoint>& spot : BetPointList) {
    if (auto won = winResultDic.find(spot->BetType); won != winResultDic.end()) {
      spot->PrizeBettingPoint(won->second.isBettingMe);
      spot->SetTransform(TableRoot().AniBlackOut->object);
    } else {
      spot->FailBettingPoint();
    }
    SetShown(spot->TotalBetText, false);
  }
  // Without moving chips no spot would set its end flag, so the wait below must be skipped.
  if (!isChipShow) co_return;

  for (const Ref<TaisaiBettingPoint>& spot : BetPointList) {
    auto won = winResultDic.find(spot->BetType);
    // A winning spot that nobody bet on takes the same path as a losing one.
    bool pays = won != winResultDic.end() && won->second.GetChip > 0;
    spot->ShowResultChip(pays ? std::optional(won->second) : std::nullopt);
  }
  // A paying spot needs 0.5 + 1.8 + 1 + 0.5 = 3.8 seconds and sets the length of the wait.
  co_await Until([this] {
    return std::ranges::all_of(BetPointList,
                               [](const auto& spot) { return spot->IsResultShowEnd; });
  });
}

// Called by each paying spot; repeated calls leave the effect on.
void TaisaiBettingManager::ShowMaxWin() {
  if (IsMaxWin) MaxWinEffect->SetActive(true);
}

}  // namespace client::taisai
