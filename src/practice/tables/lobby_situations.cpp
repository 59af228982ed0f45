// What the lobby server may tell a player at any table.
#include "practice/missions/activity.h"
#include "practice/social/community.h"
#include "practice/tables/table.h"
#include "protocol/Kavrin/Lobby/LevelExpUp_Ntf.h"
#include "protocol/Kavrin/Lobby/Maintenance_Ntf.h"
#include "protocol/Kavrin/Lobby/Restriction_Status_Ntf.h"

namespace client::practice {

namespace {

Msg<IRuxMsg> LevelUp(Player& player, bool isForChips) {
  using enum Kavrin::MONEYTYPE;
  const Kavrin::MONEYTYPE side = isForChips ? MONEYTYPE_GOLD : MONEYTYPE_MONEY;
  auto notice = std::make_shared<Kavrin::Lobby::LevelExpUp_Ntf>();
  notice->moneyType = static_cast<int>(side);
  notice->levelUpList = {RaiseLevel(player, side)};
  notice->level = notice->levelUpList.front().level;
  notice->nextLevelInfo = LevelAfter(notice->level, side);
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
  static constexpr LobbySituation kAll[] = {{"level-up", LevelUp},
                                            {"restriction", Restrict},
                                            {"invitation", InviteElsewhere},
                                            {"maintenance-soon", AnnounceMaintenance<1, 1800>},
                                            {"maintenance", AnnounceMaintenance<3, 300>}};
  return kAll;
}

}  // namespace client::practice
