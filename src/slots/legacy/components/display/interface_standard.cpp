/*
 * Shows the player what a round brings: the message line, the character's reactions, win effects,
 * jackpots, free game counts and multipliers. The common class holds the sequences and leaves the
 * character, the coins and the scatter effect to hooks that the two generations of machines fill
 * in. Newer machines react to the flow in OnStateBegin, older ones in OnSetState. Methods that
 * return a Routine end when their show is over, so a caller can wait for them; the others return
 * at once and may leave a routine running.
 */
#include "slots/legacy/components/display/interface_standard.h"

#include "engine/content/localization.h"
#include "engine/text/text.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/components/display/win_effects.h"
#include "slots/legacy/components/features/five_of_kinds.h"
#include "slots/legacy/components/features/jackpot.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/features/free_retrigger.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/host/base_client.h"
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/resource_finder.h"
#include "slots/legacy/states/states.h"
#include "slots/legacy/texts/casino_text.h"
#include "slots/legacy/themes/jackpots/counters.h"
#include "zqlibs/message_box.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(SlotGameUserInterfaceCommon, freeMultiplyEvent, freeAddCountEvent, jackpotText,
       slotGameJackpotPopup)
METHODS(SlotGameUserInterfaceCommon, OnGameLocalizeMessage, OnSelectBonusGame, OnResultBonusGame)
FIELDS(SlotMachineGameUserInterfaceStandard, vizurivOzeruJackpotEvent, dizoZizorerJackpotEvent)
METHODS(SlotMachineGameUserInterfaceStandard, OnStateBegin, OnStateEnd)
FIELDS(SlotGameUserInterfaceStandard, characterAnimation, slotGameController)

namespace {

using CommonInterface = SlotGameUserInterfaceCommon;
using NewerInterface = SlotMachineGameUserInterfaceStandard;
using OlderInterface = SlotGameUserInterfaceStandard;

constexpr float kLobbyWinSeconds = 8;
constexpr double kMultiplierSeconds = 0.5;  // its effect comes before its text

// Apply comes after the new term, because callers read the translation straight afterwards. A
// missing text is ignored.
void Localize(Ref<Localizer> text, std::string_view term) {
  if (!text) return;
  text->term = term;
  text->Apply();
}

}  // namespace

void CommonInterface::OnCreated() {
  Base::OnCreated();
  slotGameFiveOfKinds = FindInScene<SlotGameFiveOfKinds>();
}

// --- the message line

void CommonInterface::OnGameMessage(std::string_view message) {
  if (gameMessageText) gameMessageText->Show(std::string(message));
  Base::OnGameMessage(message);
}

void CommonInterface::OnGameLocalizeMessage(std::string_view key) {
  Localize(gameMessageLocalizeText, key);
}
void CommonInterface::ShowTerm(SlotMessageType type) {
  OnGameLocalizeMessage(SlotMessage::Get(type));
}

void CommonInterface::ShowAmount(SlotMessageType type, int64_t score) {
  // The term has to be shown first: the line below is read back from it and still holds the
  // "{money}" placeholder.
  ShowTerm(type);
  std::string line;
  if (gameMessageLocalizeText)
    line = gameMessageLocalizeText->translation;
  else if (gameMessageText)
    line = gameMessageText->Shown();
  // Only the placeholder is replaced, so "Win {money}" becomes "Win" and the formatted score, and
  // a line without it is shown unchanged.
  OnGameMessage(
      text::Replace(line, "{money}", GetCurrencyFormat(score, CountryType::AMERICA, false, false)));
}

void CommonInterface::OnGameScoreMessage(int64_t score) {
  // A win inside a feature is one part of a longer run, so Total_Win is kept for the main game.
  bool isFeature = Hub().IsFreeGame || Hub().IsBonusGame;
  ShowAmount(isFeature ? SlotMessageType::You_Win : SlotMessageType::Total_Win, score);
}

void CommonInterface::OnGameScatterScoreMessage(int64_t score) {
  ShowAmount(SlotMessageType::You_Win, score);
}

