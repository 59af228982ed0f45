#pragma once
// Wilds that stay on their cells over the following free games, drawn above the turning reels.
#include "engine/ui/describable.h"
#include "slots/legacy/features/cells.h"
#include "slots/legacy/flow/game_state_machine.h"

namespace client::legacy {

class SlotGameModel;
class SymbolSprite;

// The overlay of one cell.
struct SlotMachineStickyWild {
  static constexpr int kLastSpin = 1;

  Ref<Animator> StickyAnimator;
  Cell cell;
  int Count = 0;  // spins that it still has, as the server said last

  void Show() const { StickyAnimator->object->SetActive(true); }
  void Hide() const { StickyAnimator->object->SetActive(false); }
  bool IsActive() const { return StickyAnimator->object->IsActiveSelf(); }
  bool IsSurvive() const { return Count != kLastSpin; }
  void ChangeWildSymbol() const;  // leaves a wild on the free reels in its place
};

// For the newer machines, whose server counts each wild's spins down.
class SlotMachineStickyWildEvent : public Component, public Describable {
  COMPONENT(SlotMachineStickyWildEvent, Component)
 public:
  enum STICKY_EVENT { HIDE, SHOW, STUCK, PLAY, RESTORE = 10 };  // the overlay's "sticky"

  Ref<Animator> stickyAnimator;  // the original of the overlays
  // The position of the child "StickyDelay" replaces these.
  float showTime = 0.5f, showDelayTime = 1, hideTime = 2;

  bool IsShowEvent() const { return !showStickySymbolKeyList.empty(); }
  void InitSticky();
  void CreateSticky();
  void SaveSticky(int reelIndex, int lineIndex, int eventValue);
  Routine ShowStickyEvent();
  Routine ShowSticky(STICKY_EVENT sticky, float delay);
  Routine HideStickyEvent();  // of those on their last spin; it doesn't wait for them
  void AllHideStickyEvent();
  void RestoreSticky();

  // --- wins
  void PlayAni(int reelIndex, int lineIndex);
  void StopAni();
  void PlayPayBox(int reelIndex, int lineIndex, bool isPlay);

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  Ref<Animator> ShownAt(Cell cell) const;
  Routine ShowRestoreStickyEvent();
  RoutineHandle HideSticky(Cell cell);

  std::map<Cell, SlotMachineStickyWild> stickyWildDic;
  std::vector<Cell> showStickySymbolKeyList;  // new in this spin
  std::map<Cell, RoutineHandle> hiding_;
};

// For the older machines, where a cell stays wild until the free games end.
class StickyWildReelEvent : public Component, public Describable {
  COMPONENT(StickyWildReelEvent, Component)
 public:
  int stickySymbol = 14;
  float StickyShowDelay = 0.4f;  // before each new one
  bool PrizeEvent = false;       // this spin has brought new ones
  float StickyShowDelayAll = 0;

  void Init(const SlotGameModel& model, Ref<ReelManager> reels);
  void Destroy(const SlotGameModel& model);
  void SaveStickyWild(int reelIndex, int lineIndex, int eventType);
  Routine ShowStickyWild();
  void Show(int reelIndex, int lineIndex);
  void RestoreShowStickyWild(int reelIndex, int lineIndex, int64_t eventSet);
  Ref<SymbolSprite> StickySymbol(int reelIndex, int lineIndex) const;  // none: the cell has none
  void Describe(Description& out) override;

 private:
  bool Mark(Cell cell);  // whether it is new

  Ref<SceneObject> parentStickyWild;
  std::map<Cell, Ref<SymbolSprite>> symbolSprite;
  std::set<Cell> stickyEnable;
};

// Holds the older flow until the new sticky wilds have appeared.
class StickyWildReelStopReelEvent : public SlotGameStateExtend {
  COMPONENT(StickyWildReelStopReelEvent, SlotGameStateExtend)
 public:
  Ref<StickyWildReelEvent> stickyWildReelEvent;
  float defaultDelay = 0.5f;

  Routine Enter(Ref<SlotGameStateBase> state) override;
};

}  // namespace client::legacy
