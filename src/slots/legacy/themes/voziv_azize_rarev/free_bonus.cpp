/*
 * Lets the player open one of several chests for the multiplier of the free games, then shows what
 * the others held. StartFreeResultBonusGame fills in the texts and fades the game in, and a touch
 * or the end of the countdown leads to ButtonTouch. From there the scores are laid over the
 * chests, the total is counted up, and EndFreeResultBonusGame resets everything and tells the
 * sender. isSelect marks the pick and stops the blinking. Without a SlotGameController there is no
 * countdown, saving or counting.
 */
#include "slots/legacy/themes/voziv_azize_rarev/free_bonus.h"

#include "engine/text/text.h"
#include "engine/ui/collider.h"
#include "engine/ui/description.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/bonus/hosted/effects.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/hub/hub.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(VozivAzizeRarevFreeBonus, freeBonus, buttonParent, scoreParent, buttonSprites,
       buttonEffectSprites, buttonDisableSprites, selectScoreTopColor, selectScoreBottomColor,
       nonSelectScoreTopColor, nonSelectScoreBottomColor)
METHODS(VozivAzizeRarevFreeBonus, StartFreeResultBonusGame, OnSTOCallback, ButtonTouch,
        EndFreeResultBonusGame)

using MultiplierPick = VozivAzizeRarevFreeBonus;

void MultiplierPick::OnStarted() {
  slotGameController = FindInScene<SlotGameController>();
  // The order of the children sets the index that ties a button to its sprites and to the value
  // ButtonTouch receives.
  for (SceneObject* child : buttonParent->Children())
    buttons.push_back(child->GetComponent<ButtonBase>());
  for (SceneObject* child : scoreParent->Children())
    scores.push_back(child->GetComponent<zqLudraText>());
  ResetButtons();
  BonusEffects::FadeSetting(*freeBonus, false);
  scoreParent->SetActive(false);
  freeBonus->SetActive(false);
}

void MultiplierPick::ResetButtons() {
  for (size_t i = 0; i < buttons.size(); ++i) {
    // Each button needs a sprite in both lists, as at() throws on a shorter one. This also takes
    // back the sprite that ButtonTouch swaps.
    buttons[i]->normal = buttonSprites.at(i);
    buttons[i]->disable = buttonDisableSprites.at(i);
  }
  ButtonsDisable(false);
}

void MultiplierPick::ButtonsDisable(bool disabled) {
  for (const Ref<ButtonBase>& button : buttons) button->SetDISABLED(disabled);
}

Routine MultiplierPick::StartFreeResultBonusGame(SlotBonusGameInfo info) {
  if (slotGameController) slotGameController->sound->StopBgm();
  sender = info.sender;
  totalScore = info.playPoint;
  scoreParent->SetActive(false);
  // Entry 0 of the list is skipped. From {9, 5, 2} the texts are "5 X" and "2 X", and further ones
  // stay empty. The first text goes to whichever chest is picked.
  for (size_t i = 0; i < scores.size(); ++i)
    scores[i]->SetText(i + 1 < info.scoreList.size() ? Format("{0} X", info.scoreList[i + 1]) : "");
  freeBonus->SetActive(true);
  co_await BonusEffects::FadeInOut(freeBonus, true, 1);
  // Going on would start a countdown that ButtonTouch has already tried to stop.
  if (isSelect) co_return;  // already, during the fade
  blinking_ = StartRoutine(ButtonEffect(0.3f));
  if (slotGameController) BonusGame::StartCountdown(object, "OnSTOCallback");
}

Routine MultiplierPick::ButtonEffect(float delay) {
  // The pick is tested only between rounds, so a round ends on the normal sprites. At 0.3 seconds
  // a round takes 0.6.
  while (!isSelect)
    for (const auto* sprites : {&buttonEffectSprites, &buttonSprites}) {
      for (size_t i = 0; i < buttons.size(); ++i) buttons[i]->SetSprite(sprites->at(i));
      co_await Seconds(delay);
    }
}

