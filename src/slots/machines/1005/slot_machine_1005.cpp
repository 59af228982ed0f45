/*
 * Runs a slot game in which sevens send icons into a pot, and the pot measured against the bet
 * sets the grade of a prize wheel. After a spin that changes the pot, an added state launches the
 * icons, and the first to arrive brings the new amount. When a choice is due, the wheel feature is
 * opened with the pot and the bet, the player's pick goes out as the choice, and the answer tells
 * where the wheel stops and what it pays. myPoints is the shared amount behind the texts, the
 * grade and the wheel.
 */
#include "slots/machines/1005/slot_machine_1005.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/particle_system.h"
#include "slots/machines/1005/pot_display.h"
#include "slots/machines/1005/wheel_feature.h"
#include "slots/machines/common/common.h"

namespace slots::s1005 {

namespace {
// The extras of the answer to the choice.
constexpr int kChoicePot = 0, kChoiceStopItem = 1, kChoiceWin = 2, kChoiceIsJackpot = 3;
}  // namespace

FIELDS(SlotMachine1005::PointIcon)
FIELDS(SlotMachine1005, bgAnimator, gameHud, wheelView, wheelFeature, wheelAnimator,
       wheelStopDelayTime, wheelEndDelayTime, wheelOpeningDelay, wheelIntro, wheelOutro,
       seventPotAppearSoundPlayer, seventPotArrivalSoundPlayer, pointIconReference, pointIconPool,
       pointIconRoot, pointIconMoveDealy, pointTripleIconMoveDealy, sevenSymbolID,
       tripleSevenSymbolID, sevenSymbolOffet, tripleSymbolOffet0, tripleSymbolOffet1,
       tripleSymbolOffet2, potAnimationTime)

SlotMachine1005::SlotMachine1005() {
  // Makes the state known by its name, which is what GetStateBeforeEnd returns to have it run.
  AddState(STATE_SEVENPOT_APPEAR, &SlotMachine1005::SevenPotAppearState);
}

Routine SlotMachine1005::EnterState() {
  // The pot has to be set before the grade, which is worked out from it. Both are shown without
  // animation on entry.
  SetupSeventPot();
  UpdateWheelGrade(true);
  // The limits are multiples of the bet, so another bet can change the grade while the pot stays
  // the same.
  OnTotalBetChange.Add(this, [this](int64_t) { UpdateWheelGrade(false); });
  co_await Base::EnterState();
}

void SlotMachine1005::OnReelModeChanged(ReelMode mode) {
  bgAnimator->SetTrigger(mode == ReelMode::Free ? "Free" : "Normal");
}

// --- the pot

void SlotMachine1005::SetupSeventPot() {
  if (Info->IsValidExtra(EXTRAS_INDEX_COIN))
    UpdateSevenPotText(Info->GetExtraValue(EXTRAS_INDEX_COIN), 0);
  pointIconOP_ = GameObjectPool<PointIcon>(pointIconPool, 5, [this] {
    return Instantiate(pointIconReference, pointIconPool)->AddComponent<PointIcon>();
  });
}

void SlotMachine1005::UpdateSevenPotText(int64_t points, float animationTime) {
  // A pot below 0 could not pay even for the free wheel, which has to be turned.
  if (points < 0) LogWarning(Format("[SlotMachine1005] the pot is negative : {0}", points));
  myPoints = std::max<int64_t>(points, 0);
  gameHud->SetSevenPotText(myPoints, animationTime);
}

WheelGrade SlotMachine1005::GetWheelGrade() const {
  // Reaching a limit is enough. With a bet of 100, a pot of 99 is bronze, 100 to 199 is silver,
  // and 200 or more is gold.
  if (myPoints < GetCurrentWheelPoint(WheelGrade::Silver)) return WheelGrade::Bronze;
  return myPoints < GetCurrentWheelPoint(WheelGrade::Gold) ? WheelGrade::Silver : WheelGrade::Gold;
}

int64_t SlotMachine1005::GetCurrentWheelPoint(WheelGrade grade) const {
  if (grade == WheelGrade::Gold) return 2 * GetCurrentTotalBet();
  return grade == WheelGrade::Silver ? GetCurrentTotalBet() : 0;
}

void SlotMachine1005::UpdateWheelGrade(bool showImmediately) {
  WheelGrade grade = GetWheelGrade();
  WheelGrade next = grade == WheelGrade::Silver ? WheelGrade::Gold : WheelGrade::Silver;
  // At gold nothing is left to reach, and -1 makes the display show its maximum sign in place of a
  // number.
  int64_t nextPoints = grade == WheelGrade::Gold ? -1 : GetCurrentWheelPoint(next);
  LogDebug("[SlotMachine1005] points of the next grade : {0}", nextPoints);
  showImmediately ? wheelView->ShowImmediately(grade) : wheelView->Show(grade);
  gameHud->SetUpgradePotText(nextPoints, showImmediately ? 0 : potAnimationTime);
}

Routine SlotMachine1005::UpdateWheelGradeAfter(float delay) {
  if (delay > 0) co_await Seconds(delay);
  UpdateWheelGrade(false);
}

std::string SlotMachine1005::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  // An answer without a pot falls back to myPoints, compares equal and so skips the icons.
  if (HasNewExtras(*Info) && SpinExtras(*Info).At(EXTRAS_INDEX_COIN, myPoints) != myPoints)
    return std::string(STATE_SEVENPOT_APPEAR);
  return Base::GetStateBeforeEnd(flags);
}

