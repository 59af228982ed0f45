// Teasers, shakes and sounds. What is drawn by chance here changes no outcome.
#include "slots/machines/1046/slot_machine_1046.h"
#include "slots/machines/common/common.h"

namespace slots::s1046 {

// There is no content to fill in; Shake is registered by name so that an animation can call it.
FIELDS(ShakeTrigger1046)
METHODS(ShakeTrigger1046, Shake)

// --- signs

const SignEffectInfo* SlotMachine1046::GetActiveSpinSignEffect() const {
  // The order decides when several apply: a spin that starts a free game and also wins the jackpot
  // can only draw the free game's sign.
  const SignEffectInfo* sign = Info->IsFreespinStart         ? &freegameSignEffect
                               : Info->SpinResult.IsBigWin() ? &bigwinSignEffect
                               : isJackpotWin                ? &jackpotSignEffect
                                                             : nullptr;
  // With nothing to announce there is no draw at all.
  if (!sign) return nullptr;
  float drawn = RandomFloat(0, 1);
  LogDebug("Spin Sign - rv : {0} , probability : {1}", drawn, sign->probability);
  // With a probability of 0.25, a draw of 0.2 gives the sign and 0.3 gives null. The pointer leads
  // to a member of the machine, so it outlives this call.
  return drawn <= sign->probability ? sign : nullptr;
}

Routine SlotMachine1046::ShowSpinSignEffect(SignEffectInfo info) {
  co_await PlaySpinSignEffect(info);
  // After a forced stop the effect must not go on over the landing reels, though it would
  // otherwise stay on.
  if (isForceStop_) HideSpinSignEffect();
}

// The effect stays on; its animation ends by itself.
Routine SlotMachine1046::PlaySpinSignEffect(SignEffectInfo info) {
  // An earlier play leaves the effect on, so it is switched off first; otherwise it would be seen
  // during the delay.
  SetShown(info.effect, false);
  co_await WaitUnlessForceStop(info.delay);
  SetShown(info.effect, true);
  if (info.sound) info.sound->fadeOut = 0;
  Play(info.sound);
  co_await WaitUnlessForceStop(info.duration);
  // The fade is 0 while the sound plays and 0.3 only for this stop. Both are written to the shared
  // player, which is why each play sets them again.
  if (info.sound) info.sound->fadeOut = 0.3f;
  Stop(info.sound);
}

// Checks the flag once a frame. For 0 seconds, or with the flag already set, it returns without
// waiting for a frame.
Routine SlotMachine1046::WaitUnlessForceStop(float seconds) {
  for (float time = 0; time < seconds && !isForceStop_; time += Clock::Delta())
    co_await NextFrame();
}

void SlotMachine1046::HideSpinSignEffect() const {
  for (const SignEffectInfo* sign : {&bigwinSignEffect, &freegameSignEffect, &jackpotSignEffect})
    SetShown(sign->effect, false);
}

Routine SlotMachine1046::CheckBigwinAfterSignEffect() {
  if (Info->SpinResult.IsBigWin() && DrawAtMost(bigwinAfterSignEffect.probability))
    co_await PlaySpinSignEffect(bigwinAfterSignEffect);
}

Routine SlotMachine1046::CheckBonusFreeGameSighEffect() {
  // Asks for the answered position, because questPosition does not move on until the free game
  // starts.
  if (GetRemovedSymbols(AnsweredQuestPosition()) && !Info->IsExtraSpin &&
      DrawAtMost(bonusFreeGameSighEffect.probability))
    co_await PlaySpinSignEffect(bonusFreeGameSighEffect);
}

// --- shakes and scales

std::vector<Ref<SceneObject>> SlotMachine1046::ShakenObjects(
    ShakeInfo::TargetType targetType) const {
  if (targetType == ShakeInfo::TargetType::Machine) return {slotMachineRoot};
  return {jackpotReelGroup->object, jackpotReelBG};
}

// An unknown id does nothing, so a missing entry only costs the shake.
void SlotMachine1046::Shake(std::string_view id, bool clearWhenStart) {
  auto info = std::ranges::find(shakeInfoList, id, &ShakeInfo::id);
  if (info == shakeInfoList.end()) return;
  for (Ref<SceneObject> target : ShakenObjects(info->targetType))
    PlayShakeInfo(target, *info, clearWhenStart);
}

void SlotMachine1046::PlayShakeInfo(Ref<SceneObject> target, const ShakeInfo& info,
                                    bool clearWhenStart) {
  // Without this, a shake that is still running would go on and overlap with the new one.
  if (clearWhenStart) Tween::KillOf(target, true);
  Tween::ShakePosition(target, info.duration, info.strength, info.vibrato, info.randomness)
      .SetDelay(info.delay);
}

// Works by target, not by id: tweens on these objects are ended whichever entry started them.
void SlotMachine1046::StopShake(ShakeInfo::TargetType targetType) {
  for (Ref<SceneObject> target : ShakenObjects(targetType)) Tween::KillOf(target, true);
}

Tween SlotMachine1046::PlayScaleInfo(Ref<SceneObject> target, const ScaleInfo& info) {
  // Killed first, or an older scale tween could overwrite the start size set next.
  Tween::KillOf(target);
  target->SetLocalScale(info.startSize);
  return Tween::Scale(target, info.endSize, info.duration).SetEase(info.curve);
}

Routine SlotMachine1046::WaitForEndOfScaleInfoPlayed(Ref<SceneObject> target, ScaleInfo info) {
  co_await PlayScaleInfo(target, info);
}

void ShakeTrigger1046::Shake(const std::string& id) {
  // Looked up again at each call until a machine is found.
  if (!machine_) machine_ = World::Current().FindComponent<SlotMachine1046>();
  if (machine_) machine_->Shake(id);
}

// --- sounds

void SlotMachine1046::PlayHitSymbolsSFX() const {
  // The player outranks the enemies: a win with "6" and "10" plays only the player's sound, at
  // once. An enemy is merely noted, since a later position may still hold the player, and its
  // sound comes once however many are hit.
  bool hitsEnemy = false;
  for (const auto& win : Info->SpinResult.AllWins())
    for (int reel = 0; reel < std::ssize(win.hitSymbolPositions); ++reel)
      for (int row : win.hitSymbolPositions[reel]) {
        const std::string& id = SymbolIn(*reelGroup, {reel, row})->id;
        if (id == HUNTING_SYMBOL_PLAYER) return Play(herculesHitSFX);
        hitsEnemy |= EnemyIndexOf(id) >= 0;
      }
  if (hitsEnemy) Play(enemiesHitSFX);
}

}  // namespace slots::s1046
