/*
 * Runs the bar below the main lobbies: the tabs that lead from one to another, the red dots, the
 * hot-time marks and the buttons for popups. A chosen tab goes to OnTabChanged, which locks the
 * tabs and repaints the bar at once, and then to TabChangedTask, which waits for the lobby to
 * change and unlocks them. If the lobby isn't reached, OnReturnTabState brings the former tab
 * back. The state they share is the tab group's Interactable: while it is false, a change is under
 * way.
 */
#include "lobby/bars/lobby_scene_bottom_main.h"

#include "app/base/extensions.h"
#include "app/data/hot_time.h"
#include "app/data/player_prefs.h"
#include "app/data/small_datas.h"
#include "app/device/platform.h"
#include "app/device/publisher.h"
#include "app/navigation/location_factory.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/tabs.h"
#include "features/missions/lucky/popup_lucky_bonus.h"
#include "features/missions/mission_datas.h"
#include "features/missions/popup_mission.h"
#include "features/shop/money/charge_popups.h"
#include "features/shop/money/free_charge.h"
#include "features/shop/popup_shop.h"
#include "features/social/storage/popup_inventory.h"
#include "lobby/flows/lobby_exception_handler.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "lobby/scene/lobby_commands.h"
#include "lobby/scene/lobby_helper.h"
#include "lobby/scene/lobby_scene_root.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client {

FIELDS(LobbySceneBottomMain, _tabGroup, MissionRedDot, InvenRedDot, _imgBack, GameBarImg,
       FreeChargeBtns, Hottime, SlotHottime)
METHODS(LobbySceneBottomMain, OnClick_Mission, OnClick_Inventory, OnClick_Shop, OnClick_ShopLotto,
        OnClick_FreeChargePopup, OnClick_VideoCharge, OnClick_FreeCharge, OnClick_Bonus)

void LobbySceneBottomMain::OnCreated() {
  CommandManager& commands = Managers::Command();
  commands.AddCommandListener(this, &LobbySceneBottomMain::OnReturnTabState);
  commands.AddCommandListener(this, &LobbySceneBottomMain::UpdateInvenRedDot);
  commands.AddCommandListener(this, &LobbySceneBottomMain::UpdateMissionRedDot);
}

void LobbySceneBottomMain::Init(Ref<LobbySceneRoot> sceneRoot) {
  // Comes first because it sets SceneRoot, without which OnTabChanged does nothing.
  Base::Init(sceneRoot);
  _tabGroup->AddTabChangeEventListener([this](int tab, int) { OnTabChanged(tab); });
  // Both handlers ignore the command's contents, so an empty one serves to draw the dots for the
  // first time.
  UpdateInvenRedDot({});
  UpdateMissionRedDot({});
  ShowFreeChargeButton();
  int lastPlayed = Utils::PlayerPrefs::LoadLastPlayGame();
  // A code of 0 or less, or one that belongs to no tab, leaves the tabs as they are.
  if (lastPlayed <= 0) return;
  BottomGameTab tab = LobbyHelper::GetBottomTab(lastPlayed);
  if (tab != BottomGameTab::None) SetTabState(tab);
}

void LobbySceneBottomMain::ShowFreeChargeButton() {
  if (FreeChargeBtns.empty()) return;
  using enum PlatformBase::PlatformType;
  PlatformBase::PlatformType platform = Managers::Publisher().CurrentPlatform().GetPlatformType();
  // A button's index is its platform's distance from Android in the enum, so FreeChargeBtns has to
  // follow the enum's order: Android's button is entry 0, and the platform one after it has entry
  // 1.
  ShowOnly(FreeChargeBtns, static_cast<int>(platform) - static_cast<int>(Android));
  if (platform != Android && platform != iOS && platform != Standalone)
    DebugLog::KELog("충전소를 지원하지 않는 운영체제 입니다");
}

void LobbySceneBottomMain::UpdateInvenRedDot(const LobbyInventoryNewCommnad&) {
  SetShown(InvenRedDot, Managers::Data().Gift().GiftCount > 0);
}
void LobbySceneBottomMain::UpdateMissionRedDot(const LobbyMissionNewCommnad&) {
  SetShown(MissionRedDot, Managers::Data().Mission().IsRemainRewardMission);
}

