// What builds tension before and while the reels stop. None of it changes what is paid.
#include "slots/machines/1043/slot_machine_1043.h"
#include "slots/machines/common/common.h"

namespace slots::s1043 {

using enum SymbolVisualType;

namespace {

// These are the preset indexes passed to reelEffect; JudgeEffectSuccess tells the two effects
// apart by them.
constexpr int kPiggyPreset = 0, kSuperStackPreset = 1;
constexpr int kLastReel = kColumns - 1;

}  // namespace

// --- the super stack

bool SlotMachine1043::SuperStackInfo::CanAdd(std::string_view id) const {
  // Until a representative is known any id fits; afterwards it takes the same id or a wild. After
  // a wild and a seven, another seven or wild fits and a bell does not.
  return representativeID.empty() || id == SYMBOL_WILD || id == representativeID;
}

// A wild sets the flag and leaves the representative empty, so a stack that begins with wilds can
// still take its id from a later column.
void SlotMachine1043::SuperStackInfo::Add(const std::string& id) {
  if (!CanAdd(id)) return;
  ids.push_back(id);
  if (id == SYMBOL_WILD)
    HasWild = true;
  else
    representativeID = id;
}

// Wilds alone count as a stack of wilds. With nothing added the result is empty.
std::string_view SlotMachine1043::SuperStackInfo::SymbolID() const {
  return representativeID.empty() && HasWild ? SYMBOL_WILD : representativeID;
}

void SlotMachine1043::CheckSuperStackChance(const std::vector<int>& syms) {
  // The last column is left out because it decides the outcome: the scan tells whether there is a
  // chance, and that column whether it comes true.
  ScanSuperStack(syms, kColumns - 1);
}

void SlotMachine1043::ScanSuperStack(const std::vector<int>& syms, size_t columns) {
  // The old result is cleared before the size check, so a list that is too short ends with no
  // stack and no chance.
  superStackInfo.Clear();
  isSuperStackChance = false;
  if (std::ssize(syms) < kCells) return;
  auto ids = SlotMachineUtils::ConvertSymsToList(syms, kColumns, kRows);
  for (const std::vector<std::string>& column : std::span(ids).first(columns)) {
    // A column qualifies when its first id fills every row. The first mixed column ends the scan,
    // whatever comes after it.
    if (std::ranges::count(column, column[0]) < kRows) break;
    superStackInfo.Add(column[0]);
  }
  const SuperStackInfo& stack = superStackInfo;
  // Four full columns of SYMBOL_SEVEN make a chance. One wild column among those added rules it
  // out.
  isSuperStackChance = !stack.HasWild && stack.Count() >= 4 && stack.SymbolID() == SYMBOL_SEVEN;
  LogDebug("SuperStack count: {0} stackID: {1} hasWild: {2}", stack.Count(), stack.SymbolID(),
           stack.HasWild);
  // One matching symbol anywhere in the last column is enough; it need not be full. The result is
  // written for a chance alone, so it has meaning only while isSuperStackChance is true.
  if (isSuperStackChance)
    isSuperStackChanceSuccess = std::ranges::count(ids.back(), stack.SymbolID()) > 0;
}

// --- landing reels

int SlotMachine1043::GetTotalLinkSymbolCounts() const {
  int total = 0;
  for (int count : linkSymbolCounts_) total += count;
  return total;
}

// Acts as a reel begins to slow down, early enough to light the next one. On the reel before the
// last, a stack chance takes precedence over the piggy effect.
void SlotMachine1043::OnStateStartHandler(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  if (reelIndex == kLastReel - 1 && isSuperStackChance)
    ShowSuperStackChanceEffect(reelIndex);
  else
    CountingPiggySymbols(reelIndex, *reel);
}

// Reads the ids from the strip at the stop index, since the reel is still moving and its symbols
// are not yet the final ones. The count restarts at 0, so counting a reel again does not add up.
void SlotMachine1043::CountingPiggySymbols(int reelIndex, const BaseReel& reel) {
  int& count = linkSymbolCounts_.at(reelIndex) = 0;
  for (int row = 0; row < kRows; ++row)
    count += IsLinkSymbol(reel.reelStrip.GetID(reel.StopIndexOnReelStrip + row));
  // The count is stored before this return, so the last reel still enters the total. It has no
  // following reel to light, and nothing is lit when intervals are ignored.
  if (reelIndex == kLastReel || reelGroup->ignoreInterval) return;
  // The total runs over the reels counted so far. With a startCount of 6, counts of 2, 3 and 1 on
  // reels 0 to 2 light reel 3.
  if (GetTotalLinkSymbolCounts() < reelEffect->GetPreset(kPiggyPreset).startCount) return;
  Play(sfxReelEffect);
  reelEffectPiggyCoroutine_ = ShowReelEffect(kPiggyPreset, reelIndex + 1);
}

void SlotMachine1043::ShowSuperStackChanceEffect(int reelIndex) {
  if (reelGroup->ignoreInterval) return;
  isSuperStackLongSpinning = true;
  Play(sfxReelEffectStack);
  reelEffectSuperStackCoroutine_ = ShowReelEffect(kSuperStackPreset, reelIndex + 1);
}

RoutineHandle SlotMachine1043::ShowReelEffect(int preset, int reelIndex) {
  return reelEffect->ShowWithDuration(preset, reelIndex,
                                      reelEffect->GetPreset(preset).GetLevelDuration(0));
}

// At the end of the bounce the reel rests, so its symbols can be animated. The last reel prefers
// the collect sound when there is a collect pay, or when piggies appear on it as the link game
// starts.
void SlotMachine1043::OnStateEndHandler(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Bounce) return;
  if (reelIndex == kLastReel) slots::Stop(sfxGoodSignal);
  bool appeared = DetectPiggySymbols(reelIndex, *reel);
  DetectCollectSymbols(*reel);
  // Counted before the sound is chosen, because GetPiggyAppearSFX subtracts one: the first reel
  // with piggies plays entry 0, the second entry 1.
  if (appeared) ++appearedPiggyReelCount;
  if (reelIndex == kLastReel && (HasCollectPay() || (appeared && Info->IsLinkRespinStart)))
    Play(sfxCollectAppeared);
  else if (appeared)
    Play(GetPiggyAppearSFX(appearedPiggyReelCount));
}

