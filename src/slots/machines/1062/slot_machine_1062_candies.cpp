// The candies of the main grid, and the pot that its wilds fill.
#include "engine/ui/renderer.h"
#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/framework/reels/effects/signal_effect.h"
#include "slots/machines/1062/popups_1062.h"
#include "slots/machines/1062/slot_machine_1062.h"
#include "slots/machines/common/common.h"

namespace slots::s1062 {
namespace {

using enum SymbolVisualType;

// Variants of a candy's idle look.
constexpr int kCurrentCandy = 1, kPoppedCandy = 2, kLeavingCandy = 3;

}  // namespace

// --- the grid

auto SlotMachine1062::GetCandySymbolList() const -> Symbols {
  Symbols candies;
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (IsCandySymbol(symbol->id)) candies.push_back(symbol);
  return candies;
}

// A candy that opens free games counts here as well as one that opens a mini game.
bool SlotMachine1062::IsMiniGameCandySymbolOnReel() const {
  return std::ranges::any_of(GetCandySymbolList(), [](const Ref<Symbol>& candy) {
    return IsMiniGameSymbol(candy->id) || IsFreeSymbol(candy->id);
  });
}

int SlotMachine1062::GetScatterSymbolCount() const {
  return static_cast<int>(std::ranges::count_if(VisibleSymbolIds(*reelGroup), IsScatterSymbol));
}

// Cells are numbered row by row, so a cell is row * columns + column. The search compares the
// references themselves, and -1 means that the symbol is not on the visible grid.
int SlotMachine1062::GetSymbolIndex(Ref<Symbol> symbol) const {
  for (int cell = 0; cell < reelGroup->Column() * reelGroup->Row(); ++cell)
    if (SymbolAtCell(*reelGroup, cell) == symbol) return cell;
  return -1;
}

// The free grid and the base grid each remember the cell whose candy opened a game. An empty
// reference is ruled out first, so it can't match an empty result for a cell.
bool SlotMachine1062::IsCurrentCandy(Ref<Symbol> symbol) const {
  int cell = IsNowFreeGame() ? currentFreeCandyIndex : currentBaseCandyIndex;
  return symbol && symbol == SymbolAtCell(*reelGroup, cell);
}

bool SlotMachine1062::isCurrentCandy(int reelIndex, int row) const {
  return IsCurrentCandy(SymbolIn(*reelGroup, {reelIndex, row}));
}

// True for the jackpot and free candies, which the first pass of the pops only announces and the
// second one pops.
bool SlotMachine1062::IsAfterCandySymbol(Ref<Symbol> symbol) const {
  return std::ranges::count(GetAfterPopCandySymbolList(), symbol) > 0;
}

// --- the order of the pops

auto SlotMachine1062::WritableOrder() -> PopOrder* {
  // A mini game has no order of its own. With no order to write to, the setters below do nothing
  // while one runs, and the orders of both grids stay as they were.
  if (IsMiniGame(slotMode)) return nullptr;
  return IsNowFreeGame() ? &freeOrder : &baseOrder;
}

void SlotMachine1062::SetPopCandySymboliList(Symbols list) {
  if (PopOrder* order = WritableOrder()) order->popCandySymbolList = std::move(list);
}
void SlotMachine1062::SetAfterPopCandySymbolList(Symbols list) {
  if (PopOrder* order = WritableOrder()) order->afterPopCandySymbolList = std::move(list);
}
void SlotMachine1062::SetPopCandySymbolIndex(int index) {
  if (PopOrder* order = WritableOrder()) order->popCandySymbolIndex = index;
}
void SlotMachine1062::SetAfterPopCandySymbolIndex(int index) {
  if (PopOrder* order = WritableOrder()) order->afterPopCandySymbolIndex = index;
}

// Along the diagonals from the top left, each from its lowest cell up.
void SlotMachine1062::MakePopCandySymbolList() {
  // On 5 columns by 3 rows there are 7 diagonals. Diagonal 2 visits row 2 column 0, row 1 column 1
  // and row 0 column 2, which are cells 10, 6 and 2. Diagonal 5 starts at row 2 column 3 and ends
  // at row 1 column 4, where the column limit stops it.
  int columns = reelGroup->Column(), rows = reelGroup->Row();
  Symbols candies, goldCandies;
  for (int diagonal = 0; diagonal < columns + rows - 1; ++diagonal)
    for (int row = std::min(diagonal, rows - 1); row >= 0 && diagonal - row < columns; --row) {
      Ref<Symbol> symbol = SymbolAtCell(*reelGroup, diagonal - row + row * columns);
      if (IsCandySymbol(symbol->id)) candies.push_back(symbol);
      if (IsJackpotSymbol(symbol->id) || IsFreeSymbol(symbol->id)) goldCandies.push_back(symbol);
    }
  // Only the lists are replaced. The indices keep their values, which lets a later run go on where
  // the last one stopped.
  SetPopCandySymboliList(std::move(candies));
  SetAfterPopCandySymbolList(std::move(goldCandies));
}

// Finds the candy that opened the current game in the lists and moves the indices to it. If no
// candy matches, the indices stay as they are.
void SlotMachine1062::MakeContinuePopCandySymbolIndex() {
  const Symbols &candies = GetPopCandySymbolList(), &goldCandies = GetAfterPopCandySymbolList();
  int last = static_cast<int>(candies.size()) - 1;
  int lastGold = static_cast<int>(goldCandies.size()) - 1;
  for (int i = 0; i <= last; ++i)
    if (IsCurrentCandy(candies[i])) SetPopCandySymbolIndex(i);
  for (int i = 0; i <= lastGold; ++i) {
    if (!IsCurrentCandy(goldCandies[i])) continue;
    // A gold candy pops only after the whole first list has been passed. So the first index goes
    // to the end, and this loop has to come second to override what the loop above set for the
    // same candy.
    SetPopCandySymbolIndex(last);
    SetAfterPopCandySymbolIndex(i);
  }
  // Something remains as long as either index is short of its list's end. An empty list has -1 as
  // its last position, which equals a cleared index.
  isRemainCandy = GetPopCandySymbolIndex() != last || GetAfterPopCandySymbolIndex() != lastGold;
}

// With -1 the next run starts at position 0, as the pops take the entry at index + 1. During a
// mini game only isRemainCandy changes.
void SlotMachine1062::ClearCandySymbolData() {
  SetPopCandySymbolIndex(-1);
  SetAfterPopCandySymbolIndex(-1);
  isRemainCandy = false;
}

// --- looks

void SlotMachine1062::SetExSymbol(bool exScatter) {
  // The ids come in cell order, so the position in the list also serves to look up the pay of each
  // candy.
  for (int cell = 0; const std::string& id : GetSymbolIDList()) {
    SymbolPosition at =
        SlotMachineUtils::ConvertIndexToSymbolPosition(cell, reelGroup->Column(), reelGroup->Row());
    Ref<Symbol> symbol = reelGroup->GetReel(at.reelIndex)->ChangeMainSymbol(at.mainIndex, id);
    if (IsCandySymbol(id) && !IsJackpotSymbol(id)) CandyOf(symbol)->SetNum(GetCandySymbolPay(cell));
    if (IsFreeSymbol(id)) CandyOf(symbol)->SetFree(GetCandySymbolFreeNum(id));
    ++cell;
  }
  // The lists hold the symbols themselves, so they must be rebuilt once the reels have changed,
  // and before the indices are looked up in them.
  MakePopCandySymbolList();
  MakeContinuePopCandySymbolIndex();
  if (exScatter) {
    // The size is one past the last position: with 4 candies it is 4, while they stand at 0 to 3.
    // No candy then equals the reached index, so all are shown as popped and none as current.
    baseOrder.popCandySymbolIndex = static_cast<int>(GetPopCandySymbolList().size());
    baseOrder.afterPopCandySymbolIndex = static_cast<int>(GetAfterPopCandySymbolList().size());
  }
  ShowCandyStates();
  RestoreBufferSymbols();
}

// Rebuilds the looks from the two indices alone. With 5 plain candies and index 2, the first two
// look popped, the third current and the last two still wait in Etc4.
void SlotMachine1062::ShowCandyStates() {
  int reached = GetPopCandySymbolIndex();
  for (int i = 0; const Ref<Symbol>& candy : GetPopCandySymbolList()) {
    if (i > reached)
      candy->SetVisual(Etc4);
    else if (IsAfterCandySymbol(candy))
      candy->SetVisual(Etc2, 1);
    else
      candy->SetVisual(Idle, i == reached ? kCurrentCandy : kPoppedCandy);
    ++i;
  }
  // Comes second because it replaces the announced look, given above to gold candies, for those
  // that have already popped.
  reached = GetAfterPopCandySymbolIndex();
  for (int i = 0; const Ref<Symbol>& candy : GetAfterPopCandySymbolList()) {
    if (i <= reached) candy->SetVisual(Idle, i == reached ? kCurrentCandy : kPoppedCandy);
    ++i;
  }
}

// Keeps the ids at both ends of each reel, in reel order, so that RestoreBufferSymbols can put
// them back after a game.
void SlotMachine1062::SaveBufferSymbols() {
  upSaveSymbolList.clear();
  downSaveSymbolList.clear();
  for (BaseReel& reel : reelGroup->Reels()) {
    upSaveSymbolList.push_back(reel.symbols.back()->id);
    downSaveSymbolList.push_back(reel.symbols.front()->id);
  }
}

void SlotMachine1062::RestoreBufferSymbols() {
  // Taking the ids out leaves both members empty, so one save serves one restore.
  std::vector<std::string> up = std::exchange(upSaveSymbolList, {});
  std::vector<std::string> down = std::exchange(downSaveSymbolList, {});
  for (size_t i = 0; i < reelGroup->reelInfoList.size(); ++i) {
    BaseReel& reel = *reelGroup->reelInfoList[i].reel;
    int top = reel.AllSymbolsLength() - 1;
    if (!up.empty()) {
      reel.ChangeSymbol(0, down.at(i));
      reel.ChangeSymbol(top, up.at(i));
    } else if (!IsNormalSymbol(reel.GetSymbol(top)->id)) {
      reel.ChangeSymbol(top, "1");
    } else if (!IsNormalSymbol(reel.GetSymbol(0)->id)) {
      reel.ChangeSymbol(0, "1");
    }
  }
}

void SlotMachine1062::SetCandySymbol() {
  for (const Ref<Symbol>& candy : GetCandySymbolList()) {
    if (IsDirectPaySymbol(candy->id)) CandyOf(candy)->SetNum(GetCandySymbolPay(candy));
    if (IsFreeSymbol(candy->id)) CandyOf(candy)->SetFree(GetCandySymbolFreeNum(candy->id));
  }
}

// Releases the locks set by HitCandySymbol and by a popped free candy, then registers what
// replaces the plain idle look. A gold candy that still shows Etc2 stays in that look; the others
// get the leaving variant.
void SlotMachine1062::LockVisualCandySymbol() {
  for (const Ref<Symbol>& candy : GetCandySymbolList()) {
    candy->UnlockVisual();
    if (candy->GetVisual().visualType == Etc2)
      candy->AddSubstituteVisual(Idle, 0, Etc2, 2);
    else
      candy->AddSubstituteVisual(Idle, 0, Idle, kLeavingCandy);
  }
}

void SlotMachine1062::HitCandySymbol() {
  for (const Ref<Symbol>& candy : GetCandySymbolList()) {
    candy->SetVisual(Hit);
    candy->AddSubstituteVisual(Idle, 0, Hit, 0);
    // The lock comes last, so that it holds the look just set.
    candy->LockVisual();
  }
}

// --- the pops

// Stops at a candy that opens a game; the next run goes on behind it.
Routine SlotMachine1062::CandyPopRoutine() {
  // Made anew on each run because the reels may hold other symbols after a game. The indices are
  // not reset here: if position 1 of three candies opened a mini game, the next run begins at
  // position 2.
  MakePopCandySymbolList();
  SetCandySymbol();
  // Must precede the pops, since a game that one of them opens may change the reels.
  SaveBufferSymbols();

  while (Ref<Symbol> candy = ItemAt(GetPopCandySymbolList(), GetPopCandySymbolIndex() + 1)) {
    isRemainCandy = true;
    // Moves on before the candy is shown, so that leaving the routine below keeps the index at
    // this candy and the next run doesn't pop it twice.
    SetPopCandySymbolIndex(GetPopCandySymbolIndex() + 1);
    // A gold candy is only announced in this pass. Its pop waits for the second loop, after the
    // first list is done.
    if (IsAfterCandySymbol(candy)) {
      candy->SetVisual(Etc2);
      Play(changeGoldCandySFX);
      co_await Seconds(afterPopCandyDelay);
      continue;
    }
    Play(candyPopSFX);
    candy->SetVisual(Etc1);
    if (IsMiniGameSymbol(candy->id)) Play(miniGameAppearSFX);
    co_await Seconds(popCandyDelay);
    // Leaves with the indices and isRemainCandy still set, which is how the candies behind this
    // one are found later.
    if (IsMiniGameSymbol(candy->id)) co_return;
    candy->AddSubstituteVisual(Idle, 0, Idle, kPoppedCandy);
  }

  while (Ref<Symbol> candy =
             ItemAt(GetAfterPopCandySymbolList(), GetAfterPopCandySymbolIndex() + 1)) {
    isRemainCandy = true;
    SetAfterPopCandySymbolIndex(GetAfterPopCandySymbolIndex() + 1);
    Play(candyGoldPopSFX);
    candy->SetVisual(Etc1);
    Play(miniGameAppearSFX);
    co_await Seconds(popCandyDelay);
    // A jackpot opens no game, so the pops go on once its popup has closed.
    if (IsJackpotSymbol(candy->id)) {
      co_await PopJackpotCandy(candy);
      continue;
    }
    co_await Seconds(popCandyDelay);
    candy->LockVisual();
    // In the base game a free candy starts a free game and ends this run. In a running free game
    // it adds to the games instead, and the loop continues.
    if (slotMode == SlotMode::Normal) co_return;
    int extraGames = GetCandySymbolFreeNum(candy->id);
    // Counting the games here tells ExtraspinState that they were announced. With 8 games and a
    // candy worth 5 this becomes 13, and an answer that also says 13 opens no second popup.
    exFreespinTotalCount += extraGames;
    DispatchChangeFreespins(Info->FreespinCurrentCount, exFreespinTotalCount);
    co_await OpenRetriggerPopup(extraGames);
  }
  // Reached only when both lists are used up; the early returns above skip it on purpose.
  ClearCandySymbolData();
}

Routine SlotMachine1062::PopJackpotCandy(Ref<Symbol> candy) {
  int grade = GetJackpotGrade(candy->id);
  int64_t won = GetCandySymbolPay(candy);
  ShowJackpotEffect(grade);
  co_await Seconds(jackpotPopupDealy);
  SoundSystem::Instance().StopBGM(1);
  co_await OpenOwnPopup<JackpotPopup1062>(*this, POPUP_JACKPOT)
      .OnInitialize(&JackpotPopup1062::Set, won, grade)
      .WaitForClose();
  HideJackpotEffect(grade);
  // Once the win has been shown, the counter goes back to the value stored without any jackpot
  // win. Grades outside that list leave it alone.
  if (grade < std::ssize(info1062->notProgJackpotCoins))
    jackpotHUD->SetCoins(grade, info1062->notProgJackpotCoins[grade], true);
  backgroundControl->PlayBgm();
}

void SlotMachine1062::ShowJackpotEffect(int grade) {
  if (grade == MINOR_JACKPOT_INDEX) jackpotHudAnimator->SetTrigger(MINOR_JACKPOT_TRIGGER);
  if (grade == MINI_JACKPOT_INDEX) jackpotHudAnimator->SetTrigger(MINI_JACKPOT_TRIGGER);
  if (auto animator = ItemAt(jackpotAnimator, grade)) animator->SetTrigger(JACKPOT_WIN_TRIGGER);
}

void SlotMachine1062::HideJackpotEffect(int grade) {
  if (auto animator = ItemAt(jackpotAnimator, grade)) animator->SetTrigger(JACKPOT_IDLE_TRIGGER);
}

// --- reels that land, and the pot

void SlotMachine1062::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state == ReelState::Slowdown) AnnounceSymbols(reelIndex, *reel);
  if (state != ReelState::Stop) return;
  // The wilds are collected before any trail starts, because each trail has to know whether it is
  // the last of its reel.
  Symbols wilds;
  for (const Ref<Symbol>& symbol : MainSymbols(*reel))
    if (symbol->id == WILD_SYMBOL_ID) wilds.push_back(symbol);
  for (const Ref<Symbol>& wild : wilds) {
    wild->SetVisual(Etc1);
    ShowPotTrailEffect(wild->object->Position(), wild == wilds.back());
  }
}

