#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/machines/1054/types_1054.h"

namespace slots {
class ReelConverter;
}

namespace slots::s1054 {

// The frame spin: each framed cell spins once more on a reel of its own, and lands the result that
// the extras name.
class FrameholdFeature1054 : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(FrameholdFeature1054, Component)
 public:
  static constexpr int REEL_SIZE = 20;

  Ref<SlotMachine1054> slotMachine;
  Ref<ReelGroup> frameholdReelGroup;
  Ref<FrameholdManager1054> frameholdManager;
  Ref<CoinManager1054> coinManager;
  Ref<SoundPlayer> sfxFrameSpin, sfxAppearNormalSymbol;
  std::vector<Ref<SoundPlayer>> sfxAppearDirectPaySymbol;  // rising with each one that lands
  float firstSpinStopDelayTime = 0;

  bool isFrameResult = false;  // the base cells show their framed looks

  // Eight ids in each value, the lowest byte first; zeros are padding.
  static std::vector<std::string> DecodeStrip(const std::vector<int64_t>& values);
  static int GetCountDPSymbol(std::span<const int> results);

  // --- the spin
  void InitializeFeature();
  Routine StartFeature();
  void EndFeature() { UnactiveReels(); }
  void SetupFrameholdResult();
  const std::vector<int>& SpinOrder() const { return spinOrderList; }

  // --- the looks of the base cells under the frames
  void ResultStart(ReelGroup& reels);
  Routine DisappearFrameReelEffect();
  void ClearVisualDelegateSymbols();
  void ClearCachedSubstituteVisualSymbols(bool isLockVisual, bool isSetIdle);
  bool IsCoveredFrameWild(int reelIndex, int symbolIndex) const;  // counted with the buffer
  static void RemoveSubstituteVisualForSpin();

  // --- the start of a link feature
  // Takes the results of the latest frame spin that has won one. There may be two: the link feature
  // of a spin that also wins free spins waits until they are over.
  FrameInfo GetFrameInfo();
  FrameInfo GetCurrentFrameInfo() const;
  const std::vector<FrameInfo>& FrameInfoHistory() const { return frameInfoHistory; }
  void ConversionFrameReel(const FrameInfo& frameInfo);
  void HitDPSymbol();

  bool IsFrameholdPosition(int reel, int main) const;
  bool IsWildSymbolPosition(int reel, int main) const;
  static Ref<Symbol> GetSymbol(ReelGroup& reels, int reel, int main);
  Ref<Symbol> GetFrameSymbol(int cellIndex) const;
  void SetVisualAllFrameholdReelSymbol(SymbolVisualType type, int index);
  void PlayNormalSymbolAppearSFX();

  void OnSlotMachineAwake() override;
  void OnSlotMachineExit() override { RemoveSubstituteVisualForSpin(); }
  void Describe(Description& out) override;

 private:
  int ResultAt(SymbolPosition cell) const;
  static int DrawBlankStop(const ReelStrip& strip);
  void SetupReels();
  void UnactiveReels();
  Routine SpinReels();
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);

  Ref<ReelConverter> reelConverter;
  ReelStripHelper reelStripHelper;
  Cells frameholdPositionList;
  std::vector<int> framespinResultArray = std::vector<int>(REEL_SIZE, -1);  // -1: not framed
  std::vector<int> spinOrderList;
  std::vector<ReelStopInfo> reelStopInfoList;
  std::vector<Ref<Symbol>> cachedSubstituteVisualSymbolList, cachedVisualDelegateSymbolList;
  std::vector<FrameInfo> frameInfoHistory;
  int directPaySymbolAppearSFXIndex = 0;
};

}  // namespace slots::s1054
