/*
 * Runs the daily mission window, from loading the missions to claiming, exchanging and buying
 * more. OpenAsync loads the data before the popup opens, OnStarted settles the tab, and a tab
 * change leads to Refresh, which redraws the dash, pass, list and countdown from _dataSource.
 * Clicks on a row come back through its listeners and run as routines in flows_; these write the
 * server's answer into _dataSource first and redraw afterwards. Commands from outside update the
 * pass animation or, when the day changes, reload the data.
 */
#include "features/missions/popup_mission.h"

#include "app/data/game_code.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/busy_scope.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/countdown.h"
#include "app/ui/tabs.h"
#include "engine/ui/loop_list_view.h"
#include "features/missions/pass/mission_pass_view.h"
#include "features/social/storage/inventory_tasks.h"
#include "lobby/channels/channel_view_item.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "lobby/scene/lobby_commands.h"
#include "lobby/scene/lobby_enum.h"
#include "protocol/Kavrin/Lobby/MISSION_GOTO_ACTION.h"
#include "protocol/Kavrin/Lobby/SLOT_DISPLAY_AREA.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Ans.h"

namespace client {

FIELDS(PopupMissionItem, _txtRewardPoint, _txtGameName, _txtMissionName, _txtRewardCount,
       _imgRewardIcon, _btnRefresh, _btnReward, _btnShortCut, _speical, _animator)
METHODS(PopupMissionItem, OnClickReward, OnClickRefresh, OnClickShortCut)
FIELDS(PopupMission, _loopListView, _tabGroup, _txtProgressCount, _txtRefresh, _txtRemainTime,
       _txtPassPoint, _imgPassProgress, _rectPassProgressFx, _dashGradient, _passGetAnimator,
       _nextDash, _nextOpenDash, _nextPurchaseDash, _txtPurchaseDash, _imgPurchaseIcon,
       _txtPurchaseCount, _PurchaseLayOut, _passView, _txtDash, _dashTierLow, _dashTierHigh,
       _colorStep1, _colorStep2, _colorStep3, _colorStep4)
METHODS(PopupMission, OnClick_MissionPass, OnClick_NextDash)

using namespace Kavrin::Lobby;

// --- a row --------------------------------------------------------------------------------------

void PopupMissionItem::SetItemData(const Mission& mission, MISSION_CATEGORY category) {
  turning_.Stop();  // the list may have given the row to another mission
  _data = mission;
  _category = category;
  auto marked = [&](std::string amount) {
    return mission.isSpecial ? Format("<color=#fff21b>{0}</color>", amount) : amount;
  };
  SetShown(_speical, mission.isSpecial);
  _txtRewardPoint->text = marked(std::to_string(mission.rewardPoint));
  _txtRewardCount->text = marked(Utils::Money::GetMoneyMarkString(mission.rewardCount));
  _txtGameName->text = Utils::Localize::GameCodeTo(mission.gameCode);
  _imgRewardIcon->sprite = MissionHelper::GetIcon(mission.rewardType);
  _txtMissionName->text = MissionHelper::GetMissionName(mission);
  // An unfinished mission offers the shortcut and a complete one the reward button. Once the
  // reward is taken the button stays visible but cannot be pressed.
  SetShown(_btnShortCut, !mission.isComplete && !mission.isReceivedReward);
  SetShown(_btnReward, mission.isComplete);
  _btnReward->interactable = !mission.isReceivedReward;
}

void PopupMissionItem::SetRefreshItemData(const Mission& mission) {
  // An earlier turn still under way would otherwise end later and write its older mission over
  // this one.
  turning_.Stop();
  turning_ = StartRoutine(TurnOver(mission));
}

// Takes the mission by value because the routine outlives the call that started it, and with it
// the caller's reference.
Routine PopupMissionItem::TurnOver(Mission mission) {
  _animator->Play("PopupMissionItem_Refresh", 0, 0);
  // Waits a frame before the first look, as the animator may still report its previous state right
  // after Play. The content is then exchanged halfway through the animation.
  do co_await EndOfFrame();
  while (_animator->CurrentState().normalizedTime < 0.5);
  // SetItemData stops whatever turning_ holds, which here would be this very routine, so the
  // handle is cleared first.
  turning_ = {};
  SetItemData(mission, _category);
}

void PopupMissionItem::Tell(const Action& action) {
  SoundHelper::ClickNormalButton();
  // Passes the mission the row holds at the moment of the click, so the listeners stay right when
  // the list gives the row to another mission.
  if (action) action(_data);
}

// --- opening and closing ------------------------------------------------------------------------

void PopupMission::Open(CategoryType type) { MissionFlows().Run(OpenAsync(type)); }

Routine PopupMission::OpenAsync(CategoryType type) {
  // Lasts until the popup is open, so it covers both the loading and the opening. The callback may
  // capture by reference because this routine waits for it.
  BusyScope busy;
  MissionDataSource source = co_await MissionTask::MissionDataAsync();
  co_await OpenPopup<PopupMission>(POPUP_DEPTH::STAGE_00, [&](PopupMission& popup) {
    popup._dataSource = source;
    popup._categoryType = type;
  });
}

void PopupMission::OnCreated() {
  _tabGroup->AddTabChangeEventListener([this](int, int) { OnTabChanged(); });
  SetShown(_passView, false);
  Managers::Command().AddCommandListener(this, &PopupMission::ResetMissionAsync);
  Managers::Command().AddCommandListener(this, &PopupMission::OnPassRewardComplete);
}

void PopupMission::OnStarted() {
  // A type given to Open is kept; only None leaves the choice to FirstTab. The enum's values serve
  // directly as tab indices.
  if (_categoryType == CategoryType::None) _categoryType = FirstTab();
  int tab = static_cast<int>(_categoryType);
  DebugLog::KELog(Format("PopupMission tab : {0}", tab));
  if (_tabGroup->TabIndex() != tab) _tabGroup->SetTabIndex(tab);
  if (_passView) _passView->Hide();
}

// Starts from the currency side the player is on. In the main lobby, a reward waiting on just one
// side overrides that: with one only under PokerChip, the PokerChip tab opens even if the lobby is
// on FyxCoin. If both or neither wait, the lobby's side stands.
auto PopupMission::FirstTab() const -> CategoryType {
  bool isFyxCoin = LocatorHelper::IsFyxCoin();
  if (LocatorHelper::IsMainLobby()) {
    bool remainFyx = _dataSource.IsRemainReward(MISSION_CATEGORY::FYXCOIN);
    bool remainPoker = _dataSource.IsRemainReward(MISSION_CATEGORY::POKERCHIP);
    DebugLog::KELog(
        Format("PopupMission rewards wait : FyxCoin {0}, PokerChip {1}", remainFyx, remainPoker));
    if (remainFyx != remainPoker) isFyxCoin = remainFyx;
  }
  return isFyxCoin ? CategoryType::FyxCoin : CategoryType::PokerChip;
}

// However it was closed: a mission's link closes it too.
void PopupMission::OnDestroyed() {
  Base::OnDestroyed();
  // While the application shuts down the managers may already be gone, so nothing is stored or
  // sent.
  if (!App::IsRunning() || !Managers::IsCreate()) return;
  // Stored before the commands go out, so that a listener reading the flag finds the new value.
  Managers::Data().Mission().IsRemainRewardMission = _dataSource.CheckRemainReward();
  Managers::Command().InvokeCommand(LobbyMissionNewCommnad());
  Managers::Command().InvokeCommand(LobbyInventoryNewCommnad());
}

// --- what it shows ------------------------------------------------------------------------------

MISSION_CATEGORY PopupMission::TabMissionCategory() const {
  // Must agree with the order of CategoryType, where PokerChip is 0 and FyxCoin is 1.
  return _tabGroup->TabIndex() == 0 ? MISSION_CATEGORY::POKERCHIP : MISSION_CATEGORY::FYXCOIN;
}

void PopupMission::OnTabChanged() {
  // The list is set up once, on the first tab change; later changes only redraw it.
  if (!_loopListView->IsInitialized())
    _loopListView->Init(0, this, &PopupMission::OnGetItemByIndex);
  Refresh();
}

void PopupMission::Refresh() {
  const MissionDataSource::View& view = _dataSource.GetDailyMission(TabMissionCategory());
  // Without data for this side the method leaves early, and what was drawn before stays on screen.
  if (!view) {
    DebugLog::KELog(Format("PopupMission has no missions of {0}", EnumName(TabMissionCategory())));
    return;
  }
  SetNextDash(*view);
  SetMissionInfo(*view);
  SetPassInfo();
  // Puts the missions nearest to completion first: 3 of 4 gives 0.75 and comes before 1 of 2 with
  // 0.5, and equal ones keep their order. The stored list itself is sorted, because
  // OnGetItemByIndex reads it by row index; this must happen before the list is refreshed. The
  // lower limit of 1 prevents a division by zero.
  std::ranges::stable_sort(view->missionList, std::greater(), [](const Mission& mission) {
    return static_cast<float>(mission.processCount) /
           static_cast<float>(std::max(mission.completeCount, 1));
  });
  // The extra row is the padding at the end: 5 missions make 6 rows, and index 5 is the padding.
  _loopListView->SetListItemCount(static_cast<int>(view->missionList.size()) + 1);
  _loopListView->RefreshAllShownItem();
  // The previous countdown must end first, or two routines would write different times into the
  // same text after a tab change.
  remainTime_.Stop();
  auto words = [](int64_t left) {
    return LocalizeWapper::Format("MISSION_REMAIN_TIME", Utils::Time::GetRemainTimeToString(left));
  };
  remainTime_ =
      StartRoutine(CountDownOn(_txtRemainTime, static_cast<int64_t>(view->missionEndTime), words));
}

// The panel appears once the current dash is finished, for example at step 5 of 5. Below the
// maximum dash it offers to open the next one; at the maximum it offers to buy an additional one.
void PopupMission::SetNextDash(const View& view) {
  SetShown(_nextDash, view.currentStep >= view.maxStep);
  if (view.currentStep < view.maxStep) return;
  SetShown(_nextOpenDash, view.currentDash < view.maxDash);
  SetShown(_nextPurchaseDash, view.currentDash >= view.maxDash);
  _txtPurchaseDash->text =
      LocalizeWapper::Format("MISSION_NEXT_PURCHASE_DASH", view.missionDashPurchaseCount,
                             view.missionDashMaxPurchaseCount);
  // When the purchases are used up, say 2 of 2, the price and its layout disappear, while the text
  // with the counts set above remains.
  bool canBuy = view.missionDashPurchaseCount < view.missionDashMaxPurchaseCount;
  SetShown(_PurchaseLayOut, canBuy);
  SetShown(_txtPurchaseCount, canBuy);
  if (!canBuy) return;
  _imgPurchaseIcon->sprite = MissionHelper::GetIcon(view.missionDashPurchasePriceType);
  _txtPurchaseCount->text = Utils::Money::GetMoneyMarkString(view.missionDashPurchasePrice);
}

void PopupMission::SetMissionInfo(const View& view) {
  const int dash = view.currentDash;
  // One purchase is enough to make the dash an additional one, which then loses its number in the
  // title.
  const bool isExtra = view.missionDashPurchaseCount > 0;
  _txtDash->text = isExtra ? LocalizeWapper::GetString("MISSION_ADDITIONAL")
                           : LocalizeWapper::Format("MISSION_DASH", dash);
  // The order of the tests matters: dash 1 is decided before the purchase is looked at, and a
  // purchase before the higher numbers. Dash 3 gets the third colour, but with a purchase it gets
  // the second and the low tier.
  _dashGradient->color2 = dash == 1              ? _colorStep1
                          : isExtra || dash == 2 ? _colorStep2
                          : dash == 3            ? _colorStep3
                          : dash == 4            ? _colorStep4
                                                 : _colorStep1;
  const bool isLowTier = isExtra || dash == 1 || dash == 2;
  SetShown(_dashTierLow, isLowTier);
  SetShown(_dashTierHigh, !isLowTier);
  _txtProgressCount->text =
      LocalizeWapper::Format("MISSION_PROGRESS_COUNT", view.currentStep, view.maxStep);
  // While refreshes remain their number is shown; after that, the price of buying one.
  if (view.remainRefreshCount > 0) {
    _txtRefresh->text = LocalizeWapper::Format("MISSION_REMAIN_REFRESH", view.remainRefreshCount);
  } else {
    std::string currency = MissionHelper::GetPriceTypeName(view.missionRefreshPurchasePriceType);
    _txtRefresh->text = LocalizeWapper::Format(
        "MISSION_REMAIN_BUY_REFRESH", Format("{0}{1}", view.missionRefreshPurchasePrice, currency));
  }
}

void PopupMission::SetPassInfo() {
  const MissionDatas& missions = Managers::Data().Mission();
  // A side without a pass keeps the pass display as it was.
  if (!missions.GetMissionPassData(TabMissionCategory())) return;
  int64_t current = missions.GetMissionPassCurrentPoint(TabMissionCategory());
  int64_t max = missions.GetMissionPassMaxPoint(TabMissionCategory());
  // With 6000 of 24000 points the fill is 0.25, and the effect below gets a quarter of the bar's
  // width so that it ends where the bar does. Without points the division is skipped.
  float fill = current >= 1 ? static_cast<float>(current) / static_cast<float>(max) : 0;
  _imgPassProgress->fillAmount = fill;
  _rectPassProgressFx->SetSize(
      {fill * _imgPassProgress->object->Size().x, _rectPassProgressFx->Size().y});
  _txtPassPoint->text =
      LocalizeWapper::Format("MISSION_PROGRESS_POINT", ToText(current, "N0"), ToText(max, "N0"));
  ShowWaitingPassReward();
}

// Kept apart from SetPassInfo so that OnPassRewardComplete can change the animation without
// redrawing the points.
void PopupMission::ShowWaitingPassReward() {
  _passGetAnimator->Play(Managers::Data().Mission().IsRemainRewardPass(TabMissionCategory())
                             ? "PopupMission_GetMissionPass_Get"
                             : "PopupMission_GetMissionPass_None");
}

Ref<LoopListItem> PopupMission::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  const MissionDataSource::View& view = _dataSource.GetDailyMission(TabMissionCategory());
  // An index equal to the size is let through, since it stands for the padding row handled next.
  // Outside that range the list gets no row.
  if (!view || index < 0 || index > std::ssize(view->missionList)) return {};
  if (index == std::ssize(view->missionList)) return list->NewItem("ItemLastPadding");
  return ProvideRow<PopupMissionItem>(
      *list, "PopupMissionItem",
      [this](PopupMissionItem& row) {
        // The routine takes its own copy of the mission, so it does not matter if the row is given
        // another one while the request runs.
        row.AddRewardEventListener(
            [this](const Mission& m) { flows_.Run(RewardDailyMissionAsync(m)); });
        row.AddRefreshEventListener(
            [this](const Mission& m) { flows_.Run(RefreshMissionAsync(m)); });
        row.AddShortCutEventListener([this](const Mission& m) { OnMissionShorcut(m); });
      },
      [&](auto& row) { row.SetItemData(view->missionList[index], TabMissionCategory()); });
}

