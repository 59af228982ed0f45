/*
 * Opens the create-room popups from a game's channels, works their buttons and fields, and
 * compares the requests they send as one line of text. A test sets the player's balance and limits
 * before it opens a popup, since these decide which stakes can be chosen. The helpers that read a
 * request or a toast also clear the loading indicator or the toast away, so the steps of a test
 * depend on their order. The player's data and the managers' lists are shared with the client's
 * code and are changed in place.
 */
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/rooms/create_room_popups.h"

#include "app/hub/data.h"
#include "app/hub/my_info.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "engine/text/format.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/flows/popup_not_enough_chip.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/lobby_app.h"
#include "lobby/rooms/casino_create_room_popups.h"
#include "lobby/rooms/seed_money_button.h"
#include "protocol/Kavrin/Lobby/Lobby_CasinoQuickStart_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using Mode = Kavrin::Baccarat::BaccaratCustomMode;

class CreateRoomTest : public testing::Test {
 protected:
  LobbyApp app;
  practice::Operator& op = app.op;
  MyInfo& me = MyInfo::Instance();

  CreateRoomTest() {
    // Quick-start requests get no answer, so a test can look at what was asked without a room
    // being entered. The price is a timeout error if the app runs on long enough.
    op.Ignore<Lobby_QuickStart_Req>();
    op.Ignore<Lobby_CasinoQuickStart_Req>();
    EXPECT_EQ(app.Outcome(LobbyTasks::LeaveGameLobbyTask("me")), "done");  // brings the games
  }

  // From the channels of a game.
  template <class T, class... Args>
  T& Open(int lobby, int gameCode, Args... args) {
    // The order matters: first the place, then the entry into the game's channels, and only then
    // the popup. The reference is for use while that popup is open.
    app.GoTo(lobby);
    EXPECT_EQ(app.Outcome(LobbyTasks::EnterGameChannelLobby(
                  gameCode, "me", Managers::Data().GameList().GetGameDisplayInfo(gameCode),
                  Mode::Classic)),
              "done");
    EXPECT_EQ(app.Outcome(T::Open(args...)), "done");
    app.Run(0.5);
    return *Managers::Popup().FindPopup<T>(T::PopupName);
  }
  // What a create-room popup has asked for: its number of players and buy-in.
  std::string Asked() {
    // An empty result means that no request came within a second. The loading indicator is taken
    // down in both cases, before the check, so that it is not left over the next step.
    auto request = op.WaitFor<Lobby_QuickStart_Req>(1);
    app.Step(2);
    Managers::Indicator().HideLoading();
    if (!request) return {};
    return Format("channel {0} room {1} request {2}: {3} players, {4}", request->channelNo,
                  static_cast<int>(request->roomType), static_cast<int>(request->requestType),
                  request->number, request->buyinMoney);
  }
  // The toast that is up. The next one would be dropped.
  std::string Toast() {
    app.Run(0.5);
    Ref<PopupBase> toast = Managers::Popup().FindPopup("Popup_Alarm_New");
    if (!toast) return {};
    std::string text;
    // Joins all texts below the toast with nothing between them. An empty result stands for no
    // toast, which is why some tests only compare with "".
    for (auto& each : toast->object->GetComponentsInChildren<Text>()) text += each->text;
    Managers::Popup().ClosePopup(toast);
    app.Run(0.5);
    return text;
  }
  // Lists the stakes in the order of their buttons, with a minus after each disabled one: "1000
  // 10000- " means that 1000 can be chosen and 10000 can't.
  std::string Stakes(const SeedMoneyPopup& popup) {
    std::string all;
    for (const auto& button : popup.seedButtons)
      all += std::to_string(button->SeedMoney) +
             (button->ButtonStates == SeedButtonStates::Disabled ? "- " : " ");
    return all;
  }
};

TEST_F(CreateRoomTest, PokerChips) {
  me.userInfo_client.coin = 500'000;
  auto& popup = Open<Popup_CardGamePokerChipCreateRoom>(LOBBY_POKERCHIP, GAME_CODE_POKER);
  EXPECT_TRUE(app.Shows("Make a Seven Poker room"));
  EXPECT_EQ(Stakes(popup), "100 1000 10000- 100000- ");
  EXPECT_FALSE(popup._createBtn->interactable);
  app.Press(popup.seedButtons[0]->SeedButton);
  // The second stake replaces the first, which goes back to being selectable: only one can be
  // chosen.
  app.Press(popup.seedButtons[1]->SeedButton);
  EXPECT_EQ(popup.seedButtons[0]->ButtonStates, SeedButtonStates::Selectable);
  app.Press("Players3");  // in place of 5
  app.Press("Create");
  EXPECT_EQ(Asked(), "channel 102 room 3 request 3: 3 players, 0");
  EXPECT_TRUE(Managers::Popup().FindPopup(popup.PopupName));
  // Long enough for the client to give up on the request that the operator ignores. Until then the
  // popup stays open.
  app.Run(16);
  EXPECT_EQ(app.Shown(), "Error: The server does not answer. Please sign in again.");
}

