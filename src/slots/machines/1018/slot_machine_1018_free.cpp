// The free spins, in which wilds stay and light totems.
#include "engine/ui/canvas.h"
#include "slots/machines/1018/slot_machine_1018.h"
#include "slots/machines/1018/totem_controller_1018.h"
#include "slots/machines/1018/wild_particle_1018.h"
#include "slots/machines/common/common.h"

namespace slots::s1018 {

// --- states

// Only now is it known where the reels stop.
Routine SlotMachine1018::SpinUpdateState() {
  co_await Base::SpinUpdateState();
  // The replacement concerns sticky symbols, which this machine adds in free spins.
  if (CurrentReelMode != ReelMode::Free) co_return;
  reelStripHelper->ReplaceStickySymbolWithRandom(*reelGroup, Info->SpinResult, 1, 10);
}

Routine SlotMachine1018::SpinEndState() {
  // New wilds stick and light their totems before the base class ends the spin.
  if (CurrentReelMode == ReelMode::Free) co_await WildSymbolEffect();
  co_await Base::SpinEndState();
}

Routine SlotMachine1018::FreespinStartState() {
  // The base part comes first; false asks for the animated move of the reels.
  co_await Base::FreespinStartState();
  co_await FreespinIntroEffect(false);
}

Routine SlotMachine1018::ExtraspinState() {
  // The blue score counts spins still to be granted, so it returns to 0 as the extra spins begin.
  totemCtrl->BlueTotemExtraSpinInit();
  co_await Base::ExtraspinState();
}

Routine SlotMachine1018::FreespinEndState() {
  // Not awaited: the totems leave while the base class ends the free spins, and the reels move
  // back after that.
  StartRoutine(totemCtrl->EndAnimation());
  co_await Base::FreespinEndState();
  co_await FreespinOutroEffect();
}

// --- wilds

Ref<Symbol> SlotMachine1018::StickNewWild(SymbolPosition cell) {
  Ref<BaseReel> reel = reelGroup->GetReel(cell.reelIndex);
  // A cell that is already sticky gives nothing, so a wild that stays for ten spins is counted
  // once. The cheap test comes first and spares the symbol lookup.
  if (reel->IsStickyMainSymbol(cell.mainIndex) || !SymbolIn(*reelGroup, cell)->isWild) return {};
  Ref<Symbol> sticky = reel->AddStickyMainSymbol(cell.mainIndex);
  sticky->AddSubstituteVisual({SymbolVisualType::Hit}, {SymbolVisualType::Etc4});
  sticky->AddSubstituteVisual({SymbolVisualType::Idle}, {SymbolVisualType::Etc1});
  return sticky;
}

// Handles new wilds strictly one after another. The target depends on how many totems are lit, so
// each collection must end before the next target is read: with one blue totem lit, two blue wilds
// go to targets 1 and 2.
Routine SlotMachine1018::WildSymbolEffect() {
  using enum TotemController1018::Kind;
  std::vector<Ref<Symbol>> stickySymbols;
  for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
    Ref<Symbol> wild = StickNewWild(cell);
    if (!wild) continue;
    bool isBlue = wild->id == blueWildSymbolID, isRed = wild->id == redWildSymbolID;
    // A wild without a colour gets an empty target, which PlayParticleSequnece doesn't use for it.
    Vec3 target = isBlue || isRed ? totemCtrl->GetParticleTarget(isBlue ? Blue : Red) : Vec3();
    co_await Seconds(wildParticle->PlayParticleSequnece(*wild, target));
    if (isBlue) co_await totemCtrl->BlueCollectEffect();
    if (isRed) co_await totemCtrl->RedCollectEffect();
    stickySymbols.push_back(wild);
  }
  // Without new wilds the spin isn't held up by the sound and the lock time.
  if (stickySymbols.empty()) co_return;
  Play(wild_sticky_sound);
  for (Ref<Symbol> wild : stickySymbols) wild->SetVisual(SymbolVisualType::Etc2);
  co_await Seconds(stickyWildLockTime);
}

// Rebuilds a running round from the grid and the extras. Lit totems follow from the wilds in view,
// while the scores come from the result. With five blue wilds the controller lights one blue
// totem, as four of them made a full set.
void SlotMachine1018::RestoreFreeSpin() {
  int blueCount = 0, redCount = 0;
  for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
    if (Info->FreespinCurrentCount == 0) break;  // the grid is still that of the base game
    Ref<Symbol> wild = StickNewWild(cell);
    if (!wild) continue;
    blueCount += wild->id == blueWildSymbolID;
    redCount += wild->id == redWildSymbolID;
    wild->SetVisual(SymbolVisualType::Etc2);
  }
  Extras extras = SpinExtras(*Info);
  // Index 10 is read below, so at least 11 values must be present.
  extras.Require(EXTRA_INDEX_FREE_SPIN_COUNT + 1);
  totemCtrl->RestoreFreeSpin(blueCount, redCount, extras.At(EXTRA_INDEX_MULTIPLIER_COUNT, 1),
                             extras.At(EXTRA_INDEX_FREE_SPIN_COUNT));
}

// --- the way in and out

Routine SlotMachine1018::FreespinIntroEffect(bool init) {
  BonusSideUIFade(false, false);
  if (init) {  // at once: the next spin starts right away
    Vec3 place = reelGroup->object->Position();
    reelGroup->object->SetPosition({reelGroupFreePosX, place.y, place.z});
    RestoreFreeSpin();
    co_return;
  }
  Play(move_reel_sound);
  co_await Tween::MoveX(reelGroup->object, reelGroupFreePosX, totemIntroTime);
  // Called after the reels have arrived, so that the totems appear in free space.
  totemCtrl->Intro();
  co_await Seconds(totemIntroTime);
}

Routine SlotMachine1018::FreespinOutroEffect() {
  // Every wild becomes the main one before the sticky symbols go, so no blue or red wild is left
  // for the base game.
  for (SymbolPosition cell : CellsFromBottom(*reelGroup))
    if (SymbolIn(*reelGroup, cell)->isWild)
      reelGroup->GetReel(cell.reelIndex)->ChangeMainSymbol(cell.mainIndex, mainWildSymbolID);
  reelGroupHelper->RemoveAllStickySymbols();
  HideSubSymbol();
  Play(move_reel_sound);
  co_await Tween::MoveX(reelGroup->object, reelGroupDefalutPosX, totemIntroTime);
  BonusSideUIFade(true, false);
}

// With init the alpha jumps to its value; otherwise it fades over sideUIFadeTime.
void SlotMachine1018::BonusSideUIFade(bool fadeIn, bool init) {
  Ref<CanvasGroup> panel = bonusSideUIAnimator->GetComponent<CanvasGroup>();
  float alpha = fadeIn ? 1 : 0;
  if (init)
    panel->alpha = alpha;
  else
    Tween::Fade(panel, alpha, sideUIFadeTime);
}

}  // namespace slots::s1018
