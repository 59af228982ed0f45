// Into the free games and mini games, and back from them.
#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1062/popups_1062.h"
#include "slots/machines/1062/slot_machine_1062.h"
#include "slots/machines/common/common.h"

namespace slots::s1062 {

// --- modes

SlotMode SlotMachine1062::GetSlotMode(int64_t code) {
  // The three free codes share one mode, and an unknown code counts as no game. Scatter never
  // comes from here; BeginScatterGame sets it.
  switch (static_cast<extraSlotMode>(code)) {
    case extraSlotMode::FREE_1:
    case extraSlotMode::FREE_2:
    case extraSlotMode::FREE_3: return SlotMode::Free;
    case extraSlotMode::SPIN_MATCH: return SlotMode::SpinMatch;
    case extraSlotMode::COLLECT_WIN: return SlotMode::CollectWin;
    case extraSlotMode::UPGRADE_WIN: return SlotMode::UpgradeWin;
    case extraSlotMode::MAJOR_WIN: return SlotMode::MajorWin;
    default: return SlotMode::Normal;
  }
}

Ref<MiniGame1062> SlotMachine1062::CurrentMiniGame() const {
  // Empty in the base game and in both kinds of free games. A caller that doesn't test the result
  // must be sure that a mini game is the current mode.
  switch (slotMode) {
    case SlotMode::SpinMatch: return spinMatchMiniGame;
    case SlotMode::CollectWin: return collectWinMiniGame;
    case SlotMode::UpgradeWin: return upgradeWinMiniGame;
    case SlotMode::MajorWin: return majorWinMiniGame;
    default: return {};
  }
}

std::string_view SlotMachine1062::GetMiniGamePopupName() const {
  // Depends on slotMode, so it has to be asked after the mode of the new game has been set.
  // Outside the mini games the name is empty.
  switch (slotMode) {
    case SlotMode::SpinMatch: return POPUP_MINIGAME_SPIN_MATCH;
    case SlotMode::CollectWin: return POPUP_MINIGAME_COLLECT_WIN;
    case SlotMode::UpgradeWin: return POPUP_MINIGAME_UPGRADE_WIN;
    case SlotMode::MajorWin: return POPUP_MINIGAME_MAJOR_WIN;
    default: return {};
  }
}

void SlotMachine1062::SetIgnorePayline() {
  switch (slotMode) {
    case SlotMode::Normal: paylineIgnoreType = BASE_IGNORE_PAYLINE_TYPE; break;
    case SlotMode::Scatter: paylineIgnoreType = SCATTER_FREE_IGNORE_PAYLINE_TYPE; break;
    case SlotMode::Free: paylineIgnoreType = CANDY_FREE_IGNORE_PAYLINE_TYPE; break;
    // Every mini game ends up here, as the cases above cover the base grid and the free games.
    default: paylineIgnoreType = MINI_GAME_IGNORE_PAYLINE_TYPE;
  }
}

void SlotMachine1062::SetReelGroup() {
  if (auto game = CurrentMiniGame()) game->SetReelGroup();
}
void SlotMachine1062::SetReelStrip(const std::vector<std::string>& reels) {
  if (auto game = CurrentMiniGame()) game->SetReelStrip(reels);
}

bool SlotMachine1062::CheckStartMiniGame() const {
  int next = GetCurrentCandyIndex();
  LogDebug("[CheckStartMiniGame] nextIdx : {0}", next);
  // A negative index means that the answer names no candy.
  if (next < 0) return false;
  LogDebug("[CheckStartMiniGame] mode : {0} / nextMode : {1} / currentIdx : {2}", slotMode,
           GetNextSlotMode(), OpenedCandyIndex());
  // In a candy's free game the announced mode decides. Elsewhere the candy must differ from the
  // one already opened, or the same candy would start its game again.
  return slotMode == SlotMode::Free ? IsMiniGame(GetNextSlotMode()) : next != OpenedCandyIndex();
}

// A game ends when the answer announces another mode, when it names another candy of the grid that
// opened this game, or, for a candy's free game, by the test at the end. The free game counts as a
// mini game here.
bool SlotMachine1062::CheckEndMiniGame() const {
  if (!isNowMiniGame()) return false;
  SlotMode next = GetNextSlotMode();
  if (slotMode != SlotMode::Free) {
    if (next != slotMode) {
      LogDebug("MiniGame End Reason : slotmode diff nextMode");
      return true;
    }
    LogDebug("MiniGame End Reason : SlotMode : {0} / exSlotMode : {1}", slotMode, exSlotMode);
  }

  // Another candy of the grid that opened this game may open one of the same kind.
  bool isFromFreeGrid = slotMode != SlotMode::Free && UsesFreeGrid();
  // The index has to be compared with that of the same grid. If cell 7 opened this game and the
  // answer names cell 12, the game is over even though the mode is unchanged; -1 names no candy
  // and proves nothing.
  int candy = isFromFreeGrid ? GetFreeCurrentCandyIndex() : GetBaseCurrentCandyIndex();
  if (candy >= 0 && candy != (isFromFreeGrid ? currentFreeCandyIndex : currentBaseCandyIndex)) {
    LogDebug(isFromFreeGrid
                 ? "MiniGame End Reason 2 : currentFreeCandyIndex diff GetCurrentCandyIndex()"
                 : "MiniGame End Reason 1 : currentBaseCandyIndex diff GetCurrentCandyIndex() ");
    return true;
  }
  // A free game survives an announced mini game, which is played inside it, except when a game
  // other than spin match comes along with a free spin start.
  return slotMode == SlotMode::Free &&
         (next == SlotMode::Normal || (next != SlotMode::SpinMatch && Info->IsFreespinStart));
}

int64_t SlotMachine1062::GetFeatureWin() const {
  // A free game pays the total kept for its candy in the base grid; other games pay what the
  // opened candy itself is worth.
  return slotMode == SlotMode::Free ? GetCadnyFreeTotalPay(currentBaseCandyIndex)
                                    : GetCandySymbolPay(OpenedCandyIndex());
}

// --- a game that is under way when the machine is entered

void SlotMachine1062::RestoreExSlotMode() {
  // Works out from the base grid which game the current one will return to. exSlotMode keeps its
  // value if nothing is found there.
  std::vector<std::string> ids = GetSymbolIDList(true);
  bool isOnGrid = currentBaseCandyIndex >= 0 && currentBaseCandyIndex < std::ssize(ids);
  // An index off the grid gives an empty id, so only the scatters can then decide.
  std::string opener = isOnGrid ? ids[currentBaseCandyIndex] : "";
  // The scatters beside a candy start their game after that candy's.
  if (IsMiniGameSymbol(opener) && currentFreeCandyIndex < 0) return;
  // The free candy is tested first, so it wins over scatters lying on the same grid.
  if (IsFreeSymbol(opener))
    exSlotMode = SlotMode::Free;
  else if (std::ranges::count_if(ids, IsScatterSymbol) >= SCATTER_COLLECT_NUM)
    exSlotMode = SlotMode::Scatter;
  if (exSlotMode == SlotMode::Normal) return;
  exFreespinTotalCount = Count(EXTRA_EX_FREE_TOTAL);
  // The answer gives the games that remain, while the display needs those played: with 10 in total
  // and 4 left, this is 6.
  exFreespinCurrentCount = exFreespinTotalCount - Count(EXTRA_EX_FREE_REMAIN);
}

Routine SlotMachine1062::ContinueMiniGameRoutine() {
  backgroundControl->Set(slotMode);
  // A mini game's win will be added to those of its free game.
  bool isInCandyFreeGame = slotMode == SlotMode::Free || exSlotMode == SlotMode::Free;
  // Applies also to a mini game inside a candy's free game, whose earlier wins must be in the sum
  // before the mode returns to it.
  int64_t won = isInCandyFreeGame ? GetCadnyFreeTotalPay(currentBaseCandyIndex) : 0;
  if (won > 0) info1062->AddCandyFreeCoin(won);
  switch (slotMode) {
    case SlotMode::Free:
      if (won > 0) SetMiniGameWinPanel(won, 0);
      break;
    case SlotMode::SpinMatch:
      // The coins have to be added first, as the win panel shows the new total.
      info1062->AddSpinMatchCoin(GetResumedSpinMatchCoins());
      SetMiniGameWinPanel(info1062->TotalSpinMatchCoins, 0);
      spinMatchMiniGame->Set();
      spinMatchMiniGame->SetSpinText(GetSpinMatchLeftSpinNum());
      break;
    case SlotMode::CollectWin:
      // The pays are set before the game's symbols are brought back, in the same order as in
      // SetMiniGame.
      SetMiniGamePay();
      collectWinMiniGame->ContinueRoutine(GetLinkSymbolList(), GetLinkPayList());
      collectWinMiniGame->SetSpinText(Info->LinkRespinRemainCount);
      break;
    case SlotMode::UpgradeWin:
      SetMiniGamePay();
      upgradeWinMiniGame->ContinueRoutine(GetLinkSymbolList(), GetLinkPayList());
      upgradeWinMiniGame->SetSpinText(Info->LinkRespinRemainCount);
      break;
    case SlotMode::MajorWin:
      majorWinMiniGame->ContinueRoutine(GetLinkSymbolList());
      majorWinMiniGame->SetCenterWild();
      break;
    default: break;
  }
  co_await Seconds(miniGameContinueDelay);
}

int64_t SlotMachine1062::GetResumedSpinMatchCoins() const {
  // Only the upper end is checked, so negative cells must be ruled out before each call, as the
  // tests below do.
  auto holdsCandy = [](const std::vector<std::string>& ids, int cell) {
    return cell < std::ssize(ids) && IsSpinMatchSymbol(ids[cell]);
  };
  int64_t basePay = Extras(GetCandySymbolPayList(true)).At(currentBaseCandyIndex);
  // With no candy opened in a free grid, the game belongs to the base grid.
  if (currentFreeCandyIndex < 0) return basePay;
  // If the cell in the free grid holds no spin match candy, the free index doesn't count: the base
  // candy's pay is used if that one is a spin match candy, and otherwise 0. With no base candy
  // this test is skipped and the free grid's pay is taken.
  if (currentBaseCandyIndex >= 0 &&
      !holdsCandy(GetSymbolIDList(false, true), currentFreeCandyIndex))
    return holdsCandy(GetSymbolIDList(true), currentBaseCandyIndex) ? basePay : 0;
  return Extras(GetCandySymbolPayList(false, true)).At(currentFreeCandyIndex);
}

// --- into a game that a candy opens

Routine SlotMachine1062::StartMiniGameState() {
  // Without a mode there would be no game to set up or popup to name, so the pops are dropped and
  // the spin runs on to its end.
  if (GetNextSlotMode() == SlotMode::Normal) {
    LogWarning("[1062] the answer names a candy, but no game for it");
    ClearCandySymbolData();
    co_return NextState(Base::GetStateBeforeEnd());
  }
  // Both indices are stored before SetSlotMode, because the tests ask for the mode that is being
  // left. A mini game opened inside a free game leaves the base index alone, so the free game's
  // own candy is still known afterwards.
  if (IsNowFreeGame()) currentFreeCandyIndex = GetCurrentCandyIndex();
  if (slotMode == SlotMode::Normal) currentBaseCandyIndex = GetCurrentCandyIndex();
  SetSlotMode();
  SetIgnorePayline();
  co_await Seconds(miniGamePopupDelay);
  // A free game shows its popup later, in OpenFreespinPopup.
  if (slotMode != SlotMode::Free) {
    // Runs while the popup is open, so the reels change behind it.
    RoutineHandle setting = StartRoutine(SetMiniGame());
    co_await OpenOwnPopup<MiniGameStartPopup1062>(*this, GetMiniGamePopupName()).WaitForClose();
    co_await setting;  // the player may close the popup before the reels behind it have changed
  }
  NextState(IsLinkGame() ? SlotMachineState::LINK_RESPIN_START : SlotMachineState::FREESPIN_START);
}

// Needs slotMode to be a mini game already, as CurrentMiniGame() is used here without a test.
Routine SlotMachine1062::SetMiniGame() {
  co_await Seconds(miniGameSetDelay);
  StopRepeatWinningLines(false);  // the lines of the main grid don't fit the game's reels
  backgroundControl->Set(slotMode);
  bool hasLinkCandies = slotMode == SlotMode::CollectWin || slotMode == SlotMode::UpgradeWin;
  // The pays come before Set(), and the spin text after it.
  if (hasLinkCandies) SetMiniGamePay();
  CurrentMiniGame()->Set();
  if (hasLinkCandies) CurrentMiniGame()->SetSpinText(Info->LinkRespinRemainCount);
  if (slotMode == SlotMode::SpinMatch) spinMatchMiniGame->SetSpinText(GetSpinMatchLeftSpinNum());
}

Routine SlotMachine1062::LinkRespinStartState() {
  // The wild has to be in place before the base routine starts the respins.
  if (slotMode == SlotMode::MajorWin) co_await majorWinMiniGame->SetCenterWildRoutine();
  co_await Base::LinkRespinStartState();
}

// --- free games

Routine SlotMachine1062::ScatterState() {
  // Enough scatters take the base class's way. Without them an extra spin goes to its own state,
  // and any other start skips straight to the free spins.
  bool hasScatters = GetScatterSymbolCount() >= SCATTER_COLLECT_NUM;
  if (!hasScatters && Info->IsExtraSpin) co_return NextState(SlotMachineState::EXTRA_SPIN);
  Play(scatterHit);
  if (hasScatters)
    co_await Base::ScatterState();
  else
    NextState(SlotMachineState::FREESPIN_START);
}

void SlotMachine1062::BeginScatterGame() {
  slotMode = SlotMode::Scatter;
  info1062->ResetTotalScatterFreeCoin();  // entering adds the coins of any restored game to it
}

// Scatters may start the running game anew, which keeps its total.
Routine SlotMachine1062::FreespinStartState() {
  // If the answer names no candy's game, the free spins are owed to the scatters. The mode is set
  // before the base routine is called, so that routine already sees it.
  if (GetNextSlotMode() == SlotMode::Normal && slotMode != SlotMode::Scatter) BeginScatterGame();
  return Base::FreespinStartState();
}

Routine SlotMachine1062::OpenFreespinPopup() {
  // Mini games have shown their own popup in StartMiniGameState.
  if (!IsNowFreeGame()) co_return;
  Play(slotMode == SlotMode::Scatter ? freePopupOpenSFX : candyFreePopupOpenSFX);
  Ref<SlotMachine1062> self = this;
  auto initialize = [self](FreeStart1062& popup) {
    self->backgroundControl->PlayFreeBgm();
    popup.Initialize(self->Info->FreespinTotalCount, self->holdType == HoldType::Off,
                     self->useVibrate, true);
    popup.SetChangeBackgroundCallback(self->setFreeBackgroundDelay,
                                      [self] { self->backgroundControl->Set(self->slotMode); });
  };
  co_await OpenOwnPopup<FreeStart1062>(*this, POPUP_FREE_START)
      .OnInitialize(initialize)
      .WaitForClose();
  // The player may close the popup before its animation has called back.
  if (backgroundControl->currentMode != slotMode) backgroundControl->Set(slotMode);
}

Routine SlotMachine1062::ExtraspinState() {
  // Equal counts mean that CandyPopRoutine has already added and shown these games.
  if (exFreespinTotalCount != Info->FreespinTotalCount)
    co_await Base::ExtraspinState();
  else  // the candy has announced them
    NextState(SlotMachineState::IDLE);
}

Routine SlotMachine1062::OpenExtraSpinPopup() {
  // The exchange brings the count up to date and yields the old one. If 13 games were told and the
  // total is now 18, the popup says 5, and the equal counts prevent a second popup.
  int told = std::exchange(exFreespinTotalCount, Info->FreespinTotalCount);
  return OpenRetriggerPopup(exFreespinTotalCount - told);
}

Routine SlotMachine1062::OpenRetriggerPopup(int count) {
  return OpenOwnPopup<FreeRetrigger1062>(*this, POPUP_RETRIGGER)
      .OnInitialize(&FreeRetrigger1062::SetFreeNum, count)
      .WaitForClose();
}

// --- the end of a game

Routine SlotMachine1062::ResultMiniGameState() {
  // Link games get no win display here; LinkRespinEndState shows theirs.
  if (slotMode == SlotMode::Free)
    co_await HitByGrade(GetCadnyFreeFeatureTotalWinCoin(), GetFeatureWin());
  else if (slotMode == SlotMode::SpinMatch)
    co_await HitByGrade(GetSpinMatchFeatureTotalWinCoin(), GetFeatureWin());
  NextState(MINI_GAME_END_STATE);
}

Routine SlotMachine1062::EndMiniGameState() {
  isEndMiniGame = true;
  NextState(IsLinkGame() ? SlotMachineState::LINK_RESPIN_END : SlotMachineState::FREESPIN_END);
  co_await NextFrame();
}

Routine SlotMachine1062::FreespinEndState() {
  // The total is set before the base routine runs, so that it works with the win of the whole game
  // and not that of the last spin.
  if (slotMode == SlotMode::Scatter) info1062->SetTotalWinCoin(info1062->TotalScatterFreeCoins);
  if (isNowMiniGame()) info1062->SetTotalWinCoin(GetFeatureWin());
  co_await Base::FreespinEndState();
  if (IsNowFreeGame()) {
    isCandyFreeEnd = isScatterFreeEnd = false;
    StopRepeatWinningLines(true);
  }
  // Has to be remembered, since the return overwrites slotMode.
  bool wasScatter = slotMode == SlotMode::Scatter;
  co_await ReturnToExSlotMode();
  // After a candy's game the indices and isRemainCandy must survive, because the remaining candies
  // pop from there.
  if (!wasScatter) co_return;
  // The base grid was paid before the scatter game; what is due now is that game's total.
  ClearCandySymbolData();
  isEndMiniGame = false;
  info1062->SetIsStackedTotalWin(false);
}

Routine SlotMachine1062::OpenResultWinPopup() {
  if (IsNowFreeGame()) {
    bool isScatter = slotMode == SlotMode::Scatter;
    // Read before the reset in the next line, which would otherwise take the scatter total away
    // from the popup.
    int64_t total = isScatter ? info1062->TotalScatterFreeCoins : GetFeatureWin();
    isScatter ? info1062->ResetTotalScatterFreeCoin() : info1062->ResetTotalCadnyFreeCoin();
    co_await OpenOwnPopup<FreeEnd1062>(*this, POPUP_FREE_END)
        .OnInitialize(&FreeEnd1062::SetTotalWin, total)
        .WaitForClose();
  } else if (slotMode == SlotMode::SpinMatch) {
    spinMatchMiniGame->HideDimmed();
    co_await Seconds(freeMiniGameEndDelay);
    // The popup for a spin match game is the one that link games use too.
    co_await OpenMiniGameEndPopup(GetFeatureWin());
  }
}

Routine SlotMachine1062::OpenMiniGameEndPopup(int64_t win) {
  SoundSystem::Instance().StopBGM(1);
  return OpenOwnPopup<MiniGameEndPopup1062>(*this, POPUP_MINIGAME_END)
      .OnInitialize(&MiniGameEndPopup1062::SetTotalWin, win)
      .WaitForClose();
}

Routine SlotMachine1062::OpenDoubleUpPopup() {
  return OpenOwnPopup<PopupBehaviour>(*this, POPUP_DOUBLE_UP).WaitForClose();
}

// Shows the game's own ending, then its popup and a big win if there is one, and only then goes
// back to the grid behind it.
Routine SlotMachine1062::LinkRespinEndState() {
  if (!IsLinkGame()) {
    LogWarning("[1062] a link game ends that no candy has opened");
    co_return co_await Base::LinkRespinEndState();
  }
  // Taken now because GetFeatureWin depends on slotMode, which the return changes.
  int64_t win = GetFeatureWin();
  if (slotMode == SlotMode::MajorWin)
    co_await ShowMajorWin(win);
  else if (slotMode == SlotMode::UpgradeWin)
    co_await upgradeWinMiniGame->LinkRespinEndState(GetLinkPayList());
  else
    co_await collectWinMiniGame->LinkRespinEndState(GetLinkPayList());
  co_await Seconds(linkMiniGameEndDelay);
  co_await OpenMiniGameEndPopup(win);
  if (IsBigWin(win)) co_await HitBigwin(GetWinGrade(win), win, win, false, false);

  // Must come before the return: replacements registered for the old symbols would otherwise
  // affect the looks that SetExSymbol restores.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  ResetSpinReelIndex();
  co_await ReturnToExSlotMode();
  backgroundControl->SetPot(potStep);
  // Calculated after the return, when the earlier mode is in force again.
  SetReelMode(CalculateReelMode(Info->IsFreespin, Info->IsLinkRespin, Info->IsRespin));
  NextState(SlotMachineState::RESULT_END);
}

Routine SlotMachine1062::ShowMajorWin(int64_t win) {
  // The switch holds only for this display and is undone at the end, after the repeated lines have
  // stopped.
  Info->SwitchPaylines(1);
  SetMiniGameWinPanel(win, winCoinDuration);
  ChooseWinSound(win, WinGrade::None);
  // There may be no sound to play, hence the test. Its duration is matched to the time in which
  // the panel counts up.
  if (winSoundInfo) {
    winSoundInfo->duration = winCoinDuration;
    winSoundPlayer->Play(*winSoundInfo);
  }
  co_await HitSymbosAllBeforeRepeatWinningLines(Info->SpinResult, hitAnimationTime, 0);
  co_await majorWinMiniGame->LinkRespinEndState();
  StopRepeatWinningLines(true);
  Info->SwitchPaylines(0);
}

// Behind a curtain.
Routine SlotMachine1062::ReturnToExSlotMode() {
  // Kept for SetExSymbol, which runs after the mode has changed.
  bool wasScatter = slotMode == SlotMode::Scatter;
  changeModeEffect->SetActive(true);
  Play(changeSceneEffectSFX);
  co_await Seconds(beforeChangeModeEffectDuration);
  // The mode changes first, because SetExSymbol writes the pop order of whichever mode is current.
  // The reels are filled next, and the saved grid is then written over them.
  SetExSlotMode();
  co_await NextFrame();
  ReelInitialize();
  SetExSymbol(wasScatter);
  co_await Seconds(afterChangeModeEffectDuration);
  changeModeEffect->SetActive(false);
}

void SlotMachine1062::SetExSlotMode() {
  // A scatter game's win stays on display, because its total is still due when the base grid is
  // back.
  if (slotMode != SlotMode::Scatter) {
    DispatchWinCoins(0, 0, WinGrade::None, true);
    DispatchTotalWinCoins(0, 0);
  }
  // Goes back one level. For a spin match inside a candy's free game, the mode becomes Free and
  // the one behind it Normal, so the next return leads to the base grid.
  slotMode = exSlotMode;
  if (IsNowFreeGame()) exSlotMode = SlotMode::Normal;
  if (!IsMiniGame(slotMode)) MainMachine()->SetOverrideReelGroup(reelGroup);
  backgroundControl->Set(slotMode);
  if (IsMiniGame(slotMode)) return;

  benefitJackpotHUD->UpdateItems(true, false);
  if (slotMode == SlotMode::Normal) return MachineUI->SwapNormalMode();
  DispatchWinCoins(0, 0, WinGrade::None, true);
  // The panel was cleared above and now gets the sum that the resumed free game had reached.
  DispatchTotalWinCoins(slotMode == SlotMode::Scatter ? info1062->TotalScatterFreeCoins
                                                      : info1062->TotalCandyFreeCoins,
                        0);
  MachineUI->SwapFreespinMode();
  // These counts were kept aside while the mini game used the counters of Info.
  DispatchChangeFreespins(exFreespinCurrentCount, exFreespinTotalCount);
}

void SlotMachine1062::ReelInitialize() {
  Info->UpdateNextReels();
  std::vector<std::string> strips = Info->GetReels();
  // A missing strip becomes an empty one, which the loop below replaces with the default, so each
  // column gets a strip.
  strips.resize(static_cast<size_t>(reelGroup->Column()));
  std::vector<std::string> normalIds = NORMAL_SYMBOL_ID_LIST.Ids();
  for (std::string& strip : strips) {
    auto isInText = [&](const std::string& id) { return strip.find(id) != strip.npos; };
    if (strip.empty() || std::ranges::any_of(normalIds, isInText)) strip = defaultStrip;
  }
  feed->Feed(strips);
  for (BaseReel& reel : reelGroup->Reels()) {
    // The place on the strip may be random, as SetExSymbol writes the visible symbols afterwards.
    reel.reelStrip.Jump(RandomInt(1, reel.reelStrip.Length()));
    reel.Initialize();
  }
}

}  // namespace slots::s1062
