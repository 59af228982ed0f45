/*
 * Runs whole spins on a test machine and checks on which reels an effect shows, how long it holds
 * them back and how it ends. EffectRig turns a grid of cells into a spin answer; the effect puts
 * copies of the preset's prefab on show, and each copy's TestElement writes to the shared text in
 * Heard. Spin clears that text first and returns it at the end, so "2 2+ 3 3- " means shown on
 * reel 2 and ended with success, then shown on reel 3 and ended without. Presets must be changed
 * before Enter, which hands the effect a copy.
 */
#include "slots/framework/reels/effects/reel_effect.h"

#include "engine/animation/animator.h"
#include "engine/animation/skeleton.h"
#include "engine/ui/particle_system.h"
#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/reels/effects/reel_effect_element.h"
#include "slots/framework/reels/effects/reel_effect_symbol_trigger.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

// The effect makes the elements during a spin, so a test has no pointer to them and collects what
// they say in one shared text.
struct Heard {
  std::string text;
  template <class... Values>
  static void Add(std::string_view form, const Values&... values) {
    // Each entry ends with a space, so the expected strings end with one too.
    RunState<Heard>().text += Format(form, values...) + " ";
  }
};

// On the effects: notes the reel that they show on, and how that ended.
class TestElement : public Component, public IReelEffectElement {
  COMPONENT(TestElement, Component)
 public:
  // Kept from the showing, because OnHideEffect is not told the reel.
  int reel = 0;
  void OnShowEffect(Ref<SceneObject>, int, int reelIndex) override {
    reel = reelIndex;
    Heard::Add("{0}", reel);
  }
  void OnHideEffect(Ref<SceneObject>, float, bool isSuccess) override {
    Heard::Add(isSuccess ? "{0}+" : "{0}-", reel);
  }
};
FIELDS(TestElement)

// An anticipation that counts symbol 5, and needs three of it.
struct EffectRig {
  SlotRig<> rig;
  Ref<ReelEffect> effect;
  // With one count per symbol and a goal of three, two landed symbols are enough for the next reel
  // to show the effect.
  ReelEffectPreset preset{.duration = 0.5f,
                          .hideDelay = 0.1f,
                          .startCount = 3,
                          .overPaylineOnly = false,
                          .triggerSymbols = {{"5"}},
                          .enabledColumns = {1, 1, 1, 1, 1},
                          .enabledRows = {1, 1, 1}};

  EffectRig() {
    // The prefab hangs under the machine and not under the effect, so a search through the
    // effect's children finds shown copies only. It stays inactive so that it is not on show
    // itself.
    preset.prefab = SceneObject::Create("Effect", rig->object);
    preset.prefab->AddComponent<TestElement>();
    preset.prefab->SetActive(false);
    effect = SceneObject::Create("ReelEffect", rig->object)->AddComponent<ReelEffect>();
  }
  void Enter() {
    // Presets that a test has set itself are kept. Otherwise the preset is copied here, with the
    // changes made to it since the constructor, and later changes to rig.preset no longer reach
    // the effect.
    if (effect->presets.empty()) effect->presets = {preset};
    rig.Enter();
  }
  // Cells from the top left.
  std::string Spin(std::string_view cells) {
    RunState<Heard>().text.clear();
    std::string syms;
    // Spaces only part the rows for the reader. "11111 55511 11111" becomes fifteen ids, the top
    // row first, with symbol 5 in the middle row of reels 0 to 2.
    for (char cell : cells)
      if (cell != ' ') syms += (syms.empty() ? "" : ",") + std::string(1, cell);
    // Format fills {0} and leaves the braces of the JSON as they are.
    rig.Spin(Format(R"({"syms":[{0}]})", syms));
    // The last effect hides only after hideDelay, 0.1 seconds here, so time must go on a little or
    // its ending would be missed.
    rig.app.Run(0.3);
    return RunState<Heard>().text;
  }
};

