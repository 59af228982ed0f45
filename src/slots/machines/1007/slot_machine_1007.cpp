/*
 * Puts the spin of one extra reel between the main reels and the result. SpinEndState branches on
 * HasExtraReel: with a symbol to show it goes to ExReelSpinState, which runs the sequence by timed
 * waits and moves on to the result itself, and otherwise the base state carries on. HitState then
 * shows the hit on the extra reel, and the next SpinStartState clears and dims it again.
 */
#include "slots/machines/1007/slot_machine_1007.h"

#include "engine/animation/skeleton.h"
#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "engine/ui/renderer.h"
#include "slots/framework/reels/vertical_reel.h"
#include "slots/machines/common/common.h"

namespace slots::s1007 {

FIELDS(SlotMachine1007, exReel, exReelStrip, exReelStartDelay, exReelStartDelay2, exReelStopDelay,
       exReelResultDelay, exReelSpinSound, exReelStopSound, exReelEffect, exReelDim, exReelLight,
       exReelDimOffAlpha, exReelLightOffAlpha, spinSoundList)

SlotMachine1007::SlotMachine1007() {
  AddState(STATE_EXREEL_SPIN, &SlotMachine1007::ExReelSpinState);
}

// The first extra of the spin is the symbol id. With 3 the reel spins, while 0 or the blank id 8
// gives false and the extra state is skipped.
bool SlotMachine1007::HasExtraReel() const {
  int64_t id = SpinExtras(*Info).At(0);
  return id >= 1 && std::to_string(id) != EXREEL_BLANK_SYMBOL_ID;
}

// --- states

Routine SlotMachine1007::EnterState() {
  HideExReelEffect();
  SetupExReel();
  co_await Base::EnterState();
}

Routine SlotMachine1007::SpinStartState() {
  HideExReelEffect();
  HideExReelHit();
  EnableExReel(false, 0.2f);
  PlayInTurn(spinSoundList, currentSpinSoundindex_);
  co_await Base::SpinStartState();
}

void SlotMachine1007::ForceStop() {
  Base::ForceStop();
  StopSounds(spinSoundList);
}

Routine SlotMachine1007::SpinEndState() {
  if (HasExtraReel())
    NextState(STATE_EXREEL_SPIN);
  else
    co_await Base::SpinEndState();
}

Routine SlotMachine1007::ExReelSpinState() {
  // The strip holds its ids as text, so the number is turned into text before the search.
  std::vector<std::string> stopIds{std::to_string(SpinExtras(*Info).At(0))};
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  // Comes after the call that sets all symbols idle, which would otherwise wipe out these visuals.
  reelGroupHelper->HitAllSymbols(Info->SpinResult, paylineIgnoreType, SymbolVisualType::Etc1);
  co_await Seconds(exReelStartDelay);

  ShowExReelEffect();
  EnableExReel(true, 0.03f);
  co_await Seconds(exReelStartDelay2);

  exReelEffect->SetAnimation(0, "win", true);
  exReel->StartSpin();
  co_await Seconds(exReelStopDelay);
  co_await Until([this] { return exReel->IsSpinning(); });  // before that it would miss the stop
  exReel->StopSpin(reelStripHelper->FindStopIndexOnReelStrip(exReel->reelStrip, stopIds));
  co_await While([this] { return exReel->IsBusy(); });

  exReelEffect->SetAnimation(0, "stop", true);
  co_await Seconds(exReelResultDelay);
  // Base::SpinEndState was not run on this path, so this state has to name the next one.
  NextState(SlotMachineState::RESULT_START);
}

Routine SlotMachine1007::HitState() {
  skipResult = false;
  co_await Base::HitState();
  if (HasExtraReel()) ShowExReelHit();
}

// --- the extra reel

void SlotMachine1007::SetupExReel() {
  // The strip is filled from the comma-separated ids before Initialize, so the reel starts with
  // its symbols known.
  exReel->reelStrip.Setup(text::Split(exReelStrip, ","));
  exReel->Initialize();
  exReel->OnStateStart.Add(this, &SlotMachine1007::OnExReelStateStart);
  EnableExReel(false, 0);
}

// The spin sound lasts from the start of Spin to the start of Slowdown, where the stop sound takes
// over.
void SlotMachine1007::OnExReelStateStart(ReelState state) {
  if (state == ReelState::Spin) Play(exReelSpinSound);
  if (state != ReelState::Slowdown) return;
  Stop(exReelSpinSound);
  Play(exReelStopSound);
}

void SlotMachine1007::EnableExReel(bool isOn, float duration) {
  isExReelOn_ = isOn;
  // A fade still under way from the last switch would pull against the new one. With the default
  // values, off fades the dim to 0.8 and the light to 0.3, and on fades them to 0 and 1.
  Tween::KillOf(exReelDim);
  Tween::KillOf(exReelLight);
  Tween::Fade(exReelDim, isOn ? 0 : exReelDimOffAlpha, duration);
  Tween::Fade(exReelLight, isOn ? 1 : exReelLightOffAlpha, duration);
}

void SlotMachine1007::ShowExReelEffect() {
  exReelEffect->object->SetActive(true);
  exReelEffect->SetAnimation(0, "appear", false);
}

void SlotMachine1007::HideExReelEffect() { exReelEffect->object->SetActive(false); }

void SlotMachine1007::ShowExReelHit() {
  // All symbols are disabled first, then the main one is set to Hit over that.
  exReel->SetVisualAllSymbols(SymbolVisualType::Disable);
  exReel->GetMainSymbol(0)->SetVisual(SymbolVisualType::Hit);
}

void SlotMachine1007::HideExReelHit() { exReel->SetVisualAllSymbols(SymbolVisualType::Idle); }

void SlotMachine1007::Describe(Description& out) {
  // Gives "dark" while the reel is off, "~" while it is on and busy, and the main symbol's id once
  // it rests.
  std::string shown = "dark";
  if (isExReelOn_) shown = exReel->IsBusy() ? "~" : exReel->GetMainSymbol(0)->id;
  out.Line("Extra reel: " + shown);
}

}  // namespace slots::s1007
