/*
 * Lists no fields, since the machine adds no data or behaviour to SlotMachine.
 */
#include "slots/machines/1067/slot_machine_1067.h"

namespace slots::s1067 {

FIELDS(SlotMachine1067)

}  // namespace slots::s1067
