// Messages. Residents who are online write back, and a friend who is asked to play sends an
// invitation to his table.
#include "engine/content/word_table.h"
#include "engine/text/text.h"
#include "practice/missions/activity.h"
#include "practice/rules.h"
#include "practice/security/safeguards.h"
#include "practice/shop/shop.h"
#include "practice/social/community.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/MessageAdminDelete_Req.h"
#include "protocol/Kavrin/Lobby/MessageAdminRead_Req.h"
#include "protocol/Kavrin/Lobby/MessageRead_Req.h"
#include "protocol/Kavrin/Lobby/MessageReportType_Req.h"
#include "protocol/Kavrin/Lobby/Message_ContentDelete_Req.h"
#include "protocol/Kavrin/Lobby/Message_Content_Req.h"
#include "protocol/Kavrin/Lobby/Message_ListDelete_Req.h"
#include "protocol/Kavrin/Lobby/Message_List_Req.h"
#include "protocol/Kavrin/Lobby/Message_Send_Ntf.h"
#include "protocol/Kavrin/Lobby/Message_Send_Req.h"
#include "protocol/Kavrin/Lobby/Message_UnReadCount_Req.h"
#include "protocol/Kavrin/Lobby/SeeMoreMenu_Req.h"
#include "protocol/Kavrin/Lobby/UserRemainDailyFreeMessageCount_Req.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

namespace {

constexpr int64_t kMessagePrice = 100;  // in chips, once the free ones are used up
constexpr int kReported = 4;

// A readDate of 0 means unread. AddMessage stamps the player's own messages, so only those of
// residents count.
int UnreadIn(const std::vector<Message_Info>& messages) {
  return static_cast<int>(std::ranges::count(messages, 0, &Message_Info::readDate));
}

int UnreadFromPlayers(const SocialLife& life) {
  int count = 0;
  for (const auto& [pid, messages] : life.conversations) count += UnreadIn(messages);
  return count;
}

// Operator messages have no read mark of their own; everything up to adminMessagesRead counts as
// read.
int UnreadFromOperator(const SocialLife& life) {
  return static_cast<int>(std::ranges::count_if(life.adminMessages, [&](const auto& message) {
    return message.seq > life.adminMessagesRead;
  }));
}

void MarkRead(SocialLife& life, const std::string& pid) {
  // Without this check, operator[] would add an empty conversation for an unknown id, and
  // Message_List_Req, which takes the last message of each, would fail on it. Messages read
  // earlier keep their first date.
  if (!life.conversations.contains(pid)) return;
  for (Message_Info& message : life.conversations[pid])
    if (message.readDate == 0) message.readDate = WallSeconds();
}

// Runs on after the rule that started it has returned, so it takes its own copy of the resident
// and only a weak pointer to the session.
Routine WriteBack(std::weak_ptr<Session> to, Resident writer, bool invites) {
  co_await RealSeconds(3);
  // The player may have left during the wait. From here on the shared pointer holds the session
  // until the reply is sent.
  const std::shared_ptr<Session> client = to.lock();
  if (!client) co_return;
  SocialLife& life = Community::Current().Of(*client->player);
  // Checked again, because the player may have blocked the writer in those three seconds.
  if (life.blocked.contains(writer.info.playerId)) co_return;
  Message_Send_Ntf notice;
  notice.messageInfo = life.AddMessage(*client->player, writer, false,
                                       Say(invites ? "Come to my table!" : "Good luck today!"));
  client->Send(notice);
  // InvitationOf runs right here, as an argument: the room is open before the delayed notice goes
  // out.
  if (invites) client->SendLater(2, InvitationOf(writer, *client->player));
}

// Counts are kept by day, and operator[] starts a new day at 0, so nothing has to be reset at
// midnight.
int& SentToday(const Player& player) {
  return Community::Current().Of(player).messagesSent[DayStart()];
}

// How many of the day's free messages of the player's VIP grade are left; -1: no limit.
int FreeMessagesLeft(const Player& player) {
  const std::vector<VIPInfo> grades = Shop::VipGrades().vecVIPInfos;
  const auto grade = std::ranges::find(grades, player.account.vipGrade, &VIPInfo::vipGrade);
  // A VIP grade missing from the table has no free messages, so each one is charged.
  const int allowed = grade == grades.end() ? 0 : grade->freeMessageCount;
  // Paid messages count as well, so the number sent can exceed the allowance: 5 allowed and 7 sent
  // gives 0, not -2, and -1 stays reserved for no limit.
  return allowed < 0 ? -1 : std::max(0, allowed - SentToday(player));
}

ErrorCode ChargeForMessage(Player& player) {
  // Worked out before the message is counted; otherwise the last free one would cost 100. Without
  // a limit the result is -1, so the price is 0.
  const int64_t price = FreeMessagesLeft(player) == 0 ? kMessagePrice : 0;
  // With 99 chips a paid message is refused, and neither the chips nor the day's count change.
  if (player.account.coin < price) return ErrorCode::ErrorCode_Message_Send_NotEnough_Gold;
  player.account.coin -= price;
  ++SentToday(player);
  return ErrorCode::ErrorCode_Result_OK;
}

}  // namespace

