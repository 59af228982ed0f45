/*
 * Shows a link game's result, ignores Close during the intro or after the first success, and plays
 * a closing animation.
 */
#include "slots/machines/common/gated_popups.h"

#include "slots/machines/common/common.h"

namespace slots {

FIELDS(GatedResultPopup, anim, openTime, closeTime)

void GatedResultPopup::OnCreated() {
  closeDelegate = [this] { StartRoutine(PlayOut()); };
}

void GatedResultPopup::Initialize(int64_t wonCoins, bool enableAutoClose,
                                  std::function<void()> onShared) {
  // The gate opens before the base starts, so a Close from there on already meets a running intro.
  gate_.Open(*this, openTime);
  Base::Initialize(wonCoins, enableAutoClose, std::move(onShared));
}

void GatedResultPopup::Close() {
  if (gate_.TryClose()) Base::Close();
}

Routine GatedResultPopup::PlayOut() {
  anim->SetTrigger("Close");
  co_await Seconds(closeTime);
  PopupSystem::Instance().Close(this);
  PopupSystem::Instance().BackgroundHideImmediate();
}

}  // namespace slots
