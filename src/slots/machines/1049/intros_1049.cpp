/*
 * Runs full-screen intros whose animation reports back through callbacks. Show stores the
 * callbacks and restarts the object; the animation then calls OnStart and, with vaults,
 * OnStartClose and the appear methods, and Hide ends it by switching the object off. WaitForHide
 * lets a routine wait for that moment. The vault variant first looks up which vault stands at
 * which place.
 */
#include "slots/machines/1049/intros_1049.h"

#include "slots/machines/common/common.h"

namespace slots::s1049 {

FIELDS(BonusIntro1049)
METHODS(BonusIntro1049, OnStart, Hide)
FIELDS(MegaBonusIntro1049)
FIELDS(VaultBonusIntro1049::VaultDisplay, red, purple, green, etc)
FIELDS(VaultBonusIntro1049::ValutDisplayInfo, red, purple, green, center, left, right)
FIELDS(VaultBonusIntro1049, vaultCenter, vaultLeft, vaultRight, vaultAppearSFX, displayInfoList)
METHODS(VaultBonusIntro1049, OnStartClose, OnVaultAppearToCenter, OnVaultAppearToLeft,
        OnVaultAppearToRight)

void BonusIntro1049::OnCreated() {
  if (!isShow_) Hide();
}

void BonusIntro1049::Show(Callback onStart) {
  onStart_ = std::move(onStart);
  // Set before the object is activated, because OnCreated hides an intro whose flag is still
  // false.
  isShow_ = true;
  Reactivate(object);
}

Routine BonusIntro1049::WaitForHide() {
  // One frame passes before the first check, even if the intro is already inactive.
  do co_await NextFrame();
  while (object->IsActive());
}

void BonusIntro1049::OnStart() {
  if (onStart_) onStart_();
}

void BonusIntro1049::Hide() {
  isShow_ = false;
  object->SetActive(false);
  onStart_ = nullptr;
}

// --- with vaults

void VaultBonusIntro1049::VaultDisplay::Set(VaultDisplayType type) const {
  SetShown(red, type == VaultDisplayType::Red);
  SetShown(purple, type == VaultDisplayType::Purple);
  SetShown(green, type == VaultDisplayType::Green);
  SetShown(etc, type != VaultDisplayType::None);
}
bool VaultBonusIntro1049::VaultDisplay::IsOn() const {
  return red->IsActiveSelf() || purple->IsActiveSelf() || green->IsActiveSelf();
}

void VaultBonusIntro1049::Show(bool isRed, bool isGreen, bool isPurple, Callback onStart,
                               Callback onStartClose, Callback onClose) {
  onStartClose_ = std::move(onStartClose);
  onClose_ = std::move(onClose);
  auto row = std::ranges::find_if(displayInfoList, [&](const ValutDisplayInfo& info) {
    return info.red == isRed && info.green == isGreen && info.purple == isPurple;
  });
  // displayInfoList needs a row for each combination in use: without one the intro is not started
  // and onStart is not stored.
  if (row == displayInfoList.end()) return;
  vaultCenter.Set(row->center);
  vaultLeft.Set(row->left);
  vaultRight.Set(row->right);
  Base::Show(std::move(onStart));
}

void VaultBonusIntro1049::OnStartClose() {
  if (onStartClose_) onStartClose_();
}

void VaultBonusIntro1049::PlayAppear(const VaultDisplay& place) const {
  if (place.IsOn()) Play(vaultAppearSFX);
}

void VaultBonusIntro1049::Hide() {
  // Runs before the object is switched off, so a routine in WaitForHide goes on only after it.
  if (onClose_) onClose_();
  Base::Hide();
  onClose_ = nullptr;
}

}  // namespace slots::s1049
