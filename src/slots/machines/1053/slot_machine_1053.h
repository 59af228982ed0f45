#pragma once
#include "slots/machines/1053/bingo/bingo_checker_1053.h"
#include "slots/machines/1053/info_1053.h"

namespace slots::s1053 {

// The bingo machine: 25 reels of one cell below a board. Bombs on the reels mark the board, whose
// complete lines pay coins, jackpots, a wheel and four mini games on reels of their own. Scatters
// bring free spins, which a gauge makes mega or super.
//
//   result -> BingoStart -> Bingo -> BingoEnd -> ResultEnd
//                           |   ^
//               MiniGameStart   MiniGameEnd        with the mini game's spins between them
class SlotMachine1053 : public SlotMachine {
  COMPONENT(SlotMachine1053, SlotMachine)
 public:
  static constexpr int INDEX_JUKEBOX_TYPE_A = 0, INDEX_JUKEBOX_TYPE_C = 1;
  static constexpr int INDEX_BASE_PAYLINE = 0, INDEX_MINIGAME_PAYLINE = 1;
  static constexpr int MEGA_STEPS[] = {2, 6, 11};
  static constexpr int BASE_PAYLINE_COUNT = 50, PAY_FEATURE_JACKPOT = 2;
  static constexpr std::string_view STATE_BINGO_START = "BingoStartState";
  static constexpr std::string_view STATE_BINGO = "BingoState";
  static constexpr std::string_view STATE_BINGO_END = "BingoEndState";
  static constexpr std::string_view STATE_MINIGAME_RED_IDLE = "MiniGameRedIdle";
  static constexpr std::string_view STATE_MINIGAME_START = "MiniGameStartState";
  static constexpr std::string_view STATE_MINIGAME_END = "MiniGameEndState";
  static constexpr std::string_view STATE_MINIGAME_HIT = "HitMiniGameState";

  Ref<BaseFeature1053> baseFeature;
  Ref<BingoFeature1053> bingoFeature;
  Ref<MiniGameFeature1053> miniGameFeature;
  Ref<TrailManager1053> trailManager;
  Ref<PopupManager1053> popupManager;
  Ref<ExtraManager1053> extraManager;
  Ref<DirectPayManager1053> directdPayManager;
  Ref<SuperBonusHUD1053> superBonusHUD;
  Ref<Paylines> basePaylines, miniGamePaylines;
  std::vector<Ref<SoundPlayer>> bgms;  // by feature type, from Base on
  std::vector<Ref<SoundPlayer>> intros;
  Ref<SoundPlayer> sfxBell, sfxScatterTrail;
  float bombTrailDelayTime = 0.66f;
  float bombExtraTrailDelayTime = 0.5f, bombExtraTrailAfterDelayTime = 0.5f;

  std::shared_ptr<SlotMachineInfo1053> info1053;  // the same as Info
  BingoResult bingoResult;

  SlotMachine1053();

  FeatureType JudgeFeatureType() const;
  bool IsMegaStep() const;
  bool IsSuperStep() const;
  bool IsBenefit() const;  // the bet is high enough for the gauge
  void CheckSuperBonusHUD();
  void ChangeTotalBetForUnlock();
  void OverrideReelGroup(Ref<ReelGroup> group, bool show);
  void SwitchPayline(int index, Ref<ReelGroup> target);
  void PlayBGM(FeatureType type);
  void StopBGM();
  void MachineStopRepeatWinningLines();

  // --- set-up
  Held<SlotMachineInfo> CreateSlotMachineInfo(int reelColumn, int reelRow,
                                              SlotOrientationType orientation,
                                              JackpotWinType winType) override;
  void OnSlotMachineAwake() override;
  void PostInitialize(const EnterData& enterData) override;
  Routine EnterState() override;

  // --- a spin
  using Base::StartSpin;
  void StartSpin() override;
  void DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots,
                                  bool reset = false) override;
  void UpdateJackpotCoins() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinPreStopState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;

  // --- its result
  Routine ResultStartState() override;
  Routine HitState() override;
  using Base::HitBigwin;
  using Base::HitNormal;
  Routine HitNormal(WinGrade grade, int64_t winCoins, int64_t totalWinCoins,
                    bool hitSymbols) override;
  Routine HitBigwin(WinGrade grade, int64_t winCoins, int64_t totalWinCoins, bool dispatchWinCoins,
                    bool hitSymbols) override;
  void StopRepeatWinningLines(bool resetAllSymbolsVisual) override;
  bool ValidRepeatWinningLines() override;
  using Base::GetStateBeforeEnd;
  std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags) override;
  Routine ResultEndState() override;
  Routine LinkRespinEndState() override;

  // --- free spins
  using Base::OpenExtraSpinPopup;
  using Base::OpenFreespinPopup;
  using Base::OpenResultWinPopup;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine OpenFreespinPopup() override;
  Routine OpenExtraSpinPopup() override;
  Routine FreespinEndState() override;
  Routine OpenResultWinPopup() override;

 private:
  const Extra& CurrentExtra() const { return extraManager->extra; }
  bool IsSpecialStep() const { return IsMegaStep() || IsSuperStep(); }
  FeatureType FreespinType() const;
  std::optional<int64_t> BenefitBet() const;
  void InitializeBaseFaeture(bool isDummy);
  void StartMiniGame(bool isEnter);
  void OnTotalBetChangeHandler(int64_t totalBet);
  void OnReelStripChangedListener();
  void SetAverageBetAndLog();
  void InspectBoard();
  void InspectBingoExpect();
  void PlayIntroSound();

  Routine DropBombs();
  Routine ExtraBombTrail(std::vector<int> bombCells);
  void ExpectLinesOfSpin();
  bool DefersFreespinStart();
  void EarnOnce();
  int64_t TotalBeforeBingo() const;
  Routine CollectScatters();
  Routine LeaveSpecialFreespins();

  Routine BingoStartState();
  Routine BingoState();
  Routine BingoEndState();
  Routine MiniGameStartState();
  Routine MiniGameRedIdle();
  Routine HitMiniGameState();
  Routine MiniGameEndState();
  void SetupJackpotPayInfo();
  void MiniGameRedSpinStart();
  std::string PrepareBigWinPopup(WinGrade grade);  // returns its name
  Routine OpenBigWinPopup(WinGrade grade, int64_t coins);
  Routine HitMiniGame(WinGrade grade, int64_t coins);

  std::vector<Ref<Cell1053>> trailTargetCellList_;  // that the bombs of this spin reached
  int paylineIndex_ = -1;
  int64_t earnedAnswer_ = -1;  // the last that was paid out
  bool isBingo_ = false;       // from the bingo's start to its end, with its mini games
  bool isRewarded_ = false;
  bool isMiniGameSpin_ = false;
  bool isBaseInitialize_ = false;  // not yet, where the machine was entered in a mini game
  bool isMiniGameAfterScatter_ = false, isPlayedScatter_ = false;
  bool isEnterSuperFree_ = false;
  bool noneActDispatchChangeTotalBet_ = false;  // the next change of the bet is the machine's own
};

}  // namespace slots::s1053
