/*
 * Supplies what the select games share: fades and moves that run over time, the reading of the
 * picks out of a score list, and small helpers for texts and animators. The timed effects rest on
 * OverTime, which hands a growing fraction to a callback once per frame. The score helpers that
 * take a removeCount go through PicksOf, so indexes they return count from the first pick and not
 * from the start of the list.
 */
#include "slots/legacy/bonus/select/parts.h"

#include "slots/legacy/design/shuffle.h"

namespace client::legacy {

FIELDS(SelectBonusGameAudioManager, mainBGM, secondBGM, buttonClick, secondButtonClick, collect,
       secondCollect)
FIELDS(SelectBonusGameFontManager, fontStyle, scoreFontSize, selectScoreColor, nonSelectScoreColor,
       fontShadowColor, fontOutLineColor, secondMultipleFontStyle, secondMultipleFontSize,
       secondSelectMultipleColor, secondNonSelectMultipleColor, secondFontShadowColor,
       secondFontOutLineColor)
FIELDS(SelectBonusGameSpriteManager, secondSymbolSelected, secondSymbolNoSelected)
FIELDS(SelectBonusGameTimerManager, touchScoreViewTime, scoreViewTime, secondMultipleViewTime,
       secondIntroTime, secondOuttroAnimation, resultIntroTime, resultOuttroTime)
FIELDS(SelectBonusGameSecondValues, values)
FIELDS(SelectBonusGameButtonManager, manager, isTouch)
METHODS(SelectBonusGameButtonManager, ButtonEvent)
FIELDS(SelectBonusGamePublicFuncs)

namespace {

using SelectFuncs = SelectBonusGamePublicFuncs;

// Tells every frame how much of the time has passed, last 1.
Routine OverTime(float time, std::function<void(float)> show) {
  // The body runs before the test, so even a time of 0 shows 1 once and takes one frame. With a
  // time of 1 and frames of 0.4 the callback gets 0.4, 0.8 and 1.
  float elapsed = 0;
  do {
    elapsed += Clock::Delta();
    show(time > 0 ? Clamp01(elapsed / time) : 1);
    co_await NextFrame();
  } while (elapsed < time);
}

}  // namespace

// --- companions

Routine SelectBonusGameAudioManager::AudioFadeIn(Ref<AudioSource> target, Ref<AudioClip> clip,
                                                 float time) {
  // No co_await stands here, so the clip is swapped and started during the call itself; only the
  // rise in volume is left to the returned routine.
  target->clip = clip;
  target->mute = false;  // a count-up of the game before may have silenced it
  target->Play();
  return OverTime(time, [target](float part) { target->volume = part; });
}

Routine SelectBonusGameAudioManager::AudioFadeOut(Ref<AudioSource> target, float time) {
  // The fade begins at full volume, whatever the volume was, and leaves it at 0. Whoever plays the
  // source again has to raise it.
  co_await OverTime(time, [target](float part) { target->volume = 1 - part; });
  target->Stop();
}

Routine SelectBonusGameAudioManager::AudioFadeInOut(Ref<AudioSource> target, Ref<AudioClip> clip,
                                                    float time) {
  StartRoutine(AudioFadeOut(target, time / 2));
  co_await AudioFadeIn(target, clip, time / 2);
  target->volume = 1;
}

void SelectBonusGameButtonManager::ButtonEvent(std::string value) {
  if (!isTouch) manager->SendMessage("OnButtonTouch", value, kRequireReceiver);
}

// --- the score list

std::span<const int> SelectFuncs::PicksOf(const ScoreList& list, int removeCount) {
  // The clamp turns a list that is too short into an empty span. {700, 2, 1, 50, 0} with a
  // removeCount of 3 gives {50, 0}. The span only views the list, which must outlive it.
  return std::span(list).subspan(std::min<size_t>(removeCount, list.size()));
}

std::vector<int64_t> SelectFuncs::ScoreListSetting(const ScoreList& list, int removeCount,
                                                   int64_t betMoney) const {
  std::vector<int64_t> scores;
  // The marker -1 must not be multiplied, or it could no longer be told from an amount. At a bet
  // of 10, {50, 20, -1} becomes {500, 200, -1}.
  for (int value : PicksOf(list, removeCount))
    scores.push_back(value == -1 ? -1 : value * betMoney);
  return scores;
}

int SelectFuncs::GetEndIndex(const ScoreList& list, int removeCount) const {
  const std::span<const int> picks = PicksOf(list, removeCount);
  // The first value below 1 ends the picks: {50, 20, 0} gives 2. A list without one gives 0, so
  // its first pick is the ending one.
  const auto end = std::ranges::find_if(picks, [](int value) { return value < 1; });
  return end == picks.end() ? 0 : static_cast<int>(end - picks.begin());
}

int SelectFuncs::RemainderScore(const ScoreList& list, int endIndex, int totalScore) {
  // Counts from the front of the list, with nothing skipped. Magnitudes of 0 and 1 are markers and
  // cost nothing: {50, -20, 1} with an endIndex of 3 takes 70 off the total.
  for (int i = 0; i < endIndex && i < std::ssize(list); ++i)
    if (std::abs(list[i]) > 1) totalScore -= std::abs(list[i]);
  return totalScore;
}

// --- lists and animators

Ref<SceneObject> SelectFuncs::FindChildren(const SceneObject& parent, std::string_view name) {
  for (SceneObject* child : parent.Children())
    if (child->name == name) return child;
  return {};
}

void SelectFuncs::AnimatorSetInt(const Animators& animators, std::string_view name, int value) {
  for (const Ref<Animator>& animator : animators) animator->SetInteger(name, value);
}

void SelectFuncs::AnimatorSetTrigger(const Animators& animators, std::string_view name) {
  for (const Ref<Animator>& animator : animators) animator->SetTrigger(name);
}

std::string SelectFuncs::FindValueAndDelete(Texts& array, const std::string& value) {
  const auto found = std::ranges::find(array, value);
  if (found == array.end()) return {};
  // Moved out before the erase, which destroys the element. Of equal texts only the first goes.
  std::string text = std::move(*found);
  array.erase(found);
  return text;
}

std::queue<std::string> SelectFuncs::ListShuffleToQueue(Texts& list) {
  ShuffleManager::Out::Shuffle(list);
  return std::queue(std::deque(list.begin(), list.end()));
}

// Takes a copy, so the caller's order survives; ListShuffleToQueue works on the caller's own list.
std::queue<std::string> SelectFuncs::ArrayShuffleToQueue(Texts array) {
  return ListShuffleToQueue(array);
}

// --- moves and fades

Routine SelectFuncs::ObjectMove(Ref<SceneObject> target, Vec3 destination, float time) {
  // The start is read once, at the call, so each frame interpolates over the same stretch. The
  // target is tested each frame because it may vanish during the move.
  return OverTime(time, [target, destination, start = target->Position()](float part) {
    if (target) target->SetPosition(Lerp(start, destination, part));
  });
}

Routine SelectFuncs::ObjectFadeOut(Ref<SceneObject> target, Vec3 destination, float time) {
  co_await ObjectMove(target, destination, time);
  auto setAlpha = [renderer = target->GetComponent<SpriteRenderer>()](float alpha) {
    if (renderer) renderer->color = {1, 1, 1, alpha};
  };
  co_await OverTime(time, [setAlpha](float part) { setAlpha(1 - part); });
  // Opaque again and hidden without a frame in between, so the object doesn't flash up but is
  // ready for its next use.
  setAlpha(1);
  target->SetActive(false);
  target->SetLocalPosition({0, 0, -10});
}

Routine SelectFuncs::AudioFadeOut(Ref<AudioSource> target) {
  co_await SelectBonusGameAudioManager::AudioFadeOut(target, 1);
  // The source has stopped by now, so restoring the volume isn't heard.
  target->volume = 1;
}

}  // namespace client::legacy
