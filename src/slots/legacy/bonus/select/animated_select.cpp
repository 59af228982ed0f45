/*
 * Runs a pick game of up to two rounds whose values are already set by the score list, so a touch
 * decides only where each value appears. ChangeState drives it: the handlers start clips, counts
 * and waits, and the callbacks that report their ends move to the next state. The first round
 * takes values from a queue until one ends it, and a large enough multiplier then opens the
 * second. Each pick is saved before the state moves on, and a restart replays the saved picks
 * through the same queue and display methods.
 */
#include "slots/legacy/bonus/select/animated_select.h"

#include "engine/ui/description.h"
#include "engine/ui/graphic_effects.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/interface_standard.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotMachineSelectBonusGame::BonusGameObject, target, targetIndex, targetNumber, targetButton,
       targetTouchRect, targetSecondImage, targetAnimator, targetCasinoString,
       targetRelativePosition, targetAbsolutePosition)
FIELDS(SlotMachineSelectBonusGame, buttonState, userInterface, bonusGameAnimator,
       parameterNameBonusStart, parameterNameBonusRestart, parameterNameBonusEnd,
       parameterNameSecondGame, parameterNameSecondStart, parameterNameSecondRestart,
       parameterNameSecondEnd, parameterNameEffectNumber, bonusGameFirstObjects,
       bonusGameSecondObjects, parameterNameObjectSelect, parameterNameObjectUnselect,
       parameterNameObjectNumber, collectText, firstSelectedTextColor, firstUnselectedTextColor,
       secondSelectedTextColor, secondUnselectedTextColor, selectedSecondImage,
       unselectedSecondImage, secondMultipleValue, secondMultipleViewTexts, collectDelayTime,
       secondDelayTime, bonusAudioSource, bonusMainBGM, bonusSecondBGM, bonusButtonSound,
       bonusSecondButtonSound, bonusCollectSound, bonusSecondSound)
METHODS(SlotMachineSelectBonusGame, StartBonusGame, RestartBonusGame, SendMessageOnGameEnd,
        OnAddScoreDone, OnSTOEventCallback, OnClickFirstGame, OnClickSecondGame, OnBonusShowEnd,
        OnSelectEffectEnd, OnSecondShowEnd, OnBonusHideEnd)

namespace {

using AnimatedGame = SlotMachineSelectBonusGame;
using Pickable = AnimatedGame::BonusGameObject;

// Places in the progress bytes, after the state in byte 0. For example 6, 40, 2, 0, 1 means
// SecondHold, seed 40, first picks 2 and 0, and second pick 1.
constexpr size_t kSeedByte = 1, kFirstPickByte = 2;
// The bound for drawing a seed. The seed must fit in one byte, and ConfirmRestoreData refuses 255.
constexpr int kSeeds = 255;

std::vector<int> PositionsOf(const AnimatedGame::Objects& objects) {
  std::vector<int> positions(objects.size());
  std::iota(positions.begin(), positions.end(), 0);
  return positions;
}

// Effects are copied one way: if the form lacks the effect, one that the text already has stays as
// it is.
template <class Effect>
void CopyEffect(const Text& form, Text& text) {
  const Ref<Effect> original = form.GetComponent<Effect>();
  if (!original) return;
  Ref<Effect> effect = text.GetComponent<Effect>();
  if (!effect) effect = text.object->AddComponent<Effect>();
  effect->effectColor = original->effectColor;
  effect->effectDistance = original->effectDistance;
  effect->useGraphicAlpha = original->useGraphicAlpha;
}

}  // namespace

// --- an object ----------------------------------------------------------------------------------

void Pickable::OnEnableButton(bool enable) const {
  // Switches the touch image together with the button, since an image that is no raycast target no
  // longer catches touches.
  targetButton->interactable = targetTouchRect->raycastTarget = enable;
}

void Pickable::SetTextValue(const std::string& text) const {
  // An empty text is not written: the display keeps its old content and is merely hidden.
  if (!text.empty()) targetCasinoString->SetTextValue(text);
  OnEnableText(!text.empty());
}

void Pickable::SetNumValue(double number) const {
  if (number > 0) targetCasinoString->SetNumValue(number);
  OnEnableText(number > 0);
}

