/*
 * Runs the spin cycle as coroutine states, each naming its successor through NextState. A bonus
 * symbol that lands is pinned to its reel as a sticky symbol and the reel leaves
 * bonusReelIndexList_, so a respin turns just the reels still listed. When the bonus feature wins,
 * the result goes to BonusResultState, which pays the held symbols one by one. GetStateBeforeEnd
 * is the junction to which the added states return. EnterState has to call SetupSea before Intro,
 * because the intro moves the reels relative to the places recorded there.
 */
#include "slots/machines/1013/slot_machine_1013.h"

#include "engine/ui/camera.h"
#include "engine/ui/event_system.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/renderer.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1013/my_sea_1013.h"
#include "slots/machines/1013/pick_bonus_1013.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1013 {

FIELDS(ReelFrameInfo, normal, bonus)
FIELDS(SlotMachine1013, freespinStartDelay, startBonusDelay, startBonusDuration, startBonusView,
       claimBonusNormalInterval, claimBonusBigInterval, claimBonusEndDelay, claimBonusCoinTime,
       bonusBigValueMin, claimBonusNormalSFX, claimBonusBigSFX, respinSFX, chestAppearedSFX, intro,
       seaHUD, mySea, pickBonus, camera, reelFrameInfoList, introDuration, seaViewPosX,
       seaViewMoveTime, seaViewMoveCurve, seaViewReelPosx, seaViewReelMoveInTime,
       seaViewReelMoveInInterval, seaViewReelMoveInCurve, seaViewReelMoveOutTime,
       seaViewReelMoveOutInterval, seaViewReelMoveOutCurve, frontBg, frontBgPosX, frontBgMoveTime,
       frontBgCurve, mySeaUpgradeSFX, pickBonusPosY, pickBonusMoveInTime, pickBonusMoveInCurve,
       pickBonusMoveOutTime, pickBonusMoveOutCurve, pickBonusStartDelay, pickBG1, pickBG2,
       pickBgDisableColor)
METHODS(SlotMachine1013, OnReelEffecSymbolAppeared, SetInteractable, NeedMoreCoins)

SlotMachine1013::SlotMachine1013() {
  // NextState and GetStateBeforeEnd name states by string, so each of these has to be registered
  // under the same constant that is used to reach it.
  AddState(BONUS_START, &SlotMachine1013::BonusStartState);
  AddState(BONUS_RESULT, &SlotMachine1013::BonusResultState);
  AddState(STATE_SEA_COLLECTION, &SlotMachine1013::SeaCollectionState);
  AddState(STATE_SEA_UPGRADE, &SlotMachine1013::SeaUpgradeState);
  AddState(STATE_PICK_BONUS, &SlotMachine1013::PickBonusState);
}

// --- entering and leaving

void SlotMachine1013::OnCreated() {
  Base::OnCreated();
  intro->SetActive(false);
  startBonusView->SetActive(false);
  reelEffect_ = object->GetComponentInChildren<ReelEffect>(true);
  eventSystem_ = EventSystem::Current();
  pickBonus->Initialize();
  pickBonus->Hide();
  SetAllReelFrames(false);
}

Routine SlotMachine1013::EnterState() {
  CacheOwnPopup<PopupBehaviour>(*this, POPUP_PICK_BONUS);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1013::OnReelStateEvent);
  SetupSea();
  seaHUD->object->SetActive(false);
  co_await Intro();
  seaHUD->object->SetActive(true);
  // Entering in the middle of respins: BonusStartState has not run to set isRespinPlay_, so it is
  // set here, and the holds are rebuilt from the symbols in view.
  if (Info->IsRespin) {
    isRespinPlay_ = true;
    ResotreRespin();
  }
  co_await Base::EnterState();
}

// Leaving during SeaUpgradeState would skip the restore at its end and keep the volume down.
void SlotMachine1013::OnSlotMachineExit() {
  if (GameObjectSingleton<SoundSystem>::IsActive())
    SoundSystem::Instance().RestoreWholeVolume(1, 0);
}

void SlotMachine1013::SetInteractable(bool isOn) {
  if (eventSystem_) eventSystem_->SetEnabled(isOn);
}

void SlotMachine1013::NeedMoreCoins() {
  SetAutoSpin(false);
  MachineUI->SetAutoSpin(false);
  DispatchMoreCoins();
}

// --- spins

Routine SlotMachine1013::IdleState() {
  // Arms one pass through the sea collection for the coming spin; GetStateBeforeEnd disarms it.
  readyToUpdateSea_ = true;
  co_await Base::IdleState();
}

Routine SlotMachine1013::SpinStartState() {
  SwapReelEffectType(Info->IsFreespin, Info->IsRespin);
  isRespinStart_ = false;
  if (Info->IsRespin) {
    // Held reels are no longer in the list, so they stand still. Otherwise the holds are released
    // first, which also refills the list.
    SetSpinReelIndex(bonusReelIndexList_);
  } else {
    RemoveAllStickyBonusSymbols();
    ResetSpinReelIndex();
  }
  SetBonusMode(Info->IsRespin);
  co_await Base::SpinStartState();
}

