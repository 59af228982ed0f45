/*
 * Drives the numbers and animations of the tiles and sums up the revealed ones on the panel. A
 * tile is reset and given a value, may be selected, and may then get a result or an upgrade.
 * DPvalue follows these changes while originalValue keeps the offered amount. The panel needs
 * SetTriggerOffer before the first SetCurrentOffer of an offer, as that clears the sum and the
 * flags.
 */
#include "slots/machines/1055/top_dollar_1055.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1055 {

FIELDS(TopDollar1055, kind, anim, valueText, takeFX, kiloStartingPoint)
METHODS(TopDollar1055, SetValue, OnReset)
FIELDS(TopDollarInfoUI1055, currentOffer, leftOffer, anim, infoImage, textSprite, textAnimTime)
METHODS(TopDollarInfoUI1055, SetState, SetTriggerScatterHit)

// --- a tile

void TopDollar1055::SetDirectPay(int64_t value) {
  DPvalue = value;
  SetNumber(valueText, value, {.useComma = false}, 0);
}

// Unlike SetDirectPay, also records the value that RestoreValue goes back to.
void TopDollar1055::SetValue(int64_t value) {
  SetDirectPay(value);
  originalValue = value;
}

void TopDollar1055::ShowText(std::string text) {
  if (valueText) valueText->text = std::move(text);
}

std::string TopDollar1055::GetRewardTextValue() const { return valueText ? valueText->text : ""; }

// Stars mark a revealed tile: a revealed card with the result 500 reads "*Card 500*" if Say leaves
// the word as it is. A dollar tile without text reads "$".
std::string TopDollar1055::InWords() const {
  std::string words = IsDollar() ? GetRewardTextValue() : kind == Kind::Wheel ? "Wheel" : "Card";
  words = words.empty() ? "$" : Say(words);
  if (hasResult_) words += " " + GetRewardTextValue();
  return isRevealed_ ? "*" + words + "*" : words;
}

void TopDollar1055::ResetAllTrigger() {
  SetOnlyTrigger(anim, "Idle");
  IsSelected = isRevealed_ = hasResult_ = false;
}

void TopDollar1055::OnFlash() { anim->SetTrigger("Flash"); }
void TopDollar1055::OnFlashIntro() { anim->SetTrigger("FlashIntro"); }

void TopDollar1055::OnSelected() {
  isRevealed_ = true;
  anim->SetTrigger("Select");
}

void TopDollar1055::OnTake() {
  anim->SetTrigger("Take");
  takeFX->SetActive(true);
}

// Replaces the marker 555 in DPvalue with the prize, so that a later upgrade multiplies the prize.
void TopDollar1055::OnCardResult(int64_t value) {
  hasResult_ = true;
  SetDirectPay(value);
  anim->SetTrigger("Result");
}

// Changes only the text, 3 giving "3x"; DPvalue keeps the marker.
void TopDollar1055::OnWheelResult(int64_t value) {
  hasResult_ = true;
  ShowText(Format(WHEEL_TEXT_FORMAT, value));
  anim->SetTrigger("Result");
}

void TopDollar1055::OnUpgrade(int64_t mul) {
  if (kind == Kind::Wheel) return;
  SetDirectPay(SafeProduct(mul, DPvalue));
  // The card's full number, just written by SetDirectPay, gives way to the short form.
  if (kind == Kind::CardPick)
    ShowText(StringUtils::ToKMB(DPvalue, {.kiloStartingPoint = kiloStartingPoint}));
  anim->SetTrigger("Upgrade");
}

// Card and wheel are left out, since their originalValue is a marker and no amount. A tile raised
// from 500 to 1500 shows 1500 and then runs back to 500, while DPvalue is 500 at once.
void TopDollar1055::RestoreValue(float time) {
  if (!IsDollar() || DPvalue == originalValue) return;
  SetDirectPay(DPvalue);
  SetNumber(valueText, originalValue, {.useComma = false}, time);
  DPvalue = originalValue;
}

// --- the panel

void TopDollarInfoUI1055::SetState(int index) {
  state_ = static_cast<State>(index);
  infoImage->sprite = ItemAt(textSprite, index);
}

void TopDollarInfoUI1055::SetTriggerIntro() {
  Show(State::Intro);
  anim->SetTrigger("BonusIntro");
  currentOffer->text.clear();
  leftOffer->text.clear();
}

void TopDollarInfoUI1055::SetTriggerOffer(int offer) {
  totalWinCoins = 0;
  cardSelected = wheelSelected = false;
  // Offers count from 0: offer 0 shows Offer_1 with 4 left, offer 4 shows Offer_5 with 0 left.
  SetState(static_cast<int>(State::Offer_1) + offer);
  anim->SetTrigger("Shuffle");
  SetNumber(currentOffer, 0, {}, 0);
  leftOffer->text = std::to_string(MAX_OFFER_COUNT - offer - 1);
}

// Card and wheel come with markers as their value, so they set a flag and add nothing.
void TopDollarInfoUI1055::SetCurrentOffer(int64_t value, TopDollar1055::Kind kind) {
  if (kind == TopDollar1055::Kind::CardPick)
    cardSelected = true;
  else if (kind == TopDollar1055::Kind::Wheel)
    wheelSelected = true;
  else
    totalWinCoins += value;

  // With no sum yet, a card shows "C" and a card with a wheel "W", while a wheel alone leaves the
  // text. A sum of 400 with either of them shows "400U".
  if (totalWinCoins == 0) {
    if (cardSelected) currentOffer->text = wheelSelected ? TEXT_CARD_WHEEL : TEXT_CARD;
  } else if (cardSelected || wheelSelected) {
    SetNumber(currentOffer, totalWinCoins, {.useComma = false, .suffix = std::string(TEXT_ARRAOW)},
              0);
  } else {
    SetNumber(currentOffer, totalWinCoins, {}, textAnimTime);
  }
}

void TopDollarInfoUI1055::SetTriggerOutro() {
  Show(State::Outro);
  anim->SetTrigger("BonusOutro");
}

void TopDollarInfoUI1055::Describe(Description& out) {
  out.HideChildren();
  if (state_ < State::Offer_1 || state_ > State::Offer_5) return;
  out.Line(Format("Offer {0} of {1}: {2}{3}{4}", static_cast<int>(state_), MAX_OFFER_COUNT,
                  totalWinCoins, cardSelected ? " (+ a card)" : "",
                  wheelSelected ? ", times the wheel" : ""));
}

}  // namespace slots::s1055
