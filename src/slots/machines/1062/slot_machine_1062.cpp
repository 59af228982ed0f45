// Set-up, the readers of the extras, and the cycle of a spin.
#include "slots/machines/1062/slot_machine_1062.h"

#include "engine/ui/renderer.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1062/popups_1062.h"
#include "slots/machines/common/common.h"

namespace slots::s1062 {
namespace {

// The extras carry symbol ids as numbers, while the id constants and the grid checks work on text,
// so 26 becomes "26" and can be compared with FREE_SYMBOL_1_ID. The order is kept, so an index
// into the result still means the same cell.
std::vector<std::string> AsIds(const std::vector<int64_t>& values) {
  std::vector<std::string> ids;
  for (int64_t value : values) ids.push_back(std::to_string(value));
  return ids;
}

}  // namespace

FIELDS(SlotMachine1062, backgroundControl, spinMatchMiniGame, collectWinMiniGame,
       upgradeWinMiniGame, majorWinMiniGame, feed, benefitJackpotHUD, jackpotHUD,
       jackpotHudAnimator, jackpotAnimator, potTrailEffectRoot, changeModeEffect, potTrailEffect,
       dimmedPanel, defaultStrip, fakePotPercent, beforeBigWinDelayPercent, potUpgradePercent,
       dimmedPanelAlpha, dimmedPanelFadeTime, popCandyDelay, afterPopCandyDelay, jackpotPopupDealy,
       miniGamePopupDelay, miniGameSetDelay, miniGameContinueDelay, setCandyDPDelay, fakePotDelay,
       beforeBigWinDelay, setMisteryReelDelay, setAfterMisteryReelDelay,
       beforeChangeModeEffectDuration, afterChangeModeEffectDuration, setFreeBackgroundDelay,
       linkMiniGameEndDelay, freeMiniGameEndDelay, introSFX, candyAppearSFX, candyPopSFX,
       candyGoldPopSFX, wildTrailSFX, wildTrailEndSFX, miniGameAppearSFX, candyResultSFX,
       changeGoldCandySFX, beforeBigWinSFX, changeSceneEffectSFX, freePopupOpenSFX,
       candyFreePopupOpenSFX, scatterHit, scatterAppearSFX, candyPotSFX)

// --- set-up

SlotMachine1062::SlotMachine1062() {
  UseInfo(info1062);
  // These names are the keys given to NextState by ResultStartState, ResultEndState and, through
  // GetStateBeforeEnd, the hit states. A renamed state has to be changed on both sides.
  AddState(MINI_GAME_START_STATE, &SlotMachine1062::StartMiniGameState);
  AddState(MINI_GAME_RESULT_STATE, &SlotMachine1062::ResultMiniGameState);
  AddState(MINI_GAME_END_STATE, &SlotMachine1062::EndMiniGameState);
}

void SlotMachine1062::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<FreeStart1062>(*this, POPUP_FREE_START);
  CacheOwnPopup<FreeEnd1062>(*this, POPUP_FREE_END);
  CacheOwnPopup<FreeRetrigger1062>(*this, POPUP_RETRIGGER);
  CacheOwnPopup<JackpotPopup1062>(*this, POPUP_JACKPOT);
  // The four mini games share one class of start popup and are told apart here by name alone.
  for (std::string_view name : {POPUP_MINIGAME_SPIN_MATCH, POPUP_MINIGAME_COLLECT_WIN,
                                POPUP_MINIGAME_UPGRADE_WIN, POPUP_MINIGAME_MAJOR_WIN})
    CacheOwnPopup<MiniGameStartPopup1062>(*this, name);
  CacheOwnPopup<MiniGameEndPopup1062>(*this, POPUP_MINIGAME_END);
  CacheOwnPopup<PopupBehaviour>(*this, POPUP_DOUBLE_UP);
}