Routine SlotMachine1013::SpinEndState() {
  // The new levels arrive here, while prevSeaLevel_ and prevCoralLevel_ keep the old ones until
  // ResultEndState, since the collection needs both.
  seaExtras_.Update(*this);
  co_await Base::SpinEndState();
}

Routine SlotMachine1013::ResultStartState() {
  // Skips the base result and the release below: BonusResultState still has to read the sticky
  // symbols.
  if (Info->SpinResult.GetFeatureWinInfo(FEATURE_ID_BONUS)) {
    NextState(BONUS_RESULT);
    co_return;
  }
  if (!Info->IsRespin) RemoveAllStickyBonusSymbols();
  co_await Base::ResultStartState();
}

Routine SlotMachine1013::ResultEndState() {
  co_await Base::ResultEndState();
  if (Info->IsFreespinStart) co_await Seconds(freespinStartDelay);
  prevSeaLevel_ = seaExtras_.seaLevel;
  prevCoralLevel_ = seaExtras_.coralLevel;
}

void SlotMachine1013::BeforeOpeningResult() {
  Base::BeforeOpeningResult();
  RemoveAllStickyBonusSymbols();
}

// Each flag flips as it is read, so a state that asks again moves on. With respins due and the sea
// armed, three successive calls give STATE_SEA_COLLECTION, BONUS_START and then the choice of the
// base.
std::string SlotMachine1013::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  if (std::exchange(readyToUpdateSea_, false)) return std::string(STATE_SEA_COLLECTION);
  if (Info->IsRespin && !std::exchange(isRespinStart_, true)) return std::string(BONUS_START);
  return Base::GetStateBeforeEnd(flags);
}

// --- the look of respins

void SlotMachine1013::SwapReelEffectType(bool isFree, bool isRespin) {
  reelEffect_->type = isRespin ? ReelEffectType::LAST : ReelEffectType::GENERAL;
  // A respin takes the regular effect even within free spins.
  bool usesFree = isFree && !isRespin;
  reelEffect_->Enable(usesFree ? REELEFFECT_INDEX_FREE : REELEFFECT_INDEX_REGULAR);
  reelEffect_->Disable(usesFree ? REELEFFECT_INDEX_REGULAR : REELEFFECT_INDEX_FREE);
}

// The substitutes belong to Symbol and not to this machine, so the mode is read from there. The
// first id can speak for all ten because SetBonusMode changes them together.
bool SlotMachine1013::IsSymbolsBonusMode() {
  return Symbol::ContainsSubstituteVisualAtGlobal(SYMBOLS_BONUSMODE_LIST[0],
                                                  {SymbolVisualType::Idle, 0});
}

// In respins the other symbols have a second idle look, and the reels run on the free strips.
void SlotMachine1013::SetBonusMode(bool on) {
  // Keeps the substitutes from being added or removed twice.
  if (on == IsSymbolsBonusMode()) return;
  for (std::string_view id : SYMBOLS_BONUSMODE_LIST) {
    if (on)
      Symbol::AddSubstituteVisualAtGlobal(id, {SymbolVisualType::Idle},
                                          {SymbolVisualType::Idle, 1});
    else
      Symbol::RemoveSubstituteVisualAtGlobal(id, {SymbolVisualType::Idle});
  }
  Ref<ReelStripFeed> feed = reelGroup->GetComponent<ReelStripFeed>();
  // Free spins keep the strips they have. Outside them the feed changes only from the opposite
  // mode.
  if (!Info->IsFreespin && feed->CurrentReelMode == (on ? ReelMode::Regular : ReelMode::Free))
    feed->Feed(on ? ReelMode::Free : ReelMode::Regular);
}

void SlotMachine1013::SetReelFrame(int reelIndex, bool isBonus) {
  const ReelFrameInfo& frame = reelFrameInfoList.at(reelIndex);
  frame.bonus->SetActive(isBonus);
  frame.normal->SetActive(!isBonus);
}

void SlotMachine1013::SetAllReelFrames(bool isBonus) {
  for (int i = 0; i < std::ssize(reelFrameInfoList); ++i) SetReelFrame(i, isBonus);
}

// --- held bonuses

void SlotMachine1013::OnReelEffecSymbolAppeared(const ReelEffect::TriggeredInfo& triggeredInfo) {
  AddStickyBonusSymbol(triggeredInfo.symbolInfo.column, true);
}

// This and OnReelEffecSymbolAppeared may report the same reel; AddStickyBonusSymbol ignores the
// second call.
void SlotMachine1013::OnReelStateEvent(int reelIndex, ReelState reelState, Ref<BaseReel>) {
  if (reelState == ReelState::Slowdown && isRespinPlay_) AddStickyBonusSymbol(reelIndex, true);
}

