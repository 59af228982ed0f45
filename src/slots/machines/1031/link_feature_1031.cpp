/*
 * Plays the link feature from the coin records: it sets up the board, closes up the first row,
 * draws the chain, runs the respins and pays the result. Initialize comes first, and
 * SkullRespinChange(true) has to fill the respin counter before Play, which would otherwise stop
 * after its first pass. Each pass of Play waits for the reels, locks what has landed and starts
 * the next spin. spinOrder_ holds the open cells: Spin shortens it before the reels turn, and Play
 * compares its size to learn whether a coin landed. The locked cells live in the coin manager and
 * decide which coins grow and pay.
 */
#include "slots/machines/1031/link_feature_1031.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/description.h"
#include "slots/framework/reels/effects/curve_movement.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/machines/1031/chain_controller_1031.h"
#include "slots/machines/1031/lightning_line_1031.h"
#include "slots/machines/common/common.h"

namespace slots::s1031 {

using Visual = SymbolVisualType;

FIELDS(LinkFeature1031, reelGroup, coinSymbolID, stickyRoots, coinMoveEase, jackpotMoveTarget,
       jackpotProgress, lastReelAcc, startDelayTime, spinDelayTime, updateRespinDelayTime,
       updateRespinResetTime, jackpotCoinChangeTime, coinHitTimeBeforeLocking,
       coinMoveStartDelayTime, coinSymbolMoveTime, coinScaleInTime, coinScaleOutTime,
       coinScaleValue, coinScaleInterval, skull, skullSpine, skullChangeTime, skullSpineChangeTime,
       skullNumberObject, skullRespinAnimator, lightningLine, winCoinDuration, dimdTextColor,
       jackpotHUD, jackpotPopup, jackpotTime, jackpotCoinDuration, jackpotText,
       jackpotPopupCloseTime, jackpotPopupCloseDelayTime, jackpotPopupStartDelayTime,
       jackpotDelayTime, jackpotTextStartDelayTime, jackpotTextMoveTime, jackpotTextEndDelayTime,
       shakeObjList, shakeDuration, shakeStrength, shakeVibrato, shakeRandomness, frameRoots,
       zoomInValue, zoomInEase, zoomOutValue, zoomOutEase, zoomInTime, zoomOutTime, movePosY,
       linkFocusBGM, coinAppearSound, coinLastAppearSound, jackpotPopupSound, jackpotParticle,
       coinMoveSound, lockingAppearSound, lockingLightningSound, respinSound, skullLaughSound,
       resultParticleSound, resultWinCoinSound, linkLastAccSound)

void ZoomFrame(const std::vector<Ref<SceneObject>>& roots, float scale, std::optional<float> y,
               float time, Ease ease) {
  for (Ref<SceneObject> root : roots) {
    Tween::Scale(root, scale, time).SetEase(ease);
    (y ? Tween::MoveY(root, *y, time) : Tween::Move(root, {}, time)).SetEase(ease);
  }
}

void LinkFeature1031::OnCreated() {
  chainController_ = GetComponent<ChainController1031>();
  // A landed coin becomes sticky as soon as its bounce starts, not when the reel has come to rest.
  reelGroup->OnStateStart.Add(this, [this](int cell, ReelState state, Ref<BaseReel>) {
    if (state == ReelState::Bounce) SetStickyCoinSymbol(cell);
  });
  reelGroup->OnStateEnd.Add(this, &LinkFeature1031::OnReelStateEnd);
}

// The board is only touched once Initialize has supplied a coin manager. The callback is dropped,
// so Initialize has to set it again before anything is paid.
void LinkFeature1031::OnDisabled() {
  if (coinManager_) RemoveBoardStickies(*reelGroup);
  onDispatchWinCoin_ = nullptr;
}

void LinkFeature1031::Describe(Description& out) {
  if (!coinManager_) return;
  out.Line(Format("Respins left: {0}. The cells in the chain are marked #:", respinCount_));
  Description::Rows rows(kRows);
  for (int cell = 0; cell < kCells; ++cell)
    rows[cell / kColumns].push_back(LudraExtensions::Contains(Locks(), cell) ? "#" : ".");
  out.Grid(rows);
}

// --- the board

void LinkFeature1031::Initialize(Held<CoinManager1031> coinManager,
                                 const std::vector<std::string>& startSymbolIds,
                                 OnWinCoin onDispatchWinCoin) {
  coinManager_ = coinManager;
  onDispatchWinCoin_ = std::move(onDispatchWinCoin);
  respinCount_ = currentRespinCount_ = 0;
  spinOrder_ = SPIN_ORDERS;
  FeedBoard(*reelGroup);
  CoinManager1031::SetReelStripInitialize(*reelGroup);
  ShowOnBoard(*reelGroup, startSymbolIds, {coinSymbolID});
  // The open cells lose the final cell of the coin, but the text goes to the cell where it still
  // stands. A cell that is out of range or met twice is not found in the list and is passed over.
  for (const CoinInfo& coin : coinManager->GetCoinInfoList(0))
    if (std::erase(spinOrder_, coin.CoinPos) > 0)
      SymbolAt(coinManager->CellBeforeSlide(coin.CoinPos))->SetValue(coin.CoinValueString);
  // Comes after the values are set, because StickCoin copies the text of the symbol below.
  for (int cell = 0; cell < kCells; ++cell) SetStickyCoinSymbol(cell);
  for (const CoinInfo& coin : JackpotCoins())
    jackpotHUD->SetCoins(coin.JackpotKind, coin.CoinValue);
  lightningLine->HideLightning();
}

std::vector<CoinInfo> LinkFeature1031::JackpotCoins() const {
  std::vector<CoinInfo> coins = coinManager_->GetJackpotCoinInfoList();
  // The kind is used as an index into jackpotPopup, so kinds without a popup are left out here.
  std::erase_if(coins, [this](const CoinInfo& coin) {
    return coin.JackpotKind < 0 || coin.JackpotKind >= std::ssize(jackpotPopup);
  });
  return coins;
}

// A sticky coin for the cell takes the place and the value of a reel's symbol, which hides.
Ref<Symbol> LinkFeature1031::StickCoin(int cell, Symbol& source) {
  // The value has to be read here, before the source is blanked below. The root is picked by row,
  // counted from the top.
  Ref<Symbol> sticky = StickWithValue(*reelGroup->GetReel(cell), 0, coinSymbolID, source.Value(),
                                      stickyRoots.at(cell / kColumns));
  Vec3 place = source.object->Position();
  // Keeps its own depth and takes only x and y from the source, which for a sliding coin stands on
  // another reel.
  sticky->object->SetPosition({place.x, place.y, sticky->object->Position().z});
  source.SetVisual(Visual::Etc2);
  // LockOn later sets reel symbols to Idle; the substitute ties that look to the one set here.
  source.AddSubstituteVisual({Visual::Idle, 0}, {Visual::Etc2, 0});
  source.SetValue("");
  return sticky;
}

void LinkFeature1031::SetStickyCoinSymbol(int cell) {
  Ref<BaseReel> reel = reelGroup->GetReel(cell);
  Ref<Symbol> landed = reel->GetMainSymbol(0);
  // Sliding coins are left to SlideCoin, which sticks them to the target reel. The check for a
  // sticky symbol keeps a cell from getting a second one.
  if (coinManager_->SlidesAway(cell) || reel->IsStickyMainSymbol(0) || landed->id != coinSymbolID)
    return;
  StartRoutine(FollowBounce(StickCoin(cell, *landed), landed));
}

void LinkFeature1031::OnReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  // Spin has already removed the cells that this respin fills, so an empty list means that the
  // board becomes full. If several coins land in that respin, each plays the last sound.
  if (state == ReelState::Slowdown && reel->ContainsMainSymbol(coinSymbolID))
    slots::Play(spinOrder_.empty() ? coinLastAppearSound : coinAppearSound);
}

