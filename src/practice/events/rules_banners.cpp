/*
 * Answers the lobby's request for banners with a list made up on each request, so it depends only
 * on the clock and the Christmas season. Seven banners for rankings are given in any case, and
 * three for Christmas follow while the event runs.
 */
#include "practice/events/christmas.h"
#include "practice/rules.h"
#include "protocol/Kavrin/Lobby/BannerList_Req.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

RULE(BannerList_Req) {
  constexpr int64_t kDay = 86'400;
  auto add = [&](std::string title, PLACEMENT_TYPE placement, BANNER_TYPE type,
                 LINK_ACTION_TYPE action) {
    BannerInfo& banner = answer.banner.lists.emplace_back();
    banner.title = std::move(title);
    banner.Placement = placement;
    banner.BannerType = type;
    banner.actionType = action;
    // Dates are counted from the moment of the request, from a day ago to thirty days ahead, so a
    // banner is current whenever it is fetched.
    banner.startDate = WallSeconds() - kDay;
    banner.endDate = WallSeconds() + 30 * kDay;
    banner.delay = 4000;
  };
  for (PLACEMENT_TYPE place : {PLACEMENT_TYPE::PLACEMENT_Slot, PLACEMENT_TYPE::PLACEMENT_Pokerchip})
    add("Slot ranking", place, BANNER_TYPE::BANNER_TYPE_SLOT,
        LINK_ACTION_TYPE::LINK_ACTION_RANK_SLOT);
  add("Baccarat ranking", PLACEMENT_TYPE::PLACEMENT_Pokerchip, BANNER_TYPE::BANNER_TYPE_BACCARAT,
      LINK_ACTION_TYPE::LINK_ACTION_RANK_BACCARAT);
  for (PLACEMENT_TYPE place : {PLACEMENT_TYPE::PLACEMENT_Fyxcoin,
                               PLACEMENT_TYPE::PLACEMENT_Pokerchip, PLACEMENT_TYPE::PLACEMENT_Slot})
    add("Rankings of the day", place, BANNER_TYPE::BANNER_TYPE_DAILY,
        LINK_ACTION_TYPE::LINK_ACTION_POKERCHIP_SLOT);
  add("Blackjack ranking", PLACEMENT_TYPE::PLACEMENT_Pokerchip, BANNER_TYPE::BANNER_TYPE_BLACKJACK,
      LINK_ACTION_TYPE::LINK_ACTION_RANK_BLACKJACK);
  // Returning here keeps the banners added so far; they are already in the answer.
  if (!Christmas::Current().IsRunning()) return;
  for (PLACEMENT_TYPE place :
       {PLACEMENT_TYPE::PLACEMENT_Fyxcoin, PLACEMENT_TYPE::PLACEMENT_Pokerchip,
        PLACEMENT_TYPE::PLACEMENT_Slot}) {
    add("Christmas", place, BANNER_TYPE::BANNER_TYPE_PREFAB, LINK_ACTION_TYPE::LINK_ACTION_POPUP);
    // Must follow add, which has just put this banner at the end of the list.
    answer.banner.lists.back().contentURL = "Christmas";
  }
}

}  // namespace client::practice
