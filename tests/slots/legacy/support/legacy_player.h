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
    Waiting,    // in auto spin, and leaves every choice to the countdown
    Leaving,    // loses the machine whenever the operator has kept something new, and comes back
  };

  explicit LegacyPlayer(int id);

  LobbyApp app;
  // Controls that are pressed whenever the screen offers them: a bonus game adds its own.
  std::vector<std::string> answers{"Collect"};
  bool isUpright = true;        // as the lobby's list has it
  int timesLeft = 0;            // in the last round
  bool checksBonusWin = false;  // each bonus game must have added its total to the win at its end
  std::string loadingError;     // one that loading may log; it is cleared when it has
  std::function<void()> whileLoading;  // in every frame of Enter, to overrule the design
  bool isWatching = false;
  std::string seen;  // while it is watching: the screen, twice a second

  const practice::LegacyMachine& Machine() const;
  practice::LegacyDealer::OpenRound* Round() const;
  int64_t Balance() const;  // at the operator, in bits

  // These report a failure themselves, and answer whether it went well.
  bool Enter();
  bool Leave();                                                      // in any state
  bool Play(const std::string& round, Style style = Style::ByHand);  // no name: a random one
  // Plays the round and then a loss. Each text must show meanwhile, and be gone afterwards.
  bool PlayAndExpectShown(const std::string& round, const std::vector<std::string>& texts);
  bool OpenAutoSpinList();
  bool Begin(const std::string& round);  // only presses the spin button
  bool PlayUntil(const std::function<bool()>& condition);
  bool PlayToStep(int step, const std::vector<uint8_t>& data);  // until the machine saves that
  bool PlayToEnd();

  bool IsIdle() const;
  bool TryPress(std::string_view name);  // a control of exactly that name or text

  static void PlayEveryRound(int id, Style style, const std::vector<std::string>& moreAnswers,
                             bool checksBonusWin = false);
  static void Soak(int id, const std::vector<std::string>& moreAnswers);

 private:
  bool Download();
  bool CheckOutcome(const std::string& record, int64_t won);
  void WatchBonusWin();
  bool Fail(std::string_view what);

  const int id_;
  practice::Player& account_;
  std::string round_;
  bool isDownloaded_ = false;
  bool isWaiting_ = false;
  std::optional<int64_t> winBeforeBonus_;  // while a bonus game runs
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

// The same for a machine with bonus games, which must also end by the countdown alone, and show
// their whole win once wherever they were left.
#define LEGACY_BONUS_TEST(id, style, ...)                                              \
  TEST(LegacyMachine##id, Plays##style) {                                              \
    LegacyPlayer::PlayEveryRound(id, LegacyPlayer::Style::style, {__VA_ARGS__}, true); \
  }
#define LEGACY_BONUS_TESTS(id, ...)            \
  LEGACY_BONUS_TEST(id, ByHand, __VA_ARGS__)   \
  LEGACY_BONUS_TEST(id, Skipping, __VA_ARGS__) \
  LEGACY_BONUS_TEST(id, Waiting, __VA_ARGS__)  \
  LEGACY_BONUS_TEST(id, Leaving, __VA_ARGS__)  \
  TEST(LegacyMachine##id, Soak) { LegacyPlayer::Soak(id, {__VA_ARGS__}); }

}  // namespace client::legacy