void LobbySceneBottomMain::OnFrame() {
  // Hot times begin and end with a second.
  int64_t now = Utils::Time::GetNowTimeFromServer();
  // The exchange stores the new second and gives back the old one, so the marks are worked out
  // once a second and not in every frame.
  if (std::exchange(_shownTime, now) == now) return;
  const HotTimeDatas& hotTimes = Managers::Data().HotTimeEvent();
  auto show = [](const Ref<SceneObject>& mark, bool isOn) {
    // Touches the object only when its state really changes.
    if (mark && mark->IsActiveSelf() != isOn) mark->SetActive(isOn);
  };
  constexpr int kTables[] = {GAME_CODE_POKER,     GAME_CODE_BADUKI, GAME_CODE_BACCARAT,
                             GAME_CODE_BLACKJACK, GAME_CODE_TAISAI, GAME_CODE_HOLDEM};
  // One mark stands for all these games together, and lights up as soon as one of them has its hot
  // time; slots have their own.
  show(Hottime, std::ranges::any_of(kTables, [&](int game) { return hotTimes.IsHotTimeOn(game); }));
  show(SlotHottime, hotTimes.IsHotTimeOn(GAME_CODE_SLOT));
}

void LobbySceneBottomMain::OnChangeBackground(LOBBY_BACKGROUND_TYPE type) {
  struct Look {
    std::string_view back, bar, pressed, divider;
  };
  Look look;
  switch (type) {
    case LOBBY_BACKGROUND_TYPE::POKERCHIP:
      look = {"Common_Ui_Table_Bar_bg", "Common_Ui_Pokerchip_Gamebar_bg",
              "Common_Ui_Pokerchip_Gamebar_press", "Common_Ui_Pokerchip_Gamebar_line01"};
      break;
    case LOBBY_BACKGROUND_TYPE::FYXCOIN:
      look = {"Common_Ui_Table_Bar_bg", "Common_Ui_Table02_Gamebar_bg",
              "Common_Ui_Table02_Gamebar_press", "Common_Ui_Table_Gamebar_line01"};
      break;
    case LOBBY_BACKGROUND_TYPE::SLOT:
      look = {"Common_Ui_Slot_Bar_bg", "Common_Ui_Slot_Gamebar_bg", "Common_Ui_Slot_Gamebar_press",
              "Common_Ui_Slot_Gamebar_line01"};
      break;
    default: break;
  }
  auto sprite = [](std::string_view name) {
    return Managers::AssetBundle().GetSprite("VPX_Common", name);
  };
  LudraScriptExtension::Set(_imgBack, sprite(look.back));
  LudraScriptExtension::Set(GameBarImg, sprite(look.bar));
  _tabGroup->SetChangeSprite_OnBtn(sprite(look.pressed));
  _tabGroup->SetChangeSprite_Divisions(sprite(look.divider));
}

// --- from lobby to lobby ------------------------------------------------------------------------

void LobbySceneBottomMain::SetTabState(BottomGameTab tab) {
  // Tab and background are set together so that they can't part. OnReturnTabState relies on this
  // to undo what OnTabChanged painted in advance.
  _tabGroup->SetTabState(static_cast<int>(tab));
  OnChangeBackground(LobbyHelper::GetBackgroundOf(tab));
}
void LobbySceneBottomMain::SetTabIndex(BottomGameTab tab) {
  // The bar may still be hidden, as Init leaves it; here it appears at once, without a slide.
  if (!IsActiveView()) SetActiveView(true);
  // A second change would be refused, and leave the mark on its tab.
  if (_tabGroup->Interactable) _tabGroup->SetTabIndex(static_cast<int>(tab));
}

bool LobbySceneBottomMain::IsChangingTab() const { return !_tabGroup->Interactable; }
// During a change TabIndex already names the tab being entered. On the way from tab 1 to tab 2
// this is true for 1 and false for 2; with no change under way it is false for both.
bool LobbySceneBottomMain::IsLeaving(BottomGameTab tab) const {
  return IsChangingTab() && _tabGroup->TabIndex() != static_cast<int>(tab);
}

void LobbySceneBottomMain::OnTabChanged(int tab) {
  // Before Init there is no scene to change, and with the tabs locked a change is already running;
  // neither case may start another.
  if (!SceneRoot || !_tabGroup->Interactable) return;
  // Locked before the task starts, so that a tab reported in the meantime is dropped by the test
  // above.
  _tabGroup->Interactable = false;
  // Painted ahead of the new lobby, for an immediate response; a failed change takes it back.
  OnChangeBackground(LobbyHelper::GetBackgroundOf(static_cast<BottomGameTab>(tab)));
  // The press doesn't wait for the change. What TabChangedTask throws ends up with the wrapper
  // around it.
  Forget(LobbyExceptionHandler::TryCatchEnterMainLobbyException(TabChangedTask(tab)));
}

