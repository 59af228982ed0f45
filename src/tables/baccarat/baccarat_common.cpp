/*
 * Small helpers for the table's sources: they reach the current scene root, play a sound from the
 * table's own bundle and name a betting spot.
 */
#include "tables/baccarat/baccarat_common.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"

namespace client::baccarat {

Ref<BaccarratGameSceneRoot> TableRoot() { return Managers::Context().BaccaratScene(); }

void PlayFx(std::string_view name) { Managers::Sound().PlaySFXFromBundle(kSoundBundle, name); }

std::string_view SpotName(int spot) {
  constexpr std::string_view kNames[] = {"Player",      "Banker",      "Tie",
                                         "Player pair", "Banker pair", "Super Six"};
  // Indexes outside 0 to 5, kSpots included, give an empty name.
  return spot >= 0 && spot < kSpots ? kNames[spot] : "";
}

}  // namespace client::baccarat
