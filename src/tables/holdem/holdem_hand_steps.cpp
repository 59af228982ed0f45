// The steps of a hand. What takes time is a routine of the game manager, which a step awaits.
#include "app/base/proc_script.h"
#include "app/popups/dialogs.h"
#include "startup/login_datas.h"
#include "tables/base/loss_limit.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/popups/holdem_menu.h"
#include "tables/holdem/table/holdem_pot_manager.h"
#include "tables/holdem/table/holdem_table_views.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

using namespace holdem;

// Called when a wait or a start is shown, so a fold marked in one hand doesn't carry over into the
// next. Entries of PlayerList without a PlayerInfo are skipped.
void HoldemSceneRoot::ClearFolds() {
  for (const Ref<HoldemPlayer>& seat : GameMng->PlayerList)
    if (seat->PlayerInfo) seat->PlayerInfo->isFold = false;
}

Routine HoldemSceneRoot::Proc_GameWait_Ntf(Msg<Holdem::HoldemGameWait_Ntf>) {
  // OnLoadCompleteScene sets the flag half a second after InitGame. A wait notice that comes
  // during entry is held here until then.
  co_await Until([this] { return IsLoadCompleteScene; });
  CurGameState = THOLDEM_GAME_STATE_WAIT;
  co_await Seconds(0.2);
  ClearFolds();
  Report(THOLDEM_ANIEND_STATE_WAIT);
  // Every step of the hand ends with this call, on each of its paths. It gives up the turn in
  // MainProc, so a path that left it out would hold up the steps behind it.
  MainProc->DoneProc();
}

Routine HoldemSceneRoot::Proc_GameStart_Ntf(Msg<Holdem::HoldemGameStart_Ntf> m) {
  ClearFolds();
  // Set before the await, so that IsHandShown already counts the hand as running while
  // CorGameStart plays.
  CurGameState = THOLDEM_GAME_STATE_START;
  co_await GameMng->CorGameStart(m);
  MainProc->DoneProc();
}

Routine HoldemSceneRoot::Proc_HandCardsInfo_Ntf(Msg<Holdem::HandCardsInfo_Ntf> m) {
  CurGameState = m->currentState;
  GameMng->BetState = THOLDEM_ANIEND_STATE_PREFLOP;
  co_await GameMng->CorCardFreeFlop(m);
  MainProc->DoneProc();
}

// --- betting ------------------------------------------------------------------------------------

Routine HoldemSceneRoot::Proc_BettingStart_Ntf(Msg<Holdem::HoldemBettingStart_Ntf> m) {
  GameMng->RefreshBtnList(*m);
  // A new betting round starts without a reserved bet; Proc_BettingResult_Ntf sets the flag again
  // from isReserve.
  GameMng->IsReserveBet = false;
  GameMng->HoldemBettingStart_Ntf(*m);
  MainProc->DoneProc();
  // Nothing is awaited here, so this co_return is what makes the function a coroutine, as a
  // Routine has to be.
  co_return;
}

void HoldemSceneRoot::HoldemUserBetting_Ans(Msg<Holdem::HoldemUserBetting_Ans> m) {
  if (m->errorCode == 0) {
    MySeat().ReservBetBtn = nullptr;
  } else {
    KELog(Format("HoldemUserBetting_Ans eroor code : {0}", m->errorCode));
    // A refused bet gives the turn back if that is still possible. The error is shown only when
    // ReopenOwnTurn succeeds; otherwise it is just logged.
    if (GameMng->ReopenOwnTurn()) Dialogs::ToastErrorCode(m->errorCode);
  }
}

// Ahead of the queue, because a player who has folded may leave at once.
void HoldemSceneRoot::HoldemBettingResult_Ntf(Msg<Holdem::HoldemBettingResult_Ntf> m) {
  // The same message also queues Proc_BettingResult_Ntf, which shows the bet. Only what can't wait
  // for the animations ahead of it is done here: the fold mark and the end of the own turn.
  Ref<HoldemPlayer> seat = GameMng->FindPlayer(m->playerInfo.playerId);
  if (seat && m->buttonType == TBET_BUTTONTYPE_FOLD) seat->PlayerInfo->isFold = true;
  if (seat && seat->IsMine()) GameMng->EndOwnTurn();
}

Routine HoldemSceneRoot::Proc_BettingResult_Ntf(Msg<Holdem::HoldemBettingResult_Ntf> m) {
  GameMng->IsReserveBet = m->isReserve;
  if (Ref<HoldemPlayer> seat = GameMng->FindPlayer(m->playerInfo.playerId)) {
    seat->HoldemBettingResult_Ntf(*m);
    KELog(Format("ShowUserBetting DailyLoseMoneyLimit = {0}", m->lawLimitWarning));
    KELog(Format("ShowUserBetting playLimitMoney = {0}", m->playLimitMoney));
    seat->SetLossMoneyLimit(HasReachedLossWarning(m->playLimitMoney, m->lawLimitWarning));
    if (seat->IsMine()) Menu->UpdateRoomMoveBtn();
  } else {
    KELog("Player null pid : " + m->playerInfo.playerId);
  }
  // The pots are taken from the message even when its player isn't found, so the totals don't
  // depend on the seat lookup.
  GameMng->ListPotsInfo = m->potsInfo;
  GameMng->PotMng->SetMainPotText(m->potsInfo);
  MainProc->DoneProc();
  co_return;
}

