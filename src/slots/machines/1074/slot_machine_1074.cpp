/*
 * Runs a machine that can show a multiplier with bottles before its wins are hit, and that gives
 * longer wins of certain symbols an upgraded hit animation. HitState plays MultipleFeature first,
 * which moves multipleFeatureState along, and SkipResult reads that state to know what to cut
 * short. SpinEndState collects the wins to upgrade, and the hit routines consult that list. They
 * swap the looks of symbols through tempAllWinninSymbolList_, which has to be undone after each
 * use.
 */
#include "slots/machines/1074/slot_machine_1074.h"

#include "engine/ui/description.h"
#include "slots/machines/1074/bottles_1074.h"
#include "slots/machines/1074/popups_1074.h"
#include "slots/machines/common/common.h"

namespace slots::s1074 {

FIELDS(SymbolHitInfo, id, startCountForAnimUpgrade)
FIELDS(SlotMachine1074, hitAnimationUpgradeTime, hitAnimationUpgradeSymbols, startMultipleDelay,
       transformationMultipleTime, symbolMultiplyDuration, delayForReadyTrainBottleWhenSkip,
       multipleFeatureSkip, freeGameStartPopupDimmedValue, freeGameResultPopupDimmedValue,
       extraSpinPopupDimmedValue, mainAnim, bottleTrailEffect, multipleFeature, introSFX,
       featureStartSFX, bottleTrailSFX, multipleX2SFX, multipleX3SFX, multipleX5SFX, multipleX10SFX)

void SlotMachine1074::OnReelModeChanged(ReelMode mode) {
  Base::OnReelModeChanged(mode);
  bool isFree = mode == ReelMode::Free;
  SetMainAnim(isFree ? MAIN_ANIM_TRIGGER_FREESPIN : MAIN_ANIM_TRIGGER_NORMAL);
  SelectWinSounds(*this, isFree ? 1 : 0);
}

void SlotMachine1074::SetMainAnim(std::string_view trigger) { SetOnlyTrigger(mainAnim, trigger); }

void SlotMachine1074::Describe(Description& out) {
  // At 0 nothing has been chosen yet and at 1 the wins stay as they are, so neither adds a line.
  if (currentMultiply_ > 1) out.Line(Format("The wins are multiplied by {0}", currentMultiply_));
}

// --- states

Routine SlotMachine1074::EnterState() {
  bottleTrailEffect->Stop();
  Play(introSFX);
  return Base::EnterState();
}

Routine SlotMachine1074::SpinStartState() {
  currentMultiply_ = 0;
  // The repeat of the last win has been stopped, perhaps before it took the looks back.
  ResetAllWinningLinesUpgradeSymbols(tempAllWinninSymbolList_);
  return Base::SpinStartState();
}

Routine SlotMachine1074::SpinStopState() {
  // Decided before the base stops the reels, so that scatters without a chance land without their
  // appear animation. ResultStartState turns it on again, whether or not it was off.
  if (!IsValidScatterSymbolAppearAnimation()) SetScatterSymbolAppearAnimation(false);
  return Base::SpinStopState();
}

Routine SlotMachine1074::SpinEndState() {
  // Has to come before the base, since the hits that follow look up this spin's list and not the
  // last one's.
  UpdateWinInfoForUpgrade(Info->SpinResult);
  return Base::SpinEndState();
}

Routine SlotMachine1074::ResultStartState() {
  SetScatterSymbolAppearAnimation(true);
  return Base::ResultStartState();
}

Routine SlotMachine1074::HitState() {
  // A multiplier of 0 means no bottles. With 1 they are still played, but without trail, badges or
  // sound.
  if (int multiply = Info->SpinResult.AllWinsMultiplay; multiply > 0)
    co_await MultipleFeature(multiply);
  co_await Base::HitState();
}

Routine SlotMachine1074::ScatterState() {
  currentMultiply_ = 0;
  return Base::ScatterState();
}

// --- scatters

bool SlotMachine1074::IsValidScatterSymbolAppearAnimation() const {
  // The last column is dropped, so a scatter that appears there alone gives false, while one in
  // any earlier column gives true.
  auto columns = SlotMachineUtils::ConvertSymsToList(Info->SpinResult.GetData().syms,
                                                     reelGroup->Column(), reelGroup->Row());
  if (!columns.empty()) columns.pop_back();
  return std::ranges::any_of(
      columns, [](const auto& ids) { return LudraExtensions::Contains(ids, SCATTER_SYMBOL_ID); });
}

void SlotMachine1074::SetScatterSymbolAppearAnimation(bool isOn) {
  // Off makes the scatter's appear visual play as idle. The substitute is global, so it stays
  // until this is called with true.
  constexpr SymbolVisualInfo kAppear{SymbolVisualType::Appear, 0};
  if (isOn)
    Symbol::RemoveSubstituteVisualAtGlobal(SCATTER_SYMBOL_ID, kAppear);
  else
    Symbol::AddSubstituteVisualAtGlobal(SCATTER_SYMBOL_ID, kAppear, {SymbolVisualType::Idle, 0});
}

void SlotMachine1074::HitScatterSymbols() {
  machineGroup.ForEachGroupHelper(
      [](ReelGroupHelper& reels) { reels.HitScatterSymbols(1, false); });
}

// --- the upgraded hit

void SlotMachine1074::UpdateWinInfoForUpgrade(const SpinResult& spinResult) {
  // The list keeps pointers to the wins inside spinResult, so it holds only while that result
  // stays in place and unchanged.
  upgradeWinInfoList_.clear();
  for (const SpinResult::WinInfo& win : spinResult.AllWins()) {
    // The first entry whose symbol is in the win decides alone. If it asks for 4, a win of length
    // 3 is not upgraded, even if a later entry would accept it.
    auto entry = std::ranges::find_if(hitAnimationUpgradeSymbols, [&](const SymbolHitInfo& each) {
      return win.hitSymbolIdList.contains(each.id);
    });
    if (entry != hitAnimationUpgradeSymbols.end() &&
        win.paylineHitLength >= entry->startCountForAnimUpgrade)
      upgradeWinInfoList_.push_back(&win);
  }
}

void SlotMachine1074::CalcSingleWinningLineDelayAndVisualIndex(const SpinResult::WinInfo& winInfo,
                                                               float& delay,
                                                               int& hitVisualIndex) const {
  // Compares addresses, so winInfo must be the very object that was collected; a copy would not be
  // found. For other wins the caller's delay and index stay.
  if (!LudraExtensions::Contains(upgradeWinInfoList_, &winInfo)) return;
  delay = hitAnimationUpgradeTime;
  hitVisualIndex = HIT_SYMBOL_VISUALINDEX_UPGRADE;
}

bool SlotMachine1074::SetAllWinningLinesUpgradeSymbols(Symbols& symbolList) const {
  // Takes back earlier substitutes first, so that none is lost when the list is refilled. Going by
  // cell adds a symbol once, however many upgraded wins cross it. The result tells the callers
  // whether to use the longer or shorter delay that belongs to the upgrade.
  ResetAllWinningLinesUpgradeSymbols(symbolList);
  for (SymbolPosition cell : CellsFromBottom(*reelGroup))
    if (std::ranges::any_of(upgradeWinInfoList_, [=](auto* win) { return HitsCell(*win, cell); }))
      symbolList.push_back(SymbolIn(*reelGroup, cell));
  for (const Ref<Symbol>& symbol : symbolList)
    symbol->AddSubstituteVisual(SymbolVisualType::Hit, 0, SymbolVisualType::Hit,
                                HIT_SYMBOL_VISUALINDEX_UPGRADE);
  return !symbolList.empty();
}

void SlotMachine1074::ResetAllWinningLinesUpgradeSymbols(Symbols& symbolList) {
  // The list is emptied as it is taken, so a second call in a row changes nothing.
  for (const Ref<Symbol>& symbol : std::exchange(symbolList, {}))
    symbol->RemoveSubstituteVisual(SymbolVisualType::Hit, 0);
}

Routine SlotMachine1074::HitSymbolInRepeatWinningLinesForSingle(int enabledMachineIndex,
                                                                const SpinResult::WinInfo& winInfo,
                                                                PaylineIgnoreType ignore,
                                                                bool isSkip, float delay,
                                                                int hitVisualIndex) {
  CalcSingleWinningLineDelayAndVisualIndex(winInfo, delay, hitVisualIndex);
  return Base::HitSymbolInRepeatWinningLinesForSingle(enabledMachineIndex, winInfo, ignore, isSkip,
                                                      delay, hitVisualIndex);
}

Routine SlotMachine1074::HitSymbolInRepeatWinningLinesForAll(int enabledMachineIndex,
                                                             const SpinResult& spinResult,
                                                             PaylineIgnoreType ignore, float delay,
                                                             int hitVisualIndex) {
  // The substitutes must last until the awaited base routine is done. If this routine is stopped
  // before that, SpinStartState takes them back.
  if (SetAllWinningLinesUpgradeSymbols(tempAllWinninSymbolList_)) delay = hitAnimationUpgradeTime;
  co_await Base::HitSymbolInRepeatWinningLinesForAll(enabledMachineIndex, spinResult, ignore, delay,
                                                     hitVisualIndex);
  ResetAllWinningLinesUpgradeSymbols(tempAllWinninSymbolList_);
}

Routine SlotMachine1074::HitSymbosAllBeforeRepeatWinningLines(const SpinResult& spinResult,
                                                              float delay, int hitVisualIndex) {
  // One upgraded win is enough to change the delay for the whole round.
  if (SetAllWinningLinesUpgradeSymbols(tempAllWinninSymbolList_)) delay = hitAnimationUpgradeTime;
  co_await Base::HitSymbosAllBeforeRepeatWinningLines(spinResult, delay, hitVisualIndex);
  ResetAllWinningLinesUpgradeSymbols(tempAllWinninSymbolList_);
}

// --- the bottles

Routine SlotMachine1074::MultipleFeature(int targetMultiply) {
  // Without a bottle for it there is no show; the wins are multiplied all the same.
  const BottleInfo* bottle = multipleFeature->GetBottleInfoWithMultiply(targetMultiply);
  if (!bottle) co_return;
  Ref<SceneObject> trailStart = bottle->target;
  // Notes where the symbols stand before the show starts. The end of the trail is read from these
  // notes, not from where the symbols are later.
  SetSymbolPositions();
  multipleFeature->Reset();
  // The state is still None here, so a skip during this delay goes to the base.
  co_await WaitForSeconds(startMultipleDelay);

  multipleFeatureState = MultipleFeatureState::SelectBottle;
  LightWinsForMultiple();
  Play(featureStartSFX);
  if (!skipResult) SetMainAnim(MAIN_ANIM_TRIGGER_MULTIPLE);
  co_await WaitForSeconds(transformationMultipleTime);
  co_await multipleFeature->Play(targetMultiply);

  // A second skip within this pause leaves out the trail too.
  multipleFeatureState = MultipleFeatureState::ReadyTrailBottle;
  // The flag is taken and cleared in one step, so that if it is set after the pause, it can only
  // come from a new skip. Without a first skip there is no pause.
  if (std::exchange(skipResult, false)) co_await Seconds(delayForReadyTrainBottleWhenSkip);
  SetMainAnim(skipResult ? MAIN_ANIM_TRIGGER_FREESPINIDLE_SKIP : MAIN_ANIM_TRIGGER_MULTIPLERESULT);

  multipleFeatureState = MultipleFeatureState::StartTrailBottle;
  // Set only after the bottle is chosen, as Describe would otherwise tell the result early, and
  // before the badges show, as they ask the machine for its multiplier.
  currentMultiply_ = Info->SpinResult.AllWinsMultiplay;
  if (targetMultiply != 1) {
    if (!skipResult) {
      SymbolPosition cell = FindTrailDestination();
      Vec3 start = trailStart->Position();
      Play(bottleTrailSFX);
      co_await bottleTrailEffect->Play(targetMultiply, {start.x, start.y},
                                       GetSymbolPosition(cell.reelIndex, cell.mainIndex));
    }
    // The symbols went into their hit look in LightWinsForMultiple, before the multiplier was set,
    // so their badges have to be shown again with the number. Symbols without a badge or not in a
    // hit are passed over.
    for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) {
      auto badge = symbol->GetComponent<MultiplySymbol1074>();
      if (badge && symbol->GetVisual().visualType == SymbolVisualType::Hit)
        badge->ShowMultiplyView();
    }
    PlayMultipleSound(targetMultiply);
    co_await Seconds(symbolMultiplyDuration);
  }
  // Clears the skip so that it does not carry over into the base's hit state, and with None hands
  // later skips back to the base.
  skipResult = false;
  multipleFeatureState = MultipleFeatureState::None;
}

