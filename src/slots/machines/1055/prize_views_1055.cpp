/*
 * Plays the views that follow an accepted offer: a pick among cards, a wheel whose multiplier
 * flies to the won tiles, and a popup with the rewards and the total. The routines clear a flag
 * and then sleep until a callback such as OnClosed or OnReadyToSpin sets it, so a signal that
 * comes before the routine starts is lost. The views hide their own object when they are done, but
 * do not show it themselves.
 */
#include "slots/machines/1055/prize_views_1055.h"

#include "engine/content/word_table.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1055 {

using Kind = TopDollar1055::Kind;

FIELDS(CardPick1055::CardInfo, button, value)
FIELDS(CardPick1055, anim, cardInfo, cardClickedSound, cardAllOpenSound, cardOutroSound,
       cardIntroSound, cardShowSound)
METHODS(CardPick1055, OnClickedBtn, OnClosed, OnSoundCardAllOpen, OnSoundCardOutro,
        OnSoundCardIntro, OnSoundCardShow)
FIELDS(WheelWin1055, anim, mulObjects)
FIELDS(Wheel1055, wheel, anim, multiOrders, wheelWinTemplate, winRoot, spinDuration, spinSpeed,
       resultDuration, wheelUpgradeTime, wheelOpenSound, wheelSpinSound, WheelShowSound)
METHODS(Wheel1055, OnReadyToSpin, OnSoundIntro, OnClose)
FIELDS(TopDollarResultPopup1055::Bonus, bonusObject, valueText)
FIELDS(TopDollarResultPopup1055, anim, winCoinText, winCoinDuration, card, dollars,
       kiloStartingPoint)
METHODS(TopDollarResultPopup1055, OnClose)

// --- the card pick

Routine CardPick1055::OnPlay(std::vector<int64_t> cardValues) {
  isClosed = false;
  picked_.reset();
  // 0 stands for no pick, which is why OnClickedBtn sends the index plus one.
  anim->SetInteger(TRIGGER_PICK, 0);
  cardValuesBuffer.clear();
  for (int64_t value : cardValues) cardValuesBuffer.push_back(std::to_string(value));
  for (const CardInfo& card : cardInfo) card.button->interactable = true;
  co_await Until([this] { return isClosed; });
  object->SetActive(false);
}

void CardPick1055::OnClickedBtn(int index) {
  LogDebug("OnClickedBtn = {0}", index);
  picked_ = index;
  // The picked card takes value 0 and the others take the rest in order: with three cards and
  // index 1, the cards show values 1, 0 and 2. There must be at least as many values as cards, or
  // at() throws.
  size_t other = 1;
  for (int i = 0; const CardInfo& card : cardInfo) {
    card.value->text = cardValuesBuffer.at(i++ == index ? 0 : other++);
    // All cards are locked on the first click, so a second one cannot deal the values anew. OnPlay
    // unlocks them.
    card.button->interactable = false;
  }
  Play(cardClickedSound);
  anim->SetInteger(TRIGGER_PICK, index + 1);
}

void CardPick1055::OnSoundCardAllOpen() { Play(cardAllOpenSound); }
void CardPick1055::OnSoundCardOutro() { Play(cardOutroSound); }
void CardPick1055::OnSoundCardIntro() { Play(cardIntroSound); }
void CardPick1055::OnSoundCardShow() { Play(cardShowSound); }

void CardPick1055::Describe(Description& out) {
  out.HideChildren();
  out.Line("Pick a card");
  for (int i = 0; const CardInfo& card : cardInfo) {
    std::string words = Format("Card {0}", i + 1);
    // Values are left out until a card is picked, since the texts are not reset by OnPlay and may
    // still hold those of the last game.
    if (picked_) words += ": " + card.value->text + (picked_ == i ? " (yours)" : "");
    out.Label(card.button, words);
    ++i;
  }
}

// --- the wheel

void WheelWin1055::SetActiveMultiplierObject(int64_t mul) {
  // The index is the multiplier's place in mulIndexes, not its value: 5 gives 0 and 7 gives 3. A
  // multiplier that is not listed gives -1.
  auto found = std::ranges::find(mulIndexes, mul);
  int64_t index = found == mulIndexes.end() ? -1 : found - mulIndexes.begin();
  ShowOnly(mulObjects, index);
  LogDebug("WheelWin : mul {0}, index {1}", mul, index);
}

// Has to come before OnPlay, which reads TargetDollar to choose the path.
void WheelWin1055::Active(int64_t mul, Ref<TopDollar1055> targetDollar) {
  SetActiveMultiplierObject(mul);
  TargetDollar = targetDollar;
}

// The tile's place selects the flight's path.
void WheelWin1055::OnPlay() {
  int place = static_cast<int>(TargetDollar->kind);
  anim->SetInteger(TRIGGER_Trail, place);
  LogDebug("WheelWin.OnPlay() - trigger : {0}", place);
}

