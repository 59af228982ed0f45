/*
 * Lets the player choose a casino channel and asks the server for a new table there. Init fills
 * the channel items from a poker chip data source and keeps the create button off; a click on an
 * item stores the channel, marks it and turns the button on. Creating builds the request, lets the
 * derived popup add to it through Complete, and sends it. Baccarat adds a mode chosen by tabs,
 * Blackjack colours the rules of the chosen channel, and Taisai uses the shared behaviour as it
 * is.
 */
#include "lobby/rooms/casino_create_room_popups.h"

#include "app/data/channel.h"
#include "app/data/game_code.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/ui/tabs.h"
#include "lobby/flows/enter_table.h"
#include "lobby/games/game_list_datas.h"

namespace client {

FIELDS(CasinoGameCreateRoomChannelItem, _channel, _txtGrade, _txtEnterLimit, _txtMinMaxBet,
       _disableCoverObject, _selectCoverObject)
METHODS(CasinoGameCreateRoomChannelItem, OnClicked)
FIELDS(CasinoCreateRoomPopup, _createBtn, _channelItems)
METHODS(CasinoCreateRoomPopup, OnClick_CreateRoom)
FIELDS(Popup_BaccaratCreateRoom, _tabGroup)
FIELDS(Popup_BlackJackCreateRoom, _ruleText, _ruleColor_Active, _ruleColor_InActive)
FIELDS(Popup_TaisaiCreateRoom)

using Kavrin::Lobby::Lobby_CasinoQuickStart_Req;

// --- channels -----------------------------------------------------------------------------------

void CasinoGameCreateRoomChannelItem::InitData(const CreateRoomDataSource& dataSource,
                                               std::function<void(CASINO_CHANNEL)> onClick) {
  // Null when the data source has no such channel. The item then hides and, being invalid, ignores
  // clicks.
  const CasinoChannelInfo* channel = dataSource.GetCasinoGameChannelInfo(_channel);
  object->SetActive(channel);
  // Worked out once from the balance at this moment; the item doesn't follow later changes of
  // Coin.
  _isValidChannel =
      channel && Utils::Channel::IsAvailableChannel(MyInfo::Instance().Coin(), *channel);
  if (!channel) return;
  _onClick = std::move(onClick);
  _txtGrade->text = Utils::Localize::SetCasinoChannelTitle(_channel);
  _txtEnterLimit->text =
      LocalizeWapper::Format("LOBBY_CREATEROOM_COMMON_POKERCHIP_ENTERMIN",
                             Utils::Money::GetMoneyMarkString(channel->minChips));
  // A maxBet of -1 means no upper limit and shows as a dash, so the text reads as the minimum
  // followed by "/-".
  _txtMinMaxBet->text =
      Utils::Money::GetMoneyMarkString(channel->minBet) + "/" +
      (channel->maxBet == -1 ? "-" : Utils::Money::GetMoneyMarkString(channel->maxBet));
  // A channel the player can't afford stays visible with its limits, but covered.
  SetShown(_disableCoverObject, !_isValidChannel);
  SetShown(_selectCoverObject, false);
}
void CasinoGameCreateRoomChannelItem::SetSelect(CASINO_CHANNEL channel) {
  SetShown(_selectCoverObject, channel == _channel);
}
void CasinoGameCreateRoomChannelItem::OnClicked() {
  if (_isValidChannel && _onClick) _onClick(_channel);
}

// --- what the popups share ----------------------------------------------------------------------

void CasinoCreateRoomPopup::Init() {
  _dataSource.emplace(CARD_GAME_CHANNEL_MODE::POKERCHIP);
  _createBtn->interactable = false;
  for (const auto& item : _channelItems)
    item->InitData(*_dataSource, [self = Ref<CasinoCreateRoomPopup>(this)](CASINO_CHANNEL channel) {
      self->OnChannelClicked(channel);
    });
}
void CasinoCreateRoomPopup::OnChannelClicked(CASINO_CHANNEL channel) {
  _selectChannel = channel;
  // Every item is told, and each compares the channel with its own, so the previous choice loses
  // its mark without being remembered.
  for (const auto& item : _channelItems) item->SetSelect(channel);
  _createBtn->interactable = true;
}
const CasinoChannelInfo* CasinoCreateRoomPopup::Channel() const {
  return _dataSource ? _dataSource->GetCasinoGameChannelInfo(_selectChannel) : nullptr;
}
void CasinoCreateRoomPopup::OnClick_CreateRoom() {
  const CasinoChannelInfo* channel = Channel();
  // Checked again although the button is off until a choice is made: the lookup gives null without
  // a data source or for a channel it doesn't have.
  if (!channel) return;
  auto request = CasinoRequest(LocatorHelper::GetLocationGameCode(), channel->channelCode,
                               Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_CREATEROOM);
  // Must come before the request is sent, as this is where Baccarat writes its mode.
  Complete(request);
  CreateRoom(request);
}

// --- Baccarat -----------------------------------------------------------------------------------

Routine Popup_BaccaratCreateRoom::Open(Mode customMode) {
  return OpenPopup<Popup_BaccaratCreateRoom>(
      POPUP_DEPTH::STAGE_03,
      [customMode](Popup_BaccaratCreateRoom& popup) { popup.Init(customMode); });
}

void Popup_BaccaratCreateRoom::Init(Mode customMode) {
  Base::Init();
  CustomMode = customMode;
  // Registered before SetTabIndex below, so that the first selection can reach OnTabChanged too.
  _tabGroup->AddTabChangeEventListener(
      [this](int newIndex, int preIndex) { OnTabChanged(newIndex, preIndex); });
  const Kavrin::GameServiceDisplayInfo_Game* baccarat = nullptr;
  int kinds = 0;
  // Counts the kinds of Baccarat on offer. The pointer keeps the last one found and is used only
  // if there is exactly one, so it is never read while null.
  for (const auto& game : Managers::Data().GameList().PokerChipGameList)
    if (game.gameId == GAME_CODE_BACCARAT) baccarat = &game, ++kinds;
  // With one kind there is nothing to choose.
  if (kinds == 1) {
    // The one kind on offer overrides the mode the caller asked for.
    customMode =
        baccarat->game_sub == static_cast<int>(Mode::Classic) ? Mode::Classic : Mode::SuperSix;
    for (int tab : {0, 1}) _tabGroup->GetTab(tab)->SetInteractable(false);
  }
  // Anything but Classic opens the second tab: with both kinds on offer, Mode::None starts on
  // Super Six.
  SetTabIndex(customMode == Mode::Classic ? 0 : 1);
}
void Popup_BaccaratCreateRoom::SetTabIndex(int index) { _tabGroup->SetTabIndex(index); }
void Popup_BaccaratCreateRoom::OnTabChanged(int newIndex, int) {
  // Changes reported while the group isn't interactable leave the mode as it was.
  if (_tabGroup->Interactable) CustomMode = newIndex == 0 ? Mode::Classic : Mode::SuperSix;
}
void Popup_BaccaratCreateRoom::Complete(Lobby_CasinoQuickStart_Req& request) const {
  request.baccaratClassicMode = static_cast<int>(CustomMode);
}

// --- Blackjack ----------------------------------------------------------------------------------

Popup_BlackJackCreateRoom::Popup_BlackJackCreateRoom()
    : _ruleColor_Active(Utils::Color::StrToColor("#b4b1f0")),
      _ruleColor_InActive(Utils::Color::StrToColor("#504b8b")) {}

Routine Popup_BlackJackCreateRoom::Open() {
  co_await OpenPopup<Popup_BlackJackCreateRoom>(POPUP_DEPTH::STAGE_00,
                                                [](auto& popup) { popup.Init(); });
  // Runs once the popup exists, not when it closes, because that is when the awaited opener ends.
  Managers::Indicator().ShowLoading(false);
}
void Popup_BlackJackCreateRoom::Init() {
  Base::Init();
  ActiveRules();
}
void Popup_BlackJackCreateRoom::OnChannelClicked(CASINO_CHANNEL channel) {
  DebugLog::KELog(Format("select : {0}", channel));
  // The base stores the channel that ActiveRules reads, so it has to run first.
  Base::OnChannelClicked(channel);
  ActiveRules();
}
void Popup_BlackJackCreateRoom::ActiveRules() {
  const CasinoChannelInfo* channel = Channel();
  Kavrin::ChannelCriterion rules;
  if (channel) rules = channel->channelCriterion;
  // The order must match that of _ruleText, since texts and rules are paired by index.
  bool holds[] = {
      rules.turnBtnInfo.doubleDown, rules.turnBtnInfo.split, rules.insurance, rules.evenMoney,
      rules.turnBtnInfo.surrender,  rules.sidePotInfo.use};
  // Stops at the shorter of the two: with four texts, the last two rules are left out.
  for (size_t i = 0; i < std::min(_ruleText.size(), std::size(holds)); ++i)
    _ruleText[i]->color = channel && holds[i] ? _ruleColor_Active : _ruleColor_InActive;
}

// --- Taisai -------------------------------------------------------------------------------------

Routine Popup_TaisaiCreateRoom::Open() {
  return OpenPopup<Popup_TaisaiCreateRoom>(POPUP_DEPTH::STAGE_03,
                                           [](auto& popup) { popup.Init(); });
}

}  // namespace client
