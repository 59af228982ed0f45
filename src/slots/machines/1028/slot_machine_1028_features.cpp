// The pot bonus and the link feature. Each uses up what has started it.
#include "engine/animation/skeleton.h"
#include "engine/ui/particle_system.h"
#include "slots/machines/1028/slot_machine_1028.h"
#include "slots/machines/common/common.h"

namespace slots::s1028 {

using Visual = SymbolVisualType;

Routine SlotMachine1028::PotBonusState() {
  // Wilds of this spin may still be on their way, and their arrival is what raises the pot level.
  // The game opens after the last one, with a short pause to see the pot.
  if (wildCollector->HasMovingWilds()) {
    co_await While([this] { return wildCollector->HasMovingWilds(); });
    co_await Seconds(0.7);
  }
  StopRepeatWinningLines(true);
  ClearWinDisplay();
  StopBGM();
  Play(sndPotIntro);
  skipResult = false;
  int64_t win = Info->SpinResult.WinCoinsJackpot;
  // The exchange empties the queue before the game starts. Without it GetStateBeforeEnd would
  // still find picks below and choose this state again.
  co_await potBonus->Ready(Info->SpinResult.JackpotGrade, win, std::exchange(potBonusPickQueue, {}),
                           holdType == HoldType::Off);

  ControlTopAndBottomUI(false, 0.5f);
  PlayBGM(bgmPot);
  co_await potBonus->Open();
  co_await potBonus->ShowMatchingCoin();
  StopBGM();
  co_await potBonus->ShowResult();
  ControlTopAndBottomUI(true, 0);
  co_await Seconds(potEndDelay);

  // The bars are back by now, so the win is counted where the player can see it.
  co_await HitFeatureWin(*this, win, Info->TotalWinCoins);
  NextState(GetStateBeforeEnd());
  PlayBGM(IsInFreespins() ? bgmFree : bgmRegular);
}

Routine SlotMachine1028::LinkFeatureStartState() {
  // With a line win its display has already taken time; without one this pause keeps the feature
  // from starting abruptly.
  if (Info->SpinResult.WinCoinsHit < 1) co_await Seconds(linkFeatureStartDelayWithoutHit);
  DispatchTotalWinCoins(0, 0);
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  Play(sndLinkIntro1);
  StopBGM();
  ShowDim(DimType::Link);
  HitAllLinkSymbols();
  SetSceneryBool("Link", true);
  for (Ref<ParticleSystem> particles : bgLinkPtcs) particles->Play();
  Play(sndLinkBell);
  co_await Seconds(linkFeatureHitDuration);
  ControlTopAndBottomUI(false, 0);
  co_await linkIntroPopup->Open(IsAutoClose(), [this] { Play(sndLinkIntro2); });

  HideDim(DimType::Link);
  TurnOnLanterns();
  // From here until LinkFeatureEndState switches back, StartSpin no longer reaches the main reels.
  SwitchReelGroup(ReelGroupType::Link);
  linkFeature->OpenLinkUI();
  DispatchUseSpinUI(true);
  ControlTopAndBottomUI(true, 0);
  LinkSubstituteVisual();
  // The ids still come from the main reels. Their object is hidden, but they hold the symbols that
  // started the feature.
  linkFeature->InitState(VisibleSymbolIds(*reelGroup));
  linkFeature->InitStartingValue();
  co_await Seconds(linkFeatureInitDuration);
  co_await linkFeature->WaitRecoveryRespinCount();

  PlayBGM(bgmLink);
  co_await linkFeature->GameState();
  co_await linkFeature->ResultState();
  StopBGM();
  NextState(STATE_LINK_FEATURE_END);
}

Routine SlotMachine1028::LinkFeatureEndState() {
  // Runs beside the count below, so that a smaller win can be skipped with the spin button; a big
  // win does not get this.
  if (!IsBigWin(Info->SpinResult.WinCoinsFeature))
    StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
  co_await HitFeatureWin(*this);
  DispatchUseSpinUI(false);
  co_await linkFeature->ExitState();

  SetSceneryBool("Link", false);
  for (Ref<ParticleSystem> particles : bgLinkPtcs) particles->Stop();
  TurnOffLanterns();
  SwitchReelGroup(ReelGroupType::Main);
  ShowDim(DimType::Link);
  // The main reels are visible again, so the coins that started the feature are lit once more
  // under the dim panel.
  HitAllLinkSymbols();
  // The substitutes apply to symbols everywhere. If they stayed, idle symbols of the main game
  // would keep the look of the link feature.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  PlayBGM(IsInFreespins() ? bgmFree : bgmRegular);
  co_await Seconds(linkFeatureEndDelay);
  HideDim(DimType::Link, 0.3f);
  // ExitState has run by now, so this asks what is still to come after the coins have been dealt
  // with.
  NextState(GetStateBeforeEnd());
}

// --- what they share

void SlotMachine1028::ControlTopAndBottomUI(bool isOn, float delay) {
  bars_.Start(*this, isOn, true, true, false, delay);
}

// The one place that changes the group, so that the field and the two active objects agree.
void SlotMachine1028::SwitchReelGroup(ReelGroupType type) {
  currentReelGroupType_ = type;
  reelGroup->object->SetActive(type == ReelGroupType::Main);
  linkFeature->object->SetActive(type == ReelGroupType::Link);
}

void SlotMachine1028::TurnOnLanterns() {
  for (Ref<SkeletonAnimation> lantern : lanterns) {
    lantern->SetAnimation(0, "transition", false);
    // Queued behind the transition, which plays once; the looping animation takes over when that
    // ends.
    lantern->AddAnimation(0, "link", true);
  }
  SetShown(lanternsPtcs, true);
}

void SlotMachine1028::TurnOffLanterns() {
  for (Ref<SkeletonAnimation> lantern : lanterns) lantern->SetAnimation(0, "idle", true);
  SetShown(lanternsPtcs, false);
}

void SlotMachine1028::HitAllLinkSymbols() {
  // Coins stand out and all other symbols are dimmed. Both the start and the end of the feature
  // use this.
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    symbol->SetVisual(symbol->id == BN1 ? Visual::Etc7 : Visual::Disable);
}

void SlotMachine1028::LinkSubstituteVisual() {
  for (const std::string& id : SymbolIdsUpTo(10, BN1))
    Symbol::AddSubstituteVisualAtGlobal(id, {Visual::Idle, 0}, {Visual::Etc5, 0});
}

}  // namespace slots::s1028
