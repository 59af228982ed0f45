// What a broken or hostile game server can send. The client survives it, and the player finds a way
// out of the table.
#include "app/popups/popup.h"
#include "engine/core/type.h"
#include "engine/ui/button.h"
#include "environment.h"
#include "protocol/Kavrin/Holdem/HoldemLeaveRoom_Req.h"
#include "protocol/Kavrin/Lobby/OnUserLobby_Ntf.h"
#include "protocol/Kavrin/MovingRoom_Req.h"
#include "protocol/Kavrin/QuickStart_Req.h"
#include "protocol/registry.h"
#include "tables/table_app.h"

namespace client {
namespace {

std::vector<const MessageClass*> MessagesOfTables() {
  std::vector<const MessageClass*> all;
  for (std::string_view family :
       {"Kavrin", "Kavrin::Baccarat", "Kavrin::BlackJack", "Kavrin::Taisai", "Kavrin::Holdem"})
    for (const MessageClass* message : MessagesOf(family))
      if (message->name.ends_with("_Ans") || message->name.ends_with("_Ntf"))
        all.push_back(message);
  return all;
}

class RandomValues {
 public:
  explicit RandomValues(unsigned seed) : random_(seed) {}

  size_t Below(size_t count) { return random_() % count; }

  Msg<IRuxMsg> Fill(const MessageClass& message) {
    Msg<IRuxMsg> made = message.create();
    Fill(message.fields(), made.get());
    return made;
  }

 private:
  void Fill(const Class& record, void* value) {
    record.EachField([&](const Field& field) {
      Fill(*field.type, static_cast<char*>(value) + field.offset, field.name);
    });
  }
  void Fill(const Type& type, void* value, std::string_view name) {
    switch (type.kind) {
      case Kind::Record: return Fill(type.record(), value);
      case Kind::Bool: *static_cast<bool*>(value) = Below(2); return;
      case Kind::String: *static_cast<std::string*>(value) = Text(); return;
      case Kind::Float:
        if (type.size == sizeof(float))
          *static_cast<float*>(value) = static_cast<float>(Number());
        else
          *static_cast<double*>(value) = static_cast<double>(Number());
        return;
      case Kind::Int:
      case Kind::Enum: {
        int64_t number = name == "errorCode" && Below(4) > 0 ? 0 : Number();
        std::memcpy(value, &number, type.size);
        return;
      }
      case Kind::List: type.resize(value, Below(4)); [[fallthrough]];
      case Kind::Array:
        for (size_t i = 0; i < type.count(value); ++i) Fill(*type.element, type.at(value, i), name);
        return;
      default: FAIL() << "a message has a field of a new kind: " << name;
    }
  }
  // Mostly what a seat, card or state could be; else the ends of the ranges, or anything.
  int64_t Number() {
    constexpr int64_t ends[] = {-1,        INT16_MIN, INT16_MAX, INT32_MIN,
                                INT32_MAX, INT64_MIN, INT64_MAX};
    if (Below(4) > 0) return static_cast<int64_t>(Below(10));
    return Below(3) > 0 ? ends[Below(std::size(ends))] : static_cast<int64_t>(random_());
  }
  std::string Text() {
    if (Below(2) == 0) return MyInfo::Instance().PID();
    return Below(2) == 0 ? "" : std::string(Below(40), static_cast<char>(random_()));
  }

