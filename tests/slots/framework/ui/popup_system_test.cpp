/*
 * Follows popup requests from Open to the last callback: by order, cached, in a sequence, delayed,
 * failing, from bundles or as objects that exist already. Open returns a request whose options are
 * chained on; as a rule the popup appears frames later, so the tests step the app before they look
 * for it. The callbacks write to heard, and the order of its entries is what many checks compare.
 * The second fixture builds on the first and shows the ready-made win, free spin and choice
 * popups, whose timers and buttons are then played through.
 */
#include "slots/framework/ui/popups/popup_system.h"

#include <gmock/gmock.h>

#include "engine/animation/animator.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/ui/popups/feature_popups.h"
#include "test_app.h"

namespace slots {
namespace {

using testing::ElementsAre;

class TryPopup : public PopupBackable {
  COMPONENT(TryPopup, PopupBackable)
};
FIELDS(TryPopup)
class OtherTryPopup : public TryPopup {
  COMPONENT(OtherTryPopup, TryPopup)
};
FIELDS(OtherTryPopup)
class TryIndicator : public BaseLoadingIndicator {
  COMPONENT(TryIndicator, BaseLoadingIndicator)
 public:
  void Show(bool) override {}
  // Answers at once, so that loading does not wait for an indicator to fade.
  void Hide(std::function<void()> onComplete) override { onComplete(); }
};
FIELDS(TryIndicator)

class PopupSystemTest : public testing::Test {
 protected:
  PopupSystemTest() {
    popups.Initialize("S_Popup", 1280, 720, ScreenMatchMode::Expand, 100, 0);
    // Goes into the same list as the callbacks of the popups, which lets a test see where between
    // them a sequence ends.
    popups.onSequeneceAllComplete.Add([this] { heard.push_back("sequence ends"); });
  }
  // Notes what becomes of it.
  template <class T = TryPopup>
  PopupObject<T> Open(std::string name, std::string_view path = T::StaticClass().name) {
    // The text is built and stored by value inside the callback, because the callback is called
    // long after name has gone out of scope.
    auto note = [this, name](const char* what) {
      return [this, text = name + " " + what] { heard.push_back(text); };
    };
    return popups.Open<T>(path)
        .OnOpen(note("opens"))
        .OnStartClosing(note("starts closing"))
        .OnClose(note("closes"))
        .OnError(note("fails"));
  }
  int OrderOf(Ref<Component> shown) {
    // A popup has no order of its own; it is read from the nearest canvas above it.
    return shown->object->GetComponentInParent<Canvas>()->sortingOrder;
  }
  Ref<Image> Dimmer() {
    return popups.object->Find("Root/BackgroundPanel/BackgroundPanel")->GetComponent<Image>();
  }

