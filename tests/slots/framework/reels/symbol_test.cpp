/*
 * Tests how a symbol switches between its looks, and how a pool hands symbols out again. The
 * fixture holds a template with a group for each of four visual types. A test changes the template
 * first and then calls Make, since the copy takes its groups from it at that moment. SetVisual is
 * the way in for nearly everything here: substitutes, overlap, a delegate and a lock each change
 * what it switches on, while GetVisual may report something other than what Shown finds.
 */
#include "slots/framework/reels/symbols/symbol.h"

#include <gmock/gmock.h>

#include "engine/animation/animator.h"
#include "engine/animation/animator_controller.h"
#include "engine/animation/skeleton.h"
#include "engine/text/format.h"
#include "engine/ui/renderer.h"
#include "slots/test_reels.h"
#include "test_app.h"

namespace slots {
namespace {

using enum SymbolVisualType;

// Symbols with a look of each of four types.
class SymbolTest : public testing::Test {
 protected:
  Ref<Symbol> Make() {
    Ref<Symbol> symbol = Instantiate(original);
    symbol->object->SetActive(true);
    return symbol;
  }
  // What is switched on.
  static std::string Shown(Symbol& symbol) {
    // Type and index run together: "Etc21 " is variant 1 of Etc2, not a type of its own.
    std::string text;
    for (const SymbolVisualGroup& group : symbol.visualGroups)
      for (size_t i = 0; i < group.elements.size(); ++i)
        if (group.elements[i].gameObject->IsActiveSelf())
          text += Format("{0}{1} ", group.visualType, i);
    return text;
  }

