/*
 * Declares the machine whose states cover regular spins, the pick bonus and free spins. The states
 * are coroutines that override or extend those of SlotMachine, and they communicate through the
 * private members at the end. The public fields hold scene objects, positions, times and sounds,
 * and many default to 0 or empty, so they need values before the states run. Server values arrive
 * as a flat list of extras that the EXTRA_INDEX constants address.
 */
#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/slider.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/curve_movement.h"
#include "slots/framework/reels/effects/reel_effect.h"

namespace slots::s1018 {

// Forward declarations are enough for the Refs below; a source file that calls into these classes
// includes their headers itself.
class PickBonus1018;
class TotemController1018;
class WildParticle1018;

// Keys fill a gauge that opens ten boxes. In free spins wilds stay, and light the totems of their
// colour.
class SlotMachine1018 : public SlotMachine {
  COMPONENT(SlotMachine1018, SlotMachine)
 public:
  // Indices 0 and 4 are the ends of a reel's symbols, with 1 to 3 between them.
  static constexpr int FIRST_SYMBOL_INDEX = 0, LAST_SYMBOL_INDEX = 4;  // the buffer symbols
  // Both the slider's maximum and the count at which the boxes open.
  static constexpr int MAX_BONUS_COUNT = 50;
  static constexpr int EXTRA_INDEX_PICK_COINS = 0, EXTRA_INDEX_BNS_TOTAL_COUNT = 1;
  // First and last of a run of five values that is read in one call, so they must stay adjacent in
  // the extras.
  static constexpr int EXTRA_INDEX_PICK_INDEX_0 = 2, EXTRA_INDEX_PICK_INDEX_4 = 6;
  // The free spin count has the highest index in use, so RestoreFreeSpin requires at least 11
  // extras.
  static constexpr int EXTRA_INDEX_MULTIPLIER_COUNT = 8, EXTRA_INDEX_FREE_SPIN_COUNT = 10;
  // The constructor registers the states under these names, and OnFrame compares CurrentState with
  // one of them.
  static constexpr std::string_view STATE_BONUS_APPEAR = "BonusAppear";
  static constexpr std::string_view STATE_PICK_BONUS = "PickBonusState";
  static constexpr std::string_view TRIGGER_PICK_OPEN = "Open", TRIGGER_PICK_CLOSE = "Close",
                                    TRIGGER_PICK_BONUS = "BonusPick",
                                    TRIGGER_PICK_KEY_COLLECT = "KeyCollect";
  // Filled with the count and the maximum, as in 37/50.
  static constexpr std::string_view BONUS_TEXT_FORMAT = "{0}/{1}";

  SlotMachine1018();

  Ref<SceneObject> introObject;
  float introTime = 0, reelIntroMoveTime = 0, reelIntroDelayTime = 0;
  // Local Y of the side panel at rest and before the intro.
  float sideUIDefaultPosY = 15, sideUIIntroPosY = -650;
  Ease introEase = Ease::Unset;
  float introEaseOverShoot = kOvershoot;
  // Used for single reels in the intro and for the whole group around the boxes. The second value
  // is both where the reels start the intro and where they wait while the boxes are open.
  float reelGroupDefalutPosY = 0.239f, reelGroupPickBonusPosY = 0;
  float reelGroupPickBonusMoveTime = 0.5f;

  // The first two add up to the time from a key's highlight to its arrival at the gauge. The third
  // replaces that sum in a manual spin that doesn't fill the gauge.
  float bonusHighlightDelayTime = 0, bonusParticleMoveTime = 0, bonusAppearTime = 0;
  Ref<SceneObject> bonusParticleTarget, bonusParticlePool, bonusParticleRoot;
  // The template from which the particle pool makes its copies.
  Ref<CurveMovement> bonusParticleReference;
  Ref<Slider> bonusSlider;
  Ref<Animator> bonusSideUIAnimator;  // beside the panel's CanvasGroup
  Ref<Text> bonusKeyValueText, bonusCoinsText;
  float bonusCoinsTextAnimationTime = 0;
  Ref<PickBonus1018> pickBonus;
  float pickCloseAnimationTime = 0, pickBoxWaitTime = 0, pickBoxAnimationTime = 0;
  Ref<SoundPlayer> normalBGM, bonusBGM;
  Ref<SoundPlayer> bonus_key_out_sound, bonus_key_particle_sound, bonus_key_collect_sound;
  Ref<SoundPlayer> bonus_gauge_close_sound, bonus_gauge_open_sound;

  // World X of the reel group in the base game and in free spins.
  float reelGroupDefalutPosX = -0.85f, reelGroupFreePosX = 0;
  // totemIntroTime times the reels' move in both directions, and also the wait after the totems
  // have appeared.
  float sideUIFadeTime = 0, totemIntroTime = 1.5f;
  Ref<TotemController1018> totemCtrl;
  // Decide which totem a wild lights. A wild with neither colour sticks without lighting one, and
  // mainWildSymbolID replaces the coloured ones when free spins end.
  std::string mainWildSymbolID, blueWildSymbolID, redWildSymbolID;
  Ref<WildParticle1018> wildParticle;
  float stickyWildLockTime = 0;
  Ref<SoundPlayer> move_reel_sound, wild_sticky_sound;

  void ScatterSymbolAppear(const ReelEffect::TriggeredInfo& triggerInfo);
  // Releases PickBonusState from its wait. A call before that state has begun is lost, because the
  // state clears the flag first.
  void EndPickBonus() { isEndedPickBonus_ = true; }

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinUpdateState() override;
  Routine SpinEndState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  Routine ExtraspinState() override;
  using Base::GetStateBeforeEnd;
  // The using-declaration above keeps the base class's overloads visible, which this override
  // would otherwise hide.
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;

 protected:
  void OnCreated() override;
  void OnFrame() override;

 private:
  void SetupFeatures();
  Routine introState();
  void HideSubSymbol();
  void OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void ChangeEnvReelMove(ReelMode mode);

  // --- keys and boxes
  int64_t ServerKeyCount() const;
  void UpdatePickCoins(bool init);
  void UpdateBonusPointSlider(int64_t points, float animationTime);
  Routine BonusAppear();
  // Started once for each key, but whichever resumes first takes the flight.
  Routine LaunchKeyAfterHighlight(Ref<Symbol> key);
  Routine BonusParticleSequence(Ref<Symbol> symbol, Vec3 position);
  Routine PickBonusState();
  Routine MakeRoomForBoxes();
  std::vector<int> GetExtraValuePickIndex();
  void ChangeRegularBgmToBonus();

  // --- free spins
  Ref<Symbol> StickNewWild(SymbolPosition cell);  // none: no wild there, or it sticks already
  Routine WildSymbolEffect();
  Routine FreespinIntroEffect(bool init);
  Routine FreespinOutroEffect();
  void BonusSideUIFade(bool fadeIn, bool init);
  void RestoreFreeSpin();

  // Assigned in SetupFeatures, with five particles.
  GameObjectPool<CurveMovement> bonusParticles_;
  int64_t myBonusCount_ = 0;  // the keys that the gauge shows
  Ref<Symbol> keySymbol_;     // whose particle has yet to fly
  // World position of keySymbol_, for a launch after the reels have begun to move.
  Vec3 keySymbolPos_;
  bool isEndedPickBonus_ = false;
  bool isTest_ = false;  // the boxes were opened from the keyboard
};

}  // namespace slots::s1018
