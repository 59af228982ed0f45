#pragma once
#include "app/popups/popup_base.h"
#include "slots/host/slot_game_datas.h"

namespace client {

enum class SLOT_DOWN_COMPLETE : int;
struct SlotGameDownInfoUnit;

struct Popup_QuickMenuSlotDownLoad_Param : Popup_Param {
  int slotID = 0;
  bool isReady = false;  // the machine may start
};

// Downloads the slot machine that a quick link leads to. The player can give it up after a while.
class Popup_QuickMenuSlotDownLoad : public PopupBase {
  COMPONENT(Popup_QuickMenuSlotDownLoad, PopupBase)
 public:
  static constexpr std::string_view PopupName = "Popup_QuickMenuSlotDownLoad";

  Ref<Text> _txtSlotName, _txtProgress;
  Ref<SceneObject> _objCloseBtn;
  Ref<Text> _txtCloseBtn;
  float _showCancelBtnTime = 3;

  // Ends when it has closed: whether the machine may start.
  static Task<bool> Open(int slotID);

  void OnCreatePopup(std::shared_ptr<Popup_Param> param) override;
  void OnClickClose() override;
  void ShowDownLoadCancalButton();

  // --- what the download tells
  void SlotDownLoadStart(int slotID);
  void SlotDownProgress(int slotID, float fraction);
  void ResultDownLoading(int slotID, SLOT_DOWN_COMPLETE result);

 protected:
  void OnStarted() override;

 private:
  void Follow(SlotGameDownInfoUnit& unit);
  void ShowReady(double closeDelay);
  void ShowFailed();
  void ShowCloseButton(std::string_view textKey);

  int _slotID = 0;
  Held<SlotGameData> _slotData;
  bool _IsDownLoadComplete = false;
  bool _IsDownLoadCancel = false;
};

}  // namespace client
