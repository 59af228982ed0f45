// How a terminal shows a screen that has more lines than there is room for.
#include "terminal/page.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "terminal/control_numbers.h"
#include "test_app.h"

namespace client {
namespace {

// A component of a screen that says one line of itself, or nothing.
class TestPart : public Component, public Describable {
  COMPONENT(TestPart, Component)
 public:
  // Empty by default, and then the part says nothing, as the rows and containers below do.
  std::string words;
  // A test may switch it between two readings; the next Describe passes it on.
  bool cantWait = false;
  void Describe(Description& out) override {
    if (!words.empty()) out.Line(words);
    if (cantWait) out.CantWait();
  }
};
FIELDS(TestPart)

Ref<SceneObject> AddPart(Ref<SceneObject> parent, std::string name, std::string words = {}) {
  auto part = SceneObject::Create(std::move(name), parent)->AddComponent<TestPart>();
  part->words = std::move(words);
  // Hands back the object and not the component, so that a part can be the parent of the next one.
  return part->object;
}
void AddText(Ref<SceneObject> parent, std::string words) {
  SceneObject::Create("Words", parent)->AddComponent<Text>()->text = std::move(words);
}
// With a component of its own, for which it begins a line.
Ref<Button> AddButton(Ref<SceneObject> parent, std::string name) {
  // There is no text in the button, so its words come from the object's name: GreetKim is shown as
  // Greet kim.
  return AddPart(parent, std::move(name))->AddComponent<Button>();
}

TEST(Page, OnlyWhatBelongsTogetherSharesALine) {
  TestApp app;
  Ref<SceneObject> table =
      AddPart(SceneObject::Create("Table")->AddComponent<Canvas>()->object, "Table");
  AddText(table, "Nickname");
  AddButton(table, "Change");
  for (std::string name : {"Kim", "Lee"}) {
    Ref<SceneObject> seat = AddPart(table, "Seat", name + ": 5M");
    AddButton(seat, "Greet" + name);
  }
  for (std::string bet : {"Tie 10K", "Pair"}) AddPart(table, "Spot", bet);
  for (std::string name : {"Call", "Raise", "Fold"}) AddButton(table, name);
  // Both rows lie in one list, yet each has its own line: [7] Join with Room 12, then [8] Join
  // with Room 16. The button after the list doesn't join the last row either.
  auto list = SceneObject::Create("Rooms", table)->AddComponent<ScrollRect>();
  list->content = SceneObject::Create("Content", list->object);
  for (std::string room : {"12", "16"}) {  // a row begins with its button
    Ref<SceneObject> row = SceneObject::Create("Row", list->content);
    AddButton(row, "Join");
    AddText(row, "Room " + room);
  }
  AddButton(table, "Quick start");
  // Comes last among the canvas's children, so it lies on top and is told first. Its leading
  // spaces are kept.
  AddPart(table->Parent(), "Reels", "  7  9");
  const ScreenText screen = ScreenText::Read();
  EXPECT_EQ(text::Join(screen.Lines({.width = 40, .dense = true}), "\n"),
            "--\n"
            "  7  9\n"
            "-- Table --  Nickname\n"
            "[1] Change\n"
            "Kim: 5M  [2] Greet kim\n"
            "Lee: 5M  [3] Greet lee\n"
            "Tie 10K | Pair\n"
            "[4] Call  [5] Raise  [6] Fold\n"
            "[7] Join  Room 12\n"
            "[8] Join  Room 16\n"
            "[9] Quick start");
  // A page that is exactly as high as the text shows it unchanged, with no row given up for a hint
  // about further lines.
  const auto roomy = screen.Lines({.width = 40});
  EXPECT_EQ(Page().Of(screen, {.width = 40}, std::ssize(roomy)), roomy);
}

// With the buttons of the turn there are 15 lines: the heading with Leave, nine seats, Call and
// Fold, three lines, and Ranking in its own section. Without them there are 13. A page of six rows
// shows five lines and a hint.
TEST(Page, TurnsToTheButtonsOfATurn) {
  TestApp app;
  Ref<SceneObject> table =
      AddPart(SceneObject::Create("Table")->AddComponent<Canvas>()->object, "Table");
  AddButton(table, "Leave");
  for (int seat = 1; seat <= 9; ++seat)
    AddText(AddPart(table, "Seat"), "Seat " + std::to_string(seat));
  std::vector<Ref<Button>> turn = {AddButton(table, "Call"), AddButton(table, "Fold")};
  for (int line = 1; line <= 3; ++line)
    AddText(AddPart(table, "Line"), "Line " + std::to_string(line));
  // In another section, below.
  Ref<SceneObject> bar = AddPart(table->Parent(), "Bar");
  // The first child lies lowest, which puts Ranking in the last line.
  bar->SetSiblingIndex(0);
  turn.push_back(AddButton(bar, "Ranking"));
  auto setTurn = [&](bool is) {
    for (Ref<Button>& button : turn) button->object->SetActive(is);
  };
  Page page;
  // Each call is a drawing and not just a look: the page remembers where it stands, so the order
  // of the calls below matters.
  auto shown = [&] { return text::Join(page.Of(ScreenText::Read(), {40, true}, 6), "\n"); };
  auto shows = [&](std::string_view words) { return shown().find(words) != std::string::npos; };
  auto openAndClose = [&](std::string screen) {
    for (auto& part : {table, bar}) part->SetActive(false);
    Ref<Button> button = AddButton(table->Parent(), std::move(screen));
    EXPECT_TRUE(shows("[1]"));
    button->object->DestroyNow();
    for (auto& part : {table, bar}) part->SetActive(true);
  };

  openAndClose("Lobby");
  setTurn(false);
  // Twenty rows hold all 13 lines, which leaves no other page.
  page.Of(ScreenText::Read(), {40, true}, 20);
  page.Turn(3);  // there is nothing to turn to, so it doesn't count as the player's own page
  EXPECT_TRUE(shows("Leave"));
  EXPECT_TRUE(shows("8 more lines below: Page Down"));
  setTurn(true);
  EXPECT_TRUE(shows("Fold"));
  EXPECT_TRUE(shows("Page Up: 6 more, Page Down: 4 more"));
  // Somebody sits down.
  Ref<Button> profile = AddButton(table, "Profile");
  profile->object->SetSiblingIndex(0);
  EXPECT_TRUE(shows("Fold"));
  profile->object->DestroyNow();
  setTurn(false);
  // The end of the turn doesn't turn the page back: 6 above, 5 shown and 2 below are the 13 lines
  // that are left.
  EXPECT_TRUE(shows("Page Up: 6 more, Page Down: 2 more"));

  // The player's own page stays, also when the screen can't be used for a moment or is covered.
  for (int key = 0; key < 3; ++key) page.Turn(3);  // pressed before it is drawn again
  // Three turns in a row stop at the last page, 13 - 5 = 8 lines down.
  EXPECT_TRUE(shows("8 more lines above: Page Up"));
  setTurn(true);
  EXPECT_TRUE(shows("Line 2"));
  for (auto& part : {table, bar}) part->SetActive(false);
  shown();
  app.Run(ControlNumbers::kRestSeconds + 1);  // the popup gets the number of the lobby's button
  openAndClose("Popup");
  EXPECT_TRUE(shows("Line 2"));
  // Another screen begins at its top.
  table->DestroyNow();
  // The canvas and its part were both called Table. With the part gone, the name finds the canvas.
  table = AddPart(World::Current().Find("Table"), "Shop");
  for (int pack = 1; pack <= 9; ++pack)
    AddButton(AddPart(table, "Row"), "Pack " + std::string(1, static_cast<char>('A' + pack)));
  // 'A' + 1 is B, so this is the first row.
  EXPECT_TRUE(shows("Pack B"));
}

TEST(Page, WhatCantWaitIsSeenOnEveryPageAndBehindAPopup) {
  TestApp app;
  Ref<SceneObject> canvas = SceneObject::Create("Table")->AddComponent<Canvas>()->object;
  Ref<SceneObject> table = AddPart(canvas, "Table");
  AddButton(table, "Leave");
  const std::string turn = "Kim: 5M K K, your turn, five seconds left";  // takes two lines
  Ref<SceneObject> seat = AddPart(table, "Seat", turn);
  for (int line = 1; line <= 9; ++line)
    AddText(AddPart(table, "Line"), "Line " + std::to_string(line));
  Page page;
  auto shown = [&] {
    // Takes out the escape sequences for styles, so that the words can be compared.
    static const text::Pattern kEscape("\x1b\\[[0-9]+m");
    return kEscape.Replace(text::Join(page.Of(ScreenText::Read(), {30, true}, 6), "|"), "");
  };
  const std::string first = shown();
  page.Turn(20);
  EXPECT_TRUE(shown().starts_with("Line 5|"));
  seat->GetComponent<TestPart>()->cantWait = true;
  EXPECT_EQ(shown(),
            "Kim: 5M K K, your turn, five|seconds left|Line 7|Line 8|Line 9|"
            "7 more lines above: Page Up");
  page.Turn(-20);
  EXPECT_EQ(shown(), first) << "it is there already";

  Ref<SceneObject> popup = AddPart(canvas, "Popup");
  // Larger than the screen and with an image, so it covers the table.
  popup->SetSize({5000, 5000});
  popup->AddComponent<Image>();
  AddButton(popup, "Close");
  // Of the table behind, the words that can't wait are left; Leave and the other lines are gone.
  EXPECT_EQ(text::Join(ScreenText::Read().Lines({.width = 60}), "\n"),
            "-- Popup ---------------------------------------------------\n[2] Close\n"
            "-- Table (behind) ------------------------------------------\n" +
                turn);
  for (int line = 1; line <= 9; ++line)
    AddText(AddPart(popup, "Line"), "Rule " + std::to_string(line));
  EXPECT_EQ(shown(),
            "Kim: 5M K K, your turn, five|seconds left|-- Popup --  [2] Close|Rule 1|Rule 2|"
            "8 more lines below: Page Down");
  // Without the flag, a covered seat isn't told at all.
  seat->GetComponent<TestPart>()->cantWait = false;
  EXPECT_EQ(shown().find("Kim"), std::string::npos);
}

}  // namespace
}  // namespace client
