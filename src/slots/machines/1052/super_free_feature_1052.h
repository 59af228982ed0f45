#pragma once
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1052/extra_info_1052.h"

namespace slots::s1052 {

// Super free spins: reels of four rows, on which the cells of the wheel's wedge stay wild.
class SuperFreeFeature1052 : public Component {
  COMPONENT(SuperFreeFeature1052, Component)
 public:
  static constexpr std::string_view TRIGGER_UNBLOCK = "unblock";

  Ref<SlotMachine1052> slotMachine;
  Ref<ReelStripFeed> feed;
  Ref<ReelGroup> reelGroup;
  Ref<StickyManager1052> stickyManager;
  Ref<Animator> reelBlock;
  Ref<ReelEffect> reelEffect;
  std::vector<std::string> wildToOhterSymbols;  // replace special symbols on the first screen
  float wildStickyDelayTime = 0, appearTime = 0.433f, spinEndDelayTime = 1, unblockTime = 1;
  float wildInitStickyTime = 0.1f, wildTransitionDelayTime = 1;
  float defaultReelEffectDuration = 1.9f, shortReelEffetcDuration = 0.5f;
  Ref<SoundPlayer> reelEffectSound, reelEffectHitSound, wildAttachSound;
  SymbolVisualType loopVisual = SymbolVisualType::Etc1, appearVisual = SymbolVisualType::Etc5;

  void Initialize(Ref<ExtraInfo1052> extras);
  void OnStart(bool init);  // true: a new game, whose wilds are still to appear
  void OnEnd();
  void FeedToReelStrip();
  void InitializeReels(bool init);

  // --- the wilds
  RoutineHandle AddWildSticky(bool init);
  void AddStickySymbol(bool init);
  void OnWildStickyEffectImmediately();
  Routine OnReelUnBlock();
  Routine OnWildStickyEffect();
  int GetWildWedgeIndex(int reelIndex, int mainSymbolIndex) const;  // -1: the cell is not wild

  // --- a spin
  void SpinStart();
  void SpinPreStop();
  Routine SpinEnd();
  void LinkRespinScatterState();
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  Routine SetVisualAppear(Ref<BaseReel> reel, Ref<Symbol> symbol, int reelIndex, int row,
                          int wedgeIndex);

  // --- anticipation
  void OnSignalStart();
  void OnSignalEnd();
  void OnReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel);
  void OnSymbolAppeared(const ReelEffect::TriggeredInfo& info);
  void OnInitializeReelEffectDuration();
  void OnInitializeFirstReelEffectDuration() { SetReelEffectDuration(0); }
  void SetReelEffectDuration();
  void ResetReelEffectDuration();

 protected:
  void OnCreated() override;
  void OnDisabled() override { RemoveDelegateSymbol(); }

 private:
  void SetReelEffectDuration(int reelIndex);
  Ref<Symbol> StickyIn(SymbolPosition cell) const;  // none if it has none
  void LinkCoveredSymbols();
  void RemoveDelegateSymbol();

  Ref<ExtraInfo1052> extraInfo;
  std::vector<ExtraInfo1052::WedgeInfo> currentWildInfo;
  std::vector<Ref<Symbol>> delegateList;  // pass their looks on to the sticky symbol above them
  float reelEffectDuration = 0;           // for scatters, as content has it
};

}  // namespace slots::s1052
