#pragma once
#include "tables/poker/table/card_table_controller.h"

namespace client {

class CardController;
class HandOdds;

// What both seven-card games have: the selection of cards, deals that hold the step queue until
// they are reported, and the odds.
class SevenCardController : public CardTableController {
  COMPONENT(SevenCardController, CardTableController)
 public:
  Ref<SceneObject> Popup_SelectCard;

  void OneGame_Initialize() override;
  void ShowSelectCardWindow(bool show) override;
  void RefreshPercent(const DistCardActionInfo* deal) override;
  void OnHiddenCardShown() override;
  static std::string PercentText(double percent);

 protected:
  void OnEnabled() override;
  void StartDeal(DistCardActionInfo deal) override;

  // Until the last card has landed.
  virtual Routine PlayDeal(DistCardActionInfo deal);
  void ShowCardsLeft(int count);
  virtual int HandSizeForOdds() const { return 7; }
  virtual bool ShowsOddsIn(int /*round*/) const { return true; }

 private:
  void StartSelectCard_Ntf(Msg<Kavrin::StartSelectCard_Ntf> m);
  void SelectCard_Ntf(Msg<Kavrin::SelectCard_Ntf> m);
  void SelectedCardAll_Ntf(Msg<Kavrin::SelectedCardAll_Ntf> m);
  Routine _DistCardAction(DistCardActionInfo deal);
  Routine ShowScore(DistCardActionInfo deal, std::shared_ptr<const HandOdds> odds);

  // Of a last card that is still covered: its hand is named once the player has seen it.
  std::optional<DistCardActionInfo> coveredDeal_;
  std::shared_ptr<const HandOdds> wantedOdds_;  // of the latest request; the others are stale
};

class SPokerGameController : public SevenCardController {
  COMPONENT(SPokerGameController, SevenCardController)
 public:
  const CardGame& Game() const override;
  void ShowAllActivePlayers() override;
  void RefreshWaitUser() override;
  static Vec3 GetSnapToPositionToBringChildIntoView(ScrollRect& view, const SceneObject& row);

 protected:
  void OnEnabled() override;
  void OnDealRound() override { HideBetStates(); }
  void ScrollScoreList(int row) override;
  bool ShowGoldWon(const Kavrin::GameOverInfo& mine) override;
  size_t BetLabelCount() const override { return TurnBetState.size(); }
  void OnLeftRoom() override;
  bool TellsVoteToTarget() const override { return false; }

 private:
  void CheckGoldBank(int64_t goldBank, float minWidth);
};

// Joker poker: everybody's seventh card comes from one card in the middle of the table, which is a
// joker or a "bomb", an ordinary card that all share.
class NewPokerGameController : public SevenCardController {
  COMPONENT(NewPokerGameController, SevenCardController)
 public:
  Ref<SceneObject> GoldCard;  // holds the middle card once it is put aside
  Ref<Text> Joker;            // names the kind of room

  const CardGame& Game() const override;
  Routine LoadResources() override;
  void OneGame_Initialize() override;
  void RefreshPlayerInfo(int seat, bool refreshGold) override;
  void OnButtonExit() override;
  void OnButtonMovingRoom() override;

  void SetJokerType();
  Ref<SceneObject> MoveJokerCard();             // lays a back in the middle
  void OKMoveJokerCard(Ref<SceneObject> card);  // turns it into the joker
  Ref<SceneObject> OKMoveBoomCard(int card);
  void OKMoveJokerCardGrave(Ref<SceneObject> card);
  void JokerChangeCard(int card, int seat);  // another player's seventh card
  void JokerChangeMyCard();

 protected:
  Routine PlayDeal(DistCardActionInfo deal) override;
  int CardToDeal(const Kavrin::DistCardUser& entry) override;
  void AdjustFlight(CardOrder& order) override;
  Ref<SceneObject> ParentOfCard(const CardOrder& order) override;
  void DressCard(Ref<SceneObject> card, const CardOrder& order) override;
  int HandSizeForOdds() const override { return 8; }
  bool ShowsOddsIn(int round) const override;
  void ScrollScoreList(int row) override;
  Routine CloseResult(MyResult mine) override;

 private:
  Task<Ref<SceneObject>> LayMiddleCard(std::optional<int> bomb);
  Vec3 MiddleOf(EFF_POS layer) const;
  Ref<CardController> SeventhCardAt(int position) const;
};

}  // namespace client
