#pragma once
#include "engine/ui/describable.h"

namespace client {

class CardButtonController;
class GameController;

// The window in which the player picks, of his four cards, one to discard and then one to show.
class SelectCardController : public Component, public Describable {
  COMPONENT(SelectCardController, Component)
 public:
  Ref<GridLayoutGroup> Grid_CardList;
  Ref<SceneObject> Box_RemainTime;
  Ref<GameController> pController;
  Ref<Text> Text_Title;
  int SelectFirstIndex = -1;   // the discard's place in the hand
  int SelectSecondIndex = -1;  // that of the open card
  bool SelectFinished = false;
  bool SendSelectCardInfo = false;  // the request has gone out
  std::vector<Ref<CardButtonController>> ButtonControllerList;
  float CountWaitTime = 0;  // seconds before the countdown is shown
  float CountEndTime = 5;
  float RemainTime = 0;

  void Initialize();
  void InitializeCardList();
  void CreateCardList(const std::vector<int>& cards);
  void ClearCardList();
  void ToggleTitleText();
  void SendSelectedCardInfo();  // fills in what has not been chosen
  void Describe(Description& out) override;

 private:
  Routine CheckCardSelectDone();
  Routine StartCountRemainTime(float waitTime);
};

}  // namespace client
