/*
 * Tests components that react when a symbol changes its value or look, or when symbols land on a
 * reel. The first tests use SymbolRig, a lone symbol on which components are added and filled in
 * before Start activates it. The later ones spin a whole machine with chosen symbols. Most
 * listeners write what they hear into a string, so one comparison covers which events came and in
 * what order.
 */
#include "slots/framework/reels/symbols/coin_visual.h"

#include "engine/ui/text_mesh.h"
#include "slots/framework/reels/effects/reel_effect_symbol_trigger.h"
#include "slots/framework/reels/symbols/symbol_triggers.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

using enum SymbolVisualType;

struct SymbolRig {
  // Declared first, so it exists before the template is made and outlives the reference to it.
  TestApp app;
  Ref<Symbol> symbol = MakeSymbolTemplate({}, {Idle, Hit, Appear});

  template <class T>
  Ref<T> Add() {
    return symbol->object->AddComponent<T>();
  }
  Ref<SceneObject> Child(std::string name) { return SceneObject::Create(name, symbol->object); }
  void Start() { symbol->object->SetActive(true); }
};

TEST(CoinVisualTest, ShowsTheValueOfItsSymbol) {
  SymbolRig rig;
  Ref<CoinVisual> coin = rig.Add<CoinVisual>();
  coin->grand = rig.Child("grand");
  coin->major = rig.Child("major");
  coin->coinTextType = CoinVisual::CoinTextType::Multiple;
  for (const char* name : {"text0", "text1"})
    coin->multipleCoinText.items.push_back(rig.Child(name)->AddComponent<TextMesh>());
  rig.Start();
  // Strings together the names of the active children, leaving out the Idle object. Two of them
  // shown at once would give a longer name and fail the comparison.
  auto shown = [&] {
    std::string names;
    for (SceneObject* child : rig.symbol->object->Children())
      if (child->IsActiveSelf() && !rig.symbol->FindVisualGroup(Idle)->elements.empty())
        if (child->name != "Idle") names += child->name;
    return names;
  };
  EXPECT_EQ(shown(), "");
  // Names are matched exactly: "major" shows the object of that name, while "Major" is treated as
  // text and appears in text0. An empty value hides what the one before it showed.
  for (const auto& [value, what] : {std::pair("major", "major"), std::pair("Major", "text0"),
                                    std::pair("grand", "grand"), std::pair("", "")}) {
    rig.symbol->SetValue(value);
    EXPECT_EQ(shown(), what);
  }
  // Later values go to the second text, and the first must stay hidden.
  coin->ChangeCoinText(1);
  rig.symbol->SetValue("1.5K");
  EXPECT_EQ(shown(), "text1");
  EXPECT_EQ(coin->GetCoinText()->text, "1.5K");
  coin->ChangeVisualColor({1, 0, 0, 1});
  EXPECT_EQ(coin->coinText->color, (Color{1, 0, 0, 1}));
}

TEST(CoinVisualTest, IsDrawnInFrontWhileItIsHit) {
  SymbolRig rig;
  Ref<CoinVisual> coin = rig.Add<CoinVisual>();
  coin->sortingGroup = rig.Add<SortingGroup>();
  coin->idleOrder = 3;
  coin->hitOrder = 8;
  rig.Start();
  // Appear is drawn at hitOrder too. Idle comes between the two so that the last 8 has to be set
  // anew and cannot be left over from Hit.
  for (const auto& [visual, order] :
       {std::pair(Hit, 8), std::pair(Idle, 3), std::pair(Appear, 8)}) {
    rig.symbol->SetVisual(visual);
    EXPECT_EQ(coin->sortingGroup->sortingOrder, order);
  }
}

