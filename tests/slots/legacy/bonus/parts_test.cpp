/*
 * Exercises the parts that older bonus games are built from: the wheel and its lights, the reels
 * of a lost spin, cell keys, and the items picked by the player. The wheel tests work on a whole
 * prefab and let time run until it rests, while the pick tests assemble small objects by hand with
 * just the components the code looks for. Results are read from the scene, such as the piece on
 * top, an animator's integer or a visible text.
 */
#include "engine/ui/collider.h"
#include "slots/legacy/bonus/picks/items.h"
#include "slots/legacy/bonus/spin/reels.h"
#include "slots/legacy/bonus/wheel/effects.h"
#include "slots/legacy/bonus/wheel/pieces.h"
#include "slots/legacy/bonus/wheel/rotator.h"
#include "slots/legacy/features/cells.h"
#include "test_app.h"
#include "zqlibs/text/ludra_text.h"
#include "zqlibs/text/score_text.h"

namespace client::legacy {
namespace {

// Each call creates another complete game, so two wheels can stand in one scene.
Ref<BaseWheelRotator> OpenWheel() {
  Ref<SceneObject> game = Instantiate(Content::Current().Load<SceneObject>("ClassicWheelBonus"));
  return game->GetComponentInChildren<BaseWheelRotator>();
}

// Goes by the angle the wheel really has and asks which piece lies there, so it does not depend on
// the score that was requested.
int64_t ScoreOnTop(const BaseWheelRotator& wheel) {
  return wheel.wheelPieceManager->PieceAt(wheel.WheelRotation())->Score;
}

TEST(LegacyWheel, EveryKindOfSpinRestsOnItsScore) {
  TestApp app;
  Ref<BaseWheelRotator> wheel = OpenWheel();
  // The extra second would expose a wheel that still drifts after IsRunning is cleared.
  // ASSERT_TRUE leaves only this lambda, so after a wait that fails the loops carry on.
  auto rest = [&] {
    ASSERT_TRUE(app.Until([&] { return !wheel->IsRunning; }));
    app.Run(1);
  };
  for (RotationDirection direction : {RotationDirection::LEFT, RotationDirection::RIGHT})
    for (bool other : {false, true})
      for (int64_t score : {2, 50, 8, 5}) {
        wheel->rotationDirection = direction;
        // 0 or 100 takes the luck out of the back event: it is ruled out in one half of the rounds
        // and certain in the other.
        wheel->backEventChance = other ? 100 : 0;
        wheel->StartRotate(score);
        rest();
        EXPECT_EQ(ScoreOnTop(*wheel), score);

        wheel->useSmoothStop = other;
        // Without a score the wheel has no goal yet; QuickStopRotation supplies it in mid-spin.
        wheel->StartRotate();
        app.Run(5.3);
        // A free spin runs on fixed steps of 0.005 seconds, 200 a second in place of 50. The step
        // belongs to the clock and not to the wheel, so it must be back at 0.02 once the wheel
        // rests.
        EXPECT_EQ(Clock::FixedDelta(), 0.005);
        wheel->QuickStopRotation(score);
        rest();
        EXPECT_EQ(ScoreOnTop(*wheel), score);
        EXPECT_EQ(Clock::FixedDelta(), 0.02);
      }
}

TEST(LegacyWheel, AGameHearsOnlyItsOwnWheel) {
  TestApp app;
  Ref<BaseWheelRotator> own = OpenWheel(), other = OpenWheel();
  int ends = 0;
  own->EndAction.Add([&] { ++ends; });
  // Were the end announced to all wheels alike, this spin would already count.
  other->StartRotate(2);
  app.Run(5);
  EXPECT_EQ(ends, 0);
  own->StartRotate(2);
  app.Run(5);
  EXPECT_EQ(ends, 1);
}

TEST(LegacyWheel, TheLedOfTheWinningPieceBlinks) {
  TestApp app;
  Ref<BaseWheelRotator> wheel = OpenWheel();
  wheel->backEventChance = 100;
  ClassicWheelNotices::Current().OnWheelStart.Raise();
  wheel->StartRotate(50);
  app.Run(5);
  // The award runs as a routine of its own; a tenth of a second later the light is caught partly
  // faded.
  Forget(FindInScene<WheelPieceLEDSoundManager>()->PlayOneShotAward());
  app.Run(0.1);
  for (const Ref<WheelPieceValue>& piece : wheel->wheelPieceManager->pieceValues) {
    const SpriteRenderer& led = *piece->object->GetComponentInChildren<SpriteRenderer>();
    // Lights of the other pieces must be off and keep their full alpha, so the blinking may touch
    // none but the pieces worth 50.
    EXPECT_EQ(led.IsEnabled(), piece->Score == 50) << piece->Index;
    EXPECT_EQ(led.color.a < 1, piece->Score == 50) << piece->Index;
  }
}

TEST(LegacySpinBonus, ALostSpinNeverShowsThreeAlike) {
  TestApp app;
  auto reels = SceneObject::Create("Reels")->AddComponent<SpinBonusGameRotateManager>();
  // One draw says little about a rule that chance could satisfy, hence the many repeats. Two alike
  // are allowed; the first set of three ends the test.
  for (int draw = 0; draw < 2000; ++draw) {
    const auto [first, second, third] = reels->GetFailReel();
    ASSERT_FALSE(first == second && second == third);
  }
}

TEST(LegacyCells, AClipNamesEachCellByItsDigits) {
  TestApp app;
  // All 90 cells go from key to float and back. The key must begin with a number, since std::stof
  // throws otherwise, and no two cells may share a value.
  for (int reel = 0; reel < 10; ++reel)
    for (int line = 0; line < 9; ++line)
      EXPECT_EQ(Cell::OfClipValue(std::stof(Cell{reel, line}.Key())), (Cell{reel, line}));
}

TEST(LegacyPickItems, ACardPlaysByItsScoreOnlyInFever) {
  TestApp app;
  Ref<SceneObject> item = SceneObject::Create("Card", SceneObject::Create("Board"));
  auto animator = item->AddComponent<Animator>();
  item->AddComponent<ButtonBase>();
  auto card = item->AddComponent<MultiStepVegas::AnimationInfo>();
  card->aniPlay = {{.playAnimator = animator, .playName = "open", .playCardGame = true}};
  card->aniTouch = {
      {.playAnimator = animator, .playName = "touch", .playMinInteger = 7, .playMaxInteger = 8}};
  Ref<SceneObject> collect = SceneObject::Create("Collect", item);
  collect->SetActive(false);
  card->touchCollectVisibleOn = {collect};
  // Preparing the card for touch also hides it; SetAniPlay brings it back.
  card->TouchInit(1);
  EXPECT_FALSE(item->IsActive());

  card->showScore = 3;
  card->SetAniPlay(false, 5);
  EXPECT_TRUE(item->IsActive());
  EXPECT_EQ(animator->GetInteger("open"), 5);
  // In fever the score itself, 3, goes to the animator and not the 5 passed in. Afterwards, with
  // no score and no fever, the number comes from the range, and the collect object appears.
  card->SetTouchAniPlay(true, true, 5);
  EXPECT_EQ(animator->GetInteger("touch"), 3);
  EXPECT_FALSE(collect->IsActive());
  card->showScore = 0;
  card->SetTouchAniPlay(false, true, 5);
  EXPECT_EQ(animator->GetInteger("touch"), 7);
  EXPECT_TRUE(collect->IsActive());
}

TEST(LegacyPickItems, AnItemRevealsItsScoreOnTheRightText) {
  TestApp app;
  Ref<SceneObject> board = SceneObject::Create("Board"), item = SceneObject::Create("Item", board);
  board->AddComponent<zq::CasinoTextConverter>();
  // Each text gets its own converter, set to shorten numbers with a symbol, as in 1500 to "1.5K".
  auto addText = [&] {
    auto text = SceneObject::Create("Text", item)->AddComponent<zq::zqLudraText>();
    auto converter = text->object->AddComponent<CasinoText>();
    converter->type = CasinoText::TextType::Num_Symbol;
    converter->optionNumSymbolCount = 3;
    return text;
  };
  item->AddComponent<Animator>();
  auto look = item->AddComponent<MultiStep::AniSprite>();
  look->ScoreText = {addText()};
  look->ScoreFailedText = {addText()};
  auto button = item->AddComponent<ButtonBase>();
  // The info is handed nothing but the item, so the animator, look and button must already be on
  // it when Init runs.
  MultiStep::AniInfo info{.GetGameObject = item};
  info.Init();
  info.TouchInit(2);
  // A press is reported to the item's parent, with the number given to TouchInit as a string.
  EXPECT_EQ(button->sendMessageTarget, board);
  EXPECT_EQ(button->sendMessageValue, "2");

  // A score of 0 reads "Collect", one in fever is a multiplier, "3X", and 1500 outside it is an
  // amount. An item left untouched reveals its score on the failed text.
  const std::tuple<int, bool, bool, const char*> cases[] = {
      {0, false, true, "Collect"}, {3, true, true, "3X"}, {1500, false, false, "1.5K"}};
  for (auto [score, isFever, isTouched, expected] : cases) {
    info.showScore = score;
    info.PlayTouchAni(isFever, isTouched);
    Ref<zq::zqLudraText> text = (isTouched ? look->ScoreText : look->ScoreFailedText)[0];
    EXPECT_TRUE(text->IsActive());
    EXPECT_EQ(text->Text(), expected);
  }
}

}  // namespace
}  // namespace client::legacy
