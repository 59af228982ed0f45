// The lobby's games, channels and rooms, and entry into them.

#include "app/data/game_code.h"
#include "engine/text/json.h"
#include "practice/house.h"
#include "practice/rules.h"
#include "practice/shop/shop.h"
#include "practice/slots/more_posters.h"
#include "practice/slots/slot_dealer.h"
#include "practice/tables/baccarat/baccarat_rules.h"
#include "practice/tables/blackjack/blackjack_rules.h"
#include "practice/tables/taisai/taisai_rules.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/BaccaratEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/BaccaratRoomList_Ntf.h"
#include "protocol/Kavrin/Lobby/BaccaratRoomList_Req.h"
#include "protocol/Kavrin/Lobby/BlackJackEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/BlackJackRoomList_Ntf.h"
#include "protocol/Kavrin/Lobby/BlackJackRoomList_Req.h"
#include "protocol/Kavrin/Lobby/ChannelJackpotInfo_Req.h"
#include "protocol/Kavrin/Lobby/EnterGame_Req.h"
#include "protocol/Kavrin/Lobby/GameDisplayInfo_Fyxcoin_Req.h"
#include "protocol/Kavrin/Lobby/GameDisplayInfo_Pokerchip_Req.h"
#include "protocol/Kavrin/Lobby/HoldemEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/LeaveGame_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_CasinoQuickStart_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "protocol/Kavrin/Lobby/RoomList_Ntf.h"
#include "protocol/Kavrin/Lobby/RoomList_Req.h"
#include "protocol/Kavrin/Lobby/SlotEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/Slot_Jackpot_List_Req.h"
#include "protocol/Kavrin/Lobby/TaisaiEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/TaisaiRoomList_Ntf.h"
#include "protocol/Kavrin/Lobby/TaisaiRoomList_Req.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;
using enum GAMEROOM_TYPE;

// --- main lobbies -------------------------------------------------------------------------------

namespace {

// The Taisai poster and ChannelJackpotInfo_Req both multiply a channel's stake by this, so the two
// places quote the same jackpot for the same channel. A stake of 100 gives 500,000.
constexpr int kTaisaiJackpotInStakes = 5000;

// It names the jackpot of the dearest channel, as its rooms begin with it.
GameServiceDisplayInfo_Game Poster(int gameCode, int gameSub, int order, GAMEROOM_TYPE type) {
  GameServiceDisplayInfo_Game poster;
  poster.zone = "z1";
  poster.gameId = gameCode;
  poster.game_sub = gameSub;
  poster.displayOrder = order;
  // Baccarat and Blackjack posters show winners instead of a jackpot, one for each channel. The
  // counts run down from 12 in channel order, so three channels show 12, 11 and 10 wins and the
  // list is already sorted.
  if (gameCode == GAME_CODE_BACCARAT || gameCode == GAME_CODE_BLACKJACK) {
    int wins = 12;
    for (const Channel& channel : House::Channels(gameCode, type)) {
      ChannelWinning_Info& winner = poster.winning_list.emplace_back(House::BiggestWin(channel));
      winner.value = wins--;
      winner.rank_type = WINNING_INFO_RANK_TYPE::WINNING_INFO_RANK_TYPE_WINCOUNT;
    }
  } else if (gameCode == GAME_CODE_TAISAI || type == GAMEROOM_TYPE_COMMON) {
    // Taking the last entry relies on House::Channels listing the dearest channel last, and on the
    // list not being empty. Poker, Baduki and Hold'em posters of the chip lobby match neither
    // branch and go out without winners or jackpots.
    const Channel dearest = House::Channels(gameCode, type).back();
    ChannelJackpot_Info& jackpot = poster.jackpot_list.emplace_back();
    jackpot.channel = dearest.code;
    jackpot.jackpotMoney =
        dearest.stake * (gameCode == GAME_CODE_TAISAI ? kTaisaiJackpotInStakes : 1000);
  }
  return poster;
}

}  // namespace

