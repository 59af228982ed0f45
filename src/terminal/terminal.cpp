/*
 * Runs the client from a terminal or by a script: a loop steps the frames and between them polls
 * one input and the signals. One kind of loop plays whole lines in turn, prints screen lines that
 * are new and stops at the first failure. The other edits a line key by key and draws over the
 * terminal in place. Both read the screen as words and hand the game's commands to a
 * TerminalPlayer. Signals must be held before the run, since the loop reads them from a
 * descriptor.
 */
#include "terminal/terminal.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <sys/signalfd.h>
#include <termios.h>
#include <unistd.h>

#include <csignal>

#include "engine/content/word_table.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/platform/platform.h"
#include "engine/text/printable.h"
#include "engine/text/text.h"
#include "engine/ui/text.h"
#include "terminal/page.h"
#include "terminal/player.h"

namespace client {

namespace {

// Goes on until all is written: a short write only moves the start forward, and an interrupted or
// full output is tried again. With SIGPIPE held, a closed pipe shows here as an error and the rest
// is dropped.
void Print(std::string_view text) {
  while (!text.empty()) {
    ssize_t written = write(STDOUT_FILENO, text.data(), text.size());
    if (written < 0 && errno != EINTR && errno != EAGAIN) return;  // the reader has gone
    if (written > 0) text.remove_prefix(static_cast<size_t>(written));
  }
}
constexpr std::string_view kOpens = "The phone would open {0}";

void PrintLine(std::string_view line) { Print(text::Printable(line) + "\n"); }

// One set for both the mask and the descriptor. A signal that is read from the descriptor but not
// blocked would still take its usual effect.
sigset_t Signals() {
  sigset_t signals;
  sigemptyset(&signals);
  for (int each : {SIGINT, SIGTERM, SIGHUP, SIGPIPE, SIGWINCH}) sigaddset(&signals, each);
  return signals;
}

// Clocks run on while nothing happens.
std::string WithoutClocks(std::string_view words) {
  // "Ends in 1:05" and "Ends in 1:04" both become "Ends in ", so they compare as equal; "12 s"
  // goes as well. Static, so the pattern is built once.
  static const text::Pattern kClock("[0-9]+( s\\b|초)|[0-9]+(:[0-9][0-9])+\\b");
  return kClock.Replace(words, "");
}

// Steps the frames and meanwhile waits for input and signals.
class Loop : public Object {
 public:
  Loop(int input, TerminalSession& session) : session_(session), input_(input) {
    sigset_t signals = Signals();
    signals_ = signalfd(-1, &signals, SFD_NONBLOCK | SFD_CLOEXEC);
  }
  ~Loop() override { close(signals_); }

  int Run() {
    using Time = std::chrono::steady_clock;
    App& app = App::Current();
    bool fast = app.options.virtualTime;
    auto last = Time::now();
    int64_t lastStop = -1;  // its frame
    while (!app.IsQuitting() && !signal_) {
      std::chrono::duration<double> frame(1.0 / std::max(app.targetFrameRate, 1));
      auto due = last + std::chrono::duration_cast<Time::duration>(frame);
      // Rounded up: at 60 frames a second 16.67 ms become 17. Rounded down, the last fraction
      // would be spent in polls of zero length.
      auto left = std::chrono::ceil<std::chrono::milliseconds>(due - Time::now()).count();
      // -1 waits without end, for input or a signal, and 0 only looks. A late frame leaves a
      // negative time, which must become 0 or poll would wait without end.
      Wait(fast ? (IsIdle() ? -1 : 0) : static_cast<int>(std::max<int64_t>(left, 0)));
      auto now = Time::now();
      // Something has cut the wait short. `last` stays, so the rest of the frame is still waited
      // for.
      if (!fast && now < due) continue;
      // In fast time nothing happens until the next line is complete.
      if (!fast || !IsIdle())
        app.Step(fast ? frame.count() : std::chrono::duration<double>(now - last).count());
      last = now;
      AfterFrame();
      // Part of a line ends the wait but steps no frame, so the frame number is the same and the
      // stop isn't raised again.
      if (fast && IsIdle() && std::exchange(lastStop, Clock::Frame()) != Clock::Frame()) {
        RunState<FastTime>().OnStop.Raise();
        AfterFrame();  // what that has told must be seen before the wait
      }
    }
    return signal_ ? 128 + signal_ : exitCode;
  }

