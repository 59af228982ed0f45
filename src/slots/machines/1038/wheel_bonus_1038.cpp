/*
 * Plays a list of predetermined stops on three wheels and adds their wins to the HUD. Init
 * supplies the displays, Setup loads the stops and selects the first wheel, StartWheel runs until
 * no spin remains, and Close takes the board away. Each round passes through StartSpin, StopSpin,
 * a hit routine and perhaps a change of level. These share currentSpinData_ and remainCount_, so
 * their order matters.
 */
#include "slots/machines/1038/wheel_bonus_1038.h"

#include "engine/ui/description.h"
#include "engine/ui/particle_system.h"
#include "slots/framework/machine/wheel.h"
#include "slots/machines/1038/displays_1038.h"
#include "slots/machines/common/common.h"

namespace slots::s1038 {

FIELDS(WheelBonus1038, wheelAnim, indicator, dotAnim, wheels, wheelSpeeds, wheelDuration,
       wheelLastDuration, wheelBGFX, WheelUpText, indicatorParticle, dotSpinParticle,
       dotHitParticle, hitBeforeDelay, indicatorAnimDuration, hitEndDelay, hitScoreDuration,
       WheelUpDuration, levelUpInterval, levelDownDuration, frameRoots, zoomInValue, zoomInTime,
       movePosY, zoomOutValue, zoomOutTime, zoomInEase, zoomOutEase, decelerateAnimation, spinSound,
       lastSpinSound, indicatorSound1, indicatorSound2, indicatorSound3, coinCoutingSound,
       wheelChangeSound, wheelUpSound)

std::string WheelSpinData::ToString() const {
  if (IsLevelUp()) return Format("wheel {0} - {1} levelup: {2}", stopIndex, level, true);
  return Format("wheel {0} - {1} levelup: {2}, mul: {3} pay: {4} jackpotGrade: {5}", stopIndex,
                level, false, Mul(), StringUtils::ToComma(pay), jackpot);
}

void WheelBonus1038::Init(Ref<SlotMachineHUD1038> hud, Ref<SlotPopups1038> popups) {
  hud_ = hud;
  popups_ = popups;
  SetShown(WheelUpText, false);
}

void WheelBonus1038::Setup(int spinCount, std::vector<WheelSpinData> wheelSpinDatas,
                           std::function<void()> dispatchJackpotCoins) {
  remainCount_ = spinCount;
  wheelSpinDatas_ = std::move(wheelSpinDatas);
  dispatchJackpotCoins_ = std::move(dispatchJackpotCoins);
  // Level 0 first, because SetLevel returns early when the level does not change; a leftover 1
  // would skip the wheel's start position and the HUD state.
  currentSpinIndex_ = currentLevel = 0;
  SetLevel(1, 0);
  UpdateLeftSpinCount();
  SetShown(WheelUpText, false);
  // Reads the member, as the parameter has been moved from.
  LogInfo(Format("Wheel SpinDatas\n{0}", LudraExtensions::ToEachString(wheelSpinDatas_, ",\n")));
}

void WheelBonus1038::SetLevel(int level, int startIndex) {
  // Stores the new level and compares the old one in a single step. Levels here run from 1 to 3.
  if (std::exchange(currentLevel, level) == level) return;
  showsStop_ = false;
  GetWheel(level)->GoTo(startIndex);
  LogInfo(
      Format("Wheel Level Changed. level: {0} wheel:{1}", level, GetWheel(level)->object->name));
  wheelAnim->SetInteger(ANIM_LEVEL, level);
  hud_->SetState(level == 3 ? HUDState::Jackpot : HUDState::Wheel);
}

void WheelBonus1038::Close() {
  // Set directly, since SetLevel(0) would ask GetWheel for index -1, which throws.
  currentLevel = 0;
  wheelAnim->SetInteger(ANIM_LEVEL, 0);
  wheelAnim->SetTrigger(ANIM_OUT);
}

float WheelBonus1038::GetSpeed(int level) const {
  // With two speeds, level 3 gives min(3, 2) - 1 = 1, the second speed. The list needs at least
  // one entry.
  return wheelSpeeds.at(std::min(static_cast<size_t>(level), wheelSpeeds.size()) - 1);
}

void WheelBonus1038::UpdateLeftSpinCount() { hud_->SetSpinCount(remainCount_); }

void WheelBonus1038::ShowPointer(Pointer state) {
  indicator->SetInteger(ANIM_LEVEL, static_cast<int>(state));
}

Routine WheelBonus1038::StartWheel() {
  // A reference to the member, so it shows the new stop after each StartSpin.
  const WheelSpinData& spin = currentSpinData_;
  while (remainCount_ >= 1) {
    StartSpin();
    // StartSpin has already taken this spin off, so 0 means that the last one is under way.
    co_await Seconds(remainCount_ > 0 ? wheelDuration : wheelLastDuration);
    co_await turning_;  // a wheel that stands still can't be told to stop
    GetWheel(currentLevel)->Stop(spin.stopIndex, [this] { isSpinning_ = false; });
    co_await While([this] { return isSpinning_; });
    StopSpin();

    co_await Seconds(hitBeforeDelay);
    dotHitParticle->Play();
    SetShown(wheelBGFX, true);
    indicatorParticle->Play();
    if (remainCount_ == 0 && spin.pay > 0) hud_->SetLastSpin(2);
    co_await Seconds(indicatorAnimDuration);
    // The pointer shows a jackpot before the popup opens. HitJackpot then moves it to JackpotPaid,
    // and the line after the hit sets it back; a normal stop gets there only once its score has
    // been counted.
    if (spin.IsJackpot()) ShowPointer(Pointer::Hit);
    co_await (spin.IsJackpot() ? HitJackpot() : HitNormal());
    ShowPointer(Pointer::Hit);
    co_await Seconds(hitEndDelay);

    dotAnim->SetTrigger(ANIM_IDLE);
    SetShown(wheelBGFX, false);
    // A level-up on the last spin raises the count from 0 to 1, so the loop goes on with the next
    // wheel. Any stop on the third wheel leads back to the second, with or without a jackpot, and
    // gives no spin back.
    if (spin.IsLevelUp()) {
      ++remainCount_;
      co_await LevelUp();
    } else if (spin.IsJackpotSpin()) {
      co_await LevelDown();
    }
    // The index advances inside this log call; without it the next round would replay the same
    // stop.
    LogInfo(Format("NextWheel summary. remain: {0}, spinInndxe: {1}", remainCount_,
                   ++currentSpinIndex_));
  }
}

void WheelBonus1038::StartSpin() {
  // Has to come first, because GetAnimationCurve draws by the level and stop of this spin.
  currentSpinData_ = GetSpinData(currentSpinIndex_);
  GetWheel(currentLevel)->decelerateAnimation = GetAnimationCurve();
  --remainCount_;
  UpdateLeftSpinCount();
  ShowPointer(Pointer::Spinning);
  isSpinning_ = true;
  showsStop_ = false;
  Play(remainCount_ > 0 ? spinSound : lastSpinSound);
  if (remainCount_ == 0) {
    for (const Ref<SceneObject>& frame : frameRoots) {
      Tween::Scale(frame, zoomInValue, zoomInTime).SetEase(zoomInEase);
      Tween::MoveY(frame, movePosY, zoomInTime).SetEase(zoomInEase);
    }
  }
  turning_ = StartRoutine(TurnWhenShown());
}

// The board's animation brings the wheel in; after three seconds it is shown regardless.
Routine WheelBonus1038::TurnWhenShown() {
  Ref<Wheel> wheel = GetWheel(currentLevel);
  // Counts frames, not time: a target rate of 60 allows up to 180 of them.
  for (int frames = App::Current().targetFrameRate * 3; !wheel->IsActive() && frames > 0; --frames)
    co_await NextFrame();
  wheel->object->SetActive(true);
  wheel->Spin(GetSpeed(currentLevel));
  dotAnim->SetTrigger(ANIM_SPIN);
  dotSpinParticle->Play();
}

const Curve& WheelBonus1038::GetAnimationCurve() const {
  // Level 1 with stop 4 has a weight of 80, so the first curve is taken in 80 percent of the draws
  // and the second otherwise. Levels from 1 to 3 and stops from 0 to 11 are valid; others throw.
  int weight = weightsByLevel.at(currentSpinData_.level - 1).at(currentSpinData_.stopIndex);
  return decelerateAnimation.at(DrawPercentBelow(weight) ? 0 : 1);
}

void WheelBonus1038::StopSpin() {
  showsStop_ = true;
  // The count is still the one StartSpin left, as a level-up is credited only after the hit. So
  // the zoom and sound of a last spin are undone even if more spins follow.
  if (remainCount_ == 0) {
    Stop(lastSpinSound);
    for (const Ref<SceneObject>& frame : frameRoots) {
      Tween::Scale(frame, zoomOutValue, zoomOutTime).SetEase(zoomOutEase);
      Tween::LocalMove(frame, {}, zoomOutTime).SetEase(zoomOutEase);
    }
  }
  dotAnim->SetTrigger(ANIM_HIT);
  dotSpinParticle->Stop();
  ShowPointer(Pointer::Stopped);
  Play(currentSpinData_.IsJackpot()   ? indicatorSound3
       : currentSpinData_.IsLevelUp() ? indicatorSound2
                                      : indicatorSound1);
}

Routine WheelBonus1038::HitNormal() {
  const WheelSpinData& spin = currentSpinData_;
  LogInfo(Format("Wheel hit normal. {0}", spin.ToString()));
  if (spin.pay > 0) Play(coinCoutingSound);
  hud_->AddScore(spin.pay, hitScoreDuration);
  // A pay of 500 at a tb of 100 adds 5. A level-up stop adds no multiplier, though its pay still
  // counts.
  if (!spin.IsLevelUp()) hud_->AddMultiplier(spin.Mul());
  co_await Seconds(hitScoreDuration);
}

Routine WheelBonus1038::HitJackpot() {
  const WheelSpinData& spin = currentSpinData_;
  LogInfo(Format("Wheel hit jackpot! {0}", spin.ToString()));
  // Waits for the popup to finish, so jackpot amounts and score change only afterwards.
  co_await popups_->OpenWheelJackpot(spin.jackpot, spin.pay);
  if (spin.pay > 0) Play(coinCoutingSound);
  dispatchJackpotCoins_();
  hud_->AddScore(spin.pay, hitScoreDuration);
  ShowPointer(Pointer::JackpotPaid);
  co_await Seconds(hitScoreDuration);
}

Routine WheelBonus1038::LevelUp() {
  Play(wheelChangeSound);
  SetLevel(currentLevel + 1, 0);
  co_await Seconds(levelUpInterval);
  // Only the arrival on the second wheel shows the text. With the default times that step takes 1
  // + 3 seconds, and the step to the third wheel 1 second.
  if (currentLevel != 2) co_return;
  SetShown(WheelUpText, true);
  Play(wheelUpSound);
  co_await Seconds(WheelUpDuration);
  SetShown(WheelUpText, false);
}

Routine WheelBonus1038::LevelDown() {
  Play(wheelChangeSound);
  SetLevel(currentLevel - 1, 0);
  co_await Seconds(levelDownDuration);
}

void WheelBonus1038::Describe(Description& out) {
  if (currentLevel == 0) return;
  const WheelSpinData& spin = currentSpinData_;
  out.Line(currentLevel == 3 ? "Jackpot wheel" : Format("Wheel {0}", currentLevel));
  if (isSpinning_) out.Add("turns");
  // Set by StopSpin and cleared by the next spin or change of level, so the text below never gives
  // away a stop while the wheel still turns.
  if (!showsStop_) return;
  out.Add(spin.IsLevelUp()   ? "stops on LEVEL UP"
          : spin.IsJackpot() ? "stops on a jackpot"
                             : Format("stops on x{0}", spin.Mul()));
}

}  // namespace slots::s1038
