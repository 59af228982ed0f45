/*
 * Implements the pots, the reel frames and the features that mark a reel during the free spins.
 * PotControl1066 resolves a set of pots into components and forwards one action to each. Hit zone
 * and sticky bear take a position of reel plus one, keep the plain reel index while they hold it,
 * and use -1 for none.
 */
#include "slots/machines/1066/pots_1066.h"

#include "engine/content/word_table.h"
#include "slots/machines/common/common.h"

namespace slots::s1066 {

FIELDS(Pot1066, ani, trailPos)
FIELDS(PotControl1066, purplePot, greenPot, bluePot)
FIELDS(ReelFrame1066, frameAni)
FIELDS(PotFeature1066)
FIELDS(MoreBearRespin1066)
FIELDS(HitZone1066, reelFrame, makeHitZoneDelay, resetHitZoneDelay)
FIELDS(StickyBear1066, reelFrame, makeStickyBearDelay, resetStickyBearDelay)

std::string PotsInWords(PotType type, const std::array<std::string_view, 3>& words) {
  // Tests each colour's bit in the order of the words: for 5, which is 1 + 4, the first and third
  // words are joined by a comma. NONE gives an empty string.
  std::string list;
  for (size_t colour = 0; colour < words.size(); ++colour)
    if (type & kColours[colour])
      list.append(list.empty() ? "" : ", ").append(Say(std::string(words[colour])));
  return list;
}

void Pot1066::SetStep(int step) { ani->SetInteger(STEP_INT_NAME, step); }
void Pot1066::Up() { ani->SetTrigger(UP_TRIGGER_NAME); }
void Pot1066::Save() { ani->SetTrigger(SAVE_TRIGGER_NAME); }
void Pot1066::Hit() { ani->SetTrigger(HIT_TRIGGER_NAME); }
void Pot1066::ReserveHit() { ani->SetTrigger(WAIT_HIT_TRIGGER_NAME); }

// The order is fixed as purple, green, blue, which GetTrailEndPos relies on when it takes the
// first pot.
std::vector<Ref<Pot1066>> PotControl1066::GetPot(PotType type) const {
  std::vector<Ref<Pot1066>> pots;
  if (type & PURPLE_POT) pots.push_back(purplePot);
  if (type & GREEN_POT) pots.push_back(greenPot);
  if (type & BLUE_POT) pots.push_back(bluePot);
  return pots;
}

void PotControl1066::SetStep(PotType type, int step) {
  for (const Ref<Pot1066>& pot : GetPot(type)) pot->SetStep(step);
}

void PotControl1066::ForEach(PotType type, void (Pot1066::*action)()) {
  for (const Ref<Pot1066>& pot : GetPot(type)) (*pot.*action)();
}

Vec3 PotControl1066::GetTrailEndPos(PotType type) const {
  std::vector<Ref<Pot1066>> pots = GetPot(type);
  return pots.empty() ? Vec3() : pots.front()->GetTrailPos();
}

void ReelFrame1066::SetSticky() { frameAni->SetTrigger(STICKY_TRIGGER_NAME); }
void ReelFrame1066::SetHitZone() { frameAni->SetTrigger(HIT_ZONE_TRIGGER_NAME); }
void ReelFrame1066::SetNormal() { frameAni->SetTrigger(CLOSE_TRIGGER_NAME); }

// A feature releases its reel as its end begins: the next bonus may mark one before that has ended.

Routine HitZone1066::MakeHitZone(int pos) {
  // Position 1 means reel 0, and 0 means no reel. The subtraction is done in long long, so even
  // the smallest int cannot overflow.
  Ref<ReelFrame1066> frame = ItemAt(reelFrame, pos - 1LL);
  hitZonePos = frame ? pos - 1 : -1;
  if (!frame) co_return;
  frame->SetHitZone();
  co_await Seconds(makeHitZoneDelay);
}

Routine HitZone1066::EndFeatrue() {
  // The exchange clears the position before the wait, so a second call finds -1 and ends at once.
  Ref<ReelFrame1066> frame = ItemAt(reelFrame, std::exchange(hitZonePos, -1));
  if (!frame) co_return;
  frame->SetNormal();
  co_await Seconds(resetHitZoneDelay);
}

Routine StickyBear1066::MakeStickyBear(int pos) {
  Ref<ReelFrame1066> frame = ItemAt(reelFrame, pos - 1LL);
  stickyBearPos = frame ? pos - 1 : -1;
  if (!frame) co_return;
  frame->SetSticky();
  machine->reelGroup->GetReel(stickyBearPos)
      ->ChangeMainSymbol(MAIN_SYMBOL_INDEX, STICKY_BEAR_SYMBOL_ID)
      ->SetVisual(SymbolVisualType::Etc1);
  co_await Seconds(makeStickyBearDelay);
}

Routine StickyBear1066::EndFeatrue() {
  int pos = std::exchange(stickyBearPos, -1);
  if (pos < 0) co_return;
  // A position of 0 or more was stored only after its frame had been found.
  ItemAt(reelFrame, pos)->SetNormal();
  Ref<BaseReel> reel = machine->reelGroup->GetReel(pos);
  reel->GetMainSymbol(MAIN_SYMBOL_INDEX)->SetVisual(SymbolVisualType::Etc2);
  co_await Seconds(resetStickyBearDelay);
  // During the wait a new bonus may have made the same reel sticky, or the reel may show another
  // symbol. Only a leftover sticky bear is turned back: if reel 4 was released and marked again,
  // stickyBearPos equals pos and the new bear stays.
  if (stickyBearPos != pos && reel->ContainsMainSymbol(STICKY_BEAR_SYMBOL_ID))
    reel->ChangeMainSymbol(MAIN_SYMBOL_INDEX, BEAR_SYMBOL_ID);
}

}  // namespace slots::s1066
