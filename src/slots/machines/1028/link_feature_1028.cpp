/*
 * Plays a round of respins whose outcome coinManager already holds. Spin strikes the cells about
 * to fill from spinOrderList_, the reels' bounce pins the landed symbol and refills the respin
 * count, and GameState then lets new lanterns absorb values in staggered flights before
 * ResultState sends the board's values to the total. Three running sums, nextValue_, allValue_ and
 * totalValue_, feed the displays. OpenLinkUI must come before InitStartingValue, which adds to the
 * sums it zeroes; InitState must list the open cells and WaitRecoveryRespinCount fill the count
 * before GameState, whose loop needs both.
 */
#include "slots/machines/1028/link_feature_1028.h"

#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1028 {

FIELDS(LinkFeature1028, mainReelGroup, linkReelGroup, pot, jackpotHUD, stickyContainers, linkUI,
       linkDimPanel, normalSymbols, nextWin, allWin, totalwin, nextAnim, allAnim, nextPtc, allPtc,
       firstStopInterval, stopInterval, recoveryDuration, spinDelay, bn1UpdateDuration, AbsorbDelay,
       linkOutro, linkOutroSwitchTime, absorbPoolRoot, absorbTemplate, absorbInterval,
       absorbBN1Interval, absorbBN2EachInterval, absorbBN3EachInterval, absorbLanternGradeUPDelay,
       absorbEndDelay, updateAllValueDelay, updateAllValueDuration, absorbMoveDuration, absorbCurve,
       linkResultFxPoolRoot, countTemplate, resultToalOpenDuration, resultUIOpenDuration,
       resultIntervals, resultEndDelay, resultTotalSumDuration, resultbMoveDuration,
       resultMoveCurve, resultMoveDest, sndLinkSpinStart, sndAppearR, sndAppearY, sndAppearG,
       sndUpdateAllValueStarting, sndUpdateAllValue, sndAbsorb, sndAbsorbEnd, sndResult1,
       sndRecoverey, sndEnding, sndResultMoveStart, sndResultMoveEnd, sndMoveCompleteY,
       sndMoveCompleteG)

constexpr float kJackpotFadeTime = 0.3f;

// 0 for the coin, 1 and 2 for the lanterns.
static int GradeOf(std::string_view id) {
  // The result indexes arrays of three sounds or intervals, so callers pass nothing but ids from
  // linkSymbols.
  return LudraExtensions::IndexOf(LinkFeature1028::linkSymbols, id);
}

const std::string& AbsorptionInfo::SymbolID() const { return linkSymbol->symbol->id; }

// Equal ids end up side by side, which MoveCoinValueToLantern needs to find the places where the
// kind changes. Within one id the cells keep their order in SPIN_ORDERS.
void AbsorptionInfo::SortByLanternGrade() {
  std::ranges::stable_sort(infos, {},
                           [](const CoinInfo& coin) { return std::tie(coin.id, coin.spinOrder); });
}

void LinkFeature1028::Setup(Ref<SlotMachine> machine) {
  linkUI->object->SetActive(false);
  linkOutro->object->SetActive(false);
  coinManager = CoinManager1028(machine->Info, mainReelGroup);
  FastSpin = machine->fastSpin;
  machine->OnFastSpin.Add(this, [this](bool on) { FastSpin = on; });
  // A symbol is pinned as soon as its own reel bounces, while later reels may still spin. The
  // count is therefore refilled before GameState tests it again.
  linkReelGroup->OnStateStart.Add(this, [this](int cell, ReelState state, Ref<BaseReel>) {
    if (state == ReelState::Bounce) SetStickyCoinSymbol(cell, false);
  });
  poolBnsFX_ = GameObjectPool<LinkBnsFx1028>(absorbTemplate, absorbPoolRoot, 15);
  poolResultFX_ = GameObjectPool<LinkCountFX1028>(countTemplate, linkResultFxPoolRoot, 15);
}

// --- displays

void LinkFeature1028::Describe(Description& out) {
  out.Line(Format("Respins left: {0}", remainSpinCount_));
  out.Label(nextWin, "Yellow lantern: " + nextWin->text);
  out.Label(allWin, "Green lantern: " + allWin->text);
  out.Label(totalwin, totalwin->text.empty() ? "" : "Link win: " + totalwin->text);
}

