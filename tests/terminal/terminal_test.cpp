#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "terminal/player.h"
#include "test_app.h"

namespace client {
namespace {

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

std::string Screen(int width = 80) {
  return text::Join(ScreenText::Read().Lines(width, false), "\n");
}

TEST(Terminal, TellsTheScreenFromTheTop) {
  TestApp app;
  auto canvas = SceneObject::Create("Lobby")->AddComponent<Canvas>();
  auto spin = SceneObject::Create("btnSpin", canvas->object)->AddComponent<Button>();
  SceneObject::Create("Hidden", canvas->object)->SetActive(false);
  TestShop& shop = app.Open<TestShop>("TestShop", canvas->object);
  shop.title->text = "<b>Shop</b>\nof the day";
  shop.balanceText->text = "1,234,567,890";
  EXPECT_EQ(Screen(),
            "-- Test shop -------------------------------------------------------------------\n"
            "Shop of the day     Balance: 1,234,567,890 (1.2 billion)    [1] Buy\n"
            "[2] Close\n"
            "-- Lobby -----------------------------------------------------------------------\n"
            "[3] Spin");
  // A full-screen popup covers what is below; numbers stay.
  ScreenText before = ScreenText::Read();
  shop.object->SetSize({5000, 5000});
  shop.object->AddComponent<Image>();
  shop.buyButton->interactable = false;
  ScreenText after = ScreenText::Read(before);
  EXPECT_FALSE(after.Find("Spin")->usable);
  EXPECT_EQ(after.Find("3")->control, spin);
  EXPECT_TRUE(after.Find("CLOSE")->usable);
  EXPECT_FALSE(after.Find("buyButton")->usable);
  EXPECT_TRUE(after.Lines(80, false).back().starts_with("-- Lobby (behind) "));
}

TEST(Terminal, PlayerSaysWhatCantBeDone) {
  TestApp app;
  TestShop& shop = app.Open<TestShop>();
  shop.title->text = "Shop";
  Player player(1);
  auto outcome = [&](std::string line) {
    std::string error = "waits";
    auto run = [](Player& player, std::string line, std::string& error) -> Routine {
      try {
        co_await player.Do(line);
        error = "";
      } catch (const CommandError& failed) {
        error = failed.what();
      }
    };
    auto running = Forget(run(player, std::move(line), error));
    app.Until([&] { return !running.IsRunning(); });
    return error;
  };
  EXPECT_EQ(outcome("close"), "");
  EXPECT_EQ(outcome("press OnClickClose"), "");
  EXPECT_EQ(shop.closed, 2);
  EXPECT_EQ(outcome("sell"), "there is no control sell on the screen");
  shop.buyButton->interactable = false;
  EXPECT_EQ(outcome("buy"), "TestShop(Clone)/buyButton can't be used now");
  EXPECT_EQ(outcome("type Close 5"), "there is no such input field");
  EXPECT_EQ(outcome("expect Shop"), "");
  EXPECT_EQ(outcome("expect Sale within 0.5"), "the screen doesn't show \"Sale\" after 0.5 s");
  EXPECT_EQ(outcome("wait x"), "x is no number of seconds");
  EXPECT_EQ(outcome("open Nothing"), "there is no template or class Nothing");
  EXPECT_EQ(outcome("open TestShop"), "");
}

TEST(Terminal, AFingerStaysOnWhatIsHeld) {
  TestApp app;
  TestShop& shop = app.Open<TestShop>();
  Player player(1);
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
    row->SetAnchoredPosition({0, 150.f - 100 * static_cast<float>(i)});
    row->AddComponent<Text>()->text = "Pack " + std::string(1, static_cast<char>('A' + i));
  }
  list->SetVerticalNormalizedPosition(1);
  EXPECT_TRUE(ScreenText::Read().Shows("Pack A"));
  EXPECT_FALSE(ScreenText::Read().Shows("Pack D"));
  EXPECT_TRUE(ScreenText::Read().Shows("Packs: more below"));
  Player player(1);
  auto scrolling = Forget(player.Do("scroll down 3"));
  EXPECT_TRUE(app.Until([&] { return !scrolling.IsRunning(); }));
  EXPECT_TRUE(ScreenText::Read().Shows("Pack D"));
  EXPECT_TRUE(ScreenText::Read().Shows("Packs: more above"));
}

}  // namespace
}  // namespace client
