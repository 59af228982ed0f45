// What the lobby server may tell a player at any table.
#include "practice/social/community.h"
#include "practice/tables/table.h"
#include "protocol/Kavrin/LevelDataInfo.h"
#include "protocol/Kavrin/Lobby/LevelExpUp_Ntf.h"
#include "protocol/Kavrin/Lobby/Maintenance_Ntf.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"
#include "protocol/Kavrin/MONEYTYPE.h"

namespace client::practice {

namespace {

// The level's reward waits in the storage box.
Msg<IRuxMsg> RaiseLevel(Player& player, bool isForChips) {
  using enum Kavrin::MONEYTYPE;
  const Kavrin::MONEYTYPE side = isForChips ? MONEYTYPE_GOLD : MONEYTYPE_MONEY;
  auto& level = isForChips ? player.account.pokerChipLevel : player.account.fyxCoinLevel;
  auto notice = std::make_shared<Kavrin::Lobby::LevelExpUp_Ntf>();
  notice->moneyType = static_cast<int>(side);
  notice->levelUpList = {LevelAfter(level, side)};
  notice->level = ++level;
  notice->nextLevelInfo = LevelAfter(level, side);
  for (const Kavrin::LevelRewardData& reward : notice->levelUpList.front().rewardList)
    Community::Current().Of(player).AddGift(Kavrin::GIFTTYPE::GIFTTYPE_GIFT_LEVEL, reward.type,
                                            reward.amount, reward.itemID);
  return notice;
}

// Only a warning, so that the player can go on practising.
Msg<IRuxMsg> Restrict(Player&, bool) {
  auto notice = std::make_shared<Kavrin::Lobby::Restriction_Status_Ntf>();
  notice->type = decltype(notice->type)::Warning_OnLogin;
  notice->period = 1;  // 0 would end the session
  notice->reason = "Practice";
  return notice;
}

Msg<IRuxMsg> InviteElsewhere(Player& player, bool) {
  return InvitationOf(Community::Current().residents.front(), player);
}

// Step 1 is the first announcement; with step 3 the tables close.
template <int kStep, int kSecondsLeft>
Msg<IRuxMsg> AnnounceMaintenance(Player&, bool) {
  auto notice = std::make_shared<Kavrin::Lobby::Maintenance_Ntf>();
  notice->info.step = kStep;
  notice->info.remainTime = kSecondsLeft;
  return notice;
}

}  // namespace

std::span<const LobbySituation> LobbySituations() {
  static constexpr LobbySituation kAll[] = {{"level-up", RaiseLevel},
                                            {"restriction", Restrict},
                                            {"invitation", InviteElsewhere},
                                            {"maintenance-soon", AnnounceMaintenance<1, 1800>},
                                            {"maintenance", AnnounceMaintenance<3, 300>}};
  return kAll;
}

}  // namespace client::practice
