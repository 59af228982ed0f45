/*
 * Ties an award board into four states of the free-game flow. Set-up reads the design's version
 * and value lists, then builds the board, and only a board that is set up gets this object hooked
 * into the states. From then on, leaving the game-logic state hands the spin's award to the board,
 * and entering the stop state presents it. The jackpot panel is looked up in the same set-up and
 * can be moved away and back with or without a board.
 */
#include "slots/legacy/themes/raruv_irazerev/free_game.h"

#include "engine/text/json.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "slots/legacy/flow/feature_states.h"
#include "slots/legacy/flow/spin_states.h"
#include "slots/legacy/host/base_client.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/themes/design_lookup.h"
#include "slots/legacy/themes/raruv_irazerev/board.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(RaruvIrazerevFreeGame)

namespace {

// Numbers, or texts of numbers. What is no list reads as an empty one.
std::vector<int64_t> OnChangeValueList(const Json& list) {
  // Entries keep their places, as a text that is no number becomes 0: "5", 7, "x" gives 5, 7, 0.
  std::vector<int64_t> values;
  for (const Json& value : list)
    values.push_back(value.IsText() ? text::Parse<int64_t>(value.Text()).value_or(0) : value.Int());
  return values;
}

}  // namespace

void RaruvIrazerevFreeGame::SetRaruvIrazerev() {
  if (!UseFunc(Flag::RARUVIRAZEREV_FREE)) return;
  Ref<SceneObject> marker = Design::At("version");
  if (!marker) return;
  // The marker's height holds the design's version. A different number is only reported, and
  // set-up goes on.
  if (int found = static_cast<int>(marker->LocalPosition().y); found != version)
    BaseClient::POPUP_ErrorSpecificVersion(version, found);

  Ref<zqLudraText> settings = Design::Part<zqLudraText>("FreeGame/ValueSettings");
  if (!settings) return;
  const Json values = Json::TryParse(settings->Text()).value_or(Json());
  spinList = OnChangeValueList(values["spinList"]);
  wildList = OnChangeValueList(values["wildList"]);
  scoreList = OnChangeValueList(values["scoreList"]);
  settings->object->SetActive(false);  // it is data, and nothing for the player to read

  // Looked up before InitRaruvIrazerev, which sizes the panel's canvas. A missing panel is logged,
  // and the jackpot methods then do nothing.
  jackpot = World::Current().Find("Jackpot");
  if (!jackpot)
    zqDebug::LogError("RaruvIrazerevFreeGame::SetRaruvIrazerev::FindObjectOfType is null");
  if (Ref<SceneObject> freeGame = Design::At("FreeGameExtension/FreeGame"))
    freeGame->SetLocalPosition({});
  InitRaruvIrazerev();
}

void RaruvIrazerevFreeGame::InitRaruvIrazerev() {
  SizeJackpotCanvas();
  Ref<SceneObject> freeActive = World::Current().Find("FreeGameExtension/FreeGame/FreeActive");
  if (!freeActive) return;
  Ref<MovementFreeGame> board = freeActive->AddComponent<MovementFreeGame>();
  freeActive->SetActive(false);
  if (!board->IsSetUp()) return;  // the free games run without the board
  movementFreeGame = board;
  // Hooked in only once the board is kept, so ShowAward and OnFreeGameEnd can use it unchecked
  // when these states call them.
  FindInScene<SlotGameStateGameLogic>()->extend = this;
  FindInScene<SlotGameStateGameStop>()->extend = this;
  FindInScene<SlotGameStateFreeStart>()->extend = this;
  FindInScene<SlotGameStateFreeEnd>()->extend = this;
}

// --- the flow

Routine RaruvIrazerevFreeGame::Enter(Ref<SlotGameStateBase> state) {
  if (state->stateID == SlotGameState::GameStop && Hub().IsFreeGame) co_await ShowAward();
}

Routine RaruvIrazerevFreeGame::Exit(Ref<SlotGameStateBase> state) {
  if (state->stateID == SlotGameState::GameLogic && Hub().IsFreeGame) {
    co_await InitFreeGame();
  } else if (state->stateID == SlotGameState::FreeStart) {
    // Music that already plays is left alone, so it does not start over.
    if (!Hub().sound->audioBgmSource->IsPlaying()) Hub().sound->PlayFreeBgm();
    co_await OnFreeGameStart();
  } else if (state->stateID == SlotGameState::FreeEnd) {
    co_await OnFreeGameEnd();
  }
}

Routine RaruvIrazerevFreeGame::OnFreeGameStart() {
  if (!movementFreeGame) co_return;
  movementFreeGame->object->SetActive(true);
  movementFreeGame->InitGame(spinList, wildList, scoreList, Hub().money->BetMoney());
  co_await Seconds(1.5);
  movementFreeGame->HideCharacter();
}

Routine RaruvIrazerevFreeGame::InitFreeGame() {
  if (!movementFreeGame) co_return;
  const Grid<int64_t>& events = Hub().Result().WinEventInfo;
  // A first row of 3, 500 passes on 3 and 500. A row of 0, 500, a row with fewer than two values
  // or no row at all passes on 0 and 0, so the board also hears of spins without an award.
  const bool hasAward = !events.empty() && events[0].size() >= 2 && events[0][0] >= 1;
  movementFreeGame->InitVariableSetting(hasAward ? events[0][0] : 0, hasAward ? events[0][1] : 0,
                                        Hub().Result().WinReelInfo);
  co_await movementFreeGame->ChangeWildEffect();
}

Routine RaruvIrazerevFreeGame::ShowAward() {
  if (movementFreeGame->IsStartGame()) co_await movementFreeGame->ShowAward();
}

Routine RaruvIrazerevFreeGame::OnFreeGameEnd() {
  movementFreeGame->ShowCharacter();
  co_await movementFreeGame->HideBackGround();
}

// --- the jackpot panel

void RaruvIrazerevFreeGame::OnHideJackpot() {
  // Moved far off instead of switched off, so the panel stays active. OnShowJackpot puts it back
  // at the origin.
  if (jackpot) jackpot->SetLocalPosition({1000, 1000, 0});
}

void RaruvIrazerevFreeGame::OnShowJackpot() {
  if (jackpot) jackpot->SetLocalPosition({});
  SizeJackpotCanvas();
}

void RaruvIrazerevFreeGame::SizeJackpotCanvas() {
  if (Ref<Canvas> canvas = jackpot ? jackpot->GetComponentInChildren<Canvas>() : nullptr)
    canvas->object->SetSizeDelta({720, 1280});
}

}  // namespace client::legacy
