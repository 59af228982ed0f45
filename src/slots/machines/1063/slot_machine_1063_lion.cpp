// The lion: it takes the first reel, more coins land, and it collects them all.
#include "engine/text/text.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "slots/machines/1063/slot_machine_1063.h"
#include "slots/machines/common/common.h"

namespace slots::s1063 {
namespace {

constexpr SymbolVisualInfo kPlainAppear{SymbolVisualType::Appear, 0};
constexpr SymbolVisualInfo kLionAppear{SymbolVisualType::Appear, 1};

}  // namespace

// Row 1 is the middle of rows 0 to 2 on the first reel. Its position is read once here and reused
// by each intro.
void SlotMachine1063::InitializeFuLionFeature() {
  fuLionSymbol = Instantiate(fuLionSymbolTemplate, object);
  HideFuLionSymbol();
  fuLionTrails_ = {fuLionTrailEffectTemplate, fuLionTrailEffectPoolRoot, kTrails};
  fuLionFeatureState = FuLionFeatureState::None;
  fuLionSymbolPosition = Reels().GetSymbolPos(0, 1);
}

void SlotMachine1063::ShowFuLionSymbol(Ref<SceneObject> parent, Vec3 position) {
  fuLionSymbol->object->SetParent(parent ? parent : Ref<SceneObject>(object));
  fuLionSymbol->object->SetPosition(position);
  Reactivate(fuLionSymbol->object);
}

// Both characters go off before the one of the mode goes on, so two never show at once and None
// leaves neither. The names are indexed by the mode and must keep the order of its values.
void SlotMachine1063::SetFuLionFeatureMode(FuLionMode mode) {
  constexpr std::array names{"None", "Normal", "Free"};
  LogDebug("SetFuLionFeatureMode - mode : {0}", names[static_cast<size_t>(mode)]);
  fuLionFeatureState = FuLionFeatureState::None;
  currentFuLionMode = mode;
  HideFuLionSymbol();
  normalFuLionCharacter->object->SetActive(false);
  moreFuLionCharacter->object->SetActive(false);
  if (auto character = GetCurrentFuLionCharacter()) character->object->SetActive(true);
  if (mode == FuLionMode::Normal) normalFuLionCharacter->PotLevel(Info->PotLevel);
}

Ref<BaseFuLionFeatureCharacter1063> SlotMachine1063::GetCurrentFuLionCharacter() const {
  if (currentFuLionMode == FuLionMode::Free) return moreFuLionCharacter;
  if (currentFuLionMode == FuLionMode::Normal) return normalFuLionCharacter;
  return {};
}

// The substitute is global and stays until it is removed: the intro adds it and the result takes
// it back, so coins that land in between get the lion's look.
void SlotMachine1063::SetDpSymbolsAppearAnimation() {
  for (std::string_view id : SlotMachineInfo1063::SYMBOL_ID_DP_LIST)
    Symbol::AddSubstituteVisualAtGlobal(id, kPlainAppear, kLionAppear);
}
void SlotMachine1063::ClearDpSymbolsAppearAnimation() {
  for (std::string_view id : SlotMachineInfo1063::SYMBOL_ID_DP_LIST)
    Symbol::RemoveSubstituteVisualAtGlobal(id, kPlainAppear);
}
// Clearing works by adding: a wild that asks for its appear look gets the idle one.
// SetWildSymbolAppearAnimation restores the look by removing this substitute.
void SlotMachine1063::ClearWildSymbolAppearAnimation() {
  Symbol::AddSubstituteVisualAtGlobal(SlotMachineInfo1063::SYMBOL_ID_WILD, kPlainAppear,
                                      {SymbolVisualType::Idle, 0});
}
void SlotMachine1063::SetWildSymbolAppearAnimation() {
  Symbol::RemoveSubstituteVisualAtGlobal(SlotMachineInfo1063::SYMBOL_ID_WILD, kPlainAppear);
}

// Passes on trigger 1 only; the mystery trigger, 2, counts as a failure here.
void SlotMachine1063::CheckFuLionFeatureSignal(slots::SignalEffect::CustomConditionStatus status) {
  if (!Info->IsFuLionFeatureTrigger) status.Failure();
}

std::vector<Ref<Symbol>> SlotMachine1063::BonusSymbolsOf(int reel) const {
  std::vector<Ref<Symbol>> found;
  // Goes from the highest active row down to 0, the order in which the coins of a column are later
  // collected. The smaller of the two row counts keeps the index inside the reel.
  for (int row = std::min(Info->ActiveRow, Reels().Row()) - 1; row >= 0; --row)
    if (Ref<Symbol> symbol = Reels().GetReel(reel)->GetMainSymbol(row); symbol->isBonus)
      found.push_back(symbol);
  return found;
}

// --- it arrives

Routine SlotMachine1063::IntroFuLionFeature(bool isSpinning) {
  LogDebug("IntroFuLionFeature : isSpinning - {0}", isSpinning);
  fuLionFeatureState = FuLionFeatureState::Intro;
  SetDpSymbolsAppearAnimation();
  ClearWildSymbolAppearAnimation();
  // The wait for the landing also ends on a force stop, so one left from before would end it at
  // once.
  if (IsForceStop) ResetForceStop();
  float delay = fuLionFeatureSymbolChangeDelay + fuLionFeatureSymbolChangeDuration;
  if (Info->IsExpandReel)
    delay += fuLionFeatureSymbolExpandEffectDelay + fuLionFeatureSymbolExpandEffectAfterDelay;
  GetCurrentReelEffect()->GetPreset(0).firstShowingDelay = delay;
  LogDebug("showReelEffectDelay : {0}", delay);
  isValidForceStop = false;
  HideFuLionSymbol();

  if (isSpinning) {
    if (Info->IsFuLionFeatureTrigger) Reels().GetReel(1)->keepSpinning = true;
    // The handler can only raise this flag, so it is lowered before the handler is added.
    hasLionLanded_ = false;
    Reels().OnStateEnd.Add(this, &SlotMachine1063::OnReelStateEndInIntro);
    co_await Until([this] { return hasLionLanded_ || IsForceStop; });
    Reels().OnStateEnd.Remove(this, &SlotMachine1063::OnReelStateEndInIntro);
  } else {
    // The reels are at rest and no reel event drives this case, so the first reel is filled with
    // collect symbols and the character jumps from here.
    for (int row = 0; row < Reels().Row(); ++row)
      Reels().GetReel(0)->ChangeMainSymbol(row, SlotMachineInfo1063::SYMBOL_ID_COLLECT);
    reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
    if (auto character = GetCurrentFuLionCharacter()) character->JumpDown();
  }

  isValidForceStop = true;
  co_await WaitForSeconds(fuLionFeatureSymbolChangeDelay);
  ShowFuLionSymbol(Reels().object, fuLionSymbolPosition);
  co_await WaitForSeconds(fuLionFeatureSymbolChangeDuration);
  if (Info->IsExpandReel) {
    co_await WaitForSeconds(fuLionFeatureSymbolExpandEffectDelay);
    // A force stop drops the effect but not the ExpandReel after it, because the rows must open
    // either way.
    if (!IsForceStop) fuLionSymbol->ExpandEffect();
    co_await WaitForSeconds(fuLionFeatureSymbolExpandEffectDuration);
    ExpandReel(Info->ActiveRow, true);
    co_await WaitForSeconds(fuLionFeatureSymbolExpandEffectAfterDelay);
  }
  if (isSpinning) KeepSpinning(false);
  fuLionFeatureState = FuLionFeatureState::None;
}

// With a nudge, the first reel counts as landed only when its Nudge state ends, and the end of
// Stop is passed over. The end of its slowdown is where the nudge count is given, the character
// jumps and force stops become valid again. On the other reels that moment gives the coins their
// lion look.
void SlotMachine1063::OnReelStateEndInIntro(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) {
    ReelState last = Info->IsFuLionFeatureNudge ? ReelState::Nudge : ReelState::Stop;
    hasLionLanded_ |= reelIndex == 0 && state == last;
  } else if (reelIndex == 0) {
    dimmedSymbolData.SetEnable(true);
    if (Info->IsFuLionFeatureNudge) reel->SetNudgeCount(Info->FuLionFeatureNudgeCount);
    if (auto character = GetCurrentFuLionCharacter()) character->JumpDown();
    isValidForceStop = true;
  } else {
    for (const Ref<Symbol>& coin : BonusSymbolsOf(reelIndex)) coin->SetVisual(kLionAppear);
  }
}

