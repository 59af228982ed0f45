#pragma once
// What the source files of the Baccarat table have in common.
#include "engine/ui/view_helpers.h"

namespace client {
class BaccarratGameSceneRoot;
enum class SND : int;
}  // namespace client

namespace client::baccarat {

inline constexpr int kSeats = 7;
inline constexpr std::string_view kSoundBundle = "baccarat/baccarat_sounds";

// The values of TBET_TYPE and TBUTTON_TYPE, as the indexes that they are at the table.
enum Spot : int { kPlayer, kBanker, kTie, kPlayerPair, kBankerPair, kSuperSix, kSpots };
enum Control : int { kReset = 6, kPass, kDouble, kPlayerRebet, kBankerRebet, kComplete, kButtons };

Ref<BaccarratGameSceneRoot> TableRoot();  // none in any other scene

void PlayFx(std::string_view name);
void PlayButtonFx();
void PlayVoice(SND voice);
void SetBusy(bool isBusy);

std::string MoneyText(int64_t amount);
std::string_view SpotName(int spot);  // for descriptions

template <class Views>
void SetAllShown(const Views& views, bool shown) {
  for (const auto& view : views) SetShown(view, shown);
}

// Shows the effect, and hides it when its animation has ended.
Routine PlayOnce(Ref<Animator> effect);
// The same from its beginning, also if it is playing.
Routine Replay(Ref<Animator> effect);

}  // namespace client::baccarat