void Wheel1055::OnCreated() {
  constexpr int kFlights = 5;
  wheelWinOP = {wheelWinTemplate, winRoot, kFlights};
}

int Wheel1055::GetStopIndex(int64_t multiValue) const {
  auto found = std::ranges::find(multiOrders, multiValue);
  return found == multiOrders.end() ? 0 : static_cast<int>(found - multiOrders.begin());
}

void Wheel1055::OnSoundIntro() { Play(wheelOpenSound); }

void Wheel1055::StartSpin() {
  isSpinning = true;
  Play(WheelShowSound);
  Play(wheelSpinSound);
  wheel->Spin(spinSpeed);
}

Routine Wheel1055::OnPlay(int64_t multiValue) {
  isReadySpin = false;
  // Stays empty during the spin, so that Describe marks no segment until the wheel has stopped.
  restsOn_.reset();
  int stopIndex = GetStopIndex(multiValue);
  co_await Until([this] { return isReadySpin; });
  StartSpin();
  co_await Seconds(spinDuration);
  // StartSpin has set isSpinning and only this callback clears it, so the wait below lasts until
  // the wheel reports its stop, however long it takes to slow down.
  wheel->Stop(stopIndex, [this] { isSpinning = false; });
  co_await While([this] { return isSpinning; });
  restsOn_ = stopIndex;
  co_await Seconds(resultDuration);
}

Routine Wheel1055::OnResult(Tiles rewards, int64_t mul,
                            std::function<void(TopDollar1055&)> onUpgrade) {
  std::vector<Ref<WheelWin1055>> flights;
  for (const Ref<TopDollar1055>& tile : rewards) {
    if (tile->kind == Kind::Wheel) continue;
    Ref<WheelWin1055> flight = flights.emplace_back(wheelWinOP.Get());
    flight->object->SetLocalScale({1, 1, 1});
    flight->Active(mul, tile);
  }
  // The flights are all set up before the first one starts, so they leave together. The tiles are
  // upgraded after wheelUpgradeTime, not on a signal from the flights.
  for (const Ref<WheelWin1055>& flight : flights) flight->OnPlay();
  anim->SetTrigger(TRIGGER_CLOSE);
  co_await Seconds(wheelUpgradeTime);
  for (const Ref<WheelWin1055>& flight : flights) {
    onUpgrade(*flight->TargetDollar);
    wheelWinOP.Return(flight);
  }
  object->SetActive(false);
}

void Wheel1055::Describe(Description& out) {
  out.Line(Say(isSpinning ? "The wheel turns" : "Wheel") + ":");
  for (int i = 0; int mul : multiOrders) out.Add(Format(restsOn_ == i++ ? "*{0}x*" : "{0}x", mul));
}

// --- the result

void TopDollarResultPopup1055::OnEnabled() {
  // ShowReward only turns entries on, so those of an earlier result are hidden here. The popup
  // therefore has to be enabled before OnPlay runs, or the new entries would vanish too.
  SetShown(card.bonusObject, false);
  for (const Bonus& dollar : dollars) SetShown(dollar.bonusObject, false);
}

Routine TopDollarResultPopup1055::OnPlay(Tiles rewards, int64_t winCoins) {
  SetNumber(winCoinText, 0, {}, 0);
  isClosed = false;
  // Works on the routine's own copy of the list. The wheel has no entry in the popup and must not
  // be counted for the animator.
  std::erase_if(rewards, [](const Ref<TopDollar1055>& tile) { return tile->kind == Kind::Wheel; });
  anim->SetInteger(TRIGGER_BONUS_COUNT, std::ssize(rewards));
  for (const Ref<TopDollar1055>& tile : rewards) ShowReward(*tile);
  SetNumber(winCoinText, winCoins, {}, winCoinDuration);
  co_await Until([this] { return isClosed; });
  object->SetActive(false);
}

void TopDollarResultPopup1055::ShowReward(const TopDollar1055& tile) {
  // The wheel's place lies between those of the first two dollars.
  auto place = static_cast<size_t>(tile.kind);
  // Dollar_0 takes entry 0, and later dollars subtract 2 from their place, so place 3 takes entry
  // 1. A dollar without an entry makes at() throw.
  const Bonus& entry =
      !tile.IsDollar() ? card : dollars.at(tile.kind == Kind::Dollar_0 ? 0 : place - 2);
  entry.bonusObject->SetActive(true);
  entry.valueText->text =
      tile.IsDollar()
          ? StringUtils::ToKMB(tile.DirectPay(), {.kiloStartingPoint = kiloStartingPoint})
          : tile.GetRewardTextValue();
}

}  // namespace slots::s1055
