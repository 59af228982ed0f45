// The phases of a round, one step for each.
#include "app/data/log_datas.h"
#include "app/data/mediator.h"
#include "app/device/platform_log.h"
#include "app/screen.h"
#include "tables/base/table_messages.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/board/side_bet_manager.h"
#include "tables/taisai/dice/dice_cast_manager.h"
#include "tables/taisai/dice/dice_history.h"
#include "tables/taisai/seats/panels.h"
#include "tables/taisai/seats/taisai_player.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client {

using namespace taisai;

namespace {

// Called when the bets close and when the result comes; the option has to be "On" for the panel to
// open by itself.
void OfferEmoticons() {
  if (IsOptionOn(kAutoEmoticon)) TaisaiEmoticonManager::Instance().OpenEmoticon();
}

}  // namespace

// Where a message has both, the handler runs on arrival and the step waits its turn in MainProc.
// What must not lag behind the animations belongs in the handler. Those with a handler alone never
// enter the queue.
void TaisaiSceneRoot::ListenToRound() {
  TableMessages on(this, MainProc);
  on(STEP(Proc_Wait_Ntf));
  on(&ThisClass::GameStart_Ntf, STEP(Proc_GameStart_Ntf));
  on(&ThisClass::BettingStart_Ntf, STEP(Proc_BettingStart_Ntf));
  on(&ThisClass::DoubleBonus_Ntf, STEP(Proc_DoubleBonus_Ntf));
  on(&ThisClass::TakeJackPots<TaisaiJackPot_Ntf>, STEP(Proc_JackPot_Ntf));
  on(&ThisClass::TakeJackPots<TaisaiDice_Ntf>, STEP(Proc_Dice_Ntf));
  on(&ThisClass::GameResult_Ntf, STEP(Proc_GameResult_Ntf));
  on(&ThisClass::JackPotWin_Ntf);
  on(&ThisClass::DiceBounce_Ans);
  on(&ThisClass::DiceBounce_Ntf);
  on(&ThisClass::AnimationEnd_Ans);
}

// --- at once ------------------------------------------------------------------------------------

void TaisaiSceneRoot::ShowJackPots(const JackPotInfo& amounts) {
  Data.TSJackPotInfo = amounts;
  SideBet().SetPrizeChipText();
}

void TaisaiSceneRoot::GameStart_Ntf(Msg<TaisaiGameStart_Ntf> m) {
  const auto& history = DiceHistory->DiceInfoList;
  // Counts on from the front entry of the history: 12 there gives round 13, and an empty history
  // gives 1. Proc_Dice_Ntf later files the throw under this number.
  Board().CurRound = history.empty() ? 1 : history.front().round + 1;
  ShowJackPots(m->jackpotInfo);
  DiceCastMng->Root3DObjects->SetActive(false);
  SetShown(AniDiceShadow, false);
}

void TaisaiSceneRoot::BettingStart_Ntf(Msg<TaisaiBettingStart_Ntf> m) {
  ShowJackPots(m->jackpotInfo);
  // Set on arrival, so the countdown in Proc_BettingStart_Ntf finds its time ready when the step
  // begins.
  Board().CurBetTime = m->bettingTime;
}

void TaisaiSceneRoot::DoubleBonus_Ntf(Msg<TaisaiDoubleBonus_Ntf> m) {
  ShowJackPots(m->jackpotInfo);
  PlaySound(SND::SND_TS_DOUBLEUP_APPEAR);
}

// The account doesn't wait for the step: the player may leave before it.
void TaisaiSceneRoot::GameResult_Ntf(Msg<TaisaiGameResult_Ntf> m) {
  ShowJackPots(m->jackpotInfo);
  // The message lists several players; only the entry of the own seat changes the account. A
  // watcher has none.
  for (const GameResultUserInfo& user : m->vecGameResultUserInfo)
    if (Ref<TaisaiPlayer> me = GetMyPlayer(); me && me->PlayerInfo->playerId == user.playerId)
      Mediator::SetCoin(user.chips);
}

