// The way from the main grid into a link game and back.
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1039/link_feature_1039.h"
#include "slots/machines/1039/parts_1039.h"
#include "slots/machines/1039/popups_1039.h"
#include "slots/machines/1039/slot_machine_1039.h"
#include "slots/machines/common/common.h"

namespace slots::s1039 {
namespace {

constexpr float kMusicFadeOut = 0.5f;

}  // namespace

// The awake items are the half-open range from start to start + count: (2, 4) wakes items 2 to 5
// and puts 0 and 1 to sleep, while (0, 1) leaves just the main grid awake.
void SlotMachine1039::WakeUpMachines(int start, int count) {
  auto wakeOrSleep = [=](MachineItem& item, int at) {
    bool isAwake = at >= start && at < start + count;
    isAwake ? item.WakeUp() : item.Sleep();
  };
  machineGroup.ForEachWithIndex(wakeOrSleep, true);
}

void SlotMachine1039::SetAnimParams(bool link, bool bonanza, bool immediately) {
  for (const Ref<Animator>& animator : anims) {
    animator->SetBool(ANIM_LINK, link);
    animator->SetBool(ANIM_BONANZA, bonanza);
    animator->SetBool(ANIM_IMMEDIATELY, immediately);
  }
}

void SlotMachine1039::OnReelStripChangedListener() {
  // A strip change in another state is dropped here, so code that needs new strips outside the
  // pre-stop must feed them itself, as UpdateMainReelStrips does.
  if (CurrentState != SlotMachineState::SPIN_PRESTOP) return;
  if (CurrentReelMode == ReelMode::LinkRespin)
    linkFeature->OnReelStripChangedListener();
  else
    mainReelStripFeed->OnReelStripChanged();
}

// --- into the game

void SlotMachine1039::HitLinkSymbols() {
  linkDimPanel->Show();
  HitMachine(true);
  Play(sfxLinkHit);
  ForEachLinkSymbol(&LinkSymbol1039::Hit);
}

void SlotMachine1039::IntroLinkSymbols() { ForEachLinkSymbol(&LinkSymbol1039::Intro); }

Routine SlotMachine1039::LinkRespinStartState() {
  DispatchWinCoins(0, 0, WinGrade::None, true);
  // This has to come before EnterLinkGame, whose switch to the boards takes the sticky symbols off
  // the grid. RestoreRegularReels loads the saved set on the way back and takes a missing one to
  // mean a resumed game.
  MainMachine()->SaveSymbols(true, false);
  HitMachine(false);
  StopBGMNormal();
  Play(sfxLinkStart);
  Play(sfxLinkStartLoop);
  co_await OpenLinkStartPopup();

  Stop(sfxLinkStartLoop);
  HideParts(mysteryAreas);
  linkDimPanel->Hide();
  IntroLinkSymbols();
  co_await EnterLinkGame(false);
  co_await linkFeature->ReadyToFirstSpin();
  NextState(SlotMachineState::RESULT_END);
}

Routine SlotMachine1039::OpenLinkStartPopup() {
  return OpenOwnPopup<LinkStartPopup1039>(*this, POPUP_LINK_START)
      .OnInitialize(&LinkStartPopup1039::Open, Info->LinkRespinRemainCount, IsBonanaza(),
                    IsAutoClose())
      .SetBackgroundAlpha(0)
      .WaitForStartClosing();
}

// This is no coroutine itself: both callbacks go to LinkIntro as std::function by value, so they
// live in its frame after this call has returned. A resumed game skips the animation and does not
// carry symbols over from the main grid.
Routine SlotMachine1039::EnterLinkGame(bool isResumed) {
  auto openPanel = [this] {
    Play(sfxOpenBottomPanel);
    linkFeature->OpenBottomPanel();
  };
  return LinkIntro(isResumed, [this, isResumed] { SwitchToLinkBoards(isResumed); }, openPanel);
}

Routine SlotMachine1039::LinkIntro(bool immediately, std::function<void()> onTransition,
                                   std::function<void()> onBottomPanel) {
  // currentMode must already be set, because it decides which boards wake, which flags the
  // animators get and which intro sound plays.
  IsBonanaza() ? WakeUpMachines(2, kBonanzaBoards) : WakeUpMachines(1, 1);
  // LinkOutro puts the regular delay back.
  bigwinHitDelayTime = linkBigwinHitDelayTime;
  SetAnimParams(!IsBonanaza(), IsBonanaza(), immediately);
  // Both branches call onTransition first and onBottomPanel second. A resumed game spaces them by
  // fixed times, a fresh one by the events of the transition animation.
  if (immediately) {
    co_await NextFrame();
    onTransition();
    co_await Seconds(0.3);
    onBottomPanel();
    co_await Seconds(1.5);
  } else {
    SoundSystem::Instance().StopBGM(kMusicFadeOut);
    Play(IsBonanaza() ? sfxIntroBonanza : sfxIntro);
    co_await transition->ListenInEvent(onTransition, onBottomPanel);
  }
}

std::optional<std::vector<std::string>> SlotMachine1039::GetLinkStartSymbolIds() const {
  if (!mainReelGroup->object->IsActiveSelf()) return {};
  return VisibleSymbolIds(*mainReelGroup, true);
}

void SlotMachine1039::SwitchToLinkBoards(bool isResumed) {
  effectPlayer->IsBonanza = IsBonanaza();
  // The ids are read first, because ClearStickiedSymbols leaves blanks where link symbols stood,
  // and once the grid is inactive GetLinkStartSymbolIds returns nothing.
  auto startSymbolIDs = isResumed ? std::nullopt : GetLinkStartSymbolIds();
  // A resumed game has no saved symbols to load later, so its link symbols are put back on the
  // reels themselves.
  ClearStickiedSymbols(isResumed);
  SetReelMode(ReelMode::LinkRespin);
  DispatchChangeLinkRespins(Info->LinkRespinCurrentCount, Info->LinkRespinRemainCount);
  Info->UpdateNextReels();
  mainReelGroup->object->SetActive(false);
  linkFeature->LinkRespinStart(startSymbolIDs, IsBonanaza(), unlockedCount);
  PlayBGMLink();
}

// --- out of it

Routine SlotMachine1039::LinkRespinEndState() {
  SelectWinSounds(*this, 1);
  zoomInOut->LinkResultZoomIn();
  co_await linkFeature->LinkResultState();

  ChangeBGMVol(0.3f);
  co_await OpenLinkEndPopup();
  ChangeBGMVol(1);
  slotUI->HideResultPanel();
  co_await HitLink();

  SelectWinSounds(*this, 0);
  WakeUpMachines(0, 1);
  // The grid is switched by the transition event inside the outro, so the state advances only
  // after both the switch and the end of the animation.
  co_await LinkOutro([this] { SwitchToMainGrid(); });
  NextState(SlotMachineState::RESULT_END);
}

Routine SlotMachine1039::OpenLinkJackpotPopup(int jackpotGrade, int64_t win) {
  return OpenOwnPopup<JackpotPopup1039>(*this, POPUP_JACKPOT)
      .OnInitialize(&JackpotPopup1039::OpenJackpot, jackpotGrade, win)
      .SetBackgroundAlpha(0.6f)
      .WaitForStartClosing();
}

Routine SlotMachine1039::OpenLinkEndPopup() {
  // Win and sound are captured by value, so the callback does not reach back into the machine when
  // the popup runs it.
  auto open = [win = Info->SpinResult.WinCoinsTotal, sound = sfxCong](LinkResultPopup1039& popup) {
    Play(sound);
    popup.Open(win, true);
  };
  return OpenOwnPopup<LinkResultPopup1039>(*this, POPUP_LINK_RESULT)
      .OnInitialize(open)
      .WaitForClose();
}

// A lesser win has no popup to dismiss: the spin button skips it.
Routine SlotMachine1039::HitLink() {
  int64_t win = Info->SpinResult.WinCoinsTotal;
  bool usesSpinButton = !IsBigWin(win);
  if (usesSpinButton) {
    DispatchUseSpinUI(true);
    // The skip routine is started but not awaited, so it runs beside the win presentation below.
    StartRoutine(ReadyToResultSkip(link_result_skip_delay));
  }
  co_await HitFeatureWin(*this, win, Info->TotalWinCoins);
  if (usesSpinButton) DispatchUseSpinUI(false);
}

// Undoes what LinkIntro has set, the big win delay and the animator flags, before it waits for the
// transition.
Routine SlotMachine1039::LinkOutro(std::function<void()> onTransition) {
  SoundSystem::Instance().StopBGM(kMusicFadeOut);
  bigwinHitDelayTime = regularBigwinHitDelayTime;
  ResetAnimParams();
  Play(sfxOutro);
  co_await transition->ListenOutEvent(onTransition);
}

// The order matters: the reel mode leaves the link game first, then the grid becomes active and
// gets its strips, and the saved symbols are loaded last, after the strips have jumped to random
// places.
void SlotMachine1039::SwitchToMainGrid() {
  zoomInOut->LinkResultZoomOut();
  SetReelMode(CalculateReelMode(Info->IsFreespin, Info->IsLinkRespin, Info->IsRespin));
  linkFeature->LinkRespinEnd();
  mainReelGroup->object->SetActive(true);
  Info->UpdateNextReels();
  DispatchReelStripChanged();
  UpdateMainReelStrips();
  InitializeRegularReels();
  RestoreRegularReels();
  PlayBGMNormal();
}

void SlotMachine1039::UpdateMainReelStrips() {
  mainReelStripFeed->Feed(Info->GetReelsAt(0));
  JumpStripsAtRandom(*mainReelGroup);
}

void SlotMachine1039::RestoreRegularReels() {
  if (!MainMachine()->HasSavedSymbols()) return;  // the game was resumed
  MainMachine()->LoadSymbols();
  // Loading brings back ordinary reel symbols, so each link symbol has to be lifted into a sticky
  // one again. Reels without one return none and are passed over.
  for (int reel = 0; reel < kCells; ++reel)
    if (Ref<LinkSymbol1039> link = StickOnMainGrid(reel)) link->LoadRegular();
}

}  // namespace slots::s1039
