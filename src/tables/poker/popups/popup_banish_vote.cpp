/*
 * Runs the window for a vote on removing a player, which also serves as the question before such a
 * vote and as a plain notice. CreatePopup hands the finished popup to the caller's fill function,
 * and SettingVoteWindow then sets its target, buttons and text. From there OnFrame drives the time
 * bar, while the buttons send a request to the game or just dismiss the window. Both ways of
 * sending end in OnButtonClose, which also stops the clock.
 */
#include "tables/poker/popups/popup_banish_vote.h"

#include "app/screen.h"
#include "protocol/Kavrin/BanishVote_Req.h"
#include "protocol/Kavrin/MyBanishVote_Req.h"
#include "tables/base/table_common.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

FIELDS(PopupBanishVoteController, Obj_Progress, btnAgree, btnDisAgree, btnConfirm, btnCancel,
       Message, Image_VoteWaitTime)
METHODS(PopupBanishVoteController, OnButtonAgree, OnButtonDisAgree, OnButtonConfirm,
        OnButtonRegistYes, OnButtonClose, MyVoteTimeOver)

void PopupBanishVoteController::CreatePopup(std::function<void(PopupBanishVoteController&)> fill) {
  Managers::Popup().CreatePopup<PopupBanishVoteController, Popup_Param>(
      std::string(PopupName), POPUP_DEPTH::STAGE_03, nullptr, [fill](PopupBase& made) {
        auto* popup = dynamic_cast<PopupBanishVoteController*>(&made);
        if (!popup) return;
        PlaceUnder(*popup->object, nullptr);
        fill(*popup);
      });
}

void PopupBanishVoteController::SettingVoteWindow(BANISHVOTE_TYPE type, int seatNum,
                                                  const std::string& nickname,
                                                  const std::string& resultText, int waitTime) {
  using enum BANISHVOTE_TYPE;
  // SeatNum must be set before any button works, because the requests take their target from it;
  // -1 stands for no target.
  SeatNum = seatNum;
  StartTime = Clock::Real();
  RemainTime = static_cast<float>(waitTime);
  // Keeps the full width before OnFrame starts resizing the bar, since every later width is a
  // fraction of this one.
  box_Size = Image_VoteWaitTime->object->SizeDelta();
  SelectGage = true;
  BanishType = type;

  SetShown(Obj_Progress, type == Type_Vote);
  SetShown(btnAgree, type == Type_Vote);
  SetShown(btnDisAgree, type == Type_Vote);
  SetShown(btnConfirm, type != Type_Vote);
  SetShown(btnCancel, type == Type_RegistAsk);
  auto say = [&](std::string_view key) { Message->text = LocalizeWapper::Format(key, nickname); };
  if (type == Type_Vote) say("TEXT_POPUPBVCTRL_MSG_VOTE");
  if (type == Type_RegistAsk) say("TEXT_POPUPBVCTRL_MSG_REQ");
  if (type == Type_Already) say("TEXT_POPUPBVCTRL_MSG_ALREADY");
  // A result arrives as finished text, so the nickname is not used here.
  if (type == Type_Result) Message->text = resultText;
}

void PopupBanishVoteController::OnFrame() {
  if (!SelectGage) return;
  const auto passed = static_cast<float>(Clock::Real() - StartTime);
  // With CountEndTime at 5, a 200-wide bar is 80 wide after 2 seconds. The clamp stops a late
  // frame from drawing it past full width.
  Image_VoteWaitTime->object->SetSizeDelta(
      {box_Size.x * Clamp01(passed / CountEndTime), box_Size.y});
  if (passed >= CountEndTime) MyVoteTimeOver();
}

void PopupBanishVoteController::SendMyVoteResult(int agree) {
  if (SeatNum != -1) {
    Kavrin::MyBanishVote_Req request;
    request.roomNum = GameRoomInfo::Instance().RoomNum();
    request.seatNum = SeatNum;
    request.agree = agree;
    SendToGame(request);
  }
  OnButtonClose();
}

void PopupBanishVoteController::OnButtonConfirm() {
  BanishType == BANISHVOTE_TYPE::Type_RegistAsk ? OnButtonRegistYes() : OnButtonClose();
}

void PopupBanishVoteController::OnButtonRegistYes() {
  GameRoomInfo& room = GameRoomInfo::Instance();
  // The seat is looked up when the button is pressed, so if nobody is found there the player gets
  // a refusal message instead of a request going out.
  if (const GameRoomInfo::Player* target = room.GetPlayerInfo(SeatNum)) {
    Kavrin::BanishVote_Req request;
    request.banishInfo.RoomNum = room.RoomNum();
    request.banishInfo.askSeatNum = room.MySeatNum;
    request.banishInfo.askPID = MyInfo::Instance().PID();
    request.banishInfo.targetSeatNum = SeatNum;
    request.banishInfo.targetPID = target->Ui.pid;
    request.banishInfo.targetNickname = target->Ui.nickName;
    SendToGame(request);
  } else if (SeatNum != -1) {
    ShowRefusal("TEXT_GSCA_REQUEST_KICKUSER_T",
                LocalizeWapper::GetString("TEXT_GSCA_REQUEST_KICKUSER_FAIL"));
  }
  OnButtonClose();
}

void PopupBanishVoteController::OnButtonClose() {
  // Cleared first so that no further OnFrame can reach the timeout and send another vote.
  SelectGage = false;
  ClosePopup();
}

}  // namespace client
