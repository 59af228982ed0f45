/*
 * Turns the events packed into landed cells into effects, and runs the symbol, reel and line
 * effects around a spin. As cells land, EventView sends each event to a feature handler and
 * collects the views of scatter symbols; EndReelEvent shows those views and prepares the next
 * reel, and EndReelEventAll shows the final look and empties the lists. Line effects follow from
 * the scores and are undone by the stop methods. The second class serves the newer machines: it
 * replaces many of the handlers and is driven by state changes. Both pick the main or free reels
 * afresh through Reels().
 */
#include "slots/legacy/reels/reel_event_standard.h"

#include "app/ui/draw_order.h"
#include "engine/ui/renderer.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/features/five_of_kinds.h"
#include "slots/legacy/features/attach_events.h"
#include "slots/legacy/features/multiplier.h"
#include "slots/legacy/features/special_symbols.h"
#include "slots/legacy/features/sticky_wild.h"
#include "slots/legacy/features/unicorn.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/config.h"
#include "slots/legacy/records/game_event.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/states/states.h"
#include "slots/legacy/themes/classic/hidden_reels.h"
#include "slots/legacy/themes/classic/up_down.h"
#include "slots/legacy/themes/classic/wiring.h"
#include "slots/legacy/themes/jackpots/free_panel.h"
#include "slots/legacy/themes/vizudur/reels.h"

