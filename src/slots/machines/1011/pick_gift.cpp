/*
 * Chains two popups through their onClosed events: closing the start popup calls DisplayGift, and
 * closing the result hides the manager, which ends IsPicking.
 */
#include "slots/machines/1011/pick_gift.h"

#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1011 {

FIELDS(PickStartPopup1011)
METHODS(PickStartPopup1011, Close)

void PickStartPopup1011::Open(bool autoClose) {
  Initialize(autoClose, false);
  object->SetActive(true);
}

void PickStartPopup1011::Close() {
  // Hidden before the event, because the listener opens the result popup from within it.
  object->SetActive(false);
  onClosed();
}

FIELDS(PickResultPopup1011, coinsText)
METHODS(PickResultPopup1011, Close)

void PickResultPopup1011::Close() {
  object->SetActive(false);
  onClosed();
}

FIELDS(PickManager1011, startPopup, resultPopup)
METHODS(PickManager1011, DisplayGift)

void PickManager1011::OnCreated() {
  Base::OnCreated();
  startPopup->object->SetActive(false);
  resultPopup->object->SetActive(false);
  // These two links carry the whole sequence; no routine runs it.
  startPopup->onClosed.Add(this, &PickManager1011::DisplayGift);
  resultPopup->onClosed.Add(this, &PickManager1011::Close);
}

void PickManager1011::Initialize(bool autoClose, bool vibrate) {
  resultPopup->Initialize(autoClose, false);
  startPopup->Initialize(autoClose, vibrate);
}

void PickManager1011::StartPick(bool autoClose, bool vibrate) {
  Initialize(autoClose, vibrate);
  object->SetActive(true);
  startPopup->Open(true);
}

void PickManager1011::DisplayGift() {
  LogDebug("DisplayGift");
  // The coins are read here and not in StartPick, so giftCoins must be set before the start popup
  // closes.
  SetNumber(resultPopup->coinsText, giftCoins);
  resultPopup->Open();
}

}  // namespace slots::s1011
