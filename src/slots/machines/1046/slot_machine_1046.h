/*
 * Declares a slot machine that adds a jackpot reel, a quest of free games and a hunting payout to
 * the states of the base machine. The records and public references are content to be tuned, while
 * the extras of each spin's answer fill questPosition and huntingBonusList. During a spin the
 * overrides call the base and put their own steps before or after it. Enemies are known by index
 * throughout, and a few private flags carry a forced stop or a hunting win from one state to the
 * next. A small component passes shakes from animations on to the machine.
 */
#pragma once
#include "engine/animation/tween.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/machines/1046/hunting_1046.h"
#include "slots/machines/1046/popups_1046.h"

namespace slots::s1046 {

// An enemy's coins before this spin's attack, and after it.
struct HuntingBonusInfo {
  // The two are equal where nothing rises. With 100 shown and 250 answered the pair is {100, 250}:
  // the HUD is filled from current, and the attack counts it up to next.
  int64_t current = 0, next = 0;
};

// A place on the road whose free game is played without some symbols.
struct BonusChapterInfo {
  RECORD(BonusChapterInfo)
  int chapter = 0, step = 0;
  // Symbol ids, in the same form as the HUNTING_SYMBOL constants.
  std::vector<std::string> removedSymbols;
  // Gives the place as a QuestPosition, so it can be compared with one by its ==.
  QuestPosition Position() const { return {chapter, step}; }
};

// A teaser that may announce a result.
struct SignEffectInfo {
  // The probability runs from 0 to 1 and is met when a random draw is at most that value. Delay is
  // the time in seconds before the effect shows, duration the time after it until the sound is
  // stopped; a forced stop cuts both.
  RECORD(SignEffectInfo)
  float probability = 0, delay = 0, duration = 0;
  Ref<SceneObject> effect;
  // May be left empty; its fade is then not touched.
  Ref<SoundPlayer> sound;
};

struct ShakeInfo {
  RECORD(ShakeInfo)
  enum class TargetType { Machine, JackpotReel };
  // Shake takes the first entry with this id, so a second one with the same id is never played.
  std::string id;
  // JackpotReel moves two objects, the reel group and its background; Machine moves the root
  // alone.
  TargetType targetType = TargetType::Machine;
  float delay = 0, duration = 0.3f, strength = 0.2f;
  int vibrato = 10;
  float randomness = 90;
};
ENUM_NAMES(ShakeInfo::TargetType, Machine, JackpotReel)

struct ScaleInfo {
  RECORD(ScaleInfo)
  float duration = 0;
  // The start size is applied at once, whatever size the target has; the curve only shapes the way
  // from there to the end size.
  Vec3 startSize{1, 1, 1}, endSize{1, 1, 1};
  Curve curve = Curve::Linear();
};

// A jackpot reel lands after the main reels. Each free game is a step of a quest; in it, an enemy
// or the player in the centre cell pays the enemies' coins, and raises them.
class SlotMachine1046 : public SlotMachine {
  COMPONENT(SlotMachine1046, SlotMachine)
 public:
  // Places in the extras of a spin's answer. The ranges adjoin: 0 to 2 jackpot symbols, 3 chapter,
  // 4 step, 5 to 8 enemies' coins. A longer range would run into the next one, so the indexes have
  // to change together with the counts and the server's answer.
  static constexpr int EXTRA_JACKPOT_SYMBOL_INDEX = 0, EXTRA_JACKPOT_SYMBOL_COUNT = 3;
  static constexpr int EXTRA_QUEST_CHAPTER_INDEX = 3, EXTRA_QUEST_STEP_INDEX = 4;
  static constexpr int EXTRA_QUEST_ENEMIES_BONUS_INDEX = 5, EXTRA_QUEST_ENEMIES_BONUS_COUNT = 4;
  static constexpr std::string_view HUNTING_SYMBOL_MONSTER_1 = "6", HUNTING_SYMBOL_MONSTER_2 = "7";
  static constexpr std::string_view HUNTING_SYMBOL_MONSTER_3 = "8", HUNTING_SYMBOL_MONSTER_4 = "9";
  static constexpr std::string_view HUNTING_SYMBOL_PLAYER = "10";
  static constexpr std::string_view JACKPOT_SYMBOL_GRAND = "11", JACKPOT_SYMBOL_MEGA = "12";
  static constexpr std::string_view JACKPOT_SYMBOL_MAJOR = "13", JACKPOT_SYMBOL_MINOR = "14";
  // The order is the enemy's index everywhere: in huntingBonusList, in the HUD, in the hit sounds
  // and as the zone's AttackType. Symbol "8" has index 2, so its coins are extra 5 + 2 = 7.
  // Reordering this list alone would pair enemies with the wrong coins.
  static constexpr std::array kEnemyIDs{HUNTING_SYMBOL_MONSTER_1, HUNTING_SYMBOL_MONSTER_2,
                                        HUNTING_SYMBOL_MONSTER_3, HUNTING_SYMBOL_MONSTER_4};
  static constexpr std::array kJackpotIDs{JACKPOT_SYMBOL_GRAND, JACKPOT_SYMBOL_MEGA,
                                          JACKPOT_SYMBOL_MAJOR, JACKPOT_SYMBOL_MINOR};
  static constexpr int WINSOUND_NORMAL_INDEX = 0, WINSOUND_FREE_INDEX = 1;
  static constexpr std::string_view POPUP_FREE_1046 = "FreeSpinPopup1046";
  static constexpr std::string_view POPUP_FREE_BONUS_1046 = "BonusFreeSpinPopup1046";
  static constexpr std::string_view POPUP_FREE_BONUS_EFFECT_1046 = "BonusFreeSpinEffectPopup1046";
  static constexpr std::string_view POPUP_EXTRAS_1046 = "ExtraSpinPopup1046";
  static constexpr std::string_view POPUP_RESULT_WIN_1046 = "ResultWinPopup1046";
  static constexpr std::string_view POPUP_JACKPOT_1046 = "JackpotPopup1046";
  static constexpr std::string_view POPUP_QUESTMAP_1046 = "QuestMapPopup1046";
  static constexpr std::string_view POPUP_FREEINTRO_1046 = "FreeGameIntroPopup1046";
  static constexpr std::string_view ANIM_HASH_BG_NORMAL = "normal", ANIM_HASH_BG_FREE = "free";
  static constexpr std::string_view ANIM_STATE_JACKPOT_TITLE = "State";
  static constexpr int ANIM_STATE_JACKPOT_TITLE_IDLE = 0, ANIM_STATE_JACKPOT_TITLE_SPIN = 1;
  static constexpr int ANIM_STATE_JACKPOT_TITLE_HIT = 2;
  static constexpr std::string_view STATE_HIT_BRELIX_JACKPOT = "HitBrelixJackpotState";

