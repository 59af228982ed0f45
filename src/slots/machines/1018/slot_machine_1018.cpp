/*
 * Runs the base game of the machine and its pick bonus as a chain of coroutine states. EnterState
 * prepares the gauge and, in regular mode, plays the intro. After a spin, GetStateBeforeEnd
 * compares the gauge's count with the result's and goes through BonusAppear when the result has
 * more keys; a full gauge leads on to PickBonusState. The gauge, keySymbol_ and myBonusCount_ are
 * shared by the states and by particle routines that run beside them, so the order in which these
 * are set and cleared matters.
 */
#include "slots/machines/1018/slot_machine_1018.h"

#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "slots/machines/1018/pick_bonus_1018.h"
#include "slots/machines/1018/totem_controller_1018.h"
#include "slots/machines/1018/wild_particle_1018.h"
#include "slots/machines/common/common.h"

namespace slots::s1018 {

FIELDS(SlotMachine1018, introObject, introTime, reelIntroMoveTime, reelIntroDelayTime,
       sideUIDefaultPosY, sideUIIntroPosY, introEase, introEaseOverShoot, reelGroupDefalutPosY,
       reelGroupPickBonusPosY, reelGroupPickBonusMoveTime, bonusHighlightDelayTime,
       bonusParticleMoveTime, bonusAppearTime, bonusParticleTarget, bonusParticleReference,
       bonusParticlePool, bonusParticleRoot, bonusSlider, bonusSideUIAnimator, bonusKeyValueText,
       bonusCoinsText, bonusCoinsTextAnimationTime, pickBonus, pickCloseAnimationTime,
       pickBoxWaitTime, pickBoxAnimationTime, normalBGM, bonusBGM, bonus_key_out_sound,
       bonus_key_particle_sound, bonus_key_collect_sound, bonus_gauge_close_sound,
       bonus_gauge_open_sound, reelGroupDefalutPosX, reelGroupFreePosX, sideUIFadeTime,
       totemIntroTime, totemCtrl, mainWildSymbolID, blueWildSymbolID, redWildSymbolID, wildParticle,
       stickyWildLockTime, move_reel_sound, wild_sticky_sound)
METHODS(SlotMachine1018, ScatterSymbolAppear)

SlotMachine1018::SlotMachine1018() {
  // The names must be registered here, since GetStateBeforeEnd, BonusAppear and OnFrame pass on no
  // more than the name of the next state.
  AddState(STATE_BONUS_APPEAR, &SlotMachine1018::BonusAppear);
  AddState(STATE_PICK_BONUS, &SlotMachine1018::PickBonusState);
}

// --- entering

void SlotMachine1018::OnCreated() {
  Base::OnCreated();
  // The music stays silent until introState starts it, once the reels are on their way in.
  Stop(normalBGM);
}

// The features come first, as the intro moves the panel that holds the gauge. The intro belongs to
// regular mode; a player who enters in free spins gets the reels and totems restored by
// ChangeEnvReelMove instead.
Routine SlotMachine1018::EnterState() {
  SetupFeatures();
  if (CurrentReelMode == ReelMode::Regular) co_await introState();
  ChangeEnvReelMove(CurrentReelMode);
  co_await Base::EnterState();
}

// Gives the gauge its range before its first value. The count is taken modulo 50, so 37 shows as
// 37/50 and 50 as 0/50. The particle pool is also filled here, so no key can fly before this has
// run.
void SlotMachine1018::SetupFeatures() {
  reelGroup->OnStateStart.Add(this, &SlotMachine1018::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1018::OnReelStateEnd);
  HideSubSymbol();
  bonusSlider->minValue = 0;
  bonusSlider->maxValue = MAX_BONUS_COUNT;
  // Who comes back after the boxes still gets the count that has opened them.
  UpdateBonusPointSlider(ServerKeyCount() % MAX_BONUS_COUNT, 0);
  bonusParticles_ = {bonusParticleReference, bonusParticlePool, 5};
  bonusSideUIAnimator->keepStateOnDisable = true;
  UpdatePickCoins(false);
}

// Puts each reel and the side panel at their starting heights while introObject covers the wait,
// then drops them in. The reels are placed one by one in world space and the panel in local space,
// so the two sets of Y values can't be exchanged.
Routine SlotMachine1018::introState() {
  for (BaseReel& reel : reelGroup->Reels()) {
    Vec3 place = reel.object->Position();
    reel.object->SetPosition({place.x, reelGroupPickBonusPosY, place.z});
  }
  Ref<SceneObject> panel = bonusSideUIAnimator->object;
  Vec3 place = panel->LocalPosition();
  panel->SetLocalPosition({place.x, sideUIIntroPosY, place.z});
  introObject->SetActive(true);
  co_await Seconds(introTime);
  introObject->SetActive(false);

  // The wait is between starts, not for the end of a move: with a delay of 0.1 the third reel
  // starts 0.2 seconds after the first, even if that one is still moving.
  for (int column = 0; column < reelGroup->Column(); ++column) {
    Tween::MoveY(reelGroup->GetReel(column)->object, reelGroupDefalutPosY, reelIntroMoveTime)
        .SetEase(introEase, introEaseOverShoot);
    co_await Seconds(reelIntroDelayTime);
  }
  // Nothing awaits this move, so the state can end while the panel is still sliding.
  Tween::LocalMoveY(panel, sideUIDefaultPosY, reelIntroMoveTime)
      .SetEase(introEase, introEaseOverShoot);
  Play(normalBGM);
}

// Sets the panel's alpha at once, because there is no earlier view to fade from on entry. In free
// mode the intro effect gets true, which restores the wilds and totems without animation.
void SlotMachine1018::ChangeEnvReelMove(ReelMode mode) {
  BonusSideUIFade(mode != ReelMode::Free, true);
  if (mode == ReelMode::Free) StartRoutine(FreespinIntroEffect(true));
}

// --- the buffer symbols show only while their reel spins

static void ShowSubSymbols(const BaseReel& reel, bool on) {
  reel.GetSymbol(SlotMachine1018::FIRST_SYMBOL_INDEX)->object->SetActive(on);
  reel.GetSymbol(SlotMachine1018::LAST_SYMBOL_INDEX)->object->SetActive(on);
}

void SlotMachine1018::HideSubSymbol() {
  for (BaseReel& reel : reelGroup->Reels()) ShowSubSymbols(reel, false);
}
void SlotMachine1018::OnReelStateStart(int, ReelState state, Ref<BaseReel> reel) {
  if (state == ReelState::Wind) ShowSubSymbols(*reel, true);
}
// Waits for the end of Slowdown, not its start, since the buffer symbols can still pass through
// view while the reel slows.
void SlotMachine1018::OnReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  if (state == ReelState::Slowdown) ShowSubSymbols(*reel, false);
}

