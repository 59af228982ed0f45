#pragma once
#include "lobby/bars/lobby_scene_bottom_base.h"

namespace client {

class LobbySceneBottomMission;
class LobbySceneBottomRanking;
struct LobbySceneCommand_RefreshChannelView;

// Below the channels of a game: its rooms or duels, its hot time, the player's mission and rank.
class LobbySceneBottomChannel : public LobbySceneBottomBase {
  COMPONENT(LobbySceneBottomChannel, LobbySceneBottomBase)
 public:
  Ref<Button> RankBtn, RoomListBtn, VSBtn;
  Ref<LobbySceneBottomMission> Mission;
  Ref<LobbySceneBottomRanking> Ranking;
  Ref<SceneObject> HotTimeEvent;
  Ref<Animator> HotTimeEventAnimator;
  Ref<Text> HotTimeEventPrepareText, HotTimeEventOnText;

  void SetScrollInOut(MoveAction action) override;
  void SetLobbyBottomButton();
  void OnClick_RoomList();
  void OnClick_VS();

 protected:
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void RefreshChannel(const LobbySceneCommand_RefreshChannelView&) { SetLobbyBottomButton(); }
  void StartHotTime(int gameCode);
  void ShowHotTime(bool isShown, std::string_view animation);
};

}  // namespace client