void LinkFeature1031::SetAllSymbolReset() {
  ReelGroupHelper(reelGroup).SetVisualAllSymbols(Visual::Idle, 0, false);
}

void LinkFeature1031::SetCoinLockPosInit() {
  paidCoins_.Reset();
  // Reaches the list through the coin manager, so it must not be called before Initialize.
  Locks().clear();
}

// --- the chain

Routine LinkFeature1031::CoinSymbolMove() {
  co_await Seconds(coinMoveStartDelayTime);
  std::vector<Ref<Symbol>> moved;
  // The slides start together and share one wait. Gaps without a source are skipped, and the first
  // chain is drawn even if nothing moves.
  for (auto [to, from] : coinManager_->moveTargets)
    if (from != -1) moved.push_back(SlideCoin(from, to));
  if (!moved.empty()) {
    slots::Play(coinMoveSound);
    co_await Seconds(coinSymbolMoveTime);
    for (Ref<Symbol> coin : moved) coin->SetVisual(Visual::Etc7);
    co_await Seconds(0.5);
  }
  co_await LockOn({});
}

// The coin belongs to the target reel from the start but is placed over its source, then travels
// along x alone, since a slide stays within its row.
Ref<Symbol> LinkFeature1031::SlideCoin(int from, int to) {
  Ref<Symbol> coin = StickCoin(to, *reelGroup->GetReel(from)->GetMainSymbol(0));
  float x = reelGroup->GetReel(to)->GetMainSymbol(0)->object->Position().x;
  Tween::MoveX(coin->object, x, coinSymbolMoveTime).SetEase(coinMoveEase);
  // With the defaults, growing, holding and shrinking take 0.2 seconds each, which matches the 0.6
  // seconds of the slide.
  Sequence::Create(coin->object)
      .Append(Tween::Scale(coin->object, coinScaleValue, coinScaleInTime))
      .AppendInterval(coinScaleInterval)
      .Append(Tween::Scale(coin->object, 1.f, coinScaleOutTime));
  coin->SetVisual(Visual::Etc3);
  return coin;
}

