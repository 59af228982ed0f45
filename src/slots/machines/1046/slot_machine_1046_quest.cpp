// Free games, each of which is a step on the road of the quest.
#include "engine/text/text.h"
#include "slots/machines/1046/slot_machine_1046.h"
#include "slots/machines/common/common.h"

namespace slots::s1046 {

// An answer that carries no quest step gives a default position.
QuestPosition SlotMachine1046::AnsweredQuestPosition() const {
  Extras extras = SpinExtras(*Info);
  if (!extras.Has(EXTRA_QUEST_STEP_INDEX)) return {};
  return {extras.Int(EXTRA_QUEST_CHAPTER_INDEX), extras.Int(EXTRA_QUEST_STEP_INDEX)};
}

// The result has two uses: null means that the position is no bonus chapter, and otherwise it
// lists the symbols removed there. It points into bonusChapterInfoList, so it must not be kept
// across a change of that list.
const std::vector<std::string>* SlotMachine1046::GetRemovedSymbols(QuestPosition at) const {
  auto found = std::ranges::find(bonusChapterInfoList, at, &BonusChapterInfo::Position);
  return found == bonusChapterInfoList.end() ? nullptr : &found->removedSymbols;
}

// --- states

Routine SlotMachine1046::FreespinStartState() {
  // Copied before UpdateQuestInfo, because the map shows the move from the old place to the new
  // one.
  QuestPosition start = questPosition;
  UpdateQuestInfo();
  bool isBonus = GetRemovedSymbols(questPosition) != nullptr;
  co_await OpenQuestMapForFreeGame(
      isBonus, {start, questPosition, questMapMoveInterval, questMapPopupFreeStartDuration});
  SetQuestHud(questPosition);
  // On a restart the reels already show free-game symbols. Saving them would overwrite the regular
  // ones that FreespinEndState loads back.
  if (!Info->IsFreespinRestart) SaveSymbols(false);
  ChangeSymbolsForFreeSpin(symbolsBeforeFreeStart);
  // Stays empty for a plain free game. For a bonus it keeps hold of the effect, which opens before
  // the base state and is closed after the intro.
  std::optional<PopupObject<PopupBehaviour>> effect;
  if (isBonus)
    effect = OpenOwnPopup<PopupBehaviour>(*this, POPUP_FREE_BONUS_EFFECT_1046)
                 .Async()
                 .SetBackgroundAlpha(0);
  SoundSystem::Instance().StopBGM(0.2f);
  // The music and the look change only after the base state is done, so its popup is still seen
  // over the regular game.
  co_await Base::FreespinStartState();

  PlayMusic(true);
  SetLook(true);
  co_await ShowFreeGameIntro(isBonus);
  if (effect && effect->GetPopup()) effect->GetPopup()->Close();
  co_await WaitForShowOfHuntingZone();
}

// Takes the machine back to the regular game, and starts the quest again if the step just played
// was the last.
Routine SlotMachine1046::FreespinEndState() {
  StopBGMwithDelay(freespinResultDelay);
  co_await Base::FreespinEndState();
  // Kept from before UpdateQuestInfo, for the comparison with the last step below.
  QuestPosition played = questPosition;
  UpdateQuestInfo();
  PlayMusic(false, 2.2f);
  // Symbols and look are swapped in the callback, as part of the hiding, and not after the wait.
  co_await WaitForHideOfHuntingZone([this](int) {
    LoadSymbols();
    SetLook(false);
  });

  // The last entry stands for the end of the quest, so the list must be in the order of the road
  // and hold at least one entry.
  QuestPosition last = bonusChapterInfoList.at(bonusChapterInfoList.size() - 1).Position();
  LogDebug("FreeSpinEnd - prev chapter : {0}, step : {1}", played.chapter, played.step);
  LogDebug("FreeSpinEnd - last chapter : {0} , step : {1}", last.chapter, last.step);
  LogDebug("FreeSpinEnd - isQuestAllClear : {0}", played == last);
  if (played == last)
    co_await OpenQuestMapForReset(
        {{0, 0}, questPosition, questMapClearMoveInterval, questMapPopupFreeEndDuration});
}

// --- the look and the music

void SlotMachine1046::SetLook(bool isFree) {
  SetQuestHudActive(!isFree);
  // Redrawn on both ways, so the HUD has the current position when it comes back.
  SetQuestHud(questPosition);
  SetEnemiesHudActive(isFree);
  SetBackground(isFree ? ReelMode::Free : ReelMode::Regular);
}

void SlotMachine1046::SetBackground(ReelMode mode) const {
  // Other modes leave the background as it is.
  if (mode != ReelMode::Free && mode != ReelMode::Regular) return;
  bgAnimator->SetTrigger(mode == ReelMode::Free ? ANIM_HASH_BG_FREE : ANIM_HASH_BG_NORMAL);
  reelBgRegular->SetActive(mode == ReelMode::Regular);
  reelBgFree->SetActive(mode == ReelMode::Free);
}

void SlotMachine1046::PlayMusic(bool isFree, float delay) const {
  // Without a clip for the mode no music is started, but the win sounds are still switched.
  if (Ref<SoundPlayer> music = isFree ? freeBGM : normalBGM) music->PlayWithDelay(delay);
  SelectWinSounds(*this, isFree ? WINSOUND_FREE_INDEX : WINSOUND_NORMAL_INDEX);
}

// Doesn't block. FreespinEndState lets it run beside the base state, so the music stops while the
// result is still to come.
RoutineHandle SlotMachine1046::StopBGMwithDelay(float delay) {
  return After(delay, [] { SoundSystem::Instance().StopBGM(1); });
}

// Fills the cells row by row from a comma-separated list. With 5 columns, cell 7 is reel 2, row 1.
// A short list leaves the remaining cells unchanged, and ids beyond the last cell are ignored.
void SlotMachine1046::ChangeSymbolsForFreeSpin(std::string_view ids) {
  if (ids.empty()) return;
  int columns = Info->ReelColumn, cells = columns * Info->ReelRow;
  for (int cell = 0; const std::string& id : text::Split(ids, ",")) {
    if (cell == cells) break;
    reelGroup->GetReel(cell % columns)->ChangeMainSymbol(cell / columns, text::Trim(id));
    ++cell;
  }
}

// --- popups

void SlotMachine1046::OpenQuestMap() {
  // Nothing waits for this map, unlike the two below, whose callers go on only after it closes.
  OpenOwnPopup<QuestMapPopup1046>(*this, POPUP_QUESTMAP_1046)
      .OnInitialize(&QuestMapPopup1046::Play, questPosition)
      .Async();
}

Routine SlotMachine1046::OpenQuestMapForFreeGame(bool isBonusFree,
                                                 QuestMapPopup1046::QuestMove move) {
  // The choice between two member functions works only while both have the same signature.
  return OpenOwnPopup<QuestMapPopup1046>(*this, POPUP_QUESTMAP_1046)
      .OnInitialize(isBonusFree ? &QuestMapPopup1046::PlayForBonusFreeGame
                                : &QuestMapPopup1046::PlayForFreeGame,
                    move)
      .Async()
      .WaitForClose();
}

Routine SlotMachine1046::OpenQuestMapForReset(QuestMapPopup1046::QuestMove move) {
  return OpenOwnPopup<QuestMapPopup1046>(*this, POPUP_QUESTMAP_1046)
      .OnInitialize(&QuestMapPopup1046::PlayForReset, move)
      .Async()
      .WaitForClose();
}

// Returns when the intro reports its end, closes or fails to open, whichever comes first. Without
// the last two the free game could wait forever.
Routine SlotMachine1046::ShowFreeGameIntro(bool isBonus) {
  Play(isBonus ? bonusFreeIntroSFX : freeIntroSFX);
  Completion<> ended;
  // Captured by value, so the copy must share its state with the one awaited below. It can be set
  // more than once, as a popup that reported its end may close later.
  auto end = [ended] { ended.Set(); };
  OpenOwnPopup<FreeGameIntroPopup1046>(*this, POPUP_FREEINTRO_1046)
      .OnInitialize(&FreeGameIntroPopup1046::Initialize, questPosition, isBonus, end)
      .SetBackgroundAlpha(0)
      .OnClose(end)
      .OnError(end);
  co_await ended.Wait();
}

// In a bonus chapter the popup also shows which symbols are removed. Both branches wait only until
// closing starts, so the game goes on under the closing animation.
Routine SlotMachine1046::OpenFreespinPopup() {
  if (const auto* removed = GetRemovedSymbols(questPosition))
    return OpenOwnPopup<BonusFreeSpinPopup1046>(*this, POPUP_FREE_BONUS_1046)
        .OnInitialize(&BonusFreeSpinPopup1046::Initialize, *removed, Info->FreespinTotalCount,
                      IsAutoClose(), useVibrate, muteBgmWhenFreeSpinPopupOpens)
        .SetBackgroundAlpha(0)
        .WaitForStartClosing();
  return OpenOwnFreeSpinPopup(*this, POPUP_FREE_1046, Info->FreespinTotalCount)
      .WaitForStartClosing();
}

// Only the name of the popup is special to this machine, and the base does the rest.
Routine SlotMachine1046::OpenExtraSpinPopup() {
  return Base::OpenExtraSpinPopup(std::string(POPUP_EXTRAS_1046));
}

Routine SlotMachine1046::OpenResultWinPopup() {
  return Base::OpenResultWinPopup(std::string(POPUP_RESULT_WIN_1046));
}

}  // namespace slots::s1046