  std::mt19937_64 random_;
};

struct Game {
  std::string_view name;
  int code;
  TableApp::RoomType roomType = TableApp::RoomType::GAMEROOM_TYPE_GOLD;
};
std::ostream& operator<<(std::ostream& out, const Game& game) { return out << game.name; }

// The player is in the lobby, or has to sign in again.
bool IsOut(TableApp& run) {
  return run.app->IsQuitting() || run.IsIn("Scene_Login") ||
         (run.IsIn("Scene_Lobby") && LocatorHelper::IsLobby());
}
// Presses the OK of whatever boxes there are until he is.
bool FindsTheWayOut(TableApp& run, double seconds = 300) {
  for (double end = Clock::Real() + seconds; !IsOut(run) && Clock::Real() < end; run.app.Run(1))
    if (std::optional<ScreenItem> ok = ScreenText::Reach("OK"); ok && ok->usable) ok->Press();
  return IsOut(run);
}

TEST(HostileGameServer, ATableWithoutAServerIsLeft) {
  struct Case {
    std::string_view what;
    int gameCode;
    void (*happen)(TableApp&);
  };
  constexpr Case cases[] = {
      {"the lobby takes the seated player back", GAME_CODE_BACCARAT,
       [](TableApp& run) { run.op.lobby.Push(Kavrin::Lobby::OnUserLobby_Ntf()); }},
      {"he is let go in the middle of a hand", GAME_CODE_HOLDEM,
       [](TableApp& run) {
         ASSERT_TRUE(run.PlaysHands(1));
         run.app.Run(15);
         run.op.game.Push(Kavrin::Holdem::HoldemLeaveRoom_Ans());
       }},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.what);
    TableApp run;
    run.app.SetLocale("en");
    ASSERT_TRUE(run.Enter({.gameCode = each.gameCode}));
    each.happen(run);
    run.app.Run(1);
    run.op.game.Close();
    ASSERT_TRUE(FindsTheWayOut(run, 130)) << run.app.ScreenInWords();
    EXPECT_TRUE(run.IsIn("Scene_Lobby"));
  }
}

TEST(HostileGameServer, ANextRoomThatNeverAnswersLeadsToTheLobby) {
  for (bool isToldLate : {false, true}) {
    TableApp run;
    run.app.SetLocale("en");
    ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BADUKI}));
    run.op.Ignore<Kavrin::QuickStart_Req>();
    run.app.Press("Move room");
    ASSERT_TRUE(run.op.WaitFor<Kavrin::QuickStart_Req>(120));
    if (isToldLate) run.op.lobby.Push(Kavrin::Lobby::OnUserLobby_Ntf());  // of the last room
    ASSERT_TRUE(FindsTheWayOut(run, 30)) << run.app.ScreenInWords();
    EXPECT_TRUE(run.IsIn("Scene_Lobby"));
  }
}

TEST(HostileGameServer, OneThatIsDownAtThePlayersReturnLeavesHimAUsableLobby) {
  TableApp run;
  run.app.SetLocale("en");
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BLACKJACK}));
  Reachability before = std::exchange(Device::Current().reachability, Reachability::NotReachable);
  run.app.Run(2);
  Device::Current().reachability = before;
  auto isBack = [&] {
    run.op.game.Close();  // the login states its address, which opens it
    if (std::optional<ScreenItem> ok = ScreenText::Reach("OK"); ok && ok->usable) ok->Press();
    return IsOut(run);
  };
  ASSERT_TRUE(run.app.Until(isBack, 200)) << run.app.ScreenInWords();
  run.app.Run(10);
  for (std::string_view name : {"OK", "Close"})  // the bonus of the day, if it opens
    if (ScreenText::Reach(name)) {
      run.app.Press(name);
      run.app.Run(5);
    }
  run.app.Press("Back");
  run.app.Run(5);
  EXPECT_TRUE(run.app.Shows("Baccarat")) << run.app.ScreenInWords();
}

// The notice of the refused return is replaced, and with it the way to the lobby.
TEST(HostileGameServer, AnotherMessageOverTheNoticeKeepsNobodyAtADeadTable) {
  TableApp run;
  run.app.SetLocale("en");
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BLACKJACK}));
  Reachability before = std::exchange(Device::Current().reachability, Reachability::NotReachable);
  run.app.Run(2);
  Device::Current().reachability = before;
  auto isRefused = [&] { return run.op.game.Close(), run.app.Shows("You could not enter"); };
  ASSERT_TRUE(run.app.Until(isRefused, 200)) << run.app.ScreenInWords();
  Managers::Popup().CreateMsgOneBtnPopup("Notice", "Something else");
  EXPECT_TRUE(FindsTheWayOut(run, 130)) << run.app.ScreenInWords();
}

