/*
 * Plays back a bingo feature whose coins are already fixed in the spin result. Initialize loads
 * the coins and deals the board; Play then alternates between waiting for the reels, checking
 * lines and starting the next respin, until the card is full or the respins run out, and ends by
 * paying the coins one by one. Reel events run beside that loop and put a sticky copy over each
 * coin that lands. The two sides meet in coinAppearCount_ and spinOrder_, which StartSpin updates
 * when a spin is planned, before its reels stop.
 */
#include "slots/machines/1024/link_feature_1024.h"

#include "engine/ui/description.h"
#include "engine/ui/particle_system.h"
#include "slots/machines/1024/mouse_spine_control_1024.h"
#include "slots/machines/common/common.h"

namespace slots::s1024 {

using Visual = SymbolVisualType;

FIELDS(LinkFeature1024, reelGroup, mouseSpineControl, multiplierAnimator, wildSymbolID,
       coinSymbolID, startDelayTime, updateRespinDelayTime, updateRespinInitTime,
       changeWildSymbolDelayTime, coinSymbolChangeColor, stickyRoots, bingoResultAnimator,
       bingoResultPopupTime, bingoResultTrailTime, bingoLineHitDelayTime,
       bingoLineHitDelayTimeInSpin, bingoLintHitDelayTimeStart, bingoHitEndTime,
       bingoLineHitStartDelayTime, lineTrailPool, lineTrailTarget, lineTrailReference,
       lineTrailMoveTime, lineTrailDelayTime, lineTrailEndTime, winCoinDuration, bingoChancePool,
       bingoChanceReference, bingoChanceCloseTime, blockUISound, blockUIEndSound, chanceAppearSound,
       bingoLineSound, bingoLineScaleSound, trailParticleSound, multiPopupSound, reelStopSound,
       coinAppearSound)

static void HideBelowSticky(Symbol& symbol) {
  // The sticky copy above is what the player sees. Etc3 is also registered in place of Idle, so a
  // later reset to Idle doesn't bring this symbol back; ResetSymbol removes the substitutes again.
  symbol.SetVisual(Visual::Etc3);
  symbol.AddSubstituteVisual({Visual::Idle, 0}, {Visual::Etc3, 0});
}

static void CloseChanceMarker(SceneObject& marker) {
  marker.GetComponentInChildren<Animator>(true)->SetTrigger("Close");
}

void LinkFeature1024::OnCreated() {
  multiplierAnimator->object->SetActive(false);
  lineTrailOP_ = GameObjectPool<SceneObject>(lineTrailReference, lineTrailPool, 3);
  bingoChanceOP_ = GameObjectPool<SceneObject>(bingoChanceReference, bingoChancePool, 5);
  // Subscribed here and not in Initialize, so that repeated features don't add the handlers again.
  reelGroup->OnStateStart.Add(this, &LinkFeature1024::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &LinkFeature1024::OnReelStateEnd);
}

void LinkFeature1024::OnDisabled() {
  // Without a coin manager no feature has been set up yet, and there is nothing to take down.
  if (!coinManager_) return;
  if (mouseSpineControl && mouseSpineControl->IsActive()) mouseSpineControl->OffBingoLink();
  multiplierAnimator->object->SetActive(false);
  RemoveBoardStickies(*reelGroup);
  RestoreFadeObject();
}

void LinkFeature1024::Describe(Description& out) {
  out.Line(Format("Respins left: {0}, bingo lines: {1}", respinCount_, multiplierTriggerIndex_));
  // Cells are numbered row by row, five to a row: cell 7 is reported as row 2, column 3.
  for (const auto& [cell, marker] : bingoChanceContainer_)
    out.Line(
        Format("Bingo chance in row {0}, column {1}", cell / kColumns + 1, cell % kColumns + 1));
  if (resultTrail_) out.Line(Format("Multiplier: x{0}", resultMultiCount_));
}

// --- the card

void LinkFeature1024::Initialize(Held<SlotMachineInfo> info,
                                 const std::vector<std::string>& startSymbolIDList,
                                 OnWinCoin onDispatchWinCoin, int resultMultiCount) {
  onDispatchWinCoin_ = std::move(onDispatchWinCoin);
  mouseSpineControl->OnBingoLink();
  coinManager_ = CoinManager1024(info, reelGroup);
  coinManager_->SetCoinInfo();
  UpdateRespinCount(true);
  // Has to be full again before SetupReelGroup, which strikes out the cells that start with a
  // coin.
  spinOrder_ = SPIN_ORDERS;
  SetupReelGroup(startSymbolIDList);
  bingoContainer_.clear();
  for (const Line& line : bingoHitLists) bingoContainer_.emplace_back(line.begin(), line.end());
  hitLines_.clear();
  currentRespinCount_ = multiplierTriggerIndex_ = 0;
  totalWinCoin_ = 0;
  resultMultiCount_ = resultMultiCount;
  ReturnChanceMarkers();
}

void LinkFeature1024::SetupReelGroup(const std::vector<std::string>& startSymbolIDList) {
  FeedBoard(*reelGroup);
  coinManager_->SetReelStripStartCoinValue(*reelGroup);
  ShowOnBoard(*reelGroup, startSymbolIDList, {coinSymbolID, wildSymbolID});
  coinAppearCount_ = 0;
  for (const CoinInfo& coin : coinManager_->GetCoinInfoList(0)) {
    // Erasing nothing means that the cell is already taken or lies outside the card. Skipping it
    // keeps coinAppearCount_ equal to the number of covered cells, on which IsFull relies.
    if (std::erase(spinOrder_, coin.CoinPos) == 0) continue;
    ++coinAppearCount_;
    // A wild gets no amount here; SetCoinSymbolStart lays a coin with the amount over it.
    if (Ref<Symbol> symbol = BoardSymbol(*reelGroup, coin.CoinPos); symbol->id == coinSymbolID)
      symbol->SetValue(coin.CoinValueString);
  }
}

void LinkFeature1024::SetupScatterReel() {
  LastScatterSymbolFade(false);
  slots::Play(blockUISound);
  multiplierAnimator->object->SetActive(true);
}

void LinkFeature1024::MultiplyAnimatorEnd() {
  LastScatterSymbolFade(true);
  multiplierAnimator->SetTrigger("end");
  slots::Play(blockUIEndSound);
}

void LinkFeature1024::LastScatterSymbolFade(bool active) {
  // Switches the symbols of the group's last reel on or off at once, without a fade. They are
  // hidden while the multiplier is on show and come back in MultiplyAnimatorEnd.
  for (Ref<Symbol> symbol : reelGroup->reelInfoList.back().reel->symbols)
    symbol->object->SetActive(active);
}

Ref<Symbol> LinkFeature1024::StickCoin(int cell, std::string_view value, Visual look) {
  // Stickies hang under the root of their row, so cell 12 goes to stickyRoots[2]. The list needs a
  // root for all four rows, or at() throws.
  Ref<Symbol> sticky = StickWithValue(*reelGroup->GetReel(cell), 0, coinSymbolID, value,
                                      stickyRoots.at(cell / kColumns));
  sticky->SetVisual(look);
  return sticky;
}

Routine LinkFeature1024::SetCoinSymbolStart() {
  co_await Seconds(changeWildSymbolDelayTime);
  std::vector<Ref<BaseReel>> covered;
  for (const CoinInfo& coin : coinManager_->GetCoinInfoList(0)) {
    Ref<Symbol> symbol = BoardSymbol(*reelGroup, coin.CoinPos);
    if (!symbol || symbol->id != wildSymbolID) continue;
    StickCoin(coin.CoinPos, coin.CoinValueString, Visual::Etc7);
    slots::Play(coinAppearSound);
    covered.push_back(reelGroup->GetReel(coin.CoinPos));
  }
  co_await Seconds(bingoChanceCloseTime);
  // The wilds are replaced after the pause, once the coins above have had time to appear. The new
  // symbol carries coinSymbolID, which CheckForBingoLine looks for, and an empty value, as the
  // sticky shows the amount.
  for (Ref<BaseReel> reel : covered) {
    Ref<Symbol> below = reel->ChangeMainSymbol(0, coinSymbolID);
    below->SetValue("");
    HideBelowSticky(*below);
  }
}

void LinkFeature1024::OnReelStateStart(int cell, ReelState state, Ref<BaseReel> reel) {
  // A reel that already holds a sticky coin is left alone, so a cell doesn't get a second one.
  if (state != ReelState::Bounce || reel->IsStickyMainSymbol(0)) return;
  Ref<Symbol> landed = reel->GetMainSymbol(0);
  if (landed->id != coinSymbolID) return;
  HideBelowSticky(*landed);
  StartRoutine(FollowBounce(StickCoin(cell, landed->Value(), Visual::Etc5), landed));
}

void LinkFeature1024::OnReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  if (state == ReelState::Spin) slots::Play(reelStopSound);
  if (state == ReelState::Slowdown && reel->ContainsMainSymbol(coinSymbolID))
    slots::Play(coinAppearSound);
}

