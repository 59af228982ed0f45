#pragma once
#include "engine/ui/describable.h"
#include "slots/machines/1057/coin_manager_1057.h"
#include "slots/machines/common/coin_link/board.h"

namespace slots::s1057 {

class CoinSymbol1057;
class SlotMachine1057;

// Replays the respins of the answer column by column, then collects each coin with a bolt.
class LinkFeature1057 : public Component, public Describable {
  COMPONENT(LinkFeature1057, Component)
 public:
  static constexpr int kColumns = 5;
  static inline const std::vector<int> SPIN_ORDERS = CellsByColumn(kColumns, 3);
  static constexpr int DEFAULT_SPIN_COUNT = kLinkRespins;

  Ref<ReelGroup> mainReelGroup, linkReelGroup;
  std::vector<Ref<SceneObject>> stickyContainers;  // by row, from the top
  float initRespinCountDelay = 0.5f;
  float forceStopReelTimeRate = 1;
  float firstStopInterval = 1, stopInterval = 0.3f;
  float newCoinDelay = 0.2f, spinDelay = 0.5f;
  float resultDelay = 1, resultIntervalNormal = 1, resultEndDuration = 0.5f;
  float resultJacpotHitDelay = 1.5f, resultHitAllLinkDuration = 1;
  Ref<SoundPlayer> spinStartSFX, recoverySFX, coinAppearSFX, coinAppearSFX2, jackpotCoinAppearSFX;
  Ref<SoundPlayer> winPanelSFX, linkLastHitSFX, preResultSFX, coinResultSFX, jackpotCoinResultSFX;

  Held<CoinManager1057> coinManager;

  void Setup(Ref<SlotMachine1057> machine);
  void InitState(const std::vector<std::string>& startSymbolIds);
  Routine GameState();
  Routine ResultState();
  void ExitState();
  void SkipSpin();

  // These two also serve a grand jackpot on the main reels.
  Routine CollectGrandJackpot(bool isLink);
  Routine CollectLinkSymbol(CoinInfo coin, Ref<Symbol> symbol);

  void Describe(Description& out) override;

 private:
  void RecoveryLinkCount();
  void StartSpin();
  Routine EndSpin();
  void SetStickyCoinSymbol(int cell, bool isInit);
  std::vector<Ref<CoinSymbol1057>> LockedCoins() const;

  Ref<SlotMachine1057> slot_;
  std::vector<int> spinOrderList_;                  // the cells without a coin
  int remainSpinCount_ = 0, currentSpinCount_ = 0;  // respins left, and played
  int coinSymbolCount_ = 0;
  bool hasNewCoins_ = false;  // by this respin
  bool isPlaying_ = false;
};

}  // namespace slots::s1057
