/*
 * Keeps the cards of one hand in a row and shows the score, rank and outcome over them. Cards come
 * from the pool through AddCard and go back through RemoveCard or ClearDeck. A player's score uses
 * the sums sent by the server and keeps them in deckInfo; the dealer's is added up here from the
 * first cards. SetResult reads the rank from deckInfo, so a player's score has to be set before
 * the result. An ownerPlayer marks a player's hand and decides on sounds and on the effects of
 * split hands.
 */
#include "tables/blackjack/cards/blackjack_card_deck.h"

#include "engine/content/word_table.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/seat/blackjack_player.h"

namespace client {

using namespace blackjack;

FIELDS(BlackjackCard, sprSetter, front, back, animator, rectTrans)
FIELDS(BlackjackCardDeck, cardPool, cardScaleRoot, score, secondScore, scoreBorderImage, scoreGreat,
       scoreAni, bustAni, goodLuckAni, winAni, loseAni, pushAni, splitWinAni, splitLoseAni,
       splitPushAni, splitBustAni, playerBJAni, jokboBGAni, playerOneEyeBJAni, dealerBustAni,
       dealerBJAni, dealerNoBJAni, dealerOneEyeBJAni, ncardCharlie, ncardCharlieBG,
       ncardCharlieResult, ncardCharlieSplitResult, positionDummy)

namespace {

constexpr std::string_view kWhite = "#FFFFFF", kGrey = "#9B9B9BFF", kRed = "#FF0000",
                           kGold = "#FFC000";
constexpr int kFewestCharlieCards = 6, kMostCharlieCards = 12;

void ShowAt(const Ref<Animator>& effect, Vec3 position) {
  // A scene may lack the effect, hence the check. It is moved before it is shown, so that it
  // doesn't appear at its old place first.
  if (effect) effect->object->SetLocalPosition(position);
  ShowAll(effect);
}

// The best total of the first cards; face-down ones don't count.
int TotalOf(const bj::BlackJackCardList& hand, int cardCount) {
  // hard counts every ace as 1, while soft counts an ace as 11 as long as soft is at most 10. Ace,
  // ace, nine gives soft 11, 12, 21 and returns 21. Five, ace, king gives soft 5, 16, 26, which is
  // too much, so hard 16 is returned.
  int hard = 0, soft = 0;
  for (int order = 0; order < cardCount; ++order) {
    int card = CardOf(hand, order);
    if (!IsFace(card)) continue;
    // Rank 0 is the two, so adding 2 gives the points: rank 8 is the ten, and ranks 9 to 11, the
    // jack, queen and king, are cut from 11, 12 and 13 to 10.
    int points = IsAce(card) ? 1 : std::min(card % 13 + 2, 10);
    hard += points;
    soft += IsAce(card) && soft <= 10 ? 11 : points;
  }
  return soft <= 21 ? soft : hard;
}

}  // namespace

// --- a card -------------------------------------------------------------------------------------

void BlackjackCard::SetCard(int code, bool isFaceDown) {
  // The real code is kept even when the back is shown, so that OpenCard can turn the card over
  // later.
  cardIndex = code;
  sprSetter->Set(IsFace(code) && !isFaceDown ? code : kBack);
}

void BlackjackCard::PlayAnimation(std::string_view state) {
  // ReturnTo switches the animator off, so a card from the pool needs it switched on before it can
  // play.
  animator->SetEnabled(true);
  animator->Play(state, 0, 0);
}

// A pooled card may still have the place, size or angle of its last use, so AddCard calls this
// before it sets the new face.
void BlackjackCard::ResetRectTransform() {
  rectTrans->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rectTrans->SetPivot({0.5f, 0.5f});
  rectTrans->SetLocalPosition({});
  rectTrans->SetLocalScale({1, 1, 1});
  rectTrans->SetLocalAngles({});
}

// After this the pool may hand the card out again, so callers take it off cardList first. The face
// and cardIndex stay as they are until the next SetCard.
void BlackjackCard::ReturnTo(ObjectPool& pool) {
  object->SetLocalScale({1, 1, 1});
  animator->SetEnabled(false);
  pool.DeallocPooledObject(object);
}

std::string BlackjackCard::InWords() const {
  constexpr const char* kSuits[] = {"♣", "♥", "♦", "♠"};
  int shown = sprSetter->_index;
  return IsFace(shown) ? Utils::String::ConvetCardNumber(shown % 13) + kSuits[shown / 13] : "??";
}

// --- the cards of a hand ------------------------------------------------------------------------

void BlackjackCardDeck::OnStarted() { _originalSiblingIndex = object->SiblingIndex(); }

Ref<BlackjackCard> BlackjackCardDeck::AddCard(int code, int /*order*/, bool noOpen) {
  auto card = cardPool->AllocPooledObject()->GetComponent<BlackjackCard>();
  card->sprSetter->object->Parent()->SetLocalPosition({});
  card->ResetRectTransform();
  HideAll(card->back);
  card->SetCard(code, noOpen);
  // OpenCard turns only this card, so a hand can have one face-down card at a time; a second would
  // replace the first here.
  if (noOpen) noOpenCard = card;
  return cardList.emplace_back(card);
}

Ref<BlackjackCard> BlackjackCardDeck::GetCard(int index) const { return ItemAt(cardList, index); }

void BlackjackCardDeck::RemoveCard(int index) {
  Ref<BlackjackCard> card = GetCard(index);
  if (!card) return;
  cardList.erase(cardList.begin() + index);
  card->ReturnTo(*cardPool);
}

void BlackjackCardDeck::ClearDeck() {
  // Has to come before the list is emptied, because SetDimCard walks cardList. Otherwise grey
  // cards would go back to the pool and turn up grey in another hand.
  SetDimCard(false);
  SetDimScore(false);
  noOpenCard = nullptr;
  deckInfo.reset();
  object->SetLocalPosition({CenterOf(0), object->LocalPosition().y, 0});
  scoreAni->object->SetLocalPosition({-44.5f, 43, 0});
  scoreAni->SetEnabled(false);
  for (const auto& card : std::exchange(cardList, {})) card->ReturnTo(*cardPool);
  cardPool->object->SetLocalPosition({});
  cardScaleRoot->SetLocalScale({1, 1, 1});
  // The index is -1 until OnStarted has run, and then there is no order to go back to.
  if (_originalSiblingIndex >= 0) object->SetSiblingIndex(_originalSiblingIndex);
  HideAll(scoreAni, scoreGreat, winAni, loseAni, pushAni, bustAni, goodLuckAni, dealerBustAni,
          dealerBJAni, dealerNoBJAni, dealerOneEyeBJAni, playerBJAni, jokboBGAni, playerOneEyeBJAni,
          splitWinAni, splitLoseAni, splitPushAni, splitBustAni, ncardCharlieResult,
          ncardCharlieSplitResult);
  HideCharlieCount();
  ShowAll(scoreBorderImage);
}

Routine BlackjackCardDeck::OpenCard() {
  Ref<BlackjackCard> card = noOpenCard;
  if (!card) co_return;
  card->SetCard(card->cardIndex);
  card->PlayAnimation("Eft_bj_Card004");
  // The score waits for the turn to finish, so it doesn't tell the card before the player sees it.
  // ClearDeck may run during the wait, which is why ShowFinalScore checks deckInfo again.
  co_await WaitForEnd(card->animator);
  ShowFinalScore();
}

void BlackjackCardDeck::SetDimCard(bool isDim) {
  for (const auto& card : cardList)
    card->sprSetter->_targetImage->color = Utils::Color::StrToColor(isDim ? kGrey : kWhite);
}

// --- scores -------------------------------------------------------------------------------------

void BlackjackCardDeck::SetDimScore(bool isDim) { TintScore(isDim ? kGrey : kWhite); }

void BlackjackCardDeck::TintScore(std::string_view color) {
  score->color = scoreBorderImage->color = Utils::Color::StrToColor(color);
}

// Exactly one of the two texts is visible afterwards, and InWords relies on this to pick the one
// to read.
void BlackjackCardDeck::ShowScore(std::string text, std::string_view state, bool isDouble) {
  (isDouble ? secondScore : score)->text = std::move(text);
  SetShown(score, !isDouble);
  SetShown(secondScore, isDouble);
  PlayFromStart(scoreAni, state);
}

void BlackjackCardDeck::ShowFinalScore() {
  // Passing true for isStand settles a soft hand on its higher sum, so "7/17" becomes "17".
  if (deckInfo) SetScore(*deckInfo, true);
}

void BlackjackCardDeck::SetScore(bj::BlackJackCardList hand, bool isStand) {
  // Stored before the early return, so the rank and sums are known to later calls even while fewer
  // than two cards lie here.
  deckInfo = hand;
  if (CardCount() < 2) return;
  TintScore(kWhite);
  // A hand is soft while the higher sum still fits. Ace and six give 7 and 17, so both count; with
  // a nine added they are 16 and 26, and only 16 is shown.
  bool isSoft = hand.minSum != hand.maxSum && hand.maxSum >= 1 && hand.maxSum <= 21;
  // A 21 from the first two cards of an unsplit hand is left to ShowRank. It counts as a plain 21
  // here only with a third card or after a split.
  if ((hand.minSum == 21 || hand.maxSum == 21) &&
      (CardCount() > 2 || (ownerPlayer && ownerPlayer->SplitCount > 0))) {
    ShowScore("21", "Eft_Bj_Cardnum_Great");
    PlayVoice(SND::SND_BLJ_GREAT_EN);
  } else if (isSoft && !isStand) {
    ShowScore(Format("{0}/{1}", hand.minSum, hand.maxSum), "Eft_bj_Cardnum_2", true);
  } else {
    ShowScore(std::to_string(isSoft ? hand.maxSum : hand.minSum), "Eft_bj_Cardnum");
  }
  // Must follow the score, since it may replace the text with "BJ" and colour it red or gold over
  // the white set above.
  ShowRank(hand.jokbo);
  if (hand.jokbo != TBJ_Burst) ShowCharlieCount();
}

void BlackjackCardDeck::ShowRank(bj::TBlackJackJokbo jokbo) {
  if (jokbo == TBJ_Burst) {
    HideCharlieCount();
    // With a SplitCount of 2, hands 0 and 1 get the split effect and hand 2 the large one. An
    // unsplit hand is 0 < 0, which is false, so it gets the large one too.
    if (ownerPlayer && deckIndex < ownerPlayer->SplitCount)
      ShowAll(splitBustAni);
    else
      ShowAt(bustAni, OverHand());
    SetDimCard(true);
    TintScore(kRed);
    PlayFx("FX_BJ_Bust", 0.7f);
    SoundIfMine("FX_BJ_SLIP");
  } else if (jokbo == TBJ_BlackJack || jokbo == TBJ_EyeJack) {
    if (jokbo == TBJ_EyeJack)
      ShowScore("", "Eft_Bj_cardnum_oneeyed");
    else
      ShowScore("BJ", "Eft_bj_Cardnum");
    TintScore(kGold);
    ShowAll(jokbo == TBJ_EyeJack ? playerOneEyeBJAni : playerBJAni, jokboBGAni);
    SoundIfMine("FX_BJ_made");
  }
}

void BlackjackCardDeck::SetScore(const bj::BlackJackCardList& hand, int cardCount) {
  // Shows nothing until the dealer has two cards and, with exactly two, until the second one has a
  // known code.
  if (CardCount() < 2 || (CardCount() == 2 && GetCard(1)->cardIndex < 0)) return;
  // Adds up only the first cardCount cards, so the score can keep pace with the cards while hand
  // already lists them all.
  int total = TotalOf(hand, cardCount);
  TintScore(total > 21 ? kRed : kWhite);
  ShowScore(std::to_string(total), "Eft_bj_Cardnum");
  if (hand.jokbo == TBJ_EyeJack) {
    ShowScore("", "Eft_Bj_cardnum_oneeyed");
    ShowAll(dealerOneEyeBJAni);
  } else if (hand.jokbo == TBJ_BlackJack) {
    score->text = "BJ";
    TintScore(kGold);
    ShowAll(dealerBJAni);
    if (dealerBJAni) PlayVoice(SND::SND_BLJ_BJ_EN);
  } else if (hand.jokbo == TBJ_Burst && CardsIn(hand) == CardCount()) {
    // The rank belongs to the complete hand, so the bust waits until all its cards lie here. With
    // 3 of 4 cards on the table, only the total is shown.
    ShowAll(dealerBustAni);
    if (auto table = Managers::Context().BlackjackScene()) table->ShakeTable();
    PlayFx("FX_BJ_Bust");
    SetDimCard(true);
  }
}

// --- effects ------------------------------------------------------------------------------------

bool BlackjackCardDeck::HasCharlieRule() const {
  Ref<BlackjackGameSceneRoot> table = Managers::Context().BlackjackScene();
  return table && table->Data.bljChannelCriterion.NCardCharli;
}

// Needs an ownerPlayer. OnFrame and SetResult test for one before they get here, and
// ShowCharlieResult relies on the test in SetResult.
bool BlackjackCardDeck::IsInPlay() const { return ownerPlayer->CurTurnDeckIndex == deckIndex; }

void BlackjackCardDeck::SoundIfMine(std::string_view name) const {
  if (ownerPlayer && ownerPlayer->IsMyPlayer()) PlayFx(name);
}

void BlackjackCardDeck::ShowCharlieCount() {
  if (!ncardCharlie || CardCount() < kFewestCharlieCards || !HasCharlieRule()) return;
  int count = std::min(CardCount(), kMostCharlieCards);
  ncardCharlie->object->Parent()->SetActive(true);
  // Six cards play state 01 and twelve play 07, so one digit after the zero is enough. Longer
  // hands stay at twelve, while the background uses the count itself.
  PlayFromStart(ncardCharlie, Format("Eft_Bj_Ncardcha_multinumber0{0}", count - 5));
  PlayFromStart(ncardCharlieBG, Format("Eft_Bj_Ncardcha_multinum_cardEft_{0}", count));
}

void BlackjackCardDeck::HideCharlieCount() {
  if (ncardCharlie) ncardCharlie->object->Parent()->SetActive(false);
  HideAll(ncardCharlieBG);
}

void BlackjackCardDeck::ShowCharlieResult() {
  if (!ncardCharlieResult || !HasCharlieRule()) return;
  // An unsplit hand or the one in play gets the large effect, whose number has two digits, such as
  // 06 for six cards. A waiting split hand gets the smaller one below.
  if (ownerPlayer->SplitCount == 0 || IsInPlay())
    return PlayFromStart(ncardCharlieResult, Format("Eft_Bj_Result_ncardchar_new{0:D2}",
                                                    std::min(CardCount(), kMostCharlieCards)));
  ShowAt(ncardCharlieSplitResult, BelowWaitingHand());
  PlayFromStart(ncardCharlieSplitResult, "Eft_Bj_Result_split_5cardcharlie");
}

void BlackjackCardDeck::SetResult(int result, bool isNCardCharlie) {
  HideCharlieCount();
  if (!ownerPlayer) return DebugLog::KELog("ownerPlayer null ");
  // Picks one effect of each pair: the first goes over the hand in play, the second to the given
  // place at a waiting hand.
  auto show = [&](const Ref<Animator>& ofHandInPlay, const Ref<Animator>& ofOther, Vec3 place) {
    ShowAt(IsInPlay() ? ofHandInPlay : ofOther, IsInPlay() ? OverHand() : place);
  };
  // A hand that never got a score counts as having no rank.
  bj::TBlackJackJokbo jokbo = deckInfo ? deckInfo->jokbo : TBJ_None;
  if (result > 0) {
    show(winAni, splitWinAni, OverWaitingHand());
    SoundIfMine(jokbo == TBJ_EyeJack ? "FX_BJ_Win(2)" : "FX_BJ_Win(1)");
    if (isNCardCharlie) ShowCharlieResult();
  } else if (result == 0) {
    show(pushAni, splitPushAni, BelowWaitingHand());
    SoundIfMine("FX_BJ_PUSH");
  } else {
    show(loseAni, splitLoseAni, OverWaitingHand());
    SoundIfMine("FX_BJ_LOSE");
    SoundIfMine("FX_BJ_SLIP");
    SetDimCard(true);
    // A bust hand keeps the red score that ShowRank gave it; dimming would turn it grey.
    if (jokbo != TBJ_Burst) SetDimScore(true);
  }
}

void BlackjackCardDeck::ShowGoodLuck() {
  ShowAll(goodLuckAni);
  PlayVoice(SND::SND_BLJ_GOODLUCK_EN);
}

void BlackjackCardDeck::ShowDealerNoBJ(bool show) {
  SetShown(dealerNoBJAni, show);
  if (show) PlayVoice(SND::SND_BLJ_NOBJ_EN);
}

// The effects follow the cards while a split hand moves aside.
void BlackjackCardDeck::OnFrame() {
  if (!ownerPlayer || cardList.empty()) return;
  bool isSplit = ownerPlayer->SplitCount > 0;
  if (isSplit && IsShown(splitBustAni)) splitBustAni->object->SetLocalPosition(OverWaitingHand());
  if (CardCount() < kFewestCharlieCards) return;
  // The counter stays near the last card: 60 to its left with six cards, 30 with more, as the
  // spacing changes at the seventh card.
  if (ncardCharlie && ncardCharlie->object->IsActive())
    ncardCharlie->object->Parent()->SetLocalPosition(
        {CardX(CardCount() - 1) - (CardCount() == kFewestCharlieCards ? 60 : 30), RowY(), 0});
  if (IsShown(ncardCharlieBG) && isSplit && !IsInPlay())
    ncardCharlieBG->object->SetLocalPosition({CardX(0), RowY(), 0});
}

// --- places -------------------------------------------------------------------------------------

float BlackjackCardDeck::Spacing(int cardCount) {
  return cardCount >= 7 ? BlackjackData::Bj7OverCardInterval : BlackjackData::BjCardInterval;
}

float BlackjackCardDeck::CenterOf(int cardCount) {
  // Half the width of the row, to the left. Five cards have four gaps, so the result is -2
  // spacings. Fewer than two count as two, so a cleared deck already stands where its first pair
  // will be centred.
  return Spacing(cardCount) * static_cast<float>(std::max(cardCount, 2) - 1) * -0.5f;
}

float BlackjackCardDeck::CardX(int index) const {
  Ref<BlackjackCard> card = GetCard(index);
  // Gives 0 for a missing card, so an empty hand, which asks for index -1, still gets a usable
  // place.
  return card ? card->object->LocalPosition().x : 0;
}

float BlackjackCardDeck::RowY() const { return cardPool->object->LocalPosition().y; }
// The row starts at its origin, so half the x of the last card is its middle. A last card at x 100
// gives 50 - 14 = 36.
Vec3 BlackjackCardDeck::OverHand() const { return {CardX(CardCount() - 1) * 0.5f - 14, 0, 0}; }
Vec3 BlackjackCardDeck::OverWaitingHand() const { return {CardX(0) + 49, RowY() * 0.5f, 0}; }
Vec3 BlackjackCardDeck::BelowWaitingHand() const { return {0, RowY() * 0.5f - 4, 0}; }

Vec3 BlackjackCardDeck::GetCardMovePosition(int order) {
  // positionDummy serves as a converter: it gets a local place and returns the world position.
  // Starting from the pool's position gives it the height of the row, which the next step keeps.
  positionDummy->SetPosition(cardPool->object->Position());
  // The spacing is that of the row once this card is in it. Order 2 makes three cards and lies two
  // spacings from the start; order 6 is the seventh card and uses the other spacing.
  positionDummy->SetLocalPosition(
      {Spacing(order + 1) * static_cast<float>(order), positionDummy->LocalPosition().y, 0});
  return positionDummy->Position();
}

Vec3 BlackjackCardDeck::GetFlyCardPosition(int order, float offsetX) {
  if (order <= 1) return GetCardMovePosition(order);
  // From the third card on, the height is 0 and not that of the row, and offsetX is added. The
  // first two cards ignore offsetX.
  positionDummy->SetLocalPosition({Spacing(order + 1) * static_cast<float>(order) + offsetX, 0, 0});
  return positionDummy->Position();
}

std::string BlackjackCardDeck::InWords() const {
  std::string words;
  for (const auto& card : cardList) words += (words.empty() ? "" : " ") + card->InWords();
  if (const std::string& shown = (IsShown(secondScore) ? secondScore : score)->text;
      IsShown(scoreAni) && !shown.empty())
    words += " (" + shown + ")";
  // Several marks can apply at once, such as "bust" and "loses", and they are added in this order.
  // An ordinary blackjack needs no mark because its score already reads "BJ".
  const std::pair<bool, const char*> marks[] = {
      {IsShown(playerOneEyeBJAni) || IsShown(dealerOneEyeBJAni), "one-eyed blackjack"},
      {IsShown(bustAni) || IsShown(splitBustAni) || IsShown(dealerBustAni), "bust"},
      {IsShown(dealerNoBJAni), "no blackjack"},
      {IsShown(ncardCharlieResult) || IsShown(ncardCharlieSplitResult), "Charlie"},
      {IsShown(winAni) || IsShown(splitWinAni), "wins"},
      {IsShown(pushAni) || IsShown(splitPushAni), "pushes"},
      {IsShown(loseAni) || IsShown(splitLoseAni), "loses"}};
  for (auto [isShown, mark] : marks)
    if (isShown) words += " " + Say(mark);
  return words;
}

}  // namespace client
