/*
 * Switches a symbol between its looks. A request names a visual type and a variant; SetVisual
 * passes it to a delegate symbol if there is one, lets a substitute take its place, switches off
 * the other groups and then activates and executes the matching element. Elements remember their
 * default position, color and order in Init, and Execute starts from these, so Init has to come
 * first. Substitutes are kept per symbol and, for the whole run, per symbol id; a symbol's own
 * come first.
 */
#include "slots/framework/reels/symbols/symbol.h"

#include "engine/animation/animator.h"
#include "engine/animation/skeleton.h"
#include "engine/ui/renderer.h"
#include "slots/framework/foundation/extensions.h"

namespace slots {

FIELDS(SymbolVisualElement, currentType, changeLocalZ, localZ, changeSortingOrder, sortingOrder,
       spriteRenderer, changeColor, color, skeletonAnimation, spineAnimationName, spineLoop,
       spineAddAnimation, changeSpineTimeScale, spineTimeScale, gameObject, animator,
       animatorTrigger)
FIELDS(SymbolVisualGroup, visualType, elements, overlap)
FIELDS(Symbol, id, isJackpot, isWild, isScatter, isMultiply, isExtra, isBlank, isBonus, isLink,
       visualGroups)

// --- what is shown

void SymbolVisualElement::Init() {
  switch (currentType) {
    case SymbolVisualElementType::GO: rootGameObject = gameObject; break;
    case SymbolVisualElementType::Sprite:
      // Without its reference an element gets no root object, and Execute then does nothing.
      if (!spriteRenderer) break;
      rootGameObject = spriteRenderer->object;
      defaultColor = spriteRenderer->color;
      // The defaults are read once, before any Execute changes them. A second Init after that
      // would take the changed look for the default.
      defaultSortingOrder = spriteRenderer->sortingOrder;
      break;
    case SymbolVisualElementType::Spine:
      if (!skeletonAnimation) break;
      rootGameObject = skeletonAnimation->object;
      meshRenderer = rootGameObject->GetComponent<Renderer>();
      if (meshRenderer) defaultSortingOrder = meshRenderer->sortingOrder;
      break;
    case SymbolVisualElementType::Animator:
      if (animator) rootGameObject = animator->object;
      break;
  }
  if (rootGameObject) defaultLocalPostion = rootGameObject->LocalPosition();
}

void SymbolVisualElement::SetActive(bool active) { SetShown(rootGameObject, active); }

void SymbolVisualElement::Execute() {
  if (!rootGameObject) return;
  // Without a z of its own the element returns to its default position, which undoes the shift of
  // an earlier visual. With one, it keeps its present x and y.
  Vec3 position = defaultLocalPostion;
  if (changeLocalZ) {
    position = rootGameObject->LocalPosition();
    position.z = localZ;
  }
  rootGameObject->SetLocalPosition(position);

  // The additional order comes on top of either base: with 100 added, a default of 3 gives 103 and
  // an own order of 5 gives 105.
  int order = (changeSortingOrder ? sortingOrder : defaultSortingOrder) + additionalSortingOrder;
  switch (currentType) {
    case SymbolVisualElementType::GO: break;
    case SymbolVisualElementType::Sprite:
      spriteRenderer->color = changeColor ? color : defaultColor;
      spriteRenderer->sortingOrder = order;
      break;
    case SymbolVisualElementType::Spine: {
      if (meshRenderer) meshRenderer->sortingOrder = order;
      // Starting afresh clears the state of the former animation. An added animation is queued
      // behind the running one, which a restart would lose.
      if (!spineAddAnimation) skeletonAnimation->Initialize(true);
      Ref<TrackEntry> entry =
          spineAddAnimation ? skeletonAnimation->AddAnimation(0, spineAnimationName, spineLoop)
                            : skeletonAnimation->SetAnimation(0, spineAnimationName, spineLoop);
      if (entry && changeSpineTimeScale) entry->timeScale = spineTimeScale;
      // A step of zero brings in the new entry without moving its time on.
      skeletonAnimation->Update(0);
      break;
    }
    case SymbolVisualElementType::Animator:
      // A trigger still pending from an earlier visual could otherwise fire along with the new
      // one.
      LudraExtensions::ResetAllTriggers(*animator);
      animator->SetTrigger(animatorTrigger);
      break;
  }
}

Ref<SpriteRenderer> SymbolVisualElement::GetSpriteRenderer() {
  if (!spriteRenderer && rootGameObject)
    spriteRenderer = rootGameObject->GetComponent<SpriteRenderer>();
  return spriteRenderer;
}

bool SymbolVisualElement::EqualCurrentSkeletonAnimationName(std::string_view animation,
                                                            int track) const {
  if (!skeletonAnimation) return false;
  Ref<TrackEntry> entry = skeletonAnimation->Current(track);
  return entry && entry->animation == animation;
}

bool SymbolVisualElement::IsSkeletonAnimationComplete(std::string_view animation, int track,
                                                      float progress) const {
  // A skeleton that is not ready has finished nothing, but one that plays another animation, or
  // none, counts as done, so that a wait for this animation can end.
  if (!skeletonAnimation || !skeletonAnimation->IsReady()) return false;
  Ref<TrackEntry> entry = skeletonAnimation->Current(track);
  if (!entry || entry->animation != animation) return true;
  double passes = entry->Passes();  // a loop begins anew with each
  // For a progress of 0.5, a loop at 2.3 passes is at 0.3 and not done, while at 2.6 it is. An
  // entry that does not loop compares all its passes, and a progress above 1 counts as 1.
  return (entry->loop ? passes - std::floor(passes) : passes) >= std::min(progress, 1.f);
}

void SymbolVisualGroup::Init() {
  for (SymbolVisualElement& element : elements) element.Init();
}
void SymbolVisualGroup::SetActive(bool active) {
  for (SymbolVisualElement& element : elements) element.SetActive(active);
}

namespace {
// An only element serves all variants.
SymbolVisualElement* ElementFor(SymbolVisualGroup& group, int index) {
  // So a request for variant 3 still shows something in a group with one element, while a group
  // with two elements shows nothing for it.
  return group.elements.size() == 1 ? &group.elements[0] : group.GetElement(index);
}
}  // namespace

void SymbolVisualGroup::SetActive(bool active, int index) {
  if (SymbolVisualElement* element = ElementFor(*this, index)) element->SetActive(active);
}
void SymbolVisualGroup::Execute(int index) {
  if (SymbolVisualElement* element = ElementFor(*this, index)) element->Execute();
}
SymbolVisualElement* SymbolVisualGroup::GetElement(int index) {
  // Negative indexes become huge here and give null as well.
  auto at = static_cast<size_t>(index);
  return at < elements.size() ? &elements[at] : nullptr;
}

// --- symbols

void Symbol::OnCreated() {
  cachedLocalScale_ = object->LocalScale();
  for (size_t i = 0; i < visualGroups.size(); ++i) {
    // A copy may still hold what its original has found.
    for (SymbolVisualElement& element : visualGroups[i].elements) element.rootGameObject = {};
    // Only the first group of a type is ever found by SetVisual. A later one of the same type is
    // not set up, and its elements stay without a root.
    if (FindGroup(visualGroups[i].visualType) == static_cast<int>(i)) visualGroups[i].Init();
  }
  // No request for a variant from 0 up equals this, so a symbol that delegates here cannot take
  // the first request as already shown.
  currentVisual_.index = -1;
  SetVisual(SymbolVisualType::Idle, 0);
}

// Undoes any scaling left from the last time the symbol was in use.
void Symbol::OnEnabled() { object->SetLocalScale(cachedLocalScale_); }
// A lock ends with the use it was made for; otherwise the symbol would come back unable to change
// its visual.
void Symbol::OnDisabled() { isVisualLocked_ = false; }

void Symbol::SetValue(std::string_view value) {
  // Listeners hear real changes only, so setting the same value twice calls them once.
  if (extraValue_ == value) return;
  extraValue_ = value;
  onExtraValueChange(extraValue_);
}

void Symbol::SetVisual(SymbolVisualType visualType, int index) {
  SymbolVisualInfo visual{visualType, index};
  if (!delegateSymbol_)
    SetVisual(visual);
  else if (delegateSymbol_->currentVisual_ != visual)
    delegateSymbol_->SetVisual(visual);
}

void Symbol::SetVisual(SymbolVisualInfo visual) {
  if (isVisualLocked_) return;
  // Substitution goes one step: if Hit stands for Appear and Appear for Idle, a request for Idle
  // shows Appear.
  SymbolVisualInfo shown = ContainsSubstituteVisual(visual)
                               ? GetSubstituteVisual(visual)
                               : GetSubstituteVisualAtGlobal(id, visual);
  int group = FindGroup(shown.visualType);
  // A type without a group changes nothing: the former visual stays on and stays recorded.
  if (group < 0) return;
  // Records what was asked for, not its substitute, so that comparing with a later request works.
  currentVisual_ = visual;
  for (size_t i = 0; i < visualGroups.size(); ++i) {
    // currentGroup_ is still the outgoing group here. If it overlaps, it stays visible beneath the
    // new one. At the next change it is no longer the current group, and is switched off then.
    if (static_cast<int>(i) == currentGroup_ && visualGroups[i].overlap) continue;
    onVisualActivationChange(this, visualGroups[i].visualType, false);
    visualGroups[i].SetActive(false);
  }
  currentGroup_ = group;
  SymbolVisualGroup& current = visualGroups[group];
  // The object is active before Execute starts its animation or sets its trigger. Listeners are
  // called in between, so what Execute sets on the element overrides what they did to it.
  current.SetActive(true, shown.index);
  onVisualActivationChange(this, shown.visualType, true);
  current.Execute(shown.index);
}

int Symbol::FindGroup(SymbolVisualType visualType) const {
  auto found = std::ranges::find(visualGroups, visualType, &SymbolVisualGroup::visualType);
  return found == visualGroups.end() ? -1 : static_cast<int>(found - visualGroups.begin());
}
SymbolVisualGroup* Symbol::FindVisualGroup(SymbolVisualType visualType) {
  int group = FindGroup(visualType);
  return group < 0 ? nullptr : &visualGroups[group];
}
SymbolVisualElement* Symbol::GetVisualElement() {
  if (currentGroup_ < 0) return nullptr;
  return visualGroups[currentGroup_].GetElement(currentVisual_.index);
}

void Symbol::SetAdditionalSortingOrder(int order) {
  additionalSortingOrder_ = order;
  // Only stored here; the renderers take it over at the next Execute.
  for (SymbolVisualGroup& group : visualGroups)
    for (SymbolVisualElement& element : group.elements) element.additionalSortingOrder = order;
}

// --- substitutes

namespace {

using Substitutes = Symbol::Substitutes;

// Shared by all symbols through the run state and keyed by symbol id, so a substitute also reaches
// symbols that are created after it was added.
struct GlobalSubstitutes {
  ById<Substitutes> byId;

