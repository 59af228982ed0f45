/*
 * Runs the bonus as a state machine: StartBonusGame stores the info, and SetState leads from Init
 * through Opening to Ready, then over ResultCheck, and SecondGame if there is one, to Result and
 * End. A touch or a countdown's callback becomes a pick, and the values are dealt in the order of
 * the picks, so the chosen button decides only where a value appears. The raycasters serve as
 * locks: a pick closes its stage's raycaster before its routine starts. Progress is saved with
 * each pick, and BonusGameRestore plays it back in Ready.
 */
#include "slots/legacy/bonus/select/select_game.h"

#include "engine/content/word_table.h"
#include "engine/text/text.h"
#include "engine/ui/camera.h"
#include "engine/ui/description.h"
#include "engine/ui/graphic_effects.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SelectBonusGameCommon)
METHODS(SelectBonusGameCommon, StartBonusGame, BonusGameRestoreDataSave, OnButtonTouch,
        OnSecondButtonTouch, OnSTOCallbackFirst, OnSTOCallbackSecond, FirstAddScore, SecondAddScore,
        ResultOK)
FIELDS(SelectBonusGameManager, BONUSGAME_TYPE, cameraName)
FIELDS(NewSelectBonusGameManager)

namespace {

using SelectGame = SelectBonusGameCommon;

using BonusGame::IsMachineOpen;

// Shadow and outline are optional; a text without them is just emptied and restyled.
void ClearText(Text& text, Color color, int size, FontStyle style, Color shadow, Color outline) {
  text.text.clear();
  text.color = color;
  text.fontSize = size;
  text.fontStyle = style;
  if (auto effect = text.GetComponent<Shadow>()) effect->effectColor = shadow;
  if (auto effect = text.GetComponent<Outline>()) effect->effectColor = outline;
}

}  // namespace

// --- the board ----------------------------------------------------------------------------------

void SelectGame::PickButton::SetSprite(Ref<Sprite> sprite) const {
  if (!symbol) return;
  if (auto renderer = symbol->GetComponent<SpriteRenderer>()) renderer->sprite = sprite;
  if (auto image = symbol->GetComponent<Image>()) image->sprite = sprite;
}

// Sets the sprite and the visibility together. SetSprite alone leaves a hidden symbol hidden,
// which TouchEndCheck relies on when it gives missed prizes their sprite.
void SelectGame::PickButton::ShowSprite(Ref<Sprite> sprite) const {
  SetSprite(sprite);
  if (symbol) symbol->SetActive(sprite != nullptr);
}

std::string SelectGame::PickButton::InWords() const {
  if (!symbol || !symbol->IsActive()) return score->text;
  Ref<Sprite> sprite;
  if (auto renderer = symbol->GetComponent<SpriteRenderer>()) sprite = renderer->sprite;
  if (auto image = symbol->GetComponent<Image>()) sprite = image->sprite;
  return (sprite ? Say(sprite->name) : "") + (score->text.empty() ? "" : " " + score->text);
}

void SelectGame::Describe(Description& out) {
  // The state stays Ready while the ending pick is played out, so touchCount has to end the
  // prompt: with an endIndex of 2 it goes with the third touch.
  if (currentState == BonusGameState::Ready && touchCount <= endIndex) out.Line("Pick a box");
  if (currentState == BonusGameState::SecondGame && secondRaycaster && secondRaycaster->IsEnabled())
    out.Line("Pick a door: it multiplies the win");
  auto describe = [&out](const PickButton& pick, const std::string& name, bool isMissed) {
    out.Label(pick.button, name);
    out.Label(pick.score, {});
    if (std::string words = pick.InWords(); !words.empty())
      out.Line(name + ": " + words + (isMissed ? " (not picked)" : ""));
  };
  // remainderValue still holds the unpicked buttons after the reveal, which is how a missed value
  // is told from a won one.
  for (int i = 0; i < std::ssize(firstButtons); ++i)
    describe(firstButtons[i], Format("Box {0}", i + 1), std::ranges::count(remainderValue, i) > 0);
  for (int i = 0; i < std::ssize(secondButtons); ++i)
    describe(secondButtons[i], Format("Door {0}", i + 1), i != secondPick_);
}

