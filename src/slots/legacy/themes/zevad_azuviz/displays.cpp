/*
 * Shows the state of the bonus game: camera, counters, pay table, symbol effects and music. Most
 * of it reads Spin() and currentLevel, so the game's states must set these before they call in
 * here. Levels count from 1, hence the currentLevel - 1 in the lookups. The animator is only given
 * parameters; the counting of a score and the music fade run as routines over several frames.
 */
#include "engine/core/screen.h"
#include "engine/ui/description.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/themes/zevad_azuviz/free_game.h"

namespace client::legacy {

void ZevadAzuvizFreeGameManager::InitDisplays() {
  InitCamera();
  SetValueUnderCount();
  // The level totals start from zero; a restored game adds its finished spins after this.
  for (const Ref<CasinoString>& text : underScoreTexts) text->SetNumValue(0);
  InitPaytableEffects();
  GameBGMOnOff(true);
}

void ZevadAzuvizFreeGameManager::Describe(Description& out) {
  // Besides keeping quiet between games, this guards the lookup below, which has no entry for
  // level 0.
  if (currentLevel == 0 || isResult) return;
  out.Line(Format("Level {0} pays x{1}. Spins left: {2}", currentLevel,
                  ZevadAzuvizFreeGameInfo::kMultiple[currentLevel - 1],
                  std::ssize(freeGameInfo) - currentSpinCount));
  if (currentState != GameState::AwardPrize) return;
  for (size_t row = 0; row < Spin().lineScores.size(); ++row)
    if (const int64_t score = Spin().lineScores[row]; score > 0)
      out.Line(Format("Row {0} pays {1:N0}", row + 1, score));
}

// --- the camera

// The layout is worked out to three decimals, and its result cut to two.
Rect ZevadAzuvizFreeGameManager::ViewportOf(std::span<const Vec3> levels, int levelIndex,
                                            Vec2 screen) {
  // On a taller screen the height and the gaps between levels shrink by the ratio, while the
  // lowest edge moves up. A 1080 by 2400 screen has a ratio of 0.8. With edges at 0.3 and 0.5, the
  // first moves to about 0.36, the gap of 0.2 becomes 0.16, and the second level lies near 0.52.
  const Vec3 level = levels[levelIndex];
  const float ratio = screen.x / screen.y / 0.5625f, shrink = 1 - ratio;
  if (ratio >= 1) return {0, level.x, 1, level.y};
  auto cut = [](float value, float scale = 1000) { return std::trunc(value * scale) / scale; };
  float y = levels[0].x + shrink * levels[0].x;
  if (levelIndex > 0) {
    y = cut(y);
    for (int k = 1; k < levelIndex; ++k) {
      const float gap = cut(levels[k].x - levels[k - 1].x);
      y += cut(gap - cut(shrink * gap));
    }
    const float gap = cut(cut(level.x - levels[levelIndex - 1].x));
    y += gap - cut(shrink * gap);
  }
  return {0, cut(y, 100), 1, ratio * level.y};
}

void ZevadAzuvizFreeGameManager::InitCamera() {
  zevadAzuvizCamera->orthographicSize = 136.5f;
  // A level without a viewport of its own keeps the camera's last rectangle.
  if (currentLevel <= std::ssize(freeCameraViewport))
    zevadAzuvizCamera->rect =
        ViewportOf(freeCameraViewport, currentLevel - 1, Screen::Current().Size());
}

// --- the panel below

void ZevadAzuvizFreeGameManager::SetValueUnderCount() {
  for (const Ref<CasinoString>& text : underCountTexts)
    text->SetNumValue(static_cast<double>(std::ssize(freeGameInfo) - currentSpinCount));
}

Routine ZevadAzuvizFreeGameManager::SetValueUnderScore(int index, int64_t score) {
  const Ref<CasinoString> text = underScoreTexts.at(index);
  // The score is added to what the level already shows: 500 and a win of 200 end at 700.
  // isCounted_ has to be false before this starts, or the counting is skipped.
  const double start = text->NumValue(), end = static_cast<double>(score);
  for (SlotGameMoneyBase::Counter counter(*Hub().money); counter.Current() < end && !isCounted_;) {
    counter.Step(score);
    text->SetNumValue(start + counter.Current());
    co_await NextFrame();
  }
  // Sets the exact sum, whether the counter overshot or was cut short by isCounted_.
  text->SetNumValue(start + end);
}

// --- the character and the pay table

void ZevadAzuvizFreeGameManager::EventAnimationCharacter() {
  // Cleared before the animator hears of the new level, since LevelUp waits for LevelAnimationEnd
  // to set it again.
  isLevel = false;
  if (++currentLevel == 1) director->CharacterSetInteger("Index", gameType + 1);
  director->CharacterSetInteger("Level", currentLevel);
}

void ZevadAzuvizFreeGameManager::EventAnimationEffect(bool value) {
  director->CharacterSetBool("Effect", value);
}

void ZevadAzuvizFreeGameManager::EventAnimationPayTable(bool value) {
  // The amounts are filled in before the table shows, and the flag is cleared so that the next
  // LevelUp waits for a new PayTableOff.
  if (value) {
    InputPayTableValue();
    isPayTableOff = false;
  }
  director->CharacterSetBool("PayTable", value);
  director->CharacterSetBool("Score", value);
}

void ZevadAzuvizFreeGameManager::InputPayTableValue() {
  // A bet of 100 at a level multiple of 2 makes an entry of 5 read 1000. The design needs a
  // multiple for each text, as at() throws otherwise.
  const int64_t unit = betMoney * ZevadAzuvizFreeGameInfo::kMultiple[currentLevel - 1];
  for (size_t i = 0; i < payTableScores.size(); ++i)
    payTableScores[i]->SetNumValue(static_cast<double>(payTableMultiple[gameType].at(i) * unit));
}

void ZevadAzuvizFreeGameManager::InitPaytableEffects() {
  for (const Ref<SceneObject>& effect : paytableEffects) effect->SetActive(false);
}

void ZevadAzuvizFreeGameManager::PaytableEffectShow() {
  for (size_t row = 0; row < Spin().lineScores.size(); ++row) {
    const auto score = static_cast<double>(Spin().lineScores[row]);
    SceneObject& effect = *paytableEffects.at(row);
    // A row's place in the table is found by its amount, so the texts must still be those of the
    // spin's level. The first equal amount wins; without one the effect stays as it was.
    const auto entry = std::ranges::find_if(
        payTableScores, [score](const auto& text) { return text->NumValue() == score; });
    if (score < 1) {
      effect.SetActive(false);
    } else if (entry != payTableScores.end()) {
      effect.SetPosition((*entry)->object->Position());
      effect.SetActive(true);
    }
  }
}

// --- the symbols

SymbolSprite& ZevadAzuvizFreeGameManager::SymbolAt(int reel, int row) const {
  return *zevadAzuvizReelManager->reelManager->Reel(reel).GetLineIndexReel(row).symbol;
}

void ZevadAzuvizFreeGameManager::SymbolAnimationPlay(bool play) {
  for (int reel = 0; reel < ZevadAzuvizReelManager::kSize; ++reel)
    for (int row = 0; row < ZevadAzuvizReelManager::kSize; ++row)
      if (Spin().animationInfo[reel][row]) SymbolAt(reel, row).PlayScatter(play, play, false);
}

void ZevadAzuvizFreeGameManager::SymbolShowScore(bool isActive) {
  for (int row = 0; row < ZevadAzuvizReelManager::kSize; ++row)
    if (const int64_t score = Spin().lineScores[row]; score != 0)
      isActive ? SymbolAt(0, row).ShowScore(score) : SymbolAt(0, row).ShowScore(true);
}

void ZevadAzuvizFreeGameManager::SymbolShowROT(bool play) {
  for (int row = 0; row < ZevadAzuvizReelManager::kSize; ++row) {
    // Without such a row the character's effect is not touched either.
    if (!Spin().isROT[row]) continue;
    for (int reel : {0, 1}) SymbolAt(reel, row).PlayScatter(play, play, false);
    EventAnimationROT(play);
  }
}

// --- the music

void ZevadAzuvizFreeGameManager::GameBGMOnOff(bool value) {
  // Two fades at once would both write the volume.
  fading_.Stop();
  fading_ = StartRoutine(AudioSourceFadeInOut(bgm, value, 1));
}

Routine ZevadAzuvizFreeGameManager::AudioSourceFadeInOut(Ref<AudioSource> target, bool on,
                                                         float fadeTime) {
  if (on) target->Play();
  for (float part = 0; part <= 1; part += Clock::Delta() / fadeTime) {
    target->volume = on ? part : 1 - part;
    co_await NextFrame();
  }
  // The loop can end short of its goal: steps of 0.3 reach 0.9 and then leave.
  target->volume = on ? 1 : 0;
  if (!on) target->Stop();
}

}  // namespace client::legacy
