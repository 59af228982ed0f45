/*
 * Declares the component that runs the bingo respins, together with the card's geometry and the
 * timings set on it. Its caller drives the stages: Initialize comes first, because
 * SetCoinSymbolStart, Play and ResetSymbol use the coin manager made there. Play then runs through
 * to the last coin's payout, while the multiplier popup and the clean-up are separate calls.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/pools.h"
#include "slots/machines/1024/coin_manager_1024.h"
#include "slots/machines/common/coin_link/board.h"
#include "slots/machines/common/coin_link/fading.h"

namespace slots::s1024 {

class MouseSpineControl1024;

// Replays the respins on a bingo card: the first four columns of the grid. Lines of four coins
// raise the multiplier, which is shown over the fifth.
class LinkFeature1024 : public Component, public Describable {
  COMPONENT(LinkFeature1024, Component)
 public:
  // Counts the fifth column too, although it holds no bingo cells: cell 13 is row 13 / 5 = 2,
  // column 13 % 5 = 3, both from zero.
  static constexpr int kColumns = 5;
  static constexpr int DEFAULT_RESPIN_COUNT = kLinkRespins;
  static constexpr int DEFAULT_REEL_LENGTH = 4;
  using Line = std::array<int, DEFAULT_REEL_LENGTH>;
  using OnWinCoin = std::function<void(int64_t coin, int64_t total, float duration)>;

  // The sixteen cells of the card, down each column in turn. Its size decides when the card is
  // full, and its order is also the order of the payout.
  static inline const std::vector<int> SPIN_ORDERS{0, 5, 10, 15, 1, 6, 11, 16,
                                                   2, 7, 12, 17, 3, 8, 13, 18};
  // Rows are 0 to 3, columns 4 to 7 and diagonals 8 and 9. These indices are the line numbers in
  // hitLines_, and bingoContainer_ is kept parallel to this table.
  static constexpr Line bingoHitLists[] = {
      {0, 1, 2, 3},   {5, 6, 7, 8},   {10, 11, 12, 13}, {15, 16, 17, 18}, {0, 5, 10, 15},
      {1, 6, 11, 16}, {2, 7, 12, 17}, {3, 8, 13, 18},   {0, 6, 12, 18},   {15, 11, 7, 3}};
  // Has to stay in ascending order, because BingoResultPopup keeps the last value that fits.
  static constexpr int ALL_WIN_MULTIPLAY_VALUES[] = {2, 3, 4, 5, 7, 10};  // with an animation

  Ref<ReelGroup> reelGroup;
  Ref<MouseSpineControl1024> mouseSpineControl;
  Ref<Animator> multiplierAnimator;
  std::string wildSymbolID, coinSymbolID;
  // updateRespinInitTime is an extra pause after a spin that brought coins; updateRespinDelayTime
  // lies between the counter's change and the spin.
  float startDelayTime = 0.5f, updateRespinDelayTime = 0.3f, updateRespinInitTime = 0.5f;
  float changeWildSymbolDelayTime = 0.5f;
  Color coinSymbolChangeColor{0.5f, 0.5f, 0.5f, 1};
  std::vector<Ref<SceneObject>> stickyRoots;  // by row, from the top
  Ref<Animator> bingoResultAnimator;
  float bingoResultPopupTime = 1.5f, bingoResultTrailTime = 0.5f;
  // The first paces the replay of the lines before the payout, the second the lines lit between
  // respins.
  float bingoLineHitDelayTime = 0.6f, bingoLineHitDelayTimeInSpin = 0.6f;
  float bingoLintHitDelayTimeStart = 0.3f, bingoHitEndTime = 0.5f;
  float bingoLineHitStartDelayTime = 0.5f;
  Ref<SceneObject> lineTrailPool, lineTrailTarget, lineTrailReference;
  float lineTrailMoveTime = 0.3f, lineTrailDelayTime = 0.2f, lineTrailEndTime = 0.1f;
  float winCoinDuration = 0.3f;
  Ref<SceneObject> bingoChancePool, bingoChanceReference;
  // Also the pause in SetCoinSymbolStart before wilds are replaced, so a change here moves that
  // step as well.
  float bingoChanceCloseTime = 0.4f;
  Ref<SoundPlayer> blockUISound, blockUIEndSound, chanceAppearSound, bingoLineSound;
  Ref<SoundPlayer> bingoLineScaleSound, trailParticleSound, multiPopupSound, reelStopSound;
  Ref<SoundPlayer> coinAppearSound;

  void Initialize(Held<SlotMachineInfo> info, const std::vector<std::string>& startSymbolIDList,
                  OnWinCoin onDispatchWinCoin, int resultMultiCount);
  void SetupScatterReel();
  Routine SetCoinSymbolStart();  // wilds that start the feature become coins
  Routine Play();
  // Makes running reels skip their stop intervals; calls outside Play are ignored.
  void StopSpin();
  Routine BingoResultPopup();
  void MultiplyAnimatorEnd();

  void FadeReelChange(float alpha, float time) {
    fader_.Fade(*reelGroup, stickyRoots, alpha, time);
  }
  void RestoreFadeObject() { fader_.Restore(); }
  void ResetSymbol();
  void SetAllSymbolReset();
  void LastScatterSymbolFade(bool active);

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnDisabled() override;

 private:
  // Sixteen coins end the feature even if respins are left.
  bool IsFull() const { return coinAppearCount_ >= std::ssize(SPIN_ORDERS); }
  void SetupReelGroup(const std::vector<std::string>& startSymbolIDList);
  Ref<Symbol> StickCoin(int cell, std::string_view value, SymbolVisualType look);
  void OnReelStateStart(int cell, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int cell, ReelState state, Ref<BaseReel> reel);
  void UpdateRespinCount(bool init);
  void StartSpin();

  // --- lines
  Routine BingoLineState();
  void CheckForBingoLine();
  void SetCompleteBingo(int line);
  Routine BingoHitLine(size_t first);
  void HitLine(int line);
  void CheckForBingoChance();
  void OnLastBlankCoinEffect(int cell);
  Routine CoinEffectClose(int cell);
  void ReturnChanceMarkers();
  bool IsBingoHitSymbol(int cell) const;

  // --- the result
  Routine Result();
  Routine BingoHit();
  Routine Collect(int cell, int64_t value);
  Ref<SceneObject> StartTrail(Vec2 from);

  Held<CoinManager1024> coinManager_;  // none before the first feature
  OnWinCoin onDispatchWinCoin_;
  GameObjectPool<SceneObject> lineTrailOP_, bingoChanceOP_;
  Ref<SceneObject> resultTrail_;  // stays at its target until the feature goes
  TintedCoins changedCoinVisuals_;
  BoardFader fader_;

  std::vector<int> spinOrder_;                            // the cells without a coin
  std::vector<std::vector<int>> bingoContainer_;          // the cells that each line lacks
  std::vector<int> hitLines_;                             // in the order of their completion
  std::map<int, Ref<SceneObject>> bingoChanceContainer_;  // markers by cell
  int respinCount_ = 0, currentRespinCount_ = 0;          // left, and played
  // Cells with a coin. Together with the size of spinOrder_ this makes sixteen, so both have to
  // change together.
  int coinAppearCount_ = 0;
  int multiplierTriggerIndex_ = 0;  // lines that have lit up
  // Picks the popup's animation and appears in Describe; totalWinCoin_ is the plain sum of the
  // coins.
  int resultMultiCount_ = 0;
  int64_t totalWinCoin_ = 0;
  bool isPlay_ = false;
};

}  // namespace slots::s1024
