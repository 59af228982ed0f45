// What a link board shows after a respin and at the end of the game. The steps change only the
// values on show: what is collected is the server's.
#include "slots/machines/1039/link_feature_1039.h"
#include "slots/machines/1039/link_feature_item_1039.h"
#include "slots/machines/1039/parts_1039.h"
#include "slots/machines/1039/slot_machine_1039.h"
#include "slots/machines/common/common.h"

namespace slots::s1039 {

// --- unlocking

Ref<Symbol> LinkFeatureItem1039::HitUnlockSymbol(int index) {
  // The index is a position in unlockSymbolIndexList, not a cell of the board, and at() throws
  // when it is past the end.
  Ref<Symbol> symbol = ReelSymbol(unlockSymbolIndexList.at(index));
  symbol->GetComponent<UnlockSymbol1039>()->Hit();
  return symbol;
}

void LinkFeatureItem1039::Unlock(float symbolDelay, float duration) {
  // Clearing the flag and testing it in one step makes a second call do nothing. Without a cover
  // the flag is still cleared, but OpenCover and its changes to the symbols are left out.
  if (std::exchange(IsLocked, false) && unlockCover) StartRoutine(OpenCover(symbolDelay, duration));
}

// Lasts duration in all, since symbolDelay is taken off the second wait: 0.5 and 2 give waits of
// 0.5 and 1.5 seconds. So symbolDelay must not be the longer one.
Routine LinkFeatureItem1039::OpenCover(float symbolDelay, float duration) {
  unlockCover->Play(std::string(SPINE_HIT));
  SetShown(unlockAnim, true);
  co_await Seconds(symbolDelay);
  for (int cell : stickiedLinkIndexList) {
    Ref<LinkSymbol1039> link = LinkSymbolAt(cell);
    link->object->SetParent(stickyContainer);
    link->object->SetPosition(linkReelGroup->GetSymbolPos(cell, 0));
    LudraExtensions::Contains(addedSumLinkSymbolList, link) ? link->Appear() : link->Unlock();
    link->symbol->UnlockVisual();
  }
  co_await Seconds(duration - symbolDelay);
  SetShown(unlockAnim, false);
}

// --- more spins

Routine LinkFeatureItem1039::AddRemainCount(float hitDuration, float interval) {
  // Goes through a copy, because the routine waits inside the loop and a change to the list
  // meanwhile would break the iteration.
  for (int cell : std::vector(moreSymbolIndexList)) {
    Ref<Symbol> symbol = ReelSymbol(cell);
    if (!symbol->isBonus) continue;
    symbol->SetVisual(Look::Hit);
    symbol->LockVisual();
    co_await Seconds(hitDuration);
    Play(linkFeature->sfxTrailPlus);
    // The count goes up in the callback handed to the effect, and the loop does not wait for it.
    // The callback holds its own copies of the UI and the sound, so it needs nothing from this
    // board.
    slotMachine->effectPlayer->AddRemainCount(symbol->object->Position(),
                                              [ui = slotUI, sound = linkFeature->sfxTrailPlusEnd] {
                                                ui->AddRemainCount();
                                                Play(sound);
                                              });
    co_await Seconds(interval);
  }
}

// --- sums. Those of one respin don't send to each other.

Routine LinkFeatureItem1039::AddDirectPayToSumSymbols(float readyTime, float interval) {
  std::vector<Ref<LinkSymbol1039>> senders;
  // The senders are settled before the first wait, in the order of SPIN_ORDERS. Sums added in this
  // respin are left out, so they only receive.
  for (int cell : SPIN_ORDERS)
    if (auto link = ValueSymbolAt(cell);
        link && !LudraExtensions::Contains(addedSumLinkSymbolList, link))
      senders.push_back(link);
  if (senders.empty()) co_return;

  Play(linkFeature->sfxSumReady);
  for (const Ref<LinkSymbol1039>& sum : addedSumLinkSymbolList) sum->ReadyReceive();
  co_await Seconds(readyTime);

  Ref<EffectPlayer1039> effects = slotMachine->effectPlayer;
  // Each sender gives its value once, and every new sum is handed that same value. With senders of
  // 100 and 50 and two sums, both sums receive 100 and then 50, the 50 flagged as the last.
  for (ptrdiff_t sent = 0; const Ref<LinkSymbol1039>& sender : senders) {
    int64_t value = sender->Send();
    Play(linkFeature->sfxSum);
    if (!IsLocked) effects->SumSend(sender->Position());
    for (const Ref<LinkSymbol1039>& sum : addedSumLinkSymbolList) {
      sum->Receive(value, sender == senders.back());
      // A locked board still passes the values on, at the same pace and with the same sounds, but
      // shows no effects.
      if (IsLocked) continue;
      effects->SumReceive(sum->Position());
      effects->SumSendTrail(sender->Position(), sum->Position(),
                            sender->linkType == LinkSymbol1039::LinkType::Normal);
    }
    const auto& sounds = linkFeature->sfxSumReceives;
    // The sound moves up with each sender and stays on the last one: with three sounds, five
    // senders play 0, 1, 2, 2, 2.
    Play(ItemAt(sounds, std::min(sent++, std::ssize(sounds) - 1)));
    co_await Seconds(interval);
  }
}

// --- multipliers

bool LinkFeatureItem1039::TryGetMultiplierTargetIndex(int column, int row, int& cell) const {
  bool isInside = column >= 0 && column < kSide && row >= 0 && row < kSide;
  // The cell is set even when the result is false: -1 outside the board, the real index for a cell
  // without a value symbol.
  cell = isInside ? GetIndexByColRow(column, row, kSide) : -1;
  return isInside && ValueSymbolAt(cell);
}

// Looks at the eight neighbours of the center. hits gets those with a value symbol, areas gets all
// eight places, with -1 for one off the board. A center in a corner thus leaves five entries of -1
// in areas.
auto LinkFeatureItem1039::GetMultiplierTargetIndexes(int center) const -> MultiplierTargets {
  auto [column, row] = GetCoordinateFromIndex(center, kSide);
  MultiplierTargets targets;
  for (int down : {-1, 0, 1})
    for (int right : {-1, 0, 1}) {
      if (down == 0 && right == 0) continue;
      int cell;
      if (TryGetMultiplierTargetIndex(column + right, row + down, cell))
        targets.hits.push_back(cell);
      targets.areas.push_back(cell);
    }
  return targets;
}

Routine LinkFeatureItem1039::MultiplyLinkPays(float hitDuration, float applyDuration,
                                              float failDuration) {
  Ref<EffectPlayer1039> effects = slotMachine->effectPlayer;
  // Multipliers act one after another, so a link next to a 2 and a 3 is multiplied by both in
  // turn. The list is copied because the loop waits.
  for (int center : std::vector(addedMultiplierSymbolReelIndexList)) {
    MultiplierTargets targets = GetMultiplierTargetIndexes(center);
    auto multiplier = ReelSymbol(center)->GetComponent<MultiplierSymbol1039>();
    int value = multiplier->multiplierValue;
    multiplier->Hit();
    Play(linkFeature->sfxMultiplier);
    effects->HitMultiplier(value, IsLocked, multiplier->Position());
    // ItemAt rather than at(), which would throw for the -1 entries.
    for (int cell : targets.areas) SetShown(ItemAt(multiplierAreas, cell), true);
    co_await Seconds(hitDuration);

    if (!targets.hits.empty()) Play(linkFeature->sfxMultiplied);
    for (int cell : targets.hits) {
      Ref<LinkSymbol1039> link = LinkSymbolAt(cell);
      link->Multiplied(value);
      if (!IsLocked) effects->Multiplied(value, link->Position());
    }
    co_await Seconds(targets.hits.empty() ? failDuration : applyDuration);
    HideParts(multiplierAreas);
  }
}

// --- a full board

Routine LinkFeatureItem1039::ApplyFullPumpkin(float popupDuration, float applyDuration) {
  Play(linkFeature->sfxFullPumpkin);
  SetShown(fullPumpkinAnimation, true);
  co_await Seconds(popupDuration);
  // Needs a link symbol in every cell, as the result of LinkSymbolAt is used without a null check;
  // the immediate variant needs the same.
  for (int cell : SPIN_ORDERS) LinkSymbolAt(cell)->FullPumpkin();
  MarkingFullPumpkin();
  co_await Seconds(applyDuration);
}

void LinkFeatureItem1039::ApplyFullPumpkinImmediately() {
  for (int cell : SPIN_ORDERS) LinkSymbolAt(cell)->FullPumpkinImmediately();
  MarkingFullPumpkin();
}

void LinkFeatureItem1039::MarkingFullPumpkin() {
  // The mark is optional. Without it the flag is not set and the reels stay enabled.
  if (!fullPumpkinMark) return;
  SetShown(fullPumpkinMark, true);
  fullPumpkinMarked = true;
  linkReelGroup->SetEnabled(false);  // it spins no more
}

// --- collecting

Routine LinkFeatureItem1039::LinkResult(float jackpotDelay, float normalInterval,
                                        float bonanzaInterval, float addDuration) {
  float interval = IsBonanaza ? bonanzaInterval : normalInterval;
  for (int cell : SPIN_ORDERS) {
    Ref<LinkSymbol1039> link = LinkSymbolAt(cell);
    if (!link) continue;
    // The amount comes from the values cached from the server's answer, not from the number that
    // the link shows.
    int64_t coins = slotMachine->GetLinkCoinValue(cell, ItemIndex());
    link->Collect();
    if (link->IsJackpot()) {
      slotMachine->effectPlayer->CollectJackpotLink(link->Position());
      // CollectJackpot adds the coins and waits out the interval itself, so the loop must go on
      // without doing either again.
      co_await CollectJackpot(link->JackpotGrade(), coins, jackpotDelay, addDuration, interval);
      continue;
    }
    slotMachine->effectPlayer->CollectLink(link->Position());
    bool isSum = link->linkType == LinkSymbol1039::LinkType::Sum;
    Play(isSum ? linkFeature->sfxCollectBlue : linkFeature->sfxCollect);
    slotUI->StopJackpotAnimation();
    slotUI->AddResult(coins, addDuration);
    co_await Seconds(interval);
  }
}

Routine LinkFeatureItem1039::CollectJackpot(int grade, int64_t coins, float delay,
                                            float addDuration, float interval) {
  slotUI->JackpotHit(grade);
  Play(linkFeature->sfxJackpot);
  co_await Seconds(delay);
  Play(linkFeature->sfxJackpotUILight);
  Play(linkFeature->sfxJackpotPopup);
  co_await slotMachine->OpenLinkJackpotPopup(grade, coins);
  // The value on show returns to the machine's current jackpot once the popup is done. A grade
  // beyond the machine's own jackpots keeps its value, and ResetLinkJackpotCoins skips it too.
  if (grade < slotMachine->GetJackpotCoinsCount())
    slotUI->SetJackpotValue(grade, slotMachine->GetJackpotCoins(grade));
  slotUI->AddResult(coins, addDuration);
  Play(linkFeature->sfxCollect);
  co_await Seconds(interval);
  slotMachine->ResetLinkJackpotCoins(grade);
}

}  // namespace slots::s1039
