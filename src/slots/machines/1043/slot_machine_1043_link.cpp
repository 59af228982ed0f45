// The ways into the link game and out of it.
#include "engine/ui/button.h"
#include "slots/machines/1043/link_feature_1043.h"
#include "slots/machines/1043/slot_machine_1043.h"
#include "slots/machines/1043/slot_ui_1043.h"
#include "slots/machines/common/common.h"

namespace slots::s1043 {

using enum SymbolVisualType;

// In a link respin other than the starting one, the link feature overrides the reel group and
// feeds it before the base jump, and its reels are initialized after the jump. In other cases the
// regular reels are initialized, again after the jump.
void SlotMachine1043::ReelStripJumpToStartIndex(const EnterData& enterData) {
  if (Info->IsLinkRespin && !Info->IsLinkRespinStart) {
    linkFeature->OverrideReelGroup();
    linkFeature->ReelFeed();
    Base::ReelStripJumpToStartIndex(enterData);
    linkFeature->InitializeReels();
  } else {
    Base::ReelStripJumpToStartIndex(enterData);
    InitializeRegularReels();
  }
}

void SlotMachine1043::InitializeRegularReels() { InitializeEachReel(*reelGroup); }

void SlotMachine1043::ForEachLinkSymbol(const std::function<void(Symbol&)>& action) const {
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (symbol->isLink) action(*symbol);
}

// --- the start

Routine SlotMachine1043::LinkRespinScatterState() {
  co_await WaitForSeconds(linkHitStartDelayTime, true);
  co_await Base::LinkRespinScatterState();
}

Routine SlotMachine1043::LinkRespinStartState() {
  DispatchWinCoins(0, 0, WinGrade::None, true);
  ForEachLinkSymbol([](Symbol& piggy) { piggy.SetVisual(Etc2, 0); });
  ControlTopAndBottomUI(false, true, true, 0);
  bool isGrandChance = slotUI->HasGrandJackpotChance();
  slots::Stop(bgmBase);
  Play(sfxLinkIntro);
  // With auto close the accent is scheduled here; without it, OnHoldButton plays it with the
  // shorter delay once the player clicks.
  if (isGrandChance && IsAutoClose()) PlayIntroAccent(4.5f);
  co_await linkTransition->In(
      isGrandChance, IsAutoClose(), [this] { OpenHoldUI(); },
      [this] {
        LinkRespinStart();
        ControlTopAndBottomUI(true, true, true, 0);
      });
  // The wait is measured from the stamp that LinkRespinStart sets inside the transition, so time
  // the transition spends after that callback counts. With a duration of 3 and 1 already gone, 2
  // remain.
  co_await While(
      [this] { return Clock::Game() - linkRespinStartTime_ < linkFeatureStartDuration; });
  co_await linkFeature->ReadyToFirstSpin();
  NextState(SlotMachineState::RESULT_END);
}

void SlotMachine1043::OpenHoldUI() { holdButton->object->SetActive(true); }

void SlotMachine1043::OnHoldButton() {
  holdButton->object->SetActive(false);
  linkTransition->StartButtonClicked();
  PlayIntroAccent(0.2f);
}

void SlotMachine1043::PlayIntroAccent(float delay) {
  if (!sfxLinkIntroJackpot) return;
  sfxLinkIntroJackpot->delay = delay;
  sfxLinkIntroJackpot->Play();
}

void SlotMachine1043::LinkRespinStart() {
  linkRespinStartTime_ = Clock::Game();
  SetReelMode(ReelMode::LinkRespin);
  DispatchChangeLinkRespins(Info->LinkRespinCurrentCount, Info->LinkRespinRemainCount);
  Info->UpdateNextReels();
  linkFeature->SetLinkStartSymbolsIds(GetLinkStartSymbolIds());
  linkFeature->LinkRespinStart();
}

// With the regular group inactive, the list is empty and the feature starts without ids from it.
std::vector<std::string> SlotMachine1043::GetLinkStartSymbolIds() const {
  if (!reelGroup->object->IsActiveSelf()) return {};
  return VisibleSymbolIds(*reelGroup);
}

// --- the end

Routine SlotMachine1043::LinkRespinEndState() {
  co_await linkFeature->ResultState();
  co_await HitPiggy(false);
  co_await WaitForSeconds(linkFeatureHitDelay);
  linkFeature->TransitionOutStart();
  Play(sfxLinkOutro);
  ControlTopAndBottomUI(false, true, true, 0.1f);
  co_await linkTransition->Out([this] {
    Play(bgmBase);
    LinkRespinEnd();
    ControlTopAndBottomUI(true, true, true, 0);
    DispatchChangeJackpotCoins(Info->finalJackpotCoins, Info->SpinResult.IsJackpot());
  });
  co_await While([this] { return Clock::Game() - linkRespinEndTime_ < linkFeatureEndDuration; });
  HideDimPanel();
  NextState(SlotMachineState::RESULT_END);
}

// Runs from the callback of the outro transition. The stamp set first is what LinkRespinEndState
// waits on before it hides the dim panel shown here.
void SlotMachine1043::LinkRespinEnd() {
  linkRespinEndTime_ = Clock::Game();
  // The mode is worked out from the flags, not set to a fixed one, so the machine can return to
  // free spins as well as to the base game.
  SetReelMode(CalculateReelMode(Info->IsFreespin, Info->IsLinkRespin, Info->IsRespin));
  linkFeature->LinkRespinEnd();
  if (Info->HasNextReels()) {
    Info->UpdateNextReels();
    DispatchReelStripChanged();
  }
  InitializeRegularReels();

  bool showsPiggies = false;
  // This has to follow the strip change and InitializeRegularReels, as it visits the main symbols
  // that the group holds at that moment. A piggy found here plays its hit look, goes on to loop 2
  // and gets its value from its id.
  ForEachLinkSymbol([&](Symbol& piggy) {
    showsPiggies = true;
    SetLookAndLoop(piggy, {Hit, 0}, 2);
    SetValueToLinkSymbolFromID(piggy);
  });
  if (!showsPiggies) return;
  ShowDimPanel();
  Play(sfxLinkOutroSpring);
}

}  // namespace slots::s1043