RULE(GameDisplayInfo_Fyxcoin_Req) {
  int order = 0;
  for (int gameCode : {GAME_CODE_POKER, GAME_CODE_BADUKI, GAME_CODE_NEWPOKER, GAME_CODE_HOLDEM})
    answer.gameServiceInfo.push_back(Poster(gameCode, 0, ++order, GAMEROOM_TYPE_COMMON));
}
RULE(GameDisplayInfo_Pokerchip_Req) {
  // Baccarat fills the first two places, once for each custom mode, with the mode passed on as
  // game_sub. The shared counter then carries on, so the other five games take places 3 to 7.
  int order = 0;
  for (int customMode : {1, 0})
    answer.gameServiceInfo.push_back(
        Poster(GAME_CODE_BACCARAT, customMode, ++order, GAMEROOM_TYPE_GOLD));
  for (int gameCode :
       {GAME_CODE_BLACKJACK, GAME_CODE_TAISAI, GAME_CODE_HOLDEM, GAME_CODE_POKER, GAME_CODE_BADUKI})
    answer.gameServiceInfo.push_back(Poster(gameCode, 0, ++order, GAMEROOM_TYPE_GOLD));
}

namespace {
// A program that is built for some tests has the descriptions of all machines, but not their code.
bool IsLinked(int slotID) {
  // The set is built on the first call and kept, as going through all classes for each machine
  // would be wasteful. Machine 1067 counts as linked when some class lies in the namespace
  // slots::s1067.
  static const std::set<std::string> namespaces = [] {
    std::set<std::string> found;
    for (const Class* type : Class::All()) found.insert(type->Namespace());
    return found;
  }();
  return namespaces.contains("slots::s" + std::to_string(slotID));
}

// Lists one jackpot for each machine that has any, based on its first jackpot entry and its last
// bet.
std::vector<Kavrin::Slot::SlotJackpotInfo> Jackpots() {
  std::vector<Kavrin::Slot::SlotJackpotInfo> jackpots;
  for (const auto& [id, slot] : SlotDealer::Current().Machines()) {
    // A machine without jackpots has to be skipped here, because front() on an empty list is
    // undefined. The last bet is read in the same way, so a machine with jackpots must also have
    // bets.
    if (slot.jackpots.empty()) continue;
    // The jackpot entry is in thousandths of the bet: an entry of 50,000 with a last bet of 200
    // passes 10,000 to House.
    int64_t highest = House::Current().Jackpot(slot.jackpots.front() * slot.bets.back() / 1000);
    auto& jackpot = jackpots.emplace_back();
    jackpot.gameId = id;
    // The client gets the range as text in the form of a JSON array, from a hundredth of the
    // highest value up to that value. A highest value of 25,000 is written as [250,25000].
    jackpot.jackpot_progress =
        "[" + std::to_string(highest / 100) + "," + std::to_string(highest) + "]";
  }
  return jackpots;
}
}  // namespace

// Builds the slot lobby in two passes, first the dealer's linked machines and then the displays of
// the poster sources. Both passes append to one list, whose length supplies the display index.
RULE(SlotEnterGame_Req) {
  answer.gameCode = GAME_CODE_SLOT;
  for (const auto& [id, slot] : SlotDealer::Current().Machines()) {
    if (!IsLinked(id)) continue;
    auto& display = answer.infoLists.lists.emplace_back();
    display.GID = id;
    display.SlotGameLine = slot.lineCount;
    display.SlotScreenType = slot.isPortrait ? 1 : 0;
    display.SlotBadgeType = slot.badge;
    // The entry is already in the list at this point, so its size is the index, counted from 1.
    display.SlotSlotDisplayIndex = static_cast<int>(answer.infoLists.lists.size());
    display.SlotGameBetList = WriteRecord(slot.bets);
    display.SlotName = slot.name;
    display.OpenLevel = 1;
    display.category1 = static_cast<SlotCategory>(slot.category);
  }
  for (PosterSource source : PosterSources())
    for (auto& display : source()) {
      // This display is added only on the next line, so one is added to the size to continue the
      // numbering without a gap or a repeat. After 20 machines the first poster gets 21.
      display.SlotSlotDisplayIndex = static_cast<int>(answer.infoLists.lists.size()) + 1;
      answer.infoLists.lists.push_back(std::move(display));
    }
  answer.lastPlaySlotID = player.lastSlot;
  answer.matchingSlotList = {1067, 1071, 1068};
  // The machine played last is already named in lastPlaySlotID and is not suggested again. If it
  // was 1071, then 1067 and 1068 remain; if it is none of the three, all of them stay.
  std::erase(answer.matchingSlotList, player.lastSlot);
}
RULE(Slot_Jackpot_List_Req) { answer.jackpotList = Jackpots(); }

