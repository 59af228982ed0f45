#pragma once
// The road of a Baccarat table: the results of its shoe. A manager and its boards are components of
// one object, and meet at its EventProcess.
#include "protocol/baccarat.h"

namespace client {

class WonmeBoard;

class EventProcess : public Component {
  COMPONENT(EventProcess, Component)
 public:
  Event<const Kavrin::Baccarat::Road&> AfterCreateResult;  // oldest first
  Event<> AfterReset;
  Event<> AfterGridRedraw;
  Event<> AfterRemoveResult;
  Event<const Kavrin::Baccarat::Road&> AfterCreateItem;
};

// Base of what feeds results to boards.
class ScoreBoardManager : public Component {
  COMPONENT(ScoreBoardManager, Component)
 public:
  using Road = Kavrin::Baccarat::Road;
  Ref<WonmeBoard> baseWonmeBoard;  // which the derived roads follow
  Ref<EventProcess> eventProcess;

  virtual void ChildDataProcess(const Road& road);
  virtual void TotalPosProcess(const Road& road);

 protected:
  // For the test modes of the boards.
  static Road AddMadeUpRound(std::vector<Road>& roads, Kavrin::Baccarat::TWIN_STATE winState,
                             int rank, Kavrin::Baccarat::TPAIR_STATE pairState);
  Kavrin::Baccarat::TWIN_STATE WinnerForLongRuns() const;
};

// Each round counts under one winner, and under at most one kind of pair.
struct RoadCounts {
  explicit RoadCounts(std::span<const Kavrin::Baccarat::Road> roads);

  int rounds = 0;
  int player = 0, banker = 0, superSix = 0, tie = 0;
  int playerPair = 0, bankerPair = 0, bothPairs = 0;

  std::string WithShare(int count) const;  // "3 (30.0%)"
};

}  // namespace client