// Settles the mode before it builds what depends on it: background, reels, strip and paylines. The
// base set-up comes last and gets a copy of the enter data, because the symbols in it may have
// been replaced.
void SlotMachine1062::PostInitialize(const EnterData& enterData) {
  reelGroup->OnStateEnd.Add(this, &SlotMachine1062::OnReelStateEnd);
  potTrailEffectPool = {potTrailEffect, potTrailEffectRoot, POT_TRAIL_EFFECT_MAX_NUM};
  spinMatchMiniGame->Initialize(this);
  collectWinMiniGame->Initialize(this);
  upgradeWinMiniGame->Initialize(this);
  majorWinMiniGame->Initialize(this);

  // Without extras the mode is still Normal at this point, and the candy indices and the pot step
  // keep their defaults.
  if (enterData.extras) {
    currentBaseCandyIndex = GetBaseCurrentCandyIndex();
    currentFreeCandyIndex = GetFreeCurrentCandyIndex();
    // Has to come before GetExTotalFreeCoin, which picks the base or the free grid by slotMode.
    SetSlotMode(Extras(*enterData.extras).At(EXTRA_CURRENT_GAME_MODE));
    info1062->IgnoreFeatureCoin(GetExTotalFreeCoin());
    potStep = GetPotStep();
    backgroundControl->SetPot(potStep);
  }
  // Free spins that run under a Normal mode are taken as the scatter free game. This also covers
  // an entry without extras.
  if (slotMode == SlotMode::Normal && Info->IsFreespin) slotMode = SlotMode::Scatter;
  info1062->AddScatterFreeCoin(enterData.free_coin);

  EnterData entered = enterData;
  int cells = reelGroup->Column() * reelGroup->Row();
  // A free grid needs one symbol per cell, so 5 columns of 3 rows need 15. With another number,
  // the symbols are read again from the free grid's extras and also handed to the info, so that
  // both hold the same list.
  if (IsNowFreeGame() && std::ssize(entered.syms) != cells) {  // they are a mini game's
    entered.syms = SpinExtras(*Info).Ints(EXTRA_FREE_REEL_SYMBOL_INDEX_START, cells);
    info1062->SetSymList(entered.syms);
  }
  // While a mini game runs, UsesFreeGrid follows exSlotMode, so that mode has to be known before
  // the grid beneath the mini game is read.
  if (IsMiniGame(slotMode)) RestoreExSlotMode();

  backgroundControl->Set(slotMode);
  if (!IsMiniGame(slotMode)) InitializeEachReel(*reelGroup);
  SetReelGroup();
  SetReelStrip(entered.reels);
  SetIgnorePayline();
  Base::PostInitialize(entered);
}

void SlotMachine1062::ReelStripJumpToStartIndex(const EnterData& enterData) {
  if (IsMiniGame(slotMode)) return;  // it places its own reels
  Base::ReelStripJumpToStartIndex(enterData);
  reelGroupHelper->ChangeSymbolsWithCurrentReelStripIndex();  // the symbols are older than the jump
}

// --- extras

int SlotMachine1062::Count(int index, int fallback) const {
  return SpinExtras(*Info).Int(index, fallback);
}

// Both bounds are inclusive, hence the + 1: a start of 10 and an end of 24 read 15 values.
std::vector<int64_t> SlotMachine1062::ExtraRange(int start, int end) const {
  return SpinExtras(*Info).Range(start, end - start + 1);
}

// forceFree wins when both flags are set. With neither, a mini game answers for the mode it
// returns to: SpinMatch opened from Scatter reads the free grid, and opened from Normal the base
// grid.
bool SlotMachine1062::UsesFreeGrid(bool forceBase, bool forceFree) const {
  return forceFree || (!forceBase && IsFreeGame(IsMiniGame(slotMode) ? exSlotMode : slotMode));
}

