/*
 * Runs the cocktail game as a state machine, from the opening through the row picks and the last
 * pick to the result. SetState starts the work of a state, and a pick, a finished score animation
 * or the end of a routine leads to the next one. Each pick is appended to restoreData, from which
 * an interrupted game is checked and replayed. remainderScoreValue holds what is still to be paid,
 * so the last payment completes the total.
 */
#include "slots/legacy/themes/cocktail/game.h"

#include "slots/legacy/bonus/hosted/effects.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(ZedaruzerIdidiBonusManager, multipleAnimator)
METHODS(ZedaruzerIdidiBonusManager, BonusGameRestoreDataSave, BonusGameInitialization,
        ButtonTouchAction, SecondButtonTouchAction, OnSTOCallbackFirst, OnSTOCallbackSecond,
        GameOver, FirstScoreAnimationCallBack, SecondScoreAnimationCallBack, ResultCallback)

namespace {

// Offsets into restoreData. For example, {1, 57, 0, 2, 1, 2} is stage 1 with random byte 57, three
// picks of stage 0 and the first pick of stage 1.
constexpr size_t kStageByte = 0, kRandomByte = 1, kFirstPickByte = 2;
constexpr uint8_t kLastPickMade = 255;

// A result of version 0 has no amounts for the stages.
bool IsResultPlayable() { return !SlotGameController::Instance() || Hub().Result().version != 0; }

}  // namespace

// --- the amounts

// One is moved from the first stage to the second, so that neither ends in zeros alone.
int64_t ZedaruzerIdidiBonusManager::StageAmount(int ofStage, int index) const {
  // Wins of 500 and 1000 become 499 and 1001, so their sum stays the same. A stage other than 0
  // reads the second set, which also covers a game resumed at stage 2.
  return ofStage == 0 ? Amount(3 + index) - 1 : Amount(6 + index) + 1;
}

auto ZedaruzerIdidiBonusManager::SplitDigits(int64_t amount) -> DigitGroups {
  const std::string digits = ToText(amount, "D3");
  // Digits left over by the division go to the last group first, then to the middle one: 499 gives
  // 4, 9, 9, while 1001 gives 1, 0, 01 and 12345 gives 1, 23, 45. The padding to three digits
  // keeps every group filled.
  const size_t first = digits.size() / 3, second = (digits.size() + 1) / 3;
  return {digits.substr(0, first), digits.substr(first, second), digits.substr(first + second)};
}

void ZedaruzerIdidiBonusManager::DimidiateScoreArraySetting() {
  for (int index = 0; DigitGroups & groups : digitGroups_)
    groups = SplitDigits(StageAmount(stage, index++));
  gameScoreArray = {0, 1, 2};
}

// --- states

void ZedaruzerIdidiBonusManager::BonusGameInitialization(const SlotBonusGameInfo& start) {
  design_ = GetComponent<ZedaruzerIdidiData>();
  info = start;
  isEffect = false;
  touchCount = 0;
  totalScoreValue = Amount(0);
  if (!restoreData.empty()) stage = restoreData[kStageByte];
  DimidiateScoreArraySetting();
  ResetBoard();
  // The second stage of a running game skips the opening, which would set remainderScoreValue back
  // to the full total. A resumed game needs the opening at any stage, as Restore is called there.
  SetState(IsRestoring() || stage < 1 ? GAMESTATE::GameOpening : GAMESTATE::TopSelectWait);
}

void ZedaruzerIdidiBonusManager::SetState(GAMESTATE state) {
  switch (gameState = state) {
    case GAMESTATE::GameOpening: DoGameOpening(); break;
    case GAMESTATE::TopSelectWait: StartRoutine(DoSelectWait(0)); break;
    case GAMESTATE::MiddleSelectWait: StartRoutine(DoSelectWait(1)); break;
    case GAMESTATE::BottomSelectWait: StartRoutine(DoSelectWait(2)); break;
    case GAMESTATE::CocktailShaking: StartRoutine(DoCocktailShaking()); break;
    case GAMESTATE::SecondOpening: StartRoutine(DoSecondOpening()); break;
    case GAMESTATE::SecondSelectWait: DoSecondSelectWait(); break;
    case GAMESTATE::ResultOpeing: DoResultOpeing(); break;
    case GAMESTATE::GameEnding: DoGameEnding(); break;
  }
}

void ZedaruzerIdidiBonusManager::GoToNextRow() {
  using enum GAMESTATE;
  // touchCount runs from 0 to 3, and 3 means that all rows are picked. A resumed game with three
  // picks in its stage therefore goes straight to the shaking.
  SetState(
      std::array{TopSelectWait, MiddleSelectWait, BottomSelectWait, CocktailShaking}[touchCount]);
}