  int exitCode = 0;

 protected:
  virtual void OnInput(std::string_view bytes) = 0;
  virtual void OnInputEnd() = 0;
  virtual void OnResize() {}
  virtual bool IsIdle() const { return false; }
  virtual void AfterFrame() {}

  void Restart() {
    session_.restarts = true;
    App::Current().Quit();
  }

  TerminalSession& session_;

 private:
  void Wait(int milliseconds) {
    // The signals come first, so a count of one leaves out an input that has ended.
    pollfd wanted[] = {{signals_, POLLIN, 0}, {input_, POLLIN, 0}};
    if (poll(wanted, input_ >= 0 ? 2 : 1, milliseconds) <= 0) return;
    signalfd_siginfo info;
    while (read(signals_, &info, sizeof(info)) == sizeof(info)) {
      if (info.ssi_signo == SIGWINCH)
        OnResize();
      else
        signal_ = static_cast<int>(info.ssi_signo);
    }
    if (input_ < 0 || !wanted[1].revents) return;
    char bytes[4096];
    ssize_t count = read(input_, bytes, sizeof(bytes));
    if (count > 0) {
      OnInput({bytes, static_cast<size_t>(count)});
    } else if (count == 0 || (errno != EINTR && errno != EAGAIN)) {
      // An ended input is always ready, so polling it further would keep the loop from ever
      // waiting.
      input_ = -1;
      OnInputEnd();
    }
  }

  int input_, signals_;
  int signal_ = 0;
};

// --- lines from a file or pipe, a transcript as output -------------------------------------------

class Script final : public Loop {
 public:
  Script(int input, TerminalSession& session) : Loop(input, session) {
    // Binds to the session's list, not to this object: errors logged while the application ends
    // can come after the loop has gone.
    App::Current().OnProblem.Add([&errors = errors_](LogLevel level, const std::string& text) {
      if (level == LogLevel::Error) errors.push_back(text);
    });
    Platform::Current().OnMissingPage.Add([](const std::string& text) { PrintLine(Say(text)); });
    Device::Current().OnOpenAddress.Add(
        [](const std::string& address) { PrintLine(Say(kOpens, address)); });
    running_ = Forget(Play());
  }
  ~Script() override { running_.Stop(); }

 private:
  void OnInput(std::string_view bytes) override { unread_ += bytes; }
  void OnInputEnd() override {
    ended_ = true;
    // Lets a last line without a line end be found and played like the others.
    if (!unread_.empty() && !unread_.ends_with('\n')) unread_ += '\n';
  }
  // Once the input has ended, frames must go on for Play to finish.
  bool IsIdle() const override { return idle_ && !HasLine() && !ended_; }
  bool HasLine() const { return unread_.find('\n') != unread_.npos; }

  Routine Play() {
    while (!session_.restarts) {
      idle_ = true;
      co_await Until([this] { return HasLine() || ended_; });
      idle_ = false;
      if (!HasLine()) break;
      size_t end = unread_.find('\n');
      std::string line(text::Trim(std::string_view(unread_).substr(0, end)));
      unread_.erase(0, end + 1);
      // Counted before blank lines and remarks are skipped, and kept in the session, so that a
      // failure names the line of the file, even after a restart.
      int number = ++session_.lineNumber;
      if (line.empty() || line.starts_with('#')) continue;
      co_await Settle();
      Show(false);
      Print("> " + TerminalPlayer::Echo(line) + "\n");
      std::string failure;
      try {
        co_await Do(line);
      } catch (const std::exception& error) {
        failure = error.what();
      }
      if (!failure.empty()) co_return Fail(fmt::format("line {}: {}", number, failure));
    }
    co_await Settle();
    Show(false);
    App::Current().Quit();
  }

