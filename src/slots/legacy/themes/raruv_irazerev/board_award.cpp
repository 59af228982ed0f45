/*
 * Presents a spin's award on the board: a highlight bounces over the boxes until it stops on the
 * awarded one, a second does the same over the rows of that box, and then the award itself is
 * shown. ShowAward is the entry and waits for these stages in turn. Both highlights share
 * CurrentIndex, MoveState and lineCount, so they cannot run at the same time. InitVariableSetting
 * has to bring the award first, and the award must name a box, since the first highlight runs
 * until it meets that box.
 */
#include "engine/text/text.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/bonus/hosted/effects.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/slot_message.h"
#include "slots/legacy/features/wild_effects.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/texts/casino_text.h"
#include "slots/legacy/themes/raruv_irazerev/board.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

namespace {

constexpr float kStepSeconds = 0.1f;  // of a highlight at full speed
constexpr int colSpinMoveCount = 10;  // steps of the slow-down: once up and down the six rows
constexpr float subSpinMoveY = 63.5f;

}  // namespace

Routine MovementFreeGame::ShowAward() {
  // Changed in place, so each call needs a new value from InitVariableSetting. GetWinColIndex
  // compares it with the scores in the box, which InitGame has multiplied by the same bet.
  if (WinRowType == Type::SCORE) winColValue *= batting;
  Ref<SlotGameButtonState> buttons = FindInScene<SlotGameButtonState>();
  buttons->SetStop(false);
  buttons->OnDisabledButtonSpin(true);
  co_await ResetAnimatorValue();
  InitSubSpinPosition();
  Control("MB_jackpot_Effect", 1);
  co_await Seconds(4);
  co_await StartBonusGame();
}

Routine MovementFreeGame::StartBonusGame() {
  co_await StartRowMove();
  co_await Seconds(1);
  co_await StartColMove();
  co_await Seconds(1);
  co_await EndBonusGame();
}

Routine MovementFreeGame::ResetAnimatorValue() {
  // FreeActive is left out because it is driven through its move parameter, not through control.
  for (const auto& [name, animator] : animators)
    if (name != "FreeActive") Control(name, 0);
  // Gives the animators a frame with the 0 before ShowAward sets the next value.
  co_await NextFrame();
}

// --- a highlight, which bounces between the ends

void MovementFreeGame::InitSubSpinPosition() {
  // The rows go from 123 down to -194.5 at the x of the awarded box, so WinRowType must be settled
  // by now.
  for (int row = 0; row < COLUMN; ++row)
    subSpinStartPositions[row] = {BoxPosition(static_cast<int>(WinRowType)).x,
                                  123 - subSpinMoveY * static_cast<float>(row)};
}

void MovementFreeGame::StartSetting(Direction direction, int count, int winIndex) {
  DirectionMove = direction;
  lineCount = count;
  WinIndex = winIndex;
  CurrentIndex = 0;
  isHighlightShown_ = true;
  hasStopped_ = false;
  // At index 0 this also sets MoveState, so no direction is left over from the other highlight.
  PlaceHighlight();
}

void MovementFreeGame::ChangePosition() {
  // MoveState was turned when an end was reached, so the index stays in range: three boxes give 0,
  // 1, 2, 1, 0.
  CurrentIndex += MoveState == Move::LEFT || MoveState == Move::TOP ? -1 : 1;
  PlaceHighlight();
}

void MovementFreeGame::PlaceHighlight() {
  if (DirectionMove == Direction::LEFT_AND_RIGHT) {
    Place("MainSpin", BoxPosition(CurrentIndex), -20);
    ChangeMoveType(Move::RIGHT, Move::LEFT);
  } else {
    Place("SubSpin", subSpinStartPositions[CurrentIndex], -170);
    ChangeMoveType(Move::BOTTOM, Move::TOP);
  }
}

void MovementFreeGame::ChangeMoveType(Move atFirst, Move atLast) {
  // Runs after the highlight is placed, so MoveState is the direction of the next step and not of
  // the last.
  if (CurrentIndex == 0) MoveState = atFirst;
  if (CurrentIndex == lineCount - 1) MoveState = atLast;
}

// --- over the boxes