// The sums are zeroed here because InitStartingValue adds to them. Triggers are reset as well,
// since one left unused by an earlier round could fire as soon as the animator is active again.
void LinkFeature1028::OpenLinkUI() {
  UpdateNextValue(0, false);
  UpdateAllValue(0, false);
  UpdateTotalValue(0, 0);
  pot->LinkMode(true);
  Tween::Fade(jackpotHUD, 0, kJackpotFadeTime);
  linkUI->object->SetActive(true);
  for (std::string_view trigger : {"End", "Out", "Total", "Hit"}) linkUI->ResetTrigger(trigger);
  linkUI->SetInteger("Count", -1);
  Play(sndUpdateAllValueStarting);
}

StringUtils::KMBOption LinkFeature1028::GetKMBOption() {
  return {.minLength = 3,
          .ignoreDecimalPointUnderKilos = true,
          .ignorZeroDecimalPoint = true,
          .startingValue = 10000};
}

// The assignment inside the call keeps the stored sum and its text in step, so change nextValue_
// through here. UpdateAllValue does the same for allValue_.
void LinkFeature1028::UpdateNextValue(int64_t value, bool animation) {
  nextWin->text = GetUIKMB(nextValue_ = value);
  if (!animation) return;
  nextAnim->SetTrigger("up");
  nextPtc->Play();
}

void LinkFeature1028::UpdateAllValue(int64_t value, bool animation) {
  allWin->text = GetUIKMB(allValue_ = value);
  if (!animation) return;
  allAnim->SetTrigger("up");
  allPtc->Play();
}

// totalValue_ takes the new sum at once, even when the text is given time to count up, so the next
// arrival adds to the right number. Zero skips the counting and blanks the text, which Describe
// then reports as an empty label.
void LinkFeature1028::UpdateTotalValue(int64_t value, float duration) {
  SetNumber(totalwin, totalValue_ = value, {}, value == 0 ? 0 : duration);
  if (value == 0) totalwin->text.clear();
}

void LinkFeature1028::UpdateRespinCount(int count) {
  linkUI->SetInteger("Count", remainSpinCount_ = count);
}

// --- the board

void LinkFeature1028::InitState(std::vector<std::string> startSymbolIds) {
  currentSpinCount_ = 0;
  prevOpenCells_ = 0;
  spinOrderList_ = SPIN_ORDERS;
  // An id that is neither a link symbol nor one of normalSymbols is swapped for a random normal
  // one.
  for (std::string& id : startSymbolIds)
    if (!IsLinkSymbol(id) && !IsValidSymbol(id)) id = GetRandomNormalSymbolID();
  FeedBoard(*linkReelGroup);
  ShowOnBoard(*linkReelGroup, startSymbolIds);
  // Spin 0 marks the coins that are there from the start. Their cells leave the open list and so
  // never respin. The value must be set before the loop below, as SetStickyCoinSymbol copies a
  // coin's value from the landed symbol.
  for (const CoinInfo& coin : coinManager->Coins())
    if (coin.spin == 0 && std::erase(spinOrderList_, coin.pos) > 0)
      BoardSymbol(*linkReelGroup, coin.pos)->SetValue(coin.valueString);
  // With isInit set, the symbols are pinned without the appear animation, the sound or a refill of
  // the count.
  for (int cell = 0; cell < linkReelGroup->Column(); ++cell) SetStickyCoinSymbol(cell, true);
}

// Starting coins of 100 and 250 bring both sums to 350. The symbol on the board is tested too,
// because coinManager also holds coins of later respins, whose cells don't show them yet.
void LinkFeature1028::InitStartingValue() {
  for (int cell : SPIN_ORDERS) {
    const CoinInfo* coin = coinManager->GetCoinInfoByPos(cell);
    if (!coin || BoardSymbol(*linkReelGroup, cell)->id != BN1) continue;
    UpdateNextValue(nextValue_ + coin->value, false);
    UpdateAllValue(allValue_ + coin->value, false);
  }
}

Ref<LinkSymbol1028> LinkFeature1028::LinkSymbolAt(int cell) const {
  return BoardSymbol(*linkReelGroup, cell)->GetComponent<LinkSymbol1028>();
}

