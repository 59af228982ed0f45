/*
 * Checks small effects of the tables, mostly on objects built by hand in place of a loaded scene.
 * The tests fill the fields that the components work with, trigger the effect and look at what is
 * visible, where it is placed and when it goes away.
 */
#include "tables/base/table_effects.h"
#include "engine/content/content.h"
#include "engine/ui/text.h"
#include "lobby/bars/level_commands.h"
#include "protocol/Kavrin/CasinoFreeCharge_Ntf.h"
#include "protocol/Kavrin/Lobby/CasinoFreeCharge_Ans.h"
#include "tables/base/seat_effects.h"
#include "tables/poker/badugi_game_controller.h"
#include "tables/poker/views/player_info_controller.h"
#include "test_app.h"

namespace client {
namespace {

TEST(TableEffects, ARefillIsShownForAMoment) {
  TestApp app;
  Ref<Eft_bct_Goldrefil> notice = SceneObject::Create("N")->AddComponent<Eft_bct_Goldrefil>();
  notice->_goPanel = SceneObject::Create("Panel", notice->object);
  notice->_textGold = SceneObject::Create("Gold", notice->_goPanel)->AddComponent<Text>();
  notice->_textTimes = SceneObject::Create("Times", notice->_goPanel)->AddComponent<Text>();
  Kavrin::Lobby::CasinoFreeCharge_Ans answer;
  answer.chargeChip = 5000;
  answer.remainCount = 2;
  answer.totalCount = 3;
  notice->ShowRefilInfo(answer);
  EXPECT_EQ(notice->_textTimes->text, "2/3");
  EXPECT_FALSE(notice->_goPanel->IsActive());
  app.Run(2);
  EXPECT_TRUE(notice->_goPanel->IsActive());
  // The second call must cancel the timing of the first. Its panel is still shown after 2 seconds
  // and gone after 2.5, counted from this call; a leftover timer would hide it sooner.
  notice->ShowRefilInfo(Kavrin::CasinoFreeCharge_Ntf());  // begins anew
  EXPECT_FALSE(notice->_textTimes->object->IsActiveSelf());
  app.Run(2);
  EXPECT_TRUE(notice->_goPanel->IsActive());
  app.Run(0.5);
  EXPECT_FALSE(notice->_goPanel->IsActive());
}

TEST(TableEffects, ChangedCardsAreCountedAtTheirSeat) {
  TestApp app;
  Ref<SceneObject> seat = SceneObject::Create("Seat");
  Ref<PlayerInfoController> player = seat->AddComponent<PlayerInfoController>();
  for (int i = 0; i < 3; ++i)
    player->BD_ChangeNum.push_back(
        SceneObject::Create("Slot", seat)->AddComponent<AniChangeCardNum>());
  Ref<SceneObject> table = SceneObject::Create("Table");
  // Inactive before the controller is added, so that the controller only supplies its seats and
  // doesn't start a game.
  table->SetActive(false);
  Ref<BadugiGameController> game = table->AddComponent<BadugiGameController>();
  game->PlayerObj = {seat};
  auto effect = SceneObject::Create("Effect")->AddComponent<BDChangeNumAnimationController>();
  // There is just one seat, so 7 is out of range, and the next call has no game. Both have to be
  // ignored without scheduling anything.
  effect->SettingChangeAnimation(7, 1, 2, game);
  effect->SettingChangeAnimation(0, 1, 2, {});
  EXPECT_FALSE(effect->IsInvoking());
  effect->SettingChangeAnimation(0, 1, 2, game);
  EXPECT_TRUE(effect->IsInvoking("RefreshChangeNum"));
  EXPECT_EQ(effect->object->Parent(), player->BD_ChangeNum[1]->object);
}

TEST(TableEffects, ALevelUpStandsWhereItsAnchorsSay) {
  TestApp app;
  Ref<SceneObject> seat = SceneObject::Create("Seat");
  seat->SetSize({100, 100});
  // The effect starts out empty and is filled in by ShowLevelUp.
  Ref<FxLevelUp> original = Content::Current().Load<FxLevelUp>("FxLevelUp"), effect;
  original->object->SetAnchors({0, 0}, {0, 0});
  ShowLevelUp(LevelUpCommand(Kavrin::MONEYTYPE::MONEYTYPE_GOLD, {}), effect, original, seat,
              {3, 7});
  EXPECT_EQ(effect->object->AnchoredPosition(), Vec2(3, 7));
}

TEST(TableEffects, ABetIsShownStepByStep) {
  TestApp app;
  Ref<SceneObject> holder = SceneObject::Create("Bet");
  // Kept inactive until its pictures are set, because it needs them once it becomes active.
  holder->SetActive(false);
  auto bet = holder->AddComponent<BettingAnimationController>();
  bet->Animation = {SceneObject::Create("0"), SceneObject::Create("1")};
  holder->SetActive(true);
  std::string seen;
  // The state is recorded before each update, so the first "00" is the start; then each picture
  // shows alone, and finally none.
  for (int i = 0; i < 4; ++i, bet->UpdateAniIndex())
    seen += std::to_string(bet->Animation[0]->IsActive()) +
            std::to_string(bet->Animation[1]->IsActive()) + " ";
  EXPECT_EQ(seen, "00 10 01 00 ");
  // Makes the component remove itself in the next frame, after which the reference counts as
  // empty.
  bet->NextRemove = true;
  app.Step();
  EXPECT_FALSE(bet);
}

}  // namespace
}  // namespace client
