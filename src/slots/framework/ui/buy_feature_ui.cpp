/*
 * Keeps a purchase offer in step with its slot machine and carries a tap through to a confirmed
 * purchase. Initialize subscribes to the machine's state and bet events, and both handlers end in
 * UpdateState, which picks the hidden, offered or purchased view. Click opens the popup, whose
 * answer returns through a callback to Purchase. The purchased mark lives in the machine's Info,
 * and isPurchased is a copy that is read again at ENTER, IDLE and SPIN_START.
 */
#include "slots/framework/ui/buy_feature_ui.h"

#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/popups/popup_system.h"

namespace slots {

FIELDS(BuyFeatureUI, root, normalRoot, normalAnimator, coinIcon, touchActionDuration,
       purchaseButton, spinInProgressButton, moreCoinButton, betUpButton, priceText, betUpCoinText,
       activeRoot)
METHODS(BuyFeatureUI, Click)

namespace {

// An unset formatter falls back to the general KMB form, so options may leave out any of the
// three.
std::string Shown(const CoinDisplay::ToText& toText, int64_t coins) {
  return toText ? toText(coins) : StringUtils::ToGeneralKMB(coins);
}

// Coins are thousandths of a chip.
std::string InChips(const CoinDisplay::ToText& toText, int64_t coins) {
  // Whole chips only: 25,500 coins pass 25 to the formatter, while 999 coins give an empty string,
  // so callers can append the result unconditionally.
  return coins < 1000 ? std::string() : Format(" ({0} chips)", Shown(toText, coins / 1000));
}

// A sprite made at run time stays until the run ends, so each texture gets only one.
struct CoinSprites : std::unordered_map<Ref<Texture>, Ref<Sprite>> {};

void ShowIcon(Ref<Image> icon, Ref<Texture> texture) {
  if (!icon || !texture) return;
  // The lookup inserts an empty entry for a new texture, and the reference lets the next line fill
  // it in place.
  Ref<Sprite>& sprite = RunState<CoinSprites>()[texture];
  if (!sprite) sprite = Sprite::Of(texture);
  icon->sprite = sprite;
}

}  // namespace

void BuyFeatureUI::Initialize(const BuyFeatureOptions& buyFeatureOptions) {
  // A second call returns here, so the first options stay and the handlers below are not added
  // twice.
  if (std::exchange(isInit_, true)) return;
  LogDebug("BuyFeatureUI - Initialize");
  options_ = buyFeatureOptions;
  // Set before the object is activated, because OnEnabled does nothing while slotMachine is null.
  slotMachine = object->GetComponentInParent<SlotMachine>(true);
  object->SetActive(true);
  slotMachine->OnStateChange.Add(this, &BuyFeatureUI::OnStateChange);
  slotMachine->OnTotalBetChange.Add(this, &BuyFeatureUI::OnTotalBetChange);
  isPurchased = false;
  PopupSystem::Instance().AddCachedPopup<BuyFeaturePopup>(slotMachine->slotAssets, POPUP_NAME);
  ShowIcon(coinIcon, options_.coinIconTexture);
  UpdatePriceText();
  UdpateBetUpText();
  UpdateState();
  ClearTouchAction();
}

void BuyFeatureUI::OnEnabled() {
  if (!slotMachine) return;
  LogDebug("BuyFeatureUI - OnEnable");
  UpdateState();
  ClearTouchAction();
}
void BuyFeatureUI::OnDisabled() {
  LogDebug("BuyFeatureUI - OnDisable");
  ClearTouchAction();
}
void BuyFeatureUI::OnDestroyed() {
  // The cached popup is registered by name in Initialize; the popup system may already be gone at
  // this point, so it is asked first.
  if (PopupSystem::IsActive()) PopupSystem::Instance().RemoveCachedPopup(POPUP_NAME);
}

// --- what it shows

void BuyFeatureUI::UpdatePriceText() {
  const SlotMachineInfo& info = *slotMachine->Info;
  if (!info.IsBuyFeatureOn) return;
  priceText->text = Shown(options_.coinDisplay.price, info.BuyFeaturePrice);
  LogDebug("BuyFeatureUI - UpdatePriceText before : {0} , after : {1}",
           StringUtils::ToComma(info.BuyFeaturePrice), priceText->text);
}

void BuyFeatureUI::UdpateBetUpText() {
  if (!slotMachine->Info->IsBuyFeatureOn) return;
  betUpCoinText->text = Shown(options_.coinDisplay.bet, GetTotalBetToUnlock());
  LogDebug("BuyFeatureUI - UdpateBetUpText before : {0} , after : {1}",
           StringUtils::ToComma(GetTotalBetToUnlock()), betUpCoinText->text);
}

void BuyFeatureUI::Describe(Description& out) {
  // isInit_ is tested first because slotMachine is null until Initialize.
  if (!isInit_ || !slotMachine->Info->IsBuyFeatureOn) return;
  const CoinDisplay::ToText& toText = options_.coinDisplay.bet;
  out.Label(priceText, priceText->text + InChips(toText, slotMachine->Info->BuyFeaturePrice));
  out.Label(betUpCoinText, betUpCoinText->text + InChips(toText, GetTotalBetToUnlock()));
}

void BuyFeatureUI::UpdateState() {
  LogDebug("BuyFeatureUI - UpdateState");
  const SlotMachineInfo& info = *slotMachine->Info;
  if (!info.IsBuyFeatureOn || info.IsFreespin || info.IsLinkRespin) {
    root->SetActive(false);
    return;
  }
  // Both text updates return early while the feature is off, so the texts may be out of date when
  // the root comes back.
  if (!root->IsActive()) {
    UpdatePriceText();
    UdpateBetUpText();
  }
  root->SetActive(true);
  normalRoot->SetActive(!isPurchased);
  activeRoot->SetActive(isPurchased);
  // The flags below only drive the offer, which is hidden once the purchase is made.
  if (isPurchased) return;
  SetState(NORMAL_ANIM_STATE_UNLOCK, IsUnlock());
  SetState(NORMAL_ANIM_STATE_COIN, HasEnoughCoins());
  SetState(NORMAL_ANIM_STATE_SPIN, IsSlotMachineBusy());
}

void BuyFeatureUI::SetState(std::string_view flag, bool isOn) {
  if (normalAnimator) normalAnimator->SetBool(flag, isOn);
}

// A bet equal to the required one already unlocks the offer.
bool BuyFeatureUI::IsUnlock() const {
  return slotMachine->GetCurrentTotalBet() >= GetTotalBetToUnlock();
}
bool BuyFeatureUI::HasEnoughCoins() const {
  return slotMachine->Info->coins >= slotMachine->Info->BuyFeaturePrice;
}
// Auto spin counts as busy even while the machine is in IDLE, and so does a bet change in progress
// if the options supply that test.
bool BuyFeatureUI::IsSlotMachineBusy() const {
  const SlotMachineInfo& info = *slotMachine->Info;
  return slotMachine->CurrentState != SlotMachineState::IDLE || info.IsFreespin || info.IsRespin ||
         info.IsLinkRespin || slotMachine->autoSpin ||
         (options_.isBetChanging && options_.isBetChanging());
}
int64_t BuyFeatureUI::GetTotalBetToUnlock() const {
  return slotMachine->Info->GetTotalBet(slotMachine->Info->BuyFeatureUnlockIndex);
}

void BuyFeatureUI::OnStateChange(const std::string& state) {
  if (state != SlotMachineState::ENTER && state != SlotMachineState::IDLE &&
      state != SlotMachineState::SPIN_START)
    return;
  // Must precede UpdateState, which chooses the view from it. When Info no longer carries the
  // mark, the offer returns.
  isPurchased = slotMachine->Info->buyFeaturePurchased;
  ClearTouchAction();
  UpdateState();
}

// A new bet can alter the price, the unlock and whether the coins suffice, so texts and flags are
// all redone and a running hint is dropped.
void BuyFeatureUI::OnTotalBetChange(int64_t totalBet) {
  LogDebug("BuyFeatureUI - OnTotalBetChange : " + StringUtils::ToComma(totalBet));
  UpdatePriceText();
  UdpateBetUpText();
  UpdateState();
  ClearTouchAction();
}

// --- the player

void BuyFeatureUI::Click() {
  // Lock and busy state come before the coins: a player with 500 coins facing a price of 800
  // reaches onNeedMoreCoins only when the offer is unlocked and the machine idle. Without that
  // callback the hint plays instead.
  if (!IsUnlock() || IsSlotMachineBusy()) {
    TriggerTouchAction();
  } else if (HasEnoughCoins()) {
    PopupSystem::Instance()
        .Open<BuyFeaturePopup>(slotMachine->slotAssets, POPUP_NAME)
        .OnInitialize([self = Ref<BuyFeatureUI>(this)](BuyFeaturePopup& popup) {
          // Read once and captured by value, so that Purchase compares against the very number the
          // popup showed.
          int64_t price = self->slotMachine->Info->BuyFeaturePrice;
          popup.Initialize(self->options_, price, [self, price](bool purchased) {
            if (purchased) self->Purchase(price);
          });
        })
        .Cache()
        .SetBackgroundAlpha(0.8f)
        .Async();
  } else if (options_.onNeedMoreCoins) {
    options_.onNeedMoreCoins();
  } else {
    TriggerTouchAction();
  }
}

// The bet, and with it the price, may have changed since the question; so may the machine's state.
void BuyFeatureUI::Purchase(int64_t price) {
  // If the popup showed 5,000 and the price is now 8,000, the answer is dropped and the offer
  // stays as it was.
  if (slotMachine->Info->BuyFeaturePrice != price || IsSlotMachineBusy()) return;
  isPurchased = true;
  // OnStateChange copies the mark back from Info, so setting isPurchased alone would be undone at
  // the next SPIN_START.
  slotMachine->Info->buyFeaturePurchased = true;
  UpdateState();
}

// Stopping the earlier routine gives each tap the full time: with 2 seconds, taps at 0 and 1.5 end
// the hint at 3.5, where the first routine would have cut it off at 2.
void BuyFeatureUI::TriggerTouchAction() {
  ClearTouchAction();
  touchAction_ = StartRoutine(TouchAction());
}
// A routine stopped during its wait never reaches its last line, so the flag is lowered here too.
void BuyFeatureUI::ClearTouchAction() {
  touchAction_.Stop();
  SetState(NORMAL_ANIM_STATE_TOUCHACTION, false);
}
Routine BuyFeatureUI::TouchAction() {
  SetState(NORMAL_ANIM_STATE_TOUCHACTION, true);
  co_await Seconds(touchActionDuration);
  SetState(NORMAL_ANIM_STATE_TOUCHACTION, false);
}

// --- the popup

FIELDS(BuyFeaturePopup, priceText, coinIcon, cancelButton, purchaseButton, purchaseSfxList)

void BuyFeaturePopup::Initialize(const BuyFeatureOptions& options, int64_t price,
                                 std::function<void(bool purchased)> onPurchase) {
  onResult_ = std::move(onPurchase);
  priceText->text = Shown(options.coinDisplay.popup, price);
  inChips_ = InChips(options.coinDisplay.popup, price);
  ShowIcon(coinIcon, options.coinIconTexture);
  // The popup is cached and may be initialized again, so old handlers are removed first; otherwise
  // one tap could answer twice.
  cancelButton->onClick.Clear();
  cancelButton->onClick.Add(this, &BuyFeaturePopup::Cancel);
  purchaseButton->onClick.Clear();
  purchaseButton->onClick.Add(this, &BuyFeaturePopup::Purchase);
  // End switches both buttons off, so a reused popup needs them on again.
  cancelButton->interactable = purchaseButton->interactable = true;
}

void BuyFeaturePopup::Describe(Description& out) {
  out.Label(priceText, priceText->text + inChips_);
}

void BuyFeaturePopup::Purchase() {
  // With no sounds in the list the purchase goes through silently.
  if (!purchaseSfxList.empty())
    Play(purchaseSfxList[RandomInt(0, static_cast<int>(purchaseSfxList.size()))]);
  End(true);
}
void BuyFeaturePopup::Cancel() { End(false); }

// Both answers pass through here, and the callback runs before the popup closes.
void BuyFeaturePopup::End(bool purchased) {
  cancelButton->interactable = purchaseButton->interactable = false;  // one answer is enough
  if (onResult_) onResult_(purchased);
  Close();
}

}  // namespace slots
