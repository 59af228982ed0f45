/*
 * Adds no fields and no behaviour of its own to SlotMachine.
 */
#include "slots/machines/1012/slot_machine_1012.h"

namespace slots::s1012 {

FIELDS(SlotMachine1012)

}  // namespace slots::s1012