void MultiplierPick::OnSTOCallback() {
  const int index = RandomInt(0, static_cast<int>(buttons.size()));
  // Running out of time takes the same path as a touch, with the index as text.
  StartRoutine(ButtonTouch(std::to_string(index)));
  if (Ref<AudioSource> sound = buttons[index]->audioSource) sound->PlayOneShot(sound->clip);
}

Routine MultiplierPick::ButtonTouch(std::string value) {
  const size_t picked = text::Parse<int>(value).value();
  // The first pick wins. A second touch, or a countdown ending at the same moment, finds the flag
  // set and leaves.
  if (std::exchange(isSelect, true)) co_return;
  BonusSoundController::StopBGM(freeBonus->GetComponent<AudioSource>());
  if (slotGameController) {
    BonusGame::StopCountdown();
    slotGameController->OnSaveFreeGame({1});
  }
  buttons.at(picked)->disable = buttonSprites[picked];  // it keeps its look
  buttons[picked]->SetDISABLED(true);
  // Waits for the blinking round to end, or it would put sprites back over the result. After a
  // pick during the fade there is nothing to wait for.
  co_await While([this] { return static_cast<bool>(blinking_); });
  ShowScores(picked);
  MultipleTouch();
}

void MultiplierPick::ShowScores(size_t picked) {
  std::vector<Ref<ButtonBase>> takers = buttons;
  // Moves the picked button to the front and keeps the order of the rest: picking 2 of 0, 1, 2, 3
  // gives 2, 0, 1, 3. Text 0 then lands on the picked chest.
  std::rotate(takers.begin(), takers.begin() + picked, takers.begin() + picked + 1);
  scoreParent->SetActive(true);
  for (size_t i = 0; i < scores.size(); ++i) {
    // Texts beyond the number of buttons are hidden.
    scores[i]->object->SetActive(i < takers.size());
    if (i >= takers.size()) continue;
    scores[i]->SetColor(i == 0 ? selectScoreTopColor : nonSelectScoreTopColor,
                        i == 0 ? selectScoreBottomColor : nonSelectScoreBottomColor);
    scores[i]->SetPosition(takers[i]->object->Position() - Vec3{0, 0, 1});
    takers[i]->SetDISABLED(true);
  }
}

void MultiplierPick::MultipleTouch() {
  if (!slotGameController) {
    StartRoutine(EndFreeResultBonusGame());
    return;
  }
  // The method is named by a string and listed in METHODS, so renaming it means changing both.
  BonusGame::CountUp(totalScore, object, "EndFreeResultBonusGame");
  // Only the older flow has these buttons.
  if (auto buttonState = FindInScene<SlotGameButtonState>()) buttonState->OnEnableSpin();
}

Routine MultiplierPick::EndFreeResultBonusGame() {
  // With a total of 0 there is nothing to count, so this pause leaves time to see the scores.
  if (totalScore < 1) co_await Seconds(2.5);
  co_await BonusEffects::FadeInOut(freeBonus, false, 1);
  BonusEffects::FadeSetting(*freeBonus, true);
  freeBonus->SetActive(false);
  scoreParent->SetActive(false);
  ResetButtons();
  isSelect = false;
  // Sent last, when buttons and isSelect are ready for another round.
  sender->SendMessage("OnFreeResultBonusGameEnd");
}

void MultiplierPick::Describe(Description& out) {
  if (!freeBonus->IsActive()) return;
  if (!isSelect) {
    for (int number = 0; const Ref<ButtonBase>& button : buttons)
      out.Label(button->GetComponent<Collider>(), Format("Chest {0}", ++number));
    return out.Line("Pick a multiplier for the free games");
  }
  out.HideChildren();
  // Between the pick and the end of the blinking there is no result to read out yet.
  if (!scoreParent->IsActive()) return;
  out.Line("The free games pay " + scores.at(0)->Text());
  out.Line("Not picked:");
  for (const Ref<zqLudraText>& other : scores | std::views::drop(1)) out.Add(other->Text());
}

}  // namespace client::legacy
