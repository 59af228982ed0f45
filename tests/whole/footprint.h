#pragma once
// What a run holds in the lobby, to be compared between returns.
#include "heap.h"
#include "practice/platform/phone.h"
#include "practice/slots/slot_endpoint.h"
#include "startup/start_app.h"

namespace client {

struct Footprint {
  size_t inScenes = 0, persistent = 0, templates = 0;  // objects
  size_t heapKB = 0;

  // What may be there at a return to the lobby, which builds its views as they are asked for.
  static constexpr size_t kLobbyObjects = 1600, kPersistentObjects = 160, kTemplateObjects = 7500;

  static Footprint Of(StartApp& run) {
    ForgetRecords(run);
    FillAllocatorCache();
    World& world = World::Current();
    Footprint now{.persistent = Count(world.Persistent().Roots()),
                  .templates = Count(world.Templates().Roots()),
                  .heapKB = AllocatedBytes() / 1024};
    for (const Scene* scene : world.Scenes()) now.inScenes += Count(scene->Roots());
    return now;
  }

 private:
  static size_t Count(const auto& objects) {
    size_t count = 0;
    for (const SceneObject* object : objects) count += 1 + Count(object->Children());
    return count;
  }

  // The C library counts the small blocks that it keeps for reuse as allocated. Their number is
  // the same at every measurement once it has all that it will keep.
  static void FillAllocatorCache() {
    std::vector<std::vector<char>> blocks;
    for (size_t size = 24; size <= 1032; size += 16)
      for (int i = 0; i < 16; ++i) blocks.emplace_back(size);
  }

  // What the test, the practice servers and the practice phone keep for inspection.
  static void ForgetRecords(StartApp& run) {
    std::string().swap(run.log);
    run.op.ForgetRequests();
    run.platform.requests.clear();
    run.platform.records.clear();
    run.platform.requested.clear();
    run.content.requested.clear();
    practice::SlotEndpoint::Current().requested.clear();
    practice::Phone::Current().library.ForgetPagesAndCalls();
  }
};

}  // namespace client
