#pragma once
#include "tables/holdem/holdem_messages.h"

namespace client {

enum class HDCardOwnerType : int { MyPlayer, OtherPlayer, Community };

// One card. The skeleton's skin is its face; its pose tells which side is up.
class HoldemCard : public Component {
  COMPONENT(HoldemCard, Component)
 public:
  Ref<SkeletonGraphic> SpineCard;
  int CardIndex = -1;
  Ref<Animator> AniMadeFx, AniMadeFx2, AniMadeFx3;  // frame, glow and sparkle of a made hand
  Ref<Animator> AniMyPlayerFold;                    // on the graphic; dims it
  Ref<Animator> AniMyPlayerOpenFX, AniOtherPlayerOpenFX;
  bool IsMadeCard = false;

  static int GetCardDeckID();
  virtual void InitCardBack();
  virtual void Clear();
  void SetCard(int index);
  void SetPose(std::string_view animation);
  bool IsFaceUp() const;
  void OpenFX(bool isMyplayer);
  // cardNum: its place in the hand or on the board, from 1.
  void OnMadeFx(HDCardOwnerType ownerType, int cardNum, THOLDEMJOKBO jokbo, bool isKickerCard,
                bool isResult);
  void OffMadeFx();
  void DimCard(bool isFoldMyCard);  // false: spares a card of a made hand

 protected:
  void LoadDeck(std::string_view assetNameFormat);
  void PutAway(float height);
};

class HoldemCommunityCard : public HoldemCard {
  COMPONENT(HoldemCommunityCard, HoldemCard)
 public:
  void InitCardBack() override { LoadDeck("HD_Community_Cards_{0}_SkeletonData"); }
  void Clear() override { PutAway(1000); }
};

}  // namespace client