// --- the board and the result -------------------------------------------------------------------

Routine HoldemSceneRoot::Proc_CommunityCardsInfo_Ntf(Msg<Holdem::CommunityCardsInfo_Ntf> m) {
  if (MySeat().IsJoinPlay()) MySeat().SetJokboCardList(*m);
  // With isGameEnd the rest of the board is opened in one go and CurGameState stays at the last
  // street. Proc_ShowDown_Ntf builds on that.
  if (m->isGameEnd) {
    co_await GameMng->CorAllOpenCommunityCardCard(m);
  } else {
    CurGameState = m->currentState;
    if (CurGameState == THOLDEM_GAME_STATE_FLOP) {
      GameMng->BetState = THOLDEM_ANIEND_STATE_FLOP;
      co_await GameMng->CorCardFlop(m);
    } else if (CurGameState == THOLDEM_GAME_STATE_TURN) {
      GameMng->BetState = THOLDEM_ANIEND_STATE_TURN;
      co_await GameMng->CorCardTurn(m);
    } else if (CurGameState == THOLDEM_GAME_STATE_RIVER) {
      GameMng->BetState = THOLDEM_ANIEND_STATE_RIVER;
      co_await GameMng->CorCardRiver(m);
    }
  }
  MainProc->DoneProc();
}

Routine HoldemSceneRoot::Proc_ShowDown_Ntf(Msg<Holdem::HoldemGameShowDown_Ntf> m) {
  GameMng->HoldemGameShowDown_Ntf = m;
  PlayFromStart(GameMng->AniShowdownShake, "HD_Shake");
  SetShown(GameMng->ShowdownFx, true);
  PlaySound(SND_HD_ShowDown);
  PlaySound(SND_HD_Voice_ShowDown);
  // Compares by the order of the enumeration. When a hand ends before the flop, the board comes
  // with isGameEnd, the state is still a preflop one here, and the own hand gauge is hidden.
  if (CurGameState <= THOLDEM_GAME_STATE_PREFLOP_BET_WAIT) MySeat().ShowJokboGauge(false);
  co_await Seconds(1.5);
  GameMng->AniShowdownShake->SetEnabled(false);
  MainProc->DoneProc();
}

Routine HoldemSceneRoot::Proc_GameResult_Ntf(Msg<Holdem::HoldemGameResult_Ntf> m) {
  KELog("Proc_GameResult_Ntf start");
  Menu->UpdateRoomMoveBtn();
  // Has to come before the await: HoldemHandShow_Ntf accepts shown cards only in this state, so
  // they can be turned up while CorGameResult plays.
  CurGameState = THOLDEM_GAME_STATE_RESULT;
  co_await GameMng->CorGameResult(m);

  CheckOverMoney();
  // The exchange empties the field before the routine starts, so a later result can't start the
  // same departure twice. CorLeaveRoom is not awaited; its own waits let the rest of this step
  // finish first.
  if (LeaveRoom_Ans) StartRoutine(CorLeaveRoom(std::exchange(LeaveRoom_Ans, nullptr)));
  CurGameState = THOLDEM_GAME_STATE_WAIT;
  GameRoomInfo::Instance().ThisRoomGameJoined = true;
  for (Kavrin::BanStatus& ban : Managers::Data().Login().BanList) ban.isWarningRound = false;
  SetMessageIfNotEnoughPeople();
  HideAll(ChanceAllin, ChanceJokbohigh, ChanceJokbolow);
  SetInviteBtn();
  Report(THOLDEM_ANIEND_STATE_RESULT);
  KELog("Proc_GameResult_Ntf end");
  MainProc->DoneProc();
}

void HoldemSceneRoot::HoldemHandShow_Ntf(Msg<Holdem::HoldemHandShow_Ntf> m) {
  // Outside the result the message is dropped, not kept for later.
  if (CurGameState != THOLDEM_GAME_STATE_RESULT) return;
  Ref<HoldemPlayer> seat = GameMng->FindPlayer(m->playerId);
  if (!seat) return;
  if (m->handCardInfo.cards.empty()) return KELog("Cards info null");
  seat->ShowMyCard(m->handCardInfo, true);
}

void HoldemSceneRoot::JackpotMoney_Ntf(Msg<Kavrin::JackpotMoney_Ntf> m) {
  GameMng->JackPot->RefreshJackPot(m->jackpotMoney);
}

}  // namespace client
