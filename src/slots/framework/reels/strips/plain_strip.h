#pragma once
#include "slots/framework/reels/symbols/symbol_pool.h"

namespace slots {

// For a reel that has a strip neither from the server nor from its layout: the plain symbols of its
// pool, which share the look of the first.
inline std::vector<std::string> PlainStrip(const SymbolPool& pool) {
  std::vector<std::string> ids;
  for (const SymbolPoolInfo& symbol : pool.symbolPoolInfoList)
    if (symbol.referenceObject == pool.symbolPoolInfoList.front().referenceObject)
      ids.push_back(symbol.id);
  return ids;
}

}  // namespace slots