void CommonInterface::ShowAwardMessage() {
  // A line win shows its amount, and a main game round without any win shows the ready message. In
  // other cases the line is left as it is, for example with a line score of 0 and a total score of
  // 500.
  const SlotInfoGameStart& result = Hub().Result();
  if (result.TotalLineScore > 0)
    OnGameScoreMessage(result.TotalLineScore);
  else if (!Hub().IsFreeGame && result.TotalScore == 0)
    ShowTerm(SlotMessageType::Game_MainReady);
}

// --- boxes

void CommonInterface::OnSystemMessage(MESSAGE_TYPE type, std::string_view message) {
  zqMessageBox::Show(EnumName(type), std::string(message), zqMessageBox::ButtonType::OK, {}, 400,
                     200);
}

void CommonInterface::OnErrorNotEnoughMoney() { BaseClient::POPUP_NoticeMoneyNotEnough(); }

bool CommonInterface::IsMoneyRecommend() {
  SlotGameMoneyBase& money = *Hub().money;
  // The notice appears once: isShowRecommend is cleared after it and has to be set again
  // elsewhere. True tells the caller that the notice has just been shown.
  if (!money.IsRecommendPoint() || !money.isShowRecommend) return false;
  BaseClient::POPUP_NoticeMoneyUnderRecommend();
  money.isShowRecommend = false;
  return true;
}

Routine CommonInterface::OnAwardOutGameJackpotCheck() {
  if (OutGameInterface::Instance().WinJackpot()) {
    // Cleared before the popup is awaited, so that another check during those seconds does not
    // show the same win twice.
    OutGameInterface::Instance().SetWinJackpot(false);
    if (slotGameJackpotPopup) co_await slotGameJackpotPopup->PopupJackpot(kLobbyWinSeconds);
  }
  // Reached with or without a win, so the check takes at least one frame.
  co_await NextFrame();
}

Routine CommonInterface::OnAwardTournamentPrize() {
  // During free games the win is left pending, flag and all, for a check made after them.
  if (!Hub().IsFreeGame && OutGameInterface::Instance().WinTournament()) {
    OutGameInterface::Instance().SetWinTournament(false);
    if (slotGameJackpotPopup) co_await slotGameJackpotPopup->PopupTournament(kLobbyWinSeconds);
  }
  co_await NextFrame();
}

void CommonInterface::OnScoreResult(ValueList param) {
  // A list without its leading type is one short of the full length; NORMAL is put in front so
  // that the receiver finds each value in its place. The list is this method's own copy.
  if (param.size() < SlotScoreResultCommon::PARAMTYPE::MAX)
    param.insert(param.begin(), SlotScoreResultCommon::TYPE::NORMAL);
  scoreResult->SendMessage("ShowResult", param, kRequireReceiver);
}

// --- the character

void CommonInterface::TellCharacter(int event) {
  // Sent by name, so the character can be any object that answers to it. Without a character the
  // event is dropped.
  if (Ref<SceneObject> character = Character()) character->SendMessage("OnSetEventState", event);
}

void CommonInterface::OnStartBonusGame() {
  OnGameMessage({});
  TellCharacter(kBonusStart);
}

// Selections have consecutive event numbers: id 2 sends kFirstSelection + 2.
void CommonInterface::OnSelectBonusGame(int id) { TellCharacter(kFirstSelection + id); }
void CommonInterface::OnResultBonusGame() { TellCharacter(kBonusResult); }
// The count is not needed here; the newer machines pass it to their animator in an override.
void CommonInterface::OnStartFreeGame(int) { TellCharacter(kFreeStart); }
void CommonInterface::OnStopFreeGame() { TellCharacter(kFreeStop); }

// --- wins

void CommonInterface::OnStartLineAward(int64_t) {
  if (effectWin) effectWin->SetActive(true);
}

void CommonInterface::OnStopLineAward() {
  if (effectWin) effectWin->SetActive(false);
}

void CommonInterface::OnUpdateJackpotPrize(const std::vector<double>& jackpot) {
  // The amounts depend on the bet, and they stand still during free games.
  if (jackpotText && !Hub().IsFreeGame)
    jackpotText->SetJackpotText(jackpot, static_cast<double>(Hub().money->BetMoney()));
}