std::vector<std::string> SlotMachine1062::GetSymbolIDList(bool forceBase, bool forceFree) const {
  return AsIds(
      UsesFreeGrid(forceBase, forceFree)
          ? ExtraRange(EXTRA_FREE_REEL_SYMBOL_INDEX_START, EXTRA_FREE_REEL_SYMBOL_INDEX_END)
          : ExtraRange(EXTRA_BASE_REEL_SYMBOL_INDEX_START, EXTRA_BASE_REEL_SYMBOL_INDEX_END));
}

std::vector<int64_t> SlotMachine1062::GetCandySymbolPayList(bool forceBase, bool forceFree) const {
  std::vector<int64_t> pays =
      UsesFreeGrid(forceBase, forceFree)
          ? ExtraRange(EXTRA_FREE_REEL_CANDY_PAY_INDEX_START, EXTRA_FREE_REEL_CANDY_PAY_INDEX_END)
          : ExtraRange(EXTRA_BASE_REEL_CANDY_PAY_INDEX_START, EXTRA_BASE_REEL_CANDY_PAY_INDEX_END);
  // A negative entry counts as no pay. Without the clamp it would lower the sum over the grid:
  // 500, -1 and 200 have to give 700, not 699.
  for (int64_t& pay : pays) pay = std::max<int64_t>(pay, 0);
  return pays;
}

int64_t SlotMachine1062::GetCandySymbolPay(int index) const {
  return Extras(GetCandySymbolPayList()).At(index);
}

int64_t SlotMachine1062::GetCandySymbolPay(int reelIndex, int row) const {
  return GetCandySymbolPay(SlotMachineUtils::ConvertSymbolPositionToIndex(
      {reelIndex, row}, reelGroup->Column(), reelGroup->Row()));
}

// A symbol that is not on the grid has the index -1, which lies outside of the pay list and so
// pays 0.
int64_t SlotMachine1062::GetCandySymbolPay(Ref<Symbol> symbol) const {
  return GetCandySymbolPay(GetSymbolIndex(symbol));
}

int64_t SlotMachine1062::GetCandySymbolAllPay() const {
  std::vector<int64_t> pays = GetCandySymbolPayList();
  // The sum starts from an int64_t zero, so large pays are not narrowed to int and an empty list
  // gives 0.
  return std::reduce(pays.begin(), pays.end());
}

// Reads the base grid whatever the mode is, and returns the stored value without the clamp of
// GetCandySymbolPayList, so a negative entry stays negative.
int64_t SlotMachine1062::GetCadnyFreeTotalPay(int index) const {
  return Extras(
             ExtraRange(EXTRA_BASE_REEL_CANDY_PAY_INDEX_START, EXTRA_BASE_REEL_CANDY_PAY_INDEX_END))
      .At(index);
}

// Sums what the free game and spin match candies of the grid hold. Symbols and pays are matched by
// cell: with 26 holding 100, 29 holding 50 and 33 holding 20, the result is 150.
int64_t SlotMachine1062::GetExTotalFreeCoin() const {
  int64_t total = 0;
  for (int cell = 0; const std::string& id : GetSymbolIDList()) {
    if (IsFreeSymbol(id) || IsSpinMatchSymbol(id)) total += GetCandySymbolPay(cell);
    ++cell;
  }
  return total;
}

// An id other than the three free candies gives 0 games.
int SlotMachine1062::GetCandySymbolFreeNum(std::string_view symbolId) const {
  if (symbolId == FREE_SYMBOL_1_ID) return Count(EXTRA_FREE_SYMBOL1_GAME_NUM);
  if (symbolId == FREE_SYMBOL_2_ID) return Count(EXTRA_FREE_SYMBOL2_GAME_NUM);
  return symbolId == FREE_SYMBOL_3_ID ? Count(EXTRA_FREE_SYMBOL3_GAME_NUM) : 0;
}