void ZedaruzerIdidiBonusManager::DoGameOpening() {
  design_->SecondButtonSpriteSetting();
  design_->second->SetActive(false);
  if (restoreData.empty()) restoreData = {0, static_cast<uint8_t>(RandomInt(0, 200))};
  // Has to precede Restore, which subtracts the wins of the finished stages from it.
  remainderScoreValue = totalScoreValue;
  // The bool selects the overload for all buttons; an int would name the row to leave out.
  ButtonsDisable(true);
  BonusSoundController::PlayBGM(design_->mainAudio, design_->mainBgm);
  if (IsRestoring()) {
    Restore();
    EndRestoring();
  } else {
    IsResultPlayable() ? SetState(GAMESTATE::TopSelectWait) : PayAllAtOnce();
  }
}

void ZedaruzerIdidiBonusManager::PayAllAtOnce() {
  AddScoreAtOnce(totalScoreValue);
  SetState(GAMESTATE::ResultOpeing);
}

Routine ZedaruzerIdidiBonusManager::DoSelectWait(int row) {
  SectorBackgroundEffectSetting(row);
  ButtonsDisable(row);
  StartBlinking(SectorEffect(row));
  isPickDue_ = true;
  OnSTOChangeCallback("OnSTOCallbackFirst");
  if (row == 0) co_await Seconds(2);
  // The player may pick during the two seconds before this, and then no countdown is started for
  // the row.
  if (isPickDue_) OnSTOEventStart();
}

Routine ZedaruzerIdidiBonusManager::DoCocktailShaking() {
  co_await ShowShaking();
  design_->mainAudio->volume = 0;
  const int64_t win = StageAmount(stage, 0);
  // With a total of 4500 and stage wins of 499 and 1001, 3000 remains for the last pick.
  remainderScoreValue -= win;
  AddScore(win, "FirstScoreAnimationCallBack");
}

Routine ZedaruzerIdidiBonusManager::FirstScoreAnimationCallBack(int64_t) {
  design_->mainAudio->volume = 1;
  co_await FadeWindow(false, 0.5f);
  restoreData[kStageByte] = static_cast<uint8_t>(++stage);
  if (RestoreLevel::CurrentLevel() == RestoreLevel::Level::Max) OnSaveBonusGame();
  ForgetRestoring();
  // Stage 2 means that both row stages are done. At stage 1 the same object is set up again with
  // the same info.
  if (stage == kSecondStage) co_return SetState(GAMESTATE::SecondOpening);
  design_->effectAnimator->object->SetActive(false);
  BonusGameInitialization(info);
}

Routine ZedaruzerIdidiBonusManager::DoSecondOpening() {
  design_->mainAudio->Stop();
  StartRoutine(AudioFadeOut(design_->mainAudio));
  for (const auto& score : design_->movingScores) score->object->SetActive(false);
  design_->second->SetActive(true);
  design_->secondMoveObject->SetActive(false);
  BonusEffects::FadeSetting(*design_->second, false);
  co_await BonusEffects::FadeInOut(design_->second, true, 1);
  SetState(GAMESTATE::SecondSelectWait);
}

void ZedaruzerIdidiBonusManager::DoSecondSelectWait() {
  design_->secondAudio->Play();
  isPickDue_ = true;
  OnSTOChangeCallback("OnSTOCallbackSecond");
  OnSTOEventStart();
  StartBlinking(SecondButtonEffect());
}

void ZedaruzerIdidiBonusManager::DoResultOpeing() {
  isEffect = false;
  design_->mainAudio->Stop();
  ShowResult(totalScoreValue, "ResultCallback");
}

void ZedaruzerIdidiBonusManager::GameOver() {
  design_->mainAudio->PlayOneShot(design_->buttonSound);
  SetState(GAMESTATE::GameEnding);
}

void ZedaruzerIdidiBonusManager::DoGameEnding() {
  design_->glass->sprite = design_->glassSprite;
  stage = 0;
  GameEnd();
}

// --- picks

bool ZedaruzerIdidiBonusManager::TakePick(int pick) {
  // The player and the countdown both end up here. The first one clears the flag, and a later call
  // returns without adding a byte.
  if (!std::exchange(isPickDue_, false)) return false;
  OnSTOEventEnd();
  isEffect = false;
  restoreData.push_back(static_cast<uint8_t>(pick));
  return true;
}

