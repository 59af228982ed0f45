/*
 * Runs the mystery wheel from its opening cover to its closing one. MysteryStartGame reads the
 * event, brings the wheel in and then waits, while the spin, the count-up and the result go on in
 * callbacks and in a second routine. Three flags hand control back: a cover clip's event clears
 * isCoverMoving_, the answer to the added score clears isSpinActive, and the closed result clears
 * isResult. A restored game leaves out the opening cover and the spin and joins at the result.
 */
#include "slots/legacy/bonus/warrior/mystery.h"

#include "slots/legacy/bonus/hosted/effects.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(WarriorMysteryMain)
METHODS(WarriorMysteryMain, MysteryStartGame, OnClickSpin, EventButtonClick,
        MysteryMainStartCoverInEnd, MysteryMainStartCoverOutEnd, MysteryMainEndCoverInEnd,
        MysteryMainEndCoverOutEnd, StoEndCallBack, OnAddScoreCallBack, OnResultMysteryCallBack)

namespace {
// The two places differ in x alone. The object is moved aside instead of being switched off; what
// gets deactivated is the wheel of wheelInfo.
constexpr Vec3 kShownAt{0, -430, -500}, kPutAwayAt{-3000, -430, -500};
constexpr size_t kPieces = 5;
}  // namespace

void WarriorMysteryMain::InitStep(WarriorMysteryMainDesign& design) {
  mysteryDesign = &design;
  animatorController = GetComponent<Animator>();
  audioSourceTarget = GetComponent<AudioSource>();
}

Routine WarriorMysteryMain::MysteryStartGame() {
  const Grid<int64_t> events = Hub().Result().WinEventInfo;
  // The won amount and five pieces make six entries. With fewer, the routine ends before it has
  // changed anything.
  if (events.empty() || events[0].size() < 1 + kPieces) co_return;
  mystaryScore = events[0][0];
  eventInfo.assign(events[0].begin() + 1, events[0].begin() + 1 + kPieces);
  // Largest first, so 50, 200, 100 becomes 200, 100, 50. The same amounts then give the same
  // layout, on which a saved angle depends.
  std::ranges::sort(eventInfo, std::greater());
  // Must be set before the result can be closed, because the wait near the end lasts until
  // OnResultMysteryCallBack clears it.
  isResult = true;
  const Ref<MultiBonusGameWarriorDragButton> handle =
      mysteryDesign->button->GetComponent<MultiBonusGameWarriorDragButton>();
  handle->StartTouchEvent();
  mysteryDesign->button->SetActive(false);
  if (isRestore) {
    ShowWheel();
    // The wheel is put straight at the angle that EventButtonClick saved, and the same result
    // routine follows as after a spin.
    mysteryDesign->wheelRotator->SetWheelRotation(AngleFromBytes(Hub().restoreData.restoreData));
    StartRoutine(ResultAnimationCoroutine());
  } else {
    co_await StateStartCover();
    // The button comes back after the cover has gone, so no spin can be started behind it.
    mysteryDesign->button->SetActive(true);
    handle->StartStoEvent();
  }
  co_await While([this] { return isResult; });
  co_await StateEndCover();
}

// --- the covers

void WarriorMysteryMain::ShowWheel() {
  Hub().sound->StopBgm();
  BonusSoundController::PlayBGM(audioSourceTarget, mysteryDesign->mysteryBgmClip);
  object->SetLocalPosition(kShownAt);
  mysteryDesign->wheelInfo->object->SetActive(true);
  mysteryDesign->wheelInfo->pieceValueManager->SetAllWheelPieces(eventInfo, "");
}

Routine WarriorMysteryMain::StateStartCover() {
  co_await PlayCover("MysteryMainStartCoverIn");
  // The wheel appears between the two clips, while the cover hides the change. StateEndCover
  // removes it at the same point.
  ShowWheel();
  co_await PlayCover("MysteryMainStartCoverOut");
}

Routine WarriorMysteryMain::StateEndCover() {
  co_await PlayCover("MysteryMainEndCoverIn");
  BonusSoundController::StopBGM(audioSourceTarget);
  mysteryDesign->wheelInfo->object->SetActive(false);
  object->SetLocalPosition(kPutAwayAt);
  Hub().sound->PlayCurrentBgm();
  co_await PlayCover("MysteryMainEndCoverOut");
}

// Starts a clip on the machine's animator and waits for its end event to reach EndCover. A clip
// without that event would leave the game waiting here.
Routine WarriorMysteryMain::PlayCover(std::string trigger) {
  Hub().stateMachine->animator->SetTrigger(trigger);
  isCoverMoving_ = true;
  co_await While([this] { return isCoverMoving_; });
}

void WarriorMysteryMain::EndCover(bool isIn) {
  zqDebug::Log(isIn ? "Cover Callback in....... " : "Cover Callback Out....ok");
  isCoverMoving_ = false;
}

// --- the spin and its win

void WarriorMysteryMain::EventButtonClick() {
  // The spin comes first because EndPoint is read right after it. The angle is saved while the
  // wheel still turns, so a game left in mid-turn can come back at its end.
  SpinWarriorWheel(*mysteryDesign->wheelRotator, mystaryScore);
  Hub().restoreData.restoreData = AngleToBytes(mysteryDesign->wheelRotator->EndPoint);
  Hub().OnSendRestoreData(SavedStep::kMysteryMain);
  mysteryDesign->button->SetActive(false);
  StartRoutine(ResultAnimationCoroutine());
}

Routine WarriorMysteryMain::ResultAnimationCoroutine() {
  co_await While([this] { return mysteryDesign->wheelRotator->IsRunning; });
  mysteryDesign->scoreEvent->GetComponent<CasinoString>()->SetNumValue(
      static_cast<double>(mystaryScore));
  animatorController->SetBool("ScoreEffect", true);
  GetSenderState(BONUSSTATE::BONUSSTATE_SCOREWIN);
  // OnAddScoreCallBack clears the flag, so the result waits for the count-up.
  co_await While([this] { return isSpinActive; });
  GetSenderState(BONUSSTATE::BONUSSTATE_RESULT);
}

void WarriorMysteryMain::GetSenderState(BONUSSTATE state) {
  BonusSoundController::BGMVolume(audioSourceTarget, 0);
  // Raised before the machine is asked, so that an answer that came at once would not be
  // overwritten.
  isSpinActive = true;
  if (state == BONUSSTATE::BONUSSTATE_SCOREWIN) {
    OnSTOChangeCallback("StoEndCallBack");
    OnSTOEventStart();
    ShowWinMessage(mystaryScore);
    AddScore(mystaryScore, "OnAddScoreCallBack");
  } else {
    Hub().stateMachine->animator->SetBool("MysteryMain", true);
    ShowResult(mystaryScore, "OnResultMysteryCallBack");
    OnSTOEventEnd();
  }
}

void WarriorMysteryMain::StoEndCallBack() { Hub().OnAddScoreDone(); }

void WarriorMysteryMain::OnResultMysteryCallBack() {
  isRestore = false;
  animatorController->SetBool("ScoreEffect", false);
  zqDebug::Log("OnResultMysteryCallBack");
  // Lets MysteryStartGame go on to the closing cover, once the restore flag and the effect have
  // been reset.
  isResult = false;
}

}  // namespace client::legacy