// --- spins

Routine SlotMachine1018::IdleState() {
  using enum ReelGroup::IntervalType;
  reelGroup->intervalType = Info->IsFreespin ? Extra1 : Default;
  co_await Base::IdleState();
}

Routine SlotMachine1018::SpinStartState() {
  // A key is still waiting here if the player spins before its highlight is over. Its particle
  // then starts at once from the saved position. The symbol isn't passed on, so the sequence
  // leaves its visual alone while the reels turn.
  if (keySymbol_) {
    keySymbol_->SetVisual(SymbolVisualType::Idle);
    StartRoutine(BonusParticleSequence({}, keySymbolPos_));
  }
  co_await Base::SpinStartState();
  UpdatePickCoins(false);
}

void SlotMachine1018::ScatterSymbolAppear(const ReelEffect::TriggeredInfo& triggerInfo) {
  const ReelEffect::SymbolInfo& at = triggerInfo.symbolInfo;
  reelGroup->GetReel(at.column)->GetMainSymbol(at.row)->SetVisual(SymbolVisualType::Etc1);
}

// Sends the machine to BonusAppear while the result holds more keys than myBonusCount_. With 12 on
// the gauge and 13 in the result it goes there; with 13 and 13 the base class decides. The winning
// lines are cleared first so that they don't play over the key.
std::string SlotMachine1018::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  if (myBonusCount_ >= ServerKeyCount()) return Base::GetStateBeforeEnd(flags);
  LogDebug("GetStateBeforeEnd::{0} - {1}", myBonusCount_, ServerKeyCount());
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  return std::string(STATE_BONUS_APPEAR);
}

// --- keys

int64_t SlotMachine1018::ServerKeyCount() const {
  return SpinExtras(*Info).At(EXTRA_INDEX_BNS_TOTAL_COUNT);
}