void Pickable::AnimatorSetBool(std::string_view name, bool value) const {
  targetAnimator->SetBool(name, value);
}

void Pickable::AnimatorSetInteger(std::string_view name, int value) const {
  targetAnimator->SetInteger(name, value);
}

void Pickable::SetTextColor(const Text& form) const {
  Text& text = *targetCasinoString->GetComponent<Text>();
  // The size goes along with the style, because wrapping and best fit depend on the room the text
  // has.
  text.object->SetSize(form.object->Size());
  text.fontStyle = form.fontStyle;
  text.fontSize = form.fontSize;
  text.lineSpacing = form.lineSpacing;
  text.alignment = form.alignment;
  text.wrap = form.wrap;
  text.overflow = form.overflow;
  text.bestFit = form.bestFit;
  if (form.bestFit) {
    text.bestFitMinSize = form.bestFitMinSize;
    text.bestFitMaxSize = form.bestFitMaxSize;
  }
  text.color = form.color;
  // The text must not catch touches meant for the object's touch image.
  text.raycastTarget = false;
  CopyEffect<Shadow>(form, text);
  CopyEffect<Outline>(form, text);
}

void AnimatedGame::Describe(Description& out) {
  if (currentState == GAMESTATE::FirstHold) out.Line("Pick a box");
  if (currentState == GAMESTATE::SecondHold) out.Line("Pick a door: it multiplies the win");
  auto describe = [&out](std::string_view kind, const Objects& stage,
                         const std::vector<int>& unselected) {
    for (int number = 0; const Pickable& each : stage) {
      const std::string name = Format("{0} {1}", kind, ++number);
      out.Label(each.targetButton, name);
      // Compares a position with targetIndex, so the design must number the objects from 0 in the
      // order of their list.
      const bool isMissed = std::ranges::count(unselected, each.targetIndex) > 0;
      auto say = [&](const std::string& words) {
        out.Line(name + ": " + words + (isMissed ? " (not picked)" : ""));
      };
      const Ref<Image> symbol = each.targetSecondImage;
      if (symbol && symbol->IsActive() && symbol->sprite) say(symbol->sprite->name);
      if (!each.targetCasinoString->IsActive()) continue;
      out.Label(each.targetCasinoString->GetComponent<Text>(), {});
      say(each.targetCasinoString->Text());
    }
  };
  describe("Box", bonusGameFirstObjects, unselectedFirstObjects);
  describe("Door", bonusGameSecondObjects, unselectedSecondObjects);
}

// --- the start ----------------------------------------------------------------------------------

void AnimatedGame::ChangeState(GAMESTATE state) {
  // The state is set before its handler runs, because handlers may change it again at once, as
  // Init does, and others read it through CompareState.
  switch (currentState = state) {
    case GAMESTATE::Init: return Init();
    case GAMESTATE::GameStart: return GameStart();
    case GAMESTATE::RestoreStart: return RestoreStart();
    case GAMESTATE::FirstHold: return FirstHold();
    case GAMESTATE::FirstSelectAnimation: return FirstSelectAnimation();
    // The one handler that waits, hence a routine. The state stays AwardCheck during the wait, so
    // both click methods refuse touches.
    case GAMESTATE::AwardCheck: StartRoutine(AwardCheck()); return;
    case GAMESTATE::SecondHold: return SecondHold();
    case GAMESTATE::SecondSelectAnimation: return SecondSelectAnimation();
    case GAMESTATE::SecondAwardCheck: return SecondAwardCheck();
    case GAMESTATE::Result: return Result();
    case GAMESTATE::GameEnd: return GameEnd();
  }
}

void AnimatedGame::StartBonusGame(const SlotBonusGameInfo& start) {
  info = start;
  ChangeState(GAMESTATE::Init);
}

void AnimatedGame::Init() {
  // Without old bytes BonusGameInitialization draws and saves a new seed. A restart skips this
  // step and keeps its bytes.
  restoreData.clear();
  BonusGameInitialization();
  ChangeState(GAMESTATE::GameStart);
}

