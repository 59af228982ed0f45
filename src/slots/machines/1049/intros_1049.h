#pragma once
#include "slots/machines/1049/feature_info_1049.h"

namespace slots::s1049 {

// Covers the screen while the reels and a bonus change places.
class BonusIntro1049 : public Component {
  COMPONENT(BonusIntro1049, Component)
 public:
  using Callback = std::function<void()>;

  void Show(Callback onStart);
  Routine WaitForHide();

  // --- called by its animation
  void OnStart();
  virtual void Hide();

 protected:
  void OnCreated() override;

 private:
  Callback onStart_;
  bool isShow_ = false;
};

class MegaBonusIntro1049 : public BonusIntro1049 {
  COMPONENT(MegaBonusIntro1049, BonusIntro1049)
};

// Shows which vaults start the free game.
class VaultBonusIntro1049 : public BonusIntro1049 {
  COMPONENT(VaultBonusIntro1049, BonusIntro1049)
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

  VaultDisplay vaultCenter, vaultLeft, vaultRight;
  Ref<SoundPlayer> vaultAppearSFX;
  std::vector<ValutDisplayInfo> displayInfoList;

  void Show(bool isRed, bool isGreen, bool isPurple, Callback onStart, Callback onStartClose = {},
            Callback onClose = {});

  // --- called by its animation
  void OnStartClose();
  void OnVaultAppearToCenter() { PlayAppear(vaultCenter); }
  void OnVaultAppearToLeft() { PlayAppear(vaultLeft); }
  void OnVaultAppearToRight() { PlayAppear(vaultRight); }
  void Hide() override;

 private:
  void PlayAppear(const VaultDisplay& place) const;

  Callback onStartClose_, onClose_;
};
ENUM_NAMES(VaultBonusIntro1049::VaultDisplayType, None, Red, Purple, Green)

}  // namespace slots::s1049
