// A person at a terminal, in fast time.
#include <poll.h>
#include <pty.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/platform/platform.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "terminal/terminal.h"
#include "test_app.h"

namespace client {
namespace {

class TestTable : public Component, public Describable {
  COMPONENT(TestTable, Component)
 public:
  int frames = 0, backs = 0;

  void Describe(Description& out) override {
    out.Line(Format("{0} s", frames));  // as clocks do, it doesn't keep the game going
    out.Line(Format("backs: {0}", backs));
    out.Action("Bet", [] {});
    out.OnBack([this] { ++backs; });
  }

 protected:
  void OnFrame() override { ++frames; }
};
FIELDS(TestTable)

// The client in a process of its own.
class TestConsole {
 public:
  explicit TestConsole(unsigned short rows) {
    winsize size{.ws_row = rows, .ws_col = 80};
    process_ = forkpty(&terminal_, nullptr, nullptr, &size);
    if (process_ != 0) return;
    HoldSignals();
    TestApp app;
    SceneObject::Create("Table")->AddComponent<Canvas>()->object->AddComponent<TestTable>();
    RunState<FastTime>().OnStop.Add(
        [] { Platform::Current().OnMissingPage.Raise("The disk is full."); });
    TerminalSession session({});
    _exit(RunTerminal(session));
  }
  ~TestConsole() { close(terminal_); }

  // Types the keys and returns what is drawn until the words are there, and then nothing for a
  // while.
  std::string Type(std::string_view keys, std::string_view words) {
    EXPECT_EQ(write(terminal_, keys.data(), keys.size()), std::ssize(keys));
    std::string drawn;
    pollfd output{terminal_, POLLIN, 0};
    while (poll(&output, 1, drawn.find(words) == drawn.npos ? 10000 : 200) > 0) {
      char bytes[4096];
      ssize_t count = read(terminal_, bytes, sizeof(bytes));
      if (count <= 0) break;
      drawn.append(bytes, static_cast<size_t>(count));
    }
    EXPECT_NE(drawn.find(words), drawn.npos) << "no \"" << words << "\" after " << keys;
    return drawn;
  }
  int ExitCode() {
    int status = -1;
    waitpid(process_, &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }

 private:
  int terminal_ = -1;
  pid_t process_ = -1;
};

TEST(Console, TheGameStandsStillWhileOneTypesAndEscapeTakesBackWhatIsOnTop) {
  const std::string escape = "\x1b";
  for (unsigned short rows : {24, 50}) {
    TestConsole console(rows);
    console.Type("", "The disk is full.");  // before the first key
    // No letter lets a frame pass.
    EXPECT_EQ(console.Type("Be", "> Be").find(" s"), std::string::npos);
    console.Type(escape, "> ");
    EXPECT_EQ(console.Type("help\r", "Enter: back to the game").find("backs"), std::string::npos);
    console.Type(escape, "backs: 0");
    console.Type(escape, "backs: 1");
    console.Type("\x03", "");
    EXPECT_EQ(console.ExitCode(), 0);
  }
}

}  // namespace
}  // namespace client
