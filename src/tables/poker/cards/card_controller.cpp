/*
 * Moves, flips, marks and recycles single cards. The creator fills in CreateType and the Final
 * fields, then RunCardAction picks the movement. A flight ends in RunFinishMethod, which for some
 * types returns the flying card to the pool and has the table create a hand card in its stead.
 * CardPoolHelper hands out the children of CardPool and takes cards back through DestroyCard.
 * ResetCard runs on both ways, so timers, tweens, marks and effects of one use don't reach the
 * next.
 */
#include "tables/poker/cards/card_controller.h"

#include "app/data/config.h"
#include "app/data/game_code.h"
#include "app/data/mediator.h"
#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "app/ui/object_pool.h"
#include "app/ui/sprite_setter.h"
#include "app/ui/ui_util.h"
#include "engine/content/word_table.h"
#include "engine/core/scenes.h"
#include "engine/ui/particle_system.h"
#include "features/social/tb_item_info_list.h"
#include "tables/base/table_common.h"
#include "tables/poker/cards/card_face.h"
#include "tables/poker/cards/card_inputs.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

using enum CARD_CREATE_TYPE;

FIELDS(PokerCard)
FIELDS(CardController, Parent, eft_Layer1, eft_Layer2, obFlipCard)
METHODS(CardController, RunFinishMethod, RemoveCard, FlipCard_Direct, OnButtonClick)

namespace {

constexpr float kSelectedLift = 10;
constexpr Vec3 kFullScale{1, 1, 1};

int FormKind() { return GameRoomInfo::Instance().RoomInfo.ri.formKind; }

}  // namespace

void CardController::OnCreated() {
  // A Parent that is already set is kept. The search upwards is for cards that have none.
  if (auto root = object->GetComponentInParent<PokerCard>(); root && !Parent) Parent = root->object;
  StartPosition = object->LocalPosition();
  if (obFlipCard) obFlipCard->Play("PokerCard_Renew_Open_Stop");
}

Ref<NewPokerCard> CardController::Face() const { return PartOf<NewPokerCard>(CardObject()); }

// --- moving -------------------------------------------------------------------------------------

void CardController::RunCardAction() {
  // Moves that end in RunFinishMethod go through Fly. The others stay as the card that they are,
  // so they slide, flip or just take their scale.
  switch (CreateType) {
    case CARD_CREATE_MOVE:
    case CARD_CREATE_MOVE_OPEN:
    case CARD_CREATE_HIDDEN:
    case CARD_CREATE_MOVEDROP:
    case CARD_CREATE_GOLDCARD_MOVE:
    case CARD_CREATE_JOKERCARD_MOVEOPEN: return Fly();
    case CARD_CREATE_PLAYER_HAND:
      CardObject()->SetLocalScale(FinalScale);
      return MarkSeventhCard(true);
    case CARD_CREATE_PLAYER_HAND_RESULT:
      // The first argument grows by 0.1 with each place in the hand: index 0 passes 0 and index 3
      // passes 0.3.
      AniFlipCard(static_cast<float>(FinalCardIndex) * 0.1f, false);
      return MarkSeventhCard(false);
    case CARD_CREATE_NORMAL_MOVE:
    case CARD_CREATE_JOKERCARD_MOVE: return Slide();
    case CARD_CREATE_JOKERCARD_OPEN: return AniFlipCard(false);
    case CARD_CREATE_JOKERCARD_MOVEGRAVE:
      Slide();
      // The card starts at full size, so that the tween has something to shrink from while the
      // card slides.
      CardObject()->SetLocalScale(kFullScale);
      Tween::Scale(CardObject(), FinalScale, MoveTime);
      return;
    default: return;
  }
}

void CardController::Fly() {
  // The timer and the tweens share MoveTime, so RunFinishMethod is due when the card arrives.
  Invoke("RunFinishMethod", MoveTime);
  if (FinalScale != kFullScale) Tween::Scale(CardObject(), FinalScale, MoveTime);
  Tween::LocalMove(CardObject(), FinalPosition, MoveTime).SetEase(Ease::InSine);
}

