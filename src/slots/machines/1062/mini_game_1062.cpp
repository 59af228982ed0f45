/*
 * Runs the mini games that replace the main reels: the shared setup, the board whose symbols stay
 * in their cells, and two complete games built on these. Set puts the game's reel group in place,
 * feeds its strips and draws an opening board; after that, the end of a reel's Slowdown state
 * drives what happens on landing. On the sticky board, spinOrder is the shared state: holding a
 * symbol removes its reel, and the next spin starts just those that remain. The matching game
 * instead compares neighbouring reels after the stop and keeps its joined candies until the idle
 * state.
 */
#include "slots/machines/1062/mini_game_1062.h"

#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1062/slot_machine_1062.h"
#include "slots/machines/common/common.h"

namespace slots::s1062 {

FIELDS(MiniGameFrame1062, leftSpinText, spinText, spinsText)
FIELDS(MiniGame1062, frame, reelGroup, feed, defaultStrip, defaultStrip2)
FIELDS(StickyGame1062, stickyRoot1, stickyRoot2, stickyRoot3, appearSymbolDelay, resultDelay)
FIELDS(MajorWin1062, centerWildDelay, symbolHitDelay, centerWildAppearSFX, highSymbolAppearSFX,
       paySFX)
FIELDS(SpinMatch1062, dimmedPanel, symbolMatchDelay, symbolBeforeHitDelay, dimmedPanelFadeTime,
       dimmedPanelAlpha, wildAppearSFX, matchPreviewEffectSFX, matchingEffectSFX)
FIELDS(MatchSymbol1062, animator, root)
METHODS(MatchSymbol1062, SetIdle, SetHit, SetParent, SetPosition)

void MiniGameFrame1062::SetSpinText(int number, bool onlyNumber) {
  // Only 1 takes the singular label; 0 and 2 both take the plural. With onlyNumber set, the labels
  // stay as the last full call left them.
  if (!onlyNumber) {
    spinText->SetActive(number == 1);
    spinsText->SetActive(number != 1);
  }
  leftSpinText->text = std::to_string(number);
}

void MiniGameFrame1062::Describe(Description& out) {
  out.HideChildren();
  out.Line("Spins left: " + leftSpinText->text);
}

// --- all mini games

void MiniGame1062::Initialize(Ref<SlotMachine1062> machine) {
  slotMachine = machine;
  // The base method is registered, but virtual dispatch delivers the call to the game's override.
  // An overriding Initialize has to call this one to receive landings.
  reelGroup->OnStateEnd.Add(this, &MiniGame1062::OnReelStateEnd);
}

void MiniGame1062::OnReelStateEnd(int, ReelState, Ref<BaseReel>) {}
// The co_await is also what makes this a coroutine, so callers can await the default like any
// override.
Routine MiniGame1062::EndRoutine() { co_await NextFrame(); }

// The order matters: strips are fed before opening symbols are picked from them, and held symbols
// of a former game are removed before the new board is drawn.
void MiniGame1062::Set() {
  SetReelGroup();
  FeedToReelStrip();
  for (BaseReel& reel : reelGroup->Reels()) {
    reel.Initialize();
    reel.RemoveAllStickySymbols();
  }
  ReelStripJumpToSyms();
}

void MiniGame1062::SetReelGroup() { slotMachine->MainMachine()->SetOverrideReelGroup(reelGroup); }
void MiniGame1062::FeedToReelStrip() { SetReelStrip(slotMachine->Info->GetReels()); }
void MiniGame1062::SetReelStrip(const std::vector<std::string>& strips) {
  feed->Feed(CompleteStrips(strips));
}

std::vector<std::string> MiniGame1062::CompleteStrips(std::vector<std::string> strips) const {
  // A wrong count drops the whole list. With nine columns and five strips, columns 0, 2, 4, 6 and
  // 8 get defaultStrip and the odd ones defaultStrip2.
  if (std::ssize(strips) != reelGroup->Column()) {  // they are those of another game
    strips.clear();
    for (int i = 0; i < reelGroup->Column(); ++i)
      strips.push_back(i % 2 == 0 ? defaultStrip : defaultStrip2);
  }
  // A list of the right length can still have empty entries; these get defaultStrip in odd columns
  // too.
  std::ranges::replace(strips, std::string(), defaultStrip);
  return strips;
}

// Each row gets its own jump on the strip, avoiding the special ids so that a new board does not
// open with candies or high symbols that nobody has won.
void MiniGame1062::ShowOpeningSymbols(BaseReel& reel) {
  std::vector<std::string> notFirst;
  for (IdRange range : NOT_FIRST_SYMBOL_ID_LIST)
    std::ranges::move(range.Ids(), std::back_inserter(notFirst));
  for (int row = 0; row < reel.mainSymbolsLength; ++row) {
    JumpToPositionWithout(reel.reelStrip, notFirst);
    reel.ChangeMainSymbol(row, reel.reelStrip.GetCurrentID());
  }
}

void MiniGame1062::ReelStripJumpToSyms() {
  for (BaseReel& reel : reelGroup->Reels()) {
    ShowOpeningSymbols(reel);
    reel.ChangeSymbol(reel.mainSymbolsLength - 1,
                      reel.reelStrip.GetID(RandomInt(0, reel.reelStrip.Length())));
    reel.SetVisualAllSymbols(SymbolVisualType::Idle);
  }
}

// SPIN_ORDERS runs down the columns of the three-by-three board: reels 0, 3 and 6 come first, then
// 1, 4 and 7.
void MiniGame1062::SetSpinStop() { KeepStopsInOrder(slotMachine->Info->SpinResult, SPIN_ORDERS); }

void StickyGame1062::Set() {
  Base::Set();
  for (Ref<SceneObject> root : {stickyRoot1, stickyRoot2, stickyRoot3}) DestoryStickySymbol(*root);
  // Every cell is free again, so all nine reels go back in. This must precede any Stick, whose
  // removals it would undo.
  spinOrder.assign(SPIN_ORDERS.begin(), SPIN_ORDERS.end());
}

Ref<Symbol> StickyGame1062::Stick(BaseReel& reel, int reelIndex, std::string_view id) {
  // Taking the reel out here is what keeps it still in later spins. Erasing an index that is
  // already gone does nothing.
  std::erase(spinOrder, reelIndex);
  return StickWithValue(reel, MAIN_SYMBOL_INDEX, id, {}, GetSticktyRoot(reelIndex));
}

Ref<SceneObject> StickyGame1062::GetSticktyRoot(int reelIndex) const {
  // Three reels make a row: reel 2 goes to the first root, reel 4 to the second and reel 6 to the
  // third.
  return reelIndex < 3 ? stickyRoot1 : reelIndex < 6 ? stickyRoot2 : stickyRoot3;
}

void StickyGame1062::SpinFreeCells() {
  // With reels 4 and 0 held, the list is 3, 6, 1, 7, 2, 5, 8, still in stop order.
  slotMachine->SetSpinReelIndex(spinOrder);
  reelGroup->isSpinSkipOnce = spinOrder.empty();  // an empty list would start all reels
}

// The symbol is held only after its appear animation has had its time. SetStickySymbol is virtual,
// so each game records the symbol in its own way. In MajorWin1062 the reel stays in spinOrder
// until then, so the next spin has to wait for this.
Routine StickyGame1062::OnAppearSymbolRoutine(Ref<BaseReel> reel, Ref<Symbol> symbol,
                                              int reelIndex) {
  symbol->SetVisual(SymbolVisualType::Appear);
  co_await Seconds(appearSymbolDelay);
  SetStickySymbol(*reel, reelIndex);
}

void StickyGame1062::DestoryStickySymbol(SceneObject& parent) {
  for (SceneObject* child : parent.Children()) child->Destroy();
}

// --- major win

void MajorWin1062::Set() {
  Base::Set();
  // The base call has just destroyed the held symbols, so the references to them must go as well.
  stickySymbolList.clear();
}

void MajorWin1062::FeedToReelStrip() {
  SlotMachineInfo& info = *slotMachine->Info;
  // The update comes before GetReels so that the strips read below are the new ones.
  if (info.HasNextReels()) info.UpdateNextReels();
  std::vector<std::string> strips = CompleteStrips(info.GetReels());
  for (std::string& strip : strips) {
    // Strips are turned round before feeding, so "89,5,90" becomes "90,5,89". Defaults filled in
    // by CompleteStrips are turned round too.
    std::vector<std::string> ids = text::Split(strip, ",");
    std::ranges::reverse(ids);
    strip = text::Join(ids, ",");
  }
  feed->Feed(strips);
}

void MajorWin1062::ReelStripJumpToSyms() {
  for (BaseReel& reel : reelGroup->Reels()) {
    ShowOpeningSymbols(reel);
    // Unlike the base version, this takes entry 0 of the strip instead of a random one.
    reel.ChangeSymbol(reel.mainSymbolsLength - 1, reel.reelStrip.GetID(0));
  }
}

// Rebuilds a game in progress; the position in ids is the reel index. The symbol is changed first
// because SetStickySymbol reads the id from the cell. The centre wild, 92, is not a high symbol
// and comes back through SetCenterWild instead.
void MajorWin1062::ContinueRoutine(const std::vector<std::string>& ids) {
  Set();
  for (int i = 0; const std::string& id : ids) {
    if (IsHighSymbol(id)) {
      reelGroup->GetReel(i)->ChangeMainSymbol(MAIN_SYMBOL_INDEX, id);
      SetStickySymbol(*reelGroup->GetReel(i), i);
    }
    ++i;
  }
}

Ref<Symbol> MajorWin1062::SetCenterWild() {
  return SetWildStickySymbol(*reelGroup->GetReel(CENTER_WILD_REEL_INDEX), CENTER_WILD_REEL_INDEX);
}

// Places the wild whatever the reel shows and does not ask whether the cell is held, so it is
// meant for a free cell.
Ref<Symbol> MajorWin1062::SetWildStickySymbol(BaseReel& reel, int reelIndex) {
  return stickySymbolList.emplace_back(Stick(reel, reelIndex, CENTER_WILD_SYMBOL_ID));
}

Ref<Symbol> MajorWin1062::SetStickySymbol(BaseReel& reel, int reelIndex) {
  // Leaving early for a held cell keeps its symbol from entering stickySymbolList twice.
  if (reel.IsStickyMainSymbol(MAIN_SYMBOL_INDEX)) return {};
  return stickySymbolList.emplace_back(
      Stick(reel, reelIndex, reel.GetMainSymbol(MAIN_SYMBOL_INDEX)->id));
}

Routine MajorWin1062::SetCenterWildRoutine() {
  SetCenterWild()->SetVisual(SymbolVisualType::Appear);
  Play(centerWildAppearSFX);
  co_await Seconds(centerWildDelay);
}

Routine MajorWin1062::SpinStartState() {
  SpinFreeCells();
  co_await NextFrame();
}

void MajorWin1062::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  Ref<Symbol> symbol = reel->GetMainSymbol(MAIN_SYMBOL_INDEX);
  if (!IsHighSymbol(symbol->id)) return;
  // The routine is started, not awaited, so this handler returns at once and the appear animations
  // of several reels can overlap.
  StartRoutine(OnAppearSymbolRoutine(reel, symbol, reelIndex));
  Play(highSymbolAppearSFX);
}

