#pragma once
// What the reels show of a result: the events of single cells as they land, anticipation, and the
// winning lines.
#include "slots/legacy/hub/game_state.h"
#include "slots/legacy/hub/reel_event.h"
#include "slots/legacy/reels/anticipation.h"

namespace client::legacy {

class ClassicHiddenReelManager;
class ClassicMultipleValueController;
class ClassicWheelController;
class JackpotFree;
class PayLineController;
class SlotGameButtonState;
class SlotGameFiveOfKinds;
class SlotMachineAnimatorDirector;
class SlotMachineAttachSymbolEvent;
class SlotMachineAttachWildEvent;
class SlotMachineBlockWildEvent;
class SlotMachineGameButtonState;
class SlotMachineMinorBonusGameController;
class SlotMachineMultiplierEvent;
class SlotMachinePharaohSymbolEvent;
class SlotMachineStickyWildEvent;
class SlotMachineUnicornSymbolEvent;
class SpecialSymbolEvent;
class StateMachine;
class StickyWildReelEvent;

// The variant of the older machines.
class SlotGameReelEventStandard : public SlotGameReelEventExtension {
  EXTENSION(SlotGameReelEventStandard, SlotGameReelEventExtension)
 public:
  Ref<SlotGameSoundExtension> slotGameSoundExtensionStandard;
  Ref<StickyWildReelEvent> stickyWildReelEvent;

  // --- of the design, as far as it has them
  Ref<PayLineController> payLineController;  // without it no lines are shown
  Ref<Animator> payLineAnimator;             // shows them in its place
  Ref<SceneObject> spriteBlind;              // dims what is behind them
  Ref<Animator> rtsAnimator;                 // shows anticipation
  Ref<SlotMachineAnimatorDirector> director;
  Ref<JackpotFree> vezirovorJackpot;
  Ref<SpecialSymbolEvent> specialSymbolEvent;
  Ref<SlotGameButtonState> slotGameButtonState;

  // The symbols of features that have landed in this spin.
  SymbolViews freeSymbolSprite, minorBonusSymbolSprites, jackpotSymbolSprite;
  BonusSymbolViews bonusSymbolSprite;
  SymbolViews changeFreeSymbolSprite;  // of the last spin with enough for free games

  // --- landing
  void ShowSymbolEvent(int reelIndex, int lineIndex, int64_t eventSet) override;
  void ShowSymbolScore(int reelIndex, int lineIndex, int64_t eventSet, int64_t score) override;
  virtual void SetSymbolEventView(int reelIndex, int lineIndex, int64_t eventSet);
  virtual void SetSymbolScoreEventView(int reelIndex, int lineIndex, int64_t eventSet,
                                       int64_t score);
  virtual void EventView(int reelIndex, int lineIndex, int64_t eventSet, int64_t score);
  void EndReelEvent(Ref<SlotGameModel> model, int reelIndex) override;
  void EndReelEventAll(Ref<SlotGameModel> model) override;

  // --- lines
  void ShowSymbolEventAll(Ref<SlotGameModel> model) override;
  void ShowPayLineAll(const std::vector<LineScore>& lineScores) override;
  void StopPayLineAll(const std::vector<LineScore>& lineScores) override;
  Routine ShowPayLineOrder(std::vector<LineScore> lineScores) override;
  void ShowPayLineEvent(Ref<SlotGameModel> model, const LineScore& lineScore) override;
  void StopPayLineEvent(const LineScore& lineScore) override;
  // An empty name puts them back.
  void PayLineObjectSortingLayer(std::string_view sortingLayerName, int orderInLayer) override;
  virtual void StartAwardTableEvent(int symbolIndex, int symbolCount);
  virtual void StopAwardTableEvent();
  struct LineSymbols {
    int symbolIndex, symbolCount;
  };
  // What a line wins with; none if no reel scores.
  virtual std::optional<LineSymbols> GetAnimatorEvent(const ReelManager& reels,
                                                      const LineScore& lineScore,
                                                      std::span<const int> rows) const;

  // --- clearing away
  void StopEventAll() override;
  void StopEventBonusScatter(Ref<SlotGameModel> model) override;
  virtual void StopEventFreeScatterMain();
  virtual void StopStickyEvent();
  virtual void ClearBonusSymbolSprite();
  virtual void ChangeFreeSymbolEventLayer(const SymbolViews& symbols);
  // An empty name: the sorting layer that symbols had at first.
  virtual void ChageSymbolEventLayer(SceneObject& eventLayer, int layer, std::string_view name);

  // --- phases of the game
  virtual void MainGameEventInit();
  virtual void FreeGameEventInit();
  virtual void FreeGameEventDestroy() {}
  virtual void UseMainStrips();
  virtual void OnMainInit(SlotGameStateEvent event);
  virtual void OnGameLogic(SlotGameStateEvent) {}
  virtual void OnGameStop(SlotGameStateEvent) {}
  virtual void OnAwardPrize(SlotGameStateEvent event);
  virtual void OnAwardDone(SlotGameStateEvent) {}
  virtual void OnFreeStart(SlotGameStateEvent event);
  virtual void OnFreeEnd(SlotGameStateEvent event);

