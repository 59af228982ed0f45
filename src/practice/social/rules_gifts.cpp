// The storage box.
#include "practice/missions/activity.h"
#include "practice/profile/profiles.h"
#include "practice/rules.h"
#include "practice/shop/shop.h"
#include "practice/social/community.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/GiftBagCount_Req.h"
#include "protocol/Kavrin/Lobby/GiftBagList_Req.h"
#include "protocol/Kavrin/Lobby/GiftBagRewardAll_Req.h"
#include "protocol/Kavrin/Lobby/GiftBagReward_Req.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/SendGift_Req.h"
#include "protocol/Kavrin/Lobby/TicketReward_Req.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

namespace {

// One code for a gift that is unknown, expired, already taken or of the wrong category, since
// TakeGift doesn't tell these apart.
constexpr int kNoSuchGift = static_cast<int>(ErrorCode::ErrorCode_NotFoundItem);

// What was paid for waits for as long as items for good last.
int64_t SecondsLeft(const SocialLife::Gift& gift) {
  const GIFTTYPE from{gift.model.giftType};
  const bool isPaidFor =
      from == GIFTTYPE::GIFTTYPE_BUY_ITEM || from == GIFTTYPE::GIFTTYPE_STARTER_PACKAGE;
  // The stored expiry is a week after the gift was added, whatever its origin; the longer wait is
  // added only here. Ask this function, not the field, whether a gift is still good.
  return gift.expiry + (isPaidFor ? Shop::kForGood : 0) - WallSeconds();
}

// No timer removes expired gifts; they go whenever the box is opened through here. That may
// invalidate references and iterators into the box, so don't keep any across another call.
std::deque<SocialLife::Gift>& GiftsOf(const Player& player) {
  auto& gifts = Community::Current().Of(player).gifts;
  std::erase_if(gifts, [](const SocialLife::Gift& gift) { return SecondsLeft(gift) <= 0; });
  return gifts;
}

// Takes the gift out of the box, if it is there and has one of the categories.
std::optional<GiftBagModel> TakeGift(const Player& player, int64_t seq,
                                     std::initializer_list<GIFTDISPLAYCATEGORY> categories) {
  auto& gifts = GiftsOf(player);
  auto found = std::ranges::find(gifts, seq, [](const auto& gift) { return gift.model.seq; });
  // A gift of another category stays in the box: a ticket sent to GiftBagReward_Req by mistake is
  // not lost.
  if (found == gifts.end() || !std::ranges::count(categories, found->model.displayCategory))
    return {};
  // Moved out first, because erase destroys the element that found points to.
  GiftBagModel gift = std::move(found->model);
  gifts.erase(found);
  return gift;
}

void Grant(Player& player, const GiftBagModel& gift) {
  using enum REWARDTYPE;
  using enum ITEM_SUB_CATEGORY;
  UserInfo_VPClient& account = player.account;
  switch (gift.rewardType) {
    case REWARDTYPE_MONEY: account.money += gift.reward; break;
    case REWARDTYPE_COIN: account.coin += gift.reward; break;
    case REWARDTYPE_CRYSTAL: account.crystal += static_cast<int>(gift.reward); break;
    case REWARDTYPE_CRYSTAL_PURCHASE:
      account.crystal_purchase += static_cast<int>(gift.reward);
      break;
    default:
      // For items the reward is a count: 3 means three calls of GiveItem. Tickets don't get here,
      // as both callers take only money or items out of the box.
      for (int64_t i = 0; i < gift.reward; ++i) {
        const ITEM_SUB_CATEGORY kind{static_cast<int>(gift.rewardId)};
        // The two mission changes have an effect of their own in addition to the item; the flag
        // tells the poker chip one from the other.
        if (kind == FYXCOIN_MISSION_CHANGE || kind == POKERCHIP_MISSION_CHANGE)
          GrantMissionChange(player, kind == POKERCHIP_MISSION_CHANGE);
        Shop::Current().GiveItem(player, static_cast<int>(gift.rewardId));
      }
  }
}

}  // namespace

