/*
 * Fills the practice operator with computer players and keeps the social state of each real
 * player. Community's constructor deals out the first residents by index and Meet appends more; Of
 * makes a player's SocialLife on the first call, seeds it with friends, messages and gifts, and
 * later returns the same one. Gifts and messages are numbered from one counter, nextSeq, so among
 * messages a higher number means a later one. InvitationOf opens a room in House first and then
 * describes it in a notice, which the caller has to send.
 */
#include "practice/social/community.h"

#include "app/data/game_code.h"
#include "engine/content/word_table.h"
#include "engine/text/format.h"
#include "practice/house.h"
#include "practice/operator.h"
#include "protocol/Kavrin/Lobby/BuddyType.h"
#include "protocol/Kavrin/Lobby/ConfirmInviteFriendlyGame_Ntf.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"

namespace client::practice {

using namespace Kavrin;
using Lobby::ITEM_SUB_CATEGORY;

namespace {

constexpr int64_t kHour = 3600;

// In the practice catalogue, an item's id is the number of its sub-category.
std::string NameKeyOf(int itemId) { return Format("ITEM_{0}", ITEM_SUB_CATEGORY{itemId}); }

// Of money, whose origin the client doesn't name itself.
const char* NameKeyOf(GIFTTYPE from) {
  // An origin without a case gets an empty key, such as the crystals from GIFTTYPE_GM among the
  // first gifts.
  switch (from) {
    case GIFTTYPE::GIFTTYPE_DAILYBONUS: return "ATTENDANCE_TITLE";
    case GIFTTYPE::GIFTTYPE_RANKING: return "RANKING_BOARD";
    case GIFTTYPE::GIFTTYPE_STARTER_PACKAGE: return "SHOP_GOODS_4101";
    default: return "";
  }
}

// AddGift puts each gift at the front, so the last one here heads the box. The loop gives 100 to
// 1,800 coins; with the seven others that makes 25 gifts, more than the 20 that one
// GiftBagList_Req returns.
void GiveFirstGifts(SocialLife& life, const Resident& sender) {
  using enum GIFTTYPE;
  using enum REWARDTYPE;
  using enum ITEM_SUB_CATEGORY;
  for (int day = 1; day <= 18; ++day) life.AddGift(GIFTTYPE_DAILYBONUS, REWARDTYPE_COIN, day * 100);
  life.AddGift(GIFTTYPE_GM, REWARDTYPE_CRYSTAL, 10);
  life.AddGift(GIFTTYPE_GIFT_LEVEL, REWARDTYPE_MONEY, 50'000).giftName.parameters = {"1"};
  life.AddGift(GIFTTYPE_EVENT, REWARDTYPE_ITEM, 1, static_cast<int>(CHRISTMAS_BOY));
  life.AddItemFrom(sender, static_cast<int>(BLACK_SKULL_CARD_DECK_SPECIAL));
  life.AddGift(GIFTTYPE_BUY_ITEM, REWARDTYPE_ITEM, 1, static_cast<int>(NICKNAME_CHANGE));
  life.AddGift(GIFTTYPE_EVENT, REWARDTYPE_GOLDEN_TICKET, 1,
               static_cast<int>(VANTRY_LOTTERY_MYSTERY));
  life.AddGift(GIFTTYPE_DAILY_MISSION, REWARDTYPE_COIN, 5'000);
}

}  // namespace

// The returned reference points into the box. Adding further gifts keeps it valid, but removing
// one may not, so finish the gift right after the call, as AddItemFrom does.
GiftBagModel& SocialLife::AddGift(GIFTTYPE from, REWARDTYPE type, int64_t amount, int itemId) {
  using enum GIFTDISPLAYCATEGORY;
  GiftBagModel gift;
  gift.seq = nextSeq++;
  gift.giftType = static_cast<int>(from);
  gift.rewardType = type;
  gift.reward = amount;
  gift.rewardId = itemId;
  gift.giftName.key = itemId != 0 ? NameKeyOf(itemId) : NameKeyOf(from);
  // The category decides which request can take the gift out again: tickets go to
  // TicketReward_Req, items to GiftBagReward_Req or SendGift_Req, and the rest to
  // GiftBagReward_Req or GiftBagRewardAll_Req.
  gift.displayCategory = type == REWARDTYPE::REWARDTYPE_GOLDEN_TICKET ? GIFT_DISPLAY_CATEGORY_LOTTO
                         : type == REWARDTYPE::REWARDTYPE_ITEM        ? GIFT_DISPLAY_CATEGORY_ITEM
                                                                      : GIFT_DISPLAY_CATEGORY_MONEY;
  gifts.push_front({std::move(gift), WallSeconds() + 7 * 24 * kHour});
  return gifts.front().model;
}

void SocialLife::AddItemFrom(const Resident& sender, int itemId) {
  GiftBagModel& gift = AddGift(GIFTTYPE::GIFTTYPE_SENDGIFT, REWARDTYPE::REWARDTYPE_ITEM, 1, itemId);
  gift.senderNickName = sender.info.nickName;
  gift.giftName.key = "TEXT_SERVER_GIFT_FROM_FRIEND";
  gift.giftName.parameters = {sender.info.nickName, "#" + NameKeyOf(itemId)};
}

// The conversation is filed under the resident's id whoever writes, so both directions share one
// list. The reference holds only until the next message of that conversation, since the vector may
// move its elements.
Message_Info& SocialLife::AddMessage(const Player& player, const Resident& other, bool isFromPlayer,
                                     std::string text) {
  Message_Info& m = conversations[other.info.playerId].emplace_back();
  m.seq = nextSeq++;
  m.regDate = WallSeconds();
  m.message = std::move(text);
  m.sender_PlayerID = other.info.playerId;
  m.sender_Nickname = other.info.nickName;
  m.receiver_PlayerID = player.account.pid;
  m.receiver_Nickname = player.account.nickName;
  (isFromPlayer ? m.receiver_avatarCode : m.sender_avatarCode) = other.info.avatarCode;
  // The fields above are filled as if the resident wrote; for the player's own message the two
  // sides change places. It counts as read at once, which keeps it out of UnreadIn.
  if (isFromPlayer) {
    std::swap(m.sender_PlayerID, m.receiver_PlayerID);
    std::swap(m.sender_Nickname, m.receiver_Nickname);
    m.readDate = m.regDate;
  }
  return m;
}

int SocialLife::RelationTo(const std::string& pid) const {
  using enum Lobby::BuddyType;
  return static_cast<int>(friends.contains(pid)   ? BuddyType_Buddy
                          : blocked.contains(pid) ? BuddyType_Block
                                                  : BuddyType_None);
}

Community::Community() {
  constexpr std::string_view kNames[] = {"Bora",  "Chanho", "Danbi", "Eunsol", "Garam",  "Hyeon",
                                         "Jiwoo", "Miso",   "Nari",  "Onyu",   "Pureum", "Sori"};
  constexpr int kGames[] = {GAME_CODE_SLOT,   GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK,
                            GAME_CODE_TAISAI, GAME_CODE_BADUKI,   GAME_CODE_POKER,
                            GAME_CODE_HOLDEM, GAME_CODE_NEWPOKER};
  // All values follow from the index, so each run starts with the same residents. Number 61 is
  // "61Chanho" with avatar 1502, money 8,000,000 (61 * 37 % 90 = 7, plus 1), gold 1,400,000 and
  // level 2, playing kGames[5], poker.
  for (int i = 0; i < kInLobby + kInGames; ++i) {
    Resident& resident = residents.emplace_back();
    Buddy_Info& info = resident.info;
    info.playerId = Format("resident-{0}", i);
    // Strangers see only the first letters.
    info.nickName = (i < 12 ? "" : std::to_string(i)) + std::string(kNames[i % 12]);
    info.avatarCode = 1501 + i % 6;
    info.gameMoney = int64_t{1'000'000} * (1 + i * 37 % 90);
    info.gold = int64_t{100'000} * (1 + i * 53 % 70);
    info.level = 1 + i % 20;
    // 2 is in a game, 0 offline, 1 in the lobby. Every fourth lobby resident is offline: 3, 7, 11
    // and so on, 15 of the 60.
    info.state = i >= kInLobby ? 2 : i % 4 == 3 ? 0 : 1;
    info.updDate = WallSeconds() - (info.state == 0 ? i * kHour : i);
    if (i >= kInLobby) resident.gameCode = kGames[i % 8];
  }
}

// Copies the account as it is now. Whoever is known already is left alone, so a second meeting
// updates neither his money nor his game.
void Community::Meet(const Player& computer, int gameCode) {
  const UserInfo_VPClient& account = computer.account;
  if (Find(account.pid)) return;
  Resident& resident = residents.emplace_back();
  resident.gameCode = gameCode;
  Buddy_Info& info = resident.info;
  info.playerId = account.pid;
  info.nickName = account.nickName;
  info.avatarCode = account.curAvatarItemGroupCode;
  info.gameMoney = account.money;
  info.gold = account.coin;
  info.level = account.pokerChipLevel;
  info.state = 2;
  info.updDate = WallSeconds();
}

const Resident* Community::Find(std::string_view pid) const {
  for (const Resident& resident : residents)
    if (resident.info.playerId == pid) return &resident;
  return nullptr;
}

SocialLife& Community::Of(const Player& player) {
  auto [entry, isNew] = lives_.try_emplace(&player);
  SocialLife& life = entry->second;
  // Seeding happens once per Player object; without this return each call would bring back deleted
  // messages and friends.
  if (!isNew) return life;
  for (size_t i = 0; i < 4; ++i) life.friends.insert(residents.at(i).info.playerId);
  life.AddMessage(player, residents.at(8), false, Say("Cheap chips at chips.example.com"));
  life.AddMessage(player, residents[0], false, Say("Welcome! Write \"play\" and I'll invite you."));
  MessageAdminInfo& greeting = life.adminMessages.emplace_back();
  greeting.seq = life.nextSeq++;
  greeting.regDate = WallSeconds();
  greeting.message = Say("Gifts are waiting in your storage box.");
  // extract removes the kept box from the map, so it is handed out once.
  if (auto kept = keptBoxes.extract(player.account.pid)) {
    life.gifts.assign(kept.mapped().gifts.begin(), kept.mapped().gifts.end());
    // The two messages and the greeting have used 1 to 3, so nextSeq is 4 here. A kept 40 raises
    // it to 40, and new gifts don't repeat the numbers of kept ones below that.
    life.nextSeq = std::max(life.nextSeq, kept.mapped().nextSeq);
  } else {
    GiveFirstGifts(life, residents[0]);
  }
  return life;
}

Msg<IRuxMsg> InvitationOf(const Resident& host, const Player& player) {
  // Five digits in any case: a remainder of 0 gives 10,000, and 89,999 gives 99,999.
  const int password = 10'000 + static_cast<int>(App::Current().Random()() % 90'000);
  const Room& room = House::Current().Open(
      {.gameCode = GAME_CODE_POKER,
       .channel = House::Channels(GAME_CODE_POKER, GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD).at(2).code,
       .players = 1,
       .password = password,
       .host = host.info.nickName});
  auto notice = std::make_shared<Lobby::ConfirmInviteFriendlyGame_Ntf>();
  InvitationCard& card = notice->invitation;
  card.fromPID = host.info.playerId;
  card.fromNickname = host.info.nickName;
  card.toPID = player.account.pid;
  // ConfirmInviteFriendlyGame_Req looks the room up by this number when the player accepts.
  card.roomNum = room.rid;
  card.roomPWD = room.password;
  card.gameCode = room.gameCode;
  card.channelCode = room.channel;
  card.roomType = GAMEROOM_TYPE::GAMEROOM_TYPE_GOLD_FRIEND;
  return notice;
}

}  // namespace client::practice
