// Whatever happens, whenever it happens, the player has a way on and his money. Each run plays a
// script of .ci up to a line; there one mishap happens, and a player takes over who only wants to
// get on: back to the lobby, and into a game once more.
//
//   ./test whole EveryStep                                  a sample
//   SEED=0 BUILD=release ./test whole EveryStep             every line of every script, once
//   MISHAP="poker.txt:43 lobby drops" ./test whole EveryStep    one run again; TRACE=1 tells more
//
// The seed deals the mishaps out to the lines: as many seeds as there are mishaps are all there is.
#include <fmt/format.h>

#include "app/hub/my_info.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/popup.h"
#include "engine/platform/device.h"
#include "environment.h"
#include "monkey.h"
#include "net/network_controller_lobby.h"
#include "practice/ledger.h"
#include "practice/platform/phone.h"
#include "practice/slots/slot_endpoint.h"
#include "practice/tables/table.h"
#include "protocol/Kavrin/Lobby/Maintenance_Ntf.h"
#include "protocol/Kavrin/Lobby/ServerNotice_Ntf.h"
#include "slots/host/slot_game_process.h"
#include "whole/footprint.h"

namespace client {
namespace {

struct Script {
  std::string name;
  std::vector<std::string> lines;
};

// Those that begin in another scene have no lobby to come back to.
const std::vector<Script>& Scripts() {
  static const std::vector<Script> scripts = [] {
    std::vector<Script> read;
    for (const auto& file : std::filesystem::directory_iterator(".ci")) {
      if (file.path().extension() != ".txt") continue;
      Script script{file.path().filename()};
      std::ifstream stream(file.path());
      for (std::string line; std::getline(stream, line);) script.lines.push_back(line);
      if (script.lines.front().find("--scene") == std::string::npos) read.push_back(script);
    }
    std::ranges::sort(read, {}, &Script::name);
    return read;
  }();
  return scripts;
}

bool IsCommand(std::string_view line) { return !line.empty() && !line.starts_with('#'); }

struct Place {
  const Script* script;
  size_t line;
};

// --- what may happen

class Playthrough;
struct Incident {
  std::string_view name;
  void (*happen)(Playthrough&);
  std::vector<std::string_view> explains = {};  // parts of the error lines that it brings about
  // Afterwards:
  bool misinforms = false;  // the client may believe what is wrong, until the next login
  bool endsPlay = false;    // no game admits the player

  friend void PrintTo(const Incident& mishap, std::ostream* out) { *out << mishap.name; }
};

std::string NameOf(Place place, const Incident& mishap) {
  return fmt::format("{}:{} {}", place.script->name, place.line + 1, mishap.name);
}

class Playthrough {
 public:
  Playthrough(Place place, const Incident& mishap)
      : script_(*place.script), mishap_(mishap), last_(place.line) {}

  // The first fault, and what led to it; empty: none.
  std::string Play() {
    std::filesystem::remove_all(folder_);
    Start();
    for (size_t line = 0; line <= last_ && fault_.empty(); ++line) {
      if (!IsCommand(script_.lines[line])) continue;
      if (line == last_) app_->op.latency = 0.3;  // what the line asks for is still on its way
      std::string failure = Do(script_.lines[line]);
      if (line == last_) break;
      if (!failure.empty()) Fail(fmt::format("before it, line {} fails: {}", line + 1, failure));
      Pass(0.2);
    }
    if (fault_.empty()) {
      Note(std::string(mishap_.name));
      mishap_.happen(*this);
    }
    if (fault_.empty()) GetHome();
    if (fault_.empty() && mishap_.misinforms) Do("drop lobby"), GetHome();
    if (fault_.empty()) CheckAtHome();
    if (fault_.empty() && !mishap_.endsPlay) EnterAGame();
    app_.reset();
    return fault_.empty() ? "" : fault_ + "\n" + trail_;
  }

  // --- for the mishaps
  std::string Do(const std::string& line) {
    Note(line);
    if (line == "restart") return Start(), "";
    std::string failure = app_->app.Try(line);
    CheckErrors();
    return failure;
  }
  void Pass(double seconds) {
    app_->app.Run(seconds);
    CheckErrors();
  }
  void Push(const IRuxMsg& notice) { app_->op.lobby.Push(notice); }
  practice::Player& Me() { return app_->op.Player(MyInfo::Instance().PID()); }
  // The script goes on for a moment, so that something is asked for.
  void GoOnUntil(const std::function<bool()>& happened) {
    for (size_t line = last_ + 1; line < script_.lines.size() && !happened(); ++line)
      if (const std::string& next = script_.lines[line]; IsCommand(next) && next != "restart") {
        if (!Do(next).empty()) return;
        Pass(0.1);
      }
  }
  void PressAgain() {
    for (size_t line = last_ + 1; line-- > 0;)
      if (std::string_view text = script_.lines[line]; text.starts_with("press ")) {
        std::optional<ScreenItem> item = ScreenText::Reach(text.substr(6));
        if (item && item->usable) item->Press();
        return;
      }
  }

