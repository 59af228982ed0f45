/*
 * Runs a spin control that turns a touch into a spin, a skip or the end of auto spin, and a long
 * press into a list of auto spin counts. Touches end in calls on Hub().button, while the flow
 * handlers decide which sprites and texts fit the moment and whether the control can be pressed.
 * The texts have to be registered with OnAddTextSpins before OnMainInit, which records where they
 * belong and parks them. A picked count takes effect only when the list has left, and two flags
 * hold back touches until then.
 */
#include "slots/legacy/components/buttons/machine_button_spin.h"

#include "engine/content/assets.h"
#include "engine/ui/text.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/buttons/choices.h"
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotMachineButtonSpin, buttonSpin, buttonSpinAudio, buttonSpinAnimator, buttonQuitAutoSpin,
       autoSpinButtons, spinEnable, spinPush, spinDisable, autoSpinEnable, autoSpinPush,
       autoSpinDisable, disableTextSpinPos, slotMachineGameButtonState)
METHODS(SlotMachineButtonSpin, SpinButtonTouch, SpinButtonTab, OnClickAutoSpinCount,
        OnClickQuitAutoSpin, OnAutoSpinListIntro, OnActionAutoSpinListIntroDone,
        OnAutoSpinListOutro, OnActionAutoSpinListOutroDone, OnInit, OnMainInit, OnMainReady,
        OnMainStart, OnGameRun, OnBonusStart, OnFreeAward, OnAwardPrize, OnSkip, OnFreeStart,
        OnFreeEnd, OnAwardDone, OnDisableSpin, OnAbleSpin, SetButtonSpin, OnSetSpin, OnSetAutoSpin,
        UpdateAutoSpinCount, OnFreeBonusGameSpinText, OnDisableSpinButton, OnEnableSpinText,
        OnDisableSpinText, OnAwardSkipText, OnDisableAutoSpin, OnDisableAutoSpinCountList,
        OnEnableAutoSpinCountList, OnDisableQuitAutoSpin, OnEnableQuitAutoSpin)

namespace {

using SpinText = FinderID::OBJECT_ID;

// Asked anew at each use, so the answer can change in the middle of a method that starts or stops
// auto spin.
bool IsAutoSpinning() { return Hub().button->IsAutoSpin(); }

}  // namespace

void SlotMachineButtonSpin::OnCreated() {
  Base::OnCreated();
  slotMachineButtonBet = FindInScene<SlotMachineButtonBet>();
}

bool SlotMachineButtonSpin::IsInFeature() { return Hub().IsFreeGame || Hub().IsBonusGame; }

void SlotMachineButtonSpin::CloseBetList() {
  if (slotMachineButtonBet) slotMachineButtonBet->BetListOff();
}

// --- the player

void SlotMachineButtonSpin::SpinButtonTouch() {
  // A touch counts for nothing while the list moves, while a picked count waits for the list to
  // leave, or while the control is disabled.
  if (IsActionAutoSpinList || IsClickAutoSpinCount || !IsCurrentSpin()) return;
  if (buttonSpinAudio) buttonSpinAudio->Play();
  // During auto spin these cases turn the touch into an ordinary spin click, so that it reaches
  // the running show or feature instead of stopping auto spin.
  bool canSkip =
      Hub().money->IsPlayingShowScore || IsInFeature() || Hub().reelEvent->IsPlayingShowLineEvent;
  if (!IsAutoSpinning() || canSkip) {
    CloseBetList();
    // In auto spin the control stays enabled after such a click, so a later touch can still stop
    // the spins.
    if (!IsAutoSpinning()) OnDisableSpin();
    return Hub().button->OnClickSpin();
  }
  // Auto spin with nothing to skip: the touch stops it, and the control gets its normal sprites
  // and disabled texts back. OnMainReady enables it again.
  OnDisableSpin();
  Hub().button->OnClickAutoStop();
  OnSetSpin();
  OnDisableAutoSpin();
}

// The list opens only from an idle control: not in auto spin, in a feature or while a score is
// being shown.
void SlotMachineButtonSpin::SpinButtonTab() {
  if (IsActionAutoSpinList || !IsCurrentSpin() || IsAutoSpinning() || IsInFeature() ||
      Hub().money->IsPlayingShowScore)
    return;
  CloseBetList();
  OnAutoSpinListIntro();
}

