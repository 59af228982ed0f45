#pragma once
// Quick links: banners, missions, rankings and invitations that take the player somewhere. They
// wait in a queue; one is carried out at a time.
//
//   Managers::QuickMenu().SetQuickLinkData(QuickMenuLinkMgr::OpenPopup{.PopupName = "PopupShop"});

#include "lobby/scene/lobby_enum.h"
#include "protocol/Kavrin/Baccarat/BaccaratCustomMode.h"
#include "protocol/Kavrin/InvitationCard.h"
#include "protocol/Kavrin/Lobby/SLOT_DISPLAY_AREA.h"

namespace client {

class QuickMenuLinkMgr : public Component {
  COMPONENT(QuickMenuLinkMgr, Component)
 public:
  using CustomMode = Kavrin::Baccarat::BaccaratCustomMode;
  using ChannelSide = CARD_GAME_CHANNEL_MODE;

  struct OpenPopup {
    std::string PopupName;
    int Param_1 = 0, Param_2 = 0;
    std::string Content;  // an address, or the template of "POPUP"
    bool IsEquals(const OpenPopup& other) const;
  };
  struct MoveLobby {
    int GameCode = 0;  // main lobbies too
    ChannelSide ChannelMode = ChannelSide::NONE;
    CustomMode BaccaratCustom = CustomMode::None;
    bool IsEquals(const MoveLobby& other) const;
  };
  struct MoveInGame {
    int GameCode = 0;
    CustomMode BaccaratCustom = CustomMode::None;
    ChannelSide ChannelMode = ChannelSide::NONE;
    int SlotID = 0;
    Kavrin::Lobby::SLOT_DISPLAY_AREA SlotArea{};
    bool IsEquals(const MoveInGame& other) const;  // wherever the slot was shown
  };
  struct MoveFriendInGame {
    int GameCode = 0;
    CustomMode BaccaratCustom = CustomMode::None;
    ChannelSide ChannelMode = ChannelSide::NONE;
    Kavrin::InvitationCard InvitationCardGame;
    bool IsEquals(const MoveFriendInGame& other) const;
  };

  // One that equals a link in the queue is dropped.
  void SetQuickLinkData(OpenPopup link);
  void SetQuickLinkData(MoveLobby link);
  void SetQuickLinkData(MoveInGame link);
  void SetQuickLinkData(MoveFriendInGame link);
  void CloseQuickLinkPopup(std::string_view popupName);  // the first link to it
  void Clear();  // also the link under way: the player has signed out

 private:
  struct QuickLinkData {
    std::variant<OpenPopup, MoveLobby, MoveInGame, MoveFriendInGame> data;
    bool bCall = false;  // it is under way
  };
  using Link = std::shared_ptr<QuickLinkData>;

  template <class T>
  bool IsQueued(const T& link) const;
  void AddQuickLink(QuickLinkData link);
  void CloseQuickLink(const Link& link);
  Routine CorQuickLinkProcess();
  Routine QuickMenuLink(Link link);
  Routine Follow(Link link);

  std::deque<Link> _quickLinkDataList;  // the first is the one under way
  RoutineHandle _linkRoutine;
};

// The moves, each ending where it leads. They throw what the lobby flows throw, and
// QuickMenuCanceledException for what is not there.
namespace QuickMenuLinkTasks {
Routine MoveLobbyTask(QuickMenuLinkMgr::MoveLobby link);
Routine MoveInGameTask(QuickMenuLinkMgr::MoveInGame link);
Routine MoveFriendInGameTask(QuickMenuLinkMgr::MoveFriendInGame link);
}  // namespace QuickMenuLinkTasks

}  // namespace client
