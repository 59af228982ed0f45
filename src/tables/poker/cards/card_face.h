#pragma once
// The faces of cards. 0 to 51 are the deck: the rank is the number modulo 13, from the two to the
// ace, and the suits are clubs, hearts, diamonds and spades.
#include "app/data/data_table.h"

namespace client {

class SpriteSetter;

// Which picture a card number shows.
class CardInfoDataTable : public BaseDataTable<CardInfoDataTable> {
  ASSET(CardInfoDataTable, BaseDataTable<CardInfoDataTable>)
 public:
  struct Item {
    RECORD(Item)
    std::string CardIndex;  // the number as text
    std::string CardImage;
    bool CardShadow = false;
  };
  std::vector<Item> item;

  const Item* GetItem(int cardIndex) const;  // null: none
};

class NewPokerCard : public Component {
  COMPONENT(NewPokerCard, Component)
 public:
  static constexpr int CARD_52 = 52;  // the back
  static constexpr int CARD_ON = 56;  // the mark on a selected card

  std::string strCard;  // the shown number
  Ref<Image> ImageBg;
  const CardInfoDataTable::Item* Card = nullptr;
  Ref<Image> Card_Joker, Card_Helf, Card_Gold, Card_Shadow, Card_Back;
  Ref<SpriteSetter> _spriteSetter;

  void Init() { strCard.clear(); }
  void SetData(int card);  // also takes off all marks and covers
  bool ShowsFace() const { return !strCard.empty() && strCard != "52"; }
  Ref<Sprite> GetSpriteByName(std::string_view name) const;
  void SetBgImagebyType(int formKind);  // the gold mark of a joker or bomb hand
  void SetChangeType(int formKind, int card);
  void SetHide();
  std::string InWords() const;  // "K♠"; "??" for a back
};

// A face without marks.
class SPokerCard : public Component {
  COMPONENT(SPokerCard, Component)
 public:
  std::string strCard;
  Ref<Image> ImageBg;
  const CardInfoDataTable::Item* Card = nullptr;

  void Init() { strCard.clear(); }
  void SetData(int card);
  Ref<Sprite> GetBg(std::string_view /*strcard*/) const { return {}; }
};

// What lies in the middle of the joker table before the last card: RoomInfo::formKind.
inline constexpr int kFormKindBomb = 2, kFormKindJoker = 3;

}  // namespace client