Routine ZedaruzerIdidiBonusManager::ButtonTouchAction(int pick) {
  if (!TakePick(pick)) co_return;
  design_->mainAudio->PlayOneShot(design_->buttonSound);
  // At this level the end of the stage is not saved.
  if (gameState == GAMESTATE::BottomSelectWait &&
      RestoreLevel::CurrentLevel() == RestoreLevel::Level::Min)
    ++restoreData[kStageByte];
  // Saved before the animation, so that an interruption during it keeps the pick. At level Min the
  // third pick turns {0, 57, 1, 0, 2} into {1, 57, 1, 0, 2}, which resumes at the top row of stage
  // 1.
  OnSaveBonusGame();
  CloseRow(pick);
  // touchCount names the picked row only until it is incremented below.
  const Vec3 button = design_->rows[touchCount].buttons.at(pick)->object->Position();
  design_->effectAnimator->object->SetPosition(button + Vec3{0, 0, -1});
  co_await PlayEffect(design_->clickEffect);
  SectorScoreViewer(pick);
  ++touchCount;
  GoToNextRow();
}

Routine ZedaruzerIdidiBonusManager::SecondButtonTouchAction(int pick) {
  if (!TakePick(pick)) co_return;
  design_->secondAudio->PlayOneShot(design_->secondButtonSound);
  restoreData.push_back(kLastPickMade);
  OnSaveBonusGame();
  CloseSecondButtons();
  co_await ShowSecondPick(pick);
  AddScore(remainderScoreValue, "SecondScoreAnimationCallBack");
}

// --- an interrupted game

void ZedaruzerIdidiBonusManager::OnSaveBonusGame() const {
  if (RestoreLevel::CurrentLevel() != RestoreLevel::Level::None) SaveProgress(restoreData);
}

void ZedaruzerIdidiBonusManager::BonusGameRestoreDataSave(const SlotInfoRestoreDataBonus& data) {
  restoreData = data.bonusGameData;
}

bool ZedaruzerIdidiBonusManager::Verification() const {
  constexpr int kRowPicks = kSecondStage * kRows;
  if (!IsResultPlayable() || restoreData.size() < kFirstPickByte) return false;
  const int saved = restoreData[kStageByte];
  if (saved > kSecondStage || restoreData[kRandomByte] > 200) return false;
  ByteSpan picks = ByteSpan(restoreData).subspan(kFirstPickByte);
  // Eight picks are six from the rows, the last pick and its end mark. The last two are checked
  // here and cut off, so that the rule for row picks fits the rest.
  if (saved == kSecondStage && picks.size() == kRowPicks + 2) {
    if (picks[kRowPicks] >= design_->secondButtons.size() || picks.back() != kLastPickMade)
      return false;
    picks = picks.first(kRowPicks);
  }
  // Stage 0 allows 0 to 3 picks, stage 1 allows 3 to 6, and stage 2 needs exactly 6.
  return std::ssize(picks) >= saved * kRows &&
         std::ssize(picks) <= std::min((saved + 1) * kRows, kRowPicks) &&
         std::ranges::all_of(picks, [](uint8_t pick) { return pick < 3; });
}

void ZedaruzerIdidiBonusManager::Restore() {
  if (!Verification()) return PayAllAtOnce();
  // After Verification a row pick is below 3, so 255 at the end can only be the mark, with the
  // last pick just before it.
  if (stage == kSecondStage && restoreData.back() == kLastPickMade) {
    design_->second->SetActive(true);
    CloseSecondButtons();
    SecondScoreViewr(restoreData.end()[-2]);
    PayAllAtOnce();
    return OnEnableSpin();
  }
  BonusGameRestoreOnAddScore(stage);
  stage == kSecondStage ? SetState(GAMESTATE::SecondOpening) : BonusGameRestore();
}

void ZedaruzerIdidiBonusManager::BonusGameRestore() {
  // Skips the picks of finished stages, so stage 1 starts at byte 2 + 3 = 5. The rows are shown
  // again without sound, click effect or saving.
  for (uint8_t pick : ByteSpan(restoreData).subspan(kFirstPickByte + stage * kRows)) {
    CloseRow(pick);
    SectorScoreViewer(pick);
    ++touchCount;
  }
  GoToNextRow();
}

void ZedaruzerIdidiBonusManager::BonusGameRestoreOnAddScore(int resumedStage) {
  int64_t won = 0;
  for (int finished = 0; finished < resumedStage; ++finished) won += StageAmount(finished, 0);
  AddScoreAtOnce(won);
  remainderScoreValue -= won;
  OnEnableSpin();
}

}  // namespace client::legacy
