/*
 * Runs one popup in three forms: a question whether to send a player away, and two notices with a
 * single button. CreatePopup makes the popup and passes it to the caller's function, which picks
 * the form through one of the Show methods. The question stores the displayed name in the login
 * data, where the notices read it, so a notice names the player last asked about.
 */
#include "tables/popups/popup_banish.h"

#include "app/screen.h"
#include "protocol/Kavrin/BanStatus.h"
#include "protocol/Kavrin/Banish_Req.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"
#include "startup/login_datas.h"
#include "tables/base/table_common.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

FIELDS(Popup_Banish, TxtMsg1, TxtMsg2, BtnOk, BtnCancel)
METHODS(Popup_Banish, OnClickConfirm, OnClickCancel)

void Popup_Banish::CreatePopup(std::function<void(Popup_Banish&)> fill) {
  // The callback holds its own copy of fill, which therefore stays valid if the popup is made
  // after this call has returned.
  Managers::Popup().CreatePopup<Popup_Banish, Popup_Param>(
      std::string(PopupName), POPUP_DEPTH::STAGE_03, nullptr, [fill](PopupBase& made) {
        auto* popup = dynamic_cast<Popup_Banish*>(&made);
        if (!popup) return;
        PlaceUnder(*popup->object, nullptr);
        fill(*popup);
      });
}

int Popup_Banish::MaxCount() const {
  using enum Kavrin::MEMBERS_GRADE;
  switch (static_cast<Kavrin::MEMBERS_GRADE>(MembersGrade)) {
    case MEMBERS_GRADE_PREMIUM:
    case MEMBERS_GRADE_DIAMOND: return 8;
    case MEMBERS_GRADE_STANDARD:
    case MEMBERS_GRADE_GOLD: return 4;
    default: return 2;
  }
}

void Popup_Banish::ShowBanishPopup(std::function<int()> findSeat, int membersGrade,
                                   const std::string& nickName, bool isHoldem) {
  FindSeat = std::move(findSeat);
  MembersGrade = membersGrade;
  IsHoldem = isHoldem;
  IsAlram = false;
  LoginDatas& login = Managers::Data().Login();
  // The status is looked up by a name converted without regard to the table, whereas shownName
  // depends on isHoldem. The two may differ at a Hold'em table, so one cannot stand in for the
  // other.
  const Kavrin::BanStatus* status =
      login.GetBanStatus(Utils::String::ConvertNickName(nickName, true));
  const std::string shownName = Utils::String::ConvertNickName(nickName, !isHoldem);
  // Without a membership, a player has to be warned first.
  if (membersGrade == 0 && (!status || status->banWarningCount == 0)) {
    TxtMsg1->text = LocalizeWapper::Format("TEXT_POPUPBAN_BAN_MSG_WREQ", shownName);
    TxtMsg2->text = LocalizeWapper::Format("TEXT_POPUPBAN_WBAN_COUNT", wMaxCount, wMaxCount);
  } else {
    TxtMsg1->text = LocalizeWapper::Format("TEXT_POPUPBAN_BAN_MSG_REQ", shownName);
    TxtMsg2->text =
        LocalizeWapper::Format("TEXT_POPUPBAN_BAN_COUNT", login.RemainBanishCount, MaxCount());
  }
  login.ListBanNickName = shownName;
}

void Popup_Banish::ShowReserveBanish(int membersGrade) {
  ShowNotice("TEXT_POPUPBAN_BAN_MSG_R", membersGrade);
}
void Popup_Banish::ShowBanishWarning(int membersGrade) {
  ShowNotice("TEXT_POPUPBAN_BAN_MSG_W", membersGrade);
}

void Popup_Banish::ShowNotice(std::string_view key, int membersGrade) {
  MembersGrade = membersGrade;
  IsAlram = true;
  TxtMsg1->text = LocalizeWapper::Format(key, Managers::Data().Login().ListBanNickName);
  SetShown(TxtMsg2, false);
  SetShown(BtnCancel, false);
  // With Cancel hidden, OK stands alone and moves to x 0 at its old height.
  BtnOk->SetLocalPosition({0, BtnOk->LocalPosition().y});
}

void Popup_Banish::OnClickConfirm() {
  // A notice takes -1 without calling FindSeat, which only the question sets; calling an empty
  // std::function throws. Seat -1 and the player's own seat send nothing, but the popup closes all
  // the same.
  const GameRoomInfo& room = GameRoomInfo::Instance();
  // Somebody else may have taken his seat since.
  if (int seat = IsAlram ? -1 : FindSeat(); seat != -1 && seat != room.MySeatNum) {
    Kavrin::Banish_Req request;
    // ShowBanishPopup does not set HoldemRoomId. For a Hold'em table the caller has to, or the
    // request carries 0.
    request.roomNum = IsHoldem ? HoldemRoomId : room.RoomNum();
    request.seatNum = seat;
    SendToGame(request);
  }
  ClosePopup();
}

}  // namespace client
