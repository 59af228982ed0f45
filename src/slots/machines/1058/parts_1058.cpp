/*
 * Presents the mega ball and what it brings. A ball reports its landing through two events, which
 * KenoBallPot1058 connects to the keno manager and to the machine; from there the banner gets the
 * number of hits and the block gets the cell. The banner turns hits into a state by offset from
 * the first state of a range. The popup then carries the multiplier from the block to the control
 * bar.
 */
#include "slots/machines/1058/parts_1058.h"

#include "slots/machines/1058/slot_machine_1058.h"
#include "slots/machines/common/common.h"

namespace slots::s1058 {

FIELDS(KenoUI1058)
FIELDS(HotCold1058)
FIELDS(PayTable1058)
FIELDS(KenoWinPopupBall1058)

// --- the banner

FIELDS(RollingMessage1058, jackpotChanceObj)

RollingMessage1058::RollingMessage1058() : RollingMessage(JACKPOT_GRAND) {
  msgGroups.push_back("FREE GAMES TRIGGERED!");
  // Each resize fills the groups up to the last state of a range, so that a text sits at its
  // state's value: up to 14, 22, 25 and 28. The order has to follow the enum, since a resize to a
  // smaller size would cut off what is there.
  msgGroups.resize(MULTI_9X + 1, "<color=#FF0000>MEGA BALL WINNER!</color>");
  msgGroups.resize(MULTI_CHANCE_9X + 1, "<color=#FF0000>MEGA BALL CHANCE!</color>");
  msgGroups.resize(JACKPOT_MINOR + 1, "YOU WON");
  msgGroups.resize(JACKPOT_MINOR_CHANCE + 1, "CHANCE!");
}

void RollingMessage1058::OnStarted() {
  Base::OnStarted();
  HideAll(jackpotChanceObj);
}

void RollingMessage1058::SetMessage() {
  Base::SetMessage();
  // JACKPOT_GRAND_CHANCE gives 0, major 1 and minor 2. Earlier states give a negative index, which
  // belongs to no object.
  ShowOnly(jackpotChanceObj, CurrentState() - JACKPOT_GRAND_CHANCE);
}

// A win and a chance share their picture: MULTI_4X (9 - 7) and MULTI_CHANCE_4X (17 - 15) both give
// 2. States outside the two ranges give -1.
int RollingMessage1058::MultiplierPicture() const {
  int state = CurrentState();
  if (state < MULTI_2X || state > MULTI_CHANCE_9X) return -1;
  return state - (state <= MULTI_9X ? MULTI_2X : MULTI_CHANCE_2X);
}

// A jackpot needs every pick to hit, with 8, 9 or 10 picks: 10 of 10 gives 0, the grand, and 8 of
// 8 gives 2. 9 of 10 gives -1.
int RollingMessage1058::JackpotGradeOf(int hits) const {
  return hits == pickCount && hits >= 8 && hits <= 10 ? 10 - hits : -1;
}

// The jackpot is tested before the multiplier, because 8 of 8 would fit both. 4 hits give 15 + 4 -
// 2, MULTI_CHANCE_4X. With no hits, or more than were picked, the state stays as it is.
void RollingMessage1058::ShowChanceOf(int hits) {
  bool isTooFewToPay = hits == 1 || (hits == 2 && pickCount > 5) || (hits == 3 && pickCount > 8);
  if (isTooFewToPay)
    ShowHits(hitCount);
  else if (int grade = JackpotGradeOf(hits); grade >= 0)
    SetCurrentState(JACKPOT_GRAND_CHANCE + grade);
  else if (hits >= 2 && hits <= std::min(pickCount, 9))
    SetCurrentState(MULTI_CHANCE_2X + hits - 2);
}

void RollingMessage1058::OnHitCountUpdate(int count) {
  LogDebug("OnHitCountUpdate = {0}", count);
  ShowChanceOf(hitCount = count);
}

void RollingMessage1058::OnHitCountPrevUpdate() {
  // Announces what one more hit would bring. Until the first hit the banner is left alone.
  if (hitCount > 0) ShowChanceOf(hitCount + 1);
  LogDebug("OnHitCountNextUpdate = {0} - {1}", hitCount, CurrentState());
}

void RollingMessage1058::OnMultiplier(int hits) {
  int grade = JackpotGradeOf(hits);
  grade >= 0 ? OnJackpot(grade) : ShowHits(hits);
}

// A jackpot goes first here too. Otherwise 5 hits give 7 + 5 - 2, MULTI_5X; fewer than 2 change
// nothing.
void RollingMessage1058::OnMegaMultiplier(int hits) {
  if (int grade = JackpotGradeOf(hits); grade >= 0)
    OnJackpot(grade);
  else if (hits >= 2 && hits <= 9)
    SetCurrentState(MULTI_2X + hits - 2);
}

// --- balls

FIELDS(KenoBall1058, megaBallBoundSound, megaBallGoalSound, megaBallHitSound)
METHODS(KenoBall1058, PlayLastHitSound)

void KenoBall1058::PlayLastHitSound() { Play(megaBallHitSound); }
void KenoBall1058::OnGoal() { Play(megaBallGoalSound); }

Routine KenoBall1058::OnLanded(bool hit) {
  if (!hit) {
    onMegaballBounce(Number);
    co_return;
  }
  // The hit is reported only after the bounce has ended, whereas a miss is reported at once.
  co_await BounceOnCell();
  onMegaballHit(Number);
  Play(megaBallBoundSound);
}

FIELDS(KenoBallPot1058, fallingTransformTraget)

void KenoBallPot1058::OnCreated() {
  // Looked up before the base's OnCreated, so the machine is known to whatever runs from there.
  slotMachine = object->GetComponentInParent<SlotMachine1058>();
  Base::OnCreated();
}

// A hit goes through the keno manager, a miss directly to the machine. The ball must be a
// KenoBall1058, as the component is used without a check.
void KenoBallPot1058::Connect(KenoBall& ball) {
  Ref<KenoBall1058> own = ball.GetComponent<KenoBall1058>();
  own->onMegaballHit.Add(kenoManager.Get(), &KenoManager::OnSecialBallHitBlock);
  own->onMegaballBounce.Add(this, [this](int number) { slotMachine->OnMegaBallBounce(number); });
}

Routine KenoBallPot1058::FallingBall(Ref<KenoBall> ball) {
  ball->SetFallingRigidbodyType();
  co_await Until([&] { return ball->object->Position().y < fallingTransformTraget->Position().y; });
  ballOP.Return(ball);
  // The pot's collider comes back with the 20th ball returned since OnReleaseStart reset the
  // count, not with each one.
  if (++currentRelaseCount == RELEASE_COUNT) potCollider->SetEnabled(true);
}

// --- the multiplier

FIELDS(MultiBlock1058, anim, multiObjs, jackpotObjs, idleTransitionTime, multiBlockSound,
       cachedTransform)

void MultiBlock1058::Initialize() {
  if (!cachedTransform) cachedTransform = anim->object;
  HideObject();
}

void MultiBlock1058::HideObject() {
  HideAll(multiObjs);
  HideAll(jackpotObjs);
}

void MultiBlock1058::OnMultipleValue(int multiple) {
  HideObject();
  // The pictures start at a multiple of 2, so 2 shows index 0 and 5 shows index 3.
  ShowOnly(multiObjs, int64_t{multiple} - normalizeIndexValue);
}

void MultiBlock1058::OnJackpotValue(int grade) {
  HideObject();
  ShowOnly(jackpotObjs, grade);
}

void MultiBlock1058::OnPlayMultiple(int multiple, Vec3 position) {
  OnMultipleValue(multiple);
  ShowAt(position, ANIM_HASH_MULTI_HIT);
}

void MultiBlock1058::OnPlayJackpot(int grade, Vec3 position) {
  OnJackpotValue(grade);
  ShowAt(position, ANIM_HASH_JACKPOT_HIT);
}

void MultiBlock1058::ShowAt(Vec3 position, std::string_view trigger) {
  Play(multiBlockSound);
  // Moved before it is activated, so it doesn't appear at the cell of the last hit.
  cachedTransform->SetPosition(position);
  object->SetActive(true);
  anim->SetTrigger(trigger);
}

Routine MultiBlock1058::OnStop() {
  if (!object->IsActiveSelf()) co_return;  // its animator would keep the trigger for the next hit
  anim->SetTrigger(ANIM_HASH_IDLE);
  co_await Seconds(idleTransitionTime);
  // Checks again whether the block is active, since an erase or a new pick may have hidden it
  // during the wait.
  OnStopImmediatly();
}

void MultiBlock1058::OnStopImmediatly() {
  if (!object->IsActiveSelf()) return;
  HideObject();
  object->SetActive(false);
}

FIELDS(KenoMultiplePopup1058, rectTransform, mul, multiTrailSound)

void KenoMultiplePopup1058::OnCreated() {
  curve = rectTransform->GetComponent<CurveMovement>();
  Base::OnCreated();
}

void KenoMultiplePopup1058::Initialize(int64_t multiple, Vec3 startPos, Vec3 endPos) {
  auto inWords = [](Vec3 p) { return Format("({0}, {1}, {2})", p.x, p.y, p.z); };
  LogDebug("KenoMultiPopup - startPos {0}, endPos {1}", inWords(startPos), inWords(endPos));
  rectTransform->SetPosition(startPos);
  ShowOnly(mul, multiple - MUL_START_INDEX);
  object->SetActive(true);
  Play(multiTrailSound);
  // Cleared before the flight, as a popup shown again would still hold true from its last arrival.
  IsCloseStart = false;
  curve->Move(endPos, [popup = Ref<KenoMultiplePopup1058>(this)] { popup->OnCloseStart(); });
}

void KenoMultiplePopup1058::OnCloseStart() {
  IsCloseStart = true;
  Close();
}

}  // namespace slots::s1058
