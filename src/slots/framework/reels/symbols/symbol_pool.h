#pragma once
#include "slots/framework/foundation/pools.h"

namespace slots {

struct SymbolPoolInfo {
  RECORD(SymbolPoolInfo)
  std::string id;
  Ref<Symbol> referenceObject;  // several ids may share one
};

// The symbol objects of a machine, by id.
class SymbolPool : public Component {
  COMPONENT(SymbolPool, Component)
 public:
  std::vector<SymbolPoolInfo> symbolPoolInfoList;
  std::string symbolsFolder, targetFolder;  // with the count: only for the layout editor
  int symbolsCount = 0;

  Ref<Symbol> Get(std::string_view id);  // idle; none for an id that it doesn't know
  bool Return(Ref<Symbol> symbol);       // false: not taken back
  std::vector<std::string> GetAllID() const;
  void Release();

 protected:
  void OnCreated() override;

 private:
  std::deque<GameObjectPool<Symbol>> pools_;  // one for each original
  ById<GameObjectPool<Symbol>*> poolsById_;
};

}  // namespace slots
