#pragma once
// Symbols that a newer machine lays on its reels after they have stopped. Each feature saves its
// cells while the reels land, and the flow has it show them afterwards.
#include "engine/ui/describable.h"
#include "slots/legacy/features/cells.h"

namespace client::legacy {

class SymbolSprite;

// The director's animator throws something at a cell, and its clip reports the landing by name.
class SlotMachineThrowingEvent : public Component {
  COMPONENT(SlotMachineThrowingEvent, Component)
 public:
  bool IsNotThrowing = false;  // cells change at once
  float intervalDelay = 0.25f;

  bool IsShowEvent() const { return isShowEvent_; }
  // Each gets a cell as Cell::OfClipValue reads it.
  virtual void OnChangeSymbolEvent(float index);
  virtual void OnChangeWildEvent(float index);
  virtual void OnChangeStickyEvent(float index);
  virtual void OnChangeMultiplierEvent(float index);
  virtual Routine OnThrowing(int row, int col, float delay);

 protected:
  Routine ThrowAt(Cell cell) { return OnThrowing(cell.reel, cell.Col(), intervalDelay); }
  static void LandWild(float index);

  bool isShowEvent_ = false;
};

class SlotMachineAttachSymbolEvent : public SlotMachineThrowingEvent, public Describable {
  COMPONENT(SlotMachineAttachSymbolEvent, SlotMachineThrowingEvent)
 public:
  static constexpr int kWild = 1000;

  // Before the first throw and after the last. The child "Delay" replaces them.
  float startDelay = 2, waitDelay = 1;

  void SaveAttachSymbol(int reelIndex, int lineIndex, int symbolValue);
  void OnSaveSpecialSymbol(int reelIndex, int lineIndex, int eventValue);
  Routine OnShowAttachSymbolEvent();
  // What is thrown lands as a wild, whatever symbol was saved.
  void OnChangeWildEvent(float index) override { LandWild(index); }
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void OnShowSpecialSymbolAnimation(Cell cell);
  Routine OnShowSpecialSymbol();
  void OnEndPlayAnimation();
  Routine OnShowWildThrowing();
  Routine ChangeSymbol(Cell cell, int symbol);
  void OnRemoveAttackWild();

  std::vector<CellEvent> symbolKeyList;
  std::vector<Cell> specialSymbolKeyList;
  std::vector<Ref<SymbolSprite>> reelSpriteList;  // special symbols that play
  size_t thrown_ = 0;
};

// The same for wilds alone. No flow starts it.
class SlotMachineAttachWildEvent : public SlotMachineThrowingEvent {
  COMPONENT(SlotMachineAttachWildEvent, SlotMachineThrowingEvent)
 public:
  float startDelay = 2, waitDelay = 1;

  void OnSaveAttachWild(int reelIndex, int lineIndex);
  void OnSaveSpecialWild(int reelIndex, int lineIndex);
  Routine OnShowAttachWildEvent();
  void OnChangeWildEvent(float index) override { LandWild(index); }

 private:
  Routine OnShowSpecialWild();
  Routine OnShowWildThrowing();

  std::vector<Cell> wildKeyList, specialWildKeyList;
};

// Covers whole reels with a wild, which rides on the reel's top cell. The first reel gets none.
class SlotMachineBlockWildEvent : public Component, public Describable {
  COMPONENT(SlotMachineBlockWildEvent, Component)
 public:
  Ref<Animator> blockWildAnimator;  // the original
  float startDelay = 2;
  float showTime = 0.5f;  // between blocks; the x of the child "Delay" replaces it
  float showDelayTime = 1;

  bool IsShowEvent() const { return isShowEvent_; }
  void OnInitBlockWild();
  void OnSaveAttachBlockWild(int reelIndex, int lineIndex);
  Routine OnShowBlockWildEvent();
  void OnRestoreBlockWild();
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void OnCreateBlockWild();
  Routine OnShowBlockWild(float delay);

  std::vector<int> savedReels_;
  std::map<int, Ref<Animator>> blockWildDic;  // by reel, until the reel carries them away
  bool isShowEvent_ = false;
};

}  // namespace client::legacy
