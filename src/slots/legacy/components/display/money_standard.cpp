/*
 * Plays the sounds that go with a win's count-up and switches the spin button and the win effect
 * around it. PlaySound starts a routine that may mute the music, play a jingle for the grade and
 * then run the coins; StopSound ends that routine, silences the sources and brings the music back.
 * The two belong in pairs, since a mute or looping coins can last until StopSound. SetSound has to
 * fill the sources beforehand, as StartSounds does nothing without them.
 */
#include "slots/legacy/components/display/money_standard.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/win_effects.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/hub/hub.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(SlotGameMoneyCommon)
METHODS(SlotGameMoneyCommon, OnShowScore, OnSkipScore)
FIELDS(SlotMachineGameMoneyStandard)
FIELDS(SlotGameMoneyStandard)
FIELDS(SlotMachineGameMoneyTextUUI)

namespace {
using WinGrade = SlotGameMoneyBase::MultipleType;
}

// Each name gets one AudioSource on this object. A later call with the same name reuses that
// source and replaces its clip and loop flag; names not in the new list stay.
void SlotGameMoneyCommon::SetSound(const std::vector<Ref<AudioSource>>& audioSources) {
  if (audioSources.empty())
    return zqDebug::LogError("SlotGameMoneySoundStandard::SetSound::audioSource is null");
  for (Ref<AudioSource> given : audioSources) {
    const std::string& name = given->object->name;
    Ref<AudioSource>& own = scoringSound[name];
    if (!own) own = object->AddComponent<AudioSource>();
    own->clip = given->clip;
    own->loop = IsLoop(name);
  }
}

Ref<AudioSource> SlotGameMoneyCommon::Play(std::string_view name) {
  auto found = scoringSound.find(name);
  if (found == scoringSound.end()) return {};
  found->second->Play();
  return found->second;
}

void SlotGameMoneyCommon::StartSounds() {
  if (!scoringSound.empty()) sounds_ = StartRoutine(PlaySoundCoroutine());
}

void SlotGameMoneyCommon::StopSounds() {
  if (scoringSound.empty()) return;
  // The routine has to go first: one still waiting between jingle and coins would start CoinLoop
  // after the sources were stopped. ScoreEnd is played after the loop below, which would otherwise
  // cut it off.
  sounds_.Stop();
  for (const auto& [name, source] : scoringSound) source->Stop();
  if (auto end = scoringSound.find("ScoreEnd"); end != scoringSound.end())
    end->second->PlayOneShot(end->second->clip);
  Hub().sound->audioBgmSource->mute = false;
}

Routine SlotGameMoneyCommon::PlaySoundCoroutine() {
  if (!Hub().IsBonusGame) co_await PlaySoundCongratulation(false);
  co_await PlayCoins();
}

Routine SlotGameMoneyCommon::PlaySoundCongratulation(bool musicWithoutJingle) {
  static constexpr struct {
    WinGrade::Grade from;
    std::string_view sound;
    double seconds;
  } kJingles[] = {{WinGrade::MEGA_WIN, "Point3", 2},
                  {WinGrade::HUGE_WIN, "Point2", 1},
                  {WinGrade::BIG_WIN, "Point1", 1}};

  // Not by the volume, which a fade may be raising.
  Hub().sound->audioBgmSource->mute = true;
  // The rows run from the highest grade down and the first one reached wins, so a HUGE_WIN passes
  // over the MEGA_WIN row, plays Point2 and waits 1 second. A value of 0 matches no row. Without a
  // jingle the music stays muted until StopSounds, unless musicWithoutJingle is set.
  int value = moneyController->Multiple.Value();
  for (const auto& jingle : kJingles) {
    if (value == 0 || value < WinGrade(jingle.from).Value()) continue;
    Play(jingle.sound);
    co_return co_await Seconds(jingle.seconds);
  }
  if (musicWithoutJingle) Hub().sound->audioBgmSource->mute = false;
}

Routine SlotGameMoneyCommon::PlayCoins() {
  constexpr double kOverlap = 0.1;
  // CoinLoop starts just before Coin has ended, so that no gap is heard: a clip of 1.5 seconds is
  // followed after 1.4. With no Coin or no clip the loop starts at once.
  if (Ref<AudioSource> first = Play("Coin"); first && first->clip)
    co_await Seconds(first->clip->length - kOverlap);
  Play("CoinLoop");
}

