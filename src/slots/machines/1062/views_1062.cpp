/*
 * Shows the numbers on candies, the step of the pot, the wins of a feature and the scenery of each
 * mode. A mode change enters through BackgroundControl1062::Set, which looks up the music, sounds,
 * trigger and reels of the mode in SceneryOf and applies them, and then shows and resets the win
 * panel for the features. Candies, pot and panel also put their state into words, so they keep it
 * in fields or read it back from the texts. Amounts reach the screen through SetNumber, which
 * counts over a duration or sets the number at once when that is 0.
 */
#include "slots/machines/1062/views_1062.h"

#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/common/common.h"

namespace slots::s1062 {

FIELDS(CandySymbol1062, numText, freeText)
FIELDS(CandyPot1062, animator)
FIELDS(PotTrail1062, animator)
FIELDS(PotMystery1062)
FIELDS(FeatureWinPanel1062, root, ani, winImage, winCoinText, totalWinCoinText, fadeDelayTime,
       fadeTime)
FIELDS(BackgroundControl1062, machineAnimator, potTransform, normalReelGroup, spinMatchReelGroup,
       collectWinReelGroup, upgradeWinReelGroup, majorWinWinReelGroup, jackpotHUD,
       beforeBigWinObject, normalBg, freeBg, winPanel, pot, winSoundPlayer, baseBGM, freeBGM,
       spinMatchBGM, collectWinBGM, upgradeWinBGM, majorWinBGM)

// --- candies

Ref<CandySymbol1062> CandyOf(Ref<Symbol> symbol) { return symbol->GetComponent<CandySymbol1062>(); }

void CandySymbol1062::SetNum(int64_t num, float duration) {
  // Holds the final amount at once, while the text may still be counting. AddNum(50) during a
  // count to 100 therefore aims at 150, and not at 50 more than the number on screen.
  dpNum = num;
  SetNumber(numText, num, {.kmb = kmbOption}, duration);
  // A candy whose game is still to come has no amount yet.
  SetWords(num == 0 ? "" : StringUtils::ToKMB(num, kmbOption));
}

void CandySymbol1062::SetFree(int num) {
  freeText->text = std::to_string(num);
  // The amount has precedence in the words. On a candy without one, SetNum(0) followed by
  // SetFree(8) gives "8 free"; in the reverse order SetNum would wipe the words again.
  if (dpNum == 0) SetWords(Format("{0} free", num));
}

void CandySymbol1062::SetEmptyNum() {
  // The exchange clears the amount and tells whether there was one. The texts are cleared after
  // this call, so no number that it writes can remain on an empty candy.
  if (std::exchange(dpNum, 0) != 0) SetNumber(numText, 0, {}, 0);  // also ends a count
  if (numText) numText->text.clear();
  if (freeText) freeText->text.clear();
  SetWords({});
}

// The reel group describes a cell by its symbol's value.
void CandySymbol1062::SetWords(std::string_view words) {
  // Without a Symbol on the same object the words are dropped.
  if (auto symbol = GetComponent<Symbol>()) symbol->SetValue(words);
}

// --- the pot

void CandyPot1062::ShowStep(int step, std::string_view trigger) {
  step_ = step;
  isHit_ = false;
  // The step is set before the trigger, so that the transition which the trigger starts already
  // finds the new step.
  animator->SetInteger("Step", step);
  animator->SetTrigger(trigger);
}

void CandyPot1062::SavePot() { animator->SetTrigger("Save"); }
void CandyPot1062::FakePot() { animator->SetTrigger("Fake"); }
void CandyPot1062::HitPot() {
  // Stays set until ShowStep sets the pot to a step again, and until then the description speaks
  // of the burst.
  isHit_ = true;
  animator->SetTrigger("Hit");
}

void CandyPot1062::Describe(Description& out) {
  out.Line(isHit_ ? "The candy pot bursts" : Format("Candy pot: step {0}", step_));
}

void PotTrail1062::OnEnabled() {
  Base::OnEnabled();
  // Drawn at each enabling, so a trail that is used again can change its colour.
  animator->SetInteger("CandyColor", RandomInt(0, CANDY_COLOR_NUM));
}

// --- the win panel

void FeatureWinPanel1062::Reset() {
  // Back to the state before the first win: the caption shows, both numbers are 0, and the total
  // stays hidden until SetTotalWin turns it on.
  ShowCaption(true);
  SetNumber(winCoinText, 0, {}, 0);
  SetNumber(totalWinCoinText, 0, {}, 0);
  totalWinCoinText->object->SetActive(false);
}

void FeatureWinPanel1062::SetWin(int64_t coins, float duration) {
  // Clearing the win or setting an amount at once first ends running fades, which would otherwise
  // go on changing the alphas set below.
  if (coins == 0 || (coins > 0 && duration == 0)) StopFades();
  if (coins != 0) {
    ShowCaption(false);
    SetNumber(winCoinText, coins, {.prefix = "+"}, duration);
  } else if (duration == 0) {
    ShowCaption(true);
    SetNumber(winCoinText, 0, {}, 0);
  } else {
    // A zero with a duration lets the last win linger. With the default times its text fades out
    // from 0.5 to 0.7 seconds, and the caption fades in from 0.75 to 0.95.
    Tween::Fade(winCoinText, 0, fadeTime).SetDelay(fadeDelayTime);
    // The number goes to 0 only when the caption is back. By then its text is invisible, so the
    // jump is not seen.
    Tween::Fade(winImage, 1, fadeTime)
        .SetDelay(fadeDelayTime * 1.5f)
        .OnComplete([text = winCoinText] { SetNumber(text, 0, {}, 0); });
  }
}

void FeatureWinPanel1062::SetTotalWin(int64_t coins, float duration) {
  totalWinCoinText->object->SetActive(true);
  SetNumber(totalWinCoinText, coins, {}, duration);
  // The animation belongs to a win that counts up; a total that is set at once or is zero appears
  // without it.
  if (coins > 0 && duration > 0) ani->SetTrigger("Win");
}

void FeatureWinPanel1062::Describe(Description& out) {
  // The panel describes its own texts below, so its children must not repeat them.
  out.HideChildren();
  if (!root->IsActive()) return;
  out.Line(Format("Feature win: {0:N0}", GetNumber(totalWinCoinText)));
  // The last win is hidden by its alpha and not by deactivation, so the alpha tells whether it can
  // be seen.
  if (winCoinText->Alpha() > 0) out.Add(winCoinText->text);
}

// The caption and the last win share a place, so one is opaque while the other is transparent.
void FeatureWinPanel1062::ShowCaption(bool on) {
  winImage->SetAlpha(on ? 1 : 0);
  winCoinText->SetAlpha(on ? 0 : 1);
}

void FeatureWinPanel1062::StopFades() {
  Tween::KillOf(winImage);
  Tween::KillOf(winCoinText);
}

// --- the background

auto BackgroundControl1062::SceneryOf(SlotMode mode) const -> Scenery {
  switch (mode) {
    // Leaves the switch for the return at the end, which also serves any value without a case.
    case SlotMode::Normal: break;
    case SlotMode::Scatter:
    // Scatter and candy free games look and sound the same here. What differs between them is the
    // win panel, which Set decides by the mode itself.
    case SlotMode::Free: return {freeBGM, WINSOUND_FREE_INDEX, TRIGGER_FREE, normalReelGroup};
    case SlotMode::SpinMatch:
      return {spinMatchBGM, WINSOUND_SPINMATCH_INDEX, TRIGGER_SPIN_MATCH, spinMatchReelGroup};
    case SlotMode::CollectWin: return {collectWinBGM, {}, TRIGGER_COLLECT_WIN, collectWinReelGroup};
    case SlotMode::UpgradeWin: return {upgradeWinBGM, {}, TRIGGER_UPGRADE_WIN, upgradeWinReelGroup};
    case SlotMode::MajorWin:
      return {majorWinBGM, WINSOUND_MAJORWIN_INDEX, TRIGGER_MAJOR_WIN, majorWinWinReelGroup};
  }
  return {baseBGM, WINSOUND_BASE_INDEX, TRIGGER_NORMAL, normalReelGroup};
}

void BackgroundControl1062::Set(SlotMode mode) {
  currentMode = mode;
  Scenery scenery = SceneryOf(mode);
  // Free music that is already playing goes on, so a change from Scatter to Free does not start it
  // again. The music of the other modes is started at each call.
  if (scenery.bgm != freeBGM || !freeBGM->IsInPlay()) Play(scenery.bgm);
  if (scenery.jukebox) winSoundPlayer->SelectJukeBox(*scenery.jukebox);
  machineAnimator->SetTrigger(scenery.trigger);
  // Goes through all five groups, so whichever was active before is turned off. Normal, Scatter
  // and Free leave the same group on.
  for (Ref<SceneObject> reels : {normalReelGroup, spinMatchReelGroup, collectWinReelGroup,
                                 upgradeWinReelGroup, majorWinWinReelGroup})
    reels->SetActive(reels == scenery.reels);
  // Visible in Normal, Scatter and Free, which play on the normal reels, and hidden in the four
  // other modes.
  jackpotHUD->SetActive(scenery.reels == normalReelGroup);
  winPanel->Show(mode >= SlotMode::Free);
  // Entering a feature starts the panel afresh, so the total of the one before does not show
  // through.
  if (mode >= SlotMode::Free) winPanel->Reset();
  for (const Ref<DisplayToggle>& toggle : normalBg) toggle->SetIsOn(mode == SlotMode::Normal);
  for (const Ref<DisplayToggle>& toggle : freeBg) toggle->SetIsOn(mode != SlotMode::Normal);
}

void BackgroundControl1062::PlayFreeBgm() { Play(freeBGM); }
// Goes by the mode of the last Set. PlayFreeBgm leaves that mode alone, so a call here afterwards
// brings back the music that belongs to it.
void BackgroundControl1062::PlayBgm() { Play(SceneryOf(currentMode).bgm); }

void BackgroundControl1062::SetWinPanel(Ref<SceneObject> parent) {
  winPanel->object->SetParent(parent);
  // The panel gets a new parent first, and then sits at its origin at normal size, whatever offset
  // and scale it had in the machine.
  winPanel->object->SetLocalPosition({});
  winPanel->object->SetLocalScale({1, 1, 1});
}

// The panel has moved out of the machine, and would outlive it.
void BackgroundControl1062::OnDestroyed() {
  if (winPanel) winPanel->object->Destroy();
}

}  // namespace slots::s1062