  SlotMachine1046();

  // --- content
  Ref<SceneObject> slotMachineRoot, reelBgRegular, reelBgFree;
  Ref<Animator> bgAnimator;
  Ref<SoundPlayer> normalBGM, freeBGM, herculesHitSFX, enemiesHitSFX;
  // At most one of these is drawn per spin, picked by GetActiveSpinSignEffect.
  SignEffectInfo bigwinSignEffect, freegameSignEffect, jackpotSignEffect;  // before the reels stop
  // Played once the result is being shown: the first holds up the big win, the second runs
  // alongside the scatter symbols.
  SignEffectInfo bigwinAfterSignEffect, bonusFreeGameSighEffect;
  std::vector<ShakeInfo> shakeInfoList;

  Ref<ReelGroup> jackpotReelGroup;
  Ref<SceneObject> jackpotReelBG;
  Ref<ReelEffect> jackpotReelEffect;
  Ref<Animator> jackpotTitle;
  Ref<SpriteRenderer> jackpotIndicatorL, jackpotIndicatorR;
  Ref<BenefitJackpotHUD> benefitJackpotHUD;
  float jackpotPopupAlpha = 0.8f;
  int jackpotIndicatorSpinOrder = 1;
  Ref<SoundPlayer> jackpotOnSFX, jackpotAppearedSFX;

