/*
 * Drives the bar above a slot machine and two pieces of its scenes, the curtain and the selector,
 * through the real prefabs and scripts. The bar tests share a fixture that brings up the lobby
 * app, the bundles, a chosen machine and an opened bar; each then calls or presses the bar and
 * reads back texts, states or the requests that reached the practice operator. Time passes only
 * through Step, Run and the waiting helpers, so an animation or a delay has to be run out before
 * its result is read.
 */
#include "slots/host/slot_game_top_ui.h"

#include "app/assets/assets.h"
#include "app/base/command.h"
#include "app/data/settings_datas.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/ui/ui_toggle_button.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "lobby/bars/level_commands.h"
#include "lobby/bars/level_reward_tooltip.h"
#include "lobby/lobby_app.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/Lobby/Slot_GoldSystemEventRate_Req.h"
#include "slots/host/scene_extras.h"
#include "slots/host/slot_chip_bank.h"
#include "slots/host/slot_game_process.h"

namespace client {
namespace {

using Kavrin::Lobby::Slot_GoldSystemEventRate_Req;

// The app is the first member, so it is up before the constructor body reaches for the content
// server and the managers. Bundles must be there before the prefab is taken from one, and the game
// ID is set before the bar awakes. The bar is a plain pointer into the scene and is not deleted
// here.
struct TopBar {
  LobbyApp app;
  SlotGameTopUI* bar;
  TopBar() {
    practice::ContentServer::Current().BringBundles();
    SlotGameProcess::Instance().SetGameID(1012);
    bar = Managers::AssetBundle()
              .InstantiateFromBundle<SlotGameTopUI>("Slot_InGame_TopUI_S2",
                                                    SceneObject::Create("Canvas"))
              .Get();
    bar->ShowMenu();
    app.Step(2);
  }
};

TEST(SlotTopBar, ShowsThousandthsOfChips) {
  TopBar t;
  // The bits are thousandths of a chip. The chip text joins them as three padded digits, so 50 and
  // 250 give "50,250"; the bank text puts them after a point and drops trailing zeros, giving
  // "50.25". Beside 1,234,567 chips the bank leaves out its 5 thousandths, yet with no chips it
  // keeps 7 as "0.007".
  struct {
    int64_t chips;
    int bits;
    std::string_view chip, bank;
  } cases[] = {{0, 7, "0,007", "0.007"},
               {1'234'567, 5, "1,234,567,005", "1,234,567"},
               {50, 250, "50,250", "50.25"},
               {9999, 500, "9,999,500", "9,999.5"},
               {9999, 0, "9,999,000", "9,999"}};
  for (auto& each : cases) {
    t.bar->UpdateChip(each.chips, each.bits);
    t.bar->UpdateChipBank(each.chips, each.bits);
    EXPECT_EQ(Text::WithoutTags(t.bar->TxtChip->text), each.chip);
    EXPECT_EQ(Text::WithoutTags(t.bar->TxtChipBank->text), each.bank);
  }
}

TEST(SlotTopBar, ABetCanBeChangedAgainWhileItsChipsAreShown) {
  TopBar t;
  Ref<SceneObject> bubble = t.bar->BetPokerChipToolTip->object;
  Ref<SceneObject> button = SceneObject::Create("Bet down", bubble->Parent());
  // First among its siblings, the button lies beneath the bubble, which would block the press if
  // it caught the pointer. The Image gives the button an area to hit.
  button->SetSiblingIndex(0);
  button->AddComponent<Image>();
  auto betDown = button->AddComponent<Button>();
  t.bar->BetPokerChipToolTip->SetPokerChip(10'000'000, 2, false);
  t.app.Run(1);
  EXPECT_TRUE(t.app.Shows("10,000"));
  EXPECT_TRUE(CanPress(betDown)) << CanPress(betDown).obstacle;
}

TEST(SlotTopBar, ItsLevelShowsTheRewardsOfTheNextUntilTheyAreClosed) {
  TopBar t;
  t.app.Press(t.bar->_txtLevel);
  EXPECT_TRUE(t.bar->_levelRewardTooltip->IsActive());
  EXPECT_FALSE(t.bar->_levelRewardTooltip->_txtDescription->text.empty());
  t.app.Press(t.bar->_levelRewardTooltip->object->Find("Close")->GetComponent<Button>());
  EXPECT_FALSE(t.bar->_levelRewardTooltip->IsActive());
}

TEST(SlotTopBar, ALevelUpWithoutExperienceLeftOverShows) {
  TopBar t;
  // The command carries no 41, so the label can have it only from MyInfo, which must therefore be
  // set first.
  MyInfo::Instance().userInfo_client.pokerChipLevel = 41;
  Managers::Command().InvokeCommand(LevelUpCommand(Kavrin::MONEYTYPE::MONEYTYPE_GOLD, {}));
  EXPECT_EQ(t.bar->_txtLevel->text, "Lv.41");
}

// A player who has only the voices on hears nothing of it.
TEST(SlotTopBar, TheSoundSwitchTellsWhatANumberedMachinePlays) {
  TopBar t;
  Kavrin::ClientOptionModel& option = Managers::Data().Settings().MyOption;
  option.voice = true;
  for (bool isOn : {false, true}) {
    // Sound stays off and voice on in both rounds, so only soundEffect can move the switch.
    option.sound = false;
    option.soundEffect = isOn;
    // Emptied so that the menu read below is the one opened in this round and not a leftover.
    t.bar->MenuScript = {};
    t.bar->OnClick_Menu();
    t.app.Step(2);
    EXPECT_EQ(t.bar->MenuScript->toggleSound->IsOn(), isOn);
    t.bar->MenuScript->object->Destroy();
  }
}

TEST(SlotTopBar, AsksOnceForTheSavingRateOfABet) {
  TopBar t;
  practice::Operator& op = t.app.op;
  t.bar->OnClick_PokerChipBank();
  EXPECT_TRUE(op.WaitFor<Slot_GoldSystemEventRate_Req>());
  for (auto [rate, text] : {std::pair(0.07, "7%"), {0.035, "3.5%"}, {0.001, "0.1%"}}) {
    // The bar takes percent. In doubles 0.07 * 100 comes out slightly above 7, so the text has to
    // be rounded to read "7%".
    t.bar->ShowChipBankRate(rate * 100);
    EXPECT_EQ(t.bar->_chipSavingTooltip->_txtValue->text, text);
  }
  t.app.Run(2.1);
  EXPECT_FALSE(t.app.Shows("0.1%"));
  // The same bet again: the last rate, 0.1%, comes back without another request.
  t.bar->OnClick_PokerChipBank();
  t.app.Step(5);
  EXPECT_TRUE(t.app.Shows("0.1%"));
  EXPECT_FALSE(op.Take<Slot_GoldSystemEventRate_Req>());
  // Another bet index makes the remembered rate useless, so the next click asks again.
  SlotGameProcess::Instance().CurrentBetPerLineIndex = 2;
  t.bar->OnClick_PokerChipBank();
  EXPECT_TRUE(op.WaitFor<Slot_GoldSystemEventRate_Req>());
  // The bet is unchanged this time; after ten seconds the rate is asked for anew all the same.
  t.app.Run(10.1);
  t.bar->OnClick_PokerChipBank();
  EXPECT_TRUE(op.WaitFor<Slot_GoldSystemEventRate_Req>());
}

TEST(SlotScenes, TheCurtainOutlivesThemAndMovesAwayWhenItIsOpen) {
  TestApp app;
  BlindFade& curtain = app.Open<BlindFade>();
  EXPECT_EQ(&BlindFade::Instance(), &curtain);
  app.Step();
  curtain.Fade(true, 1);
  app.Run(0.5);
  EXPECT_NEAR(curtain.fade->color.a, 0.5, 0.05);
  curtain.Fade(false, 0);  // not while the other runs
  // 1.1 seconds have now passed since the one-second fade began. Full alpha shows that it ran to
  // its end and that the call in between was dropped, not queued.
  app.Run(0.6);
  EXPECT_EQ(curtain.fade->color.a, 1);
  // A fade of zero seconds works within the call, with no step in between; the opened curtain's
  // parent is then moved far aside.
  curtain.Fade(false, 0);
  EXPECT_EQ(curtain.fade->color.a, 0);
  EXPECT_EQ(curtain.fade->object->Parent()->LocalPosition().x, 10000);
}

TEST(SlotScenes, TheSelectorComesToRestOnItsPlace) {
  TestApp app;
  MovementEvent& selector = app.Open<MovementEvent>();
  app.Run(1);
  EXPECT_EQ(selector.RepeatTime, 0.1f);
  app.Run(14);
  EXPECT_EQ(selector.CurrentIndex, 2);
  // Compared exactly, so the selector must be set on its place and not merely come near it.
  EXPECT_EQ(selector.object->LocalPosition().y, 2);
}

}  // namespace
}  // namespace client