// Does nothing for a cell that already has a sticky symbol or where no link symbol landed, so
// InitState can call it for the whole board.
void LinkFeature1028::SetStickyCoinSymbol(int cell, bool isInit) {
  Ref<BaseReel> reel = linkReelGroup->GetReel(cell);
  Ref<Symbol> landed = reel->GetMainSymbol(0);
  if (reel->ContainsStickySymbols() || !IsLinkSymbol(landed->id)) return;
  // Dividing by kColumns gives the row: cell 7 is 7 / 5 = 1, the second container. A lantern is
  // pinned without a value, as it gets one through Receive.
  Ref<Symbol> sticky =
      StickWithValue(*reel, 0, landed->id, landed->id == BN1 ? landed->Value() : "",
                     stickyContainers.at(cell / kColumns));
  SymbolPosition place = PlaceOfCell(*mainReelGroup, cell);
  sticky->object->SetPosition(mainReelGroup->GetSymbolPos(place.reelIndex, place.mainIndex));
  // The reel's own symbol is emptied after its id and value have been copied, or it would show
  // beneath the sticky one.
  reel->ChangeMainSymbol(0, EMPTY_SYMBOL);
  if (isInit) return;
  LinkSymbolAt(cell)->Appear();
  Play(std::array{sndAppearR, sndAppearY, sndAppearG}[GradeOf(sticky->id)]);
  RecoveryRespinCount();
}

// --- respins

Routine LinkFeature1028::WaitRecoveryRespinCount() {
  RecoveryRespinCount();
  co_await Seconds(recoveryDuration);
}

// Ends when the respins run out or no cell is open. With 1 respin left, Spin brings the count to
// 0, but a link symbol landing in it refills the count and the loop goes on.
Routine LinkFeature1028::GameState() {
  while (remainSpinCount_ > 0 && !spinOrderList_.empty()) {
    // Taken before Spin, which shortens the list. With 9 open cells before and 7 after, HasNewCoin
    // is true.
    prevOpenCells_ = spinOrderList_.size();
    enableSpinButton_ = true;
    Spin();
    // Spin merely starts the reels' routine, so a frame passes before the busy test, which might
    // otherwise find the reels idle and end the wait too early.
    co_await NextFrame();
    co_await While([this] { return linkReelGroup->IsBusy(); });
    enableSpinButton_ = false;
    if (HasNewCoin()) {
      // Red coins are counted first, so that the displayed sums already include those that landed
      // together with a lantern.
      co_await UpdateBN1Value();
      co_await Seconds(AbsorbDelay);
      co_await AbsorbCoinValueToNewLantenrs();
    } else {
      co_await Seconds(spinDelay);
    }
  }
}

// Each respin begins by itself, so the button can only hurry one.
void LinkFeature1028::StartSpin() {
  if (enableSpinButton_) StopSpin();
}

void LinkFeature1028::StopSpin() {
  if (linkReelGroup->IsBusy()) linkReelGroup->ignoreInterval = true;
}

void LinkFeature1028::Spin() {
  // Copied at the start of a respin, so a switch made while the reels turn takes effect in the
  // next one.
  linkReelGroup->enableFastSpin = FastSpin;
  ++currentSpinCount_;
  UpdateRespinCount(remainSpinCount_ - 1);
  coinManager->UpdateLinkSymbolValue(*linkReelGroup);
  GroupCellsByColumn(*linkReelGroup, kColumns, spinOrderList_, firstStopInterval, stopInterval);
  // The plan is made while the list still has the cells that fill in this respin, since they must
  // spin too. The loop below then closes them, before the reels have stopped. A lantern is planned
  // without a value because it has yet to absorb one.
  RespinPlan plan(linkReelGroup, spinOrderList_, linkSymbols, 1);
  for (const CoinInfo& coin : coinManager->Coins())
    if (coin.spin == currentSpinCount_ && IsLinkSymbol(coin.id) &&
        std::erase(spinOrderList_, coin.pos) > 0)
      plan.Land(coin.pos, coin.id, coin.id == BN1 ? coin.valueString : "");
  Play(sndLinkSpinStart);
  StartRoutine(RespinPlan::Spin(std::move(plan)));
}

// Adds the red coins of this respin to both sums, since either lantern would take them. Without
// such coins it returns at once, with no sound or delay.
Routine LinkFeature1028::UpdateBN1Value() {
  int64_t sum = 0;
  for (int cell : SPIN_ORDERS)
    if (const CoinInfo* coin = coinManager->GetCoinInfoByPos(cell);
        coin && coin->id == BN1 && coin->spin == currentSpinCount_)
      sum += coin->value;
  if (sum <= 0) co_return;
  Play(sndUpdateAllValue);
  UpdateNextValue(nextValue_ + sum, true);
  UpdateAllValue(allValue_ + sum, true);
  co_await Seconds(bn1UpdateDuration);
}

