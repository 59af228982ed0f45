/*
 * Puts the chips of a bet or a pay-out on a betting spot. A coin, an amount split into the
 * channel's chips, or a pay-out routine leads to ShowChip, which shows one chip and plays its
 * sound. doingResultAni is true while a pay-out is being stacked, so others can wait for its end.
 */
#include "tables/blackjack/seat/blj_coin_pot.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "tables/base/chip_setter.h"
#include "tables/blackjack/blackjack_game_scene_root.h"

namespace client {

FIELDS(BljCoinPot)

namespace {

// The highest first; empty where the channel is unknown.
std::vector<int64_t> BetChipsOfRoom() {
  std::vector<int64_t> values;
  Ref<BlackjackGameSceneRoot> table = Managers::Context().BlackjackScene();
  if (!table) return values;
  const bj::ChannelConfig* channel = table->Data.Channel();
  if (!channel) return values;
  // A chip of 0 would keep the inner loop of AddCoinInPotByValue from ending.
  for (const auto& chip : channel->betChip.betChipInfos)
    if (chip.value > 0) values.push_back(chip.value);
  std::ranges::sort(values, std::greater());
  return values;
}

}  // namespace

void BljCoinPot::ShowChip(int64_t chipValue, bool playFall) {
  Ref<ChipSetter> chip = PutChip(chipValue);
  if (!chip) return;
  // FadeOutChip leaves the chips transparent and they are used again, so the colour is restored
  // here.
  chip->bctImage->color = {1, 1, 1, 1};
  Managers::Sound().PlaySFXFromBundle("blackjack/blackjack_sounds",
                                      playFall ? "FX_BJ_BJ_chip_more" : "FX_BJ_BJ_chip_one");
  if (!playFall) return;
  chip->PlayResultAni();
  SortCoinPot();
}

void BljCoinPot::AddCoinInPot(const ChipSetter& coin, bool playFall) {
  ShowChip(coin.coinVal, playFall);
}

void BljCoinPot::AddCoin(ChipSetter& coin) {
  if (int64_t value = Consolidate(coin.coinVal); value != coin.coinVal) coin.SetChip(value);
  AddCoinInPot(coin, false);
  SortCoinPot();
}

void BljCoinPot::AddCoinInPotByValue(int64_t value) {
  // Takes the largest chips first: with chips of 500 and 100, 1200 becomes two of 500 and two of
  // 100. What is below the smallest chip is not shown.
  for (int64_t chipValue : BetChipsOfRoom())
    for (; value >= chipValue; value -= chipValue) ShowChip(Consolidate(chipValue), false);
  SortCoinPot();
}

Routine BljCoinPot::StackPayOut(int64_t value) {
  doingResultAni = true;
  co_await PayOutByDigits(value, [this](int64_t chipValue) { ShowChip(chipValue, true); });
  doingResultAni = false;
}

void BljCoinPot::SortCoinPot() { ArrangeChipStacks(pot); }

}  // namespace client