void AnimatedGame::BonusGameInitialization() {
  constexpr size_t kMultiplier = 2, kFirstValue = 3;
  // The remainder starts as the whole win and shrinks with each prize shown. What is left after
  // the first round is credited after the second pick.
  totalWinScore = remainderWinScore = BonusGame::Total(info);
  secondMultiple = BonusGame::Entry(info, kMultiplier);
  secondGame = GetSecondGame(secondMultiple);
  isHolding = false;
  // Must come before the seeding below, which reads the byte saved here. A restart that brings no
  // bytes also gets its seed here and then starts with no picks.
  if (restoreData.empty()) SaveRestoreData(RandomInt(0, kSeeds), currentState);
  if (restoreData.size() > kSeedByte) layout_.seed(restoreData[kSeedByte]);

  unselectedFirstObjects = PositionsOf(bonusGameFirstObjects);
  unselectedSecondObjects = PositionsOf(bonusGameSecondObjects);
  bonusGameFirstIndexs = {};
  // Queues one value for each object, in list order: three objects take entries 3, 4 and 5. The
  // end is judged by the raw entry, not by the amount made from it.
  for (int i : unselectedFirstObjects)
    bonusGameFirstIndexs.push({i, BonusGame::Amount(info, kFirstValue + i),
                               GetGameEnd(BonusGame::Entry(info, kFirstValue + i))});
  // Nothing can be picked after the last object, even if the list has more entries.
  if (!bonusGameFirstIndexs.empty()) bonusGameFirstIndexs.back().isEnd = true;

  for (const Objects* stage : {&bonusGameFirstObjects, &bonusGameSecondObjects})
    for (const Pickable& each : *stage) {
      each.SetTextColor(*firstSelectedTextColor);
      each.OnEnableText(false);
    }
  for (const Pickable& each : bonusGameFirstObjects) each.OnActiveSecondImage(false);
  OnEnableAllButtons(false);
}

void AnimatedGame::OnBonusShowEnd() {
  OnSTOEventStart();
  AudioPlayBGM(true);
  ChangeState(GAMESTATE::FirstHold);
}

// --- picks --------------------------------------------------------------------------------------

void AnimatedGame::OnEnableAllButtons(bool enable) const {
  for (const Objects* stage : {&bonusGameFirstObjects, &bonusGameSecondObjects})
    for (const Pickable& each : *stage) each.OnEnableButton(enable);
}

void AnimatedGame::OnSTOEventStart() { BonusGame::StartCountdown(object, "OnSTOEventCallback"); }

void AnimatedGame::OnSTOEventCallback() {
  auto anyOf = [](const std::vector<int>& left) {
    return left.at(RandomInt(0, static_cast<int>(left.size())));
  };
  // A timeout picks at random through the click methods, so it is checked and saved like a touch.
  // The first pick leaves FirstHold for FirstSelectAnimation, so the second test can't also fire.
  if (CompareState(GAMESTATE::FirstHold)) OnClickFirstGame(anyOf(unselectedFirstObjects));
  if (CompareState(GAMESTATE::SecondHold)) OnClickSecondGame(anyOf(unselectedSecondObjects));
}

void AnimatedGame::Pick(int position, Ref<AudioClip> sound) {
  // Blocks further picks until the next hold state clears it.
  isHolding = true;
  // Has to run while the hold state is still current: a saved SecondHold is what tells a restart
  // that the last byte is a pick of the second round.
  SaveRestoreData(position, currentState);
  BonusGame::StopCountdown();
  AudioPlayEffect(sound);
}

void AnimatedGame::OnSelectEffectEnd() {
  // Both rounds share this callback, and the state tells which pick's effect has ended. In other
  // states it does nothing.
  if (CompareState(GAMESTATE::FirstSelectAnimation))
    ChangeState(GAMESTATE::AwardCheck);
  else if (CompareState(GAMESTATE::SecondSelectAnimation))
    ChangeState(GAMESTATE::SecondAwardCheck);
}

// --- the first game -----------------------------------------------------------------------------

void AnimatedGame::FirstHold() {
  isHolding = false;
  for (int position : unselectedFirstObjects) bonusGameFirstObjects[position].OnEnableButton(true);
}

