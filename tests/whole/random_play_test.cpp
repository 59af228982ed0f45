// The whole client against the practice operator. A player sets out from the lobby for a feature, a
// table or a machine, presses whatever there is while connections break, and finds his way back.
//
//   MINUTES=60 SEED=7 VERBOSE=1 BUILD=release ./test whole RandomPlay
//
// TRACE=1 tells every step, TRACE=2 the log too. BREAKS=40 breaks a connection at one step in 40,
// and LATENCY=800 delays the requests of each trip by up to 800 ms.
#include <fmt/format.h>

#include "app/data/game_code.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "engine/platform/device.h"
#include "environment.h"
#include "features/support/feature_app.h"
#include "monkey.h"
#include "net/network_controller_lobby.h"
#include "practice/ledger.h"
#include "practice/legacy/legacy_dealer.h"
#include "practice/platform/phone.h"
#include "practice/slots/named_rounds.h"
#include "practice/slots/slot_dealer.h"
#include "practice/slots/slot_endpoint.h"
#include "slots/host/slot_game_process.h"
#include "whole/footprint.h"

namespace client {
namespace {

struct TableWay {
  int gameCode;
  std::string_view tab, tile, channel;
};
constexpr TableWay kTableWays[] = {
    {GAME_CODE_POKER, "FyxCoin games", "Seven Poker", "Semi-pro"},
    {GAME_CODE_NEWPOKER, "FyxCoin games", "New Poker", "Semi-pro"},
    {GAME_CODE_BADUKI, "FyxCoin games", "Badugi", "Semi-pro"},
    {GAME_CODE_HOLDEM, "FyxCoin games", "Hold'em", "Semi-pro"},
    {GAME_CODE_BACCARAT, "Poker-chip games", "Baccarat", "Master from"},
    {GAME_CODE_BLACKJACK, "Poker-chip games", "Blackjack", "Master from"},
    {GAME_CODE_TAISAI, "Poker-chip games", "Taisai", "Master from"}};

constexpr int kFirstNumberedMachine = 1000;
constexpr double kPatience = 600;  // for the way home, through the longest feature

// What may come on top of the heap at the first arrival.
constexpr double kTemplateObjectKB = 1.2;  // with its components, assets and parsed definition
constexpr double kMachineKB = 25;          // the operator's description and game, and preferences
constexpr double kTripKB = 0.4;            // the platform keeps the handler of each web page
constexpr double kSlackKB = 2500;          // pools, the lobby's views, and lists at their longest

class Wanderer {
 public:
  explicit Wanderer(unsigned seed) : run_(AppOptions{.seed = seed}), random_(seed) {
    practice::SlotEndpoint::Current();
    practice::Phone::Current();
    practice::SlotDealer::Current().random.seed(seed);
    practice::LegacyDealer::Current().random.seed(seed);
    app_.SetLocale("en");
    if (tracesLog_)
      app_->OnLog.Add([](LogLevel, const std::string& line) {
        fmt::print("{:7.2f}   {}\n", Clock::Real(), line);
      });
    app_->OnProblem.Add([this](LogLevel level, const std::string& line) {
      if (level != LogLevel::Error) return;
      // The client logs every refused entry as an error. These refusals are right: a channel that
      // doesn't fit the balance, and a room code that was typed at random.
      for (const char* refusal :
           {"[ErrorCode_OverMoney]", "[ErrorCode_NotEnoughMoney]", "[ErrorCode_NotFoundRoom]"})
        if (app_.TookError(refusal)) return;
      ADD_FAILURE() << line << "\n" << Trail();
    });
    run_.Start();
  }

  // In rounds: each has every table, machines of both generations and the lobby, in any order.
  void Play(double seconds) {
    if (!GoHome()) return;
    atStart_ = Footprint::Of(run_);
    std::vector<std::function<void()>> trips;
    for (double end = Clock::Real() + seconds; Clock::Real() < end; trips.pop_back()) {
      if (trips.empty()) trips = Round();
      if (latency_ > 0) run_.op.latency = (random_() % latency_) / 1000.;
      trips.back()();
      if (!GoHome()) return;
      CheckAtHome();
    }
  }

  void Report() const {
    for (const auto& [place, seconds] : timeAt_)
      fmt::print("time in {}: {:.0f} s\n", place, seconds);
    fmt::print("{} presses, {} broken connections, {} returns, {} machines\n", presses_, breaks_,
               returns_, machines_.size());
  }
  size_t PlacesSeen() const { return timeAt_.size(); }

 private:
  std::vector<std::function<void()>> Round() {
    std::vector<std::function<void()>> trips;
    for (const TableWay& way : kTableWays) trips.push_back([this, &way] { VisitTable(way); });
    for (int i = 0; i < 3; ++i) {
      trips.push_back([this] { VisitMachine(true); });
      trips.push_back([this] { VisitMachine(false); });
      trips.push_back([this] { Roam(); });
    }
    std::ranges::shuffle(trips, random_);
    return trips;
  }

