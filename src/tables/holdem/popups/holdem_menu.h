#pragma once
#include "tables/holdem/holdem_messages.h"

namespace client {

class GDUIToggleButton;

// The table's menu. While a departure is reserved, its move and leave buttons cancel that.
class HoldemMenu : public Component {
  COMPONENT(HoldemMenu, Component)
 public:
  Ref<Animator> AniRoot;  // the panel
  Ref<Image> ImgRoomMove, ImgMenu;
  Ref<Text> TxtRoomMove, TxtRoomExit1, TxtRoomExit2;
  Ref<Button> RoomMoveBtn, InviteCancleBtn;
  Ref<GDUIToggleButton> ToggleBtnFXSound, ToggleBtnVoice;
  bool IsMoveRoomOK = false;    // the server has accepted a move
  bool IsMoveRoomSend = false;  // a move request waits for its answer
  bool IsOpenMen = false;       // the menu may be opened

  void Init();
  void SetExitLabel(std::string_view key);
  void UpdateRoomMoveBtn();
  void ActiveIviteCancleBtn(bool isActive);

  void OnClickMenuOpen();
  void OnClickMenuClose();
  void OnClickRoomMove();
  void OnClickRoomLeave();
  void OnClickIviteCancle();
  void OnClickVoice();
  void OnClickFXSound();
};

}  // namespace client
