/*
 * Checks that the game can be read and played through words alone. The tests build small scenes of
 * ordinary interface components, read them as ScreenText and send lines as a player would: app.Do
 * for lines that should work, and app.Try where the answer matters, which is empty on success.
 * What a line did is then seen in counters of the test components or in the next reading. A
 * ScreenText is a picture of one moment, so the tests read again after a change, while the numbers
 * of controls carry over from one reading to the next.
 */
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/caption.h"
#include "engine/ui/collider.h"
#include "engine/ui/description.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/text_mesh.h"
#include "terminal/control_numbers.h"
#include "terminal/object_names.h"
#include "test_app.h"

namespace client {
namespace {

// The tests use the title, the balance and the Buy button straight after app.Open without setting
// them, so they count on Open to provide what FIELDS lists. The Close control comes from
// OnClickClose in METHODS.
class TestShop : public Component {
  COMPONENT(TestShop, Component)
 public:
  Ref<Text> title, balanceText;
  Ref<Button> buyButton;
  Ref<ScrollRect> packs;
  int closed = 0;

  void OnClickClose() { ++closed; }
};
FIELDS(TestShop, title, balanceText, buyButton, packs)
METHODS(TestShop, OnClickClose)

std::string Screen(int width = 80) { return text::Join(ScreenText::Read().Lines({width}), "\n"); }

TEST(Terminal, TellsTheScreenFromTheTop) {
  TestApp app;
  app.SetLocale("en");
  auto canvas = SceneObject::Create("Lobby")->AddComponent<Canvas>();
  auto spin = SceneObject::Create("btnSpin", canvas->object)->AddComponent<Button>();
  // Inactive, so it must not turn up in the text below.
  SceneObject::Create("Hidden", canvas->object)->SetActive(false);
  TestShop& shop = app.Open<TestShop>("TestShop", canvas->object);
  // The tags are dropped and the line break becomes a space.
  shop.title->text = "<b>Shop</b>\nof the day";
  shop.balanceText->text = "1,234,567,890";
  // The shop lies above the lobby, so it is told and numbered first. Cells begin at multiples of
  // 20 columns: the title at 0, the balance at 20, and as that ends at 56, Buy at 60. Close would
  // need column 80, so it begins a new line.
  EXPECT_EQ(Screen(),
            "-- Test shop -------------------------------------------------------------------\n"
            "Shop of the day     Balance: 1,234,567,890 (1.2 billion)    [1] Buy\n"
            "[2] Close\n"
            "-- Lobby -----------------------------------------------------------------------\n"
            "[3] Spin");
  // Now the amount is told in chips of a thousand, without the rest: 1,234,567,890 becomes
  // 1,234,567.
  shop.object->AddComponent<CoinAmounts>();
  EXPECT_TRUE(app.Shows("Balance: 1,234,567,890 (1,234,567 chips)"));
  // A full-screen popup covers what is below; numbers stay.
  shop.object->SetSize({5000, 5000});
  shop.object->AddComponent<Image>();
  shop.buyButton->interactable = false;
  ScreenText after = ScreenText::Read();
  // Spin is covered now but keeps its number 3, while Buy is unusable because it was switched off.
  // Controls are found by words in either case and by the name of the field.
  EXPECT_FALSE(after.Find("Spin")->usable);
  EXPECT_EQ(after.Find("3")->control, spin);
  EXPECT_TRUE(after.Find("CLOSE")->usable);
  EXPECT_FALSE(after.Find("buyButton")->usable);
  EXPECT_TRUE(after.Lines({80}).back().starts_with("-- Lobby (behind) "));
  // Behind a loading screen nothing is read, until it fades away.
  auto loading = SceneObject::Create("Loading")->AddComponent<Canvas>();
  // Puts this canvas above the lobby, and the anchors below stretch the image over all of it. At
  // alpha 1 it hides the shop; at 0.9 the shop is read again.
  loading->sortingOrder = 1;
  auto black = SceneObject::Create("Black", loading->object)->AddComponent<Image>();
  black->object->SetAnchors({0, 0}, {1, 1});
  for (float alpha : {1.0f, 0.9f}) {
    black->color = {0, 0, 0, alpha};
    EXPECT_EQ(app.Shows("Shop of the day"), alpha < 1);
  }
}

TEST(Terminal, NamesOfObjectsLoseTheirTechnicalWords) {
  // A technical word goes only as a whole word and only if something is left: Texture keeps its
  // Text, and Button alone stays. Capitals in a row are one word up to the last one, which begins
  // the next: IPPort gives IP port.
  for (auto [name, words] : {std::pair("Button_Spin", "Spin"),
                             {"Text_WinPoint", "Win point"},
                             {"autoBettingAutoButton", "Auto betting"},
                             {"BtnConnectWithIPPort", "Connect with IP port"},
                             {"Box3", "Box 3"},
                             {"Texture", "Texture"},
                             {"Button", "Button"},
                             {"_", ""}})
    EXPECT_EQ(NameInWords(name), words);
  // Titles also lose words for the kind of screen, such as Popup, Common and SceneRoot. Game goes
  // from BlackjackGameSceneRoot but stays in PopupBonusGame. If only technical words were there,
  // as in MainCanvas, the title is Game; an empty name stays empty.
  for (auto [name, title] : {std::pair("BlackjackGameSceneRoot", "Blackjack"),
                             {"CommonBigWinPopup(Clone)", "Big win"},
                             {"PopupBonusGame", "Bonus game"},
                             {"Bottom_Bet", "Bet"},
                             {"MainCanvas", "Game"},
                             {"", ""}})
    EXPECT_EQ(TitleInWords(name), title);
}

TEST(Terminal, KoreanReadersSeeAndTypeKorean) {
  TestApp app;
  app.SetLocale("ko");
  TestShop& shop = app.Open<TestShop>();
  EXPECT_TRUE(app.Shows("닫기"));
  // The screen shows the Korean word, but the English one still presses the same control, hence
  // two closings.
  app.Do("닫기");
  app.Do("close");
  EXPECT_EQ(shop.closed, 2);
}

TEST(Terminal, ContentGivesCaptionsAndHeadings) {
  TestApp app;
  auto canvas = [](std::string name, std::string heading) {
    auto object = SceneObject::Create(name)->AddComponent<Canvas>()->object;
    if (!heading.empty()) object->AddComponent<Heading>()->words = heading;
    return object;
  };
  auto text = [](Ref<SceneObject> parent, std::string name, std::string words) {
    auto object = SceneObject::Create(name, parent);
    object->AddComponent<Text>()->text = words;
    return object;
  };
  // Two canvases with the same heading are told as one section.
  Ref<SceneObject> bar = canvas("Bar", "Machine"), root = canvas("Root", "Machine");
  text(bar, "Text_bet", "20")->AddComponent<Caption>()->words = "Lines";
  text(bar, "totalWinCoins", "300");
  // A caption without words hides the text; otherwise the 300 would be told twice.
  text(bar, "Shadow", "300")->AddComponent<Caption>();
  // Moved far off the screen, where nothing is read.
  text(bar, "ClosedList", "Bets")->SetLocalPosition({3000, 0});
  auto spin = SceneObject::Create("Lever", root)->AddComponent<Button>();
  Ref<Caption> caption = spin->object->AddComponent<Caption>();
  caption->words = "Spin";
  // The hint makes the control unusable although the button itself is on: it is shown as (Spin),
  // without a number.
  caption->hint = kDisabledHint;
  // With no heading given, the text called Title becomes the heading of its section.
  text(canvas("Popup", ""), "Title", "Mini jackpot");
  Ref<SceneObject> off = canvas("Off", "");
  text(off, "Words", "Behind the dice");
  // The object stays active; it is the disabled canvas that hides the words.
  off->GetComponent<Canvas>()->SetEnabled(false);
  EXPECT_EQ(Screen(40),
            "-- Mini jackpot ------------------------\n"
            "-- Machine -----------------------------\n"
            "Lines: 20           Total win: 300\n"
            "(Spin)");
  EXPECT_EQ(app.Try("Spin"), "Spin can't be used now");
}

TEST(Terminal, LayoutsAndTextsNameWhatHasNoWords) {
  TestApp app;
  app.SetLocale("en");
  auto canvas = SceneObject::Create("Popup_SafeDeposit")->AddComponent<Canvas>();
  auto text = [&](std::string name, std::string words, std::string term = {}) {
    auto object = SceneObject::Create(name, canvas->object);
    object->AddComponent<Text>()->text = words;
    if (!term.empty()) object->AddComponent<Localizer>()->term = term;
    return object;
  };
  text("Heading", "Safe");
  // A text with a term counts as a label here and names the value after it: Time left: 01:08:39.
  // GainTitle does the same for Gain by its name.
  text("TimeLabel", "Time left", "a label");
  text("_txtLeft", "01:08:39");
  text("GainTitle", "Coins won");
  text("Gain", "3M/500");
  text("TxtFyxCoin", "1M");           // named by the texts
  text("TxtHoldMoney", "2,500,000");  // which say that it needs no name
  // Signs such as = and * are shown without a name, but a lone dash stands in the place of a
  // value, so the next one but one gives Best: -. Hello 5 has words of its own and needs no name.
  text("Is", "=");
  text("Mark0", "*");
  text("Best", "-");
  text("Speech", "Hello 5");
  text("_txtRewardCount", "5,000");
  auto unit = SceneObject::Create("Unit", canvas->object)->AddComponent<Image>();
  // The picture is read as a word, FyxCoins, and joins the number beside it.
  unit->sprite = MakeAsset<Sprite>("Item_S_1");
  auto buy = SceneObject::Create("Buy", canvas->object)->AddComponent<Button>();
  // A price alone doesn't say what the button does, so its name is put before it: Buy 50 FyxCoins.
  SceneObject::Create("Price", buy->object)->AddComponent<Text>()->text = "50";
  SceneObject::Create("Unit", buy->object)->AddComponent<Image>()->sprite = unit->sprite;
  auto other = SceneObject::Create("Other", canvas->object)->AddComponent<Button>();
  // The text names the unit already, so the picture doesn't repeat it, and the button needs no
  // name.
  SceneObject::Create("Price", other->object)->AddComponent<Text>()->text = "5 FyxCoins";
  SceneObject::Create("Unit", other->object)->AddComponent<Image>()->sprite = unit->sprite;
  // Here the picture comes before the number and is told in that order.
  auto row = SceneObject::Create("Row", canvas->object);
  SceneObject::Create("Unit", row)->AddComponent<Image>()->sprite = unit->sprite;
  SceneObject::Create("Count", row)->AddComponent<Text>()->text = "10개";
  // A caption may be the key of a text: PAGE_NEXT comes out as Next.
  text("Page", "5")->AddComponent<Caption>()->words = "PAGE_NEXT";
  // The Korean sign counts as two columns: FyxCoins 10개 takes 13, so seven spaces lead to the next
  // cell. Time left: 01:08:39 takes 19, which leaves too little space before column 20, so its
  // neighbour begins at 40.
  EXPECT_EQ(Screen(60),
            "-- Safe ----------------------------------------------------\n"
            "Time left: 01:08:39                     Coins won: 3M/500\n"
            "FyxCoins: 1M        2,500,000           =\n"
            "*                   Best: -             Hello 5\n"
            "Reward: 5,000 FyxCoins                  [1] Buy 50 FyxCoins\n"
            "[2] 5 FyxCoins      FyxCoins 10개       Next: 5");
}

class TestPage : public Component, public Describable {
  COMPONENT(TestPage, Component)
 public:
  int closed = 0, keys = 0;
  void Describe(Description& out) override {
    // Offered only until it has been used once, so that a later back finds nothing to close on the
    // page.
    if (closed == 0) out.OnBack([this] { ++closed; });
  }

