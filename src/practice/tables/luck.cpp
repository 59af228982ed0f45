#include "practice/tables/luck.h"

namespace client::practice {

void Luck::Shuffle(int packs, const std::vector<int>& extraCards) {
  cards_ = extraCards;
  for (int i = 0; i < packs * 52; ++i) cards_.push_back(i % 52);
  std::ranges::shuffle(cards_, random_);
}

int Luck::TakeStacked() {
  if (stacked_.empty()) return kAny;
  int value = stacked_.front();
  stacked_.pop_front();
  return value;
}

int Luck::Draw() {
  if (cards_.empty()) throw std::logic_error("the cards have run out");
  int wanted = TakeStacked();
  // Random draws skip the cards that are stacked for later, so that no card comes twice.
  auto fits = [&](int card) {
    return wanted == kAny ? std::ranges::count(stacked_, card) == 0 : card == wanted;
  };
  if (auto found = std::find_if(cards_.rbegin(), cards_.rend(), fits); found != cards_.rend())
    std::swap(*found, cards_.back());
  int card = wanted == kAny ? cards_.back() : wanted;  // also where a shoe has none of it left
  cards_.pop_back();
  return card;
}

int Luck::ThrowDie() {
  int face = TakeStacked();
  return face >= 1 && face <= 6 ? face : 1 + Below(6);
}

}  // namespace client::practice
