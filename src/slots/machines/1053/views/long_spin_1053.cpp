/*
 * Makes a later set of reels spin longer once enough earlier sets are due to land the target
 * symbol. Each reel that starts to slow down records whether it will stop on the target, and the
 * bottom reel of a set decides whether the next set gets extra time and an effect. The effect's
 * routine returns its pooled object itself; if it is cut short, HideAll does so. A forced stop
 * bars new effects until the next spin clears the flag.
 */
#include "slots/machines/1053/views/long_spin_1053.h"

#include "slots/machines/1053/slot_machine_1053.h"

namespace slots::s1053 {

FIELDS(LongSpin1053, slotMachine, reelGroup, effect, targetSymbolID, triggerCount, duration,
       beforeDelayTime, afterDelayTime, inputReelSetIndex, sfxLongSpin)

void LongSpin1053::OnCreated() {
  constexpr int kEffects = 3;
  effectPool_ = {effect, object, kEffects};
  // The order of the entries is the order of the sets, on which the step from one set to the next
  // relies. Each entry must name at least one reel, since the first and last are read as top and
  // bottom.
  for (const std::string& stated : inputReelSetIndex)
    reelSetList_.emplace_back().reels = ParseCells(stated);
  reelGroup->OnStateStart.Add(this, &LongSpin1053::OnStateSlowDownStartHandler);
  reelGroup->OnSpinStateChange.Add(this, &LongSpin1053::OnSpinStateChange);
  slotMachine->OnForceStop.Add(this, &LongSpin1053::OnForceStop);
}

// --- sets

int LongSpin1053::GetReelSetIndex(int reelIndex) const {
  // With the sets "0,5,10" and "1,6,11", reel 6 is in set 1, whose top reel is 1 and bottom reel
  // 11.
  for (int set = 0; set < std::ssize(reelSetList_); ++set)
    if (std::ranges::count(SetAt(set).reels, reelIndex) > 0) return set;
  return -1;
}

int LongSpin1053::GetTopReelIndex(int reelIndex) const {
  int set = GetReelSetIndex(reelIndex);
  return set < 0 ? -1 : SetAt(set).reels.front();
}

bool LongSpin1053::IsBottomReel(int reelIndex) const {
  return std::ranges::any_of(reelSetList_,
                             [=](const ReelSet& set) { return set.reels.back() == reelIndex; });
}

Vec3 LongSpin1053::GetReelSetPosition(int set) const {
  return reelGroup->GetReel(SetAt(set).reels.front())->object->Position();
}

bool LongSpin1053::CheckTarget(int reelIndex) const {
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  // Reads the strip at the stop index, not the symbol on screen, because the reel is still turning
  // when this is asked.
  return reel && reel->reelStrip.GetID(reel->StopIndexOnReelStrip) == targetSymbolID;
}

bool LongSpin1053::CheckTargetSymbolCount(int reelIndex) const {
  auto upToReel =
      std::span(reelSetList_).first(static_cast<size_t>(GetReelSetIndex(reelIndex) + 1));
  // Counts sets, not symbols: two targets in one set count once. With a triggerCount of 3, two of
  // the sets up to this reel's must have one.
  return std::ranges::count_if(upToReel, &ReelSet::hasTarget) >= triggerCount - 1;
}

// --- a spin

void LongSpin1053::OnSpinStateChange(bool isBusy) {
  if (!isBusy) return;
  ResetTargetSymbolVisual();
  // Routines end before their effects are returned, so none can go on to return the same object
  // again.
  StopAll();
  HideAll();
  isForceStop_ = false;
  for (ReelSet& set : reelSetList_) set.hasTarget = false;
}

void LongSpin1053::OnStateSlowDownStartHandler(int reelIndex, ReelState state, Ref<BaseReel>) {
  if (state != ReelState::Slowdown) return;
  int set = GetReelSetIndex(reelIndex), next = set + 1;
  if (set < 0) return;
  // One reel with the target is enough for its set, and a later reel without it does not undo
  // that.
  reelSetList_[set].hasTarget |= CheckTarget(reelIndex);
  if (isForceStop_ || next == std::ssize(reelSetList_)) return;
  if (!IsBottomReel(reelIndex) || !CheckTargetSymbolCount(reelIndex)) return;
  reelGroup->SetExtraStopDelayTime(SetAt(next).reels.front(), duration);
  CreateLongspin(next);
}

void LongSpin1053::OnForceStop() {
  isForceStop_ = true;
  StopAll();
  HideAll();
  ResetTargetSymbolVisual();
}

// --- the effect

void LongSpin1053::CreateLongspin(int set) {
  Play(sfxLongSpin);
  StartRoutine(CreateEffect(set));
}

Routine LongSpin1053::CreateEffect(int set) {
  Vec3 position = GetReelSetPosition(set);
  co_await Seconds(beforeDelayTime);
  Ref<SceneObject> shown = cachedEffectList_.emplace_back(TakeAt(effectPool_, position));
  AppearEffect(set);
  // Counted from the moment the effect appears, so beforeDelayTime comes on top: 0.5 before, 2 of
  // duration and 0.3 after end 2.8 seconds after the start.
  co_await Seconds(duration + afterDelayTime);
  effectPool_.Return(shown);
  // Taken off the list so that HideAll does not return it a second time.
  std::erase(cachedEffectList_, shown);
  DisappearEffect(set);
}

void LongSpin1053::AppearEffect(int set) {
  // Only sets before the one still spinning are searched. The map keeps the first symbol found for
  // each set.
  for (int earlier = 0; earlier < set; ++earlier)
    for (int reel : SetAt(earlier).reels)
      if (Ref<Symbol> symbol = reelGroup->GetReel(reel)->GetMainSymbol(0);
          symbol->id == targetSymbolID)
        targetSymbolInfo_.emplace(earlier, symbol);
  for (const auto& [earlier, symbol] : targetSymbolInfo_) {
    symbol->SetVisual(SymbolVisualType::Etc1);
    symbol->LockVisual();
  }
}

void LongSpin1053::DisappearEffect(int set) {
  // Symbols stay lit from one effect to the next and are released only after that of the last set.
  if (set + 1 == std::ssize(reelSetList_)) ResetTargetSymbolVisual();
}

void LongSpin1053::ResetTargetSymbolVisual() {
  Stop(sfxLongSpin);
  bool hasTriggered = targetSymbolInfo_.size() > 2;
  // The map is emptied first, so a repeated reset touches no symbol twice.
  for (const auto& [set, symbol] : std::exchange(targetSymbolInfo_, {})) {
    symbol->UnlockVisual();
    symbol->SetVisual(hasTriggered ? SymbolVisualType::Etc2 : SymbolVisualType::Idle);
  }
}

void LongSpin1053::HideAll() {
  for (const Ref<SceneObject>& shown : std::exchange(cachedEffectList_, {}))
    effectPool_.Return(shown);
}

}  // namespace slots::s1053