Routine MajorWin1062::MajorWinRoutine() { co_await Seconds(resultDelay); }

Routine MajorWin1062::LinkRespinEndState() {
  Play(paySFX);
  co_await Seconds(symbolHitDelay);
}

// --- spin match

bool SpinMatch1062::IsMatchSymbol(std::string_view leftId, std::string_view rightId) {
  // A wild on either side fits anything. Otherwise 43 fits 44, but not 46, whose left half is 45.
  return leftId == LEFT_WILD_SYMBOL_ID || rightId == RIGHT_WILD_SYMBOL_ID ||
         leftId == GetLeftSymbolID(rightId);
}

std::string_view SpinMatch1062::GetLeftSymbolID(std::string_view rightId) {
  for (size_t i = 0; i < MATCH_RIGHT_SYMBOL_ID_LIST.size(); ++i)
    if (MATCH_RIGHT_SYMBOL_ID_LIST[i] == rightId) return MATCH_LEFT_SYMBOL_ID_LIST[i];
  // An id that is not in the right-hand list falls back to the left wild. That adds no match,
  // since IsMatchSymbol has already accepted a left wild by then.
  return LEFT_WILD_SYMBOL_ID;
}

void SpinMatch1062::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  bool isLeft = reelIndex % 2 == 0;
  auto preview = [this](Symbol& half, std::string_view wildId) {
    if (half.id == wildId) return;
    half.SetVisual(SymbolVisualType::Etc2);
    Play(matchPreviewEffectSFX);
  };
  for (int row = reel->mainSymbolsLength - 1; row >= 0; --row) {
    Symbol& landed = *reel->GetMainSymbol(row);
    if (!isLeft) {
      // Even reels hold left halves and odd ones right halves, so reel 3 is compared with reel 2.
      // The left reel must have landed before its partner for the preview to be right.
      Symbol& left = *reelGroup->GetReel(reelIndex - 1)->GetMainSymbol(row);
      if (!IsMatchSymbol(left.id, landed.id)) continue;
      preview(left, LEFT_WILD_SYMBOL_ID);
      preview(landed, RIGHT_WILD_SYMBOL_ID);
    }
    // A right wild always matches, so the continue above never swallows its sound.
    if (landed.id == (isLeft ? LEFT_WILD_SYMBOL_ID : RIGHT_WILD_SYMBOL_ID)) Play(wildAppearSFX);
  }
}

