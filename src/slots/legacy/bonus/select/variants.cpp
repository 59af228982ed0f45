/*
 * Three select games that build on one base flow: they read the score list, find the pick that
 * ends the first stage, show each pick, and pay in steps. GetEndIndex settles where the picks
 * stop, GameSetting prepares a run, and PrizePick or EndingPick hands a prize over together with
 * the name of a method that is called back to move the game on. What the ending pick pays is taken
 * off remainderScore, which the formula and wheel games pay out in their second stage.
 */
#include "slots/legacy/bonus/select/variants.h"

#include "engine/ui/description.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

// The method names double as the callback strings given to DoAddScore and HandOver, so a spelling
// such as ObejctFirstAddScore has to change in every place or in none.
FIELDS(SelectBonusSecondWheel, wheel)
METHODS(SelectBonusSecondWheel, OnWheelEndEvent, SecondWheelAddScore)
FIELDS(SelectFormulaBonusGameManager, destinationPosition, objectSprites, effect)
METHODS(SelectFormulaBonusGameManager, FormulaFirstAddScore, FormulaSecondAddScore)
FIELDS(SelectObjectBonusGameManager, destinationPositons, secondObjectMove,
       secondObjectDestinationPosition, objectSprite, addedEffect)
METHODS(SelectObjectBonusGameManager, ObejctFirstAddScore)

namespace {
using WheelGame = SelectBonusSecondWheel;
using FormulaGame = SelectFormulaBonusGameManager;
using ObjectGame = SelectObjectBonusGameManager;

// Four groups of three cover symbols 0 to 11; symbol / 3 gives the group, so symbol 7 belongs to
// group 2.
constexpr int kGroups = 4, kGroupSize = 3;  // of a formula
}  // namespace

// --- the wheel ----------------------------------------------------------------------------------

void WheelGame::GameSetting() {
  Base::GameSetting();
  wheelController = wheel->GetComponent<MultiStepWheelController>();
}

// Only starts the wheel. The stage goes on in OnWheelEndEvent, and SecondWheelAddScore then moves
// to the result.
Routine WheelGame::DoSecondGame() {
  FadeFirstMusic();
  co_await NextFrame();
  wheelController->OnWheelStart(secondGameValue);
}

// The stage is saved at the rotate step, and the money follows at the end step.
void WheelGame::OnWheelEndEvent(WHEELSTEP step) {
  if (step == WHEELSTEP::WHEEL_ROTATE) SaveSecondStage();
  if (step == WHEELSTEP::WHEEL_END) DoAddScore(remainderScore, "SecondWheelAddScore", true);
}

Routine WheelGame::ReplaySecondStage() {
  if (isSecondGameActive) co_await wheelController->Replay(secondGameValue);
}

void WheelGame::Describe(Description& out) {
  Base::Describe(out);
  if (wheelController && wheelController->isWheelEnd)
    out.Line(Format("The wheel stops at {0}X", secondGameValue));
}

// --- the formula --------------------------------------------------------------------------------

int FormulaGame::GetEndIndex(const ScoreList& list, int removeCount) const {
  // Walks the picks and returns the position of the first zero, or of the symbol that is the third
  // of its group. Symbols 0, 4, 1, 2 fall into groups 0, 1, 0, 0, so the result is 3. A negative
  // value joins no group but still takes up a position. A list without an end gives 0, the same as
  // a list that ends at its first pick.
  std::array<std::vector<int>, kGroups> groups;
  for (int position = 0; int value : PicksOf(list, removeCount)) {
    if (value == 0) return position;
    if (const size_t group = GetIndex(value) / kGroupSize; value > 0 && group < groups.size()) {
      groups[group].push_back(GetIndex(value));
      if (CheckList(groups[group])) return position;
    }
    ++position;
  }
  return 0;
}

void FormulaGame::GameSetting() {
  Base::GameSetting();
  // A value packs the symbol above bit 24 and the score in the low 24 bits, so the prize must come
  // from GetScore and not from the whole value. 0x04000032 is symbol 4 with score 50, which at a
  // bet of 100 makes 5000.
  for (SelectBonusGameIndexInfo& pick : indexInfo) {
    const int i = pick.touchIndex, value = BonusGame::Entry(info, kFirstPick + i);
    pick = {i, info.betMoney * GetScore(value), i <= endIndex, i > endIndex, GetIndex(value)};
  }
  destroyList.clear();
}

