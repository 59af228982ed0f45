/*
 * Listens for reels of one group ending their slowdown and plays the sound that fits the symbols
 * they show. Enabling chooses the group, from the reel effect or directly, and disabling lets go
 * of it. Each landed reel is first filtered by exception symbols and effect triggers, then its
 * rows are tried from 0 up until one reports that the reel has had its sound. A running count,
 * reset when the machine goes idle, links the reels of a spin.
 */
#include "slots/framework/reels/reel_sound_player.h"

#include "slots/framework/foundation/sound/sound_player.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(ReelSoundPlayer::SoundBySymbol, SymbolID, AppearedSound)
FIELDS(ReelSoundPlayer::SoundBySymbolCount, SymbolAppearCount, AppearedSound)
FIELDS(ReelSoundPlayer::SoundByReelIndex, SymbolAppearReelIndex, AppearedSound)
FIELDS(ReelSoundPlayer, reelGroup, reelEffect, soundTriggerType, useReelEffect,
       allowReelEffectTrigger, presetIndex, playOnceByReel, exceptionSymbols, symbolID,
       soundBySymbols, soundBySymbolCount, soundByReelIndexes)

void ReelSoundPlayer::OnEnabled() {
  // Runs on the first enabling only, so enabling again doesn't add a second handler. This one is
  // not removed on disabling, so the count is also reset while the player is off.
  if (!slotMachine_) {
    slotMachine_ = object->GetComponentInParent<SlotMachine>(true);
    slotMachine_->OnStateChange.Add(this, [this](const std::string& state) {
      if (state == SlotMachineState::IDLE) symbolAppearCount_ = 1;
    });
  }
  if (useReelEffect) {
    if (!reelEffect) reelEffect = slotMachine_->object->GetComponentInChildren<ReelEffect>();
    // Without an effect listened_ stays empty and the player is silent.
    if (reelEffect) listened_ = reelEffect->ReelGroup();
  } else {
    if (!reelGroup) reelGroup = ReelGroup::OfMachineAround(*object);
    listened_ = reelGroup;
  }
  if (listened_) listened_->OnStateEnd.Add(this, &ReelSoundPlayer::OnReelStateEnd);
}

void ReelSoundPlayer::OnDisabled() {
  // Uses the remembered group, since reelGroup or reelEffect may have been changed after
  // subscribing.
  if (listened_) listened_->OnStateEnd.Remove(this, &ReelSoundPlayer::OnReelStateEnd);
  listened_ = {};
}

bool ReelSoundPlayer::IsExceptionSymbolAppear(const BaseReel& reel) const {
  return std::ranges::any_of(exceptionSymbols,
                             [&](const std::string& id) { return reel.ContainsMainSymbol(id); });
}

void ReelSoundPlayer::OnReelStateEnd(int column, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown || soundTriggerType == SoundTriggerType::None) return;
  if (IsExceptionSymbolAppear(*reel)) return;
  // Silent unless the effect has triggered in this column for presetIndex.
  if (useReelEffect && allowReelEffectTrigger &&
      std::ranges::count(reelEffect->GetTriggeredSymbols(column), presetIndex,
                         &ReelEffect::TriggeredInfo::presetIndex) == 0)
    return;
  for (int row = 0; row < reel->mainSymbolsLength; ++row)
    if (PlayFor(reel->GetMainSymbol(row)->id, column)) return;
}

bool ReelSoundPlayer::PlayFor(const std::string& id, int column) {
  auto play = [](const auto& sounds, auto member, const auto& wanted) {
    // Takes the first entry that matches; later duplicates are never played.
    auto found = std::ranges::find(sounds, wanted, member);
    if (found == sounds.end()) return false;
    found->AppearedSound->Play();
    return true;
  };
  // With playOnceByReel off this returns false even after playing, so the remaining rows get their
  // turn.
  if (soundTriggerType == SoundTriggerType::Symbol)
    return play(soundBySymbols, &SoundBySymbol::SymbolID, id) && playOnceByReel;
  if (!IsContainSymbolID(id)) return false;
  // Ignores playOnceByReel: the column is the same for all rows, so going on would only repeat the
  // sound.
  if (soundTriggerType == SoundTriggerType::ReelIndex)
    return play(soundByReelIndexes, &SoundByReelIndex::SymbolAppearReelIndex, column);
  // The count goes up only after a sound was found. With entries for 1 and 2, the first two hits
  // play those, and later ones find nothing for 3 until the reset. With playOnceByReel a reel adds
  // at most 1, however many targets it shows.
  if (!play(soundBySymbolCount, &SoundBySymbolCount::SymbolAppearCount, symbolAppearCount_))
    return false;
  ++symbolAppearCount_;
  return playOnceByReel;
}

}  // namespace slots
