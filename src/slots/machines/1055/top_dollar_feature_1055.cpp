/*
 * Runs the offer game from the first board to the paid result. OnUpdateInfo reads a board from the
 * extras, chooses the tiles and starts the shuffle, which reveals them and then waits for a
 * decision or, at the last offer, takes it. Decisions leave as events; a further board comes in
 * through OnUpdateInfo, and OnResult plays the card, the wheel and the result popup. SelectTiles
 * fills selectTopDollars, which both the reveal and the result read, so a board must have been
 * read before OnResult.
 */
#include "slots/machines/1055/top_dollar_feature_1055.h"

#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1055 {
namespace {

using Feature = TopDollarFeature1055;

// Markers stand for a tile and not an amount, so they must be recognised before any factor is
// applied.
bool IsMarker(int64_t value) {
  return value == Feature::CARD_INDEX || value == Feature::WHEEL_INDEX;
}

// Gives null when the offer has no such tile, which lets the result steps skip themselves.
Ref<TopDollar1055> TileOfKind(const Tiles& tiles, TopDollar1055::Kind kind) {
  auto found = std::ranges::find_if(tiles, [&](const auto& tile) { return tile->kind == kind; });
  return found == tiles.end() ? nullptr : *found;
}

}  // namespace

FIELDS(TopDollarFeature1055, anim, jackpotAnim, vantryTooltip, infoUI, topDollarObjects,
       cardPickPopup, wheelPopup, resultPopup, tryButton, takeButton, bestPlayTakeOffer,
       bestPlayTryAgain, flashTime, flashIntroTime, endSuffleTime, flashEndDelayTime,
       dollarOpenInterval, bestPlayDelayTime, lastOfferResultInterval, vantryTooltipDelayTime,
       cardPickResultTime, wheelResultTime, upgradeTime, takeTime, dollarRestoreTime,
       responseWaitTime, responseWaitCount, suffleResultSound, bestPlaySound, takeOfferSound,
       wheelResultSound, resultPopupSound, bestPlayOfferSounds, waitSounds, offerSounds)
METHODS(TopDollarFeature1055, OnIntro)

void TopDollarFeature1055::OnCreated() {
  takeButton->onClick.Add(this, &TopDollarFeature1055::OnClickedTakeOffer);
  tryButton->onClick.Add(this, &TopDollarFeature1055::OnClickedTryAgain);
  // Nothing can be decided before an offer is revealed; AwaitDecision turns the buttons on.
  takeButton->interactable = tryButton->interactable = false;
}

void TopDollarFeature1055::JackpotHit(bool enable) {
  jackpotAnim->SetBool(TRIGGER_JACKPOT_HIT, enable);
}
void TopDollarFeature1055::OnTriggerSlotIntro() { anim->SetTrigger(TRIGGER_SLOT_INTRO); }

// --- an offer

void TopDollarFeature1055::Initialize(const SlotMachineInfo& info, bool automatic) {
  isAuto = automatic;
  isOffering_ = true;
  ResultEnd = false;
  SetOnlyTrigger(anim, TRIGGER_BONUS_INTRO);
  jackpotAnim->SetTrigger(TRIGGER_BONUS_INTRO);
  infoUI->SetTriggerIntro();
  // False reads the extras of the spin and lets the shuffle begin with the intro flashes.
  OnUpdateInfo(info, false);
}

void TopDollarFeature1055::OnUpdateInfo(const SlotMachineInfo& info, bool special) {
  // The old shuffle must end before its tiles are reset, or two routines would drive the same
  // board.
  StopOffer();
  UpdateInfo(info, special);
  SelectTiles();  // now, since the answer to a repeated request may take the offer before it shows
  shuffle_ = StartRoutine(OnSuffle(!special));
}

// An answer may come late, when its time-out has given the buttons back.
void TopDollarFeature1055::StopOffer() {
  shuffle_.Stop();
  // The reminders run as a routine of their own, so stopping the shuffle does not end them.
  reminders_.Stop();
  HideChoices();
}

