/*
 * Lists no fields, since the machine adds no data or behaviour to SlotMachine.
 */
#include "slots/machines/1068/slot_machine_1068.h"

namespace slots::s1068 {

FIELDS(SlotMachine1068)

}  // namespace slots::s1068
