/*
 * Shows the number and title of a private room with a background behind them. In a game that is
 * not of the gold type, the badge switches itself off at creation.
 */
#include "tables/popups/game_room_info_controller.h"

#include "app/screen.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

FIELDS(GameRoomInfoController, FamilyImage, TxtRoomNumber, TxtRoomName, Roombg)

namespace {

bool ShowInFriendRoom(const Ref<Text>& view, std::string text) {
  // Outside a private room the text is emptied, which hides the view and makes the answer false.
  if (!GameRoomInfo::Instance().IsPrivateRoomNow()) text.clear();
  WriteText(view, text);
  SetShown(view, !text.empty());
  return !text.empty();
}

}  // namespace

void GameRoomInfoController::OnCreated() {
  if (GameRoomInfo::Instance().IsGoldTypeGame())
    RefreshAll();
  else
    object->SetActive(false);
}

void GameRoomInfoController::RefreshAll() {
  SetActiveFamilyImage();
  // Both calls stand apart from the condition below: inside it, a shown number would short-circuit
  // the call that sets the name.
  bool hasNumber = SetRoomNumberText();
  bool hasName = SetRoomNameText();
  SetShown(Roombg, hasNumber || hasName);
}

void GameRoomInfoController::SetActiveFamilyImage() { SetShown(FamilyImage, false); }

bool GameRoomInfoController::SetRoomNumberText() {
  // The prefix keeps this text from being empty, so in a private room the background shows even
  // without a title.
  return ShowInFriendRoom(TxtRoomNumber,
                          "NO." + std::to_string(GameRoomInfo::Instance().RoomInfo.ri.roomPWD));
}

bool GameRoomInfoController::SetRoomNameText() {
  return ShowInFriendRoom(
      TxtRoomName, LocalizeWapper::GetKeyString(GameRoomInfo::Instance().RoomInfo.ri.roomTitle));
}

}  // namespace client
