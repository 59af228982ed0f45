#pragma once
// Small steps in which machines move their cabinets and walk their reels.
#include "slots/framework/framework.h"
#include "slots/machines/common/chance.h"

namespace slots {

// The visible cells reel by reel from the left, each reel from its bottom row up.
inline std::vector<SymbolPosition> CellsFromBottom(const ReelGroup& reels) {
  std::vector<SymbolPosition> cells;
  for (int reel = 0; reel < reels.Column(); ++reel)
    for (int row = 0; row < reels.Row(); ++row) cells.push_back({reel, row});
  return cells;
}

inline Ref<Symbol> SymbolIn(const ReelGroup& reels, SymbolPosition cell,
                            bool includeSticky = false) {
  return reels.GetReel(cell.reelIndex)->GetMainSymbol(cell.mainIndex, includeSticky);
}

// Gives a spinning reel the strip and the stop of another, so that both land on the same symbols.
inline void CloneReel(ReelGroup& reels, SpinResult& result, int source, int clone) {
  const ReelStrip& original = reels.GetReel(source)->reelStrip;
  ReelStrip& copy = reels.GetReel(clone)->reelStrip;
  copy.RemoveAllIds();
  for (int i = 0; i < original.Length(); ++i) copy.AddID(original.GetID(i));
  copy.Jump(original.CurrentIndex);
  ReelStopInfo stop = result.GetStopInfo(clone);
  stop.reelIndex = clone;
  stop.stopIndexOnReelStrip = result.GetStopInfo(source).stopIndexOnReelStrip;
  result.SetStopInfo(stop);
}

// An entry of a list that content fills; none for an index outside of it.
template <class T>
Ref<T> EntryOrNone(const std::vector<Ref<T>>& list, int64_t index) {
  return index >= 0 && index < std::ssize(list) ? list[static_cast<size_t>(index)] : Ref<T>();
}

// Completes the object's running tweens first, so that it shakes around its own place.
// Strength is a number or a Vec3.
template <class Strength>
void RestartShake(Ref<SceneObject> target, float duration, Strength strength, int vibrato,
                  float randomness, Ease ease = Ease::OutQuint) {
  Tween::KillOf(target, true);
  Tween::ShakePosition(target, duration, strength, vibrato, randomness).SetEase(ease);
}

// Scales an object and then back to its rest scale, in place of the tweens that it has.
inline void ZoomInAndOut(Ref<SceneObject> target, Vec3 zoomed, float inTime, Ease inEase, Vec3 rest,
                         float outTime, Ease outEase) {
  Tween::KillOf(target);
  Tween::Scale(target, zoomed, inTime).SetEase(inEase).OnComplete([=] {
    Tween::Scale(target, rest, outTime).SetEase(outEase);
  });
}

inline void StopSounds(const std::vector<Ref<SoundPlayer>>& sounds) {
  for (const Ref<SoundPlayer>& sound : sounds) Stop(sound);
}

inline void PlayAny(const std::vector<Ref<SoundPlayer>>& sounds) {
  if (const Ref<SoundPlayer>* sound = DrawOne(sounds)) Play(*sound);
}

// Plays the sound whose turn it is in place of the others, and moves the turn on.
inline void PlayInTurn(const std::vector<Ref<SoundPlayer>>& sounds, int& turn) {
  StopSounds(sounds);
  Play(EntryOrNone(sounds, turn));
  if (++turn >= std::ssize(sounds)) turn = 0;
}

}  // namespace slots