void SlotMachine1074::LightWinsForMultiple() {
  // The substitutes are needed just while HitAllSymbols runs. Nothing is awaited in between, so
  // they can be taken back in the same call.
  SetAllWinningLinesUpgradeSymbols(tempAllWinninSymbolList_);
  machineGroup.ForEachGroupHelper([this](ReelGroupHelper& reels) {
    ResetSymbolsBeforeHit(reels);
    reels.HitAllSymbols(Info->SpinResult, paylineIgnoreType, SymbolVisualType::Hit, 0,
                        !ignoreStickySymbolsLineWin);
  });
  ResetAllWinningLinesUpgradeSymbols(tempAllWinninSymbolList_);
}

// The first cell of the win on the lowest line, or of the first win if none is on a line.
SymbolPosition SlotMachine1074::FindTrailDestination() const {
  const SpinResult::WinInfoGroup* group = Info->SpinResult.GetWinInfoGroup(0);
  int lowest = group ? group->lowestPaylineIndex : -1;
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins())
    if (lowest < 0 || win.paylineIndex == lowest) return FindFirstSymbolPositionWithWinInfo(win);
  return {};
}

void SlotMachine1074::PlayMultipleSound(int multiply) const {
  // A multiplier other than 2, 3, 5 or 10 makes no sound.
  for (auto [value, sounds] : {std::pair{2, &multipleX2SFX},
                               {3, &multipleX3SFX},
                               {5, &multipleX5SFX},
                               {10, &multipleX10SFX}})
    if (value == multiply) PlayAny(*sounds);
}