Routine SpinMatch1062::MatchSymbolRoutine() {
  matchSymbolList.clear();  // no idle state follows the last spin of a game
  for (int column = 0; column + 1 < reelGroup->Column(); column += 2) {
    Ref<BaseReel> left = reelGroup->GetReel(column), right = reelGroup->GetReel(column + 1);
    std::vector<int> rows;
    // All fitting rows of a pair light up together and share one wait before they are joined; a
    // pair without a match costs no time.
    for (int row = reelGroup->Row() - 1; row >= 0; --row) {
      if (!IsMatchSymbol(left->GetMainSymbol(row)->id, right->GetMainSymbol(row)->id)) continue;
      left->GetMainSymbol(row)->SetVisual(SymbolVisualType::Etc1);
      right->GetMainSymbol(row)->SetVisual(SymbolVisualType::Etc1);
      rows.push_back(row);
    }
    if (!rows.empty()) co_await Seconds(symbolMatchDelay);
    for (int row : rows) Complete(*left, *right, row);
  }
  // Without a joined candy the panel stays clear and both waits below are skipped.
  if (matchSymbolList.empty()) co_return;
  co_await Seconds(symbolBeforeHitDelay);
  Tween::Fade(dimmedPanel, dimmedPanelAlpha, dimmedPanelFadeTime);
  for (const Ref<Symbol>& candy : matchSymbolList) candy->SetVisual(SymbolVisualType::Hit);
}

