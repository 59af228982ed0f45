/*
 * Adds two states to the base machine's cycle, one for a finished dish and one for the wilds, and
 * keeps what must last from spin to spin: the lit ingredients, two counts and the wilds on the
 * reels. A result is compared with the stored counts, and a rise sets the flag that leads to the
 * matching animation. EnterState loads these values from the last result before the first spin.
 */
#pragma once
#include "engine/animation/ease.h"
#include "engine/ui/describable.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1014 {

// A chef collects four ingredients, and each dish adds a free spin to the next free game. There a
// dish brings a wild that walks to another cell with every spin.
class SlotMachine1014 : public SlotMachine, public Describable {
  COMPONENT(SlotMachine1014, SlotMachine)
 public:
  static constexpr std::string_view STATE_INCREASE_BONUS = "IncreaseBonusState",
                                    STATE_WALKING_WILD = "WalkingWildState";
  static constexpr std::string_view SYMBOL_ID_WLK = "12";
  static constexpr std::string_view CHEF_ANIM_IDLE1 = "idle1", CHEF_ANIM_IDLE2 = "idle2",
                                    CHEF_ANIM_IDLE3 = "idle3", CHEF_ANIM_HIT = "hit",
                                    CHEF_ANIM_WALKING_WLD = "free", CHEF_ANIM_SCATTER = "bonus";

  SlotMachine1014();

  Ref<CanvasGroup> intro;
  float introStartDelay = 0.5f, introDuratoinTime = 4.5f, introFadeOutTime = 0.3f;
  Ref<SkeletonAnimation> chef;

  Ref<Animator> ingredientEffect;
  // By default the new bonus shows after 1.2 seconds and the machine goes on after 2.
  float ingredientEffectDuration = 1.2f, ingredientEffectAfterDelay = 0.8f;
  // In the order of their flags in the extras; with fewer than four entries, at() throws.
  std::vector<Ref<SkeletonAnimation>> ingredientList;
  Ref<SceneObject> normalBonusPanel, freeBonusPanel;
  Ref<Text> bonusText;

  Ref<SceneObject> walkingWildEffect;  // of an entrance
  // From the chef's animation to the end of the effect, an entrance takes 3 + 1 = 4 seconds by
  // default.
  float walkingWildEntranceDelay = 3, walkingWildEntranceTime = 1;
  // The wait is shorter than the tween by default, so the wilds are attached 0.3 seconds before
  // their movement is due to end.
  float walkingWildMoveAnimationTime = 1, walkingWildMoveDelay = 0.7f;
  Ease walkingWildMoveEase = Ease::OutQuint;

  Ref<SoundPlayer> freeSFX, cookSFX, collectSFX;
  Ref<SoundPlayer> wlkNewStartSFX, wlkNewEndSFX, wlkNewEndSFX2, wlkMoveSFX, wlkWinSFX;

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine ResultStartState() override;
  Routine HitState() override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  using Base::OpenFreespinPopup;
  Routine OpenFreespinPopup() override;
  void BeforeOpeningResult() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  struct WalkingWildInfo {
    int index = 0;  // of the extra that holds its cell
    Ref<Symbol> symbol;
    // Names the sticky place that Detach clears, so it may change only between Detach and Attach.
    SymbolPosition cell;
  };

  Routine Intro();
  void RestorePrevGame();
  void OnTotalBetChangeHandler(int64_t totalBet);
  void PlayChef(std::string_view animation, bool loop);
  static std::string_view GetRandomIdleChefAnim();

  // --- ingredients
  Routine IncreaseBonusState();
  void UpdateIngredientWithExtras(bool isCookingComplete);
  void AddIngredient(int index);
  void RemoveIngredient(int index);
  void RemoveIngredientAll();
  void HitAllIngredients();
  void SetBonus(int64_t bonus, bool isFreeSpin);

  // --- walking wilds
  Routine WalkingWildState();
  Routine MoveWalkingWilds();
  Routine EnterWalkingWild();
  std::optional<SymbolPosition> ReadCell(int extraIndex) const;
  Ref<Symbol> AddWalkingWild(int extraIndex);  // none if the extra names no cell
  void Attach(const WalkingWildInfo& wild);
  void Detach(const WalkingWildInfo& wild);
  void OnSymbolVisualActivationEvent(int reelIndex, Ref<Symbol> symbol, SymbolVisualType type,
                                     bool active);

  // Holds indexes from 0 to 3; AddIngredient uses it to skip those already lit.
  std::set<int> enabledIngredientList_;
  int64_t bonusCount_ = 0, walkingWildCount_ = 0;
  // GetStateBeforeEnd clears the first and WalkingWildState the second on reading it, so that one
  // rise plays once.
  bool isBonusCountIncrease_ = false, isWalkingWildCountIncrease_ = false;
  std::vector<WalkingWildInfo> walkingWildList_;  // in the order of their entrance
};

}  // namespace slots::s1014