std::vector<std::string> SlotMachine1062::GetLinkSymbolList() const {
  return AsIds(ExtraRange(EXTRA_LINK_REEL_SYMBOL_INDEX_START, EXTRA_LINK_REEL_SYBMOL_INDEX_END));
}

std::vector<int64_t> SlotMachine1062::GetLinkPayList() const {
  return ExtraRange(EXTRA_LINK_PAY_INDEX_START, EXTRA_LINK_PAY_INDEX_END);
}

int SlotMachine1062::GetCurrentCandyIndex() const {
  return UsesFreeGrid() ? GetFreeCurrentCandyIndex() : GetBaseCurrentCandyIndex();
}

void SlotMachine1062::SetMiniGamePay() {
  std::vector<int64_t> directPays = ExtraRange(EXTRA_MINI_GAME_DIRECT_PAY_LIST_INDEX_START,
                                               EXTRA_MINI_GAME_DIRECT_PAY_LIST_INDEX_END);
  collectWinMiniGame->SetDirectPay(directPays);
  upgradeWinMiniGame->SetDirectPay(directPays, ExtraRange(EXTRA_MINI_GAME_UPGRADE_PAY_INDEX_START,
                                                          EXTRA_MINI_GAME_UPGRADE_PAY_INDEX_END));
}

// --- wins

int64_t SlotMachine1062::GetTotalWinCoin(int featureId) const {
  // Spin match wins count with oriCoins, the others with winCoins. Of the others, jackpots and
  // entries whose oriPos is 0 are left out: a line of 100, an entry of 40 at oriPos 0 and a
  // jackpot of 500 give 100. A feature id above CANDY_FREE_PAY_FEATURE_ID that isn't the spin
  // match one gives 0.
  int64_t total = 0;
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins()) {
    if (win.feature != featureId) continue;
    if (featureId == SPIN_MATCH_PAY_FEATURE_ID)
      total += win.oriCoins;
    else if (featureId <= CANDY_FREE_PAY_FEATURE_ID && win.jackpot < 0 && win.oriPos > 0)
      total += win.winCoins;
  }
  return total;
}

// Each of the three grid modes has its own feature id for line pays. In a mini game the result is
// 0.
int64_t SlotMachine1062::GetLineTotalWinCoin() const {
  if (slotMode == SlotMode::Normal) return GetTotalWinCoin(NORMAL_PAY_FEATURE_ID);
  if (slotMode == SlotMode::Scatter) return GetTotalWinCoin(SCATTER_FREE_PAY_FREATURE_ID);
  return slotMode == SlotMode::Free ? GetCadnyFreeFeatureTotalWinCoin() : 0;
}

// A grid that opens a game pays its jackpots afterwards, with all of its candies.
int64_t SlotMachine1062::GetJackpotsDue(int featureId) const {
  int64_t total = 0;
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins())
    if (win.feature == featureId && win.jackpot >= 0) total += win.winCoins;
  // CheckStartMiniGame is asked only when there is a jackpot to hold back; a 0 would stay 0 either
  // way.
  return total > 0 && CheckStartMiniGame() ? 0 : total;
}

// The lines of a grid come with the last spin of its mini game, and were read for that game's
// reels.
void SlotMachine1062::SetBasePaylinePos() {
  // Group 0 is walked through pointers because the hit positions are rewritten in place.
  for (SpinResult::WinInfo* win : Info->SpinResult.GetWinInfoGroup(0)->winInfoList) {
    bool isLine =
        win->feature == NORMAL_PAY_FEATURE_ID || win->feature == CANDY_FREE_PAY_FEATURE_ID;
    // A line with one hit position per column already fits the present reels and is left alone.
    // The others are worked out again from oriPos with the present columns and rows, so the reel
    // group has to be that of the grid by now.
    if (isLine && win->jackpot < 0 && std::ssize(win->hitSymbolPositions) != reelGroup->Column())
      Info->SpinResult.SetHitSymbols(*win, win->oriPos, reelGroup->Column(), reelGroup->Row());
  }
}

