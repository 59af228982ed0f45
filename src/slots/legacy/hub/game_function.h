/*
 * Holds a machine's switches as bits of one 64-bit number and answers whether one is on.
 * SetParentObject gathers the child objects, SlotGameFunctionInit matches their names against the
 * enum's and fills the bits, and queries then read the bits alone. A child added or renamed after
 * that changes no flag.
 */
#pragma once
#include "slots/legacy/hub/common.h"

namespace client::legacy {

// The optional behaviours of a machine. A flag is on where the design's flag object has a child of
// exactly its name.
class SlotGameFunction : public SceneSingleton<SlotGameFunction> {
  COMPONENT(SlotGameFunction, SceneSingleton<SlotGameFunction>)
 public:
  // Each value is a bit position, so it must stay below 64. The last one, 44, is already beyond
  // what 32 bits could hold.
  enum class TYPE : int32_t {
    UNKNOWN,
    NO_FREE,
    NO_BONUS,
    NO_CHANGEREELSTRIPS,
    NO_BONUSBGM,
    MULTI_FREE,
    MULTI_BONUS,
    ROT_ORDER_FREE_REELSTOP,
    UNICORN_MAIN,
    ROT_FREE_3TH,
    ROT_FREE_123,
    ROT_FREE_135,
    ROT_FREE_12345,
    ROT_BONUS_123,
    ROT_BONUS_135,
    ROT_BONUS_12345,
    ROT_MINORBONUS_15,
    ROT_JACKPOT_12345,
    STIKY_WILD,
    VOZIVAZIZERAREV_FREE,
    VEZIROVOR_FREE,
    VIVAZUZOV_FREE,
    RARUVIRAZEREV_FREE,
    VIZURIVOZERU_MAIN,
    ZODUDADUZIZA_MAIN,
    GOD_MAIN,
    GOD_FREE,
    CLASSIC,
    CLASSIC_SPIN_WITH_WHEEL,
    CLASSIC_VALUE_WITH_SPIN,
    CLASSIC_UP_DOWN_SYMBOL,
    CLASSIC_UP_DOWN_SYMBOL_2,
    CLASSIC_JACKPOT,
    CLASSIC_SINGLE_SECOND_REEL,
    SLIDEREEL,
    ROT_TYPE_A,
    ROT_TYPE_B,
    PHARAOH_FREE,
    SELECT_BONUS,
    SYMBOLTYPE_SLOTMACHINE,
    GAME_ZEVADAZUVIZ,
    GAME_PARAOHILLUSION,
    GAME_RIDAZORIZODAROD,
    SYMBOL_JACKPOT,
    WIN_SYMBOL_JACKPOT_4,
  };

  // Must come before SlotGameFunctionInit, which sees just the children gathered here.
  void SetParentObject(Ref<SceneObject> flagObject);
  void SlotGameFunctionInit();  // reads the flags, once for the machine's life
  // Searches the children by name each time; UseFunc is the cheap query.
  bool isUse(std::string_view name) const;
  // With flags_ at 4, NO_BONUS (2) gives 4 >> 2 & 1, which is on.
  bool UseFunc(TYPE flag) const { return flags_ >> static_cast<int>(flag) & 1; }

 private:
  Ref<SceneObject> parentObject;
  std::vector<Ref<SceneObject>> childObjects;
  uint64_t flags_ = 0;
};
// These spellings are what the scene's child names are compared with, so renaming an entry, even
// to mend its spelling, turns the flag off for designs that use the old name.
ENUM_NAMES(SlotGameFunction::TYPE, UNKNOWN, NO_FREE, NO_BONUS, NO_CHANGEREELSTRIPS, NO_BONUSBGM,
           MULTI_FREE, MULTI_BONUS, ROT_ORDER_FREE_REELSTOP, UNICORN_MAIN, ROT_FREE_3TH,
           ROT_FREE_123, ROT_FREE_135, ROT_FREE_12345, ROT_BONUS_123, ROT_BONUS_135,
           ROT_BONUS_12345, ROT_MINORBONUS_15, ROT_JACKPOT_12345, STIKY_WILD, VOZIVAZIZERAREV_FREE,
           VEZIROVOR_FREE, VIVAZUZOV_FREE, RARUVIRAZEREV_FREE, VIZURIVOZERU_MAIN, ZODUDADUZIZA_MAIN,
           GOD_MAIN, GOD_FREE, CLASSIC, CLASSIC_SPIN_WITH_WHEEL, CLASSIC_VALUE_WITH_SPIN,
           CLASSIC_UP_DOWN_SYMBOL, CLASSIC_UP_DOWN_SYMBOL_2, CLASSIC_JACKPOT,
           CLASSIC_SINGLE_SECOND_REEL, SLIDEREEL, ROT_TYPE_A, ROT_TYPE_B, PHARAOH_FREE,
           SELECT_BONUS, SYMBOLTYPE_SLOTMACHINE, GAME_ZEVADAZUVIZ, GAME_PARAOHILLUSION,
           GAME_RIDAZORIZODAROD, SYMBOL_JACKPOT, WIN_SYMBOL_JACKPOT_4)

using Flag = SlotGameFunction::TYPE;

// Whether the open machine has the flag. A machine without a flag object has no flags.
bool UseFunc(Flag flag);

}  // namespace client::legacy
