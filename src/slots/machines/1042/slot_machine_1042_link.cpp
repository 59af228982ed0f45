// The ways into the link game and out of it.
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1042/displays_1042.h"
#include "slots/machines/1042/link_feature_1042.h"
#include "slots/machines/1042/popups_1042.h"
#include "slots/machines/1042/slot_machine_1042.h"
#include "slots/machines/common/common.h"

namespace slots::s1042 {

// --- the start

Routine SlotMachine1042::LinkRespinScatterState() {
  // The gauge count is taken from the spin's extras before OnPotLink is called, because that call
  // passes it on to the pot display.
  currentBonusCount = SpinExtras(*Info).Int(EXTRA_INDEX_GAUGECOUNT, currentBonusCount);
  // This runs alongside the waits below and is not awaited. A super bonus skips it, since
  // OpenSuperLinkStartPopup drives the pot itself.
  if (!isSuperBonus()) StartRoutine(slotUI->OnPotLink(currentBonusCount));
  StopRepeatWinningLines(true);
  ClearWinDisplay();
  co_await WaitForSeconds(linkHitDelayTime, true);
  HitLinkSymbols();
  co_await WaitForSeconds(linkHitAnimationTime, true);
  NextState(SlotMachineState::LINK_RESPIN_START);
}

Routine SlotMachine1042::LinkRespinStartState() {
  linkTotalWinCoins_ = 0;
  DispatchWinCoins(0, 0, WinGrade::None, true);
  // The symbols that triggered the game are kept here, ahead of UpdateNextReels, until
  // LinkRespinEndState puts them back on the main machine.
  linkTriggerSyms_ = Info->GetSyms();
  HideDimPanel();
  Info->UpdateNextReels();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  // Read while the regular reels are still on show, because StartLinkBoard later changes the reel
  // mode and hands this list to the link feature.
  currentSymbolList_ = GetCurrentSymbolList();
  StopBGM();
  co_await (isSuperBonus() ? OpenSuperLinkStartPopup() : OpenLinkStartPopup());
  // The music waits until the popup starts closing, since OnLinkBGM also stops the popup's sound.
  OnLinkBGM();
  co_await Seconds(isSuperBonus() ? superLinkStartDelayTime : linkStartDelayTime);
  NextState(SlotMachineState::RESULT_END);
}

std::vector<std::string> SlotMachine1042::GetCurrentSymbolList() const {
  // With the regular reels hidden there is nothing to copy, so the feature gets an empty list,
  // just as it does from LinkStart.
  if (!reelGroup->object->IsActiveSelf()) return {};
  std::vector<std::string> ids = VisibleSymbolIds(*reelGroup);
  LinkFeature1042::SetNoSymbols(ids);
  return ids;
}

Routine SlotMachine1042::OpenLinkStartPopup() {
  Play(linkPopupSound);
  auto startLink = [machine = Ref<SlotMachine1042>(this)] { machine->LinkStartSetting(); };
  return OpenOwnPopup<LinkStartPopup1042>(*this, POPUP_LINK_START)
      .OnInitialize(&LinkStartPopup1042::Initialize, startLink, IsAutoClose(), useVibrate)
      .SetBackgroundAlpha(0)
      .WaitForStartClosing();
}

Routine SlotMachine1042::OpenSuperLinkStartPopup() {
  Play(linkSuperPopupSound);
  slotUI->OnPotSuperLink();
  Ref<SlotMachine1042> machine = this;
  // This popup takes two callbacks: one sets up the link board, the other runs SuperLinkOutSetting
  // to bring up the super bonus display.
  return OpenOwnPopup<LinkSuperStartPopup1042>(*this, POPUP_SUPER_LINK_START)
      .OnInitialize(
          &LinkSuperStartPopup1042::Initialize, [machine] { machine->LinkStartSetting(); },
          [machine] { machine->SuperLinkOutSetting(); }, IsAutoClose(), useVibrate)
      .SetBackgroundAlpha(0)
      .WaitForStartClosing();
}

void SlotMachine1042::StartLinkBoard(std::string_view trigger) {
  SwitchWholeAnimator({FREE_TRIGGER, IDLE_TRIGGER}, trigger);
  DispatchChangeLinkRespins(Info->LinkRespinCurrentCount, Info->LinkRespinRemainCount);
  SetReelMode(ReelMode::LinkRespin);
  // Initialize is started and not awaited, so the caller goes on at once. LinkStart awaits the
  // same call instead.
  StartRoutine(linkFeature->Initialize(currentSymbolList_, isSuperBonus()));
}

void SlotMachine1042::SuperLinkStartSetting() {
  slotUI->OnPotSuperLink();
  StartLinkBoard(POT_LINK_SUPER_TRIGGER);
}

void SlotMachine1042::SuperLinkOutSetting() {
  superBonusPopup->object->SetActive(true);
  SwitchWholeAnimator({IDLE_TRIGGER, FREE_TRIGGER}, LINK_SUPER_START_TRIGGER);
  // The object is activated above before its animator gets the position, which the link feature
  // supplies.
  superBonusPopup->SetInteger(SUPER_BONUS_POS_TRIGGER, linkFeature->GetSuperBonusPos());
}

// For a player who comes back in the middle of the game.
Routine SlotMachine1042::LinkStart() {
  LogDebug("LinkStart");
  OnLinkBGM();
  SetReelMode(ReelMode::LinkRespin);
  DispatchChangeLinkRespins(Info->LinkRespinCurrentCount, Info->LinkRespinRemainCount);
  Info->UpdateNextReels();
  // No popup has recorded the visible symbols on this path, so the feature is given an empty list.
  co_await linkFeature->Initialize({}, isSuperBonus());
}

// Both lines choose by isSuperBonus, so the sound stopped is the one that the matching popup
// started.
void SlotMachine1042::OnLinkBGM() {
  Play(isSuperBonus() ? bgmLinkSuper : bgmLink);
  Stop(isSuperBonus() ? linkSuperPopupSound : linkPopupSound);
}

void SlotMachine1042::StopLinkBGM() { StopSounds({bgmLink, bgmLinkSuper}); }

void SlotMachine1042::OnReelStripChangedListener() {
  // Strip changes in any other state are ignored here. During SPIN_PRESTOP the new strips go to
  // the link board in link mode and to the regular feed otherwise.
  if (CurrentState != SlotMachineState::SPIN_PRESTOP) return;
  IsInLinkMode() ? linkFeature->FeedToReelStrip() : feed->OnReelStripChanged();
}

// --- wins of the blocks

float SlotMachine1042::ChooseLinkWinSound() {
  // The choice stays in winSoundInfo, so OnDispatchPlayWinSound can play it after asking for its
  // length. Without an entry the length is 0.
  winSoundInfo = winSoundPlayer->GetInfo(1);
  return winSoundInfo ? winSoundInfo->duration : 0;
}

// The amount is ignored, as every block uses the same sound entry. The returned duration is 0 when
// nothing is played.
float SlotMachine1042::OnDispatchPlayWinSound(int64_t) {
  float duration = ChooseLinkWinSound();
  if (winSoundInfo) winSoundPlayer->Play(*winSoundInfo);
  return duration;
}

// In free spins the total on show is that of the free game, and is left alone.
void SlotMachine1042::OnDispatchGetCoinToLinkResult(int64_t win) {
  // Only the duration is used here, to time the counting; no sound is started.
  float duration = ChooseLinkWinSound();
  // Wins add up over the blocks: 200 and then 300 give totals of 200 and 500. LinkRespinStartState
  // sets the sum back to 0.
  linkTotalWinCoins_ += win;
  if (Info->IsFreespin || Info->IsFreespinEnd)
    DispatchWinCoins(linkTotalWinCoins_, duration, WinGrade::None, true);
  else
    CountWins(win, linkTotalWinCoins_, duration, WinGrade::None);
}

// --- the end

Routine SlotMachine1042::LinkRespinEndState() {
  co_await Seconds(linkEndBeforeTime);
  StopLinkBGM();
  bool isInFreeGame = Info->IsFreespin || Info->IsFreespinEnd;
  // Inside a free game the win shown is that of this spin's result, while TotalWinCoins is still
  // passed along as the overall total.
  int64_t win = isInFreeGame ? Info->SpinResult.WinCoinsTotal : Info->TotalWinCoins;
  co_await HitFeatureWin(*this, win, Info->TotalWinCoins);

  SetIdleIntroAnimator();
  linkFeature->LinkEnd();
  // The mode is worked out from the flags in Info, so the reels go back to whatever the answer
  // says comes next, free game or regular.
  SetReelMode(ModeOfAnswer());
  Info->UpdateNextReels();
  co_await Seconds(1.5);

  DispatchReelStripChanged();
  UpdateMainReelStrips();
  PlayBGM();
  InitializeRegularReels();
  HideDimPanel();
  // The exchange empties the list, so the symbols are put back once per game. It is empty if
  // LinkRespinStartState did not run, and the reels then keep what they show.
  if (!linkTriggerSyms_.empty()) MainMachine()->ChangeSymbols(std::exchange(linkTriggerSyms_, {}));
  // The popup is not awaited; linkEndAfterTime counts from its opening, and the gauge is refreshed
  // after that.
  StartRoutine(OpenLinkEndPopup());
  co_await Seconds(linkEndAfterTime);
  co_await GaugeUIRecharging();
  co_await Base::LinkRespinEndState();
}

ReelMode SlotMachine1042::ModeOfAnswer() const {
  return CalculateReelMode(Info->IsFreespin, Info->IsLinkRespin, Info->IsRespin,
                           Info->IsFreespinEnd);
}

void SlotMachine1042::SetIdleIntroAnimator() {
  ReelMode mode = ModeOfAnswer();
  LogDebug("SetIdleIntroAnimator( by linkEndPopup ) : {0}", mode);
  // A link trigger still pending would otherwise be able to fire after the change to the next
  // mode.
  wholeAnimator->ResetTrigger(LINK_TRIGGER);
  Play(nomalToLinkSound);
  // Modes other than Free and Regular set no trigger and leave the animator as it is.
  if (mode == ReelMode::Free) wholeAnimator->SetTrigger(FREE_TRIGGER);
  if (mode == ReelMode::Regular) wholeAnimator->SetTrigger(IDLE_TRIGGER);
}

void SlotMachine1042::UpdateMainReelStrips() {
  feed->Feed(Info->GetReels());
  // The strips are fed first, as the random jump has to land on the new ones.
  JumpStripsAtRandom(*reelGroup, 1);
}

Routine SlotMachine1042::OpenLinkEndPopup() {
  Play(linkEndPopupSound);
  return OpenOwnPopup<LinkEndPopup1042>(*this, POPUP_LINK_END)
      .OnInitialize(&LinkEndPopup1042::Initialize, {}, true, useVibrate)
      .SetBackgroundAlpha(0)
      .WaitForStartClosing();
}

Routine SlotMachine1042::GaugeUIRecharging() {
  // Remembered before ReadBonus refreshes the bonus values, so the branch below goes by the game
  // that has just ended.
  bool wasSuper = isSuperBonus();
  ReadBonus();
  // After a super bonus the state waits for the recharging to finish; an ordinary reset runs in
  // the background.
  if (wasSuper)
    co_await slotUI->GaugeRecharging(currentPotCount, currentBonusCount);
  else
    StartRoutine(slotUI->GaugeReset(currentPotCount, currentBonusCount));
}

}  // namespace slots::s1042