void TopDollarFeature1055::HideChoices() {
  OnEnableTryButton(false);
  OnEnableTakeButton(false);
  SetShown(bestPlayTakeOffer, false);
  SetShown(bestPlayTryAgain, false);
}

void TopDollarFeature1055::UpdateInfo(const SlotMachineInfo& info, bool special) {
  Extras extras = special ? SpecialExtras(info) : SpinExtras(info);
  // The highest index read is 26, so 27 extras are required before the first read.
  extras.Require(EXTRA_INDEX_ERROR + 1);
  // An amount of 100 becomes 500, while 555 and 666 pass unchanged.
  auto shown = [](int64_t value) { return IsMarker(value) ? value : value * DP_LINE_VALUE; };

  std::vector<int64_t> board;
  for (int value : extras.Ints(EXTRA_INDEX_TOP_BATCH, EXTRA_COUNT_TOP_BATCH)) {
    // The board grows by one per tile, so its size is the index of the next tile. The reset comes
    // first, as it clears the selection left by the previous offer.
    TopDollar1055& tile = *topDollarObjects.at(board.size());
    tile.ResetAllTrigger();
    tile.SetValue(board.emplace_back(shown(value)));
  }
  selectInfos.clear();
  // Zeros are unused places: 20, 555, 0, 0 becomes 100, 555.
  for (int value : extras.Ints(EXTRA_INDEX_TOP_SELECT, EXTRA_COUNT_TOP_SELECT))
    if (value != 0) selectInfos.push_back(shown(value));
  cardValues.clear();
  // No marker test here: each card value is an amount and gets the factor.
  for (int value : extras.Ints(EXTRA_INDEX_CARD_PICK, EXTRA_COUNT_CARD_PICK))
    cardValues.push_back(value * DP_LINE_VALUE);
  // Taken as it comes, without the factor of the tile values.
  totalWinCoins = extras.At(EXTRA_INDEX_TOP_WINCOINS);
  // The count later picks sounds and panel states, so it is held within 0 to 4.
  offerCount = std::clamp(extras.Int(EXTRA_INDEX_OFFER_COUNT), 0, OFFER_MAX_COUNT);
  wheelMultiValue = extras.Int(EXTRA_INDEX_WHEEL);
  isBestPlay = extras.At(EXTRA_INDEX_BEST_PLAY) != 0;

  auto listed = [](const auto& values) { return LudraExtensions::ToEachString(values, ", "); };
  LogDebug("UpdateInfo(special : {0})", special);
  LogDebug(
      "DPValue = {0}\nSelectValue = {1}\nwincoins = {2}\nOfferCount = {3}\n Card Pick = {4}"
      "\nWheelValue = {5}\nisBestPlay = {6}\nErrorFlag = {7}\nMultipleValueToWinCoins = {8}",
      listed(board), listed(selectInfos), totalWinCoins, offerCount, listed(cardValues),
      wheelMultiValue, isBestPlay, extras.At(EXTRA_INDEX_ERROR),
      totalWinCoins / std::max<int64_t>(info.CurrentTotalBet(), 1));
}

