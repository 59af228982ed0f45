/*
 * Plays background music on a given source and fades or moves scene objects for the bonus games.
 * Both the immediate and the gradual fade collect the renderers, and on request the texts, into
 * one helper that writes the same alpha to them all.
 */
#include "slots/legacy/bonus/hosted/effects.h"

#include "engine/ui/renderer.h"
#include "engine/ui/text.h"

namespace client::legacy {

void BonusSoundController::PlayBGM(Ref<AudioSource> source, Ref<AudioClip> clip) {
  if (!source) return;
  // Only a different clip is stopped first; Play is called in either case.
  if (source->clip && source->clip != clip) source->Stop();
  source->clip = clip;
  source->loop = true;
  source->volume = 1;
  source->Play();
}

void BonusSoundController::StopBGM(Ref<AudioSource> source) {
  if (source) source->Stop();
}

void BonusSoundController::BGMVolume(Ref<AudioSource> source, float volume) {
  if (source) source->volume = volume;
}

namespace {

struct FadedParts {
  FadedParts(const SceneObject& target, bool withTexts)
      : renderers(target.GetComponentsInChildren<Renderer>(true)) {
    if (withTexts) texts = target.GetComponentsInChildren<Text>(true);
  }

  void SetAlpha(float alpha) const {
    // The whole colour is replaced, so a tint of the material turns white.
    for (const Ref<Renderer>& renderer : renderers)
      renderer->GetMaterial()->color = {1, 1, 1, alpha};
    for (const Ref<Text>& text : texts) text->SetAlpha(alpha);
  }

  std::vector<Ref<Renderer>> renderers;
  std::vector<Ref<Text>> texts;
};

}  // namespace

void BonusEffects::FadeSetting(const SceneObject& target, bool isVisible, bool withTexts) {
  FadedParts(target, withTexts).SetAlpha(isVisible ? 1 : 0);
}

Routine BonusEffects::FadeInOut(Ref<SceneObject> target, bool isFadeIn, float seconds,
                                bool withTexts) {
  // The parts are collected once, so children added during the fade are left out.
  const FadedParts parts(*target, withTexts);
  for (float part = 0; part < 1; co_await NextFrame()) {
    // With 0.5 seconds and frames of 0.1, each frame adds 0.2. A duration of 0 or less jumps
    // straight to the end, which also avoids the division by zero.
    part = seconds > 0 ? std::min<float>(part + Clock::Delta() / seconds, 1) : 1;
    parts.SetAlpha(isFadeIn ? part : 1 - part);
  }
}

Vec3 BonusEffects::Approach(Vec3 from, Vec3 goal, float speed) {
  // A frame of 0.02 at speed 5 covers a tenth of the remaining way: 0 to 10 gives 1, then 1.9. The
  // clamp keeps a long frame from overshooting the goal.
  return from + (goal - from) * std::clamp<float>(Clock::Delta() * speed, 0, 1);
}

}  // namespace client::legacy
