/*
 * Packs a machine's description or one spin into a single run of bytes and turns that into text.
 * Fields are appended one after another in a fixed order, so moving one shifts what follows it.
 * Helpers first bring a spin's grids into the shape that its cryptoVersion asks for, then Scramble
 * puts the length in front, encodes the bytes and applies Base64.
 */
#include "practice/legacy/record_writer.h"

#include "engine/io/crypto.h"
#include "slots/legacy/records/cryptogram.h"
#include "slots/legacy/records/game_start.h"

namespace client::practice {

namespace {

using legacy::Bytes;
using legacy::Grid;

constexpr uint8_t kNewestCryptoVersion = 4, kCryptoSymbol = 0;

// The fold over the comma operator keeps the order of the arguments. An enum is not arithmetic and
// would be taken for a collection, so it must be cast first, as GameMode is.
template <class... Fields>
void AddFields(Bytes& record, const Fields&... fields) {
  auto add = [&](const auto& field) {
    if constexpr (std::is_arithmetic_v<std::remove_cvref_t<decltype(field)>>)
      legacy::Serializer::WriteData(record, field);
    else
      legacy::Serializer::WriteCollection(record, field);
  };
  (add(fields), ...);
}

// A record begins with its whole length.
std::string Scramble(const Bytes& body) {
  // The length counts its own four bytes: a body of 10 bytes is announced as 14.
  Bytes record = legacy::Serializer::GetBytes(static_cast<int32_t>(sizeof(int32_t) + body.size()));
  record.insert(record.end(), body.begin(), body.end());
  return crypto::Base64(*legacy::Cryptogram::EncodeData(record, legacy::Cryptogram::LEVEL_3));
}

Grid<uint8_t> SymbolsOf(const LegacySpin& spin) {
  Grid<uint8_t> lists;
  for (size_t reel = 0; reel < spin.symbols.size(); ++reel)
    for (size_t row = 0; row < spin.symbols[reel].size(); ++row) {
      // From version 4 on there is a list for each reel, before that one for each row: five reels
      // of three symbols give five lists of 3, or three lists of 5.
      size_t list = spin.cryptoVersion >= 4 ? reel : row;
      if (lists.size() <= list) lists.resize(list + 1);
      lists[list].push_back(static_cast<uint8_t>(spin.symbols[reel][row]));
    }
  return lists;
}

Grid<int64_t> CellsOf(const LegacySpin& spin) {
  Grid<int64_t> cells = spin.cellEvents;
  // Reels without events get zeros, one for each symbol. Rows beyond the reels stay as they are.
  for (size_t reel = cells.size(); reel < spin.symbols.size(); ++reel)
    cells.emplace_back(spin.symbols[reel].size());
  return cells;
}

Grid<uint16_t> LinesOf(const LegacySpin& spin) {
  Grid<uint16_t> lines;
  for (const LegacySpin::LineWin& win : spin.lines)
    lines.push_back(
        {static_cast<uint16_t>(win.line << 8 | win.reelMask), static_cast<uint16_t>(win.pay)});
  return lines;
}

Grid<int> ExtrasOf(const LegacySpin& spin) {
  std::vector<int> order = spin.stopOrder;
  if (order.empty()) {
    order.resize(spin.symbols.size());
    std::iota(order.begin(), order.end(), 0);
  }
  order.insert(order.begin(), legacy::SlotInfoGameStart::EXTRA_REEL_ORDER);
  Grid<int> extras = spin.extras;
  extras.insert(extras.begin(), std::move(order));
  return extras;
}

}  // namespace

std::string WriteGameInit(const legacy::SlotInfoGameInit& machine) {
  Bytes body;
  AddFields(body, kNewestCryptoVersion, machine.version, static_cast<int32_t>(machine.GameMode),
            machine.Row, machine.Col, kCryptoSymbol, machine.WildIndexes, machine.SpecialIndexes,
            machine.FreeIndexes, machine.BonusIndexes, machine.MainReelStrips,
            machine.FreeReelStrips, machine.PayLines, machine.lineStep, machine.probStep);
  return Scramble(body);
}

std::string WriteGameStart(const LegacySpin& spin) {
  const std::vector<int> missions;
  // The version comes first because the rest depends on it: spin.version is there from 2, the
  // extras from 3.
  Bytes body{static_cast<uint8_t>(spin.cryptoVersion)};
  if (spin.cryptoVersion >= 2) AddFields(body, spin.version);
  AddFields(body, spin.totalScore, spin.totalFreeScore, spin.addFreeResultScore, kCryptoSymbol,
            spin.betPerLine, spin.selectLine, spin.baseMultiplier, spin.totalFreeCount,
            SymbolsOf(spin), missions, spin.freeInfo, spin.bonusInfo, CellsOf(spin), LinesOf(spin));
  if (spin.cryptoVersion >= 3) AddFields(body, ExtrasOf(spin));
  AddFields(body, spin.jackpot);
  return Scramble(body);
}

}  // namespace client::practice