TEST(SymbolTriggerTest, LooksTriggerAndCancel) {
  SymbolRig rig;
  // Gives Hit a second element, so that visual index 1 exists for the second action.
  rig.symbol->FindVisualGroup(Hit)->elements.push_back({.gameObject = rig.Child("Hit 1")});
  Ref<SymbolVisualTrigger> trigger = rig.Add<SymbolVisualTrigger>();
  std::string heard;
  trigger->actions = {{.visualType = Hit}, {.visualType = Hit, .visualIndex = 1}};
  // The listeners are added after the actions are assigned, since the assignment replaces the
  // whole list. They copy i, which ends with its loop pass, but refer to heard, which outlives
  // them.
  for (size_t i : {0u, 1u}) {
    trigger->actions[i].OnTrigger.Add([&heard, i] { heard += Format("+{0}", i); });
    trigger->actions[i].OnCancel.Add([&heard, i] { heard += Format("-{0}", i); });
  }
  rig.Start();
  auto show = [&](SymbolVisualType visual, int index) {
    heard.clear();
    rig.symbol->SetVisual(visual, index);
    return heard;
  };
  EXPECT_EQ(show(Hit, 1), "+1");
  // Another index of the same look counts as a change, and the old action is cancelled before the
  // new one triggers.
  EXPECT_EQ(show(Hit, 0), "-1+0");
  EXPECT_EQ(show(Idle, 0), "-0");
  // The action of Hit was already cancelled by Idle, so nothing is left to cancel.
  EXPECT_EQ(show(Appear, 0), "");
  trigger->SetEnabled(false);
  EXPECT_EQ(show(Hit, 0), "");
}

TEST(SymbolTriggerTest, RunsOfSymbolsOnAReel) {
  SlotRig<> rig;
  auto object = SceneObject::Create("Trigger", rig->object);
  auto trigger = object->AddComponent<SymbolsAppearedTrigger>();
  trigger->targetSymbolChunk = "4,5";
  std::string heard;
  trigger->onSymbolsAppeared.Add([&](int column) { heard += std::to_string(column); });
  rig.Enter();
  // The chunk has to stand in adjacent cells, read from the bottom up, whereas syms lists the top
  // row first. Column 0 reads 4, 5, 1 and column 1 reads 1, 4, 5, so both count. Column 2 reads 1,
  // 5, 4, the wrong way round, and in column 3 a 1 parts the two.
  rig.Spin(R"({"syms":[1,5,4,5,1, 5,4,5,1,5, 4,1,1,4,4]})");
  EXPECT_EQ(heard, "014");
}

// Symbols that count get a look, in the reel modes for which it is meant.
TEST(SymbolTriggerTest, CountedSymbolsChangeTheirLook) {
  SlotRig<> rig;
  auto object = SceneObject::Create("Effect", rig->object);
  object->SetActive(false);
  auto effect = object->AddComponent<ReelEffect>();
  auto prefab = SceneObject::Create("Prefab", rig->object);
  // All columns and rows are enabled and paylines do not matter, so the reel mode alone makes the
  // difference between the two spins.
  effect->presets = {{.prefab = prefab,
                      .duration = 0,
                      .startCount = 3,
                      .overPaylineOnly = false,
                      .triggerSymbols = {{"5"}},
                      .enabledColumns = {1, 1, 1, 1, 1},
                      .enabledRows = {1, 1, 1}}};
  object->AddComponent<ReelEffectSymbolTrigger>();
  auto changer = object->AddComponent<ReelSymbolVisualChanger>();
  changer->targetSymbolID = "5";
  changer->reelModeTarget = ReelSymbolVisualChanger::ReelModeTarget::Free;
  std::string heard;
  changer->OnExecuteEvent.Add([&](const ReelEffect::TriggeredInfo& info) {
    heard += std::to_string(info.symbolInfo.column);
  });
  // Activated once the preset and the listeners are in place.
  object->SetActive(true);
  rig.Enter();
  auto spin = [&](ReelMode mode) {
    heard.clear();
    rig->OnChangeReelMode(mode);
    rig.Spin(R"({"syms":[5,1,5,1,1, 2,2,2,2,2, 3,3,3,3,3]})");
    return heard;
  };
  EXPECT_EQ(spin(ReelMode::Regular), "");
  // A respin within free spins counts as Free. The two 5s, in columns 0 and 2, are reported one by
  // one although startCount is 3.
  EXPECT_EQ(spin(ReelMode::RespinOnFree), "02");
}

}  // namespace
}  // namespace slots