void SlotMachineButtonSpin::OnClickAutoSpinCount(std::string_view text) {
  if (IsActionAutoSpinList) return;
  // -1 stands for spinning without an end; the text "50" gives 50.
  SpinCount = text == "Infinity" ? -1 : Value(text).As<int>();
  // The pick is only remembered here. OnActionAutoSpinListOutroDone starts the spins, and until
  // then this flag makes SpinButtonTouch ignore touches.
  IsClickAutoSpinCount = true;
  OnDisableSpin();
  EnableCounts(false);
  ShowQuit(false);
  OutGameInterface::Instance().MainUIActive(false);
  buttonSpinAnimator->SetInteger("Count", SpinCount);
}

void SlotMachineButtonSpin::OnClickQuitAutoSpin() {
  EnableCounts(false);
  OnAutoSpinListOutro();
}

// --- the list

void SlotMachineButtonSpin::EnableCounts(bool enable) {
  for (Ref<Button> button : autoSpinButtons) button->interactable = enable;
}

void SlotMachineButtonSpin::ShowQuit(bool show) {
  if (buttonQuitAutoSpin) buttonQuitAutoSpin->SetActive(show);
}

void SlotMachineButtonSpin::OnAutoSpinListIntro() {
  // Stays set until OnActionAutoSpinListIntroDone, so neither a touch, a long press nor a pick
  // gets through while the list comes in. The counts are enabled only at that point too.
  IsActionAutoSpinList = true;
  ShowQuit(true);
  slotMachineGameButtonState->OnHelpButton(false);
  buttonSpinAnimator->SetBool("AutoIntro", true);
}

void SlotMachineButtonSpin::OnActionAutoSpinListIntroDone() {
  IsActionAutoSpinList = false;
  EnableCounts(true);
}

void SlotMachineButtonSpin::OnAutoSpinListOutro() {
  IsActionAutoSpinList = true;
  ShowQuit(false);
  buttonSpinAnimator->SetBool("AutoIntro", false);
}

// Ends both ways of leaving the list. With a count picked, the control changes to its auto spin
// look and the spins start; without one, only the flags and the help button are restored.
Routine SlotMachineButtonSpin::OnActionAutoSpinListOutroDone() {
  CloseBetList();
  IsActionAutoSpinList = false;
  if (IsClickAutoSpinCount) {
    OnSetAutoSpin();
    OnAbleSpin();
    UpdateAutoSpinCount(SpinCount);
    // The texts are moved directly because OnClickAutoSpin has not been called yet, and
    // OnEnableSpinText chooses its texts by the auto spin state.
    Park(Texts::Normal);
    Show(Texts::Auto);
    co_await Seconds(0.2);
    Hub().button->OnClickAutoSpin(SpinCount);
  }
  // Cleared after the wait, so a touch in those 0.2 seconds does nothing although the control is
  // already enabled.
  IsClickAutoSpinCount = false;
  slotMachineGameButtonState->OnHelpButton(true);
}

// --- the flow

void SlotMachineButtonSpin::OnMainInit() {
  // Runs once. On a second pass the texts could already be parked, and the parking place would be
  // recorded as the place to show them.
  if (!enableTextSpinPos.empty()) return;
  for (const auto& [id, text] : textSpins) {
    enableTextSpinPos[id] = text->LocalPosition();
    text->SetLocalPosition(disableTextSpinPos);
  }
}

void SlotMachineButtonSpin::OnMainReady() {
  OnEnableSpinText();
  OnAbleSpin();
  // In auto spin the sprites set by OnSetAutoSpin are kept.
  if (!IsAutoSpinning()) OnSetSpin();
}

void SlotMachineButtonSpin::OnMainStart() {
  if (IsAutoSpinning()) UpdateAutoSpinCount(Hub().button->AutoSpinCount);
  OnDisableSpinButton();
}

void SlotMachineButtonSpin::OnGameRun() {
  OnDisableSpinText();
  OnDisableSpinButton();
}

void SlotMachineButtonSpin::OnBonusStart() {
  OnDisableAutoSpin();
  OnDisableSpin();
}

// Also serves OnFreeAward and OnAwardPrize: the control is enabled while the award shows, so that
// a touch can skip it.
void SlotMachineButtonSpin::OnSkip() {
  OnAwardSkipText();
  OnAbleSpin();
}

