/*
 * Fills the machine's popups and keeps the payline views in step. The free-spin and result popups
 * turn the three vault flags into one look through a shared table. The map popup adds a flight of
 * the coin text to the control bar: the animation or Close starts it, a tween carries it, and
 * OnCoinArrived reports back to the machine. Payline objects share one index and redraw through
 * its event.
 */
#include "slots/machines/1049/popups_1049.h"

#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {
namespace {

// The place of a combination's look in: mega, red, purple, green, redPurple, redGreen, greenPurple.
int LookOfVaults(bool isRed, bool isGreen, bool isPurple) {
  // The flags form a number: red adds 1, green 2 and purple 4. Red with purple gives 5, and entry
  // 5 holds 4, the place of redPurple; all three give 7, which leads to mega at 0. No vault gives
  // -1. Callers must list their looks in the order above.
  constexpr int kLooks[] = {-1, 1, 3, 5, 2, 4, 6, 0};
  return kLooks[isRed + 2 * isGreen + 4 * isPurple];
}

struct PaylineView {
  int index = 0;
  Event<> onIndexChange;
};

}  // namespace

FIELDS(JackpotPopup1049)
FIELDS(FreeSpinPopup1049::DisplayInfo, title, bg, sfx)
FIELDS(FreeSpinPopup1049, mega, red, purple, green, redPurple, redGreen, greenPurple)
FIELDS(ResultWinPopup1049, mega, red, purple, green, redPurple, redGreen, greenPurple)
FIELDS(MapResultWinPopup1049::VaultView, body, door)
FIELDS(MapResultWinPopup1049, soundproof, coinTextObject, coinTextEndEffect, coinTextAnim,
       coinTextMoveDuration, coinTextMoveAnimCurve, coinTextMoveOffset, vaultViewList,
       moveCoinStartSFX, moveCoinEndSFX)
METHODS(MapResultWinPopup1049, MoveCoinToBottom)
FIELDS(MegaBonusGameStartPopup1049, introSfxList)
FIELDS(PaylineObject1049, viewList)

// --- the free game

void FreeSpinPopup1049::Initialize(bool isRed, bool isGreen, bool isPurple, int freeSpins,
                                   bool enableAutoClose, bool useVibrate, bool muteBgm) {
  Base::Initialize(freeSpins, enableAutoClose, useVibrate, muteBgm);
  const std::array looks{mega, red, purple, green, redPurple, redGreen, greenPurple};
  // The popup is cached and opened again, so the look of the last opening has to go before the new
  // one is shown.
  for (const DisplayInfo& look : looks) {
    SetShown(look.title, false);
    SetShown(look.bg, false);
  }
  int index = LookOfVaults(isRed, isGreen, isPurple);
  // Without a vault there is no look and no sound, and -1 must not reach the array.
  if (index < 0) return;
  const DisplayInfo& shown = looks[index];
  SetShown(shown.title, true);
  SetShown(shown.bg, true);
  Play(shown.sfx);
}

void ResultWinPopup1049::Initialize(bool isRed, bool isGreen, bool isPurple, int64_t wonCoins,
                                    bool enableAutoClose, std::function<void()> shareAction) {
  Base::Initialize(wonCoins, enableAutoClose, std::move(shareAction));
  ShowOnly(std::vector{mega, red, purple, green, redPurple, redGreen, greenPurple},
           LookOfVaults(isRed, isGreen, isPurple));
}

// --- the map

void MapResultWinPopup1049::Initialize(Ref<BottomUI> bottomUI, int chapter, int64_t wonCoins,
                                       std::function<void()> onCoinMoveComplete) {
  Base::Initialize(wonCoins, true, {});
  // The resting place is read at the first opening alone. Later the text may still stand where its
  // last flight ended, and reading it again would make that the new start.
  if (!coinTextDefaultLocalPos_) coinTextDefaultLocalPos_ = coinTextObject->LocalPosition();
  enableMoveCoinToBottom_ = true;
  coinTextObject->SetActive(true);
  coinTextObject->SetLocalPosition(*coinTextDefaultLocalPos_);
  coinTextEndEffect->SetActive(false);
  // The counter rises in the second call, so body and door are compared with the same number. A
  // chapter outside the list leaves every vault hidden.
  for (int i = 0; const VaultView& view : vaultViewList) {
    SetShown(view.body, i == chapter);
    SetShown(view.door, i++ == chapter);
  }
  bottomUI_ = bottomUI;
  onCoinMoveComplete_ = std::move(onCoinMoveComplete);
}

void MapResultWinPopup1049::Counting(float duration) {
  Base::Counting(duration);
  if (soundproof) soundproof->Restore();
}

void MapResultWinPopup1049::MoveCoinToBottom() {
  // The animation and Close both come here. Whichever is first lowers the flag and starts the
  // flight; the other returns, so the completion callback is not run twice for one opening.
  if (!std::exchange(enableMoveCoinToBottom_, false)) return;
  Play(moveCoinStartSFX);
  coinTextEndEffect->SetActive(false);
  coinTextAnim->SetTrigger(COIN_ANIM_TRIGGER_HIT);
  Vec2 target = bottomUI_->GetTotalWinCoinsPosition() + coinTextMoveOffset;
  Tween::Move(coinTextObject, target, coinTextMoveDuration)
      .SetEase(coinTextMoveAnimCurve)
      .OnComplete(this, &MapResultWinPopup1049::OnCoinArrived);
}

void MapResultWinPopup1049::OnCoinArrived() {
  coinTextObject->SetActive(false);
  if (onCoinMoveComplete_) onCoinMoveComplete_();
  coinTextEndEffect->SetLocalPosition(coinTextObject->LocalPosition());
  coinTextEndEffect->SetActive(true);
  Play(moveCoinEndSFX);
}

// The machine waits for the coins, also when the popup closes before its animation has sent them.
void MapResultWinPopup1049::Close() {
  MoveCoinToBottom();
  Base::Close();
}

void MegaBonusGameStartPopup1049::Initialize(bool enableAutoClose, bool useVibrate) {
  Base::Initialize(enableAutoClose, useVibrate);
  PlayAny(introSfxList);
}

// --- paylines

int PaylineObject1049::Index() { return RunState<PaylineView>().index; }
Event<>& PaylineObject1049::onIndexChange() { return RunState<PaylineView>().onIndexChange; }
// Raises the event even when the index stays the same, so listeners must bear a repeated call.
void PaylineObject1049::SetIndex(int index) {
  RunState<PaylineView>().index = index;
  onIndexChange()();
}

void PaylineObject1049::OnCreated() {
  onIndexChange().Add(this, &PaylineObject1049::UpdateView);
  // The event tells of later changes only; an object created after SetIndex needs this call to
  // show the current view.
  UpdateView();
}
void PaylineObject1049::UpdateView() { ShowOnly(viewList, Index()); }

}  // namespace slots::s1049