  Ref<QuestHUD1046> questHUD;
  std::vector<BonusChapterInfo> bonusChapterInfoList;  // the last one ends the quest
  // Counted in rows of five, the eighth id, "10", falls on row 1 of reel 2. That is kHuntingCell,
  // so the player stands in the hunting zone when the free game begins.
  std::string symbolsBeforeFreeStart = "6,7,16,8,9,6,7,10,8,9,6,7,16,8,9";  // the bottom row first
  float questMapPopupFreeStartDuration = 3, questMapPopupFreeEndDuration = 2;
  float questMapMoveInterval = 1, questMapClearMoveInterval = 0.2f;
  Ref<SoundPlayer> freeIntroSFX, bonusFreeIntroSFX, freeOutroSFX;

  Ref<HuntingZone1046> huntingZone;
  Ref<EnemiesHUD1046> enemiesHUD;
  Ref<SceneObject> herculerAttackEffect;
  float enemiesHudAttackCoinDuration = 0.5f, huntingZoneHitDuration = 2;
  // The end delay is split in two: with 0.5, the coins count for 0.25 seconds and then rest for
  // 0.25.
  float huntingZoneEnemiesHitStartDelay = 0, huntingZoneEnemiesHitEndDelay = 0.5f;
  // Each is used for both the hunted symbol and the zone, which keeps the two growing and
  // shrinking together.
  ScaleInfo huntingZoneStartHitScaleInfo, huntingZoneEndHitScaleInfo;
  Ref<SoundPlayer> huntingHitSFX1, huntingHitSFX2, huntingHitSFX3, huntingHitSFX4;
  Ref<SoundPlayer> huntingHerculesHitSFX, huntingAttackSFX, huntingHerculesAttackSFX;

  // --- run-time state
  QuestPosition questPosition;  // follows the server only when a free game starts or ends
  // Entry i belongs to kEnemyIDs[i]. It is renewed when the reels stop, not when the attack has
  // been shown.
  std::array<HuntingBonusInfo, EXTRA_QUEST_ENEMIES_BONUS_COUNT> huntingBonusList;
  Ref<BaseReel> jackpotReel;
  bool isJackpotWin = false;  // and not yet shown

  void SetupQuestInfo() { UpdateQuestInfo(); }
  void UpdateQuestInfo() { questPosition = AnsweredQuestPosition(); }
  void SetupHuntingBonusInfoList();
  // With clear set, current and next both become the answered coins, so no enemy has a rise to
  // show.
  void UpdateHuntingBonusInfoList(bool clear);
  // Null where the free game is no bonus free game.
  const std::vector<std::string>* GetRemovedSymbols(QuestPosition at) const;
  bool HasHuntingBonus() const;
  void OpenQuestMap();
  void Shake(std::string_view id, bool clearWhenStart = true);
  void StopShake(ShakeInfo::TargetType targetType);

  void SetupPopups() override;
  Routine EnterState() override;
  using Base::StartSpin;
  void StartSpin() override;
  void ForceStop() override;
  void SkipResult() override;
  Routine SpinStartState() override;
  Routine ChangeReels() override;
  Routine SpinPreStopState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  bool IsJackpot(const SpinResult&, int) override { return false; }  // it has a state of its own
  virtual Routine HitBrelixJackpotState();
  Routine HitState() override;
  Routine HitNormalState() override;
  Routine HitBigwinState() override;
  using Base::HitBigwin;
  Routine HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                    bool dispatchWinCoins, bool hitSymbols) override;
  Routine HitSymbols(float delayTime) override;
  void HitScatterSymbols() override;
  void DispatchWinCoins(int64_t coins, float duration, WinGrade grade, bool coinInit) override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  using Base::OpenExtraSpinPopup;
  using Base::OpenFreespinPopup;
  using Base::OpenResultWinPopup;
  Routine OpenFreespinPopup() override;
  Routine OpenExtraSpinPopup() override;
  Routine OpenResultWinPopup() override;

 private:
  // Reel 2, row 1. The zone's place, the symbol that is hunted and the reel that is listened to
  // all come from this one constant.
  static constexpr SymbolPosition kHuntingCell{2, 1};
  static constexpr int kJackpotRow = 1;