// With init the target is 0, as after the boxes; otherwise it is the amount in the current result.
// The text counts towards it over bonusCoinsTextAnimationTime.
void SlotMachine1018::UpdatePickCoins(bool init) {
  SetNumber(bonusCoinsText, init ? 0 : SpinExtras(*Info).At(EXTRA_INDEX_PICK_COINS),
            {.kmb = KMBOption{.kiloStartingPoint = 2}}, bonusCoinsTextAnimationTime);
}

// The text and myBonusCount_ change at once, and just the slider takes animationTime. A running
// slide is killed first, or two tweens would pull the slider to different values.
void SlotMachine1018::UpdateBonusPointSlider(int64_t points, float animationTime) {
  bonusKeyValueText->text = Format(BONUS_TEXT_FORMAT, points, MAX_BONUS_COUNT);
  myBonusCount_ = points;
  Tween::KillOf(bonusSlider);
  Tween::Slide(bonusSlider, static_cast<float>(points), animationTime);
}

// Highlights each key on the reels and schedules its flight, then picks the next state. Without a
// key on the grid the gauge simply slides to the new count. The boxes need both a key in this spin
// and a count of at least 50.
Routine SlotMachine1018::BonusAppear() {
  HideDimPanel();
  int64_t points = ServerKeyCount();
  bool hasKey = false;
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) {
    if (!symbol->isBonus) continue;
    hasKey = true;
    keySymbol_ = symbol;
    // Saved because SpinStartState may launch the particle when this symbol is about to move.
    keySymbolPos_ = symbol->object->Position();
    symbol->SetVisual(SymbolVisualType::Etc1);
    Play(bonus_key_out_sound);
    StartRoutine(LaunchKeyAfterHighlight(symbol));
  }

  // For a full gauge or in auto spin the wait covers highlight and flight, so the gauge is reached
  // before the machine goes on. Otherwise bonusAppearTime decides, and the flight may overlap the
  // next spin.
  bool isFull = hasKey && points >= MAX_BONUS_COUNT;
  if (hasKey)
    co_await Seconds(isFull || autoSpin ? bonusHighlightDelayTime + bonusParticleMoveTime
                                        : bonusAppearTime);
  else
    UpdateBonusPointSlider(points, 1);
  // Calls the base version by name. The particle may not have raised myBonusCount_ yet, and the
  // override would then lead straight back to this state.
  NextState(isFull ? std::string(STATE_PICK_BONUS) : Base::GetStateBeforeEnd(GetStateFlags()));
}

// Only one particle flies in a spin: that of the first key.
Routine SlotMachine1018::LaunchKeyAfterHighlight(Ref<Symbol> key) {
  co_await Seconds(bonusHighlightDelayTime);
  // A cleared keySymbol_ means that another key's routine or SpinStartState has already launched
  // the particle.
  if (keySymbol_) co_await BonusParticleSequence(key, key->object->Position());
}

// Flies one particle to the gauge and updates the gauge on arrival. An empty symbol means that the
// flight began with a new spin, so there is no visual to swap or restore.
Routine SlotMachine1018::BonusParticleSequence(Ref<Symbol> symbol, Vec3 position) {
  // Cleared before the first wait, so that the other routines waiting on a key find nothing to
  // launch.
  keySymbol_ = {};
  // Raised before the particle lands. GetStateBeforeEnd thus doesn't take the same key for a new
  // one, and the gauge later shows the count read here even if a new result arrives during the
  // flight.
  myBonusCount_ = ServerKeyCount();
  Play(bonus_key_particle_sound);
  auto particle =
      LaunchParticle(bonusParticles_, bonusParticleRoot, position, bonusParticleTarget->Position());
  if (symbol) symbol->AddSubstituteVisual({SymbolVisualType::Idle}, {SymbolVisualType::Etc2});
  co_await Seconds(bonusParticleMoveTime);

  Play(bonus_key_collect_sound);
  bonusSideUIAnimator->SetTrigger(TRIGGER_PICK_KEY_COLLECT);
  UpdateBonusPointSlider(myBonusCount_, 1);
  bonusParticles_.Return(particle);
  if (!symbol) co_return;
  // The key keeps its collected look until the machine group is busy again; then the substitute
  // goes, so that the symbol doesn't carry it further.
  co_await Until([this] { return machineGroup.IsBusy(); });
  symbol->RemoveSubstituteVisual({SymbolVisualType::Idle});
}

// --- the boxes

