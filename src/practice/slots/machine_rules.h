#pragma once
// Code for the answers that a description can't state, because they depend on what the player chose
// or on what was drawn. Each function gets the answer as the description has made it, and changes
// it. One object serves one player, so its members last between visits.
//
//   class PotRules : public MachineRules {
//     void Spin(SlotGame& game, slots::SpinData& spin) override {
//       int64_t& pot = game.Kept("pot")[0];
//       pot += std::ranges::count(spin.syms, kWild);
//       spin.extras = {{pot}};
//       if (pot >= 20 && game.RoundName().empty()) game.DealNext("bonus");
//     }
//   };
//   MACHINE_RULES("pot", PotRules)      in the description: "rules": "pot"
#include "practice/slots/slot_game.h"

namespace client::practice {

class MachineRules {
 public:
  virtual ~MachineRules() = default;

  virtual void Enter(SlotGame&, slots::EnterData&) {}
  virtual void Bet(SlotGame&, slots::BetData&) {}
  // Afterwards the dealer adds up the pays, unless earn is set.
  virtual void Spin(SlotGame&, slots::SpinData&) {}
  // These two return whether they have answered; if neither they nor a step do, it is an error.
  virtual bool Choice(SlotGame&, slots::ChoiceData&) { return false; }
  virtual bool Special(SlotGame&, slots::SpecialData&) { return false; }

  using Factory = std::shared_ptr<MachineRules> (*)();
  static bool Register(std::string_view name, Factory factory);
  static std::shared_ptr<MachineRules> Make(std::string_view name);  // null for an unknown name
};

#define MACHINE_RULES(name, Rules)                                          \
  [[maybe_unused]] static const bool ENGINE_JOIN(rulesAdded, __COUNTER__) = \
      ::client::practice::MachineRules::Register(                           \
          name, []() -> std::shared_ptr<::client::practice::MachineRules> { \
            return std::make_shared<Rules>();                               \
          });

}  // namespace client::practice