Routine CommonInterface::OnFiveOfKinds() {
  if (slotGameFiveOfKinds && slotGameFiveOfKinds->IsFiveOfKinds)
    co_await slotGameFiveOfKinds->OnStartAnimation();
}

Routine CommonInterface::OnShowScoreEffect(Value score) {
  // A call without a score falls back to the win of the round. The wait below goes by WinPoint in
  // either case, not by the score passed in.
  ShowCoins(score.Empty() ? Hub().money->WinPoint : score.As<int64_t>());
  if (Hub().money->WinPoint > 0) co_await Seconds(1.2);
}

Routine CommonInterface::OnShowScatterEvent(int winFreeScatterScore, int winFreeCount,
                                            int totalFreeCount) {
  // The scatter score is a multiple of the bet: 5 at a bet of 1000 pays 5000.
  int64_t score = winFreeScatterScore * Hub().money->BetMoney();
  // Starts the effect without waiting for it, so that it runs alongside the count of the score.
  ShowScatter(score, winFreeCount, totalFreeCount);
  if (score > 0) {
    OnGameScatterScoreMessage(score);
    // The total of the free games grows only when the count has finished. A scatter that pays
    // nothing skips all three steps.
    co_await Hub().money->ShowScore(score);
    Hub().freeGameController->AddFreeGameScore(score);
  }
  // The effect may outlast the score or the other way round. Both must be over before HideScatter,
  // or the effect would be cut off.
  co_await While([] {
    return Hub().money->IsPlayingShowScore || Hub().freeGameController->IsPlayingScatterEvent;
  });
  HideScatter();
}

Routine CommonInterface::OnWinFreeGameCount(int count) {
  // Extra spins are announced only inside free games, and only where the design has the effect.
  if (!freeAddCountEvent || !Hub().IsFreeGame) co_return;
  Ref<SceneObject> award =
      SlotResourceFinder::GetCheckFinderChildObject(freeAddCountEvent, "AwardSpin", true);
  Ref<Localizer> localizer = award->GetComponent<Localizer>();
  // Has to come before the translation is read below; a count of 10 then replaces "{count}" in it.
  Localize(localizer, SlotMessage::Get(SlotMessageType::Award_Spin));
  award->GetComponent<zqLudraText>()->SetText(
      text::Replace(localizer->translation, "{count}", std::to_string(count)));
  // The text is complete before the animation that presents it starts.
  freeAddCountEvent->GetComponent<Animator>()->SetTrigger("control");
  co_await Seconds(1);
}

std::string CommonInterface::MultiplierText(int multiplier) {
  // 1 gives an empty text, 0 gives " x", and 3 gives "3x".
  return multiplier == 1 ? "" : multiplier == 0 ? " x" : Format("{0}x", multiplier);
}

// --- the newer machines

void NewerInterface::OnCreated() {
  // The scene need not hold all of these effects, so the methods that show coins, scatters and the
  // character test for them first.
  Base::OnCreated();
  slotMachineWinScoreEffect = FindInScene<SlotMachineWinScoreEffect>();
  characterAnimation = FindInScene<SlotMachineEventAnimation>();
  slotMachineFreeRetrigger = FindInScene<SlotMachineFreeRetrigger>();
  slotMachineJackpotResult = FindInScene<SlotMachineJackpotResult>();
  slotMachineGameButtonState = FindInScene<SlotMachineGameButtonState>();
}

