/*
 * Gives the machine its own reel behaviour, a helper that clears a reel's pass count as it slows
 * down, and a free-spin popup that its owner closes. The reel turns its respin state into a visual
 * index, eases its speed while it spins, and changes its resting height around a stop. That height
 * change runs as a routine of its own beside the spin and the slowdown, and they move the same
 * symbols.
 */
#include "slots/machines/1037/parts_1037.h"

#include "slots/machines/common/common.h"

namespace slots::s1037 {

// --- a reel

FIELDS(VerticalReel1037, speedChangingDuration, speedChangingCurve, symbolsShiftingOffset)

void VerticalReel1037::OnSlotMachineStart() {
  Base::OnSlotMachineStart();
  // The baseline for OnSpinState: when GetSpinSpeed later differs from it, the reel eases from
  // this value to the new one.
  initialSpinSpeed_ = GetSpinSpeed();
}

void VerticalReel1037::SetRespinState(s1037::RespinState state) {
  respinState_ = state;
  UpdateVisualIndex();
}

// Touches no symbol already on the reel; the new index shows on those that AddSymbol or a swap
// brings in afterwards.
void VerticalReel1037::UpdateVisualIndex() {
  defaultVisualIndex = respinState_ == s1037::RespinState::Red ? 1 : 0;
}

Ref<Symbol> VerticalReel1037::AddSymbol(int reelStripIndex, std::string_view id,
                                        std::string_view value, bool addToFirst) {
  Ref<Symbol> symbol = Base::AddSymbol(reelStripIndex, id, value, addToFirst);
  symbol->SetVisual(SymbolVisualType::Idle, defaultVisualIndex);
  return symbol;
}

Routine VerticalReel1037::OnSpinState() {
  SetSpinStateStartSymbolVisual();
  swapSymbolIntervalForSpinStop = 0;
  if (!GetUseAcceleration()) UpdateBaseBottomPositionY({}, {}, kShiftTime);
  float rampTime = 0, changeTime = 0;
  for (;; co_await NextFrame()) {
    float speed = GetSpinSpeed();
    if (speed != initialSpinSpeed_) {
      // changeTime grows only in frames whose speed differs from the baseline. With 0.4 s and a
      // linear curve, 0.2 s gives 0.5, halfway between the two speeds; later values are capped at
      // 1.
      float done = std::min(speedChangingCurve(changeTime / speedChangingDuration), 1.f);
      speed = std::lerp(initialSpinSpeed_, speed, done);
      changeTime += Clock::Delta();
    }
    if (GetUseAcceleration()) {
      rampTime += GetDeltaTime();
      speed *= GetSpinAccelerationCurve()(rampTime / GetAccelerationTime());
    }
    MoveSymbols(CalculateSpinSpeed(currentSpinDirection, 1) * speed, GetSmoothDeltaTime());
    bool stepped =
        SwapSymbolsInInvalidArea(currentSpinDirection, SymbolVisualType::Spin, defaultVisualIndex);
    // A stop request ends the spin only in a frame that swapped a symbol, so the reel leaves at a
    // cell step. The time spent waiting for that swap is summed below.
    if (!StopFlag) continue;
    if (stepped) co_return;
    swapSymbolIntervalForSpinStop += GetDeltaTime();
  }
}

Routine VerticalReel1037::OnSlowdownState() {
  int bottom = StopIndexOnReelStrip + NudgeCount - SubSymbolsHalfLength();
  UpdateBaseBottomPositionY(reelStrip.GetID(bottom), reelStrip.GetID(bottom + 1), kShiftTime);
  return Base::OnSlowdownState();
}

void VerticalReel1037::UpdateBaseBottomPositionY(std::string_view bottomSymbolID,
                                                 std::string_view nextSymbolID, float duration) {
  nextBaseBottomPositionY_ = validBottomPositionY + symbolSize.y / 2;
  // With the default 0.4, a bottom blank followed by a diamond adds 0.4 and one followed by
  // anything else takes 0.4 away.
  if (bottomSymbolID == SYMBOL_ID_BLANK)
    nextBaseBottomPositionY_ += symbolsShiftingOffset * (nextSymbolID == SYMBOL_ID_DIA ? 1 : -1);
  // The running shift stops first, or two of them would move the same symbols.
  shift_.Stop();
  if (baseBottomPositionY != nextBaseBottomPositionY_) ChangeBaseBottomPositionY(duration);
}

void VerticalReel1037::ChangeBaseBottomPositionY(float duration) {
  shift_ = StartRoutine(Shift(duration));
}

Routine VerticalReel1037::Shift(float duration) {
  float from = baseBottomPositionY, to = nextBaseBottomPositionY_;
  for (float time = 0; baseBottomPositionY != to;) {
    co_await NextFrame();
    time += Clock::Delta();
    // Setting the exact target at the end is what lets the float comparison end the loop. Symbols
    // receive only this frame's difference, so other movement is kept: going from 0 to 0.4 in 0.4
    // s, a 0.1 s frame adds 0.1.
    float y = time < duration ? std::lerp(from, to, time / duration) : to;
    float moved = y - std::exchange(baseBottomPositionY, y);
    for (const Ref<Symbol>& symbol : symbols)
      SetSymbolLocalPosition(symbol, CalculatePositionY(symbol->object->LocalPosition()) + moved);
  }
}

// --- the group

FIELDS(ReelStripShift1037)

void ReelStripShift1037::OnCreated() {
  reelGroup_ = GetComponent<ReelGroup>();
  if (!reelGroup_) DestroyNow();
}

void ReelStripShift1037::OnStarted() {
  reelGroup_->OnStateStart.Add(this, &ReelStripShift1037::OnReelStateStart);
}

void ReelStripShift1037::OnReelStateStart(int, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  auto cell = [&](int index) { return Format("{0}: {1}", index, reel->reelStrip.GetID(index)); };
  int slowdown = reel->GetSlowdownStripIndex();
  LogDebug("==== GetStripPassCount : {0}, {1}, {2}, {3}", reel->StopIndexOnReelStrip,
           cell(slowdown), cell(reel->GetNewSymbolIndex(slowdown)),
           cell(reel->GetNewSymbolIndex(reel->reelStrip.CurrentIndex)));
  reel->ClearPassStripCount();
}

// --- the popup

FIELDS(FreeSpinPopup1037)

void FreeSpinPopup1037::Initialize(int count, bool enableAutoClose, bool useVibrate, bool muteBgm,
                                   std::function<void()> letPopupClose) {
  letPopupClose_ = std::move(letPopupClose);
  Base::Initialize(count, enableAutoClose, useVibrate, muteBgm);
}

void FreeSpinPopup1037::Close() {
  // Does not reach the base Close; CloseManually does that.
  if (letPopupClose_) letPopupClose_();
}

}  // namespace slots::s1037
