#pragma once
#include "slots/legacy/states/restore_base.h"

namespace client::legacy {

class MultiStepWheelController;

// One of the games that a window can run.
struct BonusGameElement {
  RECORD(BonusGameElement)
  enum class StartMethod { ACTIVE, INSTANCE };  // the target itself, or a new copy for each run

  Ref<SceneObject> target;
  StartMethod startMethod = StartMethod::ACTIVE;
  bool isCharacterOn = false;
  Ref<SceneObject> characterObject;
};
ENUM_NAMES(BonusGameElement::StartMethod, ACTIVE, INSTANCE)

// The bonus game object of a machine that has several games: it runs the one that the score list
// names. That game is its child. It gets "BonusGameRestoreDataSave" if it was interrupted, then
// "StartBonusGame", and answers "BonusGameIsEnd".
class QuadrupleSelectWindow : public Component {
  COMPONENT(QuadrupleSelectWindow, Component)
 public:
  std::vector<BonusGameElement> bonusGames;  // by the id of the game
  Ref<MultiStepWheelController> wheelController;

  BonusGameElement selectGame;  // with the object that is shown
  bool isStart = false;
  bool isRestore = false;  // for the whole of a resumed run

  void StartBonusGame(const SlotBonusGameInfo& info);
  void RestartBonusGame(const SlotInfoRestoreDataBonus& restoreData);
  void BonusGameIsEnd();
  void SendMessageOnGameEnd();
  void RestoreDataSendMessage();

 private:
  void Select(const BonusGameElement& game);
  Routine EndUnknownGame();

  SlotInfoRestoreDataBonus slotInfoRestoreDataBonus;
  int bonusGameTitle = 0;
  SlotBonusGameInfo slotInfo;
};

}  // namespace client::legacy
