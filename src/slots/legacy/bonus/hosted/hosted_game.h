#pragma once
#include "engine/ui/describable.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/states/restore_base.h"

namespace client::legacy {

// A bonus list with each entry times the total bet.
struct scoreConvertLongSize {
  std::vector<int64_t> scoreList;

  scoreConvertLongSize() = default;
  explicit scoreConvertLongSize(const SlotBonusGameInfo& info);
  int64_t At(size_t index) const { return index < scoreList.size() ? scoreList[index] : 0; }
};

// A bonus game whose object is a child of the selector window, and what it asks of the machine.
// Callbacks are methods of its object, by name. Where there is no machine they come at once.
class HostedBonusGame : public Component {
  COMPONENT(HostedBonusGame, Component)
 public:
  SlotBonusGameInfo info;

  // --- the countdown of auto spin
  void OnSTOChangeCallback(std::string callback) const;
  static void OnSTOEventStart();
  static void OnSTOEventEnd();

  // Appends the arguments of the machine's count-up or result panel.
  static constexpr auto CreatAddScoreList = BonusGame::CreateAddScoreList;
  void ShowResult(int64_t total, std::string callback, bool animate = true) const;
  void GameEnd() const;
  int Entry(size_t index) const { return BonusGame::Entry(info, index); }

 protected:
  int64_t Amount(size_t index) const { return BonusGame::Amount(info, index); }
  // The player can skip a count-up with the spin button.
  void AddScore(int64_t score, std::string callback, bool animate = true) const;
  static void AddScoreAtOnce(int64_t score);
  static void OnEnableSpin();  // for as long as a count-up runs; after that the button is disabled
  static void ShowWinMessage(int64_t score);  // below 1: an empty message
  void SaveProgress(const Bytes& progress) const;
  bool IsRestoring() const;
  void ForgetRestoring() const;
  static void EndRestoring();  // lets the loading screen go
};

}  // namespace client::legacy
