#pragma once
// The rooms of the table games, a tab per game. Choosing a tab moves the player into that game's
// channels.
#include "app/popups/popup_base.h"
#include "protocol/Kavrin/Baccarat/BaccaratCustomMode.h"

namespace client {

class BaseRoomListView;
class UITabGroup;

class PopupGameRoomList : public PopupBase {
  COMPONENT(PopupGameRoomList, PopupBase)
 public:
  using CustomMode = Kavrin::Baccarat::BaccaratCustomMode;
  static constexpr std::string_view PopupName = "Popup_GameRoomList";
  static void Open(int gameCode, CustomMode customMode);

  int OpenGameCode;
  CustomMode OpenCustomMode = CustomMode::None;
  Ref<UITabGroup> _tabGroup;
  std::vector<Ref<BaseRoomListView>> GameList;  // in the order of the tabs

  PopupGameRoomList();
  void Init(int gameCode, CustomMode customMode);
  void SetTab(int gameCode);
  int GetTabIndex() const;
  void RefreshUserInfo() {}  // this popup shows nothing of the player

 protected:
  void OnCreated() override;

 private:
  Ref<BaseRoomListView> View(int tabIndex) const;  // none: the tab has no rooms
  void OnTabChanged(int tabIndex, int preTabIndex);
  static Routine OpenTask(int gameCode, CustomMode customMode);
};

}  // namespace client
