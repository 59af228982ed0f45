#include "tables/baccarat/baccarat_common.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"

namespace client::baccarat {

Ref<BaccarratGameSceneRoot> TableRoot() { return Managers::Context().BaccaratScene(); }

void PlayFx(std::string_view name) { Managers::Sound().PlaySFXFromBundle(kSoundBundle, name); }
void PlayButtonFx() {
  Managers::Sound().PlaySFXFromBundle("submodule/submodule_vantry_game_common", "fx_botton");
}
void PlayVoice(SND voice) { Managers::Sound().PlayVoice(voice); }
void SetBusy(bool isBusy) { Managers::Indicator().ShowLoading(isBusy); }

std::string MoneyText(int64_t amount) { return Utils::Money::GetMoneyMarkString(amount); }

std::string_view SpotName(int spot) {
  constexpr std::string_view kNames[] = {"Player",      "Banker",      "Tie",
                                         "Player pair", "Banker pair", "Super Six"};
  return spot >= 0 && spot < kSpots ? kNames[spot] : "";
}

Routine PlayOnce(Ref<Animator> effect) {
  SetShown(effect, true);
  co_await WaitForEnd(effect);
  SetShown(effect, false);
}

Routine Replay(Ref<Animator> effect) {
  SetShown(effect, false);
  co_await EndOfFrame();
  co_await PlayOnce(effect);
}

}  // namespace client::baccarat