void SlotMachine1074::SkipResult() {
  // Outside the bottle show, or when the feature may not be skipped, the base decides.
  if (!multipleFeatureSkip || multipleFeatureState == MultipleFeatureState::None)
    return Base::SkipResult();
  // One flag ends the waits between the bottles, the other is read by MultipleFeature after them.
  // In ReadyTrailBottle setting them is enough, because MultipleFeature picks the animation itself
  // once its pause is over. If the bottles are already done, their skip stays set until the next
  // Reset.
  skipResult = multipleFeature->skip = true;
  if (multipleFeatureState == MultipleFeatureState::StartTrailBottle) {
    SetMainAnim(MAIN_ANIM_TRIGGER_FREESPINIDLE_SKIP);
    bottleTrailEffect->Stop();
  } else if (multipleFeatureState == MultipleFeatureState::SelectBottle) {
    SetMainAnim(MAIN_ANIM_TRIGGER_MULTIPLE_SKIP);
  }
}

void SlotMachine1074::SetSymbolPositions() {
  symbolPositions_.assign(static_cast<size_t>(reelGroup->Column()), {});
  // GetSymbolPosition reads by main index, so the cells of a reel have to come in the order of
  // that index.
  for (SymbolPosition cell : CellsFromBottom(*reelGroup)) {
    Vec3 position = SymbolIn(*reelGroup, cell)->object->Position();
    symbolPositions_[cell.reelIndex].push_back({position.x, position.y});
  }
}

