// How a machine shows wins: counted up, in popups, and line by line for as long as the player
// looks.
#include "engine/text/format.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/machine/slot_machine_utils.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/effects/signal_effect.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

using S = SlotMachineState;

// A jackpot that fails the test on win type or grade is not lost: HitState then treats the spin as
// a big or a normal win.
bool SlotMachine::IsJackpot(const SpinResult& spinResult, int enabledGrade) {
  return spinResult.IsJackpot() && jackpotWinType == JackpotWinType::Normal &&
         spinResult.JackpotGrade <= enabledGrade;
}

bool SlotMachine::IsBigWin(int64_t winCoins) const { return IsBigWin(GetWinGrade(winCoins)); }
WinGrade SlotMachine::GetWinGrade(int64_t winCoins) const {
  return SlotMachineUtils::GetWinGrade(winCoins, GetCurrentTotalBet());
}

// Returns how long the win is to be counted and leaves the chosen sound in winSoundInfo. That is
// cleared first, so a win without a sound does not keep the one before.
float SlotMachine::ChooseWinSound(int64_t winCoins, WinGrade winGrade) {
  winSoundInfo.reset();
  if (winSoundPlayer && winSoundPlayer->IsEnabled())
    winSoundInfo = winSoundPlayer->GetInfo(winCoins, GetCurrentTotalBet());
  if (winSoundInfo) return winSoundInfo->duration;
  return winGrade == WinGrade::Mini ? MINI_COINSHOWER_DURATION : winCoinDuration;
}

float SlotMachine::GetHitTime(float duration, bool isAuto) const {
  float time = hitAnimationTime;
  // With the default times of 2 and 1, an auto win of 1.3 seconds hits for 1.3, one of 0.4 for 1,
  // and one of 5 for 2. Outside auto play it is 2 in each case.
  if (isAuto && duration < time) time = std::max(duration, hitAnimationTimeInAuto);
  LogDebug("==== Duration : {0} + {1}", time, std::max(duration - time, 0.f));
  return time;
}

void SlotMachine::CountWins(int64_t winCoins, int64_t totalWinCoins, float duration,
                            WinGrade winGrade) {
  DispatchWinCoins(winCoins, duration, winGrade, true);
  DispatchTotalWinCoins(totalWinCoins, duration);
}

// The second call sends the same amounts with no duration, so that the displays end on the exact
// values once the time is up.
Routine SlotMachine::CountWinsToEnd(int64_t winCoins, int64_t totalWinCoins, float duration,
                                    WinGrade winGrade) {
  CountWins(winCoins, totalWinCoins, duration, winGrade);
  co_await WaitForSeconds(duration);
  CountWins(winCoins, totalWinCoins, 0, winGrade);
}

// --- states

Routine SlotMachine::HitState() {
  co_await WaitForSeconds(hitDelayTime);
  const SpinResult& result = Info->SpinResult;
  // The jackpot is tested first, so a win that is also big in coins gets the jackpot's
  // presentation.
  if (IsJackpot(result, enabledJackpotGrade))
    NextState(S::HIT_JACKPOT);
  else
    NextState(result.IsBigWin() ? S::HIT_BIGWIN : S::HIT_WIN);
}

Routine SlotMachine::HitNormalState() {
  const SpinResult& result = Info->SpinResult;
  // The feature's part of the win is left out of the total at this point: of 900 coins with 300
  // from the feature, the count ends at 600.
  co_await HitNormal(result.WinGrade, result.WinCoinsHit,
                     Info->TotalWinCoins - result.WinCoinsFeature, true);
  NextState(GetStateBeforeEnd());
}

