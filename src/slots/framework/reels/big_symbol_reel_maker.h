#pragma once
#include "slots/framework/reels/reel_strip_helper.h"

namespace slots {

// Joins neighbouring reels, for a while, into one that shows big symbols.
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
  bool IsActivated() const;
  void ResetReelStrip();
  const std::string& GetNextShowingSymbolID(const BaseReel& reel) const;
  // Repeats ids until each runs `size` times.
  static std::vector<std::string> ConvertToStable(const std::vector<std::string>& source, int size);
  static int GetResultConsecutiveCount(const std::vector<std::string>& syms);

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace slots
