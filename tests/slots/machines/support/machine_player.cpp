/*
 * Plays one slot machine through its screen and compares what it shows with the operator's
 * account. Enter loads the machine and subscribes to its state changes, Begin records the balances
 * and starts the spin, and Finish waits for the end and compares the amounts. The waiting is done
 * by PlayUntil, which steps the app, watches for errors and hangs, and lets Act press controls.
 * OnStateChange feeds it: states and lastChange_ tell whether the machine is idle, stuck or due
 * for a press. Enter must succeed before Begin, which uses machine_ unchecked.
 */
#include "slots/machines/support/machine_player.h"

#include "app/popups/loading.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "practice/slots/named_rounds.h"
#include "slots/framework/machine/spin_panel.h"
#include "slots/framework/ui/bottom_ui.h"
#include "slots/framework/ui/buy_feature_ui.h"
#include "slots/framework/ui/popups/feature_popups.h"
#include "slots/framework/ui/popups/popup_system.h"
#include "slots/host/slot_game_process.h"
#include "slots/host/slot_game_scene_s2.h"
#include "slots/machine_visit.h"

namespace slots {

using namespace client;

namespace {

constexpr double kLongestState = 300;   // seconds; a state that lasts longer hangs
constexpr double kLongestRound = 3600;  // states that follow each other for longer run in a circle
constexpr double kPatienceByHand = 1, kPatienceInAuto = 30, kPatienceBeforeSpin = 20;
constexpr double kPatienceInPlainSpin = 10;  // it seldom asks, and reading the screen is slow
constexpr double kLongestCount = 15;         // of the total win, after the round
constexpr double kLongestPopup = 15;         // that closes by itself
constexpr int kMostLeavings = 6;             // in a round

SlotGameProcess& Process() { return SlotGameProcess::Instance(); }

// Whether the control belongs to the game, and not to the bars around it or to a side door.
bool IsPartOfGame(const ScreenItem& item, const std::vector<std::string>& avoid) {
  // A part of the name or text is enough: "No." excludes a control named "No.17".
  auto isNamed = [&](const std::string& part) {
    return item.name.find(part) != item.name.npos || item.text.find(part) != item.text.npos;
  };
  if (std::ranges::any_of(avoid, isNamed) || item.name == "share") return false;
  const SceneObject& object = *item.control->object;
  if (object.GetComponentInParent<BottomUI>() || object.GetComponentInParent<BuyFeatureUI>() ||
      object.GetComponentInParent<SpinPanel>())
    return false;
  return object.GetComponentInParent<SlotMachine>() || object.GetComponentInParent<PopupSystem>();
}

}  // namespace

// app is declared before account_ and so is built first; the reference needs a session that exists
// by then.
MachinePlayer::MachinePlayer(MachineOptions options, unsigned seed)
    : options_(std::move(options)), account_(*app.op.lobby.Sessions().begin()->second->player) {
  practice::SlotDealer::Current().random.seed(seed);
}
MachinePlayer::~MachinePlayer() = default;

practice::SlotGame& MachinePlayer::Game() {
  return practice::SlotDealer::Current().Game(account_, options_.id);
}

int64_t MachinePlayer::Balance() const {
  // In thousandths of a coin: coin 5 and coinFloat 250 give 5250.
  return account_.account.coin * 1000 + account_.account.coinFloat;
}

// The result is false in any case, so that a check can end with "|| Fail(...)". ADD_FAILURE
// doesn't stop the test, so callers must pass the false on.
bool MachinePlayer::Fail(std::string_view what) {
  std::vector<std::string> last(states.end() - std::min<ptrdiff_t>(std::ssize(states), 15),
                                states.end());
  ADD_FAILURE() << "machine " << options_.id << ", round \"" << round_ << "\", after "
                << Game().Answers() - answersAtBegin_ << " answers: " << what
                << "\nthe last states: " << text::Join(last, " ") << "\n"
                << app.ScreenInWords();
  return false;
}

// --- coming and going

bool MachinePlayer::Download() {
  if (!DownloadMachine(app, options_.id)) return Fail("the download fails");
  app.GoTo(GAME_CODE_SLOT);
  return true;
}

bool MachinePlayer::Enter() {
  // Asked before the machine loads. In a feature Enter doesn't wait for idle, and the caller plays
  // the feature on.
  bool restores = Game().IsInFeature();
  if (!std::exchange(isDownloaded_, true) && !Download()) return false;
  Process().SetSlotGameStart(options_.id, Game().Machine().isPortrait ? 1 : 0,
                             Kavrin::Lobby::SLOT_DISPLAY_AREA::ALL, 1, "Lobby_Slot");
  auto isLoaded = [&] {
    machine_ = Process().S2Scene ? Process().S2Scene->S2SlotPlayer.slotMachine : nullptr;
    return machine_ || !app.Errors().empty();
  };
  if (!app.Until(isLoaded, 60) || !machine_) return Fail("the machine is not loaded");
  EXPECT_EQ(machine_->GetClass().name, Format("SlotMachine{0}", options_.id));
  machine_->OnStateChange.Add(&listener_, [this](const std::string& to) { OnStateChange(to); });
  machine_->OnSpecialRequest.Add(&listener_,
                                 [this](const std::string& act) { acts.push_back(act); });
  // The time away and the loading must not count as a hang or as waiting for a press.
  lastChange_ = Clock::Real();
  return restores || PlayUntil([this] { return IsIdle(); });
}

// As when the connection is lost: in any state, and without the machine's consent.
bool MachinePlayer::Leave() {
  machine_->Pause();
  // What an answer pays that arrives too late is never shown.
  if (machine_->CurrentState == SlotMachineState::SPIN_START) barHasWholeRound_ = false;
  return LeaveMachine(app) || Fail("the machine can't be left");
}

void MachinePlayer::OnStateChange(const std::string& state) {
  if (!states.empty() && states.back() == state) return;  // one that polls
  states.push_back(state);
  everEntered_.insert(state);
  lastChange_ = Clock::Real();
  // Free spins don't count. In automatic play Begin orders 2: the round takes the count to 1, the
  // losing spin to 0, and a spin too many to -1.
  if (state == SlotMachineState::SPIN_START && machine_->Info->isPaid) --autoSpinsLeft_;
  // The bar's total begins anew with a free game, which may start without a state of its own or
  // while the player is away, and with a link game outside of one.
  const SlotMachineInfo& info = *machine_->Info;
  // After a return, a free game counts as new while its count is 0; one resumed at its third spin
  // keeps the balance noted before.
  bool isBack = state == SlotMachineState::ENTER;
  bool startsGame = (info.IsLinkRespinStart && !info.IsFreespin) ||
                    (isBack ? info.IsFreespin && info.FreespinCurrentCount == 0
                            : info.IsFreespinStart && !info.IsFreespinRestart);
  if (state == SlotMachineState::FREESPIN_START ||
      ((isBack || state == SlotMachineState::SPIN_START) && startsGame))
    balanceBeforeLastGame_ = Balance();
}

// --- rounds

bool MachinePlayer::Play(const std::string& round, PlayStyle style) {
  Begin(round, style);
  return Finish();
}

void MachinePlayer::Begin(const std::string& round, PlayStyle style) {
  round_ = round;
  style_ = style;
  states.clear();
  acts.clear();
  answersAtBegin_ = answersAtLeaving_ = Game().Answers();
  timesLeft_ = autoSpinsLeft_ = 0;
  barHasWholeRound_ = true;
  lastChange_ = Clock::Real();
  practice::NamedRounds& rounds = practice::NamedRounds::Current();
  rounds.ClearRequests();
  EXPECT_TRUE(round.empty() || rounds.Request(round)) << "there is no round " << round;
  if (options_.beforeSpin) options_.beforeSpin(*this);
  // The bet is taken off in advance: with 10000 and a bet of 100 this is 9900, so a win of 250,
  // which leaves 10150, comes out as 250.
  balanceBeforeWins_ = balanceBeforeLastGame_ = Balance() - Game().TotalBet();
  lastTotal_ = machine_->MachineUI->GetTotalWinCoins();
  auto pressSpin = [this] {
    if (PressSpinButton()) return true;
    if (Clock::Frame() % 60 == 0) client::ConfirmNewDay();
    return false;
  };
  if (style == PlayStyle::Automatic) {
    // The whole round plays in auto spin, which ends with the spin after it.
    EXPECT_TRUE(rounds.Request("lose"));
    BeginAutoSpin(2);
  } else if (!app.Until(pressSpin, 10)) {
    Fail("the spin button can't be pressed");
  }
}

bool MachinePlayer::Choose(const std::string& words) {
  // Runs the app itself instead of calling PlayUntil, whose Act could press another control first.
  for (double start = Clock::Real(); !PressOffered(words); app.Run(0.5))
    if (Clock::Real() - start > kLongestState) return Fail(words + " is not offered");
  return true;
}

bool MachinePlayer::Finish() {
  auto isOver = [this] {
    // Without a new answer the round hasn't begun for the operator, however idle the machine
    // looks. Below 0, auto spin has made more paid spins than were ordered; the wait ends so that
    // the next check can report it.
    return Game().Answers() != answersAtBegin_ && !Game().IsInRound() && IsIdle() &&
           (!machine_->autoSpin || autoSpinsLeft_ < 0);
  };
  if (!PlayUntil(isOver)) return false;
  if (style_ == PlayStyle::Automatic && autoSpinsLeft_ != 0)
    return Fail(Format("auto spin ends with {0} spins left", autoSpinsLeft_));
  practice::NamedRounds::Current().ClearRequests();
  int64_t balance = Balance();
  if (Process().TotalBit() != balance || machine_->Info->coins != balance)
    return Fail(Format("the operator's balance is {0:N0}, the host's {1:N0}, the machine's {2:N0}",
                       balance, Process().TotalBit(), machine_->Info->coins));
  if (machine_->CurrentReelMode != ReelMode::Regular)
    return Fail(Format("the reel mode stays {0}", machine_->CurrentReelMode));
  // In auto spin the losing spin comes last, so the bar doesn't show the round's total any more.
  return style_ == PlayStyle::Automatic || !barHasWholeRound_ || ShowsWhatItPaid();
}

// By the whole round, or by its last game.
bool MachinePlayer::IsWhatWasPaid(int64_t won) const {
  // If 9900 grows by 200 in the first spin and by 500 in a free game, both 700 and 500 are
  // accepted.
  return won == Balance() - balanceBeforeWins_ || won == Balance() - balanceBeforeLastGame_;
}

bool MachinePlayer::ShowsWhatItPaid() {
  auto shown = [this] { return machine_->MachineUI->GetTotalWinCoins(); };
  // The bar may still be counting up, so the amount is read anew at each step until it fits.
  return app.Until([&] { return IsWhatWasPaid(shown()); }, kLongestCount) ||
         Fail(Format("the total win is {0:N0}, but {1:N0} were paid", shown(),
                     Balance() - balanceBeforeWins_));
}

// While the round is running: the total, and how many more free spins a popup announces.
bool MachinePlayer::ShowsNoMoreThanWasDealt() {
  if (Game().Answers() == answersAtBegin_) return true;
  const int64_t total = machine_->MachineUI->GetTotalWinCoins();
  const int64_t paid = Balance() - balanceBeforeWins_;
  // A bar that still shows 500 from the round before passes, though this one has paid 200 so far.
  if (style_ != PlayStyle::Automatic && barHasWholeRound_ && total > paid && total != lastTotal_)
    return Fail(Format("the total win is {0:N0} when only {1:N0} were paid", total, paid));
  const SpinData& spin = Game().LastSpin();
  if (spin.free_total != freeSpins_) {
    // From 10 to 15 without free_start, 5 were added; with free_start, or after a fall from 15 to
    // 8, the new total counts in full.
    const bool goesOn = spin.free_total > freeSpins_ && !spin.free_start;
    addedFreeSpins_ = spin.free_total - (goesOn ? freeSpins_ : 0);
    freeSpins_ = spin.free_total;
  }
  Ref<ExtraSpinPopup> popup = World::Current().FindComponent<ExtraSpinPopup>();
  return !popup || popup->freeSpinCount == addedFreeSpins_ ||
         Fail(Format("{0} more free spins are announced when {1} were won", popup->freeSpinCount,
                     addedFreeSpins_));
}

bool MachinePlayer::ShowsWhatFreeSpinsPaid() {
  if (machine_->CurrentState != SlotMachineState::FREESPIN_END) return true;
  Ref<ResultWinPopup> result = World::Current().FindComponent<ResultWinPopup>();
  return !result || IsWhatWasPaid(result->coins) ||
         Fail(Format("the free spins are said to have won {0:N0}, but {1:N0} were paid",
                     result->coins, Balance() - balanceBeforeLastGame_));
}

// A new state is current before it begins, and the host is told only when it begins.
bool MachinePlayer::IsIdle() {
  // Begin clears states, so idleness from before a round doesn't count until the machine reports
  // IDLE again.
  return machine_->CurrentState == SlotMachineState::IDLE && !states.empty() &&
         states.back() == SlotMachineState::IDLE;
}

bool MachinePlayer::PlayUntil(const std::function<bool()>& condition) {
  for (double start = Clock::Real();; app.Step()) {
    // Errors and a lost machine come before the condition, so conditions may use machine_ without
    // asking whether it is there.
    if (!app.Errors().empty()) return Fail("an error is logged: " + app.Errors().front());
    if (!machine_) return Fail("the machine is gone");
    if (condition()) return true;
    if (Clock::Real() - lastChange_ > kLongestState)
      return Fail("it hangs in " + machine_->CurrentState);
    if (Clock::Real() - start > kLongestRound) return Fail("it has no end");
    if (ShouldLeave() && !(Leave() && Enter())) return false;
    // Not in IDLE, where the button would start another spin.
    if (style_ == PlayStyle::Skipping && Clock::Frame() % 6 == 0 &&
        machine_->CurrentState != SlotMachineState::IDLE)
      PressSpinButton();
    if (Clock::Real() - lastAction_ >= 0.5) {
      lastAction_ = Clock::Real();
      if (!options_.isSpoiled && !(ShowsNoMoreThanWasDealt() && ShowsWhatFreeSpinsPaid()))
        return false;
      if (!Act() && Clock::Real() - lastChange_ > kPatienceBeforeSpin) client::ConfirmNewDay();
    }
  }
}

// Once for each answer: when its result has been shown, or at once where the player is asked.
bool MachinePlayer::ShouldLeave() {
  if (style_ != PlayStyle::Leaving || timesLeft_ == kMostLeavings) return false;
  const practice::SlotGame& game = Game();
  if (game.Answers() == answersAtLeaving_ || !game.IsInFeature()) return false;
  if (!game.AwaitsPlayer() && machine_->CurrentState != SlotMachineState::RESULT_END) return false;
  // Noted here so that the same answer doesn't send the player away again; the next one may, up to
  // 6 times a round.
  answersAtLeaving_ = game.Answers();
  ++timesLeft_;
  return true;
}

// --- the player's hand

bool MachinePlayer::Act() {
  double waited = Clock::Real() - lastChange_;
  if (IsIdle()) {  // a round may have several paid spins
    // Idle with the round still open at the operator's means that another paid spin is due.
    if (waited < kPatienceByHand || !Game().IsInRound()) return false;
    if (options_.beforeSpin) options_.beforeSpin(*this);
    // The bar then starts a new total, so Finish can't compare it with the whole round.
    barHasWholeRound_ = false;
    if (style_ == PlayStyle::Automatic && !machine_->autoSpin) return BeginAutoSpin(1);
    return PressSpinButton() || PressOffered();
  }
  if (options_.act && options_.act(*this)) return true;
  // Auto spin waits 30 seconds, a spin without a named round 10, others 1; options_.act above
  // doesn't wait at all.
  double patience = style_ == PlayStyle::Automatic ? kPatienceInAuto
                    : Game().RoundName().empty()   ? kPatienceInPlainSpin
                                                   : kPatienceByHand;
  if (waited < patience) return false;
  // Some features wait for the spin button, but none in auto spin.
  return PressOffered() ||
         (style_ != PlayStyle::Automatic && waited >= kPatienceBeforeSpin && PressSpinButton());
}

// What closes by itself is left alone; what doesn't must be a choice that is the player's.
bool MachinePlayer::NeedsHandInAuto(const ScreenItem& control) {
  // A choice that the operator awaits isn't recorded, so it can't justify an entry in .asksInAuto.
  if (Game().AwaitsPlayer()) return true;
  const std::string& state = machine_->CurrentState;
  askedInAuto_.insert(state);
  if (options_.asksInAuto.contains(state)) return true;
  // Controls are told apart by their text; another text, or a moment with nothing offered, starts
  // the 15 seconds anew.
  if (std::exchange(askedFor_, control.text) != control.text) askedSince_ = Clock::Real();
  if (Clock::Real() - askedSince_ < kLongestPopup) return false;
  Fail(Format("{0} waits for \"{1}\" in auto spin, and .asksInAuto doesn't list it", state,
              control.text));
  // The test has failed by now, but true lets the press happen and the round go on.
  return true;
}

bool MachinePlayer::PressOffered(std::string_view words) {
  // The list below holds pointers into screen, so screen must stay alive until the press.
  ScreenText screen = ScreenText::Read();
  std::vector<const ScreenItem*> offered;
  for (const ScreenSection& section : screen.sections)
    for (const ScreenItem& item : section.items)
      if (item.control && item.usable && !item.outOfView && IsPartOfGame(item, options_.avoid) &&
          item.text.find(words) != item.text.npos)
        offered.push_back(&item);
  if (offered.empty()) {
    askedFor_.clear();
    return false;
  }
  // Presses go round the controls: with 3 offered and 4 presses made, the one at index 1 is next.
  // The count runs on over rounds, so a repeated round may take another choice.
  const ScreenItem& chosen = *offered[presses_ % offered.size()];
  if (style_ == PlayStyle::Automatic && !NeedsHandInAuto(chosen)) return false;
  ++presses_;
  return chosen.Press().empty();
}

bool MachinePlayer::BeginAutoSpin(int spins) {
  autoSpinsLeft_ += spins;
  machine_->MachineUI->OnAutoCountButtonClick(spins);
  return true;
}

bool MachinePlayer::PressSpinButton() {
  const BottomUI& bar = *machine_->MachineUI;
  // At most one button is pressed; the spin button comes first, and the stop button has its turn
  // if that one is hidden, disabled or refuses.
  for (const Ref<Button>& button : {bar.spinButton, bar.stopButton})
    if (button && button->object->IsActive() && button->interactable && engine::Press(button))
      return true;
  return false;
}

}  // namespace slots
