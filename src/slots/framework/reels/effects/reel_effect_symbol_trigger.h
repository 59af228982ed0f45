#pragma once
#include "slots/framework/reels/effects/reel_effect.h"

namespace slots {

// Tells, whenever a reel has landed, which of its symbols count for an anticipation; where none do,
// which counts have just ended.
class ReelEffectSymbolTrigger : public Component {
  COMPONENT(ReelEffectSymbolTrigger, Component)
 public:
  Event<const std::vector<ReelEffect::TriggeredInfo>&> onSymbolCanceled;
  Event<const ReelEffect::TriggeredInfo&> onSymbolAppeared;
  bool allowedID = false;  // only symbols with the id
  std::string id;
  bool ignoreSticky = false;
  Ref<slots::ReelEffect> reelEffect;  // none: the machine's first

 protected:
  void OnStarted() override;

 private:
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
};

// Gives those symbols a look, in the reel modes it is meant for.
class ReelSymbolVisualChanger : public Component {
  COMPONENT(ReelSymbolVisualChanger, Component)
 public:
  enum class TriggerType { Appeared, Canceled };
  enum class ReelModeTarget { All, Regular, Free };

  Ref<ReelGroup> reelGroup;
  Ref<ReelEffectSymbolTrigger> symbolTrigger;
  std::string targetSymbolID;
  std::vector<std::string> additionalTargetIDs;
  TriggerType symbolTriggerType = TriggerType::Appeared;
  ReelModeTarget reelModeTarget = ReelModeTarget::All;
  SymbolVisualType symbolVisualType = SymbolVisualType::Idle;
  int symbolVisualTypeIndex = 0;
  std::vector<int> addVisualIndices;
  Event<const ReelEffect::TriggeredInfo&> OnExecuteEvent;

  void Execute(const ReelEffect::TriggeredInfo& info);
  bool ContainsAdditionalTargetIDs(std::string_view id) const;
  void ExcuteAddVisual(Symbol& symbol) const;  // the further variants of the look

 protected:
  void OnCreated() override;

 private:
  void OnChangeReelMode(ReelMode mode);
  void OnSymbolAppearedHander(const ReelEffect::TriggeredInfo& info);
  void OnSymbolCanceledHander(const std::vector<ReelEffect::TriggeredInfo>& infos);

  bool isInMode_ = false;  // not before the machine has told its mode
};
ENUM_NAMES(ReelSymbolVisualChanger::TriggerType, Appeared, Canceled)
ENUM_NAMES(ReelSymbolVisualChanger::ReelModeTarget, All, Regular, Free)

}  // namespace slots