void CardController::Slide() {
  // Moving x and y apart leaves z as it is. No finish timer is started, so the card remains where
  // it lands.
  Tween::LocalMoveX(CardObject(), FinalPosition.x, MoveTime).SetEase(Ease::InSine);
  Tween::LocalMoveY(CardObject(), FinalPosition.y, MoveTime).SetEase(Ease::InSine);
}

void CardController::MarkSeventhCard(bool inHand) {
  Ref<NewPokerCard> face = Face();
  if (!face) return;
  // The mark is hidden before the early return, because a pooled card may still show it from its
  // last use.
  SetShown(face->Card_Joker, false);
  // Only a seventh card that is face up gets the special background.
  if (FinalCardIndex != kSeventhCardIndex || FinalCardNum == GameController::BackCardNum) return;
  face->SetBgImagebyType(FormKind());
  if (!inHand || FormKind() != kFormKindJoker) return;
  // In a joker room, table position 0 gets the sound and the other positions get the joker mark.
  if (GameRoomInfo::Instance().TransSeatNumber(FinalSeatNum) == 0)
    PlaySound(SND::SND_NEWPOKER_JOKERCHANGE);
  else
    SetShown(face->Card_Joker, true);
}

// Ends a flight. A MOVEDROP card just goes back to the pool, and types other than the three named
// below stay where they landed. For those three, the flying card is replaced by a hand card at the
// same place and scale.
void CardController::RunFinishMethod() {
  DebugLog::KELog(Format("CreateType : {0} / FinalCardNum : {1}", CreateType, FinalCardNum));
  if (CreateType == CARD_CREATE_MOVEDROP) return RemoveCard();
  if (CreateType != CARD_CREATE_MOVE_OPEN && CreateType != CARD_CREATE_HIDDEN &&
      CreateType != CARD_CREATE_JOKERCARD_MOVEOPEN)
    return;

  // The pool may hand this very object out again for the hand card.
  const CARD_CREATE_TYPE type = CreateType;
  // These are copied before RemoveCard, whose reset and reuse could change the fields.
  const Ref<GameController> table = CallController;
  const int seat = FinalSeatNum;
  const Vec3 scale = FinalScale;
  RemoveCard();
  // Without a table, a card number or a seat the flight still ends with the card in the pool, but
  // no hand card follows.
  if (!table || FinalCardNum == -1 || seat == -1) return;
  Ref<SceneObject> made = table->CreateCardUserHand(FinalCardNum, seat, FinalCardIndex, false);
  Ref<CardController> card = PartOf<CardController>(made);
  if (!card) return;
  if (type == CARD_CREATE_HIDDEN) table->CreateHiddenCard(made);
  if (type == CARD_CREATE_JOKERCARD_MOVEOPEN && FormKind() == kFormKindJoker)
    card->PlayParticle(ParticleType::Particle_Arrive);
  made->SetLocalScale(scale);
  // Of the open moves, only the player's own card turns over on arrival.
  if (type == CARD_CREATE_MOVE_OPEN && seat == GameRoomInfo::Instance().MySeatNum)
    card->AniFlipCard(true);
}

void CardController::AniFlipCard(bool bFast) {
  if (!obFlipCard) return;
  obFlipCard->SetEnabled(true);
  obFlipCard->Play(bFast ? "PokerCard_Renew_Open_Fast" : "PokerCard_Renew_Open_Slow");
}

void CardController::FlipCard(float FlipTarget) {
  // The card starts with no width and grows to FlipTarget, which looks like turning from its edge.
  CardObject()->SetLocalScale({0, object->LocalScale().y, object->LocalScale().z});
  Tween::ScaleX(CardObject(), FlipTarget, MoveTime);
}