// One offer from shuffle to decision, with the intro flashes only for the first board of a game.
Routine TopDollarFeature1055::OnSuffle(bool init) {
  enableVantryToolTip = true;
  anim->SetInteger(TRIGGER_PICK, 0);
  infoUI->SetTriggerOffer(offerCount);
  anim->SetTrigger(offerCount < OFFER_MAX_COUNT ? TRIGGER_SHUFFLE : TRIGGER_SHUFFLE_LAST);
  if (init) co_await OnFlashFeatureIntro();
  // Returns when the timer started by EndShuffle has cleared onFlash.
  co_await OnFlash();
  co_await Seconds(flashEndDelayTime);

  // Walks a copy, so a change of selectTopDollars during the waits cannot disturb the loop. Pick
  // goes from 0 to the number of tiles revealed so far.
  for (int revealed = 0; Ref<TopDollar1055> tile : Tiles(selectTopDollars)) {
    Play(suffleResultSound);
    tile->OnSelected();
    infoUI->SetCurrentOffer(tile->DirectPay(), tile->kind);
    anim->SetInteger(TRIGGER_PICK, ++revealed);
    co_await Seconds(dollarOpenInterval);
  }
  // Offers 0 to 3 wait for the player. Offer 4 goes on and is taken through the same path as a
  // click.
  if (offerCount < OFFER_MAX_COUNT) co_return co_await AwaitDecision();
  co_await Seconds(lastOfferResultInterval);
  OnClickedTakeOffer();
}

// The server names values; of several tiles with one value, any may light up.
void TopDollarFeature1055::SelectTiles() {
  using enum TopDollar1055::Kind;
  selectTopDollars.clear();
  for (int64_t value : selectInfos) {
    Tiles fitting;
    // CollectValue refuses tiles that are already selected, so the value 100 named twice lights
    // two different tiles of 100.
    for (const Ref<TopDollar1055>& tile : topDollarObjects)
      if (IsMarker(value) ? tile->kind == (value == CARD_INDEX ? CardPick : Wheel)
                          : tile->CollectValue(value))
        fitting.push_back(tile);
    // Marks the drawn tile at once, before the next value is matched. A value without a fitting
    // tile is logged and left out.
    if (auto* tile = DrawOne(fitting))
      selectTopDollars.emplace_back(*tile)->OnSelectedReady();
    else
      LogWarning(Format(" -- Not Found {0} value Dollars", value));
  }
  // Low values are revealed first, with card and wheel placed by their markers: 1000, 555, 100
  // comes out as 100, card, 1000.
  std::ranges::stable_sort(selectTopDollars, {},
                           [](const auto& tile) { return tile->DirectPay(); });
}

// --- the decision

Routine TopDollarFeature1055::AwaitDecision() {
  // The buttons must be on before the hint is considered, because IsBestPlayCondition checks them.
  OnEnableTryButton(true);
  OnEnableTakeButton(true);
  // Runs beside this routine, so the reminder sounds do not hold up the hint.
  reminders_ = StartRoutine(OnWaitResponseUserInput());
  co_await Seconds(bestPlayDelayTime);
  // Checked after the delay, since the player may have clicked meanwhile; EndDecision does not
  // stop this routine, but the disabled buttons keep the hint away.
  if (IsBestPlayCondition()) {
    SetShown(isBestPlay ? bestPlayTakeOffer : bestPlayTryAgain, true);
    if (isBestPlay) Play(bestPlaySound);
  }
  if (isAuto) co_await OnVantryTooltip();
}

// An offer with a card or a wheel gets no hint, and neither does the last one, where there is no
// choice.
bool TopDollarFeature1055::IsBestPlayCondition() const {
  return std::ranges::none_of(selectInfos, IsMarker) && offerCount != OFFER_MAX_COUNT &&
         takeButton->interactable && tryButton->interactable;
}

Routine TopDollarFeature1055::OnWaitResponseUserInput() {
  co_await NextFrame();
  // With the default times a sound plays after about 6, 12 and 18 seconds, and then the reminders
  // fall silent.
  for (int i = 0; i < responseWaitCount; ++i) {
    co_await Seconds(responseWaitTime);
    PlayAny(waitSounds);
  }
}

Routine TopDollarFeature1055::OnVantryTooltip() {
  co_await Seconds(vantryTooltipDelayTime);
  // A decision during the long wait clears the flag, and the tooltip then stays closed.
  if (enableVantryToolTip) Reactivate(vantryTooltip->object);
}

