#pragma once
// What content binds to the symbols that are shown.
#include "slots/framework/types.h"

namespace slots {

// Tells when its symbol takes on certain looks, and when it leaves them.
class SymbolVisualTrigger : public Component {
  COMPONENT(SymbolVisualTrigger, Component)
 public:
  struct TriggerAction {
    RECORD(TriggerAction)
    SymbolVisualType visualType = SymbolVisualType::Idle;
    int visualIndex = 0;
    Event<> OnTrigger, OnCancel;

    bool CheckCondition(SymbolVisualType type, int index) const {
      return visualType == type && visualIndex == index;
    }
    void Trigger() const { OnTrigger(); }
    void Cancel() const { OnCancel(); }
  };
  Ref<Symbol> symbol;  // none: the one on the same object
  std::vector<TriggerAction> actions;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnVisualActivationChangeHandler(Ref<Symbol> symbol, SymbolVisualType visualType,
                                       bool activation);
  std::vector<size_t> triggered_;  // actions that are not cancelled yet
};

// Tells when a reel lands certain ids, one above the other.
class SymbolsAppearedTrigger : public Component {
  COMPONENT(SymbolsAppearedTrigger, Component)
 public:
  Ref<ReelGroup> reelGroup;       // none: the machine's first
  std::string targetSymbolChunk;  // ids from the lowest, with commas
  Event<int> onSymbolsAppeared;   // with the reel
  Event<int>& OnSymbolsAppeared() { return onSymbolsAppeared; }

 protected:
  void OnStarted() override;

 private:
  void OnStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  std::vector<std::string> targetSymbols_;
};

}  // namespace slots
