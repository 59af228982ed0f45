/*
 * Runs a pairs game in rounds: a deal shuffles the faces, all cards show for a few seconds, then
 * the player turns two at a time until every card is found or the tries run out. A click goes from
 * the card to its manager, which stores the pick and starts the turn; the frame update judges the
 * two once both turns have finished. Cards and manager meet in IsOpen, which changes only at the
 * end of a turn or in a new deal.
 */
#include "startup/mini_game/find_card_manager.h"

#include "app/assets/resources.h"
#include "app/screen.h"
#include "app/ui/ui_util.h"

namespace client {

// --- a card -------------------------------------------------------------------------------------

FIELDS(FindCard, ImgFront, ImgBack, Index, RotateSpeed)
METHODS(FindCard, OnClickCard)

void FindCard::OnClickCard() { Manager->CheckSelectCard(this); }
void FindCard::OpenCard() { StartRoutine(TurnOpen()); }
void FindCard::CloseCard() { StartRoutine(TurnClosed()); }

void FindCard::Deal(int face, Ref<Sprite> sprite) {
  // A turn left over from the last round would go on changing the angle and IsOpen of the newly
  // dealt card.
  StopAllRoutines();
  Index = face;
  ImgFront->sprite = sprite;
  ShowFront(false);
  object->SetLocalAngles({});
  IsOpen = IsFind = false;
}

void FindCard::ShowFront(bool show) {
  ImgFront->object->SetActive(show);
  ImgBack->object->SetActive(!show);
}
void FindCard::Turn(float angle) {
  Angle = angle;
  object->SetLocalAngles({0, angle, 0});
}

// At 600 degrees a second the half turn takes 0.3 seconds. The picture changes at 90 degrees, when
// the card stands edge-on, and IsOpen waits for the end, so that OnFrame judges no card that still
// turns.
Routine FindCard::TurnOpen() {
  for (Turn(0); Angle <= 180; co_await EndOfFrame()) {
    Turn(Angle + Clock::Delta() * RotateSpeed);
    if (Angle >= 90) ShowFront(true);
  }
  // The last step overshoots: in steps of 10 degrees the loop ends at 190.
  Turn(180);
  IsOpen = true;
}
// IsOpen stays true through the pause and the turn back, about 0.6 seconds, so CheckSelectCard
// refuses the card until it lies face down.
Routine FindCard::TurnClosed() {
  co_await Seconds(0.3);
  for (; Angle >= 0; co_await EndOfFrame()) {
    Turn(Angle - Clock::Delta() * RotateSpeed);
    if (Angle <= 90) ShowFront(false);
  }
  Turn(0);
  IsOpen = false;
}

// --- the game -----------------------------------------------------------------------------------

FIELDS(FindCardManager, Root, CardArr, CardSpriteArr, ImgSelectArr, TxtBestScore, TxtCurScore,
       TxtRemainChance, TxtPairScore, BtnStart, BtnGotoPoker, Sucess, Fail, MainCanvas, XButton,
       ScoreArr, ChanceCount)
METHODS(FindCardManager, OnClickStart, OnClickGotoPoker, OnClickClose)

void FindCardManager::OnCreated() {
  for (const Ref<FindCard>& card : CardArr) card->Manager = this;
}

void FindCardManager::OnStarted() {
  constexpr int kScores = 11, kEffects = 6;
  // The original label is one of the 11. A found pair borrows two labels and two effects, so six
  // effects serve three pairs at a time.
  PairScoreQueue.push_back(TxtPairScore);
  while (PairScoreQueue.size() < kScores) {
    PairScoreQueue.push_back(Instantiate(TxtPairScore, TxtPairScore->object->Parent()));
    PairScoreQueue.back()->object->SetLocalScale({1, 1, 1});
  }
  TxtRemainChance->text = std::to_string(ChanceCount);
  for (int i = 0; i < kEffects; ++i)
    if (Ref<SceneObject> effect =
            Managers::Resource().InstantiateFromResources("Prefabs/LoadingMiniGame_Hit", object)) {
      effect->SetLocalScale({1, 1, 1});
      effect->SetActive(false);
      PairEffectQueue.push_back(effect);
    }
  if (MainCanvas) Utils::UI::Set_BaseCanvas_Option(MainCanvas);
}

void FindCardManager::OnClickStart() {
  for (const Ref<Image>& mark : ImgSelectArr) mark->object->SetActive(false);
  BtnStart->SetActive(false);
  SelectCard1 = SelectCard2 = {};
  CurScore = 0;
  RemainChance = ChanceCount;
  TxtCurScore->text = "0";
  TxtRemainChance->text = std::to_string(RemainChance);
  Shuffle();
}

void FindCardManager::Shuffle() {
  IsStart = false;
  int faces = static_cast<int>(CardSpriteArr.size());
  std::vector<int> deck;
  for (int i = 0; i < 2 * faces; ++i) deck.push_back(i % faces);
  while (!deck.empty()) {
    auto drawn = deck.begin() + RandomInt(0, static_cast<int>(deck.size()));
    // With 6 faces and 12 cards on the table the index runs from 12 - 12 = 0 to 12 - 1 = 11. A
    // deck larger than CardArr would wrap the unsigned difference, and at() would throw.
    CardArr.at(CardArr.size() - deck.size())->Deal(*drawn, CardSpriteArr[*drawn]);
    deck.erase(drawn);
  }
  StartRoutine(Preview());
}

Routine FindCardManager::Preview() {
  for (const Ref<FindCard>& card : CardArr) card->OpenCard();
  co_await Seconds(5);
  for (const Ref<FindCard>& card : CardArr) card->CloseCard();
  // Shorter than the closing: for the last moments it is each card's own IsOpen that still refuses
  // a pick.
  co_await Seconds(0.5);
  IsStart = true;
}

void FindCardManager::CheckSelectCard(Ref<FindCard> card) {
  if (!IsStart || card->IsOpen || RemainChance <= 0 || (SelectCard1 && SelectCard2)) return;
  // The first card is not IsOpen while it turns, so a second click would pair it with itself.
  if (card == SelectCard1) return;
  (SelectCard1 ? SelectCard2 : SelectCard1) = card;
  card->OpenCard();
}

void FindCardManager::OnFrame() {
  if (SelectCard1 && SelectCard2 && SelectCard1->IsOpen && SelectCard2->IsOpen) Judge();
}

void FindCardManager::Judge() {
  // Emptied at once, or OnFrame would judge the same pair again in the next frame. It also lets
  // the player pick anew while a missed pair closes.
  Ref<FindCard> first = std::exchange(SelectCard1, {}), second = std::exchange(SelectCard2, {});
  if (first->Index == second->Index) {
    for (const Ref<FindCard>& card : {first, second}) {
      card->IsFind = true;
      ImgSelectArr.at(card->object->SiblingIndex())->object->SetActive(true);
    }
    StartRoutine(ShowPairScore(first, second));
  } else {
    first->CloseCard();
    second->CloseCard();
  }
  TxtRemainChance->text = std::to_string(--RemainChance);
  // Asked before the tries are: a match costs a try too, and the last pair found with the last try
  // still wins.
  if (std::ranges::all_of(CardArr, [](const Ref<FindCard>& card) { return card->IsFind; })) {
    AddScore(500);
    StartRoutine(ShowResult(true));
  } else if (RemainChance == 0) {
    StartRoutine(ShowResult(false));
  }
}

void FindCardManager::AddScore(int points) {
  CurScore += points;
  TxtCurScore->text = std::to_string(CurScore);
}

Routine FindCardManager::ShowPairScore(Ref<FindCard> first, Ref<FindCard> second) {
  int points = ScoreArr.at(RandomInt(0, static_cast<int>(ScoreArr.size())));
  // A drawn 70 shows "+70" over both cards and adds 140.
  AddScore(2 * points);
  std::vector<Ref<Text>> scores;
  std::vector<Ref<SceneObject>> effects;
  for (const Ref<FindCard>& card : {first, second}) {
    if (!PairEffectQueue.empty()) {
      effects.push_back(PairEffectQueue.back());
      PairEffectQueue.pop_back();
      effects.back()->SetActive(true);
      effects.back()->SetPosition(card->object->Position());
    }
    if (!PairScoreQueue.empty()) {
      scores.push_back(PairScoreQueue.back());
      PairScoreQueue.pop_back();
      Ref<SceneObject> label = scores.back()->object;
      scores.back()->text = "+" + std::to_string(points);
      label->SetActive(true);
      label->SetPosition(card->object->Position());
      Tween::LocalMoveY(label, card->object->LocalPosition().y + 80, 0.7);
    }
  }
  // As long as the labels rise. Put back sooner, one could be taken for another pair in
  // mid-flight.
  co_await Seconds(0.7);
  for (const Ref<Text>& score : scores) {
    score->object->SetActive(false);
    PairScoreQueue.push_back(score);
  }
  for (const Ref<SceneObject>& effect : effects) {
    effect->SetActive(false);
    PairEffectQueue.push_back(effect);
  }
}

Routine FindCardManager::ShowResult(bool success) {
  if (CurScore > BestScore) {
    BestScore = CurScore;
    TxtBestScore->text = std::to_string(BestScore);
  }
  (success ? Sucess : Fail)->SetActive(true);
  co_await Seconds(3);
  Sucess->SetActive(false);
  Fail->SetActive(false);
  // Start was hidden for the whole round, so no new deal can begin under a result.
  BtnStart->SetActive(true);
}

// --- leaving ------------------------------------------------------------------------------------

void FindCardManager::ShowGotoPokerButton() {
  _isEnd = true;
  BtnGotoPoker->SetActive(true);
}
void FindCardManager::OnClickClose() {
  // While the login still runs the game vanishes at once; after that it stays on screen until
  // DestroyGame.
  if (!_isEnd) Root->SetActive(false);
  _isDestroy = true;
}

}  // namespace client
