/*
 * Runs a light over the gold pieces until it rests on a chosen one, fills the pieces with the
 * multipliers of a turn, and plays the music and step sounds. StartBonus starts a routine that
 * lights one piece per step and raises RunAction, which the sound component answers with a clip.
 * The notices are shared by all lights, so the sounds need no reference to a board. The pieces'
 * values, colours and won texts are set by separate calls, and ValueChange has to come before
 * those that read the table. Colour changes go through Paint, which ends a running fade first.
 */
#include "slots/legacy/themes/classic/scarab_board.h"

#include "engine/animation/tween.h"
#include "engine/text/format.h"
#include "engine/ui/description.h"

namespace client::legacy {

FIELDS(ScarabBonusGame, actionType, gapTime, acceleration, objects, startZeroNumber)
FIELDS(ScarabBonusGameGoldObjectList, goldPiece, goldObjectList, goldTextObjectList)
FIELDS(ScarabBonusGameGold, goldObjectList, goldImages, goldColorEventTime, gold1, gold2)
FIELDS(ScarabBonusGameGoldAnimation, gold)
METHODS(ScarabBonusGameGoldAnimation, PlayGoldAnimation, StopGoldAnimation)
FIELDS(ScarabBonusGameSound, bonusBGM, pieceSoundClips1, pieceSoundClips2, goldInEffect,
       goldOutEffect, soundNextTime)

namespace {

constexpr Color kLitGold{1, 1, 1, 1}, kDimGold{0.352f, 0.352f, 0.352f, 1};
constexpr double kDimmingTime = 0.2;

// Each in place of the fade that is under way.
void Paint(Ref<Graphic> graphic, Color color) {
  Tween::KillOf(graphic);
  graphic->color = color;
}
void FadeGold(Ref<Graphic> graphic, Color from, Color to, double seconds) {
  Paint(graphic, from);
  Tween::Color(graphic, to, seconds);
}

}  // namespace

// --- the light ----------------------------------------------------------------------------------

void ScarabBonusGame::StartBonus(int target, float time) {
  // A call during a run is ignored, and its target is lost.
  if (std::exchange(isAvailable, true)) return;
  targetNumber = std::clamp(target, 0, static_cast<int>(objects.size()) - 1);
  // The normal light moves on before it shines, so the first piece lit after this is number 1, not
  // 0. Without it, the run goes on from where the last one ended.
  if (startZeroNumber) currentNumber = 0;
  StartRoutine(MoveStart(time));
}

Routine ScarabBonusGame::MoveStart(float time) {
  Any().StartAction.Raise();
  startTime_ = Clock::Game();
  tempGapTime = gapTime;
  while (ProcessTime() <= time) co_await Step(time);
  // At least one step follows the set time. With twelve pieces and target 5, a normal light at 3
  // needs two more steps, but one already at 5 goes a full round. A random light jumps straight to
  // the target.
  do {
    co_await Step(time);
  } while (currentNumber != targetNumber);
  // Cleared before the notice, so that a listener to EndAction can start the next run at once.
  isAvailable = false;
  Any().EndAction.Raise();
}

Routine ScarabBonusGame::Step(float time) {
  Action(time);
  co_await Seconds(tempGapTime);
  // With the default values the waits are 0.05, 0.055 and 0.0605 seconds, and the eleventh is
  // about 0.13.
  tempGapTime *= acceleration;
}

void ScarabBonusGame::Action(float time) {
  actionType == ActionType::NORMAL ? NormalAction() : RandomAction(time);
  Any().RunAction.Raise();
}

void ScarabBonusGame::RandomAction(float time) {
  Light(ProcessTime() > time ? targetNumber : RandomInt(0, static_cast<int>(objects.size())));
}

void ScarabBonusGame::Light(int number) {
  // The old piece is dimmed before the new one is lit. If a random step picks the same piece
  // twice, lighting it ends the fade just begun; the other way round it would go dark.
  if (currentObject) StopAction(currentObject);
  currentNumber = number;
  PlayAction(currentObject = objects.at(number));
}

void ScarabBonusGame::PlayAction(Ref<SceneObject> piece) {
  Paint(piece->GetComponent<Image>(), kLitGold);
  Paint(piece->GetComponentInChildren<Text>(true), kLitGold);
}

void ScarabBonusGame::StopAction(Ref<SceneObject> piece) {
  FadeGold(piece->GetComponent<Image>(), kLitGold, kDimGold, kDimmingTime);
  FadeGold(piece->GetComponentInChildren<Text>(true), kLitGold, kDimGold, kDimmingTime);
}

void ScarabBonusGame::Describe(Description& out) {
  std::string pieces;
  for (const Ref<SceneObject>& piece : objects) {
    const Ref<Text> number = piece->GetComponentInChildren<Text>();
    if (!number || number->text.empty()) continue;
    out.Label(number, "");
    // currentObject stays set after a run, so the colour is tested as well. With the texts 15X, 6X
    // and 10X and the light on the second, the line reads "Gold: 15X >6X< 10X".
    const bool isLit = piece == currentObject && number->color == kLitGold;
    pieces += Format(isLit ? " >{0}<" : " {0}", number->text);
  }
  if (!pieces.empty()) out.Line("Gold:" + pieces);
}

// --- the pieces ---------------------------------------------------------------------------------

void ScarabBonusGameGold::ValueChange(int turn) {
  // Any other turn leaves the table as it is. Turn 0 numbers the pieces' moves from 100 to 111,
  // turn 1 from 200 to 211.
  if (turn != 0 && turn != 1) return;
  currentGoldScoreList = turn == 0 ? goldScoreList1 : goldScoreList2;
  std::iota(currentMoveAnimatorNumber.begin(), currentMoveAnimatorNumber.end(), 100 * (turn + 1));
}

// In the first table 30 gives piece 9. A result of 0 is ambiguous: 15 is really on piece 0, and a
// multiple that is not in the table gives 0 too.
int ScarabBonusGameGold::GetScoreListNumber(int64_t multiple) const {
  const auto found = std::ranges::find(currentGoldScoreList, multiple);
  return found == currentGoldScoreList.end()
             ? 0
             : static_cast<int>(found - currentGoldScoreList.begin());
}

void ScarabBonusGameGold::ForAll(void (ScarabBonusGameGold::*action)(int index)) {
  for (int index = 0; index < goldObjectList->goldPiece; ++index) (this->*action)(index);
}

void ScarabBonusGameGold::SetGoldSprite(int index) {
  // The tier picks the image. A 15 reaches the limits 7 and 13 but not 100, so it is tier 2 and
  // takes the third of goldImages.
  goldObjectList->GetGoldImage(index)->sprite = SetGold(currentGoldScoreList.at(index))->sprite;
}

void ScarabBonusGameGold::SetNumber(int index, int number) {
  goldObjectList->GetGoldText(index)->text = Format("{0}X", number);
}

void ScarabBonusGameGold::GoldColorUp(int index) {
  FadeGold(goldObjectList->GetGoldImage(index), kDimGold, kLitGold, goldColorEventTime);
}

void ScarabBonusGameGold::GoldColorDown(int index) {
  FadeGold(goldObjectList->GetGoldImage(index), kLitGold, kDimGold, goldColorEventTime);
}

void ScarabBonusGameGold::GoldColorHide(int index) {
  Paint(goldObjectList->GetGoldImage(index), {kDimGold.r, kDimGold.g, kDimGold.b, 0});
}

void ScarabBonusGameGold::SetActiveText(int index) {
  // Switches off the piece and not its text, which is an object in a list of its own; PutBack
  // switches both on again.
  goldObjectList->goldObjectList.at(index)->SetActive(false);
}

void ScarabBonusGameGold::PutBack(int index) {
  goldObjectList->goldTextObjectList.at(index)->SetActive(true);
  goldObjectList->goldObjectList.at(index)->SetActive(true);
  Paint(goldObjectList->GetGoldImage(index), kDimGold);
}

void ScarabBonusGameGold::ShowGoldText() {
  for (int index = 0; index < goldObjectList->goldPiece; ++index) {
    PutBack(index);
    SetGoldSprite(index);
    SetGoldNumber(index);
    Paint(goldObjectList->GetGoldText(index), kDimGold);
  }
}

void ScarabBonusGameGold::ShowWon(Text& slot, int index) const {
  slot.object->SetActive(true);
  // Copies the text as it stands, so this has to come before HideNumber clears it.
  slot.text = goldObjectList->GetGoldText(index)->text;
}

void ScarabBonusGameGold::HideSubGoldText() {
  for (const Ref<Text>& slot : {gold1, gold2}) {
    slot->object->SetActive(false);
    slot->text.clear();
  }
}

// --- the chase ----------------------------------------------------------------------------------

void ScarabBonusGameGoldAnimation::PlayGoldAnimation() {
  // The test for an empty list also keeps Chase from dividing by a size of 0.
  if (!chase_ && !gold.empty()) chase_ = StartRoutine(Chase());
}

void ScarabBonusGameGoldAnimation::StopGoldAnimation() {
  chase_.Stop();
  for (const Ref<SceneObject>& piece : gold) Paint(piece->GetComponent<Image>(), kDimGold);
}

void ScarabBonusGameGoldAnimation::Play(Ref<SceneObject> piece) {
  Paint(piece->GetComponent<Image>(), kLitGold);
}

void ScarabBonusGameGoldAnimation::Stop(Ref<SceneObject> piece) {
  FadeGold(piece->GetComponent<Image>(), kLitGold, kDimGold, kDimmingTime);
}

Routine ScarabBonusGameGoldAnimation::Chase() {
  for (;; co_await NextFrame()) {
    goldCount %= gold.size();
    Play(gold[goldCount]);
    co_await Seconds(1);
    // The count moves on only after the wait, so a chase stopped while a piece shines starts again
    // on that piece.
    Stop(gold[goldCount++]);
  }
}

// --- sounds -------------------------------------------------------------------------------------

void ScarabBonusGameSound::OnCreated() {
  audioSource = object->AddComponent<AudioSource>();
  audioSource2 = object->AddComponent<AudioSource>();
  audioSource->loop = audioSource2->loop = true;
  audioSource->clip = bonusBGM;
  audioSource->volume = 0.45f;
}

void ScarabBonusGameSound::OnEnabled() {
  ScarabBonusGame::Any().RunAction.AddUntilDisabled(this, &ScarabBonusGameSound::GoldSound);
}

void ScarabBonusGameSound::PlayBonusBGM() {
  // A fade-out still running from before would otherwise pull the new music down to silence.
  Tween::KillOf(audioSource);
  audioSource->Play();
  audioSource->volume = 1;
}

void ScarabBonusGameSound::StopBonusBGMFadeOut() {
  audioSource->volume = 1;
  // Only the volume falls, over three seconds; the source itself is not stopped here.
  Tween::To(audioSource, &AudioSource::volume, 0, 3).SetEase(Ease::Linear);
}

void ScarabBonusGameSound::PlayEffect(Ref<AudioClip> clip) {
  if (clip) audioSource2->PlayOneShot(clip);
}

void ScarabBonusGameSound::GoldSound() {
  // Without a started timer the first clip plays at each step. With the timer started at 10 and
  // soundNextTime 4, steps after 14 take the later clips in turn: three of them play as 0, 1, 2,
  // 0.
  const bool isSeries = seriesFrom_ && Clock::Game() > *seriesFrom_ && !pieceSoundClips2.empty();
  PlayEffect(isSeries ? pieceSoundClips2[nextBigSound++ % pieceSoundClips2.size()]
                      : pieceSoundClips1);
}

void ScarabBonusGameSound::ResetSoundType() {
  seriesFrom_.reset();
  // The next series begins with its first clip again; starting the timer alone would not do that.
  nextBigSound = 0;
}

}  // namespace client::legacy