// Shows a win without a popup, with the coins and the symbols each optional. If either is on, the
// routine normally lasts as long as the chosen sound or the fallback duration; with both off it
// waits for nothing.
Routine SlotMachine::HitNormal(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                               bool dispatchWinCoins, bool hitSymbols) {
  ShowDimPanel();
  float duration = ChooseWinSound(winCoins, winGrade);
  if (dispatchWinCoins) CountWins(winCoins, totalWinCoins, duration, winGrade);

  if (hitSymbols) {
    const SlotMachineInfo& info = *Info;
    // These are the cases in which the game goes on by itself, so the symbols' hit has to be part
    // of the state.
    bool isAuto = autoSpin || info.IsRespin || info.IsFreespin || info.IsFreespinStart ||
                  info.IsFreespinRestart || info.IsLinkRespinStart;
    float hitTime = GetHitTime(duration, isAuto);
    if (isAuto) {
      co_await HitSymbols(hitTime);
      // The rest of the count after the symbols: of 5 seconds, the hit takes 2 and this wait 3.
      co_await WaitForSeconds(duration - hitTime);
    } else {  // the player may spin again while the symbols still show
      // The handle is kept because the hit can outlast this state; StopRepeatWinningLines uses it
      // to end the hit early.
      hitSymbolsCoroutine = StartRoutine(HitSymbols(hitTime));
      co_await WaitForSeconds(duration);
    }
  } else if (dispatchWinCoins) {
    co_await WaitForSeconds(duration);
  }
  if (dispatchWinCoins) CountWins(winCoins, totalWinCoins, 0, winGrade);
  skipResult = false;  // a feature of the same spin still shows in full
}

Routine SlotMachine::HitBigwinState() {
  const SpinResult& result = Info->SpinResult;
  // The grade and the amounts are taken before the waits, so the popup and the count use the
  // values with which the state was entered.
  WinGrade grade = result.WinGrade;
  int64_t winCoins = result.WinCoinsHit;
  int64_t totalWinCoins = Info->TotalWinCoins - result.WinCoinsFeature;
  co_await WaitForSeconds(bigwinDelayTime);
  co_await WaitForBigwinSignalEffect();
  co_await HitBigwin(grade, winCoins, totalWinCoins, true);
  skipResult = false;
  NextState(GetStateBeforeEnd());
}

Routine SlotMachine::WaitForBigwinSignalEffect() {
  if (SignalEffect) co_await SignalEffect->Play(slots::SignalEffect::SignalPosition::BigWin);
}

// The symbols hit in a routine of their own while the popup is awaited. The coins are counted only
// after it, so the totals do not rise while it is up.
Routine SlotMachine::HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                               bool dispatchWinCoins, bool hitSymbols) {
  ShowDimPanel();
  if (hitSymbols) hitSymbolsCoroutine = StartRoutine(HitSymbols(hitAnimationTime));
  co_await WaitForSeconds(bigwinHitDelayTime);
  winSoundInfo.reset();  // the popup plays its own sound
  DispatchHitBigwinOpened(winCoins, winGrade);
  co_await OpenBigwinPopup(winGrade, winCoins);
  DispatchHitBigwinClosed(winCoins, winGrade);
  if (dispatchWinCoins) co_await CountWinsToEnd(winCoins, totalWinCoins, winCoinDuration, winGrade);
}

Routine SlotMachine::HitJackpotState() {
  const SpinResult& result = Info->SpinResult;
  int grade = result.JackpotGrade;
  int64_t winCoins = result.WinCoinsHit;
  int64_t totalWinCoins = Info->TotalWinCoins - result.WinCoinsFeature;
  co_await WaitForSeconds(jackpotDelayTime);
  co_await HitJackpot(grade, winCoins, totalWinCoins, true);
  skipResult = false;
  NextState(GetStateBeforeEnd());
}

// Follows the same course as HitBigwin, but announces only the closing of the popup.
Routine SlotMachine::HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                                bool dispatchWinCoins, bool hitSymbols) {
  ShowDimPanel();
  if (hitSymbols) hitSymbolsCoroutine = StartRoutine(HitSymbols(hitAnimationTime));
  co_await WaitForSeconds(jackpotHitDelayTime);
  winSoundInfo.reset();
  co_await OpenJackpotPopup(jackpotGrade, winCoins);
  DispatchJackpotClosed(winCoins, jackpotGrade);
  if (dispatchWinCoins)
    co_await CountWinsToEnd(winCoins, totalWinCoins, winCoinDuration, WinGrade::None);
}