 protected:
  void OnCreated() override;

  // --- a cell has landed with the event of a feature
  virtual void SetAttachWild(int /*reel*/, int /*line*/) {}
  virtual void SetAttachBlockWild(int /*reel*/, int /*line*/) {}
  virtual void SetAttachSymbol(int /*reel*/, int /*line*/, int /*value*/) {}
  virtual void SetMysterySymbol(int /*reel*/, int /*line*/, int /*value*/) {}
  virtual void SetFreeTouchSymbol(int /*reel*/, int /*line*/, int /*value*/) {}
  virtual void SetAttachBlockSymbol(int /*reel*/, int /*line*/, int /*value*/) {}
  virtual void SetStickyWild(int reel, int line, int type, int value);
  virtual void SetMultiplierSE(int /*reel*/, int /*line*/, int /*value*/) {}
  virtual void SetAddScore(int reel, int line, int64_t score);
  virtual void SetAddSpin(int reel, int line, int value);
  virtual void SetMinorBonus(int /*reel*/, int /*line*/, int64_t /*score*/) {}
  virtual void SetSpecialSymbol(int /*reel*/, int /*line*/, int /*value*/) {}

  ReelManager& Reels() const;  // those of the free games while these run
  bool IsAnticipated(int reelIndex) const;
  void ReleaseScatters();
  void InitFiveOfKinds();

 private:
  struct Sorting {
    std::string layer;
    int order;
  };
  Ref<SymbolSprite> RaiseSymbol(int reelIndex, int lineIndex);
  void SetEventLayer(const SymbolSprite& symbol, std::string_view name);
  void ShowLine(int lineNumber, bool isShown);
  Routine ShowOneLine(LineScore lineScore, int symbolIndex);

  Ref<Animator> effectAnimator;  // of the pay table
  Ref<SlotGameFiveOfKinds> slotGameFiveOfKinds;
  RoutineHandle showPayLineEventRoutine;
  std::string prevSortingLayer;
  std::vector<Sorting> prevPayLineSortings_;  // of the blind, then of the lines
};

// For the newer machines. It also is where the flow finds the features of a machine.
class SlotMachineReelEventStandard : public SlotGameReelEventStandard {
  EXTENSION(SlotMachineReelEventStandard, SlotGameReelEventStandard)
 public:
  Ref<SceneObject> paylines, awardEvent;
  Ref<SlotMachineGameButtonState> slotMachineButtonState;
  // Any of these may be none.
  Ref<SlotMachineStickyWildEvent> slotMachineStickyWildEvent;
  Ref<SlotMachineAttachWildEvent> slotMachineAttachWildEvent;
  Ref<SlotMachineAttachSymbolEvent> slotMachineAttachSymbolEvent;
  Ref<SlotMachinePharaohSymbolEvent> slotMachinePharaohSymbolEvent;
  Ref<SlotMachineUnicornSymbolEvent> slotMachineUnicornSymbolEvent;
  Ref<SlotMachineBlockWildEvent> slotMachineBlockWildEvent;
  Ref<SlotMachineMultiplierEvent> slotMachineMultiplierEvent;
  Ref<SlotMachineMinorBonusGameController> minorBonusGameController;
  Ref<ClassicWheelController> classicWheelController;
  Ref<ClassicMultipleValueController> classicMultipleValueController;
  Ref<ClassicHiddenReelManager> classicHiddenReelManager;

  void EndReelEvent(Ref<SlotGameModel> model, int reelIndex) override;
  void EndReelEventAll(Ref<SlotGameModel> model) override;
  void ShowSymbolEventAll(Ref<SlotGameModel> model) override;
  // Moves them in depth instead.
  void PayLineObjectSortingLayer(std::string_view sortingLayerName, int orderInLayer) override;
  void StopStickyEvent() override;
  void FreeGameEventInit() override;
  void FreeGameEventDestroy() override;
  void FreeGameEventHide();
  void MinorBonusGameEventHide();
  void UseMainStrips() override {}

  void OnStateBegin(Ref<StateMachine> machine);
  void OnStateEnd(Ref<StateMachine>) {}

 protected:
  void SetAttachWild(int reel, int line) override;
  void SetAttachBlockWild(int reel, int line) override;
  void SetAttachSymbol(int reel, int line, int value) override;
  void SetMysterySymbol(int reel, int line, int value) override;
  void SetFreeTouchSymbol(int reel, int line, int value) override;
  void SetAttachBlockSymbol(int reel, int line, int value) override;
  void SetStickyWild(int reel, int line, int type, int value) override;
  void SetMultiplierSE(int reel, int line, int value) override;
  void SetMinorBonus(int reel, int line, int64_t score) override;
  void SetSpecialSymbol(int reel, int line, int value) override;

 private:
  void OnSpinStart();
  void OnResultKnown();
  void OnReelsStopped();
  void LightReel(int reelIndex, bool isLit);  // of a classic machine
  void DarkenReels();
};

}  // namespace client::legacy
