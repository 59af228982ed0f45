/*
 * Times the word filter on a long list and a message that contains listed words.
 */
#include <benchmark/benchmark.h>

#include "bench/quiet_run.h"
#include "engine/text/text.h"
#include "features/profile/prohibited_words_manager.h"

namespace client {

namespace {

// A message of the greatest length against 20,000 listed words.
void BM_WordFilter(benchmark::State& state) {
  App app(Quiet());
  std::string list;
  // Word i repeats one Hangul syllable 2 to 8 times: i = 0 gives 가가, i = 8 three times the
  // syllable eight places on. The remainder of 11,000 stays within the 11,172 syllables.
  for (int i = 0; i < 20'000; ++i)
    list += text::FromUnits(std::u16string(2 + i % 7, static_cast<char16_t>(u'가' + i % 11'000))) +
            "\n";
  auto filter = SceneObject::Create("Filter")->AddComponent<ProhibitedWordsManager>();
  filter->LoadData("word\nadmin", list);
  std::string message;
  for (int i = 0; i < 10; ++i) message += "좋은 게임 가가가 ";
  for (auto _ : state) benchmark::DoNotOptimize(filter->ReplaceProhibitedWords2(message, '*'));
}
BENCHMARK(BM_WordFilter)->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace client
