#pragma once
#include "app/popups/popup_base.h"

namespace client {

// Asks whether to send a player from a card or Hold'em table, and tells what came of it.
class Popup_Banish : public PopupBase {
  COMPONENT(Popup_Banish, PopupBase)
 public:
  static constexpr std::string_view PopupName = "Popup_Banish";
  // `fill` gives the popup one of its three forms.
  static void CreatePopup(std::function<void(Popup_Banish&)> fill);

  Ref<Text> TxtMsg1, TxtMsg2;
  Ref<SceneObject> BtnOk, BtnCancel;
  std::function<int()> FindSeat;  // of the player in question; -1: he has left
  int MembersGrade = 0;           // the player's own
  bool IsBanish = false;
  bool IsAlram = false;  // a notice: confirming sends nothing
  bool IsHoldem = true;
  int64_t HoldemRoomId = 0;  // the Hold'em table states its room along with the request
  int wMaxCount = 2;

  int MaxCount() const;  // requests that the membership allows
  // The nickname as the server has it. At a Hold'em table the popup masks it.
  void ShowBanishPopup(std::function<int()> findSeat, int membersGrade, const std::string& nickName,
                       bool isHoldem);
  void ShowReserveBanish(int membersGrade);
  void ShowBanishWarning(int membersGrade);
  void OnClickConfirm();
  void OnClickCancel() { ClosePopup(); }

 private:
  void ShowNotice(std::string_view key, int membersGrade);
};

}  // namespace client
