/*
 * Carries out what the controller asks for on screen and in sound. One component fades all
 * renderers together, swaps the parts of the two wheels and fills the score texts; another builds
 * an audio source for each kind of sound. SetText writes the sector labels and scales the wheel's
 * own values as it goes, so it must follow the controller's reset of those values. The routines
 * end when their time is up, and the controller's steps are timed by them.
 */
#include "slots/legacy/themes/vud_evori/show.h"

#include "slots/legacy/bonus/drag_button.h"
#include "slots/legacy/themes/vud_evori/wheel.h"

namespace client::legacy {

FIELDS(BigWheelObjectEventManager, dragButton, activeSwitch, bigWheelGameObjact,
       jackpotWheelGameObjact, textPetaJackpotScore, textTeraJackpotScore, textGigaJackpotScore,
       textMegaJackpotScore, jackpotCoverAnimation, jackpotResultAnimation, awardText,
       jackpotSingleScore, resultBonusScore, resultJackpotScore, resultTotalScore)
FIELDS(BigWheelSoundManager, audioClipWheelStart, audioClipBGM, audioClipAward, audioClipResult,
       audioClipCollect, audioClipJackpotIntro, audioClipJackpotBGM, audioClipPetaJackpot,
       audioClipTeraJackpot, audioClipGigaJackpot, audioClipMegaJackpot)
FIELDS(BigWheelAnimationSound, audioClips, audioSource)
METHODS(BigWheelAnimationSound, PlayOneShot)
FIELDS(BigWheelTextUI, rotateManager, casinoText)
FIELDS(BigWheelValue, defaultBerPerLine)

void BigWheelObjectEventManager::OnStarted() {
  // Collected once, inactive children included, so the parts of the hidden wheel fade as well. A
  // renderer added later is not part of the fades.
  rendererObjects = object->GetComponentsInChildren<Renderer>(true);
  // Everything stays transparent until the first FadeAll.
  Paint({0, 0, 0, 0});
  if (jackpotWheelGameObjact.empty()) return zqDebug::Log("The jackpot wheel objects are missing.");
  for (const Ref<SceneObject>& part : jackpotWheelGameObjact) part->SetActive(false);
  SetActiveSwitch(false);
}

// Brings the controls back to a hidden start for each game; the caller then shows what it needs.
void BigWheelObjectEventManager::Init() {
  if (dragButton) dragButton->ReStart();
  SetAwardText(false);
  SetDragButton(false);
  SetActiveSwitch(false);
}

void BigWheelObjectEventManager::SetAwardText(bool isShown) {
  if (awardText) awardText->SetActive(isShown);
}

void BigWheelObjectEventManager::SetDragButton(bool isShown) {
  if (dragButton) dragButton->SetActive(isShown);
}

void BigWheelObjectEventManager::SetActiveSwitch(bool isShown) {
  if (activeSwitch) activeSwitch->SetActive(isShown);
}

// One set is switched on as the other goes off, so the two wheels are not shown together.
void BigWheelObjectEventManager::UseWheel(bool isJackpot) {
  for (const Ref<SceneObject>& part : bigWheelGameObjact) part->SetActive(!isJackpot);
  for (const Ref<SceneObject>& part : jackpotWheelGameObjact) part->SetActive(isJackpot);
}

void BigWheelObjectEventManager::ShowAwardTextAnimation(int64_t score) {
  if (!awardText) return;
  // Shown first, so that the trigger goes to an active object. A CasinoText and an Animator must
  // be among its children.
  SetAwardText(true);
  awardText->GetComponentInChildren<CasinoText>(true)->SetNumValue(static_cast<double>(score));
  awardText->GetComponentInChildren<Animator>(true)->SetTrigger("show");
}

// Replaces the whole colour, not only alpha, so a tint on a material is lost with the first fade.
void BigWheelObjectEventManager::Paint(Color color) {
  for (const Ref<Renderer>& renderer : rendererObjects) renderer->GetMaterial()->color = color;
}

Routine BigWheelObjectEventManager::FadeAll(bool isFadeOut, float rate, float delay) {
  co_await Seconds(delay);
  // The rate is the share of the fade for each second and must be above 0, or the loop would not
  // end. With rate 2 and frames of 0.25 seconds, part goes 0.5 and then 1; the clamp makes the
  // last paint exactly full or clear.
  for (float part = 0; part < 1;) {
    co_await NextFrame();
    part = Clamp01(part + Clock::Delta() * rate);
    Paint({1, 1, 1, isFadeOut ? 1 - part : part});
  }
}

// --- the jackpot

void BigWheelObjectEventManager::SetResultJeckpotText(std::span<const double> jackpot) {
  // The grade is raised before it is used, so Peta reads jackpot[1] and Mega jackpot[4]. A grade
  // without an amount or a label is passed over, and only the first label of each list is set.
  size_t grade = 0;
  for (const auto* labels :
       {&textPetaJackpotScore, &textTeraJackpotScore, &textGigaJackpotScore, &textMegaJackpotScore})
    if (++grade < jackpot.size() && !labels->empty()) labels->front()->SetNumValue(jackpot[grade]);
}

// With a bonus of 300 and a jackpot of 1000 the four texts show 1000, 300, 1000 and 1300.
void BigWheelObjectEventManager::SetJackpotResultScore(int64_t bonus, int64_t jackpot) {
  for (auto [text, amount] : {std::pair(jackpotSingleScore, jackpot),
                              {resultBonusScore, bonus},
                              {resultJackpotScore, jackpot},
                              {resultTotalScore, bonus + jackpot}})
    if (text) text->SetNumValue(static_cast<double>(amount));
}

void BigWheelObjectEventManager::JackpotCoverAnimation(std::string_view trigger) {
  if (jackpotCoverAnimation) jackpotCoverAnimation->SetTrigger(trigger);
}

void BigWheelObjectEventManager::JackpotCompletedAnimation(float seconds) {
  if (jackpotCoverAnimation) jackpotCoverAnimation->Update(seconds);
}

Routine BigWheelObjectEventManager::JackpotEnterAnimation() {
  // The wait is fixed and does not follow the animation, so it lasts 2 seconds even without an
  // animator.
  JackpotCoverAnimation("jackpotEnter");
  co_await Seconds(2);
}

void BigWheelObjectEventManager::JackpotResultAnimation() {
  if (jackpotResultAnimation) jackpotResultAnimation->SetInteger("value", 0);
}

// --- sounds and texts

void BigWheelSoundManager::OnCreated() {
  // Each sound has its own source, so that the wheel can start and stop without touching the
  // music. The clips are read here once; a later change of a looping clip's field has no effect on
  // its source.
  auto add = [this](Ref<AudioClip> clip, bool loops) {
    const Ref<AudioSource> source = object->AddComponent<AudioSource>();
    source->clip = clip;
    source->loop = loops;
    source->volume = 0.5f;
    return source;
  };
  audioSourceWheel = add(audioClipWheelStart, true);
  audioSourceBGM = add(audioClipBGM, true);
  audioSourceResult = add(audioClipResult, false);
  audioSourceJackpotBGM = add(audioClipJackpotBGM, true);
  playOneShot = add(audioClipJackpotIntro, false);
}

void BigWheelTextUI::SetText(int64_t multiplier) {
  // A reference, so the products stay on the wheel: with a multiplier of 100 a sector of 3 becomes
  // 300, and a second call would make it 30000. Sectors at 0 or below keep their value and their
  // label.
  std::vector<int64_t>& values = rotateManager->wheelBonusPoint;
  for (size_t sector = 0; sector < values.size(); ++sector)
    if (values[sector] > 0)
      casinoText.at(sector)->SetNumValue(static_cast<double>(values[sector] *= multiplier));
}

}  // namespace client::legacy
