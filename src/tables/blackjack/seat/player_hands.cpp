// The hands of a seat, their layout after a split, and the clock of its turn.
#include "features/profile/avatar.h"
#include "tables/blackjack/cards/blackjack_card_deck.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/hand_buttons.h"
#include "tables/blackjack/seat/blackjack_player.h"

namespace client {

using namespace blackjack;

// --- cards --------------------------------------------------------------------------------------

Ref<BlackjackCardDeck> BlackjackPlayer::Deck(int index) const { return ItemAt(deckList, index); }

// The deck must exist, as it is used without a test. For the own player the sound comes with the
// sixth card and again with later ones.
Ref<BlackjackCard> BlackjackPlayer::AddCard(int code, int order, int deckIndex, bool noOpen) {
  Ref<BlackjackCard> card = Deck(deckIndex)->AddCard(code, order, noOpen);
  if (Deck(deckIndex)->CardCount() > 5 && IsMyPlayer()) PlayFx("FX_BJ_Charlie_4Card");
  return card;
}

// Used for a split: the second card becomes a new card in the other deck, starting from where the
// old one lies. The old card is removed last because its code and position are read from it.
void BlackjackPlayer::MoveSecondCard(int fromDeck, int toDeck) {
  Ref<BlackjackCard> second = Deck(fromDeck)->GetCard(1);
  if (!second) return;
  AddCard(second->cardIndex, 0, toDeck, false)->object->SetPosition(second->object->Position());
  Deck(fromDeck)->RemoveCard(1);
}

// True only after exactly one split with an ace at the bottom of both hands; an empty deck counts
// as no ace.
bool BlackjackPlayer::HasSplitAces() const {
  auto beginsWithAce = [this](int deckIndex) {
    Ref<BlackjackCard> first = Deck(deckIndex)->GetCard(0);
    return first && IsAce(first->cardIndex);
  };
  return SplitCount == 1 && beginsWithAce(0) && beginsWithAce(1);
}

void BlackjackPlayer::SetScore(int deckIndex, const bj::BlackJackCardList& hand) {
  Deck(deckIndex)->SetScore(hand, false);
}

Routine BlackjackPlayer::OpenDeckCard() {
  for (const auto& deck : deckList) co_await deck->OpenCard();
}

// --- layout -------------------------------------------------------------------------------------

Vec3 BlackjackPlayer::GetFlyCardPosition(int order, int deckIndex) const {
  // SortDeckCenter slides the decks to CenterValue, so the distance still to go is passed along. A
  // deck at x 10 with a CenterValue of 30 gives 20, and the card can aim at where the deck will
  // be.
  Ref<BlackjackCardDeck> deck = Deck(deckIndex);
  return deck->GetFlyCardPosition(order, CenterValue - deck->object->LocalPosition().x);
}

Vec3 BlackjackPlayer::GetCardMovePosition(int order, int deckIndex) const {
  return Deck(deckIndex)->GetCardMovePosition(order);
}

void BlackjackPlayer::SortDeckCenter(const bj::BlackJackCardInfo& hands, int inPlay,
                                     float seconds) {
  // An index outside the list keeps the last CenterValue, and the decks still move to it.
  if (inPlay >= 0 && inPlay < std::ssize(hands.cardList))
    CenterValue = BlackjackCardDeck::CenterOf(CardsIn(HandOf(hands, inPlay)));
  for (const auto& deck : deckList) Tween::LocalMoveX(deck->object, CenterValue, seconds);
}

// The hand in play is large and lowest; the others wait above it, small and in their order.
void BlackjackPlayer::SortCard(int inPlay, const bj::BlackJackCardInfo& hands, float seconds) {
  constexpr float kCardsY[] = {0, 168, 272}, kScoreY[] = {43, 96, 146};
  for (const auto& deck : deckList) {
    int index = deck->deckIndex;
    bool isInPlay = index == inPlay;
    // Without a hand in play the rows, sizes and borders stay as they are; only the cards are
    // spread again.
    if (Deck(inPlay)) {
      // With hand 1 in play, hand 0 takes row 1 and hand 2 takes row 2; with hand 2 in play, hands
      // 0 and 1 take rows 1 and 2. The limit of 2 keeps the index inside both tables.
      int row = isInPlay ? 0 : std::min(index < inPlay ? index + 1 : index, 2);
      Tween::LocalMoveY(deck->cardPool->object, kCardsY[row], seconds).SetId(kFlightId);
      Tween::LocalMoveY(deck->scoreAni->object, kScoreY[row], seconds).SetId(kFlightId);
      Tween::Scale(deck->cardScaleRoot, isInPlay ? 1 : 0.5f, seconds);
      SetShown(deck->scoreBorderImage, isInPlay);
    }
    int count = CardsIn(HandOf(hands, index));
    // A waiting hand uses the fixed split spacing up to six cards; from seven on it is spaced by
    // its count like the hand in play.
    float spacing = isInPlay || count >= 7 ? BlackjackCardDeck::Spacing(count)
                                           : BlackjackData::BjSplitCardInterval;
    // The server's list can be longer than what has been dealt on screen, so only cards present in
    // both are moved. Cards of a waiting hand start 48 further to the left.
    for (int order = 0; order < std::min(count, deck->CardCount()); ++order)
      Tween::LocalMove(deck->GetCard(order)->object,
                       {spacing * static_cast<float>(order) - (isInPlay ? 0 : 48), 0, 0}, seconds);
  }
}

void BlackjackPlayer::SwapDrawingOrder(int deckA, int deckB) {
  SceneObject &a = *Deck(deckA)->object, &b = *Deck(deckB)->object;
  // Both places are read before the first move, because moving one deck can shift the other.
  int placeOfA = a.SiblingIndex(), placeOfB = b.SiblingIndex();
  a.SetSiblingIndex(placeOfB);
  b.SetSiblingIndex(placeOfA);
}

// --- the turn -----------------------------------------------------------------------------------

void BlackjackPlayer::OnFrame() {
  // The clock runs here, and Proc_TurnTimeCheck only reads it. It stops once it has dropped below
  // 0.
  if (RemainTurnTime >= 0) RemainTurnTime -= Clock::Delta();
}

void BlackjackPlayer::PlayerTurnCheck() {
  // Ends an earlier clock, but also clears CurTurnPlayer. The caller has to set that after this
  // call, or no action is sent when the time runs out.
  StopTurnTime();
  procScript->AddProc(STEP(Proc_TurnTimeCheck));
}

void BlackjackPlayer::StopTurnTime() {
  procScript->DeleteProc("Proc_TurnTimeCheck");
  HideTurn();
  SceneRoot->CurTurnPlayer = nullptr;
}

void BlackjackPlayer::HideTurn() {
  HideAll(myTurn);
  turnTimer->fillAmount = 0;
  IsMyTurn = false;
}

Routine BlackjackPlayer::Proc_TurnTimeCheck() {
  // The animation depends on the splits: 001 without one, 002 after the first.
  PlayFromStart(myTurn, Format("Eft_Bj_Cardturn00{0}", SplitCount + 1));
  IsMyTurn = true;
  // The time left at the start is the full circle: with 4 of 10 seconds left the timer shows 0.4.
  // If no time is left at the start, the loop and its division are skipped.
  for (float whole = RemainTurnTime; RemainTurnTime > 0;) {
    turnTimer->fillAmount = RemainTurnTime / whole;
    co_await EndOfFrame();
  }
  HideTurn();

  // The time is up: the seat acts by itself.
  Ref<BlackjackPlayer> onTurn = std::exchange(SceneRoot->CurTurnPlayer, nullptr);
  // Only the own player's seat sends something, and only while CurTurnPlayer and CurTurnSeatNum
  // agree on the seat. With the dealer rule on and no hand to judge, nothing is sent.
  if (IsMyPlayer() && onTurn && onTurn->SeatNum == SceneRoot->CurTurnSeatNum) {
    std::optional action = SceneRoot->dealerRuleAutoButton->IsOn()
                               ? DealerRuleAction("Proc_TurnTimeCheck")
                               : TBET_TYPE_STAND;
    if (action) Request_BJUserTurn(*action, SeatNum);
  }
  procScript->DoneProc();
}

std::optional<bj::TURNBET_BUTTONTYPE> BlackjackPlayer::DealerRuleAction(
    std::string_view caller) const {
  if (Ref<BlackjackCardDeck> deck = CurrentTurnDeck(); deck && deck->deckInfo) {
    // A hand without a second total has 0 or less in its place, or one above 21.
    int high = deck->deckInfo->maxSum;
    // Totals of 17 and 7 count as 17 and stand; 27 and 17 fall back to 17 and stand too; 0 and 16
    // count as 16 and hit.
    int sum = high >= 1 && high <= 21 ? high : deck->deckInfo->minSum;
    return sum < 17 ? TBET_TYPE_HIT : TBET_TYPE_STAND;
  }
  DebugLog::KELog("bjPlayer.currentTurnDeck is null in " + std::string(caller));
  return std::nullopt;
}

void BlackjackPlayer::Request_BJUserTurn(bj::TURNBET_BUTTONTYPE type, int seat) {
  BlackjackHandButton::Request_BJUserTurn(type, seat);
}

void BlackjackPlayer::ShowUserTurnResult(bj::TURNBET_BUTTONTYPE type) {
  auto gesture = [this](const Ref<Animator>& hand) {
    hand->object->SetPosition(playerImage->object->Position());
    PlayFromStart(hand);
  };
  // The action is known now, so the clock must not run out and send another one.
  StopTurnTime();
  HideAll(handHit, handStand, handSplit, handDoubleDown);
  switch (type) {
    case TBET_TYPE_SURRENDER:
      gesture(handSurrender);
      // The sounds of a surrender are for the own player only; the other actions make no such
      // distinction here.
      if (!IsMyPlayer()) return;
      PlayFx("FX_BJ_SLIP");
      return PlayVoice(SND::SND_BLJ_SURRENDER_EN);
    case TBET_TYPE_HIT:
      gesture(handHit);
      PlayFx("FX_BJ_Gestures_HIT");
      return PlayVoice(SND::SND_BLJ_HIT_EN);
    case TBET_TYPE_STAND: gesture(handStand); return PlayVoice(SND::SND_BLJ_STAND_EN);
    case TBET_TYPE_DOUBLEDOWN:
      gesture(handDoubleDown);
      ShowAll(doubleDownEffect);
      return PlayVoice(SND::SND_BLJ_DOUBLEDOWN_EN);
    case TBET_TYPE_SPLIT:
      gesture(handSplit);
      PlayFx("FX_BJ_Gestures_SPLIT");
      return PlayVoice(SND::SND_BLJ_SPLIT_EN);
    default: return;
  }
}

}  // namespace client
