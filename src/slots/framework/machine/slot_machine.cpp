// A machine's set-up, its money and bets. The cycle of a spin is in
// slot_machine_cycle.cpp.
#include "slots/framework/machine/slot_machine.h"

#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/ui/caption.h"
#include "slots/framework/foundation/assets/slot_game_asset.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/framework/machine/buy_feature_options.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/effects/signal_effect.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/strips/plain_strip.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/framework/reels/symbols/symbol.h"
#include "slots/framework/ui/bottom_ui.h"
#include "slots/framework/ui/buy_feature_ui.h"
#include "slots/framework/ui/popups/feature_popups.h"
#include "slots/framework/ui/popups/popup_system.h"

namespace slots {

// Brings a machine up in a fixed order, then serves the calls of the host. Initialize builds Info
// first, because the grids, the popups and the control bar are set up from it, and starts the
// cycle of states near the end, through one of the two PostInitialize forms. Later calls such as
// SetBet write to Info before they raise an event, so that a handler that reads Info finds the new
// values. Work on the reels goes through machineGroup, which SetupMachineItems fills.
FIELDS(SlotMachine, reelGroup, machineItems, machineItemsStopType, defaultReelTimeRate,
       forceStopReelTimeRate, reelChangeDelay, updateNextReelType, resetJackpotCoins,
       AutoSpinInterval, FreeSpinInterval, RESULT_SKIP_DELAY, updateSummary, summary,
       summaryLetterCase, useLineFormatSummary, summaryLines, showFreespinCounting, hitDelayTime,
       bigwinDelayTime, bigwinHitDelayTime, jackpotDelayTime, jackpotHitDelayTime, hitAnimationTime,
       hitAnimationTimeInAuto, winCoinDuration, scatterHitDelayTime, scatterHitAnimationTime,
       linkHitDelayTime, linkHitAnimationTime, enableScatterOnRow, scatterRowIndex,
       repeatWinningLines, skipRepeatWinningSingleLineWithoutPos, ignoreStickySymbolsLineWin,
       paylineIgnoreType, includeFeatureToLineWin, keepVisualTypesWhenHit, enabledJackpotGrade,
       jackpotType, jackpotWinType, changeSymbolsByTotalbet, saveSymbolsBeforeFreespins,
       saveSymbolsWithValues, saveSymbolsWithReels, freespinResultDelay, showTotalFreeSpinBigwin,
       freespinResultBigwinDelay, respinResultDelayForAllSpins, muteBgmWhenFreeSpinPopupOpens,
       muteBgmWhenExtraPopupOpens, fullSizeBigwinPopup, fullSizeJackpotPopup, fullSizeFreeGamePopup,
       fullSizeExtraSpinPopup, fullSizeResultWinPopup, fullSizeResultLosePopup, fullSizeChoicePopup,
       useShare, useVibrate)

// --- set-up

void SlotMachine::Initialize(const EnterData& enterData, const BetData& betData,
                             int machineUILayoutIndex, Ref<SceneObject> uiContainer,
                             HoldType holdTypeInGame, MaxbetType maxbetTypeInGame,
                             const BuyFeatureOptions& options, std::string_view skinName) {
  // A second call returns at once, so the popups, the control bar handlers and the states are set
  // up a single time.
  if (isInitialize_) return;
  const SlotGameAsset& assets = SlotGameAsset::Current();
  commonAssets = assets.commonAsset;
  slotAssets = assets.slotAsset;
  slotPreset = assets.slotPreset;
  winSoundPlayer = object->GetComponentInChildren<WinSoundPlayer>();
  maxbetType = maxbetTypeInGame;
  holdType = holdTypeInGame;
  object->AddComponent<CoinAmounts>();
  // Info has to exist before the two steps below: SetupMachineItems hands it to each item, and
  // SetupPopups asks UiOrientation, which reads it.
  SetupInfo(enterData, betData, slotPreset->general.orientation);
  SetupMachineItems();
  SetupPopups();
  // The text from the layout is kept as the pattern, because UpdateLineBetSummary overwrites
  // summary with the formatted result. This must come first, or the pattern would still be empty.
  summaryFormat_ = summary;
  UpdateLineBetSummary();
  // Reaches the reels through machineGroup, so it has to follow SetupMachineItems.
  SetFastSpin(true);
  DispatchTotalWinCoins(Info->TotalWinCoins, 0);  // shows the win of an interrupted free game
  // From here on SetForceUiOrientationType refuses a change: the popups have already been chosen
  // by orientation, and SetupUI below must choose the control bar by the same one.
  isInitialize_ = true;
  SetSkin(skinName);
  BroadcastMessage(&ISlotMachineListener::OnSlotMachineAwake);
  SetupSignalEffect();
  CurrentReelMode = ReelMode::None;
  SetupUI(uiContainer, slotPreset->general.machineUiType, machineUILayoutIndex, UiOrientation());
  // Decides who provides the strips: the server, or the machine itself. SetupInfo has already
  // given both the enter data and the bet data to the info.
  Info->HasReels() ? PostInitialize(enterData) : PostInitializeLegacy(enterData);
  SetupBuyFeature(options);
}

namespace {

// In place of the server's, for a machine that has no strips of its own; empty for any other.
std::vector<std::string> MissingStrips(ReelGroup& reels) {
  // Both conditions matter: without a feed there is nothing to give strips to, and a feed with
  // presets has its own. Either case yields an empty list, which SetupInfo passes on as no reels.
  auto feed = reels.GetComponent<ReelStripFeed>();
  if (!feed || !feed->presets.empty()) return {};
  std::vector<std::string> strips;
  // Gives one string for each reel, in reel order, with the symbols separated by commas.
  for (BaseReel& reel : reels.Reels())
    strips.push_back(text::Join(PlainStrip(*reel.symbolPool), ","));
  return strips;
}

}  // namespace

void SlotMachine::SetupInfo(const EnterData& enterData, const BetData& betData,
                            SlotOrientationType orientation) {
  // The size of the grid comes from reelGroup, so that field must be set even when machineItems is
  // filled in the layout.
  Info = CreateSlotMachineInfo(reelGroup->Column(), reelGroup->Row(), orientation, jackpotWinType);
  Info->SetData(enterData);
  BetData bet = betData;
  // Works on a copy, as betData is const. Generated strips go in only if the info has no reels
  // after the enter data and the bet brings none, so strips from the server take precedence.
  if (!Info->HasReels() && bet.reels.empty()) bet.reels = MissingStrips(*reelGroup);
  Info->SetData(bet);
}

Held<SlotMachineInfo> SlotMachine::CreateSlotMachineInfo(int reelColumn, int reelRow,
                                                         SlotOrientationType orientation,
                                                         JackpotWinType winType) {
  // UseInfo sets makeInfo_. The object it makes is also stored in the machine's own typed field,
  // so that field and Info share one object.
  if (makeInfo_) return makeInfo_(reelColumn, reelRow, orientation, winType);
  return std::make_shared<SlotMachineInfo>(reelColumn, reelRow, orientation, winType);
}

void SlotMachine::SetupMachineItems() {
  // A list set in the layout is used in its given order. Otherwise the items found are sorted by
  // index, and those with equal indexes keep the order in which they were found.
  if (machineItems.empty()) {
    machineItems = object->GetComponentsInChildren<MachineItem>(true);
    std::ranges::stable_sort(machineItems, {}, [](const auto& item) { return item->index; });
  }
  if (machineItems.empty()) {
    // A machine without items gets one on its own object, built around reelGroup. The code below
    // can therefore rely on machineItems[0].
    machineItems.push_back(object->AddComponent<MachineItem>());
    machineItems[0]->baseReelGroup = reelGroup;
  }
  for (const Ref<MachineItem>& item : machineItems) {
    item->Setup(Info);
    // Only the first item starts awake. An override that needs another grid has to wake it, and
    // the indexes of the winning-line methods count awake items, not positions in this list.
    item == machineItems[0] ? item->WakeUp() : item->Sleep();
    machineGroup.Add(item);
  }
  // Shortcuts to the helpers of the main item. They are read after the loop because MainMachine
  // asks machineGroup, which is empty until then.
  reelStripHelper = MainMachine()->ReelStripHelper;
  reelGroupHelper = MainMachine()->ReelGroupHelper;
  paylinesHelper = MainMachine()->PaylinesHelper;
}

void SlotMachine::SetupSignalEffect() {
  // The class name needs its namespace here, since the field of the same name hides it inside the
  // class.
  SignalEffect = object->GetComponentInChildren<slots::SignalEffect>(true);
  if (SignalEffect) SignalEffect->StopAll();
}

void SlotMachine::SetupBuyFeature(const BuyFeatureOptions& options) {
  if (auto ui = object->GetComponentInChildren<BuyFeatureUI>(true)) ui->Initialize(options);
}

void SlotMachine::PostInitialize(const EnterData& enterData) {
  ReelStripJumpToStartIndex(enterData);
  BroadcastMessage(&ISlotMachineListener::OnSlotMachineStart);
  // A free game counts as under way only when it is past its start. With a total of 10 and
  // IsFreespinStart set, the machine still opens in Regular mode.
  bool inFreeGame = Info->FreespinTotalCount != 0 && !Info->IsFreespinStart;
  SetReelMode(inFreeGame ? ReelMode::Free : ReelMode::Regular);
  // The states start last, when the strips are in position, the listeners have been told and the
  // mode is set.
  SetupFSM();
}

void SlotMachine::PostInitializeLegacy(const EnterData& enterData) {
  // The reels set up their strips for the mode.
  bool inFreeGame = enterData.free_total != 0 && enterData.free_total != enterData.free_remained;
  // Sets the mode before the jump, unlike PostInitialize. With free_total 10 and free_remained 7
  // the strips are positioned in Free mode; with 10 and 10 no free spin has been used yet, so they
  // are positioned in Regular mode.
  SetReelMode(inFreeGame ? ReelMode::Free : ReelMode::Regular);
  ReelStripJumpToStartIndex(enterData);
  BroadcastMessage(&ISlotMachineListener::OnSlotMachineStart);
  // Moves the case of 10 remaining out of 10 to Free as well, but only after the strips were
  // positioned in Regular mode.
  if (enterData.free_total != 0) SetReelMode(ReelMode::Free);
  SetupFSM();
}

void SlotMachine::ReelStripJumpToStartIndex(const EnterData&) {
  // Without symbol lists in the info, the strips go to their own start positions. Otherwise the
  // info decides where they stand. The argument is unused here and serves overrides.
  if (Info->GetSymsListCount() < 1)
    machineGroup.AllReelStripsJumpToStartIndex();
  else
    machineGroup.AllReelStripsJumpToStartIndexFromServer(*Info);
}

void SlotMachine::OnDestroyed() {
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  TryRemovePopups();
  BroadcastMessage(&ISlotMachineListener::OnSlotMachineExit);
}

void SlotMachine::TryRemovePopups() {
  // RemovePopups is virtual, so an override may throw anything. Catching it here lets OnDestroyed
  // go on to send the exit message to the listeners.
  try {
    RemovePopups();
  } catch (...) {
    LogError("Failed to Remove cached Popups");
  }
}

void SlotMachine::BroadcastMessage(void (ISlotMachineListener::*message)()) {
  // The listeners are gathered anew for each message, so one added since the last message is
  // included. The list is fixed before the first call, hence the test of each entry on its own
  // turn, after earlier listeners have run.
  for (const Ref<ISlotMachineListener>& listener :
       object->GetComponentsInChildren<ISlotMachineListener>(true))
    if (listener) Try(GetClass().name, [&] { ((*listener).*message)(); });
}

// --- control bar

void SlotMachine::SetForceUiOrientationType(SlotOrientationType type) {
  // Too late once the machine is initialized; the warning says that this can be set only before
  // Initialize, and the old value stays.
  if (isInitialize_)
    LogWarning("초기화(Initialize) 전에만 설정 가능 함.");
  else
    forceUiOrientationType_ = type;
}

SlotOrientationType SlotMachine::UiOrientation() const {
  // The argument of value_or is evaluated even when a type is forced, so Info must exist before
  // any call.
  return forceUiOrientationType_.value_or(Info->OrientationType);
}

void SlotMachine::SetupUI(Ref<SceneObject> container, MachineUiType uiType, int layoutIndex,
                          SlotOrientationType orientation) {
  // An empty result from the custom function is logged but not final: the common control bars
  // below take its place.
  if (CreateCustomMachineUI) {
    MachineUI = CreateCustomMachineUI(uiType, layoutIndex, orientation);
    if (!MachineUI)
      LogError("CreateCustomMachineUI : GameUI 생성 에러. 기본 설정 된 GameUI로 대치 함.");
  }
  // Falls back step by step. For Portrait with layout 2 it tries Portrait 2, then Portrait 0, then
  // Landscape 0.
  if (!MachineUI) MachineUI = CreateUI(uiType, layoutIndex, orientation);
  if (!MachineUI) MachineUI = CreateUI(uiType, 0, orientation);
  if (!MachineUI) MachineUI = CreateUI(uiType, 0, SlotOrientationType::Landscape);
  // Without a control bar the machine still runs, but nothing is hooked up. MachineUI stays empty,
  // which is why SetCoins and SetActiveUI test it before use.
  if (!MachineUI) {
    LogError("GameUI 생성 에러.");
    return;
  }
  SetUiContainer(container);
  MachineUI->Initialize(this, showFreespinCounting);
  // The handlers are added after the bar's Initialize, so an event that it raises while setting
  // itself up does not reach the machine.
  MachineUI->OnSpinStart.Add(this, &SlotMachine::OnStartButtonClicked);
  MachineUI->OnTotalBetChange.Add(this, &SlotMachine::OnTotalBetButtonClicked);
  MachineUI->OnPaytable.Add(this, &SlotMachine::OnPaytableButtonClicked);
}

Ref<BottomUI> SlotMachine::CreateUI(MachineUiType uiType, int layoutIndex,
                                    SlotOrientationType orientation) {
  std::string name = Format(MACHINE_UI_FORMAT, orientation, uiType, layoutIndex);
  LogDebug("CreateUI - " + name);
  if (!commonAssets->ContainsAssetName(name)) return {};  // the caller tries another layout
  Ref<SceneObject> made = commonAssets->Instantiate(name);
  return made ? made->GetComponent<BottomUI>() : Ref<BottomUI>();
}

void SlotMachine::SetUiContainer(Ref<SceneObject> container) {
  MachineUI->object->SetParent(container);
}

void SlotMachine::SetActiveUI(bool on, GameUIType uiType, bool animation) {
  // All covers the control bar and everything outside the machine; Machine covers the bar alone.
  // Top and Side belong to the host, so for them the machine merely raises an event.
  if ((uiType == GameUIType::All || uiType == GameUIType::Machine) && MachineUI)
    MachineUI->SetActive(on, animation);
  if (uiType == GameUIType::All) DispatchOutsideUiActive(on, OutsideUIType::All, animation);
  if (uiType == GameUIType::Top) DispatchOutsideUiActive(on, OutsideUIType::Top, animation);
  if (uiType == GameUIType::Side) DispatchOutsideUiActive(on, OutsideUIType::Side, animation);
}

void SlotMachine::OnStartButtonClicked() { StartSpin(); }
void SlotMachine::OnTotalBetButtonClicked(int64_t totalBet) {
  // The bet does not change here. The request goes to the host, which answers with SetBet, and
  // outside the idle state it is dropped, so a running spin keeps its bet.
  if (CurrentState == SlotMachineState::IDLE) DispatchTotalBetRequest(totalBet);
}
void SlotMachine::OnPaytableButtonClicked() { DispatchPayTable(); }

// --- popups

std::string SlotMachine::GetPopupNameForOrientation(std::string_view name) const {
  // Names missing from this table, such as those of the free-spin, extra-spin and choice popups,
  // come back unchanged in either orientation.
  constexpr std::pair<std::string_view, std::string_view> portraitNames[] = {
      {POPUP_NAME_BIGWIN, POPUP_NAME_BIGWIN_PORTRAIT},
      {POPUP_NAME_HUGEWIN, POPUP_NAME_HUGEWIN_PORTRAIT},
      {POPUP_NAME_MEGAWIN, POPUP_NAME_MEGAWIN_PORTRAIT},
      {POPUP_NAME_EPICWIN, POPUP_NAME_EPICWIN_PORTRAIT},
      {POPUP_NAME_JACKPOT, POPUP_NAME_JACKPOT_PORTRAIT},
      {POPUP_NAME_RESULT_WIN, POPUP_NAME_RESULT_WIN_PORTRAIT},
      {POPUP_NAME_RESULT_LOSE, POPUP_NAME_RESULT_LOSE_PORTRAIT},
  };
  if (UiOrientation() == SlotOrientationType::Portrait)
    for (auto [landscape, portrait] : portraitNames)
      if (name == landscape) return std::string(portrait);
  return std::string(name);
}

void SlotMachine::SetupPopups() {
  PopupSystem& popups = PopupSystem::Instance();
  // The four grades share one popup class and differ only in the asset, whose name depends on the
  // orientation.
  for (std::string_view name :
       {POPUP_NAME_BIGWIN, POPUP_NAME_HUGEWIN, POPUP_NAME_MEGAWIN, POPUP_NAME_EPICWIN})
    popups.AddCachedPopup<BigWinPopup>(commonAssets, GetPopupNameForOrientation(name));
  popups.AddCachedPopup<FreeSpinPopup>(commonAssets, POPUP_NAME_FREE);
  popups.AddCachedPopup<ResultWinPopup>(commonAssets,
                                        GetPopupNameForOrientation(POPUP_NAME_RESULT_WIN));
  popups.AddCachedPopup<ResultLosePopup>(commonAssets,
                                         GetPopupNameForOrientation(POPUP_NAME_RESULT_LOSE));
  popups.AddCachedPopup<ExtraSpinPopup>(commonAssets, POPUP_NAME_EXTRA);
  // This popup comes from the machine's own bundle, not the common one, so it is registered only
  // if the bundle has it.
  if (slotAssets->ContainsAssetName(POPUP_NAME_CHOICE))
    popups.AddCachedPopup<ChoicePopup>(slotAssets, POPUP_NAME_CHOICE);
}

void SlotMachine::RemovePopups() {
  if (PopupSystem::IsActive())
    PopupSystem::Instance().RemoveAllCachedPopups();  // it may be gone first
}

// --- the host

void SlotMachine::SetCoins(int64_t coins) {
  // Replaces the balance instead of adding to it. The info is updated even while there is no
  // control bar to show it.
  Info->coins = coins;
  if (MachineUI) MachineUI->SetBalance(coins);
}

void SlotMachine::SetBet(const BetData& betData) {
  // Must come first: the strip check, the line bet and the jackpot coins below are all read from
  // the updated info.
  Info->SetData(betData);
  if (Info->IsReelChanged) DispatchReelStripChanged();
  // Symbols are replaced only if the machine asks for it and the bet brings some; a missing list
  // and an empty one both leave the reels as they are.
  if (changeSymbolsByTotalbet && betData.syms && !betData.syms->empty()) {
    StopRepeatWinningLines(true);  // they belong to the symbols that go
    // The repeating routines are stopped before this, because one that still ran could draw its
    // next line after the clearing.
    ClearWinDisplay();
    HideDimPanel();
    MainMachine()->ChangeSymbols(*betData.syms);
  }
  UpdateLineBetSummary();
  DispatchChangeTotalBet(betData.bet);
  DispatchChangeJackpotCoins(Info->GetSuggestFinalJackpotCoins(), true);
}

void SlotMachine::Choice(const ChoiceData& choiceData) {
  // A choice that arrives when none is pending is dropped without notice.
  if (Info->IsFreeChoiceStart) Info->Update(choiceData);
}

void SlotMachine::SetSpecial(const SpecialData& specialData) {
  // The info is updated before the hook, so a machine's OnSpecialResponse sees the new state.
  Info->Update(specialData);
  OnSpecialResponse(specialData);
}

void SlotMachine::SetChoiceIndex(int index) {
  // Passes the player's pick to the host, whose answer comes back through Choice. Both test the
  // same flag.
  if (Info->IsFreeChoiceStart) DispatchChoice(index);
}

void SlotMachine::SetAutoSpin(bool on) {
  autoSpin = on;
  DispatchChangeAutoSpin(on);
}

void SlotMachine::SetFastSpin(bool on) {
  fastSpin = on;
  // Each reel group holds its own copy of the flag, so setting the fastSpin field directly would
  // not reach the reels.
  machineGroup.ForEachGroup([on](ReelGroup& reels) { reels.enableFastSpin = on; });
  DispatchChangeFastSpin(on);
}

void SlotMachine::SetSkin(std::string_view name) {
  // The same name again raises no event.
  if (skin == name) return;
  skin = name;
  DispatchSkinChange(skin);
}

// --- money and bets

bool SlotMachine::PayCoins(int64_t cost) {
  // A cost equal to the balance is accepted: 500 coins pay for 500 and leave 0. On false neither
  // the balance nor the host is touched.
  if (Info->coins < cost) {
    LogInfo("[SlotMachine] Not enough coins.");
    return false;
  }
  Info->coins -= cost;
  DispatchPayCoins(cost);
  return true;
}

int64_t SlotMachine::GetNextTotalBet() const {
  // At the last level there is no next entry to read. With five bets, index 3 gives the bet at 4,
  // and index 4 gives its own.
  return IsLastTotalBet() ? GetCurrentTotalBet() : Info->GetTotalBet(Info->TotalBetIndex + 1);
}
int64_t SlotMachine::GetPrevTotalBet() const {
  return IsFirstTotalBet() ? GetCurrentTotalBet() : Info->GetTotalBet(Info->TotalBetIndex - 1);
}

int64_t SlotMachine::GetMaxTotalBet() const {
  return maxbetType == MaxbetType::Index ? GetMaxTotalBetForIndex() : GetMaxTotalBetForCoins();
}
int64_t SlotMachine::GetMaxTotalBetForCoins() const {
  int64_t affordable = 0;
  // Stops at the first bet above the balance, so it relies on bets that rise with the index. For
  // bets of 100, 200 and 500, a balance of 300 gives 200 and a balance of 50 gives 0.
  for (int i = 0; i < Info->GetTotalBetCount() && Info->GetTotalBet(i) <= Info->coins; ++i)
    affordable = Info->GetTotalBet(i);
  return affordable;
}

void SlotMachine::SetAverageBet(std::optional<int64_t> value) {
  // An empty value removes the average bet; ClearAverageBet uses this.
  Info->SetAverageTotalBet(value);
  DispatchChangeAverageBet(value);
}

void SlotMachine::UpdateLineBetSummary() {
  // Starts from the kept pattern each time, so the placeholder is still there for the next bet.
  // The test also prevents a division by zero. The division drops the remainder: a total bet of
  // 1000 over 30 lines shows 33.
  if (useLineFormatSummary && summaryLines > 0)
    summary = Format(summaryFormat_, StringUtils::ToComma(GetCurrentTotalBet() / summaryLines));
}

// --- symbols of all grids

void SlotMachine::SaveSymbols(bool includeStickySymbol) {
  // The caller decides about sticky symbols, while the setting saveSymbolsWithValues decides about
  // values.
  machineGroup.ForEach(
      [&](MachineItem& item) { item.SaveSymbols(includeStickySymbol, saveSymbolsWithValues); });
  LogDebug("[Slot Machine] Save Symbols");
}

void SlotMachine::LoadSymbols() {
  machineGroup.ForEach([](MachineItem& item) { item.LoadSymbols(); });
  LogDebug("[Slot Machine] Load Symbols");
}

void SlotMachine::RestoreReelsBeforeFreeGames() {
  // Has to precede the loop, which reads the restored strips from the info by item index.
  Info->RestoreReelsBeforeFreeGames();
  machineGroup.ForEachWithIndex(
      [&](MachineItem& item, int i) {
        // An item whose reel group has no feed keeps its strips.
        if (auto feed = item.reelGroup()->GetComponent<ReelStripFeed>())
          feed->Feed(Info->GetReelsAt(i));
      },
      true);
}

// A symbol that stands for others changes its id with the spins; the tag still finds it.
void SlotMachine::UpdateVariableSymbols(Ref<ReelGroup> reels) {
  // Applies only to machines with strips of their own.
  if (Info->HasReels()) return;
  for (int i = 0; i < Info->GetVariableSymbolsCount(); ++i) {
    VariableSymbol symbol = Info->GetVariableSymol(i);
    for (BaseReel& reel : reels->Reels()) {
      ReelStrip& strip = reel.reelStrip;
      // The origin is set as the tag before the id changes. If the origin is A and the current
      // symbol B, the id becomes B while the tag stays A, so a later spin can find the symbol
      // again and give it another id.
      strip.SetAllTags(symbol.origin, symbol.origin);
      strip.SetID(symbol.origin, symbol.current);
    }
  }
}

void SlotMachine::ShowDimPanel() {
  machineGroup.ForEach([](MachineItem& item) { item.ShowDimPanel(); });
}
void SlotMachine::HideDimPanel() {
  machineGroup.ForEach([](MachineItem& item) { item.HideDimPanel(); });
}

}  // namespace slots
