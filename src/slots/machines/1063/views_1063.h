#pragma once
// Coins, characters, the jackpot display and its popup, and the parts that follow the reels'
// height.
#include "engine/ui/describable.h"
#include "slots/framework/reels/effects/reel_effect_element.h"
#include "slots/framework/reels/symbols/coin_visual.h"
#include "slots/machines/common/dimming.h"
#include "slots/machines/common/direct_pay_table.h"
#include "slots/machines/common/jackpot_popups.h"

namespace slots::s1063 {

class SlotMachine1063;

// Writes what the coins are worth, in line bets, on the strips of the reels in use.
class CoinManager1063 {
 public:
  Ref<ReelGroup> reelGroup;

  void SetDirectPays(const DirectPayData& directPays) { valueList = PaysByID(directPays); }
  void SetReelstripCoinValue() const { PutAmountsOnStrips(*reelGroup, valueList); }
  void SetReelGroupCoinValue() const { PutAmountsOnSymbols(*reelGroup, valueList); }
  std::string GetStringCoinValue(std::string_view id) const;  // empty for what is no coin

 private:
  AmountsByID valueList;
};

// Has four texts: two for the coin at rest and two for the animated one, the second of each for ten
// bets or more.
class CoinVisual1063 : public CoinVisual {
  COMPONENT(CoinVisual1063, CoinVisual)
 public:
  Ref<SceneObject> animObject;

  void OnVisualActivationChangeHandler(Ref<slots::Symbol> symbol, SymbolVisualType visualType,
                                       bool activation) override;
  void ShowDP(const std::string& text) override;

 private:
  Ref<SlotMachine1063> machine_;
  int textStartIndex = 0;
};

using DimmedSymbolData1063 = DimmedSymbolData;  // here the symbols are dimmed while it is enabled

// Darkens its symbol while the lion collects.
class DimmedSymbol1063 : public Component {
  COMPONENT(DimmedSymbol1063, Component)
 protected:
  void OnStarted() override;
  void OnEnabled() override { Apply(); }

 private:
  void Apply();

  Ref<SlotMachine1063> slotMachine;
  Ref<Symbol> symbol;
};

// The large lion over the first reel.
class FuLionSymbol1063 : public Component, public Describable {
  COMPONENT(FuLionSymbol1063, Component)
 public:
  Ref<Animator> anim;

  void Expect() { Show("Expect", "The lion calls for coins"); }
  void ExpandEffect() { Show("Reel", "The lion opens more rows"); }
  void CollectFinal() { Show("Hit_CollectFinal", "The lion collects the coins"); }
  void CollectAll() { Show("Hit_CollectAll", "The lion collects a full screen of coins"); }
  void Outro() { Show("Outro", "The lion leaves"); }
  void Describe(Description& out) override;

 protected:
  void OnEnabled() override { words_ = "The lion covers the first reel"; }

 private:
  void Show(std::string_view trigger, std::string_view words);
  std::string_view words_;
};

class BaseFuLionFeatureCharacter1063 : public Component {
  COMPONENT(BaseFuLionFeatureCharacter1063, Component)
 public:
  Ref<Animator> anim;
  void JumpDown();
  void JumpUp();
};

class MoreFuLionCharacter1063 : public BaseFuLionFeatureCharacter1063 {
  COMPONENT(MoreFuLionCharacter1063, BaseFuLionFeatureCharacter1063)
};

// The lion of the base game, which holds the pot.
class NormalFuLionCharacter1063 : public BaseFuLionFeatureCharacter1063, public Describable {
  COMPONENT(NormalFuLionCharacter1063, BaseFuLionFeatureCharacter1063)
 public:
  Ref<SceneObject> trailPosition;

  Vec3 TrailPosition() const { return trailPosition->Position(); }
  void PotEffect();
  void Upgrade();
  void PotBlust();
  void Reset();
  void PotLevel(int level);
  void Describe(Description& out) override;

 private:
  int level_ = 0;
  bool hasBurst_ = false;
};

class MoreWildCharacter1063 : public Component, public Describable {
  COMPONENT(MoreWildCharacter1063, Component)
 public:
  Ref<Animator> anim;

  void Intro() { Show("Expect_Intro", ": will some come?"); }
  void Outro() { Show("Outro"); }
  void Success() { Show("Hit", ": here they come"); }
  void Failure() { Show("Sad", ": not this time"); }
  void Idle() { Show("Idle"); }
  void Describe(Description& out) override;

 private:
  void Show(std::string_view trigger, std::string_view words = {});
  std::string_view words_;
};

// Beside a JackpotHUD: its looks, and the light on the jackpot that is won.
class JackpotHUD1063 : public Component {
  COMPONENT(JackpotHUD1063, Component)
 public:
  Ref<Animator> animator;
  std::vector<Ref<SceneObject>> jackpotHitObjects;  // by grade

  void ToNormal() { Show("Normal_Intro", "Normal"); }
  void ToFree() { Show("FreeB_Intro", "Free"); }
  void WheelIntro() { Show("Wheel_Intro", "Wheel Intro"); }
  void WheelOutro() { Show("Wheel_Normal_Back", "Wheel Outro"); }
  void Hit(int grade) { Show("Normal_Hit", "Hit : " + std::to_string(grade), grade); }
  void SetJackpotHitEffect(int grade);  // -1: none

 protected:
  void OnStarted() override;

 private:
  void Show(std::string_view trigger, const std::string& logged, int grade = -1);
};

class JackpotPopup1063 : public GradedJackpotPopup {
  COMPONENT(JackpotPopup1063, GradedJackpotPopup)
};

// An anticipation that spans the reels still spinning, as high as the rows in play.
class ReelEffectElement1063 : public ReelEffectElement {
  COMPONENT(ReelEffectElement1063, ReelEffectElement)
 public:
  std::vector<Ref<ParticleSystem>> particles;
  std::vector<Ref<SpriteRenderer>> spriteRenderers;
  Vec2 spriteRendererSizeOffset;

  void OnShowEffect(Ref<SceneObject> target, int preset, int reel) override;
  void Initialize();
  void ResizeWidth(int reel);
  void ResizeHeight();

 protected:
  void OnFrame() override { ResizeHeight(); }

 private:
  Ref<ReelGroup> reelGroup;
  Ref<SpriteMask> targetMask;
};

class CameraOrthographicSync1063 : public Component {
  COMPONENT(CameraOrthographicSync1063, Component)
 public:
  Ref<Camera> target;

 protected:
  void OnCreated() override;
  void OnFrame() override;

 private:
  Ref<Camera> myCamera;
};

class ScrollTexture1063 : public Component {
  COMPONENT(ScrollTexture1063, Component)
 public:
  Ref<Renderer> renderer;
  float speed = 0.2f;

 protected:
  void OnEnabled() override { offsetY = 0; }
  void OnFrame() override;

 private:
  float offsetY = 0;
};

}  // namespace slots::s1063
