#pragma once
// A machine on the older flow, made of the hub's own components and without a design. Its server
// answers with the results that a test has queued, and its reels stop as soon as they may.
#include "slots/legacy/flow/feature_states.h"
#include "slots/legacy/flow/spin_states.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"
#include "test_app.h"

namespace client::legacy {

// Stands in for the server's client, the reels and a bonus game.
class RigSurroundings : public Component {
  COMPONENT(RigSurroundings, Component)
 public:
  std::deque<SlotInfoGameStart> results;
  std::vector<std::vector<int>> options;  // of each spin request
  std::vector<int> savedSteps;
  int ends = 0;

  Routine GameStart();
  Routine GameEnd();
  void SendRestoreData(int step);
  Routine Halt();
  void Ignore() {}
  Routine StartBonusGame(SlotBonusGameInfo info);
};

// Notes the states as they are entered.
class RigInterface : public SlotGameUserInterfaceBase {
  COMPONENT(RigInterface, SlotGameUserInterfaceBase)
 public:
  std::string path;
  std::vector<int> linesShown, freeCounts;
  int refusals = 0;

  Routine OnSetState(SlotGameState state) override {
    co_return void(path += EnumName(state) + " ");
  }
  void OnStartLineEvent(int line, int64_t) override { linesShown.push_back(line); }
  void OnUpdateFreeGameCount(int count) override { freeCounts.push_back(count); }
  void OnErrorNotEnoughMoney() override { ++refusals; }
};

class MachineRig : public testing::Test {
 protected:
  static constexpr int64_t kBalance = 10'000, kBet = 300;

  MachineRig();

  template <class T>
  Ref<T> Add(Ref<SceneObject> parent = {}) {
    return SceneObject::Create(std::string(T::StaticClass().name), parent)
        ->template AddComponent<T>();
  }
  static SlotInfoGameStart Lost() {
    return {.BaseMultiplier = 1, .DisplaySymbolInfo = {{1, 2, 3}}};
  }
  static SlotInfoGameStart Won(std::vector<int64_t> lineScores);
  bool RunUntilIdle();  // ready again, with no auto spin left
  bool Spin();

  TestApp app;
  Ref<SlotGameController> hub;
  Ref<SlotGameMoneyBase> money;
  Ref<RigSurroundings> outside;
  Ref<RigInterface> screen;
};

}  // namespace client::legacy