bool SlotGameMoneyCommon::AreLinesStillShown() {
  const SlotGameReelEventBase& lines = *Hub().reelEvent;
  return Hub().IsShowAllLineEvent() && lines.IsPlayingShowLineEvent && !lines.ShowOnce;
}

// --- the newer machines

void SlotMachineGameMoneyStandard::OnCreated() {
  slotMachineWinScoreEffect = FindInScene<SlotMachineWinScoreEffect>();
  slotGameButtonState = FindInScene<SlotMachineGameButtonState>();
}

bool SlotMachineGameMoneyStandard::IsLoop(std::string_view name) const {
  // These loop until StopSounds, because the classic branch of PlaySoundCoroutine starts a single
  // sound and returns.
  return Base::IsLoop(name) || name == "Coin_NONE" || name == "Coin_HUGE_WIN" ||
         name == "Coin_MEGA_WIN";
}

Routine SlotMachineGameMoneyStandard::PlaySoundCoroutine() {
  if (UseFunc(Flag::CLASSIC)) {
    WinGrade grade = moneyController->Multiple;
    if (grade == WinGrade::NONE) Play("Coin_NONE");
    // The sound names are not those of the grades: BIG_WIN takes Coin_HUGE_WIN, while HUGE_WIN and
    // MEGA_WIN share Coin_MEGA_WIN. This branch plays no jingle and does not mute the music.
    if (grade == WinGrade::BIG_WIN) Play("Coin_HUGE_WIN");
    if (grade == WinGrade::HUGE_WIN || grade == WinGrade::MEGA_WIN) Play("Coin_MEGA_WIN");
    co_return;
  }
  if (!Hub().IsBonusGame) co_await PlaySoundCongratulation(UseFunc(Flag::PHARAOH_FREE));
  if (Hub().sound->audioMainCoinAudio && moneyController->Multiple == WinGrade::NONE)
    co_return Hub().sound->OnCoinBgm();
  co_await PlayCoins();
}

Routine SlotMachineGameMoneyStandard::PlaySound(int64_t score) {
  if (slotMachineWinScoreEffect) slotMachineWinScoreEffect->ShowScoreEffect(score);
  StartSounds();
  slotGameButtonState->SetSkip(true);
  co_await NextFrame();
  slotGameButtonState->AutoSpinButtonInOuttro(false);
}

Routine SlotMachineGameMoneyStandard::StopSound() {
  StopSounds();
  Hub().sound->OffCoinBgm();
  if (!AreLinesStillShown()) {
    slotGameButtonState->AutoSpinButtonInOuttro(true);
    co_await NextFrame();
    slotGameButtonState->SetSkip(false);
    if (Hub().IsBonusGame) slotGameButtonState->OnDisableSpin();
  }
  if (!slotMachineWinScoreEffect || Hub().IsBonusGame) co_return;
  co_await (UseFunc(Flag::CLASSIC) ? slotMachineWinScoreEffect->ResetWinScoreClassic()
                                   : slotMachineWinScoreEffect->ResetWinScore());
}

// --- the older machines

void SlotGameMoneyStandard::OnCreated() {
  winScoreEffect = FindInScene<WinScoreEffect>();
  slotGameButtonState = FindInScene<SlotGameButtonState>();
}

Routine SlotGameMoneyStandard::PlaySound(int64_t score) {
  if (winScoreEffect) winScoreEffect->ShowScoreEffect(score);
  StartSounds();
  slotGameButtonState->SetSkip(true);
  co_await NextFrame();
  slotGameButtonState->AutoSpinButtonInOuttro(false);
}

Routine SlotGameMoneyStandard::StopSound() {
  StopSounds();
  // Undoes PlaySound: the button is switched back first and skipping ends a frame later. In a
  // bonus game the spin is disabled before that, whereas the newer variant does it last.
  if (!AreLinesStillShown()) {
    if (Hub().IsBonusGame) slotGameButtonState->OnDisableSpin();
    slotGameButtonState->AutoSpinButtonInOuttro(true);
    co_await NextFrame();
    slotGameButtonState->SetSkip(false);
  }
  if (winScoreEffect && !Hub().IsBonusGame) co_await winScoreEffect->ResetWinScoreTextAnimation();
}

}  // namespace client::legacy