// A control that isn't set up yet may be one that this player must not have.
TEST(HostileGameServer, ATableCannotBePressedWhileItLoads) {
  TableApp run;
  std::set<std::string> pressable;
  int frames = 0;
  auto press = [&]() -> Routine {
    co_await Until([] { return Scenes::Current().IsLoaded("Scene_Blackjack"); });
    for (; Scenes::Current().IsLoaded("Scene_MoveScene"); ++frames) {
      if (Ref<SceneRootBase> table = Managers::Context().SceneRoot)
        for (const Ref<Button>& button : table->object->GetComponentsInChildren<Button>())
          if (CanPress(button)) pressable.insert(button->object->name);
      co_await EndOfFrame();
    }
  };
  Forget(press());
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_BLACKJACK}));
  EXPECT_GT(frames, 0);
  EXPECT_EQ(pressable, std::set<std::string>());
}

// --- anything -----------------------------------------------------------------------------------

// Every message that a table can receive, with random values, at rest and in a hand.
//
//   SOAK=500 ./test outside RandomMessages   so many runs of each game; SEED=7 begins with others,
//                                            TRACE=1 tells each message before it is sent
struct RandomMessages : testing::TestWithParam<Game> {};

TEST_P(RandomMessages, NeitherCrashNorTrap) {
  const std::vector<const MessageClass*> messages = MessagesOfTables();
  const bool isTraced = EnvironmentNumber("TRACE").has_value();
  const unsigned first = EnvironmentNumber("SEED").value_or(1);
  const unsigned last = first + EnvironmentNumber("SOAK").value_or(3);
  for (unsigned seed = first; seed < last; ++seed) {
    TableApp run;
    RandomValues random(seed);
    run.app.SetLocale("en");
    std::string trail;
    for (int sent = 0; sent < 100 && !run.IsIn("Scene_Login"); ++sent) {
      if (run.IsIn("Scene_Lobby")) {
        // The lobby may still refuse him for what he was told at the table.
        if (!run.Enter({.gameCode = GetParam().code, .roomType = GetParam().roomType})) break;
        run.app.Run(static_cast<double>(random.Below(30)));
      }
      const MessageClass& chosen = *messages[random.Below(messages.size())];
      if (isTraced) std::cerr << seed << " " << chosen.name << std::endl;
      trail += std::string(chosen.name) + " ";
      run.op.game.Push(*random.Fill(chosen));
      run.app.Step(static_cast<int>(random.Below(40)));
    }
    run.op.game.Close();
    // A new login may lead back to a table that is alive.
    EXPECT_TRUE(FindsTheWayOut(run) || run.IsAtTable())
        << "seed " << seed << ", after " << trail << "\n"
        << run.app.ScreenInWords();
    for (const std::string& error : run.app.Errors())
      if (isTraced) std::cerr << "ERROR " << error << std::endl;
    run.app.TookError("");  // answers that make no sense are worth a line in the log
  }
}

constexpr Game kGames[] = {{"Poker", GAME_CODE_POKER},
                           {"Badugi", GAME_CODE_BADUKI},
                           {"Joker", GAME_CODE_NEWPOKER, TableApp::RoomType::GAMEROOM_TYPE_COMMON},
                           {"Holdem", GAME_CODE_HOLDEM},
                           {"Baccarat", GAME_CODE_BACCARAT},
                           {"Blackjack", GAME_CODE_BLACKJACK},
                           {"Taisai", GAME_CODE_TAISAI}};
INSTANTIATE_TEST_SUITE_P(Tables, RandomMessages, testing::ValuesIn(kGames),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
}  // namespace client
