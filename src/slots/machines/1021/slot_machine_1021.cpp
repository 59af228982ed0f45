/*
 * Runs the spins and free spins of the machine by wrapping the states of the base class. The intro
 * to free spins fills the lifted reels with buffaloes, then moves them aside for the gauge. At the
 * end of each free spin golden buffaloes are collected first, then the symbol kinds of the open
 * panels are converted, and only then does the base state run. The end of free spins undoes the
 * layout and puts the stored symbols back. EnterState prepares the animators, the pool and the
 * resting height that the later steps rely on.
 */
#include "slots/machines/1021/slot_machine_1021.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/canvas.h"
#include "slots/machines/1021/golden_collect.h"
#include "slots/machines/common/common.h"

namespace slots::s1021 {

FIELDS(SlotMachine1021, goldenBuffaloSymbolID, buffaloSymbolID, subSymbolID, buffalo_win_sound,
       regularBGM, spinStopSound, freespinEndDelayTime, cabinetLeftAnimation, cabinetIntroTime,
       freeReelPosX, freeUIIntroTime, freeUIOutroTime, freeReelMovePosY, freeReelMoveUpEase,
       freeReelMoveDownEase, freeReelMoveUpTime, freeReelMoveDownTime, freeBuffaloIntro,
       freeBuffaloSkeleton, freeBuffaloIntroTime, changeGoldenSymbolTime, freeIntroWaitingTime,
       buyFeatureRoot, free_intro1_sound, free_intro2_sound, free_intro4_sound, free_intro3_sound,
       goldenCollect, lineTrail, lineTrailDelayTime, lineTrailMoveTime, collectFeaturePopup,
       featureShowingTime, enchantEffectReference, enchantEffectPool, enchantTime,
       buffaloTranceTime, free_h1g_fire_sound, free_buffalorized_sound, free_buffalo_change_sound,
       bgObjectlist, shakeDuration, shakeStrength, shakeRandomness, shakeBgDuration,
       shakeBgStrength, shakeBgRandomness, shakeDurationInterval, shakeStrengthBuffalo,
       shakeRandomnessBuffalo, shakeDurationScatter, shakeStrengthScatter, shakeRandomnessScatter,
       shakeVibrato, shakeBgVibrato, shakeVibratoBuffalo, shakeVibratoScatter)
METHODS(SlotMachine1021, ShakeScatterAppear)

// --- entering

Routine SlotMachine1021::EnterState() {
  goldenCollect->object->SetActive(false);
  goldenCollectAnimator_ = goldenCollect->GetComponent<Animator>();
  goldenCollect->Initialize();
  collectFeatureAnimator_ = collectFeaturePopup->GetComponent<Animator>();
  enchantEffectOP_ = GameObjectPool<Animator>(enchantEffectReference, enchantEffectPool, 5);
  // Resumed free spins start their intro from here, so the gauge and its animator must be ready by
  // now. That path moves the reels in x only and does not need reelGroupDefaultPosY_, which is set
  // below.
  ChangeEnvReelMove(CurrentReelMode);
  freeBuffaloIntro->SetActive(false);
  reelGroupDefaultPosY_ = reelGroup->object->Position().y;
  lineTrail->SetActive(false);
  paylinesHelper->OnPaylineDrawAllEvent.Add(this, &SlotMachine1021::OnPaylineDrawAllEvent);
  co_await Base::EnterState();
}

void SlotMachine1021::ChangeEnvReelMove(ReelMode reelMode) {
  bool isFree = reelMode == ReelMode::Free;
  spinStopSound->delay = isFree ? spinStopDelayFree : spinStopDelayNormal;
  // Free mode on entry means that free spins are being resumed, so the layout is set without the
  // buffalo's run.
  if (isFree)
    StartRoutine(FreespinIntro(true));
  else
    cabinetLeftAnimation->SetAnimation(0, "idle", true);
}

// --- a spin

Routine SlotMachine1021::IdleState() {
  using enum ReelGroup::IntervalType;
  reelGroup->intervalType = Info->IsFreespin ? Extra1 : Default;
  co_await Base::IdleState();
}

Routine SlotMachine1021::SpinStartState() {
  hitBuffaloSoundPlay_ = false;
  co_await Base::SpinStartState();
}

Routine SlotMachine1021::SpinEndState() {
  if (CurrentReelMode == ReelMode::Free) {
    // The order matters: collecting turns golden buffaloes into ordinary ones and may open a
    // panel, whose popup should come before its symbols change. The base state then finds the
    // final symbols on the reels.
    co_await GoldenBuffaloEntrance();
    co_await ChangeBuffaloSymbol();
  }
  co_await Base::SpinEndState();
}

void SlotMachine1021::OnPaylineDrawAllEvent() {
  // The event may come again within a spin, so the flag lets the sound play once until
  // SpinStartState clears it. Big wins go without it.
  if (hitBuffaloSoundPlay_ || Info->SpinResult.IsBigWin()) return;
  for (SymbolPosition cell : CellsWith(buffaloSymbolID))
    for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins()) {
      // The hit rows are kept by reel, so a buffalo counts only if its own row is among those of
      // its reel in some win.
      const std::vector<int>& rows = win.hitSymbolPositions.at(cell.reelIndex);
      if (!LudraExtensions::Contains(rows, cell.mainIndex)) continue;
      hitBuffaloSoundPlay_ = true;
      return Play(buffalo_win_sound);
    }
}