 protected:
  void OnFrame() override { keys += Input::Current().WentDown(Key::Escape); }
};
FIELDS(TestPage)

TEST(Terminal, BackClosesOnlyWhatIsOnTop) {
  TestApp app;
  auto canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
  auto page = canvas->object->AddComponent<TestPage>();
  auto list = SceneObject::Create("Coupons", canvas->object)->AddComponent<Dropdown>();
  list->AddOptions({"None", "10%"});
  list->Show();
  // The first back closes the open list and leaves the page alone, the second closes the page, and
  // the third, with nothing left to close, reaches the game as the Escape key.
  for (auto [closed, keys] : {std::pair(0, 0), {1, 0}, {1, 1}}) {
    app.Do("back");
    app.Step(2);
    EXPECT_FALSE(list->IsExpanded());
    EXPECT_EQ(std::pair(page->closed, page->keys), std::pair(closed, keys));
  }
}

TEST(Terminal, WordsPressTheControlThatHasThem) {
  TestApp app;
  auto canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
  std::string pressed;
  auto add = [&](std::string name, std::string words, std::string tag = {}) {
    auto button = SceneObject::Create(name, canvas->object)->AddComponent<Button>();
    button->object->SetSize({60, 60});
    // Sets the buttons side by side, 60 apart and 60 wide, so that none covers another. The new
    // button is counted already: the first one lands at 60 - 600 = -540.
    button->object->SetAnchoredPosition(
        {60.f * static_cast<float>(canvas->object->ChildCount()) - 600, 0});
    // The digits get the tag Secret, which Echo below goes by.
    button->object->tag = tag;
    SceneObject::Create("Label", button->object)->AddComponent<Text>()->text = words;
    button->onClick.Add([&pressed, words] { pressed += words + ";"; });
  };
  for (std::string words :
       {"Open seat 3", "Back", "Poker-chip games", "Not again today", "Paper Cranes again",
        "Paper Cranes, jackpot 5M", "Slots today", "Slots ●"})
    add("Button", words);
  add("Room", "NO.0123");  // out of reach below the number pad
  World::Current().Find("Room")->GetComponent<Button>()->interactable = false;
  for (int digit = 0; digit < 10; ++digit)
    add("Digit" + std::to_string(digit), std::to_string(digit), "Secret");

  // Back as written on the button presses it, while back is the command, so six lines make five
  // presses. Paper cranes takes the button where a comma follows the words, not the earlier one
  // that goes on with again; for Slots, the dot doesn't count as a further word.
  for (std::string line : {"open seat 3", "Back", "back", "games", "paper cranes", "Slots"})
    app.Do(line);
  // Letters inside a word aren't enough: ok is in Poker and no begins Not.
  for (std::string line : {"OK", "no", "press no"}) EXPECT_NE(app.Try(line), "") << line;
  EXPECT_EQ(std::exchange(pressed, {}),
            "Open seat 3;Back;Poker-chip games;Paper Cranes, jackpot 5M;Slots ●;");

  // A number is a control's, whatever another one shows.
  add("Buy", "");
  std::string buy = std::to_string(ScreenText::Reach("Buy")->number);
  SceneObject::Create("Chips", canvas->object)->AddComponent<Button>();
  // Gives Chips the same digits as words that Buy has as its number. Buy has no words and adds a
  // bare semicolon when pressed; Chips would add nothing.
  World::Current().Find("Chips")->AddComponent<Caption>()->words = buy;
  app.Do(buy);
  EXPECT_EQ(std::exchange(pressed, {}), ";");

  // No control has this number, so the digits are pressed one by one on the pad.
  app.Do("0123");
  EXPECT_EQ(pressed, "0;1;2;3;");
  // What would press a secret digit is masked, whether by digit, number or name, and the command's
  // own word stays. Expect presses nothing, so its 12 may be seen.
  for (auto [line, shown] : {std::pair<std::string, std::string>("0123", "***"),
                             {"01", "***"},
                             {"7", "***"},
                             {"Digit7", "***"},
                             {"hold 7", "hold ***"},
                             {"drag 7 up 2", "drag ***"},
                             {"press Digit 7", "press ***"},
                             {"Back", "Back"},
                             {"expect 12", "expect 12"}})
    EXPECT_EQ(TerminalPlayer::Echo(line), shown);
}

TEST(Terminal, PlayerSaysWhatCantBeDone) {
  TestApp app;
  TestShop& shop = app.Open<TestShop>();
  shop.title->text = "Shop";
  EXPECT_EQ(app.Try("close"), "");
  // The method's name works as well as the word on the control, which makes two closings.
  EXPECT_EQ(app.Try("press OnClickClose"), "");
  EXPECT_EQ(shop.closed, 2);
  EXPECT_EQ(app.Try("sell"), "there is no control sell on the screen; \"help\" lists the commands");
  shop.buyButton->interactable = false;
  EXPECT_EQ(app.Try("buy"), "Buy can't be used now");
  EXPECT_EQ(app.Try("type Close 5"), "there is no such input field");
  // Shares its name with the button. As type looks for something that takes a value, it now finds
  // the slider, where it found nothing before.
  auto amount = SceneObject::Create("Close", shop.object)->AddComponent<Slider>();
  amount->object->SetSize({200, 40});
  EXPECT_EQ(app.Try("type Close 1"), "");
  EXPECT_EQ(amount->Value(), 1);
  EXPECT_EQ(app.Try("expect Shop"), "");
  EXPECT_EQ(app.Try("expect Sale within 0.5"), "the screen doesn't show \"Sale\" after 0.5 s");
  EXPECT_EQ(app.Try("wait x"), "x is no number of seconds");
  EXPECT_EQ(app.Try("open Nothing"), "there is no template or class Nothing");
  EXPECT_EQ(app.Try("open TestShop"), "");
}

TEST(Terminal, AFingerStaysOnWhatIsHeld) {
  TestApp app;
  TestShop& shop = app.Open<TestShop>();
  TerminalPlayer player(1);
  // Started without waiting for its end, so that the test can look in between: after 0.9 s of the
  // one second the finger is still down, and after 1.1 s it is up and the click has come.
  auto holding = Forget(player.Do("hold Close 1"));
  app.Run(0.9);
  EXPECT_TRUE(Pointer::Current().IsDown());
  EXPECT_EQ(shop.closed, 0);
  app.Run(0.2);
  EXPECT_FALSE(holding.IsRunning() || Pointer::Current().IsDown());
  EXPECT_EQ(shop.closed, 1);
}

TEST(Terminal, ScrollingShowsFurtherRows) {
  TestApp app;
  auto canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
  auto list = SceneObject::Create("Packs", canvas->object)->AddComponent<ScrollRect>();
  list->object->SetSize({200, 100});
  list->content = SceneObject::Create("Content", list->object);
  list->content->SetSize({200, 400});
  list->horizontal = false;
  for (int i = 0; i < 4; ++i) {
    auto row = SceneObject::Create("Row", list->content);
    // The rows are at 150, 50, -50 and -150 in a content 400 high. The list is 100 high and shows
    // one at a time.
    row->SetAnchoredPosition({0, 150.f - 100 * static_cast<float>(i)});
    row->AddComponent<Text>()->text = "Pack " + std::string(1, static_cast<char>('A' + i));
  }
  list->SetVerticalNormalizedPosition(1);
  EXPECT_TRUE(ScreenText::Read().Shows("Pack A"));
  EXPECT_FALSE(ScreenText::Read().Shows("Pack D"));
  EXPECT_TRUE(ScreenText::Read().Shows("Packs: more below"));
  EXPECT_TRUE(app.Try("packs").ends_with(" down")) << "its middle may be anything";
  app.Do("scroll down");
  app.Run(2);
  // The list can move by 400 - 100 = 300, so a page of 100 is a third of the way. From 1 at the
  // top, a whole page would end at about 0.667.
  EXPECT_GT(list->NormalizedPosition().y, 0.67) << "more than a page has passed";
  app.Do("scroll down 2000");  // it ends with the list
  // Two thousand steps must not be waited for once the end is reached.
  EXPECT_LT(Clock::Real(), 10);
  EXPECT_TRUE(ScreenText::Read().Shows("Pack D"));
  EXPECT_TRUE(ScreenText::Read().Shows("Packs: more above"));
}

TEST(Terminal, ANumberStaysWithItsControlAndRestsWhenFreed) {
  TestApp app;
  TestShop& shop = app.Open<TestShop>();
  auto number = [](std::string_view name) { return ScreenText::Reach(name)->number; };
  auto add = [](std::string name) { SceneObject::Create(name)->AddComponent<Button>(); };
  int buy = number("Buy");
  shop.buyButton->object->SetActive(false);
  // Buy is only hidden, so its number is still taken. The digit in this name matters for the line
  // after next.
  add("Raise1");
  EXPECT_NE(number("Raise1"), buy);
  EXPECT_FALSE(ScreenText::Reach(std::to_string(buy)));  // nor by the digit in another's text
  shop.buyButton->object->SetActive(true);
  EXPECT_EQ(number("Buy"), buy);
  shop.buyButton->object->DestroyNow();
  add("Soon");
  // Buy is destroyed now, but its number rests first, as no time has passed.
  EXPECT_NE(number("Soon"), buy);
  // One that is made anew in the same place has the same number.
  int soon = number("Soon");
  World::Current().Find("Soon")->DestroyNow();
  add("Soon");
  EXPECT_EQ(number("Soon"), soon);
  // After the rest Buy's number is free again, and the next new control gets it.
  app.Run(ControlNumbers::kRestSeconds + 1);
  add("Later");
  EXPECT_EQ(number("Later"), buy);
}

// Shows one of its numbers at a time, as a keno board does.
class TestNumbers : public Component, public Describable {
  COMPONENT(TestNumbers, Component)
 public:
  // The number in view, and the one chosen last, with -1 for none.
  int listed = 0, marked = -1;

