/*
 * Flies trails from reel cells to the super bonus gauges, and from a clover out to the cells that
 * are to get a frame. Both components build their pools when the machine awakes and release them
 * on exit, and both send their flights through one static helper that runs a callback on arrival.
 * The scatter gauge is updated on a timer, whereas gold clovers and mystery frames take effect in
 * that callback.
 */
#include "slots/machines/1054/trails_1054.h"

#include "slots/machines/1054/frames_1054.h"
#include "slots/machines/1054/slot_machine_1054.h"
#include "slots/machines/1054/super_bonus_1054.h"
#include "slots/machines/common/common.h"

namespace slots::s1054 {

// --- to the gauges

FIELDS(TrailManager1054, slotMachine, baseReelGroup, superBonusHUD, scatterTrailPool,
       goldCloverTrailPool, scatterTrailReference, goldCloverTrailReference, scatterTrailDelayTime,
       updateHeartGaugeAfterDelayTime, unactiveTrailDelayTime, goldCloverTrailTermDelayTime,
       sfxTrail, sfxScatterHit)

void TrailManager1054::OnSlotMachineAwake() {
  cloverTrailObjectPool = {scatterTrailReference, scatterTrailPool, POOL_INIT_SIZE};
  goldCloverTrailObjectPool = {goldCloverTrailReference, goldCloverTrailPool, POOL_INIT_SIZE};
}
void TrailManager1054::OnSlotMachineExit() {
  cloverTrailObjectPool.Release();
  goldCloverTrailObjectPool.Release();
}

// The positions keep the order of CellsFromBottom, which is thus the order in which gold clovers
// take off. Without a match the list is empty, and the trail routines then end at once, with no
// sound or delay.
std::vector<Vec3> TrailManager1054::PositionsOf(std::string_view id) const {
  std::vector<Vec3> positions;
  for (SymbolPosition cell : CellsFromBottom(*baseReelGroup))
    if (SymbolIn(*baseReelGroup, cell)->id == id)
      positions.push_back(baseReelGroup->GetSymbolPos(cell.reelIndex, cell.mainIndex));
  return positions;
}
void TrailManager1054::SetupScatterSymbolList() {
  scatterTrailStartPositionList = PositionsOf(SCATTER_SYMBOL_ID);
}
void TrailManager1054::SetupGoldCloverSymbolList() {
  goldCloverTrailStartPositionList = PositionsOf(GOLD_CLOVER_SYMBOL_ID);
}

void TrailManager1054::TrailMove(TrailPool& pool, Ref<CurveMovement> trail, Vec3 start, Vec3 end,
                                 std::function<void()> onArrival) {
  trail->object->SetPosition(start);
  // The trail goes back last, so no other flight can take it while the callback runs. The pool is
  // captured by reference and must outlive the flight.
  trail->Move(end, [&pool, trail, onArrival] {
    if (onArrival) onArrival();
    pool.Return(trail);
  });
}

Routine TrailManager1054::DelayUnactiveTrail(Ref<CurveMovement> trail, float time) {
  co_await Seconds(time);
  trail->object->SetActive(false);
}

Routine TrailManager1054::PlayScatterTrail() {
  SetupScatterSymbolList();
  if (scatterTrailStartPositionList.empty()) co_return;
  // All scatters leave together and share one sound and one gauge update. That update waits for
  // scatterTrailDelayTime, not for the arrivals, so the delay has to suit the flight time.
  for (Vec3 start : scatterTrailStartPositionList)
    TrailMove(cloverTrailObjectPool, cloverTrailObjectPool.Get(), start,
              superBonusHUD->GetScatterGaugePosition());
  Play(sfxTrail);
  co_await Seconds(scatterTrailDelayTime);
  superBonusHUD->UpdateScatterGauge(true);
  Play(sfxScatterHit);
  co_await Seconds(updateHeartGaugeAfterDelayTime);
}

Routine TrailManager1054::PlayGoldCloverTrail() {
  constexpr int kCloversForUpgrade = 4;
  SetupGoldCloverSymbolList();
  if (goldCloverTrailStartPositionList.empty()) co_return;
  // The count goes up at take-off, ahead of the gauge on screen. Say it starts at 3 with two
  // clovers: the first flies to place 4, and if the HUD then reports an upgrade, the count drops
  // to 0 and the upgrade is awaited, so the second flies to place 1.
  trailGauge_ = superBonusHUD->CurrentSuperGauge;
  // The loop suspends between flights, so it walks a copy that another call of
  // SetupGoldCloverSymbolList cannot change under it.
  for (Vec3 start : std::vector(goldCloverTrailStartPositionList)) {
    if (superBonusHUD->IsFullSuperBonusGauge()) break;
    TrailMove(goldCloverTrailObjectPool, goldCloverTrailObjectPool.Get(), start,
              superBonusHUD->GetSuperGaugePosition(++trailGauge_), [this] {
                superBonusHUD->HitGoldClover();
                superBonusHUD->UpdateSuperGauge(trailGauge_, true);
              });
    Play(sfxTrail);
    co_await Seconds(goldCloverTrailTermDelayTime);
    if (!superBonusHUD->IsSuperBonusUpgrade() || trailGauge_ != kCloversForUpgrade) continue;
    trailGauge_ = 0;
    co_await superBonusHUD->UpgradeSuperBonus(superBonusHUD->CurrentMultiple + 1, false);
  }
}

// --- from the mystery clover

FIELDS(MysteryFeature1054, slotMachine, frameholdManager, mysteryClover, trailPool, goldTrailPool,
       trailReference, goldTrailReference, minDuration, maxDuration, durationCurve, scaleCurve,
       useScale, startScale, endScale, mysteryCloverUnactiveDelayTime, mysteryTrailDelayTime,
       sfxBaseMystery, sfxFreeMystery)

void MysteryFeature1054::OnSlotMachineAwake() {
  trailObjectPool = {trailReference, trailPool, POOL_INIT_SIZE};
  goldTrailObjectPool = {goldTrailReference, goldTrailPool, POOL_INIT_SIZE};
}
void MysteryFeature1054::OnSlotMachineExit() {
  trailObjectPool.Release();
  goldTrailObjectPool.Release();
  StopAllRoutines();
}

Routine MysteryFeature1054::Play(Cells mysteryFeaturePositionList, SlotType type) {
  if (mysteryFeaturePositionList.empty()) co_return;
  targetPositionList = std::move(mysteryFeaturePositionList);
  LogDebug("Mystery Feature - Clover Count : {0}", targetPositionList.size());
  // Runs beside the trails and is not awaited, so Play can end while the clover is still shown.
  StartRoutine(PlayMysteryClover());
  co_await PlayTrail(type);
}

Routine MysteryFeature1054::PlayMysteryClover() {
  PlaySFX();
  mysteryClover->SetActive(true);
  co_await Seconds(mysteryCloverUnactiveDelayTime);
  mysteryClover->SetActive(false);
}

void MysteryFeature1054::PlaySFX() {
  // The sound follows the machine's current type, not the type given to Play. The name is
  // qualified because the member Play hides the free function.
  if (slotMachine->currentSlotType == SlotType::Base) slots::Play(sfxBaseMystery);
  if (slotMachine->IsFreeSlotType()) slots::Play(sfxFreeMystery);
}

Routine MysteryFeature1054::PlayTrail(SlotType type) {
  co_await Seconds(mysteryTrailDelayTime);
  TrailMove(type);
  // This fixed second is the time the flights have to land, as their arrivals are not awaited.
  co_await Seconds(1);
}

void MysteryFeature1054::TrailMove(SlotType type) {
  AddType addType = type == SlotType::Super ? AddType::MysteryGold : AddType::Mystery;
  TrailPool& pool = type == SlotType::Super ? goldTrailObjectPool : trailObjectPool;
  LogDebug("Add Type :: " + EnumName(addType));
  for (SymbolPosition cell : targetPositionList) {
    Ref<CurveMovement> trail = pool.Get();
    SetupTrailOptions(*trail);
    // The callback runs after the loop is over, so it holds its own copies of the cell and the add
    // type.
    TrailManager1054::TrailMove(pool, trail, mysteryClover->Position(),
                                slotMachine->ConvertSymbolPositionToVector3(cell),
                                [this, cell, addType] {
                                  frameholdManager->UpdateFrameholdInfo(cell);
                                  frameholdManager->AddFramehold(cell, addType);
                                });
  }
}

// Pooled trails are reused, so these options are set again for each flight. The duration is drawn
// per trail: with both limits at 0.6 the trails land together, with a wider range they spread out.
void MysteryFeature1054::SetupTrailOptions(CurveMovement& trail) const {
  trail.duration = RandomFloat(minDuration, maxDuration);
  trail.animationCurve = durationCurve;
  trail.useScale = useScale;
  trail.startScale = startScale;
  trail.endScale = endScale;
  trail.scaleCurve = scaleCurve;
}

}  // namespace slots::s1054