RULE(UserRemainDailyFreeMessageCount_Req) { answer.remainCount = FreeMessagesLeft(player); }

RULE(Message_Send_Req) {
  SocialLife& life = Community::Current().Of(player);
  const std::string& pid = request.messageInfo.receiver_PlayerID;
  const std::string& words = request.messageInfo.message;
  const Resident* other = Community::Current().Find(pid);
  // Only the chosen branch runs, so nothing is charged for a message to an unknown or blocked
  // player.
  answer.errorCode =
      static_cast<int>(!other                       ? ErrorCode::ErrorCode_NotFoundUser
                       : life.blocked.contains(pid) ? ErrorCode::ErrorCode_BlockedByMe
                                                    : ChargeForMessage(player));
  answer.myGold = player.account.coin;
  if (answer.errorCode != 0) return;
  life.AddMessage(player, *other, true, words);
  // The word counts anywhere in the text and in any case, but only from a friend; others get the
  // plain reply.
  const bool invites = life.friends.contains(pid) && text::ContainsIgnoreCase(words, "play");
  if (other->info.state != 0) Forget(WriteBack(client.weak_from_this(), *other, invites));
}

RULE(SeeMoreMenu_Req) {
  Community& community = Community::Current();
  const SocialLife& life = community.Of(player);
  // The comparison adds 1 or 0. Of the four friends a new player starts with, the fourth is
  // offline, so the count begins at 3.
  for (const std::string& pid : life.friends)
    if (const Resident* buddy = community.Find(pid))
      answer.onConnectBuddyCount += buddy->info.state != 0;
  answer.unReadMessageCount = UnreadFromPlayers(life) + UnreadFromOperator(life);
  answer.safeMoney = SafeguardsOf(player).safe.money;
  answer.safeCoin = SafeguardsOf(player).safe.coin;
}

RULE(Message_UnReadCount_Req) {
  const SocialLife& life = Community::Current().Of(player);
  answer.unReadCount = UnreadFromPlayers(life);
  answer.unReadCountAdmin = UnreadFromOperator(life);
  if (request.messageAdminForce) answer.MessageAdminInfos = life.adminMessages;
}

// The latest message of each conversation, the newest first.
RULE(Message_List_Req) {
  std::vector<Message_Info> rooms;
  // back() needs at least one message. This holds because AddMessage creates a conversation
  // together with its first one, and deleting removes the whole conversation.
  for (const auto& [pid, messages] : Community::Current().Of(player).conversations)
    rooms.emplace_back(messages.back()).unReadCount = UnreadIn(messages);
  std::ranges::sort(rooms, std::greater(), &Message_Info::seq);
  answer.messageInfos = PageOf(rooms, request.page_number);
}

RULE(Message_Content_Req) {
  SocialLife& life = Community::Current().Of(player);
  if (!life.conversations.contains(request.other_playerID)) return;
  // Marks the whole conversation, not just the page asked for, and does so before the copy, so the
  // answer already shows the messages as read.
  MarkRead(life, request.other_playerID);
  const auto& messages = life.conversations[request.other_playerID];
  // Stored oldest first, but paged from the end: the first page holds the latest 20.
  answer.messageInfos =
      PageOf(std::vector(messages.rbegin(), messages.rend()), request.page_number);
}

RULE(MessageRead_Req) { MarkRead(Community::Current().Of(player), request.other_playerID); }

RULE(Message_ListDelete_Req) {
  for (const std::string& pid : request.other_playerIDs)
    Community::Current().Of(player).conversations.erase(pid);
  // Repeats all the ids asked for, including those without a conversation.
  answer.other_playerIDs = request.other_playerIDs;
}

RULE(Message_ContentDelete_Req) {
  Community::Current().Of(player).conversations.erase(request.other_playerID);
  answer.other_playerID = request.other_playerID;
}

RULE(MessageReportType_Req) {
  answer.reportType = request.reportType;
  // Only what the resident of the conversation wrote can be reported; the player's own messages
  // are skipped even if listed. The answer names those actually marked, and the error appears only
  // if there are none.
  for (auto& [pid, messages] : Community::Current().Of(player).conversations)
    for (Message_Info& message : messages)
      if (message.sender_PlayerID == pid &&
          std::ranges::count(request.messageSeqList, message.seq)) {
        message.type = kReported;
        answer.messageSeqList.push_back(message.seq);
      }
  if (answer.messageSeqList.empty())
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_MessageReportType_InvalidMessage);
}

RULE(MessageAdminRead_Req) {
  int64_t& read = Community::Current().Of(player).adminMessagesRead;
  // The mark doesn't go back: after 10, a late request with 3 leaves it at 10.
  read = std::max(read, request.messageAdminSeqHighest);
}

RULE(MessageAdminDelete_Req) {
  std::erase_if(Community::Current().Of(player).adminMessages,
                [&](const MessageAdminInfo& message) {
                  // Deletes everything up to and including this number, whether read or not.
                  return message.seq <= request.messageAdminSeqHighest;
                });
}

}  // namespace client::practice