TEST_F(CreateRoomTest, OneAgainstOne) {
  me.userInfo_client.money = 50'000'000;
  auto& law = Managers::Data().LawLimitMoney();
  law.dailyLoseMoneyLimit = 1'500'000;
  law.lawLimitMoneyList.resize(1);
  law.lawLimitMoneyList[0].gameCode = GAME_CODE_HOLDEM;
  // He may lose 1,500,000 a day and has lost 500,001, which leaves 999,999: one short of the lower
  // stake, so both are disabled.
  law.lawLimitMoneyList[0].dailyTotalMoney = -500'001;
  using Popup = Popup_CardGameVSFyxCoinCreateRoom;
  auto& blocked = Open<Popup>(LOBBY_FYXCOIN, GAME_CODE_HOLDEM);
  EXPECT_EQ(Stakes(blocked), "1000000- 10000000- ");  // he has a little less left to lose
  // Now exactly 1,000,000 is left, and that is enough for the stake of 1,000,000. The popup is
  // opened again to take in the new total.
  law.lawLimitMoneyList[0].dailyTotalMoney = -500'000;
  auto& popup = Open<Popup>(LOBBY_FYXCOIN, GAME_CODE_HOLDEM);
  EXPECT_EQ(Stakes(popup), "1000000 10000000- ");
  law.lawLimitMoneyList.clear();
  // Calls the handler itself, to reach the case where no stake has been chosen.
  popup.OnClick_Create();
  EXPECT_EQ(Toast(), "SelectSeedMoney == null");
  popup.OnClick_Seed(popup.seedButtons[0]);
  Ref<InputField> field = popup.JoinMoneyField;
  // The field counts in trillions and holds at most 1500, so 1501 is cut back, the field loses the
  // focus and a toast appears. The request then carries 1500 times 10^12.
  app.Type(field, "1501");
  EXPECT_EQ(field->GetText(), "1500");
  EXPECT_FALSE(field->IsFocused());
  // Reading the toast also closes it, which makes room for the one about the lowest buy-in further
  // down.
  EXPECT_NE(Toast(), "");
  app.Press("Create");
  EXPECT_EQ(Asked(), "channel 51 room 5 request 3: 0 players, 1500000000000000");
  // 9 trillion is below the lowest buy-in of 10. The field takes it, but Create refuses it and
  // empties the field.
  app.Type(field, "9");
  app.Press("Create");
  EXPECT_EQ(Toast(), "The buy-in begins at 10 trillion.");
  EXPECT_EQ(field->GetText(), "");
  // A quick start sends request type 1 where Create sends 3, and it has no buy-in.
  app.Press("Quick start");
  EXPECT_EQ(Asked(), "channel 51 room 5 request 1: 0 players, 0");
}

TEST_F(CreateRoomTest, ForFriends) {
  me.userInfo_client.coin = 9'000;
  using Popup = Popup_FriendPokerChipCreateRoom_Create;
  auto& popup = Open<Popup>(LOBBY_POKERCHIP, GAME_CODE_HOLDEM);
  EXPECT_EQ(Stakes(popup), "100 1000 10000- 100000- ");
  Ref<InputField> field = popup.JoinMoneyField;
  // Returns the text twice, during the typing and after the field is left, because the commas are
  // put in only then.
  auto type = [&](std::string_view text) {
    app.Type(field, text);
    std::string typed = field->GetText();
    field->Deactivate();
    return typed + " " + field->GetText();
  };
  app.Press(popup.seedButtons[0]->SeedButton);
  // With the stake of 100 the buy-in goes from 150,000 to 15,000,000. Too much is cut back while
  // typing.
  EXPECT_EQ(type("20000000"), "15000000 15,000,000");
  EXPECT_NE(Toast(), "");
  // Too little stays in the field, as more digits could still follow, and is refused only by
  // Create. One chip more is the lowest buy-in.
  EXPECT_EQ(type("149999"), "149999 149,999");
  app.Press("Create");
  EXPECT_NE(Toast(), "");
  EXPECT_EQ(field->GetText(), "");
  EXPECT_EQ(type("150000"), "150000 150,000");
  // An emptied field asks for no buy-in.
  type("");
  app.Press("Create");
  EXPECT_EQ(Asked(), "channel 101 room 4 request 3: 5 players, 0");
  // Unlike the poker chip popup above, this one closes once its request is sent.
  EXPECT_FALSE(Managers::Popup().FindPopup(Popup::PopupName));
}

