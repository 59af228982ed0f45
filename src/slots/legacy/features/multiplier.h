#pragma once
// Multipliers that the server puts on cells for one free game.
#include "slots/legacy/features/attach_events.h"

namespace client::legacy {

// The overlay of one cell.
struct SlotMachineMultiplier {
  Ref<Animator> animator;
  int Count = 0;  // the multiplier; 0: idle

  void OnShow() const { animator->object->SetActive(true); }
  void OnHide() const { animator->object->SetActive(false); }
  bool IsActive() const { return animator->object->IsActiveSelf(); }
  void OnPlay() const { animator->SetInteger("multiple", Count); }
  void OnEnd();
};

class SlotMachineMultiplierEvent : public Component, public Describable {
  COMPONENT(SlotMachineMultiplierEvent, Component)
 public:
  Ref<Animator> multiplierAnimator;  // the original of the overlays
  float showTime = 0, hideTime = 1;  // the position of the child "Delay" replaces these
  float showDelayTime = 1;

  // Until they are hidden.
  bool IsShowEvent() const { return !showMultiplierSymbolKeyList.empty(); }
  void OnInitMultiplier();
  void OnCreateMultiplier();
  void OnSaveMultiplier(int reelIndex, int lineIndex, int eventValue);
  Routine OnShowMultiplierEvent();
  Routine OnHideMultiplier();                         // it doesn't wait for them
  void OnRestoreMultiplier() { OnInitMultiplier(); }  // those of the restored spin are not shown
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  Routine OnShowMultiplier(float delay);

  std::map<Cell, SlotMachineMultiplier> multiplierDic;
  std::vector<Cell> showMultiplierSymbolKeyList;
};

// The queen throws the multipliers. No flow starts this class or the next.
class SlotMachineHeroesMultiplierEvent : public SlotMachineThrowingEvent {
  COMPONENT(SlotMachineHeroesMultiplierEvent, SlotMachineThrowingEvent)
 public:
  virtual void SaveMultiplier(int reelIndex, int lineIndex, int eventValue);
  virtual Routine ShowMultiplier();
  virtual void HideMultiplier() { multiplierSymbolList.clear(); }

 protected:
  Routine ThrowMultipliers();

  std::vector<CellEvent> multiplierSymbolList;
};

// Before that, the warrior strikes the reels that get wilds.
class SlotMachineHeroesWarriorWildEvent : public SlotMachineHeroesMultiplierEvent {
  COMPONENT(SlotMachineHeroesWarriorWildEvent, SlotMachineHeroesMultiplierEvent)
 public:
  void SaveAttachWild(int reelIndex, int lineIndex);  // on reels 1 to 4
  Routine ShowAttachWildEvent();
  Routine ShowWildThrowing();
  Routine ShowMultiplier() override;
  void RemoveAttackWild();
  void OnChangeSymbolEvent(float reelIndex) override;  // the weapon has hit that reel
  void OnChangeMultiplierEvent(float index) override;

 private:
  std::map<int, std::vector<int>> attachWildIDictionary;  // lines by reel
};

}  // namespace client::legacy
