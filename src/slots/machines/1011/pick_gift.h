#pragma once
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1011 {

// Offers the gifts. It is a part of the machine, so closing only hides it.
class PickStartPopup1011 : public FeaturePopup {
  COMPONENT(PickStartPopup1011, FeaturePopup)
 public:
  Event<> onClosed;

  void Open(bool autoClose);
  void OnTimesUp() override { Close(); }
  void Close() override;
};

// Shows what the gift holds. It is a part of the machine, so closing only hides it.
class PickResultPopup1011 : public FeaturePopup {
  COMPONENT(PickResultPopup1011, FeaturePopup)
 public:
  Ref<Text> coinsText;
  Event<> onClosed;

  void Open() { object->SetActive(true); }
  void OnTimesUp() override { Close(); }
  void Close() override;
};

// Leads through the pick of a gift. The server has decided the win: each gift holds the same.
class PickManager1011 : public PopupBehaviour, public ISlotMachineListener {
  COMPONENT(PickManager1011, PopupBehaviour)
 public:
  Ref<PickStartPopup1011> startPopup;
  Ref<PickResultPopup1011> resultPopup;

  int64_t giftCoins = 0;

  void Initialize(bool autoClose, bool vibrate);
  void StartPick(bool autoClose, bool vibrate);
  bool IsPicking() const { return object->IsActiveSelf(); }  // until the result is closed
  void DisplayGift();
  void Close() override { object->SetActive(false); }
  void OnSlotMachineAwake() override { Close(); }

 protected:
  void OnCreated() override;
};

}  // namespace slots::s1011
