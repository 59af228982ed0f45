/*
 * Shows the link game's dimmed symbols, jackpots, respin counter and popups from values that
 * callers hand in. The popups for the start and the result of a link game also keep a callback,
 * which runs while they close and lets the caller change the scene at that moment. Each opening of
 * a popup sets its state anew, so the same object can be used again.
 */
#include "slots/machines/1061/displays_1061.h"

#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/machines/1061/slot_machine_1061.h"
#include "slots/machines/common/common.h"

namespace slots::s1061 {

// --- dimmed symbols

FIELDS(DimmedSymbol1061)

void DimmedSymbol1061::OnStarted() {
  if (auto machine = object->GetComponentInParent<SlotMachine1061>(true))
    Follow(machine->dimmedSymbolData);
}

// --- jackpots

FIELDS(JackpotHUD1061, jackpotObj, benefitJackpot, jackpotHUD)

void JackpotHUD1061::UpdateBenefitHUD(const std::vector<int64_t>& jackpotCoins) {
  // References that were not assigned are looked up on the same object at the first update and
  // kept from then on.
  if (!benefitJackpot) benefitJackpot = GetComponent<BenefitJackpotHUD>();
  if (!jackpotHUD) jackpotHUD = GetComponent<JackpotHUD>();
  jackpotHUD->UpdateJackpotUnitIndex();
  // The position in jackpotCoins is the index in the HUD, so the amounts must come in the HUD's
  // own order.
  for (int index = 0; int64_t coins : jackpotCoins)
    jackpotHUD->SetCoins(index++, coins, true, true);
  benefitJackpot->UpdateItems(true, false);
}

void JackpotHUD1061::OnHit(int jackpotGrade) {
  SetTrigger(ItemAt(jackpotObj, JackpotIndex(jackpotGrade)), TRIGGER_HIT);
}

void JackpotHUD1061::OnIdle() {
  // The grade of the last hit is not stored, so the pending trigger is cleared on all the
  // animators.
  for (const Ref<Animator>& animator : jackpotObj) animator->ResetTrigger(TRIGGER_HIT);
}

FIELDS(JackpotPopup1061, jackpotObjects, anim)
METHODS(JackpotPopup1061, OnClickedBtn)

void JackpotPopup1061::OnCreated() { HideAll(jackpotObjects); }

void JackpotPopup1061::Open(int grade, int64_t coin, float duration) {
  // Without this a popup that is opened again would take its first click for the second and close.
  clickCount = 0;
  LogDebug("JackpotPopup Open : {0}", JackpotIndex(grade));
  ShowOnly(jackpotObjects, JackpotIndex(grade));
  Begin(coin, duration);
  // Cleared after Begin, so that an amount written there does not show either.
  jackpotCoin->text.clear();
}

void JackpotPopup1061::OnClickedBtn() {
  // The old value is compared: the first click sees 0 and writes the full amount with a duration
  // of 0, later ones see 1 or more and close.
  if (clickCount++ == 0)
    SetNumber(jackpotCoin, winCoin, {}, 0);
  else
    Close();
}

void JackpotPopup1061::Close() {
  // Tested before the base closes, so the animation is not triggered again on a popup that is
  // already closed.
  if (!isClosed) anim->SetTrigger(ANIM_CLOSE);
  Base::Close();
}

// --- the respin counter

FIELDS(LinkHUD1061, anim, count, openAnimTime, startDelayTime, spinText)

void LinkHUD1061::SetCurrentCount(int value) {
  currentCount = value;
  // The comparison serves as an index: 3 respins give 1, the plural, while 1 and 0 give 0, the
  // singular.
  ShowOnly(spinText, value > 1);
  count->text = std::to_string(value);
}

Routine LinkHUD1061::Open(int value, bool init) {
  co_await Seconds(startDelayTime);
  object->SetActive(true);
  SetCurrentCount(value);
  // Without init the counter appears with no opening animation, yet the routine still waits for
  // openAnimTime.
  if (init) anim->SetTrigger("open");
  co_await Seconds(openAnimTime);
}

void LinkHUD1061::CountReset(int value) {
  SetCurrentCount(value);
  anim->SetTrigger("up");
}

void LinkHUD1061::CountDown() {
  // Counts from the stored value, so Open or CountReset has to set it first.
  SetCurrentCount(currentCount - 1);
  anim->SetTrigger("down");
}

void LinkHUD1061::Close() { anim->SetTrigger("close"); }

void LinkHUD1061::Describe(Description& out) {
  out.HideChildren();
  out.Line("Respins left: " + count->text);
}

// --- the start of a link game

FIELDS(LinkStartPopup1061::PotDisplayInfo, purple, red, blue, targets)
FIELDS(LinkStartPopup1061, superUI, activeObjs, displayInfoList, transitionDelayTime, button,
       buttonDisableTime)

void LinkStartPopup1061::Initialize(PotFeatureType featureType,
                                    std::function<void()> onLinkTransition, bool enableAutoClose,
                                    bool useVibrate) {
  OnLinkTransition = std::move(onLinkTransition);
  isClosed_ = false;
  button->interactable = false;
  SetShown(activeObjs, true);
  OnDisplay(featureType);
  After(buttonDisableTime, [this] { button->interactable = true; });
  // Runs last, so the callback, the flag and the pictures are ready when the base takes over.
  FeaturePopup::Initialize(enableAutoClose, useVibrate);
}

void LinkStartPopup1061::OnDisplay(PotFeatureType featureType) {
  SetShown(superUI, false);
  // Index -1 selects no target, so pictures of an earlier combination disappear even if no entry
  // matches below.
  for (const PotDisplayInfo& info : displayInfoList) ShowOnly(info.targets, -1);
  // All three colours must agree. Purple with Blue is 1 + 4 = 5 and finds the entry with purple
  // and blue set and red unset, not one that has purple alone.
  auto chosen = std::ranges::find_if(displayInfoList, [&](const PotDisplayInfo& info) {
    return info.purple == Has(featureType, PotFeatureType::Purple) &&
           info.red == Has(featureType, PotFeatureType::Red) &&
           info.blue == Has(featureType, PotFeatureType::Blue);
  });
  if (chosen == displayInfoList.end())
    return LogWarning(" -- LinkStartPopup::OnDisplay - GetDisplayInfo is null !!");
  SetShown(chosen->targets, true);
  SetShown(superUI, chosen->purple && chosen->red && chosen->blue);
}

void LinkStartPopup1061::Close() {
  // A second call stops here; otherwise the transition would be scheduled twice.
  if (std::exchange(isClosed_, true)) return;
  After(transitionDelayTime, [this] {
    if (OnLinkTransition) OnLinkTransition();
  });
  Base::Close();
}

// --- its result

FIELDS(LinkResultPopup1061, wincoin)
METHODS(LinkResultPopup1061, OnTransition)

void LinkResultPopup1061::Initialize(int64_t wonCoins, bool enableAutoClose,
                                     std::function<void()> onLinkTransition,
                                     std::function<void()> onShared) {
  // Removes the amount of the previous result before the base starts this one.
  wincoin->text.clear();
  OnLinkTransition = std::move(onLinkTransition);
  Base::Initialize(wonCoins, enableAutoClose, std::move(onShared));
}

void LinkResultPopup1061::OnTransition() {
  if (OnLinkTransition) OnLinkTransition();
}

}  // namespace slots::s1061