// Covers every column of this machine's reelGroup. The overload below reads the reels of
// MainMachine(), so the column count must fit those.
Routine SlotMachine::WaitForEndOfSymbolsSpineAnimation(std::string animationName, int track) {
  return WaitForEndOfSymbolsSpineAnimation(std::move(animationName), reelGroup->Column(), track);
}
Routine SlotMachine::WaitForEndOfSymbolsSpineAnimation(std::string animationName, int reelColumn,
                                                       int track) {
  Ref<ReelGroup> reels = MainMachine()->reelGroup();
  for (int column = 0; column < reelColumn; ++column)
    for (int row = 0; row < reels->GetReel(column)->mainSymbolsLength; ++row) {
      Ref<Symbol> symbol = reels->GetReel(column)->GetMainSymbol(row);
      // The cells are awaited one after another, yet the whole takes only as long as the slowest,
      // since a finished cell passes at once. The visual element is fetched anew at each check
      // because the symbol can change what it shows; a missing one, or another animation, ends the
      // wait for that cell.
      co_await While([&] {
        SymbolVisualElement* shown = symbol ? symbol->GetVisualElement() : nullptr;
        return shown && shown->EqualCurrentSkeletonAnimationName(animationName, track) &&
               !shown->IsSkeletonAnimationComplete(animationName, track);
      });
    }
}

// --- winning lines

bool SlotMachine::ExistFeatureInPaylineIgnoreType(int feature, PaylineIgnoreType ignore) {
  return !IsIgnored(ignore, feature);
}

bool SlotMachine::IsValidPaylineExceptIgnoreType(PaylineIgnoreType ignore) const {
  // False for a spin without wins as well, which is how HitSymbols finds that it has nothing to
  // show.
  return std::ranges::any_of(Info->SpinResult.AllWins(), [ignore](const auto& win) {
    return ExistFeatureInPaylineIgnoreType(win.feature, ignore);
  });
}

// Decides whether the lines go on showing after the first hit. The order matters: the notable wins
// repeat even in auto play, the others only where the game stops for the player.
bool SlotMachine::ValidRepeatWinningLines() {
  if (repeatWinningLines == WinningLinesRepeatType::None) return false;
  const SpinResult& result = Info->SpinResult;
  if (result.IsBigWin() || result.IsJackpot() || result.IsMiniWin()) return true;
  if (autoSpin) return false;
  // The spin that wins the free spins and the one that ends them may repeat their lines; those in
  // between may not.
  bool goesOn = Info->IsFreespin && !Info->IsFreespinStart && !Info->IsFreespinEnd;
  return !goesOn && !Info->IsRespin;
}

// Hits all wins together, waits, and then leaves the repeat to routines of its own. It ends
// without waiting for them, so a state that awaits it is not held up by an endless repeat.
Routine SlotMachine::HitSymbols(float delayTime) {
  if (!IsValidPaylineExceptIgnoreType(paylineIgnoreType)) co_return;
  co_await HitSymbosAllBeforeRepeatWinningLines(Info->SpinResult, delayTime, 0);
  if (!ValidRepeatWinningLines()) co_return;
  machineGroup.ForEachGroupHelper([this](ReelGroupHelper& reels) { ResetSymbolsBeforeHit(reels); });
  StartRepeatWinningLines(Info->SpinResult, repeatWinningLines, paylineIgnoreType);
}

void SlotMachine::ResetSymbolsBeforeHit(ReelGroupHelper& reels) {
  reels.SetVisualAllSymbols(SymbolVisualType::Idle, keepVisualTypesWhenHit, 0,
                            !ignoreStickySymbolsLineWin);
}

Routine SlotMachine::HitSymbosAllBeforeRepeatWinningLines(const SpinResult& spinResult, float delay,
                                                          int hitVisualIndex) {
  // All machines are hit before the one wait, so they play side by side and the delay does not
  // grow with their number.
  machineGroup.ForEachWithIndex([&](MachineItem& item, int index) {
    HitAllLines(item, index, spinResult, paylineIgnoreType, hitVisualIndex);
  });
  co_await WaitForSeconds(delay);
}