  // Marking takes two steps. A number out of view offers only the way to bring it there, which
  // sets listed; described again, it has the action that sets marked. A typed 62 has to go through
  // both.
  void Describe(Description& out) override {
    for (int number = 0; number <= 80; ++number) {
      const std::string name = "No." + std::to_string(number);
      if (number == listed)
        out.Action(name, [this, number] { marked = number; });
      else
        out.OutOfView(name, name, [this, number] { listed = number; });
    }
  }
};
FIELDS(TestNumbers)

TEST(Terminal, WhatIsCalledByANumberHasThatNumber) {
  TestApp app;
  TestShop& shop = app.Open<TestShop>();
  const int buy = ScreenText::Reach("Buy")->number;
  auto board = SceneObject::Create("Board")->AddComponent<TestNumbers>();
  // Includes both ends of the range and low numbers such as the shop's controls have without the
  // board.
  for (int number : {62, 1, 0, 80}) {
    app.Do(std::to_string(number));
    EXPECT_EQ(board->marked, number);
  }
  // The board holds 0 to 80, so Buy had to move above them. Once the board is gone, it gets its
  // old number back.
  EXPECT_GT(ScreenText::Reach("Buy")->number, 80);
  app.Do(std::to_string(ScreenText::Reach("Close")->number));
  EXPECT_EQ(shop.closed, 1);
  board->object->DestroyNow();
  EXPECT_EQ(ScreenText::Reach("Buy")->number, buy);
}

class TestBoard : public Component, public Describable {
  COMPONENT(TestBoard, Component)
 public:
  Ref<Text> secret, pot;
  Ref<Button> box;
  int picked = 0;