Ref<SoundPlayer> SlotMachine1043::GetPiggyAppearSFX(int reelCount) const {
  return ItemAt(sfxPiggyAppearedArr, reelCount - 1);
}

// On the last reel piggies make an appearance only if LastReelCounts. Otherwise they go straight
// to resting loop 2, add nothing to appearedPiggyCount, and the result is false.
bool SlotMachine1043::DetectPiggySymbols(int reelIndex, const BaseReel& reel) {
  bool mayAppear = reelIndex < kLastReel || LastReelCounts();
  for (int row = 0; row < kRows; ++row) {
    Ref<Symbol> symbol = reel.GetMainSymbol(row);
    if (!symbol->isLink) continue;
    if (mayAppear) symbol->SetVisual(Etc1, 0);
    symbol->SetVisual(Etc2, 2);
  }
  int appeared = mayAppear ? GetLinkSymbolCount(reelIndex) : 0;
  appearedPiggyCount += appeared;
  return appeared > 0;
}

bool SlotMachine1043::DetectCollectSymbols(const BaseReel& reel) {
  // Without a piggy on the reels there is nothing to collect, so the collect symbols stay at rest.
  if (GetTotalLinkSymbolCounts() == 0) return false;
  bool found = false;
  for (int row = 0; row < kRows; ++row) {
    Ref<Symbol> symbol = reel.GetMainSymbol(row);
    if (!symbol->isExtra) continue;
    found = true;
    symbol->SetVisual(Etc1, 0);
    StartRoutine(PlayCollectEffect(symbol));
  }
  return found;
}

// Runs as a routine of its own for each symbol, so several effects can overlap. The pooled object
// is placed once and does not follow the symbol; it goes back to the pool after the duration.
Routine SlotMachine1043::PlayCollectEffect(Ref<Symbol> symbol) {
  Ref<SceneObject> effect = collectEffectPool_.Get();
  effect->SetPosition(symbol->object->Position());
  co_await Seconds(collectEffectDuration);
  collectEffectPool_.Return(effect);
}

// --- anticipation

void SlotMachine1043::ReelEffectAppear(int preset, int, Ref<BaseReel>) {
  // The music stays lowered until StopReelEffectCoroutines sets its volume back to 1.
  bgmBase->ChangeVolume(0.4f);
  if (preset == kPiggyPreset) StartLongSpin();
}

