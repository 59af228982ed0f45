#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/1054/types_1054.h"

namespace slots::s1054 {

// Frames collect on a grid of five by four. On every tenth base spin and on every free spin the
// framed cells spin again, and six direct-pay symbols among them start a link feature. The sixth
// free game is a super one, played at the average bet.
class SlotMachine1054 : public SlotMachine {
  COMPONENT(SlotMachine1054, SlotMachine)
 public:
  SlotMachine1054();

  static constexpr int BASE_FRAMEHOLD_FEATURE_SPINCOUNT = 10, SUPERBONUS_ENTRY_COUNT = 6;
  static constexpr int INDEX_JUKEBOX_TYPE_A = 0, INDEX_JUKEBOX_TYPE_C = 1;  // base, features
  static constexpr std::string_view ANIM_TRIGGER_BASE = "Normal", ANIM_TRIGGER_FREE = "Free",
                                    ANIM_TRIGGER_SUPER = "Super", ANIM_TRIGGER_LINK = "Link";
  static constexpr std::array<std::string_view, 5> slotTypeTriggerHashArr{
      "", ANIM_TRIGGER_BASE, ANIM_TRIGGER_LINK, ANIM_TRIGGER_FREE, ANIM_TRIGGER_SUPER};

  Ref<ExtraDataManager1054> extraDataManager;
  Ref<FrameholdManager1054> frameholdManager;
  Ref<CoinManager1054> coinManager;
  Ref<PopupManager1054> popupManager;
  Ref<TrailManager1054> trailManager;
  Ref<MysteryFeature1054> mysteryFeature;
  Ref<FrameholdFeature1054> frameholdFeature;
  Ref<LinkFeature1054> linkFeature;
  Ref<ReelGroup> baseReelGroup, frameholdReelGroup, linkReelGroup;
  Ref<BaseCountHUD1054> baseCountHUD;
  Ref<LinkCountHUD1054> linkCountHUD;
  Ref<SuperBonusHUD1054> superBonusHUD;
  Ref<StartToolTip1054> startToolTip;
  Ref<SceneObject> superBonusIntro;
  Ref<Animator> bgAnimator, machineAnimator;
  float frameholdFeatureStartDelay = 0, linkScatterStartDelay = 0, linkScatterEndDelay = 0,
        noHitLinkStartDelay = 0, linkFeatureAfterDelay = 0;
  std::vector<Ref<SoundPlayer>> bgmArray;  // by slot type
  Ref<SoundPlayer> sfxGameIntro, sfxAppearScatter, sfxBellScatter, sfxSuperFreeInOutPre,
      sfxLongSpin, sfxSuperBonusIntro;

  SlotType currentSlotType = SlotType::Base, prevSlotType = SlotType::None;

  // --- what the last answer says
  int64_t BaseSpinCount() const;
  int FreespinEntryCount() const;
  int LinkRespinRemainCount() const { return Info->LinkRespinRemainCount; }
  bool IsFreespin() const;
  bool IsLinkRespin() const;
  bool IsSuperBonus() const { return Info->HasAverageTotalBet(); }
  bool IsFrameholdFeature() const;             // the frames spin in this spin
  const Cells& FrameholdPositionList() const;  // by the slot type
  // These two also cover a link feature within free spins.
  const Cells& GetFrameholdPositionList() const;
  const std::vector<int>& GetFrameholdResultList() const;
  int64_t GetJackpotCoin(int grade) const;

  // --- cells
  int BaseReelGroupRow() const;
  int BaseReelGroupColumn() const;
  int ConvertSymbolPositionToReelIndex(SymbolPosition cell) const;
  int ConvertSymbolPositionToReelIndex(int reelIndex, int mainIndex) const {
    return ConvertSymbolPositionToReelIndex({reelIndex, mainIndex});
  }
  SymbolPosition ConvertReelIndexToBaseReelPosition(int cellIndex) const;
  Vec3 ConvertSymbolPositionToVector3(SymbolPosition cell) const;

  // --- slot types
  bool IsFreeSlotType() const {
    return currentSlotType == SlotType::Free || currentSlotType == SlotType::Super;
  }
  SlotType JudgeSlotType() const;
  void SetupSlotType(SlotType type);  // None: as the last answer says
  void UpdateSpinCount(bool isEffectTrigger);
  void PlayBGM(SlotType type);
  void StopBGM();
  void SwitchJukebox(int index);
  void SetAverageBetLog();

  // --- reels and looks
  void ActiveFrameholdReelGroup();
  void UnactiveFrameholdReelGroup();
  void ClearFrameholdReel(bool isLockVisual, bool isSetIdle);
  void ChangeScatterVisual();
  void ChangeBaseSymbolVisual(SymbolVisualType type, int index, int reelIndex, int mainIndex);
  void ChangeFrameVisual(const FrameInfo& frameInfo);
  void OnReelEffectAppear();
  void OnReelEffectDisappear();

  Ref<AssetBundle> GetCommonAssetBundle() const { return commonAssets; }
  Ref<AssetBundle> GetSlotAssetBundle() const { return slotAssets; }
  std::string GetCommonAssetBunddleName() const;

  // --- the framework
  void OnSlotMachineAwake() override;
  void OnStartButtonClicked() override;
  void StopSpin(const SpinData& spinData) override;
  void SaveSymbols(bool includeStickySymbol) override;
  void LoadSymbols() override;

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinUpdateState() override;
  Routine SpinPreStopState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine ResultEndState() override;
  Routine HitNormalState() override;
  Routine HitSymbols(float delayTime) override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  Routine LinkRespinScatterState() override;
  Routine LinkRespinStartState() override;
  Routine LinkRespinEndState() override;
  using Base::GetStateBeforeEnd, Base::OpenFreespinPopup, Base::OpenResultWinPopup;
  std::string GetStateBeforeEnd() override;
  Routine OpenFreespinPopup() override;
  Routine OpenResultWinPopup() override;

 private:
  bool IsSuperEntry() const { return FreespinEntryCount() == SUPERBONUS_ENTRY_COUNT; }
  bool IsLinkWaiting() const;  // for the end of the free spins, which has come
  bool UsesFreespinFrames() const;
  std::vector<Ref<Symbol>> VisibleScatters() const;
  void OnBaseReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnTotalBetChanged(int64_t totalBet);
  Routine StopLongSpinSound(float delay);
  void ShowFramesAnew(const Cells& cells);

  Routine FrameholdFeatureStart();
  Routine FrameholdFeatureEnd();
  Routine SuperFreespinEntryEffect(bool isSkip);
  void RecordBaseSymbols();
  void LinkRespinStart();
  Routine LinkResultPay();
  void LinkEndEffect();
  Routine ExtendEarnCoins();

  std::shared_ptr<SlotMachineInfo1054> info1054;
  int scatterCount = 0;
  RoutineHandle stopLongSpinSound_;
  CellMap<SaveSymbolInfo> symbolInfo;
  FrameInfo cachedFrameInfo;  // from which the link feature starts
  bool isEnterLink = false;
  // The steps to a link feature that has waited: the free spins' end is shown; the link has begun.
  bool isFreespinEndTrigger = false, isTodoLink = false;
  std::vector<std::vector<std::string>> savedSymbols;  // per reel from the top, with its buffers
};

}  // namespace slots::s1054
