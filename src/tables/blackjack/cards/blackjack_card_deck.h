#pragma once
// The cards of one hand, with its score and the effects of its outcome. A card code is
// suit * 13 + rank, with rank 0 the two and 12 the ace; any other code shows the back.

#include "tables/blackjack/declarations.h"

namespace client {

class BlackjackCard : public Component {
  COMPONENT(BlackjackCard, Component)
 public:
  static constexpr int kBack = 52;

  Ref<SpriteSetter> sprSetter;
  Ref<SceneObject> front, back, rectTrans;
  Ref<Animator> animator;
  int cardIndex = -1;

  void SetCard(int code, bool isFaceDown = false);
  void PlayAnimation(std::string_view state);
  void ResetRectTransform();
  void ReturnTo(ObjectPool& pool);
  std::string InWords() const;
};

class BlackjackCardDeck : public Component {
  COMPONENT(BlackjackCardDeck, Component)
 public:
  Ref<ObjectPool> cardPool;  // its object is the origin of the row
  Ref<SceneObject> cardScaleRoot, scoreGreat, positionDummy;
  Ref<Text> score, secondScore;  // "17", or "7/17"
  Ref<Image> scoreBorderImage;
  Ref<Animator> scoreAni;
  // --- effects; a scene may leave any of them out
  Ref<Animator> bustAni, goodLuckAni, winAni, loseAni, pushAni;
  Ref<Animator> splitWinAni, splitLoseAni, splitPushAni, splitBustAni;  // of a waiting hand
  Ref<Animator> playerBJAni, jokboBGAni, playerOneEyeBJAni;
  Ref<Animator> dealerBustAni, dealerBJAni, dealerNoBJAni, dealerOneEyeBJAni;
  Ref<Animator> ncardCharlie, ncardCharlieBG, ncardCharlieResult, ncardCharlieSplitResult;

  std::vector<Ref<BlackjackCard>> cardList;  // in the order of dealing
  int deckIndex = 0;
  std::optional<bj::BlackJackCardList> deckInfo;  // as the server has told it last
  Ref<BlackjackPlayer> ownerPlayer;               // none: the dealer's
  Ref<BlackjackCard> noOpenCard;                  // the one that was dealt face down

  // The distance of the cards in a row of so many, and the x that centres such a row.
  static float Spacing(int cardCount);
  static float CenterOf(int cardCount);

  Ref<BlackjackCard> AddCard(int code, int order, bool noOpen);
  Ref<BlackjackCard> GetCard(int index) const;  // none: no such card
  int CardCount() const { return static_cast<int>(cardList.size()); }
  void RemoveCard(int index);
  void ClearDeck();
  Routine OpenCard();  // turns the face-down card over
  void SetDimCard(bool isDim);
  void SetDimScore(bool isDim);

  void SetScore(bj::BlackJackCardList hand, bool isStand);          // of a player
  void SetScore(const bj::BlackJackCardList& hand, int cardCount);  // of the dealer's first cards
  void ShowFinalScore();
  void SetResult(int result, bool isNCardCharlie);  // above 0 a win, below 0 a loss
  void ShowGoodLuck();
  void ShowDealerNoBJ(bool show);

  Vec3 GetCardMovePosition(int order);
  Vec3 GetFlyCardPosition(int order, float offsetX);
  std::string InWords() const;

 protected:
  void OnStarted() override;
  void OnFrame() override;

 private:
  void ShowScore(std::string text, std::string_view state, bool isDouble = false);
  void TintScore(std::string_view color);
  void ShowRank(bj::TBlackJackJokbo jokbo);
  void ShowCharlieCount();
  void ShowCharlieResult();
  void HideCharlieCount();
  bool HasCharlieRule() const;
  bool IsInPlay() const;
  void SoundIfMine(std::string_view name) const;
  float CardX(int index) const;
  float RowY() const;
  Vec3 OverHand() const;
  Vec3 OverWaitingHand() const;
  Vec3 BelowWaitingHand() const;

  int _originalSiblingIndex = -1;
};

}  // namespace client
