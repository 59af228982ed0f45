#pragma once
// What the top bar of the slot machines shows of the chip bank, which takes a share of every bet,
// and of free refills.
#include "engine/animation/tween.h"
#include "lobby/bars/tooltip_controller.h"

namespace engine {
class Animator;
class Text;
}  // namespace engine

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
  void ShowChipBankEffect();  // while it shows, nothing
};

// The share of the bet that goes there, for two seconds.
class SlotChipSavingTooltip : public TooltipController {
  COMPONENT(SlotChipSavingTooltip, TooltipController)
 public:
  Ref<Text> _txtValue;
  using Base::Show;
  void Show(double rate);

 private:
  Tween _tween;
};

class SlotChipRefill : public Component {
  COMPONENT(SlotChipRefill, Component)
 public:
  Ref<Animator> AniRoot;
  Ref<Text> TxtRefillChip, TxtCount;
  void ShowChipRefill(const Kavrin::Lobby::CasinoFreeCharge_Ans& answer);
};

}  // namespace client