  void Describe(Description& out) override {
    // Leaves out the children, so secret stays untold. The pot and the box come back through their
    // labels below.
    out.HideChildren();
    out.Line("Hand:");
    out.Add("A K");
    // Columns are right-aligned and as wide as the widest cell, 200, with two spaces before each.
    out.Grid({{"1", "200"}, {"30", "4"}});
    // The cell that was picked last is shown as unusable, which is why a second press of Cell 2 is
    // refused.
    for (int cell : {1, 2})
      out.Action("Cell " + std::to_string(cell), [this, cell] { picked = cell; }, picked != cell);
    out.Label(pot, "Pot of 5");
    // The last argument is not shown, but the box can be found by it.
    out.Label(box, "Closed box", "1234");
    out.Hint(box, "opens once");
  }
};
FIELDS(TestBoard, secret, pot, box)

TEST(Terminal, AComponentDescribesItself) {
  TestApp app;
  auto canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
  TestBoard& board = app.Open<TestBoard>("TestBoard", canvas->object);
  board.secret->text = "hidden";
  EXPECT_EQ(Screen(60),
            "-- Test board ----------------------------------------------\n"
            "Hand:               A K\n"
            "    1  200\n"
            "   30    4\n"
            "[1] Cell 1          [2] Cell 2\n"
            "Pot of 5            [3] Closed box (opens once)");
  app.Press("Cell 2");
  EXPECT_EQ(board.picked, 2);
  EXPECT_EQ(app.Try("2"), "Cell 2 can't be used now");
  EXPECT_EQ(ScreenText::Reach("1234")->control, board.box);

  auto popup = SceneObject::Create("Popup", canvas->object)->AddComponent<Image>();
  popup->object->SetSize({5000, 5000});
  // An action has no object of its own here and is simply unusable behind the popup. The box has
  // one, so the answer can say that it is covered.
  EXPECT_EQ(app.Try("Cell 1"), "Cell 1 can't be used now");
  EXPECT_EQ(app.Try("Closed box"), "Closed box is covered by something else");
}

// Looks at the touches itself, as the buttons outside of canvases do.
class TestLever : public Component {
  COMPONENT(TestLever, Component)
 public:
  int pulls = 0;

