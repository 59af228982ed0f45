#include <fmt/format.h>

#include "engine/content/content.h"
#include "engine/core/scenes.h"
#include "practice/content_server.h"
#include "practice/platform_service.h"
#include "terminal/terminal.h"

namespace {

constexpr std::string_view kHelp = R"(Usage: ./run [options]

The client in the terminal: it shows the screen in words and takes commands; "help" lists them.

  --script FILE     take the commands from a file; ends with 1 when one fails
  --fast            let game time run as fast as it can; between commands it stands still
  --scene NAME      start there, such as Scene_Controls (default: the client's first scene)
  --data DIR        where settings and downloads are kept (default: data in the project)
  --content FROM    folder or address of the operator's content
  --help            this text

Commands may also come through a pipe.
)";

struct Mistake {
  std::string text;
};

struct Options {
  engine::AppOptions app;
  client::TerminalOptions terminal;
  std::string scene = "Scene_BI";
  bool help = false;
};

Options Read(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    std::string_view name = arguments[i];
    auto value = [&]() -> std::string {
      if (++i == count) throw Mistake{fmt::format("{} needs a value", name)};
      return arguments[i];
    };
    if (name == "--script")
      options.terminal.script = value();
    else if (name == "--fast")
      options.app.virtualTime = true;
    else if (name == "--scene")
      options.scene = value();
    else if (name == "--data")
      options.app.dataFolder = value();
    else if (name == "--content")
      options.app.contentSource = value();
    else if (name == "--help" || name == "-h")
      options.help = true;
    else
      throw Mistake{fmt::format("unknown option {}", name)};
  }
  return options;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    Options options = Read(count, arguments);
    if (options.help) {
      fmt::print("{}", kHelp);
      return 0;
    }
    // The program lies two folders below the project.
    auto project = std::filesystem::canonical("/proc/self/exe") / "../../..";
    options.app.contentFolder = (project / "content").lexically_normal().string();
    if (options.app.dataFolder.empty())
      options.app.dataFolder = (project / "data").lexically_normal().string();

    client::HoldSignals();
    engine::App app(options.app);
    engine::Content::Current().Check();
    client::practice::ContentServer::Current();
    client::practice::PlatformService::Current();
    engine::Scenes::Current().Load(options.scene);
    return client::RunTerminal(options.terminal);
  } catch (const Mistake& mistake) {
    fmt::print(stderr, "{}; --help lists the options\n", mistake.text);
    return 2;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
