/*
 * Carries a mini game from its setup to its removal and passes the machine's spin events to it.
 * The feature picks the game by type and forwards each step, doing nothing when no game is
 * current. A game first prepares its reels while hidden, shows them in Intro, reacts to spins and
 * results, hides in Outro and gives the reels and symbol looks back in Unsetup. The win panel
 * keeps the running amount through all of this.
 */
#include "slots/machines/1053/mini_games/mini_game_1053.h"

#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1053/slot_machine_1053.h"
#include "slots/machines/1053/views/popup_manager_1053.h"

namespace slots::s1053 {

// --- displays

FIELDS(MiniGameDisplay1053, animator)
METHODS(MiniGameDisplay1053, Unactive)

void MiniGameDisplay1053::ActiveUI(bool isEnter) {
  object->SetActive(true);
  if (isEnter) SetTrigger(animator, "SkipIntro");
}

FIELDS(MiniGameCounter1053, singularCount, pluralCount)

void MiniGameCounter1053::ShowLabelFor(int count) {
  SetShown(singularCount, count == 1);
  // Zero takes the plural label, like 2 and above.
  SetShown(pluralCount, count != 1);
}

FIELDS(MiniGameWinPanel1053, coinsText, backgrounds, target, winSoundPlayer)

void MiniGameWinPanel1053::On(MiniGameType type, int64_t startCoins, bool isEnter) {
  ActiveWinPanel(isEnter);
  SetBackgroud(type);
  SetText(startCoins, 0);
}

void MiniGameWinPanel1053::SetText(int64_t total, float duration) {
  // Stored at once, so AddCoins and Describe work with the final amount even while the text is
  // still counting up.
  coins = total;
  CountLongAmount(coinsText, total, total == 0 ? 0 : duration);
  // A win of zero is shown as an empty panel, and clearing has to follow the call that sets the
  // text.
  if (total == 0) coinsText->text.clear();
}

void MiniGameWinPanel1053::AddCoins(int64_t added, float duration, bool isSound) {
  // With 500 on the panel, adding 200 counts up to 700.
  Reward(coins + added, duration, true, isSound);
}

void MiniGameWinPanel1053::Reward(int64_t total, float duration, bool isEffect, bool isSound) {
  constexpr int kWinSoundIndex = 1;
  if (isEffect) SetTrigger(animator, "Result");
  if (isEffect && isSound) {
    winSoundPlayer->SelectJukeBox(SlotMachine1053::INDEX_JUKEBOX_TYPE_C);
    // If the jukebox has no such sound, the panel still counts up, only silently.
    if (std::optional<WinSoundInfo> sound = winSoundPlayer->GetInfo(kWinSoundIndex)) {
      // Matches the sound's length to the count-up of the text.
      sound->duration = duration;
      winSoundPlayer->Play(*sound);
    }
  }
  SetText(total, duration);
}

void MiniGameWinPanel1053::Describe(Description& out) {
  out.HideChildren();
  out.Line("Mini game win: " + StringUtils::ToComma(coins));
}

// --- a game comes and goes

FIELDS(MiniGame1053, isWildReel, wildReelIndex, wildSymbolID, extraManager, popupManager, machine,
       machineAnimator, reelGroup, winPanel, sfxOutro, sfxReelStop, miniGameEnterDelayTime,
       introReelActiveDelayTime, introWildAppearDelayTime, introDelayTime,
       outroReelUnactiveDelayTime, outroUnactiveDelayTime, spinEndDelayTime, noPayDuration,
       finalPayAfterDuration)

const Extra& MiniGame1053::CurrentExtra() const { return extraManager->extra; }

void MiniGame1053::OnCreated() {
  reelGroup->OnStateStart.Add(this, &MiniGame1053::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &MiniGame1053::OnReelStateEnd);
}

// Prepares the game out of sight: the reel group is switched off at the end and Intro turns it on.
// The symbol looks are replaced globally, which is why Unsetup must follow.
void MiniGame1053::Setup(Ref<SlotMachine1053> owner, MiniGameType type, bool) {
  slotMachine = owner;
  // The games share their symbols, which have a variant in the colour of each.
  for (std::string_view id : NORMAL_SYMBOL_ID)
    for (SymbolVisualType look : {SymbolVisualType::Idle, SymbolVisualType::Appear})
      Symbol::AddSubstituteVisualAtGlobal(id, look, 0, look, ToInt(type) - 1);
  ShowAll(machine, object);
  // The machine has to use this game's reel group before the next reels and strips are updated for
  // it.
  slotMachine->OverrideReelGroup(reelGroup, true);
  slotMachine->Info->UpdateNextReels();
  reelGroup->GetComponent<ReelStripFeed>()->OnReelStripChanged();
  InitializeEachReel(*reelGroup);
  if (isWildReel) {
    wildReel_ = reelGroup->GetReel(wildReelIndex);
    // Stuck on after the reels have been initialised, and hidden until AppearWildSymbol shows it.
    wildSymbol_ = StickInCell(*wildReel_, wildSymbolID);
    wildSymbol_->object->SetActive(false);
  }
  reelGroup->object->SetActive(false);
}

// With isEnter the player comes back into a running game, so the opening animation and the delays
// between the steps are skipped and one final wait remains.
Routine MiniGame1053::Intro(MiniGameType type, int64_t startCoins, bool isEnter) {
  winPanel->On(type, startCoins, isEnter);
  ActiveMachine(isEnter);
  if (!isEnter) {
    co_await Seconds(introReelActiveDelayTime);
    // Hidden before the group is switched on, so the wild reel does not show ahead of its own
    // entrance.
    UnactiveWildReel();
  }
  reelGroup->object->SetActive(true);
  if (isWildReel) {
    if (!isEnter) co_await Seconds(introWildAppearDelayTime);
    AppearWildSymbol(isEnter);
  }
  co_await Seconds(isEnter ? miniGameEnterDelayTime : introDelayTime);
}

void MiniGame1053::ActiveMachine(bool isEnter) {
  machine->SetActive(true);
  if (isEnter) SetTrigger(machineAnimator, "SkipIntro");
}

void MiniGame1053::UnactiveWildReel() { SetShown(wildReel_, false); }

void MiniGame1053::AppearWildSymbol(bool isEnter) {
  SetShown(wildReel_, true);
  if (!wildSymbol_) return;
  wildSymbol_->object->SetActive(true);
  // Each way in has its own look; ResultEnd later returns the symbol to idle.
  wildSymbol_->SetVisual(isEnter ? SymbolVisualType::Etc2 : SymbolVisualType::Etc1);
}

Routine MiniGame1053::Outro() {
  winPanel->Off();
  if (machineAnimator) {
    machineAnimator->SetTrigger("Close");
    Play(sfxOutro);
  }
  co_await Seconds(outroReelUnactiveDelayTime);
  // The game disappears first and the machine around it stays until the second delay has passed.
  object->SetActive(false);
  SetShown(wildSymbol_, false);
  co_await Seconds(outroUnactiveDelayTime);
  machine->SetActive(false);
}

void MiniGame1053::Unsetup() {
  // A game without a wild reel has none set, hence the check.
  if (wildReel_) wildReel_->RemoveAllStickySymbols();
  // Its sticky symbol has just been removed from the reel, so the reference must not be kept.
  wildSymbol_ = {};
  slotMachine->ResetSpinReelIndexAll();
  // The replacements apply to symbols everywhere, so the colour of this game would otherwise carry
  // over to the main reels.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  HideAll(machine, object);
}

void MiniGame1053::RemoveStickySymbols() {
  for (BaseReel& reel : reelGroup->Reels()) reel.RemoveAllStickySymbols();
}

// --- a spin

void MiniGame1053::SpinAllButCentre() { slotMachine->SetSpinReelIndex({0, 3, 6, 1, 7, 2, 5, 8}); }

void MiniGame1053::OnReelStateStart(int, ReelState state, Ref<BaseReel>) {
  if (state == ReelState::Spin && wildReel_)
    wildReel_->GetMainSymbol(0, true)->SetVisual(SymbolVisualType::Idle);
}

void MiniGame1053::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // A reel counts as landed when its slowdown ends; the ends of other states make no sound and
  // reach no game.
  if (state != ReelState::Slowdown) return;
  Play(sfxReelStop);
  OnReelLanded(reelIndex, *reel);
}

