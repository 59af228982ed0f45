/*
 * Sets the times of the two anticipation presets and reacts when a symbol has counted for one of
 * them: a link symbol plays a sound, a scatter changes its look.
 */
#include "slots/machines/1052/anticipation_1052.h"

#include "engine/animation/skeleton.h"
#include "slots/machines/common/common.h"

namespace slots::s1052 {

void SetAnticipationTimes(ReelEffect& effect, float scatterTime, float linkTime) {
  effect.GetPreset(kScatterPreset).duration = scatterTime;
  std::ranges::fill(effect.GetPreset(kLinkPreset).reelDuration, linkTime);
}

void SetLinkAnticipationTime(ReelEffect& effect, int reelIndex, float time) {
  effect.GetPreset(kLinkPreset).reelDuration.at(reelIndex) = time;
}

void ShowCountedSymbol(ReelGroup& reels, const ReelEffect::TriggeredInfo& info,
                       SymbolVisualType appearVisual, Ref<SoundPlayer> loopSound,
                       Ref<SoundPlayer> hitSound) {
  Ref<Symbol> symbol = SymbolIn(reels, {info.symbolInfo.column, info.symbolInfo.row});
  // The hit sound is played only while the loop sound is running.
  if (info.presetIndex == kLinkPreset && symbol->isLink && loopSound->IsInPlay()) Play(hitSound);
  if (info.presetIndex != kScatterPreset || !symbol->isScatter) return;
  symbol->SetVisual(appearVisual);
  SymbolVisualElement* shown = symbol->GetVisualElement();
  // Queued behind the current animation on the track, so the appear animation finishes before Idle
  // loops.
  if (shown && shown->skeletonAnimation) shown->skeletonAnimation->AddAnimation(0, "Idle", true);
}

}  // namespace slots::s1052