  // --- the jackpot reel
  void SetupJackpotReel();
  void SpinStartJackpotReel();
  void SpinStopJackpotReel();
  Routine WaitForStopOfJackpotReel();
  void PlayJackpotReelEffect();
  void StopJackpotReelEffect();
  void OnLastReelStateStart(ReelState state);
  void OnJackpotReelStateStart(ReelState state);
  void SetIndicatorOrder(int order) const;
  void InitJackpotSymbols();
  void SetJackpotSymbolActive(std::string_view id, bool on);
  void OnBenefitJackpotValueChanged(int index, bool isOn, bool isFirstUpdate);

  // --- effects
  const SignEffectInfo* GetActiveSpinSignEffect() const;
  // Taken by value, as the routine goes on after its caller's expression has ended; the copy lives
  // in the routine itself. The effect and sound in it are still the shared objects.
  Routine ShowSpinSignEffect(SignEffectInfo info);
  Routine PlaySpinSignEffect(SignEffectInfo info);
  void HideSpinSignEffect() const;
  // Returns early once isForceStop_ is set.
  Routine WaitUnlessForceStop(float seconds);
  Routine CheckBigwinAfterSignEffect();
  Routine CheckBonusFreeGameSighEffect();
  std::vector<Ref<SceneObject>> ShakenObjects(ShakeInfo::TargetType targetType) const;
  static void PlayShakeInfo(Ref<SceneObject> target, const ShakeInfo& info, bool clearWhenStart);
  // Returns the running tween, so a caller can either await it or let it run beside something
  // else.
  static Tween PlayScaleInfo(Ref<SceneObject> target, const ScaleInfo& info);
  static Routine WaitForEndOfScaleInfoPlayed(Ref<SceneObject> target, ScaleInfo info);
  void PlayHitSymbolsSFX() const;

  // --- hunting
  static int EnemyIndexOf(std::string_view symbolID);  // -1: no enemy
  Ref<Symbol> HuntedSymbol() const;
  // Takes over the given routine and awaits it exactly once, between the hunting pay and the
  // attack.
  Routine WithHunting(Routine showLineWins);
  Routine HitHuntingZone();
  Routine HitSymbolInHuntingZone(Ref<Symbol> symbol);
  Routine UpgradeHuntingBonus();
  void ShowHerculerAttackEffect();
  void HideHerculerAttackEffect() const { herculerAttackEffect->SetActive(false); }
  void OnCenterReelStateStart(ReelState state);
  void SetEnemiesHudActive(bool on);
  void PlaceHuntingZone() const;
  void ShowHuntingZone() const;
  void HideHuntingZone() const { huntingZone->HideImmediately(); }
  Routine WaitForShowOfHuntingZone() const;
  // The handler is moved on to the zone.
  Routine WaitForHideOfHuntingZone(HuntingZone1046::EventHandler handler) const;

  // --- the quest
  QuestPosition AnsweredQuestPosition() const;
  void SetQuestHudActive(bool on) const { questHUD->object->SetActive(on); }
  void SetQuestHud(QuestPosition at) const { questHUD->SetChapter(at); }
  void SetBackground(ReelMode mode) const;
  void SetLook(bool isFree);
  void PlayMusic(bool isFree, float delay = 0) const;
  RoutineHandle StopBGMwithDelay(float delay);
  void ChangeSymbolsForFreeSpin(std::string_view ids);
  Routine ShowFreeGameIntro(bool isBonus);
  Routine OpenQuestMapForFreeGame(bool isBonusFree, QuestMapPopup1046::QuestMove move);
  Routine OpenQuestMapForReset(QuestMapPopup1046::QuestMove move);

  // Set by ForceStop and cleared by SpinStopState just before the teaser is shown.
  bool isForceStop_ = false;
  // HitHuntingZone sets it after its first dispatch; SpinStartState and HitBigwinState clear it.
  // Left set, it would keep a later spin from starting its count anew.
  bool alwaysInitWinCoinsDispatch_ = false;  // set: counts go on from the hunting win
  int jackpotIndicatorDefaultOrder_ = 0;
};

// Lets an animation shake the machine.
class ShakeTrigger1046 : public Component {
  COMPONENT(ShakeTrigger1046, Component)
 public:
  void Shake(const std::string& id);

 private:
  // Found at the first shake and kept from then on.
  Ref<SlotMachine1046> machine_;
};

}  // namespace slots::s1046
