#pragma once
#include "slots/framework/foundation/pools.h"
#include "slots/machines/1023/coin_manager_1023.h"
#include "slots/machines/common/coin_link/board.h"

namespace slots {
class JackpotHUD;
}
namespace slots::s1023 {

class LinkEffect1023;

enum class ReelGroupType { Main, Link_Regular, Link_Free };

// Replays the respins of the answer and collects the coins. In free spins it has another board,
// whose middle column is one big cell.
class LinkFeature1023 : public Component {
  COMPONENT(LinkFeature1023, Component)
 public:
  static inline const std::vector<int> SPIN_ORDERS = CellsByColumn(5, 3);
  static inline const std::vector<int> SPIN_ORDERS_FREE{0, 5, 10, 1, 6, 11, 7, 3, 8, 13, 4, 9, 14};
  static constexpr int DEFAULT_SPIN_COUNT = kLinkRespins;
  static constexpr std::string_view LINK_HUD_LINK_TOGRAND_TRIGGER = "LinkToGrand";
  static constexpr int bigReelIndex = 7, convertReelIndex = 2;  // the big cell: ours, the server's

  Ref<SceneObject> reelGroupRegularRoot, reelGroupFreeRoot;
  Ref<JackpotHUD> jackpotHUD;
  Ref<SceneObject> respinNumberObject;
  Ref<ParticleSystem> respinParticle;
  Ref<Text> winCoinText;
  float respinNumberScaleValue = 1.5f, respinNumberAnimationTime = 0.15f;
  float startDelayTime = 0.5f, updateRespinDelayTime = 0.3f, stickyDelayTime = 0.3f;
  float resultDelayTime = 1, linkWinTime = 0.3f, bonusWin2DelayTime = 0;
  float grandJackpotStartTime = 0.5f, grandJackpotWaitTime = 2, grandJackpotEndTime = 1;
  float grandJackpotDelayTime = 1;  // after all is collected
  Ref<LinkEffect1023> linkEffectReference;
  Ref<SceneObject> linkEffectPool, linkEffectTarget;
  Ref<SoundPlayer> bonus_reset_sound, bonus_win2_sound, bonus_win3_sound, grandjackpot_sound;
  Ref<SoundPlayer> reelStopSound;
  std::vector<Ref<SoundPlayer>> bonus_hit_sounds;  // for the coins of one respin, in turn

  bool autoSpin = false, fastSpin = false;
  Ref<ReelGroup> reelGroup;  // the board in use
  Ref<Text> respinNumberText;

  void Initialize(Held<CoinManager1023> coinManager, const std::vector<std::string>& startSymbolIds,
                  ReelGroupType type, const std::vector<int64_t>& jackpotCoins);
  void LinkHUDActive(bool showCounter, bool showWin);
  Routine Play();
  void StartSpin();  // while reels spin, it stops them faster
  void StopSpin();
  int GetAllCoinSymbolsCount() const;
  void ResetSymbol() { changedCoinVisuals_.Reset(); }

 protected:
  void OnCreated() override;
  void OnDisabled() override;

 private:
  bool IsFree() const { return reelGroupType_ == ReelGroupType::Link_Free; }
  const std::vector<int>& Cells() const { return IsFree() ? SPIN_ORDERS_FREE : SPIN_ORDERS; }
  int CellOf(const CoinInfo& coin) const;
  const std::string& CoinIDAt(int cell) const;
  bool IsFull() const;
  bool HasRespins() const;

  void SetupReelGroup(const std::vector<std::string>& startSymbolIds);
  void SetupBigReelStrip();
  Routine SetStickyCoinSymbol(int cell, SymbolVisualType visualType);
  void OnReelStateEnd(int cell, ReelState state, Ref<BaseReel> reel);
  void UpdateRespinCount(bool init, bool jackpot);
  void Spin();

  Routine Result();
  Routine Collect(int cell, CoinInfo coin);
  void AddWin(const CoinInfo& coin);
  void UpdateCoinText(int64_t win);

  GameObjectPool<LinkEffect1023> linkEffectOP_;
  Ref<Animator> linkHUDAnimator_;
  Held<CoinManager1023> coinManager_;
  ReelGroupType reelGroupType_ = ReelGroupType::Main;
  std::vector<int64_t> finalJackpotCoins_;
  TintedCoins changedCoinVisuals_;

  std::vector<int> spinOrder_;  // the cells without a coin
  int respinCount_ = 0;         // left
  int currentRespinCount_ = 0;  // played
  int coinSoundIndex_ = -1;     // -1: before the first respin
  int64_t win_ = 0;
  bool isPlay_ = false, readyToSpin_ = false;
  bool isHit_ = false;  // the last respin has landed a coin
};

}  // namespace slots::s1023
