/*
 * Starts the client in a terminal. The options come from the command line and from the first line
 * of a script; then the folders are checked and the data folder is locked before the session
 * begins. Each pass through Play builds a new application, chooses the practice servers or an
 * outside operator, loads the first scene and runs the terminal. The session outlives these
 * passes, so a restart continues it. Wrong usage ends with 2, other errors with 1.
 */
#include <fcntl.h>
#include <fmt/format.h>
#include <malloc.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>

#include "app/assets/stated_bundles.h"
#include "app/base/settings.h"
#include "engine/content/content.h"
#include "engine/content/localization.h"
#include "engine/core/scenes.h"
#include "engine/io/files.h"
#include "engine/text/printable.h"
#include "engine/text/text.h"
#include "practice/content_server.h"
#include "practice/ledger.h"
#include "practice/legacy/legacy_dealer.h"
#include "practice/platform/phone.h"
#include "practice/platform_service.h"
#include "practice/slots/slot_dealer.h"
#include "practice/slots/slot_endpoint.h"
#include "terminal/terminal.h"

namespace {

constexpr std::string_view kHelp = R"(Usage: ./run [options]

The client in the terminal: it shows the screen in words and takes commands; "help" lists them.

  --script FILE     take the commands from a file; ends with 1 when one fails or an error is logged.
                    Its first line may name further options: "# options: --locale en"
  --fast            let game time run as fast as it can; between commands it stands still
  --seed NUMBER     makes chance repeat (default: 1 for a script, otherwise random)
  --scene NAME      start there, such as Scene_Controls (default: the client's first scene)
  --data DIR        where settings and downloads are kept (default: data in the project)
  --settings FILE   addresses and keys of an operator, as in settings.example.jsonc
                    (default: the practice operator)
  --content DIR     files that the practice content server serves in place of its own
  --locale CODE     "ko" shows Korean texts, any other English (default: LANG)
  --help            this text

Commands may also come through a pipe.
)";

// Thrown for wrong usage; main prints the text with a hint at --help and returns 2.
struct Mistake {
  std::string text;
};

struct Options {
  engine::AppOptions app;
  client::TerminalOptions terminal;
  std::string settings;
  std::string scene = "Scene_BI";
  // LANG may be unset, and a string can't be made from a null pointer.
  std::string locale = std::getenv("LANG") ? std::getenv("LANG") : "";
  bool help = false;
};

// 0 is refused because ReadOptions takes a seed of 0 to mean that none was given.
uint64_t ReadSeed(const std::string& text) {
  std::optional<uint64_t> seed = engine::text::Parse<uint64_t>(text);
  if (!seed || *seed == 0) throw Mistake{"--seed needs a whole number above 0"};
  return *seed;
}

void Read(const std::vector<std::string>& arguments, Options& options) {
  for (size_t i = 0; i < arguments.size(); ++i) {
    std::string_view name = arguments[i];
    // Moves the loop's own index on, so the value isn't read as an option next: for "--seed 5" the
    // index goes from 0 to 1, and the loop continues at 2. An option at the end without its value
    // is reported by name.
    auto value = [&]() -> std::string {
      if (++i == arguments.size()) throw Mistake{fmt::format("{} needs a value", name)};
      return arguments[i];
    };
    if (name == "--script")
      options.terminal.script = value();
    else if (name == "--fast")
      options.app.virtualTime = true;
    else if (name == "--seed")
      options.app.seed = ReadSeed(value());
    else if (name == "--scene")
      options.scene = value();
    else if (name == "--data")
      options.app.dataFolder = value();
    else if (name == "--settings")
      options.settings = value();
    else if (name == "--content")
      options.app.contentSource = value();
    else if (name == "--locale")
      options.locale = value();
    else if (name == "--help" || name == "-h")
      options.help = true;
    else
      throw Mistake{fmt::format("unknown option {}", name)};
  }
}

// The options in the first line of a script; those of the command line count more.
Options ReadOptions(const std::vector<std::string>& arguments) {
  constexpr std::string_view kMark = "# options:";
  Options options;
  Read(arguments, options);
  std::string line;
  if (engine::files::Exists(options.terminal.script))  // a pipe can be read only once
    std::getline(std::ifstream(options.terminal.script), line);
  if (line.starts_with(kMark)) {
    std::istringstream words(line.substr(kMark.size()));
    // Words are split at white space and quotes have no meaning, so a value in a script's first
    // line can't contain a space.
    Read({std::istream_iterator<std::string>(words), {}}, options);
    // The command line was read once to find the script and is read again to win over it. With
    // "--locale en --seed 3" in the script and "--seed 7" on the command line, the result is en
    // and 7.
    Read(arguments, options);
  }
  if (!options.terminal.script.empty() && options.app.seed == 0) options.app.seed = 1;
  return options;
}

// Finds unusable folders before anything else starts, so that they are reported as wrong usage.
// Writing and deleting an empty file tests what is really needed, which permission bits alone
// would not tell.
void CheckPlaces(const engine::AppOptions& options) {
  const std::string& source = options.contentSource;
  if (!source.empty() && !std::filesystem::is_directory(source))
    throw Mistake{fmt::format("--content {} is not a folder", source)};
  try {
    const std::string probe = options.dataFolder + "/probe";
    engine::files::Write(probe, "");
    engine::files::Delete(probe);
  } catch (const std::filesystem::filesystem_error& error) {
    throw Mistake{fmt::format("the data folder {} can't be written: {}", options.dataFolder,
                              error.code().message())};
  }
}

// Of two runs on one data folder, the one that ends last would wipe out what the other has saved.
void HoldDataFolder(const std::string& folder) {
  // The lock belongs to this open descriptor, so it is never closed here; the system releases it
  // when the process ends, even after a crash.
  const int held =
      open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);  // until the program ends
  // LOCK_NB makes the call return at once instead of waiting for the other run. Only a lock held
  // elsewhere stops the program.
  if (flock(held, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
    throw Mistake{fmt::format("another run is using the data folder {}", folder)};
}

// Starts the practice servers, unless the settings name an operator.
void ChooseOperator(const Options& options) {
  client::Settings& settings = client::Settings::Current();
  if (!options.settings.empty()) settings.Load(options.settings);
  // An empty address means that no operator was named.
  if (settings.contentServer.empty()) {
    if (options.terminal.script.empty()) client::practice::KeepTimeBetweenRuns();
    client::practice::ContentServer::Current();
    client::practice::PlatformService::Current();
    client::practice::SlotEndpoint::Current();
    client::practice::KeepBalancesBetweenRuns();
    if (options.terminal.script.empty()) {  // a script counts on the draws that it was written for
      // The seeds are drawn from the application's own generator, so a console run with --seed
      // repeats its draws as well.
      auto seed = [] { return static_cast<uint32_t>(engine::App::Current().Random()()); };
      client::practice::SlotDealer::Current().random.seed(seed());
      client::practice::LegacyDealer::Current().random.seed(seed());
    }
    client::practice::Phone::Current().showsWelcomePages = options.terminal.IsConsole();
    return;
  }
  // These two options can be refused only here, since it takes the loaded settings to know that
  // the operator is an outside one.
  if (options.app.virtualTime) throw Mistake{"--fast would outrun an outside operator"};
  if (!options.app.contentSource.empty()) throw Mistake{"--content is for the practice operator"};
  client::BindAssetsToBundles();
}

// The way to the lobby fills some megabytes of heap, and a page fault for every 4 KB of them would
// take a fifth of its time. This is only advice to the system, so failures don't matter.
void BeginHeapWithHugePages() {
  constexpr int kSize = 8 << 20;
  // Both limits are 16 MiB, twice the block: a request of 8 MiB stays below the first and freeing
  // it stays below the second.
  mallopt(M_MMAP_THRESHOLD, 2 * kSize);  // the block comes from the heap,
  mallopt(M_TRIM_THRESHOLD, 2 * kSize);  // and stays part of it when it is freed
  // madvise needs an address at the start of a page, which valloc gives and malloc doesn't
  // promise.
  void* block = valloc(kSize);
  madvise(block, kSize, MADV_HUGEPAGE);
  free(block);
}

int Play(const Options& options, client::TerminalSession& session) {
  client::HoldSignals();
  // Comes before the calls to Current() below, and is destroyed when Play returns, so each restart
  // begins with a new one.
  engine::App app(options.app);
  if (!engine::Content::Current().HasScene(options.scene))
    throw Mistake{fmt::format("there is no scene {}", options.scene)};
  engine::Localization::Current().ShowWordingOf(options.locale.starts_with("ko") ? "ko" : "en");
  ChooseOperator(options);
  engine::Scenes::Current().Load(options.scene);
  return client::RunTerminal(session);
}

}  // namespace

int main(int count, char** arguments) {
  umask(077);  // the log, settings and downloads are the player's alone
  BeginHeapWithHugePages();
  // The 0 leaves a value that the user has already set.
  setenv("RES_OPTIONS", "timeout:2 attempts:2", 0);  // the end of a run waits for a look-up
  try {
    Options options = ReadOptions({arguments + 1, arguments + count});
    if (options.help) {
      fmt::print("{}", kHelp);
      return 0;
    }
    // The program lies two folders below the project.
    auto project = std::filesystem::canonical("/proc/self/exe") / "../../..";
    // The path leads through the program file itself, so the dots are resolved as text: from
    // project/build/debug/client the first step drops the name, and the next two lead to project.
    options.app.contentFolder = (project / "content").lexically_normal().string();
    if (options.app.dataFolder.empty())
      options.app.dataFolder = (project / "data").lexically_normal().string();
    options.app.quiet = options.terminal.IsConsole();
    // The folder is tested before it is locked, so an unusable one gets the clearer message.
    CheckPlaces(options.app);
    HoldDataFolder(options.app.dataFolder);

    client::TerminalSession session(options.terminal);
    int code = Play(options, session);
    while (code == 0 && session.restarts) code = Play(options, session);
    // A run that would end with 0 still ends with 1 if an error was logged, and the first such
    // error is printed.
    if (code != 0 || session.errors.empty()) return code;
    fmt::print("an error was logged: {}\n", engine::text::Printable(session.errors.front()));
    return 1;
  } catch (const Mistake& mistake) {
    fmt::print(stderr, "{}; --help lists the options\n", mistake.text);
    return 2;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
