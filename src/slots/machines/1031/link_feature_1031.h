#pragma once
#include "engine/animation/ease.h"
#include "engine/ui/describable.h"
#include "slots/machines/1031/coin_manager_1031.h"
#include "slots/machines/common/coin_link/board.h"
#include "slots/machines/common/coin_link/fading.h"

namespace slots {
class JackpotHUD;
}
namespace slots::s1031 {

class ChainController1031;
class LightningLine1031;

// Scales the frame around the reels and moves it: up to `y`, or without one back to the origin.
void ZoomFrame(const std::vector<Ref<SceneObject>>& roots, float scale, std::optional<float> y,
               float time, Ease ease);

// Replays the respins of the answer. Only coins within the chain pay, and each time that it takes
// in more cells, all of them grow by one total bet.
class LinkFeature1031 : public Component, public Describable {
  COMPONENT(LinkFeature1031, Component)
 public:
  using OnWinCoin = std::function<void(int64_t coins, float seconds)>;
  static inline const std::vector<int> SPIN_ORDERS = CellsByColumn(kColumns, kRows);
  static constexpr int DEFAULT_RESPIN_COUNT = kLinkRespins;

  Ref<ReelGroup> reelGroup;
  std::string coinSymbolID;
  std::vector<Ref<SceneObject>> stickyRoots;  // by row, from the top
  float startDelayTime = 0.3f, spinDelayTime = 0.5f;
  float updateRespinDelayTime = 0.3f, updateRespinResetTime = 0.5f;
  float coinHitTimeBeforeLocking = 0.5f;
  float coinMoveStartDelayTime = 0.5f, coinSymbolMoveTime = 0.6f;
  Ease coinMoveEase = Ease::Unset;
  float coinScaleInTime = 0.2f, coinScaleOutTime = 0.2f;
  float coinScaleValue = 1.2f, coinScaleInterval = 0.2f;

  Ref<SkeletonAnimation> skull, skullSpine;  // the collector, and what lies over it
  float skullChangeTime = 0.4f, skullSpineChangeTime = 0.5f;
  Ref<SceneObject> skullNumberObject;
  Ref<Animator> skullRespinAnimator;

  Ref<JackpotHUD> jackpotHUD;
  std::vector<Ref<Animator>> jackpotProgress;  // these three by kind
  std::vector<Ref<SceneObject>> jackpotPopup, jackpotText;
  Ref<SceneObject> jackpotMoveTarget;
  float jackpotCoinChangeTime = 0.3f, jackpotTime = 2, jackpotCoinDuration = 1;
  float jackpotPopupCloseTime = 0.3f, jackpotPopupCloseDelayTime = 0.3f;
  float jackpotPopupStartDelayTime = 0.3f, jackpotDelayTime = 0.3f;
  float jackpotTextStartDelayTime = 0.3f, jackpotTextMoveTime = 0.6f,
        jackpotTextEndDelayTime = 0.3f;

  Ref<LightningLine1031> lightningLine;
  float winCoinDuration = 0.3f;
  Color dimdTextColor{0.5f, 0.5f, 0.5f, 1};
  std::vector<Ref<SceneObject>> shakeObjList;
  float shakeDuration = 0.3f, shakeStrength = 0.1f, shakeRandomness = 90;
  int shakeVibrato = 10;

  Ref<Animator> lastReelAcc;  // the anticipation on the last open cell
  std::vector<Ref<SceneObject>> frameRoots;
  float zoomInValue = 1.1f, zoomOutValue = 1, zoomInTime = 1, zoomOutTime = 0.5f, movePosY = 0;
  Ease zoomInEase = Ease::Unset, zoomOutEase = Ease::Unset;

  Ref<SoundPlayer> linkFocusBGM, coinAppearSound, coinLastAppearSound, jackpotPopupSound;
  Ref<SoundPlayer> jackpotParticle, coinMoveSound, lockingAppearSound, lockingLightningSound;
  Ref<SoundPlayer> respinSound, skullLaughSound, resultParticleSound, resultWinCoinSound;
  Ref<SoundPlayer> linkLastAccSound;

  void Initialize(Held<CoinManager1031> coinManager, const std::vector<std::string>& startSymbolIds,
                  OnWinCoin onDispatchWinCoin);
  Routine CoinSymbolMove();  // closes the first row, and draws the first chain
  Routine SkullRespinChange(bool isStart);
  Routine Play();
  void StartSpin(bool useClick);  // while reels spin, it stops them faster
  void StopSpin();

  void FadeReelChange(float alpha, float time) {
    fader_.Fade(*reelGroup, stickyRoots, alpha, time);
  }
  void RestoreFadeObject() { fader_.Restore(); }
  void SetAllSymbolReset();
  void SetCoinLockPosInit();

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnDisabled() override;

 private:
  std::vector<int>& Locks() const { return coinManager_->coinLockPosList; }
  Ref<Symbol> SymbolAt(int cell) const { return BoardSymbol(*reelGroup, cell); }
  std::vector<CoinInfo> JackpotCoins() const;
  Ref<Symbol> StickCoin(int cell, Symbol& source);
  void SetStickyCoinSymbol(int cell);
  void OnReelStateEnd(int cell, ReelState state, Ref<BaseReel> reel);

  Ref<Symbol> SlideCoin(int from, int to);
  Routine LockOn(std::vector<int> newCells);
  Routine ChangeJackpotSymbol();
  Routine JackpotTextMove(int kind, Ref<Symbol> symbol);
  Routine CoinLock();

  Routine UpdateRespinCount(bool init, bool isStart);
  void Spin();
  void LastReelAccOn();
  Routine LastReelAccOff(bool hasLanded);

  Routine Result();
  Routine PayJackpot(CoinInfo coin);
  Routine PayCoin(int cell);

  Held<CoinManager1031> coinManager_;  // none before the first feature
  Ref<ChainController1031> chainController_;
  OnWinCoin onDispatchWinCoin_;
  BoardFader fader_;
  TintedCoins paidCoins_;
  std::vector<int> spinOrder_;                    // the cells without a coin
  int respinCount_ = 0, currentRespinCount_ = 0;  // left, and played
  bool isPlay_ = false;
  bool readyToSpin_ = false;  // the last respin has been dealt with
};

}  // namespace slots::s1031
