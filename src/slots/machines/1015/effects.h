#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/pools.h"
#include "slots/framework/types.h"

namespace slots::s1015 {

// One reel's part of the frame over the clones.
class CloneReelEffectItem : public Component {
  COMPONENT(CloneReelEffectItem, Component)
 public:
  Ref<Animator> root;
  std::vector<Ref<SceneObject>> bgList;  // by the size of the set, from 1 on

  void Show(int bgIndex);
  void Hide(bool animated);
  void SetBG(int index);
  void SetActiveOff();
};

// The frame over the reels that are clones of each other.
class CloneReelEffect : public Component, public Describable {
  COMPONENT(CloneReelEffect, Component)
 public:
  std::vector<Ref<CloneReelEffectItem>> items;  // by reel
  Ref<SceneObject> sideEffectRoot, leftSideEffect, rightSideEffect;
  float sideWidth = 3;

  void Show(std::vector<int> indexes);
  void Hide(bool animated);
  void SetItemsActiveOff();
  void Describe(Description& out) override;

 protected:
  void OnCreated() override { SetItemsActiveOff(); }

 private:
  std::vector<int> indexList_;  // rising
  bool isShow_ = false;
};

// Lends winning symbols an effect, of a kind that is drawn for each spin.
class DotEffect : public Component {
  COMPONENT(DotEffect, Component)
 public:
  Ref<Animator> effectRefrence;
  std::vector<int> weightList;  // of the kinds

  bool ignore = false;
  int currentEffectIndex = 0;  // from 1 on

  void SetRandomEffect();
  void Show(Ref<SceneObject> parent);  // one that has an effect keeps it
  void Hide(Ref<SceneObject> parent);

 protected:
  void OnCreated() override;

 private:
  GameObjectPool<Animator> effectPool_;
  std::unordered_map<Ref<SceneObject>, Ref<Animator>> activeEffetList_;
};

// Within a symbol: has the machine's dot effect show here while the symbol is hit.
class DotEffectSpawner : public Component {
  COMPONENT(DotEffectSpawner, Component)
 protected:
  void OnCreated() override;

 private:
  void OnVisualActivationChangeHandler(Ref<Symbol> symbol, SymbolVisualType type, bool active);

  Ref<DotEffect> dotEffect_;
};

}  // namespace slots::s1015