void SlotMachine1062::DispatchWinCoins(int64_t coins, float duration, WinGrade grade,
                                       bool coinInit) {
  Base::DispatchWinCoins(coins, duration, grade, coinInit);
  if (slotMode == SlotMode::Free || slotMode == SlotMode::SpinMatch)
    backgroundControl->SetWin(coins, duration);
}

void SlotMachine1062::DispatchTotalWinCoins(int64_t coins, float duration) {
  Base::DispatchTotalWinCoins(coins, duration);
  // A zero total leaves the panel as it is instead of overwriting the sum shown on it.
  if (coins <= 0) return;
  // The panel gets the running total of the feature from the info, not the coins passed in.
  if (slotMode == SlotMode::Free) SetMiniGameWinPanel(info1062->TotalCandyFreeCoins, duration);
  if (slotMode == SlotMode::SpinMatch) SetMiniGameWinPanel(info1062->TotalSpinMatchCoins, duration);
}

void SlotMachine1062::SetMiniGameWinPanel(int64_t win, float duration) {
  backgroundControl->SetTotalWin(win, duration);
}

// --- a spin

Routine SlotMachine1062::EnterState() {
  Play(introSFX);
  backgroundControl->SetWinPanel(MachineUI->root);
  // A machine that is entered in the middle of a free game or a mini game takes that up again
  // before the base enters its own state.
  if (slotMode != SlotMode::Normal) co_await ContinueMiniGameRoutine();
  co_await Base::EnterState();
}

// Refreshes the counter of the running mini game before the base waits for the next spin.
// SpinMatch shows the full number of spins left here, and SpinStartState shows one fewer as soon
// as a spin begins: 3 while idle, then 2.
Routine SlotMachine1062::IdleState() {
  if (slotMode == SlotMode::CollectWin || slotMode == SlotMode::UpgradeWin) {
    CurrentMiniGame()->SetSpinText(Info->LinkRespinRemainCount - 1);
  } else if (slotMode == SlotMode::SpinMatch) {
    spinMatchMiniGame->SetSpinText(GetSpinMatchLeftSpinNum());
    co_await spinMatchMiniGame->IdleState();
  }
  co_await Base::IdleState();
}

Routine SlotMachine1062::SpinStartState() {
  if (!IsMiniGame(slotMode)) {
    Symbol::RemoveAllSubstituteVisualsAtGlobal();
    LockVisualCandySymbol();
  }
  switch (slotMode) {
    case SlotMode::Normal: ClearCandySymbolData(); break;  // in case a candy has opened no game
    case SlotMode::Scatter:
    case SlotMode::Free:
      // The count includes the spin that is starting now. The total is the one from before this
      // spin's result, so LeaveAfterGrid can tell by comparison whether spins were added.
      exFreespinCurrentCount = Info->FreespinCurrentCount + 1;
      exFreespinTotalCount = Info->FreespinTotalCount;
      break;
    case SlotMode::SpinMatch: spinMatchMiniGame->SetSpinText(GetSpinMatchLeftSpinNum() - 1); break;
    case SlotMode::CollectWin: co_await collectWinMiniGame->SpinStartState(); break;
    case SlotMode::UpgradeWin: co_await upgradeWinMiniGame->SpinStartState(); break;
    case SlotMode::MajorWin: co_await majorWinMiniGame->SpinStartState(); break;
  }
  co_await Base::SpinStartState();
}

Routine SlotMachine1062::SpinUpdateState() {
  co_await TeasePot();
  // The two link games get their symbols from the extras before the base update runs.
  if (slotMode == SlotMode::CollectWin) collectWinMiniGame->SpinPreStopState(GetLinkSymbolList());
  if (slotMode == SlotMode::UpgradeWin) upgradeWinMiniGame->SpinPreStopState(GetLinkSymbolList());
  co_await Base::SpinUpdateState();
  // The rest is for a mistery spin: once the base update is done, the pot falls back to step 0 and
  // the dimmed panel fades out. The fade is not awaited.
  if (!IsMistery()) co_return;
  co_await Seconds(setAfterMisteryReelDelay);
  potStep = 0;
  backgroundControl->SetPot(potStep);
  Tween::Fade(dimmedPanel, 0, dimmedPanelFadeTime);
}

