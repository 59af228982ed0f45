/*
 * Collects the chips that land on a betting spot and shows them as stacks, seat by seat. A landed
 * chip goes to the seat's MoneyReceiver, which counts it, tells the scene and its handler, and
 * hands it to the CoinPot. The pot puts up a chip of its own and reads the receiver's total back
 * to see whether the maximum bet is reached. Pay-outs skip the receiver and fall straight into the
 * pot, with startResultAni raised meanwhile.
 */
#include "tables/baccarat/chips/bet_spot.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "app/ui/object_pool.h"
#include "tables/baccarat/baccarat_common.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/baccarat/seats/bct_user.h"
#include "tables/base/chip_setter.h"

namespace client {

using namespace baccarat;

FIELDS(CoinPot, seatNum, moneyReceiver)
FIELDS(MoneyReceiver, coinPot)
FIELDS(Chips_Position, chipPosision)
FIELDS(Bet_ContentsMoney, money, bg)

// --- the pot ------------------------------------------------------------------------------------

void CoinPot::AddCoinInPot(const ChipSetter& coin, bool playSound, bool resultFall) {
  ShowChip(coin.coinVal, playSound, resultFall);
}

void CoinPot::AddCoin(const ChipSetter& coin) { ShowChip(Consolidate(coin.coinVal), true, false); }

void CoinPot::ShowChip(int64_t value, bool playSound, bool resultFall) {
  Ref<ChipSetter> chip = PutChip(value);
  if (!chip) return;
  Ref<BaccarratGameSceneRoot> table = TableRoot();
  if (resultFall) {
    if (playSound) PlayFx("fx_chip_b");
    chip->PlayResultAni();
  } else {
    PlayFx("fx_chip_a");
    // The total comes from the receiver, not from the chips in this pot, so it has to be up to
    // date before a chip is shown.
    if (table->Data.IsMaxBet(moneyReceiver->totalMoney)) {
      chip->PlayMaxBetEftAni(table->IsMySeat(seatNum));
      ItemAt(table->bct_User, seatNum)->SetMaxBettingEffect(true);
    }
  }
  StartRoutine(CheckMyCoin());
}

Routine CoinPot::CheckMyCoin() {
  if (!TableRoot()->IsMySeat(seatNum)) co_return;
  // All lights go out first, because a chip that was at the bottom may not be there any more.
  for (const Ref<ChipSetter>& chip : object->GetComponentsInChildren<ChipSetter>())
    chip->SetEffectCoinBottom(false);
  co_await EndOfFrame();
  // Tested after the wait, so that a pay-out begun in the same frame also keeps the lights off.
  if (startResultAni) co_return;
  for (const Ref<ObjectPool>& stack : pot)
    if (auto bottom = stack->object->GetComponentInChildren<ChipSetter>())
      bottom->SetEffectCoinBottom(true);
}

void CoinPot::AddCoinInPotByValue(int64_t value) {
  const bct::ChannelConfig* channel = TableRoot()->Data.Channel();
  if (!channel) return;
  std::vector<bct::BetChipConfig> chips = channel->betChip.betChipInfos;
  std::ranges::sort(chips, std::greater(), &bct::BetChipConfig::value);
  // The limit is a hundred of the largest chip: with 100 as the largest, at most 10000 is shown.
  if (!chips.empty()) value = std::min(value, 100 * chips.front().value);  // against a wild amount
  // Largest chips go first: 240 in chips of 100, 25 and 5 becomes two, one and three of them. A
  // rest smaller than the smallest chip isn't shown. The test for a value above 0 keeps a zero
  // chip from looping forever.
  for (const bct::BetChipConfig& chip : chips)
    for (; chip.value > 0 && value >= chip.value; value -= chip.value)
      ShowChip(Consolidate(chip.value), true, false);
}

void CoinPot::AddCoinAtResult(int64_t value, bool playSound) {
  // Raised before the routine starts, so that the light checks of the falling chips already see
  // it.
  startResultAni = true;
  StartRoutine(DropPayOut(value, playSound));
}

Routine CoinPot::DropPayOut(int64_t value, bool playSound) {
  co_await PayOutByDigits(value, [=, this](int64_t chip) { ShowChip(chip, playSound, true); });
  startResultAni = false;
}

Vec3 CoinPot::PlaceFor(const ChipSetter& coin) const {
  // The stack number must be valid, as at() throws on any other.
  return pot.at(StackOf(coin.coinVal))->object->Position();
}

// --- the receiver -------------------------------------------------------------------------------

void MoneyReceiver::Init() {
  // The chips go first, because the count that tells whether there are any is reset on the next
  // line.
  if (totalReceiveChipCount != 0) ClearAllChips();
  targetReceiverChipCount = totalReceiveChipCount = 0;
  totalMoney = 0;
  _ownerSno = 0;
}

void MoneyReceiver::OnDisabled() {
  Init();
  // The handler is dropped here and not in Init, so clearing a seat between rounds keeps it.
  onReceveOneChipHandler = nullptr;
}

void MoneyReceiver::ClearAllChips() {
  // Each place is emptied as its chip is hidden, so no reference to an old chip is left behind.
  for (auto& row : _chips)
    for (Ref<ChipSetter>& chip : row) SetShown(std::exchange(chip, nullptr), false);
}

void MoneyReceiver::CallBackReceiveOneChip(ChipSetter& chip) {
  ++totalReceiveChipCount;
  // This has to come before the pot gets the chip. Otherwise the check for the maximum bet would
  // miss the very chip that reaches it.
  totalMoney += chip.coinVal;
  if (auto root = Managers::Context().SceneRoot) root->object->SendMessage("UpdateBetCoinInfo");
  if (onReceveOneChipHandler) onReceveOneChipHandler(chip);
  if (coinPot) coinPot->AddCoin(chip);
}

// --- the spot -----------------------------------------------------------------------------------

void Chips_Position::ClearCoin(int seat) {
  if (Ref<MoneyReceiver> receiver = ItemAt(chipPosision, seat)) {
    receiver->Init();
    // A seat without a receiver is skipped, but a receiver listed here must have a pot.
    receiver->coinPot->ClearCoin();
  }
}

void Chips_Position::ClearAllSeatCoin() {
  for (int seat = 0; seat < std::ssize(chipPosision); ++seat) ClearCoin(seat);
}

void Chips_Position::Describe(Description& out) { out.HideChildren(); }

void Bet_ContentsMoney::SetMoney(int64_t mine, int64_t total, std::string_view colorMine,
                                 std::string_view colorTotal) {
  // With both amounts below 1 the label is hidden and keeps its old text. Without a stake of the
  // player's own, the total stands alone.
  object->SetActive(mine >= 1 || total >= 1);
  if (mine >= 1)
    money->text = Format("{0}{1}</color>{2}/{3}</color>", colorMine, MoneyText(mine), colorTotal,
                         MoneyText(total));
  else if (total >= 1)
    money->text = Format("{0}{1}</color>", colorTotal, MoneyText(total));
}

}  // namespace client
