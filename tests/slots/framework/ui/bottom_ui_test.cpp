/*
 * Plays a slot machine's bottom bar, jackpot displays and feature offer as a player would: buttons
 * are pressed by caption or held with the pointer, time is run forward, and the tests read back
 * texts, requested bets and the states passed through. Enter hooks up a host that answers bet
 * requests, then enters the machine and fetches its bar. Whatever the machine has to find on
 * entering, such as a bet answer, a container or a HUD placed below it, is therefore set up before
 * that call, while spin results are queued in rig.answers before the spin that uses them.
 */
#include "slots/framework/ui/bottom_ui.h"

#include <gmock/gmock.h>

#include "engine/core/screen.h"
#include "engine/ui/button.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/framework/ui/buy_feature_ui.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/framework/ui/layout/slot_canvas_scaler.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

using testing::ElementsAre;

const char* const kLoss = R"({"earn":0})";

class BottomUITest : public testing::Test {
 protected:
  // A machine with its bar, and a host that takes every bet.
  void Enter() {
    // Registered before the machine is entered, so that no request goes unanswered. The bet is
    // noted first and answered within the same call, which is why a test can press two bet buttons
    // in a row without running time between them.
    rig->OnTotalBetRequest.Add([this](int64_t bet) {
      requests.push_back(bet);
      rig->SetBet(Answer<BetData>(Format("{\"bet\":{0},\"progs\":[10000,5000]}", bet)));
    });
    rig.Enter();
    // Available only from here on: a test must call Enter before it touches bar.
    bar = rig->MachineUI;
  }
  // Counts over the whole life of the rig, so the expected numbers in a test add up from one spin
  // to the next.
  int Spins() const {
    return static_cast<int>(std::ranges::count(rig.states, std::string("SpinStartState")));
  }

  // Declared first and so destroyed last: the reference to the bar goes before the machine it
  // belongs to.
  SlotRig<> rig;
  Ref<BottomUI> bar;
  std::vector<int64_t> requests;
};

TEST_F(BottomUITest, APlayerBetsSpinsAndReadsHisBalance) {
  Enter();
  rig.app.Run(0.6);  // it counts up
  EXPECT_TRUE(rig.app.Shows("Balance: 1,000"));
  EXPECT_TRUE(rig.app.Shows("Total bet: 100"));
  EXPECT_TRUE(rig.app.Shows("good luck"));
  // From 100 the bet goes up to 200, Max bet asks for 500, and one step down from there is 200
  // again. At the maximum both raising buttons are off.
  rig.app.Press("Bet up");
  rig.app.Press("Max bet");
  EXPECT_FALSE(bar->betUpButton->interactable || bar->maxBetButton->interactable);
  rig.app.Press("Bet down");
  EXPECT_THAT(requests, ElementsAre(200, 500, 200));
  EXPECT_TRUE(rig.app.Shows("Total bet: 200"));
  int paytables = 0;
  rig->OnPaytable.Add([&] { ++paytables; });
  rig.app.Press("Paytable");
  EXPECT_EQ(paytables, 1);

  rig.answers = {kLoss};
  // The bet of 200 is taken and the loss earns 0, so 1,000 becomes 800. The second after the spin
  // gives the shown balance time to count down.
  rig.app.Press("Spin");
  rig.RunUntil("IdleState");
  rig.app.Run(1);
  EXPECT_TRUE(rig.app.Shows("Balance: 800"));
  EXPECT_EQ(Spins(), 1);
}

