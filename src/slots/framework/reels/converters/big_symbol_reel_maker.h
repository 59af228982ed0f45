#pragma once
#include "slots/framework/reels/strips/reel_strip.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"

namespace slots {

// Joins neighbouring reels, for a while, into one that shows big symbols, as wide as high. The
// leftmost of them shows each big symbol in its lowest cell; all other cells show the null symbol.
class BigSymbolReelMaker {
 public:
  BigSymbolReelMaker(Ref<SlotMachine> slotMachine, Ref<ReelGroup> reelGroup);
  ~BigSymbolReelMaker();
  BigSymbolReelMaker(const BigSymbolReelMaker&) = delete;

  BigSymbolReelMaker& SetNullSymbol(std::string_view symbolID);  // of the cells it covers
  BigSymbolReelMaker& SetArea(int start, int size);
  BigSymbolReelMaker& SetReelStrip(std::vector<std::string> symbolIDs);
  BigSymbolReelMaker& SetBigSymbolIDMap(std::map<std::string, std::string> normalToBig);
  void SetBigSymbolID(std::string_view normalID, std::string_view bigID);
  std::string GetBigSymbolID(std::string_view normalID) const;
  bool IsBigSymbol(std::string_view symbolID) const;

  void StartBigSymbol(int start, int size);
  void StopBigSymbol(bool smooth);  // smooth: the last big symbol scrolls out whole
  bool IsActivated() const { return startIndex_ >= 0 && symbolSize_ > 0; }
  void ResetReelStrip() { bigReelStrip_.Reset(); }
  const std::string& GetNextShowingSymbolID(const BaseReel& reel) const;
  // Repeats ids until each runs `size` times.
  static std::vector<std::string> ConvertToStable(const std::vector<std::string>& source, int size);
  static int GetResultConsecutiveCount(const std::vector<std::string>& syms);

 private:
  void OnStateChange(const std::string& state);
  void OnReelGroupStop();
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);

  std::vector<Ref<BaseReel>> AreaReels() const;
  void ClearIDConverters();
  std::string ConvertToBigSymbol(const std::string& symbolID);
  std::string ConvertToNullSymbol(const std::string& symbolID) const;
  std::string SmoothBigToNormal(BaseReel& reel, const std::string& symbolID);
  void LendVisuals();
  void TakeBackVisuals();

  Ref<SlotMachine> slotMachine_;
  Ref<ReelGroup> reelGroup_;
  std::string nullSymbolID_;
  std::map<std::string, std::string, std::less<>> bigSymbolIDMap_;
  std::map<BaseReel*, int> smoothCountMap_;  // null symbols that a reel still shows
  std::vector<int> syncReelIndices_;         // the joined reels
  int addedConsecutiveCount_ = 0;            // cells of the last big symbol so far
  ReelStrip bigReelStrip_;
  ReelStripHelper reelStripHelper_;
  int startIndex_ = 0, lastIndex_ = 0, symbolSize_ = 0;
  std::vector<Ref<Symbol>> visualChangedSymbolList_;
};

}  // namespace slots
