/*
 * Edits and orders player lists in memory, and ties the rows of the sort dropdown to sort values.
 * Players are matched by playerId alone. SetSortOptions and SortOfOption read the same table, so
 * the index of a chosen row leads back to its order.
 */
#include "features/social/friends/buddy_list.h"

#include "app/screen.h"
#include "engine/ui/dropdown.h"
#include "protocol/Kavrin/ErrorCode.h"

namespace client {

namespace {

// The position is the dropdown index: moving an entry moves its row and its order together.
constexpr std::pair<std::string_view, BuddySort> kSortOptions[] = {
    {"FRIENDMSG_UI_SORT_LOGIN", BuddySort::BuddySort_Update},
    {"FRIENDMSG_UI_SORT_POKERCHIP", BuddySort::BuddySort_PokerChip},
    {"FRIENDMSG_UI_SORT_FYXCOIN", BuddySort::BuddySort_GameMoney},
    {"FRIENDMSG_UI_SORT_NAME", BuddySort::BuddySort_Nickname}};

bool ComesBefore(const Buddy_Info& a, const Buddy_Info& b, BuddySort sort) {
  switch (sort) {
    case BuddySort::BuddySort_GameMoney: return a.gameMoney > b.gameMoney;
    case BuddySort::BuddySort_GameRecord: return a.updDate > b.updDate;
    case BuddySort::BuddySort_Nickname: return text::Compare(a.nickName, b.nickName) < 0;
    case BuddySort::BuddySort_PokerChip: return a.gold > b.gold;
    case BuddySort::BuddySort_Update:
      // Pairs compare the flag first, so a player with state 1 precedes others however recent
      // their updDate is.
      return std::pair(a.state == 1, a.updDate) > std::pair(b.state == 1, b.updDate);
  }
  return false;
}

}  // namespace

bool IsListRefused(int errorCode) {
  return errorCode != 0 && errorCode != static_cast<int>(Kavrin::ErrorCode::ErrorCode_NotFoundData);
}

bool HasBuddy(const BuddyList& list, std::string_view pid) {
  return std::ranges::find(list, pid, &Buddy_Info::playerId) != list.end();
}

void AddNewBuddies(BuddyList& list, const BuddyList& more) {
  std::unordered_set<std::string> known;
  for (const Buddy_Info& info : list) known.insert(info.playerId);
  // The insert fails for a known id, which also drops repeats within `more`.
  for (const Buddy_Info& info : more)
    if (known.insert(info.playerId).second) list.push_back(info);
}

void RemoveBuddy(BuddyList& list, std::string_view pid) {
  std::erase_if(list, [&](const Buddy_Info& info) { return info.playerId == pid; });
}

void SortBuddies(BuddyList& list, BuddySort sort) {
  // Stable, so players who tie keep their earlier order.
  std::ranges::stable_sort(list, [&](auto& a, auto& b) { return ComesBefore(a, b, sort); });
}

void SetSortOptions(Dropdown& dropdown) {
  dropdown.ClearOptions();
  for (const auto& [key, sort] : kSortOptions)
    dropdown.AddOptions({LocalizeWapper::GetString(key)});
}

std::optional<BuddySort> SortOfOption(int index) {
  if (index < 0 || index >= std::ssize(kSortOptions)) return {};
  return kSortOptions[index].second;
}

}  // namespace client