// --- lanterns

Routine LinkFeature1028::AbsorbCoinValueToNewLantenrs() {
  linkDimPanel->Show();
  // Yellow lanterns go first, so that a green one landing in the same respin finds them with their
  // values already shown. Awaiting one lantern before the next matters, because arrivals_ is
  // shared.
  for (const std::string& lantern : {BN2, BN3}) {
    for (int cell = 0; cell < linkReelGroup->Column(); ++cell) {
      const CoinInfo* coin = coinManager->GetCoinInfoByPos(cell);
      if (!coin || coin->spin != currentSpinCount_) continue;
      if (BoardSymbol(*linkReelGroup, cell)->id != lantern) continue;
      co_await MoveCoinValueToLantern(FindAbsorbed(cell));
      co_await Seconds(absorbInterval);
    }
  }
  linkDimPanel->Hide();
  co_await Seconds(absorbEndDelay);
  LoopLink();
}

// A yellow lantern collects red coins, a green one any other link symbol on the board. The infos
// are copies, so setting spinOrder leaves coinManager's coins as they were.
AbsorptionInfo LinkFeature1028::FindAbsorbed(int cell) const {
  AbsorptionInfo lantern{LinkSymbolAt(cell), cell};
  bool isGreen = lantern.SymbolID() == BN3;
  for (int order = 0; order < std::ssize(SPIN_ORDERS); ++order) {
    int other = SPIN_ORDERS[order];
    const CoinInfo* coin = coinManager->GetCoinInfoByPos(other);
    const std::string& id = BoardSymbol(*linkReelGroup, other)->id;
    if (!coin || other == cell || !(isGreen ? IsLinkSymbol(id) : id == BN1)) continue;
    // Of two green lanterns landing together in cells 3 and 8, cell 3 goes first and leaves out 8,
    // then 8 takes in 3. Without this test they would absorb each other.
    if (id == BN3 && coin->spin == currentSpinCount_ && cell < other) continue;  // its turn comes
    lantern.infos.emplace_back(*coin).spinOrder = order;
  }
  lantern.SortByLanternGrade();
  return lantern;
}

// Starts the flights one after another without awaiting them. The lantern is taken by value, so
// its infos outlive the waits in this routine.
Routine LinkFeature1028::MoveCoinValueToLantern(AbsorptionInfo lantern) {
  const std::array intervals{absorbBN1Interval, absorbBN2EachInterval, absorbBN3EachInterval};
  int64_t sum = 0;
  arrivals_ = 0;
  for (size_t i = 0; i < lantern.infos.size(); ++i) {
    const CoinInfo& coin = lantern.infos[i];
    Ref<LinkSymbol1028> source = LinkSymbolAt(coin.pos);
    if (i > 0 && coin.id != lantern.infos[i - 1].id) co_await Seconds(absorbLanternGradeUPDelay);
    // The sum so far travels with the flight: values of 100, 50 and 200 make the lantern show 100,
    // 150 and 350. Flights last equally long, so they arrive in the order they left.
    StartRoutine(MoveAbsorbableSymbols(source, lantern.linkSymbol, sum += coin.value));
    if (i + 1 < lantern.infos.size()) co_await Seconds(intervals[GradeOf(source->symbol->id)]);
  }
  // The loop doesn't wait after the last start, so this covers that flight before the sum is
  // raised.
  co_await Seconds(absorbMoveDuration + updateAllValueDelay);
  Play(sndUpdateAllValue);
  // The lantern is now worth the sum itself, which a later green one would get on top. If it took
  // 350 while allValue_ was 350, that becomes 700; nextValue_ stays, as yellow lanterns take red
  // coins alone.
  UpdateAllValue(allValue_ + sum, true);
  co_await Seconds(updateAllValueDuration);
}

Routine LinkFeature1028::MoveAbsorbableSymbols(Ref<LinkSymbol1028> source,
                                               Ref<LinkSymbol1028> lantern, int64_t sum) {
  Play(sndAbsorb);
  source->Give();
  Ref<LinkBnsFx1028> effect = poolBnsFX_.Get();
  co_await effect->Move(source->symbol->id, source->object->Position(), lantern->object->Position(),
                        absorbMoveDuration, absorbCurve);
  lantern->Receive(std::to_string(sum));
  PlayArrival(sndAbsorbEnd, source->symbol->id);
  poolBnsFX_.Return(effect);
}