TEST_F(BottomUITest, HoldingTheSpinButtonOffersAutoSpins) {
  Enter();
  rig.answers = {kLoss, kLoss, kLoss, kLoss};
  // Keeps the pointer down while time runs and releases it at the end; the length of the hold
  // alone decides what the release means.
  auto hold = [&](double seconds) {
    EXPECT_TRUE(Hold(bar->spinButton));
    rig.app.Run(seconds);
    Pointer::Current().Up();
  };
  // The limit lies between the two lengths used here: 2.1 seconds open the panel and start no
  // spin, 1.8 seconds count as a click and spin on release.
  hold(2.1);
  EXPECT_TRUE(rig.app.Shows("Auto 10"));
  rig.app.Press("Spin");  // closes it and does no more
  rig.app.Run(0.3);
  EXPECT_FALSE(bar->settingRoot->IsActive());
  EXPECT_EQ(Spins(), 0);
  hold(1.8);
  EXPECT_EQ(rig->CurrentState, "SpinStartState");
  rig.RunUntil("IdleState");

  // The second choice comes while the panel is still closing and must not replace the first: the
  // counter shows the endless sign, not 10.
  hold(2.1);
  rig.app.Press("Auto endless");
  rig.app.Press("Auto 10");  // while the panel closes
  rig.RunUntil("SpinStartState");
  EXPECT_EQ(bar->autoSpinCountText->text, "*");
  EXPECT_FALSE(bar->spinButton->object->IsActive());
  // Ending auto spin lets the running spin finish. The total of 2 is the short hold's spin plus
  // this one.
  rig.app.Press("Auto spin");  // ends it
  rig.RunUntil("IdleState");
  rig.app.Run(1);
  EXPECT_EQ(Spins(), 2);

  // Two more spins bring the total to 4, which uses up the four queued answers. The machine and
  // the bar each keep an auto spin flag, and both must have dropped it.
  bar->OnAutoCountButtonClick(2);
  rig.app.Run(3);
  EXPECT_EQ(Spins(), 4);
  EXPECT_FALSE(rig->autoSpin || bar->IsAutoSpin());

  // Cancelled before any time has run, so the total stays at 4 and no fifth answer is needed.
  bar->OnAutoCountButtonClick(2);
  bar->OnAutoSpinButtonClick();  // before the first has begun
  rig.app.Run(1);
  EXPECT_EQ(Spins(), 4);
}

TEST_F(BottomUITest, AButtonThatGoesAwayUnderTheFingerIsNotHeld) {
  Enter();
  rig.answers = {kLoss};
  // The finger goes down on the spin button, the spin is started by code, and the release comes
  // when the stop button is there instead. The three seconds at the end are longer than the hold
  // that opens the panel, so a press still counted as held would show up.
  EXPECT_TRUE(Hold(bar->spinButton));
  rig->StartSpin();
  rig.RunUntil("SpinStopState");  // the stop button has taken its place
  Pointer::Current().Up();
  rig.RunUntil("IdleState");
  rig.app.Run(3);
  EXPECT_FALSE(bar->settingRoot->IsActive());
}

