/*
 * Builds the machine that the tests run on and plays the parts around it. The constructor links
 * the hub with its components, creates a state object for each flow state and runs the machine up
 * to MainReady. From then on a press makes the logic call GameStart, which hands it the next
 * queued result, and a GameEnd closes the round. The reel sets carry surroundings of their own,
 * whose Halt ends the spin.
 */
#include "slots/legacy/hub/machine_rig.h"

#include "slots/legacy/loading/config.h"

namespace client::legacy {

FIELDS(RigSurroundings)
METHODS(RigSurroundings, GameStart, GameEnd, SendRestoreData, Halt, Ignore, StartBonusGame)
FIELDS(RigInterface)

Routine RigSurroundings::GameStart() {
  // Noted at once, before the wait, so it is the option as it was when the request came.
  options.push_back(Hub().logic->gameOption.option);
  Hub().restoreData.restoreStep = 10;
  co_await Seconds(0.1);
  // An empty queue makes at() throw, so a test has to queue a result for each request.
  SlotInfoGameStart result = results.at(0);
  results.pop_front();
  Hub().logic->GameStartDone(std::move(result));
}

Routine RigSurroundings::GameEnd() {
  co_await Seconds(0.1);
  // Counted before the logic is told, so whoever sees the flow go on also sees the new count.
  ++ends;
  Hub().logic->GameEndDone();
}

void RigSurroundings::SendRestoreData(int step) {
  Hub().restoreData.restoreStep = static_cast<uint8_t>(step);
  // Keeps the whole number, while restoreStep holds only its low eight bits.
  savedSteps.push_back(step);
}

Routine RigSurroundings::Halt() {
  co_await Seconds(Hub().option.SpinDelayTime());
  Hub().reelManager->OnStopReelSpinAll();
}

// Takes info by value, so the coroutine keeps its own copy across the wait. The score is sent
// before the end, as the end lets the flow go on.
Routine RigSurroundings::StartBonusGame(SlotBonusGameInfo info) {
  co_await Seconds(0.2);
  info.sender->SendMessage("OnBonusGameTotalScore", info.scoreList.at(0) * info.betMoney);
  info.sender->SendMessage("OnBonusGameEnd");
}

MachineRig::MachineRig() {
  SlotGameConfig& config = SlotGameConfig::Instance();
  std::tie(config.BigWin, config.HugeWin, config.MegaWin) = std::tuple(5, 10, 20);
  RestoreLevel::CurrentLevel() = RestoreLevel::Level::Max;

  hub = Add<SlotGameController>();
  outside = Add<RigSurroundings>();
  hub->interfaceManager = screen = Add<RigInterface>();
  hub->money = money = Add<SlotGameMoneyBase>();
  // With the three pay lines given to GameInit this makes the total bet of 300, the value of kBet.
  money->betPerLine = 100;
  money->baseScoringSpeed = 100;  // 1,500 a second at this bet
  hub->sound = Add<SlotGameSoundBase>();
  hub->sound->game = hub;
  // Creates the component by the type of the hub's own member, stores it there and gives it the
  // link back to the hub.
  auto attach = [&]<class T>(Ref<T>& part) { (part = Add<T>())->gameController = hub; };
  attach(hub->logic);
  attach(hub->button);
  attach(hub->reelEvent);
  attach(hub->reelManager);
  attach(hub->freeGameController);
  attach(hub->bonusGameController);
  attach(hub->machine);
  hub->logic->model = Add<SlotGameModel>();
  hub->logic->logicManager = outside->object;

  SlotGameReelManagerBase& reels = *hub->reelManager;
  for (Ref<SceneObject>* set : {&reels.mainReelManager, &reels.freeReelManager}) {
    *set = Add<RigSurroundings>()->object;
    (*set)->AddComponent<ReelManager>();
  }
  // Only the fifth message does something: it stops the reels after the spin delay. The others
  // need a receiver but no action.
  reels.sendMessage = {"Ignore", "Ignore", "Ignore", "Ignore",
                       "Halt",   "Ignore", "Ignore", "Ignore"};

  // Value 0 is skipped. For each other value up to MainEnd the state class is looked up by name,
  // so a new state in that range needs a class called SlotGameState plus its enum name.
  for (int id = 1; id <= static_cast<int>(SlotGameState::MainEnd); ++id) {
    std::string name = "SlotGameState" + EnumName(static_cast<SlotGameState>(id));
    Component* state =
        SceneObject::Create(name)->AddComponent(*Class::Find("client::legacy::" + name));
    hub->machine->enableStates.emplace_back(static_cast<SlotGameStateBase*>(state));
  }
  hub->machine->startState = hub->machine->enableStates[0];
  app.Step();
  hub->logic->GameInit(kBalance, SlotInfoGameInit{.PayLines = {{0}, {1}, {2}}});
  app.Step(5);
  // Emptying the path here lets a test see only its own states.
  EXPECT_EQ(std::exchange(screen->path, ""), "Init MainInit MainReady ");
}

SlotInfoGameStart MachineRig::Won(std::vector<int64_t> lineScores) {
  SlotInfoGameStart result = Lost();
  for (int line = 0; int64_t score : lineScores) {
    result.LineScores.emplace_back(line++, score, std::vector<int64_t>{score, 1, 1, 0, 0});
    result.TotalScore = result.TotalLineScore += score;
  }
  return result;
}

bool MachineRig::RunUntilIdle() {
  return app.Until(
      [&] {
        // Being ready is not enough: the hub is also ready between two auto spins and while a
        // start is already held.
        return hub->isMainReady() && !hub->button->IsAutoSpin() &&
               !hub->machine->IsHeld(SlotGameState::MainStart);
      },
      120);
}

bool MachineRig::Spin() {
  screen->path.clear();
  hub->OnClickSpin();
  // The press takes effect in the next frame. Without this step the hub could still count as idle
  // and the wait would end before the spin.
  app.Step();
  return RunUntilIdle();
}

}  // namespace client::legacy
