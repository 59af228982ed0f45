/*
 * Asks the lobby server for the menu's figures, opens the popup with that answer, and runs the
 * money exchange through a web page. Open waits for the answer and hands it to SetData, which
 * redraws at once or leaves that to OnStarted. An exchange click goes through OpenExchange and
 * ShowExchangeView to ExchangeOnPage, where the page's result string is sent to the lobby and the
 * reply's code becomes a message. New balances take another way: the MoveGameMoney_Ans handler
 * stores them and dispatches an event, on which an open menu refreshes.
 */
#include "features/profile/popup_more_details.h"

#include "app/base/event.h"
#include "app/data/config.h"
#include "app/data/small_datas.h"
#include "app/device/build.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/open_popup.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "engine/content/word_table.h"
#include "engine/io/crypto.h"
#include "engine/io/http.h"
#include "features/profile/settings/popup_settings.h"
#include "features/security/safe/safe_deposit_task.h"
#include "features/shop/vip_datas.h"
#include "features/social/friends/popup_friend_msg.h"
#include "lobby/flows/lobby_network_handler.h"
#include "lobby/flows/on_lobby.h"
#include "platform_sdk/vyrex_helper.h"
#include "platform_sdk/web_view_types.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/Lobby/MoveGameMoney_Req.h"
#include "protocol/Kavrin/Lobby/SeeMoreMenu_Req.h"

