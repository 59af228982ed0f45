#pragma once

namespace client {

struct BundleInfo {
  RECORD(BundleInfo)
  std::string name;  // a relative path
  std::string size;  // bytes, as a number
  std::string hash;  // changes with the bundle
};

// "BundleConfig.json" of the content server, and its copy in the save folder.
struct BundleConfig {
  RECORD(BundleConfig)
  std::string Version;
  std::vector<std::string> PreloadBundles;  // loaded at every start
  std::vector<BundleInfo> AssetBundles;
};

}  // namespace client
