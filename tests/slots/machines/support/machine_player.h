#pragma once
// A player who downloads a numbered machine, opens it and plays it against the practice operator.
// The machine's own tests may use him too:
//
//   MachinePlayer player({.id = 1020});
//   ASSERT_TRUE(player.Enter());
//   player.Begin("link");
//   ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("1,800"); }));
//   ASSERT_TRUE(player.Finish());
#include "lobby/lobby_app.h"
#include "practice/slots/slot_dealer.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots {

class MachinePlayer;

enum class PlayStyle {
  ByHand,     // presses what the machine and its popups offer, one control after the other
  Automatic,  // auto spin; presses something only when nothing has happened for a long time
  Skipping,   // as by hand, and keeps pressing the spin or stop button
  Leaving,    // as by hand, and leaves and comes back after each answer within a feature
};

struct MachineOptions {
  int id = 0;
  // States of the machine that no round leads to, each with the reason.
  std::map<std::string, std::string> unreached;
  // States in which auto spin waits for the player though the operator awaits no choice of his,
  // each with the reason.
  std::map<std::string, std::string> asksInAuto;
  // Controls that the player leaves alone, by a part of their object's name or of their text.
  std::vector<std::string> avoid;
  // Before each press of the spin button, such as marking the numbers of a keno board.
  std::function<void(MachinePlayer&)> beforeSpin;
  // Twice a second while a round is played, for what a press can't do. True: he has acted.
  std::function<bool(MachinePlayer&)> act;
  // The answers are spoiled on purpose: what they pay and what they say is won needn't agree.
  bool isSpoiled = false;
};

// Functions that return false have already failed the test, and have said why.
class MachinePlayer {
 public:
  explicit MachinePlayer(MachineOptions options, unsigned seed = 20);
  ~MachinePlayer();

  client::LobbyApp app;
  std::vector<std::string> states;  // entered since the round began
  std::vector<std::string> acts;    // of the special requests since then

  // Until the machine is idle, or has begun to restore a feature.
  [[nodiscard]] bool Enter();
  [[nodiscard]] bool Leave();

  // A round from the press on the spin button to its end; without a name the dealer chooses.
  [[nodiscard]] bool Play(const std::string& round, PlayStyle style = PlayStyle::ByHand);
  // The same in parts. Finish checks that the machine is idle, that the balances agree, and that
  // the bar shows what the round has paid.
  void Begin(const std::string& round, PlayStyle style = PlayStyle::ByHand);
  [[nodiscard]] bool PlayUntil(const std::function<bool()>& condition);
  // Presses nothing until the game offers the control with these words, and then that one.
  [[nodiscard]] bool Choose(const std::string& words);
  [[nodiscard]] bool Finish();

  template <class T = SlotMachine>
  Ref<T> Machine() const {
    return machine_ ? machine_->GetComponent<T>() : Ref<T>();
  }
  client::practice::SlotGame& Game();  // the operator's side
  bool HasEntered(const std::string& state) const { return everEntered_.contains(state); }
  // Whether auto spin has waited for his hand in that state, without a choice of his to make.
  bool HasAskedInAuto(const std::string& state) const { return askedInAuto_.contains(state); }

 private:
  bool Download();
  void OnStateChange(const std::string& state);
  bool IsIdle();
  bool Act();
  bool ShouldLeave();
  bool PressOffered(std::string_view words = {});
  bool BeginAutoSpin(int spins);
  bool PressSpinButton();
  int64_t Balance() const;  // the operator's
  bool IsWhatWasPaid(int64_t won) const;
  bool ShowsWhatItPaid();
  bool ShowsNoMoreThanWasDealt();
  bool ShowsWhatFreeSpinsPaid();
  bool NeedsHandInAuto(const client::ScreenItem& control);
  bool Fail(std::string_view what);

  MachineOptions options_;
  client::practice::Player& account_;
  Ref<SlotMachine> machine_;
  Object listener_;
  bool isDownloaded_ = false;
  std::set<std::string> everEntered_, askedInAuto_;

  std::string round_;
  PlayStyle style_ = PlayStyle::ByHand;
  int answersAtBegin_ = 0, answersAtLeaving_ = 0, timesLeft_ = 0;
  int autoSpinsLeft_ = 0;  // below 0 when it doesn't end
  int64_t balanceBeforeWins_ = 0, balanceBeforeLastGame_ = 0;
  int64_t lastTotal_ = 0;  // of the round before, which the bar shows until the first result
  int freeSpins_ = 0, addedFreeSpins_ = 0;
  bool barHasWholeRound_ = true;  // not with a second paid spin, nor if an answer came too late
  double lastChange_ = 0, lastAction_ = 0;
  std::string askedFor_;
  double askedSince_ = 0;
  size_t presses_ = 0;
};

}  // namespace slots