Vec2 SlotMachine1074::GetSymbolPosition(int reelIndex, int mainSymbolIndex) const {
  // Needs SetSymbolPositions to have run; at() throws for a reel or row that was not noted.
  return symbolPositions_.at(reelIndex).at(mainSymbolIndex);
}

SymbolPosition SlotMachine1074::FindFirstSymbolPositionWithWinInfo(
    const SpinResult::WinInfo& winInfo) {
  // The place of a list is its reel, and its first entry is taken even if it is not the smallest:
  // {{}, {2, 0}} gives reel 1, row 2. A win without positions gives the default cell.
  for (int reel = 0; const std::vector<int>& rows : winInfo.hitSymbolPositions) {
    if (!rows.empty()) return {reel, rows.front()};
    ++reel;
  }
  return {};
}

// --- popups

void SlotMachine1074::SetupPopups() {
  // The base is not called, so the popups this machine opens under its own names are cached here.
  CacheBigWinPopups(*this);
  PopupSystem::Instance().AddCachedPopup<ResultLosePopup>(commonAssets, POPUP_NAME_RESULT_LOSE);
  CacheOwnPopup<FreeSpinPopup1074>(*this, POPUP_FREEGAME_1074);
  CacheOwnPopup<ExtraSpinPopup>(*this, POPUP_EXTRA_1074);
  CacheOwnPopup<ResultWinPopup1074>(*this, POPUP_RESULT_WIN_1074);
}

Routine SlotMachine1074::OpenFreespinPopup(std::string, int freeSpinCount) {
  return OpenOwnPopup<FreeSpinPopup1074>(*this, POPUP_FREEGAME_1074)
      .OnInitialize(&FreeSpinPopup1074::Initialize, freeSpinCount, holdType == HoldType::Off,
                    useVibrate, muteBgmWhenFreeSpinPopupOpens)
      .SetBackgroundAlpha(freeGameStartPopupDimmedValue)
      .WaitForClose();
}

Routine SlotMachine1074::OpenExtraSpinPopup(std::string) {
  return OpenOwnExtraSpinPopup(*this, POPUP_EXTRA_1074)
      .SetBackgroundAlpha(extraSpinPopupDimmedValue)
      .WaitForClose();
}

Routine SlotMachine1074::OpenResultWinPopup() {
  // Besides the coins this popup takes the total number of free spins, which is why it has its own
  // Initialize.
  return OpenOwnPopup<ResultWinPopup1074>(*this, POPUP_RESULT_WIN_1074)
      .OnInitialize(&ResultWinPopup1074::Initialize, Info->TotalWinCoins, Info->FreespinTotalCount,
                    IsAutoClose(), GetShareAction())
      .SetBackgroundAlpha(freeGameResultPopupDimmedValue)
      .WaitForClose();
}

}  // namespace slots::s1074