// Without new cells it is the first chain, at which no coin grows.
Routine LinkFeature1031::LockOn(std::vector<int> newCells) {
  // The new cells join the list before the line is drawn, so the chain encloses them and they grow
  // along with the older ones.
  for (int cell : newCells) {
    Locks().push_back(cell);
    SymbolAt(cell)->SetVisual(Visual::Etc6);
    slots::Play(lockingAppearSound);
  }
  if (!newCells.empty()) co_await Seconds(coinHitTimeBeforeLocking);
  co_await chainController_->DrawLine(Locks());
  if (newCells.empty()) co_await ChangeJackpotSymbol();
  slots::Play(lockingLightningSound);
  for (int cell : Locks()) {
    reelGroup->GetReel(cell)->GetMainSymbol(0)->SetVisual(Visual::Idle);
    SymbolAt(cell)->SetVisual(Visual::Hit);
    // A coin of 3 total bets shows 4 after this step. On the first chain, only ChangeJackpotSymbol
    // changes values.
    if (!newCells.empty()) SymbolAt(cell)->SetValue(coinManager_->UpdateCoinValuePerTotalBet(cell));
  }
  co_await Seconds(0.3);
}

Routine LinkFeature1031::CoinLock() {
  std::vector<int> newCells;
  // The masks of two coins may overlap. With 6 locked, masks of 6, 7 and 7, 8 add 7 and 8 once
  // each; a repeated cell would grow and be paid twice.
  for (const CoinInfo& coin : coinManager_->GetCoinInfoList(currentRespinCount_))
    for (int cell : CellsOfMask(coin.CoinLockPos))
      if (!LudraExtensions::Contains(Locks(), cell) && !LudraExtensions::Contains(newCells, cell))
        newCells.push_back(cell);
  if (newCells.empty())
    co_await Seconds(0.5);
  else
    co_await LockOn(std::move(newCells));
  // The counter is refilled even when the landed coins lock nothing new.
  co_await UpdateRespinCount(true, false);
}

// Jackpot coins hand their jackpot to the collector, and go on as coins of one total bet.
Routine LinkFeature1031::ChangeJackpotSymbol() {
  for (const CoinInfo& coin : JackpotCoins()) {
    Ref<Symbol> symbol = SymbolAt(coin.CoinPos);
    // A grand coin keeps its text here, and its progress display waits until PayJackpot.
    if (coin.JackpotKind == kGrandCoin || !symbol) continue;
    co_await JackpotTextMove(coin.JackpotKind, symbol);
    jackpotProgress.at(coin.JackpotKind)->SetTrigger("on");
    symbol->SetVisual(Visual::Etc1);
    co_await Seconds(jackpotCoinChangeTime);
    // The counted value of a jackpot coin starts at 0, so this gives it the text of one total bet.
    symbol->SetValue(coinManager_->UpdateCoinValuePerTotalBet(coin.CoinPos));
    co_await Seconds(jackpotCoinChangeTime);
  }
}

Routine LinkFeature1031::JackpotTextMove(int kind, Ref<Symbol> symbol) {
  Ref<SceneObject> text = jackpotText.at(kind);
  Ref<CurveMovement> mover = text->GetComponentInChildren<CurveMovement>(true);
  symbol->SetValue("");
  text->SetPosition(symbol->object->Position());
  text->SetActive(true);
  co_await Seconds(jackpotTextStartDelayTime);
  slots::Play(jackpotParticle);
  mover->Move(jackpotMoveTarget->Position());
  co_await Seconds(jackpotTextMoveTime);
  skullSpine->SetAnimation(0, "collect", false);
  co_await Seconds(jackpotTextEndDelayTime);
  text->SetActive(false);
  // The same text object serves each coin of its kind, so its scale and the offset of the mover
  // are put back for the next flight.
  text->SetLocalScale({1, 1, 1});
  mover->object->SetLocalPosition({});
}

