#pragma once
// The piggies, the wild's background, and the reels of the link board.
#include "engine/animation/tween.h"
#include "slots/framework/reels/vertical_reel.h"

namespace slots::s1043 {

// A row of the piggy table: what a symbol id shows.
struct PiggySymbolInfo {
  RECORD(PiggySymbolInfo)
  std::string id;
  int64_t dp = 0;        // the value on it; what it pays comes with the answer
  int jackpotGrade = 0;  // 1 mega, 2 major, 3 minor, 4 mini

  bool IsJackpot() const { return jackpotGrade > 0; }
};

// Beside the Symbol of every piggy: its value, its animation and its fade once it is collected.
class PiggySymbol1043 : public Component {
  COMPONENT(PiggySymbol1043, Component)
 public:
  Ref<Symbol> symbol;
  Ref<SkeletonAnimation> skeletonAnimation;
  Ref<SpriteRenderer> bg;
  Ref<SortingGroup> sortingGroup;
  int idleOrder = 3, hitOrder = 6, bgIdleOrder = 2, bgHitOrder = 6;
  Ref<TextMesh> dpText;
  Ref<ParticleSystem> jackpotReadyPtc, jackpotPtc;
  std::string longSpinAnim = "Long_Spin", appearAnim = "Appear";
  float appearToLongAbleTime = 0.3f;  // of the appear animation, before the loop may replace it
  float appearSkipableTime = 0.4f;    // of the same, during which it counts as appearing
  Color collectEndSpineColor, collectEndValueColor;
  float collectOutDuration = 0;
  Ease collectOutEase = Ease::Linear;

  Ref<SpriteRenderer> selectedJackpotObectk;  // when set, it fades in place of the value

  bool IsAppearing() const { return IsInAppearBefore(appearSkipableTime); }
  bool CanLongSpin() const;
  void SetDP(int64_t value);
  void ColorFadeOut(float delay);
  void ResetAllColor();
  void PlayJackpotReady();
  void PlayJackpot();
  void SpeedUp(float speed);
  void SpeedDown() { SpeedUp(1); }
  void SetSortingGroupOrder(int order);
  void SetBgOrder(int order);

 protected:
  void OnCreated() override;
  void OnDisabled() override;

 private:
  void OnVisualActivationChange(Ref<Symbol> changed, SymbolVisualType type, bool isOn);
  bool IsInAppearBefore(float seconds) const;
  void ClearValue();
  void SetValueColor(Color color);

  Tween spineFade_, valueFade_;
};

Ref<PiggySymbol1043> PiggyOf(Symbol& symbol);  // none for another symbol

// Plays a look of a piggy once, and then one of its resting loops.
void SetLookAndLoop(Symbol& piggy, SymbolVisualInfo look, int loopIndex);

// Raises the background of a wild while it does more than rest.
class WildSymbol1043 : public Component {
  COMPONENT(WildSymbol1043, Component)
 public:
  Ref<Symbol> symbol;
  int bgIdleOrder = 0, bgHitOrder = 5;
  Ref<SpriteRenderer> bg;

  void SetBgOrder(int order);

 protected:
  void OnCreated() override;
};

// A cell of the link board, on which wilds lie at the opposite depth.
class PiggyLinkReel1043 : public VerticalReel {
  COMPONENT(PiggyLinkReel1043, VerticalReel)
 public:
  void SetSymbolLocalPosition(Ref<Symbol> symbol, float y) override;
  static float GetLocalPositionZ(float y, bool reverse) { return y * (reverse ? -0.05f : 0.05f); }
};

}  // namespace slots::s1043
