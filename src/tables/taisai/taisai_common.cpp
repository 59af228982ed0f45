/*
 * Small helpers shared by the table: they read options, reach the current scene, report a finished
 * animation and put amounts, seconds and throws into the form shown.
 */
#include "tables/taisai/taisai_common.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "engine/io/preferences.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

bool IsOptionOn(std::string_view key) { return Preferences::GetString(key) == "On"; }

Color GainColor() { return Utils::Color::StrToColor("#f7ff17"); }

TaisaiSceneRoot& TableRoot() { return *Managers::Context().TaisaiScene(); }

void Report(TTAISAI_ANIEND_STATE ended) {
  TaisaiAnimationEnd_Req request;
  request.aniEndState = ended;
  SendToGame(request);
}

std::string SignedMoneyText(int64_t chips) { return (chips > 0 ? "+" : "") + MoneyText(chips); }

int ShownSeconds(float secondsLeft) {
  // Floor takes -0.5 to -1 and so to 0, where truncation would show 1. Exactly 0.0 still shows 1.
  return std::max(0, static_cast<int>(std::floor(secondsLeft)) + 1);
}

std::string_view NameOf(ThrowKind kind) {
  return kind == ThrowKind::Small ? "Small" : kind == ThrowKind::Big ? "Big" : "Triple";
}

}  // namespace client::taisai
