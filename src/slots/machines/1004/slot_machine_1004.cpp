/*
 * Runs a slot game whose scatters turn into sticky wilds during free spins. Each answer is
 * rewritten before the reels show it, so that new wilds land as scatters and the cells under
 * sticky wilds get filler symbols. Once the reels have stopped, the scatters found on them are
 * converted one by one, and each conversion starts a shock wave that pushes the other symbols away
 * and back. The running waves share one list of tweens, which is cleared before a new spin, a
 * conversion or another wave touches the symbols.
 */
#include "slots/machines/1004/slot_machine_1004.h"

#include "engine/core/screen.h"
#include "engine/text/text.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/common/common.h"

namespace slots::s1004 {

FIELDS(SlotMachine1004, reelEffect, wild1ID, wild2ID, sctterID, otherSymbolIDs, stickyDelay,
       stickyDuration, swStartDelay, swDelayRatio, swKnockbackDistanceRatio, swStartDurationRatio,
       swEndDurationRatio, swStartEase, swEndEase, shurikenSfxPlayer1, shurikenSfxPlayer2)

// --- states

Routine SlotMachine1004::EnterState() {
  // Entering in the middle of free spins finds no sticky symbols on the reels, so they are rebuilt
  // from the wilds on show. The starting spin is left out, because its scatters are converted
  // later by FreespinStartState.
  if (Info->IsFreespin && !Info->IsFreespinStart) {
    reelEffect->type = ReelEffectType::NONE;
    for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
      Ref<Symbol> symbol = SymbolIn(*reelGroup, cell, true);
      if (!symbol->isWild) continue;
      reelGroup->GetReel(cell.reelIndex)
          ->AddStickyMainSymbol(cell.mainIndex, symbol->id)
          ->SetVisual(SymbolVisualType::Idle);
    }
  }
  co_await Base::EnterState();
}

Routine SlotMachine1004::SpinStartState() {
  // The waves move the same symbol objects the reels are about to spin, so they have to end first.
  StopShokWave();
  Vec2 screen = Screen::Current().Size();
  LogDebug("Screen width : {0}, height : {1}", screen.x, screen.y);
  co_await Base::SpinStartState();
}

Routine SlotMachine1004::ResultStartState() {
  co_await NextFrame();
  if (Info->IsFreespinResult()) {
    reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
    // Awaited before the base goes on, so the result is handled with the wilds already in place.
    co_await ConvertScatters(shurikenSfxPlayer2, 0);
  }
  co_await Base::ResultStartState();
}

Routine SlotMachine1004::FreespinStartState() {
  reelEffect->type = ReelEffectType::NONE;
  LogDebug("reelEffect type : {0}", reelEffect->type);
  co_await Base::FreespinStartState();
  // The base's opening of the free spins comes first. The scatters that started them are converted
  // afterwards, with half a second of extra delay.
  co_await ConvertScatters(shurikenSfxPlayer1, 0.5f);
}

Routine SlotMachine1004::FreespinEndState() {
  reelEffect->type = ReelEffectType::GENERAL;
  co_await Base::FreespinEndState();
  reelGroupHelper->RemoveAllStickySymbols();
}

// --- the answer

void SlotMachine1004::StopSpin(const SpinData& spinData) {
  // The answer arrives as const, so the changes are made to a copy and the base stops the reels on
  // that copy.
  SpinData shown = spinData;
  if (Info->IsFreespin) ModifySpinDataForFreeSpins(shown);
  Base::StopSpin(shown);
}

// Walks the symbols in the order of the answer and turns the running index into a cell. The sticky
// test comes first: a new wild under a sticky one becomes filler and not a scatter, which would be
// converted again. An id that does not parse leaves the symbol as it was. Ids are compared as
// text, so a wild2ID of "12" matches 12 but "012" would not.
void SlotMachine1004::ModifySpinDataForFreeSpins(SpinData& spinData) const {
  for (int i = 0; int& id : spinData.syms) {
    SymbolPosition cell = SlotMachineUtils::ConvertIndexToSymbolPositionIndexes(
        i++, reelGroup->Column(), reelGroup->Row());
    const std::string* shown = nullptr;
    if (reelGroup->GetReel(cell.reelIndex)->IsStickyMainSymbol(cell.mainIndex))
      shown = DrawOne(otherSymbolIDs);
    else if (std::to_string(id) == wild2ID)
      shown = &sctterID;
    if (shown) id = text::Parse<int>(*shown).value_or(id);
  }
}

