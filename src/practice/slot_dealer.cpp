/*
 * Answers slot machine requests with records that are either dealt at random or taken from a
 * queue. Answer looks up the Game of this player and machine, gets a record from the queue or from
 * Enter, Bet, Spin or Choose, and then applies it to the balance and the Game. Spin fills the grid
 * first, lets the line wins, the jackpot and the coins add their pays, and sums them afterwards.
 * The growth of the jackpots is kept by machine and so is shared by its players, while a Game
 * belongs to one player.
 */
#include "practice/slot_dealer.h"

#include <algorithm>
#include <numeric>

#include "engine/text/format.h"
#include "engine/text/json.h"
#include "engine/text/text.h"
#include "practice/rules.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/Slot_GoldSavingBank_Ntf.h"
#include "protocol/Kavrin/Lobby/Slot_GoldSystemEventRate_Req.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"

namespace client::practice {

using Kavrin::Lobby::Slot_GoldSavingBank_Ntf;
using Kavrin::Lobby::Slot_GoldSystemEventRate_Req;
using Kavrin::Lobby::Slot_S2_Ans;
using Kavrin::Lobby::Slot_S2_Req;

namespace {

constexpr int kColumns = 5, kRows = 3, kCells = kColumns * kRows;
// Symbols 1 to 8 have a row in kPays. The scatter and the coin lie above that range, and
// AddLineWins relies on this to skip them.
constexpr int kStacked = 1, kJackpotSymbol = 7, kScatter = 9, kCoin = 10;
constexpr int kFreeSpins = 8, kChoices[] = {10, 8, 5};
constexpr int kCoinsForLink = 5, kRespins = 3;
constexpr int64_t kBankShare = 1000;  // one part in so many of each bet
// The first is the bet of a new Game, and the position in this list is what Answer reports as the
// bet index.
const std::vector<int64_t> kBets = {1'000'000, 5'000'000, 10'000'000, 50'000'000, 100'000'000};

// The row of each column, from the top.
constexpr std::string_view kLines[] = {
    "11111", "00000", "22222", "01210", "21012", "00100", "22122", "12221", "10001", "01110",
    "21112", "10101", "12121", "01010", "21212", "11011", "11211", "02020", "20202", "02220"};
// Three, four and five of symbols 1 to 8 from the left, in bets per line.
constexpr int kPays[][3] = {{50, 200, 1000}, {40, 120, 500}, {30, 80, 300}, {20, 50, 200},
                            {10, 30, 100},   {10, 25, 80},   {25, 25, 25},  {5, 15, 50}};

// Kept as text because Enter sends the strips as they are. Each has three 1s in a row, so a column
// can be filled with them, and one 7 and one 9, so a grid shows at most five of either.
const std::vector<std::string> kStrips = {
    "1,1,1,8,5,6,2,8,4,3,5,9,6,8,7,5,6,2,4,8,3,5,6,8,4,6,5,8",
    "8,5,1,1,1,6,4,8,3,6,5,2,9,8,6,4,5,7,8,3,6,5,8,2,6,4,5,8",
    "6,8,4,1,1,1,5,8,3,9,6,5,2,8,4,6,5,8,7,3,6,8,5,4,2,6,8,5",
    "5,6,8,3,1,1,1,4,6,8,5,2,6,9,8,4,5,3,6,8,7,5,2,8,6,4,8,5",
    "8,6,5,4,8,1,1,1,3,6,8,5,2,4,8,9,6,5,8,3,6,4,7,8,5,2,6,8"};
// These have no 7, so AddJackpot finds nothing to pay on them; the jackpots of this machine are
// won through AddCoins.
const std::vector<std::string> kCoinStrips = {
    "1,1,1,8,5,10,10,6,2,8,4,3,5,9,6,8,5,6,2,4,10,3,5,6,8,4,6,5,8",
    "8,5,1,1,1,6,4,10,10,8,3,6,5,2,9,8,6,4,5,8,3,6,10,5,8,2,6,4,5",
    "6,8,4,1,1,1,10,10,5,8,3,9,6,5,2,8,4,6,5,8,3,6,10,8,5,4,2,6,8",
    "5,6,8,3,1,1,1,4,10,10,6,8,5,2,6,9,8,4,5,3,6,8,10,5,2,8,6,4,8",
    "8,6,5,4,8,1,1,1,10,10,3,6,8,5,2,4,8,9,6,5,8,3,6,4,10,8,5,2,6"};

// Cells are numbered row by row from the top left: column 2 in row 1 is cell 7. Win masks use the
// same number as the bit position.
int CellOf(int column, int row) { return column + kColumns * row; }

std::vector<int> Symbols(std::string_view strip) {
  std::vector<int> symbols;
  for (const std::string& id : text::Split(strip, ",")) symbols.push_back(std::stoi(id));
  return symbols;
}

// Counts in thousandths of a coin, the unit of bets and wins: 12 coins and a coinFloat of 345 make
// 12'345.
int64_t Balance(const Player& player) {
  return player.account.coin * 1000 + player.account.coinFloat;
}
// The inverse of Balance. It expects no negative amount, which Answer ensures for dealt spins by
// comparing the stake first.
void SetBalance(Player& player, int64_t bits) {
  player.account.coin = bits / 1000;
  player.account.coinFloat = static_cast<int>(bits % 1000);
}

}  // namespace

struct SlotDealer::Machine {
  // A reference, so it must be bound to a list that outlives the machine, such as the constants
  // above.
  const std::vector<std::string>& strips = kStrips;
  int payPercent = 200;                     // of the table above
  std::vector<int> jackpots = {1000, 100};  // in bets, the highest first
  bool hasStackedWilds = false, hasChoice = false, hasCoins = false;
};

// Machines without a feature of their own share the plain description. The descriptions are
// static, so the returned reference stays valid.
auto SlotDealer::MachineOf(int slotID) -> const Machine& {
  static const Machine plain, stacked{.payPercent = 45, .hasStackedWilds = true},
      choice{.hasChoice = true},
      coins{.strips = kCoinStrips,
            .payPercent = 100,
            .jackpots = {10'000, 1000, 200, 50},
            .hasCoins = true};
  return slotID == 1001 ? stacked : slotID == 1012 ? choice : slotID == 1020 ? coins : plain;
}

// --- requests -----------------------------------------------------------------------------------

void SlotDealer::Queue(std::string_view req, std::string data) {
  queued_[std::string(req)].push_back(std::move(data));
}
std::optional<std::string> SlotDealer::TakeQueued(const std::string& req) {
  // A kind that was not queued before gets an empty queue here, and the empty result tells Answer
  // to deal.
  std::deque<std::string>& queue = queued_[req];
  if (queue.empty()) return std::nullopt;
  std::string data = std::move(queue.front());
  queue.pop_front();
  return data;
}

void SlotDealer::Answer(Player& player, const Slot_S2_Req& request, Slot_S2_Ans& answer) {
  Game& game = games_[{player.account.pid, request.slotid}];
  // A bet of 0 marks a Game that the lookup has just created.
  if (game.bet == 0) game.bet = kBets.front();
  std::optional<std::string> queued = TakeQueued(request.req);
  std::string data;
  // What was queued is read as well: it counts for the money, and for the spins to come.
  auto take = [&]<class T>(std::type_identity<T>, auto deal) {
    // deal runs only if nothing was queued, so a queued record draws no random numbers and makes
    // no jackpot grow.
    T record = queued ? ReadRecord<T>(*queued) : deal();
    data = queued ? *queued : WriteRecord(record);
    return record;
  };

  answer.req = request.req;
  if (request.req == "enter") {
    player.lastSlot = request.slotid;
    take(std::type_identity<slots::EnterData>(), [&] { return Enter(request.slotid, game); });
  } else if (request.req == "bet") {
    game.bet = take(std::type_identity<slots::BetData>(), [&] {
                 return Bet(request.slotid, game, request.bet);
               }).bet;
  } else if (request.req == "spin") {
    // Read before the record overwrites freeRemained below; the stake and the sum of free wins
    // both depend on the state before the spin.
    bool isFree = game.freeRemained > 0;
    int64_t stake = isFree ? 0 : game.bet;
    // Refused before anything is dealt, so balance, Game and jackpots stay as they were.
    if (Balance(player) < stake) {
      answer.errorCode = static_cast<int>(Kavrin::ErrorCode::ErrorCode_Slot_S2_spin_Error);
      return;
    }
    slots::SpinData spin =
        take(std::type_identity<slots::SpinData>(), [&] { return Spin(request.slotid, game); });
    SetBalance(player, Balance(player) - stake + spin.earn);
    // Whole coins: a stake of 1'000'000 adds 1 and one of 100'000'000 adds 100. Free spins have no
    // stake and add nothing.
    player.account.goldBank += stake / kBankShare / 1000;
    // Sums the wins of a run of free spins. A paid spin sets it back to 0, so the win that started
    // the run is not part of it.
    game.freeCoin = isFree ? game.freeCoin + spin.earn : 0;
    game.freeRemained = spin.free_remained;
    game.freeTotal = spin.free_total;
    game.isChoosing = spin.free_choice > 0;
    game.syms = spin.syms;
    game.extras = spin.extras.value_or(std::vector<int64_t>());
  } else if (request.req == "choice") {
    slots::ChoiceData choice =
        take(std::type_identity<slots::ChoiceData>(), [&] { return Choose(game, request.choice); });
    // Both counters begin at the chosen number; later spins lower the first and keep the second as
    // the total.
    game.freeRemained = game.freeTotal = choice.free_total;
    game.isChoosing = false;
  } else if (request.req == "special") {
    // Whatever it means to the machine: what was sent is accepted.
    take(std::type_identity<slots::SpecialData>(), [&] {
      slots::SpecialData special{.act = request.act};
      if (!request.request.empty())
        special.extras = ReadRecord<std::vector<int64_t>>(Json::Parse(request.request)["extras"]);
      return special;
    });
  }
  answer.response = Format("{\"ret\":0,\"slotid\":\"{0}\",\"data\":{1}}", request.slotid, data);
  answer.coin = player.account.coin;
  answer.bit = player.account.coinFloat;
  answer.goldBank = player.account.goldBank;
  answer.goldBankFloat = player.account.goldBankFloat;
  // Counted from 1, so 10'000'000 gives 3. A bet that is not in the list is found at the end, and
  // the remainder turns that into 1.
  answer.betPerLineIndex =
      static_cast<int>(std::ranges::find(kBets, game.bet) - kBets.begin()) % std::ssize(kBets) + 1;
}

slots::EnterData SlotDealer::Enter(int slotID, const Game& game) {
  slots::EnterData enter{.slotid = std::to_string(slotID),
                         .bets = kBets,
                         .free_remained = game.freeRemained,
                         .free_total = game.freeRemained > 0 ? game.freeTotal : 0,
                         .free_choice = game.isChoosing,
                         .reels = MachineOf(slotID).strips};
  for (std::string_view line : kLines) {
    // One bit for each cell on the line: the middle row "11111" sets bits 5 to 9, which is 992.
    int mask = 0;
    for (int column = 0; column < kColumns; ++column)
      mask |= 1 << CellOf(column, line[static_cast<size_t>(column)] - '0');
    enter.paylines.push_back(mask);
  }
  if (game.freeRemained > 0 || game.isChoosing) {  // it was left in the middle
    enter.bet = game.bet;
    enter.syms = game.syms;
    enter.extras = game.extras;
    enter.free_coin = game.freeCoin;
  }
  return enter;
}

slots::BetData SlotDealer::Bet(int slotID, Game& game, int64_t bet) {
  // A bet that is not listed, or that comes during free spins, is ignored, and the answer states
  // the bet still in force. Free spins have to keep the bet they were won with, since their wins
  // are computed from it.
  if (game.freeRemained == 0 && std::ranges::count(kBets, bet) > 0) game.bet = bet;
  return {.bet = game.bet, .progs = Jackpots(slotID, game.bet)};
}

slots::ChoiceData SlotDealer::Choose(Game& game, int choice) {
  if (!game.isChoosing) return {};
  // A choice out of range takes the nearest end: 7 becomes 2 and gives 5 spins. Answer is what
  // stores the result in the Game.
  choice = std::clamp(choice, 0, static_cast<int>(std::size(kChoices)) - 1);
  return {.free_total = kChoices[choice], .choice = choice};
}

// --- spins --------------------------------------------------------------------------------------

slots::SpinData SlotDealer::Spin(int slotID, const Game& game) {
  const Machine& machine = MachineOf(slotID);
  slots::SpinData spin;
  spin.syms.resize(kCells);
  for (int column = 0; column < kColumns; ++column) {
    std::vector<int> strip = Symbols(machine.strips[static_cast<size_t>(column)]);
    // One stop sets the whole column, and the rows below wrap around the end: on a strip of 28,
    // stop 27 shows positions 27, 0 and 1.
    int stop = Roll(static_cast<int>(strip.size()));
    for (int row = 0; row < kRows; ++row)
      spin.syms[static_cast<size_t>(CellOf(column, row))] =
          strip[static_cast<size_t>(stop + row) % strip.size()];
  }
  bool isFree = game.freeRemained > 0;
  AddLineWins(machine, game.bet, spin);
  // Must follow the line wins, because a jackpot clears the multiplier they may have set.
  AddJackpot(slotID, game.bet, spin);
  if (machine.hasCoins) AddCoins(slotID, game.bet, isFree, spin);
  // The multiplier is applied here and not in the single pays. A pay with a feature is left out of
  // it, and a multiplier of 0 counts as 1.
  for (const slots::Pay& pay : spin.pays)
    spin.earn += pay.pay * (pay.feature > 0 ? 1 : std::max(spin.allwins_mul, 1));

  if (isFree) {
    spin.free_remained = game.freeRemained - 1;
    spin.free_total = game.freeTotal;
  }
  // Scatters count anywhere on the grid. During free spins even a machine with a choice simply
  // adds eight: with 5 left before the spin, 5 - 1 + 8 leaves 12.
  if (std::ranges::count(spin.syms, kScatter) >= 3) {
    if (!isFree && machine.hasChoice) {
      spin.free_choice = 1;
    } else {
      spin.free_start = !isFree;
      spin.free_remained += kFreeSpins;
      spin.free_total += kFreeSpins;
    }
  }
  // Taken after AddJackpot, so the values include this spin's growth and a jackpot just won shows
  // its starting value.
  spin.progs = Jackpots(slotID, game.bet);
  return spin;
}

void SlotDealer::AddLineWins(const Machine& machine, int64_t bet, slots::SpinData& spin) const {
  auto at = [&](int column, int row) {
    return spin.syms[static_cast<size_t>(CellOf(column, row))];
  };
  // A column is wild only when all three of its cells show symbol 1 on a machine that has this
  // feature; a single 1 is an ordinary symbol.
  bool isWild[kColumns] = {};
  for (int column = 0; column < kColumns && machine.hasStackedWilds; ++column)
    isWild[column] =
        at(column, 0) == kStacked && at(column, 1) == kStacked && at(column, 2) == kStacked;

  for (size_t line = 0; line < std::size(kLines); ++line) {
    int symbol = kStacked, length = 0;
    int64_t cells = 0;
    for (; length < kColumns; ++length) {
      int row = kLines[line][static_cast<size_t>(length)] - '0';
      int found = at(length, row);
      if (!isWild[length]) {
        // The first column that is not wild names the symbol of the line. For column 0 the range
        // is empty and the test true. A wild column followed by 5, 5 and 8 is thus three of symbol
        // 5, and five wild columns keep the initial 1.
        bool isFirst = std::all_of(isWild, isWild + length, std::identity());
        if (isFirst) symbol = found;
        if (found != symbol) break;
      }
      cells |= int64_t{1} << CellOf(length, row);
    }
    if (length < 3 || symbol > static_cast<int>(std::size(kPays))) continue;
    // Multiplies before dividing to lose no fractions early. Three of symbol 1 at a bet of
    // 1'000'000 and 200 percent pay 1'000'000 * 50 * 200 / 100 / 20 = 5'000'000.
    int64_t pay = bet * kPays[symbol - 1][length - 3] * machine.payPercent / 100 /
                  static_cast<int64_t>(std::size(kLines));
    spin.pays.push_back(
        {.line = static_cast<int>(line) + 1, .pos = cells, .ori = pay, .pay = pay, .mul = 1});
  }
  int wilds = static_cast<int>(std::count(isWild, isWild + kColumns, true));
  // Two wild columns make the multiplier 3. It is left alone when no line has won.
  if (wilds > 0 && !spin.pays.empty()) spin.allwins_mul = wilds + 1;
}

// Four jackpot symbols anywhere win the second jackpot, five the first.
void SlotDealer::AddJackpot(int slotID, int64_t bet, slots::SpinData& spin) {
  // Every grade grows with each spin, free ones included, and before the win is looked at, so a
  // winner also gets the growth of this spin.
  for (int grade = 0; grade < std::ssize(MachineOf(slotID).jackpots); ++grade)
    growth_[{slotID, grade}] += 5;
  int64_t cells = 0;
  for (int cell = 0; cell < kCells; ++cell)
    if (spin.syms[static_cast<size_t>(cell)] == kJackpotSymbol) cells |= int64_t{1} << cell;
  int count = std::popcount(static_cast<uint64_t>(cells));
  if (count < 4) return;
  int grade = count == 4 ? 1 : 0;
  int64_t pay = Jackpot(slotID, grade, bet);
  growth_[{slotID, grade}] = 0;
  // Spin reads 0 as no multiplier, so neither the jackpot nor line wins beside it are multiplied.
  spin.allwins_mul = 0;
  spin.pays.push_back({.pos = cells, .ori = pay, .pay = pay, .jp = grade, .mul = 1});
}

int64_t SlotDealer::Jackpot(int slotID, int grade, int64_t bet) const {
  auto growth = growth_.find({slotID, grade});
  // Starting value and growth are both in thousandths of a bet. A jackpot of 1000 bets after three
  // spins is 1'000'015 thousandths, which at a bet of 1'000'000 makes 1'000'015'000.
  int64_t thousandths = MachineOf(slotID).jackpots[static_cast<size_t>(grade)] * int64_t{1000};
  if (growth != growth_.end()) thousandths += growth->second;
  return bet / 1000 * thousandths;
}
std::vector<int64_t> SlotDealer::Jackpots(int slotID, int64_t bet) const {
  std::vector<int64_t> values;
  for (int grade = 0; grade < std::ssize(MachineOf(slotID).jackpots); ++grade)
    values.push_back(Jackpot(slotID, grade, bet));
  return values;
}

// The coins on the grid and, where there are enough of them, those that land in the respins: the
// machine plays the whole feature from this answer. Before them go the cells where its beetles make
// coins of free spins.
void SlotDealer::AddCoins(int slotID, int64_t bet, bool isFree, slots::SpinData& spin) {
  constexpr int kValues[] = {1, 1, 1, 1, 2, 2, 3, 5};
  // A beetle of -1 has made no coin. Each coin takes four numbers in the second list: order, cell,
  // value and jackpot grade or -1.
  std::vector<int64_t> beetles(3, -1), coins;
  std::vector<bool> isFilled(kCells);
  int64_t win = 0;
  auto add = [&](int order, int cell) {
    isFilled[static_cast<size_t>(cell)] = true;
    // One coin in 400 carries a jackpot: grades 1 and 2 for one roll of eight each, grade 3 for
    // the other six. Grade 0 is left to a full grid.
    int jackpot = Roll(400) == 0 ? 1 + std::min(Roll(8), 2) : -1;
    int64_t coin = jackpot < 0 ? kValues[Roll(std::size(kValues))] : Jackpot(slotID, jackpot, bet);
    // An ordinary coin is stated in bets and multiplied here, whereas a jackpot is already an
    // amount.
    win += jackpot < 0 ? coin * bet : coin;
    coins.insert(coins.end(), {order, cell, coin, jackpot});
  };
  auto count = [&] { return std::ranges::count(isFilled, true); };

  for (int cell = 0; cell < kCells; ++cell)
    if (spin.syms[static_cast<size_t>(cell)] == kCoin) add(0, cell);
  // A beetle that picks a filled cell makes no coin. Those that succeed count towards the link:
  // three coins and two beetles reach the five it needs.
  if (isFree && count() >= 3 && count() <= 5)
    for (int64_t& beetle : beetles)
      if (int cell = Roll(kCells); !isFilled[static_cast<size_t>(cell)])
        add(0, static_cast<int>(beetle = cell));

  if (count() >= kCoinsForLink) {
    int order = 1;
    // Each pass is one respin. A coin that lands sets the rest back to three, so the feature ends
    // after three empty respins in a row or with a full grid.
    for (int left = kRespins; left > 0 && count() < kCells; ++order) {
      --left;
      for (int cell = 0; cell < kCells; ++cell)
        if (!isFilled[static_cast<size_t>(cell)] && Roll(25) == 0) {
          add(order, cell);
          left = kRespins;
        }
    }
    if (count() == kCells) {  // the grand jackpot lies on no cell
      int64_t grand = Jackpot(slotID, 0, bet);
      win += grand;
      coins.insert(coins.end(), {order, 0, grand, 0});
    }
    // The whole feature is one pay, marked so that Spin does not multiply it. With too few coins
    // they are still listed, but their win is not paid.
    spin.pays.push_back({.ori = win, .pay = win, .mul = 1, .feature = 1});
  }
  spin.extras = std::move(beetles);
  spin.extras->insert(spin.extras->end(), coins.begin(), coins.end());
}

// --- rules --------------------------------------------------------------------------------------

RULE(Slot_S2_Req) {
  // Remembered before Answer changes the account in place, so the notice goes out only for
  // requests that moved the bank.
  int64_t bank = player.account.goldBank;
  SlotDealer::Current().Answer(player, request, answer);
  if (player.account.goldBank == bank) return;
  auto notice = std::make_shared<Slot_GoldSavingBank_Ntf>();
  Kavrin::GoldSavingUserData& user = notice->goldSavingUserData.emplace_back();
  user.playerId = player.account.pid;
  user.currentGold = player.account.goldBank;
  user.currentGoldFloat = player.account.goldBankFloat;
  user.limitGoldBank = 1'000'000;
  client.SendLater(0, notice);
}
RULE(Slot_GoldSystemEventRate_Req) { answer.rate = 1.0 / kBankShare; }

}  // namespace client::practice