TEST(ReelEffectTest, MayBeSwitchedOffBeforeItHasStarted) {
  EffectRig rig;
  rig.preset.oncePerColumn = false;
  rig.preset.triggerSymbols = {{"5", 2}};
  rig.preset.enabledColumns = {1, 1, 1, 0, 1};
  rig.effect->presets = {rig.preset};
  rig.effect->Disable(0);
  rig.Enter();
  EXPECT_EQ(rig.Spin("11111 55511 11111"), "");
  // Three cells of reel 2 can hold the symbol. The 12 fits the enabled reels from 2 on, which are
  // 2 and 4: two reels of three cells, at two counts per symbol. Both answers are given although
  // the preset is switched off.
  EXPECT_EQ(rig.effect->CountsCanAppear(0, 2), 3);
  EXPECT_EQ(rig.effect->RemainingCountsCanAppear(0, 2), 12);
}

// In "reached", reels 0 and 1 bring two counts, so reel 2 shows the effect and its own 5 makes
// three: "2+". Reels 3 and 4 still show it but add no 5, so they end with "-". In "in a row", the
// gap on reel 2 breaks the chain, and the symbols on reels 3 and 4 no longer help.
TEST(ReelEffectTest, ShowsWhileTheGoalCanBeReached) {
  struct Case {
    const char *name, *cells, *heard;
    // The default leaves the preset alone, so a case without a change tests the rig's own preset.
    std::function<void(ReelEffectPreset&)> change = [](ReelEffectPreset&) {};
  } cases[] = {
      {"reached", "11111 55511 11111", "2 2+ 3 3- 4 4- "},
      {"missed", "51111 15111 11111", "2 2- 3 3- 4 4- "},
      {"one", "51111 11111 11111", ""},
      {"in a row", "55155 11111 11111", "2 2- ", [](auto& preset) { preset.appearInaRow = true; }},
      {"two in a column", "51111 51111 11111", ""},
      {"each of a column", "51111 51111 11111", "1 1- 2 2- 3 3- 4 4- ",
       [](auto& preset) { preset.oncePerColumn = false; }},
      {"worth two", "51111 11111 11111", "1 1- 2 2- 3 3- 4 4- ",
       [](auto& preset) { preset.triggerSymbols = {{"4", 1}, {"5", 2}}; }},
      {"from one on", "51111 11111 11111", "1 1- 2 2- 3 3- ",
       [](auto& preset) {
         // One count is now enough to show, but the goal must still be in reach. On reel 3 one
         // count and two open reels can make three; on reel 4 only two are possible, so nothing
         // shows there.
         preset.useMinCount = true;
         preset.minCount = 1;
       }},
      {"on no line", "55511 11111 51111", "", [](auto& preset) { preset.overPaylineOnly = true; }},
      {"on a line", "11111 55511 11111", "2 2+ 3 3- 4 4- ",
       [](auto& preset) { preset.overPaylineOnly = true; }},
      {"in rows that count", "55511 11111 15511", "",
       [](auto& preset) { preset.enabledRows = {0, 1, 0}; }},
      {"in columns that count", "55511 11111 11111", "4 4- ",
       [](auto& preset) { preset.enabledColumns = {1, 1, 0, 0, 1}; }},
      {"hidden at once", "55511 11111 11111", "2 3 4 ", [](auto& preset) { preset.hideDelay = 0; }},
      {"no time", "55511 11111 11111", "", [](auto& preset) { preset.duration = 0; }},
  };
  // Columns that are off neither count nor show: with 2 and 3 off, reels 0 and 1 give two counts
  // and the effect waits until reel 4. A hideDelay of 0 takes the effect away without a call to
  // OnHideEffect, hence "2 3 4 " with no endings.
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    EffectRig rig;
    each.change(rig.preset);
    rig.Enter();
    EXPECT_EQ(rig.Spin(each.cells), each.heard);
    EXPECT_EQ(rig.Spin(each.cells), each.heard);  // counts begin anew
    // A hidden effect must not remain as a visible child, not even where its element heard no
    // ending.
    EXPECT_EQ(rig.effect->object->GetComponentsInChildren<TestElement>().size(), 0);
  }
}