Routine SlotMachine1063::ExtraDpFuLionFeature() {
  LogDebug("ExtraDpFuLionFeature");
  fuLionFeatureState = FuLionFeatureState::ExtraDP;
  co_await Seconds(fuLionFeatureExtraSymbolDelay);
  if (!IsForceStop) fuLionSymbol->Expect();
  for (int column = 0; column < Reels().Column(); ++column) {
    Ref<BaseReel> reel = Reels().GetReel(column);
    const std::vector<int64_t>& ids = Info->DpSymbolList.at(column);
    bool hasChanged = false;
    // Row 0 and the first id of a list both stand for the bottom, so one index serves both. The
    // list holds just the active rows and can be shorter than the reel.
    for (int row = 0; row < std::min<int64_t>(Reels().Row(), std::ssize(ids)); ++row) {
      int64_t coinId = ids[row];
      // An id of 0 means no coin, and a coin that has already landed stays as it is.
      if (coinId <= 0 || reel->GetMainSymbol(row)->isBonus) continue;
      std::string id = std::to_string(coinId), credit = coinManager.GetStringCoinValue(id);
      // An id without a value is skipped before the symbol changes, so no coin appears blank.
      if (credit.empty()) {
        LogWarning("[1063] there is no coin " + id);
        continue;
      }
      Ref<Symbol> coin = reel->ChangeMainSymbol(row, id);
      coin->SetValue(credit);
      coin->SetVisual(kLionAppear);
      hasChanged = true;
    }
    if (hasChanged) co_await WaitForSeconds(fuLionFeatureExtraSymbolInterval);
  }
  fuLionFeatureState = FuLionFeatureState::None;
}