Routine MovementFreeGame::StartRowMove() {
  StartSetting(Direction::LEFT_AND_RIGHT, ROW, static_cast<int>(WinRowType));
  Control("MainSpin", 1);
  co_await StartRowSpin();
  Control("MainSpin", 2);
  Control("MainSpinFrameGlowEffect", 1);
  Place("MainSpin", BoxPosition(WinIndex), -160);
  Place("MainSpinFrameGlowEffect", BoxPosition(WinIndex), -150);
  ShowBlockBlind();
}

Routine MovementFreeGame::StartRowSpin() {
  // An even run comes first, then one that slows down. The loop after them goes on at the pause
  // reached so far plus 0.3 seconds, and it makes at least one step even if the light is already
  // on the awarded box.
  co_await MovementRow(RandomFloat(2.5f, 4), 0);
  co_await MovementRow(RandomFloat(2, 3.2f), kStepSeconds);
  do {
    co_await Seconds(repeatTime + 0.3);
    ChangePosition();
    SpinSound(CurrentIndex == WinIndex);
  } while (CurrentIndex != WinIndex);
}

// Steps for that long, each pause longer than the last by the increase.
Routine MovementFreeGame::MovementRow(float endTime, float increase) {
  repeatTime = kStepSeconds;
  for (float time = 0, nextStep = kStepSeconds; time < endTime; co_await NextFrame()) {
    if ((time += Clock::Delta()) <= nextStep) continue;
    // With an increase of 0.1 the steps fall due at 0.1, 0.2, 0.4, 0.7 and 1.1 seconds. Due times
    // are added up apart from the frame times, so a late frame does not shift the later steps.
    nextStep += repeatTime;
    repeatTime += increase;
    ChangePosition();
    SpinSound(false);
  }
}

void MovementFreeGame::ShowBlockBlind() {
  // Picks the two other boxes: 1 and 2 for box 0, 0 and 2 for box 1, 0 and 1 for box 2.
  SetBlockBlindPosition(WinIndex == 0 ? 1 : 0, WinIndex == 2 ? 1 : 2);
}

void MovementFreeGame::SetBlockBlindPosition(int leftBox, int rightBox) {
  blockBlind[0]->SetLocalPosition({BoxPosition(leftBox).x, -30, -150});
  blockBlind[1]->SetLocalPosition({BoxPosition(rightBox).x, -30, -150});
}

void MovementFreeGame::HideBlockBlind() {
  for (const Ref<SceneObject>& cover : blockBlind) cover->SetLocalPosition({0, 1000, 0});
}

// --- over the rows

Routine MovementFreeGame::StartColMove() {
  StartSetting(Direction::TOP_AND_BOTTOM, COLUMN, GetWinColIndex());
  Control("SubSpin", 1);
  co_await StartColSpin();
  hasStopped_ = ColWinCount > 0;
  Control("SubSpinStop", 1);
  // Uses CurrentIndex because WinIndex is -1 when no row holds the value.
  Place("SubSpinStop", subSpinStartPositions[CurrentIndex], -10);
  co_await Seconds(0.5);
  Control("MainSpinFrameGlowEffect", 0);
}

Routine MovementFreeGame::StartColSpin() {
  ColSpinSetting(colSpinMoveCount, RandomInt(0, 2) == 1);
  co_await MovementCol();
}

// The first or the last row with the value; -1 without one.
int MovementFreeGame::GetWinColIndex() {
  std::vector<int> rows;
  for (int row = 0; row < COLUMN; ++row)
    if (ValuesOf(WinRowType)[row] == winColValue) rows.push_back(row);
  ColWinCount = static_cast<int>(rows.size());
  return rows.empty() ? -1 : RandomInt(0, 2) == 0 ? rows.back() : rows.front();
}

// Goes so many steps back from the awarded row. A place below 0 is that row on the way up.
void MovementFreeGame::ColSpinSetting(int steps, bool isUpwards) {
  // A bounce over six rows repeats after 10 steps. From row 2 with 10 steps, upwards gives 12 and
  // then 10 - 12 = -2, row 2 on the way up; downwards gives -8 and then 10 - 8 = 2, row 2 on the
  // way down.
  constexpr int kPeriod = 2 * (COLUMN - 1);
  int place = isUpwards ? WinIndex + steps : WinIndex - steps;
  while (std::abs(place) >= COLUMN) place = kPeriod + (isUpwards ? -place : place);
  SlowIndex = std::abs(place);
  // ChangeMoveType has already turned the direction at an end, so row 5 goes with TOP and row 0
  // with BOTTOM. With the other pairing MovementCol would never begin to slow down.
  SlowDirectionState = place < 0 || place == COLUMN - 1 ? Move::TOP : Move::BOTTOM;
}