void SpinMatch1062::Complete(BaseReel& left, BaseReel& right, int row) {
  using enum SymbolVisualType;
  Ref<Symbol> rightHalf = right.GetMainSymbol(row);
  std::string_view leftId = left.GetMainSymbol(row)->id;
  // A left wild takes its kind from the right half: 41 beside 46 becomes 45. Two wilds give 41
  // again, so the pair joins as a wild candy.
  if (leftId == LEFT_WILD_SYMBOL_ID) leftId = GetLeftSymbolID(rightHalf->id);
  // leftId may view the id of the symbol being replaced. The merged id is built before
  // ChangeMainSymbol runs, and leftId is not read afterwards.
  Ref<Symbol> candy =
      left.ChangeMainSymbol(row, StringUtils::Merge(COMPLETE_SYMBOL_ADD_VALUE, leftId));
  candy->SetVisual(Etc1);
  rightHalf->SetVisual(Etc3);
  rightHalf->AddSubstituteVisual(Idle, 0, Etc3, 0);
  Play(matchingEffectSFX);
  matchSymbolList.push_back(candy);
}

Routine SpinMatch1062::IdleState() {
  HideDimmed();
  // The exchange empties the member while the loop works on the old list, so a second idle state
  // has no candies to reset.
  for (const Ref<Symbol>& candy : std::exchange(matchSymbolList, {}))
    candy->SetVisual(SymbolVisualType::Idle);
  co_await NextFrame();
}

void SpinMatch1062::HideDimmed() { Tween::Fade(dimmedPanel, 0, dimmedPanelFadeTime); }

void MatchSymbol1062::SetIdle() { animator->SetTrigger(IDLE_TRIGGER); }
void MatchSymbol1062::SetHit() { animator->SetTrigger(HIT_TRIGGER); }

}  // namespace slots::s1062
