/*
 * Maps names to factory functions; each Make call builds a new rules object.
 */
#include "practice/slots/machine_rules.h"

namespace client::practice {

// Filled before main starts, and constant from then on.
static std::map<std::string_view, MachineRules::Factory>& RuleFactories() {
  // Created at the first call, so registrations from other files' static initializers find it
  // ready.
  static std::map<std::string_view, MachineRules::Factory> factories;
  return factories;
}

bool MachineRules::Register(std::string_view name, Factory factory) {
  return RuleFactories().emplace(name, factory).second;
}

std::shared_ptr<MachineRules> MachineRules::Make(std::string_view name) {
  auto found = RuleFactories().find(name);
  return found == RuleFactories().end() ? nullptr : found->second();
}

}  // namespace client::practice
