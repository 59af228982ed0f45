/*
 * Runs the mini game tab of the Christmas event: its missions, its web game and the ticket
 * history. On enabling, the tab asks the lobby server for the schedule, which decides whether the
 * play button works, and for the ticket count, after which missions and badges are redrawn from
 * the shared log in ChristmasEvent_Common. A click on play fetches a token, shows the web page and
 * claims the reward once the page has closed. The history popup shows the same log and reports it
 * to the server as seen.
 */
#include "features/events/christmas/christmas_mini_game.h"

#include "app/data/settings_datas.h"
#include "app/device/build.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/content/localization.h"
#include "engine/io/http.h"
#include "engine/ui/loop_list_view.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/web_view_types.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/HaveWebViewEventCoupon_Req.h"
#include "protocol/Kavrin/Lobby/WebViewEventReward_Req.h"
#include "protocol/Kavrin/Lobby/WebViewEventSchedule_Req.h"
#include "protocol/Kavrin/Lobby/WebViewEventToken_Req.h"

namespace client {

FIELDS(ChristmasEventView_MiniGame_Mission, txtMissionState, imgComplete, imgProgress, missionCode)
FIELDS(ChristmasEventView_MiniGame, txtTicketCount, btnPlayGame, goTooltip, btnHistory,
       imgHistoryButtonNew, missions, goCloseEvent, tfCloseEvent_HitoryButtonPos)
METHODS(ChristmasEventView_MiniGame, OnClick_PlayGame, OnClick_MiniGameRecordPopup, OnClick_Tooltip)
FIELDS(MiniGameHistoryItem, txtInfo1, txtInfo2)
FIELDS(PopupChristmasEventMiniGameHistory, loopListView, txtTotalTicket, txtUsableTicket)

using namespace ChristmasEvent_Common;
using namespace Kavrin::Lobby;

namespace {

// The number of a mission in the keys of its texts; 0: none.
int TextNumberOf(MISSION_TYPE type) {
  // These numbers are part of the localization keys and follow neither the order nor the values of
  // the enum, so a new mission needs a case here as well as its texts.
  switch (type) {
    case MISSION_TYPE::Attendance: return 1;
    case MISSION_TYPE::BaccaratPlay: return 2;
    case MISSION_TYPE::BlackjackPlay: return 3;
    case MISSION_TYPE::SlotPlay: return 4;
    case MISSION_TYPE::Betting: return 5;
    default: return 0;
  }
}

}  // namespace

// --- a mission ----------------------------------------------------------------------------------

std::string ChristmasEventView_MiniGame_Mission::GetMissionStateI2Key(MISSION_TYPE type) {
  // SlotPlay gives EVENT_CHRISTMAS_MINIGAME_MISSION4_2; a type without a number gives an empty
  // key.
  int number = TextNumberOf(type);
  return number == 0 ? "" : Format("EVENT_CHRISTMAS_MINIGAME_MISSION{0}_2", number);
}

void ChristmasEventView_MiniGame_Mission::UpdateData(const XmasRPSLog* entry) {
  auto type = static_cast<MISSION_TYPE>(missionCode);
  bool isBetting =
      type == MISSION_TYPE::Betting;  // it earns tickets again and again, up to a limit
  int64_t progress = entry ? entry->progress : 0;
  // Betting is measured against its upper limit: with progress 300, goal 100 and maxGoal 500 the
  // bar stands at 0.6, and the text shows the tickets earned instead of the progress. Without an
  // entry, 0 of 1 leaves the mission open with an empty bar.
  int64_t goal = !entry ? 1 : isBetting ? entry->maxGoal : entry->goal;
  // A goal of 0 counts as reached with progress 0, so the division below is not carried out.
  bool isComplete = progress >= goal;
  SetShown(imgComplete, isComplete);
  imgProgress->fillAmount =
      isComplete ? 1 : static_cast<float>(progress) / static_cast<float>(goal);
  txtMissionState->text =
      isComplete ? LocalizeWapper::GetString("EVENT_CHRISTMAS_MINIGAME_MISSION_COMPLETE")
                 : LocalizeWapper::Format(GetMissionStateI2Key(type),
                                          entry && isBetting ? entry->ticketCount : progress);
}

// --- the tab ------------------------------------------------------------------------------------

void ChristmasEventView_MiniGame::OnEnabled() {
  StartRoutine(Refresh());
  goTooltip->SetActive(false);
  // Added at each enabling and dropped at disabling, so the handler is not registered twice.
  NetworkBroadcaster::On<Kavrin::Lobby::WebViewEventReload_Ntf>().AddUntilDisabled(
      this, &ChristmasEventView_MiniGame::WebViewEventReload_Ntf);
  // Runs alongside Refresh, and both write the ticket count: the later answer stands.
  StartRoutine(LoadTickets());
}

Routine ChristmasEventView_MiniGame::LoadTickets() {
  auto answer = co_await NetworkHelper::SendToLobbyServer(HaveWebViewEventCoupon_Req());
  if (answer->errorCode == 0) SetTicketCount(answer->couponCount);
  // Also done after an error, since missions and badges come from the stored log and not from this
  // answer.
  UpdateTodayMissionUI();
  UpdateNewTicketUI();
}

Routine ChristmasEventView_MiniGame::Refresh() {
  auto answer = co_await NetworkHelper::SendToLobbyServer(WebViewEventSchedule_Req());
  // Off unless a running event is found below, so an error or an empty schedule leaves the button
  // disabled. Until the answer arrives it keeps its former state.
  btnPlayGame->interactable = false;
  if (answer->errorCode != 0) co_return;
  eventDataList = answer->lists;
  SetTicketCount(answer->couponCount);
  for (const WebViewEventData& event : eventDataList.lists) {
    if (!IsEventTime(event.startTime, event.endTime)) continue;
    btnPlayGame->interactable = true;
    // A timer from an earlier refresh would otherwise switch the button off at the old end time.
    closing_.Stop();
    // IsEventTime has already read this end date successfully. The first running event in the list
    // decides; later ones are not looked at.
    closing_ = StartRoutine(CloseGameAt(Utils::Time::ReadServerDate(event.endTime)));
    break;
  }
}

Routine ChristmasEventView_MiniGame::CloseGameAt(DateTime end) {
  co_await Seconds((end - Utils::Time::GetNowDateTimeFromServer()).TotalSeconds());
  btnPlayGame->interactable = false;
}

// An unreadable date counts as closed. Unlike the event's periods, both limits are excluded: an
// event from 10:00 is not yet open at exactly 10:00.
bool ChristmasEventView_MiniGame::IsEventTime(std::string_view start, std::string_view end) {
  using namespace Utils::Time;
  std::optional<DateTime> from = TryReadServerDate(start), to = TryReadServerDate(end);
  DateTime now = GetNowDateTimeFromServer();
  return from && to && *from < now && now < *to;
}

void ChristmasEventView_MiniGame::SetTicketCount(int count) {
  // Also kept in the shared state, where the history popup reads it to work out the used tickets.
  SetUsableTicketCount(count);
  txtTicketCount->text = std::to_string(count);
}

void ChristmasEventView_MiniGame::UpdateTodayMissionUI() {
  // Once the hot time runs, the closing notice takes the place of the missions, and their data is
  // no longer updated.
  bool isOver = IsChristmasEvent_HotTime();
  goCloseEvent->SetActive(isOver);
  for (const auto& mission : missions) {
    SetShown(mission, !isOver);
    if (!isOver)
      mission->UpdateData(GetTodayMissionLog(static_cast<MISSION_TYPE>(mission->missionCode)));
  }
  if (!isOver) return;
  // The button moves under the notice's anchor, with a zero offset. Doing this again changes
  // nothing.
  btnHistory->object->SetParent(tfCloseEvent_HitoryButtonPos);
  btnHistory->object->SetLocalPosition({});
}

void ChristmasEventView_MiniGame::UpdateNewTicketUI() {
  SetShown(imgHistoryButtonNew, IsNewHistoryTicket());
  // The event popup has a badge of its own, which must agree with the one on the button.
  if (auto popup = Managers::Popup().FindPopup<PopupChristmasEvent>(PopupChristmasEvent::PopupName))
    SetShown(popup->imgNewTicket, IsNewHistoryTicket());
}

Routine ChristmasEventView_MiniGame::OnClick_MiniGameRecordPopup() {
  // Returns only when the history popup is gone, so the marks are cleared after reading. The
  // badges read those marks and are therefore refreshed last.
  co_await PopupChristmasEventMiniGameHistory::Open();
  UpdateWatchingHistoryDatas();
  UpdateNewTicketUI();
}

// --- the web game -------------------------------------------------------------------------------

std::string ChristmasEventView_MiniGame::GameAddress(const WebViewEventData& event,
                                                     std::string_view accessToken) {
  // Checked before the query is built, because that carries the access token and the device key.
  // The empty result makes PlayGame show an error instead of a page.
  if (!Http::IsPrivate(event.eventUrl)) return {};
  const std::pair<std::string_view, std::string> parameters[] = {
      {"zone", Utils::Build::HasSymbol_QM_QA() ? "qa" : "real"},
      {"gameCode", std::to_string(event.gameCode)},
      {"appCode", std::to_string(event.appCode)},
      {"storeType", std::to_string(event.storeType)},
      {"pid", MyInfo::Instance().PID()},
      {"accessToken", std::string(accessToken)},
      {"efx", Managers::Data().Settings().MyOption.soundEffect ? "True" : "False"},
      {"device_key", Managers::VyrexAuth().GetDeviceKey()},
      {"lang", Localization::Current().LanguageCode()},
      {"ip", vyrex::Util::Current().GetIP}};
  std::vector<std::string> query;
  // Escaping keeps a character such as & within a value from starting a new parameter.
  for (const auto& [name, value] : parameters)
    query.push_back(std::string(name) + "=" + Http::Escape(value));
  // The question mark is added unconditionally, so eventUrl must come without a query of its own.
  return event.eventUrl + "?" + text::Join(query, "&");
}

void ChristmasEventView_MiniGame::OnClick_PlayGame() {
  Managers::Sound().PlaySFX("Sounds/Sfx/se_ui_button_01");
  // Further clicks are ignored until the whole round is over, including the claim of the reward.
  if (!playing_.IsRunning()) playing_ = Forget(PlayGame());
}

// Outlives the tab: what was won on the page is claimed only after it has closed.
Routine ChristmasEventView_MiniGame::PlayGame() {
  auto token = co_await AskLobby(WebViewEventToken_Req());
  // The tab may have gone during the request; its event list must not be read then.
  if (IsDestroyed()) co_return;
  std::string address;
  // Searched again after the wait, as the event may have ended since the button was enabled.
  auto open = std::ranges::find_if(eventDataList.lists, [](const WebViewEventData& event) {
    return IsEventTime(event.startTime, event.endTime);
  });
  if (token->errorCode == 0 && open != eventDataList.lists.end())
    address = GameAddress(*open, token->accessToken);
  // Empty for a refused token, for no running event, or for an address that GameAddress turned
  // down.
  if (address.empty()) {
    Managers::Popup().CreateMsgNotiPopup(LocalizeWapper::Format("TEXT_CM_ERROR", token->errorCode));
    co_return;
  }
  {
    // Lasts until the page has closed; the reward request after this block brings its own blocker.
    BusyScope busy;
    vyrex::WebViewSettings frame{.isShowControlBar = false,
                                 .isShowNotToday = false,
                                 .isShowClose = false,
                                 .isShowTitleBar = false};
    co_await Managers::VyrexWebView().ShowWebView(address, frame);
  }
  auto reward = co_await AskLobby(WebViewEventReward_Req(), Blocker::Dim);
  if (reward->errorCode == 0) {
    // The claim goes through even if the tab was destroyed meanwhile; only the ticket count is
    // then not written.
    if (!IsDestroyed()) SetTicketCount(reward->couponCount);
  } else if (reward->errorCode !=
             static_cast<int>(Kavrin::ErrorCode::ErrorCode_WebViewEvent_NotData)) {
    Dialogs::ShowErrorCode(reward->errorCode);  // without data, nothing has been played
  }
}

// --- the history --------------------------------------------------------------------------------

void MiniGameHistoryItem::SetItemData(const XmasRPSDailyLog& day) {
  using enum MISSION_TYPE;
  std::vector<std::string> lines;
  // The order here is the order of the lines. Missions that earned nothing return empty text and
  // leave no blank line.
  for (MISSION_TYPE type : {Betting, BaccaratPlay, BlackjackPlay, SlotPlay, Attendance})
    if (std::string line = GetHistoryText(day, type); !line.empty()) lines.push_back(line);
  txtInfo1->text = text::Join(lines, "\n");
  WriteText(txtInfo2, "");
  // Measured only after the text is set, since the height depends on the current text and width.
  // The row is then made 15 units higher than its text, with both widths unchanged.
  float height = txtInfo1->PreferredHeight();
  txtInfo1->object->SetSize({txtInfo1->object->Size().x, height});
  rectTransform->SetSize({rectTransform->Size().x, height + 15});
}

std::string MiniGameHistoryItem::GetHistoryText(const XmasRPSDailyLog& day, MISSION_TYPE type) {
  const XmasRPSLog* entry = FindMissionLog(day, type);
  if (!entry || entry->ticketCount <= 0) return {};
  std::string key = Format("EVENT_CHRISTMAS_MINIGAME_HISTORY{0}", TextNumberOf(type));
  // Entries not yet seen get the first colour, so clearing bCheck changes how a row looks.
  return Format(IsNewDailyGameHistoryData(entry) ? "<color=#8979FF>{0}</color>"
                                                 : "<color=#CBC2FB>{0}</color>",
                LocalizeWapper::Format(key, entry->ticketCount, GetTimeText(entry->regDate)));
}

std::string MiniGameHistoryItem::GetTimeText(int64_t time) {
  // 15:05 on 25 December becomes "12.25 PM 03:05", whatever the device's language.
  return Utils::Time::ConvertTime(time).ToText("MM.dd tt hh:mm", InvariantCulture());
}

Routine PopupChristmasEventMiniGameHistory::Open() {
  Ref<PopupBase> popup;
  {
    BusyScope busy;
    // The callback stores the popup in this routine's own variable, which stays alive across the
    // waits.
    co_await OpenPopup<PopupChristmasEventMiniGameHistory>(
        POPUP_DEPTH::STAGE_00, [popup = std::ref(popup)](PopupBase& made) { popup.get() = &made; });
  }
  // The reference turns empty when the popup is destroyed, and that ends the wait. The busy scope
  // has ended before, so it covers only the opening.
  co_await Until([&] { return !popup; });
}

void PopupChristmasEventMiniGameHistory::OnStarted() {
  int total = GetTotalTicketCount(), usable = GetUsableTicketCount();
  // The second number is the tickets already used: 12 in total with 5 usable gives 7. The
  // subtraction is done in 64 bits so that it cannot overflow.
  txtTotalTicket->text = LocalizeWapper::Format("EVENT_CHRISTMAS_MINIGAME_TOTAL_TICKET", total,
                                                int64_t{total} - usable) +
                         "\n" +
                         LocalizeWapper::Format("EVENT_CHRISTMAS_MINIGAME_USABLE_TICKET", usable);
  // Must be filled before Init, which takes its size and a callback that reads it by index.
  historyDatas = GetHistoryDataa();
  loopListView->Init(static_cast<int>(historyDatas.size()), this,
                     &PopupChristmasEventMiniGameHistory::OnGetItemByIndex);
  Forget(RecieveMiniGameHistoryData(1));
}

void PopupChristmasEventMiniGameHistory::OnDestroyed() {
  Base::OnDestroyed();
  // No request is sent while the app is shutting down or when the managers do not exist.
  if (App::IsRunning() && Managers::IsCreate()) Forget(RecieveMiniGameHistoryData(1));
}

Ref<LoopListItem> PopupChristmasEventMiniGameHistory::OnGetItemByIndex(Ref<LoopListView> list,
                                                                       int index) {
  // An index outside the history gives no row.
  if (index < 0 || index >= std::ssize(historyDatas)) return {};
  // The second lambda refers to this call's index, so it must not be kept after the call returns.
  return ProvideRow<MiniGameHistoryItem>(
      *list, "MiniGameHistoryItem", [](auto& day) { day.Init(); },
      [&](auto& day) { day.SetItemData(historyDatas[index]); });
}

}  // namespace client