RULE(LeaveGame_Req) { answer.gameServiceDisplayInfos = House::Tiles(); }

// --- channels -----------------------------------------------------------------------------------

namespace {

// Turns the house's channels for one card game and one room type into the client's configurations,
// in the same order.
std::vector<ChannelConfigInfo> CardChannels(int gameCode, GAMEROOM_TYPE type) {
  std::vector<Channel> channels = House::Channels(gameCode, type);
  std::vector<ChannelConfigInfo> configs;
  for (const Channel& channel : channels) {
    ChannelConfigInfo& info = configs.emplace_back();
    info.channelCode = channel.code;
    info.config.channelName.key = channel.nameKey;
    info.config.seed = channel.stake;
    info.config.smallBlind = channel.stake / 2;
    info.config.min = channel.min;
    // A maximum of -1 means that the channel has no upper limit, which is how Admit and CasinoRoom
    // read it too.
    info.config.max = channel.max;
    info.config.max_player = House::Seats(gameCode);
    if (gameCode != GAME_CODE_HOLDEM) info.config.nBet.fill(2);  // raises of a player in each round
    // The entry has been appended already, so the order starts at 1. The field is an int8_t and
    // can number at most 127 channels.
    info.config.show_order = static_cast<int8_t>(configs.size());
    info.config.winning_list = {House::BiggestWin(channel)};
  }
  return configs;
}

// EnterGame_Req and HoldemEnterGame_Req have answers of different types, so this is a template
// that needs no more of them than gameCode and the three channel lists: common, gold and one
// against one.
template <class Answer>
void FillCardChannels(int gameCode, Answer& answer) {
  answer.gameCode = gameCode;
  answer.config = CardChannels(gameCode, GAMEROOM_TYPE_COMMON);
  answer.goldConfig = CardChannels(gameCode, GAMEROOM_TYPE_GOLD);
  answer.mtomConfig = CardChannels(gameCode, GAMEROOM_TYPE_1VS1);
}

// The configuration of a Baccarat, Blackjack or Taisai channel.
template <class Config>
Config CasinoChannel(const Channel& channel) {
  Config config;
  // The width of this field differs between the games' configurations, so the cast follows the
  // field's own type.
  config.channelCode = static_cast<decltype(config.channelCode)>(channel.code);
  config.channelName.key = channel.nameKey;
  config.minChips = channel.min;
  config.maxChips = channel.max;
  config.minBet = channel.stake;
  // The highest bet equals the dearest chip made below, 1000 stakes.
  config.maxBet = channel.stake * 1000;
  // The branch is dropped at compile time for the other games, whose configurations need not have
  // this field. An ordinary if would have to compile for them as well.
  if constexpr (std::same_as<Config, Kavrin::Taisai::ChannelConfig>)
    config.sidebetChips = channel.stake * kStakesForLuckyPot;
  // With a stake of 100 the chips are worth 100, 1,000, 5,000, 10,000 and 100,000.
  for (int64_t multiple : {1, 10, 50, 100, 1000}) {
    auto& chip = config.betChip.betChipInfos.emplace_back();
    // The chip takes the count so far as its number and then raises it, so the numbers and the
    // final count can't disagree.
    chip.no = config.betChip.chipCount++;
    chip.value = channel.stake * multiple;
  }
  // Asks whether the configuration has a list of winners at all; one without it skips both fields.
  if constexpr (requires { config.winning_list; }) {
    config.displayOrder = static_cast<int16_t>(channel.code);
    config.winning_list = {House::BiggestWin(channel)};
  }
  return config;
}

// Fills the gold channels of a casino game. These games are played with chips, so there are no
// common or one-against-one lists as in FillCardChannels.
template <class Answer>
void FillCasinoChannels(int gameCode, Answer& answer) {
  answer.gameCode = gameCode;
  for (const Channel& channel : House::Channels(gameCode, GAMEROOM_TYPE_GOLD)) {
    auto& entry = answer.config.emplace_back();
    // Some answers wrap the configuration in an entry with the channel code beside it, while in
    // others the entry is the configuration itself. The type of the answer decides at compile
    // time.
    if constexpr (requires { entry.config; }) {
      entry.channelCode = channel.code;
      entry.config = CasinoChannel<std::remove_cvref_t<decltype(entry.config)>>(channel);
    } else {
      // Here entry is a reference, so its decltype is a reference type too. The reference must be
      // stripped before the type can name a Config that CasinoChannel creates and returns.
      entry = CasinoChannel<std::remove_cvref_t<decltype(entry)>>(channel);
    }
  }
}

}  // namespace