void CardController::GotoOutOfScreen(float seconds, DIRECTION_TYPE direction) {
  using enum DIRECTION_TYPE;
  const ConfigDatas& screen = Managers::Data().Config();
  // The target is 100 plus or minus the screen size. With a height of 720, up ends at y 820 and
  // down at y -620. The card returns to the pool when the move ends.
  const float sign = direction == Type_Up || direction == Type_Right ? 1 : -1;
  if (direction == Type_Up || direction == Type_Down)
    Tween::LocalMoveY(CardObject(), 100 + sign * screen.Screen_Height, seconds);
  else
    Tween::LocalMoveX(CardObject(), 100 + sign * screen.Screen_Width, seconds);
  Invoke("RemoveCard", seconds);
}

void CardController::RemoveCard() {
  if (auto pool = CardPoolHelper::Current()) pool->DestroyCard(CardObject());
}

void CardController::ResetCard() {
  // A flight that is cut short must not end on the card's next use.
  CancelInvoke();
  Tween::KillOf(CardObject());
  // The flag is cleared directly instead of through SetCardSelect, because the next line already
  // takes away the lift by setting y to 0 and the loop removes the marker.
  CurrentSelected = false;
  object->SetLocalPosition({object->LocalPosition().x, 0, object->LocalPosition().z});
  for (const Ref<SceneObject>& child : ChildrenOf(object))
    if (child->name.find("CardSelectImg") != std::string::npos ||
        child->name.find("eft_hidden") != std::string::npos)
      if (auto pool = CardPoolHelper::Current()) pool->DestroyCard(child);
  SetBlackCover();
  GameController::ClearChild(eft_Layer1);
  GameController::ClearChild(eft_Layer2);
  if (obFlipCard) obFlipCard->Play("PokerCard_Renew_Open_Stop");
}

// --- marks and covers ---------------------------------------------------------------------------

void CardController::SetCardSelect(bool select) {
  // The lift is added to the present position, so a repeated call must stop here: selecting twice
  // raises the card by 10, not 20.
  if (std::exchange(CurrentSelected, select) == select) return;
  DebugLog::KELog(Format("[CardController::SetCardSelect] : {0} called", select));
  object->SetLocalPosition(object->LocalPosition() +
                           Vec3{0, select ? kSelectedLift : -kSelectedLift});
  Ref<CardPoolHelper> pool = CardPoolHelper::Current();
  if (!pool) return;
  // Deselecting finds the marker by this name, so FinalCardIndex must not change while the card is
  // selected.
  const std::string name = Format("CardSelectImg_{0}", FinalCardIndex);
  Ref<SceneObject> marker = object->Find(name);
  if (!select) return pool->DestroyCard(marker);
  if (!marker) marker = pool->LoadCard(NewPokerCard::CARD_ON);
  if (!marker) return;
  marker->name = name;
  PlaceUnder(*marker, object);
  marker->SetActive(true);
}

void CardController::SetHalfHiddenCover() {
  Ref<NewPokerCard> face = Parent ? Face() : nullptr;
  Ref<SpriteSetter> covers = face ? face->Card_Helf->GetComponent<SpriteSetter>() : nullptr;
  if (!covers) return;
  const int deck = Mediator::CardDeck();
  DebugLog::KELog(Format("SetHalfHiddenCover = {0}", deck));
  // A deck number below 1 takes the built-in half cover. A higher one is looked up as an item, and
  // if that gives no sprite the card is left as it was.
  Ref<Sprite> cover = deck < 1 ? covers->GetSpriteByName("new_cardBack_half")
                               : CardPoolHelper::DeckSprite(deck, "Carddeck_B_H_{0}");
  if (!cover) return DebugLog::KELog("SetHalfHiddenCover:spriteCover == null");
  face->Card_Helf->sprite = cover;
  SetShown(face->Card_Helf, true);
}

void CardController::SetBlackCover() {
  // Takes away the cover that SetHalfHiddenCover shows.
  if (Ref<NewPokerCard> face = Face()) SetShown(face->Card_Helf, false);
}

// --- effects ------------------------------------------------------------------------------------

Ref<SceneObject>& CardController::EffectOf(ParticleType type) {
  // Returns the slot itself, so that MakeEffect can fill it. Types other than open and arrive
  // share the Deal slot.
  return type == ParticleType::Particle_Open     ? Open
         : type == ParticleType::Particle_Arrive ? Arrive
                                                 : Deal;
}

