/*
 * Runs the table's menu: moving to another room, leaving, taking back an accepted invitation, and
 * two sound switches. Once a departure is reserved, as MySeat().IsReserveLeave tells, the move and
 * leave buttons both cancel it instead. While an accepted invitation can be taken back,
 * ActiveIviteCancleBtn disables the menu button and shows the cancel button.
 */
#include "tables/holdem/popups/holdem_menu.h"

#include "app/data/room_request.h"
#include "app/data/settings_datas.h"
#include "app/screen.h"
#include "protocol/Kavrin/MovingRoom_Req.h"
#include "protocol/Kavrin/ReservationCancle_Req.h"
#include "tables/base/ask_game.h"
#include "tables/base/gdui_buttons.h"
#include "tables/holdem/holdem_common.h"

namespace client {

using namespace holdem;

FIELDS(HoldemMenu, AniRoot, ImgRoomMove, ImgMenu, TxtRoomMove, TxtRoomExit1, TxtRoomExit2,
       RoomMoveBtn, InviteCancleBtn, ToggleBtnFXSound, ToggleBtnVoice)
METHODS(HoldemMenu, OnClickMenuOpen, OnClickMenuClose, OnClickRoomMove, OnClickRoomLeave,
        OnClickIviteCancle, OnClickVoice, OnClickFXSound)

namespace {

Color TintOf(bool isUsable) { return isUsable ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1}; }

void CancelReservation() {
  Kavrin::ReservationCancle_Req request;
  request.reservation = TableRoot().Data.HDLeaveReserveType;
  SendToGame(request);
}

// The member pointer lets both switches share one path: store, save, then apply. The mixer takes
// the opposite sense, so switching on passes false for mute.
void SwitchSound(bool Kavrin::ClientOptionModel::* option, AudioMixerGroupId group, bool isOn) {
  Managers::Data().Settings().MyOption.*option = isOn;
  Managers::Data().Settings().SaveExOption();
  Managers::Sound().MuteAudioMixerGroup(group, !isOn);
  SoundHelper::ClickNormalButton();
}

}  // namespace

void HoldemMenu::Init() {
  HideAll(AniRoot);
  IsMoveRoomOK = IsMoveRoomSend = false;
  IsOpenMen = true;
  SetExitLabel("TEXT_HDM_EXIT");
  const Kavrin::ClientOptionModel& options = Managers::Data().Settings().MyOption;
  ToggleBtnFXSound->SetToggleState(options.soundEffect);
  ToggleBtnVoice->SetToggleState(options.voice);
}

void HoldemMenu::SetExitLabel(std::string_view key) {
  TxtRoomExit1->text = TxtRoomExit2->text = GetString(key);
}

void HoldemMenu::OnClickMenuOpen() {
  if (!IsOpenMen) return;
  PlayFromStart(AniRoot, "HD_MenuPopup_In");
  UpdateRoomMoveBtn();
}

void HoldemMenu::OnClickMenuClose() { HideAll(AniRoot); }

void HoldemMenu::UpdateRoomMoveBtn() {
  // Only a player who takes part in the hand is held back; one who sits it out may move while the
  // others play.
  bool isPlaying =
      MySeat().IsInHand() && IsWithin(TableRoot().CurGameState, THOLDEM_GAME_STATE_START,
                                      THOLDEM_GAME_STATE_RESULT_AFTER_LOBBY);
  RoomMoveBtn->interactable = !isPlaying && !IsFriendRoom();
  ImgRoomMove->color = TxtRoomMove->color = TintOf(RoomMoveBtn->interactable);
}

void HoldemMenu::OnClickRoomMove() {
  if (MySeat().IsReserveLeave) {
    CancelReservation();
  } else {
    // Keeps a second click from sending another request. Init clears both flags.
    if (IsMoveRoomOK || IsMoveRoomSend) return;
    AskGame(Kavrin::MovingRoom_Req());
    IsMoveRoomSend = true;
  }
  OnClickMenuClose();
}

void HoldemMenu::OnClickRoomLeave() {
  if (MySeat().IsReserveLeave)
    CancelReservation();
  else
    TableRoot().Request_ExitRoomHoldem();
  OnClickMenuClose();
}

void HoldemMenu::ActiveIviteCancleBtn(bool isActive) {
  ImgMenu->raycastTarget = !isActive;
  // The picture need not carry a Button, hence the check.
  if (auto button = ImgMenu->GetComponent<Button>()) button->interactable = !isActive;
  ImgMenu->color = TintOf(!isActive);
  SetShown(InviteCancleBtn, isActive);
  if (isActive) OnClickMenuClose();
}

void HoldemMenu::OnClickIviteCancle() {
  SoundHelper::ClickNormalButton();
  TableRoot().OnClickCancleInvite();
  // The rejection above goes to the lobby, while a reserved departure is held by the game server
  // and needs a request of its own.
  if (MySeat().IsReserveLeave) CancelReservation();
  ActiveIviteCancleBtn(false);
  // Cleared last, because OnClickCancleInvite reads it to name the invitation it rejects.
  Managers::Data().GameRoom().AcceptinvitationInfo = nullptr;
}

void HoldemMenu::OnClickVoice() {
  SwitchSound(&Kavrin::ClientOptionModel::voice, AudioMixerGroupId::Voice, ToggleBtnVoice->IsOn());
}

void HoldemMenu::OnClickFXSound() {
  SwitchSound(&Kavrin::ClientOptionModel::soundEffect, AudioMixerGroupId::SFX,
              ToggleBtnFXSound->IsOn());
}

}  // namespace client
