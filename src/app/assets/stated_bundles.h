#pragma once
// Bundles are stand-ins: a downloaded file only names its bundle, and content/ states what is in
// it.

namespace client {

// Also holds the templates that content states nowhere.
inline constexpr std::string_view kCommonBundle = "zuzadudorur/common";

// The bundles of slot machines are named after them, and are downloaded with them.
bool IsSlotBundle(std::string_view name);
// Frees the definitions, templates and assets of all such bundles. Call it when no machine exists.
void UnloadSlotBundles();

// Fills the BundleBindTable from what content states, as packing real bundles would.
void BindAssetsToBundles();

}  // namespace client
