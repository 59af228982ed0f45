#pragma once
#include "tables/poker/table/card_table_controller.h"

namespace client {

class CardController;

// Badugi: four cards each and three draws. Its deals run beside the step queue, so that the old
// cards of an exchange leave while the new ones arrive.
class BadugiGameController : public CardTableController {
  COMPONENT(BadugiGameController, CardTableController)
 public:
  Ref<SceneObject> CardChangeBoard;
  std::vector<Ref<CardController>> BD_MyCardList;  // by place in the hand
  std::vector<Ref<SceneObject>> Button_CardSelect_UP, Button_CardSelect_Down;
  Ref<SceneObject> Button_CardChange_Enable, Button_CardChange_Disable;
  Ref<SceneObject> ObjSection;  // morning, afternoon or evening
  Ref<Animator> AniSection;

  const CardGame& Game() const override;
  void ReloadGameRoomInfo() override;
  void OneGame_Initialize() override;

  // --- the draw board
  void ShowCardChangeBoard(bool show);
  void SettingMyCardList(const std::vector<int>& suggested = {});  // selects those cards
  void SettingCardAutoSelected(int card);
  void SetCardSelectionToggle(int index, bool forceFalse);
  void SetAllCardSelected(bool selected);
  void RefreshSelectCardButtons();
  void RefreshChangeButton();
  // Sends the choice, or keeps it for the player's turn.
  void FinishCardSelect(bool change);
  void OnButtonChange() { FinishCardSelect(true); }
  void OnButtonPass() { FinishCardSelect(false); }
  void OnButtonChange_0() { SetCardSelectionToggle(0, false); }
  void OnButtonChange_1() { SetCardSelectionToggle(1, false); }
  void OnButtonChange_2() { SetCardSelectionToggle(2, false); }
  void OnButtonChange_3() { SetCardSelectionToggle(3, false); }
  static bool CheckBlankCardSP(const std::vector<int>& cards, int card);  // it is among them
  static bool CheckBlankCardBD(const std::vector<int>& cards, int card);  // it is not

  // --- the automatic pass
  void CheckUserChangeCardDelay();
  void StopUserChangeCardDelay();
  void RunAutoChangeCard();

  // --- rounds and counters
  void BD_ShowChangeSection(int round);
  void HideAllSectionEffect();
  void SettingChangeCardNum(int position, int round, int count);  // -1 hides the counter
  void InitializeChangeCardNum();
  void InitializeChangeCardNum(int position);

  void Describe(Description& out) override;

 protected:
  void StartDeal(DistCardActionInfo deal) override;
  void DressCard(Ref<SceneObject> card, const CardOrder& order) override;
  void OnDrawRound(int round) override { BD_ShowChangeSection(round); }
  // No card is shown in Badugi, so a fold can't be read from the cards.
  bool HasFolded(const GameRoomInfo::Player& player) const override { return player.bFold != 0; }
  void ScrollScoreList(int row) override;
  bool MayVoteWithFewPlayers() const override { return Room().IsDuelRoom(); }
  void Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf> m) override;

 private:
  Routine _DistCardAction(DistCardActionInfo deal);
};

}  // namespace client