void SlotMachine1062::AnnounceSymbols(int reelIndex, const BaseReel& reel) {
  // The count starts over at the first reel, so it relies on that reel slowing down before the
  // others.
  if (reelIndex == 0) scatterNum = 0;
  for (const Ref<Symbol>& symbol : MainSymbols(reel)) {
    if (IsCandySymbol(symbol->id)) Play(candyAppearSFX);
    // A scatter is only celebrated if the reels left, this one included, could still complete the
    // set at one per reel. If 3 were needed on 5 columns, a first scatter on reel 3 would stay
    // quiet (2 < 3), but a second one would not (2 >= 2).
    bool canTrigger = reelGroup->Column() - reelIndex >= SCATTER_COLLECT_NUM - scatterNum;
    if (!IsScatterSymbol(symbol->id) || !canTrigger) continue;
    Play(ItemAt(scatterAppearSFX, scatterNum++));
    symbol->SetVisual(Etc1);
  }
}

void SlotMachine1062::ShowPotTrailEffect(Vec3 start, bool isLast) {
  Play(wildTrailSFX);
  Fly(potTrailEffectPool, start, backgroundControl->GetPotPosition(),
      [this, isLast] { OnPotTrailArrived(isLast); });
}

// Each trail may raise the pot a step; the last one of a reel brings it to the server's.
void SlotMachine1062::OnPotTrailArrived(bool isLast) {
  Play(wildTrailEndSFX);
  // A pot that has reached the server's step is not raised further, only saved. From step 1 with
  // the server at 3, a first trail that wins the draw makes it 2, and a last one that loses the
  // draw makes it 3.
  if (potStep >= GetPotStep()) return backgroundControl->SavePot();
  if (DrawPercentBelow(potUpgradePercent))
    ++potStep;
  else if (isLast)
    potStep = GetPotStep();
  else
    return backgroundControl->SavePot();
  backgroundControl->UpgradePot(potStep);
}

Routine SlotMachine1062::TeasePot() {
  // Without a mystery the pot may still stir by chance, which costs only fakePotDelay.
  if (!IsMistery()) {
    if (!DrawPercentBelow(fakePotPercent)) co_return;
    backgroundControl->FakePot();
    co_return co_await Seconds(fakePotDelay);
  }
  skipResult = false;
  backgroundControl->HitPot();
  PlayAny(candyPotSFX);
  SignalEffect->ForcePlayOnce(slots::SignalEffect::SignalPosition::Spin,
                              MISTERY_SIGNAL_EFFECT_INDEX);
  StartRoutine(WaitForSpinSignalEffect());
  // The fade is part of the delay: with a delay of 2 seconds and a fade of 0.5, the dimming starts
  // after 1.5 and the routine ends after 2. The signal effect runs beside it and isn't awaited.
  co_await Seconds(setMisteryReelDelay - dimmedPanelFadeTime);
  Tween::Fade(dimmedPanel, dimmedPanelAlpha, dimmedPanelFadeTime);
  co_await Seconds(dimmedPanelFadeTime);
}

}  // namespace slots::s1062