 protected:
  void OnFrame() override {
    const Input& input = Input::Current();
    // Counts the moment of the press, so holding the lever is one pull.
    if (!input.PointerWentDown()) return;
    RayHit hit = Raycast(Camera::All().front()->ScreenRay(input.PointerPosition()));
    if (hit && hit.collider->object == object) ++pulls;
  }
};
FIELDS(TestLever)

TEST(Terminal, ReadsMeshTextsAndPressesColliders) {
  TestApp app;
  auto eye = SceneObject::Create("Eye")->AddComponent<Camera>();
  eye->orthographic = true;
  eye->object->SetLocalPosition({0, 0, -10});
  auto machine = SceneObject::Create("Machine");
  SceneObject::Create("Credit", machine)->AddComponent<TextMesh>()->text = "300";
  SceneObject::Create("Wall", machine)->AddComponent<BoxCollider>();
  auto lever = SceneObject::Create("Lever", machine)->AddComponent<TestLever>();
  lever->object->SetLocalPosition({1, 0, 0});
  auto collider = lever->object->AddComponent<BoxCollider>();
  // Lies off the lever's own position: 1 + 2 puts its middle at x = 3. A press aimed at the object
  // instead of the collider would miss.
  collider->center = {2, 0, 0};
  SceneObject::Create("Label", lever->object)->AddComponent<TextMesh>()->text = "Pull";
  EXPECT_TRUE(app.Shows("Credit: 300"));
  // A collider alone, without a text or a component that could use it, is not told.
  EXPECT_FALSE(app.Shows("Wall"));
  app.Press("Pull");
  // Lets the first press end, so that the next one counts as a new pull.
  app.Step(3);
  app.Do("hold Pull 0.1");
  EXPECT_EQ(lever->pulls, 2);
  // Without its collider the lever can't be touched, so it is no control any more.
  collider->SetEnabled(false);
  EXPECT_FALSE(ScreenText::Reach("Pull"));
}

class TestCard : public Component, public DragHandler, public EndDragHandler {
  COMPONENT(TestCard, Component)
 public:
  std::vector<Vec2> path;
  int drops = 0;
  void OnDrag(PointerEvent& event) override {
    // Kept relative to where the finger went down, so the cases can give plain distances.
    path.push_back(event.position - event.pressPosition);
  }
  void OnEndDrag(PointerEvent&) override { ++drops; }
};
FIELDS(TestCard)

TEST(Terminal, Drags) {
  TestApp app;
  auto canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
  auto card = SceneObject::Create("Card", canvas->object)->AddComponent<TestCard>();
  card->object->SetSize({100, 100});
  SceneObject::Create("Pile", canvas->object)
      ->AddComponent<Button>()
      ->object->SetAnchoredPosition({300, -50});
  // Without a distance, up goes 200. To Pile ends at the pile's position, as the card lies at the
  // origin. Over ends near a corner but still on the card, which reaches 50 to each side.
  const std::pair<std::string, Vec2> cases[] = {{"drag Card up", {0, 200}},
                                                {"drag Card left 80", {-80, 0}},
                                                {"drag Card to Pile", {300, -50}},
                                                {"drag Card over", {-48, -45}}};
  for (int drops = 0; const auto& [line, end] : cases) {
    app.Do(line);
    EXPECT_EQ(card->drops, ++drops) << line;
    // The finger has to move in steps; a single jump to the end would fail here.
    ASSERT_GT(card->path.size(), 5u) << line;
    // The exchange empties the path for the next case.
    EXPECT_LT((std::exchange(card->path, {}).back() - end).Length(), 0.1f) << line;
  }
}

COMMAND(testclose, "NAME", "destroys that object") {
  Ref<SceneObject> found = World::Current().Find(arguments);
  // The message of the exception becomes the answer that Try returns.
  if (!found) throw CommandError("no " + arguments);
  found->DestroyNow();
  return "";
}

TEST(Terminal, AnAreaAddsACommand) {
  TestApp app;
  Ref<SceneObject> door = SceneObject::Create("Front door");
  // Everything after the command's name is one argument, spaces included.
  app.Do("testclose Front door");
  // The reference turns false once its object is destroyed.
  EXPECT_FALSE(door);
  EXPECT_EQ(app.Try("testclose Front door"), "no Front door");
  EXPECT_NE(TerminalPlayer::Help().find("testclose NAME"), std::string::npos);
}

}  // namespace
}  // namespace client
