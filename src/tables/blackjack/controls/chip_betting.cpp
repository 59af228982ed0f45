/*
 * Runs the row of chips with which the player picks the size of a bet. InitChipButton creates the
 * buttons once, gives them the channel's values and selects the first; a click stores the chosen
 * button in SceneRoot->CurrentChipBtn. UpdateBettingButtons follows the state of the player's
 * seats and ends in UpdateChipButton, which matches the chips to the player's money. Each button
 * remembers its unselected text and place, so ChipSelectAllOff has to run before ChipSetting
 * records them.
 */
#include "tables/blackjack/controls/chip_betting.h"

#include "engine/content/word_table.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/seat/blackjack_player.h"

namespace client {

using namespace blackjack;

FIELDS(BlackjackChipButton, chipImageSetter, textValue, chipSelect, Image_Disable, button)
METHODS(BlackjackChipButton, OnClickBettingButton)
FIELDS(BlackjackChipBettingRoot, BJ_ChipBtnsRoot, btnReset, btnSameBet, Btn_Pass_Able)

// --- a chip -------------------------------------------------------------------------------------

namespace {

// Opening rich-text tags only; the code that uses one appends the closing tag.
struct ChipColors {
  const char *normal, *selected;
};
// By denomination.
constexpr std::array<ChipColors, 8> kChipColors = {{{"<color=#774A17FF>", "<color=#fe4e00>"},
                                                    {"<color=#774A17FF>", "<color=#fe4e00>"},
                                                    {"<color=#774A17FF>", "<color=#fe4e00>"},
                                                    {"<color=#512D03FF>", "<color=#c73008>"},
                                                    {"<color=#FFD12FFF>", "<color=#fe8900>"},
                                                    {"<color=#FFD12FFF>", "<color=#fe8900>"},
                                                    {"<color=#F9B32CFF>", "<color=#fe8900>"},
                                                    {"<color=#F9B32CFF>", "<color=#fe8900>"}}};

}  // namespace

void BlackjackChipButton::ChipSetting(const bj::ChannelConfig& channel,
                                      const bj::BetChipConfig& chip,
                                      std::function<void()> deselectAll) {
  chipSelectAllOff = std::move(deselectAll);
  _chipVal = chip.value;
  // The chip worth exactly the channel's maxBet is the max chip: it takes its label from the
  // localized texts instead of the short amount.
  isMax = chip.value == channel.maxBet;
  MarkValue = isMax ? LocalizeWapper::GetString("TEXT_BETTING_MAX_000")
                    : Utils::Money::GetMoneyMarkShort(chip.value);
  if (std::optional<int> denomination = ChipSetter::DenominationOf(chip.value)) {
    chipImageSetter->Set(*denomination);
    textValue->text = ItemAt(kChipColors, *denomination).normal + MarkValue + "</color>";
  }
  OriginColorTextValue = textValue->text;
  OriginPostion = object->LocalPosition();
}

void BlackjackChipButton::OnClickBettingButton() {
  if (isMax && !SceneRoot->MySeat()) return;
  SceneRoot->CurrentChipBtn = this;
  // This resets every button, the clicked one included, so it must come before the selected look
  // is applied below.
  if (chipSelectAllOff) chipSelectAllOff();
  ShowAll(chipSelect);
  PlayFx("FX_BJ_Choice");
  if (const char* color = ItemAt(kChipColors, chipImageSetter->_index).selected)
    textValue->text = color + MarkValue + "</color>";
  chipImageSetter->object->SetSize({90, 90});
  textValue->fontSize = 23;
  // Counted from the stored origin and not from the current place, so clicking the same chip twice
  // leaves it 3 lower, not 6.
  object->SetLocalPosition(OriginPostion + Vec3{0, -3, 0});
}

void BlackjackChipButton::SetOrigin() {
  textValue->text = OriginColorTextValue;
  object->SetLocalPosition(OriginPostion);
  chipImageSetter->object->SetSize({79, 79});
  textValue->fontSize = isMax ? 19 : 20;
}

void BlackjackChipButton::SetUsable(bool isUsable) {
  SetShown(Image_Disable, !isUsable);
  button->interactable = isUsable;
}

void BlackjackChipButton::Describe(Description& out) {
  out.Label(button, Say("Chip {0}", MarkValue));
  if (IsShown(chipSelect)) out.Hint(button, "selected");
}

// --- the bar ------------------------------------------------------------------------------------

void BlackjackChipBettingRoot::InitChipButton() {
  SceneRoot = Managers::Context().BlackjackScene();
  if (BJChipButtonList.empty())
    for (const Ref<SceneObject>& place : BJ_ChipBtnsRoot)
      BJChipButtonList
          .emplace_back(PartOf<BlackjackChipButton>(PlaceAsset("BJ_ChipBtn", place, 0, true)))
          ->SceneRoot = SceneRoot;
  ChipSelectAllOff();  // a button takes the place where it stands for its own
  // A chip's no is its index on the bar, and a chip without a button at that index is passed over.
  if (const bj::ChannelConfig* channel = SceneRoot->Data.Channel())
    for (const bj::BetChipConfig& chip : channel->betChip.betChipInfos)
      if (auto button = ItemAt(BJChipButtonList, chip.no))
        button->ChipSetting(*channel, chip, [bar = Ref(this)] { bar->ChipSelectAllOff(); });
  ItemAt(BJChipButtonList, 0)->OnClickBettingButton();
}

void BlackjackChipBettingRoot::UpdateBettingButtons(Ref<BlackjackPlayer> mySeat) {
  if (!mySeat) return;
  // Flights and bets are gathered over all of the player's seats: one seat with chips in the air
  // is enough to hide the pass button and to allow a reset.
  bool areChipsFlying = false, hasBet = false;
  for (const auto& seat : SceneRoot->MySeats()) {
    areChipsFlying |= seat->HasFlyingChips();
    hasBet |= seat->MadeBet();
  }
  SetShown(Btn_Pass_Able, !areChipsFlying);
  btnReset->SetInteractable(areChipsFlying || hasBet);
  btnReset->ShowMoneylack(false);

  int64_t lastBet = SceneRoot->Data.bljTotalSameBetMoney;
  // Shortage counts only when a repeat is otherwise possible. With a last bet of 500 and 300 chips
  // in hand, the button is off and shows the lack of money; with chips in flight it is just off.
  bool canRepeat = lastBet != 0 && !areChipsFlying && !mySeat->MadeBet();
  bool isShort = mySeat->PlayerInfo().chips < lastBet;
  btnSameBet->SetInteractable(canRepeat && !isShort);
  btnSameBet->ShowMoneylack(canRepeat && isShort);
  UpdateChipButton();
}

void BlackjackChipBettingRoot::UpdateChipButton() {
  const bj::PlayerInfo* me = SceneRoot->Data.GetMyBljPlayerInfo();
  if (!me) return;
  // The max chip needs only a single chip in hand, whatever its value: with 300 chips, a max chip
  // of 1000 is enabled while an ordinary chip of 500 is not.
  for (const auto& button : BJChipButtonList)
    if (me->chips >= button->chipVal() || (button->isMax && me->chips >= 1))
      button->BtnEnable();
    else
      button->BtnDisable();

  Ref<BlackjackChipButton>& selected = SceneRoot->CurrentChipBtn;
  if (!selected) return ItemAt(BJChipButtonList, 0)->OnClickBettingButton();
  if (me->chips >= selected->chipVal()) return;
  ChipSelectAllOff();
  selected = nullptr;
  // Searches from the back of the bar: with buttons of 100, 500 and 1000 and 700 chips in hand,
  // 500 is picked. If none is affordable, CurrentChipBtn stays null.
  for (auto button = BJChipButtonList.rbegin(); button != BJChipButtonList.rend(); ++button)
    if (me->chips >= (*button)->chipVal()) return (*button)->OnClickBettingButton();
}

void BlackjackChipBettingRoot::ChipSelectAllOff() {
  for (const auto& button : BJChipButtonList) {
    HideAll(button->chipSelect);
    button->SetOrigin();
  }
}

}  // namespace client
