/*
 * Takes a finished spin from its result to the end of its win display. ResultStartState hands
 * regular spins to ResultFeature, which fills three optional feature wins; jackpots are then
 * played in place, while other wins go on through the hit states. Those states and the popups read
 * the same optionals, so ResultFeature has to run before them. Two amounts travel side by side:
 * the win now on show, and the total, which GetTotalBeforeFeatures holds down while a pick or link
 * game is still due.
 */
#include "slots/machines/1048/slot_machine_1048.h"

#include "slots/machines/1048/displays_1048.h"
#include "slots/machines/1048/popups_1048.h"
#include "slots/machines/common/common.h"

namespace slots::s1048 {

namespace {

// A feature that did not win counts as zero, so the sums below can add it without a test.
int64_t CoinsOf(const std::optional<SpinResult::WinInfo>& win) { return win ? win->winCoins : 0; }

bool IsSmallWin(WinGrade grade) { return grade == WinGrade::Normal || grade == WinGrade::Mini; }

}  // namespace

// --- amounts

int64_t SlotMachine1048::GetNormalPaysWithQuick() const {
  return Info->SpinResult.WinCoinsHit + CoinsOf(quickFeatureWinInfo_);
}

int64_t SlotMachine1048::GetNormalPaysWithMagic() const {
  return Info->SpinResult.WinCoinsHit + CoinsOf(magicFeatureWinInfo_);
}

SlotMachine1048::NormalWin SlotMachine1048::GetNormalFeatureWinCoins() const {
  // With a line win of 100, a quick win of 300 and a magic win of 500 this gives 100 + 300 + 500 =
  // 900. The line win is already inside GetNormalPaysWithQuick, so the magic coins are added bare;
  // using GetNormalPaysWithMagic here would count it twice.
  NormalWin win{.winCoins = GetNormalPaysWithQuick() + CoinsOf(magicFeatureWinInfo_)};
  // Magic is visited last, so its grade stands when both features carry a jackpot. A negative
  // grade means that the feature won without one.
  for (const FeatureWin* feature : {&quickFeatureWinInfo_, &magicFeatureWinInfo_})
    if (*feature && (*feature)->jackpot >= 0) win.jackpotGrade = (*feature)->jackpot;
  return win;
}

// The total must not give away what a pick or a link game will pay.
int64_t SlotMachine1048::GetTotalBeforeFeatures() const {
  bool isMoreToCome = pickFeatureWininfo_ || Info->IsLinkRespinStart;
  return isMoreToCome ? GetNormalFeatureWinCoins().winCoins : Info->TotalWinCoins;
}

// Decides whether the hit states below run their own display or the base one. ResultFeature does
// not run in link mode, so the optionals then still hold an earlier spin; the reel mode test keeps
// them from counting outside the regular reels.
bool SlotMachine1048::HasFeatureWin() const {
  return CurrentReelMode == ReelMode::Regular &&
         (quickFeatureWinInfo_ || magicFeatureWinInfo_ || pickFeatureWininfo_);
}

// --- the result

Routine SlotMachine1048::ResultStartState() {
  if (IsLinkMode())
    NextState(GetStateBeforeEnd());  // the board has shown its wins
  else
    co_await ResultFeature();
}

Routine SlotMachine1048::ResultFeature() {
  // Stores a copy of the record, as the hit states and popups read it long after this lookup.
  auto winOf = [this](int feature) {
    const SpinResult::WinInfo* win = Info->SpinResult.GetFeatureWinInfo(feature);
    return win ? FeatureWin(*win) : std::nullopt;
  };
  quickFeatureWinInfo_ = winOf(FEATURE_ID_NORMAL_QUICK);
  magicFeatureWinInfo_ = winOf(FEATURE_ID_NORMAL_MAGIC);
  pickFeatureWininfo_ = winOf(FEATURE_ID_PICK);
  if (!HasFeatureWin()) co_return co_await Base::ResultStartState();

  NormalWin win = GetNormalFeatureWinCoins();
  if (win.jackpotGrade >= 0) {
    // The feature without the jackpot is shown first.
    if (magicFeatureWinInfo_ && magicFeatureWinInfo_->jackpot >= 0) {
      // Quick is shown with the line win but without the magic coins, which belong to the jackpot
      // popup that follows.
      if (quickFeatureWinInfo_) co_await HitBeforeJackpot(GetNormalPaysWithQuick());
      Play(magicHitSound);
    } else if (magicFeatureWinInfo_) {
      co_await HitBeforeJackpot(GetNormalPaysWithMagic());
    }
    co_await OnJackpot(win.jackpotGrade);
  } else if (GetWinGrade(win.winCoins) > WinGrade::None) {
    // Started, not awaited, so that it runs alongside the HIT state instead of delaying it.
    StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
    co_return NextState(SlotMachineState::HIT);
  }
  // Reached after a jackpot, and also when a pick game was won but there are no coins to show yet.
  NextState(GetStateBeforeEnd());
}

// Passes its own amount as the total too, where the hit states pass GetTotalBeforeFeatures, so the
// coins of the coming jackpot do not show early.
Routine SlotMachine1048::HitBeforeJackpot(int64_t winCoins) {
  WinGrade grade = GetWinGrade(winCoins);
  if (IsSmallWin(grade)) co_return co_await HitNormal(grade, winCoins, winCoins, true);
  co_await WaitForSeconds(bigwinDelayTime);
  co_await HitBigwin(grade, winCoins, winCoins, true);
}

Routine SlotMachine1048::HitState() {
  if (!HasFeatureWin()) co_return co_await Base::HitState();
  DispatchEnableSpinButton(false);
  NormalWin win = GetNormalFeatureWinCoins();
  co_await WaitForSeconds(hitDelayTime);
  ShowDimPanel();
  // A jackpot outranks the size of the win; without one, the grade of the summed coins picks the
  // display.
  NextState(win.jackpotGrade >= 0                   ? SlotMachineState::HIT_JACKPOT
            : IsSmallWin(GetWinGrade(win.winCoins)) ? SlotMachineState::HIT_WIN
                                                    : SlotMachineState::HIT_BIGWIN);
}

Routine SlotMachine1048::HitNormalState() {
  if (!HasFeatureWin()) co_return co_await Base::HitNormalState();
  DispatchEnableSpinButton(false);
  int64_t coins = GetNormalFeatureWinCoins().winCoins;
  // The win shown is the line win plus both features, while the total beside it may still be held
  // down for a pick or link game.
  co_await HitNormal(GetWinGrade(coins), coins, GetTotalBeforeFeatures(), true);
  NextState(GetStateBeforeEnd());
}

Routine SlotMachine1048::HitBigwinState() {
  if (!HasFeatureWin()) co_return co_await Base::HitBigwinState();
  DispatchEnableSpinButton(false);
  int64_t coins = GetNormalFeatureWinCoins().winCoins;
  co_await WaitForSeconds(bigwinDelayTime);
  co_await HitBigwin(GetWinGrade(coins), coins, GetTotalBeforeFeatures(), true);
  // Cleared once the big win has been shown, so that a skip asked for during it does not carry
  // over.
  skipResult = false;
  NextState(GetStateBeforeEnd());
}

// A link game pays what its board has collected, once and at its end.
Routine SlotMachine1048::ResultEndState() {
  if (!Info->IsLinkRespin && !Info->IsLinkRespinEnd) co_return co_await Base::ResultEndState();
  // Respins before the last one pass through here without paying.
  if (Info->IsLinkRespinEnd) EarnCoins(linkResultWinCoin_);
  co_await WaitForSeconds(GetResultEndDelay());
  TakeNextReels();
  co_await NextFrame();
  NextState(SlotMachineState::IDLE);
}

// --- jackpots

Routine SlotMachine1048::OnJackpot(int jackpotGrade) {
  co_await WaitForSeconds(hitDelayTime);
  ShowDimPanel();
  Play(jackpotBellSound);
  normalJackpotUI->OnJackpotUI(jackpotGrade);
  co_await HitSymbols(hitAnimationTime);
  // The idle loop of the symbols rests while the popup is up; the matching start below must follow
  // on each path.
  SetIdleLoopSymbolPause();
  // Grade 0 is the magic jackpot. A win that has the other feature's grade keeps its own popup.
  bool isMagic = magicFeatureWinInfo_ && (jackpotGrade == 0 || !quickFeatureWinInfo_);
  co_await (isMagic ? MagicJackpotOpen() : QuickHitJackpotPopup());
  SetIdleLoopSymbolStart();
  normalJackpotUI->OffJackpotUI(jackpotGrade, true);
}

Routine SlotMachine1048::QuickHitJackpotPopup() {
  return ShowJackpot(quickFeatureWinInfo_.value(), JACKPOT_POPUP_1048, quickHitJackpotSound);
}

// The sound stopped here was started by ResultFeature before the jackpot display began, and it
// gives way to the jackpot's own sound.
Routine SlotMachine1048::MagicJackpotOpen() {
  co_await WaitForSeconds(jackpotDelayTime);
  Stop(magicHitSound);
  co_await ShowJackpot(magicFeatureWinInfo_.value(), MAGIC_JACKPOT_POPUP_1048, magicJackpotSound);
}

// The win is taken by value because this routine is suspended until the popup closes, and a
// reference to the member could change in the meantime.
Routine SlotMachine1048::ShowJackpot(SpinResult::WinInfo win, std::string_view popupName,
                                     Ref<SoundPlayer> sound) {
  // The popup pays out the line win along with the jackpot: 5000 for the feature and 200 on the
  // lines are shown as 5200, and lineWin > 0 tells the popup that lines are included.
  int64_t lineWin = Info->SpinResult.WinCoinsHit, coins = win.winCoins + lineWin;
  dimdPanel->object->SetActive(true);
  normalBGM->Pause();
  Play(sound);
  co_await OpenOwnPopup<JackpotPopup1048>(*this, popupName)
      .OnInitialize(&JackpotPopup1048::Open, win.jackpot, lineWin > 0, coins, IsAutoClose(),
                    jackpotTextAnimTime, GetShareAction(), WinCoinCallback())
      .SetBackgroundAlpha(0)
      .WaitForClose();
  Stop(sound);
  normalBGM->Resume();
  dimdPanel->SetTrigger(TRIGGER_OFF);
  DispatchWinCoins(coins, 0, WinGrade::None, true);
  // Duration 0 sets the total at once, after the popup has closed.
  DispatchTotalWinCoins(GetTotalBeforeFeatures(), 0);
}

void SlotMachine1048::PlayWinSound(int64_t winCoins, float duration) {
  winSoundPlayer->SelectJukeBox(JUKE_BOX_PICK);
  std::optional<WinSoundInfo> sound = winSoundPlayer->GetInfo(winCoins, GetCurrentTotalBet());
  // Switched back before the early return, so that a win without a sound does not leave the pick
  // box selected.
  winSoundPlayer->SelectJukeBox(0);  // for ordinary wins
  if (!sound) return;
  sound->duration = duration;
  winSoundPlayer->Play(*sound);
}

void SlotMachine1048::OnDispatchWinCoin(int64_t winCoins, float duration, bool paySoundOn) {
  if (paySoundOn) PlayWinSound(winCoins, duration);
  // Inside the pick game its result is no longer a secret, so the full total may be shown.
  bool isPickGame = CurrentState == STATE_PICK_FEATURE;
  DispatchTotalWinCoins(isPickGame ? Info->TotalWinCoins : GetTotalBeforeFeatures(), duration);
}

// A popup may outlive the machine.
WinCoinAction SlotMachine1048::WinCoinCallback() {
  return [self = Ref<SlotMachine1048>(this)](int64_t coins, float duration, bool paySoundOn) {
    if (self) self->OnDispatchWinCoin(coins, duration, paySoundOn);
  };
}

}  // namespace slots::s1048
