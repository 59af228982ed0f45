/*
 * Collects the scene objects of the cocktail game into lists indexed by row or button, and sets
 * the look of buttons and scores. Init runs when the component is created and fills the lists that
 * the sprite setters walk later. The message receiver passes the start and the end of the game on
 * to its own object by method name.
 */
#include "slots/legacy/themes/cocktail/design.h"

namespace client::legacy {

FIELDS(ZedaruzerIdidiSprites, normal, effect, disable)
FIELDS(Sector, buttons, scores, backgroundEffect)
FIELDS(ZedaruzerIdidiData, sector, sectorPos, sectorBackgroundEffect, buttonSprites,
       secondSButtonSprites, effectAnimator, secondMoveObject, movingScores, sectorEffect, glass,
       glassSprite, glassSprites, shaker, shakeBackground, windowScore, window, currentScore,
       clickEffect, shakeEffect, glassEffect, cockatilComplete, skipCollider, mainAudio, coinAudio,
       mainBgm, buttonSound, secondButtonSound, coinStandardSound, coinClimixSound, shakerSound,
       cocktailsPourSound, resultSound, selectedScoreColorTop, selectedScoreColorBottom,
       noSelectScoreColorTop, noSelectScoreColorBottom)
METHODS(ZedaruzerIdidiData, ButtonSpriteSetting, SecondButtonSpriteSetting)
FIELDS(ZedaruzerIdidiMessageRecever)
METHODS(ZedaruzerIdidiMessageRecever, StartBonusGame, ResultWindow)

namespace {
// Needs at least as many normal sprites as buttons, since at() throws past the end.
void SetRestingSprites(const std::vector<Ref<ButtonBase>>& buttons,
                       const ZedaruzerIdidiSprites& sprites) {
  for (size_t i = 0; i < buttons.size(); ++i)
    buttons[i]->normal = buttons[i]->disable = sprites.normal.at(i);
}
}  // namespace

void ZedaruzerIdidiData::Init() {
  // Emptied first, so that a repeated Init does not append the rows again.
  rows.clear();
  for (const char* name : {"Top", "Middle", "Bottom"}) {
    const size_t row = rows.size();
    // The rows gathered so far give the index: Top is 0, Middle 1, Bottom 2. sector.at(row) checks
    // the index before sector[row] uses it, because a braced list is evaluated left to right.
    rows.push_back({object->Find(name), sectorBackgroundEffect.at(row), sector.at(row).buttons,
                    buttonSprites.at(row), sector[row].scores});
  }
  second = object->Find("Second");
  secondAudio = second->GetComponent<AudioSource>();
  secondButtons.clear();
  secondScores.clear();
  secondMultiples.clear();
  // The buttons set the count, and Scores and Multiple need a child at the same index. i advances
  // only in the last statement, which therefore has to stay last.
  for (size_t i = 0; SceneObject * button : second->Find("Buttons")->Children()) {
    secondButtons.push_back(button->GetComponent<ButtonBase>());
    secondScores.push_back(second->Find("Scores")->Child(i)->GetComponent<zqLudraText>());
    secondMultiples.push_back(second->Find("Multiple")->Child(i++)->GetComponent<SpriteRenderer>());
  }
}

void ZedaruzerIdidiData::ButtonSpriteSetting() {
  for (const SectorPartition& row : rows) SetRestingSprites(row.buttons, row.buttonsImage);
}

void ZedaruzerIdidiData::SecondButtonSpriteSetting() {
  SetRestingSprites(secondButtons, secondSButtonSprites);
}

void ZedaruzerIdidiData::ShowScore(zqLudraText& score, Vec3 position, bool isSelected) const {
  if (isSelected)
    score.SetColor(selectedScoreColorTop, selectedScoreColorBottom);
  else
    score.SetColor(noSelectScoreColorTop, noSelectScoreColorBottom);
  score.SetPosition(position);
  score.object->SetActive(true);
}

void ZedaruzerIdidiMessageRecever::StartBonusGame(const SlotBonusGameInfo& start) {
  object->SendMessage("BonusGameInitialization", start, kRequireReceiver);
}

void ZedaruzerIdidiMessageRecever::ResultWindow(const std::string& value) {
  object->SendMessage("GameOver", value);
}

}  // namespace client::legacy
