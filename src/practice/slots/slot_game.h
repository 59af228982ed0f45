#pragma once

#include "practice/slots/machine_description.h"

namespace client::practice {

class MachineRules;

// A request that neither the description nor the machine's rules have an answer to.
class DealError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// One player's game on one machine. It makes the answers from the description, counts free spins
// and respins, and keeps all that lasts between visits.
class SlotGame {
 public:
  enum class SpinKind { Paid, Free, Link, Respin };

  SlotGame(const MachineDescription& machine, std::mt19937& random,
           std::shared_ptr<MachineRules> rules = {});

  // Plays every branch of every round once. This finds the description's mistakes, and lengthens
  // the client's strips by the grids that the rounds state. Throws ContentError.
  static void Rehearse(MachineDescription& machine);

  // --- answers
  slots::EnterData Enter();
  slots::BetData Bet(int64_t bet);
  slots::SpinData Spin();
  slots::ChoiceData Choose(int choice);
  slots::SpecialData Special(const std::string& act, const Numbers& sent);
  // Goes on from an answer that was made elsewhere.
  void Remember(const slots::SpinData& spin);
  void Remember(const slots::ChoiceData& choice);

  // --- money
  int64_t TotalBet() const { return bet_; }
  int64_t Price(std::string_view boughtFeature);   // of the next spin
  void Stake(int64_t price) { staked_ = price; }   // for that spin, and the feature that it starts
  void Pay(int64_t amount) { unpaid_ += amount; }  // beside the win of a spin
  int64_t TakeWinnings() {
    staked_ -= unpaid_;
    return std::exchange(unpaid_, 0);
  }
  // What the running feature has cost beyond what it has won so far.
  int64_t OpenStake() const { return IsInFeature() ? std::max<int64_t>(staked_, 0) : 0; }
  int64_t Jackpot(int grade) const;
  int64_t WinJackpot(int grade);  // its value; it then starts anew

  // --- rounds
  void DealNext(std::string round) { next_ = std::move(round); }  // once the running one is over
  // The next spin shows these symbols, grid after grid, and pays their lines. No round begins by
  // chance with it. Symbols that don't fill its reels exactly are ignored.
  void ForceGrid(std::vector<int> syms) { forced_ = std::move(syms); }
  void DropRoundThatDoesNotResume();                           // when the player comes back
  const std::string& RoundName() const { return roundName_; }  // of the last spin; empty: plain
  bool IsInRound() const { return !steps_.empty() || IsInFeature(); }
  bool IsInFeature() const;   // the machine has something to restore when it is entered now
  bool AwaitsPlayer() const;  // a choice or a special request comes next
  SpinKind NextSpinKind() const;
  const slots::SpinData& LastSpin() const { return last_; }
  int Answers() const { return answers_; }  // to spins, choices and special requests

  // --- for rules
  const MachineDescription& Machine() const { return *machine_; }
  const ReelSet& Reels() const { return *reels_; }  // of the spin being dealt
  // A value of "kept", or of "keptPerBet" at the current bet. "marks" has the numbers that the last
  // special request carried.
  Numbers& Kept(std::string_view name);
  // For features whose special requests the rules answer: while it is set, the game is in a
  // feature and takes no spin.
  void AwaitSpecial(bool awaits) { awaitsSpecial_ = awaits; }
  bool AwaitsSpecial() const { return awaitsSpecial_; }
  int Roll(int sides) { return static_cast<int>((*random_)() % static_cast<unsigned>(sides)); }

 private:
  using Layers =
      std::vector<const ContentNode*>;  // what states an answer; the last one counts most

  static void RehearseRest(SlotGame game, MachineDescription& machine);
  void BeginRound();
  std::string DrawRound();
  void InsertSteps(const ContentNode& steps, int depth = 0);
  const ContentNode* NextAnswers(std::string_view request) const;
  Layers TakeSpinLayers(SpinKind kind);
  template <class T>
  void TakeAnswer(const ContentNode& stated, T& answer);

  void CountSpins(SpinKind kind, const Layers& layers, slots::SpinData& spin) const;
  bool PutForcedGrids(slots::SpinData& spin);
  void DealGrids(bool paysStatedGrids, slots::SpinData& spin);
  void DealGrid(bool paysStatedGrid, ReelSet::Grid& syms, std::vector<slots::Pay>& pays);
  void SendStrips(const Layers& layers, slots::SpinData& spin);
  void AddUpPays(slots::SpinData& spin) const;
  void AddRunningFeature(slots::EnterData& enter);

  const ReelSet* FindReels(const ContentNode* name) const;
  ValueScope Scope();
  void Keep(const ContentNode& stated);
  Numbers* FindKept(std::string_view name);
  Numbers Jackpots() const;
  std::optional<slots::BuyData> Offers();

  const MachineDescription* machine_;
  std::mt19937* random_;
  std::shared_ptr<MachineRules> rules_;

  int64_t bet_;
  int64_t staked_ = 0, unpaid_ = 0;
  int64_t featureWin_ = 0;  // of a running feature, which the client credits at its end
  Numbers jackpotGrowth_;   // in thousandths of a bet
  KeptValues kept_;
  std::map<int64_t, KeptValues> keptPerBet_;

  std::string roundName_, next_;
  std::vector<int> forced_;
  const NamedRound* round_ = nullptr;
  std::deque<const ContentNode*> steps_;  // those to come
  const ContentNode* resume_ = nullptr;   // what the last answer states for a player who comes back
  const ReelSet* reels_;
  const ReelSet* clientReels_;  // whose strips the client has
  slots::SpinData last_;
  int choice_ = -1;
  bool awaitsSpecial_ = false;
  int answers_ = 0;
};

}  // namespace client::practice
