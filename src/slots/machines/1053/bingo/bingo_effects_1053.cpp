/*
 * Takes effects from pools filled at creation, places them over lines, cells or the whole machine,
 * and gives them back. Line and machine effects run as routines that return their effect after a
 * fixed time. Cell glows have no end of their own: they stay in expectCellList_ until
 * ClearCellExpect, which also stops the routines that still wait to show more.
 */
#include "slots/machines/1053/bingo/bingo_effects_1053.h"

#include "slots/machines/1053/bingo/bingo_checker_1053.h"
#include "slots/machines/1053/bingo/cell_1053.h"

namespace slots::s1053 {

FIELDS(ExpectEffect1053)
FIELDS(HitEffect1053)
FIELDS(BingoEffectManager1053, bingoExpectEffect, reelExpectEffect, machineHitEffect,
       verticalExpectEffect, horizontalExpectEffect, downDiagonalExpectEffect,
       upDiagonalExpectEffect, verticalHitEffect, horizontalHitEffect, downDiagonalHitEffect,
       upDiagonalHitEffect, lineExpectDuration, lineHitDuration, machineHitDuration,
       cellExpectDuration)

auto BingoEffectManager1053::MakePool(Ref<ExpectEffect1053> original, int size) -> Pool {
  return GameObjectPoolExtensions::CreatePool(original, original->object->name, object, size);
}

// The order of both arrays has to follow BingoEffectType, because its value is the index into
// them. At most five columns or five rows can show at once, but each diagonal is a single line.
void BingoEffectManager1053::OnCreated() {
  cellExpectPool_ = MakePool(bingoExpectEffect, LINE_MAX_COUNT);
  reelExpectPool_ = MakePool(reelExpectEffect, LINE_MAX_COUNT);
  machineHitPool_ = MakePool(machineHitEffect, 1);
  lineExpectPoolArr_ = {MakePool(verticalExpectEffect, LINE_MAX_COUNT),
                        MakePool(horizontalExpectEffect, LINE_MAX_COUNT),
                        MakePool(downDiagonalExpectEffect, DIAGONAL_MAX_COUNT),
                        MakePool(upDiagonalExpectEffect, DIAGONAL_MAX_COUNT)};
  lineHitPoolArr_ = {MakePool(verticalHitEffect, LINE_MAX_COUNT),
                     MakePool(horizontalHitEffect, LINE_MAX_COUNT),
                     MakePool(downDiagonalHitEffect, DIAGONAL_MAX_COUNT),
                     MakePool(upDiagonalHitEffect, DIAGONAL_MAX_COUNT)};
}

void BingoEffectManager1053::OnSlotMachineExit() {
  cellExpectPool_.Release();
  reelExpectPool_.Release();
  GetLineExpectPool(BingoEffectType::Vertical).Release();
  GetLineExpectPool(BingoEffectType::Horizontal).Release();
}

// --- lines

BingoEffectType BingoEffectManager1053::JudgeBingoEffectType(int lineIndex) {
  if (lineIndex == BingoChecker1053::DOWN_DIAGONAL) return BingoEffectType::DownDiagonal;
  if (lineIndex == BingoChecker1053::UP_DIAGONAL) return BingoEffectType::UpDiagonal;
  bool isRow = lineIndex >= COLS && lineIndex < COLS + ROWS;
  return isRow ? BingoEffectType::Horizontal : BingoEffectType::Vertical;
}

auto BingoEffectManager1053::GetLineExpectPool(BingoEffectType type) -> Pool& {
  return lineExpectPoolArr_.at(static_cast<size_t>(type));
}
auto BingoEffectManager1053::GetLineHitPool(BingoEffectType type) -> Pool& {
  return lineHitPoolArr_.at(static_cast<size_t>(type));
}

// The pool comes as a pointer into this component, since the routine still needs it after the
// caller has returned.
Routine BingoEffectManager1053::ShowFor(Pool* pool, Vec3 position, float seconds) {
  Ref<ExpectEffect1053> effect = TakeAt(*pool, position);
  co_await Seconds(seconds);
  pool->Return(effect);
}

void BingoEffectManager1053::ExpectLine(int lineIndex, Vec3 position) {
  StartRoutine(
      ShowFor(&GetLineExpectPool(JudgeBingoEffectType(lineIndex)), position, lineExpectDuration));
}
void BingoEffectManager1053::HitLine(int lineIndex, Vec3 position) {
  StartRoutine(
      ShowFor(&GetLineHitPool(JudgeBingoEffectType(lineIndex)), position, lineHitDuration));
}
void BingoEffectManager1053::HitMachine(Vec3 position) {
  StartRoutine(ShowFor(&machineHitPool_, position, machineHitDuration));
}

// --- cells

void BingoEffectManager1053::ExpectCell(std::vector<Ref<Cell1053>> cells, bool isEnter) {
  pendingCellExpects_.push_back(StartRoutine(ShowCellExpect(std::move(cells), isEnter)));
}

// The cells come by value because the wait outlasts the call. After the wait nothing suspends, so
// a stopped routine has lit either none of its cells or all that qualify, each with its entry in
// the list.
Routine BingoEffectManager1053::ShowCellExpect(std::vector<Ref<Cell1053>> cells, bool isEnter) {
  if (isEnter)
    co_await NextFrame();
  else
    co_await Seconds(cellExpectDuration);
  for (const Ref<Cell1053>& cell : cells) {
    // A cell that already glows is passed over, so it never holds two pairs of effects.
    if (cell->IsExpect() || cell->IsWheel()) continue;
    cell->Expect(true);
    expectCellList_.push_back({cell, TakeAt(cellExpectPool_, cell->Position()),
                               TakeAt(reelExpectPool_, cell->connectedReelTransform->Position())});
  }
}

void BingoEffectManager1053::ClearCellExpect() {
  // Waiting routines stop first, or they would light cells again after the clearing.
  for (RoutineHandle& pending : std::exchange(pendingCellExpects_, {})) pending.Stop();
  for (const auto& [cell, overCell, overReel] : std::exchange(expectCellList_, {})) {
    cellExpectPool_.Return(overCell);
    reelExpectPool_.Return(overReel);
    cell->Expect(false);
  }
}

}  // namespace slots::s1053