void AnimatedGame::OnClickFirstGame(int position) {
  if (isHolding || !CompareState(GAMESTATE::FirstHold)) return;
  // Erasing doubles as the check: a position already picked or unknown removes nothing and is
  // refused before it is used as an index.
  if (std::erase(unselectedFirstObjects, position) == 0) return;
  currentFirstObject = bonusGameFirstObjects[position];
  Pick(position, bonusButtonSound);
  Hub().OnAddScoreDone();
  ChangeState(GAMESTATE::FirstSelectAnimation);
}

void AnimatedGame::FirstSelectAnimation() {
  OnEnableAllButtons(false);
  // Chooses the effect by the number from 1. The clip's end comes back through OnSelectEffectEnd.
  bonusGameAnimator->SetInteger(parameterNameEffectNumber, currentFirstObject.targetNumber);
}

// Saved bytes may name an object twice, which leaves more objects than values.
auto AnimatedGame::NextIndex() -> BonusGameIndex {
  if (bonusGameFirstIndexs.empty()) return {.isEnd = true};
  const BonusGameIndex next = bonusGameFirstIndexs.front();
  bonusGameFirstIndexs.pop();
  return next;
}

Routine AnimatedGame::AwardCheck() {
  // Takes exactly one value for each pick, in the order of the picks. ReplayFirstGame relies on
  // the same order to show the same prizes.
  const BonusGameIndex value = NextIndex();
  if (!value.isEnd) {
    OnAddScore(value.score);
    ShowPrize(value.score);
    currentFirstObject.AnimatorSetTrigger(parameterNameObjectSelect);
    // The next pick is open while the count still runs. The countdown for it starts only in
    // OnAddScoreDone.
    ChangeState(GAMESTATE::FirstHold);
    co_return;
  }
  ShowEndPick();
  AudioPlayEffect(secondGame ? bonusSecondSound : bonusCollectSound);
  co_await Seconds(secondGame ? secondDelayTime : collectDelayTime);
  ChangeState(secondGame ? GAMESTATE::SecondHold : GAMESTATE::Result);
}

void AnimatedGame::ShowPrize(int64_t score) {
  // With a total of 600, prizes of 50 and 150 leave 400 for the second round.
  remainderWinScore -= score;
  currentFirstObject.SetNumValue(static_cast<double>(score));
}

void AnimatedGame::ShowEndPick() {
  // Uses up the values left in the queue, so it can run only once the round's last pick has taken
  // its own.
  OnDisableUnselectedFirstObjects();
  if (!secondGame) return currentFirstObject.SetTextValue(collectText);
  currentFirstObject.OnChangeSecondImage(*selectedSecondImage);
  currentFirstObject.OnActiveSecondImage(true);
}

void AnimatedGame::OnDisableUnselectedFirstObjects() {
  for (int position : unselectedFirstObjects) {
    const Pickable& missed = bonusGameFirstObjects[position];
    // Shows what the missed objects held: a positive value as a number, 0 as the collect text, a
    // negative one as the second game's symbol. An empty queue gives 0 too.
    const int64_t score = NextIndex().score;
    missed.AnimatorSetTrigger(parameterNameObjectUnselect);
    missed.SetTextColor(*firstUnselectedTextColor);
    if (score > 0) {
      missed.SetNumValue(static_cast<double>(score));
    } else if (score == 0) {
      missed.SetTextValue(collectText);
    } else {
      missed.OnChangeSecondImage(*unselectedSecondImage);
      missed.OnActiveSecondImage(true);
    }
  }
}

// --- the second game ----------------------------------------------------------------------------

void AnimatedGame::SecondHold() {
  isHolding = false;
  // Only starts the intro. The buttons stay off until OnSecondShowEnd.
  bonusGameAnimator->SetBool(parameterNameSecondGame, true);
  bonusGameAnimator->SetTrigger(parameterNameSecondStart);
}

void AnimatedGame::OnSecondShowEnd() {
  if (!CompareState(GAMESTATE::SecondHold)) return;  // a restore may have gone past it
  OnSTOEventStart();
  AudioPlayBGM(true);
  for (const Pickable& each : bonusGameSecondObjects) each.OnEnableButton(true);
}

