/*
 * Plays the respin feature on a board whose cells are reels of their own. Initialize sets up the
 * board and sticks the coins that started the feature; Play then loops over the respins until none
 * are left or the board is full, and adds up the result. Where coins land is decided beforehand by
 * the records of the coin manager, read round by round through currentRespinCount_. StartSpin,
 * Spin and the loop work together through readyToSpin_, isHit_ and respinCount_.
 */
#include "slots/machines/1023/link_feature_1023.h"

#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/machines/1023/link_effect_1023.h"
#include "slots/machines/common/common.h"

namespace slots::s1023 {

FIELDS(LinkFeature1023, reelGroupRegularRoot, reelGroupFreeRoot, jackpotHUD, respinNumberObject,
       respinParticle, winCoinText, respinNumberScaleValue, grandJackpotDelayTime, linkWinTime,
       stickyDelayTime, startDelayTime, updateRespinDelayTime, respinNumberAnimationTime,
       grandJackpotStartTime, grandJackpotWaitTime, grandJackpotEndTime, resultDelayTime,
       bonusWin2DelayTime, linkEffectReference, linkEffectPool, linkEffectTarget, bonus_reset_sound,
       bonus_win3_sound, grandjackpot_sound, bonus_hit_sounds, reelStopSound, bonus_win2_sound)

static const std::vector<std::string> kNeverAtRandom{kCoinID, kBigCoinID, kWildID};
constexpr Color kCollectedColor{0.7f, 0.7f, 0.7f, 1};
constexpr int kMostCoinsOnFreeBoard = 6;  // small ones; one more ends the feature

void LinkFeature1023::OnCreated() {
  linkEffectOP_ = GameObjectPool<LinkEffect1023>(linkEffectReference, linkEffectPool, 3);
  linkHUDAnimator_ = jackpotHUD->object->GetComponentInParent<Animator>(true);
  respinParticle->Stop();
}

void LinkFeature1023::OnDisabled() {
  // There is no board yet if the feature is disabled before Initialize has run.
  if (reelGroup) RemoveBoardStickies(*reelGroup);
}

// --- the board

void LinkFeature1023::Initialize(Held<CoinManager1023> coinManager,
                                 const std::vector<std::string>& startSymbolIds, ReelGroupType type,
                                 const std::vector<int64_t>& jackpotCoins) {
  coinManager_ = coinManager;
  reelGroupType_ = type;
  finalJackpotCoins_ = jackpotCoins;
  reelGroupRegularRoot->SetActive(!IsFree());
  reelGroupFreeRoot->SetActive(IsFree());
  reelGroup =
      (IsFree() ? reelGroupFreeRoot : reelGroupRegularRoot)->GetComponentInChildren<ReelGroup>();
  if (!respinNumberText) respinNumberText = respinNumberObject->GetComponentInChildren<Text>(true);
  // A value of -1 keeps the coin sounds silent until the first Spin sets the index to 0.
  coinSoundIndex_ = -1;
  currentRespinCount_ = 0;
  isHit_ = false;
  LinkHUDActive(false, false);
  // Starts with all cells; those that hold a coin are taken out, so what remains are the cells
  // that can still spin.
  spinOrder_ = Cells();
  SetupReelGroup(startSymbolIds);
}

void LinkFeature1023::SetupReelGroup(const std::vector<std::string>& startSymbolIds) {
  FeedBoard(*reelGroup, IsFree() ? ReelMode::Free : ReelMode::Regular);
  // The ids must have their suffix before the values are written, because the big coins are found
  // on the strip by their own id.
  if (IsFree()) SetupBigReelStrip();
  coinManager_->SetReelStripStartCoinValue(*reelGroup);
  ShowOnBoard(*reelGroup, startSymbolIds, kNeverAtRandom);
  for (const CoinInfo& coin : coinManager_->GetCoinInfoList(0)) {
    if (Ref<Symbol> symbol = BoardSymbol(*reelGroup, CellOf(coin)))
      symbol->SetValue(coin.CoinValueString);
    std::erase(spinOrder_, CellOf(coin));
  }
  for (int cell = 0; cell < reelGroup->Column(); ++cell)
    StartRoutine(SetStickyCoinSymbol(cell, SymbolVisualType::Appear));
  // Play removes this listener once the result has been shown.
  reelGroup->OnStateEnd.Add(this, &LinkFeature1023::OnReelStateEnd);
}

void LinkFeature1023::SetupBigReelStrip() {
  ReelStrip& strip = reelGroup->GetReel(bigReelIndex)->reelStrip;
  for (int i = 0; i < strip.Length(); ++i)
    if (strip.GetID(i).find(kBigSuffix) == std::string::npos)
      strip.SetID(i, StringUtils::Merge(strip.GetID(i), kBigSuffix));
}

int LinkFeature1023::CellOf(const CoinInfo& coin) const {
  // The records name the big symbol by convertReelIndex, while the board keeps it at bigReelIndex.
  // Result translates the other way.
  return IsFree() && coin.CoinPos == convertReelIndex ? bigReelIndex : coin.CoinPos;
}

const std::string& LinkFeature1023::CoinIDAt(int cell) const {
  return IsFree() && cell == bigReelIndex ? kBigCoinID : kCoinID;
}

Routine LinkFeature1023::SetStickyCoinSymbol(int cell, SymbolVisualType visualType) {
  Ref<BaseReel> reel = reelGroup->GetReel(cell);
  Ref<Symbol> coin = reel->GetMainSymbol(0);
  // This runs for every cell at setup and after each stop, so cells without a coin and coins
  // already stuck must drop out here.
  if (reel->IsStickyMainSymbol(0) || coin->id != CoinIDAt(cell)) co_return;
  Ref<Symbol> sticky = StickWithValue(*reel, 0, coin->id, coin->Value());
  // The sticky symbol starts behind its siblings and comes to the front only after the delay.
  sticky->object->SetAsFirstSibling();
  sticky->object->SetLocalPosition({});
  sticky->SetVisual(visualType);
  co_await Seconds(stickyDelayTime);
  sticky->object->SetAsLastSibling();
}

void LinkFeature1023::OnReelStateEnd(int cell, ReelState state, Ref<BaseReel> reel) {
  if (state == ReelState::Stop) StartRoutine(SetStickyCoinSymbol(cell, SymbolVisualType::Idle));
  if (state != ReelState::Slowdown) return;
  if (!reel->IsStickyMainSymbol(0)) slots::Play(reelStopSound);
  // Each coin that lands moves the index on, so the coins of one respin go through the list of
  // sounds in turn.
  if (coinSoundIndex_ != -1 && reel->GetMainSymbol(0)->id == kCoinID)
    slots::Play(ItemAt(bonus_hit_sounds, coinSoundIndex_++));
}

int LinkFeature1023::GetAllCoinSymbolsCount() const {
  int count = 0;
  // Big coins have an id of their own and are not counted, which is why IsFull has a separate
  // limit for the free board.
  for (int cell = 0; cell < reelGroup->Column(); ++cell)
    count += BoardSymbol(*reelGroup, cell)->id == kCoinID;
  return count;
}

bool LinkFeature1023::IsFull() const {
  int count = GetAllCoinSymbolsCount();
  return IsFree() ? count > kMostCoinsOnFreeBoard : count >= reelGroup->Column();
}

// The grand jackpot needs none if the spin itself has filled the board.
bool LinkFeature1023::HasRespins() const {
  // The record of the grand jackpot itself has a RespinCount of -1 and so does not pass for a
  // respin.
  return !coinManager_->EndsWithGrand() ||
         std::ranges::any_of(coinManager_->Coins(),
                             [](const CoinInfo& coin) { return coin.RespinCount > 0; });
}

// --- the counter

void LinkFeature1023::LinkHUDActive(bool showCounter, bool showWin) {
  respinNumberObject->SetActive(showCounter);
  // Without respins the counter starts at 0, which makes the loop in Play end without a spin.
  if (showCounter) UpdateRespinCount(true, !HasRespins());
  winCoinText->object->SetActive(showWin);
  if (!showWin) SetNumber(winCoinText, 0);
}

void LinkFeature1023::UpdateRespinCount(bool init, bool jackpot) {
  // The jackpot case wins over init. Otherwise init refills the counter, and a plain call takes
  // one off, so 2 becomes 1.
  respinCount_ = jackpot ? 0 : init ? DEFAULT_SPIN_COUNT : respinCount_ - 1;
  respinNumberText->text = std::to_string(respinCount_);
  if (jackpot || !init) return;
  respinParticle->Play();
  slots::Play(bonus_reset_sound);
  Ref<SceneObject> number = respinNumberText->object;
  Sequence::Create(number)
      .Append(Tween::Scale(number, respinNumberScaleValue, respinNumberAnimationTime)
                  .SetEase(Ease::OutBounce))
      .Append(Tween::Scale(number, 1.f, respinNumberAnimationTime));
}

// --- respins

Routine LinkFeature1023::Play() {
  currentRespinCount_ = 0;
  co_await Seconds(startDelayTime);
  isPlay_ = readyToSpin_ = true;
  for (;;) {
    // The pause of a frame comes before the check for busy reels, so a spin started at the end of
    // the last pass can get under way.
    co_await NextFrame();
    co_await While([this] { return reelGroup->IsBusy(); });
    // The hit is looked at before the counter, since a coin on the last respin refills a counter
    // that stands at 0.
    if (isHit_) {
      co_await Seconds(updateRespinDelayTime);
      UpdateRespinCount(true, false);
      co_await Seconds(updateRespinDelayTime);
    } else if (respinCount_ == 0) {
      break;
    }
    // A full board ends the feature even if respins are left.
    if (IsFull()) break;
    readyToSpin_ = true;
    co_await Seconds(updateRespinDelayTime);
    if (autoSpin) StartSpin();
  }
  co_await Result();
  reelGroup->OnStateEnd.RemoveAllOf(this);
}

void LinkFeature1023::StartSpin() {
  if (!isPlay_) return;
  // A call while the reels are turning asks them to stop early instead.
  if (reelGroup->IsBusy()) return StopSpin();
  // The exchange uses up the readiness, so a second call before the loop raises it again starts
  // nothing.
  if (respinCount_ <= 0 || !std::exchange(readyToSpin_, false)) return;
  reelGroup->enableFastSpin = fastSpin;
  // Raised before Spin reads the records: the first respin uses 1, since 0 stands for the spin
  // that started the feature.
  ++currentRespinCount_;
  UpdateRespinCount(false, false);
  Spin();
}

void LinkFeature1023::StopSpin() {
  if (isPlay_) reelGroup->ignoreInterval = true;
}

void LinkFeature1023::Spin() {
  coinSoundIndex_ = 0;
  isHit_ = false;
  RespinPlan plan(reelGroup, spinOrder_, kNeverAtRandom);
  for (const CoinInfo& coin : coinManager_->GetCoinInfoList(currentRespinCount_)) {
    int cell = CellOf(coin);
    // A coin that the plan does not take counts as no hit, so it neither refills the counter nor
    // closes its cell.
    if (!plan.Land(cell, CoinIDAt(cell), coin.CoinValueString)) continue;
    isHit_ = true;
    std::erase(spinOrder_, cell);
  }
  // The plan is moved into the routine because this method returns while the reels are still
  // turning.
  StartRoutine(RespinPlan::Spin(std::move(plan)));
}

// --- the result

Routine LinkFeature1023::Result() {
  LinkHUDActive(false, true);
  // From here on StartSpin and StopSpin do nothing.
  isPlay_ = false;
  win_ = 0;
  SetNumber(winCoinText, 0);
  co_await Seconds(resultDelayTime);
  if (coinManager_->EndsWithGrand()) {
    linkHUDAnimator_->SetTrigger(LINK_HUD_LINK_TOGRAND_TRIGGER);
    if (grandjackpot_sound) grandjackpot_sound->PlayWithDelay(grandJackpotStartTime);
    co_await Seconds(grandJackpotWaitTime);
    slots::Play(bonus_win2_sound);
    // The grand jackpot is added before the coins, so the total already holds it when the first
    // coin arrives.
    AddWin(*coinManager_->GetLastCoinInfo());
    co_await Seconds(grandJackpotEndTime);
  }
  for (int cell : Cells()) {
    int pos = IsFree() && cell == bigReelIndex ? convertReelIndex : cell;
    const CoinInfo* coin = coinManager_->GetCoinInfoByPos(pos);
    // The grand jackpot names a cell too, and is counted already.
    if (coin && coin->JackpotKind != kGrandCoin) co_await Collect(cell, *coin);
  }
  co_await Seconds(grandJackpotDelayTime);
}

// The coin is taken by value so that the routine has its own copy across the waits.
Routine LinkFeature1023::Collect(int cell, CoinInfo coin) {
  Ref<Symbol> symbol = BoardSymbol(*reelGroup, cell);
  Ref<LinkEffect1023> effect = linkEffectOP_.Get();
  // The flight is not awaited as a whole: the win rises when the value arrives, and the next coin
  // may set out while the end burst still shows. Several effects can therefore be in use at once.
  StartRoutine(effect->Play(symbol->object->Position(), linkEffectTarget->Position(),
                            [this](Ref<LinkEffect1023> used) { linkEffectOP_.Return(used); }));
  symbol->SetVisual(SymbolVisualType::Hit);
  co_await Seconds(effect->GetTimeGoalTarget());
  changedCoinVisuals_.Add(symbol, kCollectedColor);
  AddWin(coin);
}

void LinkFeature1023::AddWin(const CoinInfo& coin) {
  win_ += coin.CoinValueLong;
  // Kinds without an entry in finalJackpotCoins_ raise the win but leave the jackpot display
  // alone.
  if (coin.JackpotKind >= 0 && coin.JackpotKind < std::ssize(finalJackpotCoins_))
    jackpotHUD->SetCoins(coin.JackpotKind, finalJackpotCoins_[coin.JackpotKind]);
  UpdateCoinText(win_);
}

void LinkFeature1023::UpdateCoinText(int64_t win) {
  // Longer numbers get a smaller font: 1,000,000 still has 40, 1,000,001 has 35, and 1,000,000,000
  // has 30.
  winCoinText->fontSize = win <= 1'000'000 ? 40 : win < 1'000'000'000 ? 35 : 30;
  LogDebug("WINcoin : {0}", win);
  SetNumber(winCoinText, win, {}, linkWinTime);
  slots::Play(bonus_win3_sound);
}

}  // namespace slots::s1023
