/*
 * Times one frame of a busy UI screen in three cases: nothing changes, one text changes each
 * frame, and a long list scrolls. Each benchmark makes its own App and then a TestScreen, changes
 * at most one thing per iteration, and runs App::Step with a sixtieth of a second of game time.
 * The screen is declared after the App, so it is destroyed before it.
 */
#include <benchmark/benchmark.h>

#include "bench/quiet_run.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "engine/ui/loop_list_view.h"
#include "engine/ui/text.h"

namespace engine {
namespace {

// A screen of 40 rows with five texts each, in nested layout groups, and a list of 1,000 rows.
struct TestScreen {
  Ref<SceneObject> canvas = SceneObject::Create("Canvas");
  std::vector<Ref<Text>> texts;
  Ref<LoopListView> list;

  TestScreen() {
    canvas->AddComponent<Canvas>();
    auto column = SceneObject::Create("Column", canvas);
    column->AddComponent<VerticalLayoutGroup>()->childControlHeight = true;
    column->AddComponent<ContentSizeFitter>()->verticalFit = FitMode::PreferredSize;
    for (int i = 0; i < 40; ++i) {
      auto row = SceneObject::Create("Row", column);
      auto group = row->AddComponent<HorizontalLayoutGroup>();
      group->childControlWidth = group->childControlHeight = true;
      for (int j = 0; j < 5; ++j) {
        auto text = SceneObject::Create("Text", row)->AddComponent<Text>();
        text->text = "a text of middling length";
        texts.push_back(text);
      }
    }
    auto frame = SceneObject::Create("List", canvas);
    frame->SetSizeDelta({600, 600});
    list = frame->AddComponent<LoopListView>();
    auto original = SceneObject::Create("Row", frame);
    original->SetSizeDelta({600, 60});
    original->AddComponent<Text>();
    list->itemTemplates = {{original, 0}};
    list->Init(1000, [](Ref<LoopListView> view, int index) {
      auto row = view->NewItem("Row");
      row->GetComponent<Text>()->text = std::to_string(index);
      return row;
    });
  }
};

void BM_IdleScreen(benchmark::State& state) {
  App app(Quiet());
  TestScreen screen;
  // The first frame after building the screen runs outside the timed loop, so its work is not
  // counted as idle cost.
  app.Step(1. / 60);
  for (auto _ : state) app.Step(1. / 60);
}
BENCHMARK(BM_IdleScreen)->Unit(benchmark::kMicrosecond);

// One text counts up.
void BM_CountingText(benchmark::State& state) {
  App app(Quiet());
  TestScreen screen;
  int count = 0;
  for (auto _ : state) {
    // Text 7 is the third in the second row (7 = 5 + 2). The count makes the string a new one in
    // each iteration.
    screen.texts[7]->text = std::to_string(++count);
    app.Step(1. / 60);
  }
}
BENCHMARK(BM_CountingText)->Unit(benchmark::kMicrosecond);

void BM_ScrollingList(benchmark::State& state) {
  App app(Quiet());
  TestScreen screen;
  float at = 0;
  for (auto _ : state) {
    // Each frame moves half a row of 60 units. After 50,010 it starts again at 0, short of the
    // 60,000 that 1,000 rows fill.
    at = at > 50'000 ? 0 : at + 30;
    screen.list->content->SetAnchoredPosition({0, at});
    app.Step(1. / 60);
  }
}
BENCHMARK(BM_ScrollingList)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
