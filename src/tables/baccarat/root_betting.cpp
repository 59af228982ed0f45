// The betting time: chips to choose, bets to ask for, and the stakes that the server confirms.

#include "app/data/mediator.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "lobby/flows/lobby_network_handler.h"
#include "protocol/Kavrin/Lobby/MISSION_USER_ACTION.h"
#include "tables/baccarat/root_views.h"

namespace client {

using namespace baccarat;
using Root = BaccarratGameSceneRoot;
using enum bct::TBACCARAT_ANIEND_STATE;

// --- stakes -------------------------------------------------------------------------------------

Ref<MoneyReceiver> Root::ReceiverOf(int seat, int spot) const {
  // The outer list goes by spot and the inner one by seat. A spot without a Chips_Position gives
  // null, so callers test the result before they use it.
  Ref<Chips_Position> place = ItemAt(chips_Position, spot);
  return place ? ItemAt(place->chipPosision, seat) : nullptr;
}

// A place without a receiver counts as a stake of zero, which lets the callers add up or compare
// stakes without a test of their own.
int64_t Root::StakeOf(int seat, int spot) const {
  Ref<MoneyReceiver> receiver = ReceiverOf(seat, spot);
  return receiver ? receiver->totalMoney : 0;
}

// Reads the receivers' totals instead of a flag of its own, so stakes that SetBettingPots has put
// back from a snapshot count as well as those bet in this session.
bool Root::IsMadeMyBet() {
  int seat = Data.MySeat();
  for (int spot = 0; spot < kSpots; ++spot)
    if (StakeOf(seat, spot) > 0) return true;
  return false;
}

// By the seat's view: the player's record also holds the stakes that a snapshot has listed.
int64_t Root::ChipsToBet() {
  // What is still free to bet: a view with money 1000 and totalBetMoney 300 gives 700. Without a
  // view for the seat the answer is 0, which the callers treat as having nothing to bet.
  Ref<Bct_User> seat = SeatView(Data.MySeat());
  return seat ? seat->money - seat->totalBetMoney : 0;
}

// Doubling costs as much again as is staked now. With money 1000 and 500 staked, 500 are free and
// it is allowed; with 600 staked, 400 are free and it is not.
bool Root::CheckDoubleBetBtn() {
  Ref<Bct_User> seat = SeatView(Data.MySeat());
  return seat && ChipsToBet() >= seat->totalBetMoney;
}

// True for a seated player when at most one seat is open. SetBettingNtfBtnFlag offers the Complete
// button by it, as there is nobody else to wait for.
bool Root::AloneInGame() {
  return std::ranges::count(Data.bctSeatInfo.seatStatus,
                            static_cast<int>(Kavrin::TSEAT_STATUS::TSEAT_STATUS_OPEN)) <= 1 &&
         Data.MySeat() >= 0;
}

// Notes for the next round what was bet in this one: ResetBetButtonFlags offers the two rebet
// buttons by these marks. They are set here but not cleared, so a round without a bet leaves the
// older marks standing.
void Root::CheckBettedPB() {
  DebugLog::KELog("call!!");
  if (Data.MySeat() >= 0) DebugLog::KELog("I am in");
  if (BettedPot(kPlayer)) Data.bctWasPlayerBet = true;
  if (BettedPot(kBanker)) Data.bctWasBankerBet = true;
}

// Adds the listed stakes back onto the players' chips: 700 with bets of 200 and 100 becomes 1000.
// The seat number serves as the index into players, hence the range test. It adds to what is
// there, so a second call with the same data would count the stakes twice.
void Root::CalculateBetMoney(const bct::GameInfo& game, std::vector<bct::PlayerInfo>& players) {
  for (const bct::BettingInfo& bets : game.bettingInfo)
    if (bets.seatNum >= 0 && bets.seatNum < std::ssize(players))
      for (const bct::BetInfo& bet : bets.betting) players[bets.seatNum].chips += bet.betChips;
}

void Root::SetBettingPots() {
  // The loop below adds to the totals, so what the seats had before must go first, or a repeated
  // snapshot would pile up.
  for (int seat = 0; seat < kSeats; ++seat) ClearBettedCoin(seat);
  for (const bct::BettingInfo& bets : Data.bctGameInfo.bettingInfo)
    for (const bct::BetInfo& bet : bets.betting) {
      int spot = static_cast<int>(bet.betType);
      Ref<MoneyReceiver> receiver = ReceiverOf(bets.seatNum, spot);
      // Skips stakes for a seat or spot that the table doesn't have, and empty ones.
      if (!receiver || bet.betChips < 1) continue;
      receiver->totalMoney += bet.betChips;
      receiver->coinPot->AddCoinInPotByValue(bet.betChips);
      SeatView(bets.seatNum)->BetMoney(bet.betChips, spot);
    }
  // The labels are computed from the receivers' totals, so they are refreshed after the last stake
  // is in.
  UpdateBetCoinInfo();
}

void Root::ClearBettedCoin(int seat) {
  for (const Ref<Chips_Position>& spot : chips_Position) spot->ClearCoin(seat);
  if (Ref<Bct_User> view = SeatView(seat)) view->StopChips();
}

// --- the spots' labels --------------------------------------------------------------------------

void Root::ShowSpotMoney(int spot, std::string_view colorMine, std::string_view colorTotal) {
  // The total covers the whole table, the player's own stake included; his part is handed over
  // separately beside it.
  int64_t total = 0;
  for (int seat = 0; seat < kSeats; ++seat) total += StakeOf(seat, spot);
  ItemAt(bet_ContentsMoney, spot)
      ->SetMoney(StakeOf(Data.MySeat(), spot), total, colorMine, colorTotal);
}

void Root::UpdateBetCoinInfo() {
  for (int spot = 0; spot < kSpots; ++spot)
    if (Data.IsClassicMode())
      ShowSpotMoney(spot, "<color=#FFB56C>", "<color=#D28246>");
    else
      ShowSpotMoney(spot, "<color=#FF8F6C>", "<color=#D26046>");
}

// Once the bets are closed, the spots with a stake of the player's stand out.
void Root::SetBetSign(bool show) {
  // Undoes the marking: the signs go, the backgrounds return to the colour of the mode, and
  // UpdateBetCoinInfo gives the amounts their usual colours again.
  if (!show) {
    SetShown(Image_Sign, false);
    for (const Ref<Bet_ContentsMoney>& label : bet_ContentsMoney)
      label->bg->color = Data.IsClassicMode() ? ColorOf255(84, 36, 4) : ColorOf255(105, 17, 13);
    return UpdateBetCoinInfo();
  }
  struct Look {
    Color background;
    std::string_view mine, total;
  };
  constexpr Look kBlue{ColorOf255(37, 106, 184), "<color=#b3fff3>", "<color=#011c3d>"};
  constexpr Look kRed{ColorOf255(255, 18, 18), "<color=#ffed8a>", "<color=#590404>"};
  constexpr Look kGreen{ColorOf255(95, 153, 32), "<color=#ffffa7>", "<color=#1b3202>"};
  constexpr Look kOrange{ColorOf255(235, 117, 0), "<color=#ffffa7>", "<color=#590404>"};
  // Indexed by the spot's number, so the order here must follow the spot constants.
  constexpr Look kLooks[kSpots] = {kBlue, kRed, kGreen, kBlue, kRed, kOrange};
  for (int spot = 0; spot < kSpots; ++spot) {
    // Spots without a stake of the player's keep their usual look.
    if (!BettedPot(spot)) continue;
    SetShown(ItemAt(Image_Sign, spot), true);
    ItemAt(bet_ContentsMoney, spot)->bg->color = kLooks[spot].background;
    ShowSpotMoney(spot, kLooks[spot].mine, kLooks[spot].total);
  }
}

// --- chips to choose ----------------------------------------------------------------------------

void Root::SetChipBtn() {
  // Hiding the whole row first means that a chip the channel doesn't list stays hidden. The
  // configured number is the button's index in the row.
  for (const Ref<Bct_ButtonChip>& chip : bct_ButtonChip) chip->SetHide();
  if (const bct::ChannelConfig* channel = Data.Channel())
    for (const bct::BetChipConfig& config : channel->betChip.betChipInfos)
      if (Ref<Bct_ButtonChip> chip = ItemAt(bct_ButtonChip, config.no)) chip->SetCoinBtn(config);
}

void Root::SetEnableChipBtn() {
  if (Data.MySeat() < 0) return;
  int64_t chips = ChipsToBet();
  // With 500 free, chips of 100 and 500 are enabled and one of 1000 is not. Hidden chips are left
  // as they are.
  for (const Ref<Bct_ButtonChip>& chip : bct_ButtonChip)
    if (IsShown(chip->object)) chip->SetButtonChipEnable(chips >= chip->coinVal);
  // The highest chip also stands for "all that I have".
  auto highest = std::ranges::find_if(bct_ButtonChip,
                                      [this](auto& chip) { return Data.IsMaxBet(chip->coinVal); });
  // Enabled even if it costs more than is left, because AmountToBet cuts the amount down to what
  // the player has. With nothing left it stays as the loop has set it.
  if (highest != bct_ButtonChip.end() && chips > 0) (*highest)->SetButtonChipEnable(true);
}

void Root::CheckSelectedCoinBtn() {
  // With no choice yet, the first chip is taken, unless it is shown as disabled.
  if (!clickBetCoin) {
    Ref<Bct_ButtonChip> first = ItemAt(bct_ButtonChip, 0);
    if (first && !IsShown(first->Image_Disable)) OnButtonCoin(first);
    return;
  }
  if (Data.MySeat() < 0) return;
  int64_t chips = ChipsToBet();
  // A choice that can still be paid is kept. Otherwise the row is searched from its end: in a row
  // of 100, 200 and 500 with 300 left, a chosen 500 gives way to 200. If no chip fits, the choice
  // stays as it was.
  if (chips >= clickBetCoin->coinVal) return OnButtonCoin(clickBetCoin);
  for (const Ref<Bct_ButtonChip>& chip : bct_ButtonChip | std::views::reverse)
    if (IsShown(chip->object) && chip->coinVal <= chips) return OnButtonCoin(chip);
}

// Clicks and CheckSelectedCoinBtn both come through here, so the choice and its highlight change
// together. It needs a real chip, as the value is read at once.
void Root::OnButtonCoin(Ref<Bct_ButtonChip> chosen) {
  clickBetCoin = chosen;
  DebugLog::KELog(Format("nCoin_ : {0}", chosen->coinVal));
  for (const Ref<Bct_ButtonChip>& chip : bct_ButtonChip) chip->SetSelectCoin(chip == chosen);
}

// --- asking for a bet ---------------------------------------------------------------------------

void Root::OnButtonBet(int nBet) {
  // The button's number doubles as the spot's number below kSpots. Those buttons need a chosen
  // chip and an amount; the others are sent without one. Nothing is staked on the table here: that
  // happens when the server's confirmation has come back.
  int seat = Data.MySeat();
  if (!IsInRoom() || seat < 0) return;
  bct::BaccaratBetting_Req request;
  request.buttonType = static_cast<bct::TBUTTON_TYPE>(nBet);
  if (nBet < kSpots) {
    if (!clickBetCoin) return;
    // Started without waiting and before the amount is known, so the touch shows even when the bet
    // is then refused with a toast.
    StartRoutine(ShowTouchEft(nBet));
    DebugLog::KELog(Format("coinVal : {0}", clickBetCoin->coinVal));
    std::optional<int64_t> amount = AmountToBet(seat, nBet);
    if (!amount) return;
    request.bettingChips = *amount;
  }
  SendToGame(request);
}

// By the chosen chip. None: a toast has said why not.
std::optional<int64_t> Root::AmountToBet(int seat, int spot) {
  int64_t chips = ChipsToBet();
  int64_t amount = clickBetCoin->coinVal;
  if (Data.IsMaxBet(amount)) {
    PlayFx("fx_maxbet");
    // The maximum counts for the spot, not for one click. With a maximum of 1000, 400 already
    // there and 5000 free, 600 are bet; with 250 free, 250. With 1000 already there the result is
    // 0, and the toast below follows.
    amount = std::min(chips, amount - StakeOf(seat, spot));
  }
  if (amount > 0 && amount <= chips) return amount;
  // Zero or less while chips are left means that the spot has reached its maximum. A chip of 500
  // with 300 free, or no chips whatsoever, gives the other text.
  bool isSpotFull = amount <= 0 && chips >= 1;
  ShowToast2(LocalizeWapper::GetString(isSpotFull ? "TEXT_BCTGSR_TOAST_OVERBATTINGMONEY"
                                                  : "TEXT_BCTGSR_TOAST_NEEDBATTINGMONEY"));
  return std::nullopt;
}

// This just asks. The stakes stay on the table until the notice comes back and ResetBet clears
// them.
void Root::OnButtonReset() {
  PlayClickSound();
  bct::BaccaratBetting_Req request;
  request.buttonType = bct::TBUTTON_TYPE::TBUTTON_TYPE_RESET;
  SendToGame(request);
}

Routine Root::TestBetting() {
  co_await Seconds(1);
  OnButtonBet(kPlayer);
}

Routine Root::ShowTouchEft(int spot) {
  Ref<Animator> touch = ItemAt(eft_bct_touch, spot);
  PlayFromStart(touch);
  co_await PlayOnce(touch);
}

void Root::BaccaratBetting_Ans(Msg<bct::BaccaratBetting_Ans> m) {
  // An error ends in a toast at most and leaves the table as it is, since the stakes are drawn
  // from confirmed bets.
  auto refuse = [this](std::string_view key) { ShowToast2(LocalizeWapper::GetString(key)); };
  switch (m->errorCode) {
    case 0: break;
    case 30: return refuse("TEXT_BCTGSR_BETTING_ANS_E30");
    case 1008: return refuse("TEXT_BCTGSR_BETTING_ANS_E1008");
    case kNotEnoughGold: return refuse("TEXT_BCTGSR_BETTING_ANS_E6051");
    case 6102: return refuse("TEXT_BCTGSR_BETTING_ANS_E6102");
    case 6115:
      if (Data.Channel()) refuse("TEXT_BCTGSR_BETTING_ANS_E6115");
      return;
    default: return ToastErrorCode(m->errorCode);
  }
  // A pass has no chips to throw, so it needs no step: the buttons are closed straight away.
  if (m->buttonType == bct::TBUTTON_TYPE::TBUTTON_TYPE_PASS) {
    SetShown(bct_AutoPass, false);
    return SetEnableBetBtn(false);
  }
  // The player's own answer is turned into the notice that tells of a bet, so that both take the
  // same way through the queue. The handler is called directly, and its result decides whether the
  // step is added.
  auto notice = std::make_shared<bct::BaccaratBetting_Ntf>();
  notice->buttonType = m->buttonType;
  notice->bettingChips = m->bettingChips;
  notice->bettingInfo = m->bettingInfo;
  notice->playerInfo = m->playerInfo;
  notice->totalChips = m->totalChips;
  if (BaccaratBetting_Ntf(notice)) _procScript->AddProc(STEP(Proc_BaccaratBetting_Ntf), notice);
}

void Root::NonAction_Ntf(Msg<bct::NonAction_Ntf> m) {
  // Hidden first, so a count below 1 also takes away an older warning. The text tells how many
  // rounds remain: a maximum of 5 with 2 used up gives 3.
  SetShown(bct_AutoPass, false);
  if (m->curNonAction < 1) return;
  SetShown(bct_AutoPass, true);
  bct_AutoPass->text = LocalizeWapper::Format("TEXT_BCTGSR_NONACTION_AUTOPASS",
                                              int64_t{m->maxNonAction} - m->curNonAction);
}

// --- which buttons show -------------------------------------------------------------------------

bool Root::IsTimerShown() const { return IsShown(eft_bct_timer->object); }

void Root::SetEnableBetBtn(bool enable) {
  // A button shows if the betting is enabled, the timer is running on screen, its flag is set and
  // the player has a seat; a spot's button also needs its bet_Contents to be shown. The flags
  // themselves aren't changed, so they can be set beforehand and take effect here.
  bool isOpen = enable && IsTimerShown();
  bool isSeated = Data.MySeat() >= 0;
  for (int button = 0; button < kButtons; ++button) {
    bool isAllowed = bet_ButtonFlag[button];
    bool isOffered =
        isOpen && isAllowed && (button >= kSpots || IsShown(ItemAt(bet_Contents, button)));
    SetShown(ItemAt(Bet_Button, button), isOffered && isSeated);
    if (Ref<Animator> highlight = ItemAt(eft_bct_bettingturn, button)) {
      // Once the timer is gone, enabling shows the highlights whatever their flags say, though
      // with the animator off. Seats play no part here, so an onlooker sees the highlights too.
      SetShown(highlight, enable && (!isOpen || isAllowed));
      highlight->SetEnabled(isOffered);
    }
  }
}

// As they are before the player's first bet of a round.
void Root::ResetBetButtonFlags() {
  SetShown(Button_Pass_Off, true);
  // Clearing everything first switches off Reset, Double and Complete, which make sense only with
  // a stake on the table. SetBettingNtfBtnFlag brings them back.
  bet_ButtonFlag.fill(false);
  std::fill_n(bet_ButtonFlag.begin(), kSpots, true);
  bet_ButtonFlag[kPass] = true;
  bet_ButtonFlag[kPlayerRebet] = Data.bctWasPlayerBet;
  bet_ButtonFlag[kBankerRebet] = Data.bctWasBankerBet;
}

// Player excludes Banker and Super Six, and they exclude it.
void Root::NoteOwnBet(int button) {
  if (button == kPlayer || button == kPlayerRebet) {
    bet_ButtonFlag[kBanker] = bet_ButtonFlag[kSuperSix] = false;
    // The four places stand for Player, Player rebet, Banker and Banker rebet, in that order.
    // CheckMyPlayGameLog logs the index and clears the mark after the result.
    rebetEvt[button == kPlayer ? 0 : 1] = true;
  } else if (button == kBanker || button == kBankerRebet) {
    bet_ButtonFlag[kPlayer] = false;
    // A repeated Banker bet leaves Super Six open, whatever its flag was before.
    if (button == kBankerRebet) bet_ButtonFlag[kSuperSix] = true;
    rebetEvt[button == kBanker ? 2 : 3] = true;
  } else if (button == kSuperSix) {
    bet_ButtonFlag[kPlayer] = false;
  }
}

// For a player with a stake: it can be reset or doubled, and repeating the last round's bet is no
// longer offered. These are just flags, so SetEnableBetBtn(true) has to follow.
void Root::SetBettingNtfBtnFlag() {
  SetShown(Button_Pass_Off, false);
  bet_ButtonFlag[kReset] = true;
  bet_ButtonFlag[kDouble] = CheckDoubleBetBtn();
  bet_ButtonFlag[kPlayerRebet] = bet_ButtonFlag[kBankerRebet] = false;
  bet_ButtonFlag[kComplete] = AloneInGame();
}

// Offers the buttons that go with a stake also when no bet notice did, as after a re-entry.
Routine Root::CorUpdateForBetButton() {
  while (true) {
    co_await Seconds(1);
    Ref<SceneObject> reset = ItemAt(Bet_Button, kReset);
    // A hidden Reset button beside a stake is the sign that the flags were not set. Once it is
    // shown, the test fails and the loop has no more to do.
    if (reset && !IsShown(reset) && IsTimerShown() && IsMadeMyBet()) {
      SetBettingNtfBtnFlag();
      SetEnableBetBtn(true);
    }
  }
}

// --- the betting time ---------------------------------------------------------------------------

bool Root::BaccaratBettingTime_Ntf(Msg<bct::BaccaratBettingTime_Ntf>) {
  if (IsInRoom()) DebugLog::KELog(_procScript->CurrentProcName());
  return IsInRoom();
}

Routine Root::Proc_BaccaratBettingTime_Ntf(Msg<bct::BaccaratBettingTime_Ntf> m) {
  DebugLog::KELog("Proc_BaccaratBettingTime_Ntf");
  PlayVoice(SND::SND_BCT_PlaceYourBet_EN);
  bct::GameInfo& game = Data.bctGameInfo;
  game.cntRounds = m->curRoundCount;
  game.curCards = curCard = m->curCards;
  game.maxCards = maxCard = m->maxCards;
  Text_Round_Num->text = std::to_string(game.cntRounds);
  SetCardCntInfo(curCard, maxCard);

  int limit = std::max(m->limitBettingTime, 0);
  // A remaining time from a snapshot is used once and then set to -1. Otherwise the delay is taken
  // off: a limit of 20 with a correction of 3 leaves 17, and the idle value -1 counts as 0 and
  // leaves 20.
  int remaining = game.remainSec >= 1 ? std::exchange(game.remainSec, -1)
                                      : std::max(limit - std::max(correctionBetTime, 0), 0);
  correctionBetTime = -1;
  eft_bct_timer->ShowTimer(static_cast<float>(limit), static_cast<float>(remaining));
  PlayFx("fx_time_start");
  SetEmblemImageState(false);
  AfterBettingStart.Raise();
  // A watch left from an earlier round would close this one at the wrong moment. The new one
  // starts after ShowTimer, because CheckBettingTime ends at once if the timer isn't shown.
  bettingTime_.Stop();
  bettingTime_ = StartRoutine(CheckBettingTime());

  // The reset opens all spots, so the exclusions for stakes that already lie on the table must
  // come after it, and SetEnableBetBtn last, since it reads the flags.
  ResetBetButtonFlags();
  if (BettedPot(kBanker))
    bet_ButtonFlag[kPlayer] = false;
  else if (BettedPot(kPlayer))
    bet_ButtonFlag[kBanker] = bet_ButtonFlag[kSuperSix] = false;
  SetEnableBetBtn(true);
  _procScript->DoneProc();
  co_return;
}

void Root::SetEmblemImageState(bool show) { SetShown(Emblem_Root, show); }

Routine Root::CheckBettingTime() {
  if (!IsTimerShown()) co_return;
  // The end of the gauge's animation closes the betting, so the moment depends on what ShowTimer
  // was given.
  co_await WaitForEnd(eft_bct_timer->timer_gauge);
  CloseBetting();
  PlayVoice(SND::SND_BCT_NoMoreBet_EN);
  SetEmblemImageState(true);
}

void Root::ForceCompleteBettingTime() {
  // Without this the waiting routine could close the betting a second time. Unlike a normal end,
  // this one has no voice and leaves the emblem hidden.
  bettingTime_.Stop();
  CloseBetting();
  SetEmblemImageState(false);
}

// The buttons are hidden a second time after the bets that still wait to be shown.
void Root::CloseBetting() {
  SetEnableBetBtn(false);
  // A bet step still in the queue ends with SetEnableBetBtn(true). With the timer hidden that
  // offers no button, but it does show the highlights, and this later step takes them away.
  _procScript->AddProc(STEP(Proc_SetEnableBetBtn), false);
  SetShown(eft_bct_timer, false);
  PlayFx("fx_time_finish");
  Request_BaccaratAnimationEnd(TBACCARAT_ANIEND_STATE_BETTIME);
}

Routine Root::Proc_SetEnableBetBtn(bool enable) {
  SetEnableBetBtn(enable);
  _procScript->DoneProc();
  co_return;
}

// --- confirmed bets -----------------------------------------------------------------------------

// The account doesn't wait for the step. Meanwhile the lobby may tell a newer balance, as it may
// have told one without the stakes before.
bool Root::BaccaratBetting_Ntf(Msg<bct::BaccaratBetting_Ntf> m) {
  // A reset gives the stakes back, so the balance is set as soon as the notice arrives. Other bets
  // don't touch it here. The result tells the caller whether to queue the step.
  if (IsInRoom() && static_cast<int>(m->buttonType) == kReset && IsMySeat(m->playerInfo.seatNum))
    Mediator::SetCoin(m->playerInfo.chips);
  return IsInRoom();
}

Routine Root::Proc_BaccaratBetting_Ntf(Msg<bct::BaccaratBetting_Ntf> m) {
  int seat = m->playerInfo.seatNum, button = static_cast<int>(m->buttonType);
  bool isOnSpot = button >= 0 && button < kSpots;
  bool isRepeated = button == kDouble || button == kPlayerRebet || button == kBankerRebet;
  if (button == kReset) {
    ResetBet(*m);
  } else if (button == kComplete) {
    ForceCompleteBettingTime();
  } else if ((isOnSpot || isRepeated) && Data.PlayerAt(seat)) {  // he may have left meanwhile
    if (IsMySeat(seat)) NoteOwnBet(button);
    // A bet on a spot throws the amount of the notice. After a double, the listed stakes are the
    // doubled ones, so half of each is new: 400 listed means 200 thrown. After a rebet they are
    // thrown whole.
    if (isOnSpot)
      ThrowBet(seat, button, m->bettingChips);
    else
      for (const bct::BetInfo& bet : m->bettingInfo.betting)  // the stakes as they are now
        ThrowBet(seat, static_cast<int>(bet.betType), bet.betChips / (button == kDouble ? 2 : 1));
    // The flags wait until the chips have landed, so the buttons that go with a stake don't appear
    // ahead of it.
    co_await Until([view = SeatView(seat)] { return view->IsDoneToShootChip(); });
    if (IsMySeat(seat)) SetBettingNtfBtnFlag();
  }
  if (IsMySeat(seat)) {
    SetEnableBetBtn(true);
    // CheckSelectedCoinBtn looks at whether the first chip is disabled, so the chips must be up to
    // date before it runs.
    SetEnableChipBtn();
    CheckSelectedCoinBtn();
  }
  _procScript->DoneProc();
}

// Keeps the seat's view and the player's record in step: both learn of the same amount. The caller
// must have made sure that the seat has a player, as his record is used without a test.
void Root::ThrowBet(int seat, int spot, int64_t amount) {
  Ref<MoneyReceiver> receiver = ReceiverOf(seat, spot);
  if (!receiver || amount < 1) return;
  SeatView(seat)->ShootChip(amount, receiver);
  SeatView(seat)->BetMoney(amount, spot);
  Data.PlayerAt(seat)->chips -= amount;
}

void Root::ResetBet(const bct::BaccaratBetting_Ntf& notice) {
  int seat = notice.playerInfo.seatNum;
  if (!Data.PlayerAt(seat)) return;
  // The record and the view are both overwritten with the notice's figures, so nothing has to be
  // added back stake by stake.
  Data.Seat(notice.playerInfo);
  SeatView(seat)->SetUser(notice.playerInfo);
  ClearBettedCoin(seat);
  UpdateBetCoinInfo();
  if (!IsMySeat(seat)) return;
  // From here on it concerns the player's own buttons. The flags go back to those before a first
  // bet, and the calling step then shows them with SetEnableBetBtn(true).
  ResetBetButtonFlags();
  SetShown(eft_bct_bettingturn, false);
  LobbyNetworkHandler::RequestMissionCheck(Kavrin::Lobby::MISSION_USER_ACTION::BACCARAT_RESET);
}

}  // namespace client
