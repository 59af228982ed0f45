/*
 * Draws one card with a skeleton graphic and plays the effects around it. InitCardBack has to run
 * first, because LoadDeck also finds the animator that PutAway and DimCard use. After that SetCard
 * chooses the face, SetPose turns the card, and PutAway returns it to its place above the table
 * with no index. OnMadeFx sets IsMadeCard, which shields the card from DimCard(false) until
 * OffMadeFx resets it.
 */
#include "tables/holdem/seats/holdem_card.h"

#include "app/data/mediator.h"
#include "app/screen.h"
#include "engine/animation/skeleton.h"
#include "features/social/tb_item_info_list.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/seats/holdem_hands.h"

namespace client {

using namespace holdem;

FIELDS(HoldemCard, SpineCard, AniMadeFx, AniMadeFx2, AniMadeFx3, AniMyPlayerOpenFX,
       AniOtherPlayerOpenFX)
FIELDS(HoldemCommunityCard)

int HoldemCard::GetCardDeckID() {
  const auto* deck = TB_ItemInfoList::Find(Mediator::CardDeck());
  return deck ? deck->SubCategoryID : 2500;
}

void HoldemCard::InitCardBack() { LoadDeck("HD_Cards_Share_{0}_SkeletonData"); }

void HoldemCard::LoadDeck(std::string_view assetNameFormat) {
  auto deck = Managers::AssetBundle().GetAssetFromBundle<SkeletonDataAsset>(
      "holdem/holdem_spines", Format(assetNameFormat, GetCardDeckID()));
  if (deck) SpineCard->skeletonDataAsset = deck;
  // Without a deck asset the graphic keeps the one it has and is not forced to build itself anew.
  SpineCard->Initialize(static_cast<bool>(deck));
  SetShown(SpineCard, true);
  AniMyPlayerFold = SpineCard->GetComponent<Animator>();
}

void HoldemCard::Clear() {
  SetPose("HD_Cards_Fold_1_2");
  PutAway(800);
  HideAll(AniMyPlayerOpenFX, AniOtherPlayerOpenFX);
  IsMadeCard = false;
}

void HoldemCard::PutAway(float height) {
  // A move still under way would otherwise drag the card back from where it is put.
  Tween::KillOf(object);
  object->SetLocalPosition({0, height});
  HideAll(AniMadeFx, AniMadeFx2, AniMadeFx3);
  CardIndex = -1;
  AniMyPlayerFold->SetEnabled(false);
  SpineCard->color = Color{1, 1, 1, 1};
}

void HoldemCard::SetCard(int index) {
  // A negative index is no card; the face and index stay as they were.
  if (index < 0) return;
  CardIndex = index;
  SpineCard->initialSkinName = SkinOf(index);
  SpineCard->SetSkin(SpineCard->initialSkinName);
}

void HoldemCard::SetPose(std::string_view animation) {
  SpineCard->SetAnimation(0, animation, false);
}

// Goes by the animation's name, as in "HD_Cards_My_Open", so poses that show the face must keep
// "_Open" in theirs.
bool HoldemCard::IsFaceUp() const {
  Ref<TrackEntry> pose = SpineCard->Current();
  return CardIndex >= 0 && pose && pose->animation.find("_Open") != std::string::npos;
}

void HoldemCard::OpenFX(bool isMyplayer) {
  Ref<Animator> effect = isMyplayer ? AniMyPlayerOpenFX : AniOtherPlayerOpenFX;
  SetShown(effect, true);
  effect->Rebind();
}

void HoldemCard::OnMadeFx(HDCardOwnerType ownerType, int cardNum, THOLDEMJOKBO jokbo,
                          bool isKickerCard, bool isResult) {
  // A kicker is marked too, though it gets no effects, so that DimCard(false) spares it with the
  // rest of the hand.
  IsMadeCard = true;
  if (isKickerCard) {
    HideAll(AniMadeFx, AniMadeFx2, AniMadeFx3);
  } else {
    ShowPlaying(AniMadeFx, "HD_Fx_WinCard_In");
    ShowPlaying(AniMadeFx2,
                ownerType == HDCardOwnerType::OtherPlayer ? "HD_Fx_Made_Other" : "HD_Fx_Made_My");
    if (jokbo > THOLDEM_TWO_PAIR && !isResult) ShowPlaying(AniMadeFx3, "HD_Fx_WinCard_Ptc");
  }

  static constexpr float kBoardX[] = {-186, -92, 0, 92, 186};
  switch (ownerType) {
    case HDCardOwnerType::MyPlayer: AniMadeFx->object->SetLocalScale({1.3f, 1.3f, 1.3f}); break;
    case HDCardOwnerType::OtherPlayer:
      Tween::LocalMoveY(object, object->LocalPosition().y + 10, 0.2);
      AniMadeFx->object->SetLocalScale({0.87f, 0.87f, 0.87f});
      break;
    case HDCardOwnerType::Community:
      // Moves the effects to the card's place on the board: cardNum 4 takes kBoardX[3], which is
      // 92. Other numbers leave them where they are.
      if (cardNum >= 1 && cardNum <= 5) {
        AniMadeFx->object->SetLocalPosition({kBoardX[cardNum - 1], 0});
        AniMadeFx2->object->SetLocalPosition({kBoardX[cardNum - 1], 0});
      }
      AniMadeFx3->object->SetLocalPosition(AniMadeFx->object->LocalPosition());
      break;
  }
}

void HoldemCard::OffMadeFx() {
  HideAll(AniMadeFx, AniMadeFx2, AniMadeFx3);
  IsMadeCard = false;
}

void HoldemCard::DimCard(bool isFoldMyCard) {
  if (!isFoldMyCard && IsMadeCard) return;
  HideAll(AniMadeFx, AniMadeFx2, AniMadeFx3);
  AniMyPlayerFold->SetEnabled(true);
  AniMyPlayerFold->Play("HD_PlayerCard_My_Fold", 0, 0);
}

}  // namespace client
