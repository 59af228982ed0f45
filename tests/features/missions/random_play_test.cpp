/*
 * Presses controls at random in the lucky bonus, ranking, Christmas and mission popups, while
 * rounds are played and days change underneath, and then compares the client's coins and crystals
 * with the practice server's. Each turn opens a popup if none is up and the indicator is hidden,
 * and otherwise uses a control on the screen. The fixed seed lets a failing run be repeated.
 */
#include "app/data/game_code.h"
#include "app/hub/managers.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "features/events/christmas/popup_christmas_event.h"
#include "features/events/ranking/popup_ranking.h"
#include "features/missions/lucky/lucky_games.h"
#include "features/missions/lucky/popup_lucky_bonus.h"
#include "features/missions/popup_mission.h"
#include "features/support/feature_app.h"
#include "monkey.h"
#include "practice/events/christmas.h"
#include "practice/social/community.h"

namespace client {
namespace {

// Both 3 and 4 fall to the missions, which so open twice as often as each other popup.
void OpenAnyFeature(std::mt19937& random) {
  switch (random() % 5) {
    case 0: return PopupLuckyBonus::Open();
    case 1: return PopupRanking::Open(1, 3);
    case 2: Forget(PopupChristmasEvent::Open(true)); return;
    default: return PopupMission::Open();
  }
}

TEST(MissionsPlay, RandomPressesLeaveNoErrorAndTheServersBalances) {
  FeatureApp run([] { practice::Christmas::Current().Begin(3); });
  const auto& gifts = practice::Community::Current().Of(run.Player()).gifts;
  const size_t before = gifts.size();
  std::mt19937 random(43);
  // Time advances in the loop's last part, so the continue below doesn't skip it.
  for (int press = 1; press <= 1200; ++press, run.app.Step(1 + int(random() % 20))) {
    if (press % 25 == 0) run.PlayRounds(GAME_CODE_BACCARAT + int(random() % 3), 8, 200'000);
    if (press % 200 == 0) run.app.Do("later midnight");
    if (Managers::Popup().PopupList.empty() && !Managers::Indicator().IsShow()) {
      OpenAnyFeature(random);
      run.app.Run(0.5);
      continue;
    }
    // "Go" leaves the lobby, and so do the lobby's own controls, which a mere notice leaves usable.
    UseAnyControl(random, [](const ScreenSection& section, const ScreenItem& item) {
      return item.text != "Go" && section.title != "Lobby";
    });
  }
  // Leaves time for answers under way, so that the balances are settled before they are compared.
  run.app.Run(15);
  Managers::Popup().CloseAllPopup();
  run.app.Run(2);
  EXPECT_FALSE(Managers::Indicator().IsShow());
  EXPECT_EQ(MyInfo::Instance().Coin(), run.Player().account.coin);
  EXPECT_EQ(MyInfo::Instance().userInfo_client.crystal, run.Player().account.crystal);
  EXPECT_GT(gifts.size(), before) << "he has claimed nothing";
}

}  // namespace
}  // namespace client
