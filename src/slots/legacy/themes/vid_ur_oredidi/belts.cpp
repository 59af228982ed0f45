/*
 * Holds one belt for each cell of a reel and turns the course of a free spin into parameters of
 * the belts' animators. SetBeltState stores what the spin says of a cell and picks or creates its
 * animator, hidden; TimeLine then shows the belts one after another. The later steps work on the
 * animator that SetBeltState left in beltObject. Leading finds the wild belt that
 * ChangeBeltAnimation starts and whose position decides which cells ChangeWildSymbol converts.
 */
#include "slots/legacy/themes/vid_ur_oredidi/belts.h"

#include "slots/legacy/hub/common.h"
#include "slots/legacy/themes/design_lookup.h"

namespace client::legacy {

namespace BeltAnimation = VidUrOredidiTransitionAnimatorController;

// Up and down fire the same trigger, "fade_3x" for a fever of 3; the "up" flag tells them apart.
void BeltAnimation::ChangeFeverUpAnimation(Animator& belt, int fever) {
  belt.SetTrigger(Format("fade_{0}x", fever));
  belt.SetBool("up", true);
}

void BeltAnimation::ChangeFeverDownAnimation(Animator& belt, int fever) {
  belt.SetTrigger(Format("fade_{0}x", fever));
  belt.SetBool("up", false);
}

// --- a cell

void StickyBelt::SetBeltState(Ref<SceneObject> parent, Ref<SceneObject> wildOriginal,
                              Ref<SceneObject> feverOriginal, State next) {
  // The state is stored even when the cell gets no belt, so that HasBelt answers for the new spin
  // while beltObject may still hold an earlier animator.
  state = next;
  if (!HasBelt()) return;
  // A reference to the member, so the copy made below stays with the cell and later spins reuse
  // it. Wild wins when a cell is also the first multiplier.
  Ref<Animator>& own = state.isWildSymbol ? wildBelt : feverBelt;
  if (!own) {
    own = Design::Part<Animator>(
        Instantiate(state.isWildSymbol ? wildOriginal : feverOriginal, parent));
    own->object->SetLocalPosition(beltPosition);
  }
  beltObject = own;
  beltObject->object->SetActive(false);
}

bool StickyBelt::CheckFeverOrWildBelt(bool wild, bool fever) const {
  return state.isBeltAnimation &&
         ((wild && state.isFirstWildSymbol) || (fever && state.isFirstFeverSymbol));
}

// Moves the scene object and leaves beltPosition alone, so ChangeWildSymbol goes on comparing with
// the original height. SetBeltState must have set beltObject before.
void StickyBelt::AddBeltPosition(Vec3 way) const {
  beltObject->object->SetLocalPosition(beltObject->object->LocalPosition() + way);
}

// --- a reel

using ReelBelts = VidUrOredidiTransitionStickybelt;

ReelBelts::VidUrOredidiTransitionStickybelt(ReelStripsSprite& reel,
                                            std::span<const Ref<SceneObject>> places, float z) {
  for (const ReelSprite& cell : reel.CurrentReel()) {
    const size_t i = beltList.size();
    // A cell beyond the given places, such as the fifth of a reel with four places, still gets an
    // entry, at the origin, so that indices stay equal to cells.
    beltList.emplace_back(cell.symbol, i < places.size() ? Vec3{cell.symbol->GetPosition().x,
                                                                places[i]->LocalPosition().y, z}
                                                         : Vec3{});
  }
}

// The result points into beltList and holds until that list changes. Null means that the reel has
// no animated leading belt of the kinds asked for.
const StickyBelt* ReelBelts::Leading(bool wild, bool fever) const {
  for (const StickyBelt& belt : beltList)
    if (belt.CheckFeverOrWildBelt(wild, fever)) return &belt;
  return nullptr;
}

Routine ReelBelts::TimeLine(float delayTime) {
  for (const StickyBelt& belt : beltList) {
    if (!belt.HasBelt()) continue;
    belt.beltObject->object->SetActive(true);
    if (belt.state.isWildSymbol)
      BeltAnimation::SetWildAnimation(*belt.beltObject);
    else
      BeltAnimation::SetMultiplierAnimation(*belt.beltObject, belt.state.fever);
    // Waits after each belt shown; cells without one cost no time.
    co_await Seconds(delayTime);
  }
}

void ReelBelts::SetBeltDisableActive() {
  // A cell may own both copies from different spins, so both are hidden, not just the current one.
  for (const StickyBelt& belt : beltList)
    for (const Ref<Animator>& own : {belt.wildBelt, belt.feverBelt})
      if (own) own->object->SetActive(false);
}

void ReelBelts::SetLineForward() {
  for (const StickyBelt& belt : beltList)
    if (belt.HasBelt()) BeltAnimation::SetLineForwardAnimation(*belt.beltObject);
}

void ReelBelts::SetLineBack() {
  for (const StickyBelt& belt : beltList)
    if (belt.beltObject && belt.beltObject->IsActive())
      BeltAnimation::SetLineBackAnimation(*belt.beltObject);
}

void ReelBelts::ChangeBeltAnimation(ReelDirection direction) {
  const StickyBelt* wild = Leading(true, false);
  if (!wild) return;
  if (direction == ReelDirection::UP)
    BeltAnimation::ChangeWildSymbolUpAnimation(*wild->beltObject);
  else
    BeltAnimation::ChangeWildSymbolDownAnimation(*wild->beltObject);
}

void ReelBelts::ChangeWildSymbol(int wildSymbol, ReelDirection direction, ReelStripsSprite& reel) {
  const StickyBelt* wild = Leading(true, false);
  if (!wild) return;
  for (ReelSprite& cell : reel.CurrentReel()) {
    // With the belt at 50 and cells at 100, 0 and -100, UP converts the cell at 100 and DOWN the
    // other two. A cell level with the belt stays as it is.
    const float above = cell.symbol->GetPosition().y - wild->GetBeltPosition().y;
    if (direction == ReelDirection::UP ? above > 0 : above < 0)
      cell.ChangeReel(cell.StripIndex, wildSymbol);
  }
  BeltAnimation::ChangeWildSymbolOffAnimation(*wild->beltObject);
}

Ref<SymbolSprite> ReelBelts::CheckDownPositionSymbol(const StickyBelt& belt) const {
  for (const StickyBelt& cell : beltList) {
    // Positive y means that the cell lies below the belt. A symbol 40 straight below is accepted,
    // one exactly 50 below is not.
    const Vec2 way = belt.GetBeltPosition() - cell.GetSymbolPosition();
    if (way.y > 0 && way.Length() < 50) return cell.Symbol();
  }
  return nullptr;
}

}  // namespace client::legacy
