// The set-up and the base game. The way into and out of the link game is in link_states_1061.cpp.
#include "slots/machines/1061/slot_machine_1061.h"

#include "engine/animation/skeleton.h"
#include "engine/text/format.h"
#include "slots/framework/reels/effects/signal_effect.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/machines/1061/link_feature_1061.h"
#include "slots/machines/1061/link_symbol_manager_1061.h"
#include "slots/machines/1061/pots_1061.h"
#include "slots/machines/common/common.h"

namespace slots::s1061 {

FIELDS(SlotMachine1061, normalFeature, linkFeature, potTrail, potProgress, machineBG, animatorBG,
       superBonusUI, spinPanel, pandaSpine, normalJakcpotHUD, feed, linkSymbolManager, appearTime,
       jackpotTextAnimTime, introAnimTime, linkResultCoinIntervalTime, pandaHitDelayTime,
       pandaBigHitDelayTime, linkWinCoinTime, potTrailDelayTime, dimmedSymbolData, normalBGM,
       linkBGM_Blue, linkBGM_Purple, linkBGM_Red, linkBGM_Mix, linkBGM_Super)
METHODS(SlotMachine1061, OnHitPotPanda, OnLinkScatterAction)

// --- set-up

void SlotMachine1061::PostInitialize(const EnterData& enterData) {
  // The order matters: the link symbols, pots and trails all receive extraInfo, so it is fetched
  // and initialised first. The bet handlers are attached before the current bet is dispatched, and
  // the bet handler already needs the link symbol manager set up.
  extraInfo = GetComponent<ExtraInfo1061>();
  extraInfo->Initialize();
  linkSymbolManager->Initialize(enterData.direct_pays.value_or(DirectPayData()), extraInfo, Info);
  potProgress->Initialize(extraInfo);
  potTrail->Initialize(extraInfo);
  OnTotalBetChange.Add(this, &SlotMachine1061::OnTotalBetChangeHandler);
  OnAverageBetChange.Add(this, &SlotMachine1061::OnAverageBetChangeHandler);
  DispatchChangeTotalBet(Info->CurrentTotalBet());
  Base::PostInitialize(enterData);
}

void SlotMachine1061::ReelStripJumpToStartIndex(const EnterData& enterData) {
  LogDebug("ReelStripJumpToStartIndex");
  Base::ReelStripJumpToStartIndex(enterData);
  InitializeRegularReels();
}

void SlotMachine1061::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<LinkStartPopup1061>(*this, LINK_START_POPUP);
  CacheOwnPopup<LinkResultPopup1061>(*this, LINK_RESULT_POPUP);
  CacheOwnPopup<JackpotPopup1061>(*this, JACKPOT_POPUP);
}

// Prepares the screen before the base enters. The average bet is applied only for a super link.
// The jackpots are cached before SetEnterLink because DispatchChangeJackpotCoins ignores
// everything once the reels are in link mode, and the cache would then stay empty for a resumed
// game.
Routine SlotMachine1061::EnterState() {
  linkFeature->InitializeEnter(extraInfo, linkSymbolManager);
  if (extraInfo->IsSuperLink()) SetAverageBet(extraInfo->AverageBet);
  LoadSymbols();
  SetCachedJackpot();
  co_await SetEnterLink();
  superBonusUI->Initialize(extraInfo->SuperBonusLevel, extraInfo->IsSuperLink());
  reelGroup->OnStateEnd.Add(this, &SlotMachine1061::OnReelStateEnd);
  co_await Base::EnterState();
}

// Swaps the base game's objects for those of the link game or back. Other modes change nothing, so
// the last of the two stays on screen.
void SlotMachine1061::OnReelModeChanged(ReelMode mode) {
  if (mode != ReelMode::Regular && mode != ReelMode::LinkRespin) return;
  bool isRegular = mode == ReelMode::Regular;
  spinPanel->SetActive(isRegular);
  dimmedSymbolData.SetEnable(isRegular);
  linkSymbolManager->UpdateReelGroup();
  normalFeature->SetActive(isRegular);
  linkFeature->object->SetActive(!isRegular);
  if (isRegular) OnIdlePanda();
}

// --- jackpots and bets

void SlotMachine1061::DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots, bool reset) {
  // Freezes the cache during the link game, so its jackpots keep the values they had when it
  // began.
  if (IsLinkMode()) return;
  std::vector<int64_t> raised = extraInfo->GetJackpotList(static_cast<int>(jackpots.size()));
  // Takes the larger value at each position: {500, 90} with incoming {450, 100} gives {500, 100}.
  // The list from extraInfo must not be longer than the incoming one, as both are indexed by its
  // size.
  for (size_t i = 0; i < raised.size(); ++i) raised[i] = std::max(raised[i], jackpots[i]);
  cachedJackpotCoins = raised;
  LogDebug("** DispatchJackpot : {0}", LudraExtensions::ToEachString(raised, ", "));
  Base::DispatchChangeJackpotCoins(raised, reset);
}

