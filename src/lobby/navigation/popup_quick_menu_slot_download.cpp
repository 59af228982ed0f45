/*
 * Lets the player wait for a slot's assets and reports whether they are ready. Open creates the
 * popup and suspends until it is gone; meanwhile OnCreatePopup looks the slot up, and OnStarted
 * finds everything installed, or joins or queues a download whose callbacks drive the text and
 * buttons. _IsDownLoadComplete decides the outcome: ShowReady sets it, ShowFailed clears it, and
 * OnClose copies it into the parameter that Open reads at the end.
 */
#include "lobby/navigation/popup_quick_menu_slot_download.h"

#include "app/screen.h"
#include "slots/host/downloads/slot_bundle_manager.h"

namespace client {

FIELDS(Popup_QuickMenuSlotDownLoad, _txtSlotName, _txtProgress, _objCloseBtn, _txtCloseBtn,
       _showCancelBtnTime)
METHODS(Popup_QuickMenuSlotDownLoad, OnClickClose, ShowDownLoadCancalButton)

using enum SLOT_ASSET_TYPE;

Task<bool> Popup_QuickMenuSlotDownLoad::Open(int slotID) {
  Managers::Indicator().ShowLoading(false);
  auto param = std::make_shared<Popup_QuickMenuSlotDownLoad_Param>();
  param->slotID = slotID;
  // The callback lives in the parameter itself, so a shared_ptr captured here would keep the
  // parameter alive for good.
  param->OnClose = [result = std::weak_ptr(param)](PopupBase& popup) {
    if (auto shared = result.lock())
      shared->isReady = static_cast<Popup_QuickMenuSlotDownLoad&>(popup)._IsDownLoadComplete;
  };
  Managers::Popup().CreatePopup<Popup_QuickMenuSlotDownLoad>(std::string(PopupName),
                                                             POPUP_DEPTH::NONE, param);
  co_await param->Gone;
  co_return param->isReady;
}

void Popup_QuickMenuSlotDownLoad::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  Base::OnCreatePopup(param);
  _objCloseBtn->SetActive(false);
  _slotID = GetPopupParam<Popup_QuickMenuSlotDownLoad_Param>()->slotID;
  _slotData = Managers::Data().SlotGame().GetSlotGameData(_slotID);
  if (_slotData)
    _txtSlotName->text = LocalizeWapper::Format("MISSION_SLOT_DOWNLOAD_POPUP", _slotData->SlotName);
  else
    ShowFailed();
}

void Popup_QuickMenuSlotDownLoad::OnStarted() {
  // OnCreatePopup has already shown the failure for an unknown slot. Past this line _slotData is
  // set, which ShowReady relies on.
  if (!_slotData) return;
  SlotBundleManager& bundles = Managers::SlotBundle();
  constexpr SLOT_ASSET_TYPE types[] = {ASSET_TYPE_GAME, ASSET_TYPE_LOAD, ASSET_TYPE_HELP};
  bool isInstalled = std::ranges::all_of(types, [&](SLOT_ASSET_TYPE type) {
    return bundles.IsRequiredDownLoad_SlotAssetById(_slotID, type) ==
           SLOT_ASSET_INSTALL_STATE::NONE;
  });
  if (isInstalled) {
    ShowReady(1);
    return;
  }
  // Armed before the download, so that even an early result can still cancel it.
  Invoke("ShowDownLoadCancalButton", _showCancelBtnTime);
  // The machine's poster may have begun the download, and goes on following it.
  SlotDownLoadManager& downloads = bundles.Downloader();
  if (SlotDownLoadManager::Unit begun = downloads.GetDownLoadUnit(_slotID)) return Follow(*begun);
  auto unit = std::make_shared<SlotGameDownInfoUnit>();
  // The callbacks go in before the unit is queued, so no start or result is missed.
  Follow(*unit);
  for (SLOT_ASSET_TYPE type : types)
    unit->SetSlotDownLoadItem(_slotID, type, SlotBundleManager::GetAssetBundleName(_slotID, type));
  downloads.AddDownLoadList(_slotID, std::move(unit));
}

// --- the download -------------------------------------------------------------------------------

void Popup_QuickMenuSlotDownLoad::Follow(SlotGameDownInfoUnit& unit) {
  auto follow = [self = Ref(this)](auto& callback,
                                   auto method) {  // the queue may outlive the popup
    // Keeps the callback that was there and calls it first, so an earlier follower still hears of
    // the download.
    callback = [self, method, other = callback](int slotID, auto... values) {
      if (other) other(slotID, values...);
      if (self) (self.Get()->*method)(slotID, values...);
    };
  };
  follow(unit.Callback_Start, &Popup_QuickMenuSlotDownLoad::SlotDownLoadStart);
  follow(unit.Callback_Progress, &Popup_QuickMenuSlotDownLoad::SlotDownProgress);
  follow(unit.Callback_DownLoadComplete, &Popup_QuickMenuSlotDownLoad::ResultDownLoading);
}

void Popup_QuickMenuSlotDownLoad::SlotDownLoadStart(int) { WriteText(_txtProgress, "0 %"); }
void Popup_QuickMenuSlotDownLoad::SlotDownProgress(int, float fraction) {
  // The cast drops the fraction: 0.579 shows as 57 %.
  WriteText(_txtProgress, Format("{0} %", static_cast<int>(fraction * 100)));
}
void Popup_QuickMenuSlotDownLoad::ResultDownLoading(int, SLOT_DOWN_COMPLETE result) {
  // After a cancel the popup is closing, and a late result must not change its text or buttons.
  if (_IsDownLoadCancel) return;
  if (result == SLOT_DOWN_COMPLETE::SUC)
    ShowReady(0.5);
  else
    ShowFailed();
}

void Popup_QuickMenuSlotDownLoad::ShowReady(double closeDelay) {
  CancelInvoke("ShowDownLoadCancalButton");
  _IsDownLoadComplete = true;
  _objCloseBtn->SetActive(false);
  SetShown(_txtProgress, false);
  _txtSlotName->text = LocalizeWapper::Format("TEXT_QUICKMENU_ENTERGAME", _slotData->SlotName);
  // Closes by the same path as a tap; _IsDownLoadComplete is set by now, so nothing is cancelled.
  Invoke("OnClickClose", closeDelay);
}

void Popup_QuickMenuSlotDownLoad::ShowFailed() {
  // Otherwise the timer could later relabel the close button as cancel.
  CancelInvoke("ShowDownLoadCancalButton");
  _IsDownLoadComplete = false;
  SetShown(_txtProgress, false);
  _txtSlotName->text = LocalizeWapper::GetString("TEXT_QUICKMENU_MOVE_ERROR");
  ShowCloseButton("BUTTON_TEXT_CLOSE");
}

void Popup_QuickMenuSlotDownLoad::ShowDownLoadCancalButton() {
  ShowCloseButton("BUTTON_TEXT_CANCEL");
}
void Popup_QuickMenuSlotDownLoad::ShowCloseButton(std::string_view textKey) {
  _txtCloseBtn->text = LocalizeWapper::GetString(textKey);
  _objCloseBtn->SetActive(true);
}

void Popup_QuickMenuSlotDownLoad::OnClickClose() {
  if (!_IsDownLoadComplete) {
    // Set before the queue is cleared, so a result reported during the clearing is ignored.
    // Closing after a failure comes through here too.
    _IsDownLoadCancel = true;
    Managers::SlotBundle().Downloader().ClearAllSlotDownLoadList(false);
  }
  Base::OnClickClose();
}

}  // namespace client