TEST_F(BottomUITest, ItsButtonsFollowTheStateOfTheMachine) {
  Enter();
  using Flag = bool SlotMachineInfo::*;
  // For example "Spin+b" means that the spin button is the visible one, that it can be used, and
  // that bet up and paytable can be used too. The flags are pointers to members of
  // SlotMachineInfo, so that a case can name which ones to raise.
  struct Case {
    const char* state;
    std::vector<Flag> flags;
    const char* shown;  // Spin or Stop, + if it can be used; b: with the bets
    bool skip = false, forced = false;
  } cases[] = {
      {"IdleState", {}, "Spin+b"},
      {"EnterState", {}, "Spin+"},
      {"IdleState", {&SlotMachineInfo::IsRespin}, "Spin"},
      {"SpinStartState", {}, "Spin"},
      {"SpinStartState", {&SlotMachineInfo::IsFreespinStart}, "Spin+"},
      {"SpinStopState", {}, "Stop+"},
      {"SpinStopState", {&SlotMachineInfo::IsFreespinStart}, "Stop+"},
      {"SpinStopState", {}, "Spin", true, true},
      {"HitNormalState", {}, "Spin"},
      {"HitNormalState", {}, "Spin+", true},
      {"HitNormalState", {&SlotMachineInfo::IsLinkRespinStart}, "Spin", true},
  };
  for (const Case& each : cases) {
    // The state is written directly instead of being reached by playing, and UpdateButtons then
    // works out the buttons from it at once. Both bar settings are assigned anew for each case,
    // and the raised flags are lowered again below, so no case depends on the one before.
    rig->CurrentState = each.state;
    for (Flag flag : each.flags) (*rig->Info).*flag = true;
    bar->enableSkip = each.skip;
    bar->enableForceStop = each.forced;
    bar->UpdateButtons();
    Ref<Button> shown = bar->spinButton->object->IsActive() ? bar->spinButton : bar->stopButton;
    // Exactly one of the two buttons may be visible, whatever the state.
    EXPECT_NE(bar->spinButton->object->IsActive(), bar->stopButton->object->IsActive());
    EXPECT_EQ(std::string(shown == bar->spinButton ? "Spin" : "Stop") +
                  (bar->GetSpinButtonInteractable() ? "+" : "") +
                  (bar->betUpButton->interactable && bar->paytableButton->interactable ? "b" : ""),
              each.shown)
        << each.state;
    for (Flag flag : each.flags) (*rig->Info).*flag = false;
  }
  // The last case left the machine in HitNormalState, where the bets are locked; without going
  // back to idle, the check after ClearAverageBet could not succeed.
  rig->CurrentState = "IdleState";
  // An average bet puts its image in place of the total bet and locks the bet buttons; clearing it
  // undoes both.
  rig->SetAverageBet(150);
  EXPECT_TRUE(bar->averageBetImage->object->IsActive());
  EXPECT_FALSE(bar->totalBetText->object->IsActive() || bar->betUpButton->interactable);
  rig->ClearAverageBet();
  EXPECT_TRUE(bar->totalBetText->object->IsActive() && bar->betUpButton->interactable);

  // A feature takes the button over, an icon the paytable's place.
  bar->SetupExternalIcon(SceneObject::Create("icon"));
  rig->DispatchUseSpinUI(true);
  EXPECT_FALSE(bar->spinButton->object->IsActive());
  rig->DispatchUseSpinUI(false);
  EXPECT_TRUE(bar->spinButton->object->IsActive());
  // The icon was created without a parent, so finding it by this path shows that the bar has taken
  // it into its own container.
  EXPECT_TRUE(bar->object->Find("root/ExternalIconContainer/icon")->IsActive());
}

TEST_F(BottomUITest, WinsTakeThePlaceOfTheSummary) {
  Enter();
  // Outside free spins the single win equals the total, so only the total is shown. Both count for
  // half a second, hence the 0.6 that follow.
  rig->DispatchTotalWinCoins(300, 0.5f);
  rig->DispatchWinCoins(300, 0.5f, WinGrade::Normal, true);
  rig.app.Run(0.6);
  EXPECT_TRUE(rig.app.Shows("Total win: 300"));
  EXPECT_FALSE(rig.app.Shows("good luck"));
  EXPECT_TRUE(bar->winCoinEffect->IsActive());
  EXPECT_FALSE(bar->currentWinCoins->object->IsActive());

  rig->DispatchTotalWinCoins(0, 0);
  rig.app.Run(1);
  EXPECT_FALSE(rig.app.Shows("Total win"));
  EXPECT_TRUE(rig.app.Shows("good luck"));

  // In free spins each win is shown beside the total.
  rig->Info->IsFreespin = true;
  // Free spins are announced twice, by the flag in Info and by the reel mode, before any win is
  // dispatched.
  rig->SetReelMode(ReelMode::Free);
  rig->DispatchChangeFreespins(2, 10);
  rig->DispatchWinCoins(50, 0.5f, WinGrade::Mini, true);
  rig.app.Run(0.6);
  EXPECT_EQ(bar->FreeSpinText->text, "2/10");
  EXPECT_TRUE(bar->freespinRoot->IsActive() && !bar->betUpButton->object->IsActive());
  EXPECT_EQ(bar->currentWinCoins->text, "+ 50");
  EXPECT_TRUE(bar->winCoinShowerEffect->IsActive());
  rig->DispatchWinCoins(0, 0, WinGrade::None, true);
  rig->DispatchTotalWinCoins(0, 0);
  // The total is emptied at once, while the single win is given a second to disappear.
  EXPECT_EQ(bar->totalWinCoins->text, "");
  rig.app.Run(1);
  EXPECT_FALSE(bar->currentWinCoins->object->IsActive());

  bar->useKMB = true;
  // The switch lies at ten digits: 999,999,999 is still written out, while 1,000,000,000 loses its
  // last three digits and gets a K.
  for (auto [bet, text] : {std::pair(999999999, "999,999,999"), {1000000000, "1,000,000K"}}) {
    bar->SetTotalBet(bet);
    EXPECT_EQ(bar->totalBetText->text, text);
  }
}