void LinkFeature1024::ResetSymbol() {
  changedCoinVisuals_.Reset();
  lineTrailOP_.Return(std::exchange(resultTrail_, {}));
  for (const CoinInfo& coin : coinManager_->Coins())
    if (Ref<BaseReel> reel = reelGroup->GetReel(coin.CoinPos))
      reel->GetMainSymbol(0)->RemoveAllSubstituteVisuals();
}

void LinkFeature1024::SetAllSymbolReset() {
  ReelGroupHelper(reelGroup).SetVisualAllSymbols(Visual::Idle, 0, false);
}

// --- respins

void LinkFeature1024::UpdateRespinCount(bool init) {
  // The counter gets the old value too, because it plays a sound for each step between the two.
  int before = std::exchange(respinCount_, init ? DEFAULT_RESPIN_COUNT : respinCount_ - 1);
  mouseSpineControl->SetBingoLinkRespinCount(respinCount_, before);
}

Routine LinkFeature1024::Play() {
  currentRespinCount_ = 0;
  co_await Seconds(startDelayTime);
  isPlay_ = true;
  // "before" holds the coin count of the previous pass. If it was 5 and the spin added 2, 5 != 7
  // marks new coins: lines are checked and the respins go back to the default. With no new coins
  // the count stays lowered, and the loop ends when it reaches 0. The first pass compares the
  // starting count with itself, so starting coins alone cause a line check only if they fill the
  // card.
  for (int before = coinAppearCount_;;) {
    co_await NextFrame();
    co_await While([this] { return reelGroup->IsBusy(); });
    bool hasNewCoins = std::exchange(before, coinAppearCount_) != coinAppearCount_;
    if (hasNewCoins || IsFull()) co_await BingoLineState();
    if (IsFull() || respinCount_ <= 0) break;
    if (hasNewCoins) co_await Seconds(updateRespinInitTime);
    // Raised before StartSpin, which uses it to pick the coins of this respin; number 0 belongs to
    // the coins dealt at the start.
    ++currentRespinCount_;
    UpdateRespinCount(false);
    co_await Seconds(updateRespinDelayTime);
    StartSpin();
  }
  co_await Result();
}

