#pragma once
#include "engine/animation/curve.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1013/sea_hud_1013.h"

namespace slots::s1013 {

class MySea1013;
class PickBonus1013;

struct ReelFrameInfo {
  RECORD(ReelFrameInfo)
  Ref<SceneObject> normal, bonus;
};

// Nine reels of one cell. Bonus symbols are held through respins and then pay their values. Spins
// collect corals; a full set grows the sea beside the reels and opens the jackpot bubbles.
class SlotMachine1013 : public SlotMachine {
  COMPONENT(SlotMachine1013, SlotMachine)
 public:
  static constexpr int EXTRAS_START_INDEX_BONUS = 0;  // a value for each reel, in total bets
  static constexpr int EXTRAS_SEA_LEVEL = 9, EXTRAS_CORAL_LEVEL = 10;
  static constexpr int EXTRAS_CORAL_COUNT_1 = 11, EXTRAS_CORAL_COUNT_2 = 12;
  static constexpr int EXTRAS_CORAL_COUNT_3 = 13, EXTRAS_MIN_TOTALBET = 14;
  static constexpr int EXTRAS_JACKPOT_TYPE = 15, EXTRAS_JACKPOT_GRAND = 16;
  static constexpr int EXTRAS_JACKPOT_MAJOR = 17, EXTRAS_JACKPOT_MINOR = 18;
  static constexpr int EXTRAS_JACKPOT_MINI = 19;
  static constexpr int FEATURE_ID_BONUS = 1, FEATURE_ID_PICK = 2;
  static constexpr int REELEFFECT_INDEX_REGULAR = 0, REELEFFECT_INDEX_FREE = 1;
  static constexpr int SEA_MAX_LEVEL = 12;
  static constexpr std::string_view BONUS_SYMBOL_ID = "11";
  static constexpr std::array<std::string_view, 10> SYMBOLS_BONUSMODE_LIST{
      "1", "2", "3", "4", "5", "6", "7", "8", "9", "10"};
  // The values that have a look of their own.
  static constexpr std::array<int64_t, 10> BONUS_INDEX_LIST{1, 2, 3, 5, 7, 10, 20, 30, 50, 100};
  static constexpr std::string_view BONUS_START = "BonusStartState";
  static constexpr std::string_view BONUS_RESULT = "BonusResultState";
  static constexpr std::string_view STATE_SEA_COLLECTION = "SeaCollectionState";
  static constexpr std::string_view STATE_SEA_UPGRADE = "SeaUpgradeState";
  static constexpr std::string_view STATE_PICK_BONUS = "PickBonusState";
  static constexpr std::string_view POPUP_PICK_BONUS = "PickBonusStartPopup";

  SlotMachine1013();

  float freespinStartDelay = 1;
  float startBonusDelay = 0.5f, startBonusDuration = 1.5f;
  Ref<SceneObject> startBonusView;
  float claimBonusNormalInterval = 1, claimBonusBigInterval = 2;
  float claimBonusEndDelay = 0.5f, claimBonusCoinTime = 0.3f;
  int64_t bonusBigValueMin = 10;
  Ref<SoundPlayer> claimBonusNormalSFX, claimBonusBigSFX, respinSFX, chestAppearedSFX;
  std::vector<ReelFrameInfo> reelFrameInfoList;

  Ref<SceneObject> intro;
  float introDuration = 1.2f;
  Ref<SeaHUD1013> seaHUD;
  Ref<MySea1013> mySea;
  Ref<SoundPlayer> mySeaUpgradeSFX;
  // The places are those of the sea layout, in which the sea has taken the place of the reels.
  float seaViewPosX = 0, seaViewMoveTime = 0, seaViewReelPosx = 0;
  float seaViewReelMoveInTime = 0.6f, seaViewReelMoveInInterval = 0.05f;
  float seaViewReelMoveOutTime = 1.2f, seaViewReelMoveOutInterval = 0.02f;
  Curve seaViewMoveCurve = Curve::Linear();
  Curve seaViewReelMoveInCurve = Curve::Linear(), seaViewReelMoveOutCurve = Curve::Linear();
  Ref<SceneObject> frontBg;
  float frontBgPosX = 0, frontBgMoveTime = 0;
  Curve frontBgCurve = Curve::Linear();

  Ref<PickBonus1013> pickBonus;
  Ref<Camera> camera;
  float pickBonusPosY = 0, pickBonusMoveInTime = 0, pickBonusMoveOutTime = 0;
  Curve pickBonusMoveInCurve = Curve::Linear(), pickBonusMoveOutCurve = Curve::Linear();
  float pickBonusStartDelay = 1.3f;
  Ref<SpriteRenderer> pickBG1, pickBG2;
  Color pickBgDisableColor;

  // --- for content to bind
  void OnReelEffecSymbolAppeared(const ReelEffect::TriggeredInfo& triggeredInfo);
  void SetInteractable(bool isOn);
  void NeedMoreCoins();

  void OnSlotMachineExit() override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine ResultEndState() override;
  void BeforeOpeningResult() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;

 protected:
  void OnCreated() override;

 private:
  // --- respins
  void OnReelStateEvent(int reelIndex, ReelState reelState, Ref<BaseReel> reel);
  void AddStickyBonusSymbol(int reelIndex, bool sfxPlay);
  void RemoveAllStickyBonusSymbols();
  void ResotreRespin();
  void SetReelFrame(int reelIndex, bool isBonus);
  void SetAllReelFrames(bool isBonus);
  void SetBonusMode(bool on);
  static bool IsSymbolsBonusMode();
  void SwapReelEffectType(bool isFree, bool isRespin);
  Routine BonusStartState();
  Routine BonusResultState();
  Routine ShowBonusValue(Ref<Symbol> held, int64_t value);

  // --- the sea
  void SetupSea();
  Routine Intro();
  Routine SeaCollectionState();
  Routine SeaUpgradeState();
  Routine PickBonusState();
  Routine PlayPickBonus(int jackpotType, std::array<int64_t, 4> jackpots);
  Vec3 ReelPlace(int reelIndex, bool isSeaLayout) const;
  void SetLayout(bool isSeaLayout);
  Routine MoveToLayout(bool isSeaLayout);
  static Routine MoveTo(Ref<SceneObject> target, Vec3 pos, float duration, Curve animationCurve,
                        bool useLocalPosition, float delay = 0);

  SeaExtras seaExtras_;
  int prevSeaLevel_ = 0, prevCoralLevel_ = 0;  // before this spin
  bool readyToUpdateSea_ = false;              // this spin has yet to pass the collection
  bool isRespinPlay_ = false;                  // bonus symbols that land are held
  bool isRespinStart_ = false;                 // this spin has shown the banner
  std::vector<int> bonusReelIndexList_;        // the reels that hold no bonus
  std::vector<Vec3> reelPostionList_;
  Vec3 defaultCameraPos_;
  Ref<ReelEffect> reelEffect_;
  Ref<EventSystem> eventSystem_;
};

}  // namespace slots::s1013
