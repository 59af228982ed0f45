/*
 * Holds the values that steer a machine's spin flow and win presentation, from reel rates and
 * delays to popup names. It has no methods: a field that content leaves alone keeps its default,
 * and the constants at the end are shared by all machines. SlotMachine's hit states read the
 * delays, durations and flags by their bare names, so a change here alters their timing without a
 * change to their code. Several delays follow one another in a single win and so add up.
 */
#pragma once
#include "slots/framework/types.h"

namespace slots {

// What content or a constructor decides about a machine, and the names of its common popups.
struct SlotMachineSettings {
  Ref<ReelGroup> reelGroup;                    // the main reels
  std::vector<Ref<MachineItem>> machineItems;  // none: those below it
  MachineItemsStopType machineItemsStopType = MachineItemsStopType::All;

  float defaultReelTimeRate = 1, forceStopReelTimeRate = 1;
  float reelChangeDelay = 0;
  UpdateNextReelType updateNextReelType = UpdateNextReelType::ResultEnd;
  ResetJackpotCoins resetJackpotCoins = ResetJackpotCoins::Idle;
  float AutoSpinInterval = 0.1f, FreeSpinInterval = 0.1f;
  float RESULT_SKIP_DELAY = 0;  // before a win may be skipped

  bool updateSummary = true;
  std::string summary = "GOOD LUCK";  // with {0} for the line bet, if it shows that
  LetterCase summaryLetterCase = LetterCase::Lower;
  bool useLineFormatSummary = false;
  int64_t summaryLines = 1;
  bool showFreespinCounting = true;

  // HitState waits this long before it chooses the kind of win, so it comes on top of the delays
  // of the chosen state.
  float hitDelayTime = 0;
  // The first passes before the signal effect and the popup routine, the second between the start
  // of the symbols' hit and the popup.
  float bigwinDelayTime = 0.3f, bigwinHitDelayTime = 0;
  float jackpotDelayTime = 1, jackpotHitDelayTime = 0;
  // In auto play a short win cuts the hit down to its own duration, but not below the second
  // value. The first is also the time for which each phase of the repeated lines shows.
  float hitAnimationTime = 2, hitAnimationTimeInAuto = 1;
  // Used where no win sound gives a duration, and for the count after a big win or jackpot popup.
  float winCoinDuration = 1.3f;
  float scatterHitDelayTime = 0.5f, scatterHitAnimationTime = 2;
  float linkHitDelayTime = 0.5f, linkHitAnimationTime = 2;
  bool enableScatterOnRow = false;  // only scatters of one row are hit
  int scatterRowIndex = 0;

  // Flags that can be combined. Within a pass the jackpot symbols come first, then the single
  // lines, then all lines together; None turns the repeat off.
  WinningLinesRepeatType repeatWinningLines =
      WinningLinesRepeatType::AllLines | WinningLinesRepeatType::SingleLine;
  // A win whose oriPos is 0 is then still hit and drawn, but the repeat goes on without waiting
  // for it.
  bool skipRepeatWinningSingleLineWithoutPos = false;
  bool ignoreStickySymbolsLineWin = false;
  // Wins of the ignored features are neither hit nor repeated. If no other win is left, HitSymbols
  // ends at once, without its delay.
  PaylineIgnoreType paylineIgnoreType = PaylineIgnoreType::None;
  bool includeFeatureToLineWin = false;
  std::vector<SymbolVisualType> keepVisualTypesWhenHit;

  // A jackpot of a higher grade goes through the big win or normal state instead: with 5, grade 5
  // still gets the jackpot state and grade 6 does not.
  int enabledJackpotGrade = 5;  // the highest with a presentation of its own
  JackpotType jackpotType = JackpotType::Single;
  JackpotWinType jackpotWinType = JackpotWinType::Normal;

  bool changeSymbolsByTotalbet = true;
  bool saveSymbolsBeforeFreespins = true;
  bool saveSymbolsWithValues = false, saveSymbolsWithReels = false;
  float freespinResultDelay = 0.6f;
  bool showTotalFreeSpinBigwin = true;
  float freespinResultBigwinDelay = 0.5f;
  float respinResultDelayForAllSpins = 0.5f;
  bool muteBgmWhenFreeSpinPopupOpens = true, muteBgmWhenExtraPopupOpens = true;

  // A popup that is not of full size shows within the machine's view.
  bool fullSizeBigwinPopup = true, fullSizeJackpotPopup = true, fullSizeFreeGamePopup = true;
  bool fullSizeExtraSpinPopup = true, fullSizeResultWinPopup = true;
  bool fullSizeResultLosePopup = true, fullSizeChoicePopup = true;
  bool useShare = false, useVibrate = false;
  // The player can repeat a special request, so the game goes on without an answer.
  bool canRepeatRequests = false;

  static constexpr std::string_view MACHINE_UI_FORMAT = "MachineUI_{0}_{1}_{2}";
  static constexpr std::string_view DEFAULT_LAYER = "Default";
  static constexpr std::string_view SKIN_EMPTY = "";
  // The first is also the length of the count for a Mini win without a sound of its own.
  static constexpr float MINI_COINSHOWER_DURATION = 5, JACKPOT_COINSHOWER_DURATION = 14;
  static constexpr std::string_view POPUP_NAME_BIGWIN = "CommonBigWinPopup";
  static constexpr std::string_view POPUP_NAME_HUGEWIN = "CommonHugeWinPopup";
  static constexpr std::string_view POPUP_NAME_MEGAWIN = "CommonMegaWinPopup";
  static constexpr std::string_view POPUP_NAME_EPICWIN = "CommonEpicWinPopup";
  static constexpr std::string_view POPUP_NAME_JACKPOT = "CommonJackpotPopup";
  static constexpr std::string_view POPUP_NAME_FREE = "CommonFreeSpinPopup";
  static constexpr std::string_view POPUP_NAME_EXTRA = "CommonExtraSpinPopup";
  static constexpr std::string_view POPUP_NAME_RESULT_WIN = "CommonResultWinPopup";
  static constexpr std::string_view POPUP_NAME_RESULT_LOSE = "CommonResultLosePopup";
  static constexpr std::string_view POPUP_NAME_CHOICE = "ChoicePopup";
  static constexpr std::string_view POPUP_NAME_KENO_WIN = "CommonKenoWinPopup";
  static constexpr std::string_view POPUP_NAME_KENO_MULTIPLE = "CommonKenoMultiplePopup";
  // Only the win grades, the jackpot and the two result popups have a portrait name; the free
  // spin, extra spin, choice and keno popups have none.
  static constexpr std::string_view POPUP_NAME_BIGWIN_PORTRAIT = "CommonBigWinPopup_Portrait";
  static constexpr std::string_view POPUP_NAME_HUGEWIN_PORTRAIT = "CommonHugeWinPopup_Portrait";
  static constexpr std::string_view POPUP_NAME_MEGAWIN_PORTRAIT = "CommonMegaWinPopup_Portrait";
  static constexpr std::string_view POPUP_NAME_EPICWIN_PORTRAIT = "CommonEpicWinPopup_Portrait";
  static constexpr std::string_view POPUP_NAME_JACKPOT_PORTRAIT = "CommonJackpotPopup_Portrait";
  static constexpr std::string_view POPUP_NAME_RESULT_WIN_PORTRAIT =
      "CommonResultWinPopup_Portrait";
  static constexpr std::string_view POPUP_NAME_RESULT_LOSE_PORTRAIT =
      "CommonResultLosePopup_Portrait";
};

}  // namespace slots