namespace client::legacy {

FIELDS(SlotGameReelEventStandard, slotGameSoundExtensionStandard, stickyWildReelEvent)
METHODS(SlotGameReelEventStandard, OnMainInit, OnGameLogic, OnGameStop, OnAwardPrize, OnAwardDone,
        OnFreeStart, OnFreeEnd)
FIELDS(SlotMachineReelEventStandard)
METHODS(SlotMachineReelEventStandard, OnStateBegin, OnStateEnd)

namespace {

// Calls back with each reel and row of a set.
void EachCell(const ReelManager& reels, const auto& visit) {
  // Rows are asked for per reel, so reels of different heights are covered.
  for (int reel = 0; reel < reels.ReelCount(); ++reel)
    for (int row = 0; row < reels.GetReelSize(reel); ++row) visit(reel, row);
}

}  // namespace

void SlotGameReelEventStandard::OnCreated() {
  // The scene may have none; InitFiveOfKinds checks before using it.
  slotGameFiveOfKinds = FindInScene<SlotGameFiveOfKinds>();
}

ReelManager& SlotGameReelEventStandard::Reels() const {
  // The choice is made on each call and follows IsFreeGame, so a reference held across the change
  // between main and free game would point to the wrong set.
  const SlotGameController& hub = *eventController->gameController;
  return hub.IsFreeGame ? hub.reelManager->Free() : hub.reelManager->Main();
}

// --- landing ------------------------------------------------------------------------------------

void SlotGameReelEventStandard::ShowSymbolEvent(int reel, int line, int64_t eventSet) {
  SetSymbolEventView(reel, line, eventSet);
}
void SlotGameReelEventStandard::ShowSymbolScore(int reel, int line, int64_t eventSet,
                                                int64_t score) {
  SetSymbolScoreEventView(reel, line, eventSet, score);
}

void SlotGameReelEventStandard::SetSymbolEventView(int reel, int line, int64_t eventSet) {
  // Events without a score carry 1, which reaches the handlers that take a score just as a real
  // one would.
  EventView(reel, line, eventSet, 1);
}
void SlotGameReelEventStandard::SetSymbolScoreEventView(int reel, int line, int64_t eventSet,
                                                        int64_t score) {
  EventView(reel, line, eventSet, score);
}

void SlotGameReelEventStandard::EventView(int reel, int line, int64_t eventSet, int64_t score) {
  using namespace SlotGameEvent;
  // One cell can hold several events in the one number; each is unpacked into a type and a value
  // and handled in turn, so a cell may raise its symbol and also feed a feature.
  for (int i = 0; i < EventCount(eventSet); ++i) {
    const int event = GetIndexedEvent(eventSet, i);
    const int type = GetEventType(event), value = GetEventValue(event);
    switch (type) {
      // The view is kept for the landing animation, while the value goes to the touch feature,
      // which the base class and the newer machines treat separately.
      case FreeSymbol:
        freeSymbolSprite.push_back(RaiseSymbol(reel, line));
        SetFreeTouchSymbol(reel, line, value);
        break;
      // The value is the kind of bonus and picks one of ten lists, so 0 to 9 are accepted and at()
      // throws beyond that.
      case BonusSymbol: bonusSymbolSprite.at(value).push_back(RaiseSymbol(reel, line)); break;
      case AttachWild:
        if (value == EACH_WILD) SetAttachWild(reel, line);
        if (value == BLOCK_WILD) SetAttachBlockWild(reel, line);
        break;
      case StickyWild: SetStickyWild(reel, line, type, value); break;
      case AddSpin: SetAddSpin(reel, line, value); break;
      case AddScore: SetAddScore(reel, line, score); break;
      // Only the jackpot is collected as a view here; the two other values go to the handler, and
      // further ones have no effect.
      case SpecialSymbol:
        if (value == JACKPOT_SYMBOL) jackpotSymbolSprite.push_back(RaiseSymbol(reel, line));
        if (value == GOLDEN_ROSE || value == TOP_SYMBOL) SetSpecialSymbol(reel, line, value);
        break;
      case LineMultiplierSE: SetMultiplierSE(reel, line, value); break;
      case AttachSymbol: SetAttachSymbol(reel, line, value); break;
      // This view is remembered without being raised, so its layer needs no restoring later. The
      // handler gets the score, not the value.
      case MinorBonus:
        minorBonusSymbolSprites.push_back(Reels().Reel(reel).GetLineIndexReel(line).symbol);
        SetMinorBonus(reel, line, score);
        break;
      case MysterySymbol: SetMysterySymbol(reel, line, value); break;
      case BlockSymbol: SetAttachBlockSymbol(reel, line, value); break;
      // Types without a case of their own are played by the reels under the name of the type.
      default: Reels().PlayEvent(reel, line, score, GetString(type), value);
    }
  }
}

void SlotGameReelEventStandard::SetStickyWild(int reel, int line, int type, int) {
  // The handler is told the type of the event; the value is dropped here, while the newer machines
  // pass the value and drop the type.
  if (stickyWildReelEvent) stickyWildReelEvent->SaveStickyWild(reel, line, type);
}
void SlotGameReelEventStandard::SetAddScore(int reel, int line, int64_t score) {
  if (specialSymbolEvent) specialSymbolEvent->AnimatorEvent(reel, line, std::to_string(score));
}
void SlotGameReelEventStandard::SetAddSpin(int reel, int line, int value) {
  if (specialSymbolEvent)
    specialSymbolEvent->AnimatorEvent(reel, line, Format("SPIN + {0}", value));
}

bool SlotGameReelEventStandard::IsAnticipated(int reelIndex) const {
  // A broken-off spin cancels the anticipation even for reels that were chosen to be held back.
  return Reels().rotManager->NextReelAddSpeed(reelIndex) && !Reels().isBreak;
}

void SlotGameReelEventStandard::EndReelEvent(Ref<SlotGameModel>, int reelIndex) {
  // The views include the reel that has just landed, as EventView collected them before. The rest
  // of the method is about the reel after it.
  ReelManager& reels = Reels();
  reels.rotManager->ShowFreeSymbolAnimation(freeSymbolSprite, reelIndex);
  reels.rotManager->ShowBonusSymbolAnimation(bonusSymbolSprite, reelIndex);
  if (!rtsAnimator) return;
  const int next = reelIndex + 1;
  const bool isAnticipated = IsAnticipated(next);
  // After the last reel, next equals the reel count, and the check keeps Reel() from being asked
  // for a reel that does not exist.
  if (next < reels.ReelCount()) reels.Reel(next).isAddSpeed = isAnticipated;
  // If reel 1 has landed and reel 2 is held back, "RTS_2" is played; without anticipation the
  // animator returns to idle.
  rtsAnimator->Play(isAnticipated ? Format("RTS_{0}", next) : "RTS_Idle");
}

void SlotGameReelEventStandard::EndReelEventAll(Ref<SlotGameModel>) {
  // The boxes need the collected views, so they are shown before ReleaseScatters empties the
  // lists.
  Reels().rotManager->ShowFreeSymbolFayBoxAnimation(freeSymbolSprite);
  Reels().rotManager->ShowBonusSymbolFayBoxAnimation(bonusSymbolSprite);
  if (stickyWildReelEvent) StartRoutine(stickyWildReelEvent->ShowStickyWild());
  ReleaseScatters();
  jackpotSymbolSprite.clear();
  minorBonusSymbolSprites.clear();
  // The reset comes after the last use of the anticipation of this spin.
  Reels().ResetAnticipation();
  slotGameButtonState->EndReelEventAll();
}

// --- the layers of symbols: those of features are drawn above the others while the reels land ---

Ref<SymbolSprite> SlotGameReelEventStandard::RaiseSymbol(int reelIndex, int lineIndex) {
  // The view returned is the one now on that cell; the caller keeps it so that the layer can be
  // put back later.
  Ref<SymbolSprite> view = Reels().Reel(reelIndex).GetLineIndexReel(lineIndex).symbol;
  SetEventLayer(*view, "Download");
  return view;
}

void SlotGameReelEventStandard::SetEventLayer(const SymbolSprite& symbol, std::string_view name) {
  constexpr int kEventLayer = 15;
  // Symbols without this child have no event layer and stay as they are.
  if (Ref<SceneObject> eventLayer = symbol.object->Find("SymbolBase/SymbolBase_Event"))
    ChageSymbolEventLayer(*eventLayer, kEventLayer, name);
}

void SlotGameReelEventStandard::ChageSymbolEventLayer(SceneObject& eventLayer, int layer,
                                                      std::string_view name) {
  Ref<SpriteRenderer> renderer = eventLayer.GetComponent<SpriteRenderer>();
  // The original sorting layer is noted once, from the first symbol changed, and serves for all
  // later ones. It must be read before the assignment below, and it presumes that the event layers
  // share one original sorting layer.
  if (prevSortingLayer.empty()) prevSortingLayer = renderer->sortingLayerName;
  eventLayer.layer = layer;
  // An empty name means going back to the noted layer.
  renderer->sortingLayerName = name.empty() ? prevSortingLayer : name;
}

void SlotGameReelEventStandard::ChangeFreeSymbolEventLayer(const SymbolViews& symbols) {
  // The empty name restores the sorting layer, undoing RaiseSymbol for each view.
  for (const Ref<SymbolSprite>& view : symbols) SetEventLayer(*view, {});
}

void SlotGameReelEventStandard::ClearBonusSymbolSprite() {
  // The exchange empties each kind's list while its former views are handed on to have their
  // layers restored.
  for (SymbolViews& views : bonusSymbolSprite) ChangeFreeSymbolEventLayer(std::exchange(views, {}));
}

void SlotGameReelEventStandard::ReleaseScatters() {
  // From three free symbols up a copy is kept, because the next line empties the list and
  // StopEventFreeScatterMain needs the views afterwards.
  if (freeSymbolSprite.size() > 2) changeFreeSymbolSprite = freeSymbolSprite;
  ChangeFreeSymbolEventLayer(std::exchange(freeSymbolSprite, {}));
  ClearBonusSymbolSprite();
}

// --- lines --------------------------------------------------------------------------------------

void SlotGameReelEventStandard::ShowSymbolEventAll(Ref<SlotGameModel> model) {
  ReelManager& reels = Reels();
  // The score of each cell is passed on unfiltered; PlaySymbol gets zeros as well.
  reels.EachLineCell(model->gameStartInfo->LineScores,
                     [&](int reel, int row, int64_t score) { reels.PlaySymbol(reel, row, score); });
}

void SlotGameReelEventStandard::ShowLine(int lineNumber, bool isShown) {
  if (payLineAnimator)
    payLineAnimator->SetBool(Format("show_{0}", lineNumber), isShown);
  else if (isShown)
    payLineController->ShowPayLine(lineNumber);
  else
    payLineController->HidePayLine(lineNumber);
}

void SlotGameReelEventStandard::ShowPayLineAll(const std::vector<LineScore>& lineScores) {
  if (!payLineController) return;
  for (const LineScore& line : lineScores) ShowLine(line.lineNum, true);
}
void SlotGameReelEventStandard::StopPayLineAll(const std::vector<LineScore>& lineScores) {
  if (!payLineController) return;
  for (const LineScore& line : lineScores) ShowLine(line.lineNum, false);
}

// The scores are taken by value because the routine outlives the call and reads them after each
// wait.
Routine SlotGameReelEventStandard::ShowPayLineOrder(std::vector<LineScore> lineScores) {
  if (!payLineController) co_return;
  for (const LineScore& line : lineScores) {
    ShowLine(line.lineNum, true);
    // Only plain lines appear one after another with the delay; with an animator all flags are set
    // in one go.
    if (!payLineAnimator) co_await Seconds(eventController->lineEventOrderDelay);
  }
}

void SlotGameReelEventStandard::ShowPayLineEvent(Ref<SlotGameModel> model,
                                                 const LineScore& lineScore) {
  if (!payLineController) return;
  // The symbol for the award table is the one where the line crosses the first reel: with rows {1,
  // 0, 2} it is row 1 of reel 0.
  const int firstRow = Reels().payLines.at(lineScore.lineNum).indexList.at(0);
  // The routine is kept so that StopPayLineEvent and StopEventAll can cut it short during its
  // wait.
  showPayLineEventRoutine = StartRoutine(
      ShowOneLine(lineScore, model->gameStartInfo->DisplaySymbolInfo.at(0).at(firstRow)));
}

Routine SlotGameReelEventStandard::ShowOneLine(LineScore lineScore, int symbolIndex) {
  // The cells start at once; the line and the award table follow after the short wait, which an
  // animated line does not need.
  Reels().ShowPaylineEvent(lineScore.lineNum, lineScore.scoreList);
  if (!payLineAnimator) co_await Seconds(0.07);
  // A plain line is drawn here only for the type ALL; with other types just the cells and the
  // award table are shown.
  if (payLineAnimator || eventController->IsPayLineType == SlotGameReelEventBase::PayLineType::ALL)
    ShowLine(lineScore.lineNum, true);
  StartAwardTableEvent(symbolIndex, lineScore.count);
}

void SlotGameReelEventStandard::StopPayLineEvent(const LineScore& lineScore) {
  if (!payLineController) return;
  // The routine is stopped first; one still waiting would otherwise show the line again after it
  // was hidden below.
  showPayLineEventRoutine.Stop();
  Reels().StopPaylineEvent(lineScore.lineNum, lineScore.scoreList);
  ShowLine(lineScore.lineNum, false);
  StopAwardTableEvent();
}

void SlotGameReelEventStandard::StartAwardTableEvent(int symbolIndex, int symbolCount) {
  if (!effectAnimator) return;
  effectAnimator->SetInteger("SymbolIndex", symbolIndex);
  effectAnimator->SetInteger("SymbolCount", symbolCount);
}
void SlotGameReelEventStandard::StopAwardTableEvent() {
  // A count of 0 ends the display; the symbol index keeps its last value.
  if (effectAnimator) effectAnimator->SetInteger("SymbolCount", 0);
}

auto SlotGameReelEventStandard::GetAnimatorEvent(const ReelManager& reels,
                                                 const LineScore& lineScore,
                                                 std::span<const int> rows) const
    -> std::optional<LineSymbols> {
  // Only cells with a score of at least 1 count. Scores {50, 50, 50, 0, 0} give a count of 3 and
  // the symbol at rows[0] of the first reel.
  const auto count = std::ranges::count_if(lineScore.scoreList, [](int64_t s) { return s >= 1; });
  if (count == 0) return std::nullopt;
  // If the first reel has no score, the symbol is 0: {0, 50, 50} gives symbol 0 with a count of 2.
  // A missing reel value also becomes 0.
  const int symbol = lineScore.scoreList[0] >= 1 ? reels.GetReelValue(0, rows[0]).value_or(0) : 0;
  return LineSymbols{symbol, static_cast<int>(count)};
}

void SlotGameReelEventStandard::PayLineObjectSortingLayer(std::string_view sortingLayerName,
                                                          int orderInLayer) {
  // An empty layer name asks for the original sorting to be put back; any other name raises the
  // blind and the lines to that layer.
  if (!spriteBlind || !payLineController) return;
  const auto lines = (payLineAnimator ? payLineAnimator->object : payLineController->object)
                         ->GetComponentsInChildren<MeshSortingOrder>();
  // The blind takes place 0 and the lines follow, so line i of this list is lines[i - 1].
  std::vector<Ref<Renderer>> renderers{spriteBlind->GetComponent<SpriteRenderer>()};
  for (const auto& line : lines) renderers.push_back(line->GetComponent<MeshRenderer>());

  for (size_t i = 0; i < renderers.size(); ++i) {
    Renderer& renderer = *renderers[i];
    // The original is noted the first time a place is reached, before it is overwritten. Later
    // calls rely on the children coming in the same order.
    if (i == prevPayLineSortings_.size())
      prevPayLineSortings_.push_back({renderer.sortingLayerName, renderer.sortingOrder});
    // The blind goes one below the lines so that it does not cover them: for an order of 10 it
    // gets 9 and they get 10.
    const Sorting raised{std::string(sortingLayerName), i == 0 ? orderInLayer - 1 : orderInLayer};
    const Sorting& sorting = sortingLayerName.empty() ? prevPayLineSortings_[i] : raised;
    renderer.sortingLayerName = sorting.layer;
    renderer.sortingOrder = sorting.order;
    // The blind has no MeshSortingOrder; for the lines, that component is kept equal to its
    // renderer.
    if (i == 0) continue;
    lines[i - 1]->sotingLayer = sorting.layer;
    lines[i - 1]->orderInLayer = sorting.order;
  }
}

// --- clearing away ------------------------------------------------------------------------------

void SlotGameReelEventStandard::StopEventAll() {
  if (!payLineController) return;
  // A line routine still waiting must end before the lines are hidden, or it would show its line
  // afterwards.
  showPayLineEventRoutine.Stop();
  ReelManager& reels = Reels();
  EachCell(reels, [&](int reel, int row) { reels.StopEventAll(reel, row); });
  StopAwardTableEvent();
  StopStickyEvent();
  if (payLineAnimator) {
    // The first entry of lineStep is taken as the number of lines; with an empty list no flag is
    // touched.
    const std::vector<int>& lineStep = Hub().Model().gameInitInfo->lineStep;
    for (int line = 0; line < (lineStep.empty() ? 0 : lineStep[0]); ++line) ShowLine(line, false);
  } else {
    payLineController->HideAllPayLines();
  }
  freeSymbolSprite.clear();
}

void SlotGameReelEventStandard::StopStickyEvent() {
  ReelManager& reels = Reels();
  // The base class switches the sticky effect off cell by cell; the newer machines ask their
  // handlers instead.
  EachCell(reels, [&](int reel, int row) { reels.PlayStickyEvent(reel, row, false); });
}

void SlotGameReelEventStandard::StopEventBonusScatter(Ref<SlotGameModel> model) {
  ReelManager& reels = Reels();
  EachCell(reels, [&](int reel, int row) {
    // Cells are picked by the symbol now shown, not by their events; rows without a value are
    // skipped.
    std::optional<int> symbol = reels.Reel(reel).GetLineValue(row);
    if (symbol && model->IsBonusSymbol(*symbol)) reels.PlayEvent(reel, row, 0, {}, 0);
  });
}

void SlotGameReelEventStandard::StopEventFreeScatterMain() {
  // This works on the copy made by ReleaseScatters, since the list of the spin is already empty;
  // views that are null are passed over.
  for (const Ref<SymbolSprite>& view : changeFreeSymbolSprite)
    if (view) view->PlayScatter(false, false, false);
}

// --- phases of the game -------------------------------------------------------------------------

void SlotGameReelEventStandard::MainGameEventInit() {
  // The scene must have a ROTManager, as it is used without a check. It receives the reels that
  // are current at this moment.
  Ref<ROTManager> anticipation = FindInScene<ROTManager>();
  anticipation->currentReelManager = Reels();
  anticipation->Init(slotGameSoundExtensionStandard);
  // The table is optional: without it effectAnimator stays as it was, and the award table methods
  // do nothing if it is null.
  if (Ref<SceneObject> table = World::Current().Find("MainGame/PayTable/EffectAnimator"))
    effectAnimator = table->GetComponent<Animator>();
}

void SlotGameReelEventStandard::FreeGameEventInit() {
  // A set flag requires its handler to be present, as no pointer is checked here. If both flags
  // are set, only the sticky wild is prepared.
  if (UseFunc(Flag::STIKY_WILD))
    stickyWildReelEvent->Init(Hub().Model(), Reels());
  else if (UseFunc(Flag::VIVAZUZOV_FREE))
    specialSymbolEvent->Init();
}

void SlotGameReelEventStandard::UseMainStrips() {
  if (UseFunc(Flag::STIKY_WILD)) stickyWildReelEvent->Destroy(Hub().Model());
}

void SlotGameReelEventStandard::InitFiveOfKinds() {
  if (slotGameFiveOfKinds) slotGameFiveOfKinds->OnInit();
}

void SlotGameReelEventStandard::OnMainInit(SlotGameStateEvent event) {
  if (event == SlotGameStateEvent::ENTER) MainGameEventInit();
}
void SlotGameReelEventStandard::OnAwardPrize(SlotGameStateEvent event) {
  if (event == SlotGameStateEvent::ENTER) InitFiveOfKinds();
}
void SlotGameReelEventStandard::OnFreeStart(SlotGameStateEvent event) {
  // FreeGameEventInit passes on Reels(), so the set it gives to the sticky wild depends on
  // IsFreeGame as it stands when this state is left.
  if (event == SlotGameStateEvent::EXIT) FreeGameEventInit();
}
void SlotGameReelEventStandard::OnFreeEnd(SlotGameStateEvent event) {
  if (event == SlotGameStateEvent::EXIT) FreeGameEventDestroy();
}

// --- the newer machines: features ---------------------------------------------------------------

void SlotMachineReelEventStandard::SetAttachWild(int reel, int line) {
  // A wild is saved under the fixed kWild here, whereas SetAttachSymbol saves the value of the
  // event. Each handler present is told, not just the first.
  if (slotMachineAttachSymbolEvent)
    slotMachineAttachSymbolEvent->SaveAttachSymbol(reel, line, SlotMachineAttachSymbolEvent::kWild);
  if (slotMachinePharaohSymbolEvent) slotMachinePharaohSymbolEvent->SaveAttachWild(reel, line);
}
void SlotMachineReelEventStandard::SetAttachBlockWild(int reel, int line) {
  if (slotMachineBlockWildEvent) slotMachineBlockWildEvent->OnSaveAttachBlockWild(reel, line);
}
void SlotMachineReelEventStandard::SetAttachSymbol(int reel, int line, int value) {
  // The handlers do not exclude each other; a machine with several gets the symbol saved in each.
  if (slotMachinePharaohSymbolEvent)
    slotMachinePharaohSymbolEvent->SaveAttachSymbol(reel, line, value);
  if (slotMachineUnicornSymbolEvent)
    slotMachineUnicornSymbolEvent->SaveAttachSymbol(reel, line, value);
  if (slotMachineAttachSymbolEvent)
    slotMachineAttachSymbolEvent->SaveAttachSymbol(reel, line, value);
}
void SlotMachineReelEventStandard::SetMysterySymbol(int, int, int value) {
  // There is one value for the whole machine, so a later mystery symbol replaces an earlier one
  // and the cell does not matter.
  if (classicHiddenReelManager) classicHiddenReelManager->getEventValue = value;
}
void SlotMachineReelEventStandard::SetFreeTouchSymbol(int reel, int line, int value) {
  if (slotMachineUnicornSymbolEvent)
    slotMachineUnicornSymbolEvent->SaveFreeTouchSymbol(reel, line, value);
}
void SlotMachineReelEventStandard::SetAttachBlockSymbol(int reel, int line, int value) {
  if (slotMachineUnicornSymbolEvent)
    slotMachineUnicornSymbolEvent->SaveAttachBlockSymbol(reel, line, value);
}
void SlotMachineReelEventStandard::SetStickyWild(int reel, int line, int, int value) {
  if (slotMachineStickyWildEvent) slotMachineStickyWildEvent->SaveSticky(reel, line, value);
  if (slotMachineUnicornSymbolEvent) slotMachineUnicornSymbolEvent->SaveSticky(reel, line, value);
}
void SlotMachineReelEventStandard::SetMultiplierSE(int reel, int line, int value) {
  if (slotMachineMultiplierEvent) slotMachineMultiplierEvent->OnSaveMultiplier(reel, line, value);
}
void SlotMachineReelEventStandard::SetMinorBonus(int reel, int line, int64_t score) {
  // What is saved per cell is the score that came with the event, not the event's value.
  if (minorBonusGameController) minorBonusGameController->SaveMinorBonusValues(reel, line, score);
}
void SlotMachineReelEventStandard::SetSpecialSymbol(int reel, int line, int value) {
  if (slotMachineAttachSymbolEvent)
    slotMachineAttachSymbolEvent->OnSaveSpecialSymbol(reel, line, value);
}

void SlotMachineReelEventStandard::StopStickyEvent() {
  // The handlers know their own cells, so no walk over the reels is needed.
  if (slotMachineStickyWildEvent) slotMachineStickyWildEvent->StopAni();
  if (slotMachineUnicornSymbolEvent) slotMachineUnicornSymbolEvent->StopAni();
}

void SlotMachineReelEventStandard::FreeGameEventInit() {
  if (slotMachineStickyWildEvent) slotMachineStickyWildEvent->InitSticky();
  if (slotMachineMultiplierEvent) slotMachineMultiplierEvent->OnInitMultiplier();
  // The jackpot display is set up with the bet of this moment; the flag requires vezirovorJackpot
  // to be present.
  if (UseFunc(Flag::VEZIROVOR_FREE)) vezirovorJackpot->JackpotUIInit(Hub().money->BetMoney());
}
void SlotMachineReelEventStandard::FreeGameEventDestroy() {
  if (UseFunc(Flag::VEZIROVOR_FREE)) vezirovorJackpot->Destroy();
  if (slotMachineUnicornSymbolEvent) slotMachineUnicornSymbolEvent->FreeGameEnd();
}
void SlotMachineReelEventStandard::FreeGameEventHide() {
  if (slotMachineStickyWildEvent) slotMachineStickyWildEvent->AllHideStickyEvent();
  if (slotMachineMultiplierEvent) StartRoutine(slotMachineMultiplierEvent->OnHideMultiplier());
}

void SlotMachineReelEventStandard::MinorBonusGameEventHide() {
  // While the controller is showing its event, the views stay in the list and its values are not
  // reset, so a later call can still clear them.
  if (!minorBonusGameController || minorBonusGameController->isShowEvent) return;
  // The exchange empties the list as the views are handed over, so the next spin starts without
  // them.
  Reels().rotManager->HideMinorBonusSymbolAnimation(std::exchange(minorBonusSymbolSprites, {}));
  minorBonusGameController->InitMinorBonus();
}

// --- the newer machines: landing and lines ------------------------------------------------------

void SlotMachineReelEventStandard::EndReelEvent(Ref<SlotGameModel>, int reelIndex) {
  ReelManager& reels = Reels();
  const ROTManager& anticipation = *reels.rotManager;
  // All four kinds are shown even without a director; only the steps for the next reel below
  // depend on it.
  anticipation.ShowFreeSymbolAnimation(freeSymbolSprite, reelIndex);
  anticipation.ShowBonusSymbolAnimation(bonusSymbolSprite, reelIndex);
  anticipation.ShowMinorBonusSymbolAnimation(minorBonusSymbolSprites, reelIndex);
  anticipation.ShowJackpotSymbolAnimation(jackpotSymbolSprite, reelIndex);
  if (!director) return;

  const int next = reelIndex + 1;
  const bool isAnticipated = IsAnticipated(next);
  // Type A sets the faster spin for an anticipated reel, type B leaves that flag alone. Without
  // anticipation both clear it, so no reel keeps a flag from earlier.
  if (next < reels.ReelCount() &&
      (!isAnticipated || anticipation.rotType == ROTManager::ROT_TYPE::ROT_A))
    reels.Reel(next).isAddSpeed = isAnticipated;
  // Next is at least 1, so 0 is free to mean that no reel is anticipated. With reel 2 held back
  // the value is 2, for both types.
  director->SlotMachineSetInteger("rot_show", isAnticipated ? next : 0);
  if (UseFunc(Flag::CLASSIC_UP_DOWN_SYMBOL))
    reels.classicUpDownReelManager->PlaySymbolAnimationHide(reelIndex, true);
}

void SlotMachineReelEventStandard::EndReelEventAll(Ref<SlotGameModel> model) {
  ReelManager& reels = Reels();
  // All boxes come before ReleaseScatters and the clearing below, which empty the lists they read.
  reels.rotManager->ShowFreeSymbolFayBoxAnimation(freeSymbolSprite);
  reels.rotManager->ShowBonusSymbolFayBoxAnimation(bonusSymbolSprite);
  reels.rotManager->ShowJackpotSymbolFayBoxAnimation(jackpotSymbolSprite);
  ReleaseScatters();
  if (slotMachineUnicornSymbolEvent) slotMachineUnicornSymbolEvent->HideOldWilds();
  MinorBonusGameEventHide();
  jackpotSymbolSprite.clear();
  // A wheel that is still turning must be told of the break.
  if (!UseFunc(Flag::CLASSIC_SPIN_WITH_WHEEL)) reels.ResetAnticipation();
  if (UseFunc(Flag::CLASSIC))
    EachCell(reels, [&](int reel, int row) {
      const int64_t events = model->gameStartInfo->WinReelInfo.at(reel).at(row);
      // This return leaves the callback for one cell only; the walk goes on. Each cell with a
      // bonus event is played with a score of 1 and lights its reel.
      if (!SlotGameEvent::HasEvent(events, SlotGameEvent::BonusSymbol)) return;
      reels.PlaySymbol(reel, row, 1);
      LightReel(reel, true);
    });
  // The buttons are told last, when the views and effects of the landing have been dealt with.
  slotMachineButtonState->EndReelEventAll();
}

void SlotMachineReelEventStandard::ShowSymbolEventAll(Ref<SlotGameModel> model) {
  // The base plays all cells of the lines; the second walk adds the sticky effects and the reel
  // lights.
  Base::ShowSymbolEventAll(model);
  Reels().EachLineCell(model->gameStartInfo->LineScores, [&](int reel, int row, int64_t score) {
    // Cells that add nothing to a line neither animate a sticky symbol nor light their reel.
    if (score < 1) return;
    if (slotMachineStickyWildEvent) slotMachineStickyWildEvent->PlayAni(reel, row);
    if (slotMachineUnicornSymbolEvent) slotMachineUnicornSymbolEvent->PlayAni(reel, row);
    LightReel(reel, true);
  });
}

// These machines order by depth instead of sorting layers, so the layer name is ignored and only
// the order decides.
void SlotMachineReelEventStandard::PayLineObjectSortingLayer(std::string_view, int orderInLayer) {
  if (!paylines || !awardEvent) return;
  auto move = [&](SceneObject& shown, float raised) {
    const Vec3 at = shown.Position();
    // An order below 1 moves the object to a depth of -100, any other to its configured depth; x
    // and y stay the same.
    shown.SetPosition({at.x, at.y, orderInLayer < 1 ? -100 : raised});
  };
  move(*paylines, SlotGameConfig::Instance().AwardPayLineZ);
  move(*awardEvent, SlotGameConfig::Instance().AwardBlindZ);
}

void SlotMachineReelEventStandard::LightReel(int reelIndex, bool isLit) {
  // Only classic machines have these lights; for others the call does nothing, so callers need no
  // check. Reel 0 has the flag "reelaward_0".
  if (UseFunc(Flag::CLASSIC))
    Hub().slotMachineAnimatorDirector->SlotMachineSetBool(Format("reelaward_{0}", reelIndex),
                                                          isLit);
}
void SlotMachineReelEventStandard::DarkenReels() {
  for (int reel = 0; reel < Reels().ReelCount(); ++reel) LightReel(reel, false);
}

// --- the newer machines: states -----------------------------------------------------------------

void SlotMachineReelEventStandard::OnStateBegin(Ref<StateMachine> machine) {
  // One branch at most runs per call, so a state that needs several steps must do them all in its
  // own branch.
  if (machine->IsIn<SlotMachineStateMainInit>()) {
    MainGameEventInit();
    if (slotMachineBlockWildEvent) slotMachineBlockWildEvent->OnInitBlockWild();
    if (slotMachineUnicornSymbolEvent) slotMachineUnicornSymbolEvent->CreateEventSymbol();
  } else if (machine->IsIn<SlotMachineStateGameStart>()) {
    OnSpinStart();
  } else if (machine->IsIn<SlotMachineStateGameRun>()) {
    // A restored spin begins here.
    if (UseFunc(Flag::CLASSIC_SPIN_WITH_WHEEL)) classicWheelController->OnStartRotate();
  } else if (machine->IsIn<SlotMachineStateGameLogicDone>()) {
    OnResultKnown();
  } else if (machine->IsIn<SlotMachineStateGameStop>()) {
    OnReelsStopped();
  } else if (machine->IsIn<SlotMachineStateFreeGameStart>()) {
    FreeGameEventInit();
  } else if (machine->IsIn<SlotMachineStateFreeGameEnd>()) {
    // The feature displays are taken down first, then the sticky and multiplier effects are
    // hidden, the latter by a routine that may go on afterwards.
    FreeGameEventDestroy();
    FreeGameEventHide();
  } else if (machine->IsIn<SlotMachineStateAwardPrize>()) {
    InitFiveOfKinds();
  } else if (machine->IsIn<SlotMachineStateAwardDone>() ||
             machine->IsIn<SlotMachineStateBonusGameEnd>()) {
    DarkenReels();
  } else if (machine->IsIn<SlotMachineStateGameEnd>()) {
    // EndReelEventAll leaves this reset out for machines with a wheel, so that OnReelsStopped can
    // still read isBreak; here it is made up for.
    if (UseFunc(Flag::CLASSIC_SPIN_WITH_WHEEL)) Reels().ResetAnticipation();
  }
}

void SlotMachineReelEventStandard::OnSpinStart() {
  // Lights left from the last win go out before the reels turn again.
  DarkenReels();
  if (UseFunc(Flag::CLASSIC_SPIN_WITH_WHEEL)) classicWheelController->OnStartRotate();
  // What follows concerns only machines with up and down symbols; steps for all machines belong
  // above this line.
  if (!UseFunc(Flag::CLASSIC_UP_DOWN_SYMBOL)) return;
  for (int reel = 0; reel < Reels().ReelCount(); ++reel)
    Reels().classicUpDownReelManager->PlaySymbolAnimationHide(reel, false);
}

void SlotMachineReelEventStandard::OnResultKnown() {
  // The jackpot display follows the result only during the free game, though the flag holds for
  // the machine as a whole.
  if (UseFunc(Flag::VEZIROVOR_FREE) && Hub().IsFreeGame)
    vezirovorJackpot->ReelInfoEvent(Hub().Model());
  // The value display starts with the multiplier of the result, so this must wait until the result
  // is there.
  if (UseFunc(Flag::CLASSIC_VALUE_WITH_SPIN))
    classicMultipleValueController->OnStartValue(Hub().Result().BaseMultiplier);
}

void SlotMachineReelEventStandard::OnReelsStopped() {
  // The wheel is given its final multiplier only if it is still turning and the spin was not
  // broken off; otherwise OnEndRotate is not called.
  if (UseFunc(Flag::CLASSIC_SPIN_WITH_WHEEL) && !Reels().isBreak &&
      classicWheelController->IsRotatorRunning())
    classicWheelController->OnEndRotate(Hub().Result().BaseMultiplier);
}

}  // namespace client::legacy
