#pragma once
// What the phone lays over the game, such as a web page or the store's payment sheet: a few lines,
// and the answers that the player can give. It takes all touches until one is chosen.
#include "engine/ui/describable.h"

namespace client::practice {

class PhoneSheet : public Component, public Describable {
  COMPONENT(PhoneSheet, Component)
 public:
  struct Choice {
    std::string name;
    std::function<void()> act;
  };
  static Ref<PhoneSheet> Show(std::string title, std::vector<std::string> lines,
                              std::vector<Choice> choices);
  void Choose(size_t index);  // closes the sheet
  void Dismiss() { Choose(choices_.size() - 1); }
  void Describe(Description& out) override;

 private:
  std::vector<std::string> lines_;
  std::vector<Choice> choices_;  // the last one leaves without doing anything
};

}  // namespace client::practice