  TestApp app;
  // Fetched after app has been built, since members are initialised in the order of their
  // declaration.
  PopupSystem& popups = PopupSystem::Instance();
  std::vector<std::string> heard;
};

TEST_F(PopupSystemTest, PopupsLieByTheirOrderWithTheScreenDimmedBelowTheLast) {
  auto high = Open("high").SetOrder(10).SetBackgroundAlpha(0.8f);
  app.Step(3);
  // The orders are positions, not the values given to SetOrder: alone, the popup with order 10 is
  // at 0 and the dimmer directly below it at -1.
  EXPECT_EQ(OrderOf(high.GetPopup()), 0);
  EXPECT_EQ(OrderOf(Dimmer()), -1);
  auto low = Open("low").SetIgnoreCount(true);
  auto middle = Open("middle");
  app.Run(0.5);
  // The two without an order line up below the high one in the order of opening, and the dimmer
  // moves in directly under the topmost: 0, 1, 2, 3. It also takes the 0.8 of that popup.
  EXPECT_EQ(OrderOf(low.GetPopup()), 0);
  EXPECT_EQ(OrderOf(middle.GetPopup()), 1);
  EXPECT_EQ(OrderOf(Dimmer()), 2);
  EXPECT_EQ(OrderOf(high.GetPopup()), 3);
  EXPECT_FLOAT_EQ(Dimmer()->Alpha(), 0.8f);
  // Three are open, but low asked not to be counted.
  EXPECT_EQ(popups.Count(), 2);

  // The back button closes middle, the one opened last, although high lies above it.
  BackButtonSystem::Instance().Back();  // goes to the one that was shown last
  app.Step();
  EXPECT_THAT(heard, ElementsAre("high opens", "low opens", "middle opens", "middle starts closing",
                                 "middle closes"));
  popups.Clear(true, true);
  app.Run(0.5);
  EXPECT_EQ(popups.Count(), 0);
  EXPECT_FALSE(Dimmer()->object->IsActive());
  // The five entries are those from before Clear, which closes without calling the requests back.
  EXPECT_EQ(heard.size(), 5u);  // nobody was told
}

TEST_F(PopupSystemTest, ACachedOneIsShownAgainOnceTheFirstIsClosed) {
  auto first = Open("first").Cache();
  app.Step(3);
  // Both requests want the one cached object, so the second takes it over and ends the first: the
  // first hears that it closes, but not that it starts closing, and a routine waiting for it goes
  // on.
  auto second = Open("second").Cache();
  RoutineHandle waiting = Forget(first.WaitForClose());
  app.Step(4);
  EXPECT_FALSE(waiting);
  EXPECT_EQ(first.GetPopup(), second.GetPopup());
  second.GetPopup()->Close();
  app.Step();
  EXPECT_THAT(heard, ElementsAre("first opens", "first closes", "second opens",
                                 "second starts closing", "second closes"));
  // Closing leaves the object in the cache; it is destroyed only when the cache is emptied, after
  // which both requests lose it.
  EXPECT_TRUE(popups.ContainsCachedPopup("TryPopup"));
  popups.RemoveAllCachedPopups();
  app.Step();
  EXPECT_FALSE(first.GetPopup());
}

TEST_F(PopupSystemTest, ASequenceShowsOneAfterTheOther) {
  // Sequence without a number appends and a number is the place in the queue, so the order becomes
  // first, missing, a, b. beside is not part of the sequence and shows at the same time.
  auto a = Open("a").Sequence(), b = Open("b").Sequence(), first = Open("first").Sequence(0);
  auto missing = Open("missing", "TryNone").Sequence(1);
  auto beside = Open("beside");
  app.Step(10);
  EXPECT_TRUE(first.GetPopup() && beside.GetPopup());
  EXPECT_FALSE(a.GetPopup());
  // missing is not closed here: it fails on its own and must let the sequence go on to a.
  for (auto* each : {&first, &a, &b}) {
    each->GetPopup()->Close();
    app.Step(10);
  }
  std::erase_if(heard, [](const std::string& text) { return text.ends_with("opens"); });
  // The end of the sequence is announced when b starts closing, before b has closed.
  EXPECT_THAT(heard, ElementsAre("first starts closing", "first closes", "missing fails",
                                 "missing starts closing", "missing closes", "a starts closing",
                                 "a closes", "b starts closing", "sequence ends", "b closes"));
  EXPECT_TRUE(app.TookError("there is no template TryNone"));
}

TEST_F(PopupSystemTest, WhatGoesWrongWithOneDoesNotKeepTheNextFromShowing) {
  // Four ways to go wrong: there is no template, the template has no component of the requested
  // class, the popup closes itself while being initialised, and initialising throws.
  auto none = Open("none", "TryNone");
  auto wrong = Open<OtherTryPopup>("wrong", "TryPopup");
  auto closed = Open("closed").OnInitialize([](TryPopup& popup) { popup.Close(); });
  auto broken = Open("broken").OnInitialize([](TryPopup&) { throw std::runtime_error("broken"); });
  std::vector<RoutineHandle> waits;
  for (auto* each : {&none, &closed}) waits.push_back(Forget(each->WaitForClose()));
  waits.push_back(Forget(wrong.WaitForStartClosing()));
  // An action set later does not affect a routine that is waiting already.
  closed.OnClose([this] { heard.push_back("closed at once"); });
  app.Step(20);
  // Failing also runs through closing, so whoever waits for one of these requests is released.
  for (RoutineHandle wait : waits) EXPECT_FALSE(wait);
  EXPECT_TRUE(app.TookError("broken"));
  // The popup that closed itself never reports that it opens, while the one that threw is shown
  // all the same.
  EXPECT_THAT(heard, ElementsAre("none fails", "none starts closing", "none closes", "wrong fails",
                                 "wrong starts closing", "wrong closes", "closed starts closing",
                                 "closed at once", "broken opens"));
  EXPECT_TRUE(app.TookError("there is no template TryNone"));
}

TEST_F(PopupSystemTest, ADelayBlocksTheScreenUndimmed) {
  auto late = Open("late").SetDelay(2);
  app.Run(1.9);
  EXPECT_FALSE(late.GetPopup());
  // During the delay the dimmer already catches touches but is fully transparent; it gets its
  // usual 0.5 together with the popup.
  EXPECT_TRUE(Dimmer()->object->IsActive() && Dimmer()->raycastTarget);
  EXPECT_EQ(Dimmer()->Alpha(), 0);
  app.Run(0.5);
  EXPECT_TRUE(late.GetPopup());
  EXPECT_FLOAT_EQ(Dimmer()->Alpha(), 0.5f);
}

TEST_F(PopupSystemTest, ItClosesWhenItsAnimationHasEnded) {
  // The template itself is given the animator, so that the copy made by Open has it too.
  Ref<SceneObject> original = Content::Current().Template("TryPopup");
  auto animator = original->AddComponent<Animator>();
  auto player = original->AddComponent<PopupAnimator>();
  player->animator = animator;
  player->openAnimation = "";
  player->closeTrigger = "Out";
  player->closeAnimation = "Fade,Fall";
  auto controller = MakeAsset<AnimatorController>("Popup");
  // The trigger Out leads from Rest to Fall, which lasts half a second. Of the two names in
  // closeAnimation this controller has just Fall, and closing has to wait for that one.
  controller->Read("Rest | Out -> Fall\nFall length 0.5");
  animator->SetController(controller);

  auto shown = Open("it");
  app.Step(3);
  shown.GetPopup()->Close();
  app.Run(0.3);
  // The second call neither starts the animation again nor closes twice: the popup is gone 0.6
  // seconds after the first call. Only the notice that it starts closing comes a second time.
  shown.GetPopup()->Close();  // it is closing already
  EXPECT_TRUE(shown.GetPopup()->object->IsActive());
  app.Run(0.3);
  EXPECT_FALSE(shown.GetPopup());
  EXPECT_THAT(heard,
              ElementsAre("it opens", "it starts closing", "it starts closing", "it closes"));
}

TEST_F(PopupSystemTest, TheyComeFromBundlesByNameOrExistAlready) {
  auto& bundles = AssetBundleSystem::Instance();
  std::string file = engine::AssetBundle::MakeFile("slot_common");
  std::string path = files::DataFolder() + "/common";
  files::Write(path, file);
  constexpr const char* kName = "CommonFreeSpinPopup";
  auto indicator = SceneObject::Create("Busy")->AddComponent<TryIndicator>();
  popups.SetIndicator(indicator);

  // Nothing is registered under this bundle name yet, so the request gets no popup. Given the path
  // of the file as well, the next one loads the bundle itself.
  auto unknown = popups.Open<FreeSpinPopup>("slot_common", kName);
  app.Step(5);
  EXPECT_FALSE(unknown.GetPopup());
  auto loaded = popups.Open<FreeSpinPopup>("file://" + path, "slot_common", kName);
  app.Step();
  EXPECT_TRUE(popups.IsLoading());
  app.Step(10);
  EXPECT_FALSE(popups.IsLoading());
  EXPECT_TRUE(loaded.GetPopup());
  EXPECT_FALSE(bundles.IsLoadComplete("slot_common"));  // it was for this one alone

  // From here on the bundle is registered, and its name alone is enough.
  bundles.Register("slot_common", engine::AssetBundle::Open(file));
  std::vector<bool> kept;
  auto note = [&](bool isKept) { kept.push_back(isKept); };
  popups.AddCachedPopup<FreeSpinPopup>("slot_common", kName, note);
  popups.AddCachedPopupAsync<TryPopup>("TryPopup", note);
  popups.AddCachedPopupAsync<TryPopup>("TryPopup", note);  // at the same time
  popups.AddCachedPopup<TryPopup>("TryNone", note);
  app.Step(5);
  // Each of the four calls is answered once: the bundle popup and both simultaneous requests for
  // TryPopup with true, the missing template with false.
  EXPECT_EQ(std::ranges::count(kept, true), 3);
  EXPECT_EQ(kept.size(), 4u);
  EXPECT_FALSE(popups.IsCachedPopupOpen("TryPopup"));
  Open("cached").Cache();
  app.Step(3);
  EXPECT_TRUE(popups.IsCachedPopupOpen("TryPopup"));
  EXPECT_TRUE(popups.IsPeek<TryPopup>());
  EXPECT_FALSE(popups.IsPeek<FreeSpinPopup>());
  EXPECT_TRUE(app.TookError("there is no template TryNone"));
}

TEST_F(PopupSystemTest, OneThatExistsShowsAtOnceAndGoesWithItsRequest) {
  auto make = [] { return SceneObject::Create("Made")->AddComponent<TryPopup>(); };
  Ref<TryPopup> shown = make(), closed = make(), forgotten = make();
  popups.Open(shown);
  // An object that exists needs no loading, so it is below a canvas before any frame has passed.
  EXPECT_TRUE(shown->object->GetComponentInParent<Canvas>());
  app.Step(3);
  EXPECT_EQ(popups.Count(), 1);
  RoutineHandle waiting = Forget(popups.Open(closed).WaitForClose());
  // The request is still waiting to be shown; closing the popup now has to end the wait and remove
  // the object all the same.
  closed->Close();  // before its turn
  app.Step(3);
  EXPECT_FALSE(waiting);
  popups.Open(forgotten);
  // Takes with it the popup that is open and the one that has not been shown yet; their objects
  // are destroyed, not handed back.
  popups.Clear(true, true);
  app.Step();
  EXPECT_FALSE(shown || closed || forgotten);
}

// --- the popups of all machines

class SlotPopupsTest : public PopupSystemTest {
 protected:
  // Passed to Open directly, so these tests need no registered bundle.
  AssetBundle common{"slot_common",
                     engine::AssetBundle::Open(engine::AssetBundle::MakeFile("slot_common"))};
  // Shows a copy of the common one.
  template <class T>
  T& Show(std::string_view name, std::function<void(T&)> initialize) {
    // Caching keeps the object alive after it closes. The tests rely on it: they read the returned
    // reference after closing, and a second Show of the same name gives them the same object
    // again.
    auto popup = popups.Open<T>(&common, name).Cache().OnInitialize(std::move(initialize));
    app.Step(3);
    return *popup.GetPopup();
  }
};

TEST_F(SlotPopupsTest, BigWinsCountUpUntilTheyAreConfirmedOrOver) {
  int shares = 0;
  auto& popup = Show<BigWinPopup>("CommonBigWinPopup", [&](BigWinPopup& it) {
    it.Initialize(1000, false, [&] { ++shares; }, true, WinSoundInfo{.duration = 2});
  });
  EXPECT_EQ(Device::Current().vibrations, 1);
  app.Press(popup.confirm);  // too early
  app.Run(1);
  // Half of the sound's 2 seconds have passed, so about half of the 1,000 is shown.
  EXPECT_NEAR(static_cast<double>(GetNumber(popup.coinsText->text)), 500, 60);
  // Sharing ends the counting at the full amount but leaves the popup open; confirming, which did
  // nothing at the start, closes it now.
  app.Press(popup.share);
  EXPECT_EQ(popup.coinsText->text->text, "1,000");
  EXPECT_EQ(shares, 1);
  app.Press(popup.confirm);
  EXPECT_EQ(popups.Count(), 0);

  // The next win has no sound of its own: it lasts as long as the template says.
  Show<BigWinPopup>("CommonBigWinPopup",
                    [](BigWinPopup& it) { it.Initialize(1000, true, {}, false, {}); });
  EXPECT_FALSE(popup.share->object->IsActive());
  // About 500 after 2.5 seconds means that this count takes 5. The popup is still there after 7.8
  // seconds and gone after 8.1, so it stays for about three more once the count has ended.
  app.Run(2.5);
  EXPECT_NEAR(static_cast<double>(GetNumber(popup.coinsText->text)), 500, 60);
  app.Run(5.3);
  EXPECT_EQ(popups.Count(), 1);
  app.Run(0.3);
  EXPECT_EQ(popups.Count(), 0);
}

TEST_F(SlotPopupsTest, FreeSpinsShowTheirNumber) {
  auto& popup = Show<FreeSpinPopup>(
      "CommonFreeSpinPopup", [](FreeSpinPopup& it) { it.Initialize(12, true, false, true); });
  EXPECT_EQ(popup.freeSpinCountText->text, "12");
  app.Run(5.2);  // its own time
  EXPECT_EQ(popups.Count(), 0);

  // Switches the same cached popup to one text object per character. Four are provided for the
  // three characters of "+12"; the spare one is inactive and is left out of the row.
  popup.freeSpinTextType = FreeSpinPopup::FreeSpinTextType::TextList;
  popup.firstCalibrations = {{"+", 5}};
  for (int i = 0; i < 4; ++i)
    popup.freespinTextList.push_back(
        SceneObject::Create("digit", popup.freespinTextRoot)->AddComponent<Text>());
  Show<FreeSpinPopup>("CommonFreeSpinPopup",
                      [](FreeSpinPopup& it) { it.Initialize(12, false, false, true); });
  std::string row;
  for (const Ref<Text>& text : popup.freespinTextList)
    if (text->object->IsActive()) {
      Vec3 place = text->object->LocalPosition();
      row += Format("{0} {1} {2}, ", text->text, place.x, place.y);
    }
  // Placed 100 apart around the middle, three characters would be at -100, 0 and 100. The
  // correction of 5 for a leading + moves the whole row to -95, 5 and 105. Each character is 10
  // higher than the one before.
  EXPECT_EQ(row, "+ -95 0, 1 5 10, 2 105 20, ");
  // This time Initialize was called with false, so even ten seconds do not close the popup and the
  // button is needed.
  app.Run(10);
  app.Press(popup.start);
  EXPECT_EQ(popups.Count(), 0);
}

TEST_F(SlotPopupsTest, AResultIsShownInFullWhenItIsConfirmed) {
  auto& popup = Show<ResultWinPopup>("CommonResultWinPopup",
                                     [](ResultWinPopup& it) { it.Initialize(1234500, false, {}); });
  EXPECT_LT(GetNumber(popup.coinsText), 1234500);
  // One press does both: it sets the full amount and closes, without waiting for the count.
  app.Press(popup.confirm);
  EXPECT_EQ(popup.coinsText->text, "1,234,500");
  EXPECT_EQ(popups.Count(), 0);
}

TEST_F(SlotPopupsTest, AChoiceIsMadeOnceAndToldWhenItCloses) {
  auto choice = SceneObject::Create("Choice")->AddComponent<ChoicePopup>();
  choice->object->AddComponent<PopupAutoCloser>()->type =
      PopupAutoCloser::PopupClosingType::External;
  for (int i = 0; i < 3; ++i)
    choice->choices.push_back(SceneObject::Create("card", choice->object)->AddComponent<Button>());
  choice->selectedIndex = 2;
  std::vector<int> clicked, selected;
  choice->onChoiceClicked.Add([&](Ref<Button>, int index) { clicked.push_back(index); });
  // Can be called again on the same object: each call starts a new round with its own time limit
  // and an open choice.
  auto begin = [&] { choice->Initialize([&](int i) { selected.push_back(i); }, true, false); };

  begin();
  // Nobody chooses within ten seconds, so the card at selectedIndex is taken.
  app.Run(10.1);
  EXPECT_THAT(clicked, ElementsAre(2));  // the default
  begin();
  app.Press(choice->choices[0]);
  // The first press settles the round, so the second card is not even reported as clicked.
  app.Press(choice->choices[1]);
  EXPECT_THAT(clicked, ElementsAre(2, 0));
  // A click alone tells nothing to the callback given to Initialize. The first round was never
  // closed, so its 2 is not reported later either, and closing the second yields just 0.
  EXPECT_TRUE(selected.empty());
  choice->Close();
  EXPECT_THAT(selected, ElementsAre(0));
}

}  // namespace
}  // namespace slots