 private:
  void Start() {
    if (app_) app_->app->Quit();
    app_.reset();
    app_ = std::make_unique<StartApp>(folder_);
    practice::SlotEndpoint::Current();
    practice::Phone::Current();
    practice::KeepBalancesBetweenRuns();
    app_->app.SetLocale("en");
    if (traces_)
      app_->app->OnLog.Add([](LogLevel, const std::string& line) {
        fmt::print("{:7.1f}   {}\n", Clock::Real(), line);
      });
    app_->op.OnHandled.Add([this](const practice::Session& client, const IRuxMsg& request) {
      CheckCost(client, request);
      if (traces_) fmt::print("{:7.1f} got {}\n", Clock::Real(), request.GetMessageName());
    });
    paid_.clear();
    app_->Start();
  }

  // Nothing is paid for twice by a request that was sent again before its answer.
  void CheckCost(const practice::Session& client, const IRuxMsg& request) {
    if (&client.server != &app_->op.lobby) return;  // at a table, each press is a bet
    const auto& account = client.player->account;
    int64_t worth = account.money + account.coin + account.crystal;
    int64_t before = std::exchange(worth_, worth);
    if (worth >= before) return;
    std::string name(request.GetMessageName());
    double now = Clock::Real();
    if (auto last = paid_.find(name); last != paid_.end() && now - last->second < 0.3)
      Fail(fmt::format("{} was paid for twice", name));
    paid_[name] = now;
  }

  void CheckErrors() {
    for (const std::string& error : std::vector(app_->app.Errors())) {
      app_->app.TookError(error);
      auto isPartOfIt = [&](std::string_view part) { return error.find(part) != error.npos; };
      if (std::ranges::none_of(mishap_.explains, isPartOfIt)) Fail("an error was logged: " + error);
    }
  }

  // --- the way on

  bool IsHome() const {
    return app_->IsIn("Scene_Lobby") && LocatorHelper::IsMainLobby() && LocatorHelper::IsLobby() &&
           Managers::LobbyNetwork().IsLSConnected() && Managers::Popup().PopupList.empty() &&
           CanPress("Poker-chip games");
  }

  // He presses what leads on. Where nothing does, he plays on: a feature wants to be played to its
  // end.
  void GetHome() {
    double usable = Clock::Real(), end = usable + kPatience;
    for (int quiet = 0, idle = 0; quiet < 4 && fault_.empty(); Pass(1)) {
      if (app_->app->IsQuitting()) {
        Note("the client has ended, and is started again");
        Start();
        usable = Clock::Real(), end = usable + kPatience;
      }
      quiet = IsHome() ? quiet + 1 : 0;
      if (quiet > 0) continue;
      double now = Clock::Real();
      if (!UsableControls().empty()) usable = now;
      if (now - usable > kMostIdle) return Fail("nothing can be pressed for 35 s");
      if (now > end) return Fail("there is no way back to the lobby");
      bool isInMachine = LocatorHelper::IsInGameSlot();
      bool isAtTable = LocatorHelper::IsInGame() && !isInMachine;
      // An OK that does nothing now and then gives way to a Close.
      if (random_() % 4 > 0 && PressAny({"Connect again", "OK", "Play as a guest"})) continue;
      if (isInMachine && SlotGameProcess::Instance().IsPlaying())
        PlayOn();
      else if (isAtTable && app_->app.Shows("leaving"))
        continue;
      else if (!PressAny({"Home", "Leave", "Menu", "Close", "Close the page", "Decline", "Cancel",
                          "Back"}))
        LocatorHelper::IsInGame() || ++idle % 15 == 0 ? PlayOn() : (void)Do("back");
    }
  }
  void PlayOn() {
    auto used = UseAnyControl(random_, [](const ScreenSection&, const ScreenItem& item) {
      return item.name != "btnEnd";
    });
    if (used) Note("use " + *used);
  }

  void CheckAtHome() {
    app_->app.Until([] { return practice::BalanceDifferences().empty(); }, 5);
    if (std::string differences = practice::BalanceDifferences(); !differences.empty())
      return Fail(differences);
    Footprint now = Footprint::Of(*app_);
    if (World::Current().ObjectCount() != now.inScenes + now.persistent + now.templates)
      Fail("objects are left outside of any scene");
    if (now.inScenes > Footprint::kLobbyObjects || now.persistent > Footprint::kPersistentObjects)
      Fail(fmt::format("{} objects in the lobby, {} persistent", now.inScenes, now.persistent));
  }

