/*
 * Plays a short spin whose result is known beforehand. OnStart builds the strip, shows its first
 * stop, spins to the requested symbol and waits until the reel group is idle; OnResult then closes
 * the show and sets the end flag. Symbol looks are replaced globally in the meantime, so they are
 * shared with every other reel.
 */
#include "slots/machines/1048/link_random_reel_1048.h"

#include "slots/framework/framework.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"

namespace slots::s1048 {

FIELDS(VerticalReel1048)
FIELDS(LinkRandomReel1048, reelGroup, anim, reel, reelStripSymbols, reelEffect, spinStartDelayTime,
       spinEndDelayTime, reelStripDeckCount, idleVisual, appearVisual, emptyVisual)

void LinkRandomReel1048::OnCreated() {
  reelGroup->OnStateEnd.Add(this, &LinkRandomReel1048::OnReelStateEnd);
}

void LinkRandomReel1048::OnReelStateEnd(int, ReelState state, Ref<BaseReel> landed) {
  if (state == ReelState::Slowdown) landed->GetMainSymbol(MAIN_REEL_INDEX)->SetVisual(appearVisual);
}

std::vector<std::string> LinkRandomReel1048::SetupReelStrip() const {
  // The default symbol takes stop 0 and the decks follow: three symbols in five decks make 16
  // stops.
  std::vector<std::string> ids{std::string(DEFAULT_SYMBOL_ID)};
  for (int deck = 0; deck < reelStripDeckCount; ++deck)
    ids.insert(ids.end(), reelStripSymbols.begin(), reelStripSymbols.end());
  return ids;
}

Routine LinkRandomReel1048::OnStart(Vec3 position, std::string stopSymbolID) {
  reelEffect->object->SetActive(true);
  anim->SetBool(TRIGGER_ONOFF, true);
  isEnd_ = false;
  object->SetPosition(position);
  object->SetLocalScale({1, 1, 1});
  // Idle and spinning symbols both take the Etc8 look while the reel runs. The entries go by
  // symbol id and last until OnResult removes them.
  for (const std::string& id : reelStripSymbols)
    for (SymbolVisualType look : {SymbolVisualType::Idle, SymbolVisualType::Spin})
      Symbol::AddSubstituteVisualAtGlobal(id, look, 0, SymbolVisualType::Etc8, 0);

  reel->reelStrip.Setup(SetupReelStrip());
  reel->Initialize();
  // Stop 0 holds the default symbol, so the reel opens on the random-jackpot symbol that it
  // covers.
  reel->reelStrip.Jump(0);
  reel->GetMainSymbol(MAIN_REEL_INDEX)->SetVisual(idleVisual);
  reel->GetSymbol(MAIN_REEL_INDEX)->SetVisual(emptyVisual);

  co_await Seconds(spinStartDelayTime);
  reelGroup->StartSpin();
  co_await NextFrame();
  // The stop is looked up by id, so the symbol must be in reelStripSymbols, or be the default one,
  // to be found on the strip.
  int stop = ReelStripHelper().FindStopIndexOnReelStrip(reel->reelStrip, {stopSymbolID});
  reelGroup->StopSpin({ReelStopInfo{.reelIndex = MAIN_REEL_INDEX, .stopIndexOnReelStrip = stop}});
  co_await While([this] { return reelGroup->IsBusy(); });
  co_await OnResult();
}

Routine LinkRandomReel1048::OnResult() {
  LogDebug("LinkRandomReel::OnResult");
  anim->SetBool(TRIGGER_ONOFF, false);
  co_await Seconds(spinEndDelayTime);
  reelEffect->SetTrigger(TRIGGER_OFF);
  isEnd_ = true;
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
}

}  // namespace slots::s1048
