#pragma once
#include "engine/ui/describable.h"
#include "tables/blackjack/cards/blackjack_card_deck.h"

namespace client {

// The dealer's place: his hand, and the insurances of all seats.
class BlackjackDealer : public Component, public Describable {
  COMPONENT(BlackjackDealer, Component)
 public:
  Ref<SceneObject> EffectRoot;
  Ref<BlackjackCardDeck> cardDeck;
  std::vector<Ref<BljCoinPot>> insuranceBettingPoints;  // by seat

  Ref<ProcScript> procScript;
  Ref<BlackjackGameSceneRoot> SceneRoot;
  Ref<SceneObject> Made21Plus3Effect;
  float CenterValue = 0;  // the x to which the hand moves

  void BindingAsset();
  void InitDealer();  // from the room's snapshot
  void Clear();
  Ref<BlackjackCard> AddCard(int code, int order) { return cardDeck->AddCard(code, order, false); }
  void SetScore(const bj::BlackJackCardList& hand, int count) { cardDeck->SetScore(hand, count); }
  void SortDeckCenter(int cardCount, float seconds);
  void SortCard(float seconds);
  Vec3 GetFlyCardPosition(int order);
  Vec3 GetCardMovePosition(int order) { return cardDeck->GetCardMovePosition(order); }
  Routine OpenSecondCard(bj::BlackJackCardList hand);
  void Show21Plus3MadeEffect();

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnStarted() override;
};

}  // namespace client
