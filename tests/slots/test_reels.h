#pragma once
// Reels as content would lay them out, but all alike.
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/framework/reels/symbols/symbol.h"
#include "slots/framework/reels/symbols/symbol_pool.h"
#include "slots/framework/reels/vertical_reel.h"

namespace slots {

// The template of a symbol with one look for each type, none with several variants.
inline Ref<Symbol> MakeSymbolTemplate(Ref<SceneObject> parent,
                                      std::vector<SymbolVisualType> types = {
                                          SymbolVisualType::Idle}) {
  Ref<SceneObject> object = SceneObject::Create("Symbol", parent);
  object->SetActive(false);
  Ref<Symbol> symbol = object->AddComponent<Symbol>();
  for (SymbolVisualType type : types)
    symbol->visualGroups.push_back(
        {.visualType = type,
         .elements = {{.gameObject = SceneObject::Create(EnumName(type), object)}}});
  return symbol;
}

// Ids "1" to "6", all of one template.
inline Ref<SymbolPool> MakeSymbolPool(Ref<SceneObject> parent, Ref<Symbol> symbol) {
  Ref<SceneObject> object = SceneObject::Create("SymbolPool", parent);
  object->SetActive(false);
  Ref<SymbolPool> pool = object->AddComponent<SymbolPool>();
  for (char id = '1'; id <= '6'; ++id) pool->symbolPoolInfoList.push_back({{id}, symbol});
  object->SetActive(true);
  return pool;
}

// Strips are fed by reel mode until the server sends its own.
inline Ref<ReelGroup> MakeReels(Ref<SceneObject> parent, int columns = 5, int rows = 3) {
  Ref<SymbolPool> pool = MakeSymbolPool(parent, MakeSymbolTemplate(parent));
  Ref<SceneObject> object = SceneObject::Create("Reels", parent);
  Ref<ReelGroup> group = object->AddComponent<ReelGroup>();
  group->mainSymbolsLength = rows;
  for (int i = 0; i < columns; ++i) {
    Ref<VerticalReel> reel = SceneObject::Create("Reel", object)->AddComponent<VerticalReel>();
    reel->mainSymbolsLength = rows;
    reel->symbolPool = pool;
    group->reelInfoList.push_back({.reel = reel});
  }
  Ref<ReelStripFeed> feed = object->AddComponent<ReelStripFeed>();
  for (ReelMode mode : {ReelMode::Regular, ReelMode::Free})
    feed->presets.push_back(
        {.mode = mode,
         .symbolChunks = std::vector<std::string>(static_cast<size_t>(columns), "6,5,4,3,2,1")});
  return group;
}

// What a reel shows, from the lowest buffer cell to the highest.
inline std::string Ids(const BaseReel& reel) {
  std::string ids;
  for (const Ref<Symbol>& symbol : reel.symbols) ids += symbol->id;
  return ids;
}

}  // namespace slots
