// The reels that turn wild in free spins. The top cell of such a reel draws one tall wild.
#include "slots/machines/1017/slot_machine_1017.h"
#include "slots/machines/common/common.h"

namespace slots::s1017 {

// Rows count up from the bottom, so on a reel of four rows the top cell has index 3.
static Ref<Symbol> TopCell(const BaseReel& reel) {
  return reel.GetMainSymbol(reel.mainSymbolsLength - 1);
}

void SlotMachine1017::SetupWild() {
  wildEffects_ = {wildEffectReference, wildEffectPool, 5};
  wildParticles_ = {wildParticleReference, wildEffectPool, 5};
}

// Lists each reel with a wild once, by the first wild cell met. A second wild on the same reel
// neither repeats the sound nor gets the Etc2 visual.
Routine SlotMachine1017::ChangeWildSymbol() {
  wildReels_.clear();
  freeModeWildSymbolList_.clear();
  for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
    Ref<BaseReel> reel = reelGroup->GetReel(cell.reelIndex);
    Ref<Symbol> symbol = reel->GetMainSymbol(cell.mainIndex);
    if (!symbol->isWild || LudraExtensions::Contains(wildReels_, reel)) continue;
    symbol->SetVisual(SymbolVisualType::Etc2);
    wildReels_.push_back(reel);
    Play(wildAppearSound);
  }
  if (wildReels_.empty()) {
    co_await NextFrame();
    co_return;
  }
  co_await Seconds(wildSymbolAppearTimeInFree);
  co_await WildEffectGetPool();
  for (Ref<BaseReel> reel : wildReels_) AddWildSymbolSetting(*reel);
  co_await Seconds(wildEndTime);
  // Started rather than awaited, because it lasts until the next spin and would hold this routine
  // up until then.
  StartRoutine(RemoveWildSymbolVisual());
}

// Turns the whole reel into the target symbol. With four rows, row 3 carries the visuals while
// rows 0 to 2 delegate to it and are listed for ReleaseCoveredCells to undo.
void SlotMachine1017::AddWildSymbolSetting(BaseReel& reel) {
  using enum SymbolVisualType;
  int topRow = reel.mainSymbolsLength - 1;
  Ref<Symbol> top = reel.ChangeMainSymbol(topRow, wildSymbolTargetID);
  top->SetVisual(Etc3);
  top->AddSubstituteVisual({Hit}, {Etc1});
  top->AddSubstituteVisual({Idle}, {Etc3});
  top->AddSubstituteVisual({Spin}, {Etc3});
  for (int row = 0; row < topRow; ++row) {
    Ref<Symbol> covered = reel.ChangeMainSymbol(row, wildSymbolTargetID);
    covered->SetVisual(Etc4);
    covered->SetVisualDelegate(top);
    freeModeWildSymbolList_.push_back(covered);
  }
}

// --- the drop

Routine SlotMachine1017::WildEffectGetPool() {
  // Play is not awaited, so the effects run side by side and wildChangeTime passes once, however
  // many reels there are.
  for (Ref<BaseReel> reel : wildReels_)
    wildEffects_.Get()->Play(TopCell(*reel)->object->Position(),
                             std::bind_front(&SlotMachine1017::ReturnWildEffectPool, this));
  Play(wildFrameSound);
  co_await Seconds(wildChangeTime);
  Play(wildDropSound);
}

void SlotMachine1017::ReturnWildEffectPool(Ref<WildEffect1017> effect,
                                           Ref<SceneObject> particlePos) {
  wildEffects_.Return(effect);
  // The position is passed by value, so the burst stays put if that object moves later.
  StartRoutine(PlayWildParticle(particlePos->Position()));
  Shake();
}

Routine SlotMachine1017::PlayWildParticle(Vec3 position) {
  Ref<ParticleSystem> burst = wildParticles_.Get();
  burst->object->SetPosition(position);
  co_await Seconds(1);
  wildParticles_.Return(burst);
}

void SlotMachine1017::Shake() {
  RestartShake(reelGroup->object, shakeDuration, shakeStrength, shakeVibrato, shakeRandomness);
  for (Ref<SceneObject> part : bgObjectlist)
    RestartShake(part, shakeBgDuration, shakeBgStrength, shakeBgVibrato, shakeBgRandomness);
}

// --- back to single cells

Routine SlotMachine1017::RemoveWildSymbolVisual() {
  co_await UntilNextSpin();
  // Only the Hit substitute goes here; those for Idle and Spin are left to
  // RemoveAllSubstituteVisuals.
  for (Ref<BaseReel> reel : wildReels_)
    TopCell(*reel)->RemoveSubstituteVisual({SymbolVisualType::Hit});
  co_await Seconds(0.2);
  ReleaseCoveredCells();
}

void SlotMachine1017::ReleaseCoveredCells() {
  // The exchange empties the list first, so a second call finds nothing to release.
  for (Ref<Symbol> symbol : std::exchange(freeModeWildSymbolList_, {})) {
    symbol->ClearVisualDelegate();
    symbol->SetVisual(SymbolVisualType::Idle);
  }
}

void SlotMachine1017::RemoveAllSubstituteVisuals() {
  // Substitutes go before Idle is set, since a top wild still maps Idle to Etc3.
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) symbol->RemoveAllSubstituteVisuals();
  ReleaseCoveredCells();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
}

}  // namespace slots::s1017