// The counter moves through the arrival sounds, so both callers' loops reset it to 0 before the
// first flight. A lantern as the source adds a sound of its own.
void LinkFeature1028::PlayArrival(const std::vector<Ref<SoundPlayer>>& sounds,
                                  std::string_view id) {
  Play(ItemAt(sounds, arrivals_++));
  if (id == BN2) Play(sndMoveCompleteY);
  if (id == BN3) Play(sndMoveCompleteG);
}

// Puts the lanterns on the board back into their loop after Give or Receive has changed their
// look. Coins of later respins are passed over, as they haven't landed.
void LinkFeature1028::LoopLink() {
  for (int cell : SPIN_ORDERS) {
    const CoinInfo* coin = coinManager->GetCoinInfoByPos(cell);
    if (!coin || !IsLinkSymbol(coin->id) || coin->spin > currentSpinCount_) continue;
    if (BoardSymbol(*linkReelGroup, cell)->id == BN1) continue;
    if (Ref<LinkSymbol1028> lantern = LinkSymbolAt(cell))
      lantern->Loop();
    else
      LogError(Format("reelIndex: {0} infopos: {1} null linksymbol", cell, coin->pos));
  }
}

// --- the result

Routine LinkFeature1028::ResultState() {
  Play(sndResult1);
  linkUI->SetTrigger("Total");
  co_await Seconds(resultToalOpenDuration);
  co_await AbsorbAllToTotal();
  co_await Seconds(resultEndDelay);
  // Sets the total to allValue_ rather than adding, so it must come after the last arrival.
  // AbsorbAllToTotal waits for the flight but not for the delay in TurnOff, which resultEndDelay
  // has to cover: by the defaults the last flight lands after 0.5 + 1 seconds, and this runs after
  // 1 + 1.
  UpdateTotalValue(allValue_, 0.2f);
  RecoveryLinkSymbols();
  linkUI->SetTrigger("End");
  co_await Seconds(resultUIOpenDuration);
}

// Like the lantern flights, these overlap. The pause after a start depends on the kind of symbol,
// and the last cell has none.
Routine LinkFeature1028::AbsorbAllToTotal() {
  arrivals_ = 0;
  for (int cell : SPIN_ORDERS) {
    const CoinInfo* coin = coinManager->GetCoinInfoByPos(cell);
    if (!coin || !IsLinkSymbol(coin->id) || !LinkSymbolAt(cell)) continue;
    StartRoutine(MoveToTotal(LinkSymbolAt(cell), coin->value));
    if (cell != SPIN_ORDERS.back()) co_await Seconds(resultIntervals.at(GradeOf(coin->id)));
  }
  co_await Seconds(resultbMoveDuration);
}

Routine LinkFeature1028::MoveToTotal(Ref<LinkSymbol1028> source, int64_t value) {
  Play(sndResultMoveStart);
  // Awaited, so the amount has dimmed before the effect leaves the symbol.
  co_await source->TurnOff();
  Ref<LinkCountFX1028> effect = poolResultFX_.Get();
  co_await effect->Move(source->symbol->id, source->object->Position(), resultMoveDest->Position(),
                        resultbMoveDuration, resultMoveCurve);
  linkUI->SetTrigger("Hit");
  // totalValue_ is read on arrival, not at the start, so flights that overlap add up instead of
  // overwriting one another.
  UpdateTotalValue(totalValue_ + value, resultTotalSumDuration);
  PlayArrival(sndResultMoveEnd, source->symbol->id);
  poolResultFX_.Return(effect);
}

void LinkFeature1028::RecoveryLinkSymbols() {
  Play(sndRecoverey);
  for (int cell : SPIN_ORDERS)
    if (coinManager->GetCoinInfoByPos(cell) && LinkSymbolAt(cell)) LinkSymbolAt(cell)->TurnOn();
}

// Reverses OpenLinkUI once the outro has been open for linkOutroSwitchTime. The coins are cleared
// last, after the sticky symbols that stand for them are gone.
Routine LinkFeature1028::ExitState() {
  Play(sndEnding);
  linkOutro->Open();
  co_await Seconds(linkOutroSwitchTime);
  RemoveBoardStickies(*linkReelGroup);
  linkReelGroup->RemoveReelSetAll();
  pot->LinkMode(false);
  linkUI->SetTrigger("Out");
  Tween::Fade(jackpotHUD, 1, kJackpotFadeTime);
  coinManager->Clear();
}

}  // namespace slots::s1028