void NewerInterface::OnStateBegin(Ref<StateMachine> machine) {
  const StateMachine& flow = *machine;
  // The first matching state decides, and a state that is not listed changes nothing.
  if (flow.IsIn<SlotMachineStateMainReady>()) {
    if (characterAnimation) characterAnimation->OnSetEventState(kReady);
  } else if (flow.IsIn<SlotMachineStateGameRun>()) {
    ShowTerm(SlotMessageType::Game_GameRun);
  } else if (flow.IsIn<SlotMachineStateAwardPrize>()) {
    // Picks the message from the result of the round, which has to be in the hub by now.
    ShowAwardMessage();
  } else if (flow.IsIn<SlotMachineStateBonusGameEnd>()) {
    OnGameMessage({});
    TellCharacter(kBonusEnd);
  } else if (flow.IsIn<SlotMachineStateBonusAward>() ||
             flow.IsIn<SlotMachineStateBonusGameStart>() ||
             flow.IsIn<SlotMachineStateFreeAward>() || flow.IsIn<SlotMachineStateFreeGameStart>() ||
             flow.IsIn<SlotMachineStateFreeGameEnd>()) {
    // Features start and end with an empty line, so that no message of the main game stays on
    // screen.
    OnGameMessage({});
  } else if (flow.IsIn<SlotMachineStateGameEnd>()) {
    TellCharacter(kGameEnd);
  } else if (flow.IsIn<SlotMachineStateMainEnd>()) {
    TellCharacter(kMainEnd);
  }
}

Ref<SceneObject> NewerInterface::Character() const {
  return characterAnimation ? characterAnimation->object : nullptr;
}

void NewerInterface::OnUpdateFreeGameCount(int count) {
  if (textFreeCount) textFreeCount->SetText(std::to_string(count));
}

void NewerInterface::OnStartFreeGame(int count) {
  // The base tells the character first; the animator then gets the count.
  Base::OnStartFreeGame(count);
  Hub().stateMachine->animator->SetInteger("FreeGameCount", count);
}

void NewerInterface::OnUpdateBaseMultiplier(int multiplier) {
  // Without the text the animator is not told either, unlike on the older machines, where the
  // effect can play alone.
  if (!textBaseMultiply) return;
  Hub().stateMachine->animator->SetInteger("Multiplier", multiplier);
  // Left to run by itself, because the text may have to wait for the effect.
  StartRoutine(ShowMultiplier(multiplier));
}

Routine NewerInterface::ShowMultiplier(int multiplier) {
  // 0 and 1 have no effect to wait for and change the text at once; 2 and above wait half a
  // second.
  if (multiplier != 0 && multiplier != 1) co_await Seconds(kMultiplierSeconds);
  textBaseMultiply->SetText(MultiplierText(multiplier));
}

void NewerInterface::ShowCoins(int64_t score) {
  if (slotMachineWinScoreEffect) slotMachineWinScoreEffect->ShowScoreCoinEffect(score);
}

void NewerInterface::ShowScatter(int64_t score, int winFreeCount, int totalFreeCount) {
  Ref<SlotMachineFreeRetrigger> effect = slotMachineFreeRetrigger;
  if (!effect) return;
  // The amounts have to be in place before either routine starts to show them.
  effect->Init(score, winFreeCount, totalFreeCount);
  // The same scatter is presented differently as an entry from the main game and as a win of more
  // spins during free games.
  StartRoutine(Hub().IsFreeGame ? effect->ShowScatterFreeResult()
                                : effect->ShowScatterMainResult());
}

void NewerInterface::HideScatter() {
  if (slotMachineFreeRetrigger) slotMachineFreeRetrigger->HideRetrigger();
}

void NewerInterface::OnUpdateJackpotPrize(const std::vector<double>& jackpot) {
  // The jackpots of the theme come first; the common text is used only when ShowThemeJackpot
  // reports that it showed nothing.
  if (!ShowThemeJackpot(vizurivOzeruJackpotEvent, dizoZizorerJackpotEvent, jackpot))
    Base::OnUpdateJackpotPrize(jackpot);
}

Routine NewerInterface::OnAwardJackpotIntro() {
  if (UseFunc(Flag::CLASSIC_JACKPOT)) {
    // The spin control is disabled for as long as the jackpot plays on the animator;
    // OnStopJackpotPrize sets the number back to 0.
    slotMachineGameButtonState->OnSpinButtonEnable(false);
    Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("jackpot", 1);
  } else if (UseFunc(Flag::SYMBOL_JACKPOT) && slotMachineJackpotResult) {
    // Started without waiting, so the result is still on show when this routine ends a frame
    // later.
    StartRoutine(slotMachineJackpotResult->OnShowResult());
  }
  co_await NextFrame();
}