TEST_F(CreateRoomTest, AFriendsRoomByItsNumber) {
  using Popup = Popup_FriendPokerChipCreateRoom_Create;
  using Keypad = Popup_FriendPokerChipCreateRoom_Enter;
  Open<Popup>(LOBBY_POKERCHIP, GAME_CODE_POKER);
  // Goes from the create popup to the keypad and waits until it is there. The keypad takes the
  // create popup's place, and closing it brings that popup back.
  auto keypad = [&] {
    app.Press("Enter a friend's room");
    Ref<Keypad> popup;
    EXPECT_TRUE(
        app.Until([&] { return popup = Managers::Popup().FindPopup<Keypad>(Keypad::PopupName); }));
    app.Run(0.5);
    return popup;
  };
  keypad();
  EXPECT_FALSE(Managers::Popup().FindPopup(Popup::PopupName));
  app.Press("Close");
  EXPECT_TRUE(app.Until([&] { return Managers::Popup().FindPopup(Popup::PopupName); }));
  app.Run(0.5);

  Ref<Keypad> popup = keypad();
  EXPECT_EQ(popup->digits->text, "Enter the five digits of the room.");
  // Four digits are not enough for the enter button. With the fifth the digit buttons are disabled
  // too, until Delete frees a place.
  for (const char* key : {"Digit_0", "Digit_0", "Digit_0", "Digit_4"}) app.Press(key);
  EXPECT_FALSE(popup->enterBtn->interactable);
  app.Press("Digit_3");
  EXPECT_FALSE(popup->button3->interactable);
  app.Press("Delete");
  app.Press("Digit_2");
  EXPECT_EQ(popup->digits->text, "00042");
  // A disabled button can't be pressed, so the handler is called directly. A sixth digit must be
  // ignored: the room asked for is 42, not 427.
  popup->OnButtonDigits(7);
  app.Press("enterBtn");
  auto request = op.WaitFor<Lobby_QuickStart_Req>(1);
  ASSERT_TRUE(request);
  // The number is sent as an integer, so the leading zeros of 00042 are gone.
  EXPECT_EQ(request->roomPWD, 42);
  EXPECT_EQ(request->channelNo, 6);
  EXPECT_EQ(static_cast<int>(request->requestType), 2);
  EXPECT_FALSE(Managers::Popup().FindPopup(Keypad::PopupName));
}

TEST_F(CreateRoomTest, CasinoTables) {
  me.userInfo_client.coin = 5'000'000;
  // Does for casino tables what Asked() does for card rooms. Their requests also carry the
  // baccarat mode, which is 1 for Classic.
  auto asked = [&] {
    auto request = op.WaitFor<Lobby_CasinoQuickStart_Req>(1);
    app.Step(2);
    Managers::Indicator().HideLoading();
    if (!request) return std::string();
    return Format("{0} channel {1} request {2} mode {3}", request->gameCode, request->channelNo,
                  static_cast<int>(request->requestType), request->baccaratClassicMode);
  };
  auto& blackjack = Open<Popup_BlackJackCreateRoom>(LOBBY_POKERCHIP, GAME_CODE_BLACKJACK);
  EXPECT_FALSE(blackjack._createBtn->interactable);
  app.Press("Grand");  // not with that balance
  EXPECT_FALSE(blackjack._createBtn->interactable);
  app.Press("Master");
  app.Press("Create");
  EXPECT_EQ(asked(), "2002 channel 3 request 3 mode 0");
  // A highest bet of -1 has to be shown as a plain dash and not as a number. The channels are
  // changed before the popup is opened again, so that it is built from the new values.
  for (auto& channel : Managers::Data().CasinoGameChannel().ChannelListBlackjack)
    channel.config.maxBet = -1;
  EXPECT_EQ(app.Outcome(Popup_BlackJackCreateRoom::Open()), "done");
  app.Run(0.5);
  EXPECT_TRUE(app.Shows("/-"));
  EXPECT_FALSE(app.Shows("/-1"));

  auto& games = Managers::Data().GameList().PokerChipGameList;
  // With no games listed, Classic can still be chosen. Mode::None sends mode 0 until the player
  // presses it.
  games.clear();
  Open<Popup_BaccaratCreateRoom>(LOBBY_POKERCHIP, GAME_CODE_BACCARAT, Mode::None);
  app.Press("Rookie");
  app.Press("Create");
  EXPECT_EQ(asked(), "2001 channel 1 request 3 mode 0");
  app.Press("Classic");
  app.Press("Create");
  EXPECT_EQ(asked(), "2001 channel 1 request 3 mode 1");
  games.emplace_back().gameId = GAME_CODE_BACCARAT;
  games.back().game_sub = 1;  // only Classic is on offer
  // SuperSix is asked for but not on offer: its button can't be pressed, and the popup falls back
  // to Classic, so the request has mode 1.
  Open<Popup_BaccaratCreateRoom>(LOBBY_POKERCHIP, GAME_CODE_BACCARAT, Mode::SuperSix);
  EXPECT_FALSE(CanPress(World::Current()
                            .FindComponent<Popup_BaccaratCreateRoom>()
                            ->object->Find("Window/Kinds/SuperSix/Other")
                            ->GetComponent<Button>()));
  app.Press("Rookie");
  app.Press("Create");
  EXPECT_EQ(asked(), "2001 channel 1 request 3 mode 1");

  auto param = std::make_shared<Popup_NotEnoughChip_Param>();
  param->gameCode = GAME_CODE_BLACKJACK;
  // From this popup the way to another table is a quick start, request type 1, at blackjack
  // channel 1. No room is created.
  param->coin = 5'000;
  Popup_NotEnoughChip::CreatePopup_NotEnoughChip(param);
  app.Run(0.5);
  app.Press("To another table");
  EXPECT_EQ(asked(), "2002 channel 1 request 1 mode 0");
}

}  // namespace
}  // namespace client
