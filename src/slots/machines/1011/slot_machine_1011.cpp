/*
 * Adds two gifts to the base machine, both read from the spin's extras. At the spin end a santa
 * may turn symbols wild, and at the result start the player may pick a gift. Each is awaited
 * before the base's routine for that state goes on.
 */
#include "slots/machines/1011/slot_machine_1011.h"

#include "slots/machines/1011/effects.h"
#include "slots/machines/1011/pick_gift.h"
#include "slots/machines/common/common.h"

namespace slots::s1011 {

constexpr int kSantaReel = 4;
constexpr int kFirstGift = 5;  // the symbol of the santa's first extra look

FIELDS(SlotMachine1011, symbolPool, pickManager, wildConvertEffector)

Routine SlotMachine1011::SpinEndState() {
  LogDebug("test SpinEndState. isFreeSpin: {0} isFreeSpinStart: {1}", Info->IsFreespin,
           Info->IsFreespinStart);
  if (HasSantaGift()) co_await StartSantaGift();
  co_await Base::SpinEndState();
}

Routine SlotMachine1011::ResultStartState() {
  if (HasPickGift()) co_await TriggerPickGift();
  co_await Base::ResultStartState();
}

// --- the santa's gift

bool SlotMachine1011::HasSantaGift() const {
  return Info->IsFreespinResult() && HasNewExtras(*Info) && FindSanta();
}

Ref<Symbol> SlotMachine1011::FindSanta() const {
  // Gives the first santa by row, or an empty reference, which HasSantaGift takes as no gift.
  for (int row = 0; row < reelGroup->Row(); ++row)
    if (Ref<Symbol> symbol = SymbolIn(*reelGroup, {kSantaReel, row}); symbol->id == SYMBOL_ID_SANTA)
      return symbol;
  return {};
}

Routine SlotMachine1011::StartSantaGift() {
  LogDebug("test SantaGift");
  int gift = std::max(SpinExtras(*Info).Int(0), 0);
  Ref<Symbol> santa = FindSanta();
  // Gift 5 shows extra look 0, and gift 7 shows look 2.
  santa->SetVisual(SymbolVisualType::Extra, gift - kFirstGift);
  Vec3 from = santa->object->Position();
  co_await Seconds(1);

  // The gift's number is also a symbol id: gift 7 converts the cells with id "7". They turn one
  // after another, 0.3 s each, so four take 1.2 s.
  for (SymbolPosition cell : CellsFromBottom(*reelGroup))
    if (SymbolIn(*reelGroup, cell)->id == std::to_string(gift)) co_await ConvertToWild(from, cell);
}

Routine SlotMachine1011::ConvertToWild(Vec3 santa, SymbolPosition cell) {
  // The position is read before the next statement replaces the symbol. The bolt is not awaited,
  // so it is still visible while the symbol changes.
  wildConvertEffector->Play(santa, SymbolIn(*reelGroup, cell)->object->Position());
  reelGroup->GetReel(cell.reelIndex)
      ->ChangeMainSymbol(cell.mainIndex, symbolPool->Get(SYMBOL_ID_WILD))
      ->SetVisual(SymbolVisualType::Extra);
  co_await Seconds(0.3);
}

// --- the picked gift

bool SlotMachine1011::HasPickGift() const {
  // The last test keeps extras that belong to the santa from also being taken as a pick.
  return !Info->IsFreespin && HasNewExtras(*Info) && !HasSantaGift();
}

Routine SlotMachine1011::TriggerPickGift() {
  LogDebug("test TriggerPickGift");
  // Set before the pick starts, as DisplayGift reads it later.
  pickManager->giftCoins = Info->SpinResult.WinCoinsTotal;
  pickManager->StartPick(IsAutoClose(), useVibrate);
  co_await While([this] { return pickManager->IsPicking(); });
}

}  // namespace slots::s1011
