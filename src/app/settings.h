#pragma once
// What an operator sets for a build of his own: addresses, identifiers and keys that no code knows.
// The values here are those of practice.
#include <string>

#include "engine/app.h"

namespace client {

struct Settings {
  static Settings& Current() { return RunState<Settings>(); }

  // Base of all addresses on the content server. The practice operator puts its own here.
  std::string contentServer;
  // The hashes of bundles are MD5 sums of their files, and are checked. Otherwise they only tell
  // one version from another.
  bool bundleHashesAreMd5 = true;
  // Under which the stores list the application.
  std::string packageName = "com.kavrin.zuzadudorur";
  std::string oneStorePackageName = "com.kavrin.zuzadudorur.onestore";
  // Nicknames that the lobby server gives begin with one of these letters and a hyphen.
  std::string systemNicknames = "GS";
  // The table of texts that the content server's corrections go to.
  std::string mainLanguageSource = "Texts";
};

}  // namespace client
