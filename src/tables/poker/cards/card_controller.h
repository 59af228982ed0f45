#pragma once
// The pooled cards of the seven-card, joker and Badugi tables. A card object has a PokerCard on its
// root, and its face and its CardController on a child.
#include "engine/text/datetime.h"

namespace client {

class GameController;
class NewPokerCard;
class ObjectPool;

enum class CARD_CREATE_TYPE : int {
  CARD_CREATE_NONE,
  CARD_CREATE_MOVE,
  CARD_CREATE_MOVE_OPEN,  // flies to a seat and becomes a hand card
  CARD_CREATE_PLAYER_HAND,
  CARD_CREATE_PLAYER_HAND_RESULT,
  CARD_CREATE_HIDDEN,    // as MOVE_OPEN, and gets a cover
  CARD_CREATE_MOVEDROP,  // flies back to the dealer
  CARD_CREATE_NORMAL_MOVE,
  CARD_CREATE_GOLDCARD_MOVE,
  CARD_CREATE_GOLDCARD_OPEN,
  CARD_CREATE_JOKERCARD_MOVE,       // to the middle of the table
  CARD_CREATE_JOKERCARD_OPEN,       // turns over there
  CARD_CREATE_JOKERCARD_MOVEOPEN,   // from there to a seat, face up
  CARD_CREATE_JOKERCARD_MOVEGRAVE,  // from there to its resting place
  CARD_CREATE_TYPE_COUNT
};
ENUM_NAMES(CARD_CREATE_TYPE, CARD_CREATE_NONE, CARD_CREATE_MOVE, CARD_CREATE_MOVE_OPEN,
           CARD_CREATE_PLAYER_HAND, CARD_CREATE_PLAYER_HAND_RESULT, CARD_CREATE_HIDDEN,
           CARD_CREATE_MOVEDROP, CARD_CREATE_NORMAL_MOVE, CARD_CREATE_GOLDCARD_MOVE,
           CARD_CREATE_GOLDCARD_OPEN, CARD_CREATE_JOKERCARD_MOVE, CARD_CREATE_JOKERCARD_OPEN,
           CARD_CREATE_JOKERCARD_MOVEOPEN, CARD_CREATE_JOKERCARD_MOVEGRAVE, CARD_CREATE_TYPE_COUNT)

enum class CARD_FINISH_TYPE : int { CARD_FINISH_NONE, CARD_FINISH_NOTIFY, CARD_FINISH_TYPE_COUNT };
enum class DIRECTION_TYPE : int { Type_Up = 1, Type_Down, Type_Right, Type_Left };

inline constexpr int kSeventhCardIndex = 6;

// A card for GameController::CreateCard to make, and what it is to do.
struct CardOrder {
  int CardNum = -1;  // what it shows at first; -1: the back
  CARD_CREATE_TYPE CreateType{};
  Vec3 StartPos, FinalPos;
  Vec3 FinalScale{1, 1, 1};
  int FinalCardNum = -1;
  int SeatNum = -1, HandIndex = -1;
  float MoveTime = 0;
  CARD_FINISH_TYPE FinishType{};
};

class PokerCard : public Component {
  COMPONENT(PokerCard, Component)
 public:
  DateTime saveTime;  // when it was last taken from the pool
};

class CardController : public Component {
  COMPONENT(CardController, Component)
 public:
  enum class ParticleType : int { Particle_Open, Particle_Arrive, Particle_Deal };

  CARD_CREATE_TYPE CreateType{};
  CARD_FINISH_TYPE FinishType{};
  Vec3 FinalPosition;
  Vec3 FinalScale{1, 1, 1};
  float MoveTime = 0;
  Ref<SceneObject> Parent;  // the card's root
  int FinalCardNum = -1;    // as the server numbers it
  int FinalSeatNum = -1, FinalCardIndex = -1;
  bool CurrentSelected = false;
  Ref<GameController> CallController;
  Vec3 StartPosition;
  Ref<SceneObject> eft_Layer1, eft_Layer2;
  Ref<Animator> obFlipCard;
  Ref<SceneObject> Open, Arrive, Deal;  // the effects of the joker table

  Vec3 CurPosition() const { return object->LocalPosition(); }
  Ref<SceneObject> CardObject() const { return Parent ? Parent : object; }
  Ref<NewPokerCard> Face() const;
  void SetCallController(Ref<GameController> table) { CallController = table; }

  void RunCardAction();    // that of CreateType
  void RunFinishMethod();  // at the end of a flight; called by name
  bool IsFlying() const { return IsInvoking("RunFinishMethod"); }
  void AniFlipCard(float delay, bool bFast) {
    After(delay, [this, bFast] { AniFlipCard(bFast); });
  }
  void AniFlipCard(bool bFast);
  void FlipCard_Direct() { AniFlipCard(0.1f, false); }
  void FlipCard(float FlipTarget);
  void GotoOutOfScreen(float seconds, DIRECTION_TYPE direction);
  void RemoveCard();  // back to the pool
  void ResetCard();

  void SetCardSelect(bool select);  // raises and marks it
  bool GetCardSelected() const { return CurrentSelected; }
  void SetHalfHiddenCover();  // marks a card that the others don't see
  void SetBlackCover();

  void PlayParticle(ParticleType type);
  float GetParticleTime(ParticleType type);
  void HideParticle(ParticleType type);
  void HideAllParticle();

  void OnButtonClick();
  std::string InWords() const;  // as the player sees it

 protected:
  void OnCreated() override;

 private:
  void Fly();
  void Slide();
  void MarkSeventhCard(bool inHand);
  Ref<SceneObject>& EffectOf(ParticleType type);
  Ref<SceneObject> MakeEffect(ParticleType type);
};

// The pool holds the free cards only: a card that is taken is moved to another parent.
class CardPoolHelper : public Component {
  COMPONENT(CardPoolHelper, Component)
 public:
  Ref<ObjectPool> CardPool;

  static Ref<CardPoolHelper> Current();  // of the open table; none without one

  Ref<SceneObject> LoadCard(int index);          // by the number of its face
  Ref<SceneObject> LoadCardPrefab(int CardNum);  // by the server's number in this room's game
  void DestroyCard(Ref<SceneObject> go);         // anything but a card is left alone
  void CardClean();                              // frees those that were last taken long ago
  void AllCardClean();

  static Ref<Sprite> GetCardDeckSprite();  // the back of the player's deck
  // `nameFormat` takes the deck's number; none for an unknown deck.
  static Ref<Sprite> DeckSprite(int deckItem, std::string_view nameFormat);

 protected:
  void OnCreated() override;

 private:
  Ref<SceneObject> TakeFree(int index);
  void FreeTakenBefore(DateTime time);
};

}  // namespace client
