/*
 * Separates slot bundles from the rest by name. UnloadSlotBundles unloads the first kind, and
 * BindAssetsToBundles records for the other kind which bundle holds each prefab, atlas and sound.
 */
#include "app/assets/stated_bundles.h"

#include "app/assets/bundle_bind_table.h"
#include "engine/content/assets.h"
#include "engine/content/audio.h"

namespace client {

// "slot_a" and "777" match, "lobby" does not. The test for an empty name must come before front().
bool IsSlotBundle(std::string_view name) {
  return name.starts_with("slot_") || (!name.empty() && std::isdigit(name.front()));
}

void UnloadSlotBundles() {
  Content& content = Content::Current();
  for (std::string_view bundle : content.Bundles())
    if (IsSlotBundle(bundle)) content.Unload(bundle);
}

void BindAssetsToBundles() {
  Ref<BundleBindTable> table =
      Content::Current().Load<BundleBindTable>("BundleBindTable", BundleBindTable::kBundle);
  for (std::string_view bundle : Content::Current().Bundles()) {
    if (IsSlotBundle(bundle)) continue;
    Content::Current().EachInBundle(bundle, [&](std::string_view name, const Class* type) {
      auto* bindings = !type                                  ? &table->_prefabTable
                       : type->Is(SpriteAtlas::StaticClass()) ? &table->_atlasTable
                       : type->Is(AudioClip::StaticClass())   ? &table->_soundTable
                                                              : nullptr;
      // Assets of other types get no binding.
      if (bindings) bindings->emplace(name, bundle);
    });
  }
  // Runs last, so that the common bundle only fills in component classes whose names content has
  // not bound already.
  for (const Class* type : Class::All())
    if (type->create && type->Is(Component::StaticClass()))
      table->_prefabTable.emplace(type->name, kCommonBundle);
}

}  // namespace client
