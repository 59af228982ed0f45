#pragma once
// The symbol events of the unicorn machine, on five reels. Each is shown by a copy of the
// component's own object, hung on a cell, whose clips report their ends to the component by name.
#include "slots/legacy/features/attach_events.h"
#include "slots/legacy/hub/common.h"

namespace client::legacy {

struct UnicornSymbolInfo {
  int symbolValue = 0;
  Ref<Animator> animator;  // of the copy, once it hangs
};

class SlotMachineUnicornSymbolEvent : public SlotMachineThrowingEvent, public Describable {
  COMPONENT(SlotMachineUnicornSymbolEvent, SlotMachineThrowingEvent)
 public:
  void CreateEventSymbol();  // the sticky wilds of the outer reels, hidden
  // Of two events of a kind on one cell the first counts.
  void SaveSticky(int reelIndex, int lineIndex, int value);
  void SaveFreeTouchSymbol(int reelIndex, int lineIndex, int value);
  void SaveAttachBlockSymbol(int reelIndex, int lineIndex, int value);
  void SaveAttachSymbol(int reelIndex, int lineIndex, int value);  // nine in the middle: a big one
  Routine ShowSymbolEvent();

  // --- from the clips
  void OnAttachSymbolShowEnd();
  void OnAttachBigSymbolEventEnd();
  void OnAttachBlockSymbolShowEnd();
  void OnFreeTouchSymbolEventEnd();
  void OnWinScoreEventEnd();
  // What the hub's OnAddScore takes.
  virtual ValueList CreateParm(int64_t score, Ref<SceneObject> callback, std::string callbackName,
                               bool isAnimation);
  void FreeTouchSymbolisTouch(Cell chosen);  // hides the others

  void PlayAni(int reelIndex, int lineIndex);
  void StopAni();
  void HideOldWilds();  // those that the last spin hasn't held
  void FreeGameEnd();
  void Describe(Description& out) override;

 private:
  using Cells = std::map<Cell, UnicornSymbolInfo>;

  void Save(Cells& list, Cell cell, int value);
  void EndUnlessPending();
  Routine CheckStickSymbolEvent();
  Routine CheckAttachSymbolEvent();
  Routine CheckAttachBlockSymbolEvent();
  Routine CheckFreeSymbolEvent();
  void CheckAttachBigSymbolEvent();
  Animator& HangCopy(Cell cell, UnicornSymbolInfo& info);

  Cells freeTouchSymbolEventList, attachBlockSymbolEventList, attachSymbolEventList,
      attachBigSymbolEventList, stickySymbolEventList;
  std::map<Cell, Ref<SymbolSprite>> createStickySymbolEventList;
  std::set<Cell> bigSymbol;  // those of the middle that have got a symbol in this spin
};

// On each free-touch symbol: its design calls it when the player chooses it.
class RavuvodIvurozFreeSymbolEvent : public Component {
  COMPONENT(RavuvodIvurozFreeSymbolEvent, Component)
 public:
  Cell cell;
  bool isChosen = false;

  void OnFreeTouchSymbolisTouch();
};

}  // namespace client::legacy
