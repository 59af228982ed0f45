// What the holders make of the channels, games and machines that the server lists.
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/rooms/create_room_data_source.h"
#include "protocol/Kavrin/Slot/SlotJackpotInfo.h"
#include "protocol/Kavrin/Slot/Slot_Display.h"
#include "slots/host/slot_game_datas.h"
#include "test_app.h"

namespace client {
namespace {

using enum CARD_GAME_CHANNEL_MODE;

// The app is declared first because members are built in order: the references data and cards are
// taken from the managers once it has been set up.
class LobbyDatasTest : public testing::Test {
 protected:
  TestApp app;
  DataManager& data = Managers::Data();
  CardGameChannelDatas& cards = data.CardGameChannel();

  // A braced Row zeroes seed, min and max where it leaves them out, although they have no
  // initialiser here. The other defaults make a channel of type 0 with nine seats, so a row names
  // just what sets it apart.
  struct Row {
    int code;
    int64_t seed, min, max;
    int order = 0, type = 0, seats = 9;
  };
  // show_order and channel_type are narrowed to int8_t, so a row must keep both within -128 to
  // 127.
  static std::vector<Kavrin::ChannelConfigInfo> Channels(std::vector<Row> rows) {
    std::vector<Kavrin::ChannelConfigInfo> made;
    for (const Row& row : rows) {
      auto& channel = made.emplace_back();
      channel.channelCode = row.code;
      channel.config.seed = row.seed;
      channel.config.min = row.min;
      channel.config.max = row.max;
      channel.config.show_order = static_cast<int8_t>(row.order);
      channel.config.channel_type = static_cast<int8_t>(row.type);
      channel.config.max_player = row.seats;
    }
    return made;
  }
  // Every code is followed by a space, so the string pins both the choice and the order, and an
  // empty list gives "".
  std::string Shown(int gameCode, CARD_GAME_CHANNEL_MODE mode) {
    std::string codes;
    for (const CardChannelInfo& channel : cards.GetCardGameLobbyChannelList(gameCode, mode))
      codes += std::to_string(channel.channelCode) + " ";
    return codes;
  }
};

TEST_F(LobbyDatasTest, EachSideShowsItsChannelsInItsOwnOrder) {
  cards.ChannelListHoldem = Channels({{.code = 1, .order = 3},
                                      {.code = 2, .order = -1},
                                      {.code = 3, .order = -2},
                                      {.code = 4, .order = 1, .type = 2},
                                      {.code = 5, .order = 1, .type = 3},
                                      {.code = 6, .order = 1, .type = 1},
                                      {.code = 7, .order = 2, .seats = 5},
                                      {.code = 8, .order = 1}});
  cards.ChannelListHoldemGold = Channels({{.code = 1, .seed = 500, .order = -1},
                                          {.code = 2, .seed = 100, .order = 9},
                                          {.code = 3, .seed = 50, .type = 1}});
  // Negative orders drop 2 and 3, types 2 and 3 drop 4 and 5, and the five seats drop 7. The rest
  // follow show_order: 6 and 8 share order 1, then comes 1 with order 3.
  EXPECT_EQ(Shown(GAME_CODE_HOLDEM, FYXCOIN), "6 8 1 ");
  // This side goes by seed instead: 2 with 100 comes before 1 with 500, whatever their show_order,
  // and a negative order hides nothing. Channel 3 has the lowest seed but is left out for its type
  // 1.
  EXPECT_EQ(Shown(GAME_CODE_HOLDEM, POKERCHIP), "2 1 ");
  EXPECT_EQ(Shown(GAME_CODE_HOLDEM, POKERCHIP_FRIEND), "2 1 ");
  EXPECT_EQ(Shown(GAME_CODE_HOLDEM, NONE), "");
  EXPECT_EQ(Shown(GAME_CODE_BACCARAT, POKERCHIP), "");
}

TEST_F(LobbyDatasTest, AQuickStartTakesTheCheapestChannelThatAdmits) {
  cards.ChannelListSPoker = Channels({{.code = 3, .seed = 1000, .min = 500, .max = -1},
                                      {.code = 1, .seed = 10, .min = 0, .max = 5000},
                                      {.code = 2, .seed = 100, .min = 100, .max = 1000}});
  struct {
    int64_t balance;
    // The quick start takes the lowest seed whose limits admit the balance. max is exclusive and
    // -1 means no upper limit, so 5000 no longer fits channel 1 and goes to 3. The recommendation
    // climbs with the balance: 999 still gets 2, although it meets the min of 3, and 1000, which
    // equals the seed of 3, gets 3.
    int quick, recommended;
  } const cases[] = {{50, 1, 1}, {100, 1, 2}, {999, 1, 2}, {1000, 1, 3}, {5000, 3, 3}};
  for (const auto& each : cases) {
    EXPECT_EQ(cards.GetQuickStartChannelCode(GAME_CODE_POKER, FYXCOIN, each.balance), each.quick);
    EXPECT_EQ(cards.GetRecommandChannelList(GAME_CODE_POKER, FYXCOIN, each.balance),
              each.recommended);
  }
  // No Baduki channels were set, and an empty list yields -1 rather than a code.
  EXPECT_EQ(cards.GetQuickStartChannelCode(GAME_CODE_BADUKI, FYXCOIN, 100), -1);
}

TEST_F(LobbyDatasTest, AHoldemStakeMeansTheFullTable) {
  cards.ChannelListHoldemGold = Channels({{.code = 1, .seed = 100, .seats = 5},
                                          {.code = 2, .seed = 100},
                                          {.code = 3, .seed = 700, .seats = 5},
                                          {.code = 4, .seed = 500},
                                          {.code = 5, .seed = 500}});
  auto find = [&](int64_t seed) {
    auto* channel = cards.GetChannelConfigBySeed(GAME_CODE_HOLDEM, POKERCHIP, seed);
    // A missing channel becomes 0, a code that none of the rows uses.
    return channel ? channel->channelCode : 0;
  };
  // Channel 1 has the same seed and comes first, but its five seats rule it out. For the same
  // reason 700 finds nothing.
  EXPECT_EQ(find(100), 2);
  EXPECT_EQ(find(700), 0);
  // -1 picks the highest seed that has a nine-seat channel, 500 and not 700, and of the two
  // channels with that seed the first.
  EXPECT_EQ(find(-1), 4);
}

TEST_F(LobbyDatasTest, ACreateRoomPopupKeepsTheChannelsAsTheyWere) {
  Managers::Locator().Push(LocationFactory::CreateLocationMainLobby(LOBBY_POKERCHIP));
  // The source is given no game code, so the location has to be in place before it is built.
  Managers::Locator().Push(LocationFactory::CreateLocationLobbyChannel(GAME_CODE_BADUKI, 0));
  cards.ChannelListBadugiGold = Channels(
      {{.code = 1, .seed = 500}, {.code = 2}, {.code = 3, .seed = 100}, {.code = 4, .seed = 500}});
  CreateRoomDataSource source(POKERCHIP);
  // Emptying the holder after the source is built proves that the source answers from what it took
  // at construction.
  cards.ChannelListBadugiGold.clear();
  // The seeds come sorted and without repeats, and channel 2 with its seed of 0 is left out.
  // Channels 1 and 4 share 500, so a lookup by that seed gives the first.
  EXPECT_EQ(source.GetCardGameChannelSeedMoney(), (std::vector<int64_t>{100, 500}));
  EXPECT_EQ(source.GetCardGameChannelInfoBySeed(500)->channelCode, 1);
  EXPECT_EQ(source.GetCasinoGameMinBet(CASINO_CHANNEL::CHANNEL_PRO), 0);

  auto& baccarat = data.CasinoGameChannel().ChannelListBaccarat.emplace_back();
  baccarat.config.channelCode = Kavrin::Baccarat::TCHANNEL_CODE(2);
  baccarat.config.minBet = 300;
  // The next source must find Baccarat as the current game, or it would not pick up the min bet of
  // 300.
  Managers::Locator().Push(LocationFactory::CreateLocationLobbyChannel(GAME_CODE_BACCARAT, 0));
  EXPECT_EQ(CreateRoomDataSource(NONE).GetCasinoGameMinBet(CASINO_CHANNEL::CHANNEL_PRO), 300);
}

TEST_F(LobbyDatasTest, GamesAreOfferedBySide) {
  GameListDatas& games = data.GameList();
  using Mode = Kavrin::Baccarat::BaccaratCustomMode;
  EXPECT_TRUE(games.HaveGame(GAME_CODE_TAISAI, FYXCOIN, Mode::None));  // nothing is known yet
  games.FyxCoinGameList.emplace_back().gameId = GAME_CODE_POKER;
  games.PokerChipGameList.emplace_back().gameId = GAME_CODE_BACCARAT;
  // With game_sub 1 the listed Baccarat counts as Classic but not as SuperSix.
  games.PokerChipGameList[0].game_sub = 1;
  EXPECT_FALSE(games.HaveGame(GAME_CODE_TAISAI, FYXCOIN, Mode::None));
  EXPECT_TRUE(games.HaveGame(GAME_CODE_BACCARAT, POKERCHIP, Mode::Classic));
  EXPECT_FALSE(games.HaveGame(GAME_CODE_BACCARAT, POKERCHIP, Mode::SuperSix));
  EXPECT_EQ(games.GetGameDisplayInfo(LOBBY_FYXCOIN)->gameId, LOBBY_FYXCOIN);
  EXPECT_EQ(games.GetGameDisplayInfo(GAME_CODE_POKER)->gameId, GAME_CODE_POKER);  // not listed
}

TEST_F(LobbyDatasTest, ASlotMachineBeginsWithABetThatLasts) {
  SlotGameDatas& slots = data.SlotGame();
  Kavrin::Slot::Slot_Display machine;
  machine.GID = 1001;
  machine.SlotGameBetList = "[1000,5000,10000]";
  machine.SlotBadgeType = static_cast<int>(SLOT_BADGE_TYPE::TYPE_RANK);
  Kavrin::Slot::Slot_Display old = machine;
  old.GID = 7;
  old.SlotGameLine = 25;
  old.SlotJackPotType = static_cast<int>(SLOT_HD_JACKPOT_TYPE::TYPE_MEGA);
  // Bet lists come with brackets or without, and both forms must be read.
  old.SlotGameBetList = "20,400";
  slots.SetSlotGameListInfo({machine, old});
  EXPECT_EQ(slots.GetSlotGameData(1001)->SlotBadgeType, SLOT_BADGE_TYPE::TYPE_NONE);

  MyInfo::Instance().SetCoin(1000);  // a million thousandths: 5000 for one of 200 spins
  using Bet = std::pair<int, int64_t>;
  EXPECT_EQ(slots.GetSlotBetPerLine(1001, 1, false), Bet(1, 1000));
  // Level 3 costs 10000, more than the 5000 allowed, so the choice falls back to level 2, which
  // matches the limit exactly. Level 99 is first cut to the last one.
  EXPECT_EQ(slots.GetSlotBetPerLine(1001, 3, false), Bet(2, 5000));
  EXPECT_EQ(slots.GetSlotBetPerLine(1001, 99, false), Bet(2, 5000));
  // With true the balance does not lower the bet, so the highest level stands.
  EXPECT_EQ(slots.GetSlotBetPerLine(1001, 99, true), Bet(3, 10000));
  // The lines count towards the price: 400 on 25 lines is 10000 and too dear, 20 on 25 lines is
  // 500 and fits.
  EXPECT_EQ(slots.GetSlotBetPerLine(7, 2, false), Bet(1, 20));  // for 25 lines
  EXPECT_EQ(slots.GetSlot_Real_Bet(5, 1), -1);

  // Until progress is known, the jackpot is 1200 times the highest bet on all lines: 1200 * 400 *
  // 25 = 12,000,000.
  EXPECT_EQ(slots.GetSlotGameJackpotMoney(7), 1200 * 400 * 25);
  Kavrin::Slot::SlotJackpotInfo jackpot;
  jackpot.gameId = 7;
  jackpot.jackpot_progress = "[100, 500.0]";
  slots.SetSlotGameJackpotListInfo({jackpot});
  // The last entry of the progress list replaces the 1200, and its decimal form must be readable:
  // 500 * 400 * 25 = 5,000,000.
  EXPECT_EQ(slots.GetSlotGameJackpotMoney(7), 500 * 400 * 25);
}

}  // namespace
}  // namespace client
