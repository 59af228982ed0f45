#pragma once
// The chance of each ranking for the player's finished hand, counted over every way in which the
// cards he cannot see could complete it.
#include "app/base/singleton.h"
#include "protocol/Kavrin/SCOREINDEX_SEVEN_CARD.h"

namespace client {

// One request and its result. It shares nothing with other requests or with the table.
class HandOdds {
 public:
  static constexpr size_t kGrades = 17;

  // A number that is no card of the deck takes a place in the hand and matches nothing.
  HandOdds(std::vector<int> myCards, std::vector<int> otherCards, int currentScore, int handSize);

  void StartScore();  // counts; on any thread
  void Cancel() { isCancelled_.store(true, std::memory_order_relaxed); }
  bool IsDone() const { return isDone_.load(std::memory_order_acquire); }

  // By hand code, once it is done. Codes below the present hand have 100, and so has a finished
  // one.
  std::array<double, kGrades> percentGrade{};

  // Bit n is card n. Hands of no pair, and the codes that have no row, are never the answer.
  using CardMap = uint64_t;
  static CardMap MakeMyCardMap(std::span<const int> cards);
  static std::optional<Kavrin::SCOREINDEX_SEVEN_CARD> CheckGrade(CardMap hand);
  static int64_t Math_Combination(int n, int r);

 private:
  void CalculatePercent();
  std::vector<int> MakeLeftCardList() const;
  void DoWhile(CardMap hand, std::span<const int> unseen, int toDraw);
  void MakePercent(int64_t sets);
  void SuccessGrade();

  const std::vector<int> myCards_, otherCards_;
  const int currentScore_, canReciveCardCnt;
  std::array<uint32_t, kGrades> countGrade{};
  std::atomic<bool> isDone_ = false, isCancelled_ = false;
};

// Runs each request on a thread of its own. The main thread waits for one only at the end of the
// run.
class PercentCalculator : public Singleton<PercentCalculator> {
 public:
  ~PercentCalculator();

  // Returns at once. The requests before it are cancelled.
  std::shared_ptr<const HandOdds> Calculate(std::vector<int> myCards, std::vector<int> otherCards,
                                            int currentScore, int handSize);

 private:
  struct Worker {
    std::shared_ptr<HandOdds> odds;
    std::jthread thread;
  };
  std::list<Worker> workers_;
};

}  // namespace client
