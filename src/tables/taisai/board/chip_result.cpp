/*
 * Shows what a round has paid the player: a panel with columns of chips and a number that counts
 * up, then the net result in a popup. CorShowResult leads the sequence and, unless the round is a
 * maximum win, waits for ShowPanel, where BuildColumns fills ChipResultInfoList and DrawColumns
 * lays it out, in that order. Init comes first, as it sets the channel's largest chip and ends a
 * sequence still running.
 */
#include "tables/taisai/board/chip_result.h"

#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/seats/taisai_player.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

FIELDS(TaisaiChipResult, AniRoot, ChipRoot, TxtGetChip, ResultPopup, TxtResultChip,
       ChipPositionIndex, SprSetterArr, WinTierEffectArr)

namespace {

constexpr size_t kMostColumns = 20;
constexpr int kColumnHeight = 10;
// The slots' faces are in the opposite order.
constexpr int64_t ChipUnitList[] = {10'000'000, 1'000'000, 100'000, 10'000, 1'000, 100, 10, 1};

// Counts from the end of the list: 1 gives 8 - 7 - 1 = 0, and 10'000'000 gives 7.
int SlotFaceOf(int64_t unit) {
  return static_cast<int>(std::end(ChipUnitList) - std::ranges::find(ChipUnitList, unit)) - 1;
}

}  // namespace

void TaisaiChipResult::Init() {
  if (!WinTierEffectArr.empty()) {
    SceneObject& effects = *WinTierEffectArr[0]->Parent();
    effects.SetParent(nullptr);
    PlaceUnder(effects, nullptr, {0, 0, 100});
  }
  SetShown(AniRoot, false);
  TxtGetChip->text.clear();
  switch (Board().ChannelConfig.channelCode) {
    case TCHANNEL_CODE_ROOKIE:
    case TCHANNEL_CODE_PRO: maxChip = 100; break;
    case TCHANNEL_CODE_MASTER: maxChip = 1'000; break;
    case TCHANNEL_CODE_GRAND: maxChip = 10'000; break;
    case TCHANNEL_CODE_VIP: maxChip = 100'000; break;
    default: break;
  }
  StopAllRoutines();
  HideResult();
}

Routine TaisaiChipResult::CorShowResult(int64_t getChip) {
  int64_t stake = TableRoot().GetMyPlayer()->TotalBetChip;
  if (Board().IsMaxWin) {
    Board().ShowMaxWin();  // a jackpot's banner takes the place of the pay-out that shows it
    co_await Seconds(2);
  } else {
    // Whole multiples only: 299 for a stake of 100 makes 2 and earns no effect, 300 makes 3 and
    // does. A stake of 0 must not reach the division.
    co_await ShowPanel(getChip, getChip >= 1 && stake >= 1 ? getChip / stake : 0);
  }

  int64_t net = getChip - stake;
  TxtResultChip->color = Board().TxtMyTotalBetChip->color = net < 0 ? kRed : GainColor();
  TxtResultChip->text = SignedMoneyText(net);
  Board().SetMyTotalBettingChip(getChip);
  co_await Seconds(0.5);
  HideResult();
}

Routine TaisaiChipResult::ShowPanel(int64_t getChip, int64_t ratio) {
  SetShown(ItemAt(WinTierEffectArr, ratio >= 10 ? 2 : ratio >= 5 ? 1 : ratio >= 3 ? 0 : -1), true);
  SetShown(AniRoot, true);
  AniRoot->Play("TS_Chip_Result_Start");
  // The last showing left the panel where the popup is.
  AniRoot->object->SetLocalPosition({});
  BuildColumns(getChip);
  DrawColumns();
  co_await CountUp(getChip);

  co_await Seconds(0.2);
  // The end animation starts while this move still runs, but the panel is hidden after 0.6
  // seconds, when it has arrived.
  Tween::LocalMove(AniRoot->object, ResultPopup->LocalPosition(), 0.5);
  co_await Seconds(0.3);
  AniRoot->Play("TS_Chip_Result_End");
  co_await Seconds(0.3);
  SetShown(AniRoot, false);
  ResultPopup->SetActive(true);
}

// What is left after the last column is not drawn.
void TaisaiChipResult::BuildColumns(int64_t amount) {
  ChipResultInfoList.clear();
  // With maxChip 100, an amount of 2'350 becomes 10, 10 and 3 chips of 100, then 5 of 10.
  for (int64_t unit : ChipUnitList)
    while (unit <= maxChip && amount >= unit && ChipResultInfoList.size() < kMostColumns) {
      int64_t count = std::min<int64_t>(kColumnHeight, amount / unit);
      ChipResultInfoList.push_back({unit, static_cast<int>(count)});
      amount -= count * unit;
    }
}

void TaisaiChipResult::DrawColumns() {
  HideAll(ChipPositionIndex, SprSetterArr);
  const int columns = static_cast<int>(ChipResultInfoList.size());
  // The largest chips take the highest column: of four columns the first goes to 3, with slots 30
  // to 39, and the last to 0.
  for (int column = columns; auto [unit, count] : ChipResultInfoList) {
    SetShown(ItemAt(ChipPositionIndex, --column), true);
    for (int i = 0; i < count; ++i)
      ItemAt(SprSetterArr, column * kColumnHeight + i)->Set(SlotFaceOf(unit));
  }
  ChipRoot->SetLocalPosition({columns <= 1   ? 120.f
                              : columns <= 4 ? 80.f
                              : columns <= 6 ? 40.f
                                             : 0,
                              0});
}

Routine TaisaiChipResult::CountUp(int64_t getChip) {
  int64_t step = Board().ChannelConfig.channelCode == TCHANNEL_CODE_VIP ? 10'000 : 1;
  for (float elapsed = 0; elapsed < 0.5f; elapsed += Clock::Delta()) {
    // Grows from nothing to the whole in half a second. The float may lose digits of a large
    // amount, so the exact text is set after the loop.
    auto shown = static_cast<int64_t>(static_cast<float>(getChip) * (2 * elapsed));
    TxtGetChip->text = MoneyText(shown / step * step);
    co_await NextFrame();
  }
  TxtGetChip->text = MoneyText(getChip);
}

void TaisaiChipResult::HideResult() { HideAll(ResultPopup, WinTierEffectArr); }

}  // namespace client::taisai