Routine LobbySceneBottomMain::TabChangedTask(int tab) {
  BottomGameTab wanted = static_cast<BottomGameTab>(tab);
  bool isThere = false;
  try {
    isThere =
        co_await SceneRoot->EnterMainLobbyChangeView(LocationFactory::CreateLocationLobby(wanted));
  } catch (...) {
    // Make the tabs usable again after any failure.
    if (_tabGroup) OnReturnTabState({});
    // Passed on to the wrapper from OnTabChanged, now that the tabs are usable again.
    throw;
  }
  // Uses only locals and shared services, since the bar itself may be gone by now; the game is
  // remembered even then.
  if (isThere)
    Utils::PlayerPrefs::SaveLastPlayGame(LobbyHelper::GetMainLobbyCode(wanted),
                                         MyInfo::Instance().PID());
  if (!_tabGroup) co_return;  // a game was entered meanwhile, and the lobby is gone
  // The change can also fall through without an exception, and is then undone in the same way.
  // OnReturnTabState unlocks the tabs itself.
  if (!isThere) co_return OnReturnTabState({});
  _tabGroup->Interactable = true;
}

// Serves the command sent from elsewhere as well as both failures in TabChangedTask. Whichever
// comes first restores the tab and unlocks, so that a later call finds the tabs unlocked and
// doesn't move them a second time. After a failed change from tab 1 to tab 2, PreTabIndex gives 1
// and that tab is marked again.
void LobbySceneBottomMain::OnReturnTabState(const LobbyCommand_ReturnBottomMenuBackground&) {
  if (_tabGroup->Interactable) return;  // no change is under way, or it was undone already
  // Where no lobby has been shown yet, no tab is selected, so that each can be pressed.
  if (SceneRoot->CurrentScrollViewBase())
    SetTabState(static_cast<BottomGameTab>(_tabGroup->PreTabIndex()));
  else
    _tabGroup->SetTabState(static_cast<int>(BottomGameTab::None));
  // Unlocked last: should restoring the tab be reported as a change, OnTabChanged still finds the
  // tabs locked and starts nothing.
  _tabGroup->Interactable = true;
}

// --- buttons ------------------------------------------------------------------------------------

void LobbySceneBottomMain::OnClick_Mission() {
  SoundHelper::ClickNormalButton();
  PopupMission::Open();
}
void LobbySceneBottomMain::OnClick_Inventory() {
  SoundHelper::ClickNormalButton();
  PopupInventory::Open();
}
void LobbySceneBottomMain::OnClick_Shop() {
  SoundHelper::ClickNormalButton();
  PopupShop::Open(Kavrin::ShopGroupCode::SHOPGROUP_SPECIAL);
}
void LobbySceneBottomMain::OnClick_ShopLotto() {
  SoundHelper::ClickNormalButton();
  // Goes through the quick menu's link, which names the popup by a string and carries the shop
  // group as a plain number, where OnClick_Shop opens the shop directly.
  Managers::QuickMenu().SetQuickLinkData(QuickMenuLinkMgr::OpenPopup{
      .PopupName = "PopupShop",
      .Param_1 = static_cast<int>(Kavrin::ShopGroupCode::SHOPGROUP_VANTRYLOTTO)});
}
void LobbySceneBottomMain::OnClick_FreeChargePopup() {
  SoundHelper::ClickNormalButton();
  DebugLog::KELog("[LobbySceneBottomMain::OnClick_Charge]");
  Forget(OpenFreeChargePopup());
}
// Not a coroutine itself; it hands on the popup's own routine, which the click starts without
// waiting for it.
Routine LobbySceneBottomMain::OpenFreeChargePopup() { return PopupFreeCharge::OpenAsync(); }
void LobbySceneBottomMain::OnClick_VideoCharge() {
  SoundHelper::ClickNormalButton();
  Forget(ChageUtil::VideoCharge());
}
void LobbySceneBottomMain::OnClick_FreeCharge() {
  SoundHelper::ClickNormalButton();
  Forget(ChageUtil::FreeCharge());
}
void LobbySceneBottomMain::OnClick_Bonus() {
  SoundHelper::ClickNormalButton();
  // Opens the popup even when a bonus could be collected, unlike the button of
  // LobbySceneBottomLuckyBonus, which then collects it at once.
  PopupLuckyBonus::Open();
}

}  // namespace client