void SelectGame::OnCreated() {
  audioManager = GetComponent<SelectBonusGameAudioManager>();
  fontManager = GetComponent<SelectBonusGameFontManager>();
  spriteManager = GetComponent<SelectBonusGameSpriteManager>();
  timerManager = GetComponent<SelectBonusGameTimerManager>();
  Init();
}

// Pairs the n-th button with the n-th text under "Scores", the size of picks serving as the index.
// A stage with fewer texts than buttons fails at scores.at; surplus texts are ignored.
auto SelectGame::FindButtons(const SceneObject& stage) -> std::vector<PickButton> {
  const auto scores = FindChildren(stage, "Scores")->GetComponentsInChildren<Text>(true);
  std::vector<PickButton> picks;
  for (const Ref<Button>& button : stage.GetComponentsInChildren<Button>(true)) {
    const Ref<Text> score = scores.at(picks.size());
    picks.push_back({button, score, score->GetComponent<ConvertedText>(),
                     button->GetComponent<Animator>(),
                     FindChildren(*button->object, "EffectAnimator")->GetComponent<Animator>(),
                     FindChildren(*button->object, "Image")});
  }
  return picks;
}

void SelectGame::Init() {
  if (Ref<SceneObject> camera = World::Current().Find(CameraPath()))
    for (const Ref<Canvas>& canvas : object->GetComponentsInChildren<Canvas>(true))
      canvas->worldCamera = camera->GetComponent<Camera>();
  auto child = [this](std::string_view name) { return FindChildren(*object, name); };
  audioSource = child("AudioSource")->GetComponent<AudioSource>();
  // Clicks get a source of their own, so they are still heard while DoAddScore mutes the music or
  // DoResult stops it.
  effectAudioSource = audioSource->object->AddComponent<AudioSource>();
  symbolEventAnimators = child("SymbolEventAnimators")->GetComponentsInChildren<Animator>();
  stateEventAnimators = child("StateEventAnimators")->GetComponentsInChildren<Animator>();

  const Ref<SceneObject> first = child("1stGame"), second = child("2ndGame");
  firstRaycaster = first->GetComponent<GraphicRaycaster>();
  firstButtons = FindButtons(*first);
  // The first symbol's place stands for all of them: ClearBoard puts every symbol back to it. A
  // stage without buttons fails here.
  if (Ref<SceneObject> symbol = firstButtons.at(0).symbol)
    originalImagePosition = symbol->LocalPosition();
  secondRaycaster = second->GetComponent<GraphicRaycaster>();
  secondButtons = FindButtons(*second);
  secondGameAnimator = second->GetComponent<Animator>();
  secondGameAudioSource = second->GetComponent<AudioSource>();
}

void NewSelectBonusGameManager::Init() {
  // Has to come first, since it fills the button lists that the loops below go through. The index
  // is sent as text because the handlers take the same form as a design's message.
  Base::Init();
  for (size_t i = 0; i < firstButtons.size(); ++i)
    firstButtons[i].button->onClick.Add(this, [this, i] { OnButtonTouch(std::to_string(i)); });
  for (size_t i = 0; i < secondButtons.size(); ++i)
    secondButtons[i].button->onClick.Add(this,
                                         [this, i] { OnSecondButtonTouch(std::to_string(i)); });
}

