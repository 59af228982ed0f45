// Friends, blocked players, the search for players, and invitations to a table.
#include "engine/text/text.h"
#include "features/social/friends/buddy_list.h"
#include "practice/house.h"
#include "practice/rules.h"
#include "practice/social/community.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/BuddyType.h"
#include "protocol/Kavrin/Lobby/Buddy_Add_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockAdd_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockDelete_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockList_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_ConnectCheck_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_Delete_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Bidirectional_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchConnectList_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchNicknameList_Req.h"
#include "protocol/Kavrin/Lobby/CheckInvitation_Req.h"
#include "protocol/Kavrin/Lobby/ConfirmInviteFriendlyGame_Req.h"
#include "protocol/Kavrin/Lobby/GamePush_Req.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Ntf.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Req.h"
#include "protocol/Kavrin/Lobby/MiniProfile_Info_Req.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

namespace {

// Holds for friends and for blocked players separately; MovePlayers checks it against the list
// that grows.
constexpr size_t kLongestList = 100;

// The residents that match. A friendship with a resident is always mutual.
BuddyList ResidentsWho(const Player& player, const std::function<bool(const Resident&)>& matches) {
  // Matches are copied, because type and isBidirectional depend on who asks and must not end up in
  // the residents that all players share. The result keeps the order of the residents.
  const SocialLife& life = Community::Current().Of(player);
  BuddyList list;
  for (const Resident& resident : Community::Current().residents) {
    if (!matches(resident)) continue;
    Buddy_Info& info = list.emplace_back(resident.info);
    info.type = life.RelationTo(info.playerId);
    info.isBidirectional = life.friends.contains(info.playerId);
  }
  return list;
}

// Ids that belong to no resident simply drop out, and the order is that of the residents, not of
// the set.
BuddyList ResidentsIn(const Player& player, const std::set<std::string>& pids) {
  return ResidentsWho(player, [&](const Resident& r) { return pids.contains(r.info.playerId); });
}

// Sorts the whole list before cutting out the page, since sorting a single page would put entries
// on the wrong pages. A page has 20 entries: of 25, page 0 or -1 gives the first 20, page 1 the
// last 5, and page 2 nothing.
BuddyList SortedPage(BuddyList list, int sort, int page) {
  SortBuddies(list, BuddySort{sort});
  return PageOf(list, page);
}

// Moves players from one of the two lists to the other. Returns an error code.
int MovePlayers(const std::vector<std::string>& pids, std::set<std::string>& from,
                std::set<std::string>& to) {
  // Both checks come before the first change, so a refused request leaves both lists as they were.
  // With 98 entries in the list, two more are accepted, and three are refused because 101 is over
  // the limit.
  if (to.size() + pids.size() > kLongestList) return static_cast<int>(ErrorCode::ErrorCode_OverMax);
  if (!std::ranges::all_of(pids, [](const auto& pid) { return Community::Current().Find(pid); }))
    return static_cast<int>(ErrorCode::ErrorCode_Withdraw_Member);
  // Erasing an id that isn't in the other list does nothing, so strangers can be added too.
  // Erasing and inserting together keep a player from being friend and blocked at once, which
  // RelationTo relies on: it looks at the friends first.
  for (const std::string& pid : pids) {
    from.erase(pid);
    to.insert(pid);
  }
  return 0;
}

}  // namespace

// --- lists --------------------------------------------------------------------------------------

RULE(Buddy_List_Req) {
  answer.buddyList =
      PageOf(ResidentsIn(player, Community::Current().Of(player).friends), request.page_number);
}
RULE(Buddy_List_Bidirectional_Req) {
  // The same answer as for Buddy_List_Req, since no friendship here is one-sided.
  answer.buddyList =
      PageOf(ResidentsIn(player, Community::Current().Of(player).friends), request.page_number);
}
RULE(Buddy_BlockList_Req) {
  answer.buddyList = ResidentsIn(player, Community::Current().Of(player).blocked);
  // PageOf returns a new vector, so the list can be replaced by a page of itself.
  if (!request.all) answer.buddyList = PageOf(answer.buddyList, request.page_number);
}
RULE(Buddy_SearchConnectList_Req) {
  // Game code 0 asks for the lobby. The state has to be tested as well, because offline residents
  // also have code 0: of the first 60 residents, 45 are found.
  auto isThere = [&](const Resident& r) { return r.info.state && r.gameCode == request.gameCode; };
  answer.buddyList =
      SortedPage(ResidentsWho(player, isThere), request.buddySort, request.page_number);
}
RULE(Buddy_SearchNicknameList_Req) {
  // Offline residents are found too. "bora" finds "Bora", "12Bora", "24Bora" and so on, seven of
  // the residents there from the start.
  const BuddyList found = ResidentsWho(player, [&](const Resident& r) {
    return text::ContainsIgnoreCase(r.info.nickName, request.searchNickname);
  });
  // The error tells of a search without matches. A page past the end of a successful search comes
  // back empty, without an error.
  if (found.empty()) answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_NotFoundData);
  answer.buddyList = SortedPage(found, request.buddySort, request.page_number);
}
RULE(Buddy_ConnectCheck_Req) {
  // Only those who are online come back; an id missing from the answer is offline or unknown.
  answer.buddyList = ResidentsWho(player, [&](const Resident& r) {
    return r.info.state != 0 && std::ranges::count(request.playerIdList, r.info.playerId) > 0;
  });
}
RULE(MiniProfile_Info_Req) {
  answer.playerId = request.targetPID;
  if (const Resident* other = Community::Current().Find(request.targetPID)) {
    answer.nickName = other->info.nickName;
    answer.money = other->info.gameMoney;
    answer.gold = other->info.gold;
    // Whole division: levels 1 to 3 give grade 1, levels 4 to 7 grade 2, and level 20 grade 6.
    answer.vipGrade = 1 + other->info.level / 4;  // of six grades
    answer.buddyType = Community::Current().Of(player).RelationTo(request.targetPID);
  } else if (request.targetPID == player.account.pid) {
    answer.nickName = player.account.nickName;
    answer.money = player.account.money;
    answer.gold = player.account.coin;
    answer.vipGrade = player.account.vipGrade;
    answer.buddyType = static_cast<int>(BuddyType::BuddyType_My);
  } else {
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_NotFoundUser);
  }
}