// A developer's shortcut. Only an idle machine takes it: within a spin it would drop the result.
void SlotMachine1018::OnFrame() {
  constexpr auto kInsertKey = Key(45), kCommaKey = Key(',');
  if (isTest_ || CurrentState != SlotMachineState::IDLE) return;
  if (!Input::Current().WentDown(kInsertKey) && !Input::Current().WentDown(kCommaKey)) return;
  NextState(STATE_PICK_BONUS);
  // Set only if the change of state was accepted; otherwise the next real bonus would use the
  // fixed picks.
  isTest_ = CurrentState == STATE_PICK_BONUS;
}

// Gives the five boxes to open: extras 2 to 6, so 6 - 2 + 1 = 5 values. The exchange also clears
// isTest_, which makes the fixed picks good for one round.
std::vector<int> SlotMachine1018::GetExtraValuePickIndex() {
  if (std::exchange(isTest_, false)) return {3, 9, 6, 8, 1};
  return SpinExtras(*Info).Ints(EXTRA_INDEX_PICK_INDEX_0,
                                EXTRA_INDEX_PICK_INDEX_4 - EXTRA_INDEX_PICK_INDEX_0 + 1, -1);
}

Routine SlotMachine1018::PickBonusState() {
  // Copied now because GetExtraValuePickIndex clears isTest_ long before the end of this state
  // needs it.
  bool isShortcut = isTest_;
  Stop(normalBGM);
  Play(bonusBGM);
  // Reset before the boxes open. A true left from an earlier round would let the wait below pass
  // at once.
  isEndedPickBonus_ = false;
  co_await MakeRoomForBoxes();
  pickBonus->OpenBoxes();
  bonusSideUIAnimator->ResetTrigger(TRIGGER_PICK_BONUS);
  co_await Seconds(pickBoxAnimationTime);

  co_await pickBonus->OpenPopupStart(holdType, [this] { ChangeRegularBgmToBonus(); });
  int64_t resultCoins = Info->SpinResult.WinCoinsFeature;
  pickBonus->StartPickBonus(holdType, resultCoins, GetExtraValuePickIndex());
  // The state rests here until EndPickBonus is called.
  co_await Until([this] { return isEndedPickBonus_; });

  Tween::MoveY(reelGroup->object, reelGroupDefalutPosY, reelGroupPickBonusMoveTime)
      .SetEase(Ease::InBack);
  bonusSideUIAnimator->SetTrigger(TRIGGER_PICK_OPEN);
  Play(bonus_gauge_open_sound);
  bonusSideUIAnimator->ResetTrigger(TRIGGER_PICK_CLOSE);
  // This sets myBonusCount_ to 0 while the result still holds the full count. The next state is
  // therefore asked of the base class directly, as the override would see new keys and return to
  // BonusAppear.
  UpdateBonusPointSlider(0, 1);
  UpdatePickCoins(true);
  co_await HitFeatureWin(*this);
  // After the shortcut, the end of the result would credit the last win a second time.
  NextState(isShortcut ? std::string(SlotMachineState::IDLE)
                       : Base::GetStateBeforeEnd(GetStateFlags()));
}

// Closes the gauge, then moves the whole reel group away, then triggers the box animation. The
// second pickCloseAnimationTime, not the length of the reel move, decides when that trigger fires.
Routine SlotMachine1018::MakeRoomForBoxes() {
  co_await Seconds(bonusParticleMoveTime);
  // A leftover open trigger could reopen the gauge just after it closes.
  bonusSideUIAnimator->ResetTrigger(TRIGGER_PICK_OPEN);
  bonusSideUIAnimator->SetTrigger(TRIGGER_PICK_CLOSE);
  Play(bonus_gauge_close_sound);
  co_await Seconds(pickCloseAnimationTime);
  Tween::MoveY(reelGroup->object, reelGroupPickBonusPosY, reelGroupPickBonusMoveTime)
      .SetEase(Ease::InBack);
  co_await Seconds(pickCloseAnimationTime);
  bonusSideUIAnimator->SetTrigger(TRIGGER_PICK_BONUS);
  co_await Seconds(pickBoxWaitTime);
}

// Goes from bonusBGM back to normalBGM. It is handed to OpenPopupStart as a callback, so the popup
// decides when the music changes.
void SlotMachine1018::ChangeRegularBgmToBonus() {
  Stop(bonusBGM);
  Play(normalBGM);
}

}  // namespace slots::s1018
