#pragma once
// Plays a machine of the older generation against the practice operator, through the controls on
// the screen. LEGACY_MACHINE_TESTS(id, answers...) plays every round of its description in every
// style, and then random spins: SPINS=5000 makes a soak of those, and SEED repeats one.
#include "lobby/lobby_app.h"
#include "practice/legacy/legacy_dealer.h"

namespace client::legacy {

class LegacyPlayer {
 public:
  enum class Style {
    ByHand,
    Skipping,   // presses the spin button whenever it can
    Automatic,  // in auto spin
    Leaving,    // loses the machine whenever the operator has kept something new, and comes back
  };

  explicit LegacyPlayer(int id);

  LobbyApp app;
  // Controls that are pressed whenever the screen offers them: a bonus game adds its own.
  std::vector<std::string> answers{"Collect"};
  int timesLeft = 0;  // in the last round
  bool isWatching = false;
  std::string seen;  // while it is watching: the screen, twice a second

  const practice::LegacyMachine& Machine() const;
  int64_t Balance() const;  // at the operator, in bits

  // These report a failure themselves, and answer whether it went well.
  bool Enter();
  bool Leave();                                                      // in any state
  bool Play(const std::string& round, Style style = Style::ByHand);  // no name: a random one
  bool OpenAutoSpinList();
  bool PlayUntil(const std::function<bool()>& condition);

  bool IsIdle() const;
  bool TryPress(std::string_view name);  // a control of exactly that name or text

  static void PlayEveryRound(int id, Style style, const std::vector<std::string>& moreAnswers);
  static void Soak(int id, const std::vector<std::string>& moreAnswers);

 private:
  bool Download();
  bool CheckOutcome(const std::string& record, int64_t won);
  bool Fail(std::string_view what);
  practice::LegacyDealer::OpenRound* Round() const;

  const int id_;
  practice::Player& account_;
  std::string round_;
  bool isDownloaded_ = false;
};

#define LEGACY_MACHINE_TEST(id, style, ...)                                      \
  TEST(LegacyMachine##id, Plays##style) {                                        \
    LegacyPlayer::PlayEveryRound(id, LegacyPlayer::Style::style, {__VA_ARGS__}); \
  }
#define LEGACY_MACHINE_TESTS(id, ...)             \
  LEGACY_MACHINE_TEST(id, ByHand, __VA_ARGS__)    \
  LEGACY_MACHINE_TEST(id, Skipping, __VA_ARGS__)  \
  LEGACY_MACHINE_TEST(id, Automatic, __VA_ARGS__) \
  LEGACY_MACHINE_TEST(id, Leaving, __VA_ARGS__)   \
  TEST(LegacyMachine##id, Soak) { LegacyPlayer::Soak(id, {__VA_ARGS__}); }

}  // namespace client::legacy