// The reels stop in the order of this list.
void MiniGame1053::SetupReelStopInfo() {
  KeepStopsInOrder(slotMachine->Info->SpinResult, SPIN_ORDERS);
}

Routine MiniGame1053::MiniGameSpinEndBefore() { co_await NextFrame(); }
Routine MiniGame1053::MiniGameHit(MiniGameWin win) {
  return popupManager->OpenBigwinPopup(win.winCoins, win.popupName, win.winSoundInfo);
}
Routine MiniGame1053::MiniGameNoHit() { co_await Seconds(noPayDuration); }

Routine MiniGame1053::ResultEnd(bool) {
  if (wildSymbol_) wildSymbol_->SetVisual(SymbolVisualType::Idle);
  // Stops the repeating win lines before the next frame, so they do not run on into the following
  // spin.
  slotMachine->MachineStopRepeatWinningLines();
  co_await NextFrame();
}
Routine MiniGame1053::FinalReward() { co_await Seconds(finalPayAfterDuration); }

// --- the feature

FIELDS(MiniGameFeature1053, miniGames)

void MiniGameFeature1053::Initialize(Ref<SlotMachine1053> slotMachine, MiniGameType type,
                                     bool isEnter) {
  LogDebug("[MiniGame " + EnumName(type) + " - Initialize]");
  SetMiniGame(type);
  CurrentMiniGame->Setup(slotMachine, type, isEnter);
}

