/*
 * Fills and runs the popups of the quest and its free games. The map popup either rests at a
 * position or starts Move, which walks the quest HUD from start to end and then closes the popup;
 * either way the pending routine is held in autoClose_. The intro popup hands control back through
 * a callback that its animation fires. The bonus and jackpot popups choose which pictures to show
 * around the Initialize of their base class.
 */
#include "slots/machines/1046/popups_1046.h"

#include "slots/machines/common/common.h"

namespace slots::s1046 {

FIELDS(QuestMapPopup1046, questHUD, closeButton, moveStartDelay, freeSFX, bonusFreeSFX)
FIELDS(FreeGameIntroPopup1046, questHUD, characterRoot, characterShakeDuration,
       characterShakeStrength, characterShakeVibrato, characterShakeRandomness)
METHODS(FreeGameIntroPopup1046, EndAnimation, ShakeCharacter, ShakeCharacterOnlyBonus)
FIELDS(BonusSymbolView1046::BonusSymbol, id, target)
FIELDS(BonusSymbolView1046, symbols)
FIELDS(BonusFreeSpinPopup1046, bonusSymbolView)
FIELDS(JackpotPopup1046::GradeVisual, visuals)
FIELDS(JackpotPopup1046, jackpotGrade)

// --- the map

void QuestMapPopup1046::Play(QuestPosition at) {
  mode = Mode::Normal;
  // A close time of 0 starts no timer, so the map stays open until something calls Close.
  Initialize(at, true, 0);
}

void QuestMapPopup1046::PlayMove(Mode kind, QuestMove move) {
  mode = kind;
  // Only a reset asks the HUD for its step sounds and forces the end state; the other two modes
  // have an arrival sound in Move.
  Initialize(move, false, kind == Mode::Reset, kind == Mode::Reset);
}

void QuestMapPopup1046::Initialize(QuestPosition at, bool useCloseButton, float autoCloseTime) {
  questHUD->SetChapter({0, 0});
  questHUD->SetChapter(at);
  SetShown(closeButton, useCloseButton);
  if (autoCloseTime > 0) autoClose_ = StartRoutine(CloseLater(autoCloseTime));
}

void QuestMapPopup1046::Initialize(QuestMove move, bool useCloseButton, bool enableSound,
                                   bool forceClear) {
  Initialize(move.start, useCloseButton, 0);
  autoClose_ = StartRoutine(Move(move, enableSound, forceClear));
}

Routine QuestMapPopup1046::Move(QuestMove move, bool enableSound, bool forceClear) {
  co_await Seconds(moveStartDelay);
  Ref<SoundPlayer> arrival = mode == Mode::BonusFree ? bonusFreeSFX : freeSFX;
  // The sound begins a quarter of a second before the first step ends: with a moveInterval of 1
  // the delay is 0.75.
  if (arrival && (mode == Mode::Free || mode == Mode::BonusFree))
    arrival->PlayWithDelay(move.moveInterval - 0.25f);
  co_await questHUD->SetChapter(move.start, QuestStepState::Clear, move.end, move.moveInterval,
                                enableSound);
  // The walk has already given the end step a state, so this must come after it. Force sends the
  // trigger even if the step holds it already.
  if (forceClear) questHUD->ChangeState(move.end, QuestStepState::ClearAndProgress, true);
  co_await CloseLater(move.autoCloseTime);
}

Routine QuestMapPopup1046::CloseLater(float seconds) {
  co_await Seconds(seconds);
  Close();
}

void QuestMapPopup1046::Close() {
  // If the player closes the map early, a timer left running would call Close a second time.
  autoClose_.Stop();
  Base::Close();
}

// --- the intro

void FreeGameIntroPopup1046::Initialize(QuestPosition at, bool isBonus,
                                        std::function<void()> onAnimationEnd) {
  isBonus_ = isBonus;
  onAnimationEnd_ = std::move(onAnimationEnd);
  questHUD->SetChapter(at);
}

void FreeGameIntroPopup1046::EndAnimation() {
  // The callback is optional. It is kept after the call, so each further end event calls it again.
  if (onAnimationEnd_) onAnimationEnd_();
}

void FreeGameIntroPopup1046::ShakeCharacter() {
  RestartShake(characterRoot, characterShakeDuration, characterShakeStrength, characterShakeVibrato,
               characterShakeRandomness, Ease::Linear);
}

void FreeGameIntroPopup1046::ShakeCharacterOnlyBonus() {
  // The flag comes from Initialize, which therefore has to run before the animation sends this
  // event.
  if (isBonus_) ShakeCharacter();
}

// --- bonus free games and jackpots

void BonusSymbolView1046::SetAllSymbolsActive(bool on) {
  for (const BonusSymbol& symbol : symbols) SetShown(symbol.target, on);
}

void BonusSymbolView1046::SetSymbolActive(std::string_view id, bool on) {
  auto found = std::ranges::find(symbols, id, &BonusSymbol::id);
  // An id without a picture is passed over, and of several entries with the same id only the first
  // is switched.
  if (found != symbols.end()) SetShown(found->target, on);
}

void BonusFreeSpinPopup1046::Initialize(const std::vector<std::string>& syms, int count,
                                        bool enableAutoClose, bool useVibrate, bool muteBgm) {
  Base::Initialize(count, enableAutoClose, useVibrate, muteBgm);
  if (!bonusSymbolView) bonusSymbolView = GetComponent<BonusSymbolView1046>();
  // Hiding everything first keeps pictures from an earlier opening from staying on beside the new
  // ones.
  bonusSymbolView->SetAllSymbolsActive(false);
  for (const std::string& id : syms) bonusSymbolView->SetSymbolActive(id, true);
}

void JackpotPopup1046::Initialize(int jackpotIndex, int64_t coins, bool enableAutoClose,
                                  std::function<void()> shareAction, bool vibrate,
                                  std::optional<WinSoundInfo> soundInfo) {
  LogDebug("JackpotPopup  jackpotGrade : {0}", jackpotIndex);
  // An index outside the list, such as -1, matches no grade and so hides all the visuals.
  for (int grade = 0; grade < std::ssize(jackpotGrade); ++grade)
    for (const Ref<SceneObject>& visual : jackpotGrade[grade].visuals)
      SetShown(visual, grade == jackpotIndex);
  Base::Initialize(coins, enableAutoClose, std::move(shareAction), vibrate, std::move(soundInfo));
}

}  // namespace slots::s1046