void SlotMachine1061::SetCachedJackpot() {
  DispatchChangeJackpotCoins(Info->GetSuggestJackpotCoins());
}

// A value of 0 means that none was given, and the cached one for the grade is used. A given value
// wins. If the grade lies outside the cache, the result stays 0; a negative index turns huge in
// the cast and fails the same check.
int64_t SlotMachine1061::GetCachedJackpotCoins(int jackpotGrade, int64_t jackpotValue) const {
  auto at = static_cast<size_t>(JackpotIndex(jackpotGrade));
  return jackpotValue == 0 && at < cachedJackpotCoins.size() ? cachedJackpotCoins[at]
                                                             : jackpotValue;
}

void SlotMachine1061::OnJackpotHUD(bool isLink) {
  normalJakcpotHUD->object->SetActive(!isLink);
  if (!isLink) normalJakcpotHUD->UpdateItems(true, false);
}

void SlotMachine1061::OnTotalBetChangeHandler(int64_t totalBet) {
  OnIdlePanda();
  linkSymbolManager->TotalBetChangeUpdateInfo(totalBet);
  // The stored index starts at -1, so the first bet counts as a change. Later the winning lines
  // stop only when the index moves, while the link symbols are updated on every call.
  if (std::exchange(currentTotalBetIndex, Info->TotalBetIndex) != Info->TotalBetIndex)
    StopRepeatWinningLines(true);
}

void SlotMachine1061::OnAverageBetChangeHandler(std::optional<int64_t> averageBet) {
  // An empty average bet leaves the link symbols at the values they last had.
  if (averageBet) linkSymbolManager->TotalBetChangeUpdateInfo(averageBet);
}

void SlotMachine1061::OnTotalBetRequestMap(int betIndex) {
  // An index outside the bet table is dropped without a request.
  if (betIndex >= 0 && betIndex < Info->GetTotalBetCount())
    DispatchTotalBetRequest(Info->GetTotalBet(betIndex));
}

// --- the base game's reels. They make their symbols only when they first show: a resumed link game
// brings its own strips.

void SlotMachine1061::InitializeRegularReels() {
  // The spin that starts a link game still counts as the base game here; only the spins after it
  // skip the set-up.
  if (IsWithinLinkGame()) return;
  InitializeEachReel(*reelGroup);
  // Old substitutes go first, then each link symbol gets loopVisual in place of Idle. Only after
  // that are all symbols set to Idle, so the link symbols come up looping and the others at rest.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup, true))
    if (symbol->isLink) symbol->AddSubstituteVisual({SymbolVisualType::Idle}, {loopVisual});
  ReelGroupHelper(reelGroup).SetVisualAllSymbols(SymbolVisualType::Idle);
}

void SlotMachine1061::InitializeLinkSymbol() {
  for (int index = 0; index < reelGroup->Column(); ++index) {
    Ref<BaseReel> reel = reelGroup->GetReel(index);
    for (const Ref<Symbol>& symbol : reel->symbols)
      linkSymbolManager->OnSymbolAdded(index, reel, symbol, 0);
  }
}

void SlotMachine1061::UpdateMainReelStrips() {
  // The new strips must be in place before the jump, which picks positions on them.
  feed->Feed(Info->GetReels());
  JumpStripsAtRandom(*reelGroup, 1);
}

void SlotMachine1061::ConvertReelStrip() {
  LogDebug("ConvertReelStrip");
  for (BaseReel& reel : reelGroup->Reels()) ReplaceWithOrdinarySymbols(reel.reelStrip, 21, 39);
}

std::vector<std::string> SlotMachine1061::GetCurrentSymbolList() {
  return VisibleSymbolIds(*reelGroup, true);
}

void SlotMachine1061::OnReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  // Slowdown ending is the moment of landing. Each link symbol then gets a routine of its own, so
  // several appear side by side.
  if (state != ReelState::Slowdown) return;
  for (const Ref<Symbol>& symbol : MainSymbols(*reel))
    if (symbol->isLink) StartRoutine(SetVisualAppear(reel, symbol));
}

Routine SlotMachine1061::SetVisualAppear(Ref<BaseReel> reel, Ref<Symbol> symbol) {
  symbol->SetVisual(appearVisual);
  // The appear visual holds for at least appearTime, and longer while the reel is still busy.
  co_await WaitForSeconds(appearTime);
  co_await While([&] { return reel->IsBusy(); });
  // After a quick next spin the symbol is back in the pool.
  if (LudraExtensions::Contains(reel->symbols, symbol)) symbol->SetVisual(loopVisual);
}

