#pragma once
#include "slots/framework/types.h"

namespace slots {

enum class SymbolVisualElementType { GO, Sprite, Spine, Animator };
ENUM_NAMES(SymbolVisualElementType, GO, Sprite, Spine, Animator)

// One thing that a look of a symbol shows.
struct SymbolVisualElement {
  RECORD(SymbolVisualElement)
  SymbolVisualElementType currentType = SymbolVisualElementType::GO;
  bool changeLocalZ = false;
  float localZ = 0;
  bool changeSortingOrder = false;
  int sortingOrder = 0;
  int additionalSortingOrder = 0;
  Ref<SpriteRenderer> spriteRenderer;
  bool changeColor = false;
  Color color;
  Ref<SkeletonAnimation> skeletonAnimation;
  std::string spineAnimationName;
  bool spineLoop = false;
  bool spineAddAnimation = false;  // behind the one that plays, not in its place
  bool changeSpineTimeScale = false;
  float spineTimeScale = 1;
  Ref<SceneObject> gameObject;
  Ref<Animator> animator;
  std::string animatorTrigger;

  Ref<SceneObject> rootGameObject;  // what is switched on and off; run-time state from here on
  Vec3 defaultLocalPostion;
  int defaultSortingOrder = 0;
  Color defaultColor;
  Ref<Renderer> meshRenderer;  // of the skeleton

  void Init();
  void SetActive(bool active);
  void Execute();
  Ref<SpriteRenderer> GetSpriteRenderer();  // also one that only its object has
  bool EqualCurrentSkeletonAnimationName(std::string_view animation, int track = 0) const;
  // Also true while another animation plays, or none.
  bool IsSkeletonAnimationComplete(std::string_view animation, int track = 0,
                                   float progress = 1) const;
};

// All variants of one look.
struct SymbolVisualGroup {
  RECORD(SymbolVisualGroup)
  SymbolVisualType visualType = SymbolVisualType::Idle;
  std::vector<SymbolVisualElement> elements;
  bool overlap = false;  // stays below the look that follows it

  void Init();
  void SetActive(bool active);
  void SetActive(bool active, int index);
  void Execute(int index);
  SymbolVisualElement* GetElement(int index);  // none past the last
};

// A symbol object: on a reel, over a cell, or wherever a feature shows one.
class Symbol : public Component {
  COMPONENT(Symbol, Component)
 public:
  // What a substitute stands for, and what is shown in its place.
  using Substitutes = std::vector<std::pair<SymbolVisualInfo, SymbolVisualInfo>>;

  std::string id;
  bool isJackpot = false, isWild = false, isScatter = false, isMultiply = false;
  bool isExtra = false, isBlank = false, isBonus = false, isLink = false;
  std::vector<SymbolVisualGroup> visualGroups;

  Event<Ref<Symbol>, SymbolVisualType, bool> onVisualActivationChange;  // a look goes on or off
  Event<const std::string&> onExtraValueChange;

  // Per-cell text, such as an amount of coins or a jackpot's name.
  const std::string& Value() const { return extraValue_; }
  void SetValue(std::string_view value);

  // Shows a look. Locks, delegates and substitutes apply; asking for the one that is shown plays it
  // again. A look that the symbol lacks changes nothing.
  void SetVisual(SymbolVisualType visualType, int index = 0);
  void SetVisual(SymbolVisualInfo visual);  // by itself, also where it has a delegate
  SymbolVisualInfo GetVisual() const { return currentVisual_; }  // as asked, not its substitute
  SymbolVisualElement* GetVisualElement();  // none where it has no such variant
  SymbolVisualGroup* FindVisualGroup(SymbolVisualType visualType);

  void LockVisual() { isVisualLocked_ = true; }  // until unlocked or switched off
  void UnlockVisual() { isVisualLocked_ = false; }
  bool IsVisualLocked() const { return isVisualLocked_; }

  // The symbol that shows what this one is asked for.
  void SetVisualDelegate(Ref<Symbol> symbol) { delegateSymbol_ = symbol; }
  Ref<Symbol> GetVisualDelegate() const { return delegateSymbol_; }
  void ClearVisualDelegate() { delegateSymbol_ = {}; }

  void SetAdditionalSortingOrder(int order);
  int GetAdditionalSortingOrder() const { return additionalSortingOrder_; }

  // Substitutes of this symbol; they take precedence over those of its id.
  void AddSubstituteVisual(SymbolVisualInfo target, SymbolVisualInfo shown);
  void RemoveSubstituteVisual(SymbolVisualInfo target);
  void RemoveAllSubstituteVisuals();
  bool ContainsSubstituteVisual(SymbolVisualInfo target) const;
  SymbolVisualInfo GetSubstituteVisual(SymbolVisualInfo target) const;  // itself without one
  // Substitutes of every symbol with the id, until the machine is destroyed.
  static void AddSubstituteVisualAtGlobal(std::string_view id, SymbolVisualInfo target,
                                          SymbolVisualInfo shown);
  static void RemoveSubstituteVisualAtGlobal(std::string_view id, SymbolVisualInfo target);
  static void RemoveAllSubstituteVisualsAtGlobal();
  static bool ContainsSubstituteVisualAtGlobal(std::string_view id, SymbolVisualInfo target);
  static SymbolVisualInfo GetSubstituteVisualAtGlobal(std::string_view id, SymbolVisualInfo target);

  // The same with each visual given as type and index.
  void AddSubstituteVisual(SymbolVisualType type, int index, SymbolVisualType newType,
                           int newIndex) {
    AddSubstituteVisual({type, index}, {newType, newIndex});
  }
  void RemoveSubstituteVisual(SymbolVisualType type, int index) {
    RemoveSubstituteVisual({type, index});
  }
  bool ContainsSubstituteVisual(SymbolVisualType type, int index) const {
    return ContainsSubstituteVisual({type, index});
  }
  SymbolVisualInfo GetSubstituteVisual(SymbolVisualType type, int index) const {
    return GetSubstituteVisual({type, index});
  }
  static void AddSubstituteVisualAtGlobal(std::string_view id, SymbolVisualType type, int index,
                                          SymbolVisualType newType, int newIndex) {
    AddSubstituteVisualAtGlobal(id, {type, index}, {newType, newIndex});
  }
  static void RemoveSubstituteVisualAtGlobal(std::string_view id, SymbolVisualType type,
                                             int index) {
    RemoveSubstituteVisualAtGlobal(id, {type, index});
  }
  static bool ContainsSubstituteVisualAtGlobal(std::string_view id, SymbolVisualType type,
                                               int index) {
    return ContainsSubstituteVisualAtGlobal(id, {type, index});
  }
  static SymbolVisualInfo GetSubstituteVisualAtGlobal(std::string_view id, SymbolVisualType type,
                                                      int index) {
    return GetSubstituteVisualAtGlobal(id, {type, index});
  }

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  int FindGroup(SymbolVisualType visualType) const;  // -1: none

  std::string extraValue_;
  SymbolVisualInfo currentVisual_;
  Ref<Symbol> delegateSymbol_;
  Substitutes substitutes_;
  int currentGroup_ = -1;  // the one that is shown
  Vec3 cachedLocalScale_{1, 1, 1};
  int additionalSortingOrder_ = 0;
  bool isVisualLocked_ = false;
};

}  // namespace slots