Routine SlotMachine1062::SpinStopState() {
  if (IsLinkGame()) CurrentMiniGame()->SetSpinStop();
  // While a mini game comes next, the end of a free game is not noted yet, because the grid still
  // has to be finished and paid.
  if (!IsMiniGame(GetNextSlotMode())) {
    // A flag that is set stays set through later spins, even when their extras hold 0, until
    // LeaveAfterGrid consumes it.
    isCandyFreeEnd |= Extra(EXTRA_CADNY_FREE_GAME_END_FLAG) > 0;
    isScatterFreeEnd |= Extra(EXTRA_SCATTER_FREE_GAME_END_FLAG) > 0;
  }
  return Base::SpinStopState();
}

Routine SlotMachine1062::ResultStartState() {
  // The feature totals are raised before the result is played, since DispatchTotalWinCoins and
  // HitState read them from the info.
  if (slotMode == SlotMode::SpinMatch)
    info1062->AddSpinMatchCoin(GetSpinMatchFeatureTotalWinCoin());
  if (slotMode == SlotMode::Scatter)
    info1062->AddScatterFreeCoin(GetLineTotalWinCoin() +
                                 GetJackpotsDue(SCATTER_FREE_PAY_FREATURE_ID));
  if (slotMode == SlotMode::Free)
    info1062->AddCandyFreeCoin(GetLineTotalWinCoin() + GetJackpotsDue(CANDY_FREE_PAY_FEATURE_ID));
  co_await PlayResultOfMode();

  // A finished mini game goes to its own result state, ahead of the hit states. SpinMatch also
  // stays out of the base result start: it goes to HIT when its win has a grade, and otherwise
  // straight on.
  if (CheckEndMiniGame()) {
    NextState(MINI_GAME_RESULT_STATE);
  } else if (slotMode != SlotMode::SpinMatch) {
    co_await Base::ResultStartState();
  } else if (GetWinGrade(GetSpinMatchFeatureTotalWinCoin()) > WinGrade::None) {
    StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
    NextState(SlotMachineState::HIT);
  } else {
    NextState(GetStateBeforeEnd());
  }
}

Routine SlotMachine1062::PlayResultOfMode() {
  switch (slotMode) {
    case SlotMode::SpinMatch: co_await spinMatchMiniGame->MatchSymbolRoutine(); break;
    case SlotMode::CollectWin: co_await collectWinMiniGame->CollectWinRoutine(); break;
    case SlotMode::UpgradeWin: co_await upgradeWinMiniGame->UpgradeWinRoutine(); break;
    case SlotMode::MajorWin: co_await majorWinMiniGame->MajorWinRoutine(); break;
    // Normal, Scatter and Free land here; their candies pop on the reels of the grid itself.
    default:
      if (IsCandySymbolOnReel()) co_await CandyPopRoutine();
  }
}

Routine SlotMachine1062::HitState() {
  // The rest of the method pays SpinMatch, whose wins are read by feature id and shown against the
  // running spin match total.
  if (slotMode != SlotMode::SpinMatch) co_return co_await Base::HitState();
  co_await WaitForSeconds(hitDelayTime);
  int64_t win = GetSpinMatchFeatureTotalWinCoin();
  if (IsBigWin(win)) {
    co_await WaitForSeconds(bigwinDelayTime);
    co_await WaitForBigwinSignalEffect();
  }
  co_await HitByGrade(win, info1062->TotalSpinMatchCoins);
  // A skip asked for during a big win must not carry over into the states that follow.
  if (IsBigWin(win)) skipResult = false;
  NextState(GetStateBeforeEnd());
}

