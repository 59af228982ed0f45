/*
 * Declares the machine that runs an extra reel beside the main ones and hosts the offer game
 * through topDollarFeature. The overridden states carry a spin from its start to its hits, and
 * separate routines cover the start and the end of the offers. A decision in the offer game
 * reaches Request as the text "take" or "try", and timeOut_ holds the running time-out of the
 * machine.
 */
#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/machines/1055/top_dollar_feature_1055.h"

namespace slots::s1055 {

// Beside the main reels turns an extra one, whose middle symbol multiplies the lines or starts the
// offer game. Each decision of that game is a special request.
class SlotMachine1055 : public SlotMachine {
  COMPONENT(SlotMachine1055, SlotMachine)
 public:
  // The win of the spin that started the offers is paid with them, also on a later visit.
  static constexpr std::string_view KEY_SLOT_1055_HIT_COINS = "KEY_SLOT_1055_HIT_COINS",
                                    KEY_SLOT_1055_HIT_PEARLS = "KEY_SLOT_1055_HIT_PEARLS",
                                    KEY_SLOT_1055_HIT_TICKETS = "KEY_SLOT_1055_HIT_TICKETS";
  // Indices count from 0, so 1 is the middle one of the three symbols.
  static constexpr int EXTRA_REEL_INDEX = 0, EXTRA_MAIN_SYMBOL_INDEX = 1,
                       EXTRA_MAINSYMBOL_COUNT = 3;
  // The feature reads extras up to index 26, so an offer has at least 27 of them, far above this
  // limit.
  static constexpr int EXTRA_COUNT_TOP_DOLLAR = 4;  // an offer comes with more extras
  static constexpr std::string_view FEATURE_TOP_DOLLAR_START = "TopDollarFeatureStart",
                                    FEATURE_TOP_DOLLAR_END = "TopDollarFeatureEnd";
  // The act that Request gets: the two handlers below pass these texts on unchanged.
  static constexpr std::string_view SPECIAL_REQUEST_TAKE = "take", SPECIAL_REQUEST_TRY = "try";
  static constexpr std::string_view CUSTOM_POPUP_JACKPOT = "JackpotPopup1055";
  static constexpr std::string_view TRIGGER_IDLE = "Idle", TRIGGER_SPIN = "Spin",
                                    TRIGGER_HIT = "Hit", TRIGGER_JACKPOT = "Jackpot",
                                    TRIGGER_LONG_EXTRA = "LongSpin_Extra", TRIGGER_BONUS = "Bonus",
                                    TRIGGER_BONUS_RESULT = "BonusResult",
                                    TRIGGER_SLOT_INTRO = "SlotIntro", TRIGGER_SCATTER = "Scatter";
  // Gives two general entries of the shared enum a meaning for this machine.
  static constexpr SymbolVisualType VISUAL_TYPE_WAIT = SymbolVisualType::Etc1,
                                    VISUAL_TYPE_APPEAR = SymbolVisualType::Etc2;
  // Ids are text, and the number in a name is not the id: EXTRA_SYMBOL_ID_25 is the id "15".
  static constexpr std::array<std::string_view, 5> EXTRA_SYMBOL_ID_UNDER_10{"10", "11", "12", "13",
                                                                            "14"};
  static constexpr std::string_view EXTRA_SYMBOL_ID_25 = "15", EXTRA_SYMBOL_ID_50 = "16",
                                    SYMBOL_ID_BLANK = "9";

  SlotMachine1055();

  Ref<ReelGroup> extraReelGroup;
  Ref<TopDollarFeature1055> topDollarFeature;
  Ref<Animator> machineAnim;
  float longSpinRate = 0.6f;
  float introDelayTime = 0, topDollarEndInterval = 0, topDollarEndDelayTime = 1;
  float timeOutSec = 5;  // until the buttons come back, when no answer does
  Ref<SoundPlayer> bgmRegular, bgmOffer, slotIntroSound;
  Ref<SoundPlayer> extraReelEffectSound, jackpotHitSound, scatterHitSound, scatterAppearSound;
  Ref<SoundPlayer> extraHitSound_10, extraHitSound_25, extraHitSound_50;
  std::vector<Ref<SoundPlayer>> bonusIntroSound;

  bool IsTopDollarFeature() const;
  // Answers yes or no, in spite of its name; it returns no rate.
  bool CalculateZoomRate() const;

  using Base::GetStateBeforeEnd;
  using Base::HitJackpot;
  using Base::StartSpin;
  void SetupPopups() override;
  void UpdateEnableReelGroupList() override;
  // An override hides the base overloads of the same name, so the using declarations above bring
  // them back into view.
  void StartSpin() override;
  void ForceStop() override;
  std::string GetStateBeforeEnd() override;
  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine HitState() override;
  Routine HitJackpotState() override;
  Routine HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                     bool dispatchWinCoins, bool hitSymbols) override;

 private:
  Ref<Symbol> ExtraSymbol() const;
  void SetExtraReelStopInterval();
  void ExtraSpinEndState();
  void SetVisualInExtraLongSpin();
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnExtraReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void OnPaylineDrawAllEvent();
  // A single line is handled just like all lines together, so the win info is dropped.
  void OnPaylineDrawEvent(const SpinResult::WinInfo&) { OnPaylineDrawAllEvent(); }

  Routine TopDollarFeatureStart();
  Routine TopDollarFeatureEnd();
  Routine EarnCoinBeforeTopDollarFeature();
  void DisableSpinButton();
  // Takes no arguments, to fit the feature's argument-free request event.
  void OnRequestTakeOffer() { Request(SPECIAL_REQUEST_TAKE); }
  void OnRequestTryAgain() { Request(SPECIAL_REQUEST_TRY); }
  void Request(std::string_view act);
  Routine OnResponseWait();
  void OnResponseTryAgain(const SpecialData& specialData);

  Ref<BaseReel> extraReel;
  // Starts on null, because the reel group is not known yet when the member is constructed.
  ReelGroupHelper extraReelGroupHelper{nullptr};
  int64_t topDollarWinCoins = 0;  // of the offer that was taken
  // Kept so that a running time-out can be stopped.
  RoutineHandle timeOut_;
};

}  // namespace slots::s1055