RULE(EnterGame_Req) { FillCardChannels(request.gameServiceInfo.gameId, answer); }
RULE(HoldemEnterGame_Req) { FillCardChannels(GAME_CODE_HOLDEM, answer); }
// The betting time is added after the shared filling, since CasinoChannel knows nothing of the
// rules of a single game.
RULE(BaccaratEnterGame_Req) {
  FillCasinoChannels(GAME_CODE_BACCARAT, answer);
  for (auto& channel : answer.config)
    channel.config.limitBettingTime = BaccaratRules::kBettingSeconds;
  answer.gameMode = request.gameMode;
}
RULE(BlackJackEnterGame_Req) {
  FillCasinoChannels(GAME_CODE_BLACKJACK, answer);
  for (auto& channel : answer.config) {
    channel.config.limitBettingTime = BlackjackRules::kBettingSeconds;
    // The limits of play depend on the channel, so they are looked up by the code that
    // FillCasinoChannels has just put into the entry.
    channel.config.channelCriterion = BlackjackRules::OfChannel(channel.channelCode);
  }
}
RULE(TaisaiEnterGame_Req) { FillCasinoChannels(GAME_CODE_TAISAI, answer); }
// Lists one jackpot for each gold channel of the requested game, whereas a poster names that of
// the dearest alone.
RULE(ChannelJackpotInfo_Req) {
  answer.gameCode = request.gameCode;
  for (const Channel& channel : House::Channels(request.gameCode, GAMEROOM_TYPE_GOLD)) {
    ChannelJackpot_Info& jackpot = answer.jackpot_list.emplace_back();
    jackpot.channel = channel.code;
    jackpot.jackpotMoney = channel.stake * kTaisaiJackpotInStakes;
  }
}

// --- rooms: the answer names the zones, and a notice for each brings its rooms ------------------

namespace {

// TellRooms uses this both as the number of notices and as the divisor that sorts rooms into
// zones, so the two stay in step and each room falls into one zone.
constexpr int kZones = 2;

// Names each zone in the answer and prepares one notice for it, leaving to fill how a room is
// written into that notice. The caller's fill runs before this returns, so its lambda may capture
// local variables and the player by reference.
template <class Notice, class Answer, class Fill>
void TellRooms(Session& client, Answer& answer, int gameCode, GAMEROOM_TYPE type, Fill fill) {
  // This comes before the rooms are gathered, as it does in Admit, so the pointers below refer to
  // the rooms as Live() leaves them.
  House::Current().Live();
  std::vector<const Room*> rooms = House::Current().RoomsOf(gameCode, type);
  for (int zone = 0; zone < kZones; ++zone) {
    // Each zone needs a notice of its own, as SendLater is given shared ownership of it. Reusing
    // one object would mix the zones.
    auto notice = std::make_shared<Notice>();
    notice->zone = "z" + std::to_string(zone + 1);
    if constexpr (requires { notice->gameCode; }) notice->gameCode = gameCode;
    answer.zoneList.push_back(notice->zone);
    // Even room ids go to z1 and odd ones to z2: room 2044 is listed in z1 and room 2045 in z2. A
    // zone without rooms is still named and still gets its notice.
    for (const Room* room : rooms)
      if (room->rid % kZones == zone) fill(*notice, *room);
    client.SendLater(0, notice);
  }
}

// What the rooms of Baccarat and Blackjack have in common.
template <class Item>
Item CasinoRoom(const Room& room, int64_t chips) {
  // value() throws if the house doesn't know the channel, so a room must not be listed under a
  // channel that FindChannel can't find.
  const Channel channel = House::FindChannel(room.gameCode, room.type, room.channel).value();
  Item item;
  item.rid = room.rid;
  // The number shown is made of the last three digits of the id, so room 12045 appears as 45. The
  // full id in rid remains the one to ask for.
  item.no = room.rid % 1000;
  item.channelCode = static_cast<decltype(item.channelCode)>(room.channel);
  item.maxSeat = room.seats;
  item.minChips = channel.min;
  item.maxChips = channel.max;
  item.cntCurrentSeat = room.players;
  using State = decltype(item.entranceState);
  // The minimum is included and the maximum is not. With limits of 1,000 and 10,000, a player with
  // 999 or 10,000 chips finds the room disabled, and one with 1,000 may enter. A full room can
  // still be observed, since Admit asks for no free seat then.
  if (chips < channel.min || (channel.max != -1 && chips >= channel.max))
    item.entranceState = State::TENTRANCE_STATE_DISABLE;
  else
    item.entranceState =
        room.players < item.maxSeat ? State::TENTRANCE_STATE_JOIN : State::TENTRANCE_STATE_OBSERVE;
  return item;
}

}  // namespace