TEST_F(BottomUITest, ItsCanvasFitsTheScreenAndCoinsStayAsLargeAsInTheMachine) {
  auto eye = SceneObject::Create("Camera")->AddComponent<Camera>();
  auto canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
  canvas->renderMode = RenderMode::ScreenCamera;
  canvas->worldCamera = eye;
  auto scaler = canvas->object->AddComponent<CanvasScaler>();
  scaler->uiScaleMode = ScaleMode::ScaleWithScreenSize;
  auto fit = canvas->object->AddComponent<SlotCanvasScaler>();
  fit->slotOrientationType = SlotOrientationType::Portrait;
  struct Case {
    // The reference is 720 by 1280, a ratio of 0.5625. Screens that are no wider in proportion
    // (1080/2340 = 0.46, and 720/1280 itself) get match 0; the wider ones (768/1024 = 0.75,
    // 1280/720 = 1.78) get 0.25.
    int width, height;
    float match;
  } cases[] = {{1080, 2340, 0}, {720, 1280, 0}, {768, 1024, 0.25f}, {1280, 720, 0.25f}};
  for (const Case& each : cases) {
    Screen::Current().width = each.width;
    Screen::Current().height = each.height;
    rig.app.Step(2);
    EXPECT_EQ(scaler->referenceResolution, (Vec2{720, 1280}));
    EXPECT_FLOAT_EQ(scaler->matchWidthOrHeight, each.match);
  }
  // Must be set before Enter, so that the bar is built inside this canvas. The screen is still the
  // last one of the table, 1280 by 720, and the effect's scale is checked against the canvas scale
  // that results from it.
  rig.uiContainer = canvas->object;
  Enter();
  EXPECT_FLOAT_EQ(bar->winCoinEffect->LocalScale().x, canvas->object->LocalScale().x * 100);
}

// --- what lies in the machine

TEST_F(BottomUITest, JackpotsCreepUpwards) {
  rig.bet = R"({"bet":500,"progs":[10000,12345678901]})";
  auto hud = SceneObject::Create("Jackpots", rig->object)->AddComponent<JackpotHUD>();
  hud->useGlobalSettings = true;
  for (int i = 0; i < 2; ++i)
    hud->jackpotItemList.push_back(
        {.text = SceneObject::Create("text", hud->object)->AddComponent<Text>()});
  Enter();
  EXPECT_EQ(hud->GetCoins(0), 10000);
  // One percent of the bet of 500 is 5, so after a minute 10,000 has become 10,005.
  rig.app.Run(61);
  EXPECT_EQ(hud->GetJackpotText(0)->text, "10,005");  // 1 % of the bet more
  rig->DispatchChangeJackpotCoins({7000, 1}, true);
  EXPECT_EQ(hud->GetCoins(0), 7000);
  // The new amount starts creeping from 7,000 again; directly after the change it cannot have
  // gained its 5 yet.
  EXPECT_LT(GetNumber(hud->GetJackpotText(0)), 7005);

  // The length limit is set on item 1 alone, yet item 0 has to follow its unit: 1,234,567 is shown
  // as 1,234K, cut off and not rounded up to 1,235K.
  hud->useForceKMBUnitIndex = true;
  hud->GetJackpotItem(1).maxLength = 9;
  hud->UpdateJackpotUnitIndex();
  hud->SetCoins(0, 1234567, true);
  EXPECT_EQ(hud->GetJackpotText(0)->text, "1,234K");  // as the one that is too long
}