namespace client {

using namespace Kavrin::Lobby;

FIELDS(PopupMoreDetails, _imgBgs, _btnMessage, _txtFriends, _txtMessages, _btnSafeBox, _txtFyxcoin,
       _txtPokerchip, _btnExchangeToPc, _btnExchangeToVpl, _btnContactUs, _btnVipContactUs,
       _btnSettings, _btnNotice, _btnCustomerCenter)

namespace {

const ConfigData& ExchangeConfig() { return *Managers::Data().Config().ConfigData; }

Routine AskAndOpenMoreDetails() {
  // Lives in the coroutine's frame, so it covers both the wait for the server and the opening of
  // the popup.
  BusyScope busy;
  auto answer = co_await NetworkHelper::SendToLobbyServer(SeeMoreMenu_Req());
  co_await OpenPopup<PopupMoreDetails>(POPUP_DEPTH::DIALOG,
                                       [answer](auto& popup) { popup.SetData(*answer); });
}

Routine OpenExchange(std::string urlFormat) {
  if (urlFormat.empty())
    co_await Dialogs::Tell("MORE_DETAIL_UI_EXCHANGER_CHECKING_TITLE",
                           "MORE_DETAIL_UI_EXCHANGER_CHECKING_MESSAGE");
  else
    co_await PopupMoreDetails::ShowExchangeView(urlFormat);
}

std::string ExchangeResult(int errorCode) {
  using LocalizeWapper::GetString;
  switch (errorCode) {
    case 0: return GetString("MOVEGAMEMONEY_RESULTOK");
    case 1107: return GetString("MOVEGAMEMONEY_ERROR_MSG");
    case 4503: return GetString("EXCHANGE_ERROE_OVERMONEY");
    case 4504: return GetString("EXCHANGE_ERROE_SERVICE_OFF");
  }
  // Other codes are looked up under a key of their own. The comparison below relies on GetString
  // giving back the key when it has no text: for 1200 without an entry, the result is the general
  // message followed by " (1200)".
  const std::string key = Format("MOVEGAMEMONEY_ERROR_MSG{0}", errorCode);
  std::string text = GetString(key);
  return text == key ? Format("{0} ({1})", GetString("MOVEGAMEMONEY_ERROR_MSG"), errorCode) : text;
}

void TellOfFailedExchange() {
  Forget(Dialogs::Tell("MOVEGAMEMONEY_MSG_TITLE", "MOVEGAMEMONEY_ERROR_MSG"));
}

Routine ExchangeOnPage(std::string url) {
  // The address carries a digest of the access token.
  if (!Http::IsPrivate(url)) co_return TellOfFailedExchange();
  auto page = co_await Managers::VyrexWebView().ShowWebViewForOptString(
      url, VyrexHelper::GetWebViewSettings());
  if (page.WebState == vyrex::WebState::Fail) TellOfFailedExchange();
  // Any state but Success ends the exchange before the lobby is asked; of these, only Fail has
  // shown a message.
  if (page.WebState != vyrex::WebState::Success) co_return;

  Managers::VyrexWebView().CloseWebView();
  MoveGameMoney_Req request;
  // The string that the page handed over goes to the lobby unchanged. The balances are not touched
  // in this routine: the handler of MoveGameMoney_Ans below sets them.
  request.qmMsg = page.OptString;
  auto answer = co_await AskLobby(request, Blocker::Dim);
  co_await Managers::Popup().OpenConfirmPopupWithOneBtn(
      LocalizeWapper::GetString("MOVEGAMEMONEY_MSG_TITLE"), ExchangeResult(answer->errorCode));
}

}  // namespace

ON_LOBBY(MoveGameMoney_Ans) {
  if (m->errorCode != 0) return;
  MyInfo& me = MyInfo::Instance();
  me.SetMoney(m->userGoodsInfo.money);
  me.SetCoin(m->userGoodsInfo.coin);
  me.SetCrystal(m->userGoodsInfo.crystal, m->userGoodsInfo.crystal_purchase);
  // Dispatched last, so that listeners find the new balances in MyInfo.
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

void PopupMoreDetails::Open() { Forget(AskAndOpenMoreDetails()); }

bool PopupMoreDetails::IsHideMoneyExchangePc() {
  return Managers::Data().Config().ExchangerConfigData.isPcDezivuZodavExchangeHide;
}

bool PopupMoreDetails::IsHideMoneyExchangeVpl() {
  return Managers::Data().Config().ExchangerConfigData.isVplDezivuZodavExchangeHide;
}

void PopupMoreDetails::SetData(const SeeMoreMenu_Ans& ans) {
  _ans = ans;
  // Before OnStarted the answer is only stored, and the Refresh at the end of OnStarted shows it.
  if (isStarted) Refresh();
}

void PopupMoreDetails::SetData(int64_t safeMoney, int64_t safeCoin) {
  _ans->safeMoney = safeMoney;
  _ans->safeCoin = safeCoin;
}

void PopupMoreDetails::OnBtnMessageClicked() { PopupFriendMsg::Open(); }
void PopupMoreDetails::OnBtnSafeBoxClicked() { Forget(SafeDepositTask::Open()); }
void PopupMoreDetails::OnBtnExchangeToPcClicked() {
  Forget(OpenExchange(ExchangeConfig().MoneyExchangeUrl));
}
void PopupMoreDetails::OnBtnExchangeToVplClicked() {
  Forget(OpenExchange(ExchangeConfig().MoneyExchangeVPLUrl));
}
void PopupMoreDetails::OnBtnContactUsClicked() { Forget(Dialogs::OpenSupport()); }
void PopupMoreDetails::OnBtnVipContactUsClicked() {
  Forget(Dialogs::OpenSupport(&VyrexWebViewWrapper::ShowVIPCustomerInquiry));
}
void PopupMoreDetails::OnBtnCustomerCenterClicked() {
  Forget(Dialogs::OpenSupport(&VyrexWebViewWrapper::ShowCustomerservice));
}
void PopupMoreDetails::OnBtnSettingsClicked() {
  PopupSettings::Open(PopupSettings::CategoryType::Basic);
}
void PopupMoreDetails::OnBtnNoticeClicked() { Forget(Managers::VyrexWebView().ShowNotice({})); }

void PopupMoreDetails::OnStarted() {
  _btnMessage->onClick.Add(OnBtnMessageClicked);
  _btnSafeBox->onClick.Add(OnBtnSafeBoxClicked);
  _btnExchangeToPc->onClick.Add(OnBtnExchangeToPcClicked);
  _btnExchangeToVpl->onClick.Add(OnBtnExchangeToVplClicked);
  _btnContactUs->onClick.Add(OnBtnContactUsClicked);
  _btnVipContactUs->onClick.Add(OnBtnVipContactUsClicked);
  _btnCustomerCenter->onClick.Add(OnBtnCustomerCenterClicked);
  _btnSettings->onClick.Add(OnBtnSettingsClicked);
  _btnNotice->onClick.Add(OnBtnNoticeClicked);
  Managers::Event().AddEventListener(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS, object,
                                     [this](const EventParam*) { Refresh(); });
  // Set before the first Refresh; from now on SetData with an answer redraws by itself.
  isStarted = true;
  Refresh();
}

void PopupMoreDetails::Refresh() {
  using namespace Utils::Platform;
  // An exchange is offered on phones when it is not hidden and the player's exchange switch is on.
  // An empty address hides the button on iOS alone; elsewhere the button stays, and OpenExchange
  // answers the click with a notice.
  auto isOffered = [](bool isHidden, std::string ConfigData::* url) {
    return !IsStandalonePlatform && !isHidden &&
           Managers::Data().ExchangeDatas().MoveGameMoneyState &&
           !(IsIOSPlatform && (ExchangeConfig().*url).empty());
  };
  _btnExchangeToPc->object->SetActive(
      isOffered(IsHideMoneyExchangePc(), &ConfigData::MoneyExchangeUrl));
  _btnExchangeToVpl->object->SetActive(
      isOffered(IsHideMoneyExchangeVpl(), &ConfigData::MoneyExchangeVPLUrl));
  // Exactly one of the two support buttons is shown, depending on whether the grade has reached
  // MAX_VIP_LEVEL.
  bool isTopVip = MyInfo::Instance().GetVipGrade() >= VIPDatas::MAX_VIP_LEVEL;
  _btnContactUs->object->SetActive(!isTopVip);
  _btnVipContactUs->object->SetActive(isTopVip);

  // Counts active rows only, so the stripes keep alternating across hidden ones: the first active
  // row gets alpha 0, the second 26/255, the third 0 again. It therefore comes after the buttons
  // have been shown or hidden.
  int shown = 0;
  for (const Ref<Image>& row : _imgBgs)
    if (row->object->IsActive())
      row->color = {126 / 255.f, 104 / 255.f, 231 / 255.f, shown++ % 2 ? 26 / 255.f : 0};

  // The buttons above do not depend on the answer. Without one, or with one that reports an error,
  // the figures keep the texts they had.
  if (!_ans || _ans->errorCode != 0) return;
  _txtFriends->text = ToText(_ans->onConnectBuddyCount, "N0");
  _txtMessages->text = ToText(_ans->unReadMessageCount, "N0");
  _txtFyxcoin->text = Utils::Money::GetMoneyMarkString(_ans->safeMoney);
  _txtPokerchip->text = Utils::Money::GetMoneyMarkString(_ans->safeCoin);
}

// On the screen, icons tell the two figures of a row apart.
void PopupMoreDetails::Describe(Description& out) {
  // The same condition as in Refresh, because the labels are built from the texts that Refresh
  // writes.
  if (!_ans || _ans->errorCode != 0) return;
  out.Label(_btnMessage, Say("Friends and messages ({0} online, {1} unread)", _txtFriends->text,
                             _txtMessages->text));
  out.Label(_btnSafeBox,
            Say("Safe ({0} FyxCoins, {1} poker chips)", _txtFyxcoin->text, _txtPokerchip->text));
}

Routine PopupMoreDetails::ShowExchangeView(std::string urlFormat) {
  try {
    // The hexadecimal text is what gets encoded, not the raw digest: 16 bytes become 32 digits and
    // these 44 Base64 characters.
    std::string token =
        crypto::Base64(crypto::Hex(crypto::Md5(Managers::VyrexAuth().GetAccessToken())));
    std::string mark = Utils::Build::IsDevBuild() || Utils::Build::IsQABuild() ? "q" : "";
    // The address is logged with an empty second argument, which keeps the digest out of the log.
    DebugLog::KELog("ShowExchangeView : " + Format(urlFormat, mark, ""));
    LobbyNetworkHandler::Request_UserSleepMode(true);
    co_await ExchangeOnPage(Format(urlFormat, mark, token));
  } catch (const CancelledError&) {
    // The connection is lost, which the network layer reports.
  } catch (const TimeoutError&) {  // whether the money was moved shows at the next login
    Forget(Dialogs::Tell("MOVEGAMEMONEY_MSG_TITLE", "NETWORK_ERROR_TIMEOUT"));
  } catch (const std::exception& error) {
    LogError(std::string("Failure calculating MD5 hash: ") + error.what());
  }
  // The handlers above do not rethrow, so the sleep mode asked for before the page opened is ended
  // after a success, an early return of ExchangeOnPage and each of the failures caught here.
  LobbyNetworkHandler::Request_UserSleepMode(false);
}

}  // namespace client