Routine NewerInterface::OnAwardJackpotPrize(std::vector<double> jackpot) {
  // On these two kinds of machine the jackpot values are amounts already, so 1 takes the place of
  // the bet; elsewhere the bet is passed on.
  bool holdsAmounts = UseFunc(Flag::VIZURIVOZERU_MAIN) || UseFunc(Flag::ZODUDADUZIZA_MAIN);
  return Hub().money->ShowScore(
      WonJackpotAmount(jackpot, holdsAmounts ? 1 : Hub().money->BetMoney()));
}

void NewerInterface::OnStopJackpotPrize() {
  // Undoes OnAwardJackpotIntro along the same split, except that a result object is hidden whether
  // or not SYMBOL_JACKPOT is set.
  if (UseFunc(Flag::CLASSIC_JACKPOT))
    Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("jackpot", 0);
  else if (slotMachineJackpotResult)
    slotMachineJackpotResult->OnHideResult();
}

// --- the older machines

void OlderInterface::OnCreated() {
  // Either effect may be missing from the scene; the hooks below then do nothing.
  Base::OnCreated();
  winScoreEffect = FindInScene<WinScoreEffect>();
  winScatterEffect = FindInScene<WinScatterEffect>();
}

Routine OlderInterface::OnSetState(SlotGameState state) {
  switch (state) {
    using enum SlotGameState;
    case GameRun:
      ShowTerm(SlotMessageType::Game_GameRun);
      // Back to 0 at the start of a run, so that ShowMultiplier changes the value again even when
      // the next multiplier equals the last one.
      if (freeMultiplyEvent) freeMultiplyEvent->SetInteger("multiplier", 0);
      break;
    case AwardPrize: ShowAwardMessage(); break;
    case BonusAward:
    case BonusStart:
    case FreeAward:
    case FreeStart:
    case FreeEnd: OnGameMessage({}); break;
    case BonusEnd:
      OnGameMessage({});
      TellCharacter(kBonusEnd);
      break;
    case GameEnd: TellCharacter(kGameEnd); break;
    case MainEnd: TellCharacter(kMainEnd); break;
    default: break;
  }
  // Every state takes at least this frame, including those that show nothing.
  co_await NextFrame();
}

void OlderInterface::OnUpdateFreeGameCount(int count) {
  if (textFreeCount) textFreeCount->SetText(std::to_string(count));
}

void OlderInterface::OnUpdateBaseMultiplier(int multiplier) {
  StartRoutine(ShowMultiplier(multiplier));
}

Routine OlderInterface::ShowMultiplier(int multiplier) {
  // The wait belongs to the effect: without an animator that has a controller, or for 0 and 1, the
  // text changes at once.
  if (multiplier != 0 && multiplier != 1 && freeMultiplyEvent && freeMultiplyEvent->Controller()) {
    freeMultiplyEvent->SetInteger("multiplier", multiplier);
    co_await Seconds(kMultiplierSeconds);
  }
  if (textBaseMultiply) textBaseMultiply->SetText(MultiplierText(multiplier));
}

// The older machines add no score here; the amounts are ignored and one frame passes.
Routine OlderInterface::OnAwardJackpotPrize(std::vector<double>) { co_await NextFrame(); }

void OlderInterface::ShowCoins(int64_t score) {
  if (winScoreEffect) winScoreEffect->ShowScoreCoinEffect(score);
}

void OlderInterface::ShowScatter(int64_t score, int winFreeCount, int totalFreeCount) {
  if (!winScatterEffect) return;
  winScatterEffect->Init(score, winFreeCount, totalFreeCount);
  // With RARUVIRAZEREV_FREE set, a scatter during free games gets its values through Init but no
  // show of its own.
  if (!Hub().IsFreeGame)
    StartRoutine(winScatterEffect->ShowScatterMainResult());
  else if (!UseFunc(Flag::RARUVIRAZEREV_FREE))
    StartRoutine(winScatterEffect->ShowScatterFreeResult());
}

void OlderInterface::HideScatter() {
  if (winScatterEffect) winScatterEffect->HideEffect();
}

}  // namespace client::legacy
