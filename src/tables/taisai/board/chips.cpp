/*
 * Draws the chips of the board, the chips to choose from and the label of a stake. Both kinds of
 * chip take their faces from one table of looks, searched by value, while the maximum bet has
 * looks of its own. Board chips circulate through TaisaiChipPool: AllocChip hands one out, SetChip
 * and PutInStack dress and place it, and DeallocChip takes it back. A selector chip needs InitChip
 * before it can be chosen, as that stores the label to which ReturnOriginText goes back.
 */
#include "tables/taisai/board/chips.h"

#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "engine/content/word_table.h"
#include "tables/taisai/board/betting_manager.h"

namespace client::taisai {

FIELDS(TaisaiChip, ImageSetter, AniRoot)
FIELDS(TaisaiChipPool, PreLoadCount)
FIELDS(TaisaiSelectChip, ChipImageSetter, DisableChipImageSetter, ImgChip, ImgDisableChip, TxtValue,
       ChipDivideValue)
METHODS(TaisaiSelectChip, OnClickSelectChip)
FIELDS(TaisaiTotalBetText, AniRoot, TxtTotalChipBig, TxtTotalChipSmall)

namespace {

// The first is a chip's number in the configuration, the second the index of a sprite; they are
// equal but unrelated.
constexpr int kMaxBetChipNo = 4, kMaxBetFace = 4;

struct ChipLook {
  int64_t value;
  int face;
  bool hasDisabledFace;
  std::string_view color, selectedColor;
};
// The order must stay descending, as LookOf takes the first row that fits: 5'000 passes over
// 10'000 and gets the row of 1'000.
constexpr ChipLook kChipLooks[] = {
    {1'000'000, 7, true, "#F9B32C", "#fe8900"}, {100'000, 6, false, "#F9B32C", "#fe8900"},
    {10'000, 5, true, "#EED044", "#fe8900"},    {1'000, 3, true, "#513603", "#C62909"},
    {100, 2, false, "#6A4E12", "#fe4e00"},      {10, 1, true, "#6A4E12", "#fe4e00"},
    {1, 0, true, "#6A4E12", "#fe4e00"}};
constexpr ChipLook kMaxBetLook{0, kMaxBetFace, false, "#EED044", "#fe8900"};
constexpr ChipLook kHighMaxBetLook{0, 7, false, "#F9B32C", "#fe8900"};

// That of the largest denomination within the value; null below 1.
const ChipLook* LookOf(int64_t value) {
  for (const ChipLook& look : kChipLooks)
    if (value >= look.value) return &look;
  return nullptr;
}

const ChipLook* LookOf(const TaisaiSelectChip& chip) {
  if (!chip.IsMaxChip) return LookOf(chip.ChipValue);
  return chip.ChannelCode < TCHANNEL_CODE_GRAND ? &kMaxBetLook : &kHighMaxBetLook;
}

std::string InColor(std::string_view color, std::string_view text) {
  return Utils::String::SetString("<color=", color, ">", text, "</color>");
}

}  // namespace

// --- chips on the board -------------------------------------------------------------------------

Vec3 StackOffset(int place) {
  constexpr Vec3 kColumns[] = {{0, 0}, {-15, 20}, {15, 20}};
  // Place 13 is level 3 of the left column: (-15, 20 + 3 * 4) = (-15, 32). A place of 30 or more
  // would read past the array.
  return kColumns[place / 10] + Vec3(0, 4.f * static_cast<float>(place % 10));
}

void TaisaiChip::SetChip(int64_t chipValue, bool isAddAni) {
  object->SetActive(true);
  ChipValue = chipValue;
  AniRoot->Play(isAddAni ? "TS_Betting_Ani_My" : "TS_Betting_Ani_Default");
  // LookOf rounds down, so only an equal value may set the face; 5'000 must not look like 1'000.
  if (const ChipLook* look = LookOf(chipValue); look && look->value == chipValue)
    ImageSetter->Set(look->face);
}

void TaisaiChip::SetChip(const BetChipConfig& chipConfig) {
  SetChip(chipConfig.value, false);
  // Has to follow the call above, which would put back the face of a maximum that equals a
  // denomination.
  if (chipConfig.no == kMaxBetChipNo) ImageSetter->Set(kMaxBetFace);
}

void TaisaiChip::PutInStack(Vec3 foot, int place) {
  if (place >= kStackPlaces) return;
  Tween::KillOf(object);  // it may still be flying in
  ChipLocalPosition = StackOffset(place);
  object->SetLocalPosition(foot + ChipLocalPosition);
  // Later siblings are drawn over earlier ones, so a low index keeps the two rear columns behind
  // the front one. This also changes the order of the parent's children.
  if (place >= 10) object->SetSiblingIndex(place % 10);
}

Ref<TaisaiChip> TaisaiChipPool::CreateChip() {
  auto chip = Managers::AssetBundle().InstantiateFromBundle<TaisaiChip>("TS_Chip", object);
  chip->object->name = "Chip";
  chip->object->SetLocalScale({1, 1, 1});
  ++CurPoolCount;
  return chip;
}

void TaisaiChipPool::InitPool() {
  if (!ChipQueue.empty()) return;
  for (int i = 0; i < PreLoadCount; ++i) DeallocChip(CreateChip());
}

// An empty pool grows instead of failing. A reused chip still has its old value, face and far-off
// position, so the caller must set them.
Ref<TaisaiChip> TaisaiChipPool::AllocChip() {
  if (ChipQueue.empty()) return CreateChip();
  Ref<TaisaiChip> chip = ChipQueue.front();
  ChipQueue.pop_front();
  return chip;
}

void TaisaiChipPool::DeallocChip(Ref<TaisaiChip> chip) {
  Tween::KillOf(chip->object);  // or its next use would finish the flight
  chip->object->SetParent(object);
  chip->object->SetLocalScale({1, 1, 1});
  // A free chip stays active and is merely moved far down.
  chip->object->SetLocalPosition({0, -3000});
  ChipQueue.push_back(chip);
}

void TaisaiChipPool::OnDestroyed() {
  CurPoolCount = 0;
  ChipQueue.clear();
}

// --- the selector -------------------------------------------------------------------------------

std::string TaisaiSelectChip::Caption() const {
  return IsMaxChip ? LocalizeWapper::GetString("TEXT_BETTING_MAX_000") : MarkValue;
}

void TaisaiSelectChip::InitChip(const BetChipConfig& chipConfig, TCHANNEL_CODE channelCode) {
  ChipConfig = chipConfig;
  ChannelCode = channelCode;
  ChipValue = chipConfig.value;
  IsMaxChip = chipConfig.no == kMaxBetChipNo;
  MarkValue = Utils::Money::GetMoneyMarkShort(ChipValue);
  // LookOf and Caption read the fields set above, so these must be filled first.
  if (const ChipLook* look = LookOf(*this)) {
    ChipImageSetter->Set(look->face);
    // A look without a disabled face leaves that image as it was.
    if (look->hasDisabledFace) DisableChipImageSetter->Set(look->face);
    TxtValue->text = InColor(look->color, Caption());
  }
  TxtValue->fontSize = IsMaxChip ? 19 : 20;
  OriginColorTextValue = TxtValue->text;
  object->SetLocalScale({1, 1, 1});
}

void TaisaiSelectChip::OnClickSelectChip() {
  Board().SetSelectChip(this);
  PlaySound(SND::SND_TS_CHIP_CHOICE);
  TxtValue->fontSize = 23;
  if (const ChipLook* look = LookOf(*this))
    TxtValue->text = InColor(look->selectedColor, Caption());
  ScaleTo(1.1f);
}

void TaisaiSelectChip::ReturnOriginText() {
  TxtValue->text = OriginColorTextValue;
  TxtValue->fontSize = IsMaxChip ? 19 : 20;
  ScaleTo(1);
}

void TaisaiSelectChip::ScaleTo(float scale) {
  // A chip chosen and dropped within 0.2 seconds would otherwise have two tweens pulling at its
  // scale.
  Tween::KillOf(object);
  Tween::Scale(object, scale, 0.2);
}

void TaisaiSelectChip::SetDisable(int64_t remainChip) {
  // The maximum bet needs only something left to stake, the others their full value: with 500
  // left, the chip of 1'000 is disabled and the maximum is not.
  bool isDisabled = IsMaxChip ? remainChip == 0 : remainChip < ChipValue;
  ImgChip->raycastTarget = GetComponent<Button>()->interactable = !isDisabled;
  ImgDisableChip->SetEnabled(isDisabled);
  if (isDisabled) ReturnOriginText();
}

bool TaisaiSelectChip::IsDisabled() const { return ImgDisableChip->IsEnabled(); }

void TaisaiSelectChip::Describe(Description& out) {
  // SetDisable does not change the board's current chip, so a disabled one may still be it.
  bool isChosen = Board().CurSelectChip == this && !IsDisabled();
  out.Label(GetComponent<Button>(), Say("Chip {0}", Caption()) + (isChosen ? " (chosen)" : ""),
            object->name);
}

// --- the label of a bet -------------------------------------------------------------------------

void TaisaiTotalBetText::SetText(int64_t totalChip, bool isPlayAni) {
  object->SetActive(totalChip >= 1);
  if (totalChip < 1) return;
  TxtTotalChipBig->text = TxtTotalChipSmall->text = MoneyText(totalChip);
  AniRoot->SetEnabled(isPlayAni);
  // Bets in quick succession let the running animation finish; it restarts only once it has played
  // through.
  if (isPlayAni && AniRoot->CurrentState().normalizedTime >= 1)
    AniRoot->Play("TS_Betting_Ani_Money", 0, 0);
}

// The spot's own description has the amount.
void TaisaiTotalBetText::Describe(Description& out) { out.HideChildren(); }

}  // namespace client::taisai
