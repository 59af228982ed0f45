/*
 * Turns card numbers into pictures. SetData looks the number up in the card table, takes the
 * picture's name from that row and the sprite from the component's SpriteSetter. The number is
 * also kept as text in strCard, which ShowsFace and InWords read later, so they depend on the last
 * SetData and not on the picture. Marks go on after SetData, because it takes them off.
 */
#include "tables/poker/cards/card_face.h"

#include "app/screen.h"
#include "app/ui/sprite_setter.h"

namespace client {

FIELDS(CardInfoDataTable::Item, CardIndex, CardImage, CardShadow)
FIELDS(CardInfoDataTable, item)
FIELDS(NewPokerCard, ImageBg, Card_Joker, Card_Helf, Card_Gold, Card_Shadow, Card_Back,
       _spriteSetter)
METHODS(NewPokerCard, Init, SetHide)
FIELDS(SPokerCard, ImageBg)

const CardInfoDataTable::Item* CardInfoDataTable::GetItem(int cardIndex) const {
  // The table keeps its numbers as text, so card 7 is looked up as "7".
  auto row = std::ranges::find(item, std::to_string(cardIndex), &Item::CardIndex);
  if (row != item.end()) return &*row;
  DebugLog::KELog(Format("CardInfoDataTable = {0}", cardIndex));
  return nullptr;
}

namespace {

const CardInfoDataTable::Item* RowOf(int card) {
  Ref<CardInfoDataTable> table = CardInfoDataTable::Get();
  return table ? table->GetItem(card) : nullptr;
}

}  // namespace

void NewPokerCard::SetData(int card) {
  strCard = std::to_string(card);
  Card = RowOf(card);
  // A number without a row or without a picture name hides the image, so a reused card can't go on
  // showing its former face.
  const bool hasPicture = Card && !Card->CardImage.empty();
  if (hasPicture) ImageBg->sprite = GetSpriteByName(Card->CardImage);
  SetShown(ImageBg, hasPicture);
  SetShown(Card_Shadow, Card && Card->CardShadow);
  for (const Ref<Image>& mark : {Card_Joker, Card_Helf, Card_Gold}) SetShown(mark, false);
}

Ref<Sprite> NewPokerCard::GetSpriteByName(std::string_view name) const {
  return _spriteSetter ? _spriteSetter->GetSpriteByName(name) : nullptr;
}

void NewPokerCard::SetBgImagebyType(int formKind) {
  // The gold mark needs a number already set: an empty strCard or "52" counts as no face and gets
  // none.
  if (!ShowsFace() || (formKind != kFormKindJoker && formKind != kFormKindBomb)) return;
  Ref<SpriteSetter> marks = PartOf<SpriteSetter>(Card_Gold->object);
  if (!marks) return;
  Card_Gold->sprite = marks->GetSpriteByName(formKind == kFormKindJoker ? "NP_GoldMultifly_Joker"
                                                                        : "NP_GoldMultifly_Bomb");
  SetShown(Card_Gold, true);
}

void NewPokerCard::SetChangeType(int, int) { SetShown(ImageBg, false); }

void NewPokerCard::SetHide() {
  SetShown(ImageBg, true);
  SetShown(Card_Joker, false);
}

std::string NewPokerCard::InWords() const {
  constexpr std::array kSuits{"♣", "♥", "♦", "♠"};
  const int card = text::Parse<int>(strCard).value_or(CARD_52);
  if (card < 0 || card >= CARD_52) return "??";
  return Utils::String::ConvetCardNumber(card % 13) + ItemAt(kSuits, card / 13);
}

void SPokerCard::SetData(int card) {
  Card = RowOf(card);
  Ref<SpriteSetter> pictures = PartOf<SpriteSetter>(object);
  if (Card && pictures) ImageBg->sprite = pictures->GetSpriteByName(Card->CardImage);
}

}  // namespace client