// --- collecting and converting

std::vector<SymbolPosition> SlotMachine1021::CellsWith(std::string_view id) const {
  std::vector<SymbolPosition> cells = CellsFromBottom(*reelGroup);
  // The result is a snapshot in the order of CellsFromBottom, so callers can change symbols while
  // they walk through it.
  std::erase_if(cells, [&](SymbolPosition cell) { return SymbolIn(*reelGroup, cell)->id != id; });
  return cells;
}

Ref<Symbol> SlotMachine1021::ChangeToBuffalo(SymbolPosition cell) {
  return reelGroup->GetReel(cell.reelIndex)->ChangeMainSymbol(cell.mainIndex, buffaloSymbolID);
}

Routine SlotMachine1021::GoldenBuffaloEntrance() {
  for (SymbolPosition cell : CellsWith(goldenBuffaloSymbolID)) {
    Ref<Symbol> golden = SymbolIn(*reelGroup, cell);
    golden->SetVisual(SymbolVisualType::Etc1);
    co_await Seconds(lineTrailDelayTime);

    Vec3 from = golden->object->Position();
    lineTrail->SetPosition({from.x, from.y, -10});
    lineTrail->SetActive(true);
    // The target is taken before Collecting_Open raises the count, so the trail flies to the
    // circle about to be filled. The wait below lasts as long as the flight, so the circle lights
    // up on arrival.
    Tween::Move(lineTrail, goldenCollect->GetCircleTargetPos(), lineTrailMoveTime);
    Play(free_h1g_fire_sound);
    co_await Seconds(lineTrailMoveTime);
    co_await goldenCollect->Collecting_Open();
    lineTrail->SetActive(false);
    ChangeToBuffalo(cell);
    // The flag is up only if this buffalo has completed a panel; the others go straight on to the
    // next cell.
    if (!goldenCollect->IsCollected()) continue;

    collectFeaturePopup->SetActive(true);
    Play(free_buffalorized_sound);
    // The trigger's name carries the number of the panel, Open1 for the first and Open4 for the
    // last.
    collectFeatureAnimator_->SetTrigger(
        Format("{0}{1}", FEATURE_TRIGGER, goldenCollect->PannelCount()));
    co_await Seconds(featureShowingTime);
    // Lowering the flag keeps the next golden buffalo of the same spin from showing the popup
    // again, and starts the panel's change animation.
    goldenCollect->SetIsCollected(false);
  }
}

