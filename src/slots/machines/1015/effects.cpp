/*
 * Shows a frame over cloned reels and lends animated dots to winning symbols. CloneReelEffect
 * lights one item for each reel of the set, in a look chosen by the set's size, and puts a side
 * piece at either end. DotEffectSpawner listens to the symbol it sits in and has the machine's
 * DotEffect take an animator from its pool or put it back.
 */
#include "slots/machines/1015/effects.h"

#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1015 {

// --- the frame

FIELDS(CloneReelEffectItem, root, bgList)
METHODS(CloneReelEffectItem, SetActiveOff)

void CloneReelEffectItem::Show(int bgIndex) {
  SetBG(bgIndex);
  // A Hide less than half a second ago has left a delayed switch-off behind, which would put out
  // the new frame.
  CancelInvoke("SetActiveOff");
  SetActiveOff();  // restarts its animation
  root->object->SetActive(true);
}

void CloneReelEffectItem::Hide(bool animated) {
  if (!animated || !root->object->IsActive()) return SetActiveOff();
  root->SetTrigger("End");
  Invoke("SetActiveOff", 0.5);
}

void CloneReelEffectItem::SetBG(int index) { ShowOnly(bgList, index); }

void CloneReelEffectItem::SetActiveOff() { root->object->SetActive(false); }

FIELDS(CloneReelEffect, items, sideEffectRoot, leftSideEffect, rightSideEffect, sideWidth)

void CloneReelEffect::Show(std::vector<int> indexes) {
  if (indexes.empty()) return;
  // Clears the previous set first, as its reels need not be in the new one.
  if (std::exchange(isShow_, true)) SetItemsActiveOff();
  indexList_ = std::move(indexes);
  // The caller's list starts with the source reel, but the side pieces below need the lowest and
  // highest reel at its ends.
  std::ranges::sort(indexList_);
  auto itemOf = [this](int reel) { return items.at(reel); };
  for (int reel : indexList_) itemOf(reel)->Show(static_cast<int>(indexList_.size()) - 1);

  Reactivate(sideEffectRoot);
  auto place = [&](Ref<SceneObject> side, int reel, float offset) {
    Vec3 at = side->Position();
    side->SetPosition({itemOf(reel)->object->Position().x + offset, at.y, at.z});
  };
  place(leftSideEffect, indexList_.front(), -sideWidth / 2);
  place(rightSideEffect, indexList_.back(), sideWidth / 2);
}

void CloneReelEffect::Hide(bool animated) {
  // Repeated calls do nothing, so that each reel of a set may ask for it as it slows down.
  if (!std::exchange(isShow_, false)) return;
  for (const Ref<CloneReelEffectItem>& item : items) item->Hide(animated);
}

void CloneReelEffect::SetItemsActiveOff() {
  for (const Ref<CloneReelEffectItem>& item : items) item->SetActiveOff();
}

void CloneReelEffect::Describe(Description& out) {
  if (!isShow_) return;
  std::string words = "Cloned reels:";
  for (int reel : indexList_) words += Format(" {0}", reel + 1);
  out.Line(words);
}

// --- dots

FIELDS(DotEffect, effectRefrence, weightList)

void DotEffect::OnCreated() {
  effectPool_ = GameObjectPool<Animator>(effectRefrence, object, 15);
  SetRandomEffect();
}

void DotEffect::SetRandomEffect() {
  // The kind is the place of the drawn weight plus 1: the third weight gives 3. If nothing is
  // drawn it is 0.
  const int* drawn = DrawByWeight(weightList);
  currentEffectIndex = drawn ? static_cast<int>(drawn - weightList.data()) + 1 : 0;
}

void DotEffect::Show(Ref<SceneObject> parent) {
  if (ignore || activeEffetList_.contains(parent)) return;
  Ref<Animator> effect = activeEffetList_[parent] = effectPool_.Get();
  effect->object->SetParent(parent);
  effect->object->SetLocalPosition({0, 0, 0.1f});
  effect->SetInteger("Effect", currentEffectIndex);
}

void DotEffect::Hide(Ref<SceneObject> parent) {
  // Works even while ignore is set, so effects shown earlier still return to the pool. A parent
  // without one is passed over.
  if (auto shown = activeEffetList_.extract(parent)) effectPool_.Return(shown.mapped());
}

FIELDS(DotEffectSpawner)

void DotEffectSpawner::OnCreated() {
  dotEffect_ = object->Root().GetComponentInChildren<DotEffect>(true);
  if (!dotEffect_) return;
  object->GetComponentInParent<Symbol>(true)->onVisualActivationChange.Add(
      this, &DotEffectSpawner::OnVisualActivationChangeHandler);
}

void DotEffectSpawner::OnVisualActivationChangeHandler(Ref<Symbol>, SymbolVisualType type,
                                                       bool active) {
  if (type != SymbolVisualType::Hit || !dotEffect_) return;
  active ? dotEffect_->Show(object) : dotEffect_->Hide(object);
}

}  // namespace slots::s1015
