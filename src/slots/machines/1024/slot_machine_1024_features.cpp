// The wild splash and the bingo game. Both end with the framework's choice of the next state, since
// the scatter still stands.
#include "engine/ui/camera.h"
#include "engine/ui/particle_system.h"
#include "slots/machines/1024/link_feature_1024.h"
#include "slots/machines/1024/slot_machine_1024.h"
#include "slots/machines/common/common.h"

namespace slots::s1024 {

using Visual = SymbolVisualType;

// Both sets of reels fade over this time and the states wait just as long, so nothing is switched
// off while it can still be seen.
constexpr float kCrossFadeTime = 0.5f;
constexpr int kBingoFeature = 2;  // of the win that has its multiplier

// --- wilds

Routine SlotMachine1024::WildSplashState() {
  std::vector<SymbolPosition> wilds = SlotMachineUtils::ConvertBinaryPosAsSymbolPos(
      reelGroup->Column(), reelGroup->Row(), SpinExtras(*Info).At(EXTRA_INDEX_WILD_SPLASH));
  // The scatter reel is left out. Each reel starts wildAppearTime after the one before without
  // waiting for it to finish, so their peeks overlap.
  for (int column = 0; column < SCATTER_REEL_INDEX; ++column) {
    StartRoutine(ShowWildByReel(column, wilds));
    co_await Seconds(wildAppearTime);
  }
  // The reels' routines are not awaited, so this wait has to outlast the last one. With the
  // defaults that one takes at most 1 + 0.5 + 0.5 = 2 seconds, while the loop's last wait and this
  // one give 0.5 + 2 = 2.5. If it were too short, the win would be shown before its wilds are in
  // the reel.
  co_await Seconds(wildEndDelayTime);

  wildDimdPanel->SetActive(false);
  // Runs beside the counting of the win, so the lines light up while the coins go up.
  hitSymbolsCoroutine = StartRoutine(ShowWildFeatureWiningLines());
  co_await HitFeatureWin(*this);
  co_await Seconds(wildShowingDelayTime);
  mouseSpine->FeatureEnd(CurrentReelMode);
  co_await Seconds(featureEndDelayTime);
  NextState(Base::GetStateBeforeEnd());
}

// A wild peeks out of every cell; those that the server has chosen stay.
Routine SlotMachine1024::ShowWildByReel(int reelIndex, std::vector<SymbolPosition> wilds) {
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  std::vector<int> realRows;
  float longest = 0;
  for (int row = 0; row < reel->mainSymbolsLength; ++row) {
    // A cell that is already wild neither peeks nor changes.
    if (reel->GetMainSymbol(row)->id == wildSymbolID) continue;
    float delay = RandomFloat(0, 1);
    longest = std::max(longest, delay);
    bool isReal = LudraExtensions::Contains(wilds, SymbolPosition{reelIndex, row});
    StartRoutine(ShowWildRandomTiming(delay, reel, row, isReal));
    if (isReal) realRows.push_back(row);
  }
  // Waits for the latest peek to end. Delays of 0.2, 0.9 and 0.5 with an appear time of 0.5 give
  // 1.4 seconds, by which time the wilds that do not stay are due to go.
  co_await Seconds(longest + wildAppearTime);
  if (!realRows.empty()) Play(wildAppearSound);
  for (int row : realRows) reel->GetMainSymbol(row, true)->SetVisual(Visual::Etc1);
  co_await Seconds(wildShowingDelayTime);
  // The sticky wilds only lie over the cells. The chosen ones have to become symbols of the reel
  // itself, or the old symbols would be back once the sticky ones are removed.
  for (int row : realRows) reel->ChangeMainSymbol(row, wildSymbolID);
  reel->RemoveAllStickySymbols();
}

Routine SlotMachine1024::ShowWildRandomTiming(float delay, Ref<BaseReel> reel, int row,
                                              bool isReal) {
  co_await Seconds(delay);
  Play(wildPeekSound);
  reel->AddStickyMainSymbol(row, wildSymbolID)->SetVisual(Visual::Etc2);
  // A chosen wild stays as a sticky symbol, and ShowWildByReel later turns it into a real one.
  if (isReal) co_return;
  co_await Seconds(wildAppearTime);
  reel->RemoveStickyMainSymbol(row);
}

Routine SlotMachine1024::ShowWildFeatureWiningLines() {
  constexpr PaylineIgnoreType kLineWins = PaylineIgnoreType::Normal;
  // The check, the first showing and the repeat all get the same ignore type, so they agree on
  // which wins to draw. If none are left, nothing is started.
  if (!IsValidPaylineExceptIgnoreType(kLineWins)) co_return;
  HitAllLines(*MainMachine(), 0, Info->SpinResult, kLineWins, 0);
  co_await Seconds(hitAnimationTime);
  StartRepeatWinningLines(Info->SpinResult, repeatWinningLines, kLineWins);
}

// --- bingo

Routine SlotMachine1024::BingoStateStart() {
  // Both sums belong to one bingo game and must not carry over into the next.
  bingoTotalWinCoin_ = freespinTotalCoin_ = 0;
  DispatchWinCoins(0, 0, WinGrade::None, true);
  co_await Seconds(linkStartDelayTime);
  SetActiveUI(false, GameUIType::Side, true);
  co_await ZoomIn();
  Stop(CurrentBgm());
  particleCoin->Play();
  co_await Seconds(particlePullTime);

  // Only starts the tween. The feature is set up while the camera moves back.
  ZoomCamera(cameraZoomOutValue, cameraZoomOutEase);
  // Has to come before Initialize, which is handed the multiplier.
  SetMultiplayCount();
  linkFeature->Initialize(Info, VisibleSymbolIds(*reelGroup),
                          std::bind_front(&SlotMachine1024::OnDispatchWinCoinBingoCoin, this),
                          bingoMultiCount_);
  // Faded out in no time while the object is still off, so that it comes in with the cross-fade
  // and does not flash up.
  linkFeature->FadeReelChange(0, 0);
  co_await Seconds(linkInitializeTime);
  FadeReels(*reelGroup, 0, kCrossFadeTime);
  linkFeature->object->SetActive(true);
  linkFeature->RestoreFadeObject();
  co_await Seconds(kCrossFadeTime);

  reelGroup->object->SetActive(false);
  linkFeature->SetupScatterReel();
  co_await linkFeature->SetCoinSymbolStart();
  SetAllSymbolDimd();
  Play(bgmLink);
  co_await Seconds(linkInitializeTime);
  co_await linkFeature->Play();
  NextState(BINGO_STATE_END);
}

Routine SlotMachine1024::BingoStateEnd() {
  DispatchUseSpinUI(false);
  // The multiplied win is settled while the bingo reels still show; only then does the camera
  // close in for the way back.
  co_await FeatureAllWinMultiplay();
  linkFeature->MultiplyAnimatorEnd();
  co_await Seconds(linkWinTime);
  SetActiveUI(true, GameUIType::Side, true);
  co_await ZoomIn();
  particleCoin->Play();
  Stop(bgmLink);
  co_await Seconds(particlePullTime);

  ZoomCamera(cameraZoomOutValue, cameraZoomOutEase);
  reelGroup->object->SetActive(true);
  FadeReels(*reelGroup, 1, kCrossFadeTime);
  linkFeature->FadeReelChange(0, kCrossFadeTime);
  co_await Seconds(kCrossFadeTime);

  linkFeature->ResetSymbol();
  linkFeature->object->SetActive(false);
  // The substitutes from SetAllSymbolDimd are global, so they have to go before the symbols are
  // set to idle. Otherwise Idle would still turn into Disable on the main reels.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  reelGroupHelper->SetVisualAllSymbols(Visual::Idle);
  mouseSpine->FeatureEnd(CurrentReelMode);
  co_await Seconds(featureEndDelayTime);
  Play(CurrentBgm());
  NextState(Base::GetStateBeforeEnd());
}

Routine SlotMachine1024::ZoomIn() {
  ZoomCamera(cameraZoomInValue, cameraZoomInEase);
  Play(linkIntroSound);
  // As long as the tween that ZoomCamera has started, so the caller goes on when the camera has
  // arrived.
  co_await Seconds(cameraZoomTime);
}

void SlotMachine1024::ZoomCamera(float size, Ease ease) {
  Tween::To(mainCamera, &Camera::orthographicSize, size, cameraZoomTime).SetEase(ease);
}

// Without a bingo win the count stays 0, and with one it is at least 1. FeatureAllWinMultiplay
// adds coins only from 2 upwards.
void SlotMachine1024::SetMultiplayCount() {
  bingoMultiCount_ = 0;
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins())
    if (win.feature == kBingoFeature) bingoMultiCount_ = std::max(win.multiply, 1);
}