// --- it collects

auto SlotMachine1063::ConvertCoins() -> std::vector<Coin> {
  std::vector<Coin> converted;
  for (int column = 0; column < Reels().Column(); ++column)
    for (const Ref<Symbol>& symbol : BonusSymbolsOf(column)) {
      if (!symbol->GetComponent<CoinVisual>()) continue;
      // A value that does not parse makes the coin worth 0, yet it stays in the list and still
      // flies.
      int64_t credit = text::Parse<int64_t>(symbol->Value()).value_or(0);
      int64_t coins = Info->ConvertCreditToDP(credit);
      LogDebug(
          "ResultFuLionFeature - id : {0} , credit : {1} , dp : {2} , lines : {3} , totalBet : {4}",
          symbol->id, credit, coins, Info->GetPaylinesCount(), GetCurrentTotalBet());
      // From here the coin carries an amount and no longer its credit, so the conversion must not
      // run twice on the same coins. The exact number travels on in the returned list.
      symbol->SetValue(StringUtils::ToGeneralKMB(coins));
      converted.push_back({symbol, coins});
    }
  return converted;
}

Routine SlotMachine1063::FlyToTotalWin(Ref<Symbol> symbol) {
  Ref<MovableEffect> trail = fuLionTrails_.Get();
  Vec3 from = symbol->object->Position();
  float scale = 1;
  Ref<Canvas> canvas = MachineUI->object->GetComponentInParent<Canvas>(true);
  // The start goes through the viewport so that the trail leaves from the same spot on the screen
  // under the canvas's camera. With orthographic sizes of 10 there and 5 for the main camera, the
  // scale is 2, which keeps the trail's apparent size. Without both cameras, position and scale
  // stay unconverted.
  if (Ref<Camera> barCamera = canvas ? canvas->worldCamera : nullptr; barCamera && mainCamera) {
    scale = barCamera->orthographicSize / mainCamera->orthographicSize;
    from = barCamera->ViewportToWorld(mainCamera->WorldToViewport(from));
  }
  trail->object->SetParent(fuLionTrailEffectRoot);
  trail->object->SetLocalScale({scale, scale, 1});
  symbol->SetVisual(SymbolVisualType::Etc3);
  Vec2 to = MachineUI->GetTotalWinCoinsPosition();
  auto onState = [this, trail](MovableEffect::State state) {
    if (state == MovableEffect::State::EndEffect) fuLionTrails_.Return(trail);
  };
  return trail->WaitForPlayComplete(from, Vec3{to.x, to.y, 0}, onState);
}

