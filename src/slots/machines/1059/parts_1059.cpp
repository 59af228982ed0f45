/*
 * Gives this keno game its banner texts, super ball sounds and ball pot behaviour. A landed ball
 * that hit bounces first and then raises its event, which the pot has linked to the keno manager
 * in Connect. The manager can thus pass the hit on without the ball knowing the machine. When a
 * release ends, the pot hands back both ball lists.
 */
#include "slots/machines/1059/parts_1059.h"

#include "slots/machines/common/common.h"

namespace slots::s1059 {

FIELDS(KenoUI1059)
FIELDS(HotCold1059)
FIELDS(PayTable1059)
FIELDS(KenoWinPopupBall1059)

// --- the banner

FIELDS(RollingMessage1059)

RollingMessage1059::RollingMessage1059() : RollingMessage(JACKPOT_GRAND) {
  // These texts must land on indices 6 to 8, so the base has to leave exactly six entries;
  // otherwise the states show the wrong text.
  msgGroups.insert(msgGroups.end(),
                   {"FREE GAMES TRIGGERED!", "<color=#FF0000>SUPER BALL WINNER!</color>",
                    "<color=#FF0000>DOUBLE SUPER BALL WINNER!</color>"});
  msgGroups.resize(JACKPOT_MINOR + 1, "YOU WON");
}

// Gives -1 in states without a picture.
int RollingMessage1059::MultiplierPicture() const {
  if (CurrentState() == MULTI_4X) return MULTI_4X_INDEX;
  return CurrentState() == MULTI_16X ? MULTI_16X_INDEX : -1;
}

// --- balls

FIELDS(KenoBall1059, superBallBoundSound, superBallBoundSound2, superBallGoalSound,
       superBallHitSound)
METHODS(KenoBall1059, PlayLastHitSound)

void KenoBall1059::PlayLastHitSound() { Play(superBallHitSound); }
void KenoBall1059::OnGoal() { Play(superBallGoalSound); }

// A miss ends after its sound. A hit reports its number once the bounce is over, so the multiplier
// message can't come before it.
Routine KenoBall1059::OnLanded(bool hit) {
  Play(hit ? superBallBoundSound2 : superBallBoundSound);
  if (!hit) co_return;
  co_await BounceOnCell();
  onSuperballHit(Number);
}

FIELDS(KenoBallPot1059)

void KenoBallPot1059::SetFreeSpin() { animator->SetBool(TRIGGER_FREE, true); }
void KenoBallPot1059::SetNormal() { animator->SetBool(TRIGGER_FREE, false); }

void KenoBallPot1059::Connect(KenoBall& ball) {
  ball.GetComponent<KenoBall1059>()->onSuperballHit.Add(kenoManager.Get(),
                                                        &KenoManager::OnSecialBallHitBlock);
}

void KenoBallPot1059::OnReleaseEnd() {
  for (const Stack* stack : {&rightBallList, &leftBallList})
    for (const Ref<KenoBall>& ball : *stack) ballOP.Return(ball);
  potCollider->SetEnabled(true);
}

}  // namespace slots::s1059