Routine SlotMachine1021::ChangeBuffaloSymbol() {
  Extras extras = SpinExtras(*Info);
  // Require takes a length, so it is the index plus one.
  extras.Require(EXTRA_COUNT_GOLDEN_BUFFALO + 1);
  // The panels are worked out from the extras of the spin and not from the gauge: a count of 9
  // gives 9 / 4 = 2 panels, which convert the symbols 10 and 9. From 16 on all four kinds are
  // converted.
  int64_t panels = extras.At(EXTRA_COUNT_GOLDEN_BUFFALO) / GoldenCollect1021::MAX_COUNT;
  for (std::string_view id : collectedChangeSymbols) {
    if (panels-- <= 0) break;
    std::vector<SymbolPosition> cells = CellsWith(id);
    // A kind that is absent from the reels still uses up its panel, but costs no sound or waiting
    // time.
    if (cells.empty()) continue;

    std::vector<Ref<Animator>> effects;
    for (SymbolPosition cell : cells)
      effects.emplace_back(enchantEffectOP_.Get())
          ->object->SetPosition(SymbolIn(*reelGroup, cell)->object->Position());
    Play(free_buffalo_change_sound);
    co_await Seconds(enchantTime);
    // The symbols change while the effects cover them; the effects go back to the pool only after
    // the second wait.
    for (SymbolPosition cell : cells) ChangeToBuffalo(cell)->SetVisual(SymbolVisualType::Etc1);
    co_await Seconds(buffaloTranceTime);
    for (const Ref<Animator>& effect : effects) enchantEffectOP_.Return(effect);
  }
}

// --- the start of free spins

Routine SlotMachine1021::FreespinStartState() {
  spinStopSound->delay = spinStopDelayFree;
  co_await FreespinIntro(false);
  co_await Base::FreespinStartState();
}

Routine SlotMachine1021::FreespinIntro(bool init) {
  // The root is hidden by its scale and not deactivated; FreespinEndState sets the scale back to
  // 1.
  buyFeatureRoot->object->SetLocalScale({});
  if (!init) co_await FreeBuffaloIntro();

  // With a duration of 0 resumed free spins take up their layout at once.
  float duration = init ? 0 : freeUIIntroTime;
  Tween::LocalMoveX(reelGroup->object, freeReelPosX, duration);
  goldenCollectAnimator_->Rebind();
  goldenCollect->object->SetActive(true);
  Play(free_intro4_sound);
  // Only resumed free spins have a count to bring back. A fresh start keeps the gauge as
  // Initialize left it.
  if (init && Info->IsValidExtra(EXTRA_COUNT_GOLDEN_BUFFALO))
    goldenCollect->RestoreCollect(SpinExtras(*Info).Int(EXTRA_COUNT_GOLDEN_BUFFALO));
  co_await Seconds(duration);
}

// The reels lift, a buffalo runs through, and they drop back full of buffaloes that turn golden.
Routine SlotMachine1021::FreeBuffaloIntro() {
  freeBuffaloIntro->SetActive(true);
  freeBuffaloSkeleton->SetAnimation(0, "intro", false);
  Stop(regularBGM);
  Tween::MoveY(reelGroup->object, freeReelMovePosY, freeReelMoveUpTime).SetEase(freeReelMoveUpEase);
  ShakeRunBuffalo();
  // The lift is waited for in two halves so that the sound falls in its middle.
  co_await Seconds(freeReelMoveUpTime / 2);
  Play(free_intro1_sound);
  co_await Seconds(freeReelMoveUpTime / 2);

  // The symbols are swapped only when the lift is over, while the reels are away from their
  // resting place.
  FillReelsWithBuffaloes();
  co_await Seconds(freeBuffaloIntroTime);

  Tween::MoveY(reelGroup->object, reelGroupDefaultPosY_, freeReelMoveDownTime)
      .SetEase(freeReelMoveDownEase);
  Play(free_intro2_sound);
  co_await Seconds(freeReelMoveDownTime);
  // Started without waiting, so the cabinet moves while the reels shake and turn golden.
  StartRoutine(CabinetLeftPannelControll());
  Shake();
  freeBuffaloIntro->SetActive(false);
  co_await Seconds(freeReelMoveDownTime);

  for (int reel = 0; reel < reelGroup->Column(); ++reel) {
    reelGroup->GetReel(reel)->SetVisualAllMainSymbols(SymbolVisualType::Etc2);
    co_await Seconds(changeGoldenSymbolTime);
    Play(ItemAt(free_intro3_sound, reel));
  }
  freeBuffaloSkeleton->Initialize(true);
  co_await Seconds(freeIntroWaitingTime);
}

