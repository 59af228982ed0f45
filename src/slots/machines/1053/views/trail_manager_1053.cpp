/*
 * Launches pooled trails between two points and returns them to their pools once they have
 * lingered. OnCreated gathers each sort of trail into a Kind, with its pool, flight time and
 * delay, and all flights start through Kind::Launch. Whole flights such as BombTrail wait for the
 * arrival and see to the return themselves. For scatters and extra bombs the caller gets the
 * trail, asks for the times by TrailType and gives it back through ReturnPoolTrail.
 */
#include "slots/machines/1053/views/trail_manager_1053.h"

#include "slots/machines/1053/bingo/cell_1053.h"
#include "slots/machines/1053/views/direct_pay_1053.h"

namespace slots::s1053 {

FIELDS(TrailManager1053, scatterTrail, bombSymbolTrail, extraBombSymbolTrail,
       randomBingoSymbolTrail, rewardTrail, redRewardTrail, purpleRewardTrail, scatterTrailRoot,
       bombSymbolTrailRoot, extraBombSymbolTrailRoot, randomBingoSymbolTrailRoot,
       randomBingoSymbolTrailStartPosition, rewardTrailRoot, redRewardTrailRoot,
       purpleRewardTrailRoot, scatterTrailDuration, bombTrailDurationTime, bombTrailAfterDelayTime,
       extraBombTrailDurationTime, extraBombTrailAfterDelayTime, randomBingoSymbolTrailDurationTime,
       randomBingoSymbolTrailAfterDelayTime, rewardTrailDurationTime, rewardTrailAfterDelayTime,
       redRewardTrailDurationTime, redRewardTrailAfterDelayTime, purpleRewardTrailDurationTime,
       purpleRewardTrailAfterDelayTime, cellGroup, sfxBombTrail, sfxBombArrive, sfxExtraTrail,
       sfxExtraArrive, sfxRewardTrail, sfxRewardTrailArrive, sfxPurpleRewardTrail)

void TrailManager1053::OnCreated() {
  constexpr int kFew = BINGO_REWARD_TRAIL_MAX_COUNT;
  // Scatters get no delay, so their afterDelay stays empty. All times are copied here, and later
  // changes to the fields have no effect on flights.
  scatter_ = {Pool(scatterTrail, scatterTrailRoot, SCATTER_APPEAR_MAX_COUNT), scatterTrailDuration};
  bomb_ = {Pool(bombSymbolTrail, bombSymbolTrailRoot, BOMB_SYMBOL_APPEAR_MAX_COUNT),
           bombTrailDurationTime, bombTrailAfterDelayTime};
  extraBomb_ = {
      Pool(extraBombSymbolTrail, extraBombSymbolTrailRoot, EXTRA_BOMB_SYMBOL_APPEAR_MAX_COUNT),
      extraBombTrailDurationTime, extraBombTrailAfterDelayTime};
  randomSymbol_ = {Pool(randomBingoSymbolTrail, randomBingoSymbolTrailRoot, kFew),
                   randomBingoSymbolTrailDurationTime, randomBingoSymbolTrailAfterDelayTime};
  reward_ = {Pool(rewardTrail, rewardTrailRoot, kFew), rewardTrailDurationTime,
             rewardTrailAfterDelayTime};
  redReward_ = {Pool(redRewardTrail, redRewardTrailRoot, kFew), redRewardTrailDurationTime,
                redRewardTrailAfterDelayTime};
  purpleReward_ = {Pool(purpleRewardTrail, purpleRewardTrailRoot, kFew),
                   purpleRewardTrailDurationTime, purpleRewardTrailAfterDelayTime};
}

// --- kinds

auto TrailManager1053::Find(TrailType type) -> Kind* {
  // The list must keep the order of TrailType after None: Bomb is 1 and gives index 0, Scatter is
  // 5 and gives 4. None gives -1, which matches no entry. Red rewards and random symbols have no
  // TrailType, so they cannot be found here.
  return ItemAt(std::array{&bomb_, &extraBomb_, &reward_, &purpleReward_, &scatter_},
                ToInt(type) - ToInt(TrailType::Bomb));
}
auto TrailManager1053::GetTrailPoolByType(TrailType type) -> Pool* {
  return Find(type) ? &Find(type)->pool : nullptr;
}
std::optional<float> TrailManager1053::GetTrailDuration(TrailType type) {
  return Find(type) ? std::optional(Find(type)->duration) : std::nullopt;
}
std::optional<float> TrailManager1053::GetTrailAfterDelay(TrailType type) {
  // Empty in two cases: the type has no kind, or the kind, like the scatter's, has no delay.
  return Find(type) ? Find(type)->afterDelay : std::nullopt;
}
void TrailManager1053::ReturnPoolTrail(TrailType type, Ref<CurveMovement> trail) {
  // For a type without a pool the trail is left as it is.
  if (Pool* pool = GetTrailPoolByType(type)) pool->Return(trail);
}

// --- flights

void TrailManager1053::Trail(CurveMovement& trail, Vec3 start, Vec3 end, float duration) {
  // Start and duration are set before Move, which begins the flight with them.
  trail.object->SetPosition(start);
  trail.duration = duration;
  trail.Move(end);
}

Ref<CurveMovement> TrailManager1053::Kind::Launch(Vec3 start, Vec3 end) {
  Ref<CurveMovement> trail = pool.Get();
  Trail(*trail, start, end, duration);
  return trail;
}

Routine TrailManager1053::ReturnTrail(Kind* kind, std::vector<Ref<CurveMovement>> trails) {
  // Reads the delay without a check, so a kind without one, such as the scatter's, must not be
  // passed. The pointer leads into the manager, which has to outlive the wait.
  co_await Seconds(*kind->afterDelay);
  for (const Ref<CurveMovement>& trail : trails) kind->pool.Return(trail);
}

int64_t TrailManager1053::GetDirectPayCoins(const BaseReel& reel) {
  auto directPay = reel.GetMainSymbol(0)->GetComponent<DirectPaySymbol1053>();
  return directPay ? directPay->GetDirectPay() : -1;
}

// The map comes by value because the routine is suspended during the flight, when a caller's map
// could be gone.
Routine TrailManager1053::BombTrail(std::map<int, Ref<BaseReel>> reelsByCell) {
  std::vector<Ref<CurveMovement>> trails;
  std::vector<std::pair<Ref<Cell1053>, int64_t>> bombs;
  for (const auto& [index, reel] : reelsByCell) {
    // Reels that are switched off send no bomb, and their cells are not marked.
    if (!reel->object->IsActive()) continue;
    Ref<Cell1053> cell = cellGroup->GetCell(index);
    trails.push_back(bomb_.Launch(reel->object->Position(), cell->Position()));
    // The amount is read at launch, so a symbol that changes during the flight does not alter what
    // the cell receives.
    bombs.emplace_back(cell, GetDirectPayCoins(*reel));
  }
  // One sound for the whole volley. It and the wait happen even if no reel was active.
  Play(sfxBombTrail);
  co_await Seconds(bomb_.duration);
  Play(sfxBombArrive);
  for (const auto& [cell, coins] : bombs) cell->HitBomb(false, coins);
  // Started and not awaited, so BombTrail ends on arrival while the trails linger.
  StartRoutine(ReturnTrail(&bomb_, std::move(trails)));
}

Routine TrailManager1053::RandomBingoSymbolTrail(std::vector<int> targetCells, size_t count) {
  std::vector<Ref<CurveMovement>> trails;
  // Never takes more than there are cells: a count of 5 with 3 cells launches 3 trails.
  for (int index : std::span(targetCells).first(std::min(count, targetCells.size())))
    trails.push_back(randomSymbol_.Launch(randomBingoSymbolTrailStartPosition->Position(),
                                          cellGroup->GetCell(index)->Position()));
  co_await Seconds(randomSymbol_.duration);
  StartRoutine(ReturnTrail(&randomSymbol_, std::move(trails)));
}

Routine TrailManager1053::FlyOne(Kind* kind, Vec3 start, Vec3 end, Ref<SoundPlayer> sound,
                                 Ref<SoundPlayer> arrivalSound) {
  std::vector trails{kind->Launch(start, end)};
  Play(sound);
  co_await Seconds(kind->duration);
  Play(arrivalSound);
  // Awaited here, so the routine ends only after the lingering too. With a flight of 0.5 s and a
  // delay of 0.25 s, the arrival sound comes at 0.5 s and the end at 0.75 s.
  co_await ReturnTrail(kind, std::move(trails));
}

Routine TrailManager1053::RewardTrail(Vec3 start, Vec3 end) {
  return FlyOne(&reward_, start, end, sfxRewardTrail, sfxRewardTrailArrive);
}
Routine TrailManager1053::RedRewardTrail(Vec3 start, Vec3 end) {
  return FlyOne(&redReward_, start, end, {}, {});
}
Routine TrailManager1053::PurpleRewardTrail(Vec3 start, Vec3 end) {
  // Has a sound for the launch but none for the arrival.
  return FlyOne(&purpleReward_, start, end, sfxPurpleRewardTrail, {});
}

}  // namespace slots::s1053
