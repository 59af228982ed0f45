#pragma once
#include "app/navigation/scene_root.h"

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

  Ref<LobbyScrollViewBase> CurrentScrollViewBase() const { return _currentScrollViewBase; }
  // It was opened while the server could not be reached, and lacks what it has asked for.
  bool IsIncomplete() const { return _lacksData || !_currentScrollViewBase; }

  // --- the arrival
  Routine SetUp() override;
  Routine LoadUI();  // what is still missing of the bars and views
  void InitUIView();
  void GetLobbyFirstCheckTask();
  // What waits for the player, one popup after another. Message boxes wait until they are over.
  Routine DeferredMsgTasks();
  Routine ExecuteDeferredTasks();
  Routine OpenShopOfferPopup(CancellationSource cts);  // at most one

  // --- views
  void OnLoadView(const LobbySceneCommand_LoadViewInfo& command);
  void OnLoadScrollView(const LobbySceneCommand_LoadViewInfo& command);
  void SetMainBottomTabIndex(BottomGameTab tab);  // goes there
  void SetMainBottomTabState(BottomGameTab tab);  // only shows it
  // The player is on his way to a main lobby. What he leaves can still be pressed meanwhile.
  bool IsChangingTab() const;
  void ActiveViewWillDisappear();
  void LocationViewFadeInOut(MoveAction action);

  // Moves to a main lobby, or to the channels of a game. Returns false if another change is under
  // way. Errors of the lobby flows are rethrown after the previous view has been restored.
  Task<bool> EnterMainLobbyChangeView(Place place);
  Task<bool> EnterChannelChangeView(Place place);
  // Waits until the view's items have moved in; the view of that place, if one is given.
  Routine ViewIsShown(Place place);
  void RequestLeaveGameLobbyChannel();
  // A change has failed.
  void ChangeMainLobbyChannelException();
  void ChangeGameChannelLobbyException();

  static std::string_view GetLobbyBgmName(int gameCode);
  void LobbyPlayBGM(int gameCode);

  bool BackButtonUp();
  void OnClick_Back();  // from the channels to their main lobby
  void CreateEndPopup();

 protected:
  void OnCreated() override;

 private:
  template <class T>
  Routine LoadPart(Ref<T>& part, std::string_view name, Ref<SceneObject> parent);
  Ref<LobbyScrollViewBase> ViewOf(const LobbySceneCommand_LoadViewInfo& command) const;
  Task<bool> ChangeView(Place place, Routine flow);
  Routine GoToMainLobby(Place place);
  Routine GoToChannels(Place place);

  Routine CloseDialogPopupTasks(CloseDialogPopupCommnad command);
  Routine ClosePopupTasks(ClosePopupCommnad command);

  Ref<LobbyScrollViewBase> _currentScrollViewBase;
  bool _lacksData = false;
};

}  // namespace client