// Serves the card games of any room type, unlike the casino lists below, which are fixed to gold
// rooms. Entries carry the limit and the stake but no entrance state, so the player's balance
// plays no part here.
RULE(RoomList_Req) {
  answer.gameCode = request.gameCode;
  answer.channel = request.channel;
  answer.roomType = request.roomType;
  TellRooms<RoomList_Ntf>(client, answer, request.gameCode, request.roomType,
                          [&](RoomList_Ntf& notice, const Room& room) {
                            const Channel channel =
                                House::FindChannel(room.gameCode, room.type, room.channel).value();
                            notice.roomType = room.type;
                            RoomListItem& item = notice.roomList.lists.emplace_back();
                            item.no = room.rid % 1000;
                            item.rid = room.rid;
                            item.enterLimit = channel.min;
                            item.seed = channel.stake;
                            item.curUserCount = room.players;
                            item.maxUserCount = room.seats;
                          });
}
RULE(BaccaratRoomList_Req) {
  TellRooms<BaccaratRoomList_Ntf>(
      client, answer, GAME_CODE_BACCARAT, GAMEROOM_TYPE_GOLD,
      [&player](BaccaratRoomList_Ntf& notice, const Room& room) {
        // The state of entrance is worked out from the coins the player has at this moment, so the
        // list has to be requested again after his balance changes.
        auto& item = notice.roomList.emplace_back(
            CasinoRoom<Kavrin::Baccarat::RoomItem>(room, player.account.coin));
        item.isModFlag = room.customMode != 0;
        item.mainRoads.roads = room.roads;
      });
}
RULE(BlackJackRoomList_Req) {
  TellRooms<BlackJackRoomList_Ntf>(
      client, answer, GAME_CODE_BLACKJACK, GAMEROOM_TYPE_GOLD,
      [&player](BlackJackRoomList_Ntf& notice, const Room& room) {
        auto& item = notice.roomList.emplace_back(
            CasinoRoom<Kavrin::BlackJack::RoomItem>(room, player.account.coin));
        // Both counts are set to a full shoe, whatever has been dealt in the room.
        item.curCards = item.maxCards = BlackjackRules::kShoeCards;
      });
}
RULE(TaisaiRoomList_Req) {
  TellRooms<TaisaiRoomList_Ntf>(client, answer, GAME_CODE_TAISAI, GAMEROOM_TYPE_GOLD,
                                [](TaisaiRoomList_Ntf& notice, const Room& room) {
                                  auto& item = notice.roomItem.roomList.emplace_back();
                                  item.rid = room.rid;
                                  item.no = room.rid % 1000;
                                  item.channelCode =
                                      static_cast<decltype(item.channelCode)>(room.channel);
                                  item.cntCurrentSeat = static_cast<int16_t>(room.players);
                                  // The seats are taken from the game here and not from the room,
                                  // as CasinoRoom does it.
                                  item.maxSeat = House::Seats(GAME_CODE_TAISAI);
                                  item.maxObserver = 50;
                                });
}

