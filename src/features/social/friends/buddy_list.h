#pragma once
// Lists of other players, and the orders in which they are shown.
#include "protocol/Kavrin/Buddy_Info.h"

namespace client {

using Kavrin::Buddy_Info;
using BuddyList = std::vector<Buddy_Info>;

// A full page of any list of friends, players, rooms or messages.
inline constexpr int MAX_RECIEVE_DATA_NUM = 20;

enum class BuddySort : int {
  BuddySort_GameMoney = 1,
  BuddySort_GameRecord,
  BuddySort_Nickname,
  BuddySort_PokerChip,
  BuddySort_Update  // those online first, then by their last visit
};

// With NotFoundData a server may say as well that a list is empty.
bool IsListRefused(int errorCode);

bool HasBuddy(const BuddyList& list, std::string_view pid);
void AddNewBuddies(BuddyList& list, const BuddyList& more);  // those that are not in it yet
void RemoveBuddy(BuddyList& list, std::string_view pid);
void SortBuddies(BuddyList& list, BuddySort sort);

// The dropdown that chooses the order.
void SetSortOptions(Dropdown& dropdown);
std::optional<BuddySort> SortOfOption(int index);

}  // namespace client
