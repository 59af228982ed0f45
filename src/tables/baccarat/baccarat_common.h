#pragma once
// What the source files of the Baccarat table have in common.
#include "tables/base/room_codes.h"
#include "tables/base/table_common.h"

namespace client {
class BaccarratGameSceneRoot;
}  // namespace client

namespace client::baccarat {

inline constexpr int kSeats = 7;
inline constexpr std::string_view kSoundBundle = "baccarat/baccarat_sounds";

// The values of TBET_TYPE and TBUTTON_TYPE, as the indexes that they are at the table.
enum Spot : int { kPlayer, kBanker, kTie, kPlayerPair, kBankerPair, kSuperSix, kSpots };
enum Control : int { kReset = 6, kPass, kDouble, kPlayerRebet, kBankerRebet, kComplete, kButtons };

Ref<BaccarratGameSceneRoot> TableRoot();  // none in any other scene

void PlayFx(std::string_view name);
std::string_view SpotName(int spot);  // for descriptions

}  // namespace client::baccarat
