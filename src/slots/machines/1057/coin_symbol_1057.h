#pragma once
#include "engine/animation/tween.h"
#include "slots/framework/reels/symbols/coin_visual.h"

namespace slots::s1057 {

// The looks of a coin in the steps of the link feature.
class CoinSymbol1057 : public Component {
  COMPONENT(CoinSymbol1057, Component)
 public:
  Ref<Symbol> symbol;
  Ref<SpriteRenderer> major, minor, mini;
  Ref<TextMesh> dpTextLow, dpTextHigh;
  // A collected value turns to the first colour, then to the second.
  Color collectValueColor{1, 0.9f, 0.4f, 1}, collectEndColor{0.5f, 0.5f, 0.5f, 1};
  float collectDuration = 0.2f, collectEndDuration = 0.3f;
  Ease collectEase = Ease::Unset, collectEndEase = Ease::Unset;

  void Appear();
  void LockIn();
  void ReadyToBaseGrand() { LockIn(); }
  void JackpotResult();
  void LockOut(int jackpotKind);  // it is collected
  void HitAfterLink();

  void SyncYpos(Ref<SceneObject> target);  // moves with it from now on
  void StopSyncYpos() { sync_.Stop(); }

  void SetDPColor(Color color);
  void SetJPColor(Color color);
  void ResetDPColor();
  void ResetJPColor();

 protected:
  void OnDisabled() override;

 private:
  Tween Tint(void (CoinSymbol1057::*set)(Color));
  Routine Follow(Ref<SceneObject> target);

  Ref<TextMesh> collectedText_;
  Ref<SpriteRenderer> collectedRenderer_;
  Tween dpColorTween_, jpColorTween_;
  RoutineHandle sync_;
};

// Shows amounts of four total bets and more on a text of their own.
class CoinVisual1057 : public CoinVisual {
  COMPONENT(CoinVisual1057, CoinVisual)
 public:
  static constexpr char SPLIT = '_';
  Ref<TextMesh> coinTextHigh;

  void HideAll() override;
  void ShowDP(const std::string& value) override;
};

// The bolt from a collected coin to the win.
class ThunderEffect1057 : public Component {
  COMPONENT(ThunderEffect1057, Component)
 public:
  Ref<SceneObject> thunder;  // lies along its x axis
  float size = 3;            // its length, unscaled
  Ref<SceneObject> targetflareEffect;

  void Play(Vec3 start, Vec3 end);
};

}  // namespace slots::s1057