  Routine Do(std::string line) {
    constexpr std::string_view kLogged = "logged ";
    // Before the check for errors, or the very error that this line expects would fail it.
    if (line.starts_with(kLogged)) co_return co_await TakeError(line.substr(kLogged.size()));
    if (!errors_.empty())
      throw CommandError("an error was logged before it: " + std::exchange(errors_, {}).front());
    if (line == "restart") co_return Restart();
    if (line == "screen" || line == "details") {
      details_ ^= line == "details";
      Show(true);
      co_return;
    }
    std::string answer = line == "help" ? TerminalPlayer::Help() : "";
    if (answer.empty()) answer = co_await player_.Do(line);
    if (!answer.empty()) PrintLine(answer);
  }

  // Waits up to ten seconds for an error that comes late. All that match are taken off the list;
  // one that doesn't match stays there and fails the next command.
  Routine TakeError(std::string part) {
    auto matches = [&](const std::string& error) { return error.find(part) != error.npos; };
    double end = Clock::Real() + kPatience;
    co_await Until([&] { return std::ranges::any_of(errors_, matches) || Clock::Real() >= end; });
    if (!std::erase_if(errors_, matches))
      throw CommandError(fmt::format("no error with \"{}\" was logged", part));
  }

  void Fail(const std::string& reason) {
    Show(true);
    PrintLine(reason);
    exitCode = 1;
    App::Current().Quit();
  }

  // Until the screen stands still for a moment, but not long.
  Routine Settle() {
    // Each change starts the 0.1 seconds anew, but a screen that keeps changing is left after 1: a
    // change at 0.95 gets only the 0.05 that remain.
    double end = Clock::Real() + 1, quietSince = Clock::Real();
    std::vector<std::string> last;
    while (Clock::Real() < end && Clock::Real() < quietSince + 0.1) {
      co_await EndOfFrame();
      std::vector<std::string> now = ScreenText::Read().Lines({.details = true});
      if (now != last) quietSince = Clock::Real();
      last = std::move(now);
    }
  }

  // While a command waits, players read whatever stands for most of a second.
  void AfterFrame() override {
    if (idle_ || ++frames_ % 10 != 0) return;
    std::vector<std::string> now = ScreenText::Read().Lines({.details = details_});
    for (std::string& line : now) line = WithoutClocks(line);
    standing_ = now == last_ ? standing_ + 1 : 0;
    last_ = std::move(now);
    // The sixth equal reading, 50 frames after the first. Equal to 5, not above: what stands
    // longer is printed once.
    if (standing_ == 5) Show(false);
  }

  // All of the screen, or what is new on it.
  void Show(bool all) {
    if (all) printed_.clear();
    std::unordered_set<std::string> lines;
    std::string text;
    for (const std::string& line : ScreenText::Read().Lines({.details = details_})) {
      std::string words = WithoutClocks(line);
      // Compared without its clocks but printed with them, so a countdown alone prints nothing.
      if (!printed_.contains(words)) text += line + "\n";
      lines.insert(std::move(words));
    }
    Print(text);
    // Only what is on the screen now: a line that goes and comes back is printed again.
    printed_ = std::move(lines);
  }

  static constexpr double kPatience = 10;
  TerminalPlayer player_{kPatience};
  std::vector<std::string>& errors_ = session_.errors;
  std::string& unread_ = session_.unread;
  std::unordered_set<std::string> printed_;
  std::vector<std::string> last_;
  int frames_ = 0, standing_ = 0;
  bool ended_ = false, idle_ = false, details_ = false;
  RoutineHandle running_;
};

// --- a person at a terminal ----------------------------------------------------------------------

class Console final : public Loop {
 public:
  explicit Console(TerminalSession& session) : Loop(STDIN_FILENO, session) {
    tcgetattr(STDIN_FILENO, &before_);
    termios raw = before_;
    // Keys come one by one and unechoed, and Ctrl-C arrives as a byte for OnInput instead of
    // raising SIGINT.
    raw.c_lflag &= ~static_cast<tcflag_t>(ICANON | ECHO | ISIG | IEXTEN);
    raw.c_iflag &= ~static_cast<tcflag_t>(IXON | ICRNL);
    raw.c_cc[VMIN] = 1;
    raw.c_cc[VTIME] = 0;
    tcsetattr(STDIN_FILENO, TCSANOW, &raw);
    Print("\x1b[?1049h");  // a screen of its own
    LogToFile();
    Platform::Current().OnMissingPage.Add(this,
                                          [this](const std::string& text) { Tell(Say(text)); });
    Device::Current().OnOpenAddress.Add(
        this, [this](const std::string& address) { Tell(Say(kOpens, address)); });
    OnResize();
    Tell(Say("Enter the number or the words of a control. \"help\" lists the commands."));
    if (App::Current().options.virtualTime)
      Tell(Say(
          "The game waits while you read: Enter lets it go on, \"wait 20\" passes 20 seconds."));
  }
  ~Console() override {
    running_.Stop();
    Print("\x1b[?1049l");
    tcsetattr(STDIN_FILENO, TCSANOW, &before_);
  }