void TopDollarFeature1055::OnClickedTakeOffer() {
  LogDebug("OnClickedTakeOffer");
  // Ends the decision before the event goes out, so the buttons are already off while its
  // listeners run.
  EndDecision();
  if (isBestPlay) PlayAny(bestPlayOfferSounds);
  OnRequestTakeOffer();
}

void TopDollarFeature1055::OnClickedTryAgain() {
  LogDebug("OnClickedTryAgain");
  EndDecision();
  // Raised before the request, so that its listeners have reset before another board is asked for.
  OnResetAllTrigger();
  OnRequestTryAgain();
}

void TopDollarFeature1055::EndDecision() {
  reminders_.Stop();
  StopSounds(waitSounds);
  HideChoices();
  // The tooltip is only started in automatic play. Clearing the flag stops one that is still
  // waiting, and the trigger closes one that is open.
  if (!isAuto) return;
  enableVantryToolTip = false;
  LogDebug("OffVantryTooltip");
  if (vantryTooltip->IsActive()) vantryTooltip->SetTrigger("Close");
}

void TopDollarFeature1055::OnTimeoutUpdate() {
  LogInfo("!!------TimeOut");
  // At the last offer only the take button comes back, as no further offer can be asked for.
  if (offerCount != OFFER_MAX_COUNT) OnEnableTryButton(true);
  OnEnableTakeButton(true);
}

void TopDollarFeature1055::EnableButton(Button& button, bool enable) {
  // The animator is optional; a button without one only changes its interactable state.
  if (auto animator = button.GetComponent<Animator>()) animator->SetBool(TRIGGER_SELECT, enable);
  button.interactable = enable;
}

// --- flashes

Routine TopDollarFeature1055::OnFlash() {
  OnShuffleSoundPlay();
  // The timer runs beside the loop: 2 seconds with a flash each 0.1 seconds gives about 20
  // flashes.
  EndShuffle();
  onFlash = true;
  // No tile has index -1, so the first draw may hit any of them.
  for (int index = -1; onFlash;) {
    index = GetRandomIndex(index);
    topDollarObjects.at(index)->OnFlash();
    co_await Seconds(flashTime);
  }
}

RoutineHandle TopDollarFeature1055::EndShuffle() {
  return After(endSuffleTime, [this] { onFlash = false; });
}

void TopDollarFeature1055::OnShuffleSoundPlay() {
  // The upper bound is exclusive, so each offer chooses between its two sounds: offer 3 plays item
  // 6 or 7.
  Play(ItemAt(offerSounds, 2 * offerCount + RandomInt(0, 2)));
}

// Draws again while the index repeats, so that a different tile flashes each time. The bound keeps
// the loop finite; if it is reached, the same tile flashes again.
int TopDollarFeature1055::GetRandomIndex(int previous) const {
  for (int draws = 0; draws <= WHILE_BREAK_COUNT + 1; ++draws)
    if (int index = RandomInt(0, EXTRA_COUNT_TOP_BATCH); index != previous) return index;
  LogWarning("GetRandomIndex in while count > break count");
  return previous;
}

Routine TopDollarFeature1055::OnFlashFeatureIntro() {
  return FlashRows(4, &TopDollar1055::OnFlashIntro, flashIntroTime);
}

// With the default interval this takes 3 × 4 × 0.1 plus 4 × 4 × 0.05 seconds, 2 in all.
Routine TopDollarFeature1055::OnFlashSlotIntro() {
  co_await FlashRows(3, &TopDollar1055::OnFlashIntro, flashIntroTime);
  co_await FlashRows(4, &TopDollar1055::OnFlash, flashIntroTime / 2);
}