// --- a spin

Routine SlotMachine1061::IdleState() {
  if (Info->IsLinkRespin) {
    if (!IsLinkMode()) co_await SetEnterLink();  // no answer has announced its start
    // The base idle state may not begin until the link feature has finished setting up.
    co_await Until([this] { return linkFeature->IsInitializeEnd(); });
  }
  co_await Base::IdleState();
}

Routine SlotMachine1061::SpinStartState() {
  if (IsLinkMode())
    co_await linkFeature->SpinStart();
  else
    OnIdlePanda();
  co_await Base::SpinStartState();
}

void SlotMachine1061::StopSpin(const SpinData& spinData) {
  // The base takes in the spin's data first; extraInfo is updated after it.
  Base::StopSpin(spinData);
  extraInfo->OnUpdateInfo();
}

Routine SlotMachine1061::WaitForSpinSignalEffect() {
  if (CurrentReelMode != ReelMode::Regular || !SignalEffect) co_return;
  // With two or more pots the mixed signal replaces the base's choice; with none or one the base
  // decides.
  if (extraInfo->PotCount() < 2) co_return co_await Base::WaitForSpinSignalEffect();
  constexpr auto kSpin = slots::SignalEffect::SignalPosition::Spin;
  SignalEffect->ForcePlayOnce(kSpin, SIGNAL_NAME_POT_MIX);
  co_await SignalEffect->Play(kSpin, std::string(SIGNAL_NAME_POT_MIX));
}

Routine SlotMachine1061::SpinPreStopState() {
  // Not a coroutine: the link feature is told at the moment of the call, before the base routine
  // is awaited. SpinStopState works the same way.
  if (IsLinkMode()) linkFeature->SpinPreStop();
  return Base::SpinPreStopState();
}

Routine SlotMachine1061::SpinStopState() {
  if (IsLinkMode()) linkFeature->SpinStop();
  return Base::SpinStopState();
}

Routine SlotMachine1061::SpinEndState() {
  // Only the routine for the current mode is created, and it finishes before the base ends the
  // spin.
  Routine own = IsLinkMode() ? linkFeature->SpinEnd() : OnPotTrail();
  co_await std::move(own);
  co_await Base::SpinEndState();
}

Routine SlotMachine1061::OnPotTrail() {
  bool hasLinkSymbol = false;
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) {
    if (symbol->isLink) potTrail->OnPotTrail(symbol);
    hasLinkSymbol |= symbol->isLink;
  }
  // The flights are not awaited. A fixed pause is added only when nothing was won; with a win the
  // base goes on at once and the trails run alongside.
  if (hasLinkSymbol && Info->TotalWinCoins == 0) co_await WaitForSeconds(potTrailDelayTime);
}

Routine SlotMachine1061::HitNormalState() {
  // Started on its own, so the panda's delay does not hold up the win presentation.
  StartRoutine(OnHitPanda(false));
  return Base::HitNormalState();
}

Routine SlotMachine1061::HitBigwinState() {
  StartRoutine(OnHitPanda(true));
  return Base::HitBigwinState();
}

// --- the panda

void SlotMachine1061::OnIdlePanda() {
  // Hit animations are set to loop, so they are replaced at once. Anything else, including a pot
  // hit, which is in neither list, has the idle queued behind it.
  std::string_view idle = *DrawOne(PANDA_IDLE);
  Ref<TrackEntry> now = pandaSpine->Current();
  if (now && (LudraExtensions::Contains(PANDA_HIT, now->animation) ||
              LudraExtensions::Contains(PANDA_BIG_HIT, now->animation)))
    pandaSpine->SetAnimation(0, idle, true);
  else
    pandaSpine->AddAnimation(0, idle, true);
}

void SlotMachine1061::OnHitPotPanda() {
  int pots = extraInfo->PotCount();
  if (pots == 0) return;
  // RandomInt gives 0 or 1, so two pots lead to index 2 or 3, which is hit_pot3 or hit_pot4. The
  // table ends at three pots; a higher count would run past it.
  int index = RandomInt(0, 2) + 2 * pots - 2;
  LogDebug("**pothitcount : {0} , randomindex : {1}", pots, index);
  pandaSpine->SetAnimation(0, PANDA_HIT_POT[index], true);
}

Routine SlotMachine1061::OnHitPanda(bool isBigWin) {
  // Drawn before the delay; the view points into a static table and stays valid across it.
  std::string_view animation = *DrawOne(isBigWin ? PANDA_BIG_HIT : PANDA_HIT);
  co_await WaitForSeconds(isBigWin ? pandaBigHitDelayTime : pandaHitDelayTime);
  pandaSpine->SetAnimation(0, animation, true);
}

}  // namespace slots::s1061
