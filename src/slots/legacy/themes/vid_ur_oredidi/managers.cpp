/*
 * Gives the managers their scene references and implements two of them, the pay table and the
 * arrows. The public Init stores the references and then calls the protected Init of the subclass,
 * which copies its originals from the design on the first call and keeps the copies for later
 * ones. After that the flow shows and hides them through the virtual steps.
 */
#include "slots/legacy/themes/vid_ur_oredidi/managers.h"

#include "engine/ui/collider.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/texts/casino_text.h"
#include "slots/legacy/themes/design_lookup.h"

namespace client::legacy {

FIELDS(VidUrOredidiManager)
FIELDS(VidUrOredidiPayTable, freePayTextList)
FIELDS(VidUrOredidiSelectUpAndDown, sendMessageName)

void VidUrOredidiManager::Init(Ref<SceneObject> design, ReelList reels, Ref<SceneObject> view) {
  freeGame = design;
  freeReelStripsSprite = std::move(reels);
  parentFreeGame = view;
  // Comes last, because the overrides clone from freeGame into parentFreeGame.
  Init();
}

// --- the pay table

void VidUrOredidiPayTable::Init() {
  // A later series finds the copy in place and just hides it until GameTimeStep shows it again.
  if (freePayTable) return End();
  freePayTable = Instantiate(Design::At(freeGame, "FreePayTable"), parentFreeGame);
}

void VidUrOredidiPayTable::SetBetMoney(int64_t bet, int baseBet) {
  betMoney = bet;
  baseBetMoney = baseBet;
}

Routine VidUrOredidiPayTable::GameTimeStep() {
  freePayTable->SetActive(true);
  // Uses the amounts left by SetBetMoney, which therefore has to be called before this step.
  payTableSetting.Setting(freePayTable, "CasinoText", baseBetMoney, static_cast<double>(betMoney));
  co_await NextFrame();
}

void VidUrOredidiPayTable::End() { Design::Hidden(freePayTable); }

// --- the arrows

void VidUrOredidiSelectUpAndDown::Init() {
  // Stands for both arrows and the sounds, which are all set up in this one pass.
  if (LeftArrow) return;
  LeftArrow = MakeArrow("LeftArrow", "down");
  RightArrow = MakeArrow("RightArrow", "up");
  vidUrOredidiUpAndDownSoundInterface = {
      Design::Part<AudioSource>(Design::At(freeGame, "Sound/FreeintroBgm")),
      Design::Part<AudioSource>(Design::At(freeGame, "Sound/FreeintroBgmGlitter"))};
}

Ref<ButtonBase> VidUrOredidiSelectUpAndDown::MakeArrow(std::string_view name, std::string value) {
  Ref<SceneObject> arrow = Instantiate(Design::At(freeGame, name), parentFreeGame);
  arrow->name = name;
  // The touch is sent to the parent of this object, under sendMessageName and with the value
  // "down" or "up".
  return SlotResourceFinder::SetButton(arrow, object->Parent(), sendMessageName, std::move(value));
}

// Visibility and touch are set apart, so that the arrows can be seen during the fade before they
// can be pressed.
void VidUrOredidiSelectUpAndDown::ShowArrows(bool isShown, bool takesTouches) {
  for (const Ref<ButtonBase>& arrow : {LeftArrow, RightArrow}) {
    arrow->SetACTIVE(isShown);
    Design::Part<BoxCollider>(arrow->object)->SetEnabled(takesTouches);
  }
}

void VidUrOredidiSelectUpAndDown::MoveSelectBtn() {
  vidUrOredidiUpAndDownSoundInterface.IntoBgmPlay();
  ShowArrows(true, false);
}

Routine VidUrOredidiSelectUpAndDown::GameTimeStep() {
  // Reached once a direction is settled: the intro music gives way to the selection sound and both
  // arrows go.
  vidUrOredidiUpAndDownSoundInterface.IntoBgmStop();
  vidUrOredidiUpAndDownSoundInterface.SelectPlay();
  ShowArrows(false, false);
  co_await NextFrame();
}

}  // namespace client::legacy
