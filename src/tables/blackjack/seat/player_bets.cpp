// The bets of a seat: from a press to the request, and from the server's answer to the pot.
#include "app/data/mediator.h"
#include "features/profile/avatar.h"
#include "tables/blackjack/cards/blackjack_dealer.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/chip_betting.h"
#include "tables/blackjack/seat/blackjack_player.h"
#include "tables/blackjack/seat/blj_coin_pot.h"

namespace client {

using namespace blackjack;

namespace {

// What is too much for the chips of the table goes ahead as a single one.
std::vector<int64_t> ChipsFor(int64_t amount) {
  // For 250'000'000 the rest is 50'000'000, and one chip of 200'000'000 goes in front of its
  // chips. Below 100'000'000 the rest is the whole amount and nothing is put in front.
  int64_t rest = amount % 100'000'000;
  std::vector<int64_t> values = BlackjackChipStackInfo::GetChipValueList(rest);
  if (amount > rest) values.insert(values.begin(), amount - rest);
  return values;
}

}  // namespace

// --- spots --------------------------------------------------------------------------------------

BlackjackPlayer::Spot BlackjackPlayer::SpotOf(bj::TCHIP_BET_BUTTONTYPE type) {
  // coinPot is indexed by the number of the bet type, so its order has to follow the enum.
  // Insurance ignores this pot and takes the one at the dealer's point for the seat.
  Ref<BljCoinPot> pot = ItemAt(coinPot, static_cast<int>(type));
  switch (type) {
    case TBUTTON_TYPE_MAIN_BET: return {&mainBetChipInfo, pot, mainBetSign, mainBetChangeGold};
    case TBUTTON_TYPE_SIDE_BET: return {&sideBetChipInfo, pot, sideBetSign, sideBetChangeGold};
    case TBUTTON_TYPE_21PLUS3SIDE_BET:
      return {&Side21Plus3BetChipInfo, pot, Side21Plus3BetSign, Side21Plus3BetChangeGold};
    // Throughout this class TBUTTON_TYPE_NONE stands for the insurance bet.
    case TBUTTON_TYPE_NONE:
      return {&insuranceChipInfo, ItemAt(Dealer->insuranceBettingPoints, SeatNum), insuranceBetSign,
              insuranceBetChangeGold};
    // Doubling and the two resets end here with a null stack and pot, so such types must be mapped
    // or turned away before a spot is used.
    default: return {};
  }
}

void BlackjackPlayer::Spot::ShowAmount(int64_t amount) const {
  sign->SetMoneyText(MoneyText(amount));
  ShowAll(sign);
}

// Empties only what has landed and been counted. Chips still in flight are the business of
// ClearBet, which takes them back first.
void BlackjackPlayer::Spot::Clear() const {
  stack->Clear();
  pot->ClearCoin();
  HideAll(sign);
}

// Null for insurance as well as for types without a spot, which is how SetChipBettingResult
// recognises what it must ignore.
BlackjackChipStackInfo* BlackjackPlayer::StackOf(bj::TCHIP_BET_BUTTONTYPE type) {
  return type == TBUTTON_TYPE_NONE ? nullptr : SpotOf(type).stack;
}

// Insurance is left out of the sum.
int64_t BlackjackPlayer::TotalBetMoneyForSameBet() const {
  return mainBetChipInfo.chipCostSum + sideBetChipInfo.chipCostSum +
         Side21Plus3BetChipInfo.chipCostSum;
}

// --- presses ------------------------------------------------------------------------------------

void BlackjackPlayer::OnClickMainBettingReq() { AskToBet(TBUTTON_TYPE_MAIN_BET); }
void BlackjackPlayer::OnClickMainBettingX2Req() { AskToBet(TBUTTON_TYPE_X2); }

void BlackjackPlayer::OnClickSideBettingReq() {
  if (MadeBet()) AskToBet(TBUTTON_TYPE_SIDE_BET);
}

void BlackjackPlayer::OnClick21Plus3BettingReq() {
  if (MadeBet()) AskToBet(TBUTTON_TYPE_21PLUS3SIDE_BET);
}

// Sends a request only; stack, pot and balance stay as they are until the server's answer reaches
// SetChipBettingResult.
void BlackjackPlayer::AskToBet(bj::TCHIP_BET_BUTTONTYPE type) {
  const bj::ChannelConfig* channel = SceneRoot->Data.Channel();
  if (!IsMyPlayer() || !IsSeat || !SceneRoot->IsBettingStart || !channel) return;
  Ref<BlackjackChipButton> chip = SceneRoot->CurrentChipBtn;
  if (!chip) return ShowNotEnoughGold();
  // Doubling has no stack of its own, so it is measured by the main bet; without the mapping
  // StackOf would return null here.
  int64_t placed = StackOf(type == TBUTTON_TYPE_X2 ? TBUTTON_TYPE_MAIN_BET : type)->chipCostSum;
  // A maxBet of -1 means no limit. Only what is already placed counts: with a limit of 1000, a
  // press at 900 still goes out, and one at 1000 shows the notice.
  if (channel->maxBet != -1 && placed >= channel->maxBet) return ShowMaxBetEnd();

  // For doubling and for the max chip the amount sent is 0; the type or the last flag tells the
  // server what is meant.
  if (type == TBUTTON_TYPE_X2) return Request_BJChipBetting(0, type, SeatNum, false);
  if (!chip->isMax) return Request_BJChipBetting(chip->chipVal(), type, SeatNum, false);
  // The minimum is checked only for the max chip, and not for 21+3. Other chips go out with their
  // own value.
  if (type != TBUTTON_TYPE_21PLUS3SIDE_BET && PlayerInfo().chips < channel->minBet)
    return ShowNotEnoughGold();
  Request_BJChipBetting(0, type, SeatNum, true);
}

// The chips stay on the table until the server confirms and ResetBets clears them.
void BlackjackPlayer::OnClickMainBetCancel() {
  if (SceneRoot->IsBettingStart && IsMyPlayer() && MadeBet())
    Request_BJChipBetting(0, TBUTTON_TYPE_RESET, SeatNum, false);
}

void BlackjackPlayer::OnClickMPBetCancel() {
  if (SceneRoot->IsBettingStart && IsMyPlayer() && sideBetChipInfo.chipCostSum > 0)
    Request_BJChipBetting(0, TBUTTON_TYPE_SIDE_RESET, SeatNum, false);
}

void BlackjackPlayer::Request_BJChipBetting(int64_t chips, bj::TCHIP_BET_BUTTONTYPE type, int seat,
                                            bool isMaxBet) {
  SceneRoot->Request_BJChipBetting(chips, type, seat, isMaxBet);
}

// --- what the server has accepted ---------------------------------------------------------------

void BlackjackPlayer::SetChipBettingResult(bj::TCHIP_BET_BUTTONTYPE type, int64_t chips,
                                           const bj::PlayerInfo& after, bool /*isAddBet*/,
                                           bool isAutoBet) {
  // Resets have no stack, so they must branch off before the StackOf test below, which would drop
  // them.
  if (type == TBUTTON_TYPE_RESET || type == TBUTTON_TYPE_SIDE_RESET) return ResetBets(type, after);
  if (type == TBUTTON_TYPE_X2) type = TBUTTON_TYPE_MAIN_BET;
  if (!StackOf(type)) return;
  // Comes before the chips: GuideAfterBet asks MadeBet(), and ThrowChips changes the stack at
  // once.
  if (IsMyPlayer()) GuideAfterBet(type, isAutoBet);
  ThrowChips(type, chips);
}

void BlackjackPlayer::GuideAfterBet(bj::TCHIP_BET_BUTTONTYPE type, bool isAutoBet) {
  if (type == TBUTTON_TYPE_SIDE_BET) return HideAll(GuidePPBetEffect, BetPPNormal);
  if (type == TBUTTON_TYPE_21PLUS3SIDE_BET) return HideAll(Guide21Plus3Effect, Bet21Plus3Normal);
  // After a bet made by hand on the owner's seat, the guide moves on to the player's other seats
  // that have no bet yet. Automatic bets don't call for this.
  if (IsOwnerSeat() && !isAutoBet)
    for (const auto& seat : SceneRoot->MySeats())
      if (!seat->MadeBet()) seat->SetBetGuide(true);
  // Has to follow the loop, which may have turned on the guide of this seat too.
  SetBetGuide(false);
  if (!SceneRoot->IsBettingStart) return;
  ShowAll(btnBetX2);
  // Past this point only while MadeBet() is still false, so further chips don't bring the side bet
  // guides back.
  if (MadeBet()) return;
  const Kavrin::ChannelCriterion& rules = SceneRoot->Data.bljChannelCriterion;
  ActiveSideBetGuide(rules.sidePotInfo.use, rules.sidePot21Plus3Info.use);
  if (rules.sidePotInfo.use) HideAll(BetPPNormal);
  if (rules.sidePot21Plus3Info.use) HideAll(Bet21Plus3Normal);
}

// The bet and the balance change at once; the chips follow, one a frame.
void BlackjackPlayer::ThrowChips(bj::TCHIP_BET_BUTTONTYPE type, int64_t amount) {
  // The delay counts the chips: three of them wait 0, 1 and 2 frames. The values are taken from
  // the balance one by one, while the number on screen changes only as a chip takes off.
  for (int delay = 0; int64_t value : ChipsFor(amount)) {
    Ref<BlackjackChip> chip = AllocChip(value);
    chip->betType = type;
    chip->object->SetPosition(playerImage->object->Position());
    // The stack counts a chip before it lands, so chipCostSum is the accepted bet and not what
    // lies in the pot.
    SpotOf(type).stack->Add(chip);
    SetBalance(PlayerInfo().chips - value);
    // Kept in the chip so that DeallocChip can stop a take-off that is still waiting for its
    // frame.
    chip->takeOff = StartRoutine(Proc_AddChip(chip, delay++));
  }
}

Routine BlackjackPlayer::Proc_AddChip(Ref<BlackjackChip> chip, int delayFrames) {
  while (delayFrames-- > 0) co_await EndOfFrame();
  // The target is looked up at take-off and not when the chip was allocated, as the pot may have
  // changed during the delay.
  Tween::Move(chip->object, GetPotPos(*chip)->Position(), 0.2)
      .SetId(kFlightId)
      .OnComplete(this, [this, chip] { TweenAddChipComplete(chip); });
  ShowBalance(PlayerInfo().chips);
  if (IsMyPlayer()) SceneRoot->UpdateBettingButtons();
}

void BlackjackPlayer::TweenAddChipComplete(Ref<BlackjackChip> chip) {
  Spot spot = SpotOf(chip->betType);
  // The sum covers the whole stack, chips still in flight included, so the sign can run ahead of
  // the pot. The insurance amount is shown by Proc_InsuranceDecideResult instead.
  if (chip->betType != TBUTTON_TYPE_NONE) spot.ShowAmount(spot.stack->chipCostSum);
  // The chip goes back to the pool only after this, because AddCoin reads its value and may change
  // it.
  spot.pot->AddCoin(*chip);
  DeallocChip(chip);
}

// Chips in flight go first: one that landed later would put itself into the emptied pot and show
// the sign again.
void BlackjackPlayer::ClearBet(bj::TCHIP_BET_BUTTONTYPE type) {
  for (const Ref<SceneObject>& flying : chipPool->GetActiveChildList())
    if (auto chip = flying->GetComponent<BlackjackChip>(); chip->betType == type) DeallocChip(chip);
  SpotOf(type).Clear();
}

void BlackjackPlayer::ClearBets() {
  for (auto type : {TBUTTON_TYPE_MAIN_BET, TBUTTON_TYPE_SIDE_BET, TBUTTON_TYPE_21PLUS3SIDE_BET,
                    TBUTTON_TYPE_NONE})
    ClearBet(type);
  HideBettingAids();
  HideAll(maxBetEnd);
  ShowAll(BetPPNormal);
  SetShown(Bet21Plus3Normal, SceneRoot->Data.bljChannelCriterion.sidePot21Plus3Info.use);
}

void BlackjackPlayer::ResetBets(bj::TCHIP_BET_BUTTONTYPE type, const bj::PlayerInfo& after) {
  // A full reset also takes away 21+3 and insurance, while a side reset leaves the main bet and
  // 21+3 in place.
  if (type == TBUTTON_TYPE_RESET)
    ClearBets();
  else
    ClearBet(TBUTTON_TYPE_SIDE_BET);
  // The answer may describe another player than the one in this seat; then only the chips are
  // cleared and the balance is left alone.
  if (after.playerId == PlayerInfo().playerId) {
    SceneRoot->Data.UpdatePlayerInfo(after);
    ShowBalance(after.chips);
    // The lobby may have told it without the stakes.
    if (IsMyPlayer()) Mediator::SetCoin(after.chips);
  }
  if (!IsMyPlayer()) return;
  SceneRoot->UpdateBettingButtons();
  // After a side reset the main bet still stands, so the bet guide and automatic betting are not
  // touched.
  if (type != TBUTTON_TYPE_RESET) return;
  SetBetGuide(IsOwnerSeat());
  SceneRoot->autoBettingAutoButton->SetOn(false);
}

// --- chips --------------------------------------------------------------------------------------

Ref<BlackjackChip> BlackjackPlayer::AllocChip(int64_t value) {
  // Only the value is set here. ThrowChips and SumChangeChip set betType themselves, since
  // ClearBet finds its chips by it.
  auto chip = chipPool->AllocPooledObject()->GetComponent<BlackjackChip>();
  chip->SetChip(value);
  return chip;
}

void BlackjackPlayer::DeallocChip(Ref<BlackjackChip> chip) {
  // Take-off and flight must end before the chip returns to the pool, or they would go on moving
  // it in its next use and land it a second time.
  chip->takeOff.Stop();
  Tween::KillOf(chip->object);
  chipPool->DeallocPooledObject(chip->object);
}

// Counts the active chips of the pool, so those still waiting for take-off are included.
bool BlackjackPlayer::HasFlyingChips() const { return chipPool->GetActiveChildNum() > 0; }

// Aims at the stack for the chip's own image, or at the pot as a whole if there is no such stack.
Ref<SceneObject> BlackjackPlayer::GetPotPos(const BlackjackChip& chip) {
  Ref<BljCoinPot> pot = SpotOf(chip.betType).pot;
  Ref<ObjectPool> stack = ItemAt(pot->pot, chip.Image_BctCoin->_index);
  return stack ? stack->object : pot->object;
}

// The chips don't fly here. Each is borrowed only to carry its value through AddCoin, so that full
// stacks are turned into higher chips as usual.
void BlackjackPlayer::FillPot(BljCoinPot& pot, int64_t amount) {
  for (int64_t value : ChipsFor(amount)) {
    Ref<BlackjackChip> chip = AllocChip(value);
    pot.AddCoin(*chip);
    DeallocChip(chip);
  }
}

// Replaces the chips of a stack by the set that ChipsFor gives for their sum. The amount of the
// bet stays the same.
void BlackjackPlayer::SumChangeChip(BlackjackChipStackInfo& stack) {
  if (stack.chipList.empty()) return;
  // Read first, because the front chip is about to go back to the pool.
  Vec3 bottom = stack.chipList.front()->object->Position();
  for (const auto& chip : stack.chipList)
    if (chip->betType == stack.betType) DeallocChip(chip);  // else it serves another bet by now
  // Clear() resets the sum, so it is saved before.
  int64_t amount = stack.chipCostSum;
  stack.Clear();
  for (int64_t value : ChipsFor(amount)) {
    Ref<BlackjackChip> chip = AllocChip(value);
    chip->betType = stack.betType;
    // Count() grows with each Add, so the chips lie 0, 4, 8 and so on above the bottom.
    chip->object->SetPosition(bottom + Vec3{0, 4 * static_cast<float>(stack.Count()), 0});
    stack.Add(chip);
  }
}

// --- guides and notices -------------------------------------------------------------------------

void BlackjackPlayer::InteractableMainBet(bool interactable) {
  btnMainBet->interactable = interactable;
}

void BlackjackPlayer::InteractablePPBet(bool interactable) {
  btnSideBet->interactable = interactable;
}

void BlackjackPlayer::SetBetGuide(bool show) {
  HideAll(betGuide);
  // A request to show the guide outside the betting time leaves it hidden.
  if (show && SceneRoot->CurGameState == TBLACKJACKT_GAME_STATE_BETTIME) ShowAll(betGuide);
}

void BlackjackPlayer::ActiveSideBetGuide(bool perfectPair, bool plus3) {
  SetShown(GuidePPBetEffect, perfectPair);
  SetShown(Guide21Plus3Effect, plus3);
}

void BlackjackPlayer::ActiveSideBetWithChannelCheck() {
  const Kavrin::ChannelCriterion& rules = SceneRoot->Data.bljChannelCriterion;
  ImgPPBet->SetEnabled(rules.sidePotInfo.use);
  Img21Plust3->SetEnabled(rules.sidePot21Plus3Info.use);
}

void BlackjackPlayer::HideBettingAids() {
  HideAll(btnBetX2, betX2NotEnoughGold, OverBetNoti);
  ActiveSideBetGuide(false, false);
}

void BlackjackPlayer::ShowBetComplete() {
  HideAll(btnBetX2, betGuide);
  ShowAll(BetCompleteMark);
}

void BlackjackPlayer::ShowMaxBetEffect(bool show) { SetShown(MaxBetEffect, show); }
void BlackjackPlayer::ShowAllInBetEffect(bool show) { SetShown(AllInBetEffect, show); }

Routine BlackjackPlayer::Flash(Ref<SceneObject> notice) {
  // A notice already on screen keeps its first second; further calls neither prolong it nor hide
  // it early.
  if (IsShown(notice)) co_return;
  ShowAll(notice);
  co_await Seconds(1);
  HideAll(notice);
}

}  // namespace client
