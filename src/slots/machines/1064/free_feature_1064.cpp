/*
 * Runs the free spins on a reel group that stands in for the machine's main one, with rows that
 * stay locked until enough unlock symbols land. Initialize swaps the group in, prepares its strips
 * and sets the rows from the extras. After that, each reel that ends its slowdown is searched for
 * unlock symbols, and every one found counts down the rows. OnEnd gives the main reels back and
 * stops the listening.
 */
#include "slots/machines/1064/free_feature_1064.h"

#include "engine/text/format.h"
#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/common/common.h"

namespace slots::s1064 {

// --- lock rows

FIELDS(LockRow1064, count, anim)

void LockRow1064::SetUnlockCount(int value) {
  unlockCount = value;
  count->text = std::to_string(value);
}

void LockRow1064::Initialize(int needed) {
  // A trigger left over from an earlier round could otherwise play on the row when it is shown
  // again.
  LudraExtensions::ResetAllTriggers(*anim);
  SetUnlockCount(needed);
  isLocked_ = needed > 0;
  object->SetActive(isLocked_);
}

void LockRow1064::OnCountDown() {
  if (unlockCount < 1) return;  // it was open from the start
  // A row that needs 3 counts down to 2 and then 1 on the first two symbols, and opens on the
  // third.
  if (unlockCount == 1) return OnUnlock();
  SetUnlockCount(unlockCount - 1);
  anim->SetTrigger(ANIM_HASH_DOWN);
}

void LockRow1064::OnUnlock() {
  // The object stays active for the animation, but the row no longer counts as locked from here
  // on.
  isLocked_ = false;
  anim->SetTrigger(ANIM_HASH_UNLOCK);
}

FIELDS(LockRowManager1064, lockRows)

void LockRowManager1064::Initialize(const ExtraInfo1064& extraInfo) {
  const std::vector<int>& counts = extraInfo.CurrentUnlockSymbolCount;
  // A row without a count in the extras gets 0 and starts open.
  for (size_t i = 0; i < lockRows.size(); ++i) lockRows[i]->Initialize(ItemAt(counts, i));
}

void LockRowManager1064::OnAppear() {
  // One symbol counts for all rows at once, not just the next. With needs of 2, 4 and 6, two
  // symbols open the first row and leave 2 and 4.
  for (const Ref<LockRow1064>& row : lockRows) row->OnCountDown();
}

void LockRowManager1064::Describe(Description& out) {
  out.HideChildren();
  for (int number = 1; const Ref<LockRow1064>& row : lockRows) {
    if (row->IsLocked())
      out.Line(Format("Row {0} is locked: {1} more of symbol {2}", number, row->UnlockCount(),
                      FreeFeature1064::UNLOCK_ROW_SYMBOL_ID));
    // Open rows are counted too, so a locked row keeps its number when others open.
    ++number;
  }
}

// --- the feature

FIELDS(FreeFeature1064, reelGroup, defaultReelStrip, lockRowManager, feed)

void FreeFeature1064::OnCreated() {
  if (!feed) feed = reelGroup->GetComponent<ReelStripFeed>();
  slotMachine = object->GetComponentInParent<SlotMachine>(true);
}

void FreeFeature1064::Initialize(const StartSyms*, Ref<ExtraInfo1064> extraInfo) {
  slotMachine->MainMachine()->SetOverrideReelGroup(reelGroup);
  SetupReelGroup();
  LogDebug("** FreeFeature Initialize");
  lockRowManager->Initialize(*extraInfo);
  // A pick game within free spins comes back here without OnEnd.
  reelGroup->OnStateEnd.RemoveAllOf(this);
  // Subscribed twice, the handler would count each unlock symbol double.
  reelGroup->OnStateEnd.Add(this, &FreeFeature1064::OnReelStateEnd);
}

void FreeFeature1064::SetupReelGroup() {
  LogDebug("FeedToReelStrip");
  feed->Feed(slotMachine->Info->GetReelsAt(0));
  LogDebug("InitializeReels to start");
  // Comes after the feed, which decides what strips are empty, and before the jump, which needs a
  // strip to move on.
  FillEmptyStrips(*reelGroup, defaultReelStrip);
  JumpStripsToGrid(*reelGroup, reelStripHelper, slotMachine->Info->GetSyms());
  InitializeEachReel(*reelGroup);
}

void FreeFeature1064::OnReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  // The other states end with events of their own, and acting on those as well would count the
  // same symbols again.
  if (state != ReelState::Slowdown) return;
  for (const Ref<Symbol>& symbol : MainSymbols(*reel))
    if (symbol->id == UNLOCK_ROW_SYMBOL_ID) lockRowManager->OnAppear();
}

void FreeFeature1064::OnEnd() {
  slotMachine->MainMachine()->ClearOverrideReelGroup();
  slotMachine->ResetSpinReelIndex();
  reelGroup->OnStateEnd.RemoveAllOf(this);
}

}  // namespace slots::s1064
