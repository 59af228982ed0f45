/*
 * Times how an App starts on a large content folder, how long a full check takes, and what the
 * first request for a template costs. The fixture writes the folder before a run and deletes it
 * afterwards, so neither is timed.
 */
#include <benchmark/benchmark.h>

#include "engine/content/content.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"

namespace client {
namespace {

class BenchRow : public Component {
  COMPONENT(BenchRow, Component)
 public:
  Ref<Text> name, price;
  Ref<Button> buyButton;
};
FIELDS(BenchRow, name, price, buyButton)

class BenchScreen : public Component {
  COMPONENT(BenchScreen, Component)
 public:
  std::vector<Ref<BenchRow>> rows;
  Ref<Text> title;
  Ref<SceneObject> panel;
  int depth = 0;
  void OnClickClose() {}
};
FIELDS(BenchScreen, rows, title, panel, depth)
METHODS(BenchScreen, OnClickClose)

// A thousand templates in two hundred files; every tenth names objects, so that it is built.
class ContentBench : public benchmark::Fixture {
 public:
  void SetUp(benchmark::State&) override {
    char name[] = "/tmp/content_XXXXXX";
    // mkdtemp writes the real name over the X's, so name must be a writable array and not a
    // pointer to a literal.
    folder_ = mkdtemp(name);
    for (int file = 0; file < 200; ++file) {
      std::ofstream out(folder_ / (std::to_string(file) + ".jsonc"));
      out << "{\"templates\": {\n";
      // Names run on across files: file 199 with i = 4 gives Screen999. Only i = 0 in an even file
      // names a panel, which makes 100 of the 1,000.
      for (int i = 0; i < 5; ++i)
        out << "  \"Screen" << file * 5 + i << "\": {\n"
            << "    \"BenchScreen\": { \"rows\": 8, \"depth\": " << i
            << (i == 0 && file % 2 == 0 ? ", \"panel\": \"Frame/Inner\"" : "") << " },\n"
            << "    \"children\": {\n"
            << "      \"title\": { \"Text\": { \"text\": \"A title\" }, \"position\": [0, 200] },\n"
            << "      \"Frame\": { \"children\": { \"Inner\": { \"size\": [300, 200] } } }\n"
            << "    }\n  },\n";
      out << "}}\n";
    }
  }
  void TearDown(benchmark::State&) override { std::filesystem::remove_all(folder_); }

 protected:
  std::filesystem::path folder_;
};

BENCHMARK_F(ContentBench, Start)(benchmark::State& state) {
  // The App is made and destroyed inside the loop, so its end is timed as well.
  for (auto _ : state) {
    App app({.contentFolder = folder_.string(), .seed = 1, .virtualTime = true, .quiet = true});
    Content::Current();
  }
}

BENCHMARK_F(ContentBench, CheckEverything)(benchmark::State& state) {
  for (auto _ : state) {
    App app({.contentFolder = folder_.string(), .seed = 1, .virtualTime = true, .quiet = true});
    Content::Current().Check();
  }
}

BENCHMARK_F(ContentBench, FirstUseOfAScreen)(benchmark::State& state) {
  int next = 0;
  std::unique_ptr<App> app;
  for (auto _ : state) {
    // After Screen999 the count returns to 0 and a new App takes over, so no template is asked for
    // twice of the same App.
    if (next == 0) {
      state.PauseTiming();
      // The old App must go first: the assignment below would build the new one while the old
      // still lives.
      app.reset();
      app = std::make_unique<App>(AppOptions{
          .contentFolder = folder_.string(), .seed = 1, .virtualTime = true, .quiet = true});
      // Called while the clock is paused, so that the first timed request does not pay for it.
      Content::Current();
      state.ResumeTiming();
    }
    benchmark::DoNotOptimize(Content::Current().Template("Screen" + std::to_string(next)));
    next = (next + 1) % 1000;
  }
}

}  // namespace
}  // namespace client