void SelectGame::GameSetting() {
  const int count = static_cast<int>(firstButtons.size());
  totalScore = remainderScore = BonusGame::Total(info);
  secondGameValue = BonusGame::Entry(info, 2);
  isSecondGameActive = GetSecondGameActive(secondGameValue);
  // A list that doesn't fit the board must still let the game end.
  endIndex = std::min(GetEndIndex(info.scoreList, kFirstPick), count - 1);
  std::vector<int64_t> scoreList = ScoreListSetting(info.scoreList, kFirstPick, info.betMoney);
  // Pads a short list with 0 and cuts a long one, so there is one value per button and the reveal
  // can't run out. With five buttons and a bet of 10, picks of {50, 20, 0} become {500, 200, 0, 0,
  // 0}.
  scoreList.resize(count);
  currentSelectIndex = touchCount = 0;
  isCoinSong = isScoring = isSkip = false;
  indexInfo.clear();
  remainderValue.clear();
  for (int i = 0; i < count; ++i) {
    // Entries before endIndex are prizes. From endIndex on they count as collecting, unless a
    // second game follows. In the example above, endIndex is 2 and entries 0 and 1 are the prizes.
    indexInfo.push_back({i, scoreList[i], i < endIndex, i >= endIndex && !isSecondGameActive});
    remainderValue.push_back(i);
  }
  // Copied afresh for each game, because ShowMultipliers takes texts out of its list.
  secondMultipleArray = GetComponent<SelectBonusGameSecondValues>()->values;
  const Ref<SceneObject> upper =
      info.interaction ? FindChildren(*info.interaction->object, "UpperScoreText") : nullptr;
  upperSocreText = upper ? upper->GetComponent<ConvertedText>() : nullptr;
  ClearBoard();
}

// Brings the board back to its state before a game, with both stages closed to touches. DoOpening
// opens the first one, DoSecondGame the second after its intro.
void SelectGame::ClearBoard() {
  RaycastEnable(*firstRaycaster, false);
  RaycastEnable(*secondRaycaster, false);
  const SelectBonusGameFontManager& font = *fontManager;
  for (const PickButton& pick : firstButtons) {
    pick.button->interactable = true;
    ClearText(*pick.score, font.selectScoreColor, font.scoreFontSize, font.fontStyle,
              font.fontShadowColor, font.fontOutLineColor);
    pick.ShowSprite({});
    if (pick.symbol) pick.symbol->SetLocalPosition(originalImagePosition);
  }
  for (const PickButton& pick : secondButtons) {
    pick.button->interactable = true;
    ClearText(*pick.score, font.secondSelectMultipleColor, font.secondMultipleFontSize,
              font.secondMultipleFontStyle, font.secondFontShadowColor,
              font.secondFontOutLineColor);
  }
  secondGameAnimator->object->SetActive(false);
}

// --- states -------------------------------------------------------------------------------------

void SelectGame::StartBonusGame(const SlotBonusGameInfo& start) {
  info = start;
  SetState(BonusGameState::Init);
}

void SelectGame::SetState(BonusGameState state) {
  // The state is stored before its handler runs, since handlers call SetState themselves: Init
  // goes through Opening to Ready within one call. The states with routines just start them and
  // return.
  switch (currentState = state) {
    case BonusGameState::Init: return DoInit();
    case BonusGameState::Opening: return DoOpening();
    case BonusGameState::Ready: StartRoutine(DoReady()); return;
    case BonusGameState::Select: return;
    case BonusGameState::ResultCheck: StartRoutine(DoResultCheck()); return;
    case BonusGameState::Result: return DoResult();
    case BonusGameState::SecondGame: StartRoutine(DoSecondGame()); return;
    case BonusGameState::End: return DoEnd();
  }
}

void SelectGame::DoInit() {
  GameSetting();
  SetState(BonusGameState::Opening);
}

void SelectGame::DoOpening() {
  RaycastEnable(*firstRaycaster, true);
  SetState(BonusGameState::Ready);
}