// Effects are made when they are needed, because every reset of the card destroys them.
Ref<SceneObject> CardController::MakeEffect(ParticleType type) {
  // The names stand in the order of the ParticleType values, because the type is the index.
  constexpr std::array kNames{"eft_bonuscardopen", "eft_bonuscardarrive", "eft_bonuscarddeal"};
  Ref<SceneObject>& effect = EffectOf(type);
  // An effect that exists is reused. In other scenes none is made, so callers must cope with an
  // empty result.
  if (effect || Scenes::Current().ActiveName() != "Scene_Game_NewPoker") return effect;
  effect = Managers::AssetBundle().InstantiateFromBundle(ItemAt(kNames, static_cast<int>(type)));
  if (effect)
    Utils::UI::SetPrefab(effect, type == ParticleType::Particle_Deal ? eft_Layer2 : eft_Layer1,
                         type == ParticleType::Particle_Open ? 0 : 1, false);
  return effect;
}

void CardController::PlayParticle(ParticleType type) {
  Ref<SceneObject> effect = MakeEffect(type);
  if (!effect) return;
  // An inactive effect is just switched on. One that is already active has to be stopped, cleared
  // and played again to start over.
  if (!effect->IsActiveSelf()) return effect->SetActive(true);
  for (const auto& particles : effect->GetComponentsInChildren<ParticleSystem>()) {
    particles->Stop();
    particles->Clear();
    particles->Play();
  }
}

float CardController::GetParticleTime(ParticleType type) {
  float longest = 0;
  // Asking for the time creates the effect if needed. The longest system counts, so durations of
  // 0.5 and 1.2 give 1.2, and no effect gives 0.
  if (Ref<SceneObject> effect = MakeEffect(type))
    for (const auto& particles : effect->GetComponentsInChildren<ParticleSystem>(true))
      longest = std::max(longest, particles->duration);
  return longest;
}

// EffectOf is used here rather than MakeEffect, so hiding doesn't create an effect.
void CardController::HideParticle(ParticleType type) { SetShown(EffectOf(type), false); }

void CardController::HideAllParticle() {
  for (const Ref<SceneObject>& effect : {Open, Arrive, Deal}) SetShown(effect, false);
}

void CardController::OnButtonClick() {
  DebugLog::KELog(Format("[CardController :: OnButtonClick] : {0}", FinalCardNum));
}

std::string CardController::InWords() const {
  Ref<NewPokerCard> face = Face();
  // A card without a face, or one that is hidden, must not be given away in the text.
  if (!face || PartOf<HiddenCardController>(CardObject())) return "??";
  std::string words = face->InWords();
  // The gold frame marks the player's own joker, and everybody's at the showdown.
  if (face->Card_Joker->IsActive() || face->Card_Gold->IsActive())
    words += "(" + (FormKind() == kFormKindBomb ? Say("bomb") : Say("joker")) + ")";
  // Stars mark a selected card.
  return CurrentSelected ? "*" + words + "*" : words;
}

// --- the pool -----------------------------------------------------------------------------------

FIELDS(CardPoolHelper)

Ref<CardPoolHelper> CardPoolHelper::Current() {
  // Without an active table there is no pool, so callers test the result.
  Ref<GameController> table = Managers::Context().ActiveGameController();
  return table ? table->CardPoolHelper : nullptr;
}

void CardPoolHelper::OnCreated() {
  CardPool = PartOf<ObjectPool>(Managers::AssetBundle().InstantiateFromBundle("CardPool", object));
}

// A card is free while it is a child of CardPool, and the first usable one is taken. It is not
// moved out here, so the caller must put it under another parent before the next call, or the same
// card is handed out again.
Ref<SceneObject> CardPoolHelper::TakeFree(int index) {
  for (SceneObject* card : CardPool->object->Children()) {
    Ref<PokerCard> root = card->GetComponent<PokerCard>();
    Ref<NewPokerCard> face = PartOf<NewPokerCard>(card);
    if (!root || !face) continue;
    // FreeTakenBefore judges a card's age by this time.
    root->saveTime = DateTime::Now();
    if (auto controller = PartOf<CardController>(card)) controller->ResetCard();
    SetShown(face, true);
    face->SetData(index);
    card->SetActive(true);
    card->name = "PokerCard";
    return card;
  }
  return {};
}

