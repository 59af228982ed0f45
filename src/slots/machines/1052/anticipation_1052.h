#pragma once
// The anticipation of the main reels and of the super free reels.
#include "slots/framework/reels/effects/reel_effect_symbol_trigger.h"

namespace slots::s1052 {

inline constexpr int kScatterPreset = 0, kLinkPreset = 1;  // the latter has a time for each reel

void SetAnticipationTimes(ReelEffect& effect, float scatterTime, float linkTime);
void SetLinkAnticipationTime(ReelEffect& effect, int reelIndex, float time);
// Shows the reaction to a symbol that has counted for an anticipation.
void ShowCountedSymbol(ReelGroup& reels, const ReelEffect::TriggeredInfo& info,
                       SymbolVisualType appearVisual, Ref<SoundPlayer> loopSound,
                       Ref<SoundPlayer> hitSound);

// Calls the owner's OnReelEffectAppear and OnSymbolAppeared.
template <class Owner>
void ListenToAnticipation(ReelEffect& effect, Owner* owner) {
  effect.onReelEffecAppear.Add(owner, &Owner::OnReelEffectAppear);
  if (auto trigger = effect.GetComponent<ReelEffectSymbolTrigger>())
    trigger->onSymbolAppeared.Add(owner, &Owner::OnSymbolAppeared);
}

}  // namespace slots::s1052
