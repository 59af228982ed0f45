/*
 * Declares the banner, ball and pot of this keno game on top of the shared parts; the four classes
 * before them add no behaviour. A banner state is also the index of its text, so the constants and
 * the order of the texts must change together. The ball reports through an event, and the pot
 * connects that event for the balls passed to it.
 */
#pragma once
#include "slots/machines/common/keno/machine.h"

namespace slots::s1059 {

class KenoUI1059 : public KenoSidePanel {
  COMPONENT(KenoUI1059, KenoSidePanel)
};
class HotCold1059 : public KenoHotCold {
  COMPONENT(HotCold1059, KenoHotCold)
};
class PayTable1059 : public KenoPayTable {
  COMPONENT(PayTable1059, KenoPayTable)
};
class KenoWinPopupBall1059 : public PlayingWinPopupBall {
  COMPONENT(KenoWinPopupBall1059, PlayingWinPopupBall)
};

class RollingMessage1059 : public RollingMessage {
  COMPONENT(RollingMessage1059, RollingMessage)
 public:
  static constexpr int HIT_FREESPIN = 6, MULTI_4X = 7, MULTI_16X = 8;
  static constexpr int JACKPOT_GRAND = 9, JACKPOT_MAJOR = 10, JACKPOT_MINOR = 11;
  static constexpr int MULTI_4X_INDEX = 0, MULTI_16X_INDEX = 1;  // of the pictures

  RollingMessage1059();

  void OnFreeSpin() { SetCurrentState(HIT_FREESPIN); }
  // Anything but 4 shows the 16x text, so the caller has to pass 4 or 16.
  void OnMultiplier(int multiple) { SetCurrentState(multiple == 4 ? MULTI_4X : MULTI_16X); }

 protected:
  int MultiplierPicture() const override;
};

class KenoBall1059 : public KenoBall {
  COMPONENT(KenoBall1059, KenoBall)
 public:
  Ref<SoundPlayer> superBallBoundSound, superBallBoundSound2;  // a miss, and a hit
  Ref<SoundPlayer> superBallGoalSound, superBallHitSound;
  // Carries the ball's number and is raised after the bounce, not on contact.
  Event<int> onSuperballHit;

  void PlayLastHitSound();

 protected:
  Routine OnLanded(bool hit) override;
  void OnGoal() override;
};

// Takes all balls back at once, at the end of their release.
class KenoBallPot1059 : public KenoBallPot {
  COMPONENT(KenoBallPot1059, KenoBallPot)
 public:
  static constexpr std::string_view TRIGGER_FREE = "FreeSpin";

  void SetFreeSpin();
  void SetNormal();

 protected:
  void Connect(KenoBall& ball) override;
  void LetFall(Ref<KenoBall> ball) override { ball->SetFallingRigidbodyType(); }
  void OnReleaseEnd() override;
};

}  // namespace slots::s1059