// --- what the player does. The popup may be gone when an answer comes. ---------------------------

Routine PopupMission::RewardDailyMissionAsync(Mission mission) {
  // Read before the wait, because the player may have changed the tab by the time the answer
  // comes.
  MISSION_CATEGORY category = TabMissionCategory();
  Msg<RecvDailyMissionReward_Ans> answer;
  {
    // The inner scope lets the busy state end with the answer, before the redraw and the gift
    // count request.
    BusyScope busy;
    answer = co_await MissionTask::RewardDailyMissionAsync(category, mission);
  }
  if (!IsDestroyed()) {
    _dataSource.SetNewMission(category, *answer);
    Refresh();
  }
  // From here on nothing touches the popup, so the rest of the game hears of the new mission even
  // when the window was closed during the wait.
  Managers::Command().InvokeCommand(MissionRefreshCommand(answer->newMission));
  // The gift count is requested before the inventory command goes out, so its listeners are not
  // told too early.
  co_await InventoryTasks::GiftCountTask();
  Managers::Command().InvokeCommand(LobbyInventoryNewCommnad());
}

Routine PopupMission::RefreshMissionAsync(Mission mission) {
  auto answer = co_await MissionTask::RefresDailyMissionAsync(
      _dataSource.GetDailyMission(TabMissionCategory()), mission.gameCode);
  // Without an answer the mission and its row stay as they are.
  if (!answer) co_return;
  // The answer is stored under its own category even if another tab is open now; only the visible
  // rows need the tab to match.
  if (!IsDestroyed()) _dataSource.SetRefreshMission(answer->missionCategory, *answer);
  if (!IsDestroyed() && answer->missionCategory == TabMissionCategory()) {
    // Looks for the row still holding the old mission's game code and turns over just that one. A
    // full Refresh would sort the list again and fill the row at once, cutting the animation
    // short.
    for (const Ref<LoopListItem>& item : _loopListView->ShownItems())
      if (auto row = item->GetComponent<PopupMissionItem>();
          row && row->GetGameCode() == mission.gameCode)
        row->SetRefreshItemData(answer->refreshMission);
    // Brings the number of remaining refreshes, or the price, up to date.
    SetMissionInfo(*_dataSource.GetDailyMission(TabMissionCategory()));
  }
  Managers::Command().InvokeCommand(MissionRefreshCommand(answer->refreshMission));
}

