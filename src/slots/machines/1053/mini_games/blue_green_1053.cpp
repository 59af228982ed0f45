/*
 * Runs the blue and the green mini game on top of the shared base game. Blue keeps a list of the
 * reels that are still free: Setup builds it, each spin's end rebuilds it from the extras, and the
 * slot machine is told to spin only those. Green spins all the reels around the centre each time,
 * and its display counts the spins while the extras carry the accumulated win.
 */
#include "slots/machines/1053/mini_games/blue_green_1053.h"

#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/1053/slot_machine_1053.h"
#include "slots/machines/1053/util_1053.h"

namespace slots::s1053 {

// --- blue

FIELDS(MiniGameBlueUI1053)
FIELDS(MiniGameBlue1053, ui, sfxAppearHigh, sfxFullHigh)

void MiniGameBlue1053::AddStickySymbol(BaseReel& reel, int symbolID) {
  // Hidden so that it does not show together with the sticky symbol in the same cell.
  reel.GetMainSymbol(0)->object->SetActive(false);
  StickInCell(reel, std::to_string(symbolID));
}

void MiniGameBlue1053::Setup(Ref<SlotMachine1053> owner, MiniGameType type, bool isEnter) {
  Base::Setup(owner, type, isEnter);
  spinOrderList_.clear();
  bool followsAnother = CurrentExtra().miniGameNext == 1;  // whose symbols the extras still list
  for (int index = 0; index < reelGroup->Column(); ++index) {
    BaseReel& reel = *reelGroup->GetReel(index);
    int held = ItemAt(CurrentExtra().blueAppearedHighSymbolReels, index);
    // Restores the symbols held when a running game is entered again. Right after another game
    // they are ignored and the reel starts free.
    if (!followsAnother && held >= NumberOf(HIGH_SYMBOL_ID_LIST.front())) {
      AddStickySymbol(reel, held);
    } else if (index != wildReelIndex) {
      spinOrderList_.push_back(index);
      // A free reel starts on a random low symbol, so it cannot look like one that is held.
      reel.ChangeMainSymbol(0, *DrawOne(LOW_SYMBOL_ID));
    }
  }
}

Routine MiniGameBlue1053::Intro(MiniGameType type, int64_t startCoins, bool isEnter) {
  ui->On(isEnter);
  co_await Base::Intro(type, startCoins, isEnter);
  slotMachine->SetSpinReelIndex(spinOrderList_);
}

Routine MiniGameBlue1053::Outro() {
  ui->Off();
  co_await Base::Outro();
  // Waits for the base outro, so the held symbols stay visible until the game has been hidden.
  RemoveStickySymbols();
}

void MiniGameBlue1053::OnReelLanded(int, BaseReel& reel) {
  if (std::ranges::count(HIGH_SYMBOL_ID_LIST, reel.GetMainSymbol(0)->id) > 0) Play(sfxAppearHigh);
}

void MiniGameBlue1053::MiniGameSpinEnd() {
  spinOrderList_.clear();
  for (int index = 0; index < reelGroup->Column(); ++index) {
    BaseReel& reel = *reelGroup->GetReel(index);
    int held = ItemAt(CurrentExtra().blueAppearedHighSymbolReels, index);
    if (held < 1 && index != wildReelIndex) spinOrderList_.push_back(index);
    // The sticky check keeps a reel held since an earlier spin from getting a second symbol on
    // top.
    if (held >= 1 && !reel.IsStickyMainSymbol(0)) AddStickySymbol(reel, held);
  }
  slotMachine->SetSpinReelIndex(spinOrderList_);
}

Routine MiniGameBlue1053::MiniGameHit(MiniGameWin win) {
  Play(sfxFullHigh);
  winPanel->Reward(CurrentExtra().winMiniGameCoins, win.winDuration, true, true);
  co_await Seconds(win.winDuration);
}

Routine MiniGameBlue1053::ResultEnd(bool isLast) {
  co_await Base::ResultEnd(isLast);
  SlotMachineUtil1053::LoopMainSymbol(
      *reelGroup, [](Symbol& symbol) { symbol.SetVisual(SymbolVisualType::Idle); }, true);
  if (isLast) co_await FinalReward();
}

// --- green

FIELDS(MiniGameGreenUI1053, extraManager, countText)

void MiniGameGreenUI1053::On(bool isEnter) {
  ActiveUI(isEnter);
  const Extra& extra = extraManager->extra;
  // Without a win so far the counter starts at 0; the clamp turns a missing count, read as -1,
  // into 0 as well.
  Count(extra.greenTotalWin < 1 ? 0 : std::max(extra.greenRespinCount, 0));
}

void MiniGameGreenUI1053::Count(int count) {
  count_ = count;
  ShowLabelFor(count);
  countText->text = std::to_string(count);
}

void MiniGameGreenUI1053::Describe(Description& out) {
  out.HideChildren();
  out.Line(Format("Green game, spins played: {0}", count_));
}

FIELDS(MiniGameGreen1053, ui, bigWinDelayTime, sfx5Spin)

Routine MiniGameGreen1053::Intro(MiniGameType type, int64_t, bool isEnter) {
  ui->On(isEnter);
  // Ignores the start coins it is given and opens the panel with the win from the extras, so a
  // resumed game shows what it had.
  co_await Base::Intro(type, CurrentExtra().greenTotalWin, isEnter);
  SpinAllButCentre();
}

Routine MiniGameGreen1053::Outro() {
  ui->Off();
  return Base::Outro();
}

void MiniGameGreen1053::MiniGameSpinStart() {
  ui->Counting();
  // Tested after counting, so the sound belongs to the fifth spin itself.
  if (ui->GetCount() == 5) Play(sfx5Spin);
}

Routine MiniGameGreen1053::MiniGameHit(MiniGameWin win) {
  // Green hands over the accumulated total, not this spin's win.
  RewardWinPanel(CurrentExtra().greenTotalWin, win.winDuration, true);
  // With a popup the count-up is not waited for: after the short delay the popup opens. Otherwise
  // the wait lasts the whole count.
  co_await Seconds(win.HasPopup() ? bigWinDelayTime : win.winDuration);
  if (win.HasPopup()) co_await Base::MiniGameHit(win);
}

Routine MiniGameGreen1053::ResultEnd(bool isLast) {
  co_await Base::ResultEnd(isLast);
  if (isLast) co_await FinalReward();
}

}  // namespace slots::s1053