void AnimatedGame::OnClickSecondGame(int position) {
  if (isHolding || !CompareState(GAMESTATE::SecondHold)) return;
  if (std::erase(unselectedSecondObjects, position) == 0) return;
  currentSecondObject = bonusGameSecondObjects[position];
  Pick(position, bonusSecondButtonSound);
  ChangeState(GAMESTATE::SecondSelectAnimation);
}

void AnimatedGame::SecondSelectAnimation() {
  OnEnableAllButtons(false);
  bonusGameAnimator->SetInteger(parameterNameEffectNumber, currentSecondObject.targetNumber);
}

void AnimatedGame::SecondAwardCheck() {
  ShowMultipliers();
  // The multiplier itself is only displayed. The win it brings is the remainder, already part of
  // the total, so nothing is multiplied here.
  OnAddScore(remainderWinScore);
}

void AnimatedGame::ShowMultipliers() {
  currentSecondObject.AnimatorSetTrigger(parameterNameObjectSelect);
  currentSecondObject.SetTextColor(*secondSelectedTextColor);
  currentSecondObject.SetTextValue(FindSecondViewText(secondMultiple));
  OnDisableUnselectedSecondObjects();
}

void AnimatedGame::OnDisableUnselectedSecondObjects() {
  std::vector<int> keys = secondMultipleValue;
  // Takes out one copy of the won multiple, so a value listed twice can still appear on a missed
  // door.
  if (auto won = std::ranges::find(keys, secondMultiple); won != keys.end()) keys.erase(won);
  std::vector<int> left = unselectedSecondObjects;
  for (size_t i = 0; !left.empty(); ++i) {
    // Draws from the seeded generator alone, so a restart with the same pick repeats the layout.
    // With values 2, 3 and 5 and 3 won, the first door drawn shows 2 and the next 5. Doors beyond
    // the values show no text.
    const auto drawn = left.begin() + layout_() % left.size();
    const Pickable& missed = bonusGameSecondObjects[*drawn];
    left.erase(drawn);
    missed.AnimatorSetTrigger(parameterNameObjectUnselect);
    missed.SetTextColor(*secondUnselectedTextColor);
    missed.SetTextValue(i < keys.size() ? FindSecondViewText(keys[i]) : "");
  }
}

std::string AnimatedGame::FindSecondViewText(int multiple) const {
  const size_t at = std::ranges::find(secondMultipleValue, multiple) - secondMultipleValue.begin();
  // With one text for each value, an unlisted multiple lands past the end and gives an empty text,
  // which SetTextValue hides.
  return at < secondMultipleViewTexts.size() ? secondMultipleViewTexts[at] : "";
}

// --- the win and the end ------------------------------------------------------------------------

void AnimatedGame::OnAddScore(int64_t score) {
  // Mutes the game's own source during the count. OnAddScoreDone restores it.
  SetAudioVolume(false);
  BonusGame::CountUp(score, object, "OnAddScoreDone");
  buttonState->OnEnableSpin();
}

void AnimatedGame::OnAddScoreDone() {
  SetAudioVolume(true);
  // The count after the second pick leads to the result, while one after a prize starts the
  // countdown for the next pick.
  if (CompareState(GAMESTATE::SecondAwardCheck)) ChangeState(GAMESTATE::Result);
  if (CompareState(GAMESTATE::FirstHold)) OnSTOEventStart();
}

void AnimatedGame::Result() {
  AudioPlayBGM(false);
  BonusGame::ShowResult(totalWinScore);
}

void AnimatedGame::OnBonusHideEnd() {
  // Touches still have no effect, since the click methods accept them only in the hold states.
  OnEnableAllButtons(true);
  bonusGameAnimator->SetBool(parameterNameSecondGame, false);
  if (secondGame) bonusGameAnimator->SetTrigger(parameterNameSecondEnd);
}

// --- saving and restoring -----------------------------------------------------------------------

void AnimatedGame::SaveRestoreData(int value, GAMESTATE state) {
  if (restoreData.empty()) restoreData.emplace_back();
  // Byte 0 is overwritten with each save and the value appended. The state is stored as its
  // number, so reordering GAMESTATE would change the meaning of saved bytes.
  restoreData[0] = static_cast<uint8_t>(state);
  restoreData.push_back(static_cast<uint8_t>(value));
  Hub().OnSaveBonusGame(restoreData);
}

