#pragma once
#include "startup/scene_root.h"

namespace engine {
class EventSystem;
}

namespace client {

class LobbySceneBottomChannel;
class LobbySceneBottomMain;
class LobbySceneTopMenu;
class LobbyScrollViewBase;
class LoginManagerForLobbyScene;
struct CloseDialogPopupCommnad;
struct ClosePopupCommnad;
struct ILocation;
struct LobbySceneCommand_LoadViewInfo;
inline namespace LobbyEnum {
enum class BottomGameTab : int;
enum class MoveAction : int;
}  // namespace LobbyEnum

// Root of the lobby: bars above and below one of five views, which follows the place the player is
// at.
class LobbySceneRoot : public SceneRootBase {
  COMPONENT(LobbySceneRoot, SceneRootBase)
 public:
  using Place = std::shared_ptr<ILocation>;

  Ref<engine::EventSystem> EventSystem;
  Ref<SceneObject> TopTransform, CenterTransform, BottomTransform;
  // None until they are loaded.
  Ref<LobbySceneTopMenu> TopMenuScript;
  Ref<LobbySceneBottomMain> MainBottomScript;
  Ref<LobbySceneBottomChannel> ChannelBottomScript;
  Ref<LobbyScrollViewBase> SlotView, FyxCoinGameView, PokerChipGameView, FyxCoinChannelView,
      PokerChipChannelView;
  Ref<LoginManagerForLobbyScene> LoginManager;
  bool IsChangeGameLobbyChannel = false;  // a change of the view is under way

  Routine SetUp() override;
  Ref<LobbyScrollViewBase> CurrentScrollViewBase() const { return _currentScrollViewBase; }

  void InitUIView();
  void OnLoadView(const LobbySceneCommand_LoadViewInfo& command);
  void OnLoadScrollView(const LobbySceneCommand_LoadViewInfo& command);

  void SetMainBottomTabIndex(BottomGameTab tab);  // goes there
  void SetMainBottomTabState(BottomGameTab tab);  // only shows it
  void ActiveViewWillDisappear();
  void LocationViewFadeInOut(MoveAction action);

  // To a main lobby, or to the channels of a game. False: another change is under way. They throw
  // what the lobby flows throw.
  Task<bool> EnterMainLobbyChangeView(Place place);
  Task<bool> EnterChannelChangeView(Place place);
  void RequestLeaveGameLobbyChannel();
  // A change has failed: the view before comes back.
  void ChangeMainLobbyChannelException();
  void ChangeGameChannelLobbyException();

  static std::string_view GetLobbyBgmName(int gameCode);
  void LobbyPlayBGM(int gameCode);

  bool BackButtonUp();
  void OnClick_Back();  // from the channels to their main lobby
  void CreateEndPopup();

 private:
  Ref<LobbyScrollViewBase> _currentScrollViewBase;
};

}  // namespace client
