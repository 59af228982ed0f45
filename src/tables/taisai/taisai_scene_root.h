#pragma once
#include "startup/scene_root.h"

namespace Kavrin::Taisai {
struct TaisaiReEntryInfo;
}

namespace client {

// Root of the Taisai scene. Not built yet.
class TaisaiSceneRoot : public SceneRootBase {
  COMPONENT(TaisaiSceneRoot, SceneRootBase)
 public:
  void ReEntry(const Kavrin::Taisai::TaisaiReEntryInfo& info);  // back at the open table
};

}  // namespace client
