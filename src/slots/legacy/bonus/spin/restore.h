#pragma once
#include "slots/legacy/bonus/spin/game_info.h"

namespace client::legacy {

// The progress of a spin bonus, which the server keeps from one pull of a lever to the next. It
// holds no amounts: those come from the bonus list again.
//
//   0         spins not begun yet
//   1 to 3    each reel in the current spin: the symbol it was started to, or a mark of State
//   4 to 18   the symbols of the five spins
//   19 to 21  those of the current spin
class SpinBonusGameRestore : public Component {
  COMPONENT(SpinBonusGameRestore, Component)
 public:
  using Symbols = SpinBonus::Symbols;
  // A lever that was not pulled in this spin, or never.
  enum State : uint8_t { DRAG_READY = 7, DRAG_READY_QUESTION = 8 };
  static constexpr size_t saveDataLength = 22;

  Bytes SaveData = Bytes(saveDataLength);
  bool IsRestartGame = false;  // until the resumed game first waits for the levers
  bool IsRestoreDataSuccess = false;

  int Count() const { return SaveData[0]; }
  void SetCount(int count) { SaveData[0] = static_cast<uint8_t>(count); }
  Symbols CurrentSymbols() const;
  Symbols SymbolsOfSpin(int spin) const;  // from 0; DRAG_READY_QUESTION where it has none

  // --- saving
  void Clear();
  // The index counts the reels from 1. This alone sends the record.
  void SaveTouchIndex(Ref<SceneObject> sender, int index, int currentSymbol, const Symbols& symbol);
  void ReelEnd(int subNumber, int count);

  // --- resuming
  void LoadBonusGameInfo(Bytes data);
  void CheckRestoreData();
  void RestoreBonusGame(int infoCount, const std::vector<int64_t>& pointList);  // finished spins
  void LoadDragButton();
  void LoadReelCount();

 private:
  Symbols Read(size_t first) const;
  void Write(size_t first, const Symbols& symbols);
  void LoadMainSymbol(int infoCount);
  void LoadSubSymbol(int infoCount, const std::vector<int64_t>& pointList);
};

}  // namespace client::legacy