void SlotMachine::HitAllLines(MachineItem& item, int enabledMachineIndex,
                              const SpinResult& spinResult, PaylineIgnoreType ignore,
                              int hitVisualIndex) {
  // Has to come before the hit: it puts symbols from an earlier hit back to idle, and afterwards
  // it would undo the new one.
  ResetSymbolsBeforeHit(*item.ReelGroupHelper);
  item.ReelGroupHelper->HitAllSymbols(enabledMachineIndex, spinResult, ignore,
                                      SymbolVisualType::Hit, hitVisualIndex,
                                      !ignoreStickySymbolsLineWin);
  item.PaylinesHelper->DrawAll(spinResult, ignore);
}

void SlotMachine::StartRepeatWinningLines(const SpinResult& spinResult,
                                          WinningLinesRepeatType repeat, PaylineIgnoreType ignore) {
  // Each enabled machine repeats at its own pace. The routines hold spinResult by reference, so it
  // must stay alive and unchanged until StopRepeatWinningLines has run.
  for (int i = 0; i < machineGroup.EnabledCount(); ++i)
    repeatWinningLinesCoroutineList.push_back(
        StartRoutine(RepeatWinningLines(i, spinResult, repeat, ignore)));
}

void SlotMachine::StopRepeatWinningLines(bool resetAllSymbolsVisual) {
  // The first hit is stopped too, or it would start a new repeat once its delay is over. The
  // exchange empties the members before the routines stop, so nothing here can reach a stopped
  // handle again.
  std::exchange(hitSymbolsCoroutine, {}).Stop();
  for (RoutineHandle& routine : std::exchange(repeatWinningLinesCoroutineList, {})) routine.Stop();
  if (!resetAllSymbolsVisual) return;
  machineGroup.ForEachGroupHelper(
      [](ReelGroupHelper& reels) { reels.SetVisualAllSymbols(SymbolVisualType::Idle, 0, false); });
}

// The list is emptied by StopRepeatWinningLines and not by the routines, so one that ended by
// itself still counts as on.
bool SlotMachine::IsRepeatWinningLinesOn() { return !repeatWinningLinesCoroutineList.empty(); }

// Repeats one machine's wins, phase by phase, until it is stopped or a whole pass finds nothing to
// show.
Routine SlotMachine::RepeatWinningLines(int enabledMachineIndex, const SpinResult& spinResult,
                                        WinningLinesRepeatType repeat, PaylineIgnoreType ignore) {
  // Filtered once, before the loop. These point into spinResult, so its wins must not be replaced
  // while the routine runs.
  std::vector<const SpinResult::WinInfo*> lines;
  for (int i = 0; i < spinResult.GetWinInfoCount(enabledMachineIndex); ++i) {
    const SpinResult::WinInfo* line = spinResult.GetWinInfo(enabledMachineIndex, i);
    if (ExistFeatureInPaylineIgnoreType(line->feature, ignore)) lines.push_back(line);
  }

  for (bool hasShown = true; hasShown;) {
    hasShown = false;
    int64_t frame = Clock::Frame();

    if (Has(repeat, WinningLinesRepeatType::JackpotSymbols) && spinResult.IsJackpot()) {
      ResetSymbolsBeforeHit(*machineGroup.GetEnableItem(enabledMachineIndex)->ReelGroupHelper);
      float longest = 0;
      for (const SpinResult::WinInfo* line : lines) {
        // A negative value marks a win that is not part of the jackpot.
        if (line->jackpot < 0) continue;
        hasShown = true;
        longest = std::max(longest, HitSymbolInRepeatWinningLinesForJackpot(
                                        enabledMachineIndex, *line, ignore, hitAnimationTime, 0));
      }
      // The jackpot wins are all hit at once, so the longest time covers them together.
      co_await WaitForSeconds(longest, true);
    }
    if (Has(repeat, WinningLinesRepeatType::SingleLine)) {
      for (const SpinResult::WinInfo* line : lines) {
        hasShown = true;
        bool isSkip = line->oriPos == 0 && skipRepeatWinningSingleLineWithoutPos;
        co_await HitSymbolInRepeatWinningLinesForSingle(enabledMachineIndex, *line, ignore, isSkip,
                                                        hitAnimationTime, 0);
      }
    }
    // The test looks at the spin's wins as a whole, not at this machine's, so a machine without
    // lines of its own can take part in this phase.
    if (Has(repeat, WinningLinesRepeatType::AllLines) && IsValidPaylineExceptIgnoreType(ignore)) {
      hasShown = true;
      co_await HitSymbolInRepeatWinningLinesForAll(enabledMachineIndex, spinResult, ignore,
                                                   hitAnimationTime, 0);
    }
    if (Clock::Frame() == frame) co_await NextFrame();  // no phase waited: avoid an endless frame
  }
}