TEST(ReelEffectTest, KindsOfBehaviour) {
  const char* const cells = "55511 11111 11111";
  // LAST shows on the final reel only, ALWAYS on each reel whatever has landed, and NONE on no
  // reel by itself.
  for (const auto& [type, heard] : {std::pair(ReelEffectType::LAST, "4 4- "),
                                    std::pair(ReelEffectType::ALWAYS, "0 0- 1 1- 2 2+ 3 3- 4 4- "),
                                    std::pair(ReelEffectType::NONE, "")}) {
    SCOPED_TRACE(EnumName(type));
    EffectRig rig;
    rig.effect->type = type;
    rig.Enter();
    if (type == ReelEffectType::ALWAYS) {  // counts nothing, so that none succeeds by itself
      rig.effect->SetExternalJudgeEffectSuccess(
          [](const ReelEffect::ActivatedEffect& effect) { return effect.ReelIndex == 2; });
    }
    EXPECT_EQ(rig.Spin(cells), heard);
    if (type != ReelEffectType::NONE) continue;
    // Without a duration the request is refused. With one second it is accepted, and as Spin first
    // clears the text, the "3 " must come from the spin and not from the call.
    EXPECT_FALSE(rig.effect->ShowWithDuration(0, 3, 0));
    rig.effect->ShowWithDuration(0, 3, 1);
    EXPECT_EQ(rig.Spin(cells), "3 ");  // it stays until the machine hides it
    rig.effect->HideAll(true);
    EXPECT_EQ(rig.effect->object->GetComponentsInChildren<TestElement>().size(), 0);
  }
}

TEST(ReelEffectTest, ReelsSpinLongerByThePresetsDuration) {
  using enum ReelEffectDurationType;
  struct Case {
    ReelEffectDurationType type;
    std::vector<float> seconds;  // of reels 2 to 4
  } cases[] = {{Default, {0.5f, 0.5f, 0.5f}},
               {Level, {1, 2, 3}},
               {Step, {4, 5, 5}},
               {Reel, {1.5f, 2.5f, 2.5f}}};
  for (const Case& each : cases) {
    SCOPED_TRACE(EnumName(each.type));
    EffectRig rig;
    rig.preset.durationType = each.type;
    // Level takes the first three entries in turn and never gets to the 9. Step has two entries,
    // so the third effect uses the last one again. Reel looks up the reel's own index: 1.5 for
    // reel 2, 2.5 for reel 3, and again 2.5 for reel 4, which has no entry.
    rig.preset.levelDuration = {1, 2, 3, 9};
    rig.preset.stepDuration = {4, 5};
    rig.preset.reelDuration = {9, 9, 1.5f, 2.5f};
    rig.Enter();
    std::vector<float> told;
    rig.effect->onReelEffectOccured.Add([&](float seconds) { told.push_back(seconds); });
    std::vector<double> landings;
    rig.rig->reelGroup->OnStateStart.Add([&](int, ReelState state, Ref<BaseReel>) {
      if (state == ReelState::Slowdown) landings.push_back(Clock::Game());
    });
    // Reels 0 to 3 hold a 5, so the count still grows while reels 2, 3 and 4 are waited for.
    rig.Spin("55551 11111 11111");
    EXPECT_EQ(told, each.seconds);
    ASSERT_EQ(landings.size(), 5);
    // The effect on reel i + 2 begins when the reel before it lands, so the gap between those two
    // landings is its duration.
    for (size_t i = 0; i < 3; ++i)
      EXPECT_NEAR(landings[i + 2] - landings[i + 1], each.seconds[i], 0.12);
  }
}