// Darkens all symbols of the pool but the coin, both at rest and on appearing, by showing their
// Disable visual instead. This holds until BingoStateEnd removes the substitutes.
void SlotMachine1024::SetAllSymbolDimd() {
  for (const std::string& id : linkFeatureSymbolPool->GetAllID())
    if (id != coinSymbolID)
      for (Visual look : {Visual::Idle, Visual::Appear})
        Symbol::AddSubstituteVisualAtGlobal(id, {look, 0}, {Visual::Disable, 0});
  linkFeature->SetAllSymbolReset();
}

void SlotMachine1024::OnDispatchWinCoinBingoCoin(int64_t winCoin, int64_t totalWinCoin,
                                                 float duration) {
  // The feature's count so far plus what the total holds besides the feature. With a total of 900,
  // of which 600 come from the feature, and 200 counted so far, 500 are shown. Set before
  // AddToFeatureWin, which reads it.
  bingoTotalWinCoin_ = totalWinCoin + Info->TotalWinCoins - Info->SpinResult.WinCoinsFeature;
  AddToFeatureWin(winCoin, duration, WinGrade::None);
  LogDebug("OnDispatchWinCoin = {0} / {1}", bingoTotalWinCoin_, freespinTotalCoin_);
}

// In free spins the current win counts on, and the total waits for the end.
void SlotMachine1024::AddToFeatureWin(int64_t coins, float duration, WinGrade grade) {
  freespinTotalCoin_ += coins;
  if (IsFree())
    DispatchWinCoins(freespinTotalCoin_, duration, grade, false);
  else
    CountWins(coins, bingoTotalWinCoin_, duration, grade);
}