Routine SlotMachine1005::SevenPotAppearState() {
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  HideDimPanel();
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  // Kept back until an icon reaches the pot, so the number does not change before the player sees
  // the cause.
  pendingPoints_ = SpinExtras(*Info).At(EXTRAS_INDEX_COIN, myPoints);

  for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
    Ref<Symbol> symbol = SymbolIn(*reelGroup, cell);
    bool isTriple = symbol->id == tripleSevenSymbolID;
    if (!isTriple && symbol->id != sevenSymbolID) continue;
    symbol->SetVisual(SymbolVisualType::Etc2);
    symbol->AddSubstituteVisual({SymbolVisualType::Idle}, {SymbolVisualType::Etc2});

    std::vector<Vec3> offsets{sevenSymbolOffet};
    if (isTriple) offsets = {tripleSymbolOffet0, tripleSymbolOffet1, tripleSymbolOffet2};
    for (Vec3 offset : offsets) {
      LaunchPointIcon(symbol->object->Position(), offset);
      // A triple seven waits three times 0.0065, about 0.02 in all, and so takes roughly as long
      // as a single one.
      co_await Seconds(isTriple ? pointTripleIconMoveDealy : pointIconMoveDealy);
    }
  }
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  // Asks the base and not this class's override. The icons are still flying and myPoints is still
  // the old amount, so the override would choose this same state again.
  NextState(Base::GetStateBeforeEnd(GetStateFlags()));
}

void SlotMachine1005::LaunchPointIcon(Vec2 seven, Vec3 offset) {
  Ref<PointIcon> icon = pointIconOP_.Get();
  // x and y come from the seven, but the depth comes from the root of the flying icons, before the
  // offset is added.
  Vec3 start = Vec3(seven.x, seven.y, pointIconRoot->Position().z) + offset;
  icon->object->SetParent(pointIconRoot);
  icon->object->SetPosition(start);
  // Icons are reused, so scale, emission and animation are set afresh for each flight.
  icon->object->SetLocalScale({1, 1, 1});
  icon->ParticleEmission(true);
  icon->SkeletonAnim->SetAnimation(0, "entry", false);
  Play(seventPotAppearSoundPlayer);

  auto animate = [icon](std::string_view animation, double timeScale) {
    icon->SkeletonAnim->timeScale = timeScale;
    icon->SkeletonAnim->SetAnimation(0, animation, false);
  };
  Vec2 pot = gameHud->GetSevenPotPos();
  // All times hang on the duration of the curve movement, so growing and shrinking match the
  // flight. With a duration of 1, the icon takes off at 0.5, is largest at 1, arrives at 1.5,
  // stops emitting at 1.7, updates the pot at 2 and goes back to the pool at 2.5.
  double flight = icon->CurveMovement->duration, takeOff = 0.5, arrival = takeOff + flight;
  Sequence::Create(this)
      .InsertCallback(takeOff,
                      [=] {
                        // Runs after LaunchPointIcon has returned, which is why the lambda
                        // captures its locals by value.
                        icon->CurveMovement->Move({pot.x, pot.y, start.z});
                        animate("move", 2);
                      })
      .Insert(takeOff, Tween::Scale(icon->object, {2, 2, 1}, flight / 2).SetEase(Ease::InCirc))
      .Insert(takeOff + flight / 2,
              Tween::Scale(icon->object, 1, flight / 2).SetEase(Ease::OutCirc))
      .InsertCallback(arrival,
                      [this, animate] {
                        animate("arrival", 1);
                        Play(seventPotArrivalSoundPlayer);
                      })
      .InsertCallback(arrival + 0.2, [icon] { icon->ParticleEmission(false); })
      .InsertCallback(arrival + 0.5, [this] { OnPointIconArrived(); })
      .InsertCallback(arrival + 1, [this, icon] { pointIconOP_.Return(icon); });
}