Routine SlotMachine1062::HitByGrade(int64_t win, int64_t totalWin) {
  // A win below the lowest grade is not presented at all.
  if (GetWinGrade(win) > WinGrade::None) co_await HitFeatureWin(*this, win, totalWin, true);
}

Routine SlotMachine1062::HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                                   bool hitSymbols) {
  // The prelude is a matter of chance: with the default of 30, about 30 big wins in 100 get it.
  // The base presentation follows in both cases.
  if (DrawPercentBelow(beforeBigWinDelayPercent)) {
    backgroundControl->ShowBeforeBigWin();
    Play(beforeBigWinSFX);
    co_await Seconds(beforeBigWinDelay);
    backgroundControl->HideBeforeBigWIn();
  }
  co_await Base::HitBigwin(winGrade, winCoins, totalWinCoins, hitSymbols);
}

// The jackpot has had its popup when its candy popped.
Routine SlotMachine1062::HitJackpotState() {
  // The grade is that of candies and lines together: 800 from candies and 200 from lines are
  // graded as 1000.
  WinGrade grade = GetWinGrade(GetCandySymbolAllPay() + GetLineTotalWinCoin());
  if (!isRemainCandy && grade > WinGrade::None)
    NextState(IsBigWin(grade) ? SlotMachineState::HIT_BIGWIN : SlotMachineState::HIT_WIN);
  NextState(GetStateBeforeEnd());
  co_await NextFrame();
}

Routine SlotMachine1062::HitSymbols(float delayTime) {
  // In SpinMatch just the time passes; neither the candies nor the base's symbols are hit.
  if (slotMode == SlotMode::SpinMatch) return WaitForSeconds(delayTime);
  HitCandySymbol();
  return Base::HitSymbols(delayTime);
}

Routine SlotMachine1062::HitSymbolInRepeatWinningLinesForSingle(int enabledMachineIndex,
                                                                const SpinResult::WinInfo& winInfo,
                                                                PaylineIgnoreType ignore,
                                                                bool isSkip, float delay,
                                                                int hitVisualIndex) {
  // A win with oriPos 0 is shown without delay, the others with the delay passed in.
  return Base::HitSymbolInRepeatWinningLinesForSingle(enabledMachineIndex, winInfo, ignore, isSkip,
                                                      winInfo.oriPos == 0 ? 0 : delay,
                                                      hitVisualIndex);
}

std::string SlotMachine1062::GetStateBeforeEnd() {
  // The hit states leave through here, so a grid that opens a game reaches its start state after
  // its wins have been shown and before the result ends.
  return CheckStartMiniGame() ? std::string(MINI_GAME_START_STATE) : Base::GetStateBeforeEnd();
}

Routine SlotMachine1062::ResultEndState() {
  // The flag is consumed, so the return is presented once; LeaveAfterGrid may set it again for the
  // end of a free game. The steps below depend on their order: show the opened candy, pop the
  // rest, then pay.
  if (std::exchange(isEndMiniGame, false)) {
    info1062->ResetTotalSpinMatichCoin();
    co_await ShowOpenedCandy();
    if (isRemainCandy)
      co_await CandyPopRoutine();
    else
      ClearCandySymbolData();
    // isRemainCandy is read again because popping may have changed it. When another candy opens a
    // game, the pay waits until that one has ended too.
    if (isRemainCandy && CheckStartMiniGame()) co_return NextState(MINI_GAME_START_STATE);
    // The grid is paid here once no candy is left to pop.
    if (!isRemainCandy && IsCandySymbolOnReel()) {
      int64_t gridTotal = GetCandySymbolAllPay() + GetLineTotalWinCoin();
      co_await PayGrid(gridTotal);
      // LeaveAfterGrid has already chosen the next state, so the base result end must not run
      // after it.
      if (LeaveAfterGrid(gridTotal)) co_return;
    }
  }
  if (isRemainCandy) info1062->SetIsStackedTotalWin(true);
  co_await Base::ResultEndState();
}