// Without a controller instance the check passes before Hub() is touched.
bool FormulaGame::IsPlayable() {
  return !SlotGameController::Instance() || Hub().Result().version != 0;
}

bool FormulaGame::Verification() const { return IsPlayable() && Base::Verification(); }

// A result without picks skips the game: the total is added at once and the state goes straight to
// Result.
void FormulaGame::DoOpening() {
  if (IsPlayable()) return Base::DoOpening();
  AddScoreAtOnce(totalScore);
  SetState(BonusGameState::Result);
  EndRestoring();
}

void FormulaGame::PrizePick() {
  HandOver(Current().score, "FormulaFirstAddScore");
  AnimatorSetTrigger(symbolEventAnimators, "Select");
}

// The ending pick may carry no prize; then no hand-over takes place and the message is cleared
// instead. Its score leaves remainderScore here, so that DoSecondGame doesn't pay it again.
Routine FormulaGame::EndingPick() {
  AnnounceEnd();
  if (Current().score != 0)
    HandOver(Current().score, "FormulaFirstAddScore");
  else
    ClearGameMessage();
  AnimatorSetTrigger(symbolEventAnimators, isSecondGameActive ? "2ndGame" : "Collect");
  remainderScore -= Current().score;
  co_await RevealRest();
}

Ref<Sprite> FormulaGame::CurrentSprite() const {
  // A negative index turns into a huge size_t, so this one comparison covers both ends of the
  // range.
  const size_t symbol = Current().addedIndex;
  return symbol < objectSprites.size() ? objectSprites[symbol] : nullptr;
}

// The index chooses the button, while the prize and symbol come from Current(). The symbol flies
// only if the button was picked and a destination exists for it.
void FormulaGame::ScoreViewer(int index) {
  const PickButton& pick = firstButtons[index];
  if (Current().score < 1) {
    pick.score->text = "Collect";
    return;
  }
  pick.number->SetNumValue(static_cast<double>(Current().score));
  pick.ShowSprite(CurrentSprite());
  const size_t symbol = Current().addedIndex;
  if (IsPicked() && symbol < destinationPosition.size())
    SendFlying(pick.symbol, destinationPosition[symbol]);
}

// A copy flies and the button keeps its own symbol. The copy goes into destroyList so that DoEnd
// can remove it; the sparkle is its child and travels along.
void FormulaGame::SendFlying(Ref<SceneObject> symbol, Vec3 destination) {
  const Ref<SceneObject> copy = destroyList.emplace_back(Instantiate(symbol));
  copy->SetPosition(symbol->Position());
  if (effect) {
    const Ref<SceneObject> sparkle = Instantiate(effect, copy);
    sparkle->SetLocalPosition({});
    EffectActive(sparkle);
  }
  StartRoutine(ObjectMove(copy, destination, 1));
}

RoutineHandle FormulaGame::EffectActive(Ref<SceneObject> effectCopy) {
  return After(1, [effectCopy] {
    // DoEnd may have destroyed the copy and its sparkle during the delay, hence the check.
    if (effectCopy) effectCopy->SetActive(true);
  });
}

Routine FormulaGame::DoResultCheck() {
  if (!isSecondGameActive) co_return co_await Base::DoResultCheck();
  SetState(BonusGameState::SecondGame);
}

// Saves the stage before paying. The multiplier goes to the animators only; remainderScore is paid
// as it is.
Routine FormulaGame::DoSecondGame() {
  SaveSecondStage();
  ClearGameMessage();
  FadeFirstMusic();
  AnimatorSetInt(stateEventAnimators, "Multiple", secondGameValue);
  co_return DoAddScore(remainderScore, "FormulaSecondAddScore", true);
}

void FormulaGame::DoEnd() {
  // The exchange empties the member before the loop, so a second call finds nothing to destroy.
  for (const Ref<SceneObject>& copy : std::exchange(destroyList, {})) copy->Destroy();
  Base::DoEnd();
}

void FormulaGame::Describe(Description& out) {
  Base::Describe(out);
  for (int group = 0; group < kGroups; ++group) {
    // Counts just the picks made so far that have a prize. Group 1, for example, is shown as signs
    // 3 to 5.
    const auto found = std::ranges::count_if(indexInfo, [&](const auto& pick) {
      return pick.touchIndex < touchCount && pick.score > 0 &&
             pick.addedIndex / kGroupSize == group;
    });
    out.Line(Format("Signs {0} to {1}: {2} of {3}", group * kGroupSize,
                    (group + 1) * kGroupSize - 1, found, kGroupSize));
  }
  if (isSecondGameActive && touchCount > endIndex)
    out.Line(Format("The formula is complete: {0}X", secondGameValue));
}

