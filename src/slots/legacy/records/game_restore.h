#pragma once
#include "app/base/held.h"
#include "slots/legacy/records/game_start.h"

namespace client::legacy {

// How far a round has come. The server keeps these bytes and gives them back, with the round's
// results, to a player who returns.
struct SlotInfoGameRestore {
  uint8_t restoreStep = 0;
  Bytes restoreData;  // belongs to the step
  std::vector<int> questData;
  Held<SlotInfoGameStart> mainGameData, freeGameData;

  static Bytes GetBytes(uint8_t step, ByteSpan data, std::span<const int> quest = {});
  static Bytes GetBytes(uint8_t step, std::span<const int> data, std::span<const int> quest = {});
  // Also takes the short form, a step with its data behind it. No bytes change nothing.
  void ParseRestoreData(ByteSpan data);
  std::optional<std::vector<int>> GetRestoreDataToInt() const;
  SlotInfoGameRestore Copy() const { return *this; }  // shares the two results
};

// The record of the running machine, which its hub holds.
using RestoreDataManager = SlotInfoGameRestore;

// The steps that the framework and its standard components save.
namespace SavedStep {
inline constexpr int kSpinStarted = 10;
inline constexpr int kBonusWon = 20, kBonusRunning = 21, kBonusOver = 29;
inline constexpr int kFreeWon = 30, kFreeResult = 31, kFreeResultShown = 39;
inline constexpr int kReelsStopped = 50;
// The steps of single themes.
inline constexpr int kMysteryMain = 11, kDragonFreeStart = 32, kPearlBonus = 33;
inline constexpr int kPharaohOpening = 34, kJackpotGame = 40;
}  // namespace SavedStep

}  // namespace client::legacy
