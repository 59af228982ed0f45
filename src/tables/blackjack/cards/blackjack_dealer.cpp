/*
 * Shows the dealer's hand: its cards, its score and the place of the row. InitDealer rebuilds all
 * of it from the room's snapshot, while the smaller methods let a caller deal card by card.
 * CenterValue is the x the deck is heading for, which a card flight needs before the slide is
 * over. OnCreated sets SceneRoot, so it must have run before InitDealer or OpenSecondCard.
 */
#include "tables/blackjack/cards/blackjack_dealer.h"

#include "tables/blackjack/common.h"
#include "tables/blackjack/seat/blj_coin_pot.h"

namespace client {

using namespace blackjack;

FIELDS(BlackjackDealer, EffectRoot, cardDeck, insuranceBettingPoints)

void BlackjackDealer::OnCreated() {
  SceneRoot = Managers::Context().BlackjackScene();
  procScript = ProcScript::AddTo(*this);
}

// The dealer's bust fills the whole table.
void BlackjackDealer::OnStarted() {
  if (!SceneRoot || !cardDeck->dealerBustAni) return;
  SceneObject& bust = *cardDeck->dealerBustAni->object;
  PlaceUnder(bust, SceneRoot->DealerRoot->Parent());
  bust.SetAnchors({0, 0}, {1, 1});
  bust.SetOffsets({}, {});
  bust.SetAsLastSibling();
}

void BlackjackDealer::BindingAsset() {
  Made21Plus3Effect = PlaceAsset("Eft_SideBet_21puls3", EffectRoot, 0, false, {0, 24, 0});
}

void BlackjackDealer::InitDealer() {
  Clear();
  const bj::GameInfo& game = SceneRoot->Data.bljGameInfo;
  if (game.gameState > TBLACKJACKT_GAME_STATE_DEALERTURN || game.dealerCards.cardList.empty())
    return;
  const bj::BlackJackCardList& hand = HandOf(game.dealerCards);
  for (int order = 0; order < CardsIn(hand); ++order) AddCard(CardOf(hand, order), order);
  // A hole card that lies face down reads as -1, as does a missing one, so no score is shown until
  // the second card is known.
  if (CardOf(hand, 1) >= 0) SetScore(hand, CardsIn(hand));
  SortDeckCenter(CardsIn(hand), 0.1f);
  SortCard(0.1f);
}

void BlackjackDealer::Clear() {
  CenterValue = 0;
  cardDeck->ClearDeck();
  HideAll(Made21Plus3Effect);
}

void BlackjackDealer::SortDeckCenter(int cardCount, float seconds) {
  CenterValue = BlackjackCardDeck::CenterOf(cardCount);
  Tween::LocalMoveX(cardDeck->object, CenterValue, seconds);
}

void BlackjackDealer::SortCard(float seconds) {
  // Called while the next card is still in the air: the row makes room for that one too.
  float spacing = BlackjackCardDeck::Spacing(cardDeck->CardCount() + 1);
  for (int i = 0; i < cardDeck->CardCount(); ++i)
    Tween::LocalMove(cardDeck->GetCard(i)->object, {spacing * static_cast<float>(i), 0, 0},
                     seconds);
}

Vec3 BlackjackDealer::GetFlyCardPosition(int order) {
  // The deck may still be sliding, so the distance left is passed along: with CenterValue -40 and
  // the deck at -10, that is -30.
  return cardDeck->GetFlyCardPosition(order, CenterValue - cardDeck->object->LocalPosition().x);
}

// The hand is taken by value because the routine goes on after the call returns, and a reference
// could dangle across a co_await.
Routine BlackjackDealer::OpenSecondCard(bj::BlackJackCardList hand) {
  HideAll(SceneRoot->InsuranceEvenMoneyTimer);
  SceneRoot->ShowToast1(LocalizeWapper::GetString("TEXT_BJD_OPENCARD"));
  Ref<BlackjackCard> hole = cardDeck->GetCard(1);
  if (!hole) co_return;
  hole->SetCard(CardOf(hand, 1));
  cardDeck->GetCard(0)->PlayAnimation("Eft_bj_Card003");
  hole->PlayAnimation("Eft_bj_Card004");
  PlayFx("FX_BJ_See");
  PlayVoice(SND::SND_BLJ_HOLD_OPEN_EN);
  co_await EndOfFrame();
  co_await WaitForEnd(hole->animator);
  // The score comes last, or the number would give the hole card away before its animation has
  // shown it.
  SetScore(hand, 2);
}

void BlackjackDealer::Show21Plus3MadeEffect() { ShowAll(Made21Plus3Effect); }

void BlackjackDealer::Describe(Description& out) {
  out.HideChildren();
  if (cardDeck->CardCount() > 0) out.Line("Dealer: " + cardDeck->InWords());
}

}  // namespace client
