/*
 * Makes up the games of the practice operator: the channels with their stakes and limits, and
 * rooms that change as time passes. The static methods answer from fixed tables, while the rooms
 * live in one shared vector. Live turns the seconds since the last look into single events, and
 * each event opens a room or changes one that is not in play. A running table sets isInPlay to
 * keep its room out of this, and EndPlay hands it back. Pointers and references to rooms hold only
 * until a room is opened or closed, since the vector may then move them.
 */
#include "practice/house.h"

#include "app/data/game_code.h"
#include "practice/social/community.h"

namespace client::practice {

using Kavrin::GAMEROOM_TYPE;
using enum GAMEROOM_TYPE;

namespace {

constexpr std::string_view kRookie = "TEXT_SERVER_CHANNEL_NAME_ROOKIE",
                           kAmateur = "TEXT_SERVER_CHANNEL_NAME_AMATEUR",
                           kSemiPro = "TEXT_SERVER_CHANNEL_NAME_SEMIPRO",
                           kPro = "TEXT_SERVER_CHANNEL_NAME_PRO",
                           kExpert = "TEXT_SERVER_CHANNEL_NAME_EXPERT",
                           kMaster = "TEXT_SERVER_CHANNEL_NAME_MASTER",
                           kGrand = "TEXT_SERVER_CHANNEL_NAME_GRAND",
                           kLegend = "TEXT_SERVER_CHANNEL_NAME_LEGEND";

// The games for which rooms open by themselves; the lobby lists two more.
constexpr int kTables[] = {GAME_CODE_POKER,    GAME_CODE_BADUKI,    GAME_CODE_HOLDEM,
                           GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK, GAME_CODE_TAISAI};
constexpr int kFewestRooms = 4, kMostRooms = 40;  // of a game

}  // namespace

std::vector<Kavrin::GameServiceDisplayInfo> House::Tiles() {
  std::vector<Kavrin::GameServiceDisplayInfo> tiles;
  for (int gameCode : {GAME_CODE_POKER, GAME_CODE_BADUKI, GAME_CODE_NEWPOKER, GAME_CODE_HOLDEM,
                       GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK, GAME_CODE_TAISAI, GAME_CODE_SLOT}) {
    Kavrin::GameServiceDisplayInfo& tile = tiles.emplace_back();
    tile.zone = "z1";
    tile.gameId = gameCode;
    // The tile is already in the list, so the order counts from 1.
    tile.displayOrder = static_cast<int>(tiles.size());
    tile.size = 1;
  }
  return tiles;
}

std::vector<Channel> House::Channels(int gameCode, GAMEROOM_TYPE type) {
  // Casino games have the same channels for every room type. For card games the codes of the types
  // do not overlap: 1 to 5, 51 and 52, and 101 to 104.
  if (!IsCardGame(gameCode))
    return {{1, kRookie, 100, 1'000, 10'000'000},
            {2, kPro, 1'000, 100'000, 100'000'000},
            {3, kMaster, 10'000, 1'000'000, -1},
            {4, kGrand, 100'000, 10'000'000, -1},
            {5, kLegend, 1'000'000, 100'000'000, -1}};
  if (type == GAMEROOM_TYPE_GOLD)
    return {{101, kRookie, 100, 10'000, 10'000'000},
            {102, kSemiPro, 1'000, 100'000, 200'000'000},
            {103, kPro, 10'000, 1'000'000, -1},
            {104, kMaster, 100'000, 10'000'000, -1}};
  if (type == GAMEROOM_TYPE_1VS1)
    return {{51, kPro, 1'000'000, 10'000'000, -1}, {52, kMaster, 10'000'000, 100'000'000, -1}};
  return {{1, kRookie, 10'000, 0, 100'000'000},  // the free one
          {2, kAmateur, 100'000, 1'000'000, 1'000'000'000},
          {3, kSemiPro, 1'000'000, 10'000'000, 10'000'000'000},
          {4, kPro, 10'000'000, 100'000'000, -1},
          {5, kExpert, 100'000'000, 1'000'000'000, -1}};
}
std::optional<Channel> House::FindChannel(int gameCode, GAMEROOM_TYPE type, int code) {
  for (const Channel& channel : Channels(gameCode, type))
    if (channel.code == code) return channel;
  return std::nullopt;
}

Kavrin::ChannelWinning_Info House::BiggestWin(const Channel& channel) {
  // Derived from the channel alone, so repeated requests agree. Channel 3 of a casino game has a
  // stake of 10,000 and so shows a win of 2,500,000.
  const Resident& player = Community::Current().residents[channel.code % Community::kInLobby];
  Kavrin::ChannelWinning_Info win;
  win.channel = channel.code;
  win.nickName = player.info.nickName;
  win.pid = player.info.playerId;
  win.value = channel.stake * 250;
  win.rank_type = Kavrin::WINNING_INFO_RANK_TYPE::WINNING_INFO_RANK_TYPE_GETMONEY;
  win.avatarCode = 1501 + channel.code % 4;
  return win;
}

int House::Seats(int gameCode) {
  return gameCode == GAME_CODE_HOLDEM ? 9 : gameCode != GAME_CODE_BACCARAT ? 5 : 7;
}

int64_t House::Jackpot(int64_t atOpening) const {
  // Grows evenly by one percent of the opening value every 1,000 seconds: 5,000,000 becomes
  // 5,050,000 after the first 1,000.
  double growth = 1 + (Clock::Real() - opened_) / 100'000;
  return static_cast<int64_t>(static_cast<double>(atOpening) * growth);
}

// --- rooms --------------------------------------------------------------------------------------

House::House() : opened_(Clock::Real()), seen_(opened_) {
  // Gives the lobby rooms before anyone looks. The generator has a fixed seed, so each run begins
  // with the same ones.
  for (int i = 0; i < 400; ++i) LetSomethingHappen();
}

// Gives 0 to sides - 1; `sides` must be positive.
int House::Roll(int sides) { return static_cast<int>(random_() % static_cast<unsigned>(sides)); }

void House::Live() {
  constexpr int kAtMost = 300;  // a long absence need not be simulated in full
  int seconds = static_cast<int>(std::min<double>(Clock::Real() - seen_, kAtMost));
  // Moves on even when the house is not lively, so time spent stopped is not made up for later.
  seen_ = Clock::Real();
  if (isLively)
    for (int i = 0; i < seconds; ++i) LetSomethingHappen();
}

void House::LetSomethingHappen() {
  int gameCode = kTables[Roll(std::size(kTables))];
  std::vector<Room*> open;
  for (Room& room : rooms)
    if (room.gameCode == gameCode && room.password == 0 && !room.isInPlay) open.push_back(&room);
  int count = static_cast<int>(open.size());
  // Below four rooms one is opened for certain, from four to 39 with a chance of one in four, and
  // at 40 never. Otherwise an existing room changes.
  if (count < kFewestRooms || (count < kMostRooms && Roll(4) == 0)) {
    std::vector<Channel> channels = Channels(gameCode, GAMEROOM_TYPE_GOLD);
    Open({.gameCode = gameCode,
          .channel = channels[Roll(static_cast<int>(channels.size()))].code,
          .players = 1 + Roll(2),
          .customMode = Roll(2)});
    return;
  }
  // At least kFewestRooms are open here, so the roll has something to choose from.
  Room& room = *open[Roll(count)];
  if (gameCode == GAME_CODE_BACCARAT) {
    auto winner = static_cast<Kavrin::Baccarat::TWIN_STATE>(Roll(9) == 0 ? 2 : Roll(2));
    // The road starts over after 60 rounds, and the round numbers with it.
    if (room.roads.size() >= 60) room.roads.clear();  // new cards
    Kavrin::Baccarat::Road road;
    road.round = static_cast<int16_t>(room.roads.size() + 1);
    road.winState = winner;
    room.roads.push_back(road);
  }
  // Three in five events bring a player and two take one away, so rooms tend to fill.
  room.players += Roll(5) < 3 ? 1 : -1;
  room.players = std::min(room.players, room.seats);
  // An empty room closes. `room` must not be used after this, as its place in the vector is gone
  // or holds another room.
  if (room.players <= 0) std::erase_if(rooms, [&](const Room& each) { return &each == &room; });
}

std::vector<const Room*> House::RoomsOf(int gameCode, GAMEROOM_TYPE type) const {
  std::vector<const Room*> found;
  for (const Room& room : rooms)
    if (room.gameCode == gameCode && room.type == type) found.push_back(&room);
  return found;
}
Room* House::Find(int64_t rid) {
  auto found = std::ranges::find(rooms, rid, &Room::rid);
  return found == rooms.end() ? nullptr : &*found;
}
Room& House::Open(Room room) {
  // Replaces any ID the caller has set. The returned reference is good until the rooms next
  // change.
  room.rid = nextRid_++;
  if (room.seats == 0) room.seats = room.type == GAMEROOM_TYPE_1VS1 ? 2 : Seats(room.gameCode);
  return rooms.emplace_back(std::move(room));
}
void House::EndPlay(int64_t rid) {
  // An unknown ID changes nothing. A room that still has players stays and is open to chance
  // events again.
  if (Room* room = Find(rid)) room->isInPlay = false;
  std::erase_if(rooms, [&](const Room& room) { return room.rid == rid && room.players == 0; });
}

}  // namespace client::practice