using enum GIFTDISPLAYCATEGORY;

RULE(GiftBagCount_Req) { answer.count_new = static_cast<int>(GiftsOf(player).size()); }

RULE(GiftBagList_Req) {
  const auto& gifts = GiftsOf(player);
  // The client says how many gifts it has already. With 25 in the box, 0 gives the first 20, 20
  // gives the remaining 5, and 25 gives none; negative counts are taken as 0.
  const auto first = static_cast<size_t>(std::max(request.receivedCount, 0));
  for (size_t i = first; i < std::min(first + 20, gifts.size()); ++i)
    answer.gift.gift.emplace_back(gifts[i].model).remainTime = SecondsLeft(gifts[i]);
}

RULE(GiftBagReward_Req) {
  answer.seq = request.seq;
  if (auto gift =
          TakeGift(player, request.seq, {GIFT_DISPLAY_CATEGORY_MONEY, GIFT_DISPLAY_CATEGORY_ITEM}))
    Grant(player, *gift);
  else
    answer.errorCode = kNoSuchGift;
  // Filled after the grant so that the new balances are shown, and also when the gift was not
  // found.
  answer.moneyInfo = BalancesOf<UserMoneyInfo>(player);
  answer.userItemBag = player.items;
  answer.userPeriodicItemBag = PeriodicBagOf(player);
}

// Only currencies: the answer has no room for items.
RULE(GiftBagRewardAll_Req) {
  // Walks over a copy, because TakeGift erases from the box itself. Of the 25 first gifts this
  // takes 21; three items and the ticket stay.
  for (const SocialLife::Gift& each : std::deque(GiftsOf(player)))
    if (auto gift = TakeGift(player, each.model.seq, {GIFT_DISPLAY_CATEGORY_MONEY})) {
      Grant(player, *gift);
      ++answer.rewardCount;
    }
  answer.moneyInfo = BalancesOf<UserMoneyInfo>(player);
}

// The prize takes the ticket's place in the box.
RULE(TicketReward_Req) {
  auto ticket = TakeGift(player, request.seq, {GIFT_DISPLAY_CATEGORY_LOTTO});
  if (!ticket) {
    answer.errorCode = kNoSuchGift;
    return;
  }
  answer.seq = request.seq;
  answer.rewardType = static_cast<int>(REWARDTYPE::REWARDTYPE_COIN);
  // From 1,000 to 9,000 coins. They are not paid out here, so moneyInfo shows unchanged balances;
  // the player collects them from the new gift, which keeps the ticket's name.
  answer.reward = 1000 * (1 + static_cast<int64_t>(App::Current().Random()() % 9));
  answer.moneyInfo = BalancesOf<UserMoneyInfo>(player);
  Community::Current()
      .Of(player)
      .AddGift(GIFTTYPE::GIFTTYPE_LOTTERY_REWARD, REWARDTYPE::REWARDTYPE_COIN, answer.reward)
      .giftName = ticket->giftName;
}

// The friend returns the favour.
RULE(SendGift_Req) {
  SocialLife& life = Community::Current().Of(player);
  const Resident* receiver = Community::Current().Find(request.receiver_PlayerID);
  // The receiver is checked before TakeGift, which already removes the gift; the other way round,
  // a wrong receiver would cost the player his item.
  if (!receiver || !life.friends.contains(request.receiver_PlayerID))
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_NotFoundUser);
  else if (!TakeGift(player, request.seq, {GIFT_DISPLAY_CATEGORY_ITEM}))
    answer.errorCode = kNoSuchGift;
  else
    life.AddItemFrom(*receiver, static_cast<int>(ITEM_SUB_CATEGORY::POKERCHIP_MISSION_CHANGE));
}

}  // namespace client::practice
