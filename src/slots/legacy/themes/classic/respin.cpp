/*
 * Runs the respin bonus games of the classic machines. A manager decodes the score list into one
 * entry per respin, hands a reel set to ClassicRespinController and starts it. The controller then
 * goes through Spin, Stop and Award for each entry and through End after the last, holding the
 * spin button and listening to the reels meanwhile. It reports back through the ReturnOn
 * functions, which have to be set before each game because the end of a game clears them. One
 * manager plays on the main reels; the other moves along a row of copied sets as awards are paid.
 */
#include "slots/legacy/themes/classic/respin.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/buttons/game_button.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/components/display/sound_standard.h"
#include "slots/legacy/components/display/win_effects.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/host/base_client.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/machine_finder.h"
#include "slots/legacy/reels/anticipation.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/classic/up_down.h"

namespace client::legacy {

FIELDS(ClassicRespinController, rotName, bigWinName, hugeWinName, megaWinName)
METHODS(ClassicRespinController, OnStopReelSpin, OnStopEndReelSpin, OnAwardDone)
FIELDS(ClassicRespinManagerBase)
METHODS(ClassicRespinManagerBase, StartBonusGame, RestartBonusGame)
FIELDS(ClassicRespinBonusGameManager)
METHODS(ClassicRespinBonusGameManager, OnStopReelSpin)
FIELDS(ClassicMultiReelBonusGameManager)
FIELDS(SlotMachineStateClassicRespinInit)
FIELDS(SlotMachineStateClassicMultiReelInit)

// --- the controller: set-up ---------------------------------------------------------------------

void ClassicRespinController::AddMainReelManager(Ref<ReelManager> reels) {
  // The first set stays; later calls change nothing.
  if (!mainReelManager) mainReelManager = reels;
}

void ClassicRespinController::AddDirector(Ref<Animator> animator) {
  if (!director) director = animator;
}

// Has to be called before a respin starts, since OnSpin takes its reels from here.
void ClassicRespinController::ChangeTargetReelManager(Ref<ReelManager> reels) {
  targetReelManager = reels;
  listening_.TakeOver(reels, object);
}

// Clears the click event first, so that a press reaches either the bonus or the normal button, not
// both. Leaving the bonus also gives the reel messages back.
void ClassicRespinController::SetListener(bool isBonusPlaying) {
  Event<>& click = spinButtonAction->onClick;
  click.Clear();
  if (isBonusPlaying) return click.Add(this, &ClassicRespinController::OnClickSpin);
  listening_.GiveBack();
  click.Add(&*slotMachineGameButtonState->slotMachineGameButton,
            &SlotMachineGameButton::SpinButtonTouch);
}

// The functions point into the manager of the finished game. Left in place, they would be called
// during the next game, even one of another manager.
void ClassicRespinController::ResetReturnValues() {
  ReturnOnClickSpin = ReturnOnAwardDone = ReturnOnGameEnd = nullptr;
  ReturnOnStopReelSpin = nullptr;
  ReturnOnReelMoveEndAll = nullptr;
}

// --- the controller: respins --------------------------------------------------------------------

void ClassicRespinController::StartRespinBonusGame() {
  // The entries must be filled in beforehand, as their number is taken here once for the whole
  // game.
  CopyReelSpeed();
  totalRespinCount = static_cast<int>(respinBonusInfo.spinInfo.size());
  currentRespinIndex = 0;
  ChangeState(State::Start);
}

// The state is stored before its handler runs, so messages that arrive meanwhile are judged by the
// new state. Spin, Stop and Award wait and therefore run as routines. The others run straight
// through: on return from Start, the state is already Spin.
void ClassicRespinController::ChangeState(State state) {
  switch (currentState = state) {
    case State::Ready: return OnReady();
    case State::Start: return OnStart();
    case State::Spin: StartRoutine(OnSpin()); return;
    case State::Stop: StartRoutine(OnStop()); return;
    case State::Award: StartRoutine(OnAward()); return;
    case State::End: return OnEnd();
    default: return;
  }
}

void ClassicRespinController::OnStart() {
  // Both are needed by SetListener, which uses them unchecked.
  if (!slotMachineGameButtonState)
    slotMachineGameButtonState = FindInScene<SlotMachineGameButtonState>();
  if (!spinButtonAction) spinButtonAction = FindInScene<SlotMachineLongPressButton>();
  SetListener(true);
  ChangeState(State::Spin);
}

Routine ClassicRespinController::OnSpin() {
  SpinButtonSetActive(false);
  // With no entries there is nothing for Respin() to return, so the game ends before the reels are
  // touched.
  if (totalRespinCount == 0) {
    co_await Seconds(0.5);  // the flow takes a few frames to reach the bonus
    co_return ChangeState(State::End);
  }
  const Ref<ReelManager> reels = targetReelManager;
  spinning_.clear();
  stopReelCount = 0;
  isAwardDone = false;
  reels->reelMoveEndCount = reels->ReelCount();  // the set must not take this for a whole spin
  if (reels->updateInManager == ReelManager::UpdateMethod::COROUTINE) {
    reels->SetCoroutineUpdateStart(true);
    reels->ReelCoroutineUpdateStart();
  }
  // A reel whose entry is a spin symbol is held: it is not started here, not stopped in OnStop and
  // not counted in OnStopEndReelSpin. If that is only reel 0 of three, spinning_ becomes 1 and 2.
  for (int reel = 0; reel < std::min(reels->ReelCount(), Classic::kReels); ++reel)
    if (!IsSpinSymbol(Respin().symbolIndex[reel])) spinning_.push_back(reel);
  for (int reel : spinning_) reels->Reel(reel).StartReelGame();
  // The extra time makes OnStop take the Timer branch for this reel.
  if (Respin().isROT)
    reels->Reel(Respin().rotTargetReelIndex).addStopTime =
        FindInScene<ROTManager>()->ROTaddStopTime;
  co_await NextFrame();
  for (int reel : spinning_) {
    reels->Reel(reel).SelectReelClean();
    reels->Reel(reel).SelectSymbolIndex(std::array{Respin().symbolIndex[reel]});
  }
  Hub().sound->PlayMainReelBgm();
  co_await NextFrame();
  ChangeState(State::Stop);
}

Routine ClassicRespinController::OnStop() {
  // With all reels held, no stop message would ever come to lead on to the award.
  if (spinning_.empty()) co_return co_await OnReelMoveEndAll();
  const Ref<ReelManager> reels = targetReelManager;
  // A copy, because OnSpin refills spinning_ for the next respin.
  const std::vector<int> spinning = spinning_;
  // Skip the held reels: a reel that has never spun has no speed.
  for (int index : spinning)
    co_await Until([&] { return reels->Reel(index).IsRun() && !reels->Reel(index).IsWindingUp(); });
  // Stopping is offered only once all spinning reels are up to speed, so a press does not hurry
  // one that is still winding up.
  SetStop(true);
  SpinButtonSetActive(true);
  for (int index : spinning) {
    const Ref<ReelStripsSprite> reel = reels->reelStripsList[index];
    // The list of gaps may be shorter than the set; a reel without an entry waits no gap.
    const float gap = index < std::ssize(reels->stopTimeGab) ? reels->stopTimeGab[index] : 0;
    // A reel with 2 seconds of extra time and a gap of 0.3 waits 2.3 on its timer, the others just
    // their gap. Once the player has pressed stop, the extra time is dropped and the gap wait ends
    // at once.
    if (reel->addStopTime > 0 && !reelStop) {
      co_await reel->Timer(reel->addStopTime + gap);
    } else {
      const double end = Clock::Game() + gap;
      co_await Until([&] { return reelStop || Clock::Game() >= end; });
    }
    reel->StopReelGame();
    // Keeps the stops at least this far apart, even after a press.
    co_await Seconds(0.05);
  }
}

void ClassicRespinController::OnStopReelSpin(int reelIndex) {
  if (currentState != State::Stop) return;  // its object also gets the main reels' messages
  Hub().sound->PlayReelStopSound(reelIndex);
  if (ReturnOnStopReelSpin) ReturnOnStopReelSpin(reelIndex);
}

// Counts down the reels still moving. With two spinning, the first stop leaves 1 and speeds up the
// ROT reel, unless the player has pressed stop; the second leaves 0 and finishes the respin. With
// a single spinning reel, the count goes straight to 0 and no ROT is shown.
void ClassicRespinController::OnStopEndReelSpin() {
  if (currentState != State::Stop) return;
  const auto moving = std::ssize(spinning_) - ++stopReelCount;
  if (moving == 1 && Respin().isROT && !reelStop) {
    targetReelManager->Reel(Respin().rotTargetReelIndex).isAddSpeed = true;
    ShowROT(true);
  }
  if (moving == 0) StartRoutine(OnReelMoveEndAll());
}

// Reached from the last stop message, or directly from OnStop when no reel spins. If both flags
// are set, the one-direction pull is used.
Routine ClassicRespinController::OnReelMoveEndAll() {
  const Ref<ReelManager> reels = targetReelManager;
  ShowROT(false);
  if (UseFunc(Flag::CLASSIC_UP_DOWN_SYMBOL))
    co_await reels->classicUpDownReelManager->ReelUpAndDownEvent_OneDirection(
        reels->reelStripsList);
  else if (UseFunc(Flag::CLASSIC_UP_DOWN_SYMBOL_2))
    co_await reels->classicUpDownReelManager->ReelUpAndDownEvent_TwoDirection(
        reels->reelStripsList);
  // The pull above may have moved the reels again, so the updates end only when the whole set is
  // at rest.
  co_await Until([&] { return reels->IsStopAll(); });
  reels->SetCoroutineUpdateStart(false);
  if (ReturnOnReelMoveEndAll) co_await ReturnOnReelMoveEndAll();
  // Only now: a press that came while the reels were pulled must not break the next respin.
  reelStop = false;
  reels->ResetAnticipation();
  Hub().sound->StopReelBgm();
  ChangeState(State::Award);
}

Routine ClassicRespinController::OnAward() {
  SetStop(false);
  // Without a score there is no award to wait for: OnAwardDone is not called, and neither is the
  // manager's ReturnOnAwardDone.
  if (Respin().spinScore < 1) {
    SpinButtonSetActive(false);
  } else {
    slotMachineGameButtonState->AutoSpinButtonInOuttroSetPos(false);
    AddScore(Respin().spinScore, true);
    ShowSymbolAnimation(true);
    SetSkip(IsAuto());
    SpinButtonSetActive(true);
    co_await Until([this] { return isAwardDone; });
  }
  // Checked after the award, so the last respin is still paid. The index is not advanced then, and
  // Respin() stays valid up to the end.
  if (Respin().isEnd) co_return ChangeState(State::End);
  co_await Seconds(0.5);
  ++currentRespinIndex;
  ChangeState(State::Spin);
}

// Takes back what OnAward switched on, and releases its wait.
void ClassicRespinController::OnAwardDone() {
  isAwardDone = true;
  if (IsAuto()) SetSkip(false);
  slotMachineGameButtonState->AutoSpinButtonInOuttroSetPos(true);
  ShowBigWin(false);
  ShowSymbolAnimation(false);
  // Comes last because the manager may change the target set here, and the animations above must
  // be stopped on the set that played.
  if (ReturnOnAwardDone) ReturnOnAwardDone();
}

// The manager is told before its functions are cleared, and the button is given back before the
// hub goes on.
void ClassicRespinController::OnEnd() {
  if (ReturnOnGameEnd) ReturnOnGameEnd();
  SetListener(false);
  ResetReturnValues();
  Hub().OnBonusGameEnd();
}

// Each press uses up the button: it is switched off here, and further presses are ignored until a
// state enables it again. During an award, a press skips the count-up and, on the last respin,
// also reserves the next spin. While the reels stop, it ends the waits in OnStop.
void ClassicRespinController::OnClickSpin() {
  if (!std::exchange(slotMachineGameButtonState->buttonSpin->interactable, false)) return;
  if (auto sound = slotMachineGameButtonState->slotMachineGameButton->buttonSpinAudio)
    sound->Play();
  if (currentState == State::Award) {
    Hub().money->SkipShowScore = true;
    if (Respin().isEnd) Hub().ReserveSpinEvent();
  } else if (currentState == State::Stop) {
    reelStop = true;
    targetReelManager->HurryReels();
  }
  if (ReturnOnClickSpin) ReturnOnClickSpin();
}

// --- the controller: looks ----------------------------------------------------------------------

void ClassicRespinController::AddScore(int64_t score, bool animate) {
  // Names the object and the method to call when the score is done. OnAward waits for that call.
  Hub().money->AddScore(ValueList{object, "OnAwardDone", score, animate});
  // The sign's own count-up rests during bonus games.
  if (auto sign = FindInScene<SlotMachineWinScoreEffect>(); sign && sign->scoreText)
    StartRoutine(SlotMachineScoring::Instance().ShowScoringScore(sign->scoreText->object, score));
  ShowBigWin(true);
}

void ClassicRespinController::ShowBigWin(bool isOn) {
  using Grade = SlotGameMoneyBase::MultipleType;
  QuestData& quests = OutGameQuest(FindInScene<BaseClient>()).QuestData();
  // Called once to show and once to hide. Only showing adds 1 to the quest counter, so a win
  // counts once.
  auto show = [&](const std::string& name, int& counter) {
    director->SetBool(name, isOn);
    counter += isOn;
  };
  const Grade grade = Hub().money->Multiple;
  if (grade == Grade::BIG_WIN) show(bigWinName, quests.BigWinCnt());
  if (grade == Grade::HUGE_WIN) show(hugeWinName, quests.HugeWinCnt());
  if (grade == Grade::MEGA_WIN) show(megaWinName, quests.MegaWinCnt());
}

// Uses the entry of the current respin, so it has to run before the index moves on. Reels that did
// not win are stopped as well.
void ClassicRespinController::ShowSymbolAnimation(bool isOn) {
  for (int reel = 0; reel < std::min(targetReelManager->ReelCount(), Classic::kReels); ++reel) {
    if (isOn && Respin().isAnimation[reel])
      targetReelManager->PlaySymbol(reel, 0, 1);
    else
      targetReelManager->StopSymbol(reel, 0);
  }
}

void ClassicRespinController::SetSkip(bool isOn) {
  if (Ref<Animator> look = slotMachineGameButtonState->buttonSpinAnimator)
    look->SetBool(slotMachineGameButtonState->parameterNameSkip, isOn);
}
void ClassicRespinController::SetStop(bool isOn) { slotMachineGameButtonState->SetStop(isOn); }
void ClassicRespinController::SpinButtonSetActive(bool isOn) {
  slotMachineGameButtonState->OnSpinButtonEnable(isOn);
}
bool ClassicRespinController::IsAuto() { return Hub().button->IsAutoSpin(); }

// --- the managers -------------------------------------------------------------------------------

namespace {

Ref<SceneObject> TaggedObject(FinderID::OBJECT_ID id) {
  return FindInScene<SlotMachineFinder>()->FindTarget(id);
}

// Adds the manager to the tagged object on the first entry into the state. Later entries keep it,
// as another Init would register it or build its reels again.
template <class Manager>
void SetUpOnce(Ref<Manager>& manager) {
  if (manager) return;
  manager = TaggedObject(FinderID::OBJECT_ID::bonus_game)->AddComponent<Manager>();
  manager->Init();
}

}  // namespace

void ClassicRespinManagerBase::Init() {
  respinController = GetComponent<ClassicRespinController>();
  director = Hub().slotMachineAnimatorDirector->InGameAnimator();
  // The children carry number pairs in their positions, cut to whole numbers: a child at (3, 7)
  // gives the pair 3, 7. Without the object the list stays empty and no respin counts as ROT.
  if (Ref<SceneObject> rotInfo = TaggedObject(FinderID::OBJECT_ID::rot_info))
    for (const SceneObject* pair : rotInfo->Children())
      rotInfoValues.push_back(
          {static_cast<int>(pair->LocalPosition().x), static_cast<int>(pair->LocalPosition().y)});
  respinController->AddMainReelManager(Classic::MainReels());
  respinController->AddDirector(director);
  respinController->ChangeState(ClassicRespinController::State::Ready);
}

// A respin is ROT when the fifth and sixth numbers of its group match one of the pairs, in that
// order.
bool ClassicRespinManagerBase::GetIsROT(Group group) const {
  return std::ranges::count(rotInfoValues, std::array{group[4], group[5]}) > 0;
}

// After a header, the list holds one group of kLength numbers per respin: respin 2 starts at
// kHeader + 2 * kLength. It must contain as many full groups as CountIn returns.
void ClassicRespinManagerBase::Play(const SlotBonusGameInfo& info, Ref<ReelManager> reels) {
  constexpr int kLength = RespinBonusInfo::scoreListArrayCount;
  betMoney = info.betMoney;
  spinCount = RespinBonusInfo::CountIn(info.scoreList);
  auto& respins = respinController->respinBonusInfo.spinInfo;
  respins.clear();
  for (int respin = 0; respin < spinCount; ++respin) {
    const Group group =
        std::span(info.scoreList).subspan(RespinBonusInfo::kHeader + respin * kLength, kLength);
    // The values go in by position, so their order has to match the fields of the entry.
    respins.push_back({GetSpinScore(group), GetSymbolIndex(group), GetIsWin(group),
                       GetIsAnimation(group), GetIsEnd(respin), GetIsROT(group),
                       GetIsROTReelIndex()});
  }
  // Ends symbol animations on the main reels before the bonus starts, also when it plays on
  // another set.
  for (const auto& reel : Classic::MainReels()->reelStripsList) reel->StopSymbol(0);
  respinController->ChangeTargetReelManager(reels);
  respinController->StartRespinBonusGame();
}

void ClassicRespinBonusGameManager::Init() {
  Base::Init();
  // Needed outside the bonus too: OnStopReelSpin chooses a sound during normal spins.
  Classic::MainReels()->OnSendMessageTargets.push_back(object);
}

// The function is set before Play, which already starts the first respin.
void ClassicRespinBonusGameManager::StartBonusGame(const SlotBonusGameInfo& info) {
  IsPlayRespin = true;
  respinController->ReturnOnGameEnd = [this] { EndBonusGame(); };
  director->SetBool(respinName, true);
  Play(info, Classic::MainReels());
}

void ClassicRespinBonusGameManager::EndBonusGame() {
  IsPlayRespin = false;
  director->SetBool(respinName, false);
}

// Judges only the first reel of a normal spin. Symbol 1 selects the 2x sound and symbol 0 the 3x
// one; others leave the sound as it is.
void ClassicRespinBonusGameManager::OnStopReelSpin(int reelIndex) {
  using enum SlotGameSoundExtensionCommon::ReelStopSoundType;
  if (reelIndex != 0 || IsPlayRespin) return;
  if (const int symbol = Hub().Result().DisplaySymbolInfo.at(1).at(0); symbol == 0 || symbol == 1)
    FindInScene<SlotMachineGameSoundExtensionStandard>()->SetOneShotReelStopSoundType(
        symbol == 1 ? ReelStop_Respin2x : ReelStop_Respin3x);
}

void ClassicMultiReelBonusGameManager::Init() {
  Base::Init();
  // The main reels take index 0 and have to go in first, because AddReelSet goes by the size of
  // the list.
  targetReelManagers = {Classic::MainReels()};
  for (const SceneObject* place : TaggedObject(FinderID::OBJECT_ID::symbol_reelPostion)->Children())
    AddReelSet(place->LocalPosition());
}

void ClassicMultiReelBonusGameManager::AddReelSet(Vec3 position) {
  const Ref<ReelManager> original = FindInScene<SlotMachineFinder>()->freeReelManager;
  const Ref<ReelManager> reels = Instantiate(original, original->object->Parent());
  reels->object->SetActive(true);
  reels->reelPosition = position;
  const SlotInfoGameInit& machine = *Hub().Model().gameInitInfo;
  reels->InitReelManager({machine.Row, machine.Col, machine.MainReelStrips});
  // The size is 1 only for the first copy, so that one is filled with symbol 1 and later ones with
  // 0. Every other cell is blank: 1, blank, 1, blank.
  const int symbol = targetReelManagers.size() == 1 ? 1 : 0;
  for (const Ref<ReelStripsSprite>& reel : reels->reelStripsList)
    for (int cell = 0; cell < std::ssize(reel->CurrentReel()); ++cell)
      reel->GetReel(cell).ChangeReel(cell, cell % 2 == 0 ? symbol : Classic::kBlank);
  targetReelManagers.push_back(reels);
}

// Stays on the last set when the index runs past it: with three sets, index 3 becomes 2. The
// animator gets the corrected index.
Ref<ReelManager> ClassicMultiReelBonusGameManager::MoveTo(int index) {
  reelManagerIndex = std::min(index, static_cast<int>(targetReelManagers.size()) - 1);
  director->SetInteger(currentReelIndexName, reelManagerIndex);
  return targetReelManagers[reelManagerIndex];
}

void ClassicMultiReelBonusGameManager::StartBonusGame(const SlotBonusGameInfo& info) {
  respinController->ReturnOnAwardDone = [this] { AwardDone(); };
  respinController->ReturnOnGameEnd = [this] { EndBonusGame(); };
  // Begins on the first copy. Only if there is none does MoveTo fall back to the main reels.
  Play(info, MoveTo(1));
}

// Runs inside OnAwardDone, before the next OnSpin reads the target. A respin without a score does
// not get here, so the next one plays on the same set.
void ClassicMultiReelBonusGameManager::AwardDone() {
  respinController->ChangeTargetReelManager(MoveTo(reelManagerIndex + 1));
}

Routine SlotMachineStateClassicRespinInit::Enter(Ref<StateMachine> machine) {
  SetUpOnce(classicRespinBonusGameManager);
  co_return machine->GoNext();
}

// The copied sets are built on the first entry only.
Routine SlotMachineStateClassicMultiReelInit::Enter(Ref<StateMachine> machine) {
  SetUpOnce(classicMultiReelBonusGameManager);
  co_return machine->GoNext();
}

}  // namespace client::legacy