void SlotMachine1013::AddStickyBonusSymbol(int reelIndex, bool sfxPlay) {
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  // Makes the call harmless for a reel that already holds a bonus or shows none, which lets
  // ResotreRespin try each column. The sound comes after the check so that it plays once per hold.
  if (reel->ContainsStickySymbols() || !reel->GetMainSymbol(0)->isBonus) return;
  if (sfxPlay) Play(chestAppearedSFX);
  Vec3 place = reel->object->Position();
  Ref<Symbol> held = reel->AddStickyMainSymbol(0, BONUS_SYMBOL_ID, place.x, place.y);
  held->SetVisual(SymbolVisualType::Etc2, 0);
  held->SetVisual(SymbolVisualType::Etc2, 1);
  // A request for the Disable look now shows Etc2 variant 1, so the held symbol keeps its look
  // when symbols are dimmed.
  held->AddSubstituteVisual({SymbolVisualType::Disable}, {SymbolVisualType::Etc2, 1});
  SetReelFrame(reelIndex, true);
  // Keeps the list the exact complement of the held reels.
  std::erase(bonusReelIndexList_, reelIndex);
}

void SlotMachine1013::RemoveAllStickyBonusSymbols() {
  SetAllReelFrames(false);
  // Refilled with each column, held or not, so the next spin turns them all.
  bonusReelIndexList_.clear();
  for (int i = 0; i < reelGroup->Column(); ++i) {
    bonusReelIndexList_.push_back(i);
    Ref<BaseReel> reel = reelGroup->GetReel(i);
    if (!reel->ContainsStickySymbols()) continue;
    Ref<Symbol> held = reel->GetMainSymbol(0, true);
    // Undone while the symbol is still at hand; a reused one would otherwise carry the substitute
    // along.
    held->RemoveSubstituteVisual({SymbolVisualType::Disable});
    held->SetValue("");  // the pool keeps it
    reel->RemoveStickyMainSymbol(0);
  }
}

// The holds follow from the symbols in view: bonuses on reels 0 and 4 leave 1, 2, 3, 5, 6, 7 and 8
// to spin. No sound, as nothing has just landed.
void SlotMachine1013::ResotreRespin() {
  RemoveAllStickyBonusSymbols();
  for (int i = 0; i < reelGroup->Column(); ++i) AddStickyBonusSymbol(i, false);
}

Routine SlotMachine1013::BonusStartState() {
  isRespinPlay_ = true;
  co_await Seconds(startBonusDelay);
  startBonusView->SetActive(true);
  Play(respinSFX);
  co_await Seconds(startBonusDuration);
  startBonusView->SetActive(false);
  NextState(GetStateBeforeEnd());
}

Routine SlotMachine1013::BonusResultState() {
  co_await Seconds(hitDelayTime);
  isRespinPlay_ = false;
  Extras extras = SpinExtras(*Info);
  // The total counter starts from what was won before this spin. With a total of 5000, of which
  // this spin won 1200, it starts at 3800; at a total bet of 100, held values of 2 and 10 bring it
  // to 4000 and then 5000.
  int64_t counted = 0, totalBefore = Info->TotalWinCoins - Info->SpinResult.WinCoinsTotal;
  for (int i = 0; i < reelGroup->Column(); ++i) {
    Ref<BaseReel> reel = reelGroup->GetReel(i);
    if (!reel->ContainsStickySymbols()) continue;
    int value = extras.Int(EXTRAS_START_INDEX_BONUS + i);
    co_await ShowBonusValue(reel->GetMainSymbol(0, true), value);
    counted += SafeProduct(value, GetCurrentTotalBet());
    DispatchWinCoins(counted, claimBonusCoinTime, WinGrade::Normal, true);
    DispatchTotalWinCoins(counted + totalBefore, claimBonusCoinTime);
    co_await Seconds(claimBonusEndDelay);
  }

  // The closing amounts come from the result; the sum counted above only feeds the running
  // display.
  int64_t win = Info->SpinResult.WinCoinsFeature, total = Info->TotalWinCoins;
  if (IsBigWin(win))
    co_await HitBigwin(GetWinGrade(win), win, total, false, false);
  else
    co_await HitNormal(GetWinGrade(win), win, total, false, false);
  DispatchTotalWinCoins(total, 0);
  NextState(GetStateBeforeEnd());
}

Routine SlotMachine1013::ShowBonusValue(Ref<Symbol> held, int64_t value) {
  // Value 7 has index 4 and so variant 4. A value outside the list, such as 8, falls back to
  // variant 0, though its text still reads x8.
  int variant = std::max(LudraExtensions::IndexOf(BONUS_INDEX_LIST, value), 0);
  held->SetVisual(SymbolVisualType::Etc1, variant);
  held->SetVisual(SymbolVisualType::Etc3, variant);
  held->SetValue(Format("x{0}", value));
  if (value < bonusBigValueMin) {
    Play(claimBonusNormalSFX);
    co_await Seconds(claimBonusNormalInterval);
    co_return;
  }
  Play(claimBonusBigSFX);
  Ref<SceneObject> particles = held->object->GetComponentInChildren<ParticleSystem>(true)->object;
  particles->SetActive(true);
  co_await Seconds(claimBonusBigInterval);
  particles->SetActive(false);
}

}  // namespace slots::s1013
