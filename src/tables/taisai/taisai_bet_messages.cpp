// The server's word on the bets of the player and of the others.
#include "app/screen.h"
#include "protocol/Kavrin/BErrorCode.h"
#include "tables/base/table_messages.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/board/betting_point.h"
#include "tables/taisai/board/side_bet_manager.h"
#include "tables/taisai/seats/taisai_player.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client {

using namespace taisai;

// None of these is given a step, so the handlers run as the messages come. Queued behind
// Proc_BettingStart_Ntf, which lasts for the whole betting time, they would show the bets only
// after it.
void TaisaiSceneRoot::ListenToBets() {
  TableMessages on(this);
  on(&ThisClass::UserBetting_Ans);
  on(&ThisClass::UserBetting_Ntf);
  on(&ThisClass::UserBettingReset_Ans);
  on(&ThisClass::UserBettingReset_Ntf);
  on(&ThisClass::UserRebetting_Ans);
  on(&ThisClass::UserRebetting_Ntf);
  on(&ThisClass::UserBettingComplete_Ans);
  on(&ThisClass::UserBettingComplete_Ntf);
  on(&ThisClass::UserBettingCompleteCancel_Ans);
  on(&ThisClass::UserBettingCompleteCancel_Ntf);
  on(&ThisClass::BettingComplete_Ntf);
}

// --- the own bets -------------------------------------------------------------------------------

void TaisaiSceneRoot::ShowMyBet(TBET_TYPE type, int64_t value, bool isRebet) {
  // Index 0 is the own seat in all the answers below; at() throws if the list is empty.
  TaisaiPlayer& me = *PlayerList.at(0);
  // The seat takes the value first, because the board's total is read back from the seat. A bet
  // type without a betting point still counts in both totals and only draws no chips.
  me.AddBettingChip(value);
  Board().SetMyTotalBettingChip(me.TotalBetChip);
  if (Ref<TaisaiBettingPoint> spot = Board().GetBettingPoint(type))
    spot->AddBettingChip(me.PlayerInfo->playerId, value, me.object->Position(), true, true,
                         isRebet);
}

// Serves the answers to a bet, an undo and a repeated bet. The answers about "Done" don't come
// here and drop their errors silently.
void TaisaiSceneRoot::ShowBetRefusal(int errorCode) {
  using ErrorCode = Kavrin::BErrorCode;
  DebugLog::KELog("Taisai bet refused: " + std::to_string(errorCode));
  switch (ErrorCode(errorCode)) {
    case ErrorCode::ErrorCode_NotAllowActionByMaxBet:
      return SetToast(LocalizeWapper::GetString("TEXT_TSR_USERBETTING_ANS_E6115"));
    // The table shows already why these can't be: a press that comes too late, twice, after "Done"
    // or on the other side.
    case ErrorCode::ErrorCode_NotAllowAction:
    case ErrorCode::ErrorCode_NotAllowActionByBet:
    case ErrorCode::ErrorCode_NotAllowActionByComplete: return;
    // Too few chips and a bet below the minimum share one text.
    case ErrorCode::ErrorCode_NotEnoughChip:
    case ErrorCode::ErrorCode_BettingSmallThanMinBet:
      return SetToast(LocalizeWapper::GetString("TEXT_TSR_USERBETTING_ANS_E6051"));
    default: SetToast(RefusalText(errorCode));
  }
}

// The own chips are drawn from this answer, with the type and value that the server names.
void TaisaiSceneRoot::UserBetting_Ans(Msg<TaisaiUserBetting_Ans> m) {
  // This runs also for the refusals that ShowBetRefusal passes over in silence. A spot that holds
  // own chips keeps its opposite dimmed: with 500 on Small and nothing on Big, only Big lifts its
  // dimming.
  if (m->errorCode != 0) {
    // The click has dimmed the other even-money spot in advance. A refusal need not name the bet.
    for (TBET_TYPE type : {TBET_TYPE_Small, TBET_TYPE_Big})
      if (auto spot = Board().GetBettingPoint(type); spot && spot->MyBettingChip < 1)
        spot->DimOpposite(false);
    return ShowBetRefusal(m->errorCode);
  }
  // An answer without a bet type adds no chips and leaves the balance alone, but the state and the
  // gauge below still follow it.
  if (m->betType != TBET_TYPE_None) {
    ShowMyBet(m->betType, m->betValue, false);
    PlayerList.at(0)->SetChip(m->chips);
  }
  Board().SetMyBettingState(MyBettingState::Betting);
  SideBet().SetJackPotGuage(m->totalBetChips);
}

void TaisaiSceneRoot::UserBettingReset_Ans(Msg<TaisaiUserBettingReset_Ans> m) {
  if (m->errorCode != 0) return ShowBetRefusal(m->errorCode);
  TaisaiPlayer& me = *PlayerList.at(0);
  const SubBetInfo& undone = m->subbetInfo;
  SideBet().SetJackPotGuage(m->totalBetChips);
  // A total of 0 counts as a full reset even without the flag, as when the only bet is undone.
  // Otherwise just the named spot gives chips back.
  if (m->isAllReset || m->totalBetChips == 0) {
    Board().AllResetMyBetting();
    me.TotalBetChip = 0;
  } else if (Ref<TaisaiBettingPoint> spot = Board().GetBettingPoint(undone.betType)) {
    spot->RemoveBettingChip(me.PlayerInfo->playerId, undone.subValue, undone.resultValue, true);
    me.TotalBetChip = m->totalBetChips;
  }
  Board().SetMyTotalBettingChip(m->totalBetChips);
  me.SetChip(m->chips);
  // Reads the total set above, so it must come after it. With 300 left the state is Betting; with
  // 0 left and a last stake of 500 it is NoBetAndRebet; with both 0 it is NoBetAndNoRebet.
  Board().SetMyBettingState(me.TotalBetChip >= 1   ? MyBettingState::Betting
                            : Data.TSReBetChip > 0 ? MyBettingState::NoBetAndRebet
                                                   : MyBettingState::NoBetAndNoRebet);
}