void TaisaiSceneRoot::JackPotWin_Ntf(Msg<TaisaiJackPotWin_Ntf> m) {
  for (const WinJackPotInfo& win : m->vecWinJackPot) {
    Ref<TaisaiPlayer> seat = GetPlayer(win.playerId);
    if (!seat) continue;
    // Every winner's seat shows the prize, but the side bet's display plays only for the own one,
    // and needs the type before PlayPrize.
    seat->SetJackPotPrize(win.jackpotType);
    if (seat != GetMyPlayer()) continue;
    SideBet().SetPrizeType(win.jackpotType);
    SideBet().PlayPrize();
  }
}

void TaisaiSceneRoot::DiceBounce_Ans(Msg<TaisaiDiceBounce_Ans>) {
  PlaySound(SND::SND_TS_DICE_END);
  DiceCastMng->DiceCast(false);
}

void TaisaiSceneRoot::DiceBounce_Ntf(Msg<TaisaiDiceBounce_Ntf> m) {
  PlaySound(SND::SND_TS_DICE_END);
  // Stored before the cast, so that DiceCast can find the bounce of the other player.
  DiceCastMng->Bounce_Ntf = m;
  DiceCastMng->DiceCast(false);
}

void TaisaiSceneRoot::AnimationEnd_Ans(Msg<TaisaiAnimationEnd_Ans> m) {
  if (m->errorCode != 0)
    DebugLog::KELog("TaisaiAnimationEnd_Ans errorcod = " + std::to_string(m->errorCode));
}

// --- steps --------------------------------------------------------------------------------------

Routine TaisaiSceneRoot::Proc_Wait_Ntf(Msg<TaisaiWait_Ntf>) {
  Report(TTAISAI_ANIEND_STATE_WAIT);
  for (const Ref<TaisaiPlayer>& seat : PlayerList) seat->Clear();
  // Each step in this file calls DoneProc when it has finished; until then MainProc holds back the
  // phases behind it.
  MainProc->DoneProc();
  co_return;
}

Routine TaisaiSceneRoot::Proc_GameStart_Ntf(Msg<TaisaiGameStart_Ntf> m) {
  CurGameState = TTAISAI_GAME_STATE_START;
  HistoryPopup->ClosePopup();
  if (GetMyPlayer()) WatchMode->Close();
  ChangeOwner(m->ownerPID);
  TaisaiBettingManager& board = Board();
  board.ShowPlaceYourBets();
  // The seats' totals and the board's go to 0 together, so that ShowMyBet adds up the new round
  // from nothing.
  for (const Ref<TaisaiPlayer>& seat : PlayerList) seat->TotalBetChip = 0;
  board.SetMyTotalBettingChip(0);
  board.TxtMyTotalBetTitle->text = LocalizeWapper::GetString("TEXT_TSR_MYBATINGMONEY");
  board.TxtMyTotalBetChip->color = Utils::Color::StrToColor("#FFF9CB");
  MainProc->DoneProc();
  co_return;
}

Routine TaisaiSceneRoot::Proc_BettingStart_Ntf(Msg<TaisaiBettingStart_Ntf>) {
  CurGameState = TTAISAI_GAME_STATE_BETTING;
  TaisaiEmoticonManager::Instance().OnClickEmoticonClose();
  // Holds the step for the whole betting time. Everything below is the closing of the bets and
  // must not run while chips can still be placed.
  co_await Board().CorBettingTime();
  HistoryPopup->ClosePopup();
  SetShown(HotPlaceMark, false);
  Board().SortChip();
  OfferEmoticons();
  Board().SetMyBettingState(MyBettingState::BettingTimeEnd);
  MainProc->DoneProc();
}

