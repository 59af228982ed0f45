#pragma once
#include "slots/legacy/hub/extension.h"

namespace client::legacy {

class SlotGameController;
class SlotGameControllerBonusBase;

// The argument of the message that starts a bonus game.
struct SlotBonusGameInfo {
  Ref<SceneObject> sender;  // takes the bonus game's messages
  int64_t playPoint = 0, winPoint = 0;
  int64_t betMoney = 0;
  int betPerLine = 0;
  std::vector<int> scoreList;  // the server's bonus data
  std::vector<double> extra;   // a jackpot list: from the second entry on, times the bet
  Ref<Animator> interaction;   // of the character

  SlotBonusGameInfo() = default;
  SlotBonusGameInfo(Ref<SceneObject> sender, int64_t playPoint, int64_t winPoint, int64_t betMoney,
                    int betPerLine, std::vector<int> scoreList, std::vector<double> extra = {},
                    Ref<Animator> interaction = {});
};

struct SlotBonusGameResult {
  std::vector<int> scores;
};

class SlotGameControllerBonusExtension : public Extension {
  EXTENSION(SlotGameControllerBonusExtension, Extension)
 public:
  Ref<SlotGameControllerBonusBase> bonusController;

  virtual Routine StartBonusGame() { co_return; }
  virtual Routine StopBonusGame() { co_return; }
  virtual void SaveBonusGame(const Bytes&) {}
  virtual void StartAutoPlay() {}
  HOOKS(SlotGameControllerBonusExtension, SaveBonusGame, StartAutoPlay)
};

// Between the flow and a bonus game, which is an object of its own. It takes an extension to run
// one.
class SlotGameControllerBonusBase : public Component {
  COMPONENT(SlotGameControllerBonusBase, Component)
 public:
  Ref<SlotGameController> gameController;
  Ref<SceneObject> bonusGameObject;
  std::string startBonusGameMessage = "StartBonusGame";
  std::string startAutoPlayMessage = "StartAutoPlay";
  Ref<SlotGameControllerBonusExtension> extension;

  virtual Routine StartBonusGame();
  virtual Routine StopBonusGame();
  virtual void StartAutoPlay();
  virtual void SaveBonusGame(const Bytes& bonusGameData);
};

}  // namespace client::legacy