// Only the first effect since all reels stood still has that delay.
TEST(ReelEffectTest, EffectsAppearOverTheirReel) {
  for (ReelEffectParent parent : {ReelEffectParent::Default, ReelEffectParent::Reel}) {
    SCOPED_TRACE(EnumName(parent));
    EffectRig rig;
    rig.preset.parent = parent;
    rig.preset.hideDelay = 0;
    rig.preset.controlSibilingIndex = true;
    rig.preset.firstShowingDelay = 0.4f;
    rig.Enter();
    ReelGroup& reels = *rig.rig->reelGroup;
    // Each reel has its own x, and a y that the effect's object lacks, so a position tells both
    // the reel and the parent of an effect.
    for (int i = 0; i < 5; ++i) reels.GetReel(i)->object->SetPosition({static_cast<float>(i), 7});
    double landed = 0;
    reels.OnStateStart.Add([&](int, ReelState state, Ref<BaseReel>) {
      // Overwritten at each landing, so a delay is measured from the reel that landed last.
      if (state == ReelState::Slowdown) landed = Clock::Game();
    });
    std::vector<double> delays;
    rig.effect->onReelEffecAppear.Add([&](int, int column, Ref<BaseReel> reel) {
      delays.push_back(Clock::Game() - landed);
      bool isOnReel = parent == ReelEffectParent::Reel;
      Ref<SceneObject> parentObject = isOnReel ? reel->object : rig.effect->object;
      auto effect = parentObject->GetComponentInChildren<TestElement>();
      // Inside a lambda this leaves only the lambda, before delays or positions of a null effect
      // are read further down.
      ASSERT_TRUE(effect);
      // An effect under the reel takes its whole position. Under the effect's own object it
      // follows the reel in x only and stays at y 0.
      EXPECT_EQ(effect->object->Position(), (Vec3{static_cast<float>(column), isOnReel ? 7.f : 0}));
      if (isOnReel) EXPECT_EQ(effect->object->SiblingIndex(), 0);
    });
    rig.Spin("55511 11111 11111");
    // Also proves that the handler above has run, as its checks would otherwise pass unseen.
    ASSERT_EQ(delays.size(), 3);
    EXPECT_NEAR(delays[0], 0.4, 0.05);
    EXPECT_NEAR(delays[1], 0, 0.05);
    EXPECT_NEAR(delays[2], 0, 0.05);
  }
}

TEST(ReelEffectTest, StickySymbolsCountFromTheStart) {
  EffectRig rig;
  rig.effect->includeStickySymbols = true;
  rig.Enter();
  // Two sticky symbols give two counts before any reel lands, so even reel 0 shows the effect.
  // Reels 1 and 2 end with "-" because their sticky symbols are not counted a second time; the 5
  // on reel 4 is the third.
  for (int column : {1, 2}) rig.rig->reelGroup->GetReel(column)->AddStickyMainSymbol(0, "5");
  EXPECT_EQ(rig.Spin("11111 11115 11111"), "0 0- 1 1- 2 2- 3 3- 4 4+ ");
}

TEST(ReelEffectTest, AForcedStopShowsNothingMore) {
  EffectRig rig;
  rig.preset.duration = 20;
  rig.Enter();
  rig.rig->OnReelGroupStopSpin.Add([&] {
    // The machine is passed as a parameter, which the coroutine keeps in its frame. A capture
    // would live in the lambda, which is gone after this statement while the coroutine still
    // waits.
    Forget([](Ref<SlotMachine> machine) -> Routine {
      co_await Seconds(2);
      machine->ForceStop();
    }(rig.rig.machine));
  });
  double begin = Clock::Game();
  // Reel 2 does get a 5, but the forced stop ends the effect first, and so without success.
  EXPECT_EQ(rig.Spin("55511 11111 11111"), "2 2- ");
  // A single effect of 20 seconds would already go past this limit.
  EXPECT_LT(Clock::Game() - begin, 6);
}

TEST(ReelEffectTest, ColumnsAreSwitchedOffAndOn) {
  EffectRig rig;
  rig.Enter();
  const char* const cells = "55511 11111 11111";
  // The two calls add up: with 2 and 3 both off, reel 4 is the first that can show. EnableColumn
  // then opens them all.
  rig.effect->DisableColumn(0, {2});
  rig.effect->DisableColumn(0, {3});
  EXPECT_EQ(rig.Spin(cells), "4 4- ");
  rig.effect->EnableColumn(0);
  EXPECT_EQ(rig.Spin(cells), "2 2+ 3 3- 4 4- ");
  // Symbol 4 does not trigger this preset, so this call changes nothing. It is never undone, yet
  // the last spin shows on reel 2 again.
  rig.effect->DisableColumnBySimbolID("4", {2});
  rig.effect->DisableColumnBySimbolID("5", {2, 3, 4});
  EXPECT_EQ(rig.Spin(cells), "");
  rig.effect->EnableColumnBySymbolID("5");
  rig.effect->Disable(0);
  EXPECT_EQ(rig.Spin(cells), "");
  rig.effect->Enable(0);
  EXPECT_EQ(rig.Spin(cells), "2 2+ 3 3- 4 4- ");
}