// --- scatters become wilds

std::vector<SymbolPosition> SlotMachine1004::GetScatterPos() const {
  // Erasing keeps the order from the bottom, and that is the order in which the scatters are
  // converted.
  std::vector<SymbolPosition> cells = CellsFromBottom(*reelGroup);
  std::erase_if(cells,
                [this](SymbolPosition at) { return !SymbolIn(*reelGroup, at, true)->isScatter; });
  return cells;
}

Routine SlotMachine1004::ConvertScatters(Ref<SoundPlayer> soundPlayer, float delay) {
  std::vector<SymbolPosition> scatters = GetScatterPos();
  std::string id = Info->IsFreespinStart ? wild1ID : wild2ID;
  if (!scatters.empty()) co_await StickyScatterToWildAnimation(id, scatters, soundPlayer, delay);
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
}

Routine SlotMachine1004::StickyScatterToWildAnimation(std::string stickySymbolID,
                                                      std::vector<SymbolPosition> scatterPos,
                                                      Ref<SoundPlayer> soundPlayer, float delay) {
  reelGroup->ClearExtraStopDelayTimes();
  HideDimPanel();
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  if (delay > 0) co_await Seconds(delay);
  DispatchWinCoins(0, 0, WinGrade::None, true);
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);

  for (SymbolPosition cell : scatterPos) {
    Ref<BaseReel> reel = reelGroup->GetReel(cell.reelIndex);
    // The symbol there may be riding an earlier wave, so the place is taken from the reel.
    Vec3 at = reel->GetMainSymbolWoldPosition(cell.mainIndex);
    Ref<Symbol> wild = reel->AddStickyMainSymbol(cell.mainIndex, stickySymbolID, at.x, at.y);
    StopShokWave();
    reel->ChangeMainSymbol(cell.mainIndex, stickySymbolID);
    Play(soundPlayer);
    // Gives each wild its own depth by cell: reel 0, row 0 gets -2, and reel 2, row 1 gets 0.6 - 1
    // - 2 = -2.4.
    at.z = 0.3f * static_cast<float>(cell.reelIndex) - static_cast<float>(cell.mainIndex) - 2;
    wild->object->SetPosition(at);
    // Not awaited, so conversions overlap the waves. With the defaults, three scatters convert at
    // about 0, 0.3 and 0.6 seconds, their waves start at 1.8, 2.1 and 2.4, and the closing wait
    // ends at 3.4.
    StartRoutine(PlayShockWave(swStartDelay, cell));
    co_await Seconds(stickyDelay);
  }
  co_await Seconds(stickyDuration);
}

// --- the shock wave

// Places are asked of the reels for each wave, so they are right at any size of the screen.
Routine SlotMachine1004::PlayShockWave(float delay, SymbolPosition target) {
  co_await Seconds(delay);
  StopShokWave();
  Vec2 origin = SymbolIn(*reelGroup, target)->object->Position();
  for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
    Ref<BaseReel> reel = reelGroup->GetReel(cell.reelIndex);
    if (cell == target || reel->IsStickyMainSymbol(cell.mainIndex)) continue;
    Ref<SceneObject> symbol = reel->GetMainSymbol(cell.mainIndex)->object;
    Vec3 home = reel->GetMainSymbolWoldPosition(cell.mainIndex);
    // Only x and y come from the reel. The symbol keeps its own depth, so the wave does not change
    // what is drawn in front.
    home.z = symbol->Position().z;
    Vec2 away = Vec2(home) - origin;
    float distance = away.Length();
    Vec3 knockedBack = home + Vec3(away * swKnockbackDistanceRatio);
    // At distance 10 the defaults give a wait of 0.15, a push of 1 unit outwards in 0.5 and a
    // return in 1, so the wave spreads from the converted cell. Symbols nearer than 1 start
    // without a wait.
    swSequenceList_.push_back(
        Sequence::Create(symbol)
            .AppendInterval(distance < 1 ? 0 : distance * swDelayRatio)
            .Append(Tween::Move(symbol, knockedBack, distance * swStartDurationRatio)
                        .SetEase(swStartEase))
            .Append(Tween::Move(symbol, home, distance * swEndDurationRatio).SetEase(swEndEase)));
  }
}

void SlotMachine1004::StopShokWave() {
  // The list is emptied before the first kill, so no tween stays in it to be killed a second time.
  for (Tween& sequence : std::exchange(swSequenceList_, {})) sequence.Kill(true);
}

}  // namespace slots::s1004