  void VisitTable(const TableWay& way) {
    Press(way.tab, 3);
    for (std::string_view direction : {"left 3", "right", "right", "right"})
      if (!Offers(way.tile)) Do(fmt::format("scroll Games {}", direction), 2);
    if (Press(way.tile, 5) && Press(way.channel, 8)) Roam();
  }

  void VisitMachine(bool isNumbered) {
    Press("Slots", 3);
    std::string poster =
        isNumbered ? std::to_string(AnyOf(practice::SlotDealer::Current().Machines()).first)
                   : AnyOf(practice::LegacyDealer::Current().Machines()).second.poster.SlotName;
    Press(poster, 10);
    if (LocatorHelper::IsLobby()) Press(poster, 10);  // the first press has downloaded it
    Roam();
  }

  void Roam() {
    for (double end = Clock::Real() + 30 + random_() % 60; Clock::Real() < end;) {
      if (OneIn(stepsPerBreak_))
        BreakConnection();
      else if (OneIn(60))
        Back();
      else if (LocatorHelper::IsInGameSlot() && OneIn(5))
        Spin();
      else
        UseAny(OneIn(30));
      Pass(0.05 + 0.1 * (random_() % 10));
    }
  }

  void Spin() {
    auto& rounds = practice::NamedRounds::Current();
    if (const auto& names = rounds.Offered(); !names.empty() && !rounds.HasRequests() && OneIn(2))
      Do("deal " + AnyOf(names), 0);
    Press("Spin", 0);
  }

  void BreakConnection() {
    ++breaks_;
    if (!OneIn(3))
      return Do(run_.op.game.Sessions().empty() || OneIn(3) ? "drop lobby" : "drop game", 0);
    Note("the network is gone");
    Reachability before = std::exchange(Device::Current().reachability, Reachability::NotReachable);
    Pass(1 + random_() % 40);
    Device::Current().reachability = before;
    Note("the network is back");
  }

  // The player never quits, and leaves a game only now and then.
  void UseAny(bool mayLeave) {
    auto used = UseAnyControl(random_, [&](const ScreenSection&, const ScreenItem& item) {
      return item.name != "btnEnd" && (mayLeave || (item.text != "Home" && item.text != "Leave"));
    });
    if (!used) return;
    ++presses_;
    Note("use " + *used);
  }

  bool IsHome() const {
    return run_.IsIn("Scene_Lobby") && LocatorHelper::IsMainLobby() && LocatorHelper::IsLobby() &&
           Managers::LobbyNetwork().IsLSConnected() && Managers::Popup().PopupList.empty() &&
           Offers("Poker-chip games");
  }

  // By the doors where there are any, else by trying. A player who doesn't arrive is at a dead end.
  bool GoHome() {
    Note("going home");
    int quiet = 0;
    for (double end = Clock::Real() + kPatience; quiet < 8; Pass(1)) {
      quiet = IsHome() ? quiet + 1 : 0;
      if (quiet > 0) continue;
      if (Clock::Real() >= end) {
        ADD_FAILURE() << "a dead end in " << Place() << "\n" << Trail() << app_.ScreenInWords();
        return false;
      }
      if (Press("guest", 5) || Press("Connect again", 5)) continue;
      if (app_.Shows("rubbed off")) Do("drag Card over", 1);  // presses don't clear a scratch card
      bool isInRound = LocatorHelper::IsInGameSlot() && SlotGameProcess::Instance().IsPlaying();
      if (!isInRound && !OneIn(3) && Press("Home", 1)) continue;
      bool isAtTable = LocatorHelper::IsInGame() && !LocatorHelper::IsInGameSlot();
      if (isAtTable && Managers::Popup().PopupList.empty()) {
        if (app_.Shows("leaving") && !OneIn(30)) continue;
        if (Press("Leave", 3)) continue;
        // If the menu doesn't help for long, a panel may cover it: then try other things too.
        bool isLate = end - Clock::Real() < kPatience / 2;
        if (!(isLate && OneIn(2)) && Press("Menu", 0)) continue;
      }
      if (OneIn(2) && (Press("Close", 0) || Press("Back", 0))) continue;
      OneIn(3) ? Back() : UseAny(true);
    }
    return true;
  }

  void CheckAtHome() {
    ++returns_;
    EXPECT_EQ(practice::BalanceDifferences(), "") << Trail();
    Refill();
    Press("Slots", 3);
    CheckMemory();
  }