TEST(ReelEffectTest, OneEffectOfATemplateIsVisible) {
  EffectRig rig;
  // Both presets share one prefab. Each has its element told, so every entry is heard twice, but
  // only one copy is found among the children.
  rig.effect->presets = {rig.preset, rig.preset};
  rig.Enter();
  std::vector<size_t> visible;
  rig.effect->onReelEffecAppear.Add([&](int, int, Ref<BaseReel>) {
    visible.push_back(rig.effect->object->GetComponentsInChildren<TestElement>().size());
  });
  EXPECT_EQ(rig.Spin("55111 11111 11111"), "2 2 2- 2- 3 3 3- 3- 4 4 4- 4- ");
  // Two presets on three reels make six calls.
  ASSERT_EQ(visible.size(), 6);
  EXPECT_EQ(visible[0], 1);
  EXPECT_EQ(visible[1], 1);
}

// --- what listens to it

TEST(ReelEffectTest, SymbolsThatCountAreTold) {
  struct Case {
    const char *cells, *heard;
    std::function<void(ReelEffectPreset&, ReelEffectSymbolTrigger&)> change = [](auto&, auto&) {};
  } cases[] = {
      {"11111 51111 51111", "0.0 0.1 x0.0 x0.1 "},
      {"51111 15111 11511", "0.2 1.1 2.0 "},
      {"55111 11111 11115", "0.2 1.2 x0.2 x1.2 ",
       [](auto& preset, auto&) { preset.appearInaRow = true; }},
      {"51111 14111 11511", "1.1 ",
       [](auto& preset, auto& trigger) {
         // Both ids count towards the goal of three, so nothing is cancelled, but the trigger
         // passes on only the 4 at reel 1.
         preset.triggerSymbols = {{"5"}, {"4"}};
         trigger.allowedID = true;
         trigger.id = "4";
       }},
  };
  // Rows are told from the bottom: a 5 in the top row of reel 0 is "0.2". When the goal can no
  // longer be reached, the symbols told so far are taken back together, as "x0.0 x0.1 " in the
  // first case. In the third, the gap on reel 2 cancels both symbols and the 5 on reel 4 is not
  // told at all.
  for (const Case& each : cases) {
    SCOPED_TRACE(each.cells);
    EffectRig rig;
    auto trigger = rig.effect->object->AddComponent<ReelEffectSymbolTrigger>();
    each.change(rig.preset, *trigger);
    trigger->onSymbolAppeared.Add([](const ReelEffect::TriggeredInfo& info) {
      Heard::Add("{0}.{1}", info.symbolInfo.column, info.symbolInfo.row);
    });
    trigger->onSymbolCanceled.Add([](const std::vector<ReelEffect::TriggeredInfo>& infos) {
      for (auto& info : infos) Heard::Add("x{0}.{1}", info.symbolInfo.column, info.symbolInfo.row);
    });
    // Symbols are counted and told even when no effect has time to show.
    rig.preset.duration = 0;
    rig.Enter();
    EXPECT_EQ(rig.Spin(each.cells), each.heard);
  }
}

class PresetSound : public SoundPlayer {
  COMPONENT(PresetSound, SoundPlayer)
 public:
  int played = 0;
  void Play() override { ++played; }
};
FIELDS(PresetSound)

TEST(ReelEffectTest, EffectsOfAPresetSound) {
  EffectRig rig;
  rig.effect->presets = {rig.preset, rig.preset};
  // Preset 1 needs four. After reel 1 it has two counts and is not shown yet; after reel 2 it has
  // three and shows on reels 3 and 4. Sounds for preset 0 would make three.
  rig.effect->presets[1].startCount = 4;
  auto player = rig.effect->object->AddComponent<ReelEffectSoundPlayer>();
  Ref<PresetSound> sound = rig.effect->object->AddComponent<PresetSound>();
  player->soundPlayer = sound;
  player->targetPresetIndex = 1;
  rig.Enter();
  rig.Spin("55511 11111 11111");
  EXPECT_EQ(sound->played, 2);  // on the last two reels
}