void LinkFeature1024::StartSpin() {
  reelGroup->enableFastSpin = true;
  RespinPlan plan(reelGroup, spinOrder_, {coinSymbolID, wildSymbolID});
  // Counted while the spin is being planned. Play compares the count after the reels have come to
  // rest, so the early increase isn't noticed before the coins have landed.
  for (const CoinInfo& coin : coinManager_->GetCoinInfoList(currentRespinCount_))
    if (plan.Land(coin.CoinPos, coinSymbolID, coin.CoinValueString))
      coinAppearCount_ += static_cast<int>(std::erase(spinOrder_, coin.CoinPos));
  StartRoutine(RespinPlan::Spin(std::move(plan)));
}

void LinkFeature1024::StopSpin() {
  // Has an effect during Play alone; Result clears the flag before the payout.
  if (isPlay_) reelGroup->ignoreInterval = true;
}

// --- lines

Routine LinkFeature1024::BingoLineState() {
  // Lines completed by the check are appended to hitLines_, so everything from this index on is
  // new and still has to light up.
  size_t lastHitIndex = hitLines_.size();
  CheckForBingoLine();
  LogDebug("Spin -- lastCount : {0}, hitSymbolCount :  {1}", lastHitIndex, hitLines_.size());
  if (hitLines_.size() > lastHitIndex) co_await BingoHitLine(lastHitIndex);
  CheckForBingoChance();
  if (!IsFull()) UpdateRespinCount(true);
}