// --- the objects --------------------------------------------------------------------------------

std::vector<int64_t> ObjectGame::ScoreListSetting(const ScoreList& list, int removeCount,
                                                  int64_t betMoney) const {
  std::vector<int64_t> scores;
  // The sign survives the multiplication and keeps marking objects: -5 at a bet of 100 becomes
  // -500, an object worth 500. Code that pays or shows the score therefore takes std::abs.
  for (int value : PicksOf(list, removeCount)) scores.push_back(value * betMoney);
  return scores;
}

// Ends at a zero or at the third negative value; ++objects runs for negative values alone. The
// list 5, -2, 3, -1, -4 gives 4. As in the formula game, a list without an end gives 0.
int ObjectGame::GetEndIndex(const ScoreList& list, int removeCount) const {
  constexpr int kObjectsToEnd = 3;
  for (int position = 0, objects = 0; int value : PicksOf(list, removeCount)) {
    if (value == 0 || (value < 0 && ++objects == kObjectsToEnd)) return position;
    ++position;
  }
  return 0;
}

// Remembers the places before ShowSecondPick can move anything; GameSetting puts the parts back
// there for the next run.
void ObjectGame::Init() {
  Base::Init();
  for (const PickButton& pick : secondButtons)
    for (Ref<SceneObject> part : {pick.button->object, pick.score->object})
      homes_.emplace_back(part, part->LocalPosition());
}

void ObjectGame::GameSetting() {
  Base::GameSetting();
  currentObjectCount = 0;
  for (const auto& [part, home] : homes_) {
    part->SetLocalPosition(home);
    part->SetActive(true);
  }
}

void ObjectGame::TellCharacter(int index) {
  // "Collect" is true just when this pick ends the game with no second stage to follow. "Select"
  // counts from 1.
  info.interaction->SetBool("Collect", IsEndingPick() && !isSecondGameActive);
  info.interaction->SetInteger("Select", index + 1);
}

Routine ObjectGame::EndingPick() {
  AnnounceEnd();
  Current().score != 0 ? PrizePick() : ClearGameMessage();
  // An object's score is negative, so subtracting it without std::abs would raise the remainder.
  remainderScore -= std::abs(Current().score);
  co_await RevealRest();
  co_await Seconds(2);
}

void ObjectGame::ScoreViewer(int index) {
  const PickButton& pick = firstButtons[index];
  const int64_t score = Current().score;
  if (std::abs(score) < 2) {
    pick.score->text = "Collect";
    return;
  }
  pick.number->SetNumValue(static_cast<double>(std::abs(score)));
  if (score > 0) return;
  pick.ShowSprite(objectSprite);
  if (IsPicked()) StartRoutine(Injection(index));
}

Routine ObjectGame::Injection(int index) {
  // The old count is the place in the row and the new one goes to the animators: the second object
  // flies to index 1, then "Object" becomes 2. The count rises before the flight, so an
  // overlapping flight gets the next place. A row that is too short makes at() throw.
  co_await ObjectFadeOut(firstButtons[index].symbol, destinationPositons.at(currentObjectCount++),
                         1);
  AnimatorSetInt(stateEventAnimators, "Object", currentObjectCount);
  if (info.interaction) info.interaction->SetInteger("Level", currentObjectCount);
}

Routine ObjectGame::ShowSecondPick(int index) {
  if (const PickButton& pick = secondButtons[index]; secondObjectMove) {
    // The destination has no depth of its own, so the button's z is kept. The score is put there
    // at once while the button is still flying.
    const Vec3 place{secondObjectDestinationPosition.x, secondObjectDestinationPosition.y,
                     pick.button->object->Position().z};
    StartRoutine(ObjectFadeOut(pick.button->object, place, 1));
    pick.score->object->SetPosition(place);
  }
  if (!addedEffect) co_return;
  co_await Seconds(1.3);
  addedEffect->SetTrigger("DoAction");
}

void ObjectGame::DoEnd() {
  // Takes back the level that Injection raised, so the character doesn't carry it past this game.
  if (info.interaction) info.interaction->SetInteger("Level", 0);
  Base::DoEnd();
}

void ObjectGame::Describe(Description& out) {
  Base::Describe(out);
  out.Line(Format("Collected: {0} of {1}", currentObjectCount, destinationPositons.size()));
}

}  // namespace client::legacy