  static Substitutes* Of(std::string_view id) {
    auto& byId = RunState<GlobalSubstitutes>().byId;
    // Spares the lookup in the usual case without any substitutes, since each change of a visual
    // may come through here.
    if (byId.empty()) return nullptr;
    auto found = byId.find(id);
    return found == byId.end() ? nullptr : &found->second;
  }
};

const SymbolVisualInfo* Find(const Substitutes& substitutes, SymbolVisualInfo target) {
  for (const auto& [stoodFor, shown] : substitutes)
    if (stoodFor == target) return &shown;
  return nullptr;
}
void Remove(Substitutes& substitutes, SymbolVisualInfo target) {
  std::erase_if(substitutes, [&](const auto& each) { return each.first == target; });
}
void Put(Substitutes& substitutes, SymbolVisualInfo target, SymbolVisualInfo shown) {
  // Removing first keeps one entry per target, so Find has a single answer and the latest addition
  // wins.
  Remove(substitutes, target);
  substitutes.emplace_back(target, shown);
}

}  // namespace

void Symbol::AddSubstituteVisual(SymbolVisualInfo target, SymbolVisualInfo shown) {
  Put(substitutes_, target, shown);
}
void Symbol::RemoveSubstituteVisual(SymbolVisualInfo target) { Remove(substitutes_, target); }
void Symbol::RemoveAllSubstituteVisuals() { substitutes_.clear(); }
bool Symbol::ContainsSubstituteVisual(SymbolVisualInfo target) const {
  return Find(substitutes_, target);
}
SymbolVisualInfo Symbol::GetSubstituteVisual(SymbolVisualInfo target) const {
  const SymbolVisualInfo* found = Find(substitutes_, target);
  // The target stands for itself when nothing replaces it, so callers can use the result without
  // checking.
  return found ? *found : target;
}

void Symbol::AddSubstituteVisualAtGlobal(std::string_view id, SymbolVisualInfo target,
                                         SymbolVisualInfo shown) {
  // Creates the id's list on first use. Symbols already showing the target keep their look until
  // their next SetVisual.
  Put(RunState<GlobalSubstitutes>().byId[std::string(id)], target, shown);
}
void Symbol::RemoveSubstituteVisualAtGlobal(std::string_view id, SymbolVisualInfo target) {
  // Goes through Of, which does not create a list for an unknown id as operator[] would.
  if (Substitutes* substitutes = GlobalSubstitutes::Of(id)) Remove(*substitutes, target);
}
void Symbol::RemoveAllSubstituteVisualsAtGlobal() { RunState<GlobalSubstitutes>().byId.clear(); }
bool Symbol::ContainsSubstituteVisualAtGlobal(std::string_view id, SymbolVisualInfo target) {
  const Substitutes* substitutes = GlobalSubstitutes::Of(id);
  return substitutes && Find(*substitutes, target);
}
SymbolVisualInfo Symbol::GetSubstituteVisualAtGlobal(std::string_view id, SymbolVisualInfo target) {
  const Substitutes* substitutes = GlobalSubstitutes::Of(id);
  const SymbolVisualInfo* found = substitutes ? Find(*substitutes, target) : nullptr;
  return found ? *found : target;
}

}  // namespace slots