Routine SelectGame::DoReady() {
  // A new game starts with the stage byte alone, and the picks are appended to it. When restoring,
  // the bytes must have come through BonusGameRestoreDataSave before this point.
  if (!IsRestoring() || restoreData.empty()) restoreData = {0};
  StartRoutine(audioManager->AudioFadeIn(audioSource, audioManager->mainBGM, 1));
  if (IsRestoring()) {
    co_await BonusGameRestore();
    EndRestoring();
    co_return;
  }
  if (FirstCountdownDelay() > 0) co_await Seconds(FirstCountdownDelay());
  // The raycaster has been open during the delay, so the player may have picked already; a
  // countdown would then run against that pick.
  if (touchCount == 0) BonusGame::StartCountdown(object, "OnSTOCallbackFirst");
}

Routine SelectGame::DoResultCheck() {
  co_await Seconds(1);
  SetState(isSecondGameActive ? BonusGameState::SecondGame : BonusGameState::Result);
}

void SelectGame::DoResult() {
  audioSource->Stop();
  ShowResult(totalScore, "ResultOK");
}

// --- the first game -----------------------------------------------------------------------------

void SelectGame::OnButtonTouch(const std::string& value) {
  // Text that is no number becomes -1, which remainderValue never holds, so it is dropped like a
  // button that is already picked.
  const int index = text::Parse<int>(value).value_or(-1);
  if (!firstRaycaster->IsEnabled() || std::ranges::count(remainderValue, index) == 0) return;
  BonusGame::StopCountdown();
  Pick(index);
}

void SelectGame::OnSTOCallbackFirst() {
  // Draws from the unpicked buttons only. The list can't be empty while the raycaster is open,
  // since endIndex is at most the button count less one and the ending pick leaves the raycaster
  // closed.
  if (firstRaycaster->IsEnabled())
    Pick(remainderValue.at(RandomInt(0, static_cast<int>(remainderValue.size()))));
}

void SelectGame::Pick(int index) {
  // Closed before the routine starts, so a second touch can't slip in. ButtonTouch opens it again
  // after a prize, but not after the ending pick.
  RaycastEnable(*firstRaycaster, false);
  std::erase(remainderValue, index);
  StartRoutine(ButtonTouch(index));
}

Routine SelectGame::ButtonTouch(int index) {
  if (info.interaction) TellCharacter(index);
  ++touchCount;
  effectAudioSource->PlayOneShot(audioManager->buttonClick);
  // Saved before the value is shown, so a game broken off from here on is restored with this pick
  // in it.
  restoreData.push_back(static_cast<uint8_t>(index));
  SaveProgress(restoreData);
  // The prize before is still being counted up and this pick cuts it short. The mark is set before
  // OnAddScoreDone, so that EndHandOver finds it and starts no countdown.
  if (isScoring) isSkip = true;
  if (IsMachineOpen()) Hub().OnAddScoreDone();
  ObjectEffectAnimator(index);
  ObjectAnimator(index);
  co_await Seconds(timerManager->touchScoreViewTime);
  ScoreViewer(index);
  // Wait for a running count-up, which would take the prize over without calling back.
  co_await While(
      [this] { return isCoinSong || (IsMachineOpen() && Hub().money->IsPlayingShowScore); });
  if (IsEndingPick()) {
    co_await EndingPick();
    SetState(BonusGameState::ResultCheck);
    co_return;
  }
  PrizePick();
  // Must come before the index moves on, as Current() depends on it. With a total of 2100, prizes
  // of 500 and 200 leave 1400, which the second game pays out.
  remainderScore -= std::abs(Current().score);
  ++currentSelectIndex;
  // Opened while the prize may still be counting, which is what lets the next pick cut it short.
  RaycastEnable(*firstRaycaster, true);
}

// Called before currentSelectIndex moves on, so IsEndingPick judges the pick just made. The
// character counts buttons from 1.
void SelectGame::TellCharacter(int index) {
  if (IsEndingPick()) info.interaction->SetBool(isSecondGameActive ? "Second" : "Collect", true);
  info.interaction->SetInteger("Select", index + 1);
}

void SelectGame::PrizePick() {
  UpperScoreSetState(true);
  HandOver(Current().score, "FirstAddScore");
  AnimatorSetTrigger(symbolEventAnimators, "Select");
}