void PopupMission::OnClick_NextDash() {
  SoundHelper::ClickNormalButton();
  flows_.Run(NextDahsAsyc());
}

Routine PopupMission::NextDahsAsyc() {
  MISSION_CATEGORY category = TabMissionCategory();
  // A copy, not the reference used elsewhere, because it is needed after the wait, when the popup
  // and its _dataSource may be gone.
  MissionDataSource::View view = _dataSource.GetDailyMission(category);
  if (!view) co_return;
  // The same comparison as in SetNextDash, so the request matches the panel that was pressed: dash
  // 2 of 3 opens the next, dash 3 of 3 buys one.
  if (view->currentDash < view->maxDash) {
    auto opened = co_await MissionTask::NextDashOpenAsync(category);
    BeginDash(*view, *opened);
  } else {
    auto bought = co_await MissionTask::NextDashPurchaseAsync(category, view);
    // No purchase was made, so neither the dash nor the display changes.
    if (!bought) co_return;
    BeginDash(*view, *bought);
  }
  if (!IsDestroyed()) Refresh();
  Managers::Command().InvokeCommand(MissionNextDashCommand());
}

// Turns the mission's goal into a link for the quick menu. Most goals fix the currency side, but
// the card games at the end follow the open tab. A goal not listed here does nothing.
void PopupMission::OnMissionShorcut(const Mission& mission) {
  using enum MISSION_GOTO_ACTION;
  using Links = QuickMenuLinkMgr;
  using Side = CARD_GAME_CHANNEL_MODE;
  auto go = [](auto link) { Managers::QuickMenu().SetQuickLinkData(std::move(link)); };
  switch (mission.goTo) {
    case SLOT_GAME:
      // The extra text should hold the number of a slot machine. If it cannot be read as a number,
      // the link leads to the slot lobby instead.
      if (auto slot = text::Parse<int>(mission.extraInfo))
        return go(Links::MoveInGame{.GameCode = GAME_CODE_SLOT,
                                    .ChannelMode = Side::POKERCHIP,
                                    .SlotID = *slot,
                                    .SlotArea = SLOT_DISPLAY_AREA::MISSION});
      [[fallthrough]];
    case SLOT_LOBBY: return go(Links::MoveLobby{GAME_CODE_SLOT, Side::POKERCHIP});
    case BACCARAT_GAME:
      return go(Links::MoveLobby{mission.gameCode, Side::POKERCHIP, Links::CustomMode::Classic});
    case BACCARAT_GAME_SUPER_SIX:
      return go(Links::MoveLobby{mission.gameCode, Side::POKERCHIP, Links::CustomMode::SuperSix});
    case BLAKJACK_GAME:
    case TAISAI_GAME: return go(Links::MoveLobby{mission.gameCode, Side::POKERCHIP});
    case POKER_GAME:
    case NEW_POKER_GAME:
    case BADUKI_GAME:
    case HOLDEM_GAME:
      return go(Links::MoveLobby{
          mission.gameCode,
          TabMissionCategory() == MISSION_CATEGORY::POKERCHIP ? Side::POKERCHIP : Side::FYXCOIN});
    case MAIN_LOBBY: return go(Links::MoveLobby{LOBBY_FYXCOIN, Side::FYXCOIN});
    case PROFILE_POPUP: return go(Links::OpenPopup{.PopupName = "PopupProfile"});
  }
}