  void EnterAGame() {
    using Lines = std::vector<std::string>;
    app_->op.latency = 0;
    for (const std::string& line :
         last_ % 2 ? Lines{"press Slots", "wait 3", "press 1068"}
                   : Lines{"press Poker-chip games", "wait 3", "scroll Games left 3",
                           "press Baccarat Classic", "wait 5", "press Master from"})
      if (std::string failure = Do(line); !failure.empty()) return Fail("no game: " + failure);
    Pass(10);
    if (last_ % 2 && LocatorHelper::IsLobby()) Do("press 1068");  // the first press downloads it
    if (!app_->app.Until([] { return LocatorHelper::IsInGame(); }, 60)) Fail("he enters no game");
  }

  // --- single steps

  static bool CanPress(std::string_view name) {
    ScreenText screen = ScreenText::Read();
    const ScreenItem* item = screen.Find(name);
    return item && item->usable;
  }
  // The first of them that there is.
  bool PressAny(std::initializer_list<std::string_view> names) {
    std::vector<ScreenItem> controls = UsableControls();
    for (std::string_view name : names)
      for (const ScreenItem& item : controls)
        if (item.text == name && item.Press().empty()) {
          Note("press " + item.text);
          return true;
        }
    return false;
  }
  void Fail(const std::string& fault) {
    if (!fault_.empty()) return;
    fault_ = fault;
    trail_ += app_->app.ScreenInWords();
  }
  void Note(const std::string& step) {
    std::string line = fmt::format("{:7.1f} {}\n", Clock::Real(), step);
    if (traces_) fmt::print("{}", line);
    trail_ += line;
  }

