/*
 * Fills and closes the three small mission popups. The question and the notice hand the popup
 * manager a parameter object whose OnCreate fills the popup once it is made; the reward popup does
 * the same through OpenPopup. The question reports its outcome through two actions and returns a
 * completion for its disappearance, so a caller can also notice a popup that vanished without an
 * answer. The notice runs on its own timing and closes itself.
 */
#include "features/missions/mission_popups.h"

#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "features/missions/mission_task.h"

namespace client {

FIELDS(PopupMissionConfirm, _txtTitle, _txtMsg, _txtCount, _imgRewardIcon)
METHODS(PopupMissionConfirm, OnClick_Confirm)
FIELDS(PopupMissionComplete, _txtPoint, _txtCount, _imgRewardIcon)
FIELDS(PopupMissionNotice, Content, _moveToPosY, _moveUpToPosY, _moveTime, _showTime)

using Kavrin::PRICE_TYPE;

Completion<> PopupMissionConfirm::Open(std::string title, std::string message, std::string button,
                                       Action confirm, Action cancel) {
  return Open(std::move(title), std::move(message), PRICE_TYPE::PRICE_TYPE_WON, std::move(button),
              std::move(confirm), std::move(cancel));
}

Completion<> PopupMissionConfirm::Open(std::string title, std::string message, PRICE_TYPE priceType,
                                       std::string button, Action confirm, Action cancel) {
  auto param = std::make_shared<Popup_Param>();
  // Captures by value, since the popup may be made after this function has returned and its
  // arguments are gone.
  param->OnCreate = [=](PopupBase& made) {
    auto& popup = dynamic_cast<PopupMissionConfirm&>(made);
    popup._confirmEvent = confirm;
    popup._cancelEvent = cancel;
    popup._txtTitle->text = title;
    popup._txtMsg->text = message;
    popup._txtCount->text = button;
    // The currencies from money to crystal have an icon; for other types the image is hidden and
    // GetIcon is not asked.
    bool hasIcon =
        priceType >= PRICE_TYPE::PRICE_TYPE_MONEY && priceType <= PRICE_TYPE::PRICE_TYPE_CRYSTAL;
    SetShown(popup._imgRewardIcon, hasIcon);
    if (hasIcon) popup._imgRewardIcon->sprite = MissionHelper::GetIcon(priceType);
  };
  Managers::Popup().CreatePopup<PopupMissionConfirm>(std::string(PopupName), POPUP_DEPTH::STAGE_00,
                                                     param);
  return param->Gone;
}

void PopupMissionConfirm::OnClick_Confirm() {
  SoundHelper::ClickNormalButton();
  Action confirm = _confirmEvent;  // closing may destroy the popup
  // Calls the base class directly, because this class's own OnClickClose would also run the cancel
  // action.
  Base::OnClickClose();
  if (confirm) confirm();
}

void PopupMissionConfirm::OnClickClose() {
  // Closing the window counts as declining. The action is copied first, as in OnClick_Confirm.
  Action cancel = _cancelEvent;
  Base::OnClickClose();
  if (cancel) cancel();
}

void PopupMissionComplete::Open(int point, Kavrin::REWARDTYPE rewardType, int64_t count) {
  Forget(OpenPopup<PopupMissionComplete>(POPUP_DEPTH::STAGE_00, [=](PopupMissionComplete& popup) {
    popup._txtPoint->text = std::to_string(point);
    popup._imgRewardIcon->sprite = MissionHelper::GetIcon(rewardType);
    popup._txtCount->text = Utils::Money::GetMoneyMarkString(count);
  }));
}

void PopupMissionNotice::Open(float delay) {
  auto param = std::make_shared<Popup_Param>();
  // Without a blocker the notice does not keep the player from the screen beneath it.
  param->IsShowBlocker = false;
  param->OnCreate = [delay](PopupBase& popup) {
    dynamic_cast<PopupMissionNotice&>(popup)._delay = delay;
  };
  Managers::Popup().CreatePopup<PopupMissionNotice>(std::string(PopupName), POPUP_DEPTH::NONE,
                                                    param);
}

Routine PopupMissionNotice::Move() {
  if (_delay > 0) co_await Seconds(_delay);
  Tween::LocalMoveY(Content, _moveToPosY, _moveTime);
  // The tween is not awaited, so this wait covers both the slide and the time the notice stays.
  // With the defaults and a delay of 1, it waits 1 second, then 1 + 2 on the way in and 1 + 2 on
  // the way out, and closes after 7 seconds.
  co_await Seconds(_moveTime + _showTime);
  Tween::LocalMoveY(Content, _moveUpToPosY, _moveTime);
  co_await Seconds(_moveTime + _showTime);
  ClosePopup();
}

}  // namespace client
