// The beetles that make coins of other symbols.

#include "engine/animation/skeleton.h"
#include "engine/text/format.h"
#include "slots/machines/1020/slot_machine_1020.h"
#include "slots/machines/common/common.h"

namespace slots::s1020 {

void SlotMachine1020::SetupBeetles() {
  beetlePool_ =
      GameObjectPool<SceneObject>(beetleReference, SceneObject::Create("BeetlePool", root), 2);
}

// Keeps the first three extras. With fewer, or none at all, the list stays empty, which
// IsBeetleStateTrigger takes as no beetles for this spin.
void SlotMachine1020::UpdateBeetlePosList(const SpinData& spinData) {
  beetlePosList_.clear();
  Extras extras(spinData.extras.value_or(std::vector<int64_t>()));
  if (extras.Count() >= BEETLE_EXTRA_LENGTH) beetlePosList_ = extras.Ints(0, BEETLE_EXTRA_LENGTH);
}

// Needs a free spin's result, stored cells and three to five coins. With 2 coins or 6 the beetles
// stay away, even if the answer named cells.
bool SlotMachine1020::IsBeetleStateTrigger() const {
  if (!Info->IsFreespinResult() || beetlePosList_.empty()) return false;
  int count = reelGroupHelper->GetCountBySymbolID(coinSymbolID, false);
  LogDebug("coinSymbolCount : {0}", count);
  return count >= BEETLE_TRIGGER_SYMBOL_MIN && count <= BEETLE_TRIGGER_SYMBOL_MAX;
}

// --- the state

Routine SlotMachine1020::BeetleState() {
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  co_await Seconds(beetleStateStartDelay);

  Play(threeBeetlesFlySfx);
  std::vector<Ref<SceneObject>> beetles;
  std::vector<RoutineHandle> flights;
  for (Vec3 place : std::vector(beetleAppearPostionList)) {
    beetles.push_back(beetlePool_.Get());
    ShowBeetleLightEffect(BeetleLightType::Hit);
    // The handle is kept because the hovering has no end of its own and must be stopped below.
    flights.push_back(StartRoutine(FlyAndHover(beetles.back(), place)));
    co_await Seconds(beetleAppearInterval);
  }
  // Has to leave time for the flights, as a beetle is stopped wherever it is. With three places
  // and the defaults, the last one gets 0.4 + 1.5 + 2 * 0.2 = 2.3 seconds for a flight of 2.
  co_await Seconds(beetleChoiceDelay);

  // The server says where, chance says who.
  std::vector<int> cells = std::exchange(beetlePosList_, {});
  // Drops cells that have no symbol, so {4, -1, 9} leaves two winners. The member list is already
  // empty, which keeps GetStateBeforeEnd from choosing this state again.
  std::erase_if(cells, [this](int cell) { return !SymbolAtCell(*reelGroup, cell); });
  size_t left = cells.size(), undecided = beetles.size(), next = 0;
  std::vector<Tween> winners;
  for (size_t i = 0; i < beetles.size(); ++i, --undecided) {
    flights[i].Stop();
    // Wins with a chance of left in undecided. With 2 cells and 3 beetles the first wins 2 times
    // in 3; if it loses, 2 of 2 remain and both others must win. This needs the upper bound to
    // stay out of the draw, and at least as many beetles as cells.
    if (RandomInt(0, static_cast<int>(undecided)) < static_cast<int>(left)) {
      winners.push_back(SendBeetle(beetles[i], cells[next++]));
      --left;
    } else {
      LoseBeetle(beetles[i]);
    }
    co_await Seconds(beetleResultInterval);
  }
  for (const Tween& winner : winners) co_await winner;
  co_await Seconds(beetleStateEndDelay);
  for (Ref<SceneObject> beetle : beetles) beetlePool_.Return(beetle);
  ShowBeetleLightEffect(BeetleLightType::Idle);
  NextState(GetStateBeforeEnd());
}

// Hands back the tween so that BeetleState can wait for the landing; the cell becomes a coin on
// completion, not before.
Tween SlotMachine1020::SendBeetle(Ref<SceneObject> beetle, int cell) {
  Play(beetleMoveSfx);
  Vec3 target = SymbolAtCell(*reelGroup, cell)->object->Position();
  return Tween::Move(beetle, target, beetleResultMoveDuration)
      .SetEase(Ease::OutExpo)
      .OnComplete(this, [this, beetle, cell] {
        beetlePool_.Return(beetle);
        ChangeToCoin(cell);
      });
}

void SlotMachine1020::LoseBeetle(Ref<SceneObject> beetle) {
  Play(beetleDestroySfx);
  Tween::ShakePosition(beetle, beetleShakeDuration, beetleShakeStrength, beetleShakeVibrato,
                       beetleShakeRandomess);
  auto skeleton = beetle->GetComponentInChildren<SkeletonAnimation>();
  skeleton->Initialize(true);
  skeleton->SetAnimation(0, "lose", false);
}

void SlotMachine1020::ChangeToCoin(int cell) {
  Play(beetleToCoinSfx);
  SymbolPosition at = SlotMachineUtils::ConvertIndexToSymbolPositionIndexes(
      cell, reelGroup->Column(), reelGroup->Row());
  Ref<Symbol> coin = reelGroup->GetReel(at.reelIndex)->ChangeMainSymbol(at.mainIndex, coinSymbolID);
  coin->SetVisual(SymbolVisualType::Etc1, 0);
  coin->object->SetLocalScale({0.7f, 0.7f, 1});
  Tween::Scale(coin->object, {1, 1, 1}, 0.25).SetEase(Ease::OutBack);
  // Without an entry for this cell, the new coin keeps the value it came with.
  if (const CoinInfo* info = coinManager_->GetCoinInfoAtPos(cell)) coin->SetValue(info->Value);
}

// --- flights

Routine SlotMachine1020::FlyAndHover(Ref<SceneObject> beetle, Vec3 target) {
  co_await MoveBeetle(beetle, target);
  co_await IdleBeetle(beetle);
}

// A spiral that widens up to the middle of the way.
Routine SlotMachine1020::MoveBeetle(Ref<SceneObject> beetle, Vec3 target) {
  beetle->SetParent(root);
  Vec2 start = beetleStartPos->Position();
  beetle->SetPosition(start);
  float speed = RandomInt(0, 2) == 0 ? -beetleAngleSpeed : beetleAngleSpeed;
  float angle = 0;
  for (float time = 0; time < beetleMoveDuration;) {
    time = std::min(time + Clock::Delta(), beetleMoveDuration);
    angle += Clock::Delta() * speed;
    float part = time / beetleMoveDuration;
    // Widest at half time: with a maximum of 3, parts 0.25, 0.5 and 0.75 give 1.5, 3 and 1.5. At
    // part 1 it is 0, so the flight ends on its centre.
    float radius = beetleMaxRadius * std::min(part, 1 - part) / 0.5f;
    // At a ratio of 1.3 the centre reaches the target at part 0.77, and the rest of the flight
    // circles in on it.
    Vec2 centre = Lerp(start, Vec2(target), Clamp01(part * beetleMoveSpeedRatio));
    Vec2 next = centre + Vec2{std::cos(angle), std::sin(angle)} * radius;
    Vec2 step = next - Vec2(beetle->Position());
    // Turn the beetle towards its flight; its picture has the head up.
    beetle->SetAngles({0, 0, std::atan2(step.y, step.x) * 180 / std::numbers::pi_v<float> - 90});
    beetle->SetPosition(next);
    co_await NextFrame();
  }
  beetle->SetAngles({});
}

Routine SlotMachine1020::IdleBeetle(Ref<SceneObject> beetle) {
  constexpr float kLeg = 0.8f;
  // Taken once, so that the random goals, up to 1 away on each axis, don't let the beetle wander
  // off.
  Vec3 centre = beetle->Position();
  for (;;) {
    Vec3 from = beetle->Position();
    Vec3 to(RandomFloat(centre.x - 1, centre.x + 1), RandomFloat(centre.y - 1, centre.y + 1));
    for (float time = 0; time < kLeg; time += Clock::Delta()) {
      Vec3 ahead = Lerp(from, to, time / kLeg);
      // Covers just 1% of the gap in a frame, so the beetle trails behind the moving point. The
      // next leg starts from wherever it has got to.
      beetle->SetPosition(Lerp(beetle->Position(), ahead, 0.01f));
      co_await NextFrame();
    }
  }
}

// --- their light

void SlotMachine1020::ShowBeetleLightEffect(BeetleLightType type) {
  // Stopped for a hit as well, or the idle animation could cut it short.
  beetleLightLoop_.Stop();
  if (type == BeetleLightType::Hit)
    beetleLightSkeleton->SetAnimation(0, "hit", false);
  else
    beetleLightLoop_ = StartRoutine(IdleBeetleLightLoop());
}

Routine SlotMachine1020::IdleBeetleLightLoop() {
  for (;;) {
    co_await Seconds(beetleLightLoopDelay);
    beetleLightSkeleton->SetAnimation(0, "idle", false);
  }
}

}  // namespace slots::s1020
