// The start of a hand, the betting time and the bets of the whole table.
#include "app/screen.h"
#include "lobby/flows/lobby_network_handler.h"
#include "protocol/Kavrin/Lobby/MISSION_USER_ACTION.h"
#include "tables/base/card_shoe.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/chip_betting.h"
#include "tables/blackjack/controls/hand_buttons.h"
#include "tables/blackjack/seat/blackjack_player.h"
#include "tables/blackjack/views/emoticon_panel.h"
#include "tables/blackjack/views/notice_boards.h"

namespace client {

using namespace blackjack;

namespace {

// Takes the table from the server's start notice through the betting countdown, and turns bet
// buttons into requests whose effect is drawn only when the server answers. Proc_GameStart stores
// the last round's bets in BeforeRoundBettingInfo, which OpenMyBets and OfferRebet read once
// Proc_CountBettingTime runs, so the start step has to come first. IsBettingStart is the gate: the
// countdown step sets it, CloseBetting clears it, and RequestTableBet sends nothing while it is
// false. Answers and other players' notices both go through ShowBets, and the end notice then tops
// the stacks up to the server's totals.
constexpr float kBetTimerSeconds = 15;  // the length of its animation and of its sound

// One main pot entry above zero is enough. A seat with side bets alone, or with a main entry of 0,
// gives false, and so does an empty list.
bool HasMainBet(const bj::ChipBettingInfo& bets) {
  return std::ranges::any_of(bets.betting, [](const bj::ChipBetInfo& bet) {
    return bet.betPotType == bj::TCHIP_BET_POTTYPE::TCHIP_BET_POTTYPE_MAIN && bet.betChips > 0;
  });
}

// These two types are answered with a list of bets per seat and pot, so ShowBets walks
// vecBettingInfo for them instead of using the single seat and amount.
bool RepeatsBets(bj::TCHIP_BET_BUTTONTYPE type) {
  return type == TBUTTON_TYPE_STARTBET || type == TBUTTON_TYPE_AUTOBET;
}

}  // namespace

// --- steps --------------------------------------------------------------------------------------

Routine BlackjackGameSceneRoot::Proc_GameStart(Msg<bj::BlackJackGameStart_Ntf> m) {
  // CheckCutCard compares this with CurCards before each draw. With 60 here, the cut card comes
  // out when 60 cards are left, ahead of the next card.
  Eft_dealingchu->yCardIndex = m->remainCardForShuffle;
  NoticePerfectPair->Init();
  Notice21Plus3->Init();
  CurGameState = TBLACKJACKT_GAME_STATE_START;
  if (m->isShuffle) {
    PlayFx("FX_BJ_shuffle");
    PlayVoice(SND::SND_BLJ_SHUFFLE_EN);
    Toast("TEXT_BJSR_GAMESTART_SHUFFLE");
    // CheckCutCard leaves this sign showing after the cut card has appeared; the shuffle is what
    // takes it away.
    HideAll(Eft_Bj_yellowfly_check);
    endCardDec->SetCardStack(0);
    Eft_dealingchu->SetShou(0, MaxCards);
    ShowAll(Eft_Bj_cardshuffle);
    co_await WaitForEnd(Eft_Bj_cardshuffle);
    Eft_dealingchu->SetShou(MaxCards, MaxCards);
    HideAll(Eft_Bj_cardshuffle);
  }
  ShowStreaks(m->vecSeatWinning);
  BeforeRoundBettingInfo = m->beforeRoundBettingInfo;
  procScript->DoneProc();
}

void BlackjackGameSceneRoot::ShowStreaks(std::span<const int16_t> wins) {
  // The list is indexed by seat number. A seat beyond its end keeps whatever streak it showed
  // before.
  for (const auto& seat : playerList)
    if (seat->SeatNum < std::ssize(wins)) {
      // Two wins pass false, three pass true with 3, and 120 pass true with 99, the highest number
      // shown.
      int count = ItemAt(wins, seat->SeatNum);
      seat->ShowStreak(count >= 3, std::min(count, 99));
    }
}

// The countdown itself isn't done here: the step opens the betting, waits for ChipBettingTime to
// run out and closes again. The flag, the timer and the sound are set up before that wait, so
// CloseBetting has to undo them on either way out.
Routine BlackjackGameSceneRoot::Proc_CountBettingTime(Msg<bj::BlackJackChipBettingStart_Ntf> m) {
  for (const auto& seat : playerList) HideAll(seat->BetCompleteMark);
  OverMoneyList.clear();
  handBettingRoot->ClearReservation();
  CurGameState = TBLACKJACKT_GAME_STATE_BETTIME;
  // Set before the wait, so that a step stopped in the middle of the countdown still silences the
  // clock and closes the betting, although the lines after the wait don't run.
  procScript->onStoppedTrigger = [this] { OnStop_Proc_CountBettingTime(); };
  handBettingRoot->Show(false, true);
  HideAll(RebetNoti);
  PlayFx("FX_BJ_BJ_time_start");
  MaxCards = m->maxCards;
  CurCards = m->curCards;
  SetCardCntInfo(CurCards, MaxCards);

  IsBettingStart = true;
  // Must be cleared before OpenMyBets, since SetStartBtn keeps the start button dark while it is
  // set.
  IsPlayingMultiJoin = false;
  ShowAll(BetTimer);
  PlayVoice(SND::SND_BLJ_BET_START_EN);
  // A watcher has no seat, and OpenMyBets uses the seat without asking again.
  if (MySeat()) OpenMyBets();
  PlayBetTimer();
  betTimerAudio = PlayFx("FX_BJ_BJ_time_15");
  // Who comes in late hears the rest only: with 10 seconds left the sound starts at 15 - 10 = 5.
  // The lower bound keeps the position at 0 when more than 15 seconds are left.
  if (betTimerAudio) betTimerAudio->SetTime(std::max(kBetTimerSeconds - ChipBettingTime, 0.f));

  // Zero still counts as betting time; the wait ends when the value is negative.
  co_await While([this] { return ChipBettingTime >= 0; });
  CloseBetting();
  PlayFx("FX_BJ_BJ_time_finish");
  chipBettingRoot->Show(false, false);
  HideAll(RebetNoti);
  Toast("TEXT_BJSR_COUNTBETTINGTIME_END");
  PlayVoice(SND::SND_BLJ_BET_END_EN);
  procScript->DoneProc();
}

// Needs a seat of the player and IsBettingStart already true, as the automatic bet below is
// refused otherwise.
void BlackjackGameSceneRoot::OpenMyBets() {
  Ref<BlackjackPlayer> first = MySeat();
  bool canRepeat = Data.bljTotalSameBetMoney >= 1;
  // After a re-entry his bet may lie there already.
  bool betsByItself = autoBettingAutoButton->IsOn() && !first->MadeBet();
  HideAll(betTimeTableCover);
  // Lit only if there is a remembered total to repeat and the first seat had chips down last
  // round.
  SetStartBtn(canRepeat && ItemAt(BeforeRoundBettingInfo, first->SeatNum) >= 1);
  if (!betsByItself) Emoticon_UI->Hide();
  chipBettingRoot->Show(true, false);
  // Each of the player's seats takes its own main bet, while the guide and the automatic request
  // below go by the first seat alone.
  for (const auto& seat : MySeats()) {
    chipBettingRoot->UpdateBettingButtons(seat);
    seat->InteractableMainBet(true);
  }
  Emoticon_UI->SetEmoticon(TBLACKJACKT_GAME_STATE_WAIT);
  if (!first->MadeBet()) first->SetBetGuide(true);
  if (betsByItself) AutoBettingChip();
  // Comes last because it may darken the start button that was lit above.
  OfferRebet();
}

// Adds up last round's bets over all the player's seats. With a sum of zero it leaves the start
// button as OpenMyBets set it.
void BlackjackGameSceneRoot::OfferRebet() {
  int64_t sum = 0;
  for (const auto& seat : MySeats()) sum += ItemAt(BeforeRoundBettingInfo, seat->SeatNum);
  if (sum <= 0) return;
  // Seats with 3000 and 2000 make 5000; with a balance of 4000 there is no offer and the button
  // goes dark, as the repeat has to be affordable as a whole.
  if (MySeat()->PlayerInfo().chips < sum || Data.bljTotalSameBetMoney < 1)
    return SetStartBtn(false);
  ShowAll(RebetNoti);
  Txt_RebetNoti->text = LocalizeWapper::Format("TEXT_BJSR_COUNTBETTINGTIME_REBET", MoneyText(sum));
}

// Restarts the current animation at the share of time already gone: 10 of 15 seconds left gives 1
// - 10/15, about 0.33. More than 15 left starts it at 0.
void BlackjackGameSceneRoot::PlayBetTimer() {
  BetTimer->Play(BetTimer->CurrentState().FullPath(), 0,
                 std::max(1 - ChipBettingTime / kBetTimerSeconds, 0.f));
}

// Shared by the normal end and by a stop. It drops the reference to the sound without stopping it,
// so a caller that wants silence must call Stop first.
void BlackjackGameSceneRoot::CloseBetting() {
  IsBettingStart = false;
  HideAll(BetTimer);
  ShowAll(betTimeTableCover);
  for (const auto& seat : playerList) seat->SetBetGuide(false);
  betTimerAudio = nullptr;
}

void BlackjackGameSceneRoot::OnStop_Proc_CountBettingTime() {
  if (betTimerAudio) betTimerAudio->Stop();
  CloseBetting();
}

// --- buttons ------------------------------------------------------------------------------------

void BlackjackGameSceneRoot::Request_BJChipBetting(int64_t chips, bj::TCHIP_BET_BUTTONTYPE type,
                                                   int seat, bool isMaxBet) {
  bj::BlackJackUserChipBetting_Req request;
  request.seatNum = static_cast<int16_t>(seat);
  request.buttonType = type;
  request.bettingChips = chips;
  request.isMaxBet = isMaxBet;
  SendToGame(request);
}

// For all seats of the player. False outside the betting time, and for a watcher.
bool BlackjackGameSceneRoot::RequestTableBet(bj::TCHIP_BET_BUTTONTYPE type) {
  const bj::PlayerInfo* me = Data.GetMyBljPlayerInfo();
  if (!IsBettingStart || !me) return false;
  // The chips are 0 because the button type and the owner's seat carry the whole request.
  Request_BJChipBetting(0, type, me->ownerSeatNum, false);
  return true;
}

void BlackjackGameSceneRoot::OnClickStartBet() { RequestTableBet(TBUTTON_TYPE_STARTBET); }
void BlackjackGameSceneRoot::OnClickPassBet() { RequestTableBet(TBUTTON_TYPE_PASS); }
void BlackjackGameSceneRoot::AutoBettingChip() { RequestTableBet(TBUTTON_TYPE_AUTOBET); }

void BlackjackGameSceneRoot::OnClickSameBettingChip() {
  // The sound follows only a request that was really sent; a click outside the betting time stays
  // silent.
  if (RequestTableBet(TBUTTON_TYPE_STARTBET)) PlayFx("FX_BJ_BJ_bet_botton");
}

void BlackjackGameSceneRoot::OnClickResetBettingChip() {
  if (RequestTableBet(TBUTTON_TYPE_RESET)) PlayFx("FX_BJ_BJ_bet_botton");
}

// The click sound comes with each press, but a bet is requested only when the switch is now on,
// there is a total to repeat and the countdown step is running.
void BlackjackGameSceneRoot::OnClickAutoBetting() {
  PlayFx("FX_BJ_BJ_bet_botton");
  Ref<BlackjackPlayer> seat = MySeat();
  if (!seat || !autoBettingAutoButton->IsOn() || Data.bljTotalSameBetMoney == 0 ||
      procScript->CurrentProcName() != "Proc_CountBettingTime")
    return;
  // A seat whose bet already lies on the table is left alone, unless chips of it are still flying.
  // The balance must cover the whole remembered total.
  if ((!seat->MadeBet() || seat->HasFlyingChips()) &&
      seat->PlayerInfo().chips >= Data.bljTotalSameBetMoney)
    AutoBettingChip();
}

// Exactly one of the two pictures is shown. IsPlayingMultiJoin overrides the caller's wish.
void BlackjackGameSceneRoot::SetStartBtn(bool isActive) {
  bool isLit = isActive && !IsPlayingMultiJoin;
  SetShown(BtnStartEffect, isLit);
  SetShown(BtnStartDisable, !isLit);
}

void BlackjackGameSceneRoot::UpdateBettingButtons() {
  chipBettingRoot->UpdateBettingButtons(MySeat());
}

bool BlackjackGameSceneRoot::IsMadeMyBet() const {
  Ref<BlackjackPlayer> seat = MySeat();
  return seat && seat->MadeBet();
}

// --- what the server says of bets ---------------------------------------------------------------

// The answer to the player's own bet, or the notice of somebody else's.
template <class M>
void BlackjackGameSceneRoot::ShowBets(const M& m, bool isMine, bool resetsAll) {
  bool isAuto = m.buttonType == TBUTTON_TYPE_AUTOBET;
  // A single chip, a pass or a reset of one seat concerns only m.seatNum, so the list of bets
  // isn't read.
  if (!RepeatsBets(m.buttonType) && !resetsAll) {
    if (auto seat = GetSeatPlayer(m.seatNum))
      seat->SetChipBettingResult(m.buttonType, m.bettingChips, m.playerInfo, false, false);
    return;
  }
  for (const bj::ChipBettingInfo& bets : m.vecBettingInfo) {
    Ref<BlackjackPlayer> seat = GetSeatPlayer(bets.seatNum);
    if (!seat) continue;
    if (resetsAll) {
      seat->SetChipBettingResult(TBUTTON_TYPE_RESET, m.bettingChips, m.playerInfo, false, false);
      HideAll(seat->BetCompleteMark);
      continue;
    }
    for (const bj::ChipBetInfo& bet : bets.betting) {
      // Pot types are used as button types by value, so the two enums must keep equal numbers for
      // the pots.
      auto type = static_cast<bj::TCHIP_BET_BUTTONTYPE>(bet.betPotType);
      const BlackjackChipStackInfo* stack = seat->StackOf(type);
      if (type == TBUTTON_TYPE_MAIN_BET && !isAuto) seat->ActiveSideBetGuide(false, false);
      // A repeat by the start button fills empty stacks only: a main stack that already holds 500
      // isn't given its entry again. An automatic bet is laid on any stack, and the last argument
      // is true only for the player's own.
      if (stack && (isAuto || stack->chipCostSum == 0))
        seat->SetChipBettingResult(type, bet.betChips, m.playerInfo, false, isAuto && isMine);
    }
  }
}

void BlackjackGameSceneRoot::ShowBetRefusal(int errorCode, Ref<BlackjackPlayer> seat) {
  constexpr int kCannotAffordRepeat = 6052, kSideBetTooHigh = 6053, kBetTooHigh = 6115,
                kNothingToRepeat = 6119;
  // Switched off before the seat is looked at, so it happens even without one. Left on, it would
  // make OpenMyBets send the same request in the next betting time.
  if (errorCode == kCannotAffordRepeat || errorCode == kNothingToRepeat)
    autoBettingAutoButton->SetOn(false);
  if (!seat) return;
  if (errorCode == kNotEnoughGold || errorCode == kCannotAffordRepeat) seat->ShowNotEnoughGold();
  if (errorCode == kSideBetTooHigh) seat->ShowSideOverBetNoti();
  if (errorCode == kBetTooHigh) seat->ShowMaxOverBetNoti();
}

void BlackjackGameSceneRoot::BlackJackUserChipBetting_Ans(Msg<bj::BlackJackUserChipBetting_Ans> m) {
  if (m->errorCode != 0) return ShowBetRefusal(m->errorCode, GetSeatPlayer(m->seatNum));
  bool isReset = m->buttonType == TBUTTON_TYPE_RESET;
  if (m->buttonType == TBUTTON_TYPE_PASS) HideAll(pass_noti, chipBettingRoot->Btn_Pass_Able);
  if (isReset) {
    ShowAll(chipBettingRoot->Btn_Pass_Able);
    Emoticon_UI->Hide();
  }
  ShowBets(*m, true, isReset);
  // A bet made by hand replaces the offer to repeat. After a start or automatic bet the offer
  // stays until the countdown ends.
  if (!RepeatsBets(m->buttonType)) HideAll(RebetNoti);
  // Lit only if each listed seat is the player's and has a main bet. With seats 2 and 4 listed and
  // only a side bet on 4, it stays dark.
  SetStartBtn(!RepeatsBets(m->buttonType) &&
              std::ranges::all_of(m->vecBettingInfo, [this](const bj::ChipBettingInfo& bets) {
                return HasMainBet(bets) && Data.IsMine(bets.seatNum);
              }));
  ShowCompleteBets(m->vecCompleteBetting);
}

void BlackjackGameSceneRoot::BlackJackChipBettingResult_Ntf(
    Msg<bj::BlackJackChipBettingResult_Ntf> m) {
  Ref<BlackjackPlayer> bettor = GetSeatPlayer(m->seatNum);
  // A reset from the owner's seat clears all the seats listed; from any other seat it takes the
  // single path and clears just that one.
  ShowBets(*m, false, m->buttonType == TBUTTON_TYPE_RESET && bettor && bettor->IsOwnerSeat());
  ShowCompleteBets(m->vecCompleteBetting);
}

// Who bets once more isn't ready any longer.
void BlackjackGameSceneRoot::ShowCompleteBets(std::span<const int16_t> isComplete) {
  // Indexed by seat number, with 1 meaning complete. Empty seats and seats beyond the list keep
  // their mark as it is.
  for (const auto& seat : playerList) {
    if (!seat->IsSeat || seat->SeatNum >= std::ssize(isComplete)) continue;
    if (isComplete[seat->SeatNum] == 1)
      seat->ShowBetComplete();
    else
      HideAll(seat->BetCompleteMark);
  }
}

void BlackjackGameSceneRoot::BlackJackChipBettingEnd_Ntf(Msg<bj::BlackJackChipBettingEnd_Ntf> m) {
  for (const bj::ChipBettingInfo& bets : m->vecBettingInfo) {
    Ref<BlackjackPlayer> seat = GetSeatPlayer(bets.seatNum);
    if (!seat) continue;
    for (const bj::ChipBetInfo& bet : bets.betting) {
      // The amounts are final ones: only what is not on the table yet is added.
      auto type = static_cast<bj::TCHIP_BET_BUTTONTYPE>(bet.betPotType);
      const BlackjackChipStackInfo* stack = seat->StackOf(type);
      // With 5000 from the server and 3000 on the stack, 2000 are added. An equal or larger stack
      // is left as it is.
      if (stack && bet.betChips > stack->chipCostSum)
        seat->SetChipBettingResult(type, bet.betChips - stack->chipCostSum, seat->PlayerInfo(),
                                   false, false);
    }
  }
  if (std::ranges::all_of(m->vecBettingInfo, HasMainBet)) SetStartBtn(false);
  ShowStreaks(m->vecSeatWinning);
  if (autoBettingAutoButton->IsOn())
    LobbyNetworkHandler::RequestMissionCheck(
        Kavrin::Lobby::MISSION_USER_ACTION::BLACKJACK_AUTO_PLAY);
}

// Warns from the first missed round up to the last but one. With a maximum of 3, a count of 1
// shows 2 left, while 0 and 3 hide the notice.
void BlackjackGameSceneRoot::NonAction_Ntf(Msg<bj::NonAction_Ntf> m) {
  bool warns = m->curNonAction > 0 && m->curNonAction < m->maxNonAction;
  SetShown(pass_noti, warns);
  if (warns)
    pass_noti_Text->text =
        LocalizeWapper::Format("TEXT_BJSR_NONACTION_NTF", m->maxNonAction - m->curNonAction);
}

}  // namespace client
