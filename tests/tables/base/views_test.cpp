/*
 * Opens single table widgets in a TestApp, drives them by direct calls or through the pointer, and
 * reads the outcome back from their scene objects: how many chips are active, where a panel lies,
 * which image is on. No hand is played here. Where a widget asks shared state, such as the chip
 * list of the channel, the scene root or the player's limits, the test fills in the managers
 * first. Animations advance while app.Run, app.Step or app.Until runs, so a value read straight
 * after a call shows the start of a movement and not its end.
 */
#include "app/hub/context_manager.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/ui/object_pool.h"
#include "engine/animation/animator.h"
#include "engine/text/format.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "tables/base/card_shoe.h"
#include "tables/base/chip_setter.h"
#include "tables/base/emoticons.h"
#include "tables/base/gdui_buttons.h"
#include "tables/base/seat_effects.h"
#include "tables/base/show_hide_script.h"
#include "tables/blackjack/blackjack_game_scene_root.h"
#include "tables/blackjack/seat/blj_coin_pot.h"
#include "test_app.h"

namespace client {
namespace {

// The heights of the stacks, from the lowest denomination on.
std::string Heights(const BljCoinPot& pot) {
  // The counts are joined without a separator, so a stack of ten adds two digits: one chip in the
  // third stack and ten in the eighth read 001000010.
  std::string heights;
  for (const Ref<ObjectPool>& stack : pot.pot) heights += ToText(stack->GetActiveChildNum());
  return heights;
}

TEST(CoinPot, TheTenthChipOfAStackBecomesOneOfTheNext) {
  TestApp app;
  BljCoinPot& pot = app.Open<BljCoinPot>();
  ChipSetter& coin = app.Open<ChipSetter>();
  coin.SetChip(10);
  for (int i = 0; i < 9; ++i) pot.AddCoin(coin);
  EXPECT_EQ(Heights(pot), "09000000");
  // The tenth chip of 10 empties its stack and leaves one chip of 100 on the next. The coin that
  // was passed in turns into a 100 as well, so it has to be set anew before it is used again.
  pot.AddCoin(coin);
  EXPECT_EQ(Heights(pot), "00100000");
  EXPECT_EQ(coin.coinVal, 100);

  coin.SetChip(10'000'000);
  // The last stack has no next denomination to change into, so all ten chips stay in it.
  for (int i = 0; i < 10; ++i) pot.AddCoin(coin);
  EXPECT_EQ(Heights(pot), "001000010");
  EXPECT_EQ(pot.pot[2]->object->LocalPosition().x, -16);
  EXPECT_EQ(Heights(*pot.CopyCoinPotObj()->GetComponent<BljCoinPot>()), Heights(pot));
}

TEST(CoinPot, APayOutGrowsByOneChipOfEachDigitARound) {
  TestApp app;
  BljCoinPot& pot = app.Open<BljCoinPot>();
  // The amount is split into its digits: three chips of 1000, one of 10 and two of 1. The first
  // round is there at once with one chip for each digit above zero, and later rounds add the rest.
  pot.AddCoinAtResult(3'012);
  EXPECT_EQ(Heights(pot), "11010000");
  ASSERT_TRUE(app.Until([&] { return !pot.doingResultAni; }, 0.6));
  EXPECT_EQ(Heights(pot), "21030000");
  // The highest stack stands behind, the two others before it from left to right.
  EXPECT_EQ(pot.pot[3]->object->LocalPosition().y, 32);
  EXPECT_EQ(pot.pot[3]->object->SiblingIndex(), 0);
  EXPECT_EQ(pot.pot[1]->object->SiblingIndex(), 1);
  EXPECT_EQ(pot.pot[0]->object->SiblingIndex(), 2);
}

TEST(CoinPot, AnAmountIsShownInTheChipsOfTheChannel) {
  TestApp app;
  BljCoinPot& pot = app.Open<BljCoinPot>();
  auto& channel = Managers::Data().CasinoGameChannel().ChannelListBlackjack.emplace_back();
  // The values are unsorted and contain a 0, and neither may upset the split into chips.
  for (int64_t value : {100, 1000, 0, 500})
    channel.config.betChip.betChipInfos.emplace_back().value = value;
  pot.AddCoinInPotByValue(2'750);
  EXPECT_EQ(Heights(pot), "00000000");  // in no room

  Ref<SceneObject> hidden = SceneObject::Create("Table");
  hidden->SetActive(false);
  Ref<BlackjackGameSceneRoot> table = hidden->AddComponent<BlackjackGameSceneRoot>();
  table->Data.bljRoomInfo = Kavrin::BlackJack::RoomInfo();
  Managers::Context().SceneRoot = table;
  // 2'750 becomes two chips of 1000, one of 500 and two of 100. The 500 lies on the stack of the
  // hundreds, which makes three there, and the last 50 is less than the smallest chip and is not
  // shown.
  pot.AddCoinInPotByValue(2'750);
  EXPECT_EQ(Heights(pot), "00320000");
}

TEST(CardShoe, TheCutCardMovesStandsOutAndIsGone) {
  TestApp app;
  DealingShou& shoe = app.Open<DealingShou>();
  // Of 312 cards, 46 left still shows the moving card, exactly 45 the standing one, and 44
  // neither. A count of -1 is treated like a shoe before its cut card.
  for (auto [remain, moves, stands] :
       {std::tuple{46, true, false}, {-1, true, false}, {45, false, true}, {44, false, false}}) {
    shoe.SetShou(remain, 312);
    EXPECT_EQ(shoe.Image_dealingycard2->IsActiveSelf(), moves) << remain;
    EXPECT_EQ(shoe.Image_dealingycard->IsActiveSelf(), stands) << remain;
  }
  Endcarddec& tray = app.Open<Endcarddec>();
  tray.SetCardStack(0);
  EXPECT_FALSE(tray.object->IsActive());
  // 155 cards and the added one make 156, half of 312, so the animation of the pile has to come to
  // rest at 0.5.
  tray.SetCardStack(155);
  tray.AddCard();
  app.Run(1);
  EXPECT_NEAR(tray.rootAni->CurrentState().normalizedTime, 0.5, 1e-6);
}

TEST(TableButtons, AFingerThatLeavesDoesNotClick) {
  TestApp app;
  Ref<SceneObject> canvas = SceneObject::Create("Canvas");
  canvas->AddComponent<Canvas>();
  GDUIButton& button = app.Open<GDUIButton>("GDUIButton", canvas);
  int clicks = 0;
  button.EventFuncction.Add([&] { ++clicks; });
  app.Step();
  app.Press(button);
  EXPECT_EQ(clicks, 1);

  ASSERT_TRUE(Hold(button));
  // The position has to be read before the finger moves away. Coming back to it before the release
  // does not revive the click, and a disabled button does not count one either.
  Vec2 middle = Pointer::Current().Event().position;
  Pointer::Current().Move({1, 1});
  Pointer::Current().Move(middle);
  Pointer::Current().Up();
  button.SetButtonEnable(false);
  engine::Press(button);
  EXPECT_EQ(clicks, 1);

  GDUIToggleButton& toggle = app.Open<GDUIToggleButton>("GDUIToggleButton", canvas);
  bool wasOn = false;
  // The handler reads the state itself, which shows that the toggle switches before it raises its
  // event.
  toggle.EventFuncction.Add([&] { wasOn = toggle.IsOn(); });
  // An unrelated movement runs during the press, because the toggle's own animation must not stop
  // the tweens of other objects.
  Tween card = Tween::MoveX(SceneObject::Create("Card"), 100, 1);
  app.Step();
  app.Press(toggle);
  EXPECT_TRUE(wasOn);
  EXPECT_TRUE(card.IsActive());

  ASSERT_TRUE(Hold(toggle));
  Pointer::Current().Move({1, 1});
  Pointer::Current().Up();
  EXPECT_TRUE(toggle.IsOn());
}

TEST(SlidingPanel, ComesFromItsSideAndIsInactiveWhenHidden) {
  TestApp app;
  Ref<SceneObject> object = SceneObject::Create("Panel");
  object->SetSize({200, 80});
  object->SetLocalPosition({10, 20, 0});
  ShowHideScript& panel = *object->AddComponent<ShowHideScript>();
  // The panel is 80 high and rests at y 20, so coming from below it starts at 20 - 80 = -60. A
  // second Show on a visible panel leaves it at 20 and does not start over.
  panel.showType = ShowHideScript::ShowType::Type_BottomToTop;
  panel.Hide();
  app.Run(0.2);
  EXPECT_FALSE(object->IsActive());
  panel.Show();
  EXPECT_EQ(object->LocalPosition().y, -60);
  app.Run(0.2);
  panel.Show();
  EXPECT_EQ(object->LocalPosition().y, 20);
}

TEST(SeatEffects, GoldShowsItsFractionWhileItIsSmall) {
  TestApp app;
  eft_goldget& effect = app.Open<eft_goldget>();
  // The fraction 50 is shown as 05, as thousandths cut to two digits. At 12345 the fraction is
  // dropped altogether. The effect switches its own object off when it ends, and the next SetGold
  // switches it on again.
  effect.SetGold(1234, 50, 1);
  EXPECT_EQ(
      effect.Text_getgold->text,
      "<size=17><color=#f7c53e>1,234.</color></size><size=15><color=#b47b17>05</color></size>");
  EXPECT_FALSE(effect.Evt_Goldn->object->IsActive());
  EXPECT_TRUE(app.Until([&] { return !effect.object->IsActive(); }, 1));
  effect.SetGold(12345, 500, 2);
  EXPECT_EQ(effect.Text_getgold->text, "12,345");
  EXPECT_TRUE(effect.Evt_Goldn->object->IsActive());
  EXPECT_TRUE(app.Until([&] { return !effect.object->IsActive(); }, 1));
}

TEST(SeatEffects, TheGoldBankIsFullAtItsLimit) {
  TestApp app;
  MyInfo::Instance().userInfo_client.members_limitGoldBank = 1000;
  GoldSavingFull& badge = app.Open<GoldSavingFull>();
  badge.Init(GAME_CODE_TAISAI);
  EXPECT_FALSE(badge.ImgGoldSavingFullText->object->IsActive());  // some tables never ask
  // The limit itself already counts as full: 999 keeps the width of 21, while 1000 doubles it to
  // 42 to make room for the text.
  for (auto [gold, width] : {std::pair{999, 21}, {1000, 42}}) {
    badge.CheckBankOverIcon(gold, 21);
    app.Run(0.8);
    EXPECT_EQ(badge.layoutElement->minWidth, width);
    EXPECT_EQ(badge.ImgGoldSavingFullText->object->IsActive(), gold == 1000);
  }
}

TEST(TableEmoticons, OneIsShownAtATimeAndAThrownOneRemovesItself) {
  TestApp app;
  Ref<SceneObject> bubble = SceneObject::Create("Bubble");
  for (EMOTICON kind : {EMOTICON::TYPE_OMG, EMOTICON::TYPE_SAD})
    SceneObject::Create("Item", bubble)->AddComponent<EmoticonItem>()->emoticon = kind;
  Emoticons& emoticons = *bubble->AddComponent<Emoticons>();
  emoticons.Show(EMOTICON::TYPE_OMG);
  emoticons.Show(EMOTICON::TYPE_SAD);
  EXPECT_FALSE(bubble->Child(0)->IsActive());
  EXPECT_TRUE(bubble->Child(1)->IsActive());

  // A Ref is kept instead of a plain reference, since it turns empty once the widget has destroyed
  // itself, and the last line waits for that.
  Ref<EmoticonWidget> widget = app.Open<EmoticonWidget>();
  widget->ThrowEmoticon({}, {100, 0, 0});
  app.Run(0.4);
  EXPECT_GT(widget->object->Position().x, 50);
  EXPECT_TRUE(app.Until([&] { return !widget; }, 1));
}

}  // namespace
}  // namespace client