// --- relations ----------------------------------------------------------------------------------

RULE(Buddy_Add_Req) {
  SocialLife& life = Community::Current().Of(player);
  const auto& pids = request.playerIdList;
  // Befriending a blocked player also lifts the block, as MovePlayers takes him out of that list.
  answer.errorCode = MovePlayers(pids, life.blocked, life.friends);
  // Read after the move, so the entries already carry their new relation. On an error the list
  // stays empty.
  if (answer.errorCode == 0) answer.buddyList = ResidentsIn(player, {pids.begin(), pids.end()});
}
RULE(Buddy_BlockAdd_Req) {
  SocialLife& life = Community::Current().Of(player);
  const auto& pids = request.playerIdList;
  // The reverse of Buddy_Add_Req: blocking a friend ends the friendship.
  answer.errorCode = MovePlayers(pids, life.friends, life.blocked);
  if (answer.errorCode == 0) answer.buddyList = ResidentsIn(player, {pids.begin(), pids.end()});
}
RULE(Buddy_Delete_Req) {
  // erase returns how many it removed, so the answer names only players who really were friends,
  // and a repeated id only once.
  for (const std::string& pid : request.playerIdList)
    if (Community::Current().Of(player).friends.erase(pid)) answer.playerIdList.push_back(pid);
}
RULE(Buddy_BlockDelete_Req) {
  // An unblocked player becomes a stranger; an earlier friendship doesn't come back.
  for (const std::string& pid : request.playerIdList)
    if (Community::Current().Of(player).blocked.erase(pid)) answer.playerIdList.push_back(pid);
}

// --- invitations --------------------------------------------------------------------------------

// A resident has no seat to come to, since tables fill theirs with computers of their own: one in
// the lobby postpones, one in a game declines, and one who is offline never answers.
RULE(InviteFriendlyGame_Req) {
  answer.targetPID = request.targetPID;
  const Resident* other = Community::Current().Find(request.targetPID);
  // Strangers and unknown ids get the same error. A friend who is offline gets neither error nor
  // notice, so the answer alone looks like that of an invitation still open.
  if (!other || !Community::Current().Of(player).friends.contains(request.targetPID)) {
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_Blocked);
  } else if (other->info.state != 0) {
    auto response = std::make_shared<InviteFriendlyGame_Ntf>();
    response->targetPID = request.targetPID;
    response->status = other->info.state == 1 ? ResponseOfInvite::INVITE_POSTPONE
                                              : ResponseOfInvite::INVITE_REJECT;
    client.SendLater(4, response);
  }
}
RULE(GamePush_Req) {}         // residents have no phones
RULE(CheckInvitation_Req) {}  // nobody invites a player who is away
RULE(ConfirmInviteFriendlyGame_Req) {
  answer.status = request.status;
  answer.invitation = request.invitation;
  // The room was opened when the invitation was made and may be gone by now.
  if (request.status == ResponseOfInvite::INVITE_ACCEPT &&
      !House::Current().Find(request.invitation.roomNum))
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_NotFoundRoom);
  if (request.status == ResponseOfInvite::INVITE_BLOCK) {
    SocialLife& life = Community::Current().Of(player);
    // This can fail like any other block, with a full list or an id that no resident has; the
    // error then goes into the answer.
    answer.errorCode = MovePlayers({request.invitation.fromPID}, life.friends, life.blocked);
  }
  // Set anew with each reply, so declining a later invitation also clears the mark of an earlier
  // accepted one, and an accepted one whose room is gone doesn't set it.
  player.followsInvitation =
      request.status == ResponseOfInvite::INVITE_ACCEPT && answer.errorCode == 0;
}

}  // namespace client::practice