// A stack effect was decided by the scan of the symbols. A piggy effect succeeds with at least one
// piggy on its own reel, and on the last reel only if that reel counts.
bool SlotMachine1043::JudgeEffectSuccess(const ReelEffect::ActivatedEffect& effect) {
  int reel = effect.ReelIndex;
  bool isSuccess = effect.PresetIndex == kSuperStackPreset
                       ? isSuperStackChanceSuccess
                       : GetLinkSymbolCount(reel) >= 1 && (reel < kLastReel || LastReelCounts());
  if (isSuccess) Play(sfxReelEffectSuccess);
  return isSuccess;
}

void SlotMachine1043::StartLongSpin() {
  // A later reel's effect calls this again during the same long spin; the exchange keeps that from
  // starting a second loop.
  if (std::exchange(isLongSpinning, true)) return;
  dimLinkPanel->Show();
  StartRoutine(PlayPiggyLongSpin());
}

void SlotMachine1043::StopLongSpin() {
  // Clearing the flag is also what ends PlayPiggyLongSpin, at its next check after the wait.
  if (!std::exchange(isLongSpinning, false)) return;
  dimLinkPanel->Hide();
  ForEachLinkSymbol([](Symbol& piggy) { piggy.SetVisual(Etc2, 2); });
}

Routine SlotMachine1043::PlayPiggyLongSpin() {
  while (isLongSpinning) {
    for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
      ReelState state = reelGroup->GetReel(cell.reelIndex)->CurrentState;
      // Reels still in motion are passed over; a reel that lands later joins on a following pass.
      // CanLongSpin below leaves out piggies that already loop or have just begun to appear.
      if (state == ReelState::Spin || state == ReelState::Slowdown) continue;
      Ref<Symbol> symbol = SymbolIn(*reelGroup, cell);
      if (IsLinkSymbol(symbol->id) && PiggyOf(*symbol)->CanLongSpin()) symbol->SetVisual(Etc4, 0);
    }
    // The frame is compared because the loop must give up control at least once per pass;
    // otherwise nothing could clear isLongSpinning and it would not end.
    int64_t frame = Clock::Frame();
    co_await WaitForSeconds(spineLongSpinDurtaion);
    if (Clock::Frame() == frame) co_await NextFrame();  // a skipped wait takes no time
  }
}

void SlotMachine1043::StopReelEffectCoroutines() {
  slots::Stop(sfxReelEffect);
  slots::Stop(sfxReelEffectStack);
  bgmBase->ChangeVolume(1);
  reelEffectSuperStackCoroutine_.Stop();
  reelEffectPiggyCoroutine_.Stop();
}

// --- the good signal

bool SlotMachine1043::IsPromisingStack() const {
  // Sevens, wilds and bells need three stacked columns, the three B symbols need four, and other
  // ids do not qualify.
  std::string_view id = superStackInfo.SymbolID();
  if (id == SYMBOL_SEVEN || id == SYMBOL_WILD || id == SYMBOL_BELL)
    return superStackInfo.Count() >= 3;
  return (id == SYMBOL_B1 || id == SYMBOL_B2 || id == SYMBOL_B3) && superStackInfo.Count() >= 4;
}

bool SlotMachine1043::IsCollectBigwin() { return IsBigWin(Info->SpinResult.WinCoinsTotal); }

bool SlotMachine1043::HasGoodSignal() {
  bool isPromising =
      Info->IsLinkRespinStart || IsPromisingStack() || (HasCollectPay() && IsCollectBigwin());
  // The draw comes last, so it is made only when the result is promising and no frame piggy is
  // out.
  return isPromising && !isFramePiggyPlaying && DrawAtMost(goodSignalProbability);
}

bool SlotMachine1043::CanFakeGoodSignal() const {
  // Keeps a fake signal at least half an average interval away from the last appearance: with an
  // average of 20, more than 10 must have passed.
  return Clock::Game() > lastFrameAppearedTime_ + autoFramePiggyInterval.GetAverage() / 2 &&
         DrawAtMost(goodSignalProbability);
}

bool SlotMachine1043::GoodSignalForceStop() const {
  return Info->IsLinkRespinStart && linkSymbolCountInSyms_ >= forceStopLinkCount &&
         DrawAtMost(forceStopAfterLinkGoodSignalProbability);
}