  // The lobby builds its views as they are asked for, pools grow to their greatest need, and the
  // application's templates stay once they are built. All of that has an end, while a leak passes
  // these bounds as the returns add up. memory_test.cpp notices a small one sooner.
  void CheckMemory() {
    World& world = World::Current();
    auto [inScenes, persistent, templates, heap] = Footprint::Of(run_);
    if (traces_)
      fmt::print(
          "HOME {:.0f} s: {} objects in scenes, {} persistent, {} in templates; {} KB; {} "
          "machines\n",
          Clock::Real(), inScenes, persistent, templates, heap, machines_.size());
    EXPECT_EQ(world.ObjectCount(), inScenes + persistent + templates)
        << "objects outside of any scene";
    EXPECT_EQ(world.Scenes().size(), 1u);
    EXPECT_LT(inScenes, Footprint::kLobbyObjects) << Trail();
    EXPECT_LT(persistent, Footprint::kPersistentObjects) << Trail();
    EXPECT_LT(templates, Footprint::kTemplateObjects) << Trail();
    EXPECT_LT(heap, atStart_.heapKB + kSlackKB +
                        kTemplateObjectKB * (static_cast<double>(templates) - atStart_.templates) +
                        kMachineKB * machines_.size() + kTripKB * returns_)
        << Trail();
  }

  // So that the same channels stay open to him.
  void Refill() {
    auto& account = run_.op.Player(MyInfo::Instance().PID()).account;
    auto fresh = practice::NewPlayer("").account;
    MyInfo::Instance().SetMoney(account.money = fresh.money);
    MyInfo::Instance().SetCoin(account.coin = fresh.coin);
  }

  // --- single steps

  template <class Range>
  const typename Range::value_type& AnyOf(const Range& range) {
    return *std::next(range.begin(), static_cast<ptrdiff_t>(random_() % range.size()));
  }
  bool OneIn(unsigned cases) { return random_() % cases == 0; }
  static bool Offers(std::string_view name) {
    ScreenText screen = ScreenText::Read();
    const ScreenItem* item = screen.Find(name);
    return item && item->usable;
  }
  bool Press(std::string_view name, double thenWait) {
    std::optional<ScreenItem> item = ScreenText::Reach(name);
    if (!item || !item->usable || !item->Press().empty()) return false;
    ++presses_;
    Note("press " + item->text);
    Pass(thenWait);
    return true;
  }
  void Back() { Do("back", 0); }
  void Do(const std::string& line, double thenWait) {
    Note(line);
    if (std::string failure = app_.Try(line); !failure.empty()) Note(failure);
    Pass(thenWait);
  }
  void Pass(double seconds) {
    app_.Run(seconds);
    if (LocatorHelper::IsInGameSlot()) machines_.insert(SlotGameProcess::Instance().GameID());
    timeAt_[Place()] += Clock::Real() - std::exchange(booked_, Clock::Real());
  }

  std::string Place() const {
    if (run_.IsIn("Scene_Lobby") && LocatorHelper::IsLobby())
      return Managers::Popup().PopupList.empty() ? "the lobby" : "the lobby's popups";
    if (Scenes::Current().IsLoaded("Scene_MoveScene") || !LocatorHelper::IsInGame())
      return "sign-in and changes of scene";
    if (LocatorHelper::IsInGameSlot())
      return SlotGameProcess::Instance().GameID() >= kFirstNumberedMachine ? "numbered machines"
                                                                           : "older machines";
    auto way =
        std::ranges::find(kTableWays, LocatorHelper::GetLocationGameCode(), &TableWay::gameCode);
    return std::string(way == std::end(kTableWays) ? "an unknown table" : way->tile);
  }

  void Note(const std::string& step) {
    trail_.push_back(fmt::format("{:7.1f} {}: {}\n", Clock::Real(), Place(), step));
    if (traces_) fmt::print("{}", trail_.back());
    if (trail_.size() > 15) trail_.pop_front();
  }
  std::string Trail() const { return std::accumulate(trail_.begin(), trail_.end(), std::string()); }

  std::deque<std::string> trail_;  // outlives the run, whose end may log
  StartApp run_;
  TestApp& app_ = run_.app;
  std::mt19937 random_;
  const bool traces_ = EnvironmentNumber("TRACE").has_value();
  const bool tracesLog_ = EnvironmentNumber("TRACE") == 2u;
  const unsigned stepsPerBreak_ = EnvironmentNumber("BREAKS").value_or(200);
  const unsigned latency_ = EnvironmentNumber("LATENCY").value_or(0);
  std::map<std::string, double> timeAt_;
  double booked_ = 0;
  std::set<int> machines_;  // that he has opened
  Footprint atStart_;
  int presses_ = 0, breaks_ = 0, returns_ = 0;
};

TEST(WholeClient, RandomPlayLeavesNoErrorNoDeadEndAndNoGarbage) {
  Wanderer player(EnvironmentNumber("SEED").value_or(1));
  player.Play(60. * EnvironmentNumber("MINUTES").value_or(10));
  player.Report();
  EXPECT_GE(player.PlacesSeen(), 5u);
}

}  // namespace
}  // namespace client