// --- entry into a room --------------------------------------------------------------------------

namespace {

// What Admit needs to know from either kind of quick start. The room in it is a description to
// match or to open, not a room of the house. Both callers use designated initializers, so the
// order of the fields has to stay as it is.
struct Wish {
  Room room;
  // Zero means that no particular room is asked for.
  int64_t rid;
  ROOM_REQUEST_TYPE type;
  int64_t balance;
  // This keeps the search of a quick start away from one room. A room asked for by its id or
  // password is not checked against it.
  int64_t avoidedRid;
  // Lifts the upper limit of the balance; the lower one still applies.
  bool isForFriends = false;
};

// Finds or opens the room; 0, or why the player may not go there.
ErrorCode Admit(const Wish& wish, int64_t& rid) {
  using enum ROOM_REQUEST_TYPE;
  House& house = House::Current();
  house.Live();
  Room* room = wish.rid != 0 ? house.Find(wish.rid) : nullptr;
  // A password leads to its room without an id, and a match replaces the room found by id. Zero
  // stands for no password, so it must not be searched for, or it would match the open rooms.
  if (wish.room.password != 0 && wish.type == ROOM_REQUEST_TYPE_ENTERROOM)
    for (Room& each : house.rooms)
      if (each.password == wish.room.password) room = &each;
  // Entering and watching need a room that exists. Other kinds of request go on without one and
  // may open it further down.
  if (!room &&
      (wish.type == ROOM_REQUEST_TYPE_ENTERROOM || wish.type == ROOM_REQUEST_TYPE_ENTER_OBSERVER))
    return ErrorCode::ErrorCode_NotFoundRoom;
  // A room that was found decides the channel, so its own limits apply even if the request names
  // another one.
  const std::optional<Channel> channel = House::FindChannel(
      wish.room.gameCode, wish.room.type, room ? room->channel : wish.room.channel);
  // A quick start names none where the player has too little for all of them.
  if (!channel)
    return wish.type == ROOM_REQUEST_TYPE_QUICKSTART && wish.room.channel < 0
               ? ErrorCode::ErrorCode_NotEnoughMoney
               : ErrorCode::ErrorCode_NotFoundChannel;
  // Watching is free.
  int64_t needed = wish.type == ROOM_REQUEST_TYPE_ENTER_OBSERVER
                       ? channel->min
                       : std::max(channel->min, channel->stake);
  // Whoever plays must also be able to pay one stake. With a minimum of 500 and a stake of 1,000,
  // a balance of 800 is enough for watching but not for playing.
  if (wish.balance < needed) return ErrorCode::ErrorCode_NotEnoughMoney;
  // Among friends the buy-in is the limit.
  if (!wish.isForFriends && channel->max != -1 && wish.balance >= channel->max)
    return ErrorCode::ErrorCode_OverMoney;
  // Looks for a room like the wished one that has a free seat and no password. The loop doesn't
  // stop at the first match, so the last suitable room is taken.
  if (!room && wish.type == ROOM_REQUEST_TYPE_QUICKSTART)
    for (Room& each : house.rooms)
      if (each.gameCode == wish.room.gameCode && each.channel == wish.room.channel &&
          each.customMode == wish.room.customMode && each.password == 0 &&
          each.players < each.seats && each.rid != wish.avoidedRid)
        room = &each;
  // A new room is opened only after the checks of channel and balance, so a player refused by them
  // leaves no empty room behind.
  if (!room) room = &house.Open(wish.room);
  if (wish.type != ROOM_REQUEST_TYPE_ENTER_OBSERVER) {
    // The search above has passed over full rooms, but a room named by id or password may be full.
    if (room->players >= room->seats) return ErrorCode::ErrorCode_HasNoSeat;
    // The seat is counted here, before the client connects to the game server, so later requests
    // and room lists already see it as taken. Observers are not counted.
    ++room->players;
  }
  // The id is written on success alone. After a refusal the caller's rid keeps its initial 0.
  rid = room->rid;
  return ErrorCode::ErrorCode_Result_OK;
}

// Also where a hand goes on that he couldn't come back to: his client can't tell two of him apart.
int64_t RoomToAvoid(const Player& player) {
  // A player who still sits at a table avoids its room; otherwise the room he was moved from is
  // avoided. The shared pointer keeps the table alive while its id is read.
  const std::shared_ptr<Table> table = Tables::Current().TableOf(player);
  return table ? table->setup.room.rid : player.movedFrom;
}

// What the tickets of both kinds of games have in common.
template <class Ticket>
void GiveTicket(Player& player, int64_t rid, int gameCode, int channelNo, ROOM_REQUEST_TYPE type,
                GSServerInfo& server, Ticket& ticket) {
  // The game server is run by the same operator on this machine, so the address is the loopback
  // one and the port is asked of the running server.
  server.ip = "127.0.0.1";
  server.port = Operator::Current().game.Port();
  server.gameCode = gameCode;
  ticket.pid = player.account.pid;
  ticket.token = "ticket-" + std::to_string(App::Current().Random()());
  // The player keeps the same token that the client receives, together with the room it is for. A
  // new ticket replaces the previous one.
  player.ticket = {rid, ticket.token};
  ticket.rid = rid;
  ticket.gameCode = gameCode;
  ticket.channelNo = channelNo;
  ticket.zone = "z1";
  ticket.requestType = type;
}

}  // namespace

