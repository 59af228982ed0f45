/*
 * Runs the popups that ask for a room of a card game. SeedMoneyPopup::Init loads the channels,
 * makes a button for each different stake and locks sending until one is clicked; the derived
 * popups add a player count or a buy-in and decide through virtual methods which channels can be
 * chosen. To send, a popup with a money field checks it first, then MakeRequest builds the request
 * from the chosen stake and WithinLossLimit receives the callback that calls CreateRoom. The popup
 * for entering a friend's room has no stakes: it collects five digits and sends them with a fixed
 * channel.
 */
#include "lobby/rooms/create_room_popups.h"

#include "app/data/channel.h"
#include "app/data/game_code.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "lobby/flows/enter_table.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "lobby/rooms/seed_money_button.h"

namespace client {

FIELDS(SeedMoneyPopup, _txtTitle, seedButtonObject, _createBtn)
FIELDS(PeopleNumPopup, peopleNumToggle, numToggleGroup)
FIELDS(Popup_CardGamePokerChipCreateRoom)
METHODS(Popup_CardGamePokerChipCreateRoom, OnClick_Create)
FIELDS(Popup_CardGameVSFyxCoinCreateRoom, _quickstartBtn, JoinMoneyField)
METHODS(Popup_CardGameVSFyxCoinCreateRoom, OnClick_Create, OnClick_QuickStart, OnValueChange)
FIELDS(Popup_FriendPokerChipCreateRoom_Create, JoinMoneyField, _txtTipMsg)
METHODS(Popup_FriendPokerChipCreateRoom_Create, OnClick_Create, OnClick_Friend)
FIELDS(Popup_FriendPokerChipCreateRoom_Enter, button0, button1, button2, button3, button4, button5,
       button6, button7, button8, button9, digits, deleteBtn, resetBtn, enterBtn)
METHODS(Popup_FriendPokerChipCreateRoom_Enter, OnButtonDigits, OnButtonDelete, OnButtonReset,
        OnButtonEnter)

using Kavrin::GAMEROOM_TYPE;
using Kavrin::ROOM_REQUEST_TYPE;
using Kavrin::Lobby::Lobby_QuickStart_Req;

namespace {

// Runs a check before a request is sent, and shows its failure as a toast.
template <class F>
bool Check(F check) {
  // Only a CreateRoomException counts as a failed check; other exceptions go on to the caller.
  try {
    check();
    return true;
  } catch (const CreateRoomException& e) {
    CreateRoomExceptionHandler::OnCreateRoomAlramException(e.ErrorMsg);
    return false;
  }
}

std::string ShortMoney(std::string_view key, int64_t money) {
  return LocalizeWapper::Format(key, Utils::Money::GetMoneyMarkShort(money));
}

// Parses a typed amount, with or without commas. An overflow gives the largest value.
int64_t ToMoney(std::string text) {
  std::erase(text, ',');
  // Text made of digits alone that Parse rejects is too large for int64_t, such as twenty nines.
  // It becomes the largest value so that the callers' upper limits still catch it, while empty or
  // unreadable text becomes 0.
  if (auto money = text::Parse<int64_t>(text)) return *money;
  bool isNumber =
      !text.empty() && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
  return isNumber ? std::numeric_limits<int64_t>::max() : 0;
}

void GoToFriendsRoom(const Lobby_QuickStart_Req& request) {
  // The lambda holds its own copy of the request, so it doesn't depend on the caller's variable.
  // The popups are closed inside it, and so stay open if it isn't run.
  WithinLossLimit(request, [=] {
    CreateRoom(request);
    Managers::Popup().CloseAllPopup();
  });
}

}  // namespace

// --- stakes -------------------------------------------------------------------------------------

void SeedMoneyPopup::Init() {
  // This comes first because SetSeedInfo and MakeRequest dereference the data source. ChannelMode
  // is virtual, which is why the work is done here and not in a constructor, where the derived
  // answer couldn't be reached.
  _dataSource.emplace(ChannelMode());
  int gameCode = LocatorHelper::GetLocationGameCode();
  // The name becomes part of the title's key: a TitleKind of FRIEND in Baduki gives
  // LOBBY_CREATEROOM_FRIEND_LOW_TITLE. A game without a name here leaves the title's text as it
  // is.
  std::string_view game =
      gameCode == GAME_CODE_POKER    ? "POKER"
      : gameCode == GAME_CODE_BADUKI ? "LOW"
      : gameCode == GAME_CODE_HOLDEM ? "HOLDEM"
      : gameCode == GAME_CODE_NEWPOKER && ChannelMode() == CARD_GAME_CHANNEL_MODE::FYXCOIN_VS
          ? "NEWPOKER"
          : "";
  if (!game.empty())
    _txtTitle->text =
        LocalizeWapper::GetString(Format("LOBBY_CREATEROOM_{0}_{1}_TITLE", TitleKind(), game));
  SetSeedInfo();
  // Nothing is chosen yet; OnClick_Seed unlocks sending.
  SetSendable(false);
}

void SeedMoneyPopup::SetSeedInfo() {
  for (int64_t seed : _dataSource->GetCardGameChannelSeedMoney()) {
    Ref<SceneObject> made = Instantiate(seedButtonObject, seedButtonObject->Parent());
    made->SetActive(true);
    auto button = made->GetComponent<SeedMoneyButton>();
    // The stakes come from the same data source, so this lookup finds a channel and can be
    // dereferenced. Where channels share a stake, the first of them decides whether the button can
    // be chosen.
    if (IsSelectable(*_dataSource->GetCardGameChannelInfoBySeed(seed)))
      button->InitData(seed, SeedButtonStates::Selectable,
                       [self = Ref<SeedMoneyPopup>(this)](SeedMoneyButton& clicked) {
                         self->OnClick_Seed(&clicked);
                       });
    else
      button->InitData(seed, SeedButtonStates::Disabled);
    seedButtons.push_back(button);
  }
  // The original can go only after the loop, since each button is copied from it.
  seedButtonObject->Destroy();
}

void SeedMoneyPopup::OnClick_Seed(Ref<SeedMoneyButton> button) {
  // The old choice is released before the new one is marked, so a second click on the chosen
  // button still leaves it Selected.
  if (SelectSeedMoney) SelectSeedMoney->SetButtonState(SeedButtonStates::Selectable);
  SelectSeedMoney = button;
  button->SetButtonState(SeedButtonStates::Selected);
  SetSendable(true);
}

void SeedMoneyPopup::SetSendable(bool sendable) { _createBtn->interactable = sendable; }

void SeedMoneyPopup::CheckSeedMoney() const {
  // Before the first click there is no button to read a stake from, so this test has to precede
  // the next one.
  if (!SelectSeedMoney) throw CreateRoomException("SelectSeedMoney == null");
  if (SelectSeedMoney->SeedMoney == 0)
    throw CreateRoomException(LocalizeWapper::GetString("TEXT_POPUP1V1MR_CHECKMONEY_SEEDEMPTY"));
}

Lobby_QuickStart_Req SeedMoneyPopup::MakeRequest(GAMEROOM_TYPE roomType,
                                                 ROOM_REQUEST_TYPE type) const {
  // Needs a chosen stake, as neither the button nor the channel is tested for null. The channel is
  // found because the button's stake was taken from this data source.
  return CardRequest(
      LocatorHelper::GetLocationGameCode(),
      _dataSource->GetCardGameChannelInfoBySeed(SelectSeedMoney->SeedMoney)->channelCode, roomType,
      type);
}

// --- players ------------------------------------------------------------------------------------

void PeopleNumPopup::Init() {
  Base::Init();
  for (const Ref<Toggle>& toggle : peopleNumToggle)
    toggle->onValueChanged.Add(this, &PeopleNumPopup::ActivatePeopleNumToggle);
  // Needs at least one toggle. The last one starts switched on, and the direct call sets peopleNum
  // whether or not SetIsOn reported a change.
  peopleNumToggle.back()->SetIsOn(true);
  ActivatePeopleNumToggle(true);
}
void PeopleNumPopup::ActivatePeopleNumToggle(bool) {
  constexpr int kLeast = 2;
  // The position gives the number of players: the first toggle means 2, the fourth 5. If no toggle
  // is on, as may happen between two changes, the earlier number stays.
  for (size_t i = 0; i < peopleNumToggle.size(); ++i)
    if (peopleNumToggle[i]->IsOn()) {
      peopleNum = kLeast + static_cast<int>(i);
      return;
    }
}

// --- a room for poker chips ---------------------------------------------------------------------

Routine Popup_CardGamePokerChipCreateRoom::Open() {
  return OpenPopup<Popup_CardGamePokerChipCreateRoom>(POPUP_DEPTH::STAGE_03,
                                                      [](auto& popup) { popup.Init(); });
}
CARD_GAME_CHANNEL_MODE Popup_CardGamePokerChipCreateRoom::ChannelMode() const {
  return CARD_GAME_CHANNEL_MODE::POKERCHIP;
}
bool Popup_CardGamePokerChipCreateRoom::IsSelectable(const CardChannelInfo& channel) const {
  // Poker chips are measured by Coin(), unlike the FyxCoin popup, which uses Money().
  return Utils::Channel::IsAvailableChannel(MyInfo::Instance().Coin(), channel);
}
void Popup_CardGamePokerChipCreateRoom::OnClick_Create() {
  // There is no CheckSeedMoney here: the popup relies on the create button staying locked until a
  // stake is chosen.
  Lobby_QuickStart_Req request = MakeRequest(GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD,
                                             ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_CREATEROOM);
  request.number = peopleNum;
  WithinLossLimit(request, [=] { CreateRoom(request); });
}

// --- one against one, for FyxCoins --------------------------------------------------------------

namespace {
constexpr int64_t kUnit = 1'000'000'000'000;
// Both limits count units of kUnit, so the buy-in runs from 10,000,000,000,000 to
// 1,500,000,000,000,000.
constexpr int64_t kLeastUnits = 10, kMostUnits = 1500;
}  // namespace

Routine Popup_CardGameVSFyxCoinCreateRoom::Open() {
  return OpenPopup<Popup_CardGameVSFyxCoinCreateRoom>(POPUP_DEPTH::STAGE_03,
                                                      [](auto& popup) { popup.Init(); });
}
CARD_GAME_CHANNEL_MODE Popup_CardGameVSFyxCoinCreateRoom::ChannelMode() const {
  return CARD_GAME_CHANNEL_MODE::FYXCOIN_VS;
}

// What the player may still lose today must cover the stake, too.
bool Popup_CardGameVSFyxCoinCreateRoom::IsSelectable(const CardChannelInfo& channel) const {
  const MyInfo& me = MyInfo::Instance();
  if (!Utils::Channel::IsAvailableChannel(me.Money(), channel)) return false;
  // The daily limit is compared only while LimitBlockGame() is -1; with another value the balance
  // alone decides.
  if (me.LimitBlockGame() != -1) return true;
  const LawLimitMoneyDatas& law = Managers::Data().LawLimitMoney();
  auto game = std::ranges::find(law.lawLimitMoneyList, LocatorHelper::GetLocationGameCode(),
                                &Kavrin::LawLimitMoneyInfo::gameCode);
  // A game without an entry has no loss limit to apply. With a limit of 1000 and a dailyTotalMoney
  // of -300, 700 is left, so a stake of 700 is offered and one of 800 isn't.
  return game == law.lawLimitMoneyList.end() ||
         law.dailyLoseMoneyLimit + game->dailyTotalMoney >= channel.seed;
}

void Popup_CardGameVSFyxCoinCreateRoom::SetSendable(bool sendable) {
  Base::SetSendable(sendable);
  _quickstartBtn->interactable = sendable;
}

void Popup_CardGameVSFyxCoinCreateRoom::OnValueChange(std::string text) {
  // Only the upper limit can be applied while typing: the first digit of 15 is already below the
  // minimum of 10. CheckJoinMoney tests the minimum on sending.
  if (text.empty() || ToMoney(text) <= kMostUnits) return;
  // 1500 passes the test above, so if this change is reported too, the handler returns at once.
  JoinMoneyField->SetText(std::to_string(kMostUnits));
  JoinMoneyField->Deactivate();
  CreateRoomExceptionHandler::OnCreateRoomAlramException(
      ShortMoney("TEXT_POPUP1V1MR_VALUE_MAX", kMostUnits * kUnit));
}

bool Popup_CardGameVSFyxCoinCreateRoom::CheckJoinMoney() {
  return Check([this] {
    CheckSeedMoney();
    const std::string& units = JoinMoneyField->GetText();
    // An empty field is accepted and later sent as a buy-in of 0.
    if (units.empty() || ToMoney(units) >= kLeastUnits) return;
    // The field's text may change behind the reference here, so units must not be read after this
    // line.
    JoinMoneyField->SetText("");
    throw CreateRoomException(LocalizeWapper::GetString("TEXT_POPUP1V1MR_CHECKMONEY_MIN"));
  });
}

void Popup_CardGameVSFyxCoinCreateRoom::OnClick_Create() {
  Send(ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_CREATEROOM);
}
void Popup_CardGameVSFyxCoinCreateRoom::OnClick_QuickStart() {
  Send(ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART);
}
void Popup_CardGameVSFyxCoinCreateRoom::Send(ROOM_REQUEST_TYPE type) {
  // The check has to come before MakeRequest, which needs a chosen stake.
  if (!CheckJoinMoney()) return;
  Lobby_QuickStart_Req request = MakeRequest(GAMEROOM_TYPE::GAMEROOM_TYPE_1VS1, type);
  // Capping before multiplying keeps the product within int64_t: at most 1500 units are
  // multiplied, never the largest value that ToMoney can return.
  request.buyinMoney = std::min(ToMoney(JoinMoneyField->GetText()), kMostUnits) * kUnit;
  WithinLossLimit(request, [=] { CreateRoom(request); });
}

// --- a room for friends -------------------------------------------------------------------------

Routine Popup_FriendPokerChipCreateRoom_Create::Open() {
  return OpenPopup<Popup_FriendPokerChipCreateRoom_Create>(POPUP_DEPTH::STAGE_03,
                                                           [](auto& popup) { popup.Init(); });
}
CARD_GAME_CHANNEL_MODE Popup_FriendPokerChipCreateRoom_Create::ChannelMode() const {
  return CARD_GAME_CHANNEL_MODE::POKERCHIP_FRIEND;
}
bool Popup_FriendPokerChipCreateRoom_Create::IsSelectable(const CardChannelInfo& channel) const {
  // Only the stake itself is compared with the balance, so 100 chips are enough for a stake of
  // 100.
  return MyInfo::Instance().Coin() >= channel.seed;
}

int64_t Popup_FriendPokerChipCreateRoom_Create::MinJoinMoney() {
  return LocatorHelper::GetLocationGameCode() == GAME_CODE_HOLDEM ? _minJoinHoldemPokerChip
                                                                  : _minJoinPokerChip;
}

void Popup_FriendPokerChipCreateRoom_Create::Init() {
  Base::Init();
  _txtTipMsg->text = ShortMoney("LOBBY_CREATEROOM_FRIEND_TOOLTIP_MSG", MinJoinMoney());
  JoinMoneyField->onEndEdit.Add(this, &Popup_FriendPokerChipCreateRoom_Create::OnEndInput);
  JoinMoneyField->onValueChanged.Add(this, &Popup_FriendPokerChipCreateRoom_Create::OnValueChange);
}

void Popup_FriendPokerChipCreateRoom_Create::OnValueChange(const std::string& text) {
  if (text.empty()) return;
  // While typing, the field holds plain digits up to the maximum: 20000000 becomes 15000000 and
  // 007 becomes 7. The text is replaced without a notice so that this handler doesn't call itself.
  std::string digits = std::to_string(std::min(ToMoney(text), _maxJoinPokerChip));
  if (text != digits) JoinMoneyField->SetTextWithoutNotify(digits);
}

void Popup_FriendPokerChipCreateRoom_Create::OnEndInput(const std::string& text) {
  if (text.empty()) return;
  int64_t money = std::min(ToMoney(text), _maxJoinPokerChip);
  // The finished amount gets its separators, 1500000 becoming 1,500,000. A notice would let
  // OnValueChange strip them again.
  JoinMoneyField->SetTextWithoutNotify(Format("{0:N0}", money));
  // OnValueChange has already cut a larger amount down to the maximum, so an excess shows up here
  // as exactly that value. Typing the maximum itself therefore brings the toast as well.
  if (money < _maxJoinPokerChip) return;
  JoinMoneyField->Deactivate();
  CreateRoomExceptionHandler::OnCreateRoomAlramException(
      ShortMoney("TEXT_POPUPGSFMMR_MSG_LIMIT", _maxJoinPokerChip));
}

bool Popup_FriendPokerChipCreateRoom_Create::CheckJoinMoney() {
  bool isFine = Check([this] {
    CheckSeedMoney();
    const std::string& money = JoinMoneyField->GetText();
    // As in the FyxCoin popup, an empty field passes and is sent as 0. The minimum depends on the
    // game: 150,000 in Holdem, otherwise 100,000.
    if (money.empty() || ToMoney(money) >= MinJoinMoney()) return;
    JoinMoneyField->SetText("");
    throw CreateRoomException(ShortMoney("TEXT_POPUPGSFMMR_MSG_MIN", MinJoinMoney()));
  });
  if (!isFine) JoinMoneyField->Deactivate();
  return isFine;
}

void Popup_FriendPokerChipCreateRoom_Create::OnClick_Create() {
  if (!CheckJoinMoney()) return;
  Lobby_QuickStart_Req request = MakeRequest(GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD_FRIEND,
                                             ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_CREATEROOM);
  request.number = peopleNum;
  // ToMoney removes the separators that OnEndInput put in. The two field handlers have already
  // applied the maximum, so it isn't repeated here.
  request.buyinMoney = ToMoney(JoinMoneyField->GetText());
  GoToFriendsRoom(request);
}

void Popup_FriendPokerChipCreateRoom_Create::OnClick_Friend() {
  Managers::Popup().ClosePopup(PopupName);
  Forget(Popup_FriendPokerChipCreateRoom_Enter::Open());
}

// --- a friend's room ----------------------------------------------------------------------------

Routine Popup_FriendPokerChipCreateRoom_Enter::Open() {
  // No setup callback is needed, since OnStarted draws the first state. The other callback starts
  // the Create popup without waiting for it.
  return OpenPopup<Popup_FriendPokerChipCreateRoom_Enter>(
      POPUP_DEPTH::STAGE_03, nullptr,
      [](PopupBase&) { Forget(Popup_FriendPokerChipCreateRoom_Create::Open()); });
}

void Popup_FriendPokerChipCreateRoom_Enter::OnStarted() {
  Base::OnStarted();
  Show();
}

void Popup_FriendPokerChipCreateRoom_Enter::OnButtonDigits(int digit) {
  // The number is kept as text so that leading zeros count as digits; a sixth digit is ignored.
  if (digitsStr.size() < roomNumDigit) digitsStr += std::to_string(digit);
  Show();
}
void Popup_FriendPokerChipCreateRoom_Enter::OnButtonDelete() {
  if (digitsStr.empty()) return;
  digitsStr.pop_back();
  Show();
}
void Popup_FriendPokerChipCreateRoom_Enter::OnButtonReset() {
  digitsStr.clear();
  Show();
}

// Draws the popup from digitsStr alone, so a method that changes the digits has to call it
// afterwards. At five digits the number keys lock and Enter unlocks; with fewer it is the other
// way round.
void Popup_FriendPokerChipCreateRoom_Enter::Show() {
  digits->text = digitsStr.empty()
                     ? LocalizeWapper::GetString("LOBBY_CREATEROOM_FRIENDENTER_INPUTMSG")
                     : digitsStr;
  bool isComplete = digitsStr.size() == roomNumDigit;
  for (const Ref<Button>& key :
       {button0, button1, button2, button3, button4, button5, button6, button7, button8, button9})
    key->interactable = !isComplete;
  enterBtn->interactable = isComplete;
}

void Popup_FriendPokerChipCreateRoom_Enter::OnButtonEnter() {
  // No stake is chosen in this popup, so the channel can't come from one and is fixed.
  constexpr int kFriendChannel = 6;
  DebugLog::KELog("Room Number is :: " + digitsStr);
  auto request = CardRequest(LocatorHelper::GetLocationGameCode(), kFriendChannel,
                             GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD_FRIEND,
                             ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_ENTERROOM);
  // value() throws on text that isn't a number, so this relies on Enter being locked until five
  // digits are there. The zeros in front are lost here: 00123 is sent as 123.
  request.roomPWD = text::Parse<int>(digitsStr).value();
  GoToFriendsRoom(request);
}

}  // namespace client
