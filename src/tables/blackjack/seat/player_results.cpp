// How the money of a seat moves: side bets, even money, insurance, surrender and the result.
#include "app/data/mediator.h"
#include "engine/ui/layout.h"
#include "features/profile/avatar.h"
#include "tables/blackjack/cards/blackjack_dealer.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/small_controls.h"
#include "tables/blackjack/seat/blackjack_player.h"
#include "tables/blackjack/seat/blj_coin_pot.h"
#include "tables/blackjack/views/notice_boards.h"

namespace client {

using namespace blackjack;

namespace {

// The first and the last entry about that seat; null: none.
template <class Entry>
const Entry* EntryOf(const std::vector<Entry>& entries, int seat) {
  // The pointer leads into the message's own list, so it is good only as long as the message is
  // held and unchanged.
  auto found = std::ranges::find(entries, seat, &Entry::seatNum);
  return found == entries.end() ? nullptr : &*found;
}
template <class Entry>
const Entry* LastEntryOf(const std::vector<Entry>& entries, int seat) {
  // Searches from the end, so of several entries for a seat the latest counts.
  auto found = std::ranges::find(entries.rbegin(), entries.rend(), seat, &Entry::seatNum);
  return found == entries.rend() ? nullptr : &*found;
}

// Waits for a pay-out begun with AddCoinAtResult, and passes at once if none is running.
auto WhileStacking(Ref<BljCoinPot> pot) {
  return While([pot] { return pot->doingResultAni; });
}

}  // namespace

// --- moving money -------------------------------------------------------------------------------

Ref<SceneObject> BlackjackPlayer::PlayerSide() const {
  return playerImage->object->Parent()->Parent();
}

// Only a copy flies and the pot keeps its chips, so the same pot can be sent to two places.
void BlackjackPlayer::SendCopy(const BljCoinPot& pot, Ref<SceneObject> target) {
  Ref<SceneObject> pile = pot.CopyCoinPotObj();
  pile->SetParent(target, true);
  Tween::Move(pile, target->Position(), CoinMoveTime);
  pile->Destroy(CoinMoveTime);  // also if its flight is stopped
}

void BlackjackPlayer::MoveMoney(Ref<BljCoinPot> pot, Ref<SceneObject> target) {
  SendCopy(*pot, target);
  pot->ClearCoin();
}

void BlackjackPlayer::MoveMoney(int potIndex, Ref<SceneObject> target) {
  MoveMoney(ItemAt(coinPot, potIndex), target);
}

Routine BlackjackPlayer::FadeOutChip(Ref<BljCoinPot> pot) {
  auto grids = pot->object->GetComponentsInChildren<GridLayoutGroup>();
  auto chips = pot->object->GetComponentsInChildren<ChipSetter>();
  std::vector<Vec3> places;
  // An active grid would pull the rising chips back into their cells.
  for (const auto& grid : grids) grid->SetEnabled(false);
  for (const auto& chip : chips) {
    Vec3 place = places.emplace_back(chip->object->LocalPosition());
    Tween::LocalMoveY(chip->object, place.y + 70, CoinMoveTime);
    Tween::Color(chip->bctImage, {1, 1, 1, 0}, CoinMoveTime);
  }
  // An empty pot takes no time.
  if (!chips.empty()) co_await Seconds(CoinMoveTime);
  // The chips are used again.
  for (size_t i = 0; i < chips.size(); ++i) chips[i]->object->SetLocalPosition(places[i]);
  // Switched on again only after the chips are back in place. Their colour stays transparent until
  // ShowChip sets it.
  for (const auto& grid : grids) grid->SetEnabled(true);
  pot->ClearCoin();
}

// --- side bets ----------------------------------------------------------------------------------

void BlackjackPlayer::ShowSideBettingResult(Msg<bj::BlackJackCardDeal_Ntf> deal) {
  procScript->AddProc(STEP(Proc_SideBettingResult), deal);
}

// Prizes are announced one after the other, then both bets are settled together, and what was won
// goes to the player once the pay-outs are stacked.
Routine BlackjackPlayer::Proc_SideBettingResult(Msg<bj::BlackJackCardDeal_Ntf> deal) {
  const auto* pair = LastEntryOf(deal->sideBetResultList, SeatNum);
  const auto* plus3 = LastEntryOf(deal->sideBet21Plus3ResultList, SeatNum);
  // Without 21+3 in the channel its entry is ignored, so neither prize nor loss is shown.
  if (!SceneRoot->Data.bljChannelCriterion.sidePot21Plus3Info.use) plus3 = nullptr;
  bool winsPair = pair && ShowPairPrize(*pair);
  if (winsPair) co_await Seconds(SideBetPrizeTime);
  bool winsPlus3 = plus3 && Show21Plus3Prize(plus3->eJokbo);
  if (winsPlus3) co_await Seconds(SideBetPrizeTime);

  // A seat without an entry for a bet keeps that bet as it is.
  if (pair) SettleSideBet(TBUTTON_TYPE_SIDE_BET, winsPair, pair->sideBetGainChip);
  if (plus3) SettleSideBet(TBUTTON_TYPE_21PLUS3SIDE_BET, winsPlus3, plus3->sideBetGainChip);
  // Waiting for the pots in turn ends with the slowest of them, so no pot is sent off half
  // stacked.
  for (const auto& pot : coinPot) co_await WhileStacking(pot);
  co_await Seconds(1);

  auto collect = [this](bj::TCHIP_BET_BUTTONTYPE type, int64_t gain) {
    Spot spot = SpotOf(type);
    MoveMoney(spot.pot, PlayerSide());
    // The stake left the balance when it was placed, so it comes back with the gain: a stake of
    // 100 with a gain of 600 adds 700. The new balance is shown only after the chips have moved.
    SetBalance(PlayerInfo().chips + spot.stack->chipCostSum + gain);
  };
  if (winsPair) collect(TBUTTON_TYPE_SIDE_BET, pair->sideBetGainChip);
  if (winsPlus3) collect(TBUTTON_TYPE_21PLUS3SIDE_BET, plus3->sideBetGainChip);
  co_await Seconds(0.5);
  ShowBalance(PlayerInfo().chips);
  HideAll(sideBetSign, Side21Plus3BetSign);
  SpotOf(TBUTTON_TYPE_SIDE_BET).pot->ClearCoin();
  procScript->DoneProc();
}

bool BlackjackPlayer::ShowPairPrize(const bj::GameResultSideBet& result) {
  auto show = [this](void (NoticePerfectPair::*onBoard)(), Ref<SceneObject> effect,
                     std::string_view sound) {
    // The board is for the own player, while effect and sound follow for other seats too.
    if (IsMyPlayer()) (*SceneRoot->NoticePerfectPair.*onBoard)();
    effect->SetPosition(ImgPPBet->object->Position());
    ShowAll(effect);
    PlayFx(sound);
  };
  if (result.bMPBetPrize) show(&NoticePerfectPair::ShowMP, PPMixEffect, "FX_BJ_side_betx6");
  if (result.bCPBetPrize) show(&NoticePerfectPair::ShowCP, PPColorEffect, "FX_BJ_side_betx12");
  if (result.bPPBetPrize) show(&NoticePerfectPair::ShowPP, PPPerfectEffect, "FX_BJ_side_betx25");
  // The three flags are independent: each one set shows its own effect, and one is enough for a
  // win.
  return result.bMPBetPrize || result.bCPBetPrize || result.bPPBetPrize;
}

bool BlackjackPlayer::Show21Plus3Prize(bj::EBlackJack21Plus3Jokbo jokbo) {
  // Comes before the test, so the board is also told of a hand without a prize.
  if (IsMyPlayer()) SceneRoot->Notice21Plus3->ShowJokbo(jokbo);
  if (static_cast<int>(jokbo) < 1) return false;
  // The order has to follow the enum, which starts at 1 for the straight flush: 5 picks the pair
  // flush.
  std::array effects = {StraightFlushEffect, TreeOfKindEffect, StraightEffect, FlushEffect,
                        PairFlushEffect};
  ShowAll(Made21Plus3Effect, ItemAt(effects, static_cast<int>(jokbo) - 1));
  Dealer->Show21Plus3MadeEffect();
  return true;
}

void BlackjackPlayer::SettleSideBet(bj::TCHIP_BET_BUTTONTYPE type, bool isWon, int64_t gain) {
  Spot spot = SpotOf(type);
  spot.change->object->SetPosition(spot.sign->object->Position());
  // A win shows the gain alone and a loss the stake as a negative number.
  spot.change->SetChangeChip(isWon ? gain : -spot.stack->chipCostSum);
  if (isWon) {
    // The stake already lies in the pot, so only the gain is added. The sign shows both: 100 and
    // 600 make 700.
    spot.pot->AddCoinAtResult(gain);
    spot.ShowAmount(spot.stack->chipCostSum + gain);
  } else {
    StartRoutine(FadeOutChip(spot.pot));
    HideAll(spot.sign);
  }
}

// --- even money, insurance and surrender --------------------------------------------------------

void BlackjackPlayer::ShowEvenMoneyResult(Decision decision) {
  // Decisions for other seats and refusals are dropped here, before a step is queued.
  if (decision.seatNum == SeatNum && decision.result >= 1)
    procScript->AddProc(STEP(Proc_EvenMoneyResult), decision);
}

Routine BlackjackPlayer::Proc_EvenMoneyResult(Decision decision) {
  Spot spot = SpotOf(TBUTTON_TYPE_MAIN_BET);
  // From now on the steps of the game result pass over this seat's main bet, which is paid out
  // here.
  IsEvenMoney = true;
  spot.pot->AddCoinAtResult(decision.amount);
  co_await WhileStacking(spot.pot);
  co_await Seconds(CoinMoveTime + 0.1);
  // Both numbers include the stake: 100 won on a stake of 100 shows 200.
  spot.change->SetChangeChip(decision.amount + spot.stack->chipCostSum);
  spot.ShowAmount(decision.amount + spot.stack->chipCostSum);
  MoveMoney(spot.pot, PlayerSide());
  co_await Seconds(CoinMoveTime + 0.1);
  ShowBalance(decision.chips);
  HideAll(spot.sign);
  procScript->DoneProc();
}

void BlackjackPlayer::ShowInsuranceDecideResult(Decision decision) {
  if (decision.seatNum == SeatNum && decision.result == 1)
    procScript->AddProc(STEP(Proc_InsuranceDecideResult), decision);
}

Routine BlackjackPlayer::Proc_InsuranceDecideResult(Decision decision) {
  Spot spot = SpotOf(TBUTTON_TYPE_NONE);
  // Adds the chips to the insurance stack and takes them from the balance. The landing chips leave
  // the sign alone for this bet, so the amount is set below.
  ThrowChips(TBUTTON_TYPE_NONE, decision.amount);
  co_await Seconds(0.5);
  spot.ShowAmount(decision.amount);
  spot.sign->object->SetPosition(spot.pot->object->Position());
  if (IsOwnerSeat()) money->text = MoneyText(decision.chips);
  procScript->DoneProc();
}

void BlackjackPlayer::ShowInsuranceResult(int64_t change) {
  procScript->AddProc(STEP(Proc_InsuranceResult), change);
}

Routine BlackjackPlayer::Proc_InsuranceResult(int64_t change) {
  Spot spot = SpotOf(TBUTTON_TYPE_NONE);
  spot.change->object->SetPosition(spot.sign->object->Position());
  // Anything below 1 is a loss: the stake is shown as negative and the pot goes to the dealer.
  // Otherwise the stake counts in: a change of 100 on a stake of 50 shows 150.
  if (change < 1) {
    spot.change->SetChangeChip(-spot.stack->chipCostSum);
    MoveMoney(spot.pot, Dealer->object);
    co_await Seconds(CoinMoveTime);
  } else {
    spot.change->SetChangeChip(change + spot.stack->chipCostSum);
    spot.pot->AddCoinAtResult(change);
    co_await WhileStacking(spot.pot);
    HideAll(spot.sign);
    MoveMoney(spot.pot, PlayerSide());
    co_await Seconds(0.5);
  }
  // Empties the insurance stack as well and hides its sign, which the losing branch leaves on.
  ClearBet(TBUTTON_TYPE_NONE);
  ShowBalance(PlayerInfo().chips);
  procScript->DoneProc();
}

void BlackjackPlayer::SurrenderMoveChip() { procScript->AddProc(STEP(Proc_SurrenderMoveChip)); }

Routine BlackjackPlayer::Proc_SurrenderMoveChip() {
  Spot spot = SpotOf(TBUTTON_TYPE_MAIN_BET);
  Deck(0)->SetDimCard(true);
  co_await Seconds(SurrenderAniTime);
  // Whole chips only: a stake of 101 gives a half of 50.
  int64_t half = spot.stack->chipCostSum / 2;
  spot.ShowAmount(half);
  spot.change->SetChangeChip(-half);
  spot.pot->ClearCoin();
  // The pot is rebuilt with half of the stake. That pile is then sent twice, as a copy to the
  // player and as the pot itself to the dealer.
  FillPot(*spot.pot, half);
  co_await NextFrame();
  // Has to come before MoveMoney, which empties the pot.
  SendCopy(*spot.pot, PlayerSide());
  MoveMoney(spot.pot, Dealer->object);
  co_await Seconds(CoinMoveTime);
  HideAll(spot.sign);
  // Only the number on screen changes; the balance itself is set by Proc_ShowGainChip.
  ShowBalance(PlayerInfo().chips + half);
  procScript->DoneProc();
}

// --- the result ---------------------------------------------------------------------------------

void BlackjackPlayer::ShowWinResult(const std::vector<bj::GameResultMainBet>& results) {
  procScript->AddProc(STEP(Proc_WinResult), results);
}

// Takes the list by value, because the routine runs after the call that queued it and a reference
// could outlive its list.
Routine BlackjackPlayer::Proc_WinResult(std::vector<bj::GameResultMainBet> results) {
  HideAll(MaxBetEffect, AllInBetEffect);
  for (const bj::GameResultMainBet& result : results)
    if (auto deck = Deck(result.bundleIndex);
        deck && result.seatNum == SeatNum && !IsEvenMoney && !IsSurrender)
      deck->SetResult(result.nWinResult, result.NCardCharli > 1);
  procScript->DoneProc();
  // Nothing is awaited here; this statement is what makes the function a coroutine.
  co_return;
}

// The last notice about chips above the limit has the last word, if it came after the result. The
// balances of earlier ones are out of date; only their limit still holds.
int64_t BlackjackPlayer::FinalBalance(const bj::GameResultUserInfo& result) const {
  // With 1200 in the result, an earlier notice with a limit of 1000 gives 1000. If a later one
  // says 900, that replaces it. A limit of 0 or less is ignored.
  int64_t balance = result.chips;
  for (size_t i = 0; i < SceneRoot->OverMoneyList.size(); ++i) {
    const Kavrin::OverMoney_InGame_Ntf& notice = *SceneRoot->OverMoneyList[i];
    if (notice.pid != PlayerInfo().playerId) continue;
    if (i >= SceneRoot->overMoneyBeforeResult)
      balance = notice.gold;
    else if (notice.limitGold > 0)
      balance = std::min(balance, notice.limitGold);
  }
  return balance;
}

// Sets the coins at once, without waiting for the queued steps that show them.
void BlackjackPlayer::TakeFinalBalance(const bj::BlackJackGameResult_Ntf& result) const {
  const bj::GameResultUserInfo* own = EntryOf(result.userInfos, SeatNum);
  if (own && IsMyPlayer()) Mediator::SetCoin(FinalBalance(*own));
}

void BlackjackPlayer::ShowGainChip(Msg<bj::BlackJackGameResult_Ntf> result) {
  procScript->AddProc(STEP(Proc_ShowGainChip), result);
}

Routine BlackjackPlayer::Proc_ShowGainChip(Msg<bj::BlackJackGameResult_Ntf> result) {
  const bj::GameResultUserInfo* own = EntryOf(result->userInfos, SeatNum);
  // Seats with even money or a surrender take their balance here too; only the pay-out on the main
  // bet is skipped for them.
  if (own) SetBalance(FinalBalance(*own));
  if (own && !IsEvenMoney && !IsSurrender) {
    Spot spot = SpotOf(TBUTTON_TYPE_MAIN_BET);
    // Kept in the seat for Proc_GameResult, which must run after this step.
    GetTotalChip = 0;
    // Adds up the hands of a split: 200 and -100 make 100. The chips are stacked for the sum and
    // not for each hand.
    for (const bj::GameResultMainBet& hand : own->mainBetgResultList)
      GetTotalChip += hand.ResultChip;
    if (GetTotalChip > 0) {
      spot.pot->AddCoinAtResult(GetTotalChip);
      if (IsMyPlayer()) PlayFx("FX_BJ_win_user");
      spot.ShowAmount(spot.stack->chipCostSum + GetTotalChip);
    }
    co_await WhileStacking(spot.pot);
  }
  // Outside the condition, so the step is also reported as done for a seat without an entry.
  procScript->DoneProc();
}

void BlackjackPlayer::ShowGameResult(Msg<bj::BlackJackGameResult_Ntf> result) {
  procScript->AddProc(STEP(Proc_GameResult), result);
}

Routine BlackjackPlayer::Proc_GameResult(Msg<bj::BlackJackGameResult_Ntf> result) {
  const bj::GameResultUserInfo* own = EntryOf(result->userInfos, SeatNum);
  if (own && !IsEvenMoney && !IsSurrender) {
    Spot spot = SpotOf(TBUTTON_TYPE_MAIN_BET);
    spot.change->SetChangeChip(GetTotalChip);
    // A total of 0 gives the stake back, so it goes to the player as a win does; only a loss fades
    // away.
    if (GetTotalChip >= 0)
      MoveMoney(spot.pot, PlayerSide());
    else
      StartRoutine(FadeOutChip(spot.pot));
    co_await Seconds(CoinMoveTime);
    // Worked out again and not remembered, so a notice about the limit that arrived since the last
    // step still counts.
    ShowBalance(FinalBalance(*own));
    co_await WaitForEnd(spot.change->animator);
    HideAll(spot.sign);
    co_await Seconds(1);
    // The sum over all seats of one owner is shown once, at the owner's own seat.
    if (IsOwnerSeat()) co_await ShowTotalChange(result);
  }
  procScript->DoneProc();
}

Routine BlackjackPlayer::ShowTotalChange(Msg<bj::BlackJackGameResult_Ntf> result) {
  int64_t total = 0;
  // Takes in the seats that name this one as their owner: changes of 300 and -100 show 200.
  for (const bj::GameResultUserInfo& user : result->userInfos)
    if (user.ownerSeatNum == SeatNum) total += user.changeChips;
  totalChangeGold->SetChangeChip(total, true);
  co_await WaitForEnd(totalChangeGold->animator);
  HideAll(totalChangeGold);
}

}  // namespace client
