/*
 * Hands out symbol objects by id and takes them back. OnCreated makes one pool for each original
 * and maps the ids to them; Get stamps the id on the symbol, and Return finds the pool again by
 * that stamp.
 */
#include "slots/framework/reels/symbols/symbol_pool.h"

#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

FIELDS(SymbolPoolInfo, id, referenceObject)
FIELDS(SymbolPool, symbolPoolInfoList, symbolsFolder, symbolsCount, targetFolder)

void SymbolPool::OnCreated() {
  std::vector<std::pair<Ref<Symbol>, GameObjectPool<Symbol>*>> made;
  for (const SymbolPoolInfo& info : symbolPoolInfoList) {
    if (!info.referenceObject) continue;
    auto found =
        std::ranges::find(made, info.referenceObject, [](auto& each) { return each.first; });
    if (found == made.end()) {
      // poolsById_ holds pointers to these elements. A deque keeps them valid while it grows at
      // its end, where a vector could move them.
      pools_.emplace_back(info.referenceObject, object, 5);
      found = made.insert(made.end(), {info.referenceObject, &pools_.back()});
    }
    poolsById_[info.id] = found->second;
  }
}

Ref<Symbol> SymbolPool::Get(std::string_view id) {
  auto found = poolsById_.find(id);
  Ref<Symbol> symbol = found == poolsById_.end() ? Ref<Symbol>() : found->second->Get();
  if (!symbol) {
    LogError("[SymbolPool] no symbols - id : " + std::string(id));
    return {};
  }
  symbol->id = id;
  symbol->SetVisual(SymbolVisualType::Idle, 0);
  return symbol;
}

bool SymbolPool::Return(Ref<Symbol> symbol) {
  if (!symbol) return false;
  symbol->RemoveAllSubstituteVisuals();
  symbol->ClearVisualDelegate();
  // The id must still be one that leads to the symbol's own pool. With an unknown id the symbol is
  // not taken back, though its substitutes and delegate are gone by now.
  auto found = poolsById_.find(symbol->id);
  if (found == poolsById_.end()) return false;
  found->second->Return(symbol);
  return true;
}

std::vector<std::string> SymbolPool::GetAllID() const {
  std::vector<std::string> ids;
  for (const SymbolPoolInfo& info : symbolPoolInfoList) ids.push_back(info.id);
  return ids;
}

void SymbolPool::Release() {
  for (GameObjectPool<Symbol>& pool : pools_) pool.Release();
  poolsById_.clear();
  pools_.clear();
}

}  // namespace slots