Routine SelectGame::EndingPick() {
  AnnounceEnd();
  AnimatorSetTrigger(symbolEventAnimators, isSecondGameActive ? "2ndGame" : "Collect");
  ClearGameMessage();
  co_await RevealRest();
}

void SelectGame::AnnounceEnd() {
  effectAudioSource->PlayOneShot(isSecondGameActive ? audioManager->secondCollect
                                                    : audioManager->collect);
}

// The report counts, not the win that it carries: that holds what was won before the bonus too.
Routine SelectGame::RevealRest() {
  // Steps past the ending pick, so that the reveal starts with the value after it.
  ++currentSelectIndex;
  co_await Seconds(timerManager->scoreViewTime);
  TouchEndCheck();
  co_await While([this] { return isScoring; });
}

void SelectGame::ObjectAnimator(int index) {
  firstButtons[index].animator->SetBool("Select", Current().objectIsSelect);
  // Also marks the button as revealed: TouchEndCheck passes over those that can't be interacted
  // with.
  firstButtons[index].button->interactable = false;
}

void SelectGame::ObjectEffectAnimator(int index) {
  firstButtons[index].effect->SetBool("Collect", Current().effectIsCollect);
  firstButtons[index].effect->SetTrigger("Select");
}

void SelectGame::ScoreViewer(int index) {
  const PickButton& pick = firstButtons[index];
  // The magnitude decides: 200 is shown as a number, -1 as the symbol of the second game, and 0 as
  // "Collect".
  if (const int64_t amount = std::abs(Current().score); amount > 1)
    pick.number->SetNumValue(static_cast<double>(amount));
  else if (amount == 1)
    pick.ShowSprite(spriteManager->secondSymbolSelected);
  else
    pick.score->text = "Collect";
}

void SelectGame::TouchEndCheck() {
  // Deals the values that are left to the untouched buttons, in board order. If buttons 1, 3 and 0
  // of five were picked, buttons 2 and 4 get values 3 and 4. The missed look comes after
  // ScoreViewer, which would otherwise put the selected sprite back. Afterwards currentSelectIndex
  // is past the last entry.
  for (int index = 0; index < std::ssize(firstButtons); ++index) {
    const PickButton& pick = firstButtons[index];
    if (!pick.button->interactable) continue;
    ObjectAnimator(index);
    ScoreViewer(index);
    pick.SetSprite(MissedSprite());
    fontManager->FontColorChange(*pick.score, fontManager->nonSelectScoreColor);
    ++currentSelectIndex;
  }
}

void SelectGame::UpperScoreSetState(bool intro) {
  if (!upperSocreText || !info.interaction) return;
  // Current() is read only when the view opens. It is also closed after the reveal, when the index
  // is past the end and at() would fail.
  if (intro) upperSocreText->SetNumValue(static_cast<double>(Current().score));
  info.interaction->SetBool("ScoreView", intro);
}

// --- the second game ----------------------------------------------------------------------------

void SelectGame::FadeFirstMusic() {
  // This fade puts the volume back to 1 at the end, unlike the audio manager's fade that
  // DoSecondGame uses.
  if (audioSource->IsPlaying()) StartRoutine(AudioFadeOut(audioSource));
}

Routine SelectGame::DoSecondGame() {
  UpperScoreSetState(false);
  if (info.interaction) info.interaction->SetTrigger("Bonustext");
  // ClearBoard switched the stage off, so it is activated before its animator gets the trigger.
  // Touches and the countdown wait until the intro is over.
  secondGameAnimator->object->SetActive(true);
  secondGameAnimator->SetTrigger("SecondIntro");
  StartRoutine(audioManager->AudioFadeOut(audioSource, 1));
  StartRoutine(audioManager->AudioFadeIn(secondGameAudioSource, audioManager->secondBGM, 1));
  co_await Seconds(timerManager->secondIntroTime);
  RaycastEnable(*secondRaycaster, true);
  BonusGame::StartCountdown(object, "OnSTOCallbackSecond");
}

