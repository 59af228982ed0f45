#pragma once
// What Vizudur does with reels: a second set for its games, and reels that turn into one symbol.
#include "slots/legacy/features/attach_events.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

// On a copy of the main reel set, which it lies over.
class PharaohExtendReelManager : public Component {
  COMPONENT(PharaohExtendReelManager, Component)
 public:
  static constexpr int kReels = 5, kRows = 3;
  using Cells = std::vector<ReelSprite>;

  Ref<ReelManager> mainReelManager, reelManager;

  // One strip for each reel, each beginning at another place of this one.
  static Grid<int> StripsFrom(std::vector<int> strip);

  void Init();
  void InitReelStrips(const Grid<int>& strips, int rows, int columns);
  void InitReelPostion() { reelManager->InitReelPosition(); }
  void PutUp(const Grid<int>& strips);  // built, shown, and as fast as the main reels
  void CopyReelSpeed() { reelManager->CopyReelSpeed(*mainReelManager); }
  void ReelStripsSetActive(bool active);
  void ShowExtendReelManager() { reelManager->UseReelManager(true); }
  void HideExtendReelManager() { reelManager->UseReelManager(false); }
  void ShowMainReelManager() { mainReelManager->UseReelManager(true); }
  void HideMainReelManager() { mainReelManager->UseReelManager(false); }

  void ClearSendMessageTarget() { reelManager->OnSendMessageTargets.clear(); }
  void AddSendMessageTarget(Ref<SceneObject> target);
  void RemoveSendMessageTarget(Ref<SceneObject> target);

  void SpinReel() { reelManager->SpinReel(); }
  void SpinReel(int index) { reelManager->Reel(index).StartReelGame(); }
  void StopReel() { StartRoutine(reelManager->StopReel()); }
  void StopReel(int index) { reelManager->Reel(index).StopReelGame(); }
  void SelectSymbolIndex(const Grid<int>& symbols);
  void SelectSymbolIndex(int index, std::span<const int> symbols);

  void ChangeSymbolType(int type) const;
  void InitSymbolType() const { ChangeSymbolType(0); }
  Cells GetAwardLineSymbols(int line) const;
  Cells GetNotAwardSymbols(int line) const;  // without the outermost cells
  Cells GetTotalSymbols() const;
};

// A reel that gets a wild or a symbol attached turns into it altogether. The director's clip calls
// OnChangeSymbolEvent for each reel, and StartLineEvent once.
class SlotMachinePharaohSymbolEvent : public SlotMachineThrowingEvent, public Describable {
  COMPONENT(SlotMachinePharaohSymbolEvent, SlotMachineThrowingEvent)
 public:
  void SaveAttachWild(int reelIndex, int lineIndex);
  void SaveAttachSymbol(int reelIndex, int lineIndex, int value);  // a reel's first one counts
  Routine ShowMysteryEvent();
  void OnChangeSymbolEvent(float index) override;  // of a reel
  Routine StartLineEvent();
  void Describe(Description& out) override;

 private:
  static Routine ChangeReel(int reel, int symbol);

  std::map<int, int> symbolValueList;  // by reel
  std::vector<int> pointedOut_;
};

}  // namespace client::legacy
