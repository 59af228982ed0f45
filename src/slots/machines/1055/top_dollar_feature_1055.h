/*
 * Declares the offer game, its timings and the layout of the extras it reads. Initialize starts a
 * game with the first board, OnUpdateInfo brings each further one, and OnResult plays the offer
 * that was taken. The player's choices leave through the request events, so whoever handles them
 * has to come back with one of these calls, or with OnTimeoutUpdate to give the buttons back.
 */
#pragma once
#include "slots/machines/1055/prize_views_1055.h"

namespace slots::s1055 {

// The offer game: some of twelve tiles light up, and the player takes them or asks for others. The
// last of five offers is taken for him.
class TopDollarFeature1055 : public Component, public Describable {
  COMPONENT(TopDollarFeature1055, Component)
 public:
  using RequestEvent = Event<>;

  static constexpr std::string_view TRIGGER_BONUS_INTRO = "BonusIntro",
                                    TRIGGER_BONUS_OUTRO = "BonusOutro", TRIGGER_SHUFFLE = "Shuffle",
                                    TRIGGER_SHUFFLE_LAST = "Shuffle_Last",
                                    TRIGGER_SELECT = "Select", TRIGGER_SLOT_INTRO = "SlotIntro",
                                    TRIGGER_PICK = "Pick", TRIGGER_JACKPOT_HIT = "Jackpot";
  // The blocks of extras follow each other without gaps: tiles at 3 to 14, selected values at 15
  // to 18, cards at 21 to 23. A change of one count moves all that follow.
  static constexpr int EXTRA_INDEX_TOP_BATCH = 3, EXTRA_COUNT_TOP_BATCH = 12;
  static constexpr int EXTRA_INDEX_TOP_SELECT = 15, EXTRA_COUNT_TOP_SELECT = 4;
  static constexpr int EXTRA_INDEX_TOP_WINCOINS = 19, EXTRA_INDEX_OFFER_COUNT = 20;
  static constexpr int EXTRA_INDEX_CARD_PICK = 21, EXTRA_COUNT_CARD_PICK = 3;
  static constexpr int EXTRA_INDEX_WHEEL = 24, EXTRA_INDEX_BEST_PLAY = 25, EXTRA_INDEX_ERROR = 26;
  // Compared with the raw value, before the factor below is applied.
  static constexpr int64_t CARD_INDEX = 555, WHEEL_INDEX = 666;  // in place of a value
  static constexpr int64_t DP_LINE_VALUE = 5;                    // the factor of all other values
  // The highest index and not the number of offers: 0 to 4 makes five, which must agree with
  // MAX_OFFER_COUNT of the panel.
  static constexpr int OFFER_MAX_COUNT = 4;                      // offers count from 0
  // Bounds the redraws when a random tile must differ from the previous one.
  static constexpr int WHILE_BREAK_COUNT = 1000;
  static constexpr int topDollarLineValue = 3;  // tiles in a row

  // The take event also goes out without a click, when the last offer is taken for the player.
  RequestEvent OnRequestTakeOffer, OnRequestTryAgain, OnResetAllTrigger;

  Ref<Animator> anim, jackpotAnim, vantryTooltip;
  Ref<TopDollarInfoUI1055> infoUI;
  // Needs at least twelve entries, since each board writes twelve values by position.
  Tiles topDollarObjects;
  Ref<CardPick1055> cardPickPopup;
  Ref<Wheel1055> wheelPopup;
  Ref<TopDollarResultPopup1055> resultPopup;
  Ref<Button> tryButton, takeButton;
  Ref<SceneObject> bestPlayTakeOffer, bestPlayTryAgain;
  float flashTime = 0.1f, flashIntroTime = 0.1f, endSuffleTime = 2, flashEndDelayTime = 0.3f;
  float dollarOpenInterval = 0.6f, bestPlayDelayTime = 0.3f, lastOfferResultInterval = 1;
  float vantryTooltipDelayTime = 10;
  float cardPickResultTime = 1, wheelResultTime = 0.5f, upgradeTime = 1, takeTime = 1;
  float dollarRestoreTime = 1;
  // Pause before each reminder sound; responseWaitCount limits how many are played.
  float responseWaitTime = 6;
  int responseWaitCount = 3;
  Ref<SoundPlayer> suffleResultSound, bestPlaySound, takeOfferSound, wheelResultSound,
      resultPopupSound;
  std::vector<Ref<SoundPlayer>> bestPlayOfferSounds, waitSounds;
  // Item 2 × offer and the one after it belong to an offer, so five offers use ten entries.
  std::vector<Ref<SoundPlayer>> offerSounds;  // two for each offer

  // False from Initialize until the result popup has finished, so it can be polled for the end of
  // the game.
  bool ResultEnd = false;
  int offerCount = 0;
  Tiles selectTopDollars;  // in the order in which they are revealed

  void Initialize(const SlotMachineInfo& info, bool automatic);
  void OnUpdateInfo(const SlotMachineInfo& info, bool special);
  void OnResult();
  // Only gives the buttons back; the board and the selected tiles stay as they are.
  void OnTimeoutUpdate();
  // Counts the dollar tiles of the offer back from their multiplied values to the offered ones.
  void RestoreCreditValue();
  void JackpotHit(bool enable);
  void SetInfoUIScatterHit() { infoUI->SetTriggerScatterHit(); }
  void OnTriggerSlotIntro();
  void OnIntro() { StartRoutine(OnFlashSlotIntro()); }
  void OnClickedTakeOffer();
  void OnClickedTryAgain();
  bool IsBestPlayCondition() const;
  bool IsOffering() const { return isOffering_; }  // from its start until an offer has been taken
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void UpdateInfo(const SlotMachineInfo& info, bool special);
  Routine OnSuffle(bool init);
  void SelectTiles();
  Routine AwaitDecision();
  void EndDecision();
  void StopOffer();
  void HideChoices();
  void OnEnableTryButton(bool enable) { EnableButton(*tryButton, enable); }
  void OnEnableTakeButton(bool enable) { EnableButton(*takeButton, enable); }
  static void EnableButton(Button& button, bool enable);
  Routine OnWaitResponseUserInput();
  Routine OnVantryTooltip();

  Routine OnFlash();
  RoutineHandle EndShuffle();
  Routine OnFlashFeatureIntro();
  Routine OnFlashSlotIntro();
  // Taking the flash as a member pointer lets both kinds of flash share one row order.
  Routine FlashRows(int passes, void (TopDollar1055::*flash)(), float interval);
  void OnShuffleSoundPlay();
  int GetRandomIndex(int previous) const;

  Routine ResultSequence();
  Routine ResultCard();
  Routine ResultWheel();

  // selectInfos holds markers and amounts with the factor applied, but no zeros. cardValues is
  // empty until the first board, which Describe takes as no game.
  std::vector<int64_t> selectInfos, cardValues;
  int64_t totalWinCoins = 0, wheelMultiValue = 0;
  bool isBestPlay = false;  // taking this offer is
  // onFlash keeps the shuffle loop going until its timer clears it.
  bool isAuto = false, onFlash = true, enableVantryToolTip = false;
  bool isOffering_ = false;
  // Both routines can outlast an offer, so they are stopped before a new board or the result.
  RoutineHandle shuffle_, reminders_;
};

}  // namespace slots::s1055
