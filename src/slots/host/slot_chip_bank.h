#pragma once
// What the top bar of the slot machines shows of the chip bank, which takes a share of every bet,
// and of free refills.
#include "engine/animation/tween.h"
#include "lobby/bars/tooltip_controller.h"

namespace Kavrin::Lobby {
struct CasinoFreeCharge_Ans;
}

namespace client {

class SpriteSetter;

// Chips fly into the bank.
class SlotChipSavingEffect : public Component {
  COMPONENT(SlotChipSavingEffect, Component)
 public:
  Ref<Animator> AniRoot;      // inactive while nothing is shown
  void ShowChipBankEffect();  // ignored while the effect shows

 protected:
  void OnDisabled() override;
};

// Shows for two seconds which share of the bet goes into the bank.
class SlotChipSavingTooltip : public TooltipController {
  COMPONENT(SlotChipSavingTooltip, TooltipController)
 public:
  Ref<Text> _txtValue;
  using Base::Show;
  void Show(double rate);

 private:
  Tween _tween;
};

// A banner with the share of the bet that goes into the bank.
class SlotChipSaving : public Component {
  COMPONENT(SlotChipSaving, Component)
 public:
  Ref<Animator> AniRoot;  // inactive while nothing is shown
  Ref<Text> TxtSavingRate;
  Ref<SpriteSetter> SprSetterMembers;
  void ShowChipSaving_Tooltip(double rate);  // in percent; ignored while the banner shows
};

class SlotChipRefill : public Component {
  COMPONENT(SlotChipRefill, Component)
 public:
  Ref<Animator> AniRoot;
  Ref<Text> TxtRefillChip, TxtCount;
  void ShowChipRefill(const Kavrin::Lobby::CasinoFreeCharge_Ans& answer);
};

}  // namespace client