Routine SlotMachine1024::FeatureAllWinMultiplay() {
  int64_t win = Info->SpinResult.WinCoinsFeature;
  WinGrade grade = GetWinGrade(win);
  co_await Seconds(winCoinDuration);
  // With 0 or 1 there is nothing to add, and the test also keeps the division below from dividing
  // by zero.
  if (bingoMultiCount_ >= 2) {
    co_await linkFeature->BingoResultPopup();
    // The feature's win already includes the multiplier, so only the difference is added. A win of
    // 600 at three times was 200 before, which leaves 400 to add.
    int64_t added = win - win / bingoMultiCount_;
    bingoTotalWinCoin_ += added;
    AddToFeatureWin(added, winCoinDuration, grade);
    LogDebug("FeatureAllWinMultiplay : currentAddCoin {0}/ bingoTotalCoin {1}", added,
             bingoTotalWinCoin_);
    bingoResultLineTrailParticle->SetActive(true);
    co_await Seconds(winCoinDuration + 0.5f);
    bingoResultLineTrailParticle->SetActive(false);
  }
  // AddToFeatureWin held the total back during free spins, so it is brought up to date here.
  if (IsFree()) DispatchTotalWinCoins(bingoTotalWinCoin_, winCoinDuration);
  LogDebug(
      "winGrade {0} / winCoins {1} / totalWinCoins {2} / multicount {3} / bingoTotalWinCoin {4}",
      grade, win, IsFree() ? Info->TotalWinCoins : win, bingoMultiCount_, bingoTotalWinCoin_);

  // In free spins the current win is the feature's alone, otherwise it is the whole total.
  int64_t shown = IsFree() ? win : bingoTotalWinCoin_;
  skipResult = false;  // a skip so far was meant for what came before
  if (IsBigWin(grade))
    co_await HitBigwin(grade, shown, bingoTotalWinCoin_, !IsFree(), false);
  else
    co_await HitNormal(grade, shown, bingoTotalWinCoin_, !IsFree(), false);
}

}  // namespace slots::s1024
