/*
 * Gives the flows a save-then-show contract: save calls record cells without waiting, IsShowEvent
 * tells whether something is pending, and a Routine then plays it. For the sticky and multiplier
 * overlays the Init call has to come before saving, because a cell without an overlay is ignored.
 */
#pragma once
// What features do to the cells of the reels. Not built yet: this is what the flows, the reel
// events and the restore use of them. A machine has only those that its design asks for.
#include "slots/legacy/flow/game_state_machine.h"

namespace engine {
class Animator;
}

namespace client::legacy {

class ReelManager;
class SlotGameModel;
class SymbolSprite;

// --- of the newer machines: each saves its cells while the reels land, and shows them afterwards

class SlotMachineStickyWildEvent : public Component {
  COMPONENT(SlotMachineStickyWildEvent, Component)
 public:
  Ref<Animator> stickyAnimator;

  bool IsShowEvent() const;
  void InitSticky();
  // The value is the whole event value, from which the number of remaining spins is unpacked as
  // the wild's Count. Saving a cell whose wild is already up renews that Count.
  void SaveSticky(int reelIndex, int lineIndex, int value);
  Routine ShowStickyEvent();
  // Leaves the surviving wilds alone and returns while the others are still fading;
  // AllHideStickyEvent takes every active one away at once.
  Routine HideStickyEvent();
  void AllHideStickyEvent();
  void RestoreSticky();
  void PlayAni(int reelIndex, int lineIndex);
  void StopAni();
  // Has an effect only on an active overlay that PlayAni has set playing, so PlayAni has to come
  // first.
  void PlayPayBox(int reelIndex, int lineIndex, bool isPlay);
};

class SlotMachineAttachWildEvent : public Component {
  COMPONENT(SlotMachineAttachWildEvent, Component)
};

class SlotMachineAttachSymbolEvent : public Component {
  COMPONENT(SlotMachineAttachSymbolEvent, Component)
 public:
  static constexpr int kWild = 1000;

  bool IsShowEvent() const;
  void SaveAttachSymbol(int reelIndex, int lineIndex, int value);
  void OnSaveSpecialSymbol(int reelIndex, int lineIndex, int value);
  Routine OnShowAttachSymbolEvent();
};

class SlotMachineBlockWildEvent : public Component {
  COMPONENT(SlotMachineBlockWildEvent, Component)
 public:
  Ref<Animator> blockWildAnimator;

  bool IsShowEvent() const;
  void OnInitBlockWild();
  void OnSaveAttachBlockWild(int reelIndex, int lineIndex);
  Routine OnShowBlockWildEvent();
  void OnRestoreBlockWild();
};

class SlotMachineMultiplierEvent : public Component {
  COMPONENT(SlotMachineMultiplierEvent, Component)
 public:
  Ref<Animator> multiplierAnimator;
  float showDelayTime = 0;

  bool IsShowEvent() const;
  // Builds the overlays on the first call and keeps them afterwards, so repeated calls cost
  // nothing.
  void OnInitMultiplier();
  void OnSaveMultiplier(int reelIndex, int lineIndex, int value);
  Routine OnShowMultiplierEvent();
  Routine OnHideMultiplier();
  void OnRestoreMultiplier();
};

class SlotMachineUnicornSymbolEvent : public Component {
  COMPONENT(SlotMachineUnicornSymbolEvent, Component)
 public:
  bool IsShowEvent() const;
  void CreateEventSymbol();
  void SaveAttachSymbol(int reelIndex, int lineIndex, int value);
  void SaveAttachBlockSymbol(int reelIndex, int lineIndex, int value);
  void SaveFreeTouchSymbol(int reelIndex, int lineIndex, int value);
  void SaveSticky(int reelIndex, int lineIndex, int value);
  Routine ShowSymbolEvent();
  void PlayAni(int reelIndex, int lineIndex);
  void StopAni();
  void FreeGameEnd();
};

class SlotMachineMinorBonusGameController : public Component {
  COMPONENT(SlotMachineMinorBonusGameController, Component)
 public:
  bool isShowEvent = false;

  // Call InitMinorBonus before the next spin's symbols are saved: a lone symbol leaves the count
  // at 1, and the next one would otherwise count as the second.
  void SaveMinorBonusValues(int reelIndex, int lineIndex, int64_t score);
  void InitMinorBonus();
  Routine StartMinorBonusGame();
};

// --- of the older machines

class StickyWildReelEvent : public Component {
  COMPONENT(StickyWildReelEvent, Component)
 public:
  void Init(const SlotGameModel& model, Ref<ReelManager> reels);
  void Destroy(const SlotGameModel& model);
  void SaveStickyWild(int reelIndex, int lineIndex, int eventType);
  // Does nothing unless SaveStickyWild has marked a new cell since the last reset.
  Routine ShowStickyWild();
  void RestoreShowStickyWild(int reelIndex, int lineIndex, int64_t eventSet);
  Ref<SymbolSprite> StickySymbol(int reelIndex, int lineIndex) const;  // none: the cell has none
};

class StickyWildReelStopReelEvent : public SlotGameStateExtend {
  COMPONENT(StickyWildReelStopReelEvent, SlotGameStateExtend)
 public:
  // Has to be bound before a free game enters this state, which reads its pending flag and its
  // summed delay.
  Ref<StickyWildReelEvent> stickyWildReelEvent;
};

class SpecialSymbolEvent : public SlotGameStateExtend {
  COMPONENT(SpecialSymbolEvent, SlotGameStateExtend)
 public:
  void Init();
  // Queues the entry; nothing shows until the flow enters this state, which then plays the entries
  // in the order of these calls.
  void AnimatorEvent(int reelIndex, int lineIndex, std::string text);
};

class WildBlockEffect : public Component {
  COMPONENT(WildBlockEffect, Component)
 public:
  enum class Style { RARUV_IRAZEREV, DID_ED_EZAZIZ };
  Routine InitWildBlock(std::vector<std::vector<int64_t>> winReelInfo, Style style);
};

}  // namespace client::legacy