Ref<SceneObject> CardPoolHelper::LoadCard(int index) {
  if (!CardPool) return {};
  if (Ref<SceneObject> card = TakeFree(index)) return card;
  // When no card is free, the pool is initialised again and searched once more. The result is
  // still empty if that brings no usable card.
  CardPool->InitData();
  return TakeFree(index);
}

Ref<SceneObject> CardPoolHelper::LoadCardPrefab(int CardNum) {
  if (CardNum == GameController::BackCardNum) {
    Ref<SceneObject> card = LoadCard(NewPokerCard::CARD_52);
    Ref<NewPokerCard> face = PartOf<NewPokerCard>(card);
    // The deck's sprite covers both the background and the back. If the deck has none, the card
    // keeps its own.
    if (Ref<Sprite> back = GetCardDeckSprite(); back && face)
      face->ImageBg->sprite = face->Card_Back->sprite = back;
    return card;
  }
  // Badugi numbers are shifted to faces that have the ace last in each suit: 0 becomes 12, 1
  // becomes 0, 12 becomes 11 and 13 becomes 25. The two other games use the number as it is, and
  // an unknown game gets no card.
  switch (GameRoomInfo::Instance().GameCode()) {
    case GAME_CODE_POKER:
    case GAME_CODE_NEWPOKER: return LoadCard(CardNum);
    // Each suit of Badugi begins with its ace.
    case GAME_CODE_BADUKI: return LoadCard(CardNum % 13 == 0 ? CardNum + 12 : CardNum - 1);
    default: return {};
  }
}

Ref<Sprite> CardPoolHelper::GetCardDeckSprite() {
  DebugLog::KELog(Format("LoadCardPrefab = {0}", Mediator::CardDeck()));
  return DeckSprite(Mediator::CardDeck(), "Carddeck_B_{0}");
}

Ref<Sprite> CardPoolHelper::DeckSprite(int deckItem, std::string_view nameFormat) {
  const auto* item = TB_ItemInfoList::Find(deckItem);
  if (!item) return {};
  // The item's SubCategoryID fills the name, so 3 gives Carddeck_B_3 for a full back and
  // Carddeck_B_H_3 for a half one.
  return Managers::AssetBundle().GetSprite("VPX_CardDeckGame",
                                           Format(nameFormat, item->SubCategoryID));
}

void CardPoolHelper::DestroyCard(Ref<SceneObject> go) {
  Ref<CardController> controller = PartOf<CardController>(go);
  if (!CardPool || !controller) return;
  controller->ResetCard();
  SceneObject& card = *controller->CardObject();
  card.name = CardPool->pooledObjectName;
  card.SetActive(false);
  // Going back under CardPool is what makes the card free for TakeFree.
  card.SetParent(CardPool->object);
  // Covers of hidden cards are destroyed with the return, so that the next use doesn't begin
  // covered.
  for (const Ref<SceneObject>& child : ChildrenOf(card))
    if (child->name.find("Card_Hidden") != std::string::npos) child->DestroyNow();
}

void CardPoolHelper::FreeTakenBefore(DateTime time) {
  if (!CardPool) return;
  // The search covers cards that lie in the pool, so those on the table are left alone.
  for (const auto& card : CardPool->object->GetComponentsInChildren<PokerCard>(true))
    if (card->saveTime <= time) CardPool->DeallocPooledObject(card->object);
}

// Frees pooled cards last taken ten or more minutes ago, while AllCardClean sets the limit to the
// present and so reaches recently used ones too.
void CardPoolHelper::CardClean() { FreeTakenBefore(DateTime::Now().AddMinutes(-10)); }
void CardPoolHelper::AllCardClean() { FreeTakenBefore(DateTime::Now()); }

}  // namespace client