// Runs the same kind of cycle over the wins of all machines in one sequence and leaves the drawing
// to the callbacks. These are taken by value, so they live as long as the routine, while
// spinResult is a reference that the caller must keep alive.
Routine SlotMachine::ShowWinsInTurn(const SpinResult& spinResult, WinningLinesRepeatType repeat,
                                    PaylineIgnoreType ignore,
                                    std::function<void(const SpinResult::WinInfo&)> showOne,
                                    std::function<void(const SpinResult&)> showAll) {
  bool showsEach = Has(repeat, WinningLinesRepeatType::SingleLine);
  bool showsAll = Has(repeat, WinningLinesRepeatType::AllLines);
  // Checked again before each pass against Info's current result, not the argument, so the cycle
  // also ends when that has no win left to show.
  while ((showsEach || showsAll) && IsValidPaylineExceptIgnoreType(ignore)) {
    int64_t frame = Clock::Frame();
    for (int i = 0; showsEach && i < spinResult.GetWinInfoCountOfAllMachines(); ++i) {
      const SpinResult::WinInfo& win = spinResult.GetWinInfoFromAllMachines(i);
      if (IsIgnored(ignore, win.feature)) continue;
      showOne(win);
      co_await WaitForSeconds(hitAnimationTime, true);
    }
    if (showsAll) {
      showAll(spinResult);
      co_await WaitForSeconds(hitAnimationTime, true);
    }
    if (Clock::Frame() == frame) co_await NextFrame();  // nothing has waited
  }
}

float SlotMachine::HitSymbolInRepeatWinningLinesForJackpot(int enabledMachineIndex,
                                                           const SpinResult::WinInfo& winInfo,
                                                           PaylineIgnoreType ignore, float delay,
                                                           int hitVisualIndex) {
  // The lines drawn so far are kept, so that several jackpot wins can be seen together. The time
  // is returned rather than waited for, which lets the caller hit them all in one go.
  HitLine(enabledMachineIndex, winInfo, ignore, hitVisualIndex, false);
  return delay;
}

Routine SlotMachine::HitSymbolInRepeatWinningLinesForSingle(int enabledMachineIndex,
                                                            const SpinResult::WinInfo& winInfo,
                                                            PaylineIgnoreType ignore, bool isSkip,
                                                            float delay, int hitVisualIndex) {
  // Puts the previous line's symbols back to idle, and the call below clears its drawing, so one
  // win shows at a time.
  ResetSymbolsBeforeHit(*machineGroup.GetEnableItem(enabledMachineIndex)->ReelGroupHelper);
  HitLine(enabledMachineIndex, winInfo, ignore, hitVisualIndex, true);
  if (!isSkip) co_await WaitForSeconds(delay, true);
}

void SlotMachine::HitLine(int enabledMachineIndex, const SpinResult::WinInfo& winInfo,
                          PaylineIgnoreType ignore, int hitVisualIndex, bool clearLines) {
  Ref<MachineItem> item = machineGroup.GetEnableItem(enabledMachineIndex);
  item->ReelGroupHelper->HitSymbols(winInfo, ignore, SymbolVisualType::Hit, hitVisualIndex,
                                    !ignoreStickySymbolsLineWin);
  item->PaylinesHelper->Draw(winInfo, ignore, clearLines);
}

Routine SlotMachine::HitSymbolInRepeatWinningLinesForAll(int enabledMachineIndex,
                                                         const SpinResult& spinResult,
                                                         PaylineIgnoreType ignore, float delay,
                                                         int hitVisualIndex) {
  // Needs no reset of its own, as HitAllLines begins with one.
  HitAllLines(*machineGroup.GetEnableItem(enabledMachineIndex), enabledMachineIndex, spinResult,
              ignore, hitVisualIndex);
  co_await WaitForSeconds(delay, true);
}

}  // namespace slots