 private:
  // Log lines would be written across the screen.
  void LogToFile() {
    std::string path = files::DataFolder() + "/client.log";
    // The handler shares the file and tests `self`, so what is logged after the console has gone
    // still gets into the file.
    App::Current().OnLog.Add([self = Ref(this), path, file = std::make_shared<std::ofstream>(path)](
                                 LogLevel level, const std::string& text) {
      constexpr std::string_view kLevels[] = {"debug", "info", "warning", "error"};
      *file << kLevels[static_cast<size_t>(level)] << ": " << text::Printable(text) << std::endl;
      if (level == LogLevel::Error && self && !std::exchange(self->toldOfError_, true))
        self->Tell(Say("An error was logged to {0}", path));
    });
  }

  void OnResize() override {
    winsize size{};
    ioctl(STDOUT_FILENO, TIOCGWINSZ, &size);
    // A size of 0, as when the call fails, becomes 24 by 80. Five rows at least leave Draw room
    // beside the notes and the typed line.
    rows_ = std::max<int>(size.ws_row ? size.ws_row : 24, 5);
    width_ = std::clamp<int>(size.ws_col ? size.ws_col : 80, 20, 120);
    // Goes with the clearing of the terminal: Draw skips rows equal to those it remembers, and
    // would leave them blank.
    drawn_.clear();
    Print("\x1b[2J");
    changed_ = true;
  }
  void OnInputEnd() override { App::Current().Quit(); }

  void OnInput(std::string_view bytes) override {
    changed_ = true;
    // A key that sends several characters is expected to bring them in one read, so an escape that
    // comes alone is taken as the Escape key.
    if (bytes == "\x1b") return OnEscape();
    while (!bytes.empty()) {
      size_t length = 1;
      char c = bytes[0];
      if (c == '\x1b') {  // a key that sends several characters
        length = 2;
        while (length < bytes.size() && !std::isalpha(static_cast<unsigned char>(bytes[length])) &&
               bytes[length] != '~')
          ++length;
        // Takes in the final letter or '~': for ESC [ 5 ~ the search stops at 3 and the length is
        // 4. A sequence cut short ends with the bytes.
        length = std::min(length + 1, bytes.size());
        OnKey(bytes.substr(0, length));
      } else if (c == '\r' || c == '\n') {
        Enter(std::exchange(input_, {}));
      } else if (c == 3 || (c == 4 && input_.empty())) {  // Ctrl-C, Ctrl-D
        App::Current().Quit();
      } else if (c == 21) {  // Ctrl-U
        input_.clear();
      } else if (c == 12) {  // Ctrl-L
        OnResize();
      } else if (c == 127 || c == 8) {
        while (!input_.empty() && (input_.back() & 0xC0) == 0x80) input_.pop_back();
        // The loop above has taken the following bytes of a UTF-8 character, this takes the first:
        // two and one for "초".
        if (!input_.empty()) input_.pop_back();
      } else if (static_cast<unsigned char>(c) >= ' ') {
        input_ += c;
      }
      bytes.remove_prefix(length);
    }
  }

  // It takes back what is on top: the typed line, a long message, or a screen of the game.
  void OnEscape() {
    if (!input_.empty())
      input_.clear();
    else
      Enter(IsLong(messages_) ? "" : "back");
  }

