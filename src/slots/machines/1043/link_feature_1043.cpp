/*
 * Runs the link game on a board where each cell is a reel of its own. LinkRespinStart puts this
 * board in place of the regular reels and sticks the piggies already there; LinkRespinEnd undoes
 * both. In a respin, SpinStart sets the stop times, reels that finish their bounce stick their
 * piggies, and SpinEnd sends the new values to the next-wins counter and then the counter's value
 * to new gold piggies. ResultState finally collects the wins cell by cell. stickiedIndexList holds
 * the filled cells and spinOrderList those that still spin, but the latter catches up only in
 * UpdateSpinOrderList.
 */
#include "slots/machines/1043/link_feature_1043.h"

#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "slots/machines/1043/slot_machine_1043.h"
#include "slots/machines/1043/slot_ui_1043.h"
#include "slots/machines/common/common.h"

namespace slots::s1043 {

using enum SymbolVisualType;

FIELDS(LinkFeature1043, slotMachine, slotUI, linkSymbolIds, linkSubstitutableIds, defaultStripChunk,
       linkReelGroup, feed, stickyContainer, firstStopInterval, firstStopIntervalAtLast,
       jackpotStopInterval, eachStopInterval, spinStopDelay, newPiggyStopDelay, recoveryDelay,
       recoveryDuration, linkEffectPoolContainer, linkEffectReference, linkEffectGoldReference,
       linkEffectStartDelay, linkEffectStartPosDiff, effectMoveDuration, effectGoldMoveDuration,
       effectMoveToWinCurve, effectMoveToGoldCurve, effectInterval, effectGoldInterval,
       effectMoveToNextWinEndDelay, effectMoveToGoldEndDelay, longSpinEffectPoolContainer,
       longSpinReelEffect, longSpinReelEffectDuration, toBlueDelay, toBlueDuration,
       toBlueLaunchDuration, resultAnim, resultWinText, resultWinPtc, resultWinJackpotPtc,
       collectAdditionalPos, resultStartDelay, resultJackpotFadeOutDelay, resultJackpotDelay,
       resultInterval, resultCollectEndDelay, resultEndDelay, resultSumDuration, resultHideDuration,
       bgms, sfxPiggyAppeared, sfxPiggyGoldAppeared, sfxPiggyJackpotAppeared, sfxTrailToNext,
       sfxTrailToGold1, sfxTrailToGold2, sfxLastSpin, sfxGrandJackpotAcc, sfxWin, sfxWinGold,
       sfxWinJackpot, sfxLinkFinish, sfxCountReset, sfxGoldTumbling)

void LinkFeature1043::OnSlotMachineAwake() {
  CreatePools();
  ListenToReels();
}

void LinkFeature1043::CreatePools() {
  linkEffectPool_ = {linkEffectReference, linkEffectPoolContainer, 5};
  linkEffectGoldPool_ = {linkEffectGoldReference, linkEffectPoolContainer, 5};
  longSpinEffectPool_ = {longSpinReelEffect, longSpinEffectPoolContainer, 2};
}

void LinkFeature1043::ListenToReels() {
  for (BaseReel& reel : linkReelGroup->Reels()) {
    // Removing before adding keeps one subscription per handler, even if this is called again.
    reel.OnSymbolAdded.Remove(this, &LinkFeature1043::OnSymbolAdded);
    reel.OnSymbolAdded.Add(this, &LinkFeature1043::OnSymbolAdded);
  }
  linkReelGroup->OnStateEnd.Remove(this, &LinkFeature1043::OnStateEndHandler);
  linkReelGroup->OnStateEnd.Add(this, &LinkFeature1043::OnStateEndHandler);
}

void LinkFeature1043::OnSymbolAdded(Ref<Symbol> symbol, int) {
  // Symbols get their value as they enter a reel, so a piggy shows it while still spinning.
  slotMachine->SetValueToLinkSymbolFromID(*symbol);
}

Ref<Symbol> LinkFeature1043::SymbolOf(int cell) const {
  // The flag matters for stuck piggies: SetStickyLinkSymbol blanks the reel's own main symbol, and
  // the piggy on show is the sticky one.
  return linkReelGroup->GetReel(cell)->GetMainSymbol(0, true);
}

void LinkFeature1043::ForEachLinkSymbol(const std::function<void(Symbol&)>& action) const {
  for (int cell = 0; cell < kCells; ++cell)
    if (Ref<Symbol> symbol = SymbolOf(cell); symbol->isLink) action(*symbol);
}

// --- start and end

void LinkFeature1043::LinkRespinStart() {
  // Kept because SetStickyLinkSymbol takes the piggies' positions from the regular reels.
  baseReelGroup_ = slotMachine->MainMachine()->baseReelGroup;
  spinOrderList.assign(SPIN_ORDERS.begin(), SPIN_ORDERS.end());
  stickiedIndexList.clear();
  slotUI->LinkStart();
  OverrideReelGroup();
  ReelFeed();
  InitializeReels();
  // The order from here on matters: the start symbols must be on the reels before they can stick,
  // and the stuck cells must leave spinOrderList before the stop times are worked out.
  ChangeStartSymbolIds();
  StickyStartLinkSymbols();
  UpdateSpinOrderList();
  SetSpinOrder();
  // In a new game the values stay in the added lists, from where ReadyToFirstSpin flies them to
  // the counter.
  if (!slotMachine->Info->IsLinkRespinStart) RestoreCounters();
  PlaySpinBGM();
}

void LinkFeature1043::OverrideReelGroup() {
  slotMachine->MainMachine()->SetOverrideReelGroup(linkReelGroup);
}

void LinkFeature1043::ReelFeed() {
  const std::vector<std::string>& strips = slotMachine->Info->GetReels();
  if (strips.empty())
    LogInfo("serverReels null");
  else
    FeedWithDefaultStrip(*feed, strips, defaultStripChunk);
}

void LinkFeature1043::InitializeReels() {
  // Substitutes are registered globally, so earlier ones are cleared before those of the link
  // board are added.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  for (const std::string& id : linkSubstitutableIds)
    Symbol::AddSubstituteVisualAtGlobal(id, Idle, 0, Idle, 1);
  InitializeEachReel(*linkReelGroup);
}

void LinkFeature1043::ChangeStartSymbolIds() {
  for (int cell = 0; const std::string& id : linkStartSymbolIds_) {
    // Cells are filled in list order. An id that is neither a link symbol nor a normal one is
    // replaced by a random normal symbol, and an empty list leaves the reels as they are.
    bool isKnown = IsLinkSymbol(id) || IsNormalSymbol(id);
    linkReelGroup->GetReel(cell++)->ChangeMainSymbol(0, isKnown ? id : GetRandomNormalSymbolID());
  }
}

std::string LinkFeature1043::GetRandomNormalSymbolID() const {
  const std::string* id = DrawOne(linkSubstitutableIds);
  // With no substitutable ids to draw from, the cell becomes blank.
  return id ? *id : std::string(SYMBOL_BLANK);
}

void LinkFeature1043::StickyStartLinkSymbols() {
  for (int cell = 0; cell < kCells; ++cell) SetStickyLinkSymbol(cell, true);
}

// For a player who comes back in the middle of the game: all flights count as done.
void LinkFeature1043::RestoreCounters() {
  // The exchange empties the list as it is read, so the same values cannot be flown to the counter
  // later.
  for (int cell : std::exchange(addedNormalPiggyReelIndexList_, {})) {
    SetLookAndLoop(*SymbolOf(cell), {Etc1, 0}, 2);
    slotUI->AddNextWis(slotMachine->FindPiggySymbolInfo(SymbolOf(cell)->id)->dp);
  }
  // This loop has to follow the one above, because gold piggies take the counter's value after the
  // normal piggies have been added to it.
  for (int cell : std::exchange(addedGoldPiggyReelIndexList_, {}))
    PiggyOf(*SymbolOf(cell))->SetDP(slotUI->nextWinValue);
  slotUI->SetLinkSpinImmediately(slotMachine->Info->LinkRespinRemainCount);
}

Routine LinkFeature1043::ReadyToFirstSpin() {
  // The counter takes the starting values before the remaining spins are refilled, as this call
  // returns only after the flights and their end delay.
  co_await AddDirectPayToNextWins();
  co_await Seconds(recoveryDelay);
  Play(sfxCountReset);
  slotUI->RecoveryReaminCount();
  co_await Seconds(recoveryDuration);
}

void LinkFeature1043::TransitionOutStart() {
  StopBGM();
  ForEachLinkSymbol([](Symbol& piggy) { piggy.SetVisual(Etc4, 0); });
}

void LinkFeature1043::LinkRespinEnd() {
  for (int cell : std::exchange(stickiedIndexList, {})) {
    // The sorting order is reset while SymbolOf can still reach the sticky piggy, which the next
    // line removes.
    SymbolOf(cell)->SetAdditionalSortingOrder(0);
    linkReelGroup->GetReel(cell)->RemoveAllStickySymbols();
  }
  slotMachine->MainMachine()->ClearOverrideReelGroup();
  slotUI->LinkEnd();
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  slotMachine->ResetSpinReelIndex();
  linkReelGroup->RemoveReelSetAll();
  StopBGM();
}

void LinkFeature1043::SetStickyLinkSymbol(int cell, bool isAtStart) {
  Ref<BaseReel> reel = linkReelGroup->GetReel(cell);
  std::string id = reel->GetMainSymbol(0)->id;
  // A cell sticks once at most, and symbols that are not link symbols keep their place on the
  // reel.
  if (std::ranges::count(stickiedIndexList, cell) > 0 || !IsLinkSymbol(id)) return;

  Ref<Symbol> piggy = reel->AddStickyMainSymbol(0, id);
  // Each cell gets a sorting order of its own, so higher cell numbers are given higher values.
  piggy->SetAdditionalSortingOrder(cell);
  piggy->object->SetParent(stickyContainer, true);
  // Cells are counted row by row, while the row passed on runs the other way. With 5 columns and 3
  // rows, cell 7 would give column 2 and row 3 - 1 - 1 = 1, and cell 0 would give column 0 and row
  // 2.
  piggy->object->SetPosition(
      baseReelGroup_->GetSymbolPos(cell % kColumns, kRows - 1 - cell / kColumns));
  int64_t value = slotMachine->SetValueToLinkSymbolFromID(*piggy);
  stickiedIndexList.push_back(cell);
  // The reel's own symbol is blanked, as the sticky copy now stands for it and the piggy would
  // otherwise be there twice.
  reel->ChangeMainSymbol(0, SYMBOL_BLANK);

  // Gold piggies, and those without a value of at least 1, get the first look. Of these only gold
  // is queued for a flight; a piggy without a value joins neither list.
  if (id == SYMBOL_GOLD || value < 1) {
    SetLookAndLoop(*piggy, {Etc1, 0}, 2);
    if (id == SYMBOL_GOLD) addedGoldPiggyReelIndexList_.push_back(cell);
  } else {
    SetLookAndLoop(*piggy, {Etc1, 1}, 3);
    addedNormalPiggyReelIndexList_.push_back(cell);
  }
  // The exchange makes the first new piggy of a spin refill the counter and later ones skip it.
  // SpinStart clears the flag, and the pieces stuck at the start return before touching it.
  if (isAtStart || std::exchange(updateRemainCount_, true)) return;
  Play(sfxCountReset);
  slotUI->RecoveryReaminCount();
}

// --- a respin

bool LinkFeature1043::IsGrandChance() const {
  // This needs exactly one cell left to spin, besides the jackpot still being open.
  return spinOrderList.size() == 1 && slotUI->HasGrandJackpotChance();
}
bool LinkFeature1043::IsLastSpin() const { return slotMachine->Info->LinkRespinRemainCount == 1; }
bool LinkFeature1043::AnyPiggyStopped() const {
  return !addedNormalPiggyReelIndexList_.empty() || !addedGoldPiggyReelIndexList_.empty();
}

// From the top down.
std::vector<int> LinkFeature1043::SpinningCellsOfColumn(int column) const {
  std::vector<int> cells;
  // The result keeps the order of spinOrderList, which IsBottomReel relies on when it takes the
  // last entry as the bottom cell.
  for (int cell : spinOrderList)
    if (cell % kColumns == column) cells.push_back(cell);
  return cells;
}

void LinkFeature1043::UpdateSpinOrderList() {
  // Cells already erased are simply not found, so the whole list can be gone through after each
  // spin.
  for (int cell : stickiedIndexList) std::erase(spinOrderList, cell);
}

// The free cells of a column stop together. A full column passes its time on to the next.
void LinkFeature1043::SetSpinOrder() {
  slotMachine->SetSpinReelIndex(spinOrderList);
  linkReelGroup->RemoveReelSetAll();
  float waited = 0;
  bool isFirstSet = true;
  for (int column = 0; column < kColumns; ++column) {
    // Time builds up over full columns. With 1.0 for the first and 0.5 for the others, a full
    // second column gives the third 0.5 + 0.5 = 1.0; if the first column is full, the second gets
    // 1.5.
    waited += column == 0 ? firstStopInterval : eachStopInterval;
    std::vector<int> cells = SpinningCellsOfColumn(column);
    if (cells.empty()) continue;
    float interval = std::exchange(waited, 0);
    // On the last spin this replaces the built-up time for the first column that still spins,
    // whichever that is.
    if (std::exchange(isFirstSet, false) && IsLastSpin()) interval = firstStopIntervalAtLast;
    // Comes last so that it overrides the last-spin time too when both apply.
    if (IsGrandChance()) interval = jackpotStopInterval;
    linkReelGroup->AddReelSet(cells);
    for (int cell : cells) linkReelGroup->GetReelInfo(cell).stopIntervalDefault = interval;
  }
}

Routine LinkFeature1043::SpinStart() {
  PlaySpinBGM();
  slotUI->LinkSpinStart();
  updateRemainCount_ = false;
  // Worked out anew for each spin, since cells filled by the previous one no longer stop and the
  // remaining count has changed.
  SetSpinOrder();
  // The cases are ranked: a grand chance wins over the last spin, and both win over the fast
  // music. The sound is remembered so that SpinEnd can stop it.
  if (IsGrandChance()) {
    ShowLongSpinEffect();
    StopBGM();
    Play(currentExpedtingSFX_ = sfxGrandJackpotAcc);
    PiggyTenseUP(3);
  } else if (IsLastSpin()) {
    Play(currentExpedtingSFX_ = sfxLastSpin);
    PiggyTenseUP(2);
  } else if (IsFastBGM()) {
    PiggyTenseUP(2);
  } else {
    PiggyTenseDown();
  }
  co_return;
}

void LinkFeature1043::PiggyTenseUP(float speed) {
  for (int cell : stickiedIndexList) PiggyOf(*SymbolOf(cell))->SpeedUp(speed);
}

void LinkFeature1043::ShowLongSpinEffect() {
  longSpinEffect_ = longSpinEffectPool_.Get();
  // front() is the one cell left, because SpinStart calls this only when IsGrandChance holds.
  longSpinEffect_->object->SetPosition(
      linkReelGroup->GetReel(spinOrderList.front())->object->Position());
}

void LinkFeature1043::HideLongSpinEffect() {
  // The member is emptied at once while the routine keeps the effect, so a second call does
  // nothing.
  if (longSpinEffect_) StartRoutine(EndLongSpinEffect(std::exchange(longSpinEffect_, {})));
}

Routine LinkFeature1043::EndLongSpinEffect(Ref<ReelEffectElement> effect) {
  // spinOrderList must still hold the cell here. SpinEnd therefore hides the effect before
  // UpdateSpinOrderList, which would leave the list empty once the last cell is filled.
  bool isFull = std::ranges::count(stickiedIndexList, spinOrderList.front()) > 0;
  effect->OnHideEffect(effect->object, longSpinReelEffectDuration, isFull);
  co_await Seconds(longSpinReelEffectDuration);
  longSpinEffectPool_.Return(effect);
}

void LinkFeature1043::SpinPreStop() {
  // The strips are fed again only when the answer brought different ones.
  if (slotMachine->Info->IsReelChanged) ReelFeed();
}

void LinkFeature1043::SpinStop() { KeepStopsInOrder(slotMachine->Info->SpinResult, spinOrderList); }

void LinkFeature1043::OnStateEndHandler(int cell, ReelState state, Ref<BaseReel>) {
  // A reel is dealt with when its bounce ends; the ends of its other states are ignored.
  if (state != ReelState::Bounce) return;
  // Going by the bottom cell makes the column sound once, however many of its cells spin.
  if (IsBottomReel(cell)) DetectPiggySymbolsInVerticalColumns(cell);
  SetStickyLinkSymbol(cell, false);
  ChangeSubSymbolsToBlank(cell);
}

bool LinkFeature1043::IsBottomReel(int cell) const {
  // spinOrderList does not change while the reels stop, so cells that have just stuck still count
  // and the bottom cell stays the same.
  std::vector<int> cells = SpinningCellsOfColumn(cell % kColumns);
  return !cells.empty() && cells.back() == cell;
}

// One sound for the column: that of its best piggy. Those above may have stuck already.
void LinkFeature1043::DetectPiggySymbolsInVerticalColumns(int cell) {
  bool hasJackpot = false, hasGold = false, hasValue = false;
  for (int each : SpinningCellsOfColumn(cell % kColumns)) {
    Ref<Symbol> symbol = SymbolOf(each);
    if (!IsLinkSymbol(symbol->id)) continue;
    int64_t value = slotMachine->SetValueToLinkSymbolFromID(*symbol);
    // Gold is tested before the value, so a gold piggy never counts as a value or jackpot one. Of
    // the rest, a value of 250 counts as a value piggy and 0 as a jackpot. A column with both a
    // jackpot and a gold piggy plays just the jackpot sound.
    if (symbol->id == SYMBOL_GOLD)
      hasGold = true;
    else if (value > 0)
      hasValue = true;
    else
      hasJackpot = true;
  }
  if (hasJackpot)
    Play(sfxPiggyJackpotAppeared);
  else if (hasGold)
    Play(sfxPiggyGoldAppeared);
  else if (hasValue)
    Play(sfxPiggyAppeared);
}

void LinkFeature1043::ChangeSubSymbolsToBlank(int cell) {
  Ref<BaseReel> reel = linkReelGroup->GetReel(cell);
  // The symbols at both ends of the reel are blanked, so no piggy is left beside the cell's main
  // symbol.
  reel->ChangeSymbol(0, SYMBOL_BLANK);
  reel->ChangeSymbol(reel->AllSymbolsLength() - 1, SYMBOL_BLANK);
}

Routine LinkFeature1043::SpinEnd() {
  slots::Stop(std::exchange(currentExpedtingSFX_, {}));
  PiggyTenseDown();
  HideLongSpinEffect();
  co_await Seconds(spinStopDelay);
  // False if only jackpot piggies stopped, since they are in neither list; the flights and the
  // extra delay are then skipped.
  if (AnyPiggyStopped()) {
    co_await Seconds(newPiggyStopDelay);
    // The values have to reach the counter first, because the gold piggies then take what it
    // shows.
    co_await AddDirectPayToNextWins();
    co_await CollectToGoldPiggy();
  }
  // Left to the end, since the handlers and the long spin effect above still need the cells of
  // this spin.
  UpdateSpinOrderList();
}

// --- flights

Routine LinkFeature1043::AddDirectPayToNextWins() {
  // Returning here also skips the end delay that LaunchFlights would add.
  if (addedNormalPiggyReelIndexList_.empty()) co_return;
  co_await LaunchFlights(&addedNormalPiggyReelIndexList_, &LinkFeature1043::AddDirectPayCoroutine,
                         effectInterval, effectMoveToNextWinEndDelay);
}

Routine LinkFeature1043::CollectToGoldPiggy() {
  if (addedGoldPiggyReelIndexList_.empty()) co_return;
  co_await Seconds(toBlueDelay);
  slotUI->AnimToBlue();
  Play(sfxTrailToGold1);
  co_await Seconds(toBlueDuration);
  co_await LaunchFlights(&addedGoldPiggyReelIndexList_,
                         &LinkFeature1043::CollectToGoldPiggyCoroutine, effectGoldInterval,
                         effectMoveToGoldEndDelay);
}

Routine LinkFeature1043::LaunchFlights(std::vector<int>* cells,
                                       Routine (LinkFeature1043::*flight)(Ref<Symbol>),
                                       float interval, float endDelay) {
  // Flights start in the fixed order of SPIN_ORDERS, not in the order in which the piggies stuck,
  // with an interval after each.
  for (int cell : SPIN_ORDERS) {
    if (std::ranges::count(*cells, cell) == 0) continue;
    StartRoutine((this->*flight)(SymbolOf(cell)));
    co_await Seconds(interval);
  }
  // All flights hold their own symbol by now, so the list can be emptied for the next spin before
  // they land.
  cells->clear();
  co_await While([this] { return HasMovingLinkEffect(); });
  co_await Seconds(endDelay);
}

Routine LinkFeature1043::FlyEffect(Ref<LinkEffect1043> effect, Vec3 from, Vec3 to, float duration,
                                   Curve curve) {
  // A flight is counted from its appearance to its arrival. Fading out is not included, so
  // LaunchFlights can go on while an effect still disappears.
  ++addedLinkEffectCount_;
  co_await effect->Appear(from);
  co_await effect->Move(from, to, duration, std::move(curve));
  if (--addedLinkEffectCount_ < 0) LogError("invalid linkEffectCount");
}

Routine LinkFeature1043::AddDirectPayCoroutine(Ref<Symbol> piggy) {
  // Only cells whose value was at least 1 are put on the list behind this flight, so the piggy's
  // info is expected to exist.
  int64_t value = slotMachine->FindPiggySymbolInfo(piggy->id)->dp;
  Vec3 from = piggy->object->Position() + linkEffectStartPosDiff, to = slotUI->NextWinsPos();
  SetLookAndLoop(*piggy, {Etc5, 0}, 2);
  co_await Seconds(linkEffectStartDelay);
  Play(sfxTrailToNext);
  Ref<LinkEffect1043> effect = linkEffectPool_.Get();
  co_await FlyEffect(effect, from, to, effectMoveDuration, effectMoveToWinCurve);
  // The counter changes on arrival, not at launch, so that it matches what the player sees.
  slotUI->AddNextWis(value);
  slotUI->AnimCollect();
  co_await effect->DisAppear(to);
  // The effect goes back to the pool only after it has faded, or another flight could take it
  // while it is still visible.
  linkEffectPool_.Return(effect);
}

Routine LinkFeature1043::CollectToGoldPiggyCoroutine(Ref<Symbol> piggy) {
  slotUI->AnimToBlueLaunch();
  Play(sfxTrailToGold2);
  co_await Seconds(toBlueLaunchDuration);
  // Each gold piggy receives the counter's full value and nothing is deducted here. At 500, two
  // gold piggies get 500 each.
  int64_t value = slotUI->nextWinValue;
  Vec3 from = slotUI->NextWinsPos(), to = piggy->object->Position() + collectAdditionalPos;
  Ref<LinkEffect1043> effect = linkEffectGoldPool_.Get();
  co_await FlyEffect(effect, from, to, effectGoldMoveDuration, effectMoveToGoldCurve);
  Play(sfxGoldTumbling);
  PiggyOf(*piggy)->SetDP(value);
  SetLookAndLoop(*piggy, {Hit, 0}, 2);
  co_await effect->DisAppear(to);
  linkEffectGoldPool_.Return(effect);
}

// --- the result

Routine LinkFeature1043::ResultState() {
  PlayResultBGM();
  slotUI->LinkComplete();
  SetNumber(resultWinText, 0);
  // The text is emptied after being set to 0, so the field is blank until the first win is
  // collected.
  resultWinText->text.clear();
  resultAnim->object->SetActive(true);
  co_await Seconds(resultStartDelay);
  ForEachLinkSymbol([](Symbol& piggy) { piggy.SetVisual(Etc2, 0); });

  Extras wins = SpinExtras(*slotMachine->Info);
  wins.Require(kCells);
  int64_t total = 0;
  for (int cell : SPIN_ORDERS) {
    // Cells without a win are passed over with no delay. Wins of 100, 0 and 250 show totals of 100
    // and then 350.
    if (wins.At(cell) == 0) continue;
    total += wins.At(cell);
    Ref<Symbol> symbol = SymbolOf(cell);
    const PiggySymbolInfo* info = slotMachine->FindPiggySymbolInfo(symbol->id);
    if (!info) LogWarning(Format("[LinkFeature] cell {0} pays and holds no piggy", cell));
    // A paying cell without piggy info is still collected, as a plain value, so the total stays
    // complete.
    if (info && info->IsJackpot()) {
      slotUI->SetWinJackpotCoins(info->jackpotGrade, wins.At(cell));
      co_await CollectJackpot(symbol, info->jackpotGrade, total);
    } else {
      co_await CollectValue(symbol, total);
    }
  }

  co_await Seconds(resultCollectEndDelay);
  slotUI->WinJackpot(-1);
  ForEachLinkSymbol([](Symbol& piggy) {
    SetLookAndLoop(piggy, {Hit, 0}, 0);
    PiggyOf(piggy)->ResetAllColor();
  });
  Play(sfxLinkFinish);
  co_await Seconds(resultEndDelay);
  resultAnim->SetTrigger(ANIM_HIDE);
  co_await Seconds(resultHideDuration);
}

Routine LinkFeature1043::CollectJackpot(Ref<Symbol> piggy, int grade, int64_t total) {
  piggy->SetVisual(Hit, 1);
  slotUI->WinJackpot(grade);
  PiggyOf(*piggy)->PlayJackpotReady();
  PiggyOf(*piggy)->ColorFadeOut(resultJackpotFadeOutDelay);
  resultAnim->SetTrigger(ANIM_COLLECT_JACKPOT);
  Play(sfxWinJackpot);
  co_await Seconds(resultJackpotDelay);
  if (resultWinJackpotPtc) resultWinJackpotPtc->Play();
  PiggyOf(*piggy)->PlayJackpot();
  // The total already includes this jackpot, as ResultState adds the win before calling.
  SetNumber(resultWinText, total, {}, resultSumDuration);
  // The popup is awaited, so the next cell is not collected and the jackpot's value does not move
  // on until it is done.
  co_await slotUI->OpenJackpotPopup(grade);
  slotUI->UpdateToNextJackpotValue(grade);
}

Routine LinkFeature1043::CollectValue(Ref<Symbol> piggy, int64_t total) {
  piggy->SetVisual(Etc6, 0);
  slotUI->WinJackpot(-1);
  // The look is checked because ResultState also sends cells here that pay but hold no piggy.
  if (Ref<PiggySymbol1043> look = PiggyOf(*piggy)) look->ColorFadeOut(0);
  SetNumber(resultWinText, total, {}, resultSumDuration);
  resultAnim->SetTrigger(ANIM_COLLECT);
  if (resultWinPtc) resultWinPtc->Play();
  Play(piggy->id == SYMBOL_GOLD ? sfxWinGold : sfxWin);
  co_await Seconds(resultInterval);
}

// --- music

void LinkFeature1043::PlayBGM(int index) {
  // The index is recorded even when the music stays the same.
  bgmIndex_ = index;
  Ref<SoundPlayer> wanted = ItemAt(bgms, index);
  // Music already playing carries on instead of starting over, so this can be called at every
  // spin.
  if (wanted == currentBGM_) return;
  slots::Stop(std::exchange(currentBGM_, wanted));
  Play(wanted);
}

// Forgetting the current player lets PlayBGM start the same music again afterwards.
void LinkFeature1043::StopBGM() { slots::Stop(std::exchange(currentBGM_, {})); }

}  // namespace slots::s1043