void MiniGameFeature1053::SetMiniGame(MiniGameType type) {
  CurrentMiniGameType = type;
  // Types count from 1 and the list from 0, so type 1 takes the first game. Type 0 gives -1, finds
  // nothing and ends in the exception below.
  CurrentMiniGame = ItemAt(miniGames, int64_t{ToInt(type)} - 1);
  if (!CurrentMiniGame) throw std::out_of_range(Format("there is no mini game {0}", ToInt(type)));
}

Routine MiniGameFeature1053::OpenMiniGame(bool isEnter) {
  // Starts the panel at 0; a game with an earlier win replaces this in its own Intro, as the green
  // one does.
  return CurrentMiniGame->Intro(CurrentMiniGameType, 0, isEnter);
}

void MiniGameFeature1053::Release(SlotMachine1053& slotMachine) {
  // Needs a current game. The member is emptied before Unsetup runs, so spin events that come
  // later find no game and do nothing.
  std::exchange(CurrentMiniGame, {})->Unsetup();
  slotMachine.ResetSpinReelIndex();
  object->SetActive(false);
}

void MiniGameFeature1053::MiniGamePreSpinStart() {
  if (CurrentMiniGame) CurrentMiniGame->MiniGamePreSpinStart();
}
void MiniGameFeature1053::MiniGameSpinStart() {
  if (!CurrentMiniGame) return;
  // Counting comes first, so MiniGameSpinStart sees the number of the spin that is starting.
  CurrentMiniGame->Counting();
  CurrentMiniGame->MiniGameSpinStart();
}
void MiniGameFeature1053::MiniGamePreStop() {
  if (CurrentMiniGame) CurrentMiniGame->MiniGamePreStop();
}
void MiniGameFeature1053::SetupSpinStop() {
  if (CurrentMiniGame) CurrentMiniGame->SetupReelStopInfo();
}
Routine MiniGameFeature1053::MiniGameSpinEnd() {
  if (!CurrentMiniGame) co_return;
  // Waited for before the spin's end is handled; by default this is one frame.
  co_await CurrentMiniGame->MiniGameSpinEndBefore();
  CurrentMiniGame->MiniGameSpinEnd();
}
Routine MiniGameFeature1053::HitMiniGame(MiniGameWin win) {
  if (CurrentMiniGame) co_await CurrentMiniGame->MiniGameHit(std::move(win));
}
Routine MiniGameFeature1053::NoHitMiniGame() {
  if (CurrentMiniGame) co_await CurrentMiniGame->MiniGameNoHit();
}
Routine MiniGameFeature1053::ResultEnd(bool isLast) {
  if (CurrentMiniGame) co_await CurrentMiniGame->ResultEnd(isLast);
  // Waits a frame even when no game is current.
  co_await NextFrame();
}

}  // namespace slots::s1053
