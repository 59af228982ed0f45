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

// Shows which vaults start the free game, and hides the change of the reels meanwhile.
class VaultBonusIntro1049 : public Component {
  COMPONENT(VaultBonusIntro1049, Component)
 public:
  enum class VaultDisplayType { None, Red, Purple, Green };
  struct VaultDisplay {
    RECORD(VaultDisplay)
    Ref<SceneObject> red, purple, green;
    std::vector<Ref<SceneObject>> etc;  // shown with any vault
    void Set(VaultDisplayType type) const;
    bool IsOn() const;
  };
  // Where the vaults of one combination stand.
  struct ValutDisplayInfo {
    RECORD(ValutDisplayInfo)
    bool red = false, purple = false, green = false;
    VaultDisplayType center{}, left{}, right{};
  };
  using Callback = std::function<void()>;

  VaultDisplay vaultCenter, vaultLeft, vaultRight;
  Ref<SoundPlayer> vaultAppearSFX;
  std::vector<ValutDisplayInfo> displayInfoList;

  void Show(bool isRed, bool isGreen, bool isPurple, Callback onStart, Callback onStartClose = {},
            Callback onClose = {});
  Routine WaitForHide();

  // --- called by its animation
  void OnStart();
  void OnStartClose();
  void OnVaultAppearToCenter() { PlayAppear(vaultCenter); }
  void OnVaultAppearToLeft() { PlayAppear(vaultLeft); }
  void OnVaultAppearToRight() { PlayAppear(vaultRight); }
  void Hide();

 protected:
  void OnCreated() override;

 private:
  void PlayAppear(const VaultDisplay& place) const;

  Callback onStart_, onStartClose_, onClose_;
  bool isShow_ = false;
};
ENUM_NAMES(VaultBonusIntro1049::VaultDisplayType, None, Red, Purple, Green)

}  // namespace slots::s1049