// --- the counter

Routine LinkFeature1031::SkullRespinChange(bool isStart) {
  auto laugh = [this] {
    skullSpine->SetAnimation(0, "hit", false);
    slots::Play(skullLaughSound);
    return Seconds(skullSpineChangeTime);
  };
  if (isStart) co_await laugh();
  skull->SetAnimation(0, isStart ? "change" : "change2", false);
  co_await Seconds(skullChangeTime);
  skullNumberObject->SetActive(isStart);
  // Not awaited: the counter fills while the second half of the change plays. With the defaults
  // the start takes 0.5 + 0.4 + 0.4 = 1.3 seconds.
  if (isStart) StartRoutine(UpdateRespinCount(true, true));
  co_await Seconds(skullChangeTime);
  if (isStart) co_return;
  skull->SetAnimation(0, "idle", true);
  co_await laugh();
}

// Refills the counter, or takes one off without going below 0. The trigger is named after the
// number left, so going from 2 to 1 fires "1". On a full board it does nothing, and at the start
// it only leaves out the sound.
Routine LinkFeature1031::UpdateRespinCount(bool init, bool isStart) {
  if (spinOrder_.empty()) co_return;
  // Clears a reset that the animator has not used yet, so that it cannot fire on top of the new
  // number.
  skullRespinAnimator->ResetTrigger("reset");
  if (init && !isStart && respinSound) respinSound->PlayWithDelay(0.5f);
  respinCount_ = init ? DEFAULT_RESPIN_COUNT : std::max(respinCount_ - 1, 0);
  skullRespinAnimator->SetTrigger(init ? "reset" : std::to_string(respinCount_));
  co_await Seconds(init ? updateRespinResetTime : updateRespinDelayTime);
}

// --- respins

Routine LinkFeature1031::Play() {
  currentRespinCount_ = 0;
  co_await Seconds(startDelayTime);
  isPlay_ = true;
  for (size_t openCells = spinOrder_.size();;) {
    // The frame in between gives the spin begun at the end of the last pass time to make the reels
    // busy.
    co_await NextFrame();
    co_await While([this] { return reelGroup->IsBusy(); });
    // If 7 cells were open and Spin left 5, the exchange returns 7 and stores 5, so something has
    // landed. In the first pass the sizes are equal.
    bool hasLanded = std::exchange(openCells, spinOrder_.size()) != spinOrder_.size();
    if (lastReelAcc->object->IsActiveSelf()) co_await LastReelAccOff(hasLanded);
    if (hasLanded || spinOrder_.empty()) co_await CoinLock();
    // A coin on the last respin keeps the loop going, because CoinLock has just refilled the
    // counter.
    if (spinOrder_.empty() || (!hasLanded && respinCount_ == 0)) break;
    // From here a click may start the spin before the delay is over. StartSpin uses the flag up,
    // so a pass cannot start two spins.
    readyToSpin_ = true;
    co_await Seconds(spinDelayTime);
    StartSpin(false);
  }
  isPlay_ = false;
  if (!spinOrder_.empty()) co_await Seconds(updateRespinDelayTime);
  co_await Result();
}

void LinkFeature1031::StartSpin(bool useClick) {
  if (!isPlay_) return;
  if (reelGroup->IsBusy()) return StopSpin();
  // A click cannot start the spin for the last open cell; that one waits for Play.
  if (!readyToSpin_ || (useClick && spinOrder_.size() <= 1)) return;
  readyToSpin_ = false;
  ++currentRespinCount_;
  Spin();
}

void LinkFeature1031::StopSpin() {
  // While the anticipation is shown, the last reel cannot be hurried.
  if (!lastReelAcc->object->IsActiveSelf()) reelGroup->ignoreInterval = true;
}

void LinkFeature1031::Spin() {
  // Started before the loop below can empty the list, since the counter ignores a full board.
  StartRoutine(UpdateRespinCount(false, false));
  RespinPlan plan(reelGroup, spinOrder_, {coinSymbolID});
  // Has to precede the erase: LastReelAccOn reads the front of the list, which is empty once a
  // coin takes the last cell.
  if (spinOrder_.size() == 1) LastReelAccOn();
  // Only coins that the plan accepts close their cell.
  for (const CoinInfo& coin : coinManager_->GetCoinInfoList(currentRespinCount_))
    if (plan.Land(coin.CoinPos, coinSymbolID, "")) std::erase(spinOrder_, coin.CoinPos);
  StartRoutine(RespinPlan::Spin(std::move(plan)));
}

