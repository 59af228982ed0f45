#pragma once

#include "lobby/bars/lobby_scene_bottom_base.h"

namespace client {

class UITabGroup;
struct LobbyCommand_ReturnBottomMenuBackground;
struct LobbyInventoryNewCommnad;
struct LobbyMissionNewCommnad;

// Below the main lobbies: the tabs that lead from one to the other, and the ways into missions,
// gifts, the shop and free money.
class LobbySceneBottomMain : public LobbySceneBottomBase {
  COMPONENT(LobbySceneBottomMain, LobbySceneBottomBase)
 public:
  Ref<UITabGroup> _tabGroup;  // can't be used while the lobby changes
  Ref<SceneObject> MissionRedDot, InvenRedDot;
  Ref<Image> _imgBack, GameBarImg;
  std::vector<Ref<SceneObject>> FreeChargeBtns;  // for Android, iOS, desktop
  Ref<SceneObject> Hottime, SlotHottime;

  void Init(Ref<LobbySceneRoot> sceneRoot) override;
  void SetTabState(BottomGameTab tab);      // only shows it
  bool IsChangingTab() const;               // the player is on his way to a main lobby
  bool IsLeaving(BottomGameTab tab) const;  // for another main lobby
  void SetTabIndex(BottomGameTab tab);      // goes there
  void OnChangeBackground(LOBBY_BACKGROUND_TYPE type);

  void OnClick_Mission();
  void OnClick_Inventory();
  void OnClick_Shop();
  void OnClick_ShopLotto();
  void OnClick_FreeChargePopup();
  Routine OpenFreeChargePopup();  // ends when it has closed
  void OnClick_VideoCharge();
  void OnClick_FreeCharge();
  void OnClick_Bonus();

 protected:
  void OnCreated() override;
  void OnFrame() override;

 private:
  void OnTabChanged(int tab);
  Routine TabChangedTask(int tab);
  void OnReturnTabState(const LobbyCommand_ReturnBottomMenuBackground&);
  void UpdateInvenRedDot(const LobbyInventoryNewCommnad&);
  void UpdateMissionRedDot(const LobbyMissionNewCommnad&);
  void ShowFreeChargeButton();
  int64_t _shownTime = -1;  // of the hot-time marks
};

}  // namespace client