void AnimatedGame::RestartBonusGame(const SlotInfoRestoreDataBonus& data) {
  info = data.slotBonusGameInfo;
  restoreData = data.bonusGameData;
  ChangeState(GAMESTATE::RestoreStart);
}

bool AnimatedGame::ConfirmRestoreData() const {
  constexpr size_t kMostFirst = 15, kMostSecond = 5;
  // Without a seed byte the picks can't be cut out below, so the size is tested first.
  if (restoreData.size() <= kSeedByte || restoreData[kSeedByte] >= kSeeds) return false;
  std::span picks = std::span(restoreData).subspan(kFirstPickByte);
  // The last byte is then a door and has its own limit. The rest must be positions of boxes.
  if (!picks.empty() && restoreData[0] == static_cast<int>(GAMESTATE::SecondHold)) {
    if (picks.back() >= std::min(kMostSecond, bonusGameSecondObjects.size())) return false;
    picks = picks.first(picks.size() - 1);
  }
  return std::ranges::all_of(picks, [&](uint8_t position) {
    return position < std::min(kMostFirst, bonusGameFirstObjects.size());
  });
}

void AnimatedGame::RestoreStart() {
  // Comes first because the replay needs a full queue and complete lists of unselected objects.
  BonusGameInitialization();
  bonusGameAnimator->SetTrigger(parameterNameBonusRestart);
  if (!ConfirmRestoreData()) {
    // Unusable bytes cost the player nothing: the whole win is credited and the result follows.
    BonusGame::AddAtOnce(totalWinScore);
    return ChangeState(GAMESTATE::Result);
  }
  const std::span picks = std::span(restoreData).subspan(kFirstPickByte);
  const bool hasSecondPick =
      !picks.empty() && restoreData[0] == static_cast<int>(GAMESTATE::SecondHold);
  // The flag counts as 1, which leaves the door's byte out of the replay.
  const bool hasEnded = ReplayFirstGame(picks.first(picks.size() - hasSecondPick));
  // Credits what was won before the interruption: the shown prizes, or everything once the door
  // was picked. With 600 in total and 400 remaining, that is 200.
  BonusGame::AddAtOnce(hasSecondPick ? totalWinScore : totalWinScore - remainderWinScore);
  if (hasSecondPick && hasEnded && secondGame) {
    bonusGameAnimator->SetTrigger(parameterNameSecondRestart);
    currentSecondObject = bonusGameSecondObjects[picks.back()];
    std::erase(unselectedSecondObjects, picks.back());
    ShowMultipliers();
  }
  if (hasSecondPick || (hasEnded && !secondGame)) return ChangeState(GAMESTATE::Result);
  ChangeState(hasEnded ? GAMESTATE::SecondHold : GAMESTATE::FirstHold);
  // Follows the state change because AudioPlayBGM chooses its clip by the state.
  AudioPlayBGM(true);
}

bool AnimatedGame::ReplayFirstGame(std::span<const uint8_t> picks) {
  for (uint8_t position : picks) {
    const BonusGameIndex value = NextIndex();
    currentFirstObject = bonusGameFirstObjects[position];
    std::erase(unselectedFirstObjects, position);
    currentFirstObject.AnimatorSetTrigger(parameterNameObjectSelect);
    if (value.isEnd) {
      // Picks after the one that ends the round are ignored.
      ShowEndPick();
      return true;
    }
    ShowPrize(value.score);
  }
  return false;
}

// --- sound --------------------------------------------------------------------------------------

void AnimatedGame::AudioPlayEffect(Ref<AudioClip> clip) const {
  if (bonusAudioSource && clip) bonusAudioSource->PlayOneShot(clip);
}

void AnimatedGame::AudioPlayBGM(bool on) const {
  if (!bonusAudioSource) return;
  if (!on) return bonusAudioSource->Stop();
  bonusAudioSource->clip = CompareState(GAMESTATE::SecondHold) ? bonusSecondBGM : bonusMainBGM;
  bonusAudioSource->loop = true;
  bonusAudioSource->Play();
}

void AnimatedGame::SetAudioVolume(bool on) const {
  if (bonusAudioSource) bonusAudioSource->volume = on ? 1 : 0;
}

}  // namespace client::legacy