RULE(Lobby_QuickStart_Req) {
  // This has to come before the balance is read for Admit, or a refill would not count for this
  // entry.
  Shop::Current().Review(client);  // who has run out may get a free refill
  bool isChips =
      request.roomType == GAMEROOM_TYPE_GOLD || request.roomType == GAMEROOM_TYPE_GOLD_FRIEND;
  // Channels are looked up under three types, so rooms of friends are folded into the list of
  // their currency: GAMEROOM_TYPE_GOLD_FRIEND becomes gold and GAMEROOM_TYPE_FRIEND becomes
  // common. Whether friends play is passed on separately in isForFriends.
  GAMEROOM_TYPE list = request.roomType == GAMEROOM_TYPE_1VS1 ? GAMEROOM_TYPE_1VS1
                       : isChips                              ? GAMEROOM_TYPE_GOLD
                                                              : GAMEROOM_TYPE_COMMON;
  int64_t rid = 0;
  answer.errorCode =
      static_cast<int>(Admit({.room = {.gameCode = request.gameCode,
                                       .channel = request.channelNo,
                                       .type = list,
                                       .password = request.roomPWD},
                              .rid = request.rid,
                              .type = request.requestType,
                              .balance = isChips ? player.account.coin : player.account.money,
                              .avoidedRid = RoomToAvoid(player),
                              .isForFriends = request.roomType == GAMEROOM_TYPE_FRIEND ||
                                              request.roomType == GAMEROOM_TYPE_GOLD_FRIEND},
                             rid));
  GiveTicket(player, rid, request.gameCode, request.channelNo, request.requestType,
             answer.gameServerInfo, answer.quickStartInfo);
  answer.quickStartInfo.buyinMoney = request.buyinMoney;
  // The client gets back the type it asked for, not the folded one that served to find the
  // channel.
  answer.quickStartInfo.roomType = request.roomType;
  answer.quickStartInfo.roomPWD = request.roomPWD;
  answer.quickStartInfo.number = request.number;
}
RULE(Lobby_CasinoQuickStart_Req) {
  Shop::Current().Review(client);  // who has run out may get a free refill
  int64_t rid = 0;
  // The room's type and password are left at the defaults of Room, and isForFriends stays false,
  // so the channel's upper limit applies. The custom mode is part of the wish because a quick
  // start joins only rooms of the same mode.
  answer.errorCode = static_cast<int>(Admit({.room = {.gameCode = request.gameCode,
                                                      .channel = request.channelNo,
                                                      .customMode = request.baccaratClassicMode},
                                             .rid = request.rid,
                                             .type = request.requestType,
                                             .balance = player.account.coin,
                                             .avoidedRid = RoomToAvoid(player)},
                                            rid));
  GiveTicket(player, rid, request.gameCode, request.channelNo, request.requestType,
             answer.gameServerInfo, answer.casinoQuickStartInfo);
  answer.casinoQuickStartInfo.customMode = request.baccaratClassicMode;
  answer.casinoQuickStartInfo.slotID = request.slotID;
}

}  // namespace client::practice
