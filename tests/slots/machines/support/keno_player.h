#pragma once
// Marking the board of a keno machine, and answers to its spins.
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "slots/framework/keno/keno.h"
#include "slots/machines/support/machine_player.h"
#include "slots/machines/support/odd_extras.h"

namespace slots {

inline void QuickPickIfUnmarked(MachinePlayer& player) {
  Ref<Keno> keno = player.Machine<Keno>();
  if (!keno->kenoManager->OnEnableSpinState()) player.app.Press(keno->KenoUI->quickPickButton);
}

// A machine at a bet of 100 whose marks are 1 to 10. The server confirms all marks.
template <class Machine>
struct KenoRig : SlotRig<Machine> {
  explicit KenoRig(int id) : SlotRig<Machine>(id) {
    this->enter = R"({"bets":[100,200],"extras":[1,2,3,4,5,6,7,8,9,10,0]})";
    this->bet = R"({"bet":100,"progs":[90000,50000,30000]})";
    this->machine->OnKenoRequest.Add(
        [this](const std::vector<int>&) { this->machine->SetSpecial({.act = "pick"}); });
  }

  // The members of an answer whose draw is filled up with misses before the `last` numbers.
  static std::string Draw(std::vector<int> last, int multiple, int step = 0) {
    std::vector<int> extras{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 71, 72, 73};
    for (int miss = 41; extras.size() + last.size() < 33; ++miss) extras.push_back(miss);
    extras.insert(extras.end(), last.begin(), last.end());
    int hits = static_cast<int>(std::ranges::count_if(last, [](int n) { return n <= 10; }));
    extras.insert(extras.end(), {hits, step, multiple});
    return Format(R"("extras":[{0}])", LudraExtensions::ToEachString(extras));
  }
  static std::string Win(int base, int multiple) {
    return Format(R"("earn":{0},"allwins_mul":{1},"pays":[{3}"ori":{2},"pay":{2}{4}])",
                  base * multiple, multiple, base, "{", "}");
  }

  // The amounts that the total has shown, without repetitions.
  std::vector<std::string> Totals() const {
    std::vector<std::string> totals;
    for (const std::string& event : this->events)
      if (event.starts_with("total ") && (totals.empty() || totals.back() != event.substr(6)))
        totals.push_back(event.substr(6));
    return totals;
  }

  void PlayOddAnswers() {
    std::string noCells(70, '9');
    for (size_t i = 1; i < noCells.size(); i += 3) noCells[i + 1] = ',';
    std::string sameCell = "1";
    for (int i = 0; i < 66; ++i) sameCell += ",1";
    for (const std::string& extras : {std::string(), noCells + "," + noCells, sameCell})
      PlayWithExtras(*this, "", extras);
  }
};

}  // namespace slots

// The player leaves the cells and the side panel alone while he waits.
#define KENO_CASE(id) \
  MACHINE_CASE(id, .avoid = {"No.", "changeStateBtn"}, .beforeSpin = QuickPickIfUnmarked)