void LinkFeature1031::LastReelAccOn() {
  // The interval type stays at Extra1 until Result, so the music starts once even if the last cell
  // takes several respins.
  if (reelGroup->intervalType == ReelGroup::IntervalType::Default) slots::Play(linkFocusBGM);
  reelGroup->intervalType = ReelGroup::IntervalType::Extra1;
  lastReelAcc->object->SetPosition(reelGroup->GetReel(spinOrder_.front())->object->Position());
  lastReelAcc->object->SetActive(true);
  slots::Play(linkLastAccSound);
  ZoomFrame(frameRoots, zoomInValue, movePosY, zoomInTime, zoomInEase);
}

Routine LinkFeature1031::LastReelAccOff(bool hasLanded) {
  lastReelAcc->SetTrigger(hasLanded ? "win" : "fail");
  ZoomFrame(frameRoots, zoomOutValue, {}, zoomOutTime, zoomOutEase);
  // Play awaits this before it locks the coin. Only then is the object switched off, which
  // StopSpin and Play read as the end of the anticipation.
  co_await Seconds(1);
  lastReelAcc->object->SetActive(false);
}

// --- the result

Routine LinkFeature1031::Result() {
  // Cells were added in the order in which they locked; sorted, they are paid from left to right,
  // row by row from the top.
  std::ranges::sort(Locks());
  reelGroup->intervalType = ReelGroup::IntervalType::Default;
  for (int cell = 0; cell < kCells; ++cell) {
    // Coins outside the chain pay nothing, so they change their look and lose their text before
    // the counting starts.
    if (SymbolAt(cell)->id != coinSymbolID || LudraExtensions::Contains(Locks(), cell)) continue;
    SymbolAt(cell)->SetVisual(Visual::Etc4);
    SymbolAt(cell)->SetValue("");
  }
  co_await SkullRespinChange(false);
  co_await Seconds(jackpotPopupStartDelayTime);
  std::vector<CoinInfo> jackpots = JackpotCoins();
  for (const CoinInfo& coin : jackpots) co_await PayJackpot(coin);
  if (!jackpots.empty()) co_await Seconds(jackpotPopupCloseDelayTime);
  // Jackpot coins in the chain are paid here again, for their final value in total bets, on top of
  // the jackpot itself.
  for (int cell : Locks()) co_await PayCoin(cell);
  lightningLine->HideLightning();
  chainController_->Initialize();
}

// Takes the record by value, so it stays valid across the waits. Its value is an amount already
// and is not multiplied by the bet.
Routine LinkFeature1031::PayJackpot(CoinInfo coin) {
  int kind = coin.JackpotKind;
  Ref<SceneObject> popup = jackpotPopup.at(kind);
  popup->SetActive(true);
  slots::Play(jackpotPopupSound);
  co_await Seconds(jackpotTime);
  // The other kinds were turned on when their text reached the collector and go idle now; the
  // grand one turns on only here and goes idle after the payment.
  jackpotProgress.at(kind)->SetTrigger(kind == kGrandCoin ? "on" : "idle");
  popup->GetComponentInChildren<Animator>()->SetTrigger("closed");
  co_await Seconds(jackpotPopupCloseTime);
  popup->SetActive(false);
  onDispatchWinCoin_(coin.CoinValue, jackpotCoinDuration);
  co_await Seconds(jackpotCoinDuration + jackpotDelayTime);
  if (kind == kGrandCoin) jackpotProgress.at(kind)->SetTrigger("idle");
}

Routine LinkFeature1031::PayCoin(int cell) {
  for (Ref<SceneObject> shaken : shakeObjList) {
    // An earlier shake is ended first, so that two never move the same object at once.
    Tween::KillOf(shaken, true);
    Tween::ShakePosition(shaken, shakeDuration, shakeStrength, shakeVibrato, shakeRandomness)
        .SetEase(Ease::OutQuint);
  }
  skullSpine->SetAnimation(0, "count", false);
  Ref<Symbol> symbol = SymbolAt(cell);
  symbol->SetVisual(Visual::Etc4);
  paidCoins_.Add(symbol, dimdTextColor);
  slots::Play(resultParticleSound);
  float strokeTime = lightningLine->StartLightning(cell, symbol->object->Position());
  slots::Play(resultWinCoinSound);
  // The win is dispatched as the stroke starts, not when it arrives. A locked cell without a
  // record pays 0.
  onDispatchWinCoin_(coinManager_->GetFinalCoinValue(cell), winCoinDuration);
  // Includes the whole stroke, so that it is counted before the next one sets its pace.
  co_await Seconds(strokeTime + winCoinDuration);
  lightningLine->InitializeProgressMaterials();
}

}  // namespace slots::s1031