void SelectGame::OnSecondButtonTouch(const std::string& value) {
  PickSecond(text::Parse<int>(value).value_or(-1));
}

void SelectGame::OnSTOCallbackSecond() {
  PickSecond(RandomInt(0, static_cast<int>(secondButtons.size())));
}

void SelectGame::PickSecond(int index) {
  // Also drops a countdown that fires after a touch, since the touch has closed the raycaster. The
  // index must be checked because a message can carry anything.
  if (!secondRaycaster->IsEnabled() || index < 0 || index >= std::ssize(secondButtons)) return;
  RaycastEnable(*secondRaycaster, false);
  BonusGame::StopCountdown();
  secondPick_ = index;
  StartRoutine(SecondButtonTouch(index));
}

Routine SelectGame::SecondButtonTouch(int index) {
  // Saved ahead of the animation: once a door is picked, a restored game books the whole total and
  // goes on to the result.
  SaveSecondStage();
  ClearGameMessage();
  effectAudioSource->PlayOneShot(audioManager->secondButtonClick ? audioManager->secondButtonClick
                                                                 : audioManager->buttonClick);
  for (const PickButton& pick : secondButtons) {
    pick.button->interactable = false;
    pick.animator->SetBool("Select", &pick == &secondButtons[index]);
  }
  secondButtons[index].effect->SetTrigger("Select");
  co_await ShowSecondPick(index);
  co_await Seconds(timerManager->secondMultipleViewTime);
  ShowMultipliers(index);
  AnimatorSetInt(stateEventAnimators, "Multiple", secondGameValue);
  // Pays what the first game's prizes left of the total, so both stages together come to
  // totalScore.
  DoAddScore(remainderScore, "SecondAddScore", true);
}

void SelectGame::ShowMultipliers(int picked) {
  // The multiplier is fixed beforehand and appears on whichever door was picked. It is taken out
  // of the list so that the others don't repeat it: for 3 out of 2X, 3X and 5X, the picked door
  // shows 3X and the rest share 2X and 5X at random.
  secondButtons[picked].score->text =
      FindValueAndDelete(secondMultipleArray, std::to_string(secondGameValue) + "X");
  std::queue<std::string> others = ArrayShuffleToQueue(secondMultipleArray);
  for (const PickButton& pick : secondButtons) {
    // The picked door is recognised by already having a text. Doors beyond the number of texts
    // stay blank.
    if (!pick.score->text.empty() || others.empty()) continue;
    pick.score->text = others.front();
    others.pop();
    fontManager->FontColorChange(*pick.score, fontManager->secondNonSelectMultipleColor);
  }
}

// Called back by name when the count-up is done. It doesn't pass through EndHandOver, so the
// sources stay muted until AudioFadeIn lifts that in the next game.
Routine SelectGame::SecondAddScore() {
  secondGameAnimator->SetTrigger("SecondOuttro");
  StartRoutine(audioManager->AudioFadeOut(secondGameAudioSource, 1));
  co_await Seconds(timerManager->secondOuttroAnimation);
  SetState(BonusGameState::Result);
}

// --- saving and restoring -----------------------------------------------------------------------

void SelectGame::SaveSecondStage() {
  // Only the stage byte changes and the picks stay: {0, 4, 1, 2} becomes {1, 4, 1, 2}. DoReady has
  // made sure that the byte exists.
  restoreData.at(0) = 1;
  SaveProgress(restoreData);
}

void SelectGame::BonusGameRestoreDataSave(const SlotInfoRestoreDataBonus& data) {
  restoreData = data.bonusGameData;
}

