/*
 * Joins the features of the machine to the slot framework: it handles framework events, decides
 * the slot type from the last server answer and changes music, HUDs and backgrounds to match.
 * Questions about spins and frames are answered from Info and extraDataManager, so a new answer
 * has to be taken in before they are asked. A type change takes effect in SetupSlotType; methods
 * such as IsFrameholdFeature and UpdateSpinCount then go by currentSlotType.
 */
#include "slots/machines/1054/slot_machine_1054.h"

#include "slots/framework/reels/converters/reel_converter.h"
#include "slots/machines/1054/displays_1054.h"
#include "slots/machines/1054/extra_data_1054.h"
#include "slots/machines/1054/framehold_feature_1054.h"
#include "slots/machines/1054/frames_1054.h"
#include "slots/machines/1054/link_feature_1054.h"
#include "slots/machines/1054/popups_1054.h"
#include "slots/machines/1054/super_bonus_1054.h"
#include "slots/machines/1054/trails_1054.h"
#include "slots/machines/common/common.h"

namespace slots::s1054 {

FIELDS(SlotMachine1054, extraDataManager, frameholdManager, coinManager, popupManager, trailManager,
       mysteryFeature, frameholdFeature, linkFeature, baseReelGroup, frameholdReelGroup,
       linkReelGroup, baseCountHUD, linkCountHUD, superBonusHUD, startToolTip, superBonusIntro,
       bgAnimator, machineAnimator, frameholdFeatureStartDelay, linkScatterStartDelay,
       linkScatterEndDelay, noHitLinkStartDelay, linkFeatureAfterDelay, bgmArray, sfxGameIntro,
       sfxAppearScatter, sfxBellScatter, sfxSuperFreeInOutPre, sfxLongSpin, sfxSuperBonusIntro)
METHODS(SlotMachine1054, OnReelEffectAppear, OnReelEffectDisappear)

// --- the framework

SlotMachine1054::SlotMachine1054() { UseInfo(info1054); }

void SlotMachine1054::OnSlotMachineAwake() {
  reelGroup->OnStateEnd.Add(this, &SlotMachine1054::OnBaseReelStateEnd);
  OnTotalBetChange.Add(this, &SlotMachine1054::OnTotalBetChanged);
  if (info1054->IsFrameholdFeature) info1054->SetupExtSyms();
}

void SlotMachine1054::OnStartButtonClicked() {
  startToolTip->Close();
  StartSpin();
}

void SlotMachine1054::StopSpin(const SpinData& spinData) {
  if (TakeSpinAnswer(spinData)) NextState(SlotMachineState::SPIN_UPDATE);
}

// The spin count and the frame cells are read from the extra data, so UpdateExtraData comes before
// both. RemoveAllFramehold also forgets the marked cells, so each listed cell counts as new and
// gets a frame with the silent Enter effect.
void SlotMachine1054::OnTotalBetChanged(int64_t) {
  StopRepeatWinningLines(true);
  UnactiveFrameholdReelGroup();
  ClearFrameholdReel(false, true);
  extraDataManager->UpdateExtraData();
  UpdateSpinCount(true);
  if (currentSlotType == SlotType::Link) return;  // no frames over the link board
  frameholdManager->RemoveAllFramehold(true);
  frameholdManager->UpdateFrameholdInfo(FrameholdPositionList());
  frameholdManager->UpdateFramehold(UpdateType::Enter);
}

void SlotMachine1054::SaveSymbols(bool) {
  savedSymbols.clear();
  for (BaseReel& reel : reelGroup->Reels()) {
    std::vector<std::string>& column = savedSymbols.emplace_back();
    // Saves the ids from the last symbol to the first: with six symbols, symbol 5 becomes entry 0
    // and symbol 0 entry 5. LoadSymbols counts on this order.
    for (int i = reel.AllSymbolsLength(); i-- > 0;) column.push_back(reel.GetSymbol(i)->id);
  }
  LogDebug("[Slot Machine] Save Symbols");
}

void SlotMachine1054::LoadSymbols() {
  if (savedSymbols.empty()) return;
  // A symbol that goes back to the pool must not keep forwarding its looks.
  ClearFrameholdReel(false, true);
  reelGroup->GetComponent<ReelConverter>()->RemoveDelegateTrigger();
  for (int column = 0; const std::vector<std::string>& ids : savedSymbols) {
    Ref<BaseReel> reel = reelGroup->GetReel(column++);
    ReelStrip& strip = reel->reelStrip;
    strip.Jump(reelStripHelper->FindStopIndexOnReelStrip(strip, ids));
    // Turns the saved order round again: with six ids, i = 0 reads entry 5. The reel must not have
    // more symbols than were saved.
    for (int i = 0; i < reel->AllSymbolsLength(); ++i)
      reel->ChangeSymbol(i, ids[ids.size() - 1 - static_cast<size_t>(i)]);
  }
  LogDebug("[Slot Machine] Load Symbols");
}

std::string SlotMachine1054::GetCommonAssetBunddleName() const { return commonAssets->Name; }

// --- what the last answer says

int64_t SlotMachine1054::BaseSpinCount() const { return extraDataManager->GetBaseSpinCount(); }
int SlotMachine1054::FreespinEntryCount() const { return extraDataManager->FreespinEntryCount; }
bool SlotMachine1054::IsLinkWaiting() const {
  return extraDataManager->IsTodoLinkFreespinEndTrigger;
}

// The answer that starts the free spins counts, the one that ends them does not.
bool SlotMachine1054::IsFreespin() const {
  return (Info->IsFreespin || Info->IsFreespinStart) && !Info->IsFreespinEnd;
}
// Unlike in IsFreespin, the ending answer counts as well, so JudgeSlotType still gives Link for
// it.
bool SlotMachine1054::IsLinkRespin() const {
  return Info->IsLinkRespin || Info->IsLinkRespinStart || Info->IsLinkRespinEnd;
}

// Free spin types qualify with any held frame, while the base game does so only when its count
// equals BASE_FRAMEHOLD_FEATURE_SPINCOUNT. Link does not, whatever the frames.
bool SlotMachine1054::IsFrameholdFeature() const {
  if (currentSlotType == SlotType::Link || CurrentReelMode == ReelMode::LinkRespin ||
      extraDataManager->GetFrameHoldCount() <= 0)
    return false;
  return IsFreeSlotType() || BaseSpinCount() == BASE_FRAMEHOLD_FEATURE_SPINCOUNT;
}

// Goes by the current slot type alone; GetFrameholdPositionList also looks at the answer.
const Cells& SlotMachine1054::FrameholdPositionList() const {
  return IsFreeSlotType() ? extraDataManager->freespinFrameHoldPositionList
                          : extraDataManager->normalFrameHoldPositionList;
}

// The answer that starts free spins still uses the normal lists, even when the slot type is
// already a free one. Otherwise Info->IsFreespin is enough, whatever the slot type.
bool SlotMachine1054::UsesFreespinFrames() const {
  return (IsFreeSlotType() || Info->IsFreespin) && !Info->IsFreespinStart;
}
const Cells& SlotMachine1054::GetFrameholdPositionList() const {
  return UsesFreespinFrames() ? extraDataManager->freespinFrameHoldPositionList
                              : extraDataManager->normalFrameHoldPositionList;
}
const std::vector<int>& SlotMachine1054::GetFrameholdResultList() const {
  return UsesFreespinFrames() ? extraDataManager->framespinResultAtFreespin
                              : extraDataManager->framespinResultAtNormal;
}

int64_t SlotMachine1054::GetJackpotCoin(int grade) const { return Info->jackpotCoins.at(grade); }

// --- cells

int SlotMachine1054::BaseReelGroupRow() const { return baseReelGroup->Row(); }
int SlotMachine1054::BaseReelGroupColumn() const { return baseReelGroup->Column(); }

// Takes the board's size from Info, while the way back below uses baseReelGroup; the two match
// only if both have the same columns and rows.
int SlotMachine1054::ConvertSymbolPositionToReelIndex(SymbolPosition cell) const {
  return SlotMachineUtils::ConvertSymbolPositionToIndex(cell, Info->ReelColumn, Info->ReelRow);
}
SymbolPosition SlotMachine1054::ConvertReelIndexToBaseReelPosition(int cellIndex) const {
  return SlotMachineUtils::ConvertIndexToSymbolPosition(cellIndex, BaseReelGroupColumn(),
                                                        BaseReelGroupRow());
}
Vec3 SlotMachine1054::ConvertSymbolPositionToVector3(SymbolPosition cell) const {
  return reelGroup->GetSymbolPos(cell.reelIndex, cell.mainIndex);
}

// --- slot types

SlotType SlotMachine1054::JudgeSlotType() const {
  // Link comes first, so a link feature inside free spins is Link. The last free spin, with
  // IsFreespinEnd set, still counts as Free or Super.
  if (IsLinkRespin()) return SlotType::Link;
  if (!Info->IsFreespin && !Info->IsFreespinStart && !Info->IsFreespinEnd) return SlotType::Base;
  return IsSuperEntry() ? SlotType::Super : SlotType::Free;
}

// A type that is already set changes nothing, so the music does not start over. None is resolved
// from the answer after that check, so the whole set-up runs even if the result is the current
// type again.
void SlotMachine1054::SetupSlotType(SlotType type) {
  if (type == currentSlotType) return;
  if (type == SlotType::None) type = JudgeSlotType();
  // currentSlotType has to change first, as UpdateSpinCount reads it.
  prevSlotType = std::exchange(currentSlotType, type);
  LogDebug("SETUP SLOT TYPE :: {0} -> {1}", prevSlotType, type);
  UpdateSpinCount(false);
  PlayBGM(type);
  for (const Ref<Animator>& animator : {bgAnimator, machineAnimator})
    SetTrigger(animator, slotTypeTriggerHashArr[static_cast<size_t>(type)]);
  type == SlotType::Base ? baseCountHUD->Appear() : baseCountHUD->Disappear();
  type == SlotType::Link ? linkCountHUD->Appear() : linkCountHUD->Disappear();
  type == SlotType::Link ? superBonusHUD->Disappear() : superBonusHUD->Appear();
  if (type == SlotType::Super) Play(sfxSuperFreeInOutPre);
}

void SlotMachine1054::UpdateSpinCount(bool isEffectTrigger) {
  if (currentSlotType == SlotType::Base) baseCountHUD->Counting(BaseSpinCount(), isEffectTrigger);
}

void SlotMachine1054::PlayBGM(SlotType type) { Play(ItemAt(bgmArray, static_cast<int>(type))); }
void SlotMachine1054::StopBGM() { StopSounds(bgmArray); }
void SlotMachine1054::SwitchJukebox(int index) { winSoundPlayer->SelectJukeBox(index); }

// The average bet from the extra data applies from 1 upwards; below that the current total bet
// stands in. It is set before the two dispatches, which pass on the bet and jackpot coins read
// afterwards.
void SlotMachine1054::SetAverageBetLog() {
  if (extraDataManager->AverageBet < 1)
    LogWarning("[SlotMachine1054] the extras lack the average bet");
  SetAverageBet(extraDataManager->AverageBet < 1 ? GetCurrentTotalBet()
                                                 : extraDataManager->AverageBet);
  LogDebug("SuperBonus Average Bet : {0}", GetCurrentTotalBet());
  DispatchChangeTotalBet(GetCurrentTotalBet());
  DispatchChangeJackpotCoins(Info->GetSuggestFinalJackpotCoins());
}

// --- looks

void SlotMachine1054::ActiveFrameholdReelGroup() { frameholdReelGroup->object->SetActive(true); }
void SlotMachine1054::UnactiveFrameholdReelGroup() { frameholdReelGroup->object->SetActive(false); }

// Works once for each frame result: the first call takes the flag down, and further ones return at
// once. Callers therefore need not know whether there is anything to clear.
void SlotMachine1054::ClearFrameholdReel(bool isLockVisual, bool isSetIdle) {
  if (!std::exchange(frameholdFeature->isFrameResult, false)) return;
  frameholdFeature->ClearVisualDelegateSymbols();
  frameholdFeature->ClearCachedSubstituteVisualSymbols(isLockVisual, isSetIdle);
}

void SlotMachine1054::ChangeBaseSymbolVisual(SymbolVisualType type, int index, int reelIndex,
                                             int mainIndex) {
  if (Ref<Symbol> symbol = SymbolIn(*baseReelGroup, {reelIndex, mainIndex}))
    symbol->SetVisual(type, index);
}

void SlotMachine1054::ChangeFrameVisual(const FrameInfo& frameInfo) {
  for (auto [cell, result] : frameInfo) {
    Ref<Symbol> symbol = SymbolIn(*baseReelGroup, cell);
    // Link symbols keep their own look. For the others the lock comes after the new look, so that
    // it holds that one.
    if (symbol->isLink) continue;
    symbol->SetVisual(SymbolVisualType::Idle, result == WILD_SYMBOL_ID
                                                  ? SymbolVisualIndex::FrameWild
                                                  : SymbolVisualIndex::FrameNormal);
    symbol->LockVisual();
  }
}

// --- scatters

std::vector<Ref<Symbol>> SlotMachine1054::VisibleScatters() const {
  std::vector<Ref<Symbol>> scatters;
  for (const Ref<Symbol>& symbol : MainSymbols(*baseReelGroup))
    if (symbol->id == SCATTER_SYMBOL_ID) scatters.push_back(symbol);
  return scatters;
}

void SlotMachine1054::ChangeScatterVisual() {
  for (const Ref<Symbol>& scatter : VisibleScatters())
    scatter->AddSubstituteVisual(SymbolVisualType::Hit, 0, SymbolVisualType::Hit, 1);
}

// A scatter is announced only while three can still be reached.
void SlotMachine1054::OnBaseReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  // The count starts over with reel 0, so that reel has to slow down before the others.
  if (reelIndex == 0) scatterCount = 0;
  for (const Ref<Symbol>& symbol : MainSymbols(*reel)) {
    if (symbol->id != SCATTER_SYMBOL_ID) continue;
    // Reels 0 and 1 need the first scatter, 2 and 3 the second, 4 the third. A scatter that falls
    // short is counted all the same, and no reel counts more than one.
    if (++scatterCount > reelIndex / 2) {
      Play(sfxAppearScatter);
      symbol->SetVisual(SymbolVisualType::Etc1);
    }
    return;
  }
}

void SlotMachine1054::OnReelEffectAppear() {
  // A stop still waiting would cut off the sound started next.
  stopLongSpinSound_.Stop();  // that of the reel before
  Play(sfxLongSpin);
  for (const Ref<Symbol>& scatter : VisibleScatters()) scatter->SetVisual(SymbolVisualType::Extra);
}
void SlotMachine1054::OnReelEffectDisappear() {
  // The handle is kept so that OnReelEffectAppear can cancel the stop within the 0.7 seconds.
  stopLongSpinSound_ = StartRoutine(StopLongSpinSound(0.7f));
}

// Cancelled during the wait, it leaves both the sound and the scatters' Extra look as they are.
Routine SlotMachine1054::StopLongSpinSound(float delay) {
  co_await WaitForSeconds(delay);
  Stop(sfxLongSpin);
  for (const Ref<Symbol>& scatter : VisibleScatters()) scatter->SetVisual(SymbolVisualType::Idle);
}

}  // namespace slots::s1054