void LinkFeature1024::CheckForBingoLine() {
  for (int cell = 0; cell < reelGroup->Column(); ++cell) {
    if (!reelGroup->GetReel(cell)->ContainsMainSymbol(coinSymbolID)) continue;
    // Strikes the cell from each line that still lacks it. The line {0, 6, 12, 18} with coins on
    // 0, 6 and 12 is down to {18}, and a coin on 18 completes it. A finished line has nothing left
    // to erase, so it can't be reported twice, although covered cells are visited again in later
    // checks.
    for (int line = 0; line < std::ssize(bingoContainer_); ++line)
      if (std::erase(bingoContainer_[line], cell) > 0 && bingoContainer_[line].empty())
        SetCompleteBingo(line);
  }
}

void LinkFeature1024::SetCompleteBingo(int line) {
  const Line& cells = bingoHitLists[line];
  // The cell that completes a line may carry a chance marker from an earlier respin, which now has
  // to close.
  auto marked = std::ranges::find_if(
      cells, [this](int cell) { return bingoChanceContainer_.contains(cell); });
  if (marked != cells.end()) StartRoutine(CoinEffectClose(*marked));
  LogDebug("Bingo!!!! --- {0}", line);
  hitLines_.push_back(line);
}

Routine LinkFeature1024::BingoHitLine(size_t first) {
  co_await Seconds(bingoLintHitDelayTimeStart);
  for (size_t i = first; i < hitLines_.size(); ++i) {
    HitLine(hitLines_[i]);
    // Raised first, so the first completed line sends 1 to the animator.
    multiplierAnimator->SetInteger("up", ++multiplierTriggerIndex_);
    slots::Play(bingoLineSound);
    co_await Seconds(bingoLineHitDelayTimeInSpin);
  }
}

void LinkFeature1024::HitLine(int line) {
  for (int cell : bingoHitLists[line]) BoardSymbol(*reelGroup, cell)->SetVisual(Visual::Hit);
}

bool LinkFeature1024::IsBingoHitSymbol(int cell) const {
  return std::ranges::any_of(
      hitLines_, [cell](int line) { return std::ranges::count(bingoHitLists[line], cell) > 0; });
}

void LinkFeature1024::CheckForBingoChance() {
  // Two lines that lack the same cell share one marker, since a marked cell is passed over.
  for (const std::vector<int>& missing : bingoContainer_)
    if (missing.size() == 1 && !bingoChanceContainer_.contains(missing[0]))
      OnLastBlankCoinEffect(missing[0]);
}

void LinkFeature1024::OnLastBlankCoinEffect(int cell) {
  slots::Play(chanceAppearSound);
  LogDebug("BingomachCount 3 == {0}", cell);
  Ref<SceneObject> marker = bingoChanceContainer_[cell] = bingoChanceOP_.Get();
  marker->SetPosition(Vec2(reelGroup->GetReel(cell)->object->Position()));
}

Routine LinkFeature1024::CoinEffectClose(int cell) {
  CloseChanceMarker(*bingoChanceContainer_.at(cell));
  co_await Seconds(bingoChanceCloseTime);
  // One coin can complete two lines and start this routine twice for the same cell. The first to
  // get here takes the marker out; the other extracts an empty node and returns nothing to the
  // pool.
  if (auto closed = bingoChanceContainer_.extract(cell)) bingoChanceOP_.Return(closed.mapped());
}

