#pragma once
// The road of a Baccarat table: the results of its shoe. The boards that draw it are not built yet.
#include <vector>

#include "engine/core/component.h"
#include "protocol/Kavrin/Baccarat/Road.h"

namespace client {

// Takes results to the boards of its object.
class EventProcess : public Component {
  COMPONENT(EventProcess, Component)
 public:
  Event<const Kavrin::Baccarat::Road&> AfterCreateResult;  // oldest first
  Event<> AfterReset;
  Event<> AfterGridRedraw;
};

// The main road. Not built yet.
class WonmeBoard : public Component {
  COMPONENT(WonmeBoard, Component)
 public:
  std::vector<std::vector<Kavrin::Baccarat::Road>> wonmeList;  // its columns
};

// Base of what shows a road.
class ScoreBoardManager : public Component {
  COMPONENT(ScoreBoardManager, Component)
 public:
  using Road = Kavrin::Baccarat::Road;
  Ref<WonmeBoard> baseWonmeBoard;
  Ref<EventProcess> eventProcess;

  virtual void ChildDataProcess(const Road& road);
  virtual void TotalPosProcess(const Road& road);
};

}  // namespace client
