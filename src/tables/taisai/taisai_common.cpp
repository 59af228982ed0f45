#include "tables/taisai/taisai_common.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "engine/io/preferences.h"
#include "net/network_controller_game.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

bool IsOptionOn(std::string_view key) { return Preferences::GetString(key) == "On"; }

Color GainColor() { return Utils::Color::StrToColor("#f7ff17"); }

TaisaiSceneRoot& TableRoot() { return *Managers::Context().TaisaiScene(); }

void SendToTable(const IRuxMsg& request) { Managers::GameNetwork().GameSend(request); }

void ReportAnimationEnd(TTAISAI_ANIEND_STATE state) {
  TaisaiAnimationEnd_Req report;
  report.aniEndState = state;
  SendToTable(report);
}

Ref<AudioSource> PlaySound(SND sound) { return Managers::Sound().PlaySFX(sound); }

void PlayClickSound() {
  Managers::Sound().PlaySFXFromBundle("submodule/submodule_vantry_game_common", "fx_botton");
}

std::string MoneyText(int64_t chips) { return Utils::Money::GetMoneyMarkString(chips); }

std::string SignedMoneyText(int64_t chips) { return (chips > 0 ? "+" : "") + MoneyText(chips); }

int ShownSeconds(float secondsLeft) {
  return std::max(0, static_cast<int>(std::floor(secondsLeft)) + 1);
}

std::string_view NameOf(ThrowKind kind) {
  return kind == ThrowKind::Small ? "Small" : kind == ThrowKind::Big ? "Big" : "Triple";
}

}  // namespace client::taisai