Routine SlotMachine1021::CabinetLeftPannelControll() {
  cabinetLeftAnimation->SetAnimation(0, "intro", false);
  co_await Seconds(cabinetIntroTime);
  cabinetLeftAnimation->SetAnimation(0, "idle", true);
}

void SlotMachine1021::FillReelsWithBuffaloes() {
  restoreSymbols_.clear();
  for (BaseReel& reel : reelGroup->Reels())
    for (int index = 0, last = reel.AllSymbolsLength() - 1; index <= last; ++index) {
      // The ids are stored reel by reel with the index rising, and RestoreSymbols must walk in the
      // same order. In a reel of five symbols, 0 and 4 get the substitute and 1 to 3 become
      // buffaloes.
      restoreSymbols_.push_back(reel.GetSymbol(index)->id);
      reel.ChangeSymbol(index, index == 0 || index == last ? subSymbolID : buffaloSymbolID);
    }
}

// --- the end of free spins

Routine SlotMachine1021::FreespinEndState() {
  buyFeatureRoot->object->SetLocalScale({1, 1, 1});
  spinStopSound->delay = spinStopDelayNormal;
  co_await Seconds(freespinEndDelayTime);
  co_await FreespinOutro();
  co_await Base::FreespinEndState();
  // Restoring comes after the base state has ended, so the symbols of the last free spin stay in
  // view until then.
  RestoreSymbols();
}

Routine SlotMachine1021::FreespinOutro() {
  Tween::LocalMoveX(reelGroup->object, 0, freeUIOutroTime);
  goldenCollectAnimator_->SetTrigger(SIDE_OUT_TRIGGER);
  co_await Seconds(freeUIOutroTime);
  goldenCollect->object->SetActive(false);
  // The gauge is emptied only once it is out of sight.
  goldenCollect->Initialize();
}

void SlotMachine1021::RestoreSymbols() {
  // Taking the ids off the queue makes a second call harmless. After resumed free spins the queue
  // is empty, since the buffalo's run was skipped, and the reels keep their symbols.
  for (BaseReel& reel : reelGroup->Reels())
    for (int index = 0; index < reel.AllSymbolsLength() && !restoreSymbols_.empty(); ++index) {
      reel.ChangeSymbol(index, restoreSymbols_.front());
      restoreSymbols_.pop_front();
    }
}

// --- shakes

void SlotMachine1021::Shake() {
  RestartShake(reelGroup->object, shakeDuration, shakeStrength, shakeVibrato, shakeRandomness);
  for (const Ref<SceneObject>& background : bgObjectlist)
    RestartShake(background, shakeBgDuration, shakeBgStrength, shakeBgVibrato, shakeBgRandomness);
}

void SlotMachine1021::ShakeRunBuffalo() {
  // Only the background shakes here, because the reels are being lifted at the same time. The
  // shake outlasts the buffalo's run by shakeDurationInterval.
  for (const Ref<SceneObject>& background : bgObjectlist)
    RestartShake(background, freeBuffaloIntroTime + shakeDurationInterval, shakeStrengthBuffalo,
                 shakeVibratoBuffalo, shakeRandomnessBuffalo, Ease::OutBack);
}

void SlotMachine1021::ShakeScatterAppear() {
  auto shake = [this](Ref<SceneObject> target) {
    RestartShake(target, shakeDurationScatter, shakeStrengthScatter, shakeVibratoScatter,
                 shakeRandomnessScatter);
  };
  shake(reelGroup->object);
  std::ranges::for_each(bgObjectlist, shake);
}

}  // namespace slots::s1021