void TaisaiSceneRoot::UserRebetting_Ans(Msg<TaisaiUserRebetting_Ans> m) {
  if (m->errorCode != 0) return ShowBetRefusal(m->errorCode);
  // Each repeated bet takes the same way as a single one, so the totals grow entry by entry.
  for (const BetInfo& bet : m->vecBetInfo)
    if (bet.betType != TBET_TYPE_None) ShowMyBet(bet.betType, bet.betValue, true);
  // The balance is the server's figure after all the bets, set once and not worked out from the
  // entries.
  PlayerList.at(0)->SetChip(m->chips);
  Board().SetMyBettingState(MyBettingState::Betting);
  SideBet().SetJackPotGuage(m->totalBetChips);
}

void TaisaiSceneRoot::UserBettingComplete_Ans(Msg<TaisaiUserBettingComplete_Ans> m) {
  if (m->errorCode != 0) return;
  // State and mark change only on the server's consent; after an error the player can go on as
  // before.
  Board().SetMyBettingState(MyBettingState::BettingComplete);
  SetShown(PlayerList.at(0)->ReadyMark, true);
  PlaySound(SND::SND_TS_BET_COMPLETE);
}

void TaisaiSceneRoot::UserBettingCompleteCancel_Ans(Msg<TaisaiUserBettingCompleteCancel_Ans> m) {
  if (m->errorCode != 0) return;
  // Goes back to Betting without a look at the total, unlike the undo.
  Board().SetMyBettingState(MyBettingState::Betting);
  SetShown(PlayerList.at(0)->ReadyMark, false);
}

// --- the others ---------------------------------------------------------------------------------

void TaisaiSceneRoot::UserBetting_Ntf(Msg<TaisaiUserBetting_Ntf> m) {
  Ref<TaisaiPlayer> seat = GetPlayer(m->playerId);
  if (!seat) return DebugLog::KELog("playerId null : " + m->playerId);
  // The balance is updated even if the bet type has no betting point.
  seat->SetChip(m->chips);
  if (Ref<TaisaiBettingPoint> spot = Board().GetBettingPoint(m->betType))
    spot->AddBettingChip(m->playerId, m->betValue, seat->object->Position(), false, false, false);
}

void TaisaiSceneRoot::UserBettingReset_Ntf(Msg<TaisaiUserBettingReset_Ntf> m) {
  const SubBetInfo& undone = m->subbetInfo;
  if (m->isAllReset) {
    // A full reset doesn't read the named bet; every spot is asked to drop what this player has on
    // it.
    for (const auto& spot : Board().BetPointList) spot->ResetOtherPlayer(m->playerId);
  } else if (Ref<TaisaiBettingPoint> spot = Board().GetBettingPoint(undone.betType)) {
    spot->RemoveBettingChip(m->playerId, undone.subValue, undone.resultValue, false);
  }
  // The chips above are removed by player id alone, so a missing seat view only skips the balance.
  if (Ref<TaisaiPlayer> seat = GetPlayer(m->playerId)) seat->SetChip(m->chips);
}

void TaisaiSceneRoot::UserRebetting_Ntf(Msg<TaisaiUserRebetting_Ntf> m) {
  Ref<TaisaiPlayer> seat = GetPlayer(m->playerId);
  if (!seat) return DebugLog::KELog("TaisaiUserRebetting_Ntf pid null :" + m->playerId);
  // An entry whose type has no betting point is left out of the seat's total as well.
  for (const BetInfo& bet : m->vecBetInfo)
    if (Ref<TaisaiBettingPoint> spot = Board().GetBettingPoint(bet.betType)) {
      seat->AddBettingChip(bet.betValue);
      spot->AddBettingChip(m->playerId, bet.betValue, seat->object->Position(), false, true, false);
    }
  seat->SetChip(m->chips);
}

void TaisaiSceneRoot::UserBettingComplete_Ntf(Msg<TaisaiUserBettingComplete_Ntf> m) {
  // For the others only the mark changes: no sound, and the own betting state stays.
  if (Ref<TaisaiPlayer> seat = GetPlayer(m->playerId)) SetShown(seat->ReadyMark, true);
}

void TaisaiSceneRoot::UserBettingCompleteCancel_Ntf(Msg<TaisaiUserBettingCompleteCancel_Ntf> m) {
  if (Ref<TaisaiPlayer> seat = GetPlayer(m->playerId)) SetShown(seat->ReadyMark, false);
}

void TaisaiSceneRoot::BettingComplete_Ntf(Msg<TaisaiBettingComplete_Ntf>) {
  // BettingStart_Ntf sets this from the message; 0 says that no time is left, however much the
  // countdown still had.
  Board().CurBetTime = 0;
}

}  // namespace client
