/*
 * Declares the manager of the flying trails, with its settings and two ways to use it. Some calls
 * only launch a trail, and the caller then waits and hands it back by TrailType; others are
 * routines that cover the flight and the return. Both draw on the same private Kind records, which
 * are filled from the public fields on creation, so nothing can be launched before that.
 */
#pragma once
#include "slots/framework/reels/effects/curve_movement.h"
#include "slots/machines/1053/types_1053.h"

namespace slots::s1053 {

// Find turns these numbers into positions in its own list. A new value or another order here needs
// the same change there.
enum class TrailType { None, Bomb, ExtraBomb, Reward, PurpleReward, Scatter };

// All that flies: bombs to their cells, wins to their panels, scatters to the gauge.
class TrailManager1053 : public Component {
  COMPONENT(TrailManager1053, Component)
 public:
  using Pool = GameObjectPool<CurveMovement>;
  // These sizes, and those below, are given to the pools on creation. The reward size also serves
  // the random symbols.
  static constexpr int SCATTER_APPEAR_MAX_COUNT = 5, BINGO_REWARD_TRAIL_MAX_COUNT = 3;
  static constexpr int BOMB_SYMBOL_APPEAR_MAX_COUNT = 25, EXTRA_BOMB_SYMBOL_APPEAR_MAX_COUNT = 50;

  Ref<CurveMovement> scatterTrail, bombSymbolTrail, extraBombSymbolTrail, randomBingoSymbolTrail;
  Ref<CurveMovement> rewardTrail, redRewardTrail, purpleRewardTrail;
  Ref<SceneObject> scatterTrailRoot, bombSymbolTrailRoot, extraBombSymbolTrailRoot;
  Ref<SceneObject> randomBingoSymbolTrailRoot, randomBingoSymbolTrailStartPosition;
  Ref<SceneObject> rewardTrailRoot, redRewardTrailRoot, purpleRewardTrailRoot;
  // Each flight, and how long its trail stays afterwards.
  float scatterTrailDuration = 0;
  // Seconds, like the times below; they count only if set before OnCreated copies them.
  float bombTrailDurationTime = 0, bombTrailAfterDelayTime = 0;
  float extraBombTrailDurationTime = 0, extraBombTrailAfterDelayTime = 0;
  float randomBingoSymbolTrailDurationTime = 0, randomBingoSymbolTrailAfterDelayTime = 0;
  float rewardTrailDurationTime = 0, rewardTrailAfterDelayTime = 0;
  float redRewardTrailDurationTime = 0, redRewardTrailAfterDelayTime = 0;
  float purpleRewardTrailDurationTime = 0, purpleRewardTrailAfterDelayTime = 0;
  Ref<CellGroup1053> cellGroup;
  Ref<SoundPlayer> sfxBombTrail, sfxBombArrive, sfxExtraTrail, sfxExtraArrive;
  Ref<SoundPlayer> sfxRewardTrail, sfxRewardTrailArrive, sfxPurpleRewardTrail;

  static void Trail(CurveMovement& trail, Vec3 start, Vec3 end, float duration);
  static int64_t GetDirectPayCoins(const BaseReel& reel);  // -1: it shows no direct pay

  // --- flights whose caller waits, and hands the trail back
  Ref<CurveMovement> ScatterTrail(Vec3 start, Vec3 end) { return scatter_.Launch(start, end); }
  // The caller has to wait out GetTrailDuration and GetTrailAfterDelay, then call ReturnPoolTrail
  // with TrailType::ExtraBomb. Otherwise the trail does not get back to its pool.
  Ref<CurveMovement> ExtraBombTrail(Vec3 start, Vec3 end) { return extraBomb_.Launch(start, end); }
  void PlaySfxExtraTrail() { Play(sfxExtraTrail); }
  void PlaySfxExtraArrive() { Play(sfxExtraArrive); }
  // Null for a type without a kind, such as None. The pool belongs to the manager.
  Pool* GetTrailPoolByType(TrailType type);
  std::optional<float> GetTrailDuration(TrailType type);
  std::optional<float> GetTrailAfterDelay(TrailType type);
  void ReturnPoolTrail(TrailType type, Ref<CurveMovement> trail);

  // --- whole flights
  Routine BombTrail(std::map<int, Ref<BaseReel>> reelsByCell);  // and marks the cells
  // Ends when the trails arrive, whereas the three reward routines below also wait until theirs
  // are returned.
  Routine RandomBingoSymbolTrail(std::vector<int> targetCells, size_t count);
  Routine RewardTrail(Vec3 start, Vec3 end);
  Routine RedRewardTrail(Vec3 start, Vec3 end);
  Routine PurpleRewardTrail(Vec3 start, Vec3 end);

 protected:
  void OnCreated() override;

 private:
  // What a sort of trail needs to fly: where to get it, how long it travels and how long it stays.
  struct Kind {
    Pool pool;
    float duration = 0;
    // Empty for scatters. FlyOne and ReturnTrail need a value here.
    std::optional<float> afterDelay;
    Ref<CurveMovement> Launch(Vec3 start, Vec3 end);
  };

  Kind* Find(TrailType type);
  static Routine FlyOne(Kind* kind, Vec3 start, Vec3 end, Ref<SoundPlayer> sound,
                        Ref<SoundPlayer> arrivalSound);
  static Routine ReturnTrail(Kind* kind, std::vector<Ref<CurveMovement>> trails);

  // randomSymbol_ and redReward_ are out of reach for TrailType and are used only by their own
  // routines.
  Kind scatter_, bomb_, extraBomb_, randomSymbol_, reward_, redReward_, purpleReward_;
};

}  // namespace slots::s1053
