// The machine's set-up, what it reads from the server's answers, and the states of a spin.
#include "slots/machines/1039/slot_machine_1039.h"

#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1039/link_feature_1039.h"
#include "slots/machines/1039/parts_1039.h"
#include "slots/machines/1039/popups_1039.h"
#include "slots/machines/common/common.h"

namespace slots::s1039 {
namespace {

// The extras begin with the result of a mystery on each reel.
constexpr int kExtraMode = 9, kExtraUnlockedCount = 10, kExtraTotals = 11, kExtraCoinValues = 15;

}  // namespace

FIELDS(SlotMachine1039, spinForceStopDelay, spinEndDelay, zoomInOut, slotUI, mainReelEffect,
       linkFeature, mainReelGroup, mainReelStripFeed, machineLight, regularBigwinHitDelayTime,
       linkBigwinHitDelayTime, linkReelEffectDuration, linkReelEffectLastDuration, mysteryContainer,
       mysteryOpenDuration, mysteryFeatureOpenDuration, mysteryAmazingHitDelay, mysteryHitDelay,
       mysteryFailDelay, mysteryAreas, mysteryBigwinMinCount, mysteryBigwinMinMultiplier,
       mysteryBigwinRate, mysteryFullmatchRate, mysteryLinkRate, fullMachingSymbolAppearMinCount,
       fullMachingJackpotDelay, fullMachingSpines, fullMatchDuration, fullMatchLongSpinInterval,
       fullMatchTitleAnimator, fullMatchTitles, linkDimPanel, stickyContainer, transition, anims,
       link_result_skip_delay, bgmNormal, bgmLink, bgmLinkBonanaza, sfxMiddleAppears,
       sfxFullMatches, sfxJackpot, sfxFullMatcheLongspin, sfxOpenMystery, sfxOpenMysteryFocus,
       sfxOpenMysteryFocsuEnd, sfxOpenMysteryHit, sfxLinkAppears, sfxMysteryAppear,
       sfxLinkFullAppear, sfxLinkJackpotAddon, sfxLinkHit, sfxLinkStart, sfxLinkStartLoop, sfxIntro,
       sfxIntroBonanza, sfxOpenBottomPanel, sfxCong, sfxOutro, longSpinJackpot, longSpinLink,
       sfxMiddleSymbolHits, effectPlayer)

// --- set-up

SlotMachine1039::SlotMachine1039() {
  AddState(STATE_REGULAR_FM, &SlotMachine1039::RegularFullMatchState);
}

void SlotMachine1039::OnSlotMachineAwake() {
  mainReelGroup->OnStateStart.Add(this, &SlotMachine1039::OnMainReelStateStartHandler);
  SetShown(fullMatchTitleAnimator, false);
  AddSymbolAddedEvent(*mainReelGroup);
  mainReelEffect->onReelEffecAppear.Add(this, &SlotMachine1039::OnMainReelEffectAppear);
  mainReelEffect->onReelEffecDisappearDetail.Add(this,
                                                 &SlotMachine1039::OnReelEffectDisapperDetail);
  OnReelStripChanged.Add(this, &SlotMachine1039::OnReelStripChangedListener);
}

void SlotMachine1039::AddSymbolAddedEvent(ReelGroup& reels) {
  for (BaseReel& reel : reels.Reels())
    reel.OnSymbolAdded.Add(this, [this](Ref<Symbol> symbol, int) {
      // Runs for every symbol a reel adds. SetDirecttPay lets a null link pass, so symbols that
      // are not links need no check here.
      SetDirecttPay(LinkSymbol1039::Of(symbol));
      symbol->object->SetAsFirstSibling();
    });
}

void SlotMachine1039::SetupPopups() {
  CacheBigWinPopups(*this);
  CacheOwnPopup<JackpotPopup1039>(*this, POPUP_JACKPOT);
  CacheOwnPopup<LinkStartPopup1039>(*this, POPUP_LINK_START);
  CacheOwnPopup<LinkResultPopup1039>(*this, POPUP_LINK_RESULT);
}

void SlotMachine1039::PostInitialize(const EnterData& enterData) {
  // The pays must be in dpDic before the base class goes on, since a link added earlier would not
  // find its pay and would show 0.
  CachinghDirectPaysValue(enterData.direct_pays.value_or(DirectPayData()));
  Base::PostInitialize(enterData);
}

// Within a link game the answer's symbols are the boards'; the main grid waits for the game's end.
void SlotMachine1039::ReelStripJumpToStartIndex(const EnterData& enterData) {
  if (Info->IsLinkRespin && !Info->IsLinkRespinStart) return;
  Base::ReelStripJumpToStartIndex(enterData);
  InitializeRegularReels();
}

void SlotMachine1039::InitializeRegularReels() { InitializeEachReel(*mainReelGroup); }

// --- what the server says

void SlotMachine1039::StopSpin(const SpinData& spinData) {
  // The base class has to take in the answer first, because ParsingExtras and the jackpot cache
  // read it from Info.
  Base::StopSpin(spinData);
  ParsingExtras();
  if (Info->IsLinkRespinEnd) CacheLinkJackpotCoins();
  LogDebug("!!!!! recv syms:\n{0}", Info->GetPrettySyms(3, 0));
}

// Reads the extras in the order of their indexes: mystery results, mode, unlocked count, totals,
// coin values. An answer without extras changes nothing, so the values of the last one stay.
void SlotMachine1039::ParsingExtras() {
  Extras extras = SpinExtras(*Info);
  if (extras.Count() == 0) return;
  extras.Require(kCells);
  for (int reel = 0; std::string & id : mysteryIds) {
    int64_t value = extras.At(reel++);
    // A value of zero or less clears the id, which means no result for that reel; 12 becomes the
    // id "12".
    id = value > 0 ? std::to_string(value) : "";
  }
  if (!extras.Has(kExtraMode)) return;
  currentMode = static_cast<Mode>(extras.Int(kExtraMode));
  // A normal spin ends here, and the unlocked count, totals and coin values keep what an earlier
  // link game left in them.
  if (currentMode == Mode::Normal) return;

  extras.Require(kExtraCoinValues);
  unlockedCount = extras.Int(kExtraUnlockedCount);
  std::ranges::copy(extras.Range(kExtraTotals, kBonanzaBoards), linkCoinTotalValueList.begin());
  // The values lie board after board, kCells for each, and only a bonanza has more than one board.
  // Cell 4 of the first board is read from index 15 + 4 = 19.
  for (int cell = 0; cell < (IsBonanaza() ? kBonanzaBoards : 1) * kCells; ++cell) {
    int index = kExtraCoinValues + cell;
    // When the answer is too short, the rest of the cells keep their old values.
    if (!extras.Has(index)) {
      LogWarning(Format("valueIndex : {0} ExtrasCount: {1}", index, extras.Count()));
      break;
    }
    linkCoinValueList[cell] = extras.At(index);
  }
  LogDebug("mode: {0} unlocked: {1}\ntotals: {2}\nvalues: {3}", currentMode, unlockedCount,
           LudraExtensions::ToEachString(linkCoinTotalValueList, ", "),
           LudraExtensions::ToEachString(linkCoinValueList, ", "));
}

const std::string& SlotMachine1039::GetMysteryResultID(int reelIndex) const {
  return mysteryIds.at(reelIndex);
}

// Returns a copy, as the random id is made on the spot and a reference to it would not last.
std::string SlotMachine1039::GetMysteryResultOrRandomID(int reelIndex) const {
  const std::string& result = GetMysteryResultID(reelIndex);
  return result.empty() ? GetRandomSymbolIDExeptLink() : result;
}

std::string SlotMachine1039::GetRandomSymbolIDExeptLink() {
  return std::string(*DrawOne(SYMBOL_IDS_NOT_LINK));
}

bool SlotMachine1039::IsLinkSymbolID(std::string_view id, bool isLinkMode) {
  // The main grid and the link boards have separate lists, so the answer for one id can differ
  // between them.
  return isLinkMode ? LudraExtensions::Contains(LINK_SYMBOLS_ON_LINK, id)
                    : LudraExtensions::Contains(LINK_SYMBOLS_ON_BASE, id);
}

int64_t SlotMachine1039::GetLinkCoinValue(int reelIndex, int boardIndex) const {
  // Must match the layout that ParsingExtras fills: cell 2 of board 1 is at kCells + 2. at()
  // throws past the end.
  return linkCoinValueList.at(reelIndex + kCells * boardIndex);
}

void SlotMachine1039::CachinghDirectPaysValue(const DirectPayData& directPays) {
  dpDic = PaysByID(directPays);
}

Ref<LinkSymbol1039> SlotMachine1039::SetDirecttPay(Ref<LinkSymbol1039> link) {
  if (!link) return link;
  if (link->linkType == LinkSymbol1039::LinkType::Normal) {
    auto pay = dpDic.find(link->symbol->id);
    // An id that the server sent no pay for shows 0 instead of failing.
    link->SetDP(pay == dpDic.end() ? 0 : pay->second);
  } else if (link->linkType == LinkSymbol1039::LinkType::Sum) {
    // A sum starts at 0 and gets its amount later from the links that send to it.
    link->SetDP(0);
  } else {  // no value; the reels' description names its jackpot
    link->symbol->SetValue(LinkSymbol1039::JackpotName(link->JackpotGrade()));
  }
  return link;
}

// --- link jackpots. A grade that the server has not sent reads as 0 and is never shown.

void SlotMachine1039::CacheLinkJackpotCoins() {
  cachedlinkJackpotCoins = Info->finalJackpotCoins;
  // The cache is replaced in any case; the change is announced only when the link feature answers
  // true.
  if (linkFeature->CacheLinkJackpotCoins()) DispatchChangeJackpotCoins(cachedlinkJackpotCoins);
}

int64_t SlotMachine1039::GetLinkJackpotCoin(int grade) const {
  return ItemAt(cachedlinkJackpotCoins, grade);
}

void SlotMachine1039::SetLinkJackpotCoin(int grade, int64_t coin) {
  auto at = static_cast<size_t>(grade);
  // A negative grade turns into a huge number in the cast, so this one test drops it along with
  // grades past the end.
  if (at < cachedlinkJackpotCoins.size()) cachedlinkJackpotCoins[at] = coin;
}

void SlotMachine1039::ResetLinkJackpotCoins(int grade) {
  // Stops for a grade the machine has no jackpot for, and when the cached value is already
  // current, so that no needless change is announced.
  if (grade >= GetJackpotCoinsCount() || GetLinkJackpotCoin(grade) == GetJackpotCoins(grade))
    return;
  SetLinkJackpotCoin(grade, GetJackpotCoins(grade));
  DispatchChangeJackpotCoins(cachedlinkJackpotCoins);
}

// --- entering

Routine SlotMachine1039::EnterState() {
  linkFeature->Init();
  bigwinHitDelayTime = regularBigwinHitDelayTime;
  // Comes before the branches so that the mode and coin values are in place when a link game is
  // resumed.
  ParsingExtras();
  ResetAnimParams();
  // Three ways in: no link game, one about to start, and one already under way. IsLinkRespinStart
  // counts only when IsLinkRespin is set as well.
  if (!Info->IsLinkRespin) {
    co_await StartFromNormal();
    PlayBGMNormal();
  } else if (Info->IsLinkRespinStart) {
    co_await StartFromLinkStart();
  } else {
    co_await StartFromLinkSpinning();
  }
}

Routine SlotMachine1039::StartFromNormal() {
  LogDebug("StartFromNormal");
  ChangeStartingSymbolsOnNormal();
  WakeUpMachines(0, 1);
  slotUI->OpenInfo();
  ForEachLinkSymbol(&LinkSymbol1039::Loop);
  co_await Base::EnterState();
}

Routine SlotMachine1039::StartFromLinkStart() {
  LogDebug("StartFromLinkStart");
  co_await NextFrame();
  ChangeStartingSymbolsOnNormal();
  // Goes straight to the start of the link game, without the base class's EnterState that the
  // other two ways end with.
  NextState(SlotMachineState::LINK_RESPIN_START);
}

Routine SlotMachine1039::StartFromLinkSpinning() {
  LogDebug("StartFromLinkSpinning");
  slotUI->CloseInfo();
  co_await EnterLinkGame(true);
  co_await Base::EnterState();
}

// --- a spin

Routine SlotMachine1039::IdleState() {
  LogDebug("[Reel] Chage mode IsLinkRespinStart: {0} IsLinkRespin: {1} IsLinkRespinEnd: {2}",
           Info->IsLinkRespinStart, Info->IsLinkRespin, Info->IsLinkRespinEnd);
  return Base::IdleState();
}

Routine SlotMachine1039::SpinStartState() {
  if (CurrentReelMode == ReelMode::LinkRespin) co_await linkFeature->SpinStartState();
  // Not an else: the mode is read again after the link feature's wait, so a change to Regular made
  // there still gets the reset.
  if (CurrentReelMode == ReelMode::Regular) ResetRegularSpin();
  co_await Base::SpinStartState();
}

void SlotMachine1039::ResetRegularSpin() {
  // SpinEndState takes entries in these lists as mysteries to open, so those of the last spin must
  // be gone before the next one.
  mysteryNormalIndexList.clear();
  mysteryLinkIndexList.clear();
  HideParts(mysteryAreas);
  ClearJackpotSymbolHitCount();
  ClearOpenedMysterySymbols();
  ClearStickiedSymbols(true);
  fullMatchLongSpining = isMysteryAmazingHit = false;
  fullMatchSameCount = fullMatchConsecutivelyCount = linkCount = activatedLinkCount = 0;
  StopJackpotUIAnimation();
}

Routine SlotMachine1039::SpinPreStopState() {
  if (CurrentReelMode == ReelMode::LinkRespin) co_await linkFeature->SpinPreStopState();
  co_await Base::SpinPreStopState();
}

Routine SlotMachine1039::SpinStopState() {
  if (CurrentReelMode == ReelMode::LinkRespin) co_await linkFeature->SpinStopState();
  co_await Base::SpinStopState();
}

Routine SlotMachine1039::SpinEndState() {
  StopSyncLinkSymbols();
  StopLongSpin();
  // The extra pause applies only when the spin was stopped by force.
  if (IsForceStop) co_await WaitForSeconds(spinForceStopDelay);
  if (CurrentReelMode == ReelMode::LinkRespin) {
    // Here the regular part is an else, so it does not run in the same pass even if the link
    // feature changes the mode.
    co_await linkFeature->SpinEndState();
  } else if (CurrentReelMode == ReelMode::Regular) {
    slotUI->StopJackpotAnimation();
    if (!(mysteryNormalIndexList.empty() && mysteryLinkIndexList.empty())) {
      co_await WaitForSeconds(spinEndDelay);
      co_await OpenMysterySymbolAll();
    }
    // Asked after the mysteries have opened, so that the answer takes in what they turned into.
    if (IsFullMatch()) {
      co_await WaitForSeconds(spinEndDelay);
      NextState(STATE_REGULAR_FM);
      // Leaves without the base class's SpinEndState; RegularFullMatchState takes over and picks
      // the next state itself.
      co_return;
    }
    if (Info->IsLinkRespinStart) WaitHitMachine();
  }
  co_await Base::SpinEndState();
}

// --- wins

Routine SlotMachine1039::HitState() {
  const SpinResult& result = Info->SpinResult;
  bool isLarge = result.IsMiniWin() || result.IsBigWin() || result.IsJackpot();
  // A large win gets the light's emphasis, except when a link game starts or the mystery's amazing
  // hit has been set for this spin.
  if (isLarge && !Info->IsLinkRespinStart && !isMysteryAmazingHit) EmphasisMachine();
  return Base::HitState();
}

Routine SlotMachine1039::RegularFullMatchState() {
  co_await Seconds(fullMachingJackpotDelay);
  // The longer-lived field is changed only for the win shown below and must be put back before the
  // next state, or later wins would use the link delay.
  bigwinHitDelayTime = linkBigwinHitDelayTime;
  int grade = Info->SpinResult.JackpotGrade;
  int64_t win = Info->SpinResult.WinCoinsJackpot;
  slotUI->JackpotHit(grade);
  SetShown(ItemAt(fullMachingSpines, grade), true);
  Play(ItemAt(sfxFullMatches, grade));
  ShowOnly(fullMatchTitles, grade);
  SetShown(fullMatchTitleAnimator, true);
  co_await Seconds(fullMatchDuration);

  SetShown(ItemAt(fullMachingSpines, grade), false);
  SetShown(fullMatchTitleAnimator, false);
  // Started but not awaited, so that it runs alongside the win below.
  StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
  // Grade 0, the grand, is shown as a jackpot; the lower grades go through the feature win.
  if (grade == 0)
    co_await HitJackpot(grade, win, Info->TotalWinCoins, true);
  else
    co_await HitFeatureWin(*this, win, Info->TotalWinCoins, true);
  bigwinHitDelayTime = regularBigwinHitDelayTime;
  NextState(GetStateBeforeEnd());
}

Routine SlotMachine1039::HitSymbols(float delayTime) {
  // Without a payline to show there is no delay either.
  if (!IsValidPaylineExceptIgnoreType(paylineIgnoreType)) co_return;
  HitSymbols(Info->SpinResult);
  PlayMiddleSymbolHitSound();
  co_await WaitForSeconds(delayTime);
  if (!ValidRepeatWinningLines()) co_return;
  // HitSymbols left the losing cells in the Disable look; all go back to Idle before the lines are
  // repeated one after another.
  machineGroup.ForEachGroupHelper(
      [](ReelGroupHelper& reels) { reels.SetVisualAllSymbols(Look::Idle); });
  StartRepeatWinningLines(Info->SpinResult, repeatWinningLines, paylineIgnoreType);
}

void SlotMachine1039::HitSymbols(const SpinResult& spinResult) {
  for (int reelIndex = 0; reelIndex < kCells; ++reelIndex) {
    Ref<BaseReel> reel = MainReel(reelIndex);
    for (int index = 0; index < std::ssize(reel->symbols); ++index) {
      Ref<Symbol> symbol = reel->GetSymbol(index);
      if (reel->IsSubIndex(index)) {
        symbol->SetVisual(Look::Idle);
      } else if (IsHit(spinResult, reelIndex, index - reel->SubSymbolsHalfLength())) {
        symbol->SetVisual(Look::Hit);
        // Counted for PlayMiddleSymbolHitSound, which has to run after this loop. The counts add
        // up until ResetRegularSpin clears them.
        if (symbol->isJackpot) AddJackpotSymbolHitCount(symbol->id);
      } else {
        symbol->SetVisual(Look::Disable);
      }
    }
  }
  paylinesHelper->DrawAll(spinResult, paylineIgnoreType);
}

bool SlotMachine1039::IsHit(const SpinResult& spinResult, int reelIndex, int row) {
  return HitsCell(spinResult, {reelIndex, row});
}

void SlotMachine1039::AddJackpotSymbolHitCount(std::string_view id) {
  // The position is the grade, so SYMBOL_MAJOR counts under 1. Other ids give a negative index and
  // are ignored.
  constexpr std::array kIdsByGrade{SYMBOL_GRAND, SYMBOL_MAJOR, SYMBOL_MINOR, SYMBOL_MINI};
  if (int grade = LudraExtensions::IndexOf(kIdsByGrade, id); grade >= 0)
    ++jackpotSymbolHitCounts_[grade];
}

void SlotMachine1039::ClearJackpotSymbolHitCount() {
  jackpotSymbolHitCounts_ = {};
  // Empties the field and stops the sound it held, so the same sound is not stopped again on the
  // next reset.
  Stop(std::exchange(middleSymbolHitSound, {}));
}

void SlotMachine1039::PlayMiddleSymbolHitSound() {
  // The first count above zero is the best grade, as the counts run from grand to mini: 0, 2, 0, 1
  // picks grade 1. A full match plays nothing here, since it has its own sound.
  auto best = std::ranges::find_if(jackpotSymbolHitCounts_, [](int count) { return count > 0; });
  if (IsFullMatch() || best == jackpotSymbolHitCounts_.end()) return;
  middleSymbolHitSound = ItemAt(sfxMiddleSymbolHits, best - jackpotSymbolHitCounts_.begin());
  Play(middleSymbolHitSound);
}

// --- light and music

void SlotMachine1039::HitMachine(bool on) { machineLight->SetBool(ANIM_HIT, on); }
void SlotMachine1039::EmphasisMachine() { machineLight->SetTrigger(ANIM_EMPHASIS); }
void SlotMachine1039::LightOnMachine() { machineLight->SetTrigger(ANIM_LIGHT); }
void SlotMachine1039::WaitHitMachine() { machineLight->SetTrigger(ANIM_WAIT); }

void SlotMachine1039::ChangeBGMVol(float volume) {
  // Does nothing when LinkMusic gives no player.
  if (Ref<SoundPlayer> music = LinkMusic()) music->ChangeVolume(volume);
}

}  // namespace slots::s1039
