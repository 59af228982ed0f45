/*
 * Keeps one record for each slot machine, merges into it what the servers send, and answers the
 * lobby's questions about order, jackpots and bets. The setters reach records through Make, which
 * creates missing ones, so the messages may come in any order. Queries go through GetSlotGameData
 * and have to handle its null result. Ids above 1000 follow other money rules than the rest: their
 * bets are whole amounts and their jackpots are sums, while the others multiply by lines and
 * factors.
 */
#include "slots/host/slot_game_datas.h"

#include "app/base/log.h"
#include "app/hub/my_info.h"
#include "app/texts/format.h"
#include "engine/text/format.h"
#include "engine/text/json.h"
#include "engine/text/text.h"
#include "protocol/Kavrin/Slot/SlotJackpotInfo.h"
#include "protocol/Kavrin/Slot/Slot_Display.h"

namespace client {

FIELDS(SlotGameDatas)

namespace {

constexpr bool IsNumbered(int64_t gameID) { return gameID > 1000; }

// Turns "[100,200]" into 100 and 200. Nothing between the brackets gives an empty list, and one
// piece that is no number rejects the whole text.
std::vector<int64_t> ParseBets(std::string_view text) {
  auto isBracket = [](char c) { return c == '[' || c == ']'; };
  while (!text.empty() && isBracket(text.front())) text.remove_prefix(1);
  while (!text.empty() && isBracket(text.back())) text.remove_suffix(1);
  std::vector<int64_t> bets;
  if (text.empty()) return bets;
  // Without a further comma, `end` is npos: substr then takes the rest, and the return comes
  // before the loop's own step could add 1 to npos.
  for (size_t end;; text.remove_prefix(end + 1)) {
    end = text.find(',');
    std::optional<int64_t> bet = text::Parse<int64_t>(text.substr(0, end));
    if (!bet) throw std::invalid_argument("no list of bets");
    bets.push_back(*bet);
    if (end == text.npos) return bets;
  }
}

std::vector<double> ParseJackpots(std::string_view text) {
  return text.empty() ? std::vector<double>() : ReadRecord<std::vector<double>>(text);
}

// A machine whose list can't be read must not take the others along.
template <class T>
void Take(std::vector<T>& list, int64_t gameID, std::vector<T> (*read)(std::string_view),
          std::string_view text) {
  try {
    // The assignment happens only after `read` has returned, so an exception leaves the old list
    // whole.
    list = read(text);
  } catch (const std::exception& error) {
    DebugLog::KELog(Format("slot machine {0}: {1}", gameID, error.what()));
  }
}

}  // namespace

SlotGameData SlotGameData::CopyForList() const {
  SlotGameData copy = *this;
  if (copy.SlotBadgeType == SLOT_BADGE_TYPE::TYPE_RANK)
    copy.SlotBadgeType = SLOT_BADGE_TYPE::TYPE_NONE;
  copy.SlotDisplayArea = {};
  copy.SlotDisplayAreaIndex = 0;
  copy.JackPotList.clear();
  return copy;
}

// --- what the servers say -----------------------------------------------------------------------

SlotGameData& SlotGameDatas::Make(int64_t gameID) {
  // The search by id prevents duplicates, and appending keeps the order of arrival, which the
  // sorted list relies on for machines of equal rank.
  if (Entry held = GetSlotGameData(gameID)) return *held;
  return *datas_.emplace_back(gameID, SlotGameData()).second;
}

void SlotGameDatas::SetSlotGameListInfo(const std::vector<Kavrin::Slot::Slot_Display>& games) {
  for (const Kavrin::Slot::Slot_Display& game : games) {
    SlotGameData& data = Make(game.GID);
    // Only this message sets GID. A record made earlier by a jackpot or bet message keeps 0 until
    // the machine is listed.
    data.GID = game.GID;
    data.SlotScreenType = game.SlotScreenType;
    data.SlotGameLine = game.SlotGameLine;
    data.SlotBadgeType = static_cast<SLOT_BADGE_TYPE>(game.SlotBadgeType);
    if (data.SlotBadgeType == SLOT_BADGE_TYPE::TYPE_RANK)
      data.SlotBadgeType = SLOT_BADGE_TYPE::TYPE_NONE;
    data.SlotSlotDisplayIndex = game.SlotSlotDisplayIndex;
    data.SlotJackPotType = static_cast<SLOT_HD_JACKPOT_TYPE>(game.SlotJackPotType);
    data.SlotName = game.SlotName;
    data.OpenLevel = game.OpenLevel;
    data.category1 = game.category1;
    data.category2 = game.category2;
    data.category3 = game.category3;
    // An empty text keeps the bets already known, whereas "[]" parses to an empty list and
    // replaces them.
    if (!game.SlotGameBetList.empty())
      Take(data.SlotGameBetList, game.GID, ParseBets, game.SlotGameBetList);
  }
}

void SlotGameDatas::SetSlotGameJackpotListInfo(
    const std::vector<Kavrin::Slot::SlotJackpotInfo>& jackpots) {
  // Unlike the bets, an empty text here clears the machine's jackpots. An id not yet known gets a
  // record of its own.
  for (const Kavrin::Slot::SlotJackpotInfo& jackpot : jackpots)
    Take(Make(jackpot.gameId).JackPotList, jackpot.gameId, ParseJackpots, jackpot.jackpot_progress);
}

void SlotGameDatas::SetSlotGameBetList(int64_t gameID, std::vector<int64_t> bets) {
  Make(gameID).SlotGameBetList = std::move(bets);
}

// --- machines -----------------------------------------------------------------------------------

auto SlotGameDatas::GetSlotGameData(int64_t gameID) const -> Entry {
  auto found = std::ranges::find(datas_, gameID, &std::pair<int64_t, Entry>::first);
  return found == datas_.end() ? nullptr : found->second;
}
auto SlotGameDatas::GetSlotGameData(int64_t gameID, SLOT_BADGE_TYPE badge) const -> Entry {
  // This compares the record's GID, not the key of the list, so a machine that has not been listed
  // yet is not found.
  for (const auto& [id, data] : datas_)
    if (data->GID == gameID && data->SlotBadgeType == badge) return data;
  return nullptr;
}

int64_t SlotGameDatas::GetRandomSlotID() const {
  // Both bounds are inclusive: five machines draw from 0 to 4. With none, size() - 1 would wrap
  // round to the largest size_t.
  std::uniform_int_distribution<size_t> any(0, datas_.size() - 1);
  return datas_.at(any(App::Current().Random())).first;
}

auto SlotGameDatas::GetSlotGameDatas(const std::vector<SLOT_BADGE_TYPE>& badgeOrder,
                                     const std::vector<int64_t>& ignoredIDs) const
    -> std::vector<Entry> {
  std::vector<Entry> sorted;
  for (const auto& [id, data] : datas_)
    if (std::ranges::find(ignoredIDs, data->GID) == ignoredIDs.end()) sorted.push_back(data);
  // The sort key is the badge's position in badgeOrder. For {TYPE_NEW, TYPE_HOT}, new machines get
  // 0, hot ones 1 and all others 2, because find returns the end. The stable sort keeps the order
  // of arrival within each group.
  std::ranges::stable_sort(sorted, {}, [&](const Entry& data) {
    return std::ranges::find(badgeOrder, data->SlotBadgeType) - badgeOrder.begin();
  });
  return sorted;
}

int64_t SlotGameDatas::GetSlotGameJackpotMoney(int64_t gameID) const {
  Entry data = GetSlotGameData(gameID);
  // Reads `data` without a check, so both uses below come after a test for null.
  auto highest = [&](double otherwise) {
    return data->JackPotList.empty() ? otherwise : std::ranges::max(data->JackPotList);
  };
  // An unknown numbered machine gives 0, while the older kind answers -1 when it has no jackpot to
  // show.
  if (IsNumbered(gameID)) return data ? static_cast<int64_t>(highest(0)) : 0;
  using enum SLOT_HD_JACKPOT_TYPE;
  if (!data || data->SlotJackPotType <= TYPE_NONE || data->SlotGameBetList.empty()) return -1;
  double factor = data->SlotJackPotType == TYPE_MINI || data->SlotJackPotType == TYPE_MAJOR ? 1000
                  : data->SlotJackPotType == TYPE_MEGA                                      ? 1200
                                                                                            : 0;
  // The jackpot is a multiple of the highest total bet. With a top bet of 1000 on 20 lines and no
  // list of jackpots, TYPE_MEGA gives 1200 * 20000 = 24000000.
  int64_t highestBet = std::ranges::max(data->SlotGameBetList) * data->SlotGameLine;
  return static_cast<int64_t>(highest(factor) * static_cast<double>(highestBet));
}

// --- bets ---------------------------------------------------------------------------------------

const std::vector<int64_t>* SlotGameDatas::BetsOf(int64_t gameID) const {
  // An unknown machine and one without bets both give null, so callers need a single test. The
  // pointer leads into the record's list and must not be kept across a setter that may replace it.
  Entry data = GetSlotGameData(gameID);
  return data && !data->SlotGameBetList.empty() ? &data->SlotGameBetList : nullptr;
}

int64_t SlotGameDatas::GetSlot_Real_Bet(int64_t gameID, int index) const {
  const std::vector<int64_t>* bets = BetsOf(gameID);
  if (!bets) return -1;
  // Positions count from 1, and one outside the list means the first bet: with three bets, both 0
  // and 4 give the first.
  return index >= 1 && index <= std::ssize(*bets) ? (*bets)[index - 1] : bets->front();
}

int64_t SlotGameDatas::GetSlotBetChip(int64_t gameID, int index) const {
  if (!BetsOf(gameID)) return -1;
  // For bets of 50 and 100 on 20 lines, position 2 costs 2000. On a numbered machine the same
  // position costs 100, since its bets already cover the whole spin.
  int64_t factor = IsNumbered(gameID) ? 1 : GetSlotGameData(gameID)->SlotGameLine;
  int64_t cost = GetSlot_Real_Bet(gameID, index) * factor;
  return cost != 0 ? cost : BetsOf(gameID)->front() * factor;
}

int SlotGameDatas::GetSlotBetPerLineIndex(int64_t gameID, int64_t bet) const {
  const std::vector<int64_t>* bets = BetsOf(gameID);
  if (!bets) return -1;
  auto found = std::ranges::find(*bets, bet);
  // The 0 for an unknown bet can be passed on to GetSlot_Real_Bet, which takes it as the first
  // bet.
  return found == bets->end() ? 0 : static_cast<int>(found - bets->begin()) + 1;
}

std::pair<int, int64_t> SlotGameDatas::GetSlotBetPerLine(int64_t gameID, int index,
                                                         bool isMaxBetting) const {
  constexpr int kHighest = 99, kSpins = 200;
  std::pair<int, int64_t> chosen = {index, GetSlot_Real_Bet(gameID, index)};
  Entry data = GetSlotGameData(gameID);
  if (!data) return chosen;
  // Coins are turned into thousandths to match the bets. A balance of 1000 gives a limit of 5000
  // per spin, or 1000000 with isMaxBetting.
  int64_t limit = MyInfo::Instance().Coin() * 1000 / (isMaxBetting ? 1 : kSpins);
  // At a limit of 5000, with 20 lines and bets of 100, 200 and 500, the spins cost 2000, 4000 and
  // 10000. A request for position 3 is too dear and becomes position 2 with 200.
  if (GetSlotBetChip(gameID, index) >= limit || index == kHighest) {
    // Stays the answer if not even the smallest bet is within the limit.
    chosen = {1, GetSlot_Real_Bet(gameID, 1)};
    int64_t factor = IsNumbered(gameID) ? 1 : data->SlotGameLine;
    // The last bet that fits wins, so the list has to ascend for this to be the highest one.
    for (int i = 0; i < std::ssize(data->SlotGameBetList); ++i)
      if (data->SlotGameBetList[i] * factor <= limit) chosen = {i + 1, data->SlotGameBetList[i]};
  }
  DebugLog::KELog(Format("[OUT] GetSlotBetPerLine : idx = {0}   out_betmoney = {1}", chosen.first,
                         Utils::Money::GetCommaNumber(chosen.second)));
  return chosen;
}

}  // namespace client
