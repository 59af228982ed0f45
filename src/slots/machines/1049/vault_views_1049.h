#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/reels/effects/movable_effect.h"
#include "slots/machines/1049/feature_info_1049.h"

namespace slots::s1049 {

// The three vaults above the reels, and how full each one is.
class VaultHUD1049 : public Component, public Describable {
  COMPONENT(VaultHUD1049, Component)
 public:
  static constexpr int MAX_STEP = FeatureInfo1049::VAULT_POT_MAX_STEP;

  Ref<Animator> vault1, vault2, vault3;  // purple, red, green
  Ref<SceneObject> purpleVaultTrailPoint, redVaultTrailPoint, greenVaultTrailPoint;

  void Skip(VaultFeature vault, int step, bool force);
  void Hit(VaultFeature vault) { Hit(vault, GetCurrentStep(vault)); }
  void Hit(VaultFeature vault, int step);
  void Upgrade(VaultFeature vault, int step);
  int GetCurrentStep(VaultFeature vault) const;
  void SetCurrentStep(VaultFeature vault, int step);
  Vec2 GetVaultPosition(VaultFeature vault) const;
  Ref<Animator> GetAnimator(VaultFeature vault) const;

  void Describe(Description& out) override;

 private:
  std::map<VaultFeature, int> steps_;
};

// Shows one bonus, in a vault symbol or on its flight.
class BaseVaultBonus1049 : public Component {
  COMPONENT(BaseVaultBonus1049, Component)
 public:
  virtual void Set(const BonusVaultSymbolInfo1049&) {}
};

class VaultBonusText1049 : public BaseVaultBonus1049 {
  COMPONENT(VaultBonusText1049, BaseVaultBonus1049)
 public:
  Ref<TextMesh> text;

  void Set(const BonusVaultSymbolInfo1049& bonus) override;
};

class VaultBonusFreegame1049 : public VaultBonusText1049 {
  COMPONENT(VaultBonusFreegame1049, VaultBonusText1049)
 public:
  Ref<SceneObject> freespinDisplay, freespinsDisplay;  // the caption for one spin, and for more

  void Set(const BonusVaultSymbolInfo1049& bonus) override;
};

class VaultBonusJackpot1049 : public BaseVaultBonus1049 {
  COMPONENT(VaultBonusJackpot1049, BaseVaultBonus1049)
 public:
  Ref<Animator> animator;
  std::string animTriggerOnEnable;
  std::vector<Ref<SceneObject>> grand, major, minor, mini;  // the letters of each word

  void Set(const BonusVaultSymbolInfo1049& bonus) override;

 protected:
  void OnCreated() override { Initialize(); }
  void OnEnabled() override;

 private:
  void Initialize();

  bool isInit_ = false;
  Ref<SceneObject> currentTarget_;
};

// A bonus on its way to where it is paid.
class VaultBonusMovableEffect1049 : public Component {
  COMPONENT(VaultBonusMovableEffect1049, Component)
 public:
  Ref<MovableEffect> movableEffect;
  Ref<BaseVaultBonus1049> vaultBonus;

  Ref<MovableEffect> Effect() const { return movableEffect; }
  Ref<BaseVaultBonus1049> Bonus() const { return vaultBonus; }
};

// What is inside a vault symbol.
class VaultSymbol1049 : public Component {
  COMPONENT(VaultSymbol1049, Component)
 public:
  static constexpr std::string_view GOLD_EFFECT_ANIM = "Hit";

  Ref<VaultBonusText1049> dpText, extraSpinText;
  Ref<VaultBonusJackpot1049> jackpotText;
  Ref<SceneObject> gold;
  Ref<Animator> goldAnimator;
  Ref<SceneObject> openBack;  // optional: behind a half-open door

  void Set(const BonusVaultSymbolInfo1049& bonus, float scale);
  void SetWithDelay(float delay, BonusVaultSymbolInfo1049 bonus, float scale);
  void HideAllItems();
  void HitGold();

 protected:
  void OnCreated() override;
  void OnEnabled() override { HideAllItems(); }

 private:
  void OnVisualActivationChange(Ref<Symbol>, SymbolVisualType type, bool isOn);
  void ShowInWords(std::string words);

  std::string words_;  // what the vault shows; empty while it is closed
};

}  // namespace slots::s1049
