#pragma once
#include "slots/machines/1053/types_1053.h"

namespace slots::s1053 {

// The anticipation. The reels stop in sets; once all but one of the needed symbols show, each
// further set spins longer below an effect.
class LongSpin1053 : public Component {
  COMPONENT(LongSpin1053, Component)
 public:
  Ref<SlotMachine1053> slotMachine;
  Ref<ReelGroup> reelGroup;
  Ref<SceneObject> effect;
  std::string targetSymbolID;
  int triggerCount = 0;
  float duration = 0, beforeDelayTime = 0, afterDelayTime = 0;
  std::vector<std::string> inputReelSetIndex;  // per set its reels from the top: "0,5,10"
  Ref<SoundPlayer> sfxLongSpin;

  int GetReelSetIndex(int reelIndex) const;  // -1 for a reel of no set, as the next
  int GetTopReelIndex(int reelIndex) const;
  bool IsBottomReel(int reelIndex) const;
  Vec3 GetReelSetPosition(int set) const;
  bool CheckTarget(int reelIndex) const;
  bool CheckTargetSymbolCount(int reelIndex) const;

 protected:
  void OnCreated() override;

 private:
  struct ReelSet {
    std::vector<int> reels;
    bool hasTarget = false;  // in this spin
  };

  const ReelSet& SetAt(int set) const { return reelSetList_.at(set); }
  void OnSpinStateChange(bool isBusy);
  void OnStateSlowDownStartHandler(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnForceStop();
  void CreateLongspin(int set);
  Routine CreateEffect(int set);
  void AppearEffect(int set);
  void DisappearEffect(int set);
  void ResetTargetSymbolVisual();
  void StopAll() { StopAllRoutines(); }
  void HideAll();

  std::vector<ReelSet> reelSetList_;
  GameObjectPool<SceneObject> effectPool_;
  Objects cachedEffectList_;
  std::map<int, Ref<Symbol>> targetSymbolInfo_;  // the lit one of each set
  bool isForceStop_ = false;
};

}  // namespace slots::s1053