  // Must stay above the template: members are built in this order and destroyed in reverse, so the
  // app outlives the scene object.
  TestApp app;
  Ref<Symbol> original = MakeSymbolTemplate({}, {Idle, Hit, Etc1, Etc2});
};

TEST_F(SymbolTest, ShowsOneLookAtATime) {
  auto object = original->object;
  for (int i = 0; i < 2; ++i)  // Etc2 has three variants, the others one for all
    original->visualGroups[3].elements.push_back({.gameObject = SceneObject::Create("V", object)});
  // The second group of a type is never shown.
  auto second = SceneObject::Create("Hit", object);
  // Off from the start, so a second "Hit0 " in the text could come only from SetVisual switching
  // it on.
  second->SetActive(false);
  original->visualGroups.push_back({.visualType = Hit, .elements = {{.gameObject = second}}});
  Ref<Symbol> symbol = Make();
  struct Case {
    SymbolVisualInfo asked;
    const char* shown;
    const char* reported;
    bool hasElement;
  } cases[] = {
      {{Idle, 0}, "Idle0 ", "Idle , 0", true}, {{Hit, 3}, "Hit0 ", "Hit , 3", false},
      {{Etc2, 1}, "Etc21 ", "Etc2 , 1", true}, {{Wild, 0}, "Etc21 ", "Etc2 , 1", true},
      {{Etc2, 5}, "", "Etc2 , 5", false},
  };
  // The rows share one symbol, so their order counts. Hit has a single element, which is shown for
  // index 3 too, though GetVisualElement finds none there. Wild has no group, so the look of the
  // row before stays and is still reported. Etc2 has several variants, so index 5 shows nothing
  // but is reported.
  for (const Case& each : cases) {
    SCOPED_TRACE(each.asked.ToString());
    symbol->SetVisual(each.asked.visualType, each.asked.index);
    EXPECT_EQ(Shown(*symbol), each.shown);
    EXPECT_EQ(symbol->GetVisual().ToString(), each.reported);
    EXPECT_EQ(symbol->GetVisualElement() != nullptr, each.hasElement);
  }
}

TEST_F(SymbolTest, SubstitutesAreShownButNotReported) {
  Ref<Symbol> symbol = Make();
  symbol->id = "7";
  std::string events;
  symbol->onVisualActivationChange.Add([&](Ref<Symbol>, SymbolVisualType type, bool on) {
    if (on) events += EnumName(type) + " ";
  });
  symbol->AddSubstituteVisual({Hit, 0}, {Etc1, 0});
  Symbol::AddSubstituteVisualAtGlobal("7", {Hit, 0}, {Etc2, 0});
  Symbol::AddSubstituteVisualAtGlobal("7", {Etc2, 0}, {Idle, 0});  // not followed
  symbol->SetVisual(Hit);
  // The symbol's own substitute goes before the one kept for its id.
  EXPECT_EQ(Shown(*symbol), "Etc10 ");
  symbol->RemoveAllSubstituteVisuals();
  symbol->SetVisual(Hit);
  // Removing the symbol's own substitutes leaves the global ones. Hit becomes Etc2 and stops
  // there, without going on to Idle.
  EXPECT_EQ(Shown(*symbol), "Etc20 ");
  EXPECT_EQ(symbol->GetVisual(), (SymbolVisualInfo{Hit, 0}));
  Symbol::RemoveSubstituteVisualAtGlobal("7", {Hit, 0});
  EXPECT_FALSE(Symbol::ContainsSubstituteVisualAtGlobal("7", {Hit, 0}));
  symbol->SetVisual(Hit);  // also when it is shown already
  EXPECT_EQ(events, "Etc1 Etc2 Hit ");
}

TEST_F(SymbolTest, OverlappingLooksStayForOneMore) {
  original->visualGroups[1].overlap = true;
  Ref<Symbol> symbol = Make();
  symbol->SetVisual(Hit);
  symbol->SetVisual(Etc1);
  EXPECT_EQ(Shown(*symbol), "Hit0 Etc10 ");
  // The overlap lasts for one change, so both Hit and Etc1 go now.
  symbol->SetVisual(Idle);
  EXPECT_EQ(Shown(*symbol), "Idle0 ");
}

TEST_F(SymbolTest, DelegatesAndLocks) {
  Ref<Symbol> symbol = Make(), shows = Make();
  int changes = 0;
  shows->onVisualActivationChange.Add(
      [&](Ref<Symbol>, SymbolVisualType, bool on) { changes += on; });
  symbol->SetVisualDelegate(shows);
  symbol->SetVisual(Hit);
  symbol->SetVisual(Hit);  // is shown already
  EXPECT_EQ(changes, 1);
  // The symbol keeps its own Idle on while its delegate shows Hit.
  EXPECT_EQ(Shown(*symbol) + Shown(*shows), "Idle0 Hit0 ");
  shows->LockVisual();
  symbol->SetVisual(Etc1);
  EXPECT_EQ(Shown(*shows), "Hit0 ");
  // Switching the object off releases the lock, so a symbol can't stay locked into its next use.
  shows->object->SetActive(false);
  EXPECT_FALSE(shows->IsVisualLocked());
  shows->object->DestroyNow();
  // With the delegate destroyed, the symbol shows its looks itself again.
  symbol->SetVisual(Etc1);
  EXPECT_EQ(Shown(*symbol), "Etc10 ");
}

TEST_F(SymbolTest, ElementsFollowTheirSettings) {
  auto part = [&](const char* name) { return SceneObject::Create(name, original->object); };
  auto sprite = part("Sprite")->AddComponent<SpriteRenderer>();
  sprite->sortingOrder = 3;
  auto skeleton = part("Spine")->AddComponent<SkeletonAnimation>();
  skeleton->object->AddComponent<MeshRenderer>()->sortingOrder = 4;
  AnimatorController controller;
  controller.Read("Idle | Go -> Gone | Old -> Wrong\nGone\nWrong\n");
  auto animator = part("Animator")->AddComponent<Animator>();
  animator->SetController(controller);
  using enum SymbolVisualElementType;
  original->visualGroups = {{.elements = {{.currentType = Sprite, .spriteRenderer = sprite},
                                          {.currentType = Sprite,
                                           .changeLocalZ = true,
                                           .localZ = -2,
                                           .changeSortingOrder = true,
                                           .sortingOrder = 9,
                                           .spriteRenderer = sprite,
                                           .changeColor = true,
                                           .color = {1, 0, 0, 1}},
                                          {.currentType = Spine,
                                           .skeletonAnimation = skeleton,
                                           .spineAnimationName = "win",
                                           .changeSpineTimeScale = true,
                                           .spineTimeScale = 2},
                                          {.currentType = SymbolVisualElementType::Animator,
                                           .animator = animator,
                                           .animatorTrigger = "Go"}}}};
  Ref<Symbol> symbol = Make();
  // Make has copied the renderer along with the template, so the checks need the copy's own.
  auto copy = symbol->object->GetComponentInChildren<SpriteRenderer>(true);
  symbol->SetAdditionalSortingOrder(10);
  symbol->SetVisual(Idle, 1);
  // The additional order comes on top of the element's order, 9 + 10, or of the renderer's own
  // where the element sets none, 3 + 10 below.
  EXPECT_EQ(copy->sortingOrder, 19);
  EXPECT_EQ(copy->color, (Color{1, 0, 0, 1}));
  EXPECT_EQ(copy->object->LocalPosition().z, -2);
  // Both elements use one renderer. Going back to the plain one must undo the colour, z and order
  // the other has set.
  symbol->SetVisual(Idle, 0);
  EXPECT_EQ(copy->sortingOrder, 13);
  EXPECT_EQ(copy->color, Color());
  EXPECT_EQ(copy->object->LocalPosition().z, 0);
  EXPECT_EQ(sprite->sortingOrder, 3);  // the original's own

  symbol->SetVisual(Idle, 2);
  SymbolVisualElement& spine = *symbol->GetVisualElement();
  EXPECT_EQ(spine.meshRenderer->sortingOrder, 14);
  EXPECT_TRUE(spine.EqualCurrentSkeletonAnimationName("win"));
  EXPECT_FALSE(spine.IsSkeletonAnimationComplete("win"));
  // An animation that isn't the current one counts as complete, so waiting for it can't hang.
  EXPECT_TRUE(spine.IsSkeletonAnimationComplete("lose"));
  app.Run(0.06);  // 0.1 s at twice the speed
  EXPECT_TRUE(spine.IsSkeletonAnimationComplete("win"));

  // The using enum above brings in an enumerator called Animator, which hides the class, so it
  // needs its namespace here.
  auto moving = symbol->object->GetComponentInChildren<engine::Animator>(true);
  // A trigger left over from before. If SetVisual did not clear it, the animator could go to Wrong
  // instead of Gone.
  moving->SetTrigger("Old");
  symbol->SetVisual(Idle, 3);
  app.Step(2);
  EXPECT_TRUE(moving->CurrentState().IsName("Gone"));
}

TEST_F(SymbolTest, PoolsServeAllIdsOfATemplate) {
  Ref<SymbolPool> pool = MakeSymbolPool(SceneObject::Create("Machine"), original);
  EXPECT_EQ(pool->object->ChildCount(), 5);
  std::vector<Ref<Symbol>> taken;
  // Seven are taken from a pool that begins with five children, so it has to grow.
  for (int i = 0; i < 7; ++i) taken.push_back(pool->Get(i % 2 ? "2" : "5"));
  EXPECT_EQ(taken[0]->id, "5");
  // Leaves three traces on the symbol: a substitute, a look and a delegate. Had the substitute
  // survived the return, the Idle check below would find Hit0.
  taken[6]->AddSubstituteVisual({Idle, 0}, {Hit, 0});
  taken[6]->SetVisual(Hit);
  taken[6]->SetVisualDelegate(taken[5]);
  EXPECT_TRUE(pool->Return(taken[6]));
  // The same object comes back under another id, as the ids share one template.
  EXPECT_EQ(pool->Get("3"), taken[6]);
  EXPECT_EQ(taken[6]->id, "3");
  EXPECT_EQ(Shown(*taken[6]), "Idle0 ");
  EXPECT_FALSE(taken[6]->GetVisualDelegate());

  EXPECT_FALSE(pool->Return({}));
  EXPECT_EQ(pool->Get("77"), nullptr);
  EXPECT_TRUE(app.TookError("[SymbolPool] no symbols - id : 77"));
}

}  // namespace
}  // namespace slots