Routine MovementFreeGame::MovementCol() {
  constexpr float kShortestRun = 2;
  std::optional<int> slowSteps;  // none: at full speed
  for (float time = 0, nextStep = kStepSeconds;; co_await NextFrame()) {
    if ((time += Clock::Delta()) <= nextStep) continue;
    ChangePosition();
    // The first slow step follows after 0.1 seconds, and the pauses then grow from 0.3 to 1.1. The
    // tenth step is back on the row where the slowing began, which is the awarded one; without an
    // awarded row the light ends there and plays no stop sound.
    if (slowSteps && ++*slowSteps >= colSpinMoveCount) {
      if (CurrentIndex == WinIndex) co_return SpinSound(true);
      if (ColWinCount == 0) co_return;
    }
    nextStep += kStepSeconds * static_cast<float>(slowSteps ? *slowSteps + 2 : 1);
    SpinSound(false);
    if (!slowSteps && time > kShortestRun && MoveState == SlowDirectionState &&
        CurrentIndex == SlowIndex)
      slowSteps = 0;
  }
}

// --- the award

Routine MovementFreeGame::EndBonusGame() {
  if (WinRowType == Type::SPIN) co_await OnAwardSpin();
  if (WinRowType == Type::WILD) co_await OnAwardWild();
  if (WinRowType == Type::SCORE) co_await OnAwardScore();
  co_await Seconds(1);
  HideBonus();
}

Routine MovementFreeGame::OnAwardSpin() {
  Control("FreeEvent", 1);
  co_await Seconds(0.1);
  // The term must be set and applied before translation is read, or the text would still be that
  // of the former term.
  awardLocalizeTextSpin->term = SlotMessage::Get(SlotMessageType::Award_Spin);
  awardLocalizeTextSpin->Apply();
  awardTextSpin->SetText(
      text::Replace(awardLocalizeTextSpin->translation, "{count}", std::to_string(winColValue)));
  // Passes on the sum; FreeGameCount itself is not written here.
  Hub().interfaceManager->OnUpdateFreeGameCount(Hub().freeGameController->FreeGameCount +
                                                static_cast<int>(winColValue));
}

// The value only picks the effect; the cells are the server's.
Routine MovementFreeGame::OnAwardWild() {
  if (winColValue < 0)
    co_await blocks_->InitWildBlock(winReelInfo, WildEffectStyle::RARUV_IRAZEREV);
  if (winColValue > 0) co_await throws_->ShowEffect(winReelInfo, WildEffectStyle::RARUV_IRAZEREV);
}

Routine MovementFreeGame::OnAwardScore() {
  Control("FreeEvent", 1);
  co_await Seconds(0.1);
  awardTextScore->SetNumValue(static_cast<double>(winColValue));
  if (winColValue <= 0) co_return;
  // Set before the count starts, because the end of the count clears it through
  // OnAwardScoreAnimationEnd. Set later, it could miss an early end and the wait below would not
  // finish.
  IsScore = true;
  Hub().freeGameController->AddFreeGameScore(winColValue);
  BonusGame::CountUp(winColValue, object, "OnAwardScoreAnimationEnd");
  Hub().interfaceManager->OnGameScoreMessage(winColValue);
  FindInScene<SlotGameButtonState>()->OnEnableSpin();
  co_await While([this] { return IsScore; });
}

void MovementFreeGame::HideBonus() {
  // From here on Describe no longer mentions the light.
  isHighlightShown_ = false;
  Control("MainSpin", 3);
  Control("SubSpin", 2);
  Control("SubSpinStop", 2);
  ResetAwardText();
  HideBlockBlind();
}

void MovementFreeGame::ResetAwardText() {
  awardTextSpin->SetText("");
  awardTextScore->SetInitValue(true);
  awardLocalizeTextSpin->term = "none";
}

Routine MovementFreeGame::HideBackGround() {
  SetInteger("FreeActive", "move", 2);
  // Leaves the animation time to run before the object is switched off.
  co_await Seconds(1.7);
  object->SetActive(false);
}

Routine MovementFreeGame::FadeOutObject(Ref<SceneObject> target, float seconds) {
  return BonusEffects::FadeInOut(target, false, seconds);
}

}  // namespace client::legacy
