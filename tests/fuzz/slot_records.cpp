// Any bytes as a record of the older slot machines: they are refused, or give a record whose totals
// add up. They are scrambled first, so that the fuzzer works on the fields and not against the key.
#include "slots/legacy/records/cryptogram.h"
#include "slots/legacy/records/game_info_extend.h"
#include "slots/legacy/records/game_restore.h"
#include "slots/legacy/records/parser.h"

using namespace client;
using namespace client::legacy;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static App& app = *new App({.seed = 1, .virtualTime = true, .quiet = true});
  static_cast<void>(app);
  const ByteSpan plain(data, size);
  const Bytes scrambled = *Cryptogram::EncodeData(plain, Cryptogram::LEVEL_3);
  if (!std::ranges::equal(*Cryptogram::DecodeData(scrambled, Cryptogram::LEVEL_3), plain))
    std::abort();

  SlotGameParser::ParseGameInitFromByteArray(scrambled, 0);
  SlotGameParser::ParseGameStartFromByteArray(plain);
  if (Held<SlotInfoGameStart> spin = SlotGameParser::ParseGameStartFromByteArray(scrambled)) {
    int64_t lines = 0;
    for (const LineScore& line : spin->LineScores) lines += line.score;
    if (lines + spin->TotalSymbolScore != spin->TotalAwardScore() || lines < 0) std::abort();
    SlotGameInfoExtend::GetFreeResultMultiplierList(*spin);
    SlotGameInfoExtend::GetZevadAzuvizBonusSymbolList(*spin);
    SlotGameInfoExtend::GetPearlBonusInfo(*spin, spin->BetPerLine);
  }

  SlotInfoGameRestore saved, again;
  saved.ParseRestoreData(plain);
  again.ParseRestoreData(
      SlotInfoGameRestore::GetBytes(saved.restoreStep, saved.restoreData, saved.questData));
  if (again.restoreStep != saved.restoreStep || again.restoreData != saved.restoreData ||
      again.questData != saved.questData)
    std::abort();
  return 0;
}