void SlotMachine1005::OnPointIconArrived() {
  // Several icons may fly for one answer. The first takes the whole new amount and empties the
  // optional; the others find nothing to do.
  if (!pendingPoints_) return;
  UpdateSevenPotText(*std::exchange(pendingPoints_, {}), potAnimationTime);
  // Waits until the number has finished counting, then lets the badge and the next limit follow.
  StartRoutine(UpdateWheelGradeAfter(potAnimationTime));
}

void SlotMachine1005::PointIcon::OnCreated() {
  CurveMovement = object->GetComponentInChildren<slots::CurveMovement>(true);
  SkeletonAnim = object->GetComponentInChildren<SkeletonAnimation>(true);
  particles_ = object->GetComponentInChildren<ParticleSystem>(true);
}

void SlotMachine1005::PointIcon::ParticleEmission(bool on) { particles_->emission = on; }

// --- the wheel

Routine SlotMachine1005::ChoiceStartState() {
  DispatchWinCoins(0, 0, WinGrade::None, true);
  wheelAnimator->SetTrigger("ShowWheel");
  co_await NextFrame();

  gameHud->ShowFeature();
  Play(wheelIntro);
  SetActiveUI(false, GameUIType::Machine, true);
  SetActiveUI(false, GameUIType::Side, true);
  Completion<> stopped;
  auto onSelected = [this](int index) {
    SetChoiceIndex(index);
    // When the pick comes from the wheel's own StartSpin, this calls it again from inside. The
    // wheel already counts as spinning by then, so the second call returns at once.
    wheelFeature->StartSpin();
    wheelAnimator->SetTrigger("Spin");
  };
  wheelFeature->Initialize(GetWheelGrade(), IsAutoClose(), myPoints, GetCurrentTotalBet(),
                           onSelected, [stopped] { stopped.Set(); });
  co_await Seconds(wheelOpeningDelay);
  wheelFeature->ShowOpening();

  // The wheel keeps turning until the answer to the choice is there, however long that takes.
  co_await Until([this] { return Info->IsFreeChoiceEnd; });
  co_await Seconds(wheelStopDelayTime);
  Extras extras = ChoiceExtras(*Info);
  // The stop item must be present, whereas a missing pot leaves the amount as it is.
  extras.Require(kChoiceStopItem + 1);
  UpdateSevenPotText(extras.At(kChoicePot, myPoints), potAnimationTime);
  // The answer counts items from 1 and the wheel from 0, so 3 becomes 2. A 0 is raised to 1 first
  // and gives item 0.
  wheelFeature->StopSpin(std::max(extras.Int(kChoiceStopItem), 1) - 1);
  co_await Until([&] { return stopped.IsDone(); });
  NextState(SlotMachineState::CHOICE_END);
}

Routine SlotMachine1005::ChoiceEndState() {
  // The pot was already updated from the answer, but the grade follows only now, when the wheel
  // has stopped.
  UpdateWheelGrade(false);
  wheelAnimator->SetTrigger("Hit");
  co_await Seconds(wheelEndDelayTime);

  // Free spins skip the win display. ShowWheelWin would have brought the machine's controls back,
  // so on that path they return further down, together with the reels.
  bool winsFreeSpins = Info->IsFreespin;
  if (!winsFreeSpins) co_await ShowWheelWin();
  co_await Seconds(wheelEndDelayTime);

  wheelAnimator->SetTrigger("ShowReel");
  Play(wheelOutro);
  gameHud->ShowNormal();
  co_await Seconds(0.5);
  if (winsFreeSpins) SetActiveUI(true, GameUIType::Machine, true);
  SetActiveUI(true, GameUIType::Side, true);
  // The animator hides the wheel's object when its closing is over, and the base's end of the
  // choice must not begin before that.
  co_await While([this] { return wheelFeature->object->IsActive(); });
  co_await Seconds(1);
  co_await Base::ChoiceEndState();
}

Routine SlotMachine1005::ShowWheelWin() {
  SetActiveUI(true, GameUIType::Machine, true);
  co_await Seconds(0.7);
  // Clears a skip left from earlier, so that it does not carry over into this win.
  skipResult = false;
  Extras extras = ChoiceExtras(*Info);
  // The total is for the display, while only the wheel's share is earned at the end. With 500
  // already won and 200 from the wheel, the display gets 700 and EarnCoins gets 200.
  int64_t winCoins = extras.At(kChoiceWin), total = Info->TotalWinCoins + winCoins;
  if (extras.At(kChoiceIsJackpot) == 1)
    co_await HitJackpot(0, winCoins, total, false);
  else
    co_await HitFeatureWin(*this, winCoins, total);
  EarnCoins(winCoins);
}

}  // namespace slots::s1005
