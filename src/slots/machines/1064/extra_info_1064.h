#pragma once
#include "slots/framework/types.h"

namespace slots::s1064 {

constexpr int kJackpotGrades = 5;  // 0 is the grand
constexpr bool IsJackpotGrade(int grade) { return grade >= 0 && grade < kJackpotGrades; }

// What the extras of the last answer say of the lock rows, the pot and the jackpot upgrades.
class ExtraInfo1064 : public Component {
  COMPONENT(ExtraInfo1064, Component)
 public:
  static constexpr int EXTRA_INDEX_UNLOCK_ROW = 0, EXTRA_COUNT_UNLOCK_ROW = 5;
  static constexpr int EXTRA_INDEX_UNLOCK_ROW_COUNT = 5;
  static constexpr int EXTRA_INDEX_POT_LEVEL = 6, EXTRA_INDEX_POT_UPGRADE_COUNT = 7;
  static constexpr int EXTRA_INDEX_POT_WIN = 8;
  static constexpr int EXTRA_INDEX_JACKPOT_UPGRADE = 9, EXTRA_COUNT_JACKPOT_UPGRADE = 5;

  std::vector<int> CurrentUnlockSymbolCount;  // that each lock row still needs
  std::vector<int64_t> JackpotAddValue;       // of one upgrade, by grade
  int CurrentUnlockRowCount = 0;
  int CurrentPotLevel = 0;
  int JackpotUpgradeCount = 0;  // that the won jackpot carries
  int ResultJackpotGrade = -1;
  bool IsPotFeature = false;  // the pot is won
  bool IsPotUpgrade = false;  // its level rose

  void Initialize();
  void OnUpdateInfo();
  int64_t GetAddValue(int jackpotGrade) const;  // 0 where the answer has none
  int64_t GetUpgradeValue(int jackpotGrade) const;

 private:
  Ref<SlotMachine> slotMachine;
};

// What the machine shows in one of its modes.
class Feature1064 : public Component {
  COMPONENT(Feature1064, Component)
 public:
  using StartSyms = std::vector<std::vector<std::string>>;  // per reel
  virtual void Initialize(const StartSyms* /*startSymsList*/, Ref<ExtraInfo1064>) {}
  virtual void OnEnd() {}
};

}  // namespace slots::s1064