// Landed symbols play again and again while reels still spin.
TEST(ReelEffectTest, LandedSymbolsLoop) {
  EffectRig rig;
  // Long enough for many cycles of 0.2 seconds while the later reels still spin.
  rig.preset.duration = 3;
  Ref<SymbolPool> pool = MakeSymbolPool(
      rig.rig->object,
      MakeSymbolTemplate(rig.rig->object, {SymbolVisualType::Idle, SymbolVisualType::Hit}));
  for (BaseReel& reel : rig.rig->reelGroup->Reels()) reel.symbolPool = pool;
  auto object = SceneObject::Create("Loop", rig.rig->object);
  object->SetActive(false);
  auto loop = object->AddComponent<ReelEffectSymbolLoop>();
  loop->reelEffect = rig.effect;
  for (const char* id : {"5", "4"})
    loop->items.push_back({.targetSymbolID = id,
                           .waitAnimType = ReelEffectSymbolLoop::AnimationType::None,
                           .loopVisualType = SymbolVisualType::Hit,
                           .loopAnimCycle = 0.2f});
  object->SetActive(true);
  rig.Enter();
  std::string heard;
  rig.rig->reelGroup->OnSymbolVisualActivationEvent.Add(
      [&](int column, Ref<Symbol> symbol, SymbolVisualType visual, bool active) {
        // Only the switch to Hit is noted. It comes once for each symbol, however many cycles
        // follow.
        if (visual == SymbolVisualType::Hit && active)
          heard += Format("{0}.{1} ", column, symbol->id);
      });
  // The spin without a 4 must not keep the next one from having it.
  for (const auto& [cells, looped] : {std::pair("55111 11111 11111", "0.5 1.5 "),
                                      std::pair("55111 11111 14111", "0.5 1.5 1.4 ")}) {
    heard.clear();
    rig.Spin(cells);
    EXPECT_EQ(heard, looped);
    // Row 2 is the top one, which held the 5s, and row 0 the bottom one, which held the 4. The
    // loop must leave both idle.
    for (int column : {0, 1})
      for (int row : {0, 2})
        EXPECT_EQ(rig.rig->reelGroup->GetReel(column)->GetMainSymbol(row)->GetVisual().visualType,
                  SymbolVisualType::Idle);
  }
}

TEST(ReelEffectTest, ElementsPlayTheirEnds) {
  TestApp app;
  auto object = SceneObject::Create("Element");
  auto element = object->AddComponent<ReelEffectElement>();
  element->animator = object->AddComponent<Animator>();
  element->animatorReelIndexInt = "reel";
  element->animatorSuccessTrigger = "won";
  element->loopParticles = {
      SceneObject::Create("Particles", object)->AddComponent<ParticleSystem>()};
  element->OnShowEffect(object, 1, 3);
  EXPECT_EQ(element->animator->GetInteger("reel"), 3);
  EXPECT_TRUE(element->loopParticles[0]->IsPlaying());
  // With the failure trigger unnamed, neither trigger is set, but the particles stop all the same.
  element->OnHideEffect(object, 1, true);  // lacks one of the triggers
  EXPECT_FALSE(element->animator->GetBool("won"));
  EXPECT_FALSE(element->loopParticles[0]->IsPlaying());
  element->animatorFailureTrigger = "lost";
  element->OnHideEffect(object, 1, true);
  EXPECT_TRUE(element->animator->GetBool("won"));
  EXPECT_FALSE(element->animator->GetBool("lost"));

  element->elementType = ReelEffectElement::ElementType::Spine;
  element->skeletonAnimation = object->AddComponent<SkeletonAnimation>();
  element->skeletonAnimation->Initialize(true);
  element->spineFailure = "lost";
  Ref<SceneObject> more = SceneObject::Create("More", object);
  element->spineAdditionalSuccess = {more};
  // Showing must switch off what an earlier success has left on.
  element->OnShowEffect(object, 1, 3);
  EXPECT_FALSE(more->IsActive());
  // No animation is named for success, so none plays, while the additional objects still appear.
  element->OnHideEffect(object, 1, true);
  EXPECT_FALSE(element->skeletonAnimation->Current());
  EXPECT_TRUE(more->IsActive());
  element->OnHideEffect(object, 1, false);
  EXPECT_EQ(element->skeletonAnimation->Current()->animation, "lost");
}

}  // namespace
}  // namespace slots