  void OnKey(std::string_view key) {
    bool up = key == "\x1b[A", down = key == "\x1b[B";
    if ((up && past_ > 0) || (down && past_ < history_.size())) {
      // Adding the largest size_t wraps around to one less: 3 becomes 2. A place equal to the
      // history's size is the empty line after the newest.
      past_ += up ? size_t(-1) : 1;
      input_ = past_ < history_.size() ? history_[past_] : "";
    }
    Page& page = IsLong(messages_) ? messagePage_ : page_;
    if (key == "\x1b[5~") page.Turn(-rows_ / 2);
    if (key == "\x1b[6~") page.Turn(rows_ / 2);
  }

  void Enter(std::string line) {
    line = text::Trim(line);
    // Taken before the messages go. An empty line after a long message only closes it and does not
    // let fast time go on.
    const bool hasRead = IsLong(messages_);
    messages_.clear();
    toldOfError_ = false;
    if (hasRead && line.empty()) return;
    if (line != "help") standing_ = played_ = 0;
    details_ ^= line == "details";
    if (line.empty() || line == "screen" || line == "details") return OnResize();
    bool isSecret = TerminalPlayer::Echo(line) != line;
    if (!isSecret && (history_.empty() || history_.back() != line)) history_.push_back(line);
    past_ = history_.size();
    if (line == "restart") return Restart();
    if (line == "help") return Tell(TerminalPlayer::Help());
    running_ = Forget(Do(std::move(line)));
  }
  Routine Do(std::string line) {
    try {
      if (std::string answer = co_await player_.Do(std::move(line)); !answer.empty()) Tell(answer);
    } catch (const CommandError& error) {
      Tell(error.what());
    }
  }

  // Below the screen. What doesn't fit there takes its place, until the next command.
  void Tell(const std::string& text) {
    std::vector<std::string> lines;
    for (std::string& line : text::SplitLines(text::Printable(text))) do
        lines.push_back(TakeLine(line, width_));
      while (!line.empty());
    if (!std::ranges::search(messages_, lines).empty()) return;  // it still stands there
    bool wasLong = IsLong(messages_);
    if (!wasLong && IsLong(lines)) {
      messages_.clear();
      messagePage_ = {};
    }
    messages_.insert(messages_.end(), lines.begin(), lines.end());
    // The oldest rows give way until the rest is short: with 24 rows the limit is 12, so 10 rows
    // and 3 new ones lose 2 and 11 stay.
    if (!wasLong && !IsLong(lines))
      while (IsLong(messages_)) messages_.erase(messages_.begin());
    changed_ = true;
  }
  bool IsLong(const std::vector<std::string>& message) const {
    return std::ssize(message) >= std::min(rows_ / 2, 20);
  }

  // Toasts go before one has read them: their words stay as messages.
  void KeepToasts() {
    for (const Ref<SceneObject>& toast : World::Current().FindAllWithTag("Popup_Alram"))
      if (auto text = toast->GetComponentInChildren<Text>(); text && !text->text.empty())
        toasts_.insert_or_assign(toast, Text::WithoutTags(text->text));
    std::erase_if(toasts_, [this](const auto& toast) {
      if (toast.first && toast.first->IsActive()) return false;
      Tell(toast.second);
      return true;
    });
  }

  // In fast time the game goes on until the screen has stood still for most of a second, as results
  // count on by the second, or for ten seconds if it never does; while it offers nothing to press,
  // until it has stood still for ten. Any line but "help", even an empty one, lets it go on.
  bool IsIdle() const override {
    if (running_.IsRunning()) return false;
    return offers_ ? standing_ > 45 || played_ > 600 : standing_ > 600;
  }

  void AfterFrame() override {
    KeepToasts();
    if (App::Current().options.virtualTime) {
      ScreenText screen = ScreenText::Read();
      offers_ = std::ranges::any_of(screen.sections, [](const ScreenSection& section) {
        return std::ranges::any_of(section.items, &ScreenItem::usable);
      });
      std::string words = text::Join(screen.Lines({.details = true}), "\n");
      size_t now = std::hash<std::string>()(WithoutClocks(words));
      standing_ = now == last_ ? standing_ + 1 : 0;
      last_ = now;
      // With nothing to press it stays 0, so only the longer stillness can make the game wait.
      played_ = running_.IsRunning() || !offers_ ? 0 : played_ + 1;
      // No frame follows until the next input, so this last state has to be drawn now, whatever
      // the 100 ms below say.
      if (IsIdle()) changed_ = true;
    }
    // Often enough for the eye.
    auto now = std::chrono::steady_clock::now();
    if (!changed_ && now - drawnAt_ < std::chrono::milliseconds(100)) return;
    drawnAt_ = now;
    changed_ = false;
    Draw();
  }

