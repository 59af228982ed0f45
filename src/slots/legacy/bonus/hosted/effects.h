#pragma once
// Music, fades and movements that the hosted bonus games have in common.
#include "engine/content/audio.h"

namespace client::legacy {

// Each does nothing without a source.
namespace BonusSoundController {
void PlayBGM(Ref<AudioSource> source, Ref<AudioClip> clip);
void StopBGM(Ref<AudioSource> source);
void BGMVolume(Ref<AudioSource> source, float volume);
}  // namespace BonusSoundController

namespace BonusEffects {
// These two reach every renderer of the target and below it, and the canvas texts where asked to.
void FadeSetting(const SceneObject& target, bool isVisible, bool withTexts = false);
Routine FadeInOut(Ref<SceneObject> target, bool isFadeIn, float seconds, bool withTexts = false);
// One frame of a movement that slows down as it nears its goal.
Vec3 Approach(Vec3 from, Vec3 goal, float speed);
}  // namespace BonusEffects

}  // namespace client::legacy