Routine SlotMachine1062::ShowOpenedCandy() {
  // Has to run before PayGrid, which resets this index to -1.
  int cell = OpenedCandyIndex();
  SymbolPosition at = SlotMachineUtils::ConvertIndexToSymbolPositionIndexes(
      cell, reelGroup->Column(), reelGroup->Row());
  LogDebug("Convert Index : candyIndex = {0} / reelIdx = {1} / symbolIdx = {2}", cell, at.reelIndex,
           at.mainIndex);
  Ref<Symbol> candy = SymbolAtCell(*reelGroup, cell);
  // Without a symbol for the cell there is nothing to show, so the sound and the wait are skipped
  // too.
  if (!candy) co_return;
  candy->SetVisual(SymbolVisualType::Etc3);
  Play(candyResultSFX);
  co_await Seconds(setCandyDPDelay);
}

Routine SlotMachine1062::PayGrid(int64_t gridTotal) {
  LogDebug("candyPay : {0} / linePay : {1}", GetCandySymbolAllPay(), GetLineTotalWinCoin());
  (IsNowFreeGame() ? currentFreeCandyIndex : currentBaseCandyIndex) = -1;
  // In the normal game the running total is the grid's own sum. In a free game it is replaced by
  // that game's total, read after the grid has been added.
  int64_t runningTotal = gridTotal;
  if (slotMode == SlotMode::Scatter) {
    info1062->AddScatterFreeCoin(gridTotal);
    runningTotal = info1062->TotalScatterFreeCoins;
  } else if (slotMode == SlotMode::Free) {
    info1062->AddCandyFreeCoin(gridTotal);
    runningTotal = info1062->TotalCandyFreeCoins;
  }
  info1062->SetTotalCandyPay(IsNowFreeGame(), runningTotal);
  // Paylines and hit positions have to fit the present mode and reels before HitByGrade presents
  // the lines.
  SetIgnorePayline();
  SetBasePaylinePos();
  validSkipResult = true;
  StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
  if (slotMode == SlotMode::Normal && GetWinGrade(gridTotal) > WinGrade::None)
    info1062->SetForceIsFreeSpin();
  co_await HitByGrade(gridTotal, runningTotal);
}

// Starts, prolongs or ends the free game that has waited for the grid's features. False: there is
// none. An answer may end one and start another: then the free grid ends its game first, and the
// base grid starts the other.
bool SlotMachine1062::LeaveAfterGrid(int64_t gridTotal) {
  // An extra scatter leaves the normal game at once, so the grid's coins are credited here, before
  // the scatter game begins.
  if (slotMode == SlotMode::Normal && info1062->IsExtraScatter) {
    EarnCoins(gridTotal);
    LogDebug("Force Earn Coin : {0}", gridTotal);
    info1062->SetForceScatterFreeSpin();
    BeginScatterGame();
    NextState(SlotMachineState::SCATTER);
    return true;
  }
  // When the candy flag is set, the scatter flag is not looked at and keeps its value for a later
  // call.
  if (std::exchange(isCandyFreeEnd, false) || std::exchange(isScatterFreeEnd, false)) {
    // Makes the next ResultEndState present the return to the grid beneath this free game.
    isEndMiniGame = true;
    NextState(SlotMachineState::FREESPIN_END);
    return true;
  }
  // Compares with the total noted in SpinStartState: 8 before and 10 now means two added spins,
  // which are announced. An unchanged total lets the base end the result as usual.
  if (!IsNowFreeGame() || Info->FreespinTotalCount <= exFreespinTotalCount) return false;
  NextState(SlotMachineState::EXTRA_SPIN);
  return true;
}

}  // namespace slots::s1062