TEST_F(BottomUITest, ALockedJackpotAsksForTheBetThatUnlocksIt) {
  // The ranges are indices into the bets and run opposite to the items: item 1 needs bets[1] =
  // 200, item 0 needs bets[3] = 400, and item 2 is on from the start at a bet of 100.
  rig.enter = R"({"bets":[100,200,300,400],"benefit_ranges":[1,3]})";
  auto hud = SceneObject::Create("Benefits", rig->object)->AddComponent<BenefitJackpotHUD>();
  auto tooltip = [&](const char* name) {
    auto made = SceneObject::Create(name, hud->object)->AddComponent<BenefitJackpotTooltip>();
    made->unlockText = SceneObject::Create("text", made->object)->AddComponent<Text>();
    for (int i = 0; i < 3; ++i) made->destinationList.push_back({.target = hud->object});
    return made;
  };
  hud->nextTooltip = tooltip("next");
  hud->unlockTooltip = tooltip("unlocked");
  std::string changes;
  // Writes one word per change: the index, + or - for on or off, and ! for the first report, so
  // "1+ " means that item 1 was switched on later.
  hud->onValueChanged.Add([&](int index, bool on, bool first) {
    changes += Format("{0}{1}{2} ", index, on ? "+" : "-", first ? "!" : "");
  });
  for (int i = 0; i < 3; ++i)
    hud->itemList.push_back(
        {.button = SceneObject::Create("item", hud->object)->AddComponent<Button>()});
  Enter();
  EXPECT_EQ(changes, "0-! 1-! 2+! ");
  EXPECT_TRUE(hud->nextTooltip->IsOn() && !hud->unlockTooltip->IsOn());
  EXPECT_EQ(hud->nextTooltip->unlockText->text, "400");

  rig.app.Press(hud->itemList[1].button);
  rig.app.Press(hud->itemList[0].button);  // too soon after the first
  EXPECT_THAT(requests, ElementsAre(200));
  EXPECT_TRUE(hud->IsOn(1) && hud->unlockTooltip->IsOn());
  rig.app.Run(0.3);
  rig.app.Press(hud->itemList[0].button);
  // Waiting again makes sure that the next press is passed over because the bet of 400 is enough,
  // not because it came too soon.
  rig.app.Run(0.3);
  rig.app.Press(hud->itemList[1].button);  // the bet is enough
  EXPECT_THAT(requests, ElementsAre(200, 400));
  EXPECT_EQ(changes, "0-! 1-! 2+! 1+ 0+ ");
}

TEST_F(BottomUITest, AFeatureIsBoughtOnce) {
  rig.bet = R"({"bet":100,"buy":{"unlock":1,"list":[{"feature":"free","coin":700}]}})";
  // Placed below the machine before Enter, so that the offer receives the bet with which the
  // machine starts.
  Ref<SceneObject> offer = Instantiate(Content::Current().Template("BuyFeatureUI"), rig->object);
  auto buy = offer->GetComponent<BuyFeatureUI>();
  Enter();
  auto hint = [&] { return buy->normalAnimator->GetBool("touchAction"); };
  EXPECT_EQ(buy->priceText->text, "700");
  buy->Click();  // the bet is too low
  EXPECT_TRUE(hint());
  rig.app.Run(2.1);
  EXPECT_FALSE(hint());
  // The feature needs bet 1 counted from 0: with 100 it was locked, with 200 it is open. The price
  // stays at 700.
  rig->SetBet(
      Answer<BetData>(R"({"bet":200,"buy":{"unlock":1,"list":[{"feature":"free","coin":700}]}})"));
  EXPECT_TRUE(buy->normalAnimator->GetBool("unlock"));

  auto popup =
      Instantiate(Content::Current().Template("BuyFeaturePopup"))->GetComponent<BuyFeaturePopup>();
  std::string answers;
  auto ask = [&] {
    popup->Initialize({}, 700, [&](bool bought) { answers += bought ? "yes " : "no "; });
  };
  ask();
  // The answer comes with the click, and both buttons are off directly afterwards, so a second
  // click can neither buy again nor take the purchase back.
  popup->Purchase();
  EXPECT_EQ(answers, "yes ");
  EXPECT_FALSE(popup->purchaseButton->interactable || popup->cancelButton->interactable);

  // The bet is high enough by now and the earlier hint has gone, so this hint can only come from
  // 100 coins against a price of 700.
  rig->SetCoins(100);
  buy->Click();
  EXPECT_TRUE(hint());  // too few coins, and nobody who offers more
}

}  // namespace
}  // namespace slots
