/*
 * Splits amounts into chip values and drives the small animated pieces of the table, from chips
 * and blind icons to speech bubbles and the effect for a big hand. A caller hands a piece its
 * data; the piece picks sprites and texts, shows itself and starts an animation by name. The two
 * chip splitters share one count and differ in which chips survive the limit. Each value they
 * return stands for one chip, as SetChip expects.
 */
#include "tables/holdem/table/holdem_table_views.h"

#include "app/ui/sprite_setter.h"
#include "protocol/Kavrin/GoldSavingUserData.h"
#include "tables/base/seat_effects.h"
#include "tables/holdem/holdem_common.h"

namespace client {

using namespace holdem;

FIELDS(HoldemChip, AniRoot, Setter)
FIELDS(HoldemChipSaving, SprSetterMembers, AniRoot, TxtDesc)
FIELDS(HoldemBlindIcon, AniRoot, SprSetter)
FIELDS(HoldemJackpot, TxtJackpotChip)
FIELDS(HoldemSpeechBubble, AniRoot, ImgChat, BG1, BG2)
FIELDS(HoldemWinJokboFx, AniRoot, TxtMoney1, TxtMoney2, SprSetterUnit1, SprSetterUnit2,
       JokboCardArr)

// --- chips --------------------------------------------------------------------------------------

namespace {

// How many chips of each unit, if the largest are used first.
std::vector<int64_t> CountChips(int64_t amount, std::span<const int64_t> units) {
  std::vector<int64_t> counts(units.size());
  // Runs from the last unit down, so the units must be in ascending order. With units 10, 50, 100
  // and 500, an amount of 1780 gives the counts 3, 1, 2 and 3. A unit of zero is skipped to avoid
  // a division by zero, and a rest below the smallest unit is dropped.
  for (size_t i = units.size(); i-- > 0 && amount > 0;) {
    counts[i] = units[i] > 0 ? amount / units[i] : 0;
    amount -= counts[i] * units[i];
  }
  return counts;
}

void AddChips(std::vector<int64_t>& chips, int64_t unit, int64_t count, int most) {
  // Cuts the count to the room that is left; once the list is full, nothing more is added.
  count = std::min<int64_t>(count, most - std::ssize(chips));
  chips.insert(chips.end(), static_cast<size_t>(count), unit);
}

}  // namespace

// The limit drops the small chips: 1780 with at most four gives 100, 500, 500, 500. The list is
// filled from the largest unit and then reversed, so the result ascends.
std::vector<int64_t> holdem::LargestChipsOf(int64_t amount, std::span<const int64_t> units,
                                            int most) {
  std::vector<int64_t> counts = CountChips(amount, units), chips;
  for (size_t i = units.size(); i-- > 0;) AddChips(chips, units[i], counts[i], most);
  std::ranges::reverse(chips);
  return chips;
}

// Here the limit drops the large chips: 1780 with at most four gives 10, 10, 10, 50. The chips
// shown can thus be worth less than the amount.
std::vector<int64_t> holdem::SmallestChipsOf(int64_t amount, std::span<const int64_t> units,
                                             int most) {
  std::vector<int64_t> counts = CountChips(amount, units), chips;
  for (size_t i = 0; i < units.size(); ++i) AddChips(chips, units[i], counts[i], most);
  return chips;
}

void HoldemChip::SetChip(int64_t amount, ChipAniType type, double delay) {
  Chip = amount;
  const std::vector<int64_t>& units = Manager().ChipUnitList;
  // In a gold game an amount above the highest unit uses that unit's sprite, and gold sprites
  // start at 4: the third unit is sprite 6 instead of 2. An amount that matches no unit leaves the
  // sprite unchanged.
  auto unit = std::ranges::find(units, PlaysForGold() ? std::min(amount, units.back()) : amount);
  if (unit != units.end())
    Setter->Set(static_cast<int>(unit - units.begin()) + (PlaysForGold() ? 4 : 0));

  // Captures the type by value because it may run after SetChip has returned.
  auto appear = [this, type] {
    object->SetActive(true);
    PlayFromStart(AniRoot, type == ChipAniType::Allin     ? "HD_Chip_Allin"
                           : type == ChipAniType::MainPot ? "HD_Chip_Mainpot"
                                                          : "HD_Chip_Normal");
  };
  if (delay <= 0) return appear();
  object->SetActive(false);
  // As a tween of its object, the wait ends when the chip goes back to the pool.
  Sequence::Create(object).AppendInterval(delay).AppendCallback(appear);
}

void HoldemChipSaving::ShowChipSavig(const Kavrin::GoldSavingUserData& data) {
  TxtDesc->text = LocalizeWapper::Format("TEXT_HDCS_POKERCHIP", SavedAmount(data));
  // State 0 hides the badge, and the states from 1 use the sprites from 0.
  SetShown(SprSetterMembers, data.membersState >= 1);
  if (data.membersState >= 1) SprSetterMembers->Set(data.membersState - 1);

  const HoldemOpenEvent& event = TableRoot().Data.HDOpenEvent;
  if (event.HDOpenEvent_InGameScript && event.IsEventOpen())
    event.HDOpenEvent_InGameScript->CheckEventTimeZone();
  PlayFromStart(AniRoot, data.multiply > 1 ? "HD_PokerChipMileage_x2" : "HD_Goldmileage");
}

// --- blinds and jackpot -------------------------------------------------------------------------

void HoldemBlindIcon::SetIcon(bool isBigBlind) {
  IsBigBlind = isBigBlind;
  SprSetter->Set(isBigBlind ? 0 : 1);
  object->SetActive(false);
}

void HoldemBlindIcon::PlayStartAni(const SceneObject& target) {
  object->SetPosition(target.Position());
  object->SetActive(true);
  // Starts on layer 0 at time 0, so a repeated call plays from the beginning.
  AniRoot->Play("HD_Turn_BB_In", 0, 0);
}

void HoldemBlindIcon::PlayEndAni() { AniRoot->Play("HD_Turn_SizeDown"); }

void HoldemJackpot::RefreshJackPot(int64_t amount) { TxtJackpotChip->text = ToText(amount, "N0"); }

// --- chat ---------------------------------------------------------------------------------------

void HoldemSpeechBubble::Show(int uiSeatNum, TEMOJI_TYPE type) {
  using enum TEMOJI_TYPE;
  SetShown(AniRoot, true);
  // The phrase images follow the chat types from this first one on. A type outside them matches no
  // image, and all are switched off.
  int phrase = static_cast<int>(type) - static_cast<int>(TEMOJI_TYPE_CHAT_NICEFOLD);
  for (int i = 0; i < std::ssize(ImgChat); ++i) ItemAt(ImgChat, i)->SetEnabled(i == phrase);

  // The shift keeps a wide bubble of a left seat on the screen.
  struct Shape {
    float width, offset, shift;
  };
  Shape shape = type == TEMOJI_TYPE_CHAT_TAJJA    ? Shape{280, 50, -100}
                : type == TEMOJI_TYPE_CHAT_NOTSEE ? Shape{220, 20, -37}
                                                  : Shape{180, 0, 0};
  for (const Ref<Image>& background : {BG1, BG2}) {
    background->object->SetSizeDelta({shape.width, 76});
    background->object->SetAnchoredPosition({shape.offset, 0});
  }

  // The own seat is the middle one: 3 of five or 5 of nine. Lower numbers are on the left and
  // higher ones on the right.
  int last = HasFiveSeats() ? 5 : 9, own = (last + 1) / 2;
  bool isOnLeft = uiSeatNum >= 1 && uiSeatNum < own;
  object->SetLocalPosition({uiSeatNum == own ? -182 : isOnLeft ? shape.shift : 0, 10});
  // A number outside the table leaves the bubble placed but without its animation.
  if (uiSeatNum < 1 || uiSeatNum > last) return;
  PlayFromStart(AniRoot, uiSeatNum == 1      ? "HD_SpeechBubble_Top_Right"
                         : uiSeatNum == last ? "HD_SpeechBubble_Top_Left"
                         : isOnLeft          ? "HD_SpeechBubble_Right"
                                             : "HD_SpeechBubble_Left");
}

std::string HoldemSpeechBubble::PhraseInWords() const {
  // The enabled image is the only record of the phrase, so its object's name is read back.
  for (const Ref<Image>& phrase : ImgChat)
    if (phrase->IsEnabled()) return phrase->object->name;
  return "nothing";
}

// --- big hands ----------------------------------------------------------------------------------

void HoldemWinJokboFx::SetWinJokbo(const Holdem::PotResultChipInfo& info) {
  object->SetActive(true);
  // Resets the animator before the texts are set, so the effect can be used again for a later
  // hand.
  AniRoot->Rebind();
  HideAll(TxtMoney2, SprSetterUnit1, SprSetterUnit2);
  TxtMoney1->text = WinText(info.winnerChip);
  SetShown(TxtMoney1, true);
  // Hand cards fill the slots first, then board cards. A negative code uses up no slot: 12 and -1
  // in hand with 3, 4 and 5 on the board fill slots 0 to 3. Cards beyond the last slot are left
  // out.
  size_t slot = 0;
  for (const std::vector<int>* cards : {&info.jokboHandList, &info.jokboCommList})
    for (int card : *cards)
      if (card >= 0 && slot < JokboCardArr.size()) JokboCardArr[slot++]->Set(card);
}

// ShowWinningHand polls this to decide when the pay-out may begin.
double HoldemWinJokboFx::NormalizedTime() const { return AniRoot->CurrentState().normalizedTime; }

}  // namespace client