  void Draw() {
    const ScreenText screen = ScreenText::Read();
    ScreenText::Style style{width_, true, details_};
    std::vector<std::string> notes;
    if (IsLong(messages_)) {
      style.dense = true;
      std::vector<std::string> lines = screen.Lines(style);
      notes = Page::TakeUrgent(lines, rows_ / 2 - 1);
      notes.push_back("\x1b[2m" + Say("Enter: back to the game") + "\x1b[0m");
    } else {
      for (const std::string& message : messages_)
        notes.push_back("\x1b[33m" + text::CutToWidth(message, width_) + "\x1b[0m");
    }
    const int room = rows_ - 1 - static_cast<int>(notes.size());
    std::vector<std::string> rows =
        IsLong(messages_) ? messagePage_.Of(messages_, room) : page_.Of(screen, style, room);
    rows.resize(static_cast<size_t>(room));
    rows.insert(rows.end(), notes.begin(), notes.end());
    std::string typed = TerminalPlayer::Echo(input_);
    while (text::Width(typed) > width_ - 4) typed = text::Substring(typed, 1);
    // The loop has cut the beginning, so the end being typed stays in sight: 76 columns of 80.
    rows.push_back("> " + typed);

    std::string out;
    drawn_.resize(rows.size());
    for (size_t i = 0; i < rows.size(); ++i)
      if (rows[i] != drawn_[i]) out += fmt::format("\x1b[{};1H{}\x1b[K", i + 1, rows[i]);
    // Columns count from 1 and "> " takes two, so after four typed characters of single width the
    // cursor stands at 7.
    if (!out.empty()) Print(out + fmt::format("\x1b[{};{}H", rows_, text::Width(typed) + 3));
    drawn_ = std::move(rows);
  }

  termios before_;
  TerminalPlayer player_{0};
  int rows_ = 24, width_ = 80;
  // Two, so that the game's page keeps its place while a long message is read.
  Page page_, messagePage_;
  std::string input_;
  std::vector<std::string> history_, messages_, drawn_;
  std::unordered_map<Ref<SceneObject>, std::string> toasts_;  // on the screen, with their words
  size_t past_ = 0;                                           // place in the history
  bool changed_ = true, details_ = false, toldOfError_ = false;
  RoutineHandle running_;
  int standing_ = 0;  // frames without a change
  int played_ = 0;    // frames since the last command ended and something can be pressed
  bool offers_ = false;
  size_t last_ = 0;
  std::chrono::steady_clock::time_point drawnAt_;
};

}  // namespace

void HoldSignals() {
  sigset_t signals = Signals();
  // The mask holds for this thread and is inherited by those it starts. A thread without it could
  // take the signal, and the descriptor would never see it.
  pthread_sigmask(SIG_BLOCK, &signals, nullptr);
}

bool TerminalOptions::IsConsole() const {
  return script.empty() && isatty(STDIN_FILENO) && isatty(STDOUT_FILENO);
}

TerminalSession::~TerminalSession() {
  if (scriptFile >= 0) close(scriptFile);
}

int RunTerminal(TerminalSession& session) {
  session.restarts = false;
  if (session.options.IsConsole()) return Console(session).Run();
  const std::string& script = session.options.script;
  if (script.empty()) return Script(STDIN_FILENO, session).Run();
  // Opened once in a session: after a restart the descriptor stands where the reading stopped, so
  // lines aren't played twice.
  if (session.scriptFile < 0) session.scriptFile = open(script.c_str(), O_RDONLY | O_CLOEXEC);
  if (session.scriptFile >= 0) return Script(session.scriptFile, session).Run();
  fmt::print(stderr, "{} can't be read\n", script);
  return 2;
}

}  // namespace client