Routine SlotMachine1043::PlayGoodSignal() {
  // Drawn once at the start and kept, because both the banner's timing and the forced stop after
  // it depend on the same answer.
  wasGoodSignalOpenedForce = GoodSignalForceStop();
  StopAutoFramePiggy();
  wasGoodSignalOpened = true;
  co_await WaitForSeconds(startDelay.GetRandom());

  Ref<PlayFramePiggy1043> first = leftFramePiggy, second = rightFramePiggy;
  // An even draw picks the side that appears first; the other side then gives the signal, and both
  // celebrate.
  if (!DrawAtMost(0.5f)) std::swap(first, second);
  first->Appear();
  co_await WaitForSeconds(piggyAppearDuration.GetRandom());
  second->GoodSignal();
  slots::Stop(bgmBase);
  Play(sfxGoodSignalPre);
  Play(sfxGoodSignal);
  co_await WaitForSeconds(piggyGoodSignalDuration);
  first->Win(piggyWinDelay);
  second->Win(piggyWinDelay);
  co_await WaitForSeconds(piggyWinDelay);

  co_await SpeedUpUnderBanner();
  // A forced signal drops the reel intervals and sets the speed for every group before it asks for
  // the stop.
  if (wasGoodSignalOpenedForce) {
    machineGroup.IgnoreInterval();
    machineGroup.ForEachGroupHelper(
        [this](ReelGroupHelper& reels) { reels.SetTimeRateAll(goodSignalReelSpeed); });
    Play(sfxGoodSignalForceStop);
    DisaptchForceStop();
    Shake();
  }
  lastFrameAppearedTime_ = Clock::Game();
}

// Raises the time rate from 1 to the target while the banner is open. The rate stays at the target
// when the banner hides.
Routine SlotMachine1043::SpeedUpUnderBanner() {
  bool isForced = wasGoodSignalOpenedForce;
  float duration = isForced ? goodSignalOpenDurationF : goodSignalOpenDuration;
  Play(sfxGoodSignalLight);
  goodSignal->Open();
  Tween::Value(this, 1.f, isForced ? goodSignalReelSpeedF : goodSignalReelSpeed, duration,
               [this](float rate) { reelGroupHelper->SetTimeRateAll(rate); })
      .SetEase(isForced ? goodSignalReelSpeedCurveF : goodSignalReelSpeedCurve);
  co_await WaitForSeconds(duration);
  goodSignal->Hide();
}

void SlotMachine1043::Shake() {
  // A shake still running is ended first, so two of them do not move the same transform.
  Tween::KillOf(shakeTransform, true);
  Tween::ShakePosition(shakeTransform, shakeDuration, shakeStrength, shakeVibrato, shakeRandomness)
      .SetEase(Ease::OutQuint)
      .SetDelay(shakeDelay);
}

Routine SlotMachine1043::PlayFakeGoodSignal() {
  StopAutoFramePiggy();
  co_await WaitForSeconds(startDelay.GetRandom());
  PeekOut();
  co_await WaitForSeconds(piggyFakeAppearDuration.GetRandom());
  lastFrameAppearedTime_ = Clock::Game();
}

// --- frame piggies that show up by themselves

void SlotMachine1043::PeekOut() {
  Ref<PlayFramePiggy1043> piggy = DrawAtMost(0.5f) ? leftFramePiggy : rightFramePiggy;
  piggy->FakeAppear(piggyAppearDuration.GetRandom());
}

void SlotMachine1043::PlayAutoFramePiggy() {
  // The check keeps a single loop alive however often this is called.
  if (!coroutineAutoPlay_.IsRunning()) coroutineAutoPlay_ = StartRoutine(AutoPlayCoroutine());
}

Routine SlotMachine1043::AutoPlayCoroutine() {
  for (;;) {
    co_await Seconds(autoFramePiggyInterval.GetRandom());
    // When the interval ends, the loop checks every 0.2 seconds until the machine is idle or
    // spinning, so no piggy peeks out during the other states.
    while (CurrentState != SlotMachineState::IDLE && !machineGroup.IsSpinning())
      co_await Seconds(0.2);
    if (CurrentReelMode != ReelMode::LinkRespin) StartRoutine(AutoAppearCoroutie());
  }
}

// The flag holds back HasGoodSignal while the piggy is out. AutoPlayCoroutine does not wait for
// this routine, so its next interval already runs meanwhile.
Routine SlotMachine1043::AutoAppearCoroutie() {
  isFramePiggyPlaying = true;
  lastFrameAppearedTime_ = Clock::Game();
  PeekOut();
  co_await Seconds(autoFramePiggyDuration);
  isFramePiggyPlaying = false;
}

}  // namespace slots::s1043
