/*
 * Declares the panel that offers a feature for coins and the popup that confirms the purchase.
 * Initialize has to run before the panel's other public methods are used, since most of them read
 * slotMachine. The popup knows nothing of the panel: it receives the options and a price, and
 * reports true or false through the callback it was given.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/machine/buy_feature_options.h"
#include "slots/framework/ui/popups/popup_behaviour.h"

namespace slots {

// Offers the machine's feature for a price: what is bought begins with the next spin.
class BuyFeatureUI : public Component, public Describable {
  COMPONENT(BuyFeatureUI, Component)
 public:
  static constexpr std::string_view POPUP_NAME = "BuyFeaturePopup";
  // Flags of normalAnimator.
  static constexpr std::string_view NORMAL_ANIM_STATE_SPIN = "spin";
  // On when the current bet reaches GetTotalBetToUnlock.
  static constexpr std::string_view NORMAL_ANIM_STATE_UNLOCK = "unlock";
  static constexpr std::string_view NORMAL_ANIM_STATE_COIN = "enoughCoin";
  // On while a hint runs, for touchActionDuration seconds at most.
  static constexpr std::string_view NORMAL_ANIM_STATE_TOUCHACTION = "touchAction";

  Ref<SceneObject> root;
  Ref<SceneObject> normalRoot, activeRoot;  // before and after the purchase
  Ref<Animator> normalAnimator;
  Ref<Image> coinIcon;
  float touchActionDuration = 2;
  Ref<Button> purchaseButton, spinInProgressButton, moreCoinButton, betUpButton;
  Ref<Text> priceText, betUpCoinText;

  // Local copy of the mark in the machine's Info; it chooses between normalRoot and activeRoot.
  bool isPurchased = false;
  // Null until Initialize finds it among the parents.
  Ref<SlotMachine> slotMachine;

  void Initialize(const BuyFeatureOptions& buyFeatureOptions);
  void Click();
  void UpdatePriceText();
  void UdpateBetUpText();
  void UpdateState();
  void TriggerTouchAction();  // hints that it can't be bought now
  void ClearTouchAction();
  void SetState(std::string_view flag, bool isOn);
  bool IsUnlock() const;
  bool HasEnoughCoins() const;
  bool IsSlotMachineBusy() const;
  int64_t GetTotalBetToUnlock() const;

  void Describe(Description& out) override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void OnStateChange(const std::string& state);
  void OnTotalBetChange(int64_t totalBet);
  void Purchase(int64_t price);
  Routine TouchAction();

  bool isInit_ = false;
  BuyFeatureOptions options_;
  // The one hint that may be running; it is stopped before another starts.
  RoutineHandle touchAction_;
};

// Asks whether to buy it.
class BuyFeaturePopup : public PopupBehaviour, public Describable {
  COMPONENT(BuyFeaturePopup, PopupBehaviour)
 public:
  Ref<Text> priceText;
  Ref<Image> coinIcon;
  Ref<Button> cancelButton, purchaseButton;
  std::vector<Ref<SoundPlayer>> purchaseSfxList;  // one of them is heard

  void Initialize(const BuyFeatureOptions& options, int64_t price,
                  std::function<void(bool purchased)> onPurchase);
  void Purchase();
  void Cancel();
  void Describe(Description& out) override;

 private:
  void End(bool purchased);

  // Built in Initialize, as Describe has no access to the raw price; empty below 1,000 coins.
  std::string inChips_;  // behind the price
  // Replaced at each Initialize, so the answer goes to the latest caller; it may be empty.
  std::function<void(bool)> onResult_;
};

}  // namespace slots
