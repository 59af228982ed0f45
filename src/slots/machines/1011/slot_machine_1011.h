#pragma once
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1011 {

class PickManager1011;
class WildConvertEffector1011;

// In free spins a santa on the fifth reel reveals a gift, and all symbols of that kind turn wild.
// In any other spin an extra lets the player pick a gift.
class SlotMachine1011 : public SlotMachine {
  COMPONENT(SlotMachine1011, SlotMachine)
 public:
  static constexpr std::string_view SYMBOL_ID_WILD = "9", SYMBOL_ID_SANTA = "10";

  Ref<SymbolPool> symbolPool;
  Ref<PickManager1011> pickManager;
  Ref<WildConvertEffector1011> wildConvertEffector;

  Routine SpinEndState() override;
  Routine ResultStartState() override;

 private:
  bool HasSantaGift() const;
  Ref<Symbol> FindSanta() const;
  Routine StartSantaGift();
  Routine ConvertToWild(Vec3 santa, SymbolPosition cell);
  bool HasPickGift() const;
  Routine TriggerPickGift();
};

}  // namespace slots::s1011