Routine TopDollarFeature1055::FlashRows(int passes, void (TopDollar1055::*flash)(),
                                        float interval) {
  // Each pass goes from the last row, 12 / 3 - 1 = 3, to row 0. The row comes from the tile's kind
  // and not from its place in the list: Dollar_4 is 6, so row 2.
  for (int pass = 0; pass < passes; ++pass)
    for (int row = EXTRA_COUNT_TOP_BATCH / topDollarLineValue - 1; row >= 0; --row) {
      for (const Ref<TopDollar1055>& tile : topDollarObjects)
        if (static_cast<int>(tile->kind) / topDollarLineValue == row) ((*tile).*flash)();
      co_await Seconds(interval);
    }
}

// --- the offer that was taken

void TopDollarFeature1055::OnResult() {
  LogDebug("OnResult");
  isOffering_ = false;
  // The answer may arrive while the offer is still being revealed, so the shuffle is stopped
  // before the result plays.
  StopOffer();
  StartRoutine(ResultSequence());
}

Routine TopDollarFeature1055::ResultSequence() {
  // The card goes first, because the wheel multiplies the prize that the card tile has by then.
  co_await ResultCard();
  co_await ResultWheel();
  Play(takeOfferSound);
  for (const Ref<TopDollar1055>& tile : selectTopDollars) tile->OnTake();
  co_await Seconds(takeTime);
  resultPopup->object->SetActive(true);
  Play(resultPopupSound);
  co_await resultPopup->OnPlay(selectTopDollars, totalWinCoins);
  // Set only when the popup has finished; from here on Describe no longer lists the board.
  ResultEnd = true;
  anim->SetTrigger(TRIGGER_BONUS_OUTRO);
  jackpotAnim->SetTrigger(TRIGGER_BONUS_OUTRO);
  infoUI->SetTriggerOutro();
}

Routine TopDollarFeature1055::ResultCard() {
  Ref<TopDollar1055> card = TileOfKind(selectTopDollars, TopDollar1055::Kind::CardPick);
  if (!card) co_return;
  cardPickPopup->object->SetActive(true);
  co_await cardPickPopup->OnPlay(cardValues);
  // The first card value is the prize; the popup gets all three.
  card->OnCardResult(cardValues.front());
  co_await Seconds(cardPickResultTime);
}

Routine TopDollarFeature1055::ResultWheel() {
  Ref<TopDollar1055> wheel = TileOfKind(selectTopDollars, TopDollar1055::Kind::Wheel);
  if (!wheel) co_return;
  wheelPopup->object->SetActive(true);
  co_await wheelPopup->OnPlay(wheelMultiValue);
  wheel->OnWheelResult(wheelMultiValue);
  co_await Seconds(wheelResultTime);
  Play(wheelResultSound);
  // The popup gets the upgrade as a callback. With a wheel of 3, a tile of 100 becomes 300, and
  // OnUpgrade skips the wheel tile itself.
  co_await wheelPopup->OnResult(selectTopDollars, wheelMultiValue,
                                [this](TopDollar1055& tile) { tile.OnUpgrade(wheelMultiValue); });
  co_await Seconds(upgradeTime);
}

void TopDollarFeature1055::RestoreCreditValue() {
  for (const Ref<TopDollar1055>& tile : selectTopDollars) tile->RestoreValue(dollarRestoreTime);
}

void TopDollarFeature1055::Describe(Description& out) {
  out.HideChildren();
  if (cardValues.empty() || ResultEnd) return;  // no game runs
  // Twelve tiles at three in a row give four rows, and each tile finds its row by its kind.
  Description::Rows rows(topDollarObjects.size() / topDollarLineValue);
  for (const Ref<TopDollar1055>& tile : topDollarObjects)
    rows.at(static_cast<size_t>(tile->kind) / topDollarLineValue).push_back(tile->InWords());
  out.Grid(rows);
  out.Label(takeButton, "Accept the offer");
  out.Label(tryButton, "Try again");
  if (bestPlayTakeOffer->IsActive()) out.Hint(takeButton, "best play");
  if (bestPlayTryAgain->IsActive()) out.Hint(tryButton, "best play");
}

}  // namespace slots::s1055
