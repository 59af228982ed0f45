/*
 * Plays a slot machine by pressing the controls found on the screen, and compares what it shows
 * with what the practice operator dealt and booked. Enter has to come first: it downloads the
 * machine once and waits for the loading screen to fade. Play then orders a round, presses spin
 * and leaves the frames to PlayUntil, which also presses the answers. The operator's open round is
 * the measure of progress: once it is gone, the screen must settle and both balances must agree.
 */
#include "slots/legacy/support/legacy_player.h"

#include "app/data/game_code.h"
#include "app/hub/data.h"
#include "app/popups/loading.h"
#include "environment.h"
#include "practice/slots/named_rounds.h"
#include "slots/host/slot_game_process.h"
#include "slots/legacy/components/buttons/choices.h"
#include "slots/legacy/features/cells.h"
#include "slots/legacy/host/slot_game_scene_hd.h"
#include "slots/legacy/hub/casino_controller.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/loading_screen.h"
#include "slots/legacy/records/parser.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/classic/respin.h"
#include "slots/legacy/themes/classic/up_down.h"
#include "slots/legacy/themes/vud_evori/game.h"
#include "slots/machine_visit.h"

namespace client::legacy {

namespace {
constexpr double kLongestRound = 600;  // seconds
SlotGameProcess& Process() { return SlotGameProcess::Instance(); }

// The designs have no music of their own.
void GiveMusic() {
  // Enter calls this in each frame of loading, so the hub may not exist yet, and a clip that is
  // already there is kept. IsMusicRight compares the names given here.
  const auto hub = SlotGameController::Instance();
  if (!hub) return;
  auto give = [](const Ref<AudioSource>& holder, const char* name) {
    if (holder && !holder->clip) (holder->clip = MakeAsset<AudioClip>(name))->length = 100;
  };
  give(hub->sound->audioMainBgmSource, "Main");
  give(hub->sound->audioFreeBgmSource, "Free");
}

// Whatever came before, the music of their game is heard while the reels turn.
bool IsMusicRight() {
  // There is something to check only while isGameBreak() holds outside a bonus game.
  const auto hub = SlotGameController::Instance();
  if (!hub || !hub->isGameBreak() || hub->IsBonusGame) return true;
  const AudioSource& music = *hub->sound->audioBgmSource;
  return hub->sound->IsBgmStaying() && !music.mute && music.volume > 0 &&
         music.clip->name == (hub->IsFreeGame ? "Free" : "Main");
}
}  // namespace

// The class declares app before account_, so app is built first and its lobby session can be read
// here. There must be at least one session.
LegacyPlayer::LegacyPlayer(int id)
    : id_(id), account_(*app.op.lobby.Sessions().begin()->second->player) {}

const practice::LegacyMachine& LegacyPlayer::Machine() const {
  return *practice::LegacyDealer::Current().Find(id_);
}
practice::LegacyDealer::OpenRound* LegacyPlayer::Round() const {
  return practice::LegacyDealer::Current().Round(account_, id_);
}
int64_t LegacyPlayer::Balance() const {
  // A coin is 1000 bits: 2 coins and a coinFloat of 500 make 2500.
  return account_.account.coin * 1000 + account_.account.coinFloat;
}

bool LegacyPlayer::Fail(std::string_view what) {
  // This failure doesn't end the test by itself. The answer is false in every case, so that a
  // caller can report and give up in one return.
  ADD_FAILURE() << "machine " << id_ << ", round \"" << round_ << "\", left " << timesLeft
                << " times: " << what << "\n"
                << app.ScreenInWords();
  return false;
}

// --- coming and going

bool LegacyPlayer::Download() {
  if (!DownloadMachine(app, id_)) return Fail("the download fails");
  Managers::Data().SlotGame().SetSlotGameListInfo(
      {practice::LegacyDealer::Current().Machines().at(id_).poster});
  app.GoTo(GAME_CODE_SLOT);
  return true;
}

bool LegacyPlayer::Enter() {
  // The flag is set before the download is tried, so a second Enter goes straight to loading.
  if (!std::exchange(isDownloaded_, true) && !Download()) return false;
  Process().SetSlotGameStart(id_, isUpright, Kavrin::Lobby::SLOT_DISPLAY_AREA::ALL, 1,
                             "Lobby_Slot");
  // The expected error is taken out before the errors are looked at, or it would end the wait. It
  // is forgiven once; the same error later fails the entry.
  auto isShown = [&] {
    if (whileLoading) whileLoading();
    GiveMusic();
    if (!loadingError.empty() && app.TookError(loadingError)) loadingError.clear();
    Ref<SlotGameLoading> loading = FindInScene<SlotGameLoading>();
    return !app.Errors().empty() || (loading && !loading->fadePanel->IsActive());
  };
  if (!app.Until(isShown, 60)) return Fail("the machine is not loaded");
  return app.Errors().empty() || Fail("an error is logged: " + app.Errors().front());
}

bool LegacyPlayer::Leave() { return LeaveMachine(app) || Fail("the machine can't be left"); }

// --- controls

bool LegacyPlayer::TryPress(std::string_view name) {
  // The first usable match decides, even if its press is refused. A new day is confirmed on the
  // way, yet the answer stays false, so a caller that keeps trying presses its control afterwards.
  const std::string prefixed = "Button_" + std::string(name);  // in the older designs
  const ScreenText screen = ScreenText::Read();
  for (const ScreenSection& section : screen.sections)
    for (const ScreenItem& item : section.items)
      if (item.usable && (item.text == name || item.name == name || item.name == prefixed))
        return item.Press().empty();
  if (screen.Shows("A new day")) ConfirmNewDay();
  return false;
}

bool LegacyPlayer::OpenAutoSpinList() {
  std::optional<ScreenItem> spin = ScreenText::Reach(Hub().machine ? "Button_Spin" : "Spin");
  if (!spin || !Hold(spin->control)) return Fail("the spin button can't be held");
  const Vec2 at = Pointer::Current().Event().position;
  Input::Current().TouchDown(at);  // the older designs look at the touches themselves
  app.Run(1);
  Pointer::Current().Up();
  Input::Current().TouchUp(at);
  app.Run(0.5);
  return true;
}

// --- rounds

bool LegacyPlayer::IsIdle() const {
  // The end of the round is not enough: auto spin or a reserved spin would start another by
  // itself.
  return !Round() && Hub().isMainReady() && !Hub().button->IsAutoSpin() && !Hub().reserveSpin;
}

bool LegacyPlayer::PlayUntil(const std::function<bool()>& condition) {
  // The condition is tested before the first frame, and ahead of the time limit. Answers are tried
  // once in 30 frames, but not while the countdown is to decide; one that is not on the screen is
  // passed over.
  for (double start = Clock::Real(); app.Errors().empty(); app.Step()) {
    if (condition()) return true;
    if (Clock::Real() - start > kLongestRound) return Fail("it has no end");
    if (!IsMusicRight()) return Fail("the reels turn without the music of their game");
    if (Clock::Frame() % 30 != 0) continue;
    if (isWatching) seen += app.ScreenInWords();
    if (isWaiting_) continue;
    for (const std::string& answer : answers) TryPress(answer);
  }
  return Fail("an error is logged: " + app.Errors().front());
}

bool LegacyPlayer::Begin(const std::string& round) {
  round_ = round;
  if (!practice::NamedRounds::Current().Request(round)) return Fail("it is not offered");
  return app.Until([this] { return TryPress("Spin"); }, 5) ||
         Fail("the spin button can't be pressed");
}

bool LegacyPlayer::PlayToStep(int step, const Bytes& data) {
  return PlayUntil([&] {
    return Hub().restoreData.restoreStep == step && Hub().restoreData.restoreData == data;
  });
}

bool LegacyPlayer::PlayAndExpectShown(const std::string& round,
                                      const std::vector<std::string>& texts) {
  // The caller must have set isWatching, or nothing is collected and each text counts as missing.
  // The screen is read once in 30 frames, so a text that shows more briefly can be missed.
  seen.clear();
  if (!Play(round) || !Play("lose")) return false;
  for (const std::string& text : texts) {
    EXPECT_NE(seen.find(text), seen.npos) << round << ": " << text;
    EXPECT_FALSE(app.Shows(text)) << round << ": " << text;
  }
  return true;
}

bool LegacyPlayer::PlayToEnd() {
  // Just after a press the round may not be open yet, and the machine would still pass for idle.
  app.Run(1);
  return PlayUntil([this] { return IsIdle(); });
}

bool LegacyPlayer::Play(const std::string& round, Style style) {
  round_ = round;
  timesLeft = 0;
  // Waiting is auto spin with the answers turned off in PlayUntil.
  isWaiting_ = style == Style::Waiting;
  if (isWaiting_) style = Style::Automatic;
  if (!round.empty() && !practice::NamedRounds::Current().Request(round))
    return Fail("it is not offered");
  // Moves the bet to the second one offered, so that a machine that comes back with the first is
  // noticed below.
  if (style == Style::Leaving) Hub().button->SetBetPerLine(OfferedBets().at(1));
  const int bet = Hub().money->betPerLine;
  if (style == Style::Automatic) {
    // A classic machine of the newer flow has no list: the long press itself starts it.
    const bool hasList = Hub().machine || !UseFunc(Flag::CLASSIC);
    if (!OpenAutoSpinList() || (hasList && !TryPress("Infinity")))
      return Fail("auto spin doesn't start");
  } else if (!app.Until([this] { return TryPress("Spin"); }, 5)) {
    return Fail("the spin button can't be pressed");
  }
  if (!PlayUntil([this] { return Round(); })) return false;

  // The round is gone once it closes, so its record is copied now, and its win in each check
  // below.
  const std::string record = Round()->mainRecord;
  int64_t won = 0;
  std::pair<size_t, std::string> kept;
  auto isOverOrNew = [&] {
    if (checksBonusWin) WatchBonusWin();
    if (!Round()) return true;
    won = Round()->progress.won;
    if (style == Style::Skipping && Clock::Frame() % 6 == 0 && !Hub().isMainReady())
      TryPress("Spin");
    // The pair changes when the operator keeps another spin or step, and the exchange lets each
    // change count once. After 16 departures the round is played to its end.
    std::pair now(Round()->spins, Round()->step);
    return style == Style::Leaving && timesLeft < 16 && std::exchange(kept, now) != now;
  };
  while (PlayUntil(isOverOrNew)) {
    if (!Round()) {
      // A skip may have ordered the next spin, and auto spin goes on to it.
      const bool goesOn = style == Style::Automatic || style == Style::Skipping;
      if (goesOn) EXPECT_TRUE(practice::NamedRounds::Current().Request("lose"));
      if (style == Style::Automatic && !app.Until([this] { return TryPress("AutoSpinStop"); }, 15))
        return Fail("auto spin can't be stopped");
      // Idle has to hold twice, a second apart, because a spin ordered earlier may start in
      // between. A loss that was requested but not used is then cleared, or the next Play would
      // get it.
      auto isIdle = [this] { return IsIdle(); };
      if (!PlayUntil(isIdle)) return false;
      app.Run(1);
      if (!PlayUntil(isIdle)) return false;
      practice::NamedRounds::Current().ClearRequests();
      if (Process().TotalBit() != Balance())
        return Fail(
            Format("the balance is {0}, and shown as {1}", Balance(), Process().TotalBit()));
      // Where another spin may have followed, the reels need not show this record any more, so it
      // is not compared.
      return goesOn || CheckOutcome(record, won);
    }
    ++timesLeft;
    winBeforeBonus_.reset();
    if (!Leave()) return false;
    if (!Round()) return Enter();  // it has ended while the lobby was loaded
    if (!Enter()) return false;
    if (Hub().money->betPerLine != bet) return Fail("it comes back with another bet");
  }
  return false;
}

// A restored game may have added some of its win before it is first seen; then the whole win
// counts, with or without the lines that come before it on the older flow.
void LegacyPlayer::WatchBonusWin() {
  // Play calls this at each check. The first frame of a bonus notes the win shown, and the first
  // one after it takes the note away, so a bonus is compared once. If 200 was shown and the bonus
  // pays 1500, then 1700 - 200 = 1500 fits. After a return the note is 0, and 1700 = 1500 + 200 of
  // the award fits too. A mismatch is reported but doesn't stop the round.
  const int64_t shown = Hub().money->WinPoint;
  if (Hub().IsBonusGame) {
    if (!winBeforeBonus_) winBeforeBonus_ = timesLeft > 0 ? 0 : shown;
  } else if (const auto before = std::exchange(winBeforeBonus_, std::nullopt)) {
    int64_t total = Hub().Result().BonusGameScore() * Hub().money->BetMoney();
    if (Hub().Result().IsWinJackpot() && FindInScene<BigWheelController>())  // which pays it
      total += WonJackpotAmount(Hub().Result().winJackpot, Hub().money->BetMoney());
    if (shown - *before != total && shown != total + Hub().Result().TotalAwardScore())
      Fail(Format("the bonus pays {0}, and has shown {1}", total, shown - *before));
  }
}

bool LegacyPlayer::CheckOutcome(const std::string& record, int64_t won) {
  Held<SlotInfoGameStart> dealt = SlotGameParser::ParseGameStartFromBase64(record, id_);
  if (timesLeft > 0 && !dealt->IsAnyWin()) return true;  // a lost spin is not shown again
  const ReelManager& reels = *Hub().reelManager->CurrentReelManager->GetComponent<ReelManager>();
  // The reels should show the dealt symbols with the attached ones laid over them. Wilds go first,
  // so an attached symbol in the same cell replaces them.
  Grid<int> attached = dealt->DisplaySymbolInfo;
  for (auto [cell, value] : EventsOf(dealt->WinReelInfo, SlotGameEvent::AttachWild))
    if (value == SlotGameEvent::EACH_WILD) attached[cell.reel][cell.line] = WildSymbol();
  for (auto [cell, value] : EventsOf(dealt->WinReelInfo, SlotGameEvent::AttachSymbol))
    attached[cell.reel][cell.line] = value;
  // Classic reels that are pulled or spun again have tests of their own.
  const bool movesOn = reels.classicUpDownReelManager ||
                       (dealt->IsWinBonus() && FindInScene<ClassicRespinBonusGameManager>());
  for (auto [reel, row] : VisibleCells(reels))
    if (!movesOn && reels.GetReelValue(reel, row) != attached.at(reel).at(row))
      return Fail(Format("reel {0} shows another symbol in row {1} than was dealt", reel, row));
  if (timesLeft > 0) return true;  // a restore shows only what is left to show
  return Hub().money->WinPoint == won ||
         Fail(Format("{0} is paid, and {1} shown as won", won, Hub().money->WinPoint));
}

void LegacyPlayer::PlayEveryRound(int id, Style style, const std::vector<std::string>& moreAnswers,
                                  bool checksBonusWin) {
  // The rounds share one visit, so each starts from what the last one left, and the first failure
  // ends the run.
  LegacyPlayer player(id);
  player.checksBonusWin = checksBonusWin;
  player.answers.insert(player.answers.end(), moreAnswers.begin(), moreAnswers.end());
  ASSERT_TRUE(player.Enter());
  for (const auto& [name, round] : player.Machine().rounds) ASSERT_TRUE(player.Play(name, style));
}

void LegacyPlayer::Soak(int id, const std::vector<std::string>& moreAnswers) {
  // Without SPINS there are 4 spins with the seed 20, the same in each run. With it the seed is
  // random unless SEED gives one, and the trace names it for a repeat.
  const std::optional<unsigned> wanted = EnvironmentNumber("SPINS");
  const unsigned spins = wanted.value_or(4);
  const unsigned seed = EnvironmentNumber("SEED").value_or(wanted ? std::random_device()() : 20);
  SCOPED_TRACE(Format("SEED={0}", seed));
  LegacyPlayer player(id);
  practice::LegacyDealer::Current().random.seed(seed);
  player.answers.insert(player.answers.end(), moreAnswers.begin(), moreAnswers.end());
  player.account_.account.coin += int64_t{spins} * 10'000;  // no run of losses ends the soak
  ASSERT_TRUE(player.Enter());
  // Features make their pools when they are first shown; that is no growth.
  if (wanted)
    for (const auto& [name, round] : player.Machine().rounds) ASSERT_TRUE(player.Play(name));

  // Of 10 spins, the first 5 count for one half and the rest for the other. The peak of the second
  // half may be a tenth higher: 2000 objects allow 2200.
  size_t mostObjects[2] = {};  // in each half of the run
  for (unsigned spin = 0; spin < spins; ++spin) {
    ASSERT_TRUE(player.Play({}, spin % 2 == 0 ? Style::ByHand : Style::Skipping))
        << "spin " << spin;
    size_t& most = mostObjects[spin >= spins / 2];
    most = std::max(most, World::Current().ObjectCount());
  }
  // Growth is judged only in a run with SPINS, since only there have the features been shown
  // beforehand.
  if (!wanted) return;
  EXPECT_LE(mostObjects[1], mostObjects[0] + mostObjects[0] / 10) << "objects pile up";
  std::cout << Format("machine {0}: {1} spins, {2} -> {3} objects\n", id, spins, mostObjects[0],
                      mostObjects[1]);
}

}  // namespace client::legacy
