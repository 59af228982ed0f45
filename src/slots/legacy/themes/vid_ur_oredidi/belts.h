// The belts of the free games. A reel has four places for them: above, between and below its three
// rows. All that passes a wild belt turns wild; a multiplier belt only plays its animation.
#pragma once
#include "engine/animation/animator.h"
#include "slots/legacy/themes/vid_ur_oredidi/managers.h"

namespace client::legacy {

inline constexpr int kBeltPlaces = 4;

// The parameters of the belts' animators, and of the one that points at a reel.
namespace VidUrOredidiTransitionAnimatorController {

inline void ChangeWildSymbolOffAnimation(Animator& belt) { belt.SetInteger("effect", 0); }
inline void ChangeWildSymbolUpAnimation(Animator& belt) { belt.SetInteger("effect", 1); }
inline void ChangeWildSymbolDownAnimation(Animator& belt) { belt.SetInteger("effect", 2); }
void ChangeFeverUpAnimation(Animator& belt, int fever);
void ChangeFeverDownAnimation(Animator& belt, int fever);
inline void SetMultiplierAnimation(Animator& belt, int fever) {
  belt.SetInteger("multiplier_s", fever);
}
inline void SetLineForwardAnimation(Animator& belt) { belt.SetBool("emphasis", true); }
inline void SetLineBackAnimation(Animator& belt) { belt.SetBool("emphasis", false); }
inline void SetWildAnimation(Animator& belt) { belt.SetTrigger("wildbelt"); }
inline void LinePointEffectOffAnimation(Animator& point) { point.SetInteger("linepointeffect", 0); }
inline void LinePointEffectOnAnimation(Animator& point, int reel) {
  point.SetInteger("linepointeffect", reel + 1);
}

}  // namespace VidUrOredidiTransitionAnimatorController

// The belt of one cell of a reel.
class StickyBelt {
 public:
  // What a spin says of it. The leading one of a kind is the first in the direction of travel.
  struct State {
    bool isFirstFeverSymbol = false, isFirstWildSymbol = false;
    bool isWildSymbol = false;
    int fever = 0;
    bool isBeltAnimation = false;  // rows lie beyond it
  };

  StickyBelt(Ref<SymbolSprite> symbol, Vec3 beltPosition)
      : symbol(symbol), beltPosition(beltPosition) {}

  State state;
  Ref<Animator> beltObject;  // one of the two below, which are made when they are first needed
  Ref<Animator> feverBelt, wildBelt;

  void SetBeltState(Ref<SceneObject> parent, Ref<SceneObject> wildOriginal,
                    Ref<SceneObject> feverOriginal, State next);
  bool HasBelt() const { return state.isWildSymbol || state.isFirstFeverSymbol; }
  // Whether it is the leading belt of one of those kinds, and animated.
  bool CheckFeverOrWildBelt(bool wild, bool fever) const;
  Ref<SymbolSprite> Symbol() const { return symbol; }
  Vec3 GetBeltPosition() const { return beltPosition; }
  Vec3 GetSymbolPosition() const { return symbol->GetPosition(); }
  Vec3 GetSymbolLocalPosition() const { return symbol->object->LocalPosition(); }
  void AddBeltPosition(Vec3 way) const;

 private:
  Ref<SymbolSprite> symbol;
  Vec3 beltPosition;
};

// The belts of one reel.
class VidUrOredidiTransitionStickybelt {
 public:
  // The heights are the local ones of these objects, from the top.
  VidUrOredidiTransitionStickybelt(ReelStripsSprite& reel, std::span<const Ref<SceneObject>> places,
                                   float z);

  std::vector<StickyBelt> beltList;  // by cell

  bool CheckLineFirstBelt(bool wild, bool fever) const { return Leading(wild, fever) != nullptr; }
  const StickyBelt* Leading(bool wild, bool fever) const;
  Routine TimeLine(float delayTime);  // reveals them
  void SetBeltDisableActive();
  void SetLineForward();
  void SetLineBack();
  void ChangeBeltAnimation(ReelDirection direction);
  void ChangeWildSymbol(int wildSymbol, ReelDirection direction, ReelStripsSprite& reel);
  Ref<SymbolSprite> CheckDownPositionSymbol(const StickyBelt& belt) const;  // close below it
};

}  // namespace client::legacy