void LinkFeature1024::ReturnChanceMarkers() {
  // The map is emptied before its markers are returned, so a closing routine that wakes later
  // finds no entry.
  for (auto& [cell, marker] : std::exchange(bingoChanceContainer_, {}))
    bingoChanceOP_.Return(marker);
}

// --- the result

Routine LinkFeature1024::Result() {
  isPlay_ = false;
  for (auto& [cell, marker] : bingoChanceContainer_) CloseChanceMarker(*marker);
  co_await Seconds(bingoChanceCloseTime);
  ReturnChanceMarkers();
  co_await BingoHit();
  // Goes down the columns from left to right and skips cells without a coin. Each coin is awaited,
  // so the running total grows in this order.
  for (int cell : SPIN_ORDERS)
    if (const CoinInfo* coin = coinManager_->GetCoinInfoByPos(cell))
      co_await Collect(cell, coin->CoinValue);
  co_await Seconds(bingoHitEndTime);
}

Routine LinkFeature1024::BingoHit() {
  // Replays the lines in table order, rows before columns before diagonals, instead of the order
  // in which they were completed.
  std::ranges::sort(hitLines_);
  co_await Seconds(bingoLineHitStartDelayTime);
  for (int line : hitLines_) {
    HitLine(line);
    slots::Play(bingoLineScaleSound);
    co_await Seconds(bingoLineHitDelayTime);
  }
}

Routine LinkFeature1024::Collect(int cell, int64_t value) {
  Ref<Symbol> symbol = BoardSymbol(*reelGroup, cell);
  symbol->SetVisual(IsBingoHitSymbol(cell) ? Visual::Etc4 : Visual::Etc6);
  slots::Play(trailParticleSound);
  // The pause is split so that the coin darkens halfway: with 0.2 seconds, after 0.1.
  co_await Seconds(lineTrailDelayTime / 2);
  changedCoinVisuals_.Add(symbol, coinSymbolChangeColor);
  co_await Seconds(lineTrailDelayTime / 2);
  Ref<SceneObject> trail = StartTrail(symbol->object->Position());
  co_await Tween::Move(trail, lineTrailTarget->Position(), lineTrailMoveTime);
  // Particles stop emitting first and get lineTrailEndTime to die out before the trail returns to
  // the pool.
  for (auto particles : trail->GetComponentsInChildren<ParticleSystem>()) particles->Stop();
  co_await Seconds(lineTrailEndTime);
  // The total already includes this coin when it is reported: coins of 500 and 300 arrive as (500,
  // 500) and (300, 800). The multiplier isn't applied here.
  totalWinCoin_ += value;
  onDispatchWinCoin_(value, totalWinCoin_, winCoinDuration);
  lineTrailOP_.Return(trail);
}

Ref<SceneObject> LinkFeature1024::StartTrail(Vec2 from) {
  Ref<SceneObject> trail = lineTrailOP_.Get();
  for (auto particles : trail->GetComponentsInChildren<ParticleSystem>()) particles->Play();
  trail->SetPosition(from);
  return trail;
}

Routine LinkFeature1024::BingoResultPopup() {
  int value = 0;
  // Takes the highest listed value that doesn't exceed the result: 6 gives 5 and the trigger
  // "multi_5", 12 gives 10. Anything below 2 leaves 0.
  for (int each : ALL_WIN_MULTIPLAY_VALUES)
    if (each <= resultMultiCount_) value = each;
  std::string trigger = Format("{0}_{1}", "multi", value);
  LogDebug("bingoResultPopup :: {0}, {1}", value, trigger);
  bingoResultAnimator->SetTrigger(trigger);
  slots::Play(multiPopupSound);
  co_await Seconds(bingoResultPopupTime);

  // Kept in a member instead of going back to the pool on arrival; ResetSymbol returns it.
  resultTrail_ = StartTrail(bingoResultAnimator->object->Position());
  slots::Play(trailParticleSound);
  co_await Seconds(0.1);
  co_await Tween::Move(resultTrail_, lineTrailTarget->Position(), bingoResultTrailTime);
}

}  // namespace slots::s1024