void PopupMission::OnClick_MissionPass() {
  SoundHelper::ClickNormalButton();
  if (_passView) _passView->SetMissionPass(TabMissionCategory());
}

// --- what happens meanwhile ---------------------------------------------------------------------

void PopupMission::OnPassRewardComplete(const MissionPassRewardCompleteCommand&) {
  DebugLog::KELog(Format("PopupMission pass of {0}, a reward waits : {1}",
                         EnumName(TabMissionCategory()),
                         Managers::Data().Mission().IsRemainRewardPass(TabMissionCategory())));
  ShowWaitingPassReward();
}

Routine PopupMission::ResetMissionAsync(DailyUserDataUpdateCommand) {
  DebugLog::KELog("PopupMission : the day has changed");
  // Read before the player confirms, while the stored pass is still the one from before the
  // reload. Less than 1 left on the server's time counts as over and selects the pass texts
  // instead of the daily ones.
  uint64_t passEnd =
      Managers::Data().Mission().GetMissionPassData(TabMissionCategory())->missionEndTime;
  bool isPassOver = Utils::Time::GetRemainTimeByServerTime(static_cast<int64_t>(passEnd)) < 1;
  std::string title = LocalizeWapper::GetString(isPassOver ? "MISSION_PASS_TIME_RESET_TITLE"
                                                           : "MISSION_DAILY_TIME_RESET_TITLE");
  std::string message = LocalizeWapper::GetString(isPassOver ? "MISSION_PASS_TIME_RESET"
                                                             : "MISSION_DAILY_TIME_RESET");
  co_await Managers::Popup().OpenConfirmPopupWithOneBtn(title, message);
  MissionFlows().Run(ReloadAsync());
}

Routine PopupMission::ReloadAsync() {
  MissionDataSource source = co_await MissionTask::MissionDataAsync();
  // The popup may have been closed while the data was loading, so this comes before any member is
  // touched.
  if (IsDestroyed()) co_return;
  _dataSource = std::move(source);
  Refresh();
  // An open pass page must be given the category again to show the reloaded pass; a hidden one
  // gets it when it is next opened.
  if (_passView && _passView->IsShow()) _passView->SetMissionPass(TabMissionCategory());
}

}  // namespace client