Routine SlotMachine1063::ResultFuLionFeature() {
  LogDebug("ResultFuLionFeature");
  fuLionFeatureState = FuLionFeatureState::Result;
  ClearDpSymbolsAppearAnimation();
  SetWildSymbolAppearAnimation();
  co_await Seconds(fuLionFeatureChangeDpDelay);
  int count = 0;
  for (int column = 1; column < Reels().Column(); ++column)
    for (const Ref<Symbol>& coin : BonusSymbolsOf(column)) {
      coin->SetVisual(SymbolVisualType::Hit);
      ++count;
    }
  // The first reel is left out, since the lion covers it: with 3 active rows and 5 columns the
  // screen is full at 3 * 4 = 12 coins.
  bool isFull = count == Info->ActiveRow * (Reels().Column() - 1);
  isFull ? fuLionSymbol->CollectAll() : fuLionSymbol->CollectFinal();
  std::vector<Coin> converted = ConvertCoins();
  co_await Seconds(fuLionFeatureChangeDpAfterDelay);

  // Read once, so the targets do not depend on how far a running count has come: from 1000, coins
  // of 200 and 300 count to 1200 and then 1500.
  int64_t before = MachineUI->GetTotalWinCoins(), total = 0;
  for (const Coin& coin : converted) {
    co_await FlyToTotalWin(coin.symbol);
    total += coin.coins;
    CountWins(coin.coins, before + total, fuLionFeatureWinDuration, WinGrade::Normal);
  }
  // Graded on the coins of this feature alone, without the wins that came before.
  if (WinGrade grade = GetWinGrade(total); IsBigWin(grade)) {
    co_await Seconds(fuLionFeatureEndBigwinDelay);
    co_await HitBigwin(grade, total, total, false, false);
  }
  fuLionFeatureState = FuLionFeatureState::None;
}

// Runs beside the next spin, whose own lion may arrive meanwhile.
Routine SlotMachine1063::OutroFuLionFeature() {
  constexpr float kJumpSeconds = 1;
  LogDebug("OutroFuLionFeature");
  if (Info->IsExpandReel) ExpandReel(Info->ActiveRow, false);
  fuLionFeatureState = FuLionFeatureState::Outro;
  dimmedSymbolData.SetEnable(false);
  fuLionSymbol->Outro();
  co_await Seconds(fuLionFeatureEndInterval);
  if (auto character = GetCurrentFuLionCharacter()) character->JumpUp();
  co_await Seconds(kJumpSeconds);
  // An intro that began during the waits has changed the state, and it shows the same lion object,
  // so hiding it now would remove the new lion.
  if (fuLionFeatureState != FuLionFeatureState::Outro) co_return;
  HideFuLionSymbol();
  fuLionFeatureState = FuLionFeatureState::None;
}

}  // namespace slots::s1063
