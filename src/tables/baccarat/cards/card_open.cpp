/*
 * Turns cards face up on the baccarat table, each with a style looked up from the hand's score
 * before the card and the card's rank. The covered panels build an animator state name from that
 * style, while the first card has a fixed flip. Opening a panel switches its animator on and puts
 * it back at its stored origin, which undoes the step it took after an earlier win. The name of
 * the last state played is kept, so that a card can be forced straight to the end of it.
 * Eft_bct_cardopen does its own turns from plain card numbers, without style or origin.
 */
#include "tables/baccarat/cards/card_open.h"

#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "engine/content/localization.h"
#include "tables/baccarat/baccarat_common.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"

namespace client {

using namespace baccarat;

FIELDS(BctCardOpenEffectDataTable::BaccaratCardOpenEffectData, openscore, eft)
FIELDS(BctCardOpenEffectDataTable::BaccaratCardOpenEffectGroup, basescore, data)
FIELDS(BctCardOpenEffectDataTable, _groups)
FIELDS(BctCardView, animator, type)
FIELDS(BctCardOpen, cardImage, downMoveTime)
FIELDS(eft_bct_open1)
FIELDS(BctCoveredCardOpen, Image_cover, Image_cover2, Image_4upcard)
FIELDS(eft_bct_open2)
FIELDS(eft_bct_open3)
FIELDS(Eft_bct_cardopen, Image_open1, open2, openCard1, openCard2, Image_cover)
METHODS(Eft_bct_cardopen, Open1)

int BctCardOpenEffectDataTable::GetBctCardOpenEft(int preScore, const bct::BaccaratCard& card) {
  // The lookup is built from the groups on the first call and then kept, so later changes to the
  // groups don't reach it. If two rows share both scores, the later one wins.
  if (_dataDict.empty())
    for (const BaccaratCardOpenEffectGroup& group : _groups)
      for (const BaccaratCardOpenEffectData& row : group.data)
        _dataDict[{group.basescore, row.openscore}] = row.eft;
  auto row = _dataDict.find({preScore, card.rank});
  int style = row == _dataDict.end() ? -1 : row->second;

  int index = static_cast<int>(card.index);
  // Remainders 9 to 11 within each run of 13 count as pictures. The last index to pass is 50,
  // which is 3 * 13 + 11.
  bool isPicture = index <= 50 && index % 13 >= 9 && index % 13 <= 11;
  // A picture gets its style by chance whatever the table says, even without a row. Other cards do
  // so if their row holds 0, and without a row they return -1.
  if (isPicture || style == 0) {
    constexpr int kByChance[] = {1, 2, 4, 4};  // the third style comes only from the table
    style = kByChance[RandomInt(0, 4)];
  }
  DebugLog::KELog(
      Format("preScore : {0} / openScore : {1} / value : {2}", preScore, card.rank, style));
  return style;
}

// --- any card -----------------------------------------------------------------------------------

int BctCardView::StyleOf(const Cards& cards, int position) {
  // Pictures and rows of 0 are drawn anew on each call, so a panel and a zoom that both ask about
  // the same card can get different styles.
  return BctCardOpenEffectDataTable::Get()->GetBctCardOpenEft(
      BaccarratGameSceneRoot::GetPreScore(cards, position), ItemAt(cards, position));
}

void BctCardView::ShowFace(const Ref<SpriteSetter>& image, const Cards& cards, int position) {
  image->Set(static_cast<int>(ItemAt(cards, position).index));
}

void BctCardView::ShowBack(const Ref<SpriteSetter>& image) {
  if (auto back = Localization::Current().FindAsset<Sprite>(BctCardOpen::CardBackImageName()))
    image->SetBackCard(back);
}

std::string BctCardView::InWords(const Ref<SpriteSetter>& image, bool isCovered) {
  constexpr std::string_view kSuits[] = {"♣", "♥", "♦", "♠"};
  int card = image->_index;
  // A card reads as open if the image really shows the sprite of its index, so one with its back
  // up gives [?] without the caller tracking it.
  if (isCovered || image->_targetImage->sprite != ItemAt(image->_sprites, card)) return "[?]";
  // Index 27, for example, has number 27 % 13 = 1 and suit 27 / 13 = 2, a diamond. The % 4 keeps
  // higher indices inside the four suits.
  return Format("[{0}{1}]", Utils::String::ConvetCardNumber(card % 13), kSuits[card / 13 % 4]);
}

bool BctCardView::IsBefore(double normalizedTime) const {
  return animator->CurrentState().normalizedTime < normalizedTime;
}

// --- a card's panel -----------------------------------------------------------------------------

std::string BctCardOpen::CardBackImageName() {
  return Localization::Current().Translate("IMG_BCT_CARD_BACK");
}

// The place is read once, before any move. Later moves aim at offsets from it and not from the
// current position, so repeating one doesn't push the panel further.
void BctCardOpen::OnCreated() {
  originPosX = object->AnchoredPosition().x;
  originPosY = object->AnchoredPosition().y;
  hasOrigin_ = true;
}

// A panel that was never shown is still where it belongs.
void BctCardOpen::SetOriginPos() {
  if (hasOrigin_) object->SetAnchoredPosition({originPosX, originPosY});
}

void BctCardOpen::Win_MoveDown() {
  if (object->IsActive()) Tween::LocalMoveY(object, originPosY - 30, downMoveTime);
}

void BctCardOpen::StepForward() {
  if (!object->IsActive()) return;
  // The animator is stopped so that its clip can't work against the move. OpenCard switches it on
  // again.
  animator->SetEnabled(false);
  Tween::LocalMoveY(object, originPosY - 12, downMoveTime);
}

void BctCardOpen::ForceOpenCardEnd(int cardIndex) {
  object->SetActive(true);
  cardImage->Set(cardIndex);
  // Normalized time 1 is the end of the clip. Before any turn there is no stored name, and the
  // animator's current state is used instead.
  animator->Play(aniStateName.empty() ? animator->CurrentState().FullPath() : aniStateName, 0, 1);
}

void BctCardOpen::Describe(Description& out) {
  out.HideChildren();
  out.Add(InWords(cardImage, IsCovered()));
}

void eft_bct_open1::OpenCard(const Cards& cards, int position) {
  object->SetActive(true);
  animator->SetEnabled(true);
  PlayFx("fx_card_turn");
  SetOriginPos();
  StartRoutine(Flip(static_cast<int>(ItemAt(cards, position).index)));
}

// The index is passed by value, because the routine goes on after OpenCard has returned and the
// caller's cards may be gone by then.
Routine eft_bct_open1::Flip(int cardIndex) {
  aniStateName = "Eft_bct_cardopen001";
  animator->Play(aniStateName, 0, 0);
  ShowBack(cardImage);
  // The face replaces the back halfway through the flip.
  co_await Until([this] { return animator->CurrentState().normalizedTime > 0.5; });
  cardImage->Set(cardIndex);
}

void eft_bct_open1::MoveFront() {
  // The move takes the place of the flip as the stored state, so ForceOpenCardEnd then lands at
  // the end of the move.
  aniStateName = std::string("Eft_bct_cardmove") + (IsBanker() ? "B" : "P");
  animator->Play(aniStateName, 0, 0);
}

void BctCoveredCardOpen::OpenCard(const Cards& cards, int position) {
  // Any other style, such as -1 for a missing row, leaves the name of the previous turn in place.
  // If there was none, no clip is played below.
  if (int style = StyleOf(cards, position); style >= 1 && style <= 4)
    aniStateName = StateName(style == 1 ? "" : std::to_string(style));
  object->SetActive(true);
  animator->SetEnabled(true);
  if (!aniStateName.empty()) animator->Play(aniStateName, 0, 0);
  PlayFx("fx_card_slide");
  SetOriginPos();
  for (const auto& cover : {Image_cover, Image_cover2}) cover->Set(static_cast<int>(type));
  // Both faces are set at the start, unlike in the flip, since the cover hides them until the clip
  // peels it away.
  for (const auto& face : {cardImage, Image_4upcard}) ShowFace(face, cards, position);
}

void BctCoveredCardOpen::ForceOpenCardEnd(int cardIndex) {
  Base::ForceOpenCardEnd(cardIndex);
  // The base class sets cardImage alone. Without this the face under the peeled cover would still
  // be that of an earlier card.
  Image_4upcard->Set(cardIndex);
}

bool BctCoveredCardOpen::IsCovered() const { return IsBefore(0.8); }

// Style 3 for the banker gives Eft_bct_cardopenB0023. Style 1 has no suffix and gives
// Eft_bct_cardopenB002.
std::string eft_bct_open2::StateName(std::string_view styleSuffix) const {
  return Format("Eft_bct_cardopen{0}002{1}", IsBanker() ? "B" : "P", styleSuffix);
}

// Here the side comes last and in full: style 3 for the banker gives Eft_bct_cardopen0033banker.
std::string eft_bct_open3::StateName(std::string_view styleSuffix) const {
  return Format("Eft_bct_cardopen003{0}{1}", styleSuffix, IsBanker() ? "banker" : "player");
}

// --- all turns in one ---------------------------------------------------------------------------

Routine Eft_bct_cardopen::CardOpen1(int cardNum) {
  SetShown(Image_open1, true);
  co_await While([this] { return Image_open1->CurrentState().normalizedTime < 0.5; });
  openCard1->Set(cardNum);
}

void Eft_bct_cardopen::Open2(int betPart, int cardNum) {
  SetShown(open2, true);
  Image_cover->Set(betPart);
  openCard2->Set(cardNum);
}

// The side decides which way the card turns and shifts. Any other betPart sets the images but
// starts no animation.
void Eft_bct_cardopen::Open3(int betPart, int cardNum) {
  Image_cover->Set(betPart);
  openCard2->Set(cardNum);
  if (betPart == kBanker) StartRoutine(OpenCard3(90, 20));
  if (betPart == kPlayer) StartRoutine(OpenCard3(-90, -20));
}

Routine Eft_bct_cardopen::OpenCard3(float angle, float distance) {
  SetShown(open2, true);
  co_await WaitForEnd(open2);
  // The shift is relative to where the object is when the clip ends. It isn't awaited, so it runs
  // together with the turn, which takes the same 0.1.
  Tween::AnchoredMoveX(object, object->AnchoredPosition().x + distance, 0.1);
  Tween turn = Tween::Rotate(object, {0, 0, angle}, 0.1).SetEase(Ease::InElastic);
  co_await turn;
}

}  // namespace client