  static constexpr double kMostIdle = 35, kPatience = 600;
  const Script& script_;
  const Incident& mishap_;
  size_t last_;  // the line at which it happens
  std::string folder_ = testing::TempDir() + "every_step", fault_, trail_;
  std::mt19937 random_;
  const bool traces_ = EnvironmentNumber("TRACE").has_value();
  std::map<std::string, double> paid_;  // when a request last cost money, by its name
  int64_t worth_ = 0;
  std::unique_ptr<StartApp> app_;
};

void LoseNetwork(Playthrough& run, double seconds, Reachability after) {
  Device::Current().reachability = Reachability::NotReachable;
  run.Pass(seconds);
  Device::Current().reachability = after;
}
void Sleep(Playthrough& run, double seconds) {
  App& app = App::Current();
  app.OnFocus.Raise(false);
  app.OnPause.Raise(true);
  run.Pass(0.1);
  if (seconds > 60) run.Do("drop lobby"), run.Do("drop game");  // nobody has answered the servers
  app.Step(seconds);
  app.OnPause.Raise(false);
  app.OnFocus.Raise(true);
}
void Notice(Playthrough& run, int kind, int disconnected) {
  Kavrin::Lobby::ServerNotice_Ntf notice;
  notice.Kind = kind;
  notice.disconnected = disconnected;
  run.Push(notice);
}
void Maintain(Playthrough& run, int step) {
  Kavrin::Lobby::Maintenance_Ntf notice;
  notice.info.step = step;
  notice.info.remainTime = 300;
  run.Push(notice);
}
void Tell(Playthrough& run, std::string_view situation) {
  auto found =
      std::ranges::find(practice::LobbySituations(), situation, &practice::LobbySituation::name);
  run.Push(*found->happenTo(run.Me(), true));
}
// The next request of the script meets it.
void Spoil(Playthrough& run, const std::string& how) {
  run.Do(how);
  run.GoOnUntil([] { return !practice::Operator::Current().nextMishap; });
  practice::Operator::Current().nextMishap.reset();
  run.Pass(16);  // until the client has given up waiting
}

void GoToTable(Playthrough& run) {
  run.GoOnUntil([] { return !practice::Operator::Current().game.Sessions().empty(); });
}

const Incident kMishaps[] = {
    {"lobby drops", [](Playthrough& run) { run.Do("drop lobby"); }},
    {"game drops", [](Playthrough& run) { GoToTable(run), run.Do("drop game"); }},
    {"both drop",
     [](Playthrough& run) { GoToTable(run), run.Do("drop lobby"), run.Do("drop game"); }},
    {"no network for 3 s",
     [](Playthrough& run) { LoseNetwork(run, 3, Device::Current().reachability); }},
    {"no network for 40 s",
     [](Playthrough& run) { LoseNetwork(run, 40, Device::Current().reachability); }},
    {"the network changes",
     [](Playthrough&) { Device::Current().reachability = Reachability::ReachableViaCarrier; }},
    {"paused for 3 s", [](Playthrough& run) { Sleep(run, 3); }},
    // A request that was under way gets no answer in time.
    {"paused for 90 s", [](Playthrough& run) { Sleep(run, 90); }, {"timed out"}},
    {"paused for a day", [](Playthrough& run) { Sleep(run, 86400); }, {"timed out"}},
    {"a notice for the log", [](Playthrough& run) { Notice(run, 0, 0); }},
    {"a notice", [](Playthrough& run) { Notice(run, 1, 0); }},
    {"a notice that disconnects", [](Playthrough& run) { Notice(run, 1, 1); }},
    {"an unknown notice that disconnects", [](Playthrough& run) { Notice(run, 5, 1); }},
    {"signed in elsewhere",
     [](Playthrough& run) { Notice(run, 1000, 1), run.Pass(0.1), run.Do("drop lobby"); }},
    {"maintenance soon", [](Playthrough& run) { Maintain(run, 1); }},
    {"maintenance sooner", [](Playthrough& run) { Maintain(run, 2); }},
    {"maintenance closes the games", [](Playthrough& run) { Maintain(run, 3); }},
    {"maintenance begins", [](Playthrough& run) { Maintain(run, 4); }},
    {"invitation", [](Playthrough& run) { Tell(run, "invitation"); }},
    {"level-up", [](Playthrough& run) { Tell(run, "level-up"); }},
    {"warned", [](Playthrough& run) { run.Do("account warned"); }},
    {"restricted", [](Playthrough& run) { run.Do("account restricted"); }},
    {"kicked", [](Playthrough& run) { run.Do("account kicked"); }},
    {"protected", [](Playthrough& run) { run.Do("account protected"); }},
    {.name = "too many losses",
     .happen = [](Playthrough& run) { run.Do("account lost"); },
     .endsPlay = true},
    {"bank", [](Playthrough& run) { run.Do("account bank"); }},
    {"excess", [](Playthrough& run) { run.Do("account excess"); }},
    {"midnight", [](Playthrough& run) { run.Do("later midnight"), run.Pass(5); }},
    {"back", [](Playthrough& run) { run.Do("back"); }},
    {"the same press again", [](Playthrough& run) { run.PressAgain(); }},
    {"refused",
     [](Playthrough& run) { Spoil(run, "refuse any 1"); },
     {"LobbyEnterGameCanceledException : [1]"}},
    {.name = "answered without data",
     .happen = [](Playthrough& run) { Spoil(run, "empty any"); },
     .explains = {"GameServiceDisplayInfo is none", "no daily mission of the game 0"},
     .misinforms = true},
    {"not answered",
     [](Playthrough& run) { Spoil(run, "silence any"); },
     {"timed out", "TimeoutException", "has not come"}},
};

struct EveryStep : testing::TestWithParam<Incident> {};

TEST_P(EveryStep, LeavesAWayOn) {
  const Incident& mishap = GetParam();
  const size_t own = std::ranges::find(kMishaps, mishap.name, &Incident::name) - kMishaps;
  const char* only = std::getenv("MISHAP");
  const std::optional<unsigned> seed = EnvironmentNumber("SEED");
  std::vector<Place> places;
  size_t number = seed.value_or(0);
  for (const Script& script : Scripts())
    for (size_t line = 0; line < script.lines.size(); ++line) {
      if (!IsCommand(script.lines[line])) continue;
      Place place{&script, line};
      if (only ? NameOf(place, mishap) == only : ++number % std::size(kMishaps) == own)
        places.push_back(place);
    }
  if (!only && !seed) {
    std::erase_if(places, [](Place place) { return place.line > 30; });  // a short way
    places = {places[own * 7 % places.size()]};
  }
  if (places.empty()) GTEST_SKIP() << "another mishap is played";
  for (Place place : places) {
    std::string name = NameOf(place, mishap);
    fmt::print("{}\n", name);  // in case that it ends the program
    std::fflush(stdout);
    if (std::string fault = Playthrough(place, mishap).Play(); !fault.empty())
      ADD_FAILURE() << "FAULT " << name << ": " << fault;
  }
}

INSTANTIATE_TEST_SUITE_P(Mishaps, EveryStep, testing::ValuesIn(kMishaps), [](const auto& test) {
  std::string name(test.param.name);
  std::ranges::replace_if(name, [](char c) { return !std::isalnum(c); }, '_');
  return name;
});

}  // namespace
}  // namespace client