bool SelectGame::Verification() const {
  constexpr size_t kMostButtons = 15;
  // Needs endIndex and the buttons, so GameSetting must have run. With an endIndex of 2 on five
  // buttons, {0, 4, 1, 2} passes, while {0, 4, 4} fails for its repeated button and {0, 0, 1, 2,
  // 3} for having four picks.
  if (restoreData.empty() || restoreData[0] > 1) return false;
  const std::span picks = std::span(restoreData).subspan(1);
  return std::ssize(picks) <= endIndex + 1 && std::ranges::all_of(picks, [&](uint8_t index) {
           return index < std::min(kMostButtons, firstButtons.size()) &&
                  std::ranges::count(picks, index) == 1;
         });
}

Routine SelectGame::BonusGameRestore() {
  RaycastEnable(*firstRaycaster, false);
  const bool isValid = Verification();
  for (size_t i = 1; isValid && i < restoreData.size(); ++i) co_await Replay(restoreData[i]);
  // Bytes that don't fit are not replayed at all; the board is revealed and the total booked, so
  // the player still gets the win. A begun second stage ends the same way, after its replay.
  if (!isValid || restoreData[0] == 1) {
    TouchEndCheck();
    DoAddScore(totalScore, "FirstAddScore", false);
    if (isValid) co_await ReplaySecondStage();
    SetState(BonusGameState::Result);
    co_return;
  }
  // Books what the replayed prizes had won, 700 in the case of 2100 with 1400 left. Without
  // animation isSkip is set, so EndHandOver starts no countdown and the branch below does it where
  // picks remain.
  DoAddScore(totalScore - remainderScore, "FirstAddScore", false);
  // The ending pick was already among the bytes, so only the reveal and the next state are left to
  // do.
  if (currentSelectIndex > endIndex) {
    TouchEndCheck();
    SetState(BonusGameState::ResultCheck);
  } else {
    RaycastEnable(*firstRaycaster, true);
    BonusGame::StartCountdown(object, "OnSTOCallbackFirst");
  }
}

// Repeats the bookkeeping of ButtonTouch without sounds, saving or payment; BonusGameRestore books
// the sum afterwards.
Routine SelectGame::Replay(int index) {
  std::erase(remainderValue, index);
  if (info.interaction && ReplaysCharacter()) {
    info.interaction->SetInteger("Select", index + 1);
    co_await NextFrame();
  }
  ++touchCount;
  ObjectAnimator(index);
  ScoreViewer(index);
  co_await NextFrame();
  // The ending pick comes through here too, so the markers 0 and 1 must be kept out of the sum.
  // ButtonTouch leaves before its subtraction in that case.
  if (const int64_t amount = std::abs(Current().score); amount > 1) remainderScore -= amount;
  ++currentSelectIndex;
}

// --- the machine --------------------------------------------------------------------------------

void SelectGame::DoAddScore(int64_t score, std::string callback, bool isAnimation) {
  // The flags are set before AddScore, so a report that comes back at once finds them and
  // EndHandOver can clear them. Set afterwards, they would stay and RevealRest would wait for
  // good.
  isScoring = true;
  isSkip = !isAnimation;
  if (isAnimation) {
    isCoinSong = true;
    audioSource->mute = true;
    if (currentState == BonusGameState::SecondGame && secondGameAudioSource)
      secondGameAudioSource->mute = true;
  }
  AddScore(score, std::move(callback), isAnimation);
}

void SelectGame::HandOver(int64_t score, std::string callback) {
  DoAddScore(score, std::move(callback), true);
  ShowWinMessage(score);
}

void SelectGame::EndHandOver(bool arePicksLeft) {
  // Releases the waits in ButtonTouch and RevealRest.
  isScoring = isCoinSong = false;
  // The next countdown starts only if the count-up wasn't cut short; otherwise a pick is already
  // under way, or BonusGameRestore sees to it.
  if (!isSkip && arePicksLeft) BonusGame::StartCountdown(object, "OnSTOCallbackFirst");
  UpperScoreSetState(false);
  audioSource->mute = false;
}

void SelectGame::ClearGameMessage() const {
  if (IsMachineOpen()) Hub().interfaceManager->OnGameMessage(NoMessage());
}

}  // namespace client::legacy