Routine TaisaiSceneRoot::Proc_DoubleBonus_Ntf(Msg<TaisaiDoubleBonus_Ntf> m) {
  CurGameState = TTAISAI_GAME_STATE_DOUBLE;
  ChangeOwner(m->ownerPID);
  Board().SetDoubleMark(*m);
  MainProc->DoneProc();
  co_return;
}

Routine TaisaiSceneRoot::Proc_JackPot_Ntf(Msg<TaisaiJackPot_Ntf> m) {
  CurGameState = TTAISAI_GAME_STATE_JACKPOT;
  Board().SetJackPotMark(*m);
  MainProc->DoneProc();
  co_return;
}

Routine TaisaiSceneRoot::Proc_Dice_Ntf(Msg<TaisaiDice_Ntf> m) {
  CurGameState = TTAISAI_GAME_STATE_DICE;
  TaisaiEmoticonManager::Instance().OnClickEmoticonClose();
  HistoryPopup->ClosePopup();
  Menu->CloseForDice();
  Board().ReturnBettetPoint();

  DiceCastMng->CheckOwner(Data.TSMyplayerInfo ? Data.TSMyplayerInfo->playerId : "");
  DiceCastMng->Root3DObjects->SetActive(true);
  DiceCastMng->DiceReset();
  // The result and the waiting time go in after DiceReset and before the wait, which leads
  // straight into the cast.
  DiceCastMng->DiceResult = m->diceInfo;
  DiceCastMng->CurCastWaitTime = m->diceCastTime;
  co_await DiceCastMng->CorUpdateCastWaitTime(m);

  DiceCastMng->DiceCast(true);
  SideBet().StopPrize();
  // Leaves the dice three seconds before the casting controls go and the result is shown.
  co_await Seconds(3);
  DiceCastMng->CastUIObject->SetActive(false);
  co_await DiceCastMng->ShowResult();

  SetDiceShadowPosition();
  DiceHistoryInfo result;
  result.dice1 = m->diceInfo.dice1;
  result.dice2 = m->diceInfo.dice2;
  result.dice3 = m->diceInfo.dice3;
  result.round = Board().CurRound;
  // Added only after ShowResult, so that the history doesn't give the throw away early.
  DiceHistory->AddResult(result);
  MainProc->DoneProc();
}

Routine TaisaiSceneRoot::Proc_GameResult_Ntf(Msg<TaisaiGameResult_Ntf> m) {
  CurGameState = TTAISAI_GAME_STATE_RESULT;
  Managers::Sound().StopSFX();
  DiceCastMng->ShowDice();
  OfferEmoticons();
  co_await Board().CorShowGameResult(m, PlayerList);

  if (Ref<TaisaiPlayer> me = GetMyPlayer()) {
    // Must be read before ClearRound. A stake of 700 kept here lets an undo to 0 in the next round
    // end in NoBetAndRebet.
    Data.TSReBetChip = me->TotalBetChip;
    CheckMyPlayGameLog();
  }
  ClearRound();
  // Reported once the result has been shown and the round cleared, not when the message came.
  Report(TTAISAI_ANIEND_STATE_RESULT);
  // The held notices come after the payout, so a seat's balance doesn't jump before its result.
  CheckOverMoney();
  // CorLeaveRoom waits for this step by name, so a seated player who leaves now sees these two
  // seconds too.
  co_await Seconds(2);
  MainProc->DoneProc();
}

void TaisaiSceneRoot::CheckMyPlayGameLog() {
  LogDatas& log = Managers::Data().Log();
  PlatformLog::SendPlayLog(++log.TsisaiPlayCnt, "Play_Taisai");
  if (log.EmoticonEvtCnt < 1) return;
  // The count is sent once and then set to -1: after 3 emoticons the log says 3, and the next
  // round stops at the check above unless the count has risen to 1 again.
  PlatformLog::SendLog("EmoticonEvtCnt : GameCode = 2003, Count = " +
                       std::to_string(std::exchange(log.EmoticonEvtCnt, -1)));
}

}  // namespace client