void SlotMachineButtonSpin::OnFreeStart() {
  Park(Texts::Skip);
  Park(Texts::Normal);
  if (IsAutoSpinning()) Park(Texts::Auto);
  Show(Texts::Disabled);
  OnDisableSpin();
}

// --- its looks

void SlotMachineButtonSpin::SetButtonSpin(Ref<SceneObject> control) {
  // The idle sprite of a normal spin comes from the Image, but that of auto spin from the
  // highlighted sprite of the child control. SetSprites later puts either set on buttonSpin.
  const SpriteState& normal = control->GetComponent<Selectable>()->spriteState;
  spinEnable = control->GetComponent<Image>()->sprite;
  spinPush = normal.pressed;
  spinDisable = normal.disabled;
  const SpriteState& automatic =
      control->Find("Image_Button_AutoSpin")->GetComponent<Selectable>()->spriteState;
  autoSpinEnable = automatic.highlighted;
  autoSpinPush = automatic.pressed;
  autoSpinDisable = automatic.disabled;
}

void SlotMachineButtonSpin::SetSprites(Ref<Sprite> idle, Ref<Sprite> pressed,
                                       Ref<Sprite> disabled) {
  buttonSpin->GetComponent<Image>()->sprite = idle;
  buttonSpin->spriteState.pressed = pressed;
  buttonSpin->spriteState.disabled = disabled;
}

// In auto spin outside a feature the control stays enabled, as it is then the way to stop.
void SlotMachineButtonSpin::OnDisableSpinButton() {
  if (!IsAutoSpinning() || IsInFeature()) OnDisableSpin();
}

void SlotMachineButtonSpin::UpdateAutoSpinCount(int count) {
  textSpins.at(SpinText::text_AutoSpin_Count)->GetComponent<Text>()->text =
      AutoSpinCountText(count);
  textSpins.at(SpinText::text_Stop_AutoSpin)->SetActive(true);
}

// Texts are moved, not switched off. Showing Normal puts text_Spin and text_Hold back where
// OnMainInit found them; parking it sends both to disableTextSpinPos, by default (0, 5000, 0). An
// id that was not registered makes at() throw.
void SlotMachineButtonSpin::Move(Texts group, bool show) {
  static constexpr std::pair<Texts, SpinText> kMembers[] = {
      {Texts::Normal, SpinText::text_Spin},
      {Texts::Normal, SpinText::text_Hold},
      {Texts::Disabled, SpinText::text_Spin_Disable},
      {Texts::Disabled, SpinText::text_Hold_Disable},
      {Texts::Skip, SpinText::text_Skip},
      {Texts::Auto, SpinText::text_Stop_AutoSpin},
      {Texts::Auto, SpinText::text_AutoSpin_Count}};
  for (auto [of, id] : kMembers)
    if (of == group)
      textSpins.at(id)->SetLocalPosition(show ? enableTextSpinPos.at(id) : disableTextSpinPos);
}

void SlotMachineButtonSpin::OnFreeBonusGameSpinText() {
  Park(Texts::Auto);
  Show(Texts::Disabled);
}

void SlotMachineButtonSpin::OnEnableSpinText() {
  Park(Texts::Skip);
  // Three outcomes: auto spin in a feature shows Disabled, auto spin elsewhere shows Auto, and no
  // auto spin shows Normal.
  if (IsAutoSpinning() && IsInFeature()) return Show(Texts::Disabled);
  Park(Texts::Disabled);
  Move(Texts::Auto, IsAutoSpinning());
  if (!IsAutoSpinning()) Show(Texts::Normal);
}

void SlotMachineButtonSpin::OnDisableSpinText() {
  Park(Texts::Skip);
  Park(Texts::Normal);
  // Auto spin outside a feature shows Auto and parks Disabled; inside a feature it is the other
  // way round. Without auto spin, Disabled is shown and Auto is left where it is.
  if (IsAutoSpinning()) Move(Texts::Auto, !IsInFeature());
  Move(Texts::Disabled, !IsAutoSpinning() || IsInFeature());
}

void SlotMachineButtonSpin::OnAwardSkipText() {
  Show(Texts::Skip);
  Park(Texts::Disabled);
  if (IsAutoSpinning()) Park(Texts::Auto);
}

void SlotMachineButtonSpin::OnDisableAutoSpin() {
  Park(Texts::Skip);
  OnFreeBonusGameSpinText();
}

}  // namespace client::legacy
