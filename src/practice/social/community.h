#pragma once
// The other players of the practice operator, and what it keeps of each real player's friends,
// messages and gifts. Other rules put their rewards into the storage box:
//
//   Community::Current().Of(player).AddGift(GIFTTYPE::GIFTTYPE_MISSION,
//   REWARDTYPE::REWARDTYPE_COIN, 500);

#include "protocol/Kavrin/Buddy_Info.h"
#include "protocol/Kavrin/GIFTTYPE.h"
#include "protocol/Kavrin/GiftBagModel.h"
#include "protocol/Kavrin/MessageAdminInfo.h"
#include "protocol/Kavrin/Message_Info.h"

namespace client::practice {

struct Player;

// A computer player.
struct Resident {
  Kavrin::Buddy_Info info;
  int gameCode = 0;  // where he is while he is online; 0: the lobby
};

struct SocialLife {
  struct Gift {
    RECORD(Gift)
    Kavrin::GiftBagModel model;
    int64_t expiry = 0;
  };

  std::set<std::string> friends, blocked;
  std::map<std::string, std::vector<Kavrin::Message_Info>> conversations;  // the oldest first
  std::vector<Kavrin::MessageAdminInfo> adminMessages;
  int64_t adminMessagesRead = 0;        // up to this number
  std::map<int64_t, int> messagesSent;  // by the start of the day
  std::deque<Gift> gifts;               // the newest first
  int64_t nextSeq = 1;

  int RelationTo(const std::string& pid) const;  // a BuddyType
  // `amount` of a currency, or of the item.
  Kavrin::GiftBagModel& AddGift(Kavrin::GIFTTYPE from, Kavrin::REWARDTYPE type, int64_t amount,
                                int itemId = 0);
  void AddItemFrom(const Resident& sender, int itemId);
  // Files a message between the player and a resident. It is unread until `readDate` is set.
  Kavrin::Message_Info& AddMessage(const Player& player, const Resident& other, bool isFromPlayer,
                                   std::string text);
};

class Community {
 public:
  static Community& Current() { return RunState<Community>(); }
  Community();

  static constexpr int kInLobby = 60, kInGames = 24;  // the residents who are there from the start
  std::deque<Resident> residents;

  // A computer player of a table becomes a resident, who can be befriended or blocked.
  void Meet(const Player& computer, int gameCode);

  const Resident* Find(std::string_view pid) const;  // null: nobody
  // A new player starts with some friends, messages and gifts.
  SocialLife& Of(const Player& player);

  // The storage box of an earlier run, which its player gets in place of the first gifts.
  struct KeptBox {
    RECORD(KeptBox)
    std::vector<SocialLife::Gift> gifts;
    int64_t nextSeq = 1;
  };
  std::map<std::string, KeptBox> keptBoxes;  // by player

 private:
  std::map<const Player*, SocialLife> lives_;
};

// Opens a friend room of the host's, and gives the notice that invites the player to it.
Msg<IRuxMsg> InvitationOf(const Resident& host, const Player& player);

// One page of a list. The first one may be asked for as -1 or as 0.
template <class T>
std::vector<T> PageOf(const std::vector<T>& all, int page) {
  constexpr int64_t kSize = 20;
  const int64_t begin = std::min(std::max(page, 0) * kSize, std::ssize(all));
  return {all.begin() + begin, all.begin() + std::min(begin + kSize, std::ssize(all))};
}

}  // namespace client::practice
